/*
 * Turns the server's room messages into records that windows can read, and keeps the order of the
 * rooms to join. Each room resolves its table rows once, when it is built, and holds null for
 * those that the tables lack. UpdateRoomList builds all rooms first and then calls SortRooms,
 * which drops the ones with a null row before anything reads through it. Questions about the
 * player's own room are answered from its member list, compared with his own guid.
 */
#include "data/room/server_pre_room_list.h"

#include <algorithm>
#include <tuple>

#include "data/constant_table.h"
#include "data/own_guid.h"
#include "data/room/room_tables.h"
#include "protocol/room.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using std::chrono::seconds;

const TeamIndexTableData* IndexOf(const TeamRoomTableData* room) {
    return room ? Tables::Get<TeamDataSet>().GetTeamIndexData(room->instanceid) : nullptr;
}

}  // namespace

PreRoomMember::PreRoomMember(const GameMessage::PreRoomPlayerInfo& info)
    : name(info.name()), guid(info.guid()), guildid(info.guildid()), portrait(info.portrait()), portraitFrame(info.portraitframe()),
      level(info.level()), status(info.onlinestatus()), isMaster(info.ismaster()), ready(info.ready()) {}

// Members are initialised in the order of their declaration, so `roomData` must stay above
// `indexData` in the struct.
ServerPreRoomData::ServerPreRoomData(const GameMessage::PreRoomInfo& info)
    : preRoomId(info.preroomid()), roomData(Tables::Get<TeamDataSet>().GetTeamRoomData(info.preroomdataid())),
      indexData(IndexOf(roomData)), limits{info.lvllimitdown(), info.lvllimitup(), info.openness()}, state(info.preroomstate()) {
    // `ready` isn't filled here and stays false.
    for (const GameMessage::FriendInfo& one : info.teaminfo()) {
        PreRoomMember& member = members.emplace_back();
        member.name = one.friendname();
        member.guid = one.guid();
        member.guildid = one.guildid();
        member.portrait = one.portrait();
        member.portraitFrame = one.portraitframe();
        member.level = one.level();
        member.status = one.status();
        member.isMaster = one.guid() == info.masterguid();
    }
}

// The seconds left become a moment, so the time that remains can be worked out later without
// another message.
ServerMyRoomData::ServerMyRoomData(int64_t roomGuid, int roomId, const GameMessage::PreRoomLimitInfo& given)
    : roomGuid(roomGuid), roomId(roomId), limits{given.lvllimitdown(), given.lvllimitup(), given.openness()},
      overTime(TimeDataTool::GetCurrentTime() + seconds(given.remainingsecs())),
      roomData(Tables::Get<TeamDataSet>().GetTeamRoomData(roomId)), indexData(IndexOf(roomData)) {}

void ServerMyRoomData::RemovePlayer(int64_t guid) {
    std::erase_if(players, [guid](const PreRoomMember& one) { return one.guid == guid; });
}

void ServerMyRoomData::UpdatePlayerReady(int64_t guid, bool ready) {
    for (PreRoomMember& one : players)
        if (one.guid == guid) one.ready = ready;
}

// The pointer leads into `players` and is lost as soon as the list is filled anew or somebody is
// removed.
const PreRoomMember* ServerMyRoomData::Find(int64_t guid) const {
    auto found = std::ranges::find(players, guid, &PreRoomMember::guid);
    return found == players.end() ? nullptr : &*found;
}

const PreRoomMember* ServerMyRoomData::Leader() const {
    auto found = std::ranges::find(players, true, &PreRoomMember::isMaster);
    return found == players.end() ? nullptr : &*found;
}

bool ServerMyRoomData::IsLeader() const {
    return Leader() && Leader()->guid == OwnGuid();
}

bool ServerMyRoomData::IsReady() const {
    const PreRoomMember* self = Find(OwnGuid());
    return self && self->ready;
}

// With grouptype 1 it is true at exactly four members. A room without a table row doesn't count as
// full.
bool ServerMyRoomData::IsFull() const {
    return roomData && static_cast<int>(players.size()) == roomData->Places();
}

std::string ServerMyRoomData::GetMemberName(int64_t guid) const {
    const PreRoomMember* member = Find(guid);
    return member ? member->name : "";
}

void ServerPreRoomList::SortRooms() {
    std::erase_if(roomList, [](const ServerPreRoomData& room) { return !room.IsKnown(); });
    // Many rooms are for the same few things.
    std::map<const TeamRoomTableData*, bool> open;
    for (ServerPreRoomData& room : roomList) {
        // Each table row is checked once: thirty rooms of three difficulties cost three checks.
        auto [known, fresh] = open.try_emplace(room.roomData, false);
        if (fresh) known->second = CheckInstanceUnlock(*room.roomData, false);
        room.unlocked = known->second;
    }
    // False sorts before true, hence the negation. An unlocked room with state 0 and id 9 comes
    // before an unlocked one with state 1 and id 2, and both before any locked room.
    std::ranges::sort(roomList, {}, [](const ServerPreRoomData& room) { return std::tuple(!room.unlocked, room.state, room.preRoomId); });
}

// Refusing again starts the time anew.
void ServerPreRoomList::AddRefuseList(int64_t guid) {
    refuseList[guid] = TimeDataTool::GetCurrentTime();
}

// Entries that have run out are removed only when asked about. If the constant were 60, the answer
// would be true after 59 seconds and false from 60 on.
bool ServerPreRoomList::InRefuseList(int64_t guid) {
    auto refused = refuseList.find(guid);
    if (refused == refuseList.end()) return false;
    if (TimeDataTool::GetCurrentTime() - refused->second < seconds(ConstantDataTool::GetIntVal("team_invite_refuse_time"))) return true;
    refuseList.erase(refused);
    return false;
}

}  // namespace Orvane
