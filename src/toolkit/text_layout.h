#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/canvas.h"
#include "platform/font.h"
#include "toolkit/object.h"

namespace Orvane {

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

struct TextStyle {
    std::string font;
    int size = 20;
    Color color;
    bool bold = false, underline = false;
    int outline = 0;
    Color outlineColor{0, 0, 0, 255};
    float letterSpacing = 0, lineSpacing = 2;

    bool operator==(const TextStyle&) const = default;
};

/// Text broken into lines: where each character stands, and how large it all is.
class TextLayout {
public:
    struct Piece {
        char32_t character;  ///< 0 for an inline picture
        uint16_t style;
        uint16_t line;
        float x, advance;
        Ref<Texture> picture;
    };
    struct Line {
        float y, height, width;
        size_t first, count;
    };

    /// `width` 0 breaks only where the text says so. Words break between letters of languages that write without blanks,
    /// and anywhere when one is wider than the line.
    void Set(std::string_view text, const TextStyle& style, bool markup, float width);
    /// Other colours, for a text without markup: nothing moves.
    void Recolor(const TextStyle& style) { styles = {style}; }
    void Draw(Canvas& canvas, const DrawState& state, const Rect& area, Align align, VerticalAlign vertical,
              size_t shownCharacters = SIZE_MAX) const;

    Vec2 Size() const { return size; }
    const std::vector<Line>& Lines() const { return lines; }
    size_t CharacterCount() const { return pieces.size(); }
    /// Where a character stands, with a width of nothing and its line's height; the one behind the last has a place too.
    Rect PlaceOf(size_t character, const Rect& area, Align align, VerticalAlign vertical) const;
    float Advance(size_t character) const { return pieces[character].advance; }
    /// The character whose left edge is nearest.
    size_t CharacterAt(Vec2 point, const Rect& area, Align align, VerticalAlign vertical) const;

private:
    void Parse(std::string_view text, const TextStyle& style, bool markup);
    void Break(float width);
    float Top(const Rect& area, VerticalAlign vertical) const;
    static float Left(const Line& line, const Rect& area, Align align);

    std::vector<TextStyle> styles;
    std::vector<Piece> pieces;
    std::vector<Line> lines;
    Vec2 size;
};

/// Words that somebody else has written, for a text with markup: they show as they stand, whatever is in them.
std::string PlainWords(std::string_view words);

/// A picture in the place of a character, for emoji.
void SetEmoji(char32_t character, std::string url);

}  // namespace Orvane
