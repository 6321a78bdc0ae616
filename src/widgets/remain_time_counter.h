#pragma once

#include <functional>
#include <string>

#include "data/time_data_tool.h"
#include "toolkit/object.h"

namespace Orvane {

/// Writes into a text how long it still takes until a moment. Its owner calls Update each frame while it is shown. At the end it
/// either goes on to the same time of the next day, or calls back, and again at each interval until the owner drops it.
class RemainTimeCounter {
public:
    RemainTimeCounter(Ref<Object> shower, TimeDataTool::Moment end, bool dailyLoop, float interval, std::function<void()> ended = nullptr)
        : shower(std::move(shower)), end(end), interval(interval), counter(interval), ended(std::move(ended)), dailyLoop(dailyLoop) {}
    virtual ~RemainTimeCounter() = default;

    void Update();
    /// 7 as "07".
    static std::string TimeNumFormat(int number) { return (number > 9 ? "" : "0") + std::to_string(number); }

protected:
    /// Empty when the time is over.
    virtual std::string GetRemainTimerStyle() const { return TimeDataTool::GetMissionTimeShow(end); }
    virtual void OnEnd();
    TimeDataTool::Moment End() const { return end; }

private:
    Ref<Object> shower;
    TimeDataTool::Moment end;
    float interval, counter;
    std::function<void()> ended;
    bool dailyLoop;
};

/// "31:05:09", however many days that is.
class LongTimeCounter final : public RemainTimeCounter {
public:
    LongTimeCounter(Ref<Object> shower, TimeDataTool::Moment end, float interval, std::function<void()> ended = nullptr)
        : RemainTimeCounter(std::move(shower), end, false, interval, std::move(ended)) {}

protected:
    std::string GetRemainTimerStyle() const override;
};

}  // namespace Orvane
