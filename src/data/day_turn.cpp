/*
 * Gives each stretch between midnight, five and the next midnight its own number, so that a
 * changed number means a turn.
 */
#include "data/day_turn.h"

#include <utility>

#include "data/time_data_tool.h"

namespace Orvane {

bool DayTurn::HasCome() {
    const int64_t now = Count();
    return std::exchange(known, now) != now;
}

int64_t DayTurn::Count() {
    constexpr int64_t margin = 5;  // seconds that the server's clock may be behind
    constexpr std::chrono::hours limitsBegin{5};
    auto now = TimeDataTool::GetDateTime(TimeDataTool::GetCurrentTimeAsLong() - margin);
    auto date = std::chrono::floor<std::chrono::days>(now);
    // Day 20000 counts as 40000 before five and 40001 from then on; the next midnight makes it
    // 40002.
    return date.time_since_epoch().count() * 2 + (now - date >= limitsBegin);
}

}  // namespace Orvane
