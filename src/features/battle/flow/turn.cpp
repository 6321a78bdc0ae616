/*
 * Turns the player's wishes in a battle into commands for the battle's side, and takes in its
 * answers. Whether a choice is open and a skill usable is read from the replay's record of the
 * current turn and from the units on the field. When a turn stands, the old choice is dropped and
 * the first usable skill selected; choosing a target then sends the command. Settings such as the
 * skipping of all movies or a hero's automatic skill change here only when the reply arrives,
 * while automatic play switches at once.
 */
#include "battle/flow/turn.h"

#include <algorithm>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/battle_events.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/replay.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/skill/skill_table.h"
#include "engine/script/class.h"
#include "protocol/battle.pb.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

// Indexed by the enum's value less one.
constexpr float speeds[] = {1, 1.5f};  // of BattleSpeed_1 and on
constexpr int needsBuffs = 3;          // a skill's condition: so many buffs of a kind

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

const SkillTableData* SkillRow(int id) {
    return Tables::Get<SkillDataSet>().skillList.Find(id);
}

// A positive hpState is an upper limit: 30 allows the skill at 30 percent health or less. A
// negative one is a lower limit counted down from 100: -30 needs at least 70 percent. Zero sets no
// condition. The maximum is raised to 1 to avoid a division by zero.
bool HealthAllows(const SkillTableData& skill, const BattleHeroInfo& hero) {
    double percent = 100.0 * hero.attr().hp() / std::max(1, hero.attr().maxhp());
    return skill.hpState > 0 ? percent <= skill.hpState : skill.hpState == 0 || percent >= 100 + skill.hpState;
}

// The first parameter is the buff's id, the second how many of it the hero must have. Other
// conditions, or fewer than two parameters, let the skill pass.
bool BuffsAllow(const SkillTableData& skill, const BattleHeroInfo& hero) {
    const auto& params = skill.skillcondition_param;
    if (skill.skillcondition != needsBuffs || params.size() < 2) return true;
    auto number = [&](size_t i) { return std::atoi(params[i].c_str()); };
    return std::ranges::count(hero.bufflist(), number(0), &HeroBuffInfo::id) >= number(1);
}

}  // namespace

Turn::Turn(BattleField& field, Replay& replay, BattleSide& side, bool isIntroBattle)
    : canSelectTarget(!isIntroBattle), field(field), replay(replay), side(side) {}

// Once the turn has its logic the choice is over. An aitype of 0 means that the unit is commanded
// by hand.
bool Turn::IsChoosing() const {
    const GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    return round && !replay.GetCurRoundLogic() && round->hero().aitype() == 0 && round->hero().owner() == SelfGuid();
}

bool Turn::CanUse(int skillId) const {
    const GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    const SkillTableData* skill = SkillRow(skillId);
    if (!round || !skill) return false;
    const BattleHeroInfo& hero = round->hero();
    // The turn's record tells how things stood before it opened, the unit how they stand now.
    const Avatar* unit = field.GetAvatarByPos(hero.pos());
    const BattleHeroInfo& now = unit ? unit->BattleHeroInfo() : hero;
    // The skill must be among the unit's own. Its slot matters again below, since silence spares
    // the first skill.
    auto slot = std::ranges::find(hero.skills(), skillId);
    if (slot == hero.skills().end()) return false;
    auto coolDown = std::ranges::find(hero.cooldownlist(), skillId, &SkillCoolDown::skillid);
    bool cool = coolDown == hero.cooldownlist().end() || coolDown->cooldown() <= 0;
    // When the turn waives the check of skill points, a skill that gains or costs points skips
    // both cool-down and cost. One with a gainSp of 0 must still have cooled down.
    bool free = round->nospcheck() && skill->gainSp != 0;
    // Costs are negative gains: a gainSp of -2 with a multiplier of 2 costs 4. A skill that gains
    // points has a negative cost, so a team with 0 points can pay it. Teams count from 1, the list
    // of points from 0.
    int team = FieldPosition(hero.pos()).Team() - 1, cost = -skill->gainSp * std::max(1, round->multspspend());
    bool paid = team < round->teamsp_size() && round->teamsp(team) >= cost;
    bool silent =
        slot != hero.skills().begin() && std::ranges::find(now.herostate(), static_cast<int>(BattleState::Silent)) != now.herostate().end();
    return (free || (cool && paid)) && !silent && HealthAllows(*skill, now) && BuffsAllow(*skill, now);
}

// The choice is kept even if there is no turn or no such skill; only the marks on the field are
// cleared then.
void Turn::SelectSkill(int skillId, int itemIndex) {
    curSelectSkill = skillId;
    curSelectItem = itemIndex;
    const GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    const SkillTableData* skill = SkillRow(skillId);
    if (!round || !skill) return field.ClearTargetAvatarMark();
    field.SetTargetAvatarMark(FieldPosition(round->hero().pos()), skill->chooseLogic);
}

void Turn::SelectTarget(FieldPosition target) {
    const GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    if (!round || !canSelectTarget) return;
    GameBattle_SelectSkill command;
    command.set_roomguid(side.roomGuid);
    // The turn's number and the acting unit go along, so the command names the turn it was meant
    // for.
    command.set_curround(round->curround());
    command.set_heroid(round->hero().id());
    command.set_heropos(round->hero().pos());
    command.set_skillid(curSelectSkill);
    command.set_useitemindex(curSelectItem);
    command.set_targetpos(target.Number());
    if (Avatar* unit = field.GetAvatarByPos(target)) unit->look.SelectEffect();
    side.SendMsgToBattle(command);
    // Ends IsAsked for this turn, while IsChoosing stays true until the turn's logic is there.
    commanded = true;
}

// The reset comes before the check, so that a choice from the last turn can't linger in one that
// the player doesn't command.
void Turn::OnRoundStands() {
    curSelectSkill = curSelectItem = 0;
    commanded = false;
    if (!IsChoosing()) return;
    const auto& skills = replay.GetCurRoundInfo()->hero().skills();
    auto first = std::ranges::find_if(skills, [this](int skill) { return CanUse(skill); });
    if (first != skills.end()) SelectSkill(*first);
}

/// The turn was opened for somebody who lets his heroes fight. Now he wants to choose, if this one can do anything.
void Turn::TakeOver() {
    GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    // Too late once the turn has its logic or the replay is past RoundStart, and other players'
    // units are left alone.
    if (!round || replay.GetCurRoundLogic() || replay.CurState() > Replay::Phase::RoundStart || round->hero().owner() != SelfGuid()) return;
    const Avatar* unit = field.GetAvatarByPos(round->hero().pos());
    if (!unit || unit->IsDead() || unit->IsGodBeast()) return;
    // A unit in one of these states can't act, so there would be nothing to choose.
    for (BattleState state : {BattleState::Frozen, BattleState::Stun, BattleState::Palsy, BattleState::Chaos})
        if (unit->Is(state)) return;
    // This is what makes IsChoosing true for the turn that is already open. Without a usable skill
    // the turn stays automatic.
    if (std::ranges::any_of(round->hero().skills(), [this](int skill) { return CanUse(skill); })) round->mutable_hero()->set_aitype(0);
}

void Turn::SetAuto(bool on) {
    // Must come before isAuto is overwritten, since only a change from on to off hands the open
    // turn to the player.
    if (isAuto && !on) TakeOver();
    isAuto = on;
    told = true;
    // Marks belong to choosing by hand, the focus to automatic play, so each is removed when the
    // other mode begins.
    if (on) {
        field.ClearTargetAvatarMark();
    } else if (field.Focus()) {
        field.SetFocus(nullptr);
    }
    Post(MessageDefine::OnAutoAttackState, std::make_shared<BoolArg>(on));
    GameBattle_ChangeAI command;
    command.set_playerguid(SelfGuid());
    command.set_aitype(on);
    side.SendMsgToBattle(command);
}

void Turn::SetFocus(FieldPosition target) {
    GameBattle_SetFocus command;
    command.set_playerguid(SelfGuid());
    command.set_focuspos(target.Number());
    side.SendMsgToBattle(command);
}

void Turn::SetAutoSkill(FieldPosition hero, int autoSkillIndex) {
    GameBattle_SetAutoSkill command;
    command.set_playerguid(SelfGuid());
    command.set_heropos(hero.Number());
    command.set_autoskillindex(autoSkillIndex);
    side.SendMsgToBattle(command);
}

void Turn::OnPreSelectItem(int itemIndex) {
    if (!replay.GetCurRoundInfo()) return;
    GameBattle_AutoUseItem command;
    command.set_playerguid(SelfGuid());
    command.set_index(itemIndex);
    side.SendMsgToBattle(command);
}

// Commands the first god beast on the field that is the player's, with the skill from its core's
// row. Without such a row nothing is sent.
void Turn::OnGodBeastSkill() {
    for (const auto& beast : field.Avatars()) {
        const BattleHeroInfo& info = beast->BattleHeroInfo();
        if (!beast->IsGodBeast() || info.owner() != SelfGuid()) continue;
        const GodbeastCoreTableData* core = Tables::Get<GodbeastCoreDataSet>().GodbeastCoreList.Find(info.beastinfo().godbeastcore());
        if (!core) return;
        GameBattle_GodBeastSkill command;
        command.set_roomguid(side.roomGuid);
        command.set_heroid(info.id());
        command.set_heropos(info.pos());
        command.set_skillid(core->coreSkillID);
        return side.SendMsgToBattle(command);
    }
}

void Turn::OnGodBeastSkillRet(const GameBattle_GodBeastSkillRet& reply, const MessagePtr& message) {
    // Of the two numbers the first is the own team's.
    GameBattle_RoundStart* round = replay.GetCurRoundInfo();
    int team = FieldPosition(reply.heropos()).Team() - 1;
    // The record is updated before the event is posted, so listeners that read the turn find the
    // new energy. A reply without numbers counts as 0.
    if (round && team < round->beastenergy_size()) round->set_beastenergy(team, reply.beastenergy_size() ? reply.beastenergy(0) : 0);
    Post(MessageDefine::UpdateSummonBar, std::make_shared<UpdateSummonBarArg>(message));
    if (Avatar* beast = field.GetAvatarByPos(reply.heropos()))
        beast->states.ChangeAvatarState(StateType::BeastReady_Start, reply.skillid());
}

void Turn::ChangeTimeScale(BattleSpeedType speed) {
    // A value of 1 gives index 0 and speed 1, a value of 2 gives 1.5. A value of 0 wraps round to
    // a huge unsigned index and is turned away by the next check.
    auto index = static_cast<size_t>(speed) - 1;
    if (index >= std::size(speeds)) return;
    GameBattle_ChangeTimeScale command;
    command.set_roomguid(side.roomGuid);
    command.set_playerguid(SelfGuid());
    command.set_timescale(speeds[index]);
    command.set_timeenum(static_cast<int>(speed));
    side.SendMsgToBattle(command);
    // While a unit acts, the side counts on the speed that it began with.
    if (replay.CurState() <= Replay::Phase::RoundStart) field.course.SetBaseTimeScale(speeds[index]);
}

void Turn::OnChangeTimeScaleRet(const GameBattle_ChangeTimeScaleRet& reply) {
    auto speed = static_cast<BattleSpeedType>(reply.timeenum());
    // Values outside the enum's range are dropped, so listeners get only known speeds.
    if (speed >= BattleSpeedType::BattleSpeed_1 && speed <= BattleSpeedType::BattleSpeed_Max)
        Post(MessageDefine::OnChangeScaleState, std::make_shared<OnChangeScaleStateArgs>(speed));
}

bool Turn::TakeJumpRequest() {
    // Reads and clears the wish in one step, so that a second call returns false.
    return std::exchange(jumpsMovie, false);
}

void Turn::SendJumpMovie(float seconds) {
    // With no time to skip, the wish is left standing for a later call.
    if (seconds <= 0) return;
    jumpsMovie = false;
    GameBattle_JumpMovie command;
    command.set_roomguid(side.roomGuid);
    command.set_playerguid(SelfGuid());
    // Sent in whole milliseconds: 2.5 seconds become 2500.
    command.set_jumptime(static_cast<int>(seconds * 1000));
    side.SendMsgToBattle(command);
}

void Turn::JumpAllMovie(bool jumpAll) {
    GameBattle_JumpAllMovie command;
    command.set_roomguid(side.roomGuid);
    command.set_playerguid(SelfGuid());
    command.set_jumpall(jumpAll);
    side.SendMsgToBattle(command);
}

void Turn::OnJumpAllMovieRet(const GameBattle_JumpAllMovieRet& reply) {
    // The side's answer decides; JumpAllMovie only asks.
    bAutoJumpAllMovie = reply.jumpall();
    Post(MessageDefine::OnChangeJumpAllMovieState, std::make_shared<BoolArg>(reply.jumpall()));
}

void Turn::OnSetAutoSkillRet(const GameBattle_SetAutoSkillRet& reply) {
    Avatar* hero = field.GetAvatarByPos(reply.heropos());
    // Replies for other players are passed over. The index is stored before the event, so that a
    // listener redrawing the heads already reads the new one.
    if (reply.playerguid() != SelfGuid() || !hero) return;
    hero->BattleHeroInfo().set_autoskillindex(reply.autoskillindex());
    Post(MessageDefine::OnRfreshAutoSkill);
}

void Turn::ForceEndBattle(bool isWin) {
    GameBattle_ForceEndBattle command;
    command.set_roomguid(side.roomGuid);
    command.set_playerguid(SelfGuid());
    command.set_iswin(isWin);
    side.SendMsgToBattle(command);
}

SCRIPT_ARGS(BattleMsgArgs, msg)
SCRIPT_ARGS(RoundStartArgs, isSelf)
SCRIPT_ARGS(OnChangeTimeScaleArgs, speedType)
SCRIPT_ARGS(OnChangeScaleStateArgs, speedType)
SCRIPT_ARGS(UpdateSummonBarArg, arg)

}  // namespace Orvane
