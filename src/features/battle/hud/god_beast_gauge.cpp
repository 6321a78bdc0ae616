/*
 * Runs the button and gauge of the team's god beast: energy, readiness, place on the timeline and
 * a short lesson on its use. Init decides whether there is a beast to show, Refresh takes the
 * energy from the round, and both it and the skill reply pass through SetEnergy to SetState, which
 * dresses the button. The lesson hangs on the same states: it goes from Begins to AsksForTap when
 * the gauge is full, to WaitsForBeast on the tap, and to None when the skill starts.
 */
#include "battle/hud/god_beast_gauge.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/avatar_effects.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "battle/hud/times.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/level/level_table.h"
#include "protocol/battle.pb.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

constexpr float fillSeconds = 0.5f;

bool IsMine(const Avatar& unit) {
    return unit.BattleHeroInfo().owner() == SelfGuid();
}

}  // namespace

// The player's own beast wins at once. Only in a multiplayer battle can a teammate's stand in, and
// the search goes on after finding one in case the player's own comes later. Null when neither
// exists.
Avatar* TeamGodBeast(const ModBattle& battle) {
    Avatar* leaders = nullptr;
    for (const auto& unit : battle.field->Avatars()) {
        if (!unit->IsGodBeast()) continue;
        if (IsMine(*unit)) return unit.Get();
        if (battle.InitMsg().ismultiplayer() && unit->TeamId() == battle.TeamId()) leaders = unit.Get();
    }
    return leaders;
}

GodBeastGauge::GodBeastGauge(Component& content)
    : content(content), summonSkillButton(content.Get<Button>("SummonSkillButton")),
      summonImageBar(content.Get<Image>("SpiritAnimalBar-2")), spirtAnimaNum(content.Get("SpirtAnimaNum")),
      summonButtonNormal(summonSkillButton->Get("SpiritAnimalButtonNormal")),
      summonButtonFull(summonSkillButton->Get("SpiritAnimalButtonFull")), speedGodBarBig(content.Get<ProgressBar>("speedGodBarBig")),
      energyFull(content.Get<Graph>("energyFull")) {
    summonImageBar->SetFillAmount(0);
    spirtAnimaNum->SetText("");
    summonSkillButton->SetClick(this, &GodBeastGauge::OnTap);
    speedGodBarBig->SetMax(ConstantDataTool::GetIntVal("battle_speed_length"));
    speedGodBarBig->SetValue(0);
    SetVisible(true);
}

void GodBeastGauge::Init() {
    ModBattle* battle = ModBattle::Current();
    Avatar* beast = battle ? TeamGodBeast(*battle) : nullptr;
    // A battle without level data counts as allowing a beast; only a nogodbeast of 1 forbids it.
    exists = beast && !(battle->LevelData() && battle->LevelData()->nogodbeast == 1);
    if (exists) ShowPictures(*beast);
    // Applies the wish last given to SetVisible again, now that exists may have changed.
    SetVisible(visible);
    // Only the owner can use the skill, so a player who merely sees a teammate's beast gets no
    // lesson.
    bool explains =
        exists && IsMine(*beast) && battle->CurStage() <= 1 && battle->ConfigId() == ConstantDataTool::GetIntVal("guide_godbeast_skill");
    if (explains) lesson = Lesson::Begins;
}

void GodBeastGauge::ShowPictures(const Avatar& beast) {
    if (!beast.tableData) return;
    summonButtonNormal->SetIcon(UITool::GetHeroIcon(beast.tableData->Icon + "_BattleNormal"));
    summonButtonFull->SetIcon(UITool::GetHeroIcon(beast.tableData->Icon + "_BattleFull"));
}

void GodBeastGauge::SetVisible(bool newVisible) {
    // Kept apart from exists, so a request to show the gauge is remembered even while there is no
    // beast to show.
    visible = newVisible;
    for (const char* part :
         {"SummonSkillButton", "SpirtAnimaNum", "SpiritAnimalBarPicture", "SpiritAnimalBar-2", "speedGodBarBig", "energyFull"})
        content.Get(part)->SetVisible(visible && exists);
}

void GodBeastGauge::SetState(State newState) {
    state = newState;
    summonSkillButton->Get("dead")->SetVisible(state == State::Dead);
    for (const auto& picture : {summonButtonNormal, summonButtonFull}) picture->SetGrayed(state == State::Dead);
    summonButtonFull->SetVisible(state == State::Full);
    Ref<Transition> light = summonSkillButton->GetTransition("Light01"), still = summonSkillButton->GetTransition("Static");
    if (state == State::Full) {
        // SetState runs at each energy update, so a light that already plays is left alone instead
        // of starting over.
        if (!light->Playing()) light->Play(-1, 0, nullptr);
        if (lesson == Lesson::Begins) ShowLesson();
    } else {
        light->Stop(false);
        still->Play();
        // The gauge left Full without the player's tap. After a tap the lesson is at WaitsForBeast
        // and is not touched here.
        if (lesson == Lesson::AsksForTap) TakeLessonBack();
    }
}

void GodBeastGauge::SetEnergy(int energy) {
    // A maximum of zero or less never counts as full; it also gives an empty bar and 0% below,
    // which avoids a division by zero. With a maximum of 1000, an energy of 250 fills a quarter
    // and reads 25%.
    SetState(maxEnergy > 0 && energy >= maxEnergy ? State::Full : State::Filling);
    float part = maxEnergy > 0 ? std::clamp(static_cast<float>(energy) / static_cast<float>(maxEnergy), 0.f, 1.f) : 0;
    // Ends the former fill, so that two tweens do not write to the same bar. It is found by its
    // owner, which is why the new one is tied to the bar with For.
    Tweens::KillOf(summonImageBar.Get());
    Tweens::To<float>([bar = summonImageBar.Get()] { return bar->FillAmount(); },
                      [bar = summonImageBar.Get()](float fill) { bar->SetFillAmount(fill); }, part, fillSeconds)
        ->For(summonImageBar.Get());
    spirtAnimaNum->SetText(std::to_string(maxEnergy > 0 ? energy * 100 / maxEnergy : 0) + "%");
}

void GodBeastGauge::Refresh() {
    ModBattle* battle = ModBattle::Current();
    const auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    Avatar* beast = battle ? TeamGodBeast(*battle) : nullptr;
    if (!round || !beast) return;
    if (beast->IsDead()) {
        // A fill still under way would raise the bar again after it is emptied.
        Tweens::KillOf(summonImageBar.Get());
        summonImageBar->SetFillAmount(0);
        return SetState(State::Dead);
    }
    // Team numbers start at 1 and the energy lists at 0, so team 1 reads entry 0.
    int side = battle->TeamId() - 1;
    if (side >= round->beastenergy_size() || side >= round->beastenergymax_size()) return;
    // Has to be stored before SetEnergy, which measures against it, and it also serves the skill
    // reply until the next refresh.
    maxEnergy = round->beastenergymax(side);
    SetEnergy(round->beastenergy(side));
}

void GodBeastGauge::OnGodBeastSkill(const GameBattleMsg::GameBattle_GodBeastSkillRet& reply) {
    ModBattle* battle = ModBattle::Current();
    auto* round = battle ? battle->GetCurRoundInfo() : nullptr;
    Avatar* beast = battle ? TeamGodBeast(*battle) : nullptr;
    int side = battle ? battle->TeamId() - 1 : 0;
    // Replies about the other team's beast are dropped here by the team of the position they name.
    if (!round || !beast || beast->IsDead() || FieldPosition(reply.heropos()).Team() != battle->TeamId()) return;
    int energy = side < round->beastenergy_size() ? round->beastenergy(side) : 0;  // the turn knows it from the reply
    SetEnergy(energy);
    // The effect belongs to a gauge that was used up; it stays on energyFull until OnGodStartSkill
    // clears it.
    if (energy > 0) return;
    if (Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(ResourceLoader::GetSkillEffectPrefab("lingshoutubiao")))
        energyFull->SetNativeObject(std::make_shared<MaterialGoWrapper>(effect));
}

void GodBeastGauge::OnGodStartSkill() {
    energyFull->SetNativeObject(nullptr);
    // A skill that starts without a tap during the lesson leaves the lesson as it stands.
    if (lesson != Lesson::WaitsForBeast) return;
    lesson = Lesson::None;
    summonSkillButton->GetTransition("promptend")->Play();
}

void GodBeastGauge::ShowLesson() {
    lesson = Lesson::AsksForTap;
    summonSkillButton->GetTransition("prompt1")->Play(-1, 0, nullptr);
    UITool::CreatEffect(*summonSkillButton->Get<Graph>("posGuidEffect"), "ui_dianji_texiao");
}

/// Automatic play has used it, or it has fallen: the next time that it is full, it is pointed at again.
void GodBeastGauge::TakeLessonBack() {
    // Back to Begins, the one step from which SetState calls ShowLesson.
    lesson = Lesson::Begins;
    summonSkillButton->GetTransition("prompt1")->Stop();
    summonSkillButton->GetTransition("promptend")->Play();
    summonSkillButton->Get<Graph>("posGuidEffect")->SetNativeObject(nullptr);
}

void GodBeastGauge::CheckTrainRelseGodSkill() {
    if (lesson != Lesson::AsksForTap) return;
    // Leaves AsksForTap before the skill is requested, so the drop in energy that follows is not
    // taken for a missed tap.
    lesson = Lesson::WaitsForBeast;
    summonSkillButton->GetTransition("prompt1")->Stop();
    summonSkillButton->GetTransition("prompt2")->Play();
    summonSkillButton->Get<Graph>("posGuidEffect")->SetNativeObject(nullptr);
}

void GodBeastGauge::OnTap() {
    ModBattle* battle = ModBattle::Current();
    Avatar* beast = battle ? TeamGodBeast(*battle) : nullptr;
    if (!beast) return;
    // The order of the checks picks the message: a fallen beast is named first, even to a teammate
    // who could not use it anyway.
    if (state == State::Dead) return UIManager::Instance()->ShowPromptByDesId("GODBEAST_AUTOMATIC_RESURRECTION");
    if (!IsMine(*beast)) return UIManager::Instance()->ShowPromptByDesId("TEAM_GODBEAST_ONLY_LEADER");
    if (state == State::Full) {
        CheckTrainRelseGodSkill();
        return battle->turn->OnGodBeastSkill();
    }
    StateType does = beast->states.Current();
    // Short of full, the beast may already be preparing or using its skill; the player is then
    // told so instead of hearing that energy is lacking.
    bool ready = does == StateType::BeastReady_Start || does == StateType::BeastReady_Loop || does == StateType::Skill;
    UIManager::Instance()->ShowPromptByDesId(ready ? "GODBEAST_SKILL_READY" : "GODBEAST_SKILL_UNFILLED");
}

void GodBeastGauge::SetProcessBar(int timeline, float time) {
    // Going from 800 to 50 is a jump, from 50 to 800 a slide, so the bar never runs backwards on
    // screen.
    if (speedGodBarBig->Value() > timeline) {
        speedGodBarBig->SetValue(timeline);
    } else {
        speedGodBarBig->TweenValue(timeline, time > 0 ? time : usualTime);
    }
}

}  // namespace Orvane
