#pragma once

#include <string>
#include <string_view>

namespace Orvane {

/// Words that somebody else has written, for a text with markup: they show as they stand, whatever is in them.
std::string PlainWords(std::string_view words);

}  // namespace Orvane
