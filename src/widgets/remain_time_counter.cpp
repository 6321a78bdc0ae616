#include "widgets/remain_time_counter.h"

#include <fmt/format.h>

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
        end += std::chrono::days(1);
        if (shower) shower->SetText(GetRemainTimerStyle());
    } else if (ended) {
        ended();
    }
}

std::string LongTimeCounter::GetRemainTimerStyle() const {
    auto left = std::chrono::duration_cast<std::chrono::seconds>(End() - TimeDataTool::GetCurrentTime()).count();
    return left < 0 ? "" : fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
}

}  // namespace Orvane
