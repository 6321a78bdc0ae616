#pragma once

#include <utility>

#include "ui/smart_res_window.h"

namespace Orvane {

/// Announces what begins. Nobody talks meanwhile.
class Banner : public SmartResWindow {
public:
    Banner() { ++shown; }
    ~Banner() override { StopCounting(); }
    void Dispose() override;
    static bool IsShown() { return shown > 0; }

private:
    void StopCounting() { shown -= std::exchange(counts, false) ? 1 : 0; }

    static inline int shown = 0;
    bool counts = true;
};

/// "Fight!": stays until the first turn lets the player act.
class CountDownWindow final : public Banner {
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
class RoundWindow final : public Banner {
public:
    RoundWindow(int curStage, int roundCount) : curStage(curStage), roundCount(roundCount) {}

protected:
    void OnInit() override;

private:
    const int curStage, roundCount;
};

}  // namespace Orvane
