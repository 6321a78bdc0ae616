#pragma once

#include "ui/smart_res_window.h"

namespace Orvane {

/// The end of a battle for coins: how much the boss has lost, and what that paid. Nobody loses here.
class GoldCoinBattleEndWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::GoldCoinBattleEndWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    void OnSkip();
    void OnPlayEnd();
    void OnAgainFight();
    void OnEndFight();

    int levelId = 0;
};

}  // namespace Orvane
