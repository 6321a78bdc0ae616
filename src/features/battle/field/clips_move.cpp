#include <algorithm>
#include <vector>

#include "battle/field/clips.h"
#include "battle/field/field_kinds.h"
#include "data/hero/hero_tables.h"
#include "platform/clock.h"
#include "platform/field_reader.h"
#include "platform/log.h"

namespace Orvane {
namespace {

constexpr int inFront = 1000;      ///< of the target, while a unit strikes it
constexpr float duelHeight = 205;  ///< where the ground of every field lies
constexpr float secondsToFall = 0.3f;

/// The acting unit goes to its target and back. Leaders stay where they are.
class MovePlayable final : public UnitClip<MovePlayable> {
public:
    bool changeLayer = true;
    bool moveToTarget = false, teleport = false;
    Vec3 offset{-100, 0, 0};  ///< from the target, for a unit on the left
    bool moveBack = false, backTeleport = false;
    bool moveToCenter = false;  ///< the middle of the field instead of the target
    FIELDS(changeLayer, moveToTarget, teleport, offset, moveBack, backTeleport, moveToCenter)

    void OnStart() override {
        Avatar* unit = Unit();
        if (!Field() || unit->realPos.IsLeader()) return;
        from = unit->Place();
        if (moveToTarget) {
            acted = true;
            beside = unit->Sided(offset);
            const Avatar* target = unit->target.Get();
            // A confused one that strikes its own side turns round.
            if (target && target->TeamId() == unit->TeamId() && unit->Is(BattleState::Chaos)) {
                unit->SetDirection(1 - unit->originalDirection);
                beside = beside * -1;
            }
            unit->ChangeLayer((changeLayer && target ? target->AvatarAnimLayer() : -1) + inFront);
            if (teleport) unit->StandAt(Goal() + beside);
        } else if (moveBack && backTeleport) {
            unit->MoveBack();
        }
    }
    void OnFrame() override {
        Avatar* unit = Unit();
        if (!Field() || unit->realPos.IsLeader()) return;
        float part = duration > 0 ? static_cast<float>(Time() / duration) : 1;
        if (moveToTarget && !teleport) unit->StandAt(Lerp(from, Goal() + beside, part));
        if (moveBack && !backTeleport) {
            unit->StandAt(Lerp(from, unit->originalPos, part));
            if (part >= 1) unit->MoveBack();
        }
    }
    /// Whoever is stopped on its way goes home.
    void GiveBack() override {
        if (Field() && CutOff()) Unit()->MoveBack();
    }

private:
    Vec3 Goal() const { return moveToCenter ? BattleField::GetCenterPos() : Unit()->Goal(); }
    Vec3 from, beside;
};

/// A unit steps in front of the one that it guards, and back when it is over.
class ProtectPlayable final : public UnitClip<ProtectPlayable> {
public:
    bool changeLayer = true, moveToTarget = false, teleport = false;
    Vec3 offset{-100, 0, 0};  ///< from the guard to whom it guards, on the left
    FIELDS(changeLayer, moveToTarget, teleport, offset)

    void OnStart() override {
        Avatar* unit = Unit();
        const Avatar* guarded = unit ? unit->protextTarget.Get() : nullptr;
        if (!guarded || !moveToTarget) return;
        acted = true;
        from = unit->Place();
        if (changeLayer) unit->ChangeLayer(guarded->AvatarAnimLayer() + 1);
        if (teleport) OnFrame();
    }
    void OnFrame() override {
        Avatar* unit = Unit();
        const Avatar* guarded = unit ? unit->protextTarget.Get() : nullptr;
        if (!acted || !guarded) return;
        float part = teleport || duration <= 0 ? 1 : static_cast<float>(Time() / duration);
        unit->StandAt(Lerp(from, guarded->originalPos - unit->Sided(offset), part));
    }
    void GiveBack() override {
        if (!Field()) return;
        Unit()->SetAvatarAnimLayer(Unit()->layer);
        Unit()->MoveTweenBack(secondsToFall, Ease::OutQuad);
    }

private:
    Vec3 from;
};

/// Throws the target, or a whole side, into the air, and lets it fall. God beasts and heavy units stand firm.
class MoveTarget final : public UnitClip<MoveTarget> {
public:
    bool moveBack = false, moveBySpeed = false;
    bool isAllAvatar = false, containSelfAvatar = false;  ///< the other side, or everybody
    Vec3 movePos;                                         ///< where it goes in the clip's time, for a unit on the left that strikes
    Vec3 speed, acceleration;                             ///< or how it flies on from where it is
    Ease ease = Ease::InExpo;                             ///< of a whole side's fall
    FIELDS(moveBack, moveBySpeed, isAllAvatar, containSelfAvatar, movePos, speed, acceleration, ease)

    void OnStart() override {
        if (!Field()) return;
        thrown.clear();
        pace = Unit()->Sided(speed);
        if (isAllAvatar) {
            for (const auto& unit : containSelfAvatar ? Field()->GetAllAvatar() : Field()->GetEnemyAvatarByPos(Unit()->pos)) Throw(*unit);
        } else if (Avatar* target = Unit()->target.Get()) {
            Throw(*target);
        } else {
            LogSystem::Error("target lost");
        }
        if (moveBySpeed && isAllAvatar && !moveBack)
            for (const auto& [unit, from] : thrown)
                if (Flies(*unit)) unit->MoveTweenBack(duration * 0.5, ease == Ease::Unset ? Ease::InExpo : ease);
    }
    void OnFrame() override {
        if (moveBack || !Field() || (moveBySpeed && isAllAvatar)) return;
        float part = duration > 0 ? static_cast<float>(Time() / duration) : 1;
        for (const auto& [unit, from] : thrown) {
            if (!unit->field) continue;
            if (!moveBySpeed) {
                unit->Owner().SetWorldPosition(from + Unit()->Sided(movePos) * part);
            } else if (Flies(*unit)) {
                Vec3 place = unit->Place() + pace * Clock::Delta();
                place.y = std::max(place.y, unit->originalPos.y);
                unit->Owner().SetWorldPosition(place);
            }
        }
        pace = pace + Unit()->Sided(acceleration) * Clock::Delta();
    }
    /// Nobody stays in the air.
    void GiveBack() override {
        for (const auto& [unit, from] : thrown) {
            if (!unit->field) continue;
            if (unit->Place() != unit->originalPos) unit->MoveTweenBack(secondsToFall, Ease::InQuad);
            if (unit->states.Current() == StateType::Floated) unit->states.ChangeAvatarState(StateType::FallEnd);
        }
    }

private:
    static bool Flies(const Avatar& unit) { return unit.Place().y > unit.originalPos.y; }
    void Throw(Avatar& unit) {
        constexpr int heavy = 1;
        if (unit.IsWeather() || unit.IsGodBeast() || unit.states.Current() == StateType::Dead ||
            (unit.tableData && unit.tableData->bodyType == heavy))
            return;
        acted = true;
        thrown.emplace_back(&unit, unit.Place());
        unit.states.ChangeAvatarState(StateType::Floated);
        if (!moveBack) return;
        unit.MoveBack();
        unit.states.ChangeAvatarState(StateType::FallEnd);
    }
    std::vector<std::pair<Ref<Avatar>, Vec3>> thrown;  ///< and from where
    Vec3 pace;
};

}  // namespace

void MoveToCenter::OnStart() {
    if (!Field()) return;
    if (moveBack) return GiveBack();
    acted = true;
    Vec3 center = BattleField::GetMidCenterPos();
    center.y = duelHeight;
    Vec3 apart = Unit()->Sided({interval / 2, 0, 0});
    Unit()->MoveAssignPos(center - apart, -1);
    Field()->HideOtherAvatar();
    if (Avatar* target = Unit()->target.Get()) target->MoveAssignPos(center + apart, -1);
}

void MoveToCenter::GiveBack() {
    if (!Field()) return;
    Unit()->MoveBack();
    if (Avatar* target = Unit()->target.Get()) target->MoveBack();
    Field()->ShowOtherAvatar();
}

void RegisterMoveClips() {
    Clip::Register<MovePlayable>("MovePlayable");
    Clip::Register<ProtectPlayable>("ProtectPlayable");
    Clip::Register<MoveTarget>("MoveTarget");
    Clip::Register<MoveToCenter>("MoveToCenter");
}

}  // namespace Orvane
