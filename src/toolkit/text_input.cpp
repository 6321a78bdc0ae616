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
    On(UIEvent::TouchBegin).Add({this, &TextInput::PlaceCaret});
}

void TextInput::Setup(const nlohmann::json& node, Package& package) {
    SetAutoSize(AutoSize::None);
    TextField::Setup(node, package);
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
        multiline = value.get<bool>();
        vertical = multiline ? VerticalAlign::Top : VerticalAlign::Middle;
    } else if (key == "only") {
        allowed = value.get<std::string>();
    } else {
        TextField::SetProperty(key, value);
    }
}

void TextInput::SetText(const std::string& newText) {
    letters = ToUtf32(newText);
    caret = letters.size();
    TextField::SetText(newText);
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

void TextInput::Show() {
    std::string now = letters.empty() && !Focused() ? prompt : password ? std::string() : ToUtf8(letters);
    if (password && !letters.empty())
        for (size_t i = 0; i < letters.size(); ++i) now += "•";
    shownText = std::move(now);
    Changed();
}

TextStyle TextInput::ShownStyle() const {
    TextStyle shown = Style();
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
    WantUpdate(focused);
    Show();
    Emit(focused ? UIEvent::FocusIn : UIEvent::FocusOut);
}

void TextInput::OnUpdate() {
    bool now = std::fmod(Clock::UnscaledNow(), 1.0) < 0.5;
    if (std::exchange(blink, now) != now) Redraw();
}

void TextInput::PlaceCaret(EventContext& context) {
    float x = RootToLocal(context.position).x;
    caret = 0;
    for (const auto& piece : Layout().Pieces())
        if (piece.x + piece.advance / 2 < x) ++caret;
    caret = std::min(caret, letters.size());
    Redraw();
}

void TextInput::Write(const std::u32string& newLetters, size_t newCaret) {
    if (newLetters == letters) return;
    letters = newLetters;
    caret = newCaret;
    TextField::SetText(ToUtf8(letters));
    Show();
    Emit(UIEvent::Changed);
}

void TextInput::ReplaceSelection(const std::string& written) {
    std::u32string added;
    for (char32_t letter : ToUtf32(written)) {
        if (letter < ' ' && !(multiline && letter == '\n')) continue;
        if (!allowed.empty() && (letter > 127 || allowed.find(static_cast<char>(letter)) == allowed.npos)) continue;
        added.push_back(letter);
    }
    if (maxLength > 0) added.resize(std::min(added.size(), static_cast<size_t>(std::max(0, maxLength - static_cast<int>(letters.size())))));
    std::u32string changed = letters;
    changed.insert(caret, added);
    Write(changed, caret + added.size());
}

void TextInput::TakeKey(const InputEvent& event) {
    if (!editable) return;
    if (event.kind == InputKind::Text) return ReplaceSelection(event.text);
    std::u32string changed = letters;
    switch (event.key) {
        case Key::Backspace:
            if (caret > 0) Write(changed.erase(caret - 1, 1), caret - 1);
            break;
        case Key::Delete:
            if (caret < letters.size()) Write(changed.erase(caret, 1), caret);
            break;
        case Key::Left: caret -= caret > 0; break;
        case Key::Right: caret += caret < letters.size(); break;
        case Key::Home: caret = 0; break;
        case Key::End: caret = letters.size(); break;
        case Key::Enter:
            if (multiline) return ReplaceSelection("\n");
            Emit(UIEvent::Submit);
            break;
        default: return;
    }
    Redraw();
}

void TextInput::DrawSelf(Canvas& canvas, const DrawState& state) {
    // A long line shows the part around the caret.
    DrawState moved = state;
    const auto& pieces = Layout().Pieces();
    size_t at = letters.empty() ? 0 : std::min(caret, pieces.size());
    float x = at == 0 ? 0 : pieces[at - 1].x + pieces[at - 1].advance;
    float line = at == 0 || multiline == false ? 0 : static_cast<float>(pieces[at - 1].line);
    if (!multiline && x > Width() - 2) moved.transform = moved.transform * Affine::Move(Width() - 2 - x, 0);
    canvas.PushClip(state.transform.Bounds(Area()));
    TextField::DrawSelf(canvas, moved);
    if (Focused() && blink) {
        float height = static_cast<float>(Style().size) * 1.2f;
        float y = multiline ? line * (height + Style().lineSpacing) : (Height() - height) / 2;
        canvas.Fill({x, y, 2, height}, moved.transform, Style().color.WithAlpha(state.alpha));
    }
    canvas.PopClip();
}

void TextInput::Dispose() {
    if (Focused()) Stage::SetFocus(nullptr);
    TextField::Dispose();
}

}  // namespace Orvane
