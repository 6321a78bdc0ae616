#pragma once

#include <memory>

#include "data/team/team_draft.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class StartButton;
class TeamChoice;

/// Who goes on with the expedition, with what earlier fights have left of both sides. The player's own teams stay as they are.
class ExpeditionTeamSelectionWindow final : public EnforceWindow {
public:
    ExpeditionTeamSelectionWindow();
    ~ExpeditionTeamSelectionWindow() override;
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::ExpeditionTeamSelectionWindow; }
    bool IsOpaqueFullScreen() override { return true; }
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    /// Who is exhausted or too young stays.
    static TeamSeats Seats();
    void TakeFirstTeam();
    void ShowEnemies();
    void ShowHeroes();
    void OnStartButton();
    bool Start();
    void OnClose() { CloseSelf(); }

    int levelId = 0, island = 0, islandLevel = 0;
    std::unique_ptr<TeamChoice> choice;
    std::unique_ptr<StartButton> begin;
};

}  // namespace Orvane
