/*
 * Shows what the hero wears in each place and lists the spare pieces from the bag that fit the
 * chosen place. Show refills the list's data on every redraw, and the list then draws its rows
 * from it by index. A tap on a worn or spare piece only opens its tip window; nothing here changes
 * the equipment itself.
 */
#include "hero/hero_equip_panel.h"

#include <algorithm>

#include "data/equip/equip_tables.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/hero_develop_window.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"

namespace Orvane {
namespace {

std::string SlotName(int place) { return "slot" + std::to_string(place + 1); }
// Place 6 takes pieces of type 2, whatever their part. The others take type 1 with parts counted
// from 1, so place 2 needs part 3.
bool Fits(const ServerEquipData& piece, int place) { return place == 6 ? piece.type == 2 : piece.type == 1 && piece.part == place + 1; }

}  // namespace

HeroEquipPanel::HeroEquipPanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)) {
    for (int slot = 0; slot < places; ++slot) Get(SlotName(slot))->SetClick([this, slot](EventContext&) { OnPlace(slot); });
    auto list = Get<List>("list");
    // A virtual list asks for rows by index when it needs them, so pieces must stay in step with
    // the item count set in Show.
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnPiece(context); });
}

void HeroEquipPanel::Show(const Ref<NormalHero>& hero) {
    for (int slot = 0; slot < places; ++slot) {
        auto item = Get<EquipItem>(SlotName(slot));
        item->Init(slot == 6 ? hero->GetAccessory(1) : hero->GetArmor(slot + 1));
        // The frame sits 6 up and to the left of the slot: a slot at (100, 50) puts it at (94,
        // 44).
        if (slot == place) Get("chosen")->SetPosition(item->Position() - Vec2{6, 6});
    }
    std::string suits;
    for (auto [suit, sets] : hero->GetAllSuitEffect())
        if (const EquipSuitData* row = Tables::Get<EquipDataSet>().equipSuitList.Find(suit)) suits += LocalizedDataTool::GetString(row->suitnamedes) + " ×" + std::to_string(sets) + "   ";
    Get("suits")->SetText(suits);
    pieces.clear();
    const auto& bag = ServerData<ServerBagData>();
    // Pieces worn by any hero are left out, so the one in the chosen slot is not listed a second
    // time.
    for (const Ref<ServerEquipData>& piece : bag.GetAllEquip())
        if (!piece->equippedHero && Fits(*piece, place)) pieces.push_back(piece);
    std::ranges::sort(pieces, [](const auto& a, const auto& b) { return ServerEquipData::PartCompareAsc(*a, *b) < 0; });
    Get<List>("list")->SetItemCount(static_cast<int>(pieces.size()));
    Get<List>("list")->RefreshList();
    Get("empty")->SetVisible(pieces.empty());
    Get("count")->SetText(std::to_string(bag.EquipCount()) + "/" + std::to_string(bag.GetCurEquipBagCount()));
    Get("count")->SetColor(bag.CheckEquipsBag() ? Color{255, 110, 100, 255} : Color{});
}

void HeroEquipPanel::Draw(int index, Component& item) {
    auto* piece = dynamic_cast<EquipItem*>(&item);
    if (!piece) return;
    piece->Init(pieces[static_cast<size_t>(index)]);
    piece->SetNew(ServerData<ServerBagData>().GetNewEquipList().contains(piece->Equip()->guid));
}

// The place is kept even without a hero and serves the next Show. Show must run before the slot is
// read, as it fills the slots with this hero's pieces. An empty slot just changes the list.
void HeroEquipPanel::OnPlace(int newPlace) {
    place = newPlace;
    Ref<NormalHero> hero = frame.Hero();
    if (!hero) return;
    Show(hero);
    Ref<ServerEquipData> worn = Get<EquipItem>(SlotName(place))->Equip();
    if (worn) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow, std::make_shared<EquipTipWindowArgs>(worn, hero, EquipMenu::Actions));
}

void HeroEquipPanel::OnPiece(EventContext& context) {
    auto* item = dynamic_cast<EquipItem*>(context.item.Get());
    if (!item || !item->Equip() || !frame.Hero()) return;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow, std::make_shared<EquipTipWindowArgs>(item->Equip(), frame.Hero(), EquipMenu::Actions));
}

}  // namespace Orvane
