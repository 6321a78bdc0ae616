#pragma once

namespace Orvane {

/// Seconds that a bar or a head takes where the battle names none.
constexpr float usualTime = 0.3f;

}  // namespace Orvane
