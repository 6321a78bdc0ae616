/*
 * Moves values over time, one step per frame. Add puts a tween into a shared list that owns it;
 * Update steps the entries and drops the ended ones. A tween goes from Waiting through Running to
 * Ended and never back, and once it has ended, Step, Kill and Complete do nothing. TweenSequence
 * holds no tweens: it only writes start times into their delays, so it has to be filled before the
 * next Update.
 */
#include "platform/tween.h"

#include <tweeny/easing.h>

#include <algorithm>
#include <vector>

#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {
namespace {

std::vector<Ref<Tween>>& playing() {
    static std::vector<Ref<Tween>> all;
    return all;
}

}  // namespace

float EaseAt(Ease ease, float t) {
    using E = tweeny::easing;
    using Curve = float (*)(float, float, float);
    // The order follows the numbers of Ease; place 0 repeats OutQuad for Unset.
    static const Curve curves[] = {
        E::quadraticOutEasing::run<float>,   E::linearEasing::run<float>,           E::sinusoidalInEasing::run<float>,
        E::sinusoidalOutEasing::run<float>,  E::sinusoidalInOutEasing::run<float>,  E::quadraticInEasing::run<float>,
        E::quadraticOutEasing::run<float>,   E::quadraticInOutEasing::run<float>,   E::cubicInEasing::run<float>,
        E::cubicOutEasing::run<float>,       E::cubicInOutEasing::run<float>,       E::quarticInEasing::run<float>,
        E::quarticOutEasing::run<float>,     E::quarticInOutEasing::run<float>,     E::quinticInEasing::run<float>,
        E::quinticOutEasing::run<float>,     E::quinticInOutEasing::run<float>,     E::exponentialInEasing::run<float>,
        E::exponentialOutEasing::run<float>, E::exponentialInOutEasing::run<float>, E::circularInEasing::run<float>,
        E::circularOutEasing::run<float>,    E::circularInOutEasing::run<float>,    E::elasticInEasing::run<float>,
        E::elasticOutEasing::run<float>,     E::elasticInOutEasing::run<float>,     E::backInEasing::run<float>,
        E::backOutEasing::run<float>,        E::backInOutEasing::run<float>,        E::bounceInEasing::run<float>,
        E::bounceOutEasing::run<float>,      E::bounceInOutEasing::run<float>,
    };
    // Both ends are exact whatever the curve rounds to; in between, the back and elastic curves
    // leave the range 0 to 1.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    // A number past the table, or a negative one, which is huge as size_t, takes curve 0.
    auto index = static_cast<size_t>(ease);
    return curves[index < std::size(curves) ? index : 0](t, 0, 1);
}

Tween& Tween::Delay(float seconds) {
    delay = seconds;
    return *this;
}

Tween& Tween::SetEase(Ease newEase) {
    ease = newEase;
    return *this;
}

Tween& Tween::Repeat(int count, bool back) {
    runs = count;
    yoyo = back;
    return *this;
}

Tween& Tween::OnStep(std::function<void()> newStep) {
    step = std::move(newStep);
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> newCompleted) {
    completed = std::move(newCompleted);
    return *this;
}

Tween& Tween::RealTime() {
    realTime = true;
    return *this;
}

Tween& Tween::For(RefCounted* newTarget) {
    target = newTarget;
    return *this;
}

void Tween::Kill() {
    if (state == State::Ended) return;
    state = State::Ended;
    // What the calls hold is let go now, not when the last Ref to this tween goes; but not under a call that runs.
    completed = nullptr;
}

void Tween::Complete() {
    if (state == State::Ended) return;
    if (target.WasSet() && !target) return Kill();
    // A waiting tween hasn't read its start value yet, and an even number of yoyo runs ends on
    // just that value.
    if (state == State::Waiting && begin) begin();
    Finish();
}

void Tween::Finish() {
    // Ended comes first, so that a Kill or Complete from inside the calls below returns at once.
    state = State::Ended;
    // Back and forth in pairs ends where it began.
    if (apply) apply(yoyo && runs > 0 && runs % 2 == 0 ? 0.f : 1.f);
    if (step) step();
    // Moved out before the call, so that it runs once and what it holds is freed right after.
    if (auto then = std::exchange(completed, nullptr)) then();
}

void Tween::Step(float delta, float realDelta) {
    if (state == State::Ended || paused) return;
    if (target.WasSet() && !target) return Kill();
    elapsed += realTime ? realDelta : delta;
    if (elapsed < delay) return;
    if (state == State::Waiting) {
        state = State::Running;
        if (begin) begin();
    }
    // With delay 1, length 0.5 and elapsed 1.8, since is 0.8 and 1.6 runs have gone by: passed is
    // 1, t is 0.6, and yoyo turns it into 0.4.
    float since = elapsed - delay;
    // Without a length, a counted tween finishes at once, while an endless one stays in its run
    // and applies the end value each frame.
    int passed = length > 0 ? static_cast<int>(since / length) : (runs < 0 ? run : runs);
    if (runs >= 0 && passed >= runs) return Finish();
    run = passed;
    float t = length > 0 ? since / length - static_cast<float>(passed) : 1;
    if (yoyo && passed % 2 == 1) t = 1 - t;
    if (apply) apply(EaseAt(ease, t));
    if (state != State::Ended && step) step();
}

Ref<Tween> Tweens::Add(float seconds, std::function<void()> begin, std::function<void(float)> apply) {
    auto tween = MakeRef<Tween>();
    tween->length = std::max(seconds, 0.f);
    tween->begin = std::move(begin);
    tween->apply = std::move(apply);
    playing().push_back(tween);
    return tween;
}

Ref<Tween> Tweens::After(float seconds, std::function<void()> then) {
    auto tween = Add(seconds, nullptr, nullptr);
    tween->OnComplete(std::move(then));
    return tween;
}

void Tweens::CompleteOf(const RefCounted* target) {
    // A copy, since completion calls may add tweens or empty the list during the loop.
    auto all = playing();
    for (const auto& tween : all)
        if (tween->target.WasSet() && tween->target.Get() == target) tween->Complete();
}

void Tweens::KillOf(const RefCounted* target) {
    auto all = playing();
    for (const auto& tween : all)
        if (tween->target.WasSet() && tween->target.Get() == target) tween->Kill();
}

void Tweens::KillAll() {
    for (const auto& tween : std::exchange(playing(), {})) tween->Kill();
}

size_t Tweens::PlayingCount() {
    return static_cast<size_t>(std::ranges::count_if(playing(), [](const auto& tween) { return tween->IsPlaying(); }));
}

void Tweens::Update() {
    auto& all = playing();
    // Tweens made by a step of this pass begin with the next; a KillAll inside one empties the list.
    size_t count = all.size();
    for (size_t i = 0; i < count && i < all.size(); ++i) {
        // This Ref keeps the tween alive when its own step empties the list.
        Ref<Tween> tween = all[i];
        try {
            tween->Step(Clock::Delta(), Clock::UnscaledDelta());
        } catch (const std::exception& failure) {
            // It would fail again in each frame, and the others go on.
            LogSystem::Error("a tween failed: {0}", failure.what());
            tween->Kill();
        }
    }
    // Removal waits for the end of the pass, so that no index shifts under the loop.
    std::erase_if(all, [](const auto& tween) { return !tween->IsPlaying(); });
}

TweenSequence& TweenSequence::Append(Ref<Tween> tween) {
    // On an end of 1.5, a tween with delay 0.2, length 1 and 2 runs gets last 1.5, end 3.7 and
    // delay 1.7. An endless tween counts as one run. A Delay call after this would overwrite its
    // place.
    last = end;
    end += tween->delay + tween->length * static_cast<float>(std::max(tween->runs, 1));
    tween->delay += last;
    return *this;
}

TweenSequence& TweenSequence::AppendInterval(float seconds) {
    end += seconds;
    return *this;
}

TweenSequence& TweenSequence::AppendCallback(std::function<void()> callback) {
    return Append(Tweens::After(0, std::move(callback)));
}

// Starts together with the last appended tween, even after an AppendInterval, and moves the end
// only when it lasts longer.
TweenSequence& TweenSequence::Join(Ref<Tween> tween) {
    end = std::max(end, last + tween->delay + tween->length * static_cast<float>(std::max(tween->runs, 1)));
    tween->delay += last;
    return *this;
}

}  // namespace Orvane
