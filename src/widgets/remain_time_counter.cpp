/*
 * Writes the time left into a text at each interval and acts when it has run out. Update asks
 * GetRemainTimerStyle for the text, and an empty one leads to OnEnd, so subclasses set the moment
 * of the end by what they return.
 */
#include "widgets/remain_time_counter.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/script/class.h"
#include "engine/script/date_time.h"
#include "platform/clock.h"

namespace Orvane {

void RemainTimeCounter::Update() {
    counter += Clock::Delta();
    if (counter < interval) return;
    counter = 0;
    std::string text = GetRemainTimerStyle();
    if (text.empty()) OnEnd();
    else if (shower) shower->SetText(text);
}

void RemainTimeCounter::OnEnd() {
    if (dailyLoop) {
        // The device may have slept for days.
        const std::chrono::days one(1);
        // Whole days keep the time of day: 50 hours late adds 3 days, so 22 hours remain. At least
        // one day is added, even when nothing has passed yet.
        end += std::max(one, std::chrono::ceil<std::chrono::days>(TimeDataTool::GetCurrentTime() - end));
        if (shower) shower->SetText(GetRemainTimerStyle());
    } else if (ended) {
        ended();
    }
}

std::string LongTimeCounter::GetRemainTimerStyle() const {
    // The cast cuts towards zero, so "00:00:00" stays until a full second has passed.
    auto left = std::chrono::duration_cast<std::chrono::seconds>(End() - TimeDataTool::GetCurrentTime()).count();
    return left < 0 ? "" : fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
}

std::string ActivityRemainTimeCounter::GetRemainTimerStyle() const {
    constexpr int64_t day = 86400;
    auto left = std::chrono::duration_cast<std::chrono::seconds>(End() - TimeDataTool::GetCurrentTime()).count();
    // 93784 seconds show 1 here and "02:03:04" in the other text.
    if (dayShower) dayShower->SetText(std::to_string(std::max<int64_t>(0, left) / day));
    return left <= 0 ? "" : fmt::format("{:02}:{:02}:{:02}", left % day / 3600, left / 60 % 60, left % 60);
}

void ActivityRemainTimeCounter::OnEnd() {
    // Update comes here again at each interval after the end; the flag lets only the first call
    // through.
    if (!std::exchange(over, true)) ended(table);
}

static const auto binding =
    ScriptClass<ActivityRemainTimeCounter>("ActivityRemainTimeCounter")
        .New<Ref<Object>, Ref<Object>, TimeDataTool::Moment, ScriptTable, ScriptFunction, bool, float, ScriptFunction>()
        .Method(
            "Update", +[](ActivityRemainTimeCounter& counter) { counter.Update(); });

}  // namespace Orvane
