#pragma once

#include <functional>
#include <string>

#include "data/time_data_tool.h"
#include "engine/script/function.h"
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

/// For the scripts of activities: whole days in one text, "03:04:05" in the other. At the end it calls back, once.
class ActivityRemainTimeCounter final : public RefCounted, public RemainTimeCounter {
public:
    ActivityRemainTimeCounter(Ref<Object> dayShower, Ref<Object> shower, TimeDataTool::Moment end, ScriptTable table, ScriptFunction ended,
                              bool, float interval, const ScriptFunction& = {})
        : RemainTimeCounter(std::move(shower), end, false, interval), dayShower(std::move(dayShower)), table(std::move(table)),
          ended(std::move(ended)) {}

protected:
    std::string GetRemainTimerStyle() const override;
    void OnEnd() override;

private:
    Ref<Object> dayShower;
    ScriptTable table;
    ScriptFunction ended;
    bool over = false;
};

}  // namespace Orvane
