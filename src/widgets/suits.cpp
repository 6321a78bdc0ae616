/*
 * Fills the labels that show equipment suits, and the window that lists them all. Each label's
 * Init takes one table row and puts its icon and texts into named parts. The window's list is
 * virtual and uses a SuitDetail again for other suits as it scrolls, so that Init must also clear
 * what a suit lacks.
 */
#include "widgets/suits.h"

#include "data/equip/equip_tables.h"
#include "data/localized_data_tool.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/words.h"

namespace Orvane {

void EquipSuitItem::Init(const EquipSuitData& suit, int count) {
    SetIcon(UITool::GetEquipIcon(suit.suiticon));
    SetText(Describe(suit.suittypedes));
    Get("number")->SetText(count < 1 ? "" : std::to_string(count));
    Get("circle")->SetVisible(count >= 1);
}

void EquipSuitProperty::Init(const EquipSuitData& suit, bool unlock) {
    SetIcon(UITool::GetEquipIcon(suit.suiticon));
    SetText(Describe(suit.suit1_skill_des));
    Get("num")->SetText("x" + std::to_string(suit.suitnum1));
    // False and true become page 0 and page 1.
    GetController("suit")->SetIndex(unlock);
}

void HeroSuitProperty::Init(const EquipSuitData& suit) {
    SetIcon(UITool::GetEquipIcon(suit.suiticon));
    SetText(Describe(suit.suittypedes));
    Get("piece")->SetText("x" + std::to_string(suit.suitnum1));
}

void SuitDetail::Init(const EquipSuitData& suit) {
    SetIcon(UITool::GetEquipIcon(suit.suiticon));
    Get("name")->SetText(Describe(suit.suittypedes));
    Ref<Controller> kind = GetController("piece");
    if (suit.suittype >= 0 && suit.suittype < kind->PageCount()) kind->SetIndex(suit.suittype);
    for (size_t i = 0; i < 2; ++i) {
        // A suit with one bonus gets an empty second line; bonuses past the second are not shown.
        const EquipSuitAttr* bonus = i < suit.attrList.size() ? &suit.attrList[i] : nullptr;
        Get("detail" + std::to_string(i + 1))
            ->SetText(bonus ? LocalizedDataTool::GetStringWithFormat("SUIT_EFFECT_DES", bonus->num, Describe(bonus->skilldes)) : "");
    }
}

void SuitDetailWindow::OnInit() {
    AddPackage("UIRes/EquipIcon");
    Build("UIRes/EquipmentWindow", "SuitDetailWindow");
    OnTap("close", &SuitDetailWindow::CloseSelf, "OnClose");
    Ref<List> suits = Get<List>("suitList");
    suits->SetVirtual();
    suits->OnDraw([](int index, Component& item) {
        if (auto* row = dynamic_cast<SuitDetail*>(&item)) row->Init(Tables::Get<EquipDataSet>().equipSuitList[static_cast<size_t>(index)]);
    });
    // The index handed to the drawing is a row of this same list, so the count has to come from
    // it.
    suits->SetItemCount(static_cast<int>(Tables::Get<EquipDataSet>().equipSuitList.size()));
}

}  // namespace Orvane
