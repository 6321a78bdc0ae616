#pragma once

#include <functional>

#include "platform/routine.h"
#include "toolkit/window.h"

namespace Orvane {

/// Begins a fight: asks about full bags first, and rests afterwards, as a second tap would pay for a second one. If the fight is refused or
/// doesn't come, the player can try again.
class StartButton {
public:
    /// `start` says whether anything begins.
    StartButton(Window& window, Ref<Object> button, std::function<bool()> start);
    void Tap();
    /// Where bags don't matter.
    void TapAtOnce();
    void Wake();

private:
    Routine Rest();

    Window& window;
    Ref<Object> button;
    std::function<bool()> start;
    Routines routines;
};

}  // namespace Orvane
