/*
 * Shows the player's equipment on three pages: by part, by suit, and accessories. The controller
 * "bag" holds the page, and "list" tells whether suits or pieces are seen; a change of page, a
 * clicked tag or a chosen suit leads to Filter. That copies all equipment, drops what doesn't fit,
 * sorts the rest and may lay it out on shelves. The drawn list reads the result by index, so its
 * item count must follow every change of `equipDataList`. Marks of new pieces are copied into
 * `newEquips` before the bag data forgets them.
 */
#include "widgets/equip_bag.h"

#include <algorithm>
#include <array>

#include "data/constant_table.h"
#include "data/equip/equip_tables.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "ui/ui_manager.h"
#include "widgets/equip_item.h"
#include "widgets/suits.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// The order is that of the controller's pages, since these values are used as its indices.
enum Page { ByPart, BySuit, Accessories };
enum Shown { ShowsPieces, ShowsSuits };

}  // namespace

void EquipBag::OnConstruct() {
    Get<List>("partTagList")->SetSelectedIndex(0);
    Get<List>("suitTagList")->SetSelectedIndex(0);
    Get<List>("partTagList")->OnClickItem([this](EventContext&) {
        ShowFromStart();
        if (onSelectPart) onSelectPart(SelectPart());
    });
    Get<List>("suitTagList")->OnClickItem([this](EventContext&) { ShowFromStart(); });
    Get("closeButton")->SetClick([this](EventContext&) { ShowSuits(); });
    Get("explainButton")->SetClick([](EventContext&) { UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SuitDetailWindow); });
    GetController("bag")->Changed().Add(EventCallback([this](EventContext&) { OnBagChange(); }));

    Ref<List> pieces = Get<List>("equipList"), suits = Get<List>("suitList");
    pieces->SetVirtual();
    pieces->OnDraw([this](int index, Component& item) {
        auto* icon = dynamic_cast<EquipItem*>(&item);
        if (!icon) return;
        // There is no check of the index here: it relies on the item count being equal to the size
        // of the vector.
        icon->Init(equipDataList[static_cast<size_t>(index)], containEquipped);
        if (icon->Equip())
            icon->SetNew(newEquips.contains(icon->Equip()->guid) ||
                         ServerData<ServerBagData>().GetNewEquipList().contains(icon->Equip()->guid));
        else icon->GetController("position")->SetPage("normal");  // it doesn't ask for anything
    });
    pieces->OnClickItem([this, list = pieces.Get()](EventContext&) {
        // No selection is -1, which becomes a huge number as size_t and so fails the comparison
        // with the size.
        auto chosen = static_cast<size_t>(list->SelectedIndex());
        Ref<ServerEquipData> piece = chosen < equipDataList.size() ? equipDataList[chosen] : nullptr;
        // A free place on a shelf can be clicked too, but must not stay selected or be reported.
        if (!piece) return list->ClearSelection();
        // Now he has seen this one.
        if (newEquips.erase(piece->guid))
            if (auto* item = dynamic_cast<EquipItem*>(list->GetChildAt(list->ItemIndexToChildIndex(list->SelectedIndex()))))
                item->SetNew(false);
        if (onSelectEquip) onSelectEquip(piece);
    });
    suits->SetVirtual();
    suits->OnDraw([](int index, Component& item) {
        const EquipSuitData& suit = Tables::Get<EquipDataSet>().equipSuitList[static_cast<size_t>(index)];
        auto* icon = dynamic_cast<EquipSuitItem*>(&item);
        if (!icon) return;
        icon->Init(suit, ServerData<ServerBagData>().GetSuitPartNum(suit.id, false));
        icon->SetNew(ServerData<ServerBagData>().HaveEquipSuit(suit.id));
    });
    suits->OnClickItem([this](EventContext&) { OnSuit(); });
    if (Ref<List> whose = Find<List>("jewelryTagList")) {
        whose->SetSelectedIndex(0);
        whose->OnClickItem([this](EventContext&) { ShowFromStart(); });
    }
}

void EquipBag::Init() {
    GetController("bag")->SetIndex(BySuit);
    ShowSuits();
}

// The first tag stands for all parts: tag 0 gives -1, which is `all`, and tag 3 gives part 2.
int EquipBag::SelectPart() const {
    return Get<List>("partTagList")->SelectedIndex() - 1;
}

// Unlike a click on a tag, this doesn't itself call onSelectPart, so the owner can set the part
// from outside without being told of it.
void EquipBag::SetSelectPart(int part) {
    if (GetController("bag")->Index() != ByPart) return;
    Get<List>("partTagList")->SetSelectedIndex(part + 1);
    ShowFromStart();
}

void EquipBag::SetContainEquipped(bool contain) {
    if (std::exchange(containEquipped, contain) != contain) Refresh();
}

void EquipBag::OnBagChange() {
    newEquips.clear();
    if (GetController("bag")->Index() == BySuit) {
        ShowSuits();
        return ShowBadge();
    }
    auto& bag = ServerData<ServerBagData>();
    if (GetController("bag")->Index() == Accessories) {
        // Copied first, for the next line takes the accessories off the bag's list, and their
        // marks would be gone before they were drawn.
        newEquips = bag.GetNewEquipList();
        bag.RemoveNewEquipByType(static_cast<int>(EquipType::Accessory));
    }
    GetController("list")->SetIndex(ShowsPieces);
    ShowFromStart();
}

void EquipBag::OnSuit() {
    const EquipSuitData* suit = Suit();
    if (!suit) return;
    auto& bag = ServerData<ServerBagData>();
    // The copy holds all new pieces, but only those of this suit lose their mark in the bag.
    newEquips = bag.GetNewEquipList();
    bag.RemoveNewEquipBySuit(suit->id);
    GetController("list")->SetIndex(ShowsPieces);
    ShowFromStart();
}

void EquipBag::ShowFromStart() {
    Refresh();
    Get<List>("equipList")->ScrollToView(0);
}

void EquipBag::ShowBadge() {
    bool looking = GetController("bag")->Index() == Accessories;
    if (Object* mark = GetChild("newAccessories"))
        mark->SetVisible(!looking && ServerData<ServerBagData>().HaveEquipType(static_cast<int>(EquipType::Accessory)));
}

void EquipBag::Refresh() {
    ShowBadge();
    int page = GetController("bag")->Index();
    // Each page reads its own tags again, so a refresh keeps what the player has chosen.
    if (page != BySuit) Filter(page == ByPart ? SelectPart() : accessory, 0);
    else if (GetController("list")->Index() == ShowsSuits) ShowSuits();
    else ShowSuitPieces();
}

void EquipBag::ShowSuits() {
    GetController("list")->SetIndex(ShowsSuits);
    equipDataList.clear();
    Get<List>("equipList")->SetItemCount(0);
    Get<List>("suitList")->SetItemCount(static_cast<int>(Tables::Get<EquipDataSet>().equipSuitList.size()));
}

const EquipSuitData* EquipBag::Suit() const {
    const auto& suits = Tables::Get<EquipDataSet>().equipSuitList;
    auto chosen = static_cast<size_t>(Get<List>("suitList")->SelectedIndex());
    return chosen < suits.size() ? &suits[chosen] : nullptr;
}

void EquipBag::ShowSuitPieces() {
    const EquipSuitData* suit = Suit();
    if (!suit) return;
    Ref<Component> words = Get<Component>("suitInfoComponent");
    words->Get("suitName")->SetText(Describe(suit->suittypedes));
    // There are two lines for bonuses; one that the suit doesn't have is emptied, or the last
    // suit's words would remain.
    for (size_t i = 0; i < 2; ++i) {
        const EquipSuitAttr* bonus = i < suit->attrList.size() ? &suit->attrList[i] : nullptr;
        words->Get("suitEffect" + std::to_string(i + 1))
            ->SetText(bonus ? LocalizedDataTool::GetStringWithFormat("SUIT_EFFECT_DES", bonus->num, Describe(bonus->skilldes)) : "");
    }
    Filter(Get<List>("suitTagList")->SelectedIndex() - 1, suit->id);
}

void EquipBag::Filter(int partIndex, int suitId) {
    equipDataList = ServerData<ServerBagData>().GetAllEquip();
    Ref<List> tags = partIndex == accessory ? Find<List>("jewelryTagList") : nullptr;
    int whose = tags ? tags->SelectedIndex() : 0;  // everybody's accessories are 1, those of one hero 2
    std::erase_if(equipDataList, [&](const Ref<ServerEquipData>& piece) {
        // Six parts make a type, and types and parts count from 1 in the data: index 2 is type 1,
        // part 3, and `accessory`, 6, is type 2, part 1.
        bool elsewhere = partIndex != all && (piece->type != partIndex / 6 + 1 || piece->part != partIndex % 6 + 1);
        // Tag 1 drops pieces bound to a hero, tag 2 drops those that aren't; a piece without main
        // data passes as bound to nobody.
        bool others = whose > 0 && (whose == 2) != (piece->mainData && piece->mainData->accessory_unlockheroid != 0);
        return elsewhere || others || (!containEquipped && piece->equippedHero) || (suitId && piece->suitId != suitId);
    });
    std::ranges::sort(equipDataList, [this](const Ref<ServerEquipData>& a, const Ref<ServerEquipData>& b) { return order(*a, *b) < 0; });
    // After sorting, because each shelf takes its pieces in the order it finds them.
    if (onShelves) PutOnShelves(partIndex == accessory);
    Ref<List> list = Get<List>("equipList");
    // The old index would now point to another piece.
    list->ClearSelection();
    list->SetItemCount(static_cast<int>(equipDataList.size()));
}

/// The list fills its columns from above, so the shelves are woven together.
void EquipBag::PutOnShelves(bool accessories) {
    constexpr size_t shelves = 3, leastAccessories = 14;
    std::array<std::vector<Ref<ServerEquipData>>, shelves> shelf;
    if (accessories) {
        // At least 14 places are dealt out in turn: with 4 pieces the shelves get 5, 5 and 4
        // entries, the last 10 of them free.
        for (size_t i = 0; i < std::max(equipDataList.size(), leastAccessories); ++i)
            shelf[i % shelves].push_back(i < equipDataList.size() ? equipDataList[i] : nullptr);
    } else {
        std::vector<int> parts = ConstantDataTool::GetListInt("equip_display_line");
        // Two parts go to each shelf, so any other number than six would leave shelves short or
        // run past the third; the plain order is used instead.
        if (parts.size() != 2 * shelves) parts = {1, 2, 3, 4, 5, 6};
        for (size_t i = 0; i < parts.size(); ++i)
            std::ranges::copy_if(equipDataList, std::back_inserter(shelf[i / 2]),
                                 [&](const auto& piece) { return piece->part == parts[i]; });
    }
    size_t length = accessories ? 1 : static_cast<size_t>(std::max(1, ConstantDataTool::GetIntVal("equipbag_initial_grid")));
    for (const auto& pieces : shelf) length = std::max(length, pieces.size());
    equipDataList.assign(length * shelves, nullptr);
    // Place `i` of shelf `line` lands at i * 3 + line, so the third piece of the second shelf has
    // index 7. What no shelf fills stays null and is drawn as a free place.
    for (size_t line = 0; line < shelves; ++line)
        for (size_t i = 0; i < shelf[line].size(); ++i) equipDataList[i * shelves + line] = shelf[line][i];
}

void PropertyItemLevel::Init(int level, const std::string& value) {
    GetController("level")->SetIndex(level);
    Get("value")->SetText(value);
}

}  // namespace Orvane
