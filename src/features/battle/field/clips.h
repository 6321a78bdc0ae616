#pragma once

#include <string>
#include <vector>

#include "battle/field/avatar_acts.h"
#include "battle/field/unit_clip.h"
#include "platform/camera.h"

namespace Orvane {

// The battle's kinds of clips that others than sequences must know.

/// The next act of the unit's skill meets its targets.
class AttackPlayable final : public UnitClip<AttackPlayable> {
public:
    AttackInfo attackInfo;
    FIELDS(attackInfo)
    void OnStart() override {
        if (Unit()) Unit()->acts.Attack(attackInfo, false);
    }
};

/// Fires a bullet with what the skill's next acts do.
class CreateBullet final : public UnitClip<CreateBullet> {
public:
    int bulletID = 0;
    Vec3 offset;
    bool needAutoRotation = true, isMultBullet = false, isOnlyShowBullet = false;
    std::vector<int> checkWeatherBulletList;  ///< these aren't worth it for a dead target
    FIELDS(bulletID, offset, needAutoRotation, isMultBullet, isOnlyShowBullet, checkWeatherBulletList)
    void OnStart() override;
};

/// The same with the bullet of the item that the player uses.
class ItemBullet final : public UnitClip<ItemBullet> {
public:
    AttackInfo attackInfo;
    int bulletID = 0;  ///< only to have it loaded in time
    Vec3 offset;
    bool needAutoRotation = true, isMultBullet = false, isOnlyShowBullet = false;
    FIELDS(attackInfo, bulletID, offset, needAutoRotation, isMultBullet, isOnlyShowBullet)
    void OnStart() override;
};

/// Attacker and target alone in the middle of the field, or back.
class MoveToCenter final : public UnitClip<MoveToCenter> {
public:
    bool moveBack = false;
    float interval = 0;  ///< between the two
    FIELDS(moveBack, interval)
    void OnStart() override;
    void GiveBack() override;
};

/// Tints the scene, for as long as it plays, or a weather's own tint until it is over.
class ChangeBackgroundColor final : public UnitClip<ChangeBackgroundColor> {
public:
    Color color{0, 0, 0, 0};
    bool isHideProspect = false;       ///< the scene goes altogether, weather too
    bool isTween = false;              ///< slowly, in `tweenDeal` seconds
    bool isChangeWeatherColor = true;  ///< false: in a weather, the tint stays
    float tweenDeal = 0;               ///< seconds; 0 is 2
    FIELDS(color, isHideProspect, isTween, isChangeWeatherColor, tweenDeal)
    void OnStart() override;
    void OnStop() override;
};

/// Where the camera looks while a skill runs, and how near.
class CameraControl final : public UnitClip<CameraControl> {
public:
    bool focusTarget = false, focusSelf = false, resetFocusTarget = false;
    int cameraFOV = static_cast<int>(Camera::standardField);  ///< below 1 leaves it
    bool immediate = false, needReOffset = false;
    Vec3 cameraOffset;  ///< for a unit on the left
    FIELDS(focusTarget, focusSelf, resetFocusTarget, cameraFOV, immediate, needReOffset, cameraOffset)
    void OnStart() override;
};

/// The hero's picture across the battle's window.
class BattleUISpine final : public UnitClip<BattleUISpine> {
public:
    bool isHideOtherAvater = true;
    FIELDS(isHideOtherAvater)
    void OnStart() override;
    void OnStop() override;
    void GiveBack() override;
};

/// Loads what a skill's sequence will need: sounds, effects, bullets and cut-ins, as far as the device has memory for it.
void PreloadSequence(const Sequence& sequence, const HeroMainTableData& row, int fashion);

/// Makes all kinds of this folder known to templates and sequences.
void RegisterFieldKinds();

}  // namespace Orvane
