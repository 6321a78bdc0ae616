#pragma once

#include <string>

#include "toolkit/component.h"

namespace Orvane {

struct PlayBattleUISpineArg;
struct PlayMovieArg;

/// What skills bring across the whole window: the close-up of a hero or a god beast, and movies.
class BattleShows {
public:
    explicit BattleShows(Component& content);

    void PlaySpineAnim(const PlayBattleUISpineArg& show);
    void PlayMovie(const PlayMovieArg& wish);
    /// Nothing stays of a skill that was cut off.
    void EndCutIn();

private:
    /// The entrance of a god beast: its own place and transition, "drake_left", in its own light.
    void ShowGodBeast(const std::string& name, const std::string& place, int heroId);

    Component& content;
    Ref<Component> curPlace;  ///< where a close-up shows
    Ref<Object> passButton;
    Ref<Texture> movieMat;  ///< prepared for the next one
};

}  // namespace Orvane
