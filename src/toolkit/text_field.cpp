/*
 * Shows a text with a style and keeps a layout of it that is made only when needed. Setters that
 * affect the layout go through Changed, which drops it and, with an auto size, measures at once so
 * that the field's size is right on return. Layout builds it again on the next use and makes the
 * words smaller if they don't fit a fixed field. Typing leaves the layout alone and only raises
 * the number of characters that DrawSelf lets through.
 */
#include "toolkit/text_field.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "platform/text.h"
#include "toolkit/package.h"
#include "toolkit/text_input.h"

namespace Orvane {

TextField::TextField() = default;

void TextField::Changed() {
    laidOut = false;
    Redraw();
    // SetSize below comes back through OnSizeChanged. The flag stops that from dropping the layout
    // just made and from measuring without end.
    if (autoSize == AutoSize::None || fitting) return;
    fitting = true;
    Vec2 needed = Layout().Size();
    SetSize(autoSize == AutoSize::Both ? needed.x : Width(), needed.y);
    fitting = false;
}

namespace {

int Drawable(int fontSize) {
    return std::clamp(fontSize, 1, 300);
}

/// Whether a line ends inside a word, which was wider than the field.
bool CutsWord(const TextLayout& layout, const std::string& text) {
    // A single line has no line end to cut at.
    if (layout.Lines().size() < 2) return false;
    std::u32string letters = ToUtf32(text);
    // Spaces and hyphens are proper places to break, and so is the range from 0x2e80 on, where
    // East Asian scripts may break between characters.
    auto inWord = [](char32_t c) { return c > ' ' && c != '-' && c < 0x2e80; };
    return std::ranges::any_of(layout.Lines(), [&](const TextLayout::Line& line) {
        // Looks at both sides of a line's start: "win" and "dow" meet with n and d, so a word was
        // cut, while "well-" and "known" meet at the hyphen and are fine.
        return line.first > 0 && line.first < letters.size() && inWord(letters[line.first - 1]) && inWord(letters[line.first]);
    });
}

}  // namespace

const TextLayout& TextField::Layout() const {
    if (laidOut) return layout;
    laidOut = true;
    TextStyle fitted = ShownStyle();
    // A width of 0 means that lines aren't wrapped.
    layout.Set(ShownText(), fitted, markup, autoSize == AutoSize::Both || !wraps ? 0 : Width());
    // Only a wrapping field with a size of its own shrinks its words. Text inputs keep their
    // letter size and shift their content instead.
    bool fixed = autoSize == AutoSize::None && wraps && Width() > 0 && Height() > 0 && !dynamic_cast<const TextInput*>(this);
    if (!fixed) return layout;
    // Words that are too many for the field's own size become smaller. The room above and below the letters may hang over.
    auto fits = [&] { return layout.Size().y <= Height() + static_cast<float>(fitted.size) * 0.3f && (markup || !CutsWord(layout, text)); };
    // Goes down one size at a time to three fifths, but not under 12: 30 may shrink to 18, 16 to
    // 12, and 10 stays. At the smallest size the text remains even if it doesn't fit.
    for (int smallest = std::max(12, fitted.size * 3 / 5); fitted.size > smallest && !fits();) {
        --fitted.size;
        layout.Set(ShownText(), fitted, markup, Width());
    }
    return layout;
}

// The same text again leaves a running Type alone. A new one ends it without its callback, so Type
// has to come after SetText.
void TextField::SetText(const std::string& newText) {
    if (text == newText) return;
    text = newText;
    StopTyping();
    Changed();
}

void TextField::SetStyle(const TextStyle& newStyle) {
    if (style == newStyle) return;
    style = newStyle;
    Changed();
}

void TextField::SetColor(Color color) {
    if (style.color == color) return;
    style.color = color;
    // Words that became smaller to fit have another style than the field.
    bool fitted = laidOut && !layout.Lines().empty() && layout.Lines().front().height != Font::Named(style.font)->LineHeight(style.size);
    // Recoloring keeps the layout, which works only if the whole text has the field's one style at
    // its full size. Otherwise the layout is made anew.
    if (markup || !laidOut || fitted) return Changed();
    layout.Recolor(ShownStyle());
    Redraw();
}

void TextField::SetFontSize(int size) {
    size = Drawable(size);
    if (style.size == size) return;
    style.size = size;
    Changed();
}

void TextField::SetAutoSize(AutoSize newAutoSize) {
    autoSize = newAutoSize;
    Changed();
}

void TextField::SetMarkup(bool newMarkup) {
    if (markup == newMarkup) return;
    markup = newMarkup;
    Changed();
}

// Takes effect when drawing, so the layout stays valid.
void TextField::SetAlign(Align newAlign, VerticalAlign newVertical) {
    align = newAlign;
    vertical = newVertical;
    Redraw();
}

void TextField::OnSizeChanged() {
    if (!fitting) Changed();
}

// An earlier typing is stopped and its callback replaced without being called.
void TextField::Type(float secondsPerCharacter, std::function<void()> ended) {
    typing.Stop();
    typed = std::move(ended);
    shown = 0;
    Redraw();
    typing = routines.Start(TypeAll(secondsPerCharacter));
}

Routine TextField::TypeAll(float secondsPerCharacter) {
    for (double begun = Clock::Now(); shown < Layout().CharacterCount();) {
        co_await NextFrame();
        // Counts by time, not by frames, so a slow frame shows several characters at once: 0.5 s
        // at 0.05 gives 10. The added 0.01 keeps a quotient just under a whole number from losing
        // one, and the lower limit prevents a division by zero.
        auto now = static_cast<size_t>((Clock::Now() - begun) / std::max(secondsPerCharacter, 0.001f) + 0.01);
        if (std::exchange(shown, now) != now) Redraw();
    }
    EndTyping();
}

void TextField::EndTyping() {
    shown = SIZE_MAX;
    Redraw();
    // The last thing that happens here: it may drop this text.
    if (auto call = std::exchange(typed, nullptr)) call();
}

// Does nothing unless typing runs, so the callback comes once, from here or from TypeAll.
void TextField::ShowAll() {
    if (!typing.Running()) return;
    typing.Stop();
    EndTyping();
}

void TextField::StopTyping() {
    typing.Stop();
    typed = nullptr;
    shown = SIZE_MAX;
}

void TextField::Dispose() {
    StopTyping();
    Object::Dispose();
}

void TextField::SetProperty(std::string_view key, const nlohmann::json& value) {
    // Style keys change this copy, and SetStyle at the end takes it over in one go, or does
    // nothing if it is the same. Keys that aren't style return earlier.
    TextStyle changed = style;
    if (key == "font") {
        // 24, or ["name", 24]
        if (value.is_array()) changed.font = value.at(0).get<std::string>(), changed.size = Drawable(value.at(1).get<int>());
        if (value.is_number()) changed.size = Drawable(value.get<int>());
    } else if (key == "bold") {
        changed.bold = value.get<bool>();
    } else if (key == "underline") {
        changed.underline = value.get<bool>();
    } else if (key == "outline") {
        // "#000000", or ["#000000", 2]
        changed.outline = value.is_array() ? value.at(1).get<int>() : 1;
        changed.outlineColor = layout::ReadColor(value.is_array() ? value.at(0) : value, changed.outlineColor);
    } else if (key == "spacing") {
        Vec2 gaps = layout::ReadVec2(value);
        changed.letterSpacing = gaps.x, changed.lineSpacing = gaps.y;
    } else if (key == "align") {
        // Searched for words, so "right middle" sets both directions, and a direction that isn't
        // named keeps its value. Here center is horizontal and middle is vertical.
        const std::string& where = value.get_ref<const std::string&>();
        if (where.find("left") != where.npos) align = Align::Left;
        if (where.find("center") != where.npos) align = Align::Center;
        if (where.find("right") != where.npos) align = Align::Right;
        if (where.find("top") != where.npos) vertical = VerticalAlign::Top;
        if (where.find("middle") != where.npos) vertical = VerticalAlign::Middle;
        if (where.find("bottom") != where.npos) vertical = VerticalAlign::Bottom;
        return Redraw();
    } else if (key == "auto") {
        return SetAutoSize(value == "both" ? AutoSize::Both : value == "height" ? AutoSize::Height : AutoSize::None);
    } else if (key == "markup") {
        return SetMarkup(value.get<bool>());
    } else {
        if (key == "rich" || key == "links" || key == "input") key = "text";
        return Object::SetProperty(key, value);
    }
    SetStyle(changed);
}

void TextField::Setup(const nlohmann::json& node, Package& package) {
    // Without a size the text takes what it needs; with a width alone it grows downward.
    if (!node.contains("size") && !node.contains("auto")) autoSize = AutoSize::Both;
    Object::Setup(node, package);
}

void TextField::DrawSelf(Canvas& canvas, const DrawState& state) {
    if (!ShownText().empty()) Layout().Draw(canvas, state, Area(), align, vertical, shown);
}

}  // namespace Orvane
