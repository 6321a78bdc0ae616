#pragma once

#include "data/server_player_data.h"
#include "toolkit/button.h"

namespace Orvane {

class BattleGuide;
class ModBattle;

/// Automatic play, speed, and whether skills show their movies. Each comes with a level of the story, and keeps the player's
/// last wish.
class BattleSwitches {
public:
    BattleSwitches(Component& content, BattleGuide& guide);

    /// The battle's first turn: shows those that the player has.
    void Init();
    /// The wish for automatic play counts from the moment when the first unit waits.
    void ApplySavedAuto();
    /// All of them, while a skill has the stage.
    void SetVisible(bool visible);

    // What the battle answered.
    void ChangeAutoState(bool isAuto);
    void SetBattleSpeed(BattleSpeedType speed);
    void OnChangeAllMovie(bool jumpAll);

    /// The time to choose is over: the battle goes on by itself. The player's wish stays what it was.
    void AutoByTime();

private:
    struct Switch {
        Ref<Button> button;
        const char* guideLevel;
        bool usable = false;
    };
    void InitLock(Switch& which, const ModBattle& battle);
    void OnAutoButton();
    void OnChangeTimeScaleButton();
    void OnJumpAllMovieButton();

    Switch autoPlay, speed, movies;
    BattleGuide& guide;
    bool visible = true, autoApplied = false;
};

}  // namespace Orvane
