#pragma once

namespace Orvane {

/// Stars and qualities that heroes can have.
constexpr int highestStar = 6, lowestQuality = 3, highestQuality = 7;

}  // namespace Orvane
