#pragma once

#include <string>
#include <string_view>

namespace Orvane {

/// Takes the next character off the front of UTF-8 text. Broken bytes give U+FFFD, one at a time; an empty text gives
/// 0.
char32_t TakeCharacter(std::string_view& utf8);
void AppendCharacter(std::string& utf8, char32_t character);

std::u32string ToUtf32(std::string_view utf8);
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u32string_view text);

}  // namespace Orvane
