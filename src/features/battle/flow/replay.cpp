/*
 * Plays the server's battle messages as timed scenes, with one routine at a time in show. Each
 * message is kept as a copy of its own, and an event is taken out of the copy when it happens, so
 * what is left there is what hasn't been shown. When a newer message arrives before the scene is
 * over, FinishOpenings and FinishRound stop the waiting and play the leftovers at once, in order,
 * before the new message takes over. The expected order is battle start, then a turn's start and
 * its action in turns, then the end.
 */
#include "battle/flow/replay.h"

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/camera_z.h"
#include "battle/flow/battle_events.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/replay_events.h"
#include "data/skill/skill_table.h"
#include "media/movie_player_tool.h"
#include "platform/log.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

constexpr double entryTime = 1;  ///< units come in

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

bool IsAct(const SkillEvent& event) {
    // Looked up once, at the first call; telling the type needs no parsing of the event's payload.
    static const int id = MessageIdOf(*SkillEvent_Act::descriptor());
    return event.msgtype() == id;
}

/// Takes it out first: what happens may come back to the same events.
SkillEvent Take(SkillPeriod& period, int index) {
    SkillEvent event = std::move(*period.mutable_events(index));
    period.mutable_events()->DeleteSubrange(index, 1);
    return event;
}

}  // namespace

Replay::Replay(BattleField& field) : field(field) {}
Replay::~Replay() = default;

int Replay::GetMaxTimeLine() const {
    return battleStart ? battleStart->maxtimeline() : 0;
}

// ------------------------------------------------------------------------------------------------ the battle's opening

void Replay::OnBattleStart(const GameBattle_BattleStart& message) {
    battleStart = std::make_unique<GameBattle_BattleStart>(message);
    phase = Phase::BattleStart;
    // Until this is true again, OnRoundStart only stores its message, as long as the opening still
    // runs.
    opened = false;
    show.Stop();
    show = routines.Start(PlayOpening());
}

Routine Replay::PlayOpening() {
    co_await Seconds(entryTime);
    phase = Phase::PasstiveSkillShow;
    ParseAllLeft(*battleStart->mutable_onbattlestart());
    if (battleStart->passiveskilltime() > 0) co_await Seconds(battleStart->passiveskilltime());
    opened = true;
    phase = Phase::RoundStart;
    // A turn that came during the opening is played here, inside the same routine, so show still
    // covers it and can stop it.
    if (roundStart) co_await PlayRoundStart();
}

// ------------------------------------------------------------------------------------------------ a turn opens

void Replay::OnRoundStart(const GameBattle_RoundStart& message) {
    if (phase == Phase::BattleEnd) return;
    // The previous turn must be brought to its end before its messages are replaced below.
    if (opened) {
        FinishOpenings();
        FinishRound();
    }
    roundStart = std::make_unique<GameBattle_RoundStart>(message);
    // FinishOpenings takes a present roundLogic as a sign that the turn's opening is over, so the
    // old one has to go.
    roundLogic = nullptr;
    roundBegun = roundReady = false;
    // During the battle's opening it waits.
    if (!opened && show.Running()) return;
    opened = true;
    show.Stop();
    show = routines.Start(PlayRoundStart());
}

Routine Replay::PlayRoundStart() {
    BeginRound();
    if (roundStart->quetime() > 0) co_await Seconds(roundStart->quetime());
    phase = Phase::PasstiveSkillShow;
    ParseAllLeft(*roundStart->mutable_onroundstart());
    if (roundStart->passiveskilltime() > 0) co_await Seconds(roundStart->passiveskilltime());
    AfterRoundStart();
}

void Replay::BeginRound() {
    // Set before anything else, so that FinishOpenings, if it cuts in during the waits that
    // follow, doesn't begin the turn twice.
    roundBegun = true;
    phase = Phase::RoundQueMove;
    field.ResetAvatarsPos();
    ResetScene();
    field.RefreshAvatarsSpeedLine(roundStart->heroque(), roundStart->quetime());
    field.UpdateAvatarData(roundStart->herolist());
    field.ClearTargetAvatarMark();
    if (roundStart->has_weatherinfo()) field.weather.UpdateWeather(roundStart->weatherinfo());
    field.CheckAvatarsDead();
    if (roundOpens) roundOpens();
    // The first turn is announced here already, before its queue time and passive skills, and once
    // more in AfterRoundStart. Later turns are announced only there. The flag is used up even if
    // the battle is ending.
    if (std::exchange(isFirstTimeRun, false) && !ending) PostRoundStart();
}

void Replay::AfterRoundStart() {
    roundReady = true;
    phase = Phase::RoundStart;
    field.CheckAvatarsDead();
    if (ending) return;  // nobody chooses any more
    PostRoundStart();
    field.SetCurAvatarMark(FieldPosition(roundStart->hero().pos()));
    if (roundStands) roundStands();
}

void Replay::PostRoundStart() {
    Post(MessageDefine::OnRoundStart, std::make_shared<RoundStartArgs>(roundStart->hero().owner() == SelfGuid()));
}

/// A command came while something still opened: that is over now.
void Replay::FinishOpenings() {
    // With roundLogic set, show belongs to the acting unit and mustn't be stopped here;
    // FinishRound ends that.
    if (phase == Phase::BattleEnd || roundLogic) return;
    show.Stop();
    if (battleStart && !std::exchange(opened, true)) ParseAllLeft(*battleStart->mutable_onbattlestart());
    if (!roundStart || roundReady) return;
    if (!roundBegun) BeginRound();
    // Safe to call however far PlayRoundStart got: if it was stopped in its passive skill time,
    // the period is empty by now and nothing happens twice.
    ParseAllLeft(*roundStart->mutable_onroundstart());
    AfterRoundStart();
}

// ------------------------------------------------------------------------------------------------ a unit acts

void Replay::OnRoundLogic(const GameBattle_RoundLogic& message) {
    if (!roundStart || phase == Phase::BattleEnd) return;
    // Order matters: the opening is finished while roundLogic is still empty, then an earlier
    // action of the same turn, if there was one, is closed before its message is overwritten.
    FinishOpenings();
    FinishRound();
    roundLogic = std::make_unique<GameBattle_RoundLogic>(message);
    unplayed = true;
    curExtraAttackIndex = -1;
    show.Stop();
    show = routines.Start(PlayLogic());
}

Routine Replay::PlayLogic() {
    phase = Phase::RoundSkillLogic;
    StartRoundLogic();
    ParseAllLeft(*roundLogic->mutable_onskillstart());
    Post(MessageDefine::OnDeleteItemList, std::make_shared<IntArg>(roundLogic->useitemindex()));
    if (!roundLogic->maintargets().empty()) {
        // Plays up to and including the first act; the units fetch the rest through ContinueParse
        // while the skill runs. With events A, act, B, act, C, this plays A and the first act, one
        // ContinueParse plays B and the second, and C is left for ParseAllLeft below.
        ParsePeriod(*roundLogic->mutable_onskill());
        co_await Acted(FieldPosition(roundLogic->sourcepos()));
        ParseAllLeft(*roundLogic->mutable_onskill());
        field.CheckAvatarsDead();
    }
    phase = Phase::RoundExtraAttack;
    // The index is a member so that ContinueParse finds the attack under way. After the loop it
    // equals the size, which ContinueParse checks for.
    for (curExtraAttackIndex = 0; curExtraAttackIndex < roundLogic->onextraattack_size(); ++curExtraAttackIndex) {
        ExtraAttackLogic& attack = *roundLogic->mutable_onextraattack(curExtraAttackIndex);
        ParsePeriod(*attack.mutable_extraperiod());
        // Without the unit there is nothing to wait for, but the attack's events still happen.
        if (Ref<Avatar> unit = field.GetAvatarByPos(attack.sourcepos())) {
            unit->states.StartSkill(attack.skillid(), attack.maintargets(), 0, false);
            co_await Acted(unit->pos);
        }
        ParseAllLeft(*attack.mutable_extraperiod());
        field.CheckAvatarsDead();
    }
    // FinishRound doesn't touch show, so the routine can call it from within itself.
    FinishRound();
}

/// Until the unit has come to the end of its skill, or isn't there any more.
Routine Replay::Acted(FieldPosition pos) {
    co_await Until([this, pos] {
        // Looked up anew at each check, since the unit may vanish during the wait.
        const Avatar* unit = field.GetAvatarByPos(pos);
        return !unit || unit->states.IsSkillTimelinePlayEnd();
    });
    if (Ref<Avatar> unit = field.GetAvatarByPos(pos)) unit->acts.Release();
}

void Replay::StartRoundLogic() {
    const GameBattle_RoundLogic& logic = *roundLogic;
    field.ClearAllAvatarMark();
    Post(MessageDefine::OnRoundStartPlay);
    Ref<Avatar> unit = field.GetAvatarByPos(logic.sourcepos());
    if (!unit) return;
    unit->events.OnSpecialMarkList(logic.specialmark());
    const SkillTableData* skill = Tables::Get<SkillDataSet>().skillList.Find(logic.skillid());
    if (unit->IsWeather()) {
        if (skill) unit->states.PlaySpecialAction(skill->actionName);
        return;
    }
    if (unit->IsGodBeast()) {
        if (logic.skillid()) {
            Post(MessageDefine::OnGodStartSkill);
        } else {
            // A beast without a skill, id 0, recovers instead.
            unit->states.ChangeAvatarState(StateType::BeastRecover);
        }
    }
    if (logic.maintargets().empty()) return;
    bool named = skill && skill->skillPop > 0;
    if (named) unit->events.OnShowDescription(skill->skillPop, "UseSkill", logic.boomid() > 0, false);
    unit->look.ShowOrHideAvaterEffect(false);
    // The skill holds back if its name is being shown or the unit is frozen, stunned or palsied.
    bool needWait = named || unit->Is(BattleState::Frozen) || unit->Is(BattleState::Stun) || unit->Is(BattleState::Palsy);
    unit->states.StartSkill(logic.skillid(), logic.maintargets(), logic.skillbranch(), needWait);
    if (!skill) LogSystem::Error("there is no skill {0}", logic.skillid());
}

/// The turn's end. What its unit had no time to show happens now.
void Replay::FinishRound() {
    // Clearing the flag first makes a second call do nothing, and keeps ContinueParse out while
    // the leftovers are played.
    if (!std::exchange(unplayed, false)) return;
    phase = Phase::RoundEnd;
    field.FinishActs();
    // Without main targets the skill's events are passed over, just as in PlayLogic.
    if (!roundLogic->maintargets().empty()) ParseAllLeft(*roundLogic->mutable_onskill());
    for (ExtraAttackLogic& attack : *roundLogic->mutable_onextraattack()) ParseAllLeft(*attack.mutable_extraperiod());
    for (const auto& unit : std::vector(field.Avatars()))
        if (!unit->IsWeather()) unit->look.ShowOrHideAvaterEffect(true);
    Post(MessageDefine::OnRoundEnd);
    ParseAllLeft(*roundLogic->mutable_onroundend());
    // The server's final values come after all events, so they overrule whatever the events added
    // up to, and the check for the dead sees them.
    for (const BattleHeroHp& truth : roundLogic->herofinalhp())
        if (Ref<Avatar> unit = field.GetAvatarByPos(truth.pos())) unit->events.FixHp(truth.hp());
    field.CheckAvatarsDead();
}

// ------------------------------------------------------------------------------------------------ waves and the end

void Replay::OnStageEnd(const SkillPeriod& events) {
    FinishRound();
    // A copy, because parsing empties the period.
    SkillPeriod last = events;
    ParseAllLeft(last);
}

void Replay::OnStageStart() {
    FinishRound();
    show.Stop();
    roundStart = nullptr;
    roundLogic = nullptr;
    if (phase != Phase::BattleEnd) phase = Phase::RoundStart;
}

void Replay::OnBattleEnd() {
    // Set before FinishOpenings, so that a turn still opening runs through its events without
    // asking for a choice. The phase changes last, as FinishOpenings returns at once in BattleEnd.
    ending = true;
    FinishOpenings();
    FinishRound();
    show.Stop();
    phase = Phase::BattleEnd;
}

// ------------------------------------------------------------------------------------------------ events

void Replay::ContinueParse(bool bOnlyParseAct) {
    if (!roundLogic || !unplayed) return;
    if (phase == Phase::RoundSkillLogic) {
        bOnlyParseAct ? ParseAct(*roundLogic->mutable_onskill()) : ParsePeriod(*roundLogic->mutable_onskill());
    } else if (phase == Phase::RoundExtraAttack && curExtraAttackIndex >= 0 && curExtraAttackIndex < roundLogic->onextraattack_size()) {
        ParsePeriod(*roundLogic->mutable_onextraattack(curExtraAttackIndex)->mutable_extraperiod());
    }
}

void Replay::ParsePeriod(SkillPeriod& period) {
    while (period.events_size()) {
        SkillEvent event = Take(period, 0);
        PlaySkillEvent(field, event);
        if (IsAct(event)) return;
    }
}

void Replay::ParseAct(SkillPeriod& period) {
    // Events before the act stay in place and are played later, so with B, act, C only the act is
    // taken.
    for (int i = 0; i < period.events_size(); ++i)
        if (IsAct(period.events(i))) return PlaySkillEvent(field, Take(period, i));
}

/// Blows too, without anybody striking.
void Replay::ParseAllLeft(SkillPeriod& period) {
    while (period.events_size()) {
        SkillEvent event = Take(period, 0);
        if (!IsAct(event)) {
            PlaySkillEvent(field, event);
            continue;
        }
        // The act itself isn't played; the events inside its hits are, in order. An act with one
        // hit holding X, followed by Y, gives X, then Y.
        SkillEvent_Act act;
        if (!act.ParseFromString(event.eventmsg())) continue;
        for (SkillEvent_Hit& hit : *act.mutable_hitlist()) ParseAllLeft(*hit.mutable_hitperiod());
    }
}

void Replay::ResetScene() {
    if (CameraZ* camera = CameraZ::Main()) camera->ResetView();
    field.ShowOtherAvatar();
    MoviePlayerTool::Instance().End();
}

}  // namespace Orvane
