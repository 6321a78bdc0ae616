#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "data/time_data_tool.h"

namespace Orvane {

class MessageDispatcher;

/// Which trials of awakening are open beyond their hours: the one that the day's lot has drawn, and those that the player has paid for.
class AwakeSchedule {
public:
    static void Register(MessageDispatcher& dispatcher);
    static void GetMapTimeMsg();
    static void Buy(int map);

    /// Until when a bought opening runs; none for one that is over.
    std::optional<TimeDataTool::Moment> BoughtUntil(int map) const;
    bool IsDrawnToday(int map) const;

private:
    int curRandomMap = 0;
    std::map<int, int64_t> cruMapTimeMsg;  ///< when openings end, in seconds since 1970
};

}  // namespace Orvane
