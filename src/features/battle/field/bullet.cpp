/*
 * Takes a bullet through charging, flight and burst, and hands the hits it carries to their
 * targets. InitBullet sets it up and starts the first stage; a stage whose part is missing passes
 * straight on, so a bare bullet created on its target runs to its end within that call. Otherwise
 * OnUpdate ends the flight, and animation events reaching BulletEvent::OnCall move it on or let
 * hits land. Hits wait in the Load, and BulletEnd deals out those that the animations haven't
 * called for.
 */
#include "battle/field/bullet.h"

#include <cmath>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/prefab_effect.h"
#include "data/skill/effect_table.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "protocol/battle_event.pb.h"

namespace Orvane {

using GameBattleMsg::SkillEvent_Hit;

Bullet::Load::Load() = default;
Bullet::Load::~Load() = default;

// Works on a copy of the template; a copy that has no Bullet on it is destroyed again, so a failed
// call leaves no stray object.
Bullet* Bullet::Create(const BulletTableData& row) {
    auto from = ResourceLoader::GetSkillEffectPrefab(row.prefabName);
    Ref<SceneObject> object = from ? from->Copy() : nullptr;
    auto* bullet = object ? object->Get<Bullet>() : nullptr;
    if (!bullet) LogSystem::Error("there is no bullet {0}", row.prefabName);
    if (!bullet && object) object->Destroy();
    return bullet;
}

// Reads bulletTableData, load and, for a bomb, the object's present position, so InitBullet sets
// the first two before this call and moves the object only after it. The first waiting hit is
// looked at, not taken.
Vec3 Bullet::Aim(const Avatar& owner) {
    Vec3 side = BattleField::GetTargetCenterPos(owner.realPos);
    if (bulletTableData->prefabType == "bomb") return side + owner.Sided(Owner().Position());
    if (bulletTableData->prefabType == "midbomb") return BattleField::GetCenterPos();
    if (!HasHits()) return side;
    const Avatar* target = BattleField::Current() ? BattleField::Current()->GetAvatarByPos(load->hits.front().targetpos()) : nullptr;
    return target ? target->BodyCenter() : side;
}

void Bullet::InitBullet(const BulletTableData& row, Avatar& owner, std::shared_ptr<Load> newLoad, const AvatarActs::Shot& newShot,
                        bool keepPos) {
    bulletTableData = &row;
    load = std::move(newLoad);
    shot = newShot;
    shooter = &owner;
    bool area = row.prefabType == "bomb" || row.prefabType == "midbomb";
    targetPos = Aim(owner);
    // A fixed one has its place in the template, for a unit on the left.
    Vec3 offset = row.prefabType == "fixedpoint" ? owner.Sided(Owner().Position()) : shot.offset;
    // Area bullets start at their aim whatever CreateOnTarget says; others start at the shooter
    // without it. A follow-up bullet keeps the place that NextBullet gave it.
    if (!keepPos) Owner().SetWorldPosition(area ? targetPos : (row.CreateOnTarget ? targetPos : owner.Place()) + offset);
    if (owner.realPos.OnRight() && (row.prefabType == "bomb" || row.prefabType == "OnlyRotate")) Owner().SetRotation({0, 180, 0});
    if (auto* prefab = Owner().Get<PrefabEffect>()) prefab->InitEffect();
    for (const auto& part : {chargeObj, flyObj, boomObj})
        if (part) part->SetActive(false);
    for (const auto& event : bulletEvetn)
        if (event) event->bulletScript = this;
    Charge();
}

void Bullet::Charge() {
    if (!chargeObj) return Fly();
    chargeObj->SetActive(true);
}

void Bullet::Fly() {
    if (chargeObj) chargeObj->SetActive(false);
    if (flyObj) flyObj->SetActive(true);
    startFly = !bulletTableData->CreateOnTarget;
    startPos = Owner().WorldPosition();
    flown = 0;
    // Whoever is created on the target bursts there; without a flight part nothing else would tell it to.
    if (!startFly && !flyObj) Boom();
}

void Bullet::OnUpdate() {
    if (!startFly) return;
    Vec3 way = targetPos - startPos;
    float whole = std::sqrt(way.x * way.x + way.y * way.y + way.z * way.z);
    // Speed is in units a second and at least 1, so a row with 0 still arrives. With way (300,
    // 400, 0) whole is 500: speed 1000 takes half a second, at an angle of about 53 degrees.
    flown += Clock::Delta() * static_cast<float>(std::max(bulletTableData->speed, 1));
    if (shot.needAutoRotation && whole > 1) Owner().SetRotation({0, 0, std::atan2(way.y, way.x) * 180 / 3.14159265f});
    // If start and target coincide, whole is 0 and this holds at once, which keeps the division
    // below from running.
    bool there = flown >= whole;
    Owner().SetWorldPosition(there ? targetPos : startPos + way * (flown / whole));
    if (!there) return;
    startFly = false;
    Boom();
}

void Bullet::Boom() {
    if (flyObj) flyObj->SetActive(false);
    if (!boomObj) return BulletEnd();
    boomObj->SetActive(true);
}

void Bullet::BulletEnd() {
    // The flight's end and an animation event can both lead here; only the first call counts. The
    // reference below keeps the bullet alive while the remaining hits run, which skip Attacked
    // because they come without attackInfo.
    if (std::exchange(ended, true)) return;
    Ref<Bullet> keep = this;
    startFly = false;
    while (HasHits()) OnHit(nullptr, false, 0);
    Owner().Destroy();
}

// With hitCount {3, 2} a simulated call shows the first three hits and leaves everything in place;
// the real one takes those three and leaves {2}. An empty hitCount means one hit a call.
void Bullet::BulletHit(const AttackInfo& attackInfo, bool isSimulatehHit) {
    if (!load) return;
    Ref<Bullet> keep = this;
    int count = load->hitCount.empty() ? 1 : load->hitCount.front();
    if (!load->hitCount.empty() && !isSimulatehHit) load->hitCount.pop_front();
    for (int i = 0; i < count; ++i) OnHit(&attackInfo, isSimulatehHit, static_cast<size_t>(i));
}

void Bullet::OnHit(const AttackInfo* attackInfo, bool isSimulatehHit, size_t index) {
    if (!isSimulatehHit) index = 0;
    if (index >= load->hits.size()) return;
    SkillEvent_Hit taken;
    SkillEvent_Hit& hit = isSimulatehHit ? load->hits[index] : taken;
    if (!isSimulatehHit) {
        // Moved out first, so the hit stays valid if the calls below change the queue. It is used
        // up even when its target isn't found.
        taken = std::move(load->hits.front());
        load->hits.pop_front();
    }
    Ref<Avatar> target = BattleField::Current() ? BattleField::Current()->GetAvatarByPos(hit.targetpos()) : nullptr;
    if (!target) return;
    if (attackInfo) {
        AttackInfo look = *attackInfo;
        if (!load->isAtk) look.AtkedAction = "add_buff";  // help doesn't hurt
        target->acts.Attacked(look, hit, isSimulatehHit);
    }
    if (!isSimulatehHit) target->acts.OnHit(hit);
}

// The new bullet is placed before InitBullet because Fly reads its starting point from there.
// Giving the load away leaves BulletEnd nothing to deal out; if no follow-up is made, this bullet
// deals out the rest itself.
void Bullet::NextBullet() {
    Avatar* owner = shooter.Get();
    Bullet* next = shot.isMultBullet && HasHits() && owner && owner->field ? Create(*bulletTableData) : nullptr;
    if (next) {
        next->Owner().SetWorldPosition(Owner().WorldPosition());
        next->InitBullet(*bulletTableData, *owner, std::exchange(load, nullptr), shot, true);
        owner->acts.AddBullet(next);
    }
    BulletEnd();
}

bool BulletEvent::OnCall(std::string_view operation, const std::string& text) {
    Ref<Bullet> bullet = bulletScript.Get();
    if (operation == "BulletHit" || operation == "SimulateBulletHit") {
        size_t bar = text.find('|');
        AttackInfo info;
        info.hitEffectName = text.substr(0, bar);
        // "fire|down" gives the reaction "down"; "fire" and "fire|" fall back on the part's own
        // AtkedAction.
        info.AtkedAction = bar == std::string::npos || bar + 1 == text.size() ? AtkedAction : text.substr(bar + 1);
        info.flashTime = 0;
        if (bullet) bullet->BulletHit(info, operation == "SimulateBulletHit");
    } else if (operation == "ChargeEnd") {
        if (bullet) bullet->Fly();
    } else if (operation == "BoomEnd") {
        if (bullet) bullet->BulletEnd();
    } else if (operation == "NextBullet") {
        if (bullet) bullet->NextBullet();
    } else if (operation == "CheckDead") {
        if (BattleField* field = BattleField::Current()) field->CheckAvatarsDead();
    } else {
        return false;
    }
    return true;
}

}  // namespace Orvane
