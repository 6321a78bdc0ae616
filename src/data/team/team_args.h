#pragma once

#include "data/common_args.h"

namespace Orvane {

/// The level that a team page prepares a fight for.
struct TeamPageArgs final : WinPageArgs {
    int levelId;
    bool storyLevel;  ///< entered from the story's text: the way back leads past it
    explicit TeamPageArgs(int levelId = 0, bool storyLevel = false) : levelId(levelId), storyLevel(storyLevel) {}
};

}  // namespace Orvane
