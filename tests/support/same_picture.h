#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>

#include "platform/files.h"
#include "platform/screen.h"

namespace Orvane {

/// Whether two painters have drawn the same. They round differently, and along edges one may be a pixel ahead of the other: a
/// pixel must then lie between its neighbours of the other picture. What differs is left in build/screens.
inline testing::AssertionResult ShowTheSame(const Texture& one, const Texture& other, const std::string& name) {
    constexpr int most = 8;
    int width = one.Width(), height = one.Height(), wrong = 0, worst = 0, atX = 0, atY = 0;
    if (width != other.Width() || height != other.Height()) return testing::AssertionFailure() << name << " has another size";
    auto in = [](const Texture& t, int x, int y, int channel) { return static_cast<int>(t.Pixels()[y * t.Width() + x] >> channel & 255); };
    auto strays = [&](int x, int y, int channel) {
        int value = in(one, x, y, channel);
        if (std::abs(value - in(other, x, y, channel)) <= most) return 0;
        int least = 255, greatest = 0;
        for (int row = std::max(y - 1, 0); row <= std::min(y + 1, height - 1); ++row)
            for (int column = std::max(x - 1, 0); column <= std::min(x + 1, width - 1); ++column) {
                least = std::min(least, in(other, column, row, channel));
                greatest = std::max(greatest, in(other, column, row, channel));
            }
        return std::max({0, least - most - value, value - greatest - most});
    };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            int off = std::max({strays(x, y, 0), strays(x, y, 8), strays(x, y, 16)});
            wrong += off > 0;
            if (off > worst) worst = off, atX = x, atY = y;
        }
    // Where the edges of several things meet, single pixels may be neither.
    if (wrong <= width * height / 100000) return testing::AssertionSuccess();
    auto folder = BuildFolder().parent_path() / "screens";
    SavePng(one, (folder / (name + "-one.png")).string());
    SavePng(other, (folder / (name + "-other.png")).string());
    return testing::AssertionFailure() << name << ": " << wrong << " pixels differ, most by " << worst + most << " at " << atX << ", "
                                       << atY;
}

}  // namespace Orvane
