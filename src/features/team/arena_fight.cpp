/*
 * Turns the arguments of an arena fight into a training request or a request against a player's
 * defence, and puts it to BattleDoor. In both cases sendTeam runs just before the request, so the
 * team is on its way first. A new defence team goes straight to the server.
 */
#include "team/arena_fight.h"

#include "data/pvp/server_pvp_data.h"
#include "data/room/battle_door.h"
#include "data/short_words.h"
#include "data/team/server_team_data.h"
#include "engine/game_engine.h"
#include "protocol/arena.pb.h"
#include "ui/fight_end.h"

namespace Orvane {

bool AskForArenaFight(const ArenaFightArgs& fight, const std::function<void()>& sendTeam) {
    // Reset on each path, even if the arena then turns out to be closed.
    inBattleCost.reset();
    // A nonzero trainId decides alone: the lock state isn't checked and the other fields of fight
    // are not read.
    if (fight.trainId) {
        GameMessage::GameMessage_CGPVCTrainFight request;
        request.set_trainid(fight.trainId);
        sendTeam();
        return BattleDoor::Ask(request);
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
    // The guid is also the flag: 0 means no revenge, and the field is then left unset.
    if (fight.revenge) request.set_revengeguid(fight.revenge);
    sendTeam();
    return BattleDoor::Ask(request);
}

void SendDefenceTeam(const Team& team) {
    GameMessage::GameMessage_CGPVCChangeDefenseTeam request;
    *request.mutable_team_info_defense() = team.Info();
    GameEngine::Send(request);
}

}  // namespace Orvane
