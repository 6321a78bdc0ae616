#pragma once

#include <string>

namespace Orvane {

/// Tells the player something in passing, by the key of its text.
void ShowWords(const std::string& key);

}  // namespace Orvane
