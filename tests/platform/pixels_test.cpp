/*
 * Reads lines across a random picture in 63 directions, once as 61 pixels in one call and once
 * pixel by pixel, and expects equal results.
 */
#include "platform/pixels.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>
#include <vector>

namespace Orvane {
namespace {

/// Many pixels at once give what one after the other gives.
TEST(Pixels, TurnedLinesAreReadAlike) {
    constexpr int size = 200;
    // Positions and steps count in units of 1/2^32 of a pixel, so this is one whole pixel.
    constexpr double one = 4294967296.0;
    std::minstd_rand random(7);
    std::vector<uint32_t> picture(size * size);
    for (uint32_t& pixel : picture) pixel = random() * 3u;
    for (double angle = 0; angle < 6.3; angle += 0.1) {
        auto stepU = static_cast<int64_t>(std::cos(angle) * one), stepV = static_cast<int64_t>(std::sin(angle) * one);
        // Starts at 100 plus less than half a pixel; sixty steps of at most one pixel stay inside
        // the 200.
        int64_t u = static_cast<int64_t>(size / 2 * one) + random(), v = static_cast<int64_t>(size / 2 * one) + random();
        std::vector<uint32_t> together(61), single(61);
        ReadLine(picture.data(), size, u, v, stepU, stepV, together.data(), 61);
        for (int i = 0; i < 61; ++i)
            ReadLine(picture.data(), size, u + i * stepU, v + i * stepV, stepU, stepV, &single[static_cast<size_t>(i)], 1);
        EXPECT_EQ(together, single) << "turned by " << angle;
    }
}

}  // namespace
}  // namespace Orvane
