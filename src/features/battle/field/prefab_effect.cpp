/*
 * Fits effects to the unit or layer they belong to: draw order, sounds, lifetime, direction, and
 * an object held on a figure's joint. The behaviours work independently, and those that look
 * upward for an Avatar do nothing without one.
 */
#include "battle/field/prefab_effect.h"

#include <cmath>

#include "battle/field/avatar.h"
#include "media/sound_components.h"

namespace Orvane {

void PrefabEffect::OnStarted() {
    if (autoDestroyTime > 0) Owner().Destroy(autoDestroyTime);
}

void PrefabEffect::InitEffect(int newLayer) {
    layer = newLayer;
    // The template's orders are noted once, so a later call starts from them and not from the last
    // result: a part of order 3 gets 13 in layer 10, then 23 in layer 20.
    if (parts.empty()) {
        for (Sprite* sprite : Owner().GetAll<Sprite>()) parts.emplace_back(sprite, sprite->SortingOrder());
        for (const auto& one : particle)
            if (one) parts.emplace_back(one.Get(), one->SortingOrder());
    }
    for (const auto& [part, own] : parts)
        if (Drawable* shown = part.Get()) shown->SetSortingOrder(needSeparateLayer ? own + layer : layer);
    for (AutoPlaySound* sound : Owner().GetAll<AutoPlaySound>()) sound->PlayAll(&Owner());
}

void PrefabEffectReverse::OnStarted() {
    const auto* unit = Owner().GetUpward<Avatar>();
    if (!unit) return;
    for (const auto& one : particle) {
        if (!one) continue;
        Vec3 scale = one->Owner().Scale();
        // Going through the absolute value gives the same direction whatever sign the template
        // has.
        one->Owner().SetScale({unit->realPos.OnRight() ? -std::abs(scale.x) : std::abs(scale.x), scale.y, scale.z});
    }
}

void EffectChangeLayer::OnStarted() {
    const auto* unit = Owner().GetUpward<Avatar>();
    if (!unit) return;
    auto shift = [&](const auto& parts) {
        for (const auto& part : parts)
            if (part) part->SetSortingOrder(part->SortingOrder() + unit->layer);
    };
    shift(BeforeAvatar_Renderer);
    shift(AfterAvatar_Renderer);
    shift(BeforeAvatar_Particle);
    shift(AfterAvatar_Particle);
}

void BindSpineBone::OnLateUpdate() {
    SceneObject* held = bindObj.Get();
    if (!held || !bindSwitch || !skeletonAnimation) return;
    auto joint = skeletonAnimation->JointPosition(boneName);
    if (!joint) return;
    const SceneObject& body = skeletonAnimation->Owner();
    // The x and y of the offset turn and scale with the figure, while z is added in the world.
    Vec2 at = body.ToWorld() * (*joint + Vec2{offset.x, offset.y});
    held->SetWorldPosition({at.x, at.y, body.WorldPosition().z + offset.z});
}

}  // namespace Orvane
