#pragma once

namespace Orvane {

namespace GameBattleMsg {
class BattleHeroInfo;
class GameBattle_Init;
class GameBattle_InitSkill;
class GameBattle_InitSummoned;
}  // namespace GameBattleMsg
namespace GameMessage {
class GodBeastInfo;
class HeroInfo;
class LeaderInfo;
}  // namespace GameMessage

// What goes into a battle, from the tables and from what players own. Whoever computes battles starts from the same
// units: the client for its own, the servers for theirs.

/// A unit that only the tables know: an enemy, a story's hero, somebody who may be summoned.
void InitBattleHeroFromData(GameBattleMsg::BattleHeroInfo& unit, int heroId, int propertyId);

void InitBattleNormalHeroFromData(GameBattleMsg::BattleHeroInfo& unit, const GameMessage::HeroInfo& hero);
void InitBattleLeaderInfoFromData(GameBattleMsg::BattleHeroInfo& unit, const GameMessage::LeaderInfo& leader);
void InitBattleGodBeastFromData(GameBattleMsg::BattleHeroInfo& unit, const GameMessage::GodBeastInfo& godBeast);

// The steps that test battles, with units of their own, take one by one.
void InitBattleHeroDetailFromTable(GameBattleMsg::BattleHeroInfo& unit, int heroId);
void InitHiddenPassiveSkill(GameBattleMsg::BattleHeroInfo& unit);
/// The next slot's skill, active or passive.
void AddBattleSkill(GameBattleMsg::BattleHeroInfo& unit, int skillId);
void AddSuitSkills(GameBattleMsg::BattleHeroInfo& unit, int suitId);

/// Where god beasts may not come, only so many of the player's heroes may: the first of the team.
inline constexpr int mostHeroesWithoutBeast = 3;

/// A level's enemies, weather, passive skills and victory condition.
void InitBattleLevelData(GameBattleMsg::GameBattle_Init& battle, int levelId);
/// The enemy waves of a battle group.
void InitBattleGroupData(GameBattleMsg::GameBattle_Init& battle, int groupId);

/// The rules of all battles, and the units that they may summon.
void InitBattleRules(GameBattleMsg::GameBattle_InitSkill& rules, GameBattleMsg::GameBattle_InitSummoned& summoned);

}  // namespace Orvane
