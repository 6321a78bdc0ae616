#pragma once

namespace Orvane::GameBattleMsg {
class SkillEvent;
}

namespace Orvane {

class BattleField;

/// Lets one event of a skill happen to whom it concerns. Those that nobody stands for any more are over.
void PlaySkillEvent(BattleField& field, const GameBattleMsg::SkillEvent& event);

}  // namespace Orvane
