#pragma once

#include <vector>

#include "data/equip/server_equip_data.h"
#include "hero/hero_panel.h"

namespace Orvane {

/// What the hero wears, in seven places, and what lies in the bag for the chosen one.
class HeroEquipPanel final : public HeroPanel {
public:
    HeroEquipPanel(HeroDevelopWindow& frame, Ref<Component> pane);
    void Show(const Ref<NormalHero>& hero) override;

private:
    static constexpr int places = 7;  ///< six parts of armour, and the accessory
    void Draw(int index, Component& item);
    void OnPlace(int newPlace);
    void OnPiece(EventContext& context);

    std::vector<Ref<ServerEquipData>> pieces;
    int place = 0;
};

}  // namespace Orvane
