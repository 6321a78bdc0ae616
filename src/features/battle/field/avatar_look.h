#pragma once

#include "platform/geometry.h"
#include "platform/object_template.h"
#include "platform/ref.h"
#include "platform/scene_object.h"
#include "platform/tween.h"

namespace Orvane {

class Avatar;

/// What a unit shows besides its poses: the mark of its turn, the mark of a possible target, flashes; and how it hides
/// while others have the stage.
class AvatarLook {
public:
    explicit AvatarLook(Avatar& avatar) : avatar(avatar) {}

    void MakeMarks();
    /// It is its turn. Dead units and god beasts show none.
    void SetCurAvatarMark(bool mark);
    void SetTargetAvatarMark(bool mark);
    bool IsMarkedAsTarget() const;
    SceneObject* TargetMark() const { return targetMark.Get(); }
    /// It has been chosen as a target.
    void SelectEffect();

    /// Despite its name, true shows the unit with all that belongs to it, and false hides it; `ShowAvater` is for the end of a skill.
    void HideAvater(bool show);
    void ShowAvater();
    /// A dead one falls at once, and goes.
    void PlayDeadAndHide();

    /// Lasting effects rest while the unit itself acts.
    void ShowOrHideAvaterEffect(bool show);
    void FlashColor(Color color, float flashTime);

    /// At a wave's end: turns white and fades.
    void ShowDeadEffect();
    void RemoveSelectEffect();

    void CameraFocusTarget();
    void CameraFocusSelf();

private:
    Ref<ObjectTemplate> ChosenMark() const;
    void SetShown(bool shown);

    Avatar& avatar;
    Ref<SceneObject> curAvatarMark, targetMark;
    WeakRef<SceneObject> selectEffect;
    Ref<Tween> flash, leaving;
};

}  // namespace Orvane
