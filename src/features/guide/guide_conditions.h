#pragma once

#include <optional>
#include <string>

namespace Orvane {

struct GuideCondition;

/// Whether a lesson's condition holds. `what` is that which has just happened: the page that opened, the level that was won.
/// Conditions about the player's progress don't need it, all others never hold without.
bool Holds(const GuideCondition& condition, std::optional<int> what);

/// A parameter of a condition or a step.
int Number(const std::string& text);

}  // namespace Orvane
