/*
 * Fills a row of boxes with the player's items and turns a tap into a choice: an immediate one
 * through the turn while the player chooses, or a preselection kept in autoSlot while the battle
 * plays by itself. Slots count from 1 and 0 means none, whereas the list's children count from 0.
 * A tap doesn't mark its box; Refresh derives the marks from the battle's state, so it has to
 * follow whatever changes the choice.
 */
#include "battle/hud/battle_items.h"

#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "data/constant_table.h"
#include "data/secret_area/secret_area_tables.h"
#include "ui/ui_tool.h"
#include "widgets/battle_item_box.h"
#include "widgets/holding.h"

namespace Orvane {

BattleItems::BattleItems(Component& content) : list(content.Get<List>("battleItemList")) {
    list->RemoveChildrenToPool();
}

void BattleItems::Show(std::vector<int> items) {
    auto slots = static_cast<size_t>(std::max(0, ConstantDataTool::GetIntVal("secretarea_item_bagspace")));
    // Pads with -1, meant as an id without a table row: two items in a bag of four give two boxes
    // to tap and two untouchable ones. A longer list isn't cut.
    if (items.size() < slots) items.resize(slots, -1);
    list->Fill(items.size(), [&](BattleItemBox& box, int place) {
        const auto* item = Tables::Get<SecretareaDataSet>().GetSecretItem(items[static_cast<size_t>(place)]);
        box.Init(item);
        box.SetChangeStateOnClick(false);
        box.SetTouchable(item != nullptr);
        if (!item) return;
        box.SetClick([this, slot = place + 1, item](EventContext& tap) {
            if (!Holding::Ended(*tap.sender)) OnTap(slot, *item);
        });
    });
    Refresh();
}

void BattleItems::Remove(int slot) {
    if (slot < 1 || slot > list->ChildCount()) return;
    if (auto* box = dynamic_cast<BattleItemBox*>(list->Children()[static_cast<size_t>(slot) - 1].Get())) {
        box->Init(nullptr);
        box->SetTouchable(false);
    }
    // Any removal drops the preselection, even if it named another slot.
    autoSlot = 0;
    Refresh();
}

void BattleItems::Refresh() {
    ModBattle* battle = ModBattle::Current();
    if (!battle || !battle->turn) return;
    int chosen = battle->IsAuto() ? autoSlot : battle->turn->CurSelectItem(), slot = 0;
    for (const auto& child : list->Children()) {
        auto* box = dynamic_cast<BattleItemBox*>(child.Get());
        // Children that aren't item boxes count as well, so the numbers keep matching the slots.
        bool isChosen = ++slot == chosen;
        if (!box || box->Selected() == isChosen) continue;
        box->SetSelected(isChosen);
        if (isChosen && battle->IsAuto()) UITool::CreatEffect(*box->GetEffectPos(), "ui_mijing_kuang");
        else box->GetEffectPos()->SetNativeObject(nullptr);
    }
}

void BattleItems::OnTap(int slot, const SecretareaItemTableData& item) {
    ModBattle* battle = ModBattle::Current();
    if (!battle || !battle->turn) return;
    if (battle->IsAuto()) {
        // A second tap on the same slot takes the preselection back, and the turn is told 0.
        autoSlot = autoSlot == slot ? 0 : slot;
        battle->turn->OnPreSelectItem(autoSlot);
    } else if (battle->turn->IsChoosing()) {
        battle->turn->SelectSkill(item.secrectitemskill, slot);
        if (onChosen) onChosen();
    }
    Refresh();
}

}  // namespace Orvane
