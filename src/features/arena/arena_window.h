#pragma once

#include "data/day_turn.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// The arena's own page: the player's grade, who defends his place, and the ways into fights.
class ArenaWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::ArenaWindow; }
    void InitData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnShown() override;
    void Update() override;

private:
    void RefreshUI();
    void ShowGrade();
    void RefreshTrain();
    void RefreshChallenge();
    void OnGetBaseInfo();
    void MarkDirty() { _isDirty = true; }

    void OnHelp();
    void OnClose();
    void OnShop();
    void OnRank();
    void OnRecords();
    void OnGrades();
    void OnAdjust();
    void OnTrain();
    void OnStart();
    void OnContinue();

    bool _isDirty = false;
    double counted = 0;  ///< when the coaches were counted
    DayTurn newDay;
};

}  // namespace Orvane
