#pragma once

#include <string>

#include "engine/event_system.h"

namespace Orvane {

/// GuideScrollMainMap: a lesson shows one side of the adventures' map, "left" or "right".
struct GuideScrollMainMapArgs final : EventArgs {
    std::string dir;
    explicit GuideScrollMainMapArgs(std::string side = "") : dir(std::move(side)) {}
};

/// OnSearchGodsBothLevel: a stop of the search has two fights.
struct SearchGodsBothLevelEventArg final : EventArgs {
    int gradeId = 0;
    explicit SearchGodsBothLevelEventArg(int stop = 0) : gradeId(stop) {}
};

}  // namespace Orvane
