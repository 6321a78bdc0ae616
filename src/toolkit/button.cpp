/*
 * Gives labels their title and icon, and buttons their chosen state. A Label passes text, icon and
 * colour on to children of fixed names, and does without them when they are missing. A check or
 * radio button shows its state on its "button" controller and can be tied to a page of a
 * controller in its parent: TakeTap() and SetSelected() change that page, and PageChanged() brings
 * a change of it back to the button.
 */
#include "toolkit/button.h"

#include <nlohmann/json.hpp>

#include "toolkit/stage.h"

namespace Orvane {

std::string Label::Text() const {
    Object* title = GetChild("title");
    return title ? title->Text() : std::string();
}

void Label::SetText(const std::string& text) {
    if (Object* title = GetChild("title")) title->SetText(text);
}

std::string Label::Icon() const {
    Object* icon = GetChild("icon");
    return icon ? icon->Icon() : std::string();
}

void Label::SetIcon(const std::string& url) {
    if (Object* icon = GetChild("icon")) icon->SetIcon(url);
}

Color Label::GetColor() const {
    Object* title = GetChild("title");
    return title ? title->GetColor() : Color();
}

void Label::SetColor(Color color) {
    if (Object* title = GetChild("title")) title->SetColor(color);
}

Button::Button() {
    SetOpaque(true);
}

bool Button::Selected() const {
    // In a plain button, index 1 of the "button" controller means pressed, not chosen, so the
    // field answers instead.
    if (mode == ButtonMode::Plain) return selected;
    Ref<Controller> look = FindController("button");
    return look ? look->Index() == 1 : selected;
}

void Button::SetSelected(bool value) {
    selected = value;
    if (mode == ButtonMode::Plain) return;
    if (Ref<Controller> look = FindController("button")) look->SetIndexSilently(value ? 1 : 0);
    ShowLinkedPage(value);
}

void Button::ShowLinkedPage(bool on) {
    Ref<Controller> linked = Parent() && !linkedController.empty() ? Parent()->FindController(linkedController) : nullptr;
    const std::string& page = on ? linkedPage : linkedOffPage;
    if (!linked || page.empty()) return;
    // A page that isn't known by name is read as an index: "2" selects index 2, and text that
    // doesn't start with a number gives 0.
    linked->HasPage(page) ? linked->SetPage(page) : linked->SetIndex(std::atoi(page.c_str()));
}

void Button::LinkPage(std::string controller, std::string page, std::string offPage) {
    linkedController = std::move(controller);
    linkedPage = std::move(page);
    linkedOffPage = std::move(offPage);
}

void Button::PageChanged(Controller& controller) {
    if (controller.name != linkedController) return;
    // Accepts the page by name or by index, as ShowLinkedPage() does. The page isn't set again
    // from here, since it is the change of page that is being followed.
    selected = controller.Page() == linkedPage || std::to_string(controller.Index()) == linkedPage;
    if (Ref<Controller> look = FindController("button"); look && mode != ButtonMode::Plain) look->SetIndexSilently(selected ? 1 : 0);
}

void Button::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "mode") {
        mode = value == "check" ? ButtonMode::Check : value == "radio" ? ButtonMode::Radio : ButtonMode::Plain;
    } else if (key == "selected") {
        // Needs the mode first: while the button is still plain only the field is set, but a check
        // or radio button reads its state from the controller.
        SetSelected(value.get<bool>());
    } else if (key == "sound") {
        // False silences the button, true keeps the present sound, and a string turns sound on and
        // names it.
        hasSound = !value.is_boolean() || value.get<bool>();
        if (value.is_string()) sound = value.get<std::string>();
    } else if (key == "link") {
        // ["tab", "page"], or ["filter", "on", "off"] for check buttons
        auto page = [&](size_t at) {
            if (value.size() <= at) return std::string();
            return value[at].is_string() ? value[at].get<std::string>() : value[at].dump();
        };
        LinkPage(page(0), page(1), page(2));
    } else {
        Label::SetProperty(key, value);
    }
}

void Button::ShowPressed(bool pressed) {
    Ref<Controller> look = FindController("button");
    if (mode == ButtonMode::Plain && look) look->SetIndexSilently(pressed ? 1 : 0);
}

bool Button::TakeTap(Object*) {
    if (hasSound) Stage::PlaySound(sound);
    // Read first, because ChooseTapped() may change the state, and the result says whether it did.
    bool before = Selected();
    if (Parent() && Parent()->ChooseTapped(*this)) return Selected() != before;
    if (mode == ButtonMode::Plain || !changeStateOnClick) return false;
    // The chosen one of several stays chosen.
    if (mode == ButtonMode::Radio && Selected()) return false;
    bool now = !Selected();
    selected = now;
    if (Ref<Controller> look = FindController("button")) look->SetIndexSilently(now ? 1 : 0);
    ShowLinkedPage(now);
    return true;
}

}  // namespace Orvane
