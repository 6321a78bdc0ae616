#pragma once

#include <vector>

#include "data/equip/server_equip_data.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EquipSellBag;

/// One piece of equipment grows by others of its place, and by materials made for that.
class EquipmentStrengthenWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::EquipmentStrengthenWindow; }
    void OnInit() override;
    void OnShown() override;
    void InitData(EventArgs* args) override;
    void Refresh() override;

private:
    /// What the chosen food is worth.
    struct Gain {
        int64_t exp = 0, gold = 0;
        int level = 0;
        int rest = 0;  ///< percents of that level
    };

    Ref<ServerEquipData> Piece() const;
    Ref<EquipSellBag> Bag() const;
    ServerEquipData::Compare Order() const;
    Gain Preview(const ServerEquipData& piece) const;
    void ShowLevel(int level);
    void ShowPiece();
    void ShowPreview();
    void ShowChosen();
    void OnOrder();
    void OnUpgrade();
    void OnReply(EventArgs* args);
    void ShowGrowth(const ServerEquipData& before, const ServerEquipData& now);
    void OnHelp();
    void OnReturn();

    int64_t guid = 0;
    Ref<ServerEquipData> shown;  ///< the piece as the player sees it, until the next one has been celebrated
};

}  // namespace Orvane
