#pragma once

#include <cmath>

#include "platform/input.h"
#include "toolkit/text_field.h"

namespace Orvane {

/// A line or a few that the player writes. A drag chooses a part, a double tap all of it; what is written next takes its
/// place.
class TextInput final : public TextField {
public:
    TextInput();

    /// By code it changes silently.
    void SetText(const std::string& newText) override;
    std::string Prompt() const { return prompt; }
    void SetPrompt(const std::string& text);
    void SetPassword(bool value);
    void SetMaxLength(int characters) { maxLength = characters; }
    void SetEditable(bool value) { editable = value; }
    /// As if it were written: in place of what is chosen, or where the caret stands.
    void ReplaceSelection(const std::string& written);
    /// The characters from `from` to `to`; both the same put the caret there.
    void Select(size_t from, size_t to);
    void SelectAll() { Select(0, letters.size()); }
    std::string SelectedText() const;
    bool Focused() const;
    void Focus();

    template <class... Handler>
    void OnChanged(Handler... handler) {
        On(UIEvent::Changed).Add(EventCallback(handler...));
    }
    template <class... Handler>
    void OnFocusIn(Handler... handler) {
        On(UIEvent::FocusIn).Add(EventCallback(handler...));
    }

    void TakeKey(const InputEvent& event);
    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;
    Object* HitTest(Vec2 point) override { return Area().Contains(point) ? this : nullptr; }
    bool FollowsFinger(Vec2 way) const override { return multiline || std::abs(way.x) > std::abs(way.y); }
    void OnUpdate() override;
    void Dispose() override;

protected:
    void DrawSelf(Canvas& canvas, const DrawState& state) override;
    const std::string& ShownText() const override { return shownText; }
    TextStyle ShownStyle() const override;

private:
    friend class Stage;
    void FocusChanged(bool focused);
    void Show();
    void TouchBegan(EventContext& context);
    void TouchMoved(EventContext& context);
    size_t LetterAt(Vec2 root) const;
    void MoveCaret(size_t to);
    void Submit();
    /// How far the text is pushed aside, so that the caret stays in view.
    Vec2 Shift() const;
    /// In place of the letters between these two.
    void Write(size_t from, size_t to, const std::u32string& added);

    std::u32string letters;
    std::string prompt, shownText, allowed;
    std::string enter;             ///< the button that the key taps
    size_t caret = 0, anchor = 0;  ///< what lies between them is chosen
    double lastTouch = -1;
    int maxLength = 0;
    bool password = false, editable = true, multiline = false, blink = false;
};

}  // namespace Orvane
