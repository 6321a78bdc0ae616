/*
 * Lets a skill's sequence change what surrounds the fighting units: parts of the window, units
 * outside the skill, masks, a hero's picture and the background's colour. Most clips post an event
 * and leave the work to its receivers; some also call the battlefield, its weather or the
 * background manager directly. A clip that has something to undo sets `acted` on its start, and
 * UnitClip calls GiveBack when the sequence stops only if that flag is still set.
 */
#include "battle/field/background_manager.h"
#include "battle/field/clips.h"
#include "battle/field/field_events.h"
#include "battle/field/field_kinds.h"
#include "battle/field/weather.h"
#include "data/common_args.h"
#include "data/hero/hero_tables.h"
#include "engine/script/class.h"
#include "platform/field_reader.h"
#include "protocol/battle.pb.h"

namespace Orvane {
namespace {

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

/// The lower part of the battle's window goes, or comes back.
class UISwitch final : public UnitClip<UISwitch> {
public:
    bool HideUIFlag = false;
    FIELDS(HideUIFlag)
    void OnStart() override {
        Post(MessageDefine::OnShowSkill, std::make_shared<BoolArg>(HideUIFlag));
        // Only a clip that hid the window has something to undo. One that shows it leaves `acted`
        // false, so GiveBack isn't called for it.
        acted = HideUIFlag;
    }
    void GiveBack() override {
        // A sequence that ran to its end leaves the window as its clips set it. One of 3 seconds
        // that stops at 1.2 may never reach the clip that shows the window again, so that is made
        // up for here.
        if (CutOff()) Post(MessageDefine::OnShowSkill, std::make_shared<BoolArg>(false));
    }
};

/// The same with the window's main part.
class BattleUIControl final : public UnitClip<BattleUIControl> {
public:
    bool hideBattleUI = false;
    FIELDS(hideBattleUI)
    void OnStart() override {
        Post(MessageDefine::HideBattleUI, std::make_shared<HideBattleUIArg>(hideBattleUI));
        acted = hideBattleUI;
    }
    void GiveBack() override {
        if (CutOff()) Post(MessageDefine::HideBattleUI, std::make_shared<HideBattleUIArg>(false));
    }
};

class ShowSpeedLine final : public ClipKind<ShowSpeedLine> {
public:
    void OnStart() override { Post(MessageDefine::ShowSpeedLine); }
};

/// Who isn't part of the skill hides or comes back, and the scene's masks move.
class BattleEffect final : public UnitClip<BattleEffect> {
public:
    bool hideOtherAvatar = false, showOtherAvatar = false;
    std::string sceneEffectName;
    FIELDS(hideOtherAvatar, showOtherAvatar, sceneEffectName)
    void OnStart() override {
        if (!Field()) return;
        acted = true;
        if (hideOtherAvatar) Field()->HideOtherAvatar();
        // Showing comes second, so it has the last word when both flags are set.
        if (showOtherAvatar) Field()->ShowOtherAvatar();
        if (!sceneEffectName.empty()) Post(MessageDefine::ShowSceneEffect, std::make_shared<ShowSceneEffectArg>(sceneEffectName));
    }
    void GiveBack() override {
        if (!CutOff() || !Field()) return;
        if (hideOtherAvatar) Field()->ShowOtherAvatar();
        // "BlackMask01_Show" is undone by "BlackMask01_Hide". A name without "_Show" posts nothing
        // here.
        if (size_t show = sceneEffectName.rfind("_Show"); show != std::string::npos)
            Post(MessageDefine::ShowSceneEffect, std::make_shared<ShowSceneEffectArg>(sceneEffectName.substr(0, show) + "_Hide"));
    }
};

/// An object of the scene plays a sequence.
class SceneEvent_PlayTimeLine final : public ClipKind<SceneEvent_PlayTimeLine> {
public:
    MessageDefine message{};
    std::string timeLineName;
    FIELDS(message, timeLineName)
    void OnStart() override {
        auto args = std::make_shared<SceneObjectEventArg>();
        args->message = message;
        args->timeLineName = timeLineName;
        // The clip's `message` is the event itself, and travels in the arguments as well.
        Post(message, args);
    }
};

constexpr float usualSeconds = 2, atOnce = 0.1f;

}  // namespace

void BattleUISpine::OnStart() {
    // Without a table row `acted` stays false, which also keeps OnStop from reading that row.
    if (!Field() || !Unit()->tableData) return;
    acted = true;
    Field()->ClearTargetAvatarMark();
    auto args = std::make_shared<PlayBattleUISpineArg>();
    args->name = Unit()->tableData->animID;
    args->fashionId = Unit()->avatarFashionID;
    args->heroId = Unit()->tableData->id;
    if (const auto* round = Field()->course.GetCurRoundInfo()) args->pos = round->hero().pos();
    Post(MessageDefine::PlaySpineAnim, args);
    if (isHideOtherAvater) Field()->HideTargetAvatar();
}

void BattleUISpine::OnStop() {
    // `acted` isn't cleared here, so GiveBack can still follow when the sequence stops.
    if (!acted || !Unit()) return;
    auto args = std::make_shared<PlayBattleUISpineArg>();
    args->end = true;
    args->name = Unit()->tableData->animID;
    args->fashionId = Unit()->avatarFashionID;
    args->heroId = Unit()->tableData->id;
    Post(MessageDefine::PlaySpineAnim, args);
    if (!Field()) return;
    // Showing first undoes the hiding of OnStart; the others are then hidden again, whatever
    // isHideOtherAvater says, until GiveBack shows them.
    Field()->ShowOtherAvatar();
    Field()->HideOtherAvatar();
}

void BattleUISpine::GiveBack() {
    if (Field()) Field()->ShowOtherAvatar();
}

void ChangeBackgroundColor::OnStart() {
    if (!Field()) return;
    BackGroundManager* scene = BackGroundManager::Instance();
    acted = true;
    // The default is written back to the field because OnStop fades out with the same value.
    // Without isTween the colour comes in 0.1 seconds but still takes tweenDeal to leave.
    if (tweenDeal == 0) tweenDeal = usualSeconds;
    scene->Tint({color.r, color.g, color.b, 255}, isTween ? tweenDeal : atOnce);
    if (!isHideProspect) return;
    scene->ShowOrHideBackGround(false);
    Field()->weather.SetWeatherVisable(false);
}

void ChangeBackgroundColor::OnStop() {
    // Clearing the flag makes a second stop do nothing.
    if (!std::exchange(acted, false)) return;
    BackGroundManager* scene = BackGroundManager::Instance();
    // With no weather the usual tint is reset. Under a weather it becomes this clip's colour,
    // unless isChangeWeatherColor is set, which leaves it untouched.
    if (!Field() || !Field()->weather.IsShown()) scene->SetUsualTint({});
    else if (!isChangeWeatherColor) scene->SetUsualTint({color.r, color.g, color.b, 255});
    scene->Untint(tweenDeal);
    if (!isHideProspect) return;
    scene->ShowOrHideBackGround(true);
    // The unit may have left the field by now; the background comes back even then.
    if (Field()) Field()->weather.SetWeatherVisable(true);
}

void RegisterShowClips() {
    Clip::Register<UISwitch>("UISwitch");
    Clip::Register<BattleUIControl>("BattleUIControl");
    Clip::Register<BattleUISpine>("BattleUISpine");
    Clip::Register<ShowSpeedLine>("ShowSpeedLine");
    Clip::Register<BattleEffect>("BattleEffect");
    Clip::Register<SceneEvent_PlayTimeLine>("SceneEvent_PlayTimeLine");
    Clip::Register<ChangeBackgroundColor>("ChangeBackgroundColor");
}

SCRIPT_ARGS(HideBattleUIArg, hide)
SCRIPT_ARGS(PlayBattleUISpineArg, name, end, pos, fashionId, heroId)
SCRIPT_ARGS(ShowSceneEffectArg, effectName)
SCRIPT_ARGS(SceneObjectEventArg, message, timeLineName)

}  // namespace Orvane
