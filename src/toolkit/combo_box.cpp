/*
 * A label that opens a drop-down list when clicked and shows the chosen word as its text. A choice
 * runs from the list's click through Choose and SetSelectedIndex to ShowChoice, which keeps index
 * and text in step, then on to a linked controller of the parent. A page change comes back through
 * PageChanged, which shows it and goes no further. The drop-down is created at first need and
 * filled from the items at each opening.
 */
#include "toolkit/combo_box.h"

#include <nlohmann/json.hpp>

#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"

namespace Orvane {

ComboBox::ComboBox() {
    SetOpaque(true);
    OnClick(this, &ComboBox::Open);
}

void ComboBox::Build(const nlohmann::json& description, Package& package) {
    Label::Build(description, package);
    dropDownUrl = package.Resolve(description.value("dropDown", ""));
}

void ComboBox::Setup(const nlohmann::json& node, Package& package) {
    Label::Setup(node, package);
    if (selected < 0 && !items.empty() && !node.contains("selected")) SetSelectedIndex(0);
}

// An index in "selected" counts only against words already set, so "choices" has to come first;
// with no words the index becomes -1.
void ComboBox::SetProperty(std::string_view key, const nlohmann::json& value) {
    if (key == "choices") {
        auto words = value.get<std::vector<std::string>>();
        for (std::string& word : words) word = Package::Words(word);
        SetItems(std::move(words));
    } else if (key == "selected") {
        SetSelectedIndex(value.get<int>());
    } else if (key == "link") {
        linkedController = value.get<std::string>();
    } else if (key == "visible" && value.is_number()) {
        visibleCount = value.get<int>();
    } else if (key == "dropOrder") {
        order = value.get<int>();
    } else if (key != "dropDown") {  // `Build` reads it
        Label::SetProperty(key, value);
    }
}

void ComboBox::SetItems(std::vector<std::string> newItems, std::vector<std::string> newValues) {
    items = std::move(newItems);
    values = std::move(newValues);
    // An old index of 4 becomes 2 with three new items, and -1 becomes 0. The empty list is
    // handled apart, since clamp needs an upper bound that isn't below the lower one.
    SetSelectedIndex(items.empty() ? -1 : std::clamp(selected, 0, static_cast<int>(items.size()) - 1));
}

void ComboBox::ShowChoice(int index) {
    selected = index >= 0 && index < static_cast<int>(items.size()) ? index : -1;
    SetText(selected < 0 ? "" : items[static_cast<size_t>(selected)]);
}

void ComboBox::SetSelectedIndex(int index) {
    ShowChoice(index);
    Ref<Controller> linked = Parent() && !linkedController.empty() ? Parent()->FindController(linkedController) : nullptr;
    // SetIndex calls back into PageChanged; ShowChoice has already stored the index, so the
    // comparison there ends the round. With fewer pages than items, an index beyond the pages
    // leaves the controller alone.
    if (linked && selected >= 0 && selected < linked->PageCount()) linked->SetIndex(selected);
}

void ComboBox::PageChanged(Controller& controller) {
    if (controller.name == linkedController && controller.Index() != selected) ShowChoice(controller.Index());
}

std::string ComboBox::Value() const {
    auto place = static_cast<size_t>(selected);
    return selected >= 0 && place < values.size() ? values[place] : Text();
}

void ComboBox::SetValue(const std::string& value) {
    const auto& known = values.empty() ? items : values;
    auto found = std::ranges::find(known, value);
    SetSelectedIndex(found == known.end() ? -1 : static_cast<int>(found - known.begin()));
}

Component* ComboBox::DropDown() {
    if (!dropDown && !IsDisposed()) {
        dropDown = dynamic_cast<Component*>(Package::CreateObject(dropDownUrl).Get());
        if (Ref<List> list = DropDownList()) list->OnClickItem(this, &ComboBox::Choose);
    }
    return dropDown.Get();
}

Ref<List> ComboBox::DropDownList() {
    return dropDown ? dropDown->Find<List>("list") : nullptr;
}

void ComboBox::RenderDropDownList() {
    Ref<List> list = DropDownList();
    if (!list) return;
    list->OnDraw([this](int index, Component& item) {
        if (index < static_cast<int>(items.size())) item.SetText(items[static_cast<size_t>(index)]);
        item.name = "item" + std::to_string(index);
    });
    list->SetItemCount(static_cast<int>(items.size()));
    list->ResizeToFit(visibleCount);
}

void ComboBox::Open() {
    if (items.empty() || !DropDown() || dropDown->OnStage()) return;
    dropDown->SetWidth(Width());
    RenderDropDownList();
    if (Ref<List> list = DropDownList()) {
        // The list's distance from the top is repeated below it: at y 5 and height 120 this gives
        // 130. The list has to be filled and resized before its height is read.
        dropDown->SetHeight(list->Y() * 2 + list->Height());
        list->SetSelectedIndex(selected);
    }
    if (order > 0) dropDown->SetSortingOrder(order);
    Stage::ShowPopup(dropDown, this, false);
}

void ComboBox::Close() {
    if (dropDown) Stage::HidePopup(dropDown.Get());
}

void ComboBox::Choose(EventContext& context) {
    // Handlers of the controller or of Changed may let go of this box, so it is held until the
    // end.
    Ref<Object> keep = this;
    Ref<List> list = DropDownList();
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    Close();
    if (index < 0 || index == selected) return;
    SetSelectedIndex(index);
    Emit(UIEvent::Changed);
}

void ComboBox::Dispose() {
    // The drop-down is held apart from the children, so disposing those wouldn't reach it.
    if (dropDown) dropDown->Dispose();
    Label::Dispose();
}

}  // namespace Orvane
