#pragma once

#include <optional>

namespace Orvane {

struct GuideCondition;

/// Whether a lesson's condition holds. `what` is that which has just happened: the page that opened, the level that was won.
/// Conditions about the player's progress don't need it, all others never hold without.
bool Holds(const GuideCondition& condition, std::optional<int> what);

}  // namespace Orvane
