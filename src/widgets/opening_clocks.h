#pragma once

#include <functional>
#include <vector>

#include "data/time_data_tool.h"
#include "platform/routine.h"
#include "toolkit/object.h"

namespace Orvane {

/// Counts down in several texts until something closes: "26 : 03 : 04". They rest while nobody sees
/// them, and follow the server's clock.
class OpeningClocks {
public:
    /// `ended` comes when one of them has reached its end, and counts no more.
    explicit OpeningClocks(std::function<void()> ended) : ended(std::move(ended)) {}

    void Show(const Ref<Object>& text, TimeDataTool::Moment end);
    void Clear() { clocks.clear(); }
    static std::string Format(TimeDataTool::Span left);

private:
    struct Clock {
        Ref<Object> text;
        TimeDataTool::Moment end;
    };
    Routine Run();

    std::vector<Clock> clocks;
    std::function<void()> ended;
    RoutineHandle running;
    Routines routines;
};

}  // namespace Orvane
