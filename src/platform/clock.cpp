/*
 * Moves the frame's scaled and unscaled time on together in Advance, while RealTime reads the
 * steady clock apart from them.
 */
#include "platform/clock.h"

#include <chrono>

namespace Orvane {

double Clock::RealTime() {
    // Set by the first call, which therefore counts from about zero.
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void Clock::SetTimeScale(float scale) {
    timeScale = scale < 0 ? 0 : scale;
}

void Clock::Advance(float seconds) {
    ++frame;
    unscaledDelta = seconds;
    delta = seconds * timeScale;
    now += delta;
    unscaledNow += seconds;
}

}  // namespace Orvane
