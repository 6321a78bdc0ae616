#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// "Fight!": stays until the first turn lets the player act.
class CountDownWindow final : public SmartResWindow {
public:
    CountDownWindow() { isProtectWindow = true; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    void ShowSign();
    void LoadingBattleFinish();
    void OnCountDownOver();
};

/// Which wave begins, for a moment.
class RoundWindow final : public SmartResWindow {
public:
    RoundWindow(int curStage, int roundCount) : curStage(curStage), roundCount(roundCount) {}

protected:
    void OnInit() override;

private:
    const int curStage, roundCount;
};

}  // namespace Orvane
