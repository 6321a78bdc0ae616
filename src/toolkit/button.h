#pragma once

#include <string>

#include "toolkit/component.h"

namespace Orvane {

/// A component with a title and a picture: its children "title" and "icon".
class Label : public Component {
public:
    std::string Text() const override;
    void SetText(const std::string& text) override;
    std::string Icon() const override;
    void SetIcon(const std::string& url) override;
    std::string Title() const { return Text(); }
    void SetTitle(const std::string& text) { SetText(text); }
    Color GetColor() const override;
    void SetColor(Color color) override;
};

enum class ButtonMode { Plain, Check, Radio };

/// Takes taps. Its controller "button" has the pages up and down: pressed for plain buttons, selected for the others.
class Button : public Label, public PageLinked {
public:
    Button();

    ButtonMode Mode() const { return mode; }
    bool Selected() const;
    /// By code it changes silently.
    void SetSelected(bool value);
    /// A tap changes the state, unless a screen wants to decide that itself.
    void SetChangeStateOnClick(bool value) { changeStateOnClick = value; }

    /// Selected and this page of the parent's controller go together. Check buttons may name the page for off, too.
    void LinkPage(std::string controller, std::string page, std::string offPage = "");
    void PageChanged(Controller& controller) override;

    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    bool TakeTap(Object* child) override;
    void ShowPressed(bool pressed) override;

protected:
private:
    void ShowLinkedPage(bool on);

    ButtonMode mode = ButtonMode::Plain;
    bool selected = false, changeStateOnClick = true, hasSound = true;
    std::string sound, linkedController, linkedPage, linkedOffPage;
};

}  // namespace Orvane
