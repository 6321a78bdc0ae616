/*
 * Gives Lua scripts the battle setup as global functions. The three battle functions open the
 * tables, take what arguments they need from the Lua stack and let Init functions fill protobuf
 * records, while `seconds` only reads a clock. Every function returns the number of results it
 * pushed.
 */
#include "practice/battle_binding.h"

#include "data/battle_setup.h"
#include "data/table.h"
#include "engine/script/message_record.h"
#include "platform/clock.h"
#include "platform/content.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

/// The server's thread reads the tables by itself; the client may hold others meanwhile.
void OpenTables() {
    // Built by the first call on a thread and kept until that thread ends, so each battle function
    // can call this first and only one pays for it.
    static thread_local Tables tables([](const std::string& file) {
        return FolderContent({ORVANE_SOURCE_DIR "/content", ORVANE_BUILD_DIR "/content"}).Read("GameData/Subdir_CN/" + file);
    });
}

int BattleTables(lua_State* lua) {
    OpenTables();
    auto rules = std::make_shared<GameBattleMsg::GameBattle_InitSkill>();
    auto summoned = std::make_shared<GameBattleMsg::GameBattle_InitSummoned>();
    InitBattleRules(*rules, *summoned);
    PushValue<MessagePtr>(lua, rules);
    PushValue<MessagePtr>(lua, summoned);
    return 2;
}

int BattleUnit(lua_State* lua) {
    OpenTables();
    auto unit = std::make_shared<GameBattleMsg::BattleHeroInfo>();
    // An integer here means the form (hero, property). Anything else is read as a record, whose
    // dynamic type picks the Init function.
    MessagePtr record = lua_isinteger(lua, 1) ? nullptr : ReadValue<MessagePtr>(lua, 1);
    if (!record) InitBattleHeroFromData(*unit, ReadValue<int>(lua, 1), ReadValue<int>(lua, 2));
    else if (auto* hero = dynamic_cast<GameMessage::HeroInfo*>(record.get())) InitBattleNormalHeroFromData(*unit, *hero);
    else if (auto* leader = dynamic_cast<GameMessage::LeaderInfo*>(record.get())) InitBattleLeaderInfoFromData(*unit, *leader);
    else if (auto* beast = dynamic_cast<GameMessage::GodBeastInfo*>(record.get())) InitBattleGodBeastFromData(*unit, *beast);
    else script::Fail(lua, "this is no unit");
    PushValue<MessagePtr>(lua, unit);
    return 1;
}

int BattleLevel(lua_State* lua) {
    OpenTables();
    MessagePtr init = ReadValue<MessagePtr>(lua, 1);
    // The script's own start message is changed in place, so nothing is pushed.
    InitBattleLevelData(dynamic_cast<GameBattleMsg::GameBattle_Init&>(*init), ReadValue<int>(lua, 2));
    return 0;
}

int Seconds(lua_State* lua) {
    PushValue(lua, Clock::RealTime());
    return 1;
}

}  // namespace

void BindBattle(lua_State* lua) {
    lua_register(lua, "battleTables", BattleTables);
    lua_register(lua, "battleUnit", BattleUnit);
    lua_register(lua, "battleLevel", BattleLevel);
    lua_register(lua, "seconds", Seconds);
}

}  // namespace Orvane
