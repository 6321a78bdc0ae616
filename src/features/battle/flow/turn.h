#pragma once

#include "battle/field/position.h"
#include "data/server_player_data.h"
#include "engine/event_system.h"
#include "protocol/codec.h"

namespace Orvane::GameBattleMsg {
class GameBattle_ChangeTimeScaleRet;
class GameBattle_GodBeastSkillRet;
class GameBattle_JumpAllMovieRet;
class GameBattle_SetAutoSkillRet;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class BattleField;
class BattleSide;
class Replay;
struct SkillTableData;

/// What the player does in a battle: skills and targets, automatic play, speed, movies. Each call is a command to the battle's
/// side, which may refuse it by silence.
class Turn {
public:
    Turn(BattleField& field, Replay& replay, BattleSide& side, bool isIntroBattle);

    // The chosen skill, and whom it strikes.
    /// The acting unit is the player's, and waits for him.
    bool IsChoosing() const;
    /// And he hasn't commanded anything yet.
    bool IsAsked() const { return IsChoosing() && !commanded; }
    /// Whether it may use the skill now: its cool-down, its cost, its conditions.
    bool CanUse(int skillId) const;
    /// Marks those whom the skill may choose. With an item, the skill is the item's.
    void SelectSkill(int skillId, int itemIndex = 0);
    int CurSelectSkill() const { return curSelectSkill; }
    int CurSelectItem() const { return curSelectItem; }
    void SelectTarget(FieldPosition target);
    /// The introductory battle takes a target only when its guide asks for one.
    bool canSelectTarget = true;

    // Automatic play.
    bool IsAuto() const { return isAuto; }
    void SetAuto(bool on);
    /// The side has heard whether it plays for him. After a reconnection it may still do so.
    bool AutoIsTold() const { return told; }
    /// Whom it attacks first; nowhere for nobody.
    void SetFocus(FieldPosition target);
    /// The skill that a hero always uses: 1 to 4, 0 for a free choice.
    void SetAutoSkill(FieldPosition hero, int autoSkillIndex);
    /// The item of the secret area that it uses next; 0 for none.
    void OnPreSelectItem(int itemIndex);

    void OnGodBeastSkill();

    // Speed and movies.
    void ChangeTimeScale(BattleSpeedType speed);
    void JumpMovie() { jumpsMovie = true; }
    /// True once for each wish.
    bool TakeJumpRequest();
    void SendJumpMovie(float seconds);
    void JumpAllMovie(bool jumpAll);
    bool bAutoJumpAllMovie = false;  ///< as the side has it

    /// Ends a test battle with this result.
    void ForceEndBattle(bool isWin);

    /// A turn stands: its unit's first skill that can be used is chosen, if the player commands it.
    void OnRoundStands();

    // Answers.
    void OnChangeTimeScaleRet(const GameBattleMsg::GameBattle_ChangeTimeScaleRet& reply);
    void OnJumpAllMovieRet(const GameBattleMsg::GameBattle_JumpAllMovieRet& reply);
    void OnSetAutoSkillRet(const GameBattleMsg::GameBattle_SetAutoSkillRet& reply);
    void OnGodBeastSkillRet(const GameBattleMsg::GameBattle_GodBeastSkillRet& reply, const MessagePtr& message);

private:
    void TakeOver();

    BattleField& field;
    Replay& replay;
    BattleSide& side;
    int curSelectSkill = 0, curSelectItem = 0;
    bool isAuto = false, told = false, jumpsMovie = false, commanded = false;
};

}  // namespace Orvane
