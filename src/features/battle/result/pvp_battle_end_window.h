#pragma once

#include <memory>

#include "platform/routine.h"
#include "ui/smart_res_window.h"

namespace Orvane {

struct PVPBattleEndArg;

/// After a match or a duel: won or lost, both teams, and what the week has brought.
class PVPBattleEndWindow final : public EnforceWindow {
public:
    PVPBattleEndWindow() { isProtectWindow = true; }
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PVPBattleEndWindow; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;
    void OnHide() override;

private:
    Routine ShowResult();
    /// Moves as the layout says; a movement that it lacks is over at once.
    Routine Played(std::string transition);
    Routine Tapped();
    void ShowTeams();
    void ShowCoins();
    void OnNextStep() { tapped = true; }
    void Leave();

    std::shared_ptr<const PVPBattleEndArg> result;
    bool tapped = false;
    Routines steps;
};

}  // namespace Orvane
