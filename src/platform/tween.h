#pragma once

#include <functional>
#include <memory>

#include "platform/geometry.h"
#include "platform/ref.h"

namespace Orvane {

/// The numbers stand in sequences and scripts. 0 is "not set" and means the default, OutQuad.
enum class Ease {
    Unset = 0,
    Linear = 1,
    InSine = 2,
    OutSine = 3,
    InOutSine = 4,
    InQuad = 5,
    OutQuad = 6,
    InOutQuad = 7,
    InCubic = 8,
    OutCubic = 9,
    InOutCubic = 10,
    InQuart = 11,
    OutQuart = 12,
    InOutQuart = 13,
    InQuint = 14,
    OutQuint = 15,
    InOutQuint = 16,
    InExpo = 17,
    OutExpo = 18,
    InOutExpo = 19,
    InCirc = 20,
    OutCirc = 21,
    InOutCirc = 22,
    InElastic = 23,
    OutElastic = 24,
    InOutElastic = 25,
    InBack = 26,
    OutBack = 27,
    InOutBack = 28,
    InBounce = 29,
    OutBounce = 30,
    InOutBounce = 31,
};
float EaseAt(Ease ease, float t);

/// A value on its way. It starts with the next tween step and ends with its end value, then the completion call, once.
/// Keep the Ref only to ask or to kill; a running tween keeps itself.
class Tween final : public RefCounted {
public:
    Tween& Delay(float seconds);
    Tween& SetEase(Ease ease);
    /// How often it runs in all; -1 = without end. With `yoyo` every second run goes back.
    Tween& Repeat(int count, bool yoyo = false);
    Tween& OnStep(std::function<void()> step);
    Tween& OnComplete(std::function<void()> completed);
    /// Follows the machine's time, whatever the time scale.
    Tween& RealTime();
    /// Dies silently, without its completion call, once this object is gone or disposed.
    Tween& For(RefCounted* target);

    bool IsPlaying() const { return state != State::Ended; }
    void Pause() { paused = true; }
    void Resume() { paused = false; }
    /// The value stays where it is; no completion call.
    void Kill();
    /// End value at once, then the completion call.
    void Complete();

private:
    friend class Tweens;
    friend class TweenSequence;
    enum class State { Waiting, Running, Ended };
    void Step(float delta, float realDelta);
    void Finish();

    std::function<void()> begin;       ///< reads the start value
    std::function<void(float)> apply;  ///< 0 to 1, eased
    std::function<void()> step, completed;
    WeakRef<RefCounted> target;
    float delay = 0, length = 0, elapsed = 0;
    int runs = 1, run = 0;
    Ease ease = Ease::OutQuad;
    State state = State::Waiting;
    bool yoyo = false, realTime = false, paused = false;
};

class Tweens {
public:
    /// From what `get` gives when it starts, to `to`.
    template <class T>
    static Ref<Tween> To(std::function<T()> get, std::function<void(T)> set, T to, float seconds) {
        auto from = std::make_shared<T>();
        return Add(
            seconds, [from, get = std::move(get)] { *from = get(); },
            [from, to, set = std::move(set)](float t) { set(t == 1 ? to : Lerp(*from, to, t)); });
    }
    template <class T>
    static Ref<Tween> FromTo(T from, T to, float seconds, std::function<void(T)> set) {
        return Add(seconds, nullptr, [from, to, set = std::move(set)](float t) { set(t == 1 ? to : Lerp(from, to, t)); });
    }
    /// A pure timer. Bind it with For when the object that it serves can die first.
    static Ref<Tween> After(float seconds, std::function<void()> then);
    /// Any effect over time; `apply` gets 0 to 1, eased.
    static Ref<Tween> Add(float seconds, std::function<void()> begin, std::function<void(float)> apply);

    /// Completes or kills all that were bound to this object with For.
    static void CompleteOf(const RefCounted* target);
    static void KillOf(const RefCounted* target);
    static void KillAll();
    static size_t PlayingCount();

    /// For the frame loop.
    static void Update();
};

/// Tweens one after the other.
class TweenSequence {
public:
    /// Takes a tween that has just been made; it runs when its turn comes.
    TweenSequence& Append(Ref<Tween> tween);
    TweenSequence& AppendInterval(float seconds);
    TweenSequence& AppendCallback(std::function<void()> callback);
    TweenSequence& Join(Ref<Tween> tween);

private:
    float end = 0, last = 0;
};

}  // namespace Orvane
