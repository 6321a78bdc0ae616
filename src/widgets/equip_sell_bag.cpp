/*
 * Keeps a virtual list of unworn equipment and the pieces chosen from it. Refresh drops the choice
 * and runs Filter, which rebuilds equipDataList from the server's bag and hands it to OrderEquip
 * to be sorted and drawn. Taps change `selected` first and then tell the owner through
 * onClickEquip. fedPlace decides between two modes: below 0 the tags on screen choose what is
 * listed, otherwise SetFilter's place does. SetFilter itself lists nothing, so a Refresh has to
 * follow it.
 */
#include "widgets/equip_sell_bag.h"

#include <algorithm>
#include <array>

#include "data/constant_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/equip_item.h"
#include "widgets/equip_tips.h"
#include "widgets/holding.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

enum Page { ByQuality, ByPart, BySuit };
constexpr std::array<ServerEquipData::Compare, 4> qualityOrder{ServerEquipData::StarCompareAsc, ServerEquipData::StarCompareDes,
                                                               ServerEquipData::QualityCompareAsc, ServerEquipData::QualityCompareDes};

// Type 1, part 1 gives 0 and type 2, part 1 gives 6, so the result compares directly with an index
// in partTagList.
int PlaceOf(const ServerEquipData& piece) {
    return piece.type * 6 + piece.part - 7;
}

void Tell(const Ref<ServerEquipData>& entry) {
    if (entry->isMateri) return Tips::ShowItem(entry->id);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EquipTipWindow,
                                             std::make_shared<EquipTipWindowArgs>(entry, nullptr, EquipMenu::Information));
}

}  // namespace

Ref<EquipSellBag> EquipSellBag::Create() {
    return dynamic_cast<EquipSellBag*>(Package::CreateObject("EquipmentWindow", "SellBag").Get());
}

void EquipSellBag::OnConstruct() {
    // Both lists are wired through the same member, so it has to be set back to the first one
    // afterwards.
    for (const char* name : {"equipList", "equipList2"}) {
        equipList = Get<List>(name);
        equipList->SetVirtual();
        equipList->OnDraw([this](int index, Component& item) { ShowPiece(index, item); });
        equipList->OnClickItem([this](EventContext& context) { OnClick(context); });
    }
    equipList = Get<List>("equipList");
    auto parts = Get<List>("partTagList"), qualities = Get<List>("qualityTagList");
    parts->SetSelectedIndex(0);
    qualities->SetSelectedIndex(0);
    // Runs Filter and not Refresh, so what was chosen stays chosen under another tag.
    auto choose = [this](EventContext&) { FromTop(), Filter(); };
    parts->OnClickItem(choose);
    qualities->OnClickItem(choose);
    GetController("filter")->OnChanged(choose);
}

void EquipSellBag::SetFilter(int place, int64_t piece) {
    fedPlace = place;
    curEquip = piece;
    GetController("screen")->SetPage("noScreen");
    equipList = Get<List>("equipList2");
}

void EquipSellBag::Refresh() {
    selected.clear();
    Filter();
}

void EquipSellBag::Filter() {
    const auto& bag = ServerData<ServerBagData>();
    int page = GetController("filter")->Index(), place = fedPlace;
    // While a piece is fed the tags are not read: the place is fixed and the last order stays.
    if (fedPlace < 0) {
        if (page == ByPart) place = Get<List>("partTagList")->SelectedIndex();
        order = page == ByQuality ? qualityOrder[static_cast<size_t>(std::clamp(Get<List>("qualityTagList")->SelectedIndex(), 0, 3))]
                                  : ServerEquipData::SuitCompareAsc;
    }
    equipDataList = bag.GetAllEquip();
    std::erase_if(equipDataList, [&](const Ref<ServerEquipData>& piece) {
        return piece->equippedHero || piece->guid == curEquip || (place >= 0 && PlaceOf(*piece) != place);
    });
    if (fedPlace >= 0) {
        Pieces materials;  // no more of a kind than can be chosen
        // With 25 of a kind in the bag 10 entries are made, with 3 only 3.
        for (int id : {CommonEnum::PrimaryEquipMater, CommonEnum::MiddleEquipMater, CommonEnum::SeniorEquipMater})
            for (auto left = std::min<int64_t>(bag.GetItemCount(id), mostFood); left > 0; --left)
                materials.push_back(ServerEquipData::Material(id));
        equipDataList.insert(equipDataList.begin(), materials.begin(), materials.end());
    }
    OrderEquip(order);
}

void EquipSellBag::OrderEquip(ServerEquipData::Compare newOrder) {
    order = newOrder;
    // What comes back is the range behind the materials, so only real pieces are sorted and the
    // materials stay in front in their order.
    auto pieces = std::ranges::stable_partition(equipDataList, [](const auto& entry) { return entry->isMateri; });
    std::ranges::sort(pieces, [&](const auto& a, const auto& b) { return order(*a, *b) < 0; });
    equipList->ClearSelection();
    equipList->SetItemCount(static_cast<int>(equipDataList.size()));
    Get("empty")->SetVisible(equipDataList.empty());
}

bool EquipSellBag::IsSelected(const Ref<ServerEquipData>& piece) const {
    return std::ranges::find(selected, piece) != selected.end();
}

void EquipSellBag::ShowPiece(int index, Component& item) {
    auto* entry = dynamic_cast<EquipItem*>(&item);
    if (!entry) return;
    const auto& piece = equipDataList[static_cast<size_t>(index)];
    entry->Init(piece);
    entry->SetMultSelect(IsSelected(piece));
    if (fedPlace >= 0) TellWhenHeld(*entry, *entry);
}

void EquipSellBag::TellWhenHeld(Object& item, EquipItem& shown) {
    // Equip() is read when the hold completes, as the item may show another entry by then. `shown`
    // is captured by reference and must live as long as the watch.
    Holding::Watch(item, ConstantDataTool::GetFloatVal("battle_icon_show_skill"), [&shown] {
        if (shown.Equip()) Tell(shown.Equip());
        return shown.Equip() != nullptr;
    });
}

void EquipSellBag::OnClick(EventContext& context) {
    auto* item = dynamic_cast<EquipItem*>(context.item.Get());
    if (!item || !item->Equip() || Holding::Ended(*item) || isWait) return;
    Ref<ServerEquipData> piece = item->Equip();
    bool chosen = !IsSelected(piece);
    // Putting back works at the limit too. With 10 chosen, an eleventh is refused before the mark
    // changes or the owner is told.
    if (!chosen) std::erase(selected, piece);
    else if (fedPlace >= 0 && selected.size() >= mostFood) return UIManager::Instance()->ShowPopWarningByIndex("EQUIP_EXCESSIVE_MATERIAL");
    else selected.push_back(piece);
    item->SetMultSelect(chosen);
    if (onClickEquip) onClickEquip(piece, chosen);
}

void EquipSellBag::UnSelectEquip(const Ref<ServerEquipData>& piece) {
    // The argument may be an element of `selected` itself, which the erase would change, so a copy
    // is kept for the callback.
    Ref<ServerEquipData> keep = piece;
    if (!std::erase(selected, keep)) return;
    equipList->RefreshList();
    if (onClickEquip) onClickEquip(keep, false);
}

}  // namespace Orvane
