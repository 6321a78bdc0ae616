/*
 * Runs an action while a finger rests on the target. Begin starts the Wait routine, Move stops it
 * when the finger strays, and End stops it and calls ended if the action has run, which the shared
 * flag acted tells.
 */
#include "toolkit/long_press.h"

#include <cmath>

#include "platform/clock.h"
#include "toolkit/stage.h"

namespace Orvane {

LongPress::LongPress(Object& target, float trigger, float interval, std::function<void()> action, std::function<void()> ended)
    : target(&target), trigger(trigger), interval(interval), action(std::move(action)), ended(std::move(ended)) {
    target.On(UIEvent::TouchBegin).Add({this, &LongPress::Begin});
    target.On(UIEvent::TouchMove).Add({this, &LongPress::Move});
    target.On(UIEvent::TouchEnd).Add({this, &LongPress::End});
}

LongPress::~LongPress() {
    Object* still = target.Get();
    if (!still) return;
    still->On(UIEvent::TouchBegin).Remove({this, &LongPress::Begin});
    still->On(UIEvent::TouchMove).Remove({this, &LongPress::Move});
    still->On(UIEvent::TouchEnd).Remove({this, &LongPress::End});
}

void LongPress::Begin(EventContext& context) {
    acted = false;
    began = context.position;
    routines.StopAll();
    routines.Start(Wait());
}

// Straying cancels only before the first action. Moved by (30, 40) the finger is exactly 50 away
// and still counts as resting.
void LongPress::Move(EventContext& context) {
    constexpr float slack = 50;
    Vec2 away = context.position - began;
    if (!acted && std::hypot(away.x, away.y) > slack) routines.StopAll();
}

Routine LongPress::Wait() {
    double next = Clock::UnscaledNow() + trigger;
    for (;;) {
        co_await NextFrame();
        if (Clock::UnscaledNow() < next - 0.001) continue;
        if (Stage::IsScrolling() || !target) co_return;
        // Counted from the due time, not from now, so late frames don't add up.
        next += std::max(interval, 0.f);
        // The action may replace this gesture. Then the routine has been stopped, and ends here.
        bool again = interval > 0;
        acted = true;
        // Called through a copy, as the action may destroy this gesture and its member with it.
        if (auto call = action) call();
        if (!again) co_return;
    }
}

void LongPress::End() {
    routines.StopAll();
    // May replace this gesture, too.
    if (auto call = std::exchange(acted, false) ? ended : nullptr) call();
}

}  // namespace Orvane
