#pragma once

#include <string>

#include "engine/event_system.h"

namespace Orvane {

/// A notice that goes across the screen, several times if need be.
struct MarqueeData {
    int index = 0;  ///< in the order of arrival
    int priority = 1;
    std::string content;
    int repeatCount = 0;     ///< how often it still plays
    int repeatTimes = 0;     ///< seconds from one time to the next
    int curRepeatTimes = 0;  ///< and until the next one

    MarqueeData() = default;
    MarqueeData(std::string content, int priority, int minutes, int repeatCount)
        : priority(priority), content(std::move(content)), repeatCount(repeatCount),
          repeatTimes(repeatCount > 0 ? static_cast<int>(int64_t(minutes) * 60 / repeatCount) : 0), curRepeatTimes(repeatTimes) {}
};

struct MarqueeArgs final : EventArgs {
    MarqueeData data;
    explicit MarqueeArgs(MarqueeData data = {}) : data(std::move(data)) {}
};

}  // namespace Orvane
