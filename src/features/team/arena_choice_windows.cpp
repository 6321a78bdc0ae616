/*
 * Fills three team pages of the arena and decides what their start button leads to. The two fight
 * pages share Prepare, which stores the fight and shows both sides, and Start, which passes the
 * stored fight to AskForArenaFight. They differ in where the enemy comes from: a player's defence
 * or a trainId. The defence page begins no fight: its Start sends the team and closes the page.
 */
#include "team/arena_choice_windows.h"

#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "platform/log.h"
#include "protocol/arena.pb.h"
#include "team/arena_fight.h"
#include "team/fight.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"

namespace Orvane {

void TeamPvcSelectionWindow::Prepare(ArenaFightArgs against, const std::optional<Team>& teamInfo) {
    // Without a content pane nothing is stored either, so fight keeps its former value.
    if (!ContentPane()) return;
    fight = std::move(against);
    if (!fight.enemy) LogSystem::Error("Enemy Info is NULL");
    // A missing enemy is logged and shown as an empty team, and the page still opens.
    enemies->Show(fight.enemyName, fight.enemy ? *fight.enemy : GameMessage::TeamDetailInfo());
    Get("name")->SetText(fight.enemyName);
    Pages("mod")->SetPage("arena");
    Get<Component>("startbutton")->GetController("cost")->SetPage("no");
    const Team* first = ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::One);
    // The given team goes first, then the player's first one, then an empty one. The tag is
    // overwritten whatever the team came with, and the seats are emptied so that no refusals or
    // closed seats stay from an earlier use.
    Team team = teamInfo ? *teamInfo : first ? *first : Team();
    team.tag = TeamTag::One;
    draft.SetSeats({});
    ShowTeam(team);
}

void TeamPvcSelectionWindow::InitShow(const std::optional<Team>& teamInfo, const std::shared_ptr<const GameMessage::PVCDefense>& enemyinfo,
                                      bool isRevenge, int64_t revengeGuid) {
    // Without isRevenge the guid is replaced by 0, whatever the caller passed.
    Prepare(enemyinfo ? *FightAgainst(*enemyinfo, isRevenge ? revengeGuid : 0) : ArenaFightArgs(), teamInfo);
}

bool TeamPvcSelectionWindow::Start() {
    return AskForArenaFight(fight, [this] { Fight::SendTeamOnce(draft); });
}

void TeamMatchSelectionWindow::InitShow(int trainId, const std::optional<Team>& teamInfo,
                                        const std::shared_ptr<const GameMessage::TeamDetailInfo>& enemyTeamInfo) {
    ArenaFightArgs coach;
    coach.trainId = trainId;
    coach.enemy = enemyTeamInfo;
    Prepare(std::move(coach), teamInfo);
}

/// Without a leader or a god beast the first team's stand in for them.
void DefenceSelectionWindow::SetData(EventArgs* args) {
    TeamChoiceWindow::SetData(args);
    Pages("mod")->SetPage("defence");
    Get("name")->SetText(LocalizedDataTool::GetString("PVC_DEFENCE_TITLE"));
    draft.Take(TeamTag::PvcDefense);
    Team team = draft.Shown();
    ServerData<ServerTeamData>().Complete(team);
    ShowTeam(team);
}

bool DefenceSelectionWindow::Start() {
    const Team* known = ServerData<ServerTeamData>().GetServerTeamInfoByTag(TeamTag::PvcDefense);
    // The heroes are compared place by place, so swapping two of them counts as a change and is
    // sent.
    if (known && known->heroes == draft.Shown().heroes) {
        ShowWords("PVC_CHANGE_HERO_FIRST");
        return false;
    }
    SendDefenceTeam(draft.Shown());
    CloseSelf();
    // False is no failure here: the team has been sent, but no battle follows from this page.
    return false;
}

}  // namespace Orvane
