/*
 * Turns a colour from a content file into four bytes and throws on malformed input, which
 * FieldReader logs.
 */
#include "platform/field_reader.h"

#include <charconv>

namespace Orvane {

/// "#rrggbb" or "#rrggbbaa", or a list of three or four parts of 1.
void FieldReader::Read(const Json& value, Color& field) {
    if (value.is_array()) {
        // Clamped and rounded to the nearest: 0.5 gives 128.
        auto channel = [&](size_t i) { return static_cast<uint8_t>(std::clamp(value.at(i).get<float>(), 0.f, 1.f) * 255 + 0.5f); };
        field = {channel(0), channel(1), channel(2), value.size() > 3 ? channel(3) : uint8_t(255)};
        return;
    }
    std::string text = value.get<std::string>();
    uint32_t number = 0;
    auto read = std::from_chars(text.data() + std::min<size_t>(1, text.size()), text.data() + text.size(), number, 16);
    // Parsing stops at the first character that is no hex digit, so the end pointer shows whether
    // all were read.
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' || read.ptr != text.data() + text.size())
        throw std::runtime_error("no colour");
    // "#ff8000" becomes ff8000ff, opaque, and both forms share the shifts below.
    if (text.size() == 7) number = number << 8 | 255;
    field = {static_cast<uint8_t>(number >> 24), static_cast<uint8_t>(number >> 16), static_cast<uint8_t>(number >> 8),
             static_cast<uint8_t>(number)};
}

}  // namespace Orvane
