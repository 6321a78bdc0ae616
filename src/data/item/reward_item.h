#pragma once

namespace Orvane {

/// One line of what a box, a mission, a mail gives: an item and how many of it.
struct RewardItem {
    int showItem = 0, showNum = 0;
};

}  // namespace Orvane
