#pragma once

#include "ui/warning_window.h"

namespace Orvane {

/// The question whether to give up, with the battle's level.
struct BattleWarningWindowArg final : WarningWindowArg {
    int configId = 0;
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
