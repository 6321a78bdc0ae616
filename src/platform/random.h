#pragma once

#include <cstdint>
#include <random>

namespace Orvane {

/// The game's one source of chance. Some callers seed it with the time or the frame on purpose: what happens together
/// then falls out the same.
class Random {
public:
    static void Seed(uint32_t seed) {
        engine.seed(seed);
        engine.discard(3);  // seeds that lie close together begin alike
    }
    /// From `low` on, below `high`.
    static int Int(int low, int high) { return high <= low ? low : std::uniform_int_distribution<int>(low, high - 1)(engine); }
    /// The list isn't empty.
    template <class List>
    static const auto& OneOf(const List& list) {
        return list[static_cast<size_t>(Int(0, static_cast<int>(list.size())))];
    }
    /// Both ends are possible.
    static float Float(float low, float high) {
        return low + (high - low) * static_cast<float>(engine() - std::minstd_rand::min()) /
                         static_cast<float>(std::minstd_rand::max() - std::minstd_rand::min());
    }

private:
    static inline std::minstd_rand engine{std::random_device{}()};
};

}  // namespace Orvane
