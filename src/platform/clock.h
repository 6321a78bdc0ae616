#pragma once

#include <cstdint>

namespace Orvane {

/// The time of the frame. Constant within a frame, but for RealTime.
class Clock {
public:
    /// Seconds of this frame, stretched by the time scale.
    static float Delta() { return delta; }
    static float UnscaledDelta() { return unscaledDelta; }
    /// Scaled seconds since the start.
    static double Now() { return now; }
    /// Unscaled seconds since the start, as of this frame.
    static double UnscaledNow() { return unscaledNow; }
    static int64_t Frame() { return frame; }
    /// Seconds on the machine's own steady clock, also within a frame.
    static double RealTime();

    static float TimeScale() { return timeScale; }
    static void SetTimeScale(float scale);

    /// Begins the next frame, `seconds` after the last.
    static void Advance(float seconds);

private:
    static inline float delta = 0, unscaledDelta = 0, timeScale = 1;
    static inline double now = 0, unscaledNow = 0;
    static inline int64_t frame = 0;
};

}  // namespace Orvane
