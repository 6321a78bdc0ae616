#pragma once

#include <deque>

namespace Orvane {

/// Measures the device's frame rate and gives a trimmed average of the last half minute.
class FPSCollect {
public:
    /// Once a frame, with the machine's own time.
    void Count(double realTime);
    /// The nine highest and eleven lowest samples don't count; 0 while there are too few.
    float GetDeviceAverageFps() const;

private:
    double windowStart = 0, nextSample = 5;
    int frames = 0;
    float fps = 0;
    std::deque<float> samples;
};

}  // namespace Orvane
