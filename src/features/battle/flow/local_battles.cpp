/*
 * Runs the content's battle scripts and carries messages both ways. Commands enter through
 * SendMsgToLua() as room, message number and serialized bytes; answers return through OnMsgBack(),
 * which decodes them and queues them as local room messages. Init() has to succeed before anything
 * is sent, since it fetches the script functions, and CreateBattleRoom() calls it for that reason.
 */
#include "battle/flow/local_battles.h"

#include "data/battle_setup.h"
#include "data/constant_table.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "platform/log.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/codec.h"

namespace Orvane {
namespace {

/// The scripts' answers wait for a later frame, like those of a server.
void OnMsgBack(int64_t, int id, const std::string& bytes) {
    // An answer that DecodeMessage() makes nothing of is dropped.
    if (MessagePtr message = DecodeMessage(id, bytes)) GameEngine::SendRoomLocal(id, std::move(message));
}
void BattleLog(const std::string& text) {
    LogSystem::Warn("{0}", text);
}

const auto bridge = ScriptModule("BattleLuaInterface").Function("OnMsgBack", OnMsgBack).Function("BattleLog", BattleLog);

}  // namespace

LocalBattles::LocalBattles() {
    instance = this;
}

LocalBattles::~LocalBattles() {
    if (isInit && ScriptHost::Instance()) ScriptHost::Instance()->Call("Battle_ExitManager");
    if (instance == this) instance = nullptr;
}

void LocalBattles::TellConstants(lua_State* state) {
    lua_newtable(state);
    for (const ConstantData& row : Tables::Get<ConstantDataSet>().constantDatas) {
        PushValue(state, row.value);
        lua_setfield(state, -2, row.name.c_str());
    }
    lua_setglobal(state, "ConstTableData");
}

void LocalBattles::Init() {
    ScriptHost* host = ScriptHost::Instance();
    // Without a script host isInit stays false, so a later call tries again.
    if (isInit || !host) return;
    isInit = true;
    // Constants and bridge functions are global before the library is loaded, so its code can use
    // them while loading.
    TellConstants(host->State());
    host->Run("isUseDebug = true\nOnMsgBack, BattleLog = BattleLuaInterface.OnMsgBack, BattleLuaInterface.BattleLog", "battle bridge");
    host->Require("BattleLib/BattleInterface");
    onMsg = host->Function("Battle_OnMsg");
    tickRoom = host->Function("Battle_TickRoom");
    host->Call("Battle_InitManager");
    GameBattleMsg::GameBattle_InitSkill rules;
    GameBattleMsg::GameBattle_InitSummoned summoned;
    InitBattleRules(rules, summoned);
    SendMsgToLua(0, rules);
    SendMsgToLua(0, summoned);
}

int64_t LocalBattles::CreateBattleRoom() {
    Init();
    ScriptHost* host = ScriptHost::Instance();
    return host ? host->Function("Battle_CreateRoom").Call<int64_t>().value_or(0) : 0;
}

void LocalBattles::DestoryBattleRoom(int64_t room) {
    if (isInit && ScriptHost::Instance()) ScriptHost::Instance()->Call("Battle_DestoryRoom", room);
}

void LocalBattles::TickRoom(int64_t room) {
    // Battles in server rooms tick this too, perhaps before Init() has fetched tickRoom.
    if (isInit) tickRoom(room);
}

void LocalBattles::SendMsgToLua(int64_t room, const google::protobuf::Message& message) {
    onMsg(room, MessageId(message), message.SerializeAsString());
}

}  // namespace Orvane
