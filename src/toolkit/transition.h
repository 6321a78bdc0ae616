#pragma once

#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

#include "platform/routine.h"
#include "toolkit/object.h"

namespace Orvane {

/// A short animation of a component's children, as the layout describes it.
class Transition final : public RefCounted {
public:
    Transition() = default;
    Transition(Component& owner, std::string name, const nlohmann::json& description, Package& package);

    const std::string name;

    /// Playing while it plays starts it again, and the earlier call's callback doesn't come.
    void Play(std::function<void()> completed = nullptr);
    void Play(int times, float delay, std::function<void()> completed);
    /// Where it is, or at its end state; with or without the callback.
    void Stop(bool toEnd = true, bool callBack = false);
    /// Stops it and puts back what it begins with.
    void Reset();
    bool Playing() const { return playing; }
    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale) { timeScale = scale; }
    /// How often it plays, also while it does; -1 is without end.
    void SetRepeat(int times) { repeat = timesNow = times; }
    /// Plays by itself whenever its component comes to the stage, and rests while that is away.
    void SetAutoPlay(bool value);
    float Duration() const { return duration; }
    /// Moves the positions that one target passes through.
    void ShiftKeyFrames(const Object* target, Vec2 by);

private:
    enum class Kind { Move, Size, Scale, Rotation, Alpha, Color, Visible, Page, Sound, Transition };
    struct Step {
        Kind kind;
        WeakRef<Object> target;
        float at = 0, seconds = 0;
        Ease ease = Ease::OutQuad;
        Vec2 from, to;
        Color fromColor, toColor;
        std::string text;      ///< name of a page, sound or transition
        bool hasFrom = false;  ///< else it starts from what it finds
        bool met = false;      ///< and has found something
        enum { Waiting, Moving, Done } state = Waiting;
    };
    void ReadStep(const nlohmann::json& node, Package& package);
    Routine Run(float delay, int play);
    Routine PlayWhenShown();
    /// Moves everything to this time of the round.
    void MoveTo(float time);
    void ShowEnd();
    static void Begin(Step& step);
    static void Apply(const Step& step, float part);
    static Ref<Transition> Nested(const Step& step);
    bool NestedPlaying() const;
    /// Calls whoever waits for the end; that may drop this transition.
    void Complete();

    WeakRef<Object> owner;
    std::vector<Step> steps;  ///< by their beginning
    float duration = 0, timeScale = 1;
    int repeat = 1, timesNow = 1, plays = 0;
    bool playing = false;
    bool moving = false;  ///< for transitions that play each other
    std::function<void()> completed;
    Routines routines;
    RoutineHandle running, automatic;
};

}  // namespace Orvane
