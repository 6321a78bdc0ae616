/*
 * Drives the pane where pieces are chosen and sold. A tap in the bag updates the tip and the
 * price; OnSell asks first when something valuable is chosen, Sell sends the guids, and OnSold
 * plays the effect and opens the pane afresh. The choice lives in the bag and is read from there
 * at each step.
 */
#include "hero/equip_sale_panel.h"

#include <algorithm>

#include "data/equip/equip_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "toolkit/graph.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/equip_tips.h"
#include "widgets/resource_bar.h"

namespace Orvane {

EquipSalePanel::EquipSalePanel(Object& window, Ref<Component> newPane, Ref<Object> place, std::function<void()> leave)
    : window(window), pane(std::move(newPane)), tipPlace(std::move(place)) {
    Bag()->onClickEquip = [this](const Ref<ServerEquipData>& piece, bool) {
        ShowTip(piece);
        UpdatePrice();
    };
    pane->Get("confirmButton")->SetClick([this](EventContext&) { OnSell(); });
    pane->Get("ReturnButton")->SetClick([leave = std::move(leave)](EventContext&) { leave(); });
}

EquipSalePanel::~EquipSalePanel() = default;

Ref<EquipSellBag> EquipSalePanel::Bag() const {
    return pane->Get<EquipSellBag>("sellBag");
}

void EquipSalePanel::Open() {
    pane->GetController("mask")->SetIndex(0);
    Bag()->FromTop();
    Refresh();
}

void EquipSalePanel::Refresh() {
    Close();
    Bag()->Refresh();
    UpdatePrice();
}

void EquipSalePanel::Close() {
    if (tip) tip->SetVisible(false);
}

// The tip is made at the first tap and then reused, since Close only hides it. It is centred
// across tipPlace: a place 300 wide and a tip 260 wide put it 20 to the right and 4 down.
void EquipSalePanel::ShowTip(const Ref<ServerEquipData>& piece) {
    if (!tip) {
        tip = EquipTip::Create();
        if (!tip) return;
        pane->Parent()->AddChild(tip);
        tip->SetPosition(tipPlace->Position() + Vec2{(tipPlace->Width() - tip->Width()) / 2, 4});
    }
    tip->SetVisible(true);
    tip->Init(piece, EquipMenu::Information);
}

void EquipSalePanel::UpdatePrice() {
    int64_t price = 0;
    for (const auto& piece : Bag()->GetSelectEquip())
        if (const EquipLevelUpCostData* row =
                Tables::Get<EquipDataSet>().GetLevelUpCost(piece->type, piece->part, piece->star, piece->level))
            price += row->sellnum;
    pane->Get<ResourcesComponent>("rewardCoin")->Init(CommonEnum::GoldId, price);
    pane->Get("confirmButton")->SetGrayed(price < 1);
}

void EquipSalePanel::OnSell() {
    const auto& chosen = Bag()->GetSelectEquip();
    Close();
    if (chosen.empty()) return UIManager::Instance()->ShowPopWarningByIndex("EQUIP_SELL_EMPERTY");
    // One piece with five stars, or a rare one, is enough to bring up the question; otherwise the
    // sale goes ahead at once.
    if (std::ranges::none_of(chosen, [](const auto& piece) { return piece->star > 4 || piece->IsRare(); })) return Sell();
    // The answer comes later, so `keep` holds on to the window that has this panel until then.
    UIManager::Instance()->ShowWarningByIndex("RARE_ITEMS", [this, keep = Ref<Object>(&window)] { Sell(); });
}

// Takes the choice as it stands when the question is answered. If it is empty by then, no message
// goes out.
void EquipSalePanel::Sell() const {
    std::vector<int64_t> guids;
    for (const auto& piece : Bag()->GetSelectEquip()) guids.push_back(piece->guid);
    if (!guids.empty()) SendMsgSellEquip(guids);
}

/// The coins fall first.
void EquipSalePanel::OnSold() {
    // The mask stays on page 1 while the effect runs; Open sets it back to 0 a second later.
    pane->GetController("mask")->SetIndex(1);
    UITool::CreatEffect(*pane->Get<Graph>("effectPos"), "ui_zhuangbeichushou", 1);
    Tweens::After(1, [this] {
        Open();
        UIManager::Instance()->ShowPopWarningByIndex("EQUIP_SELL_SUCCESS");
    })->For(pane.Get());
}

}  // namespace Orvane
