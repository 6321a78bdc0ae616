#include "toolkit/text_layout.h"

#include <cmath>
#include <map>

#include "platform/text.h"
#include "toolkit/package.h"

namespace Orvane {
namespace {

std::map<char32_t, std::string>& Emoji() {
    static std::map<char32_t, std::string> all;
    return all;
}

bool BreaksAnywhere(char32_t c) {
    return (c >= 0x2e80 && c <= 0x9fff) || (c >= 0xac00 && c <= 0xd7af) || (c >= 0xf900 && c <= 0xfaff) ||
           (c >= 0xff00 && c <= 0xffef) || c >= 0x20000;
}

/// Marks that don't begin a line.
bool StaysBehind(char32_t c) {
    return std::u32string_view(U",.;:!?)]}、。，！？：；）】》」』…").find(c) != std::u32string_view::npos;
}

Ref<Texture> PictureAt(std::string_view url) {
    PackageItem* item = Package::FindItem(url);
    return item ? item->Picture() : nullptr;
}

}  // namespace

void SetEmoji(char32_t character, std::string url) {
    Emoji()[character] = std::move(url);
}

void TextLayout::Parse(std::string_view text, const TextStyle& style, bool markup) {
    styles = {style};
    std::vector<uint16_t> open = {0};
    auto begin = [&](const TextStyle& changed) {
        styles.push_back(changed);
        open.push_back(static_cast<uint16_t>(styles.size() - 1));
    };
    auto addPicture = [&](const std::string& url) {
        if (Ref<Texture> picture = PictureAt(url)) pieces.push_back({0, open.back(), 0, 0, 0, picture});
    };
    while (!text.empty()) {
        if (markup && (text[0] == '[' || text[0] == '<')) {
            size_t end = text.find(text[0] == '[' ? ']' : '>');
            std::string_view tag = end == text.npos ? std::string_view() : text.substr(1, end - 1);
            size_t equals = tag.find('=');
            std::string_view name = tag.substr(0, equals), value = equals == tag.npos ? "" : tag.substr(equals + 1);
            TextStyle changed = styles[open.back()];
            bool known = true;
            if (name == "color") {
                changed.color = layout::ReadColor(std::string(value), changed.color);
            } else if (name == "size") {
                changed.size = std::atoi(std::string(value).c_str());
            } else if (name == "b") {
                changed.bold = true;
            } else if (name == "u") {
                changed.underline = true;
            } else if (name == "/color" || name == "/size" || name == "/b" || name == "/u") {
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
                known = false;
            }
            if (known && !tag.empty()) {
                begin(changed);
                text.remove_prefix(end + 1);
                continue;
            }
        }
        char32_t c = TakeCharacter(text);
        if (c == '\r') continue;
        if (!Emoji().empty())
            if (auto emoji = Emoji().find(c); emoji != Emoji().end()) {
                addPicture(emoji->second);
                continue;
            }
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
        if (piece.picture) {
            // As high as the line that it stands in.
            piece.advance = font->LineHeight(its.size) * static_cast<float>(piece.picture->Width()) /
                            static_cast<float>(piece.picture->Height());
        } else if (piece.character != '\n') {
            piece.advance = font->Get(piece.character, its.size).advance + its.letterSpacing;
        }
    }
    Break(width);
}

void TextLayout::Break(float width) {
    size = {};
    float y = 0;
    size_t first = 0;
    while (first < pieces.size() || lines.empty()) {
        size_t end = first, breakAt = first;
        float x = 0, atBreak = 0;
        bool newline = false;
        while (end < pieces.size()) {
            const Piece& piece = pieces[end];
            if (piece.character == '\n') {
                newline = true;
                break;
            }
            // A line may end before this character when it, or the one before, allows it.
            if (end > first && !StaysBehind(piece.character)) {
                char32_t before = pieces[end - 1].character;
                if (before == ' ' || before == '-' || BreaksAnywhere(before) || BreaksAnywhere(piece.character) || piece.picture ||
                    pieces[end - 1].picture)
                    breakAt = end, atBreak = x;
            }
            if (width > 0 && x + piece.advance > width + 0.01f && end > first && piece.character != ' ') {
                if (breakAt > first) end = breakAt, x = atBreak;
                break;
            }
            x += piece.advance;
            ++end;
        }
        Line line{y, 0, 0, first, end - first};
        float at = 0;
        Ref<Font> font;
        const TextStyle* last = nullptr;
        for (size_t i = first; i < end; ++i) {
            Piece& piece = pieces[i];
            piece.x = at;
            piece.line = static_cast<uint16_t>(lines.size());
            at += piece.advance;
            if (piece.character != ' ') line.width = at;
            const TextStyle& its = styles[piece.style];
            if (&its != last) font = Font::Named(its.font), last = &its;
            line.height = std::max(line.height, font->LineHeight(its.size));
        }
        if (first == end) line.height = Font::Named(styles[0].font)->LineHeight(styles[0].size);
        size.x = std::max(size.x, line.width);
        lines.push_back(line);
        size.y = y + line.height;
        y += line.height + styles[0].lineSpacing;
        first = end + (newline ? 1 : 0);
        if (first >= pieces.size() && !newline) break;
    }
    size.x = std::ceil(size.x);
    size.y = std::ceil(size.y);
}

void TextLayout::Draw(Canvas& canvas, const DrawState& state, const Rect& area, Align align, VerticalAlign vertical,
                      size_t shownCharacters) const {
    // Characters are drawn as large as they appear, so that they stay sharp on every screen.
    const Affine& transform = state.transform;
    float zoom = transform.IsUpright() ? transform.d : 1;
    float top = area.y;
    if (vertical == VerticalAlign::Middle) top += std::floor((area.height - size.y) / 2);
    if (vertical == VerticalAlign::Bottom) top += area.height - size.y;

    Ref<Font> font;
    const TextStyle* last = nullptr;
    bool outlined = std::ranges::any_of(styles, [](const TextStyle& style) { return style.outline > 0; });
    for (int pass = outlined ? 0 : 1; pass < 2; ++pass)
        for (const Line& line : lines) {
            float left = area.x;
            if (align == Align::Center) left += std::floor((area.width - line.width) / 2);
            if (align == Align::Right) left += area.width - line.width;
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
                if (&style != last) font = Font::Named(style.font), last = &style;
                int drawn = std::max(1, static_cast<int>(std::lround(static_cast<float>(style.size) * zoom)));
                int outline = pass == 0 ? std::max(1, static_cast<int>(std::lround(static_cast<float>(style.outline) * zoom))) : 0;
                // Smaller letters stand on the line of the larger ones.
                pen.y += line.height - font->LineHeight(style.size);
                const Glyph& glyph = font->Get(piece.character, drawn, outline, style.bold);
                Color color = (pass == 0 ? style.outlineColor : style.color).WithAlpha(state.alpha);
                if (glyph.page) {
                    if (transform.IsUpright()) {
                        Vec2 at = transform * pen;
                        Rect target{std::round(at.x + glyph.offset.x), std::round(at.y + glyph.offset.y), glyph.source.width,
                                    glyph.source.height};
                        canvas.Image(glyph.page, glyph.source, target, {}, color, state.gray);
                    } else {
                        canvas.Image(glyph.page, glyph.source,
                                     {pen.x + glyph.offset.x, pen.y + glyph.offset.y, glyph.source.width, glyph.source.height},
                                     transform, color, state.gray);
                    }
                }
                if (pass == 1 && style.underline)
                    canvas.Fill({pen.x, pen.y + font->Ascent(style.size) + 2, piece.advance, std::max(1.f, style.size / 16.f)},
                                transform, color);
            }
        }
}

}  // namespace Orvane
