#pragma once

#include "engine/game_engine.h"

namespace Orvane {

/// A kind of battle. All of them run the same way; they differ in who judges them.
struct BattleMode {
    int battleType;  ///< in the start message
    ModType module;
    /// What a finished battle leads to without a word from a server.
    enum class End {
        Result,   ///< the server judges, and sends its result
        Report,   ///< the client tells the server how its battle went, and gets the result
        Nothing,  ///< only the player wants to know
    } end;

    bool IsPVP() const { return module == ModType::Battle_PVP; }
    /// Whoever quits still hears how it ends.
    bool QuitWaitsForResult() const { return module == ModType::Battle_PVP || module == ModType::Battle_PVCClass; }

    /// None for a type that no battle has.
    static const BattleMode* OfType(int battleType);
    static const BattleMode& Of(ModType module);
};

}  // namespace Orvane
