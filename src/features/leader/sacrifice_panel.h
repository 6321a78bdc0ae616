#pragma once

#include <cstdint>

#include "leader/leader_panel.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/equip_tips.h"

namespace Orvane {

/// Equipment for the weapon: what is chosen shows at once what it would bring.
class SacrificePanel final : public LeaderPanel {
public:
    static constexpr int light = 16000000;  ///< the item that talents are lit with

    SacrificePanel(LeaderDevelopWindow& page, Ref<Component> pane, Ref<Component> promotion);
    void Open();
    void Show(const LeaderHero& leader) override;
    /// Nothing is chosen any more.
    void Leave() override;
    /// False when there was none.
    bool CloseTip();
    void OnSacrificed();
    /// The bag is another one. Nothing is chosen any more.
    void OnSynchronised();

private:
    /// The weapon as it was before the last sacrifice.
    struct Before {
        int level = 0;
        int64_t exp = 0, light = 0;
    };
    struct Gain {
        int64_t exp = 0, light = 0;
    };
    Gain Chosen() const;
    void ShowPreview();
    void OnPiece(const Ref<ServerEquipData>& piece, bool selected);
    void OnSacrifice();
    void Send();
    void ShowResult();

    const Ref<Component> promotion;
    Ref<EquipSellBag> bag;
    Ref<EquipTip> tip;
    Before before;
    int model = 0;
};

}  // namespace Orvane
