/*
 * Draws one list entry for each part of the beast and unfolds the open one to show its next level.
 * A part is counted from 0 here, while a slot indexes godbeastEquip, where 0 is the body, so part
 * 2 is slot 3. A tap on an entry does not open it directly: it goes to the page's Look, which
 * calls Open back here. ShowNextLevel leaves its verdict in the panel's "state" controller, and
 * Raise reads it from there when the button is tapped.
 */
#include "god_beast/beast_parts.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/property.h"
#include "data/localized_data_tool.h"
#include "data/unlock/unlock_rules.h"
#include "god_beast/beast_tables.h"
#include "god_beast/god_beast_window.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

/// What a level of the part gives, by its main attribute.
std::string ValueAt(const GodbeastExpData* row, int attribute) {
    return std::to_string(row ? row->AttrList()[static_cast<size_t>(attribute)] : 0);
}

const GodbeastEquipmentData* PartOf(const GodBeast& beast, int part) {
    return Tables::Get<GodbeastDataSet>().GodbeastEquipmentList.Find(beast.godBeastMain->godbeastEquip[static_cast<size_t>(part) + 1]);
}

int MainAttribute(const GodbeastEquipmentData* part) {
    return part && !part->Property.empty() ? PropertyManageCtrl::AttributeAt(part->Property.front()) : 0;
}

}  // namespace

BeastParts::BeastParts(SpiritAnimalNewMainWindow& page, Ref<Component> pane) : page(page), list(pane->Get<List>("PartsList/FixList")) {
    list->SetFoldInvisibleItems(true);
}

void BeastParts::Show(const GodBeast& beast) {
    // The body takes the first place, so four table entries make three parts. An empty table would
    // give -1, hence the lower bound of 0.
    int parts = std::max(static_cast<int>(beast.godBeastMain->godbeastEquip.size()) - 1, 0);
    while (list->ChildCount() > parts) list->RemoveChildToPool(list->GetChildAt(list->ChildCount() - 1));
    while (list->ChildCount() < parts) {
        Ref<Component> entry = list->AddItemFromPool();
        closedHeight = entry->Get("PartsInfo")->Height();
        entry->SetHeight(closedHeight);
        // Entries are added and removed at the end of the list, so the index captured here keeps
        // naming the same part.
        int part = list->ChildCount() - 1;
        entry->Get("PartsInfo")->SetClick([this, part](EventContext&) {
            page.Look(part == open ? SpiritAnimalNewMainWindow::View::Rest : SpiritAnimalNewMainWindow::View::Part, part);
        });
        entry->Get("PartsUpgrade/UpgradeButton")->SetClick([this, part](EventContext&) {
            // The beast is asked for at the time of the tap, because the entry outlives the beast
            // it was made for.
            if (const Ref<GodBeast>& shown = page.Beast()) Raise(*shown, part + 1, *Entry(part)->Get<Component>("PartsUpgrade"));
        });
    }
    for (int part = 0; part < parts; ++part) Fill(beast, part, *Entry(part));
}

void BeastParts::Fill(const GodBeast& beast, int part, Component& entry) {
    const GodbeastEquipmentData* row = PartOf(beast, part);
    int attribute = MainAttribute(row), level = PartLevel(beast, part + 1);
    auto info = entry.Get<Component>("PartsInfo");
    if (row) {
        info->Get("Name")->SetText(LocalizedDataTool::GetString(row->godbeastEquipName));
        if (!row->icon.empty()) info->Get("Icon")->SetIcon(UITool::GetGodBeastIcon(row->icon));
    }
    info->Get("Lv")->SetText(std::to_string(level));
    info->Get("PropertyValueSmall/Name")->SetText(PropertyManageCtrl::GetName(attribute));
    info->Get("PropertyValueSmall/Value")->SetText(ValueAt(PartRow(beast, part + 1, level), attribute));
    info->GetController("button")->SetPage(part == open ? "down" : "up");
    // The panel of a closed part is left as it is; Open fills it before it shows.
    if (part == open) ShowNextLevel(beast, part + 1, *entry.Get<Component>("PartsUpgrade"));
}

void BeastParts::ShowNextLevel(const GodBeast& beast, int slot, Component& panel) {
    // The body has several attributes and shows the one that grows next, while a part shows its
    // first.
    int level = PartLevel(beast, slot), attribute = slot == 0 ? GrownAttribute(beast, level) : MainAttribute(PartOf(beast, slot - 1));
    const GodbeastExpData *now = PartRow(beast, slot, level), *next = PartRow(beast, slot, level + 1);
    panel.Get("Value1")->SetText(std::to_string(level + 1));
    panel.Get("Value2")->SetText(std::to_string(level));
    panel.Get("Property")->SetText(PropertyManageCtrl::GetName(attribute));
    panel.Get("CurrentValue")->SetText(ValueAt(now, attribute));
    panel.Get("NextValue")->SetText(ValueAt(next, attribute));
    bool enough = ShowCosts(*panel.Get<Component>("SyntheticMaterialList"), next ? CostsOf(*next) : std::vector<std::pair<int, int64_t>>());
    // The order decides which reason is told. A part at level 10 of a level 10 beast is "limit"
    // even when materials are short too. The body, slot 0, is not held back by the beast's level,
    // which is its own. Without a next row the costs are empty and count as enough, so "max" must
    // be tested first.
    const char* state = level >= beast.godBeastMain->levelMax || !next ? "max"
                        : slot > 0 && level >= beast.GetLevel()        ? "limit"
                        : enough                                       ? "normal"
                                                                       : "materialShort";
    panel.GetController("state")->SetPage(state);
    panel.Get("UpgradeButton")->SetGrayed(std::string_view(state) != "normal");
}

void BeastParts::Open(int part) {
    if (part == open || list->ChildCount() == 0) return;
    // Completing the running stretch sets its last height now; otherwise it would go on changing
    // an entry that is closed below.
    if (stretching) stretching->Complete();
    if (Ref<Component> before = open >= 0 ? Entry(open) : nullptr) {
        before->SetHeight(closedHeight);
        before->Get("PartsUpgrade")->SetVisible(false);
        before->Get<Component>("PartsInfo")->GetController("button")->SetPage("up");
    }
    // This must be set before Fill, which compares the part with it to choose the arrow and to
    // fill the upgrade panel.
    open = part;
    Ref<Component> entry = part >= 0 ? Entry(part) : nullptr;
    if (!entry) return;
    if (const Ref<GodBeast>& beast = page.Beast()) Fill(*beast, part, *entry);
    entry->Get("PartsUpgrade")->SetVisible(true);
    float room = ConstantDataTool::GetFloatVal("godbeast_ui_distance");
    stretching = Tweens::FromTo<float>(closedHeight, closedHeight + room, ConstantDataTool::GetFloatVal("godbeast_ui_time"),
                                       [entry](float height) { entry->SetHeight(height); });
    stretching->For(entry.Get());
}

void BeastParts::SetRedDot(int part, bool visible) {
    // A notice may concern a part that has no entry in the list; it is passed over.
    if (Ref<Component> entry = part < list->ChildCount() ? Entry(part) : nullptr)
        entry->Get("PartsInfo/dropdownButton/redDot")->SetVisible(visible);
}

bool BeastParts::CanRaiseAny(const GodBeast& beast) {
    const auto& parts = beast.godBeastMain->godbeastEquip;
    // The size is tested first because begin() + 1 is not valid on an empty list. The body is
    // skipped.
    return parts.size() > 1 && std::any_of(parts.begin() + 1, parts.end(),
                                           [&](int part) { return UnlockRules::GodBeastEquipLevelUp(part, beast.GetConfigId()); });
}

void BeastParts::Raise(const GodBeast& beast, int slot, const Component& panel) {
    // The answer follows the state that was last drawn; nothing is counted again here.
    std::string state = panel.GetController("state")->Page();
    UIManager& ui = *UIManager::Instance();
    if (state == "limit") return ui.ShowPopWarningByIndex("SALV_LIMIT");
    if (state == "materialShort") return ui.ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
    SendMsgGodBeastLevelUp(slot, beast.GetGUID());
}

}  // namespace Orvane
