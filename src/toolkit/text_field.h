#pragma once

#include "platform/routine.h"
#include "toolkit/text_layout.h"

namespace Orvane {

/// How a text's size follows its words.
enum class AutoSize { None, Both, Height };

/// Shows a text. Width and height are right at once after the text has been set.
class TextField : public Object {
public:
    TextField();

    std::string Text() const override { return text; }
    void SetText(const std::string& newText) override;
    Color GetColor() const override { return style.color; }
    void SetColor(Color color) override;

    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& newStyle);
    int FontSize() const { return style.size; }
    void SetFontSize(int size);
    void SetAutoSize(AutoSize newAutoSize);
    void SetMarkup(bool markup);
    void SetAlign(Align newAlign, VerticalAlign newVertical);
    /// How large the words are, whatever the field's own size.
    Vec2 TextSize() const { return Layout().Size(); }

    /// Shows the text character by character, then calls back. Showing the rest at once calls back too.
    void Type(float secondsPerCharacter = 0.05f, std::function<void()> ended = nullptr);
    void ShowAll();
    /// The rest shows too, but nobody is called.
    void StopTyping();
    bool IsTyping() const { return typing.Running(); }

    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;
    void Dispose() override;

protected:
    void DrawSelf(Canvas& canvas, const DrawState& state) override;
    void OnSizeChanged() override;
    const TextLayout& Layout() const;
    void Changed();
    virtual const std::string& ShownText() const { return text; }
    virtual TextStyle ShownStyle() const { return style; }
    Align align = Align::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    bool wraps = true;  ///< at the field's width

private:
    void EndTyping();
    Routine TypeAll(float secondsPerCharacter);

    std::string text;
    TextStyle style;
    AutoSize autoSize = AutoSize::None;
    bool markup = false, fitting = false;
    mutable TextLayout layout;
    mutable bool laidOut = false;
    size_t shown = SIZE_MAX;
    std::function<void()> typed;
    RoutineHandle typing;
    Routines routines;
};

/// A text with colours, sizes and pictures in it.
class RichText final : public TextField {
public:
    RichText() { SetMarkup(true); }
};

}  // namespace Orvane
