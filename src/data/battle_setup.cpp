/*
 * Fills battle messages from tables and from what players own. A level brings its group, the group
 * its waves, and each enemy there goes through InitBattleHeroFromData; heroes, leaders and god
 * beasts of players have their own functions, which take attributes from the server instead. They
 * share the same small steps: table details, skill slots, hidden passives. These steps append to
 * lists, so a unit has to come in empty, and the slots have to be added before other passives.
 */
#include "data/battle_setup.h"

#include "data/equip/equip_tables.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/hero_tables.h"
#include "data/level/level_table.h"
#include "data/secret_area/secret_area_tables.h"
#include "data/skill/battle_rules.h"
#include "data/skill/skill_table.h"
#include "data/skill/talent_table.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

constexpr char unitName[] = "TEST";
constexpr int skillSlots = 4, armourPieces = 6;
constexpr int64_t enemyOwner = 999;
constexpr int heroTypeGodBeast = 3, heroTypeEnemy = 4;
constexpr int aiEnemy = 3;

const HeroMainTableData* HeroRow(int id) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(id);
}

// Base and equipment shares stay apart here; nothing is summed.
template <class Score>
void Set(AttrDetail& attribute, const Score& score) {
    attribute.set_baseval(static_cast<float>(score.baseval()));
    attribute.set_equipval(static_cast<float>(score.equipval()));
}

// Clearing first drops attributes that were set before, so the result depends on the server's
// values alone.
void InitBattleHeroAttrFromServerData(BattleHeroInfo& unit, const GameMessage::HeroAttr& attr) {
    HeroAttrInit& start = *unit.mutable_attrinit();
    start.Clear();
    Set(*start.mutable_maxhp(), attr.maxhp());
    Set(*start.mutable_attack(), attr.attack());
    Set(*start.mutable_defence(), attr.defence());
    Set(*start.mutable_speed(), attr.speed());
    Set(*start.mutable_crirate(), attr.crirate());
    Set(*start.mutable_cridamage(), attr.cridamage());
    Set(*start.mutable_exceptionrate(), attr.exceptionrate());
    Set(*start.mutable_exceptionresist(), attr.exceptionresist());
}

/// Only talents that change a skill matter in battle.
template <class Ids>
void AddTalents(BattleHeroInfo& unit, const Ids& talents) {
    for (int id : talents) {
        // Ids of 0 or below count as no talent and never reach the table.
        const TalentTableData* talent = id > 0 ? Tables::Get<TalentDataSet>().TalentList.Find(id) : nullptr;
        if (talent && talent->skillGroupId > 0) unit.add_talents(id);
    }
}

// Unlike AddBattleSkill this leaves no gap for a missing skill, so what it appends has no slot of
// its own.
void AddPassive(BattleHeroInfo& unit, int skillId) {
    if (skillId > 0) unit.add_passiveskills(skillId);
}

}  // namespace

// Each call adds one entry to both lists, with 0 in the list that doesn't apply, so an index means
// the same slot in both. Active skill 101 followed by passive 205 gives skills 101, 0 and
// passiveskills 0, 205.
void AddBattleSkill(BattleHeroInfo& unit, int skillId) {
    // A skill that no table knows leaves its slot empty; the others keep theirs.
    SkillKind kind = skillId > 0 ? KindOfSkill(skillId) : SkillKind::None;
    unit.add_skills(kind == SkillKind::Active ? skillId : 0);
    unit.add_passiveskills(kind == SkillKind::Passive ? skillId : 0);
}

void AddSuitSkills(BattleHeroInfo& unit, int suitId) {
    if (const EquipSuitData* suit = suitId > 0 ? Tables::Get<EquipDataSet>().equipSuitList.Find(suitId) : nullptr) {
        AddPassive(unit, suit->suit1_skillid);
        AddPassive(unit, suit->suit2_skillid);
    }
}

// Priorities are appended, so a second call for the same unit would double them. An unknown hero
// changes nothing.
void InitBattleHeroDetailFromTable(BattleHeroInfo& unit, int heroId) {
    const HeroMainTableData* row = HeroRow(heroId);
    if (!row) return;
    unit.set_faction(row->faction);
    unit.set_sex(row->sex);
    for (int skill : row->aiskillpriority) unit.add_aiskillpriority(skill);
}

// Finds the row by the unit's own id, so set_id has to come first; otherwise the hidden skills are
// looked up for the wrong hero or for none.
void InitHiddenPassiveSkill(BattleHeroInfo& unit) {
    if (const HeroMainTableData* row = HeroRow(unit.id()))
        for (int skill : row->HiddenSkill) AddPassive(unit, skill);
}

// An id without a row leaves the unit as it came, even without id and name. Skills of table units
// start at level 1, since no player has raised them.
void InitBattleHeroFromData(BattleHeroInfo& unit, int heroId, int propertyId) {
    InitBattleHeroDetailFromTable(unit, heroId);
    const HeroMainTableData* row = HeroRow(heroId);
    if (!row) return;
    unit.set_id(heroId);
    unit.set_name(unitName);
    for (int group : row->Skills()) AddBattleSkill(unit, SkillId(group, 1));
    InitHiddenPassiveSkill(unit);
    if (row->heroType == heroTypeEnemy) {
        unit.set_aitype(aiEnemy);
        unit.set_owner(enemyOwner);
    }
    // mutable_attrinit makes the attributes present even when no property row is found; they are
    // then just empty, and level, star and boss mark stay unset.
    HeroAttrInit& start = *unit.mutable_attrinit();
    if (const EnemyPropertyData* property = Tables::Get<LevelDataSet>().GetEnemyProperty(propertyId)) {
        unit.set_isboss(property->enemyType > 0);
        unit.set_level(property->level);
        unit.set_star(property->star);
        auto set = [](AttrDetail* attribute, int value) { attribute->set_baseval(static_cast<float>(value)); };
        set(start.mutable_maxhp(), property->HP);
        set(start.mutable_attack(), property->ATK);
        set(start.mutable_defence(), property->DEF);
        set(start.mutable_crirate(), property->CRIRATE);
        set(start.mutable_cridamage(), property->CriDamage);
        set(start.mutable_exceptionrate(), property->ExceptionRate);
        set(start.mutable_exceptionresist(), property->ExceptionResist);
        set(start.mutable_speed(), property->SPEED);
        for (int suit : {property->equipsuit_1, property->equipsuit_2, property->equipsuit_3}) AddSuitSkills(unit, suit);
    }
    if (row->heroType == heroTypeGodBeast) Tables::Get<GodbeastDataSet>().GetBattleGodbeastData(heroId, *unit.mutable_beastinfo(), 1);
}

void InitBattleNormalHeroFromData(BattleHeroInfo& unit, const GameMessage::HeroInfo& hero) {
    const HeroMainTableData* row = HeroRow(hero.config_id());
    unit.set_id(hero.config_id());
    unit.set_name(unitName);
    unit.set_ownerheroguid(hero.guid());
    unit.set_level(hero.level());
    unit.set_star(hero.star_level());
    unit.set_fashionid(hero.fashion_id());
    InitBattleHeroDetailFromTable(unit, hero.config_id());
    // Without a row no slot is added at all. Skills the server sent no level for count as level 1:
    // with levels 5 and 3 the four slots get 5, 3, 1, 1. Skills() has to offer at least skillSlots
    // groups.
    for (int slot = 0; row && slot < skillSlots; ++slot) {
        int level = slot < hero.skill_levels_size() ? hero.skill_levels(slot) : 1;
        AddBattleSkill(unit, SkillId(row->Skills()[static_cast<size_t>(slot)], level));
    }
    InitHiddenPassiveSkill(unit);
    InitBattleHeroAttrFromServerData(unit, hero.attr());
    // The row decides which of the hero's two talent lists counts: the awakened one or the
    // ordinary one.
    AddTalents(unit, row && row->IsAwakened() ? hero.accessory_talentid_awake() : hero.accessory_talentid());
    // A suit's skill is added once for each count in skillnum, so 2 puts it in twice. The cap of
    // armourPieces bounds the copies at 6, whatever number the message carries.
    for (const auto& suit : hero.suit_info())
        for (int i = 0; i < std::min(suit.skillnum(), armourPieces); ++i) AddPassive(unit, suit.skillid());
}

void InitBattleLeaderInfoFromData(BattleHeroInfo& unit, const GameMessage::LeaderInfo& leader) {
    unit.set_id(leader.config_id());
    unit.set_name(unitName);
    unit.set_ownerheroguid(leader.guid());
    unit.set_level(leader.level());
    unit.set_star(0);
    unit.set_fashionid(leader.fashion_id());
    InitBattleHeroDetailFromTable(unit, leader.config_id());
    // The leader's skills arrive as complete ids, so no SkillId is built from group and level.
    // Missing ones become 0 and still take their slot, which keeps the lists at four entries.
    for (int slot = 0; slot < skillSlots; ++slot) AddBattleSkill(unit, slot < leader.skills_size() ? leader.skills(slot) : 0);
    InitHiddenPassiveSkill(unit);
    InitBattleHeroAttrFromServerData(unit, leader.attr());
    AddTalents(unit, leader.talents());
}

void InitBattleGodBeastFromData(BattleHeroInfo& unit, const GameMessage::GodBeastInfo& godBeast) {
    unit.set_id(godBeast.config_id());
    unit.set_name(unitName);
    unit.set_ownerheroguid(godBeast.guid());
    unit.set_level(godBeast.level());
    unit.set_star(0);
    InitBattleHeroDetailFromTable(unit, godBeast.config_id());
    // Four empty slots keep both skill lists as long as those of a leader, so hidden passives
    // begin behind index 3 here too.
    for (int slot = 0; slot < skillSlots; ++slot) AddBattleSkill(unit, 0);
    InitHiddenPassiveSkill(unit);
    Tables::Get<GodbeastDataSet>().GetBattleGodbeastData(godBeast.config_id(), *unit.mutable_beastinfo(), godBeast.select_core());
    InitBattleHeroAttrFromServerData(unit, godBeast.attr());
}

// Places are numbered before empty ones are skipped, so gaps survive: enemies at places 0 and 2
// stand at positions 11 and 13. A wave without enemies still adds its empty group, and later waves
// keep their number. An unknown group adds nothing.
void InitBattleGroupData(GameBattle_Init& battle, int groupId) {
    constexpr int firstEnemy = 11;
    const auto* group = Tables::Get<LevelDataSet>().GetBattleGroup(groupId);
    if (!group) return;
    for (const auto& wave : group->waves) {
        auto& enemies = *battle.add_enemygroups();
        for (size_t place = 0; place < wave.size(); ++place) {
            if (wave[place].enemyId <= 0) continue;
            BattleHeroInfo& unit = *enemies.add_heros();
            unit.set_pos(firstEnemy + static_cast<int>(place));
            InitBattleHeroFromData(unit, wave[place].enemyId, wave[place].propertyId);
        }
    }
}

// An unknown level leaves the battle untouched. Weather is only created for a positive
// sceneEvents, since asking for the mutable message would already make it present.
void InitBattleLevelData(GameBattle_Init& battle, int levelId) {
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    if (!level) return;
    InitBattleGroupData(battle, level->battleGroup);
    if (level->sceneEvents > 0) FillWeather(*battle.mutable_weatherskillinfo(), level->sceneEvents);
    battle.set_wintype(level->wintype);
    battle.add_winparams(level->winparameter);
    for (int skill : level->battlepassive)
        if (skill > 0) battle.add_scenepassiveskills(skill);
    battle.set_battletype(0);
    battle.set_configid(levelId);
    battle.set_isstatistics(level->whetherstatistics > 0);
}

// Three sources write into the same rules, one after the other. The heroes that may be summoned
// are built like enemies, but with property id 0.
void InitBattleRules(GameBattle_InitSkill& rules, GameBattle_InitSummoned& summoned) {
    FillBattleRules(rules);
    Tables::Get<GodbeastCoreDataSet>().GetInitSkillMsg(rules);
    Tables::Get<SecretareaDataSet>().GetInitSkillMsg(rules);
    for (int hero : Tables::Get<HeroDataSet>().GetAllSummonedHeroId()) InitBattleHeroFromData(*summoned.add_defaultsummoned(), hero, 0);
}

}  // namespace Orvane
