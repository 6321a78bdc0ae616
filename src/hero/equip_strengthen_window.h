#pragma once

#include <vector>

#include "data/equip/server_equip_data.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// One piece of equipment grows by others of its part, and by materials made for that.
class EquipmentStrengthenWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::EquipmentStrengthenWindow; }
    void OnInit() override;
    void OnShown() override;
    void InitData(EventArgs* args) override;
    void Refresh() override;

private:
    static constexpr size_t most = 10;  ///< chosen at a time

    Ref<ServerEquipData> Piece() const;
    /// The food that lies in the bag: one entry a unit of material, then the pieces.
    void FindFood();
    bool IsChosen(size_t index) const;
    void Draw(int index, Component& item);
    void OnFood(EventContext& context);
    void OnOrder();
    void OnUpgrade();
    void OnReply(EventArgs* args);
    void OnReturn();
    void ShowPiece();
    void ShowPreview();

    int64_t guid = 0;
    std::vector<Ref<ServerEquipData>> food;
    std::vector<size_t> chosen;  ///< places in the food, in the order of the taps
    std::vector<EquipAttr> before;  ///< what the piece gave, to mark what has changed
    bool lowFirst = true;
    bool waiting = false;
};

}  // namespace Orvane
