#pragma once

#include "engine/event_system.h"
#include "hero/equip_sale_panel.h"
#include "hero/hero_panel.h"

namespace Orvane {

class EquipBag;
class ServerEquipData;

/// What the hero wears, in seven places, and beside it the bag.
class HeroEquipPanel final : public HeroPanel {
public:
    HeroEquipPanel(HeroPage& page, Ref<Component> pane, Ref<Component> bag, Ref<Component> sale);
    void Open() override;
    void Close() override;
    bool Back() override;
    void Show(const Ref<NormalHero>& hero) override;

    /// The server has agreed.
    void OnWorn(EventArgs* args);
    void OnTakenOff();
    void OnSold();
    void OnExtended();
    /// Everything in the bag is new.
    void OnSynchronised();

private:
    static constexpr int places = 7;  ///< six parts of armour, and the accessory
    Ref<EquipBag> Bag() const;
    bool IsSelling() const;
    void ShowCount();
    void OnPlace(int place);
    void OnPiece(const Ref<ServerEquipData>& piece);

    const Ref<Component> bag;
    EquipSalePanel sale;
    int wearing = -1;  ///< the place that the piece which the player looks at would take
};

}  // namespace Orvane
