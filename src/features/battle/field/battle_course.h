#pragma once

#include "battle/field/position.h"

namespace Orvane::GameBattleMsg {
class GameBattle_RoundLogic;
class GameBattle_RoundStart;
class SkillPeriod;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

/// What the units on the field need of the battle that they stand in. Whoever replays a battle is one; the field itself
/// computes nothing and waits for nobody.
class BattleCourse {
public:
    virtual ~BattleCourse() = default;

    /// The acting unit has shown its act (Avatar::acts took it). What follows in the skill is played, up to and including
    /// its next act; or only that act is fetched, and the rest stays.
    virtual void ContinueParseSkillPeriod(bool bOnlyParseAct) = 0;
    /// Plays the events of a blow that has landed. They are used up.
    virtual void ParsePeriod(GameBattleMsg::SkillPeriod& period) = 0;

    /// The round that runs, and what its unit does in it; none before they have come.
    virtual GameBattleMsg::GameBattle_RoundStart* GetCurRoundInfo() = 0;
    virtual const GameBattleMsg::GameBattle_RoundLogic* GetCurRoundLogic() const = 0;

    /// The speed that the player chose. The game's own clock runs at this, times what a skill makes of it.
    virtual float GetBaseTimeScale() const = 0;
    virtual void SetBaseTimeScale(float scale) = 0;

    virtual bool IsAuto() const = 0;
    /// The introductory battle takes a target only when it asks for one.
    virtual bool CanSelectTarget() const { return true; }
    /// Units tell about themselves when a finger stays on them; not any more once the introductory battle is over.
    virtual bool ShowsDetails() const { return true; }
    /// Whom automatic play attacks first; nowhere for nobody.
    virtual void SetFocus(FieldPosition target) = 0;
    /// Of the item that the player uses now; 0 without one.
    virtual int ItemBulletId() const { return 0; }
};

}  // namespace Orvane
