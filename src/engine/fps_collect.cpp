/*
 * Counts frames in windows of at least half a second and, from the fifth second on, stores the
 * latest whole-number rate about every 0.3 seconds, keeping at most a hundred samples.
 */
#include "engine/fps_collect.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <vector>

namespace Orvane {

void FPSCollect::Count(double realTime) {
    ++frames;
    if (realTime - windowStart >= 0.5) {
        fps = static_cast<float>(std::floor(frames / (realTime - windowStart)));
        frames = 0;
        windowStart = realTime;
    }
    if (realTime < nextSample) return;
    nextSample = realTime + 0.3;
    if (samples.size() > 99) samples.pop_front();
    samples.push_back(fps);
}

float FPSCollect::GetDeviceAverageFps() const {
    if (samples.size() <= 20) return 0;
    std::vector<float> sorted(samples.begin(), samples.end());
    std::ranges::sort(sorted, std::greater());
    // With 21 samples only the tenth highest is left, divided by 21 - 20 = 1.
    return std::accumulate(sorted.begin() + 9, sorted.end() - 11, 0.f) / static_cast<float>(sorted.size() - 20);
}

}  // namespace Orvane
