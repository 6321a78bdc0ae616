/*
 * Runs a unit's poses as a state machine over sequences. ChangeAvatarState checks whether a change
 * is allowed, swaps standing for the pose that buffs impose, and hands the row to Enter, which
 * loads and plays the sequence. CheckEnd, called after the directors have moved, notices a stopped
 * sequence and goes on to the state that the table names next. Skills come in through StartSkill,
 * at once or after a wait for their name, and note their target on the avatar before the pose
 * changes. `current` is null until the first state is entered.
 */
#include "battle/field/avatar_states.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/skill/buff_table.h"
#include "data/skill/skill_table.h"
#include "platform/director.h"
#include "platform/log.h"
#include "protocol/battle_unit.pb.h"

namespace Orvane {
namespace {

// Each row gives the state, the one that follows, the sequence's name and whether it loops. A
// follower of `none` means that the pose stays until someone else changes it, as with Fall.
// Accumulat_Force doesn't loop but follows itself, so CheckEnd starts it anew each time.
constexpr AvatarState table[] = {
    {StateType::Born, StateType::Stand, "born", false},
    {StateType::Stand, StateType::Stand, "stand", true},
    {StateType::Atked, StateType::Stand, "atked", false},
    {StateType::Skill, StateType::Stand, "skill01", false},
    {StateType::Floated, StateType::Floated, "floated", true},
    {StateType::FloatedAttacked, StateType::Floated, "atked_floated", false},
    {StateType::Atked_Light, StateType::Stand, "atked_light", false},
    {StateType::Fall, StateType::none, "fall", true},
    {StateType::FallEnd, StateType::GetUp, "fallend", false},
    {StateType::GetUp, StateType::Stand, "getup", false},
    {StateType::Swim, StateType::Swim, "swim", true},
    {StateType::Stiff, StateType::Stiff, "stiff", true},
    {StateType::Accumulat_Force, StateType::Accumulat_Force, "accumulat_force", false},
    {StateType::BeastRecover, StateType::Stand, "recover", false},
    {StateType::BeastReady_Start, StateType::BeastReady_Loop, "skill01_ready_start", false},
    {StateType::BeastReady_Loop, StateType::none, "skill01_ready_loop", true},
    {StateType::WinStart, StateType::WinEnd, "win_start", false},
    {StateType::WinEnd, StateType::WinEnd, "win_end", true},
    {StateType::Protect, StateType::Stand, "protect", false},
    {StateType::UseItem, StateType::Stand, "useitem", false},
    {StateType::Dead, StateType::Dead, "dead", false},
    {StateType::Thanatos, StateType::Thanatos, "thanatos", true},
};

constexpr int usesItem = 5;  ///< a skill type: the action is the unit's own

}  // namespace

// The pointer goes into the constant table and stays valid, so it can be kept as the current
// state.
const AvatarState* GetAvatarState(StateType state) {
    auto found = std::ranges::find(table, state, &AvatarState::stateType);
    return found == std::end(table) ? nullptr : found;
}

std::optional<StateType> StandStateOf(std::string_view timelinetostand) {
    // Takes the text up to the first comma, or all of it if there is none: "stiff,2" gives "stiff"
    // and so the pose Stiff.
    std::string_view name = timelinetostand.substr(0, timelinetostand.find(','));
    for (StateType pose : {StateType::Stiff, StateType::Swim, StateType::Accumulat_Force, StateType::Thanatos})
        if (name == GetAvatarState(pose)->animationName) return pose;
    return std::nullopt;
}

// The weather, and a unit without a table row, use the shared weather group. A prefabName of
// "wolf" gives "Avatar_wolf_0".
std::string AvatarStates::Group() const {
    return avatar.tableData && !avatar.IsWeather() ? "Avatar_" + avatar.tableData->prefabName + "_0" : "Avatar_weather";
}

std::string AvatarStates::SequenceName(const AvatarState& state, int skillId, int skillBranch) const {
    // Needs tableData, which HasPose and Enter check before they call. For "wolf" standing is
    // "Skill_wolf_stand".
    std::string own = "Skill_" + avatar.tableData->prefabName + "_";
    if (state.stateType != StateType::Skill) return own + std::string(state.animationName);
    const ISkill* skill = FindSkill(skillId);
    if (!skill) return {};
    std::string action = skill->GetActionName();
    // The order of these cases matters: a passive skill ignores its branch, and a branch goes
    // before the item's own ending. Branch 2 of an action "hit" gives "hit_2".
    if (skill->IsPassiveSkill()) return action;
    if (skillBranch > 0) return action + "_" + std::to_string(skillBranch);
    return skill->GetSkillType() == usesItem ? action + own + "useitem" : action;
}

bool AvatarStates::HasPose(const AvatarState& state) const {
    return avatar.tableData && ResourceLoader::GetSkillEffectTimeLine(Group(), SequenceName(state, 0, 0));
}

/// The pose that buffs impose instead of standing; of several the last.
StateType AvatarStates::ChangeStandState() const {
    StateType stands = StateType::Stand;
    for (const auto& buff : avatar.BattleHeroInfo().bufflist()) {
        const BuffTableData* row = Tables::Get<BuffDataSet>().buffList.Find(buff.id());
        if (!row) {
            LogSystem::Error("buffData is null Id : {0}", buff.id());
            break;
        }
        // A buff that names no pose keeps what earlier ones gave: stiff, then one without a pose,
        // then swim ends in Swim.
        stands = StandStateOf(row->timelinetostand).value_or(stands);
    }
    return stands;
}

// Falls back to standing just as ChangeAvatarState does. Without this, a unit that lacks the
// imposed pose would differ from its rest at every check, and CheckState would restart its
// standing each time.
const AvatarState& AvatarStates::Rest() const {
    const AvatarState& pose = *GetAvatarState(ChangeStandState());
    return pose.stateType == StateType::Stand || HasPose(pose) ? pose : *GetAvatarState(StateType::Stand);
}

void AvatarStates::ChangeAvatarState(StateType state, int skillId, int skillBranch) {
    // A held pose and death both refuse changes. Revive has to clear them before it can go through
    // here.
    if (endStadyState || state == StateType::none || Current() == StateType::Dead) return;
    if (state == StateType::Stand) state = ChangeStandState();
    const AvatarState* row = GetAvatarState(state);
    if (!row) return;
    // This is plain standing, even if buffs ask for something else, since their pose may be the
    // very one that is missing. Skills aren't tested here, because their sequence depends on the
    // skill's id.
    if (state != StateType::Stand && state != StateType::Skill && !HasPose(*row)) row = GetAvatarState(StateType::Stand);
    Enter(*row, skillId, skillBranch);
}

void AvatarStates::Revive() {
    endStadyState = false;
    // Forgetting the dead state opens the way past the guard in ChangeAvatarState.
    if (Current() == StateType::Dead) current = nullptr;
    ChangeAvatarState(StateType::Stand);
}

void AvatarStates::Enter(const AvatarState& state, int skillId, int skillBranch) {
    // Must be read before `current` changes. While a skill still waits for its name, leaving the
    // previous one doesn't count as its end.
    bool leavesSkill = Current() == StateType::Skill && !curSkillNeedWait;
    // The state counts even if there is nothing to play it with.
    current = &state;
    auto* director = avatar.Owner().Get<Director>();
    if (!avatar.tableData || !director) return;
    director->SetSequence(ResourceLoader::GetSkillEffectTimeLine(Group(), SequenceName(state, skillId, skillBranch)));
    if (avatar.skillObj) {
        StateType now = state.stateType;
        avatar.skillObj->SetActive(now != StateType::Stand && now != StateType::Atked && now != StateType::Dead);
        // Parts that the last sequence turned on would stay visible in the new one. The loop runs
        // over a copy of the list.
        for (const auto& child : std::vector(avatar.skillObj->Children())) child->SetActive(false);
    }
    director->SetLoop(state.replay);
    director->Play();
    // Comes last, when the next sequence is already playing.
    if (leavesSkill) avatar.acts.Release();
}

void AvatarStates::CheckEnd() {
    // The flag is only set once a director was found, so there is one here. This part stands
    // before the check of `current`, as a special action runs without a state.
    if (playsSpecialAction && !avatar.Owner().Get<Director>()->IsPlaying()) {
        playsSpecialAction = false;
        avatar.acts.Release();
    }
    if (!current || endStadyState || Current() == StateType::Dead) return;
    auto* director = avatar.Owner().Get<Director>();
    if (!director || director->IsPlaying() || current->endStateType == StateType::none) return;
    // Asking for Stand here may still end in a pose from the buffs: after Atked a stiffened unit
    // goes back to Stiff.
    ChangeAvatarState(current->endStateType);
    avatar.look.ShowOrHideAvaterEffect(true);
}

void AvatarStates::StartSkill(int skillId, const google::protobuf::RepeatedField<int32_t>& targetPos, int skillBranch, bool needWait) {
    // A new call cancels a skill that is still waiting, even if the new one has no targets and
    // does nothing itself.
    starting.Stop();
    curSkillNeedWait = false;
    if (targetPos.empty() || avatar.IsDead()) return;
    if (!needWait) return StartSkillShow(skillId, targetPos.Get(0), skillBranch);
    curSkillNeedWait = true;
    starting = avatar.StartRoutine(StartLater(skillId, targetPos.Get(0), skillBranch));
}

Routine AvatarStates::StartLater(int skillId, int chosen, int skillBranch) {
    co_await Seconds(ConstantDataTool::GetFloatVal("battle_showtime_for_name"));
    StartSkillShow(skillId, chosen, skillBranch);
    // Cleared only after the skill has begun, so that Enter still sees the wait and doesn't
    // release the acts of the skill that is just starting.
    curSkillNeedWait = false;
}

void AvatarStates::StartSkillShow(int skillId, int chosen, int skillBranch) {
    const SkillTableData* row = Tables::Get<SkillDataSet>().skillList.Find(skillId);
    if (!row || !avatar.field) return;
    Avatar* target = avatar.field->GetAvatarByPos(chosen);
    avatar.target = target;
    // An area skill goes for the middle of the other side, whoever stands there.
    avatar.aimsAtSide = row->animTargetPoint == 1;
    // With nobody at the chosen position the unit aims at its own place.
    avatar.moveTargetPos = avatar.aimsAtSide ? BattleField::GetTargetCenterPos(avatar.realPos) : target ? target->Place() : avatar.Place();
    ChangeAvatarState(StateType::Skill, skillId, skillBranch);
}

bool AvatarStates::IsSkillTimelinePlayEnd() const {
    // The weather has no poses to judge by, so its special action and its bullets decide. For
    // others a unit that has never entered a state isn't finished either.
    if (avatar.IsWeather()) return !playsSpecialAction && !avatar.acts.HasBulletsWithHits();
    return current && Current() != StateType::Skill && !curSkillNeedWait && !avatar.acts.HasBulletsWithHits();
}

void AvatarStates::PlaySpecialAction(const std::string& directorName) {
    auto* director = avatar.Owner().Get<Director>();
    if (!director) return;
    director->SetSequence(ResourceLoader::GetSkillEffectTimeLine("Avatar_weather", directorName));
    director->SetLoop(false);
    // `current` stays untouched; CheckEnd sees the stop and releases the acts.
    director->Play();
    playsSpecialAction = true;
}

void AvatarStates::CheckWin(bool isWin) {
    if (!isWin || avatar.IsDead()) return;
    ChangeAvatarState(StateType::WinStart);
    avatar.effects.RomoveAllAvaterEffect();
    if (avatar.EffectObj()) avatar.EffectObj()->SetActive(false);
}

void AvatarStates::CheckState() {
    StateType now = Current();
    // These three run to their end and reach Stand through the table, where the buffs' pose is
    // applied anyway. A hit pose isn't among them and is cut short.
    bool busy = now == StateType::Born || now == StateType::FallEnd || now == StateType::Skill;
    if (!avatar.IsDead() && !busy && now != Rest().stateType) ChangeAvatarState(StateType::Stand);
}

void AvatarStates::CutOff() {
    // Leaves the pose itself alone; the next CheckEnd moves on from it if its sequence has
    // stopped.
    starting.Stop();
    curSkillNeedWait = false;
    endStadyState = false;
}

}  // namespace Orvane
