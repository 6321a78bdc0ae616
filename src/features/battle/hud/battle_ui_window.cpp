/*
 * The battle's main window: it builds the parts of the display, listens to the battle's events and
 * passes each on to the part concerned. OnInit creates and connects the parts, OnShown subscribes
 * and becomes the field's display, and the first OnRoundStart does the setup that needs a running
 * battle. From then on a turn goes from OnRoundStart, where the player may choose, through
 * OnRoundStartPlay to OnRoundEnd. ShowControls joins the reasons for hiding controls, and once
 * OnBattleEnd has set isOver, late events can't bring them back.
 */
#include "battle/hud/battle_ui_window.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/field_events.h"
#include "battle/flow/battle_events.h"
#include "battle/flow/battle_mode.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/secret_area_room.h"
#include "battle/flow/turn.h"
#include "battle/hud/auto_skills.h"
#include "battle/hud/battle_danmu.h"
#include "battle/hud/battle_dialogs.h"
#include "battle/hud/battle_guide.h"
#include "battle/hud/battle_items.h"
#include "battle/hud/battle_lessons.h"
#include "battle/hud/battle_shows.h"
#include "battle/hud/battle_switches.h"
#include "battle/hud/battle_warning_window.h"
#include "battle/hud/boss_message_bar.h"
#include "battle/hud/god_beast_gauge.h"
#include "battle/hud/skill_panel.h"
#include "battle/hud/sp_bar.h"
#include "battle/hud/turn_strip.h"
#include "data/constant_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "media/media_clips.h"
#include "platform/clock.h"
#include "protocol/battle.pb.h"
#include "toolkit/button.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "widgets/chat_strip.h"
#include "widgets/emoji.h"

namespace Orvane {

BattleUIWindow::BattleUIWindow() {
    name = "BattleUIWindow";
    isProtectWindow = true;  // until the first turn there is nothing to leave
}

// Defaulted here, where the included headers make the parts complete types, which unique_ptr needs
// to delete them.
BattleUIWindow::~BattleUIWindow() = default;

void BattleUIWindow::TakeDisplay(bool take) {
    BattleField* field = BattleField::Current();
    if (!field) return;
    if (take) {
        field->display = this;
    } else if (field->display == this) {
        field->display = nullptr;
    }
}

void BattleUIWindow::Dispose() {
    TakeDisplay(false);
    // Disposing can come before OnInit has made any lessons, hence the check.
    if (lessons) lessons->Stop();
    SmartResWindow::Dispose();
}

void BattleUIWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/CommonTools", "UIRes/ChatWindow"}) AddPackage(package);
    AddEmojiPackages(*this);
    Build("UIRes/BattleUI", "BattleUIWindow");
    curOpContentPane = nullptr;  // it fills every screen, and its parts keep to the edges
    Component& content = *ContentPane();
    // The parts look up their children in the content, so Build has to come first. The order among
    // them matters too: switches take the guide and lessons take the dialogs by reference.
    turnStrip = std::make_unique<TurnStrip>(Get<Component>("TimeLine"));
    guide = std::make_unique<BattleGuide>(content);
    skillPanel = std::make_unique<SkillPanel>(content);
    items = std::make_unique<BattleItems>(content);
    spBar = std::make_unique<SpBar>(content);
    switches = std::make_unique<BattleSwitches>(content, *guide);
    godBeast = std::make_unique<GodBeastGauge>(content);
    autoSkills = std::make_unique<AutoSkills>(content);
    dialogs = std::make_unique<BattleDialogs>(content);
    shows = std::make_unique<BattleShows>(content);
    danmu = std::make_unique<BattleDanmu>(content);
    lessons = std::make_unique<BattleLessons>(*dialogs);
    // Lessons ask for this when they hide or release the controls; they only keep the flag, and
    // the window acts on it.
    lessons->onControls = [this] { ShowControls(); };
    bossBar = content.Find<BossMessageBar>("CmptBossStrip");
    // An item is chosen in place of a skill, so a choice on either side makes the other draw its
    // marks again.
    skillPanel->onChosen = [this] {
        spBar->RefreshSpendSp();
        items->Refresh();
    };
    items->onChosen = [this] { skillPanel->Refresh(); };
    skillPanel->guided = [this](int index) { return guide->OnSkillTap(index); };
    OnTap("QuitButton", &BattleUIWindow::OnQuitButton, "OnQuitButton");
    CloseCutTime();
    Get("rage")->SetVisible(false);
    // The content stays hidden until OnRoundStart has filled it.
    content.SetVisible(false);
}

void BattleUIWindow::OnShown() {
    SmartResWindow::OnShown();
    TakeDisplay(true);
    events.On(MessageDefine::OnRoundStart, this, &BattleUIWindow::OnRoundStart, "BattleUIWindow.OnRoundStart");
    events.On(MessageDefine::OnRoundStartPlay, this, &BattleUIWindow::OnRoundStartPlay, "BattleUIWindow.OnRoundStartPlay");
    events.On(MessageDefine::OnRoundEnd, this, &BattleUIWindow::OnRoundEnd, "BattleUIWindow.OnRoundEnd");
    events.On(MessageDefine::OnAutoAttackState, this, &BattleUIWindow::ChangeAutoState, "BattleUIWindow.ChangeAutoState");
    events.On(MessageDefine::OnBattleEndMsg, this, &BattleUIWindow::OnBattleEnd, "BattleUIWindow.OnBattleEnd");
    events.On(MessageDefine::OnSelfLeaveBattle, this, &BattleUIWindow::CloseCutTime, "BattleUIWindow.OnSelfLeaveBattle");
    events.On(MessageDefine::OnChangeScaleState,
              [this](EventArgs* args) {
                  // SetBattleSpeed also saves the speed as the player's wish, so a change
                  // announced by the battle is remembered like a tap.
                  if (auto* speed = As<OnChangeScaleStateArgs>(args)) switches->SetBattleSpeed(speed->speedType);
              },
              {"BattleUIWindow.ChangeScaleState", this});
    events.On(MessageDefine::OnChangeJumpAllMovieState,
              [this](EventArgs* args) {
                  if (auto* jumpAll = As<BoolArg>(args)) switches->OnChangeAllMovie(jumpAll->boolValue);
              },
              {"BattleUIWindow.OnChangeAllMovie", this});
    events.On(MessageDefine::OnSkillInfoChange, [this](EventArgs*) { skillPanel->Refresh(); }, {"BattleUIWindow.OnSkillInfoChange", this});
    events.On(MessageDefine::OnRfreshItemList,
              [this](EventArgs* args) {
                  if (auto* list = As<ListArg>(args)) items->Show(list->listArg);
              },
              {"BattleUIWindow.OnRefreshItems", this});
    events.On(MessageDefine::OnDeleteItemList,
              [this](EventArgs* args) {
                  ModBattle* battle = ModBattle::Current();
                  const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
                  // A partner uses things of his own.
                  auto* slot = As<IntArg>(args);
                  if (slot && round && round->hero().owner() == SelfGuid()) items->Remove(slot->intValue);
              },
              {"BattleUIWindow.OnDeletItems", this});
    events.On(MessageDefine::OnSpAdd,
              [this](EventArgs* args) {
                  if (auto* energy = As<IntArg>(args)) spBar->SetEnergy(energy->intValue);
              },
              {"BattleUIWindow.AddSpTeamEnergyBar", this});
    events.On(MessageDefine::OnSkillGainSP,
              [this](EventArgs*) {
                  ModBattle* battle = ModBattle::Current();
                  // This gain comes from the logic of the current round, the one from a god beast
                  // below from the round itself; both end in the same display.
                  if (const auto* logic = battle ? battle->GetCurRoundLogic() : nullptr) spBar->ShowGain(logic->skillgainsp());
              },
              {"BattleUIWindow.IsGainSp", this});
    events.On(MessageDefine::OnGodBeastGainSP,
              [this](EventArgs*) {
                  ModBattle* battle = ModBattle::Current();
                  if (const auto* round = battle ? battle->GetCurRoundInfo() : nullptr) spBar->ShowGain(round->gainsp());
              },
              {"BattleUIWindow.IsGainSpFormBeast", this});
    events.On(MessageDefine::UpdateSummonBar,
              [this](EventArgs* args) {
                  auto* answer = As<UpdateSummonBarArg>(args);
                  // The answer may be missing or of another type. Both cases give null here and
                  // are ignored.
                  if (auto* reply = dynamic_cast<const GameBattleMsg::GameBattle_GodBeastSkillRet*>(answer ? answer->arg.get() : nullptr))
                      godBeast->OnGodBeastSkill(*reply);
              },
              {"BattleUIWindow.UpdateSummonBar", this});
    events.On(MessageDefine::OnGodStartSkill, [this](EventArgs*) { godBeast->OnGodStartSkill(); },
              {"BattleUIWindow.OnGodStartSkill", this});
    events.On(MessageDefine::OnShowSkill,
              [this](EventArgs* args) {
                  auto* hides = As<BoolArg>(args);
                  // A repeated state is skipped, and after the end nothing may show the controls
                  // again.
                  if (!hides || hides->boolValue == hidesLower || isOver) return;
                  hidesLower = hides->boolValue;
                  ShowControls();
              },
              {"BattleUIWindow.ShowOrHideUI", this});
    events.On(MessageDefine::HideBattleUI,
              [this](EventArgs* args) {
                  auto* hides = As<HideBattleUIArg>(args);
                  if (!hides) return;
                  // This hides the main layer as a whole and doesn't touch hidesLower;
                  // OnRoundStart shows the layer again in any case.
                  Get("BattleMainUI")->SetVisible(!hides->hide);
                  if (hides->hide && isOver) dialogs->Stop();  // nobody talks in the last photographs, nor behind the result
              },
              {"BattleUIWindow.HideBattleUI", this});
    events.On(MessageDefine::PlaySpineAnim,
              [this](EventArgs* args) {
                  auto* show = As<PlayBattleUISpineArg>(args);
                  if (!show) return;
                  // The guide would otherwise go on pointing at controls beneath the close-up.
                  guide->End();
                  shows->PlaySpineAnim(*show);
              },
              {"BattleUIWindow.PlaySpineAnim", this});
    events.On(MessageDefine::PlayMovie,
              [this](EventArgs* args) {
                  if (auto* wish = As<PlayMovieArg>(args)) shows->PlayMovie(*wish);
              },
              {"BattleUIWindow.PlayMovie", this});
    events.On(MessageDefine::OnRfreshAutoSkill, [this](EventArgs*) { autoSkills->Refresh(); }, {"BattleUIWindow.OnRfreshAutoSkill", this});
    events.On(MessageDefine::OnEndBattleDialog, [this](EventArgs*) { dialogs->Stop(); }, {"BattleUIWindow.OnEndOfDia", this});
    events.On(MessageDefine::ShowSpeedLine, [this](EventArgs*) { ContentPane()->GetTransition("SpeedLine")->Play(); },
              {"BattleUIWindow.ShowSpeedLine", this});
}

void BattleUIWindow::OnHide() {
    TakeDisplay(false);
    SmartResWindow::OnHide();
}

// Despite the name, true shows the controls and false hides them. Call it through ShowControls
// while the battle runs, since this one doesn't ask whether a lesson or a skill still wants them
// hidden.
void BattleUIWindow::SeastSkillHideBattletUI(bool isShow) {
    for (const char* part : {"Down", "QuitButton"}) Get(part)->SetVisible(isShow);
    switches->SetVisible(isShow);
    items->SetVisible(isShow);
    godBeast->SetVisible(isShow);
    ShowChat(isShow);
    // Refresh and not a plain show, so that the automatic skills come back in their current state.
    isShow ? autoSkills->Refresh() : autoSkills->Hide();
}

void BattleUIWindow::ShowControls() {
    if (isOver) return;
    // Set before Refresh, so that the panel is drawn with the new value.
    skillPanel->covered = lessons->HidesControls();
    skillPanel->Refresh();
    // Either reason is enough to hide: if a skill ends while a lesson still speaks, hidesLower is
    // false but the controls stay away until the lesson lets go.
    SeastSkillHideBattletUI(!hidesLower && !lessons->HidesControls());
}

/// Who only tries something out isn't disturbed.
void BattleUIWindow::ShowChat(bool isShow) {
    ModBattle* battle = ModBattle::Current();
    Get("battleChat")->SetVisible(isShow && battle && battle->mode.module != ModType::Battle_Test);
}

// ------------------------------------------------------------------------------------------------ turns

void BattleUIWindow::OnRoundStart() {
    ModBattle* battle = ModBattle::Current();
    // Without a current round there is nothing to fill the parts from, and the later steps read it
    // without asking again.
    if (!battle || !battle->GetCurRoundInfo() || isOver) return;
    // A skill that was cut off may have left it hidden.
    if (std::exchange(hidesLower, false)) ShowControls();
    Get("BattleMainUI")->SetVisible(true);
    shows->EndCutIn();
    // The flag is read here and cleared on the next line; swapping the two would lose the dialog
    // of the first round.
    dialogs->CheckDialog(isFirstTime ? BattleDialogs::Moment::FirstRound : BattleDialogs::Moment::RoundStart);
    if (std::exchange(isFirstTime, false)) OnFirstRound(*battle);
    // This has to follow OnFirstRound, whose switches->Init decides whether automatic play is
    // usable. It waits for the phase in which a unit may choose.
    if (battle->replay->CurState() == Replay::Phase::RoundStart) switches->ApplySavedAuto();
    ShowBoss(*battle);
    spBar->OnRoundStart();
    godBeast->Refresh();
    skillPanel->Refresh();
    autoSkills->Refresh();
    // Shown only after the parts are refreshed, so the player doesn't see them half filled.
    ContentPane()->SetVisible(true);
    UpdataCountTime(*battle);
    UpdataCreazyTime(*battle);
    // Comes after the skill panel's refresh, because it needs to know which button is ready.
    GuideFirstChoice(*battle);
}

void BattleUIWindow::GuideFirstChoice(ModBattle& battle) {
    // Nothing to do if targets can be selected already, or if it isn't the player's moment to
    // choose.
    if (battle.turn->canSelectTarget || !battle.turn->IsChoosing() || battle.replay->CurState() != Replay::Phase::RoundStart) return;
    Button* skill = skillPanel->ReadyButton(BattleGuide::guidedSkill);
    // Without the skill that it speaks of, there is nothing to insist on.
    skill ? guide->ShowSkill(battle, *skill) : void(battle.turn->canSelectTarget = true);
}

void BattleUIWindow::OnFirstRound(const ModBattle& battle) {
    EventSystem::Instance()->PostEvent(MessageDefine::OnLoadingBattleFinish);
    godBeast->Init();
    spBar->CreatFire();
    // Sets the usable flags, on which both ApplySavedAuto and the later showing of the buttons
    // rely.
    switches->Init();
    danmu->OnFirstRound();
    Pages("Mode")->SetPage(battle.secretRoom ? "secretArea" : "normal");
    if (battle.secretRoom) {
        // The room names what he came with, the turn what is left of it.
        const auto& left = battle.replay->GetCurRoundInfo()->itemlist();
        // An empty list in the turn means that the room's own list is shown; otherwise the turn's
        // list wins, so used items don't return with a new wave's window.
        items->Show(left.empty() ? battle.secretRoom->Items() : std::vector<int>(left.begin(), left.end()));
    }
    Ref<ChatCityComponent> chat = Get<ChatCityComponent>("battleChat");
    chat->SetInCity(false);
    chat->Refresh();
    ShowChat(true);
    InitBackwardCallEventStack();
    // The first battles are not to be left.
    isProtectWindow = !ServerData<ServerSceneData>().LevelIsFinish(ConstantDataTool::GetIntVal("guide_hide_battle_back"), 1);
    // The button is moved off the screen instead of hidden, since SeastSkillHideBattletUI would
    // make a hidden one visible again after the next skill.
    isProtectWindow ? Get("QuitButton")->SetPosition(-999, -999) : AddBackwardCallEventStackByBtn(Get("QuitButton").Get());
    Get("numWave")->SetText(fmt::format("{}/{}", battle.CurStage(), battle.MaxStage()));
    // Comes last because a lesson may hide the controls, which then have to be set up already.
    lessons->CheckBattleGuide(battle);
}

void BattleUIWindow::ShowBoss(const ModBattle& battle) {
    Avatar* boss = battle.field->BossAvatar();
    // A layout without a boss strip keeps the normal page even if there is a boss.
    Pages("boss")->SetPage(boss && bossBar ? "boss" : "normal");
    // It may have changed its shape.
    if (boss && bossBar && !bossBar->Shows(*boss)) bossBar->Init(*boss);
}

void BattleUIWindow::OnRoundStartPlay() {
    CloseCutTime();
    ContentPane()->SetVisible(true);
    // Only in the introductory battle does the start of the action end the guide by itself.
    if (ModBattle* battle = ModBattle::Current(); battle && battle->InitMsg().isintrobattle()) guide->End();
    spBar->OnRoundStartPlay();
    godBeast->Refresh();
    // The choice is made, so the panel goes until the next OnRoundStart refreshes it.
    skillPanel->Hide();
    dialogs->CheckDialog(BattleDialogs::Moment::ActionStart);
}

void BattleUIWindow::OnRoundEnd() {
    dialogs->CheckDialog(BattleDialogs::Moment::RoundEnd);
}

void BattleUIWindow::ChangeAutoState(EventArgs* args) {
    auto* isAuto = As<BoolArg>(args);
    ModBattle* battle = ModBattle::Current();
    if (!isAuto || !battle || isOver) return;
    switches->ChangeAutoState(isAuto->boolValue);
    if (isAuto->boolValue) {
        // Who lets the battle play by itself has nothing to decide in time, so the countdown goes.
        CloseCutTime();
        autoSkills->InitAutoSkill();
    } else if (battle->turn->IsChoosing() && battle->replay->CurState() == Replay::Phase::RoundStart) {
        // Automatic play was switched off while the hero still waits, so the turn is asked to
        // stand for the player's choice again.
        battle->turn->OnRoundStands();
    }
    skillPanel->Refresh();
    autoSkills->Refresh();
    items->Refresh();
}

void BattleUIWindow::OnBattleEnd() {
    // Has to come first: stopping the lessons may call ShowControls, which would show everything
    // again if isOver weren't set yet.
    isOver = isProtectWindow = true;  // the result is the way out
    CloseCutTime();
    skillPanel->Hide();
    guide->End();
    lessons->Stop();
    SeastSkillHideBattletUI(false);
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::BattleBuffInfoWindow);
}

void BattleUIWindow::OnQuitButton() {
    if (!isOver) BattleWarningWindow::Ask();
}

// ------------------------------------------------------------------------------------------------ time to choose, and patience

void BattleUIWindow::UpdataCountTime(const ModBattle& battle) {
    const auto& round = *battle.replay->GetCurRoundInfo();
    // No countdown was sent, or nobody needs one; closing also removes one left from the turn
    // before.
    if (round.countdown() < 1 || battle.IsAuto()) return CloseCutTime();
    // What the opening took counts for the side, too.
    int opening = static_cast<int>(std::ceil(round.quetime() + round.passiveskilltime()));
    // With a countdown of 30 and an opening of 1.2 + 2.1 seconds, 3.3 is rounded up to 4 and 26
    // remain, or the configured limit if that is smaller.
    int seconds = std::min(ConstantDataTool::GetIntVal("battle_pvp_countdown"), round.countdown() - opening);
    countDownEnd = Clock::RealTime() + seconds;
    // Forgets the last number shown, so that Update writes the new one even if it equals the old.
    countDownShown = 0;
    Get("groupTimes")->SetVisible(true);
}

void BattleUIWindow::CloseCutTime() {
    // Zero stands for no countdown, and Update stops at it.
    countDownEnd = 0;
    Get("groupTimes")->SetVisible(false);
}

void BattleUIWindow::Update() {
    dialogs->Update();
    guide->Update();
    if (countDownEnd <= 0) return;
    // Rounded up, so 4.2 seconds are shown as 5 and the 0 appears only when the time is really
    // over.
    int left = static_cast<int>(std::ceil(countDownEnd - Clock::RealTime()));
    // Text and colour change once a second and not with every frame.
    if (left == countDownShown) return;
    countDownShown = left;
    Get("countDown")->SetText(std::to_string(std::max(left, 0)));
    Pages("CountDown")->SetPage(left <= ConstantDataTool::GetIntVal("battle_pvp_countdown_red") ? "red" : "normal");
    // In the last second the battle goes on by itself: afterwards the other side would choose.
    ModBattle* battle = ModBattle::Current();
    // Reached when one second or less is left. A lone player against the computer is spared and
    // merely sees the countdown close. A further call at 0 does no harm, as AutoByTime skips a
    // battle that is automatic already.
    if (left <= 1 && battle && (battle->mode.IsPVP() || !battle->IsSinglePlayerRoom()) && battle->turn->IsChoosing())
        switches->AutoByTime();
    if (left <= 0) CloseCutTime();
}

void BattleUIWindow::UpdataCreazyTime(const ModBattle& battle) {
    int rounds = battle.replay->GetCurRoundInfo()->bosscreazyremainingrounds();
    Ref<Component> rage = Get<Component>("rage");
    // At 0 the sign is hidden; page and number are still set, but nobody sees them.
    rage->SetVisible(rounds > 0);
    rage->GetController("state")->SetPage(rounds <= ConstantDataTool::GetIntVal("battle_pve_rage_alarm_red") ? "red" : "normal");
    rage->Get("num")->SetText(std::to_string(rounds));
}

// ------------------------------------------------------------------------------------------------ what units show here

void BattleUIWindow::RefreshHpBar(Avatar& boss, bool bRoundRefresh) {
    // The strip follows one boss. Calls for another unit, or in a layout without a strip, are
    // ignored.
    if (bossBar && bossBar->Shows(boss)) bossBar->RefreshHpBar(bRoundRefresh);
}
void BattleUIWindow::UpdateAllBuff(Avatar& boss) {
    if (bossBar && bossBar->Shows(boss)) bossBar->UpdateAllBuff();
}
void BattleUIWindow::RefreshSpeedBar(const GameBattleMsg::HeroQueueInfo& info, float time) {
    // Unlike the two above, this and the next two take no unit, so it is up to the caller that
    // they concern the boss.
    if (bossBar) bossBar->RefreshSpeedBar(info, time);
}
void BattleUIWindow::RefreshBossOrder(int order) {
    if (bossBar) bossBar->RefreshBossOrder(order);
}
void BattleUIWindow::AddEXFire() {
    if (bossBar) bossBar->AddEXFire();
}
void BattleUIWindow::SetGodBeastProcessBar(double, int timeline, float time) {
    godBeast->SetProcessBar(timeline, time);
}
void BattleUIWindow::RefreshTimeLine(const google::protobuf::RepeatedPtrField<GameBattleMsg::HeroQueueInfo>& heroque, float time) {
    ModBattle* battle = ModBattle::Current();
    // The field and the longest timeline come from the battle, so without one the strip keeps what
    // it showed.
    if (battle) turnStrip->Refresh(*battle->field, heroque, battle->replay->GetMaxTimeLine(), time);
}

}  // namespace Orvane
