#pragma once

#include "toolkit/component.h"

namespace Orvane {

struct PlayBattleUISpineArg;
struct PlayMovieArg;
class ModBattle;

/// What skills bring across the whole window: a hero's close-up, and movies.
class BattleShows {
public:
    explicit BattleShows(Component& content);

    void PlaySpineAnim(const PlayBattleUISpineArg& show);
    void PlayMovie(const PlayMovieArg& wish);
    /// Nothing stays of a skill that was cut off.
    void EndCutIn();

private:
    void PlayMovieEnd();

    Component& content;
    Ref<Object> passButton;
    Ref<Texture> movieMat;  ///< prepared for the next one
};

}  // namespace Orvane
