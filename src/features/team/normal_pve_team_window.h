#pragma once

#include <memory>

#include "data/team/team_draft.h"
#include "team/fight.h"
#include "team/start_button.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class EnemyPanel;
class TeamBoard;

/// Before a fight: the team, who waits for it, and what it costs. TeamEditWindow changes the team.
class NormalPVETeamWindow : public PageWindow {
public:
    NormalPVETeamWindow();
    ~NormalPVETeamWindow() override;
    WindowPage SelfPage() const override { return WindowPage::NormalPVETeamWindow; }
    bool StaysForBattle() const override { return true; }
    void InitData(EventArgs* args) override;
    void Refresh() override;
    void RegisterEvent() override;

protected:
    void OnInit() override;
    void OnShown() override;
    void OnHide() override;
    /// What this kind of fight demands of the team; the player reads why not.
    virtual bool CheckStart() { return true; }
    /// False when nothing begins; the player has been told why.
    virtual bool StartFight();
    const TeamDraft& Draft() const { return draft; }
    const Fight& Prepared() const { return fight; }
    void OpenEditor(OpenType type);
    /// The server learns who fights from now on.
    void SendTeam() { Fight::SendTeam(draft); }
    EnemyPanel& Enemies() { return *enemies; }

private:
    void Redraw();
    void Show(TeamTag tag);
    void SelectTeam(TeamTag tag);
    void OnPlace(int place);
    void OnEdit() { OpenEditor(OpenType::NormalHero); }
    void OnHelp() { OpenEditor(Tower() ? OpenType::HiredHero : OpenType::AssistHero); }
    bool Tower() const { return fight.sceneType == SceneTypeEnum::InfiniteTower; }
    void OnSelectTeam(EventContext& context);

    void OnChangeMainTeam(EventArgs* args);
    void OnTeamsChanged();
    void OnChangeSelectHero(EventArgs* args);
    void OnExitEditor(EventArgs* args);
    void OnSubmitEditorTeam() { draft.Save(); }

    /// The first team has room, and somebody waits for a place.
    bool CheckEditRDot() const;
    void OnDouble();
    void OnStartButton() { begin->Tap(); }
    void OnCloseButton();

    Fight fight;
    bool storyLevel = false, edited = false;
    TeamDraft draft;
    std::unique_ptr<TeamBoard> board;
    std::unique_ptr<EnemyPanel> enemies;
    std::unique_ptr<StartButton> begin;
};

/// The same before a search for the gods, whose fights tire everybody who comes along.
class SearchGodsPVETeamWindow final : public NormalPVETeamWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::SearchGodsPVETeamWindow; }

protected:
    bool CheckStart() override;
};

}  // namespace Orvane
