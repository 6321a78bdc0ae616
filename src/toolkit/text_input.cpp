/*
 * A text that the player edits. The letters are kept as UTF-32, so caret and anchor are plain
 * indices, and what lies between them is selected. Stage decides on the focus and passes the keys
 * to TakeKey; edits end in Write, which updates the letters and the field's text, shows them and
 * tells of the change. What is shown may differ from the text: a prompt or dots. Drawing and
 * touching use the same Shift, which keeps the caret in view.
 */
#include "toolkit/text_input.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "platform/clock.h"
#include "platform/text.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"

namespace Orvane {

TextInput::TextInput() {
    align = Align::Left;
    vertical = VerticalAlign::Middle;
    wraps = false;
    On(UIEvent::TouchBegin).Add({this, &TextInput::TouchBegan});
    On(UIEvent::TouchMove).Add({this, &TextInput::TouchMoved});
}

void TextInput::Setup(const nlohmann::json& node, Package& package) {
    TextField::Setup(node, package);
    // The base lets a text without a size grow with its words. An input keeps its size, so this
    // has to come after it.
    SetAutoSize(AutoSize::None);
    Show();
}

void TextInput::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "prompt") {
        SetPrompt(Package::Words(value.get<std::string>()));
    } else if (key == "password") {
        SetPassword(value.get<bool>());
    } else if (key == "max") {
        SetMaxLength(value.get<int>());
    } else if (key == "lines") {
        // Several lines wrap and begin at the top; a single one doesn't wrap and stands in the
        // middle.
        multiline = wraps = value.get<bool>();
        vertical = multiline ? VerticalAlign::Top : VerticalAlign::Middle;
    } else if (key == "enter") {
        enter = value.get<std::string>();
    } else if (key == "only") {
        allowed = value.get<std::string>();
    } else {
        TextField::SetProperty(key, value);
    }
}

// Setting by code sends no Changed event and isn't held to the length or the allowed letters. The
// caret goes to the end.
void TextInput::SetText(const std::string& newText) {
    if (newText == Text()) return;
    letters = ToUtf32(newText);
    std::erase(letters, U'\r');
    caret = anchor = letters.size();
    TextField::SetText(ToUtf8(letters));
    Show();
}

void TextInput::SetPrompt(const std::string& text) {
    prompt = text;
    Show();
}

void TextInput::SetPassword(bool value) {
    password = value;
    Show();
}

// An empty field shows its prompt until it gets the focus. A password has one dot for each letter,
// so "abc" becomes three, and the caret's index fits the layout as well as the letters.
void TextInput::Show() {
    shownText = letters.empty() ? (Focused() ? "" : prompt) : password ? ToUtf8(std::u32string(letters.size(), U'•')) : ToUtf8(letters);
    Changed();
}

TextStyle TextInput::ShownStyle() const {
    TextStyle shown = Style();
    // Without letters only the prompt can show, at half its opacity: 255 becomes 127.
    if (letters.empty()) shown.color.a = static_cast<uint8_t>(shown.color.a * 0.5f);
    return shown;
}

bool TextInput::Focused() const {
    return Stage::Focused() == this;
}

void TextInput::Focus() {
    if (editable) Stage::SetFocus(this);
}

void TextInput::FocusChanged(bool focused) {
    // A handler of the event below may drop the last other reference to this field.
    Ref<Object> keep = this;
    // Updates serve only the blinking of the caret, so they run just while the field has the
    // focus.
    WantUpdate(focused);
    if (!focused) anchor = caret;
    Show();
    Emit(focused ? UIEvent::FocusIn : UIEvent::FocusOut);
}

void TextInput::OnUpdate() {
    // On for the first half of each second, with a redraw only when it flips.
    bool now = std::fmod(Clock::UnscaledNow(), 1.0) < 0.5;
    if (std::exchange(blink, now) != now) Redraw();
}

size_t TextInput::LetterAt(Vec2 root) const {
    // The text is drawn moved by Shift, so the touch is moved back by it. The letters of a prompt
    // don't count.
    return letters.empty() ? 0 : Layout().CharacterAt(RootToLocal(root) - Shift(), Area(), align, vertical);
}

void TextInput::TouchBegan(EventContext& context) {
    // A second touch within 0.4 s selects everything; a later one puts the caret under the finger.
    bool second = Clock::UnscaledNow() - lastTouch < 0.4;
    lastTouch = Clock::UnscaledNow();
    if (second) return SelectAll();
    size_t at = LetterAt(context.position);
    Select(at, at);
}

void TextInput::TouchMoved(EventContext& context) {
    // The first small movements belong to the tap.
    if (Clock::UnscaledNow() - lastTouch < 0.1) return;
    // The anchor stays where the touch began, so dragging selects, in either direction.
    caret = LetterAt(context.position);
    Redraw();
}

// Both ends are limited to the text, which lets the Right key ask for one more than the caret at
// the end. From may lie behind to.
void TextInput::Select(size_t from, size_t to) {
    anchor = std::min(from, letters.size());
    caret = std::min(to, letters.size());
    Redraw();
}

std::string TextInput::SelectedText() const {
    return ToUtf8(std::u32string_view(letters).substr(std::min(caret, anchor), std::max(caret, anchor) - std::min(caret, anchor)));
}

void TextInput::MoveCaret(size_t to) {
    Select(to, to);
}

// Replaces the letters from up to but not including to: "hello" with 1, 3 and "X" becomes "hXlo"
// with the caret at 2. The caret moves even if the text stays the same, but then no event is sent.
void TextInput::Write(size_t from, size_t to, const std::u32string& added) {
    std::u32string changed = letters;
    changed.replace(from, to - from, added);
    caret = anchor = from + added.size();
    if (changed == letters) return Redraw();
    letters = std::move(changed);
    // The base's method, since the own one would put the caret at the end.
    TextField::SetText(ToUtf8(letters));
    Show();
    Emit(UIEvent::Changed);
}

void TextInput::ReplaceSelection(const std::string& written) {
    std::u32string added;
    for (char32_t letter : ToUtf32(written)) {
        // Control characters are dropped, except for a line break where there are several lines.
        if (letter < ' ' && !(multiline && letter == '\n')) continue;
        // The allowed letters are compared as single bytes, so once there are some, anything
        // beyond ASCII is refused.
        if (!allowed.empty() && (letter > 127 || allowed.find(static_cast<char>(letter)) == allowed.npos)) continue;
        added.push_back(letter);
    }
    // The selection makes room for what replaces it: with a maximum of 10 and 3 of 8 letters
    // selected, 5 are kept and 5 may come. If more are kept than the maximum, the room is 0
    // instead of wrapping around.
    size_t from = std::min(caret, anchor), to = std::max(caret, anchor), kept = letters.size() - (to - from);
    if (maxLength > 0)
        added.resize(std::min(added.size(), static_cast<size_t>(maxLength) - std::min(static_cast<size_t>(maxLength), kept)));
    Write(from, to, added);
}

void TextInput::TakeKey(const InputEvent& event) {
    if (!editable) return;
    if (event.kind == InputKind::Text) return ReplaceSelection(event.text);
    bool chosen = caret != anchor;
    switch (event.key) {
        case Key::Backspace:
        case Key::Delete:
            if (chosen) {
                Write(std::min(caret, anchor), std::max(caret, anchor), {});
            } else if (event.key == Key::Backspace && caret > 0) {
                Write(caret - 1, caret, {});
            } else if (event.key == Key::Delete && caret < letters.size()) {
                Write(caret, caret + 1, {});
            }
            break;
        // With a selection, Left and Right go to its start or end instead of one letter on. At 0
        // nothing is subtracted, as the unsigned index would wrap.
        case Key::Left: MoveCaret(chosen ? std::min(caret, anchor) : caret - (caret > 0)); break;
        case Key::Right: MoveCaret(chosen ? std::max(caret, anchor) : caret + 1); break;
        case Key::Home: MoveCaret(0); break;
        case Key::End: MoveCaret(letters.size()); break;
        case Key::Enter: multiline ? ReplaceSelection("\n") : Submit(); break;
        case Key::Tab: Stage::FocusNext(); break;
        default: break;
    }
}

/// The button stands beside the field, or beside what holds it.
void TextInput::Submit() {
    Ref<Object> keep = this;
    Emit(UIEvent::Submit);
    // Goes outward and taps the first match only. TapOn does nothing if the player couldn't reach
    // the button. Without a name the event is all.
    for (Component* around = Parent(); around && !enter.empty(); around = around->Parent())
        if (Object* button = around->GetChild(enter)) return Stage::TapOn(*button);
}

// Zero as long as the caret fits. In a field 200 wide a caret at 250 gives 200 - 2 - 250 = -52, so
// it stands at 198 with its width of 2 inside. Several lines move up in the same way.
Vec2 TextInput::Shift() const {
    if (letters.empty()) return {};
    Rect at = Layout().PlaceOf(caret, Area(), align, vertical);
    return {multiline ? 0 : std::min(0.f, Width() - 2 - at.x), multiline ? std::min(0.f, Height() - at.Bottom()) : 0};
}

void TextInput::DrawSelf(Canvas& canvas, const DrawState& state) {
    Vec2 shift = Shift();
    DrawState moved = state;
    moved.transform = state.transform * Affine::Move(shift.x, shift.y);
    // Clips to the field's own place, without the shift, so that letters moved out of it don't
    // show. The selection is filled before the text and so lies behind it.
    canvas.PushClip(state.transform.Bounds(Area()));
    if (caret != anchor) {
        Color shade = Color{90, 150, 255, 110}.WithAlpha(state.alpha);
        // One piece a line.
        for (const auto& line : Layout().Lines()) {
            // The part of the selection on this line: 3 to 12 on a line of 8 letters from 10 gives
            // 10 to 12.
            size_t from = std::max(std::min(caret, anchor), line.first), to = std::min(std::max(caret, anchor), line.first + line.count);
            if (from >= to) continue;
            Rect begin = Layout().PlaceOf(from, Area(), align, vertical);
            // Up to the right edge of the last selected letter, as the place after it may already
            // be on the next line.
            float width = Layout().PlaceOf(to - 1, Area(), align, vertical).x + Layout().Advance(to - 1) - begin.x;
            canvas.Fill({begin.x, begin.y, width, line.height}, moved.transform, shade);
        }
    }
    TextField::DrawSelf(canvas, moved);
    if (Focused() && blink) {
        Rect at = Layout().PlaceOf(letters.empty() ? 0 : caret, Area(), align, vertical);
        canvas.Fill({at.x, at.y, 2, at.height}, moved.transform, Style().color.WithAlpha(state.alpha));
    }
    canvas.PopClip();
}

void TextInput::Dispose() {
    // Done first, because Stage tells a field that it lost the focus only while it isn't disposed.
    if (Focused()) Stage::SetFocus(nullptr);
    TextField::Dispose();
}

}  // namespace Orvane
