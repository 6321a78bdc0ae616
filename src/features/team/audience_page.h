#pragma once

#include "team/normal_pve_team_window.h"

namespace Orvane {

class List;

/// Who sits where. Everybody keeps his seat, also when his neighbour leaves.
void ShowSeats(List& list, const Team& audience);
/// Opens a seat for those who watch, or asks whether it is worth its price, or says what it waits for. Seats count from 1.
void TapSeat(int seat);

/// Before a festival's fight. Those who teach also show who watches.
class ActivityInstancePVETeamWindow final : public NormalPVETeamWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ActivityInstancePVETeamWindow; }
    void InitData(EventArgs* args) override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    bool CheckStart() override;

private:
    bool IsClass() const { return Prepared().sceneType == SceneTypeEnum::ActivityExp; }
    void ShowAudience();
    void OnSeat(EventContext& context);
};

}  // namespace Orvane
