/*
 * Shows an arena fight on the ordinary team page. The base class gets page arguments made here,
 * with the scene type Pvc, while the real ones are kept in fight until StartFight hands them on
 * together with the inherited SendTeam.
 */
#include "team/arena_team_window.h"

#include "platform/log.h"
#include "team/arena_fight.h"
#include "widgets/enemy_panel.h"

namespace Orvane {

void TeamPvcPVESelectionWindow::InitData(EventArgs* args) {
    TeamPageArgs page;
    page.sceneType = SceneTypeEnum::Pvc;
    NormalPVETeamWindow::InitData(&page);
    auto* given = As<ArenaFightArgs>(args);
    // Without fitting arguments fight is reset, so no enemy from an earlier opening remains.
    fight = given ? *given : ArenaFightArgs();
    if (!fight.enemy) LogSystem::Error("Enemy Info is NULL");
    Enemies().Show(fight.enemyName, fight.enemy ? *fight.enemy : GameMessage::TeamDetailInfo());
    Get("name")->SetText(fight.enemyName);
    Get<Component>("start")->GetController("cost")->SetPage("no");
}

bool TeamPvcPVESelectionWindow::StartFight() {
    return AskForArenaFight(fight, [this] { SendTeam(); });
}

}  // namespace Orvane
