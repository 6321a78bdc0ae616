#pragma once

#include "ui/warning_window.h"

namespace Orvane {

/// Which battle the question is about.
struct BattleQuit {
    bool inBattle = false;
    int configId = 0;  ///< its level
};

/// The question whether to give up.
struct BattleWarningWindowArg final : WarningWindowArg {
    BattleQuit battleQuit;
};

/// Asks whether the player leaves a battle, and tells what goes with it: the level's stars, and what comes back of its price.
/// It goes when the battle ends.
class BattleWarningWindow final : public WarningWindow {
public:
    /// About the battle that runs.
    static void Ask();

    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BattleWarningWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnConfirmButton() override;

private:
    void ChangeStyle(int configId);
};

}  // namespace Orvane
