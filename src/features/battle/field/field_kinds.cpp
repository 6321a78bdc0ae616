/*
 * Registers the battlefield's behaviours by name and calls the functions that register its clips,
 * camera kinds and background kinds.
 */
#include "battle/field/field_kinds.h"

#include "battle/field/avatar.h"
#include "battle/field/bullet.h"
#include "battle/field/clips.h"
#include "battle/field/prefab_effect.h"
#include "platform/field_reader.h"

namespace Orvane {

// The names are plain strings, so renaming a class doesn't change the name that it is registered
// under.
void RegisterFieldKinds() {
    Behaviour::Register<Avatar>("Avatar");
    Behaviour::Register<PrefabEffect>("PrefabEffect");
    Behaviour::Register<PrefabEffectReverse>("PrefabEffectReverse");
    Behaviour::Register<EffectChangeLayer>("EffectChangeLayer");
    Behaviour::Register<BindSpineBone>("BindSpineBone");
    Behaviour::Register<Bullet>("Bullet");
    Behaviour::Register<BulletEvent>("BulletEvent");
    RegisterHitClips();
    RegisterMoveClips();
    RegisterFlowClips();
    RegisterShowClips();
    RegisterCameraKinds();
    RegisterBackgroundKinds();
}

}  // namespace Orvane
