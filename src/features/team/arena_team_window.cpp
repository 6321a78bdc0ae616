#include "team/arena_team_window.h"

#include "data/pvp/server_pvp_data.h"
#include "data/short_words.h"
#include "engine/game_engine.h"
#include "platform/log.h"
#include "protocol/arena.pb.h"
#include "ui/fight_end.h"
#include "widgets/enemy_panel.h"

namespace Orvane {

void TeamPvcPVESelectionWindow::InitData(EventArgs* args) {
    TeamPageArgs page;
    page.sceneType = SceneTypeEnum::Pvc;
    NormalPVETeamWindow::InitData(&page);
    auto* given = As<ArenaFightArgs>(args);
    fight = given ? *given : ArenaFightArgs();
    if (!fight.enemy) LogSystem::Error("Enemy Info is NULL");
    Enemies().Show(fight.enemyName, fight.enemy ? *fight.enemy : GameMessage::TeamDetailInfo());
    Get("name")->SetText(fight.enemyName);
    Get<Component>("start")->GetController("cost")->SetPage("no");
}

bool TeamPvcPVESelectionWindow::StartFight() {
    inBattleCost.reset();
    if (fight.trainId) {
        GameMessage::GameMessage_CGPVCTrainFight request;
        request.set_trainid(fight.trainId);
        SendTeam();
        GameEngine::Send(request);
        return true;
    }
    switch (ServerPVPData::GetPVCFunctionState()) {
        case PVPFunctionState::Lock: ShowWords("LOCK_PVC"); return false;
        case PVPFunctionState::Balance: ShowWords("PVC_LOCK_TIP1"); return false;
        default: break;
    }
    GameMessage::GameMessage_CGPVCFight request;
    request.set_enemyguid(fight.enemyGuid);
    request.set_enemyduan(fight.enemyGrade);
    request.set_revenge(fight.revenge != 0);
    if (fight.revenge) request.set_revengeguid(fight.revenge);
    SendTeam();
    GameEngine::Send(request);
    return true;
}

}  // namespace Orvane
