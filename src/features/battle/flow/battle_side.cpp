/*
 * Carries a battle's commands to whoever computes it, the scripts behind LocalBattles or a room on
 * a server, and picks the way by IsRoom() at the time of the call. Construction takes library,
 * room and server from the start message, and they never change afterwards. Destruction tells the
 * other end that the player is gone, unless the next battle uses the same room. In between, Tick()
 * drives the scripts and, once StartHeartBeat() has run, watches a room through lastSent,
 * lastHeard and silent.
 */
#include "battle/flow/battle_side.h"

#include "battle/flow/local_battles.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/hooks.h"
#include "protocol/account.pb.h"
#include "protocol/battle.pb.h"
#include "protocol/room.pb.h"

namespace Orvane {
namespace {

constexpr double beatInterval = 5000, longestSilence = 30000;
constexpr int64_t testPlayer = 10001;

}  // namespace

int64_t SelfGuid() {
    auto* hub = ServerDataManager::Instance();
    int64_t guid = hub ? hub->playerData.Guid() : 0;
    return guid ? guid : testPlayer;
}

BattleSide::BattleSide(const GameBattleMsg::GameBattle_Init& init)
    : libType(static_cast<Lib>(init.libtype())), roomGuid(init.guid()), roomServerId(init.roomserverid()) {}

BattleSide::~BattleSide() {
    if (bTransmitToSameServerRoom) return;
    GameMessage::GameMessage_CRLeaveRoom leave;
    leave.set_playerguid(0);
    leave.set_isclientbattle(!IsRoom());
    leave.set_isactivequit(false);
    leave.set_roomguid(roomGuid);
    if (auto* local = LocalBattles::Instance(); local && !IsRoom()) local->DestoryBattleRoom(roomGuid);
    GameEngine::SendRoom(leave, roomServerId, Reply::None);
}

void BattleSide::SendMsgToBattle(const google::protobuf::Message& command) const {
    if (IsRoom()) return GameEngine::SendRoom(command, roomServerId, Reply::None);
    auto* local = LocalBattles::Instance();
    if (!local) return;
    if (!Hooks::Active()) return local->SendMsgToLua(roomGuid, command);
    // As with what goes to a room's server, a script may take the place of it.
    MessagePtr copy(command.New());
    // The hooks get a copy, so a script may change it without touching the caller's message; what
    // comes out of them is sent instead.
    copy->CopyFrom(command);
    Hooks::Run(
        "Send." + MessageName(MessageId(command)), [&](const MessagePtr& changed) { local->SendMsgToLua(roomGuid, *changed); }, copy);
}

void BattleSide::Loaded() const {
    if (IsRoom()) {
        GameMessage::GameMessage_CRLoadComplete complete;
        complete.set_dummy(1);
        return GameEngine::SendRoom(complete, roomServerId, Reply::None);
    }
    GameBattleMsg::GameBattle_Start start;
    start.set_guid(roomGuid);
    SendMsgToBattle(start);
}

void BattleSide::Tick() {
    if (auto* local = LocalBattles::Instance()) local->TickRoom(roomGuid);
    if (!IsRoom() || !beating) return;
    double now = EventSystem::GetUTCNow();
    // Silence is reported once. Heard last at 0, the event fires at 30001 but not at 30000; after
    // that neither branch runs, so no beats go out until ReceiveHeartBeat() clears silent.
    if (!silent && now - lastHeard > longestSilence) {
        silent = true;
        EventSystem::Instance()->InvokeEvent(MessageDefine::RoomHeartBeatOverTime);
    } else if (!silent && now - lastSent > beatInterval) {
        SendHeartBeat();
    }
}

void BattleSide::StartHeartBeat() {
    beating = true;
    // Counts as a sign of life, as lastHeard starts at 0 and the first Tick() would report
    // silence.
    ReceiveHeartBeat();
    SendHeartBeat();
}

void BattleSide::SendHeartBeat() {
    lastSent = EventSystem::GetUTCNow();
    GameMessage::GameMessage_CRHeartBeat beat;
    beat.set_dummy(1);
    GameEngine::SendRoom(beat, roomServerId, Reply::None);
}

void BattleSide::ReceiveHeartBeat() {
    lastHeard = EventSystem::GetUTCNow();
    silent = false;
}

void BattleSide::ReEnter() const {
    if (!IsRoom() || roomGuid <= 0) return;
    GameMessage::GameMessage_CRReEnterRoom request;
    request.set_roomguid(roomGuid);
    GameEngine::SendRoom(request, roomServerId, Reply::None);
}

void BattleSide::Quit() const {
    GameMessage::GameMessage_CRLeaveRoom leave;
    leave.set_playerguid(0);
    leave.set_isclientbattle(!IsRoom());
    leave.set_isactivequit(true);
    GameEngine::SendRoom(leave, roomServerId, Reply::None);
}

}  // namespace Orvane
