/*
 * Plays the blows of a unit's skill, one act at a time. SetActEvent leaves an act in actEvent;
 * Attack, DivAttackFin, CreateBullet or Release takes it out, and all of these but Release ask the
 * field's course for what follows. Each hit is handed to the AvatarActs of the unit it meets,
 * where Attacked shows the blow and OnHit lets its consequences happen. Bullets carry hits away
 * from here and are held weakly, so that those still flying can be ended together.
 */
#include "battle/field/avatar_acts.h"

#include <algorithm>
#include <map>

#include "assets/resource_loader.h"
#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "battle/field/bullet.h"
#include "battle/field/prefab_effect.h"
#include "data/hero/hero_tables.h"
#include "data/skill/effect_table.h"
#include "platform/log.h"
#include "platform/random.h"
#include "protocol/battle_event.pb.h"

namespace Orvane {
namespace {

using GameBattleMsg::SkillEvent_Act;
using GameBattleMsg::SkillEvent_Hit;

constexpr int hitOrder = 2000;
constexpr int mostActs = 999;  ///< that one bullet may carry

}  // namespace

AvatarActs::AvatarActs(Avatar& avatar) : avatar(avatar) {}
AvatarActs::~AvatarActs() = default;

// The act before has to be used up by now, as this replaces it with all its hits.
void AvatarActs::SetActEvent(const SkillEvent_Act& act) {
    actEvent = std::make_unique<SkillEvent_Act>(act);
}

void AvatarActs::Attack(const AttackInfo& attackInfo, bool isSimulatehHit) {
    if (!avatar.field) return;
    // Kept as a reference because a hit can take this unit off the field, which clears
    // avatar.field, and the replay must still be told to go on at the end.
    BattleField& field = *avatar.field;
    // A real blow uses the act up before the replay brings the next one.
    auto taken = isSimulatehHit ? nullptr : std::exchange(actEvent, nullptr);
    if (SkillEvent_Act* act = isSimulatehHit ? actEvent.get() : taken.get()) {
        for (SkillEvent_Hit& hit : *act->mutable_hitlist()) {
            Ref<Avatar> target = field.GetAvatarByPos(hit.targetpos());
            if (!target) continue;
            // An act that is no attack has its consequences without flash or flinch. A simulated
            // hit is the reverse: it shows the look and leaves act, record and replay alone.
            if (act->isatk()) target->acts.Attacked(attackInfo, hit, isSimulatehHit);
            if (!isSimulatehHit) target->acts.OnHit(hit);
        }
    }
    if (!isSimulatehHit) field.course.ContinueParseSkillPeriod(false);
}

// Leaves the act in place, so several calls can share it until DivAttackFin drops it and lets the
// replay go on.
void AvatarActs::DivAttack(const AttackInfo& attackInfo) {
    if (!actEvent || !avatar.field) return;
    for (SkillEvent_Hit& hit : *actEvent->mutable_hitlist()) {
        Ref<Avatar> target = avatar.field->GetAvatarByPos(hit.targetpos());
        if (!target) continue;
        target->acts.Attacked(attackInfo, hit, false);
        target->acts.OnHit(hit);
    }
}

void AvatarActs::DivAttackFin() {
    actEvent = nullptr;
    if (avatar.field) avatar.field->course.ContinueParseSkillPeriod(false);
}

// Just the consequences, without flash, pose or effect. It does not ask the course to continue.
void AvatarActs::Release() {
    auto act = std::exchange(actEvent, nullptr);
    if (!act || !avatar.field) return;
    for (SkillEvent_Hit& hit : *act->mutable_hitlist())
        if (Ref<Avatar> target = avatar.field->GetAvatarByPos(hit.targetpos())) target->acts.OnHit(hit);
}

void AvatarActs::CreateBullet(const Shot& shot) {
    if (!avatar.field) return;
    const BulletTableData* row = Tables::Get<BulletDataSet>().bulletList.Find(shot.bulletID);
    if (!row) return LogSystem::Error("Can not find bullet with ID:{0}", shot.bulletID);
    auto shoot = [&](std::shared_ptr<Bullet::Load> load) {
        if (Bullet* bullet = Bullet::Create(*row)) {
            bullet->InitBullet(*row, avatar, std::move(load), shot);
            AddBullet(bullet);
        }
    };
    if (shot.isOnlyShow) return shoot(std::make_shared<Bullet::Load>());
    if (!actEvent) return;

    // Each bullet carries the blows of several acts. Those are fetched now, as the skill itself won't show them.
    auto load = std::make_shared<Bullet::Load>();
    // Each round takes the waiting act, and the call to the course may bring the next one into
    // actEvent. With hitTimes of 3 up to three acts are loaded, fewer if no further act comes.
    for (int turns = shot.isMultBullet ? mostActs : row->hitTimes; turns > 0 && actEvent; --turns) {
        auto act = std::exchange(actEvent, nullptr);
        for (SkillEvent_Hit& hit : *act->mutable_hitlist()) load->hits.push_back(std::move(hit));
        // Moving the hits out does not shorten the list, so its size is still the number of hits
        // in this act.
        load->hitCount.push_back(act->hitlist_size());
        load->isAtk = act->isatk();
        avatar.field->course.ContinueParseSkillPeriod(true);
    }
    bool area = row->prefabType == "bomb" || row->prefabType == "midbomb";
    // Counts tell an area bullet which hits belong together: acts with 2 and 3 hits give five hits
    // and the counts 2, 3. The other kinds go without them, as a split by target would make them
    // wrong.
    if (!area) load->hitCount.clear();
    if (area || shot.isMultBullet) return shoot(load);
    // One bullet for each target, in the order of their positions: hits on 3, 1, 3 become a bullet
    // to 1 with one hit and a bullet to 3 with two.
    std::map<int, std::shared_ptr<Bullet::Load>> byTarget;
    for (SkillEvent_Hit& hit : load->hits) {
        auto& own = byTarget[hit.targetpos()];
        if (!own) {
            own = std::make_shared<Bullet::Load>();
            own->isAtk = load->isAtk;
        }
        own->hits.push_back(std::move(hit));
    }
    for (const auto& [target, own] : byTarget) shoot(own);
}

void AvatarActs::AddBullet(Bullet* bullet) {
    // Bullets that are gone are swept out here, so the list does not grow through the battle.
    std::erase_if(bulletList, [](const auto& one) { return !one; });
    bulletList.emplace_back(bullet);
}

void AvatarActs::RemoveAllBullet() {
    // The list is emptied before the loop, because a bullet's end can bring blows that touch
    // bulletList again.
    for (const auto& one : std::exchange(bulletList, {}))
        if (Ref<Bullet> bullet = one.Get()) bullet->BulletEnd();
}

bool AvatarActs::HasBulletsWithHits() const {
    return std::ranges::any_of(bulletList, [](const auto& one) { return one && one.Get()->HasHits(); });
}

void AvatarActs::OnHit(SkillEvent_Hit& hit) {
    Ref<Avatar> keep = &avatar;  // what happens may take the unit off the field
    if (avatar.field) avatar.field->course.ParsePeriod(*hit.mutable_hitperiod());
    avatar.UpdateAvatarBar(false);
}

void AvatarActs::Attacked(const AttackInfo& attackInfo, const SkillEvent_Hit& hit, bool isSimulatehHit) {
    if (attackInfo.flashTime > 0) avatar.look.FlashColor(attackInfo.flashColor, attackInfo.flashTime);
    React(attackInfo.AtkedAction);
    if (!attackInfo.hitEffectName.empty()) ShowHitEffect(attackInfo, hit);
    // A simulated hit has changed nothing in the record, so the bar has nothing new to show.
    if (!isSimulatehHit) avatar.UpdateAvatarBar(false);
}

void AvatarActs::React(const std::string& action) {
    StateType now = avatar.states.Current();
    // In the air an empty action floats again and does not flinch as on the ground, and add_atk or
    // floated change nothing. The light flinch is taken in either case.
    bool flies = now == StateType::Floated || now == StateType::FloatedAttacked;
    if (action == "atked_light") {
        avatar.states.ChangeAvatarState(StateType::Atked_Light);
    } else if (action.empty()) {
        avatar.states.ChangeAvatarState(flies ? StateType::Floated : StateType::Atked);
    } else if (action == "add_atk" && !flies) {
        avatar.states.ChangeAvatarState(StateType::Atked);
    } else if (action == "floated" && !flies) {
        avatar.states.ChangeAvatarState(StateType::Floated);
        avatar.states.ChangeAvatarState(StateType::FallEnd);
    }
}

void AvatarActs::ShowHitEffect(const AttackInfo& attackInfo, const SkillEvent_Hit& hit) {
    Ref<SceneObject> effect = AvatarEffectCtrl::EffectInit(ResourceLoader::GetHitEffect(attackInfo.hitEffectName));
    if (!effect) return LogSystem::Error("No Find Effect/HitEffect/{0}", attackInfo.hitEffectName);
    Vec3 offset = attackInfo.hitEffectOffset;
    if (avatar.realPos.OnRight()) offset.x = -offset.x;
    effect->SetWorldPosition(avatar.BodyCenter() + offset);
    const Avatar* source = avatar.field ? avatar.field->GetAvatarByPos(hit.sourcepos()) : nullptr;
    bool fromRight = source && source->Place().x > avatar.Place().x;
    // One random number drives both size and turn: 0.1 gives a scale of 1.1 and a rotation of 50.
    // Without a known source the effect faces as if the blow came from the left.
    float other = Random::Float(-0.2f, 0.2f), size = attackInfo.randomScale ? 1 + other : 1;
    effect->SetScale({fromRight ? -size : size, size, 1});
    if (attackInfo.randomRotate) effect->SetRotation({0, 0, other * 500});
    if (auto* prefab = effect->Get<PrefabEffect>()) prefab->InitEffect(hitOrder);
}

}  // namespace Orvane
