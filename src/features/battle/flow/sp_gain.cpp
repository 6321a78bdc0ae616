/*
 * Plays the lights that show a unit gaining skill points, and posts an event when each light is
 * done. Both ways swap in a new light above the unit, start a tween and post at its end. If no
 * light can be made, the event goes out at once, so listeners hear of the gain without one.
 */
#include "battle/flow/sp_gain.h"

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/prefab_effect.h"
#include "data/constant_table.h"
#include "engine/event_system.h"
#include "platform/tween.h"

namespace Orvane {
namespace {

constexpr Vec3 bar{645, -15, 0};

/// In place of the last one.
void Replace(Ref<SceneObject>& light, const char* effect, const Avatar& unit) {
    if (light) light->Destroy();
    Ref<ObjectTemplate> from = ResourceLoader::GetBattleEffect(effect);
    light = from ? from->Copy() : nullptr;
    if (!light) return;
    if (auto* prefab = light->Get<PrefabEffect>()) prefab->InitEffect(1);
    // The body's height over its present place is added to the home position, so the light appears
    // there even if the unit has moved away.
    light->SetWorldPosition(unit.originalPos + (unit.BodyCenter() - unit.Place()));
}

void Post(MessageDefine event) {
    EventSystem::Instance()->PostEvent(event);
}

float WayTime() {
    return ConstantDataTool::GetFloatVal("battle_huilan_time");
}

}  // namespace

SpGain::~SpGain() {
    // Tweens go first, because their callbacks hold this object.
    for (const auto& way : {staying, flying})
        if (way) way->Kill();
    for (const auto& light : {addSpObjGod, addSpObj})
        if (light) light->Destroy();
}

void SpGain::OnRoundStart(const Avatar& unit) {
    Replace(addSpObjGod, "huilan_test", unit);
    if (!addSpObjGod) return Post(MessageDefine::OnGodBeastGainSP);
    staying = Tweens::After(2 * WayTime(), [this] {
        // The field is emptied before the event, so the destructor finds no light to destroy
        // twice.
        if (auto light = std::exchange(addSpObjGod, nullptr)) light->Destroy();
        Post(MessageDefine::OnGodBeastGainSP);
    });
    staying->For(addSpObjGod.Get());
}

void SpGain::OnSkill(const Avatar& unit) {
    Replace(addSpObj, "huilan", unit);
    if (!addSpObj) return Post(MessageDefine::OnSkillGainSP);
    flying =
        Tweens::FromTo<Vec3>(addSpObj->WorldPosition(), bar, WayTime(), [light = addSpObj](Vec3 place) { light->SetWorldPosition(place); });
    flying->SetEase(Ease::InCubic).For(addSpObj.Get()).OnComplete([this] {
        if (auto light = std::exchange(addSpObj, nullptr)) light->Destroy();
        Post(MessageDefine::OnSkillGainSP);
    });
}

}  // namespace Orvane
