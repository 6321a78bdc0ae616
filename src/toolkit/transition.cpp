/*
 * Plays a timed list of changes to a component and its children. ReadStep turns the description
 * into steps, sorted by their start. Play starts the routine Run, which hands the elapsed time to
 * MoveTo frame by frame; that calls Begin for a step it reaches and Apply for its value. What a
 * step sets going may call back into the transition: `moving` turns away a second pass inside the
 * first, and `plays` tells an older Run that it has been replaced. Stop leaves things as they are
 * or shows the end, while Reset goes back towards the start.
 */
#include "toolkit/transition.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "toolkit/component.h"
#include "toolkit/package.h"
#include "toolkit/reaction.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

/// "linear", "in", "out", "in-out", "out-back", "in-out-sine" ...
Ease EaseNamed(std::string_view name) {
    // "in-out" is tried before "in", which is also its beginning. Without a known start the way is
    // "out", and without a known curve it is "quad", so an empty name gives the quad curve going
    // out.
    if (name == "linear") return Ease::Linear;
    int way = 1;
    for (auto [start, itsWay] : {std::pair<std::string_view, int>{"in-out", 2}, {"in", 0}, {"out", 1}})
        if (name.starts_with(start)) {
            way = itsWay;
            name.remove_prefix(std::min(start.size() + 1, name.size()));
            break;
        }
    constexpr std::string_view curves[] = {"sine", "quad", "cubic", "quart", "quint", "expo", "circ", "elastic", "back", "bounce"};
    auto curve = std::ranges::find(curves, name);
    if (curve == std::end(curves)) curve = curves + 1;
    // Needs Ease to list the curves in the order above, each as in, out, in-out. For "out-back"
    // this is 3 * 8 + 1 = 25 places after InSine.
    return static_cast<Ease>(static_cast<int>(Ease::InSine) + 3 * (curve - curves) + way);
}

}  // namespace

// A step: {"of": "title", "alpha": [0, 1], "at": 0.2, "for": 0.3, "ease": "out-back"}
Transition::Transition(Component& newOwner, std::string newName, const nlohmann::json& description, Package& package)
    : name(std::move(newName)), owner(&newOwner) {
    package.Expect(description, std::array{"steps", "repeat", "auto"});
    for (const auto& node : description.is_object() ? description.at("steps") : description)
        package.Try("of", [&] { ReadStep(node, package); });
    // MoveTo stops at the first step that is still to come, so the order matters. Steps with the
    // same start keep the order in which they were read.
    std::ranges::stable_sort(steps, {}, &Step::at);
    if (!description.is_object()) return;
    SetRepeat(description.value("repeat", 1));
    if (!description.value("auto", false)) return;
    // So that the first frame doesn't show what it is about to change.
    MoveTo(0);
    SetAutoPlay(true);
}

// One node may change several things at once: each kind that it names becomes a step of its own
// with the same target, time and ease. A node without "of" means the component itself.
void Transition::ReadStep(const nlohmann::json& node, Package& package) {
    std::string target = node.value("of", "");
    auto* component = static_cast<Component*>(owner.Get());
    Object* object = target.empty() ? component : component->GetChild(target);
    if (!object) return package.Complain("the transition " + name + " has no such child", node, "of");
    Step common{.kind = Kind::Move,
                .target = object,
                .at = node.value("at", 0.f),
                .seconds = node.value("for", 0.f),
                .ease = EaseNamed(node.value("ease", ""))};
    // The latest end of all steps, which Run takes as the length of a round.
    duration = std::max(duration, common.at + common.seconds);
    constexpr std::pair<const char*, Kind> kinds[] = {{"move", Kind::Move},       {"size", Kind::Size},
                                                      {"scale", Kind::Scale},     {"rotation", Kind::Rotation},
                                                      {"alpha", Kind::Alpha},     {"color", Kind::Color},
                                                      {"visible", Kind::Visible}, {"page", Kind::Page},
                                                      {"sound", Kind::Sound},     {"transition", Kind::Transition}};
    for (auto& [key, value] : node.items())
        if (std::ranges::find(kinds, key, [](const auto& known) { return std::string_view(known.first); }) == std::end(kinds) &&
            key != "of" && key != "at" && key != "for" && key != "ease")
            package.Complain("a step has no " + key, node, key);
    for (auto [key, kind] : kinds) {
        auto value = node.find(key);
        if (value == node.end()) continue;
        Step step = common;
        step.kind = kind;
        // Relies on the order of Kind: from Page on, a step carries a text instead of values.
        // Reset uses the same border.
        if (kind >= Kind::Page) {
            step.text = value->get<std::string>();
        } else if (kind == Kind::Visible) {
            step.to.x = value->get<bool>() ? 1.f : 0.f;
        } else if (kind == Kind::Color) {
            step.hasFrom = value->is_array();
            if (step.hasFrom) step.fromColor = layout::ReadColor(value->at(0));
            step.toColor = layout::ReadColor(step.hasFrom ? value->at(1) : *value);
        } else {
            // Two pairs, or two numbers for what is one number, are "from, to"; otherwise it starts where it is.
            bool pairs = kind <= Kind::Scale;
            // "move": [100, 50] is one destination, as its first element is a number, but "alpha":
            // [0, 1] goes from 0 to 1.
            step.hasFrom = value->is_array() && value->size() == 2 && (!pairs || value->at(0).is_array());
            if (step.hasFrom) step.from = layout::ReadVec2(value->at(0));
            step.to = layout::ReadVec2(step.hasFrom ? value->at(1) : *value);
        }
        steps.push_back(std::move(step));
    }
}

// The old watcher stops first, so there are never two. Turning it off also stops a transition that
// is playing.
void Transition::SetAutoPlay(bool value) {
    automatic.Stop();
    if (!value) return Stop(false);
    automatic = routines.Start(PlayWhenShown());
}

// Looks once a frame whether the component has come onto the stage or left it. It starts out as
// not shown, so one that isn't there yet isn't reset.
Routine Transition::PlayWhenShown() {
    for (bool shown = false;;) {
        co_await NextFrame();
        {
            Ref<Transition> keep = this;
            Object* component = owner.Get();
            if (!component) co_return;
            if (shown != component->OnStage()) {
                shown = !shown;
                shown ? Play() : Reset();
            }
        }
    }
}

void Transition::Play(std::function<void()> ended) {
    Play(repeat, 0, std::move(ended));
}

// Replaces a play that is under way, whose callback is dropped without a call. If the owner was
// set but has gone, nothing starts.
void Transition::Play(int times, float delay, std::function<void()> ended) {
    Ref<Transition> keep = this;
    running.Stop();
    completed = std::move(ended);
    // One that the layout lacks has nothing to wait for.
    if (!owner.WasSet()) return Complete();
    if (!owner) return;
    playing = true;
    timesNow = times;
    running = routines.Start(Run(delay, ++plays));
}

// What a step does may stop, restart or drop this transition. So each frame holds it, and lets go before it waits: a
// routine that was stopped doesn't go on after that.
Routine Transition::Run(float delay, int play) {
    if (delay > 0) co_await Seconds(delay);
    // Also the shortest one ends a frame later, when whoever plays it is ready for that.
    float length = std::max(duration, 0.001f), now = 0;
    for (int round = 0;;) {
        {
            Ref<Transition> keep = this;
            MoveTo(now);
            // A step has called Play or Stop, either of which raises `plays`, so this routine has
            // nothing more to do.
            if (play != plays) co_return;
            if (now >= length && !NestedPlaying()) {
                // A negative number repeats without end; 0 and 1 both play once.
                if (++round >= timesNow && timesNow >= 0) {
                    playing = false;
                    Complete();
                    co_return;
                }
                // What ran over the end counts for the next round: with a length of 0.5, 0.52
                // becomes 0.02. As MoveTo starts afresh only at exactly 0, the steps are set to
                // waiting here.
                now = std::fmod(now, length);
                for (Step& step : steps) step.state = Step::Waiting;
            }
        }
        co_await NextFrame();
        // `timeScale` changes the speed of the steps but not the delay before them.
        now += Clock::Delta() * timeScale;
    }
}

/// The widget may have gone before its transition ended.
static void TellEnd(Object* widget, const std::string& name, const std::function<void()>& call) {
    widget ? Reaction{*widget, name + ".End"}.Run(call) : call();
}

void Transition::Complete() {
    // Emptied before the call, so that the callback may play the transition again with a callback
    // of its own.
    if (auto call = std::exchange(completed, nullptr)) TellEnd(owner.Get(), name, call);
}

void Transition::MoveTo(float time) {
    if (std::exchange(moving, true)) return;
    if (time == 0)
        for (Step& step : steps) step.state = Step::Waiting;
    for (Step& step : steps) {
        if (step.at > time) break;
        // A finished step isn't applied again in this round, so a sound plays once and a later
        // change to the widget stays.
        if (step.state == Step::Done) continue;
        // Read only when its time comes, after the earlier steps were applied. A move without
        // "from" so continues where the move before it ended.
        if (step.state == Step::Waiting) Begin(step);
        // A step at 0.2 for 0.3 seconds is half done at 0.35. One without a duration is done at
        // once.
        float part = step.seconds > 0 ? std::min((time - step.at) / step.seconds, 1.f) : 1;
        step.state = part < 1 ? Step::Moving : Step::Done;
        Apply(step, part);
    }
    moving = false;
}

// Runs through the steps in order of time, so the latest one has the last word. Sounds are left
// out.
void Transition::ShowEnd() {
    if (std::exchange(moving, true)) return;
    for (Step& step : steps) {
        if (step.state == Step::Waiting) Begin(step);
        if (step.kind == Kind::Transition) {
            Nested(step)->Stop(false);
            Nested(step)->ShowEnd();
        } else if (step.kind != Kind::Sound) {
            Apply(step, 1);
        }
    }
    moving = false;
}

void Transition::Begin(Step& step) {
    const Object* target = step.target.Get();
    if (step.hasFrom || !target) return;
    // Tells Reset that `from` now holds a value that was really read.
    step.met = true;
    switch (step.kind) {
        case Kind::Move: step.from = target->Position(); break;
        case Kind::Size: step.from = target->Size(); break;
        case Kind::Scale: step.from = target->Scale(); break;
        case Kind::Rotation: step.from.x = target->Rotation(); break;
        case Kind::Alpha: step.from.x = target->Alpha(); break;
        case Kind::Color: step.fromColor = target->GetColor(); break;
        case Kind::Visible: step.from.x = target->Visible() ? 1.f : 0.f; break;
        default: break;
    }
}

void Transition::Apply(const Step& step, float part) {
    Ref<Object> target = step.target.Get();
    if (!target) return;
    float way = EaseAt(step.ease, part);
    // The ends are taken exactly, whatever the curve gives there. In between, `way` may pass 1 for
    // curves that overshoot; colours are clamped instead.
    Vec2 value = part >= 1 ? step.to : part <= 0 ? step.from : Lerp(step.from, step.to, way);
    switch (step.kind) {
        case Kind::Move: target->SetPosition(value); break;
        case Kind::Size: target->SetSize(value.x, value.y); break;
        case Kind::Scale: target->SetScale(value.x, value.y); break;
        case Kind::Rotation: target->SetRotation(value.x); break;
        case Kind::Alpha: target->SetAlpha(value.x); break;
        case Kind::Color: target->SetColor(part >= 1 ? step.toColor : Lerp(step.fromColor, step.toColor, std::clamp(way, 0.f, 1.f))); break;
        // Any value but 0 shows, so a step that hides linearly over a second keeps the widget
        // visible until the end.
        case Kind::Visible: target->SetVisible(value.x != 0); break;
        case Kind::Sound: Stage::PlaySound(step.text); break;
        case Kind::Transition: Nested(step)->Play(); break;
        case Kind::Page:
            // "tab=heroes"
            if (auto* component = dynamic_cast<Component*>(target.Get()))
                component->GetController(step.text.substr(0, step.text.find('=')))->SetPage(step.text.substr(step.text.find('=') + 1));
            break;
    }
}

// Without a component it gives an empty transition that never had an owner, so callers needn't
// check: Play on it completes at once.
Ref<Transition> Transition::Nested(const Step& step) {
    auto* component = dynamic_cast<Component*>(step.target.Get());
    return component ? component->GetTransition(step.text) : MakeRef<Transition>();
}

// Endless nested ones don't count, or the outer transition would never end.
bool Transition::NestedPlaying() const {
    return std::ranges::any_of(
        steps, [](const Step& step) { return step.kind == Kind::Transition && Nested(step)->playing && Nested(step)->timesNow >= 0; });
}

void Transition::Stop(bool toEnd, bool callBack) {
    if (!playing) return;
    Ref<Transition> keep = this;
    playing = false;
    ++plays;
    running.Stop();
    // Taken out before the steps run, since one of them may start a new play with its own
    // callback.
    auto call = std::exchange(completed, nullptr);
    if (toEnd) {
        ShowEnd();
    } else {
        for (const Step& step : steps)
            if (step.kind == Kind::Transition) Nested(step)->Stop(false);
    }
    if (callBack && call) TellEnd(owner.Get(), name, call);
}

void Transition::Reset() {
    Stop(false);
    if (std::exchange(moving, true)) return;
    // Backwards, so that the earliest value is set last: after moves from A to B and from B to C
    // the widget stands at A.
    for (auto step = steps.rbegin(); step != steps.rend(); ++step) {
        if (step->kind == Kind::Transition) {
            Nested(*step)->Reset();
        } else if (step->kind == Kind::Visible && step->at == 0) {
            // Visibility set at time 0 belongs to how the transition begins, so it is applied and
            // not undone.
            Apply(*step, 1);
        } else if (step->kind < Kind::Page && (step->hasFrom || step->met)) {
            Apply(*step, 0);
        }
    }
    moving = false;
}

// Shifts both ends, so a move that is under way keeps its length and direction.
void Transition::ShiftKeyFrames(const Object* target, Vec2 by) {
    for (Step& step : steps)
        if (step.kind == Kind::Move && step.target.Get() == target) {
            step.from = step.from + by;
            step.to = step.to + by;
        }
}

}  // namespace Orvane
