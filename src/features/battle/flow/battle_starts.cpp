/*
 * Builds the start message of a battle that the client computes and hands it to the scripts in a
 * newly created local room. StartStoryBattle() fills the units from the player's own data, a
 * friend's hero and the level's story hero, while StartTestBattle() takes them from a JSON
 * description and the tables. Both end in Begin(), after everything that can refuse the battle has
 * been checked. What the last test battle was started with stays in testBattle for
 * CurTestBattle().
 */
#include "battle/flow/battle_starts.h"

#include <array>
#include <nlohmann/json.hpp>

#include "battle/flow/battle_side.h"
#include "battle/flow/local_battles.h"
#include "data/battle_setup.h"
#include "data/constant_table.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/skill_table.h"
#include "engine/script/class.h"
#include "platform/content.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "ui/fight_end.h"

namespace Orvane {

std::function<const GameMessage::FriendInfo*(int64_t, int64_t)> assistingFriend;

namespace {

using namespace GameBattleMsg;
using Json = nlohmann::json;

constexpr int leaderPos = 1, godBeastPos = 2;
constexpr int places = 20, ownPlaces = 10;
constexpr int64_t enemyOwner = 999;
constexpr int testBattleType = 1000, usualBackground = 10001;

TestBattle testBattle;

// LocalBattles must exist, and its scripts must be loaded. Callers see to the second by passing
// the result of CreateBattleRoom(), which runs LocalBattles::Init() before this body sends
// anything. The Client library is what makes BattleSide::IsRoom() false for this battle.
void Begin(int64_t room, GameBattle_Init& init) {
    init.set_guid(room);
    init.set_libtype(static_cast<int>(BattleSide::Lib::Client));
    LocalBattles::Instance()->SendMsgToLua(room, init);
}

/// The player's unit with this guid, as it stands at its place; false when it can't.
bool FillUnit(BattleHeroInfo& unit, int64_t guid, const LevelInfoData& level, int& heroes) {
    const auto& own = ServerData<ServerHeroData>();
    // The place decides what the guid is looked up as: 1 is a leader, 2 a beast, any other place a
    // hero. A guid that isn't found there makes the result false, and the caller adds no unit.
    if (unit.pos() == leaderPos) {
        Ref<LeaderHero> leader = own.GetLeaderHero(guid);
        if (leader) InitBattleLeaderInfoFromData(unit, leader->Info());
        return leader != nullptr;
    }
    bool noBeast = level.nogodbeast > 0;
    if (unit.pos() == godBeastPos) {
        // A level that forbids beasts leaves this place empty even when the team has a beast for
        // it.
        Ref<GodBeast> beast = noBeast ? nullptr : own.GetGodBeast(guid);
        if (beast) InitBattleGodBeastFromData(unit, beast->Info());
        return beast != nullptr;
    }
    // heroes is the caller's running count over the whole team. It grows only when a hero was
    // found, so an unknown guid doesn't use up one of the permitted heroes.
    if (noBeast && heroes >= mostHeroesWithoutBeast) return false;
    Ref<NormalHero> hero = own.GetNormalHero(guid);
    if (hero) InitBattleNormalHeroFromData(unit, hero->Info());
    heroes += hero ? 1 : 0;
    return hero != nullptr;
}

/// Whose ultimates have shown their movie today.
void AddPlayedMovies(GameBattle_Init& init) {
    for (const auto& [hero, time] : ServerDataManager::Instance()->userClientData.updataHeroOyiReleaseRecord)
        if (TimeDataTool::IsTodayTimeBySpan(std::atoll(time.c_str()))) init.add_playedmovieheros(std::atoi(hero.c_str()));
}

}  // namespace

bool StartStoryBattle(const GameMessage::GameMessage_GCEnterSceneRET& entry) {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(entry.config_id());
    // Checked before a room is created, so a refused level leaves nothing behind in the scripts.
    if (!level) {
        LogSystem::Error("there is no level {0}", entry.config_id());
        return false;
    }
    GameBattle_Init init;
    // Units that stand on the player's side pass through here. AI type and owner are set after the
    // copy, so they win over whatever the filling functions wrote. ModBattle::OnBattleStart()
    // finds the player's team by comparing owners with SelfGuid().
    auto add = [&init](const BattleHeroInfo& unit) {
        BattleHeroInfo& added = *init.add_heros();
        added = unit;
        added.set_aitype(0);
        added.set_owner(SelfGuid());
    };
    const auto& help = entry.teamherodata();
    // The lookup may be unset or may not find the friend. Then lender is null, the place isn't
    // reserved, and the player's own hero keeps it.
    const auto* lender = help.has_assistfriend() && assistingFriend ? assistingFriend(help.assistfriend(), help.assisttime()) : nullptr;
    int heroes = 0;
    for (int place = 0; place < entry.team_info().heroes_size(); ++place) {
        int64_t guid = entry.team_info().heroes(place);
        BattleHeroInfo unit;
        // The team list and assistheropos count from 0, positions and storyheroposition from 1.
        // Entry 2 of the list stands at position 3, and a helper with assistheropos 2 takes the
        // same position.
        unit.set_pos(place + 1);
        // Guests take the places of the player's own heroes.
        bool taken = (level->storyhero > 0 && unit.pos() == level->storyheroposition) || (lender && place == help.assistheropos());
        if (guid > 0 && !taken && FillUnit(unit, guid, *level, heroes)) add(unit);
    }
    if (lender) {
        BattleHeroInfo unit;
        unit.set_pos(help.assistheropos() + 1);
        InitBattleNormalHeroFromData(unit, lender->assisthero());
        // ModBattle::SendLeaveSceneMsg() looks for this mark to report the helper's place.
        unit.set_isassist(true);
        add(unit);
    }
    if (level->storyhero > 0) {
        BattleHeroInfo unit;
        unit.set_pos(level->storyheroposition);
        InitBattleHeroFromData(unit, level->storyhero, level->storyheroproperty);
        add(unit);
    }
    ServerData<ServerSceneData>().curLevelId = level->id;
    InitBattleLevelData(init, level->id);
    AddPlayedMovies(init);
    Begin(LocalBattles::Instance()->CreateBattleRoom(), init);
    return true;
}

// ------------------------------------------------------------------------------------------------ test battles

const TestBattle& CurTestBattle() {
    return testBattle;
}

namespace {

// The description's own list wins over the table, and numbers of 0 or less in it are skipped: [0,
// 101] gives skill 101 alone. A list of nothing but zeros isn't empty, so it gives no skill and
// doesn't fall back to the table's groups. In the fallback, a group without a catalog is taken at
// level 1.
void FillSkills(BattleHeroInfo& unit, const Json& entry, const HeroMainTableData& row, bool firstLevels) {
    if (auto own = entry.find("Skill"); own != entry.end() && !own->empty()) {
        for (int skill : *own)
            if (skill > 0) AddBattleSkill(unit, skill);
        return;
    }
    for (int group : row.Skills()) {
        const auto* catalog = Tables::Get<SkillDataSet>().skillCatalogList.Find(group);
        AddBattleSkill(unit, SkillId(group, firstLevels || !catalog ? 1 : catalog->maxLevel));
    }
}

void FillAttributes(HeroAttrInit& attributes, const Json& entry) {
    // An attribute that the description leaves out becomes 0.
    auto set = [&](const char* key, AttrDetail* detail) { detail->set_baseval(entry.value(key, 0.f)); };
    set("MaxHp", attributes.mutable_maxhp());
    set("Attack", attributes.mutable_attack());
    set("Defence", attributes.mutable_defence());
    set("CriRate", attributes.mutable_crirate());
    set("CriDamage", attributes.mutable_cridamage());
    set("ExceptionRate", attributes.mutable_exceptionrate());
    set("ExceptionResist", attributes.mutable_exceptionresist());
    set("Speed", attributes.mutable_speed());
}

void AddTestUnit(GameBattle_Init& init, int pos, const Json& entry, const Json& data) {
    int id = entry.value("heroid", 0);
    // Looked up before add_heros(), so an unknown hero leaves no half-filled unit in the message.
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(id);
    if (!row) return;
    BattleHeroInfo& unit = *init.add_heros();
    unit.set_id(id);
    unit.set_pos(pos);
    unit.set_name("TEST");
    unit.set_level(1);
    unit.set_star(1);
    unit.set_fashionid(row->fashionId);
    InitBattleHeroDetailFromTable(unit, id);
    FillSkills(unit, entry, *row, data.contains("SkillMax"));
    InitHiddenPassiveSkill(unit);
    FillAttributes(*unit.mutable_attrinit(), entry);
    if (row->heroType == static_cast<int>(HeroTypeEnum::GodBeast))
        Tables::Get<GodbeastDataSet>().GetBattleGodbeastData(id, *unit.mutable_beastinfo(), 0);
    // Two numbers, the first for positions up to totalAvatarNum and the second for those beyond.
    // With [0, 1] the second team gets AI 1 and belongs to 999, while the first stays the
    // player's. Without the key both teams are his. A list that is too short makes at() throw,
    // which StartTestBattle() catches.
    auto teams = data.value("TeamAI", std::vector<int>{0, 0});
    int ai = teams.at(pos > ConstValue::totalAvatarNum ? 1 : 0);
    unit.set_aitype(ai);
    unit.set_owner(ai > 0 ? enemyOwner : SelfGuid());
    for (int talent : entry.value("Talents", std::vector<int>()))
        if (talent > 0) unit.add_talents(talent);
    for (int suit : entry.value("EquipSuit", std::vector<int>())) AddSuitSkills(unit, suit);
    for (int skill : entry.value("ExtraPassiveSkill", std::vector<int>()))
        if (skill > 0) unit.add_passiveskills(skill);
}

void FillWeather(WeatherSkillInfo& weather, const Json& data) {
    // These four keys are required: at() throws when one is missing, and the whole description is
    // refused. The two lists of rounds may be absent.
    weather.set_weatherid(data.at("weatherId"));
    weather.set_weathertype(data.at("weatherType"));
    weather.set_skillid_1(data.at("skill_1"));
    weather.set_skillid_2(data.at("skill_2"));
    for (int round : data.value("weatherChangeRound_1", std::vector<int>())) weather.add_weatherchangeround_1(round);
    for (int round : data.value("weatherChangeRound_2", std::vector<int>())) weather.add_weatherchangeround_2(round);
}

GameBattle_Init ReadTestBattle(const Json& data) {
    GameBattle_Init init;
    int level = data.value("LevelDataId", 0), group = data.value("BattleGroup", 0);
    init.set_configid(level);
    for (int points : data.value("InitSP", std::vector<int>())) init.add_initsp(points);
    // A level or a group brings the other side.
    int last = level > 0 || group > 0 ? ownPlaces : places;
    // The units are read from the keys "M1" to "M20", or up to "M10" when a level or a group is
    // given. Missing places are skipped, but without "Hero" itself at() throws.
    const Json& units = data.at("Hero");
    for (int pos = 1; pos <= last; ++pos)
        if (auto entry = units.find("M" + std::to_string(pos)); entry != units.end()) AddTestUnit(init, pos, *entry, data);
    if (auto weather = data.find("WeatherSkill"); weather != data.end()) FillWeather(*init.mutable_weatherskillinfo(), *weather);
    // A level goes before a group; when both are given, the group is ignored.
    if (level > 0) {
        InitBattleLevelData(init, level);
    } else if (group > 0) {
        InitBattleGroupData(init, group);
    }
    // Set last, so it stands whatever the level or the group has filled in.
    init.set_battletype(testBattleType);
    return init;
}

}  // namespace

bool StartTestBattle(const std::string& name, bool isIntroBattle, std::shared_ptr<TestStagegMsg> returns) {
    auto text = ContentSource::Current().Read("Test/" + name + ".json");
    if (!text) return false;
    try {
        // The last argument lets descriptions contain comments. Syntax errors are thrown and
        // caught below.
        Json data = Json::parse(*text, nullptr, true, true);
        GameBattle_Init init = ReadTestBattle(data);
        init.set_isintrobattle(isIntroBattle);
        // Read while returns still holds its pointer; the next statement moves it away.
        bool demonstration = returns != nullptr;
        // Replaced only once the description has been read completely, so a failed start leaves
        // the former test battle's data alone. It is in place before the scripts get the message.
        testBattle = {data.value("BackGround", usualBackground), demonstration, std::move(returns)};
        Begin(LocalBattles::Instance()->CreateBattleRoom(), init);
        return true;
    } catch (const Json::exception& failure) {
        LogSystem::Error("the test battle {0} can't be read: {1}", name, failure.what());
    } catch (const std::out_of_range& failure) {
        // vector::at() throws the standard exception, which isn't a Json::exception and needs a
        // handler of its own.
        LogSystem::Error("the test battle {0} can't be read: {1}", name, failure.what());
    }
    return false;
}

static const auto binding = ScriptModule("GameEngine")
                                .Function(
                                    "EnterTestBattle", +[] { return EnterTestBattle(); })
                                .Function(
                                    "EnterIntroBattle", +[] { return EnterIntroBattle(); });

}  // namespace Orvane
