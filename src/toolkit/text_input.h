#pragma once

#include "platform/input.h"
#include "toolkit/text_field.h"

namespace Orvane {

/// A line or a few that the player writes.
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
    /// In place of what is selected, or where the caret stands.
    void ReplaceSelection(const std::string& written);
    bool Focused() const;
    void Focus();

    template <class... Handler>
    void OnChanged(Handler... handler) { On(UIEvent::Changed).Add(EventCallback(handler...)); }
    template <class... Handler>
    void OnFocusIn(Handler... handler) { On(UIEvent::FocusIn).Add(EventCallback(handler...)); }

    void TakeKey(const InputEvent& event);
    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;
    Object* HitTest(Vec2 point) override { return Area().Contains(point) ? this : nullptr; }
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
    void PlaceCaret(EventContext& context);
    void Write(const std::u32string& newLetters, size_t newCaret);

    std::u32string letters;
    std::string prompt, shownText, allowed;
    size_t caret = 0;
    int maxLength = 0;
    bool password = false, editable = true, multiline = false, blink = false;
};

}  // namespace Orvane
