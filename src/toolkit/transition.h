#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "platform/routine.h"
#include "toolkit/object.h"

namespace Orvane {

class Controller;

/// A short animation of a component's children, as the layout describes it.
class Transition final : public RefCounted {
public:
    Transition() = default;
    Transition(Component& owner, std::string name, const nlohmann::json& steps, Package& package);

    const std::string name;

    /// Playing while it plays starts it again, and the earlier call's callback doesn't come.
    void Play(std::function<void()> completed = nullptr);
    void Play(int times, float delay, std::function<void()> completed);
    /// Where it is, or at its end state; with or without the callback.
    void Stop(bool toEnd = true, bool callBack = false);
    /// Puts back what it begins with.
    void Reset();
    bool Playing() const { return playing; }
    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }
    /// How often it plays; -1 is without end.
    void SetRepeat(int times) { repeat = times; }
    void SetAutoPlay(bool value);
    float Duration() const { return duration; }
    /// Moves the positions that one target passes through.
    void ShiftKeyFrames(const Object* target, Vec2 by);

private:
    friend class Component;
    struct Step {
        WeakRef<Object> target;
        std::string property;  ///< or "sound", "transition", "page"
        float at = 0, seconds = 0;
        Vec3 from, to;
        Color fromColor, toColor;
        bool hasFrom = false;
        std::string text;  ///< name of a sound, transition or page
        Ease ease = Ease::OutQuad;
    };
    void PageChanged(Controller&) {}
    Routine Run(int times, float delay);
    void Apply(const Step& step, float part) const;
    void ApplyAt(float before, float now);

    Component* owner = nullptr;
    std::vector<Step> steps;
    float duration = 0, timeScale = 1;
    int repeat = 1;
    bool playing = false;
    std::function<void()> completed;
    Routines routines;
    RoutineHandle running;
};

}  // namespace Orvane
