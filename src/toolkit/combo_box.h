#pragma once

#include "toolkit/button.h"

namespace Orvane {

class List;

/// One of several values, chosen from a list that drops down.
class ComboBox : public Label, public PageLinked {
public:
    ComboBox();

    const std::vector<std::string>& Items() const { return items; }
    void SetItems(std::vector<std::string> newItems, std::vector<std::string> newValues = {});
    int SelectedIndex() const { return selected; }
    /// By code it changes silently; a linked controller tells its change.
    void SetSelectedIndex(int index);
    std::string Value() const;
    void SetValue(const std::string& value);
    void PageChanged(Controller& controller) override;
    template <class... Handler>
    void OnChanged(Handler... handler) {
        On(UIEvent::Changed).Add(EventCallback(handler...));
    }

    /// What drops down, for those who change its order or its looks; none when the layout names none.
    Component* DropDown();
    void Open();
    void Close();

    void SetProperty(std::string_view key, const nlohmann::json& value) override;
    void Setup(const nlohmann::json& node, Package& package) override;
    void Dispose() override;

protected:
    void Build(const nlohmann::json& description, Package& package) override;
    /// Fills the drop-down, at each opening.
    virtual void RenderDropDownList();
    Ref<List> DropDownList();

private:
    void Choose(EventContext& context);
    void ShowChoice(int index);

    std::vector<std::string> items, values;
    std::string dropDownUrl, linkedController;
    Ref<Component> dropDown;
    int selected = -1, visibleCount = 8, order = 0;
};

}  // namespace Orvane
