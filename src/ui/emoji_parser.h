#pragma once

#include <string>
#include <string_view>

namespace Orvane {

/// Puts pictures in the place of the emoji marks of a chat text: "[:cool]" and the like.
class EmojiParser {
public:
    static std::string Parse(std::string_view text);
    /// The same for what a player has written: all else in it shows as it stands.
    static std::string ParseWords(std::string_view words);
};

}  // namespace Orvane
