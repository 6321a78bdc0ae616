#pragma once

#include "protocol/arena.pb.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Who has attacked the player's defence. Each attack can be repaid once.
class ArenaDefenceInfoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ArenaDefenceInfoWindow; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void RenderListItem(int index, Component& item);
    void RefreshUI();
    void OnGetEnemyDetail(EventArgs* args);
};

class DenfenceInfoItem final : public Component {
public:
    void SetInfo(const GameMessage::PVCRecord& recordData);
    void OnUpdate() override;

private:
    void ShowTime();
    GameMessage::PVCRecord recordData;
    int64_t shownMinute = -1;
};

}  // namespace Orvane
