#pragma once

#include <functional>
#include <set>
#include <vector>

#include "data/equip/server_equip_data.h"
#include "toolkit/button.h"
#include "toolkit/list.h"

namespace Orvane {

struct EquipSuitData;

/// All equipment that the player has, by place, by suit, or accessories. Who shows it learns what was chosen.
class EquipBag final : public Component {
public:
    static constexpr int all = -1, accessory = 6;  ///< instead of a piece of armour, which count from 0

    std::function<void(int part)> onSelectPart;
    std::function<void(const Ref<ServerEquipData>& equip)> onSelectEquip;
    ServerEquipData::Compare order = ServerEquipData::StarCompareDes;
    /// Every part has its own place on one of three shelves, and free places are drawn.
    bool onShelves = false;

    void OnConstruct() override;
    /// Opens on the suits.
    void Init();
    int SelectPart() const;
    /// Only while it shows armour by place.
    void SetSelectPart(int part);
    /// Whether pieces are listed that somebody wears.
    void SetContainEquipped(bool contain);
    /// The bag or a wearer has changed.
    void Refresh();
    /// In their order; none for a free place.
    const std::vector<Ref<ServerEquipData>>& Pieces() const { return equipDataList; }

private:
    void OnBagChange();
    void OnSuit();
    void ShowSuits();
    void ShowSuitPieces();
    void Filter(int partIndex, int suitId);
    /// The player has chosen what he looks at, and begins with the first.
    void ShowFromStart();
    void ShowBadge();
    const EquipSuitData* Suit() const;
    void PutOnShelves(bool accessories);

    std::vector<Ref<ServerEquipData>> equipDataList;
    std::set<int64_t> newEquips;  ///< that the player sees for the first time: their marks stay until he looks elsewhere
    bool containEquipped = false;
};

/// A line of a hero's attributes on the equipment page.
class PropertyItemLevel final : public Label {
public:
    void Init(int level, const std::string& value);
};

}  // namespace Orvane
