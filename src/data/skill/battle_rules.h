#pragma once

#include <string_view>

namespace Orvane::GameBattleMsg {
class EffectOpsList;
class GameBattle_InitSkill;
class WeatherSkillInfo;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

/// Whoever computes battles gets the tables' rules in one message. This adds skills, scene skills, buffs, fusions, passive
/// skills, talents and weathers; god-beast cores and the secret area's items come from their own tables.
void FillBattleRules(GameBattleMsg::GameBattle_InitSkill& rules);

/// Reads "damage:120,fire; heal": operations with their parameters. "revert" alone takes back what the buff did.
void ParseEffectLogic(std::string_view text, GameBattleMsg::EffectOpsList& operations);

/// The weather's rules for one battle. An unknown weather leaves the record empty.
void FillWeather(GameBattleMsg::WeatherSkillInfo& info, int weatherId);

}  // namespace Orvane
