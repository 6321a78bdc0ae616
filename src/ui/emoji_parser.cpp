#include "ui/emoji_parser.h"

#include <algorithm>

#include "toolkit/package.h"

namespace Orvane {
namespace {

constexpr std::string_view TAGS[] = {"88", "am", "bs", "bz", "ch", "cool", "dhq", "dn", "fd", "gz", "han", "hx", "hxiao", "hxiu"};

}  // namespace

std::string EmojiParser::Parse(std::string_view text) {
    std::string parsed;
    for (size_t at; (at = text.find("[:")) != text.npos;) {
        size_t end = text.find(']', at);
        std::string_view tag = end == text.npos ? "" : text.substr(at + 2, end - at - 2);
        bool known = std::ranges::find(TAGS, tag) != std::end(TAGS);
        parsed += text.substr(0, at);
        if (known) parsed += "<img src='" + Package::ItemUrl("Emoji", tag) + "'/>";
        else parsed += "[:";
        text.remove_prefix(known ? end + 1 : at + 2);
    }
    return parsed.append(text);
}

}  // namespace Orvane
