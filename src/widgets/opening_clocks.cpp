/*
 * Runs all countdowns from one routine that wakes each second. Show adds a clock, writes it at
 * once and starts the routine if none is running; the routine finishes when the list is empty.
 */
#include "widgets/opening_clocks.h"

#include <fmt/format.h>

#include <algorithm>

namespace Orvane {

// Hours aren't wrapped into days: 93784 seconds give "26 : 03 : 04".
std::string OpeningClocks::Format(TimeDataTool::Span left) {
    auto seconds = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    return fmt::format("{:02} : {:02} : {:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

void OpeningClocks::Show(const Ref<Object>& text, TimeDataTool::Moment end) {
    clocks.push_back({text, end});
    text->SetText(Format(end - TimeDataTool::GetCurrentTime()));
    if (!running.Running()) running = routines.Start(Run());
}

/// Whoever hears of an end may begin all of them anew.
Routine OpeningClocks::Run() {
    while (!clocks.empty()) {
        co_await Seconds(1);
        // While no text is on stage, ends aren't noticed either; ended() waits until one is seen
        // again.
        if (std::ranges::none_of(clocks, [](const Clock& clock) { return clock.text->OnStage(); })) continue;
        TimeDataTool::Moment now = TimeDataTool::GetCurrentTime();
        for (const Clock& clock : clocks) clock.text->SetText(Format(std::max(clock.end - now, TimeDataTool::Span(0))));
        if (std::erase_if(clocks, [now](const Clock& clock) { return clock.end <= now; }) > 0) ended();
    }
}

}  // namespace Orvane
