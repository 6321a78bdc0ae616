/*
 * Both entry points run one scanner that copies the text piece by piece and swaps each known mark
 * for an img tag. They differ only in what happens to the words in between: nothing, or
 * PlainWords.
 */
#include "ui/emoji_parser.h"

#include <algorithm>

#include "toolkit/package.h"
#include "toolkit/plain_words.h"

namespace Orvane {
namespace {

constexpr std::string_view TAGS[] = {"88", "am", "bs", "bz", "ch", "cool", "dhq", "dn", "fd", "gz", "han", "hx", "hxiao", "hxiu"};

template <class Words>
std::string PutPictures(std::string_view text, Words words) {
    std::string parsed;
    for (size_t at; (at = text.find("[:")) != text.npos;) {
        size_t end = text.find(']', at);
        std::string_view tag = end == text.npos ? "" : text.substr(at + 2, end - at - 2);
        bool known = std::ranges::find(TAGS, tag) != std::end(TAGS);
        // An unknown or unclosed mark gives out just its "[:" and the search goes on right behind
        // it, so "[:x[:am]" still ends in the picture for "am".
        parsed += words(text.substr(0, known ? at : at + 2));
        if (known) parsed += "<img src='" + Package::ItemUrl("Emoji", tag) + "'/>";
        text.remove_prefix(known ? end + 1 : at + 2);
    }
    return parsed + std::string(words(text));
}

}  // namespace

std::string EmojiParser::Parse(std::string_view text) {
    return PutPictures(text, [](std::string_view words) { return words; });
}

std::string EmojiParser::ParseWords(std::string_view words) {
    return PutPictures(words, PlainWords);
}

}  // namespace Orvane
