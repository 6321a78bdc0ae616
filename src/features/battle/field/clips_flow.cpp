#include "battle/field/clips.h"
#include "battle/field/field_kinds.h"
#include "engine/game_engine.h"
#include "media/audio_manager.h"
#include "platform/field_reader.h"

namespace Orvane {
namespace {

/// The skill is over when no act waits any more.
class CheckNextAttack final : public UnitClip<CheckNextAttack> {
public:
    void OnStart() override {
        if (Field() && !Unit()->acts.HasNextAttack()) GetDirector().Stop();
    }
};

/// The same, but for the sequence's closing part.
class CheckAttackJump final : public UnitClip<CheckAttackJump> {
public:
    int jumpTimeMsec = 0;
    FIELDS(jumpTimeMsec)
    void OnStart() override {
        if (Field() && !Unit()->acts.HasNextAttack()) GetDirector().SetTime(GetDirector().Time() + jumpTimeMsec / 1000.0);
    }
};

/// Back to the blow: checks before this clip leave the loop.
class GoBackTimeline final : public UnitClip<GoBackTimeline> {
public:
    float goBackToTime = 0;
    FIELDS(goBackToTime)
    void OnStart() override {
        if (Unit()) GetDirector().SetTime(goBackToTime);
    }
};

/// Who has no hit points left falls now.
class CheckDeadPlayable final : public UnitClip<CheckDeadPlayable> {
public:
    void OnStart() override {
        if (Field()) Field()->CheckAvatarsDead();
    }
};

/// The unit stays in this sequence and its last pose, whatever happens to it, until a later clip lets go.
class KeepState final : public UnitClip<KeepState> {
public:
    bool keepState = true;
    FIELDS(keepState)
    void OnStart() override {
        if (Unit()) Unit()->states.endStadyState = keepState;
        acted = keepState;
    }
    void GiveBack() override {
        if (Unit() && CutOff()) Unit()->states.endStadyState = false;
    }
};

/// Slow motion, or a rush, on top of the speed that the player chose.
class SetTimeScale final : public UnitClip<SetTimeScale> {
public:
    float timeScale = 0;
    FIELDS(timeScale)
    void OnStart() override {
        // Time that stands still would never get to this clip's end.
        if (timeScale > 0) Set(timeScale);
    }
    void OnStop() override { Set(1); }

private:
    static void Set(float factor) {
        if (BattleField* field = BattleField::Current()) field->MultiTimeScale(factor);
    }
};

/// The end of the introductory battle: on to the main city.
class TransmitModPlayable final : public ClipKind<TransmitModPlayable> {
public:
    void OnStart() override {
        if (BattleField* field = BattleField::Current()) field->course.SetBaseTimeScale(1);
        EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod,
                                           std::make_shared<EventModTransmitArgs>(ModType::MainCity, nullptr, TransmitModType::Intro));
        if (AudioManager* audio = AudioManager::Instance()) audio->StopAllSound(1);
    }
};

}  // namespace

void RegisterFlowClips() {
    Clip::Register<CheckNextAttack>("CheckNextAttack");
    Clip::Register<CheckAttackJump>("CheckAttackJump");
    Clip::Register<GoBackTimeline>("GoBackTimeline");
    Clip::Register<CheckDeadPlayable>("CheckDeadPlayable");
    Clip::Register<KeepState>("KeepState");
    Clip::Register<SetTimeScale>("SetTimeScale");
    Clip::Register<TransmitModPlayable>("TransmitMod");
}

}  // namespace Orvane
