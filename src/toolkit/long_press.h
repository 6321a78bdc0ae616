#pragma once

#include <functional>

#include "platform/routine.h"
#include "toolkit/object.h"

namespace Orvane {

/// Tells when a finger stays on an object. The tap that ends it still clicks.
class LongPress {
public:
    /// Calls `action` after `trigger` seconds, then every `interval` seconds if that isn't 0, and `ended` when the finger
    /// leaves after that. Seconds are the player's own, whatever the speed of the game.
    LongPress(Object& target, float trigger, float interval, std::function<void()> action, std::function<void()> ended = nullptr);
    ~LongPress();

private:
    void Begin(EventContext& context);
    void Move(EventContext& context);
    void End();
    Routine Wait();

    WeakRef<Object> target;
    float trigger, interval;
    std::function<void()> action, ended;
    Vec2 began;
    bool acted = false;
    Routines routines;
};

}  // namespace Orvane
