#pragma once

#include "engine/game_engine.h"

namespace Orvane {

/// What the running battle has to say to sounds and movies of its skills. The battle module is one.
class BattleMedia {
public:
    virtual ~BattleMedia() = default;

    /// The battle's speed, as the player chose it.
    virtual float GetBaseTimeScale() const = 0;
    virtual void ResetTimeScale() = 0;
    /// All movies are passed over, and this round's may be.
    virtual bool SkipsMovies() const = 0;
    /// A movie of the acting unit begins.
    virtual void MovieBegins() = 0;
    /// The player wants to skip the movie; true once for each wish.
    virtual bool TakeJumpRequest() = 0;
    /// So many seconds were skipped; 0 and less are not worth a word.
    virtual void SendJumpMovie(float seconds) = 0;

    /// None outside a battle.
    static BattleMedia* Current() {
        GameEngine* engine = GameEngine::Instance();
        return engine ? dynamic_cast<BattleMedia*>(engine->GetMod()) : nullptr;
    }
};

}  // namespace Orvane
