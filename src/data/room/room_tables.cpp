/*
 * Groups the team rooms by the instance they belong to and decides which of them the player may
 * enter. An entry of the index is judged through its rooms, and a room through its opening
 * conditions and then the progress its type asks for.
 */
#include "data/room/room_tables.h"

#include "data/constant_table.h"
#include "data/instances/opening.h"
#include "data/level/server_scene_data.h"
#include "data/secret_area/server_secret_data.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "data/table_binding.h"
#include "protocol/room.pb.h"

namespace Orvane {

TABLE_FIELDS(TeamRoomTableData, id, instanceid, preroomtype, difficulty, difficulty_des, grouptype, admittancenum, limitid, physical,
             consumeitem, itemnum, levelid, israce, lockprompt)
TABLE_FIELDS(TeamIndexTableData, id, preroomtype, priority, instance_des, instancepic, limitid)
TABLE_SET(TeamDataSet)

void TeamDataSet::OnLoadFinished() {
    // The map points at rows of TeamRoomList, so it must be rebuilt after each load, before anyone
    // reads it.
    byIndex.clear();
    for (const TeamRoomTableData& room : TeamRoomList) byIndex[room.instanceid].push_back(&room);
}

const std::vector<const TeamRoomTableData*>& TeamDataSet::GetTeamRoomList(int index) const {
    // Lets an unknown index return a reference to an empty list that outlives the call.
    static const std::vector<const TeamRoomTableData*> none;
    auto found = byIndex.find(index);
    return found == byIndex.end() ? none : found->second;
}

bool CheckInstanceUnlock(const TeamRoomTableData& room, bool warning) {
    if (!Opening(room.limitid).IsUnlocked(warning)) return false;
    if (room.preroomtype == GameMessage::PreRoom_Type_SecretArea) {
        const auto& secret = ServerData<ServerSecretData>();
        // The instance named by the constant is the challenge, which needs its time to have come
        // as well as its difficulty unlocked. Other secret area rooms need only their level.
        if (room.instanceid != ConstantDataTool::GetIntVal("secretarea_instanceid_2")) return !secret.LevelIsLock(room.difficulty);
        return ServerSecretData::ChallengeTimeIsUp(room.limitid) && !secret.ChallengeIsLock(room.difficulty);
    }
    if (room.preroomtype != GameMessage::PreRoom_Type_MultiChallenge) return true;
    // Fail is the one state that keeps a room locked.
    if (ServerData<ServerSceneData>().LevelChallengeIsLock(room.levelid) != ServerSceneData::State::Fail) return true;
    if (warning) ShowWords(room.lockprompt);
    return false;
}

bool CheckInstanceUnlock(const TeamIndexTableData& index, bool warning) {
    const auto& rooms = Tables::Get<TeamDataSet>().GetTeamRoomList(index.id);
    // The first room stands for the entire instance; one without rooms counts as unlocked.
    return rooms.empty() || CheckInstanceUnlock(*rooms.front(), warning);
}

bool CheckInstanceUnlockByOddeven(const TeamIndexTableData& index, bool warning, bool daySpecific) {
    return Opening(index.limitid).IsItsDay(warning, daySpecific);
}

bool IsOffered(const TeamIndexTableData& index) {
    return Opening(index.limitid).IsItsTime();
}

}  // namespace Orvane
