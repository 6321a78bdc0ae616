/*
 * Puts a battlefield unit under the mini game's own rules for health, movement, death and shots.
 * Create builds the unit from its prefab; a launcher then makes it an enemy through InitEnemyData,
 * while the archer keeps the defaults. Changes of health pass through the setters, which carry
 * them to the bar, and Tick turns spent health into death. A dead figure lasts until its time runs
 * out, and then asks its owner, through NeedDestroy, to drop it.
 */
#include "battle/mini_game/mini_avatar.h"

#include <algorithm>

#include "assets/resource_loader.h"
#include "battle/mini_game/mini_shots.h"
#include "battle/mini_game/numbers.h"
#include "data/level/mini_game_table.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "platform/log.h"
#include "toolkit/ui_panel.h"

namespace Orvane {
namespace {

// The result belongs to the caller; a copy without the wanted behaviour is destroyed here, since
// nobody else would hold it.
template <class T>
T* CreateShot(const std::string& name) {
    auto from = ResourceLoader::GetSkillEffectPrefab(name);
    Ref<SceneObject> object = from ? from->Copy() : nullptr;
    T* shot = object ? object->Get<T>() : nullptr;
    if (!shot) LogSystem::Error("the mini game has no {0}", name);
    if (!shot && object) object->Destroy();
    return shot;
}

}  // namespace

std::unique_ptr<MiniAvatar> MiniAvatar::Create(const std::string& name, Type type) {
    auto from = ResourceLoader::GetAvatar("Avatar_" + name + "_0");
    Ref<SceneObject> object = from ? from->Copy() : nullptr;
    Ref<Avatar> unit = object ? object->Get<Avatar>() : nullptr;
    if (!unit) {
        LogSystem::Error("the mini game has no unit {0}", name);
        return nullptr;
    }
    // The constructor is private, which make_unique can't reach, and it uses the unit unchecked,
    // so the test above must stay.
    return std::unique_ptr<MiniAvatar>(new MiniAvatar(name, type, unit));
}

MiniAvatar::MiniAvatar(std::string name, Type type, Ref<Avatar> made) : avatarName(std::move(name)), type(type), unit(std::move(made)) {
    if (unit->skeletonAnimation) unit->skeletonAnimation->SetData(ResourceLoader::GetBattleSpine(avatarName, 0));
    InitAvatarBar();
}

MiniAvatar::~MiniAvatar() {
    // The tween's callback holds a bare pointer to the figure, so it must end before the unit
    // does.
    if (flashing) flashing->Kill();
    unit->OnDestory();
    if (unit->IsAlive()) unit->Owner().Destroy();
}

/// Of all that floats above a unit only its health counts here.
void MiniAvatar::InitAvatarBar() {
    Component* bar = unit->BarPanel() ? unit->BarPanel()->UI() : nullptr;
    if (!bar) return;
    bar->SetVisible(true);
    hpBar = bar->Find<ProgressBar>("HpBar");
    for (const auto& part : bar->Children()) part->SetVisible(part.Get() == hpBar.Get());
    if (hpBar) SetMaxHp(100);
}

void MiniAvatar::InitEnemyData(const MiniGameEnemyData& data, float addSpeedRate) {
    // The row is kept by pointer for score and cost, so it must outlive the enemy.
    enemyData = &data;
    type = static_cast<Type>(data.avatartype);
    // A gain of 0.15 turns a table speed of 100 into 115.
    speed = (addSpeedRate + 1) * static_cast<float>(data.speed);
    SetMaxHp(data.hp);
    if (type == Type::Enemy_RedSangShi) AutoFlash({51, 0, 0, 255}, {255, 0, 0, 255});
    if (type == Type::Enemy_YellowSangShi) AutoFlash({51, 51, 0, 255}, {255, 235, 4, 255});
}

int MiniAvatar::GetScore() const {
    return enemyData ? enemyData->score : 0;
}
int MiniAvatar::GetCostHp() const {
    return enemyData ? enemyData->costhp : 0;
}

void MiniAvatar::SetMaxHp(int value) {
    hp = value;
    if (!hpBar) return;
    hpBar->SetMax(value);
    hpBar->SetValue(value);
}

void MiniAvatar::SetHp(int value) {
    hp = value;
    if (!hpBar) return;
    // The bar's maximum grows with the value but doesn't shrink: 150 on a bar of 100 makes it 150
    // of 150, and 30 after that shows 30 of 150.
    if (hpBar->Max() < value) hpBar->SetMax(value);
    hpBar->SetValue(value);
}

void MiniAvatar::DecHp(int lost) {
    // A blow of 30 against 20 leaves 0, not -10.
    SetHp(std::max(0, hp - lost));
}

/// Those of the nearer lanes stand before the others.
void MiniAvatar::SetCurIndex(int value) {
    lane = value;
    // Lane 0 gets layer 0, lane 2 gets -20.
    unit->SetAvatarAnimLayer(-10 * lane);
}

/// Special enemies glow and darken all the time.
void MiniAvatar::AutoFlash(Color origin, Color target) {
    Figure* figure = unit->skeletonAnimation.Get();
    if (!figure) return;
    if (flashing) flashing->Kill();
    figure->SetTint(origin);
    flashing = Tweens::FromTo<Color>(origin, target, 0.5f, [figure](Color color) { figure->SetTint(color); });
    constexpr int times = 999;
    flashing->Repeat(2 * times, true).For(figure);
}

void MiniAvatar::PlayTimeLine(const char* action, bool loop) {
    auto* director = unit->Owner().Get<Director>();
    if (!director) return;
    director->SetSequence(ResourceLoader::GetSkillEffectTimeLine("Avatar_" + avatarName + "_0", "Skill_" + avatarName + "_" + action));
    director->SetLoop(loop);
    director->Play();
}

void MiniAvatar::ChangeState(State next) {
    switch (next) {
        case State::Stand: PlayTimeLine("stand", true); break;
        case State::Run: PlayTimeLine("run", true); break;
        case State::Shot: PlayTimeLine("shot", true); break;
        case State::BeAtk: PlayTimeLine("atked", false); break;
        case State::Dead: PlayTimeLine("dead", false); break;
    }
    state = next;
}

void MiniAvatar::OnDead() {
    ChangeState(State::Dead);
    if (hpBar) hpBar->SetVisible(false);
}

void MiniAvatar::Tick() {
    // The time of strong shots runs down while he shoots; in another state it stands still.
    if (state == State::Shot) superBulletTime = std::max(0.f, superBulletTime - Clock::Delta());
    if (state == State::Run) SetPosition(GetPosition() - Vec3{speed * Clock::Delta(), 0, 0});
    if (!IsDead()) {
        // The blow itself doesn't kill: whatever takes health, death comes at the next Tick, and
        // the countdown below begins with the one after.
        if (hp <= 0) OnDead();
        return;
    }
    destoryTime -= Clock::Delta();
    if (destoryTime <= 0) needDestroy = true;
}

void MiniAvatar::OnHit(HitType hitType) {
    unit->look.FlashColor({}, 0.1f);
    const char* damage = hitType == HitType::NormalBullet  ? "normal_bullet_hit"
                         : hitType == HitType::SuperBullet ? "super_bullet_hit"
                         : hitType == HitType::Bomb        ? "bomb_hit"
                                                           : nullptr;
    // Train has no entry, so such a hit flashes without taking health.
    if (damage) DecHp(Numbers().GetIntVal(damage));
}

bool MiniAvatar::CheckOutOfView() {
    // At 0 or less it's marked for removal but not dead, so it brings no score.
    if (GetPosition().x > 0) return false;
    needDestroy = true;
    return true;
}

void MiniAvatar::StartSuperBullet() {
    // Set, not added: a second gift restarts the time.
    superBulletTime = Numbers().GetFloatVal("super_bullet_time");
}

MiniBullet* MiniAvatar::CreateBullet() {
    SceneObject* from = unit->Owner().Find("ShotPoint");
    if (!from) return nullptr;
    bool strong = superBulletTime > 0;
    auto* bullet = CreateShot<MiniBullet>(strong ? "Bullet_MiniGame02" : "Bullet_MiniGame01");
    // The bullet keeps the lane of this moment, so he may change lanes without turning it aside.
    if (bullet) bullet->Init(from->WorldPosition(), lane, strong ? MiniBullet::Type::Super : MiniBullet::Type::Normal);
    return bullet;
}

MiniBomb* MiniAvatar::CreateBomb() {
    auto* bomb = CreateShot<MiniBomb>("Bullet_MiniGameBomb");
    if (bomb) bomb->Init(GetPosition());
    return bomb;
}

}  // namespace Orvane
