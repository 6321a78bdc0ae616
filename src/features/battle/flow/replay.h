#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "battle/field/position.h"
#include "platform/routine.h"

namespace Orvane::GameBattleMsg {
class ExtraAttackLogic;
class GameBattle_BattleStart;
class GameBattle_RoundLogic;
class GameBattle_RoundStart;
class SkillPeriod;
}  // namespace Orvane::GameBattleMsg

namespace Orvane {

class BattleField;

/// Shows on the field what the battle's side has computed, turn by turn. It keeps step with the units' sequences, and nothing is
/// ever lost: what a turn hasn't shown when the next message comes happens at once.
class Replay {
public:
    enum class Phase {
        BattleStart,        ///< units have come, the opening's passive skills not yet
        RoundQueMove,       ///< the turn's order moves
        PasstiveSkillShow,  ///< passive skills of an opening show
        RoundStart,         ///< the unit waits for its command
        RoundSkillLogic,
        RoundExtraAttack,
        RoundEnd,
        BattleEnd,
    };

    explicit Replay(BattleField& field);
    ~Replay();
    Replay(const Replay&) = delete;
    Replay& operator=(const Replay&) = delete;

    void OnBattleStart(const GameBattleMsg::GameBattle_BattleStart& message);
    void OnRoundStart(const GameBattleMsg::GameBattle_RoundStart& message);
    void OnRoundLogic(const GameBattleMsg::GameBattle_RoundLogic& message);
    /// A wave is beaten: its last events.
    void OnStageEnd(const GameBattleMsg::SkillPeriod& events);
    /// The next one stands there; turns of the old one don't concern it.
    void OnStageStart();
    /// Nothing is shown after this.
    void OnBattleEnd();

    Phase CurState() const { return phase; }
    /// Something of what came is still to be seen.
    bool IsPlaying() const { return show.Running(); }
    /// The latest turn; none before the first, and between two waves.
    GameBattleMsg::GameBattle_RoundStart* GetCurRoundInfo() { return roundStart.get(); }
    /// What its unit does; none until it does it.
    const GameBattleMsg::GameBattle_RoundLogic* GetCurRoundLogic() const { return roundLogic.get(); }
    /// Length of the turn's order; 0 before the start.
    int GetMaxTimeLine() const;

    /// For the units: the acting one has shown its act.
    void ContinueParse(bool bOnlyParseAct);
    /// Up to and including the next act.
    void ParsePeriod(GameBattleMsg::SkillPeriod& period);

    /// Camera, movie and hidden units as at a turn's start.
    void ResetScene();

    // For whoever owns the battle.
    std::function<void()> roundOpens;   ///< its records count, its order begins to move
    std::function<void()> roundStands;  ///< the unit waits for its command

private:
    Routine PlayOpening();
    Routine PlayRoundStart();
    Routine PlayLogic();
    Routine Acted(FieldPosition pos);

    void BeginRound();
    void AfterRoundStart();
    void StartRoundLogic();
    void PostRoundStart();
    void FinishOpenings();
    void FinishRound();
    void ParseAllLeft(GameBattleMsg::SkillPeriod& period);
    void ParseAct(GameBattleMsg::SkillPeriod& period);

    BattleField& field;
    Phase phase = Phase::BattleStart;
    std::unique_ptr<GameBattleMsg::GameBattle_BattleStart> battleStart;
    std::unique_ptr<GameBattleMsg::GameBattle_RoundStart> roundStart;
    std::unique_ptr<GameBattleMsg::GameBattle_RoundLogic> roundLogic;
    bool opened = false;      ///< the battle's opening is over
    bool roundBegun = false;  ///< the latest turn has been taken over
    bool roundReady = false;  ///< and has opened
    bool unplayed = false;    ///< something of `roundLogic` may be left
    bool isFirstTimeRun = true;
    bool ending = false;  ///< what still opens happens, and nobody is asked for anything
    int curExtraAttackIndex = -1;
    Routines routines;
    RoutineHandle show;  ///< what runs now
};

}  // namespace Orvane
