#pragma once

#include <memory>

#include "platform/routine.h"
#include "team/team_draft.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EnemyPanel;
class TeamBoard;
class TeamPicker;

/// Before a fight: the team, who waits for it, and what it costs. The list beside the team changes it.
class NormalPVETeamWindow final : public PageWindow {
public:
    NormalPVETeamWindow();
    ~NormalPVETeamWindow() override;
    WindowPage SelfPage() const override { return WindowPage::NormalPVETeamWindow; }
    bool StaysForBattle() const override { return true; }
    void InitData(EventArgs* args) override;
    void Refresh() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;

private:
    const LevelInfoData* Level() const;
    int Physical() const;
    void Redraw();
    void ShowTeams();
    void SelectTeam(TeamTag tag);
    void Edit(int place);
    void CloseEditor();
    /// Runs `next` when nothing would be lost: at once, or after the player has said what becomes of his changes.
    void Leaving(std::function<void()> next);
    void OnEdit();
    void OnSave();
    void OnRename();
    void OnEditName(EventArgs* args);
    void OnSelectTeam(EventContext& context);
    void OnTeamsChanged();
    void OnChangeMainTeam(EventArgs* args);
    /// The first team has room, and somebody waits for a place.
    bool CheckEditRDot() const;
    void OnDouble();
    void OnStartButton();
    void OnCloseButton();
    void CheckBags(int bag);
    void ContinueStart();
    void Back();
    Routine OpenStartTouch();

    int levelId = 0;
    bool storyLevel = false;
    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<TeamPicker> picker;
    std::unique_ptr<EnemyPanel> enemies;
    Routines routines;
};

}  // namespace Orvane
