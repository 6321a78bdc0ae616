#pragma once

#include "data/common_args.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// Which coach the page is about.
struct ArenaWindowArge final : WinPageArgs {
    int trainId;
    explicit ArenaWindowArge(int trainId = 0) : trainId(trainId) {}
};

/// One coach on a page of his own: who fights beside him, and how the player has done so far. No screen leads here, scripts may.
class CoachMatchWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::CoachMatchWindow; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RegisterEvent() override;

protected:
    void OnInit() override;

private:
    void RefreshCoachMatchMsg();
    void ShowStanding(int win, int lose);
    void ShowCoach(int difficult);
    void SendMsgRequirePVCTrainFight();
    void Leave();

    int curTrainId = 0;
};

}  // namespace Orvane
