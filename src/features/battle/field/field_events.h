#pragma once

#include <string>

#include "engine/event_system.h"

namespace Orvane {

// What skills' sequences tell the battle's window and the scene.

/// HideBattleUI: the window's main part goes, or comes back.
struct HideBattleUIArg final : EventArgs {
    bool hide = false;
    explicit HideBattleUIArg(bool hide = false) : hide(hide) {}
};

/// PlaySpineAnim: a hero's picture comes across the window, or leaves it.
struct PlayBattleUISpineArg final : EventArgs {
    std::string name;  ///< its figure
    bool end = false;
    int pos = 0;  ///< of the acting unit, as messages count
    int fashionId = 0, heroId = 0;
};

/// ShowSceneEffect: the scene's masks, "BlackMask01_Show" and the like.
struct ShowSceneEffectArg final : EventArgs {
    std::string effectName;
    explicit ShowSceneEffectArg(std::string name = {}) : effectName(std::move(name)) {}
};

/// Objects of the scene that listen to `message` play a sequence.
struct SceneObjectEventArg final : EventArgs {
    MessageDefine message{};
    std::string timeLineName;
};

}  // namespace Orvane
