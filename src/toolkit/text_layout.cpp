/*
 * Turns words, with or without markup, into placed characters and draws them. Set rebuilds
 * everything: Parse writes the pieces, each with an index into the styles, Set measures them, and
 * Break gives them a line and an x and adds up the size. These places are relative to the text's
 * own corner. Drawing, caret places and hit tests add the alignment through Top and Left, so an
 * area that only moves needs no new layout. Set has to run first, since PlaceOf and CharacterAt
 * count on at least one line. Indexes count pieces, not bytes of the text.
 */
#include "toolkit/text_layout.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "platform/text.h"
#include "toolkit/package.h"
#include "toolkit/plain_words.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

// Lives inside the function, so it exists from the first call on, even one made while other
// globals are still being set up. All layouts share it.
std::map<char32_t, std::string>& Emoji() {
    static std::map<char32_t, std::string> all;
    return all;
}

/// Chinese and Japanese do; Korean has blanks between its words.
bool BreaksAnywhere(char32_t c) {
    // Korean syllables, U+AC00 to U+D7A3, lie between the first range and the second and so are
    // left out. An emoji such as U+1F600 is below 0x20000 and isn't among these letters either.
    return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xf900 && c <= 0xfaff) || (c >= 0xff00 && c <= 0xffef) || c >= 0x20000;
}

/// Marks that don't begin a line.
bool StaysBehind(char32_t c) {
    return std::u32string_view(U",.;:!?)]}、。，！？：；）】》」』…").find(c) != std::u32string_view::npos;
}

/// Marks that don't end a line.
bool StaysBefore(char32_t c) {
    return std::u32string_view(U"([{（【《「『").find(c) != std::u32string_view::npos;
}

/// Whether a line may end between these two.
bool MayBreak(const TextLayout::Piece& before, const TextLayout::Piece& next) {
    // These bans outweigh whatever would allow a break. In "a  b" the only break is before b, so
    // both blanks stay at the end of the line. A picture has the character 0, which neither list
    // of marks contains, so only its neighbour can forbid a break.
    if (StaysBehind(next.character) || StaysBefore(before.character) || next.character == ' ') return false;
    return before.character == ' ' || before.character == '-' || before.picture || next.picture || BreaksAnywhere(before.character) ||
           BreaksAnywhere(next.character);
}

Ref<Texture> PictureAt(std::string_view url) {
    PackageItem* item = Package::FindItem(url);
    return item ? item->Picture() : nullptr;
}

/// Before a character that begins no markup.
constexpr char plain = '\1';

}  // namespace

// Puts the plain mark before each character that could open a tag, and before the mark itself,
// which Parse would otherwise swallow. Going byte by byte works for UTF-8, where the bytes of
// longer characters are all 0x80 or above. Without markup Parse leaves the marks in the text.
std::string PlainWords(std::string_view words) {
    std::string marked;
    for (char c : words) {
        if (c == '[' || c == '<' || c == plain) marked += plain;
        marked += c;
    }
    return marked;
}

// Parse looks the character up, so a layout that was set earlier changes only at its next Set.
void SetEmoji(char32_t character, std::string url) {
    Emoji()[character] = std::move(url);
}

// `open` is a stack of indexes into the styles. A closing tag drops the index, while the style
// stays for the pieces that refer to it. Style 0 is the text's own and is never closed; Break
// takes the line spacing from it.
void TextLayout::Parse(std::string_view text, const TextStyle& style, bool markup) {
    styles = {style};
    std::vector<uint16_t> open = {0};
    auto begin = [&](const TextStyle& changed) {
        styles.push_back(changed);
        open.push_back(static_cast<uint16_t>(styles.size() - 1));
    };
    auto addPicture = [&](const std::string& url) {
        Ref<Texture> picture = PictureAt(url);
        if (picture) pieces.push_back({0, open.back(), 0, 0, 0, picture});
        return picture != nullptr;
    };
    while (!text.empty()) {
        if (markup && (text[0] == '[' || text[0] == '<')) {
            // Without a closing bracket the tag is empty, matches no name and ends up as ordinary
            // text, so `end + 1` is never computed from npos.
            size_t end = text.find(text[0] == '[' ? ']' : '>');
            std::string_view tag = end == text.npos ? std::string_view() : text.substr(1, end - 1);
            size_t equals = tag.find('=');
            std::string_view name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
            // A copy of the innermost style, so tags add up: after "[b][size=30]" the letters are
            // bold and of size 30.
            TextStyle changed = styles[open.back()];
            bool known = true;
            if (name == "color") {
                changed.color = layout::ReadColor(std::string(value), changed.color);
            } else if (name == "size") {
                // atoi gives 0 for what isn't a number, and the clamp raises that to 4.
                changed.size = std::clamp(std::atoi(std::string(value).c_str()), 4, 300);
            } else if (name == "b") {
                changed.bold = true;
            } else if (name == "u") {
                changed.underline = true;
            } else if (name == "/color" || name == "/size" || name == "/b" || name == "/u") {
                // Closes whatever was opened last, without comparing names: after "[b][size=30]" a
                // "[/b]" ends the size and leaves the bold. A closing tag too many vanishes
                // without effect.
                if (open.size() > 1) open.pop_back();
                text.remove_prefix(end + 1);
                continue;
            } else if (name.starts_with("img src")) {
                // <img src='ui://Package/Item'/>
                size_t quote = value.find_first_of("'\""), last = value.find_last_of("'\"");
                if (quote != value.npos && last > quote) addPicture(std::string(value.substr(quote + 1, last - quote - 1)));
                text.remove_prefix(end + 1);
                continue;
            } else {
                // Only the bracket is written in this round and the rest follows as ordinary
                // characters, so "[3/5]" shows as it stands.
                known = false;
            }
            if (known && !tag.empty()) {
                begin(changed);
                text.remove_prefix(end + 1);
                continue;
            }
        }
        // The character behind the mark goes on to the pieces without being tried as a tag.
        if (markup && text[0] == plain) text.remove_prefix(1);
        if (text.empty()) break;
        char32_t c = TakeCharacter(text);
        if (c == '\r') continue;
        // An emoji whose picture can't be found falls through and becomes an ordinary character.
        if (!Emoji().empty())
            if (auto emoji = Emoji().find(c); emoji != Emoji().end() && addPicture(emoji->second)) continue;
        pieces.push_back({c, open.back(), 0, 0, 0, nullptr});
    }
}

void TextLayout::Set(std::string_view text, const TextStyle& style, bool markup, float width) {
    pieces.clear();
    lines.clear();
    Parse(text, style, markup);
    const TextStyle* last = nullptr;
    Ref<Font> font;
    for (Piece& piece : pieces) {
        const TextStyle& its = styles[piece.style];
        if (&its != last) font = Font::Named(its.font), last = &its;
        // The width follows the picture's proportions: 64 by 32 on a line height of 24 becomes 48
        // wide.
        if (piece.picture) {
            // As high as the line that it stands in.
            piece.advance =
                font->LineHeight(its.size) * static_cast<float>(piece.picture->Width()) / static_cast<float>(piece.picture->Height());
        } else if (piece.character != '\n') {
            piece.advance = font->Get(piece.character, its.size).advance + its.letterSpacing;
            // Fonts for languages without blanks have narrow ones.
            if (piece.character == ' ') piece.advance = std::max(piece.advance, static_cast<float>(its.size) * 0.27f);
        }
    }
    Break(width);
}

// Fills one line after the other and makes at least one, even for an empty text. With a width of
// 50 and characters of 10, "abc defg" fails at e, which needs 60. The last allowed break was
// before d, so the first line is "abc " and counts as 30 wide.
void TextLayout::Break(float width) {
    size = {};
    float y = 0;
    size_t first = 0;
    for (bool more = true; more;) {
        size_t end = first, breakAt = first;
        float x = 0;
        while (end < pieces.size() && pieces[end].character != '\n') {
            const Piece& piece = pieces[end];
            if (end > first && MayBreak(pieces[end - 1], piece)) breakAt = end;
            // Blanks may hang over the edge.
            float needed = x + piece.advance - styles[piece.style].letterSpacing;
            // `end > first` keeps the loop moving: a piece wider than the line still gets one to
            // itself. If the line has no allowed break, the word is cut before the piece that
            // doesn't fit.
            if (width > 0 && needed > width + 0.01f && end > first && piece.character != ' ') {
                if (breakAt > first) end = breakAt;
                break;
            }
            x += piece.advance;
            ++end;
        }
        more = end < pieces.size();
        bool newline = more && pieces[end].character == '\n';

        Line line{y, 0, 0, first, end - first};
        Ref<Font> font;
        const TextStyle* last = nullptr;
        x = 0;
        // A newline gets an x and a line like the others, so that a caret before it has a place,
        // but `count` leaves it out.
        for (size_t i = first; i < end + newline; ++i) {
            Piece& piece = pieces[i];
            piece.x = x;
            piece.line = static_cast<uint16_t>(lines.size());
            x += piece.advance;
            const TextStyle& its = styles[piece.style];
            // Blanks at the end and the spacing behind the last letter don't count, so centred and
            // right-aligned lines are set by what is seen.
            if (piece.character != ' ' && piece.character != '\n') line.width = x - its.letterSpacing;
            if (&its != last) font = Font::Named(its.font), last = &its;
            line.height = std::max(line.height, font->LineHeight(its.size));
        }
        if (first == end && !newline) line.height = Font::Named(styles[0].font)->LineHeight(styles[0].size);
        lines.push_back(line);
        // Spacing lies between lines and not below the last: two lines of 24 with a spacing of 2
        // are 50 high.
        size = {std::max(size.x, line.width), y + line.height};
        y += line.height + styles[0].lineSpacing;
        // After a newline at the very end one more round follows and adds an empty line, where the
        // caret can stand.
        first = end + newline;
    }
    size.x = std::ceil(size.x);
    size.y = std::ceil(size.y);
}

float TextLayout::Top(const Rect& area, VerticalAlign vertical) const {
    // A text higher than its area sticks out at both ends: 30 in an area of 20 begins 5 above it.
    if (vertical == VerticalAlign::Middle) return area.y + std::floor((area.height - size.y) / 2);
    return vertical == VerticalAlign::Bottom ? area.y + area.height - size.y : area.y;
}

float TextLayout::Left(const Line& line, const Rect& area, Align align) {
    if (align == Align::Center) return area.x + std::floor((area.width - line.width) / 2);
    return align == Align::Right ? area.x + area.width - line.width : area.x;
}

Rect TextLayout::PlaceOf(size_t character, const Rect& area, Align align, VerticalAlign vertical) const {
    // An index behind the last character belongs to the end of the last line, or to its beginning
    // if the line is empty, as after a final newline.
    const Line* line = &lines.back();
    float x = 0;
    if (character < pieces.size()) {
        line = &lines[pieces[character].line];
        x = pieces[character].x;
    } else if (line->count > 0) {
        x = pieces.back().x + pieces.back().advance;
    }
    return {Left(*line, area, align) + x, Top(area, vertical) + line->y, 0, line->height};
}

size_t TextLayout::CharacterAt(Vec2 point, const Rect& area, Align align, VerticalAlign vertical) const {
    float y = point.y - Top(area, vertical);
    // A point above the text gets the first line, one in the gap between two lines the lower of
    // them, and one below the text the last.
    auto line = std::ranges::find_if(lines, [&](const Line& its) { return y < its.y + its.height; });
    if (line == lines.end()) --line;
    float x = point.x - Left(*line, area, align);
    // Passes each piece whose middle lies left of the point. With pieces 10 wide, an x of 16
    // passes the middles 5 and 15 and stops at the third.
    size_t at = line->first, end = line->first + line->count;
    while (at < end && pieces[at].x + pieces[at].advance / 2 < x) ++at;
    // Behind the last character of a line that goes on is the next line's beginning.
    return at == end && at > line->first && line + 1 != lines.end() && at < pieces.size() && pieces[at].character != '\n' ? at - 1 : at;
}

void TextLayout::Draw(Canvas& canvas, const DrawState& state, const Rect& area, Align align, VerticalAlign vertical,
                      size_t shownCharacters) const {
    // Characters are drawn as large as they appear, so that they stay sharp on every screen. A text that grows or shrinks
    // takes them in steps, or each of its frames would need characters of its own.
    const Affine& transform = state.transform;
    float stage = Stage::Instance() ? Stage::Instance()->Zoom() : 1;
    float size = std::sqrt(std::abs(transform.a * transform.d - transform.b * transform.c));
    // Steps of an eighth, relative to the stage: with a stage zoom of 2 and a transform of 2.1,
    // 1.05 rounds to 1, so letters are drawn for 2 and the transform stretches them the rest of
    // the way.
    float zoom = std::max(std::round(size / stage * 8), 1.f) / 8 * stage;
    bool exact = transform.IsUpright() && std::abs(transform.d - zoom) < 0.001f && std::abs(transform.a - zoom) < 0.001f;
    float top = Top(area, vertical);

    Ref<Font> font;
    std::array<Ref<Font>, 4> shifted;  // by quarters of a pixel
    const TextStyle* last = nullptr;
    bool outlined = std::ranges::any_of(styles, [](const TextStyle& style) { return style.outline > 0; });
    // All outlines are drawn before all letters, so that no outline covers a neighbouring letter.
    for (int pass = outlined ? 0 : 1; pass < 2; ++pass)
        for (const Line& line : lines) {
            float left = Left(line, area, align);
            Rect covered = transform.Bounds({left - 8, top + line.y - 8, line.width + 16, line.height + 16});
            if (!covered.Touches(canvas.Clip())) continue;
            for (size_t i = line.first; i < line.first + line.count && i < shownCharacters; ++i) {
                const Piece& piece = pieces[i];
                const TextStyle& style = styles[piece.style];
                Vec2 pen{left + piece.x, top + line.y};
                if (piece.picture) {
                    if (pass == 0) continue;
                    canvas.Image(piece.picture, {0, 0, float(piece.picture->Width()), float(piece.picture->Height())},
                                 {pen.x, pen.y, piece.advance, line.height}, transform, Color().WithAlpha(state.alpha), state.gray);
                    continue;
                }
                if (pass == 0 && style.outline == 0) continue;
                // A new style empties the slots. Slot 0 is the font itself; the others are fetched
                // when a letter first needs them.
                if (&style != last) shifted = {font = Font::Named(style.font)}, last = &style;
                auto height = static_cast<float>(style.size);
                int drawn = std::max(1, static_cast<int>(std::lround(height * zoom)));
                // An outline as thick as the strokes of small letters would fill them.
                float border = std::min(static_cast<float>(style.outline), height * 0.09f);
                int outline = pass == 0 ? std::max(1, static_cast<int>(std::lround(border * zoom))) : 0;
                // Smaller letters stand on the line of the larger ones.
                pen.y += line.height - font->LineHeight(style.size);
                // On the line to a whole pixel, along it to a quarter of one: so letters are sharp and evenly set.
                Vec2 at = transform * pen;
                // An x of 10.3 becomes 41 quarters, which is pixel 10 and slot 1. This holds left
                // of zero too: -1 quarter is pixel -1 and slot 3.
                auto quarters = exact ? static_cast<int>(std::lround(at.x * 4)) : 0;
                Ref<Font>& drawing = shifted[static_cast<size_t>(quarters & 3)];
                if (!drawing) drawing = Font::Named(style.font + "+" + std::to_string(quarters & 3));
                const Glyph& glyph = drawing->Get(piece.character, drawn, outline, style.bold);
                Color color = (pass == 0 ? style.outlineColor : style.color).WithAlpha(state.alpha);
                if (glyph.page) {
                    if (exact) {
                        Rect target{static_cast<float>(quarters >> 2) + glyph.offset.x, std::round(at.y) + glyph.offset.y,
                                    glyph.source.width, glyph.source.height};
                        canvas.Image(glyph.page, glyph.source, target, {}, color, state.gray);
                    } else {
                        // The glyph is measured in drawn pixels. Dividing by the zoom brings it
                        // back to the layout's units, which the transform then scales.
                        canvas.Image(glyph.page, glyph.source,
                                     {pen.x + glyph.offset.x / zoom, pen.y + glyph.offset.y / zoom, glyph.source.width / zoom,
                                      glyph.source.height / zoom},
                                     transform, color, state.gray);
                    }
                }
                // Stands outside the check for a page, so the line also runs on under characters
                // that have nothing to draw.
                if (pass == 1 && style.underline)
                    canvas.Fill({pen.x, pen.y + font->Ascent(style.size) + 2, piece.advance, std::max(1.f, style.size / 16.f)}, transform,
                                color);
            }
        }
}

}  // namespace Orvane
