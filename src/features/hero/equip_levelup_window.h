#pragma once

#include "data/equip/server_equip_data.h"
#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The piece that is to grow by luck.
struct EquipLevelupWindowArgs final : EventArgs {
    Ref<ServerEquipData> equip;
    explicit EquipLevelupWindowArgs(Ref<ServerEquipData> equip = nullptr) : equip(std::move(equip)) {}
};

/// A piece of equipment grows by gold alone, and not at every attempt: once, or up to ten times in a row. Closing ends the row.
class EquipLevelupWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::EquipLevelupWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    Ref<ServerEquipData> Piece() const;
    /// What an attempt costs; 0 when the piece can't grow.
    int64_t Cost() const;
    void Redraw();
    void ShowAttributes(const ServerEquipData& piece);

    void OnUpgrade() { Begin(1); }
    void OnUpgrade10() { Begin(10); }
    void OnCancelUpgrade10() { left = 0; }
    void Begin(int times);
    void Try();
    void Stop();
    void OnLevelUpEquipRET(EventArgs* args);
    Routine Celebrate(bool success);
    Routine Played(std::string transition);
    void ShowEffects(const char* kind);

    int64_t guid = 0;
    int left = 0;           ///< attempts that are still to come
    bool waiting = false;   ///< for the answer to one
    size_t attributes = 0;  ///< shown so far: one more is news
    Routines steps;
};

}  // namespace Orvane
