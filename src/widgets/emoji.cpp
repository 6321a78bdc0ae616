/*
 * Finds which faces in a fixed range of code points have a picture in the chat package and
 * registers these for texts, after adding the packages, since the search looks into them.
 */
#include "widgets/emoji.h"

#include <fmt/format.h>

#include <vector>

#include "toolkit/package.h"
#include "toolkit/text_layout.h"
#include "ui/smart_res_window.h"

namespace Orvane {

std::string EmojiUrl(char32_t emoji) {
    return Package::ItemUrl("ChatEmoji", fmt::format("{:x}", static_cast<uint32_t>(emoji)));
}

std::span<const char32_t> ChatEmoji() {
    constexpr char32_t first = 0x1f600, last = 0x1f636;
    static std::vector<char32_t> known;
    // An empty result isn't kept as final: the next call searches again.
    if (known.empty() && Package::Has("ChatEmoji"))
        for (char32_t emoji = first; emoji <= last; ++emoji)
            if (Package::FindItem(EmojiUrl(emoji))) known.push_back(emoji);
    return known;
}

void AddEmojiPackages(SmartResWindow& window) {
    for (const char* package : {"UIRes/ChatEmoji", "UIRes/Emoji"}) window.AddPackage(package);
    for (char32_t emoji : ChatEmoji()) SetEmoji(emoji, EmojiUrl(emoji));
}

}  // namespace Orvane
