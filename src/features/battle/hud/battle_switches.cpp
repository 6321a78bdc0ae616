/*
 * Keeps the buttons for automatic play, speed and movies in step with the battle and the player's
 * saved wishes. A tap saves the wish, ends the guide and tells the turn, while the public setters
 * bring the battle's answers back to the buttons. Init decides which switches are usable and has
 * to run before ApplySavedAuto, which does nothing without that. A switch that isn't usable stays
 * hidden and leaves its part of the battle alone.
 */
#include "battle/hud/battle_switches.h"

#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "battle/hud/battle_guide.h"
#include "data/constant_table.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/battle.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

ServerPlayerData& Player() {
    return ServerDataManager::Instance()->playerData;
}
UserClientData& Wishes() {
    return ServerDataManager::Instance()->userClientData;
}

}  // namespace

BattleSwitches::BattleSwitches(Component& content, BattleGuide& guide)
    : autoPlay{content.Get<Button>("AutoButton"), "guide_lock_auto"}, speed{content.Get<Button>("SpeedButton"), "guide_lock_accelerate"},
      movies{content.Get<Button>("AnimationButton"), "guide_lock_skip_animation"}, guide(guide) {
    autoPlay.button->SetClick(this, &BattleSwitches::OnAutoButton);
    speed.button->SetClick(this, &BattleSwitches::OnChangeTimeScaleButton);
    movies.button->SetClick(this, &BattleSwitches::OnJumpAllMovieButton);
    // Selected means that movies play, the opposite of the jumpAll flag used elsewhere here.
    movies.button->SetSelected(true);
}

void BattleSwitches::InitLock(Switch& which, const ModBattle& battle) {
    int level = ConstantDataTool::GetIntVal(which.guideLevel);
    // A switch works in the level that explains it, even before that is won, and everywhere once
    // it is. The introductory battle has none.
    bool explains = battle.ConfigId() == level, known = ServerData<ServerSceneData>().LevelIsFinish(level, 1);
    which.usable = !battle.InitMsg().isintrobattle() && (explains || known);
    // Whether a skill hides the row is kept apart in visible, so either condition can change
    // without losing the other.
    which.button->SetVisible(which.usable && visible);
    // The level that brings automatic play points at its button.
    if (&which == &autoPlay && which.usable && !known && battle.CurStage() <= 1) guide.ShowAuto(*which.button);
}

void BattleSwitches::Init() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    for (Switch* one : {&autoPlay, &speed, &movies}) InitLock(*one, *battle);
    autoPlay.button->SetSelected(battle->IsAuto());
    if (speed.usable) {
        SetBattleSpeed(static_cast<BattleSpeedType>(Wishes().battleSpeed));
        // SetBattleSpeed has just written FightSpeed, so the turn gets the corrected value and not
        // the raw saved one.
        battle->turn->ChangeTimeScale(Player().FightSpeed);
    }
    if (movies.usable) {
        OnChangeAllMovie(Wishes().animPlay);
        battle->turn->JumpAllMovie(Wishes().animPlay);
    }
}

void BattleSwitches::ApplySavedAuto() {
    ModBattle* battle = ModBattle::Current();
    // The first call uses up the flag even if it returns here, so the saved wish is applied at
    // most once per window.
    if (std::exchange(autoApplied, true) || !battle || !autoPlay.usable) return;
    Player().IsAuto = Wishes().battleAuto;
    // The turn is told if it hasn't heard yet, or if the wish is on and the battle isn't
    // automatic. A battle that was told and already runs by itself isn't switched off by a saved
    // "off".
    if (!battle->turn->AutoIsTold() || (Player().IsAuto && !battle->IsAuto())) battle->turn->SetAuto(Player().IsAuto);
}

void BattleSwitches::SetVisible(bool newVisible) {
    visible = newVisible;
    for (Switch* one : {&autoPlay, &speed, &movies}) one->button->SetVisible(visible && one->usable);
}

void BattleSwitches::OnAutoButton() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    // Selected() is taken as the new state, so the button has to flip before its handler runs.
    Player().IsAuto = autoPlay.button->Selected();
    Wishes().UpdateBattleAuto(Player().IsAuto);
    guide.End();
    battle->turn->SetAuto(Player().IsAuto);
}

void BattleSwitches::AutoByTime() {
    ModBattle* battle = ModBattle::Current();
    if (battle && autoPlay.usable && !battle->IsAuto()) battle->turn->SetAuto(true);
}

void BattleSwitches::OnChangeTimeScaleButton() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    SetBattleSpeed(speed.button->Selected() ? BattleSpeedType::BattleSpeed_2 : BattleSpeedType::BattleSpeed_1);
    guide.End();
    battle->turn->ChangeTimeScale(Player().FightSpeed);
}

void BattleSwitches::OnJumpAllMovieButton() {
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;
    bool jumpAll = !movies.button->Selected();
    Wishes().UpdateAnimPlay(jumpAll);
    UIManager::Instance()->ShowPromptByDesId(jumpAll ? "CLOSE_SKIP_ANIMATION" : "OPNE_SKIP_ANIMATION");
    guide.End();
    battle->turn->JumpAllMovie(jumpAll);
}

void BattleSwitches::ChangeAutoState(bool isAuto) {
    autoPlay.button->SetSelected(isAuto);
}

void BattleSwitches::SetBattleSpeed(BattleSpeedType newSpeed) {
    // Anything but the second speed becomes the first, so an unknown saved number can't reach the
    // turn.
    Player().FightSpeed = newSpeed == BattleSpeedType::BattleSpeed_2 ? newSpeed : BattleSpeedType::BattleSpeed_1;
    speed.button->SetSelected(Player().FightSpeed == BattleSpeedType::BattleSpeed_2);
    Wishes().UpdateBattleSpeed(static_cast<int>(Player().FightSpeed));
}

void BattleSwitches::OnChangeAllMovie(bool jumpAll) {
    movies.button->SetSelected(!jumpAll);
}

}  // namespace Orvane
