#pragma once

#include <functional>
#include <utility>

#include "engine/event_system.h"

namespace Orvane {

/// Tells the player of a place that has just opened. `ended` runs once when that has left the screen, whatever closed it.
struct EntranceUnlockWindowArgs final : EventArgs {
    int entrance = 0;  ///< text id
    std::function<void()> ended;
    explicit EntranceUnlockWindowArgs(int entrance = 0, std::function<void()> ended = nullptr)
        : entrance(entrance), ended(std::move(ended)) {}
};

}  // namespace Orvane
