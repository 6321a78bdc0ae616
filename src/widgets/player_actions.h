#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/event_system.h"

namespace Orvane {

/// Something that can be done about a player, or a choice of several.
struct PlayerAction {
    std::string title;
    std::function<void()> run;
    std::vector<PlayerAction> choices;
};

/// Gives the window about a player, once it is open, more than can be done about everybody.
struct PlayerActionsArgs final : EventArgs {
    std::vector<PlayerAction> actions;
};

}  // namespace Orvane
