/*
 * Puts copies of battle effects on a unit or at the centre of its side, and keeps those whose
 * autoDestroyTime is 0 in a map by path. A second call for a kept path uses the living copy again
 * instead of stacking another. Removal takes the entry out of the map before the copy is
 * destroyed, so the path is free for a new one at once.
 */
#include "battle/field/avatar_effects.h"

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/prefab_effect.h"
#include "platform/animation_player.h"
#include "platform/log.h"

namespace Orvane {
namespace {

constexpr int behindAll = -200, beforeAll = 200;
constexpr float secondsToLeave = 0.5f;

/// An effect with movements of its own begins them anew.
void Restart(SceneObject& effect, bool always) {
    // Comes before the early return, so this child is on even when the effect itself isn't
    // switched off and on.
    if (SceneObject* start = effect.Find("start")) start->SetActive(true);
    if (!always && !effect.Get<AnimationPlayer>()) return;
    effect.SetActive(false);
    effect.SetActive(true);
}

}  // namespace

Ref<ObjectTemplate> AvatarEffectCtrl::Find(const std::string& path) {
    return ResourceLoader::GetBattleEffect(path);
}

Ref<SceneObject> AvatarEffectCtrl::EffectInit(const Ref<ObjectTemplate>& from) {
    Ref<SceneObject> made = from ? from->Copy() : nullptr;
    if (!made) return nullptr;
    if (auto* prefab = made->Get<PrefabEffect>()) prefab->InitEffect();
    return made;
}

void AvatarEffectCtrl::AddBuffEffects(const std::string& path, const How& how) {
    auto kept = effects.find(path);
    // A kept copy may have left the scene already; then a fresh one takes its entry in the map.
    Ref<SceneObject> effect = kept != effects.end() && kept->second->IsAlive() ? kept->second : nullptr;
    if (!effect) {
        auto from = ResourceLoader::GetBattleEffect(path);
        effect = from ? from->Copy() : nullptr;
        if (!effect) return LogSystem::Error("BattleEffect not exit:      {0}", path);
        auto* prefab = effect->Get<PrefabEffect>();
        if (!prefab) return LogSystem::Error("This item need PrefabEffect component!      {0}", path);
        // Others aren't kept: each call copies them anew, and RemoveAvatarEffect can't reach them.
        if (prefab->autoDestroyTime == 0) effects[path] = effect;
        // Parent, position and mirroring are set for a new copy only; the layer below is worked
        // out on each call.
        if (how.place == Place::OnUnit) {
            effect->SetParent(avatar.EffectObj());
            effect->SetPosition({});
        } else {
            effect->SetWorldPosition(BattleField::GetSideCenterPos(avatar.realPos));
        }
        effect->SetScale({how.fixToward && avatar.realPos.OnRight() ? -1.f : 1.f, 1, 1});
    }
    int layer = how.place == Place::OnUnit ? avatar.AvatarAnimLayer() + 1 : how.place == Place::BehindSide ? behindAll : beforeAll;
    if (auto* prefab = effect->Get<PrefabEffect>()) prefab->InitEffect(layer);
    Restart(*effect, how.needReset);
}

void AvatarEffectCtrl::RemoveAvatarEffect(const std::string& path) {
    for (const std::string& name : {path, path + "_tick"})
        if (auto kept = effects.extract(name)) kept.mapped()->Destroy();
}

void AvatarEffectCtrl::RomoveAllAvaterEffect() {
    for (const auto& [path, effect] : std::exchange(effects, {})) effect->Destroy(secondsToLeave);
}

}  // namespace Orvane
