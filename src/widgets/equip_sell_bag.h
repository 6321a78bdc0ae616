#pragma once

#include <functional>
#include <vector>

#include "data/equip/server_equip_data.h"
#include "toolkit/list.h"

namespace Orvane {

class EquipItem;

/// Equipment that nobody wears, to choose several pieces of: to sell them, or to feed them to another one.
class EquipSellBag final : public Component {
public:
    using Pieces = std::vector<Ref<ServerEquipData>>;
    static constexpr size_t mostFood = 10;  ///< chosen at a time, when a piece is fed

    /// A piece was chosen, or put back.
    std::function<void(const Ref<ServerEquipData>& piece, bool selected)> onClickEquip;

    static Ref<EquipSellBag> Create();
    /// A finger that stays on it asks what the entry is. `item` shows it, and may show another one later.
    static void TellWhenHeld(Object& item, EquipItem& shown);
    void OnConstruct() override;

    /// From now on it offers what this piece grows by: materials, one entry each, then other pieces for the same place on a hero.
    void SetFilter(int place, int64_t curEquip);
    /// The player has opened it, or wants another order.
    void FromTop() { equipList->FromTop(); }
    /// What lies in the bag now. Nothing is chosen any more.
    void Refresh();
    void OrderEquip(ServerEquipData::Compare newOrder);
    /// Taps do nothing meanwhile.
    void SetWait(bool wait) { isWait = wait; }

    const Pieces& Listed() const { return equipDataList; }
    /// In the order in which they were chosen.
    const Pieces& GetSelectEquip() const { return selected; }
    /// Puts one back that the owner shows elsewhere.
    void UnSelectEquip(const Ref<ServerEquipData>& piece);

private:
    void Filter();
    void ShowPiece(int index, Component& item);
    void OnClick(EventContext& context);
    bool IsSelected(const Ref<ServerEquipData>& piece) const;

    Ref<List> equipList;
    Pieces equipDataList, selected;
    ServerEquipData::Compare order = ServerEquipData::StarCompareAsc;
    int fedPlace = -1;  ///< of the piece that grows; -1 while pieces are sold
    int64_t curEquip = 0;
    bool isWait = false;
};

}  // namespace Orvane
