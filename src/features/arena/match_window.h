#pragma once

#include "protocol/arena.pb.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A series: rivals to choose from until so many fights are won or lost, and the boxes that wins open.
class MatchWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::MatchWindow; }
    /// With arguments a new series begins.
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    bool IsOver() const;
    void RefreshAll();
    void ShowRivals();
    void ShowRival(Component& item, const GameMessage::PVCEnemy& enemy);
    void ShowCoolDown();
    void OnNewRivals();
    void OnKillReward();
    void OnBoxes();
    void OnAllClaimed();

    void LookAt(const GameMessage::PVCEnemy& enemy, bool fight);
    void OnEnemy(EventArgs* args);
    void CloseEnemy();

    void OnHelp();
    void OnChangeRivals();
    void OnGiveUp();
    void OnCollect();
    void OnBack();
    void Leave();

    bool toFight = false;  ///< the rival who was asked for is to be fought, not looked at
    int64_t shownSeconds = -1;
};

}  // namespace Orvane
