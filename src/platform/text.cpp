/*
 * Converts between UTF-8, UTF-16 and UTF-32. All decoding goes through TakeCharacter, so both wide
 * forms treat broken bytes alike.
 */
#include "platform/text.h"

namespace Orvane {

char32_t TakeCharacter(std::string_view& utf8) {
    if (utf8.empty()) return 0;
    auto first = static_cast<unsigned char>(utf8[0]);
    // The first byte's high bits tell the length; 0 means it can't begin a character. E2 82 AC has
    // length 3: E2 gives 2, and six bits from each of the others make 0x20AC.
    size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length == 1 ? first : first & (0x7f >> length);
    bool whole = length > 0 && length <= utf8.size();
    for (size_t i = 1; whole && i < length; ++i) {
        auto next = static_cast<unsigned char>(utf8[i]);
        whole = next >> 6 == 2;
        character = character << 6 | (next & 0x3f);
    }
    // The least value for each length: C0 80 would spell 0 in two bytes and is refused. So are
    // surrogates.
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    whole = whole && character >= least[length] && character <= 0x10ffff && (character < 0xd800 || character > 0xdfff);
    // After a broken byte, the next call tries the one behind it, so no good character is
    // swallowed.
    utf8.remove_prefix(whole ? length : 1);
    return whole ? character : 0xfffd;
}

void AppendCharacter(std::string& utf8, char32_t c) {
    auto add = [&](char32_t byte) { utf8.push_back(static_cast<char>(byte)); };
    if (c < 0x80) {
        add(c);
    } else if (c < 0x800) {
        add(0xc0 | c >> 6), add(0x80 | (c & 0x3f));
    } else if (c < 0x10000) {
        add(0xe0 | c >> 12), add(0x80 | (c >> 6 & 0x3f)), add(0x80 | (c & 0x3f));
    } else {
        add(0xf0 | c >> 18), add(0x80 | (c >> 12 & 0x3f)), add(0x80 | (c >> 6 & 0x3f)), add(0x80 | (c & 0x3f));
    }
}

std::u32string ToUtf32(std::string_view utf8) {
    std::u32string text;
    while (!utf8.empty()) text.push_back(TakeCharacter(utf8));
    return text;
}

std::u16string ToUtf16(std::string_view utf8) {
    std::u16string text;
    // Enough: no character takes more UTF-16 units than UTF-8 bytes.
    text.reserve(utf8.size());
    while (!utf8.empty()) {
        char32_t c = TakeCharacter(utf8);
        if (c >= 0x10000) {
            // 0xd7c0 is 0xd800 less 0x10000 >> 10. 0x1F600 becomes D83D DE00.
            text.push_back(static_cast<char16_t>(0xd7c0 + (c >> 10)));
            text.push_back(static_cast<char16_t>(0xdc00 + (c & 0x3ff)));
        } else {
            text.push_back(static_cast<char16_t>(c));
        }
    }
    return text;
}

std::string ToUtf8(std::u32string_view text) {
    std::string utf8;
    for (char32_t c : text) AppendCharacter(utf8, c);
    return utf8;
}

}  // namespace Orvane
