/*
 * Builds and sends the requests about two kinds of rooms. Those for the room where a team gathers
 * go out through GameEngine::Send or AskOnce, and many take its guid from the player's own room in
 * ServerPreRoomList. Those for a fight go through SendRoom to the server that the BattleRoom
 * names. No function returns whether anything was sent: a missing room or a running battle ends
 * some of them early, mostly with a word to the player.
 */
#include "data/room/room_requests.h"

#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "data/team/server_team_data.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/room.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// Borrowed from ServerPreRoomList, which keeps the ownership, so the pointer is good only for use
// at once. Null while the player is in no room.
const ServerMyRoomData* MyRoom() {
    return ServerData<ServerPreRoomList>().myRoom.get();
}

/// The player's room, or none after a word to him.
const ServerMyRoomData* MyRoomOrWarn() {
    if (!MyRoom()) ShowWords("TEAM_NO_EXISTENT");
    return MyRoom();
}

// Shared by the list of rooms and the quick entry, whose requests have the same fields. An
// instance or difficulty of 0 means no restriction and is left unset, while the room type is sent
// even when it is 0.
template <class Request>
Request Filtered(const PreRoomFilter& filter) {
    Request request;
    request.set_preroomtype(filter.roomType);
    if (filter.instanceId) request.set_instanceid(filter.instanceId);
    if (filter.dataId) request.set_preroomdataid(filter.dataId);
    return request;
}

}  // namespace

void SendMsgPreRoomCreate(int id, int lvdown, int lvup, int openness) {
    GameMessage_CGPreRoomCreate request;
    request.set_preroomdataid(id);
    request.set_lvllimitdown(lvdown);
    request.set_lvllimitup(lvup);
    request.set_openness(openness);
    AskOnce(request);
}

void SendMsgPreRoomInvitePlayer(int64_t playerGuid) {
    const ServerMyRoomData* room = MyRoomOrWarn();
    if (!room) return;
    GameMessage_CGPreRoomInvitePlayer request;
    request.set_preroomid(room->roomGuid);
    request.set_playerguid(playerGuid);
    // roomGuid names this one room; roomId goes into the field that SendMsgPreRoomCreate fills
    // with its id, and so tells what kind of room it is.
    request.set_preroomdataid(room->roomId);
    GameEngine::Send(request);
}

void SendMsgPreRoomReplyInvite(int64_t roomGuid, Orvane::InviteReply reply, int64_t inviter, int dataId) {
    // Removed by inviter, whatever the reply, and before the server has heard of it: the
    // invitation won't come back if the request fails.
    ServerData<ServerPreRoomList>().RemoveInviteList(inviter);
    GameMessage_CGPreRoomReplyInvite request;
    request.set_preroomid(roomGuid);
    // The number itself is sent, so the values of InviteReply are part of the protocol and can't
    // be reordered.
    request.set_reply(static_cast<int>(reply));
    request.set_inviter(inviter);
    request.set_preroomdataid(dataId);
    GameEngine::Send(request);
}

// Only asks to leave. The local room stays in place here, so MyRoom still finds it after this
// call.
void SendMsgPreRoomLeave() {
    const ServerMyRoomData* room = MyRoomOrWarn();
    if (!room) return;
    GameMessage_CGPreRoomLeave request;
    request.set_preroomid(room->roomGuid);
    GameEngine::Send(request);
}

// Names no room and doesn't check for one, unlike SendMsgPreRoomReady, which also sends a ready
// flag.
void SendMsgPreRoomUpdate(bool ready) {
    GameMessage_CGPreRoomUpdate request;
    request.set_ready(ready);
    GameEngine::Send(request);
}

void SendMsgPreRoomKickPlayer(int64_t playerGuid) {
    const ServerMyRoomData* room = MyRoomOrWarn();
    if (!room) return;
    GameMessage_CGPreRoomKickPlayer request;
    request.set_preroomid(room->roomGuid);
    request.set_kickguid(playerGuid);
    request.set_preroomdataid(room->roomId);
    GameEngine::Send(request);
}

void SendMsgPreRoomReady(bool ready) {
    const ServerMyRoomData* room = MyRoomOrWarn();
    if (!room) return;
    GameMessage_CGPreRoomReady request;
    request.set_preroomid(room->roomGuid);
    request.set_ready(ready);
    GameEngine::Send(request);
}

void SendMsgPreRoomInfo(const PreRoomFilter& filter) {
    GameEngine::Send(Filtered<GameMessage_CGPreRoomInfo>(filter), Reply::Needed);
}

void SendMsgPreRoomEnter(int64_t roomGuid) {
    // Checked before anything is built, so that a player in battle gets a word and no request goes
    // out.
    if (GameEngine::IsInBattle()) return ShowWords("TEAM_IN_BATTLE");
    GameMessage_CGPreRoomEnter request;
    request.set_preroomid(roomGuid);
    AskOnce(request);
}

void SendMsgPreRoomOneKeyEnter(const PreRoomFilter& filter) {
    AskOnce(Filtered<GameMessage_CGPreRoomOneKeyEnter>(filter));
}

void SendMsgPreRoomReqPreRoomID() {
    AskOnce(GameMessage_CGReqRoomInfo());  // or whoever waits there would ask twice
}

void SendMsgPreRoomOneMoreTime() {
    GameEngine::Send(GameMessage_CGPreRoomOneMoreTime());
}

void SendMsgPreRoomChangeMaster(int64_t playerGuid) {
    // Having no room and not being its leader end in the same words. The test for a room must come
    // first, as IsLeader is called through the pointer.
    if (!MyRoom() || !MyRoom()->IsLeader()) return ShowWords("TEAM_MEMBER_UNABLE_CHANGE");
    GameMessage_CGPreRoomChangeMaster request;
    request.set_preroomid(MyRoom()->roomGuid);
    request.set_targetguid(playerGuid);
    GameEngine::Send(request);
}

// Without a room this returns silently, unlike most of its neighbours. All four values are sent
// each time, so a caller who changes one must pass the others as they are.
void SendMsgPreRoomChangePreRoomType(int dataId, int lvdown, int lvup, int openness) {
    if (!MyRoom()) return;
    GameMessage_CGPreRoomChangePreRoomType request;
    request.set_preroomid(MyRoom()->roomGuid);
    request.set_preroomdataid(dataId);
    request.set_lvllimitdown(lvdown);
    request.set_lvllimitup(lvup);
    request.set_openness(openness);
    GameEngine::Send(request);
}

// Checks only that there is a room, not that the player leads it.
void SendMsgPreRoomStart() {
    const ServerMyRoomData* room = MyRoomOrWarn();
    if (!room) return;
    GameMessage_CGPreRoomStart request;
    request.set_preroomid(room->roomGuid);
    AskOnce(request);
}

void SendMsgPreRoomEnterGameCancel() {
    GameEngine::Send(GameMessage_CGPreRoomEnterGameCancel());
}

void SendReplayReEnterRoom(bool goBack) {
    GameMessage_CGReplayReEnterRoom request;
    // Both answers are sent: declining is a message of its own, not silence.
    request.set_reply(goBack ? Reply_ReEnterRoom_Agree : Reply_ReEnterRoom_Reject);
    GameEngine::Send(request);
}

// --- At the room server

void SendMsgEnterRoom(const BattleRoom& room) {
    GameMessage_CREnterRoom request;
    // Entering is the one request here that tells the room server who the player is; the later
    // ones don't repeat his guid.
    request.set_playerguid(OwnGuid());
    request.set_roomguid(room.guid);
    GameEngine::SendRoom(request, room.server, Reply::None);
}

// The three overloads send the same message but fill different fields. This one places a single
// hero and leaves the team and the lists unset.
void SendMsgSelectBattleHero(const BattleRoom& room, int64_t heroGuid, int heroPos) {
    GameMessage_CRSelectBattleHero request;
    request.set_heroguid(heroGuid);
    request.set_heropos(heroPos);
    request.set_roomguid(room.guid);
    GameEngine::SendRoom(request, room.server, Reply::None);
}

// Sends the whole team as one nested message instead of single heroes and positions.
void SendMsgSelectBattleHero(const BattleRoom& room, const Team& team) {
    GameMessage_CRSelectBattleHero request;
    *request.mutable_team_info() = team.Info();
    request.set_roomguid(room.guid);
    GameEngine::SendRoom(request, room.server, Reply::None);
}

// Sends heroes and places as two separate lists, with isteamrefresh set to mark this form. Their
// lengths aren't compared, so the caller must pass lists that belong together. The values are
// copied into the request, so the spans needn't outlive the call.
void SendMsgSelectBattleHero(const BattleRoom& room, std::span<const int64_t> heroes, std::span<const int> places) {
    GameMessage_CRSelectBattleHero request;
    request.set_isteamrefresh(true);
    request.set_roomguid(room.guid);
    request.mutable_heroesguid()->Assign(heroes.begin(), heroes.end());
    request.mutable_poslist()->Assign(places.begin(), places.end());
    GameEngine::SendRoom(request, room.server, Reply::None);
}

// The room serves only to pick the server: its guid isn't part of this message, nor of the one
// that takes readiness back.
void SendMsgSelectBattleHeroReady(const BattleRoom& room) {
    GameMessage_CRSelectBattleHeroReady request;
    request.set_dummy(0);
    GameEngine::SendRoom(request, room.server);
}

void SendMsgCancelSelectHeroReady(const BattleRoom& room) {
    GameMessage_CRCancelSelectHeroReady request;
    request.set_dummy(0);
    GameEngine::SendRoom(request, room.server);
}

}  // namespace Orvane
