/*
 * Moves the archer's bullets and settles what they and the bombs reach. A bullet goes from Init
 * straight into flight, then through a short burst, or past the screen's edge, to its end; the
 * game's loop calls Tick before CheckHit and destroys what is over. A bomb stays where it is put
 * and keeps no record of whom it has hit, so the loop asks it once per enemy.
 */
#include "battle/mini_game/mini_shots.h"

#include <cmath>

#include "battle/mini_game/mini_avatar.h"
#include "battle/mini_game/numbers.h"
#include "data/level/mini_game_table.h"
#include "platform/clock.h"
#include "platform/field_reader.h"

namespace Orvane {
namespace {

void Show(const Ref<SceneObject>& part, bool shown) {
    if (part) part->SetActive(shown);
}

}  // namespace

void MiniBullet::Init(Vec3 from, int newLane, Type newType) {
    lane = newLane;
    type = newType;
    speed = Numbers().GetIntVal("speed_bullet");
    Owner().SetWorldPosition(from);
    // Hidden first, so that Fly starts from a known state whatever the prefab shows.
    for (const auto& part : {chargeObj, flyObj, boomObj}) Show(part, false);
    Fly();
}

void MiniBullet::Fly() {
    Show(flyObj, true);
    state = State::Fly;
}

void MiniBullet::Tick() {
    if (state == State::Fly) {
        Owner().SetWorldPosition(Owner().WorldPosition() + Vec3{static_cast<float>(speed) * Clock::Delta(), 0, 0});
        if (IsOutOfView()) BulletEnd();
    } else if (state == State::Boom) {
        boomTime -= Clock::Delta();
        if (boomTime <= 0) BulletEnd();
    }
}

bool MiniBullet::IsOutOfView() const {
    return Owner().WorldPosition().x > Numbers().GetFloatVal("bullet_out_of_view");
}

bool MiniBullet::CheckHit(const MiniAvatar& enemy) {
    if (enemy.IsDead() || state != State::Fly || enemy.CurIndex() != lane) return false;
    // Just the distance along the lane counts: with a limit of 50, 49 hits and 50 doesn't.
    if (std::abs(Owner().WorldPosition().x - enemy.GetPosition().x) >= Numbers().GetFloatVal("bullet_check_dis")) return false;
    Boom();
    return true;
}

void MiniBullet::Boom() {
    Show(flyObj, false);
    // Without a burst to show, it ends in the frame of the hit.
    if (!boomObj) return BulletEnd();
    Show(boomObj, true);
    state = State::Boom;
}

void MiniBullet::BulletEnd() {
    Show(boomObj, false);
    state = State::End;
}

void MiniBomb::Boom() {
    Show(boomObj, true);
    isBoomed = true;
}

void MiniBomb::Tick() {
    boomTime -= Clock::Delta();
    if (boomTime <= 0) needDestroy = true;
}

bool MiniBomb::CheckHit(const MiniAvatar& enemy) const {
    if (enemy.IsDead()) return false;
    Vec3 way = enemy.GetPosition() - Owner().WorldPosition();
    float radius = Numbers().GetFloatVal("bomb_check_dis");
    // Squares spare the root: a way of (30, 40, 0) gives 2500, which is inside a radius of 60 with
    // its 3600.
    return way.x * way.x + way.y * way.y + way.z * way.z < radius * radius;
}

void RegisterMiniGameKinds() {
    Behaviour::Register<MiniBullet>("MiniBullet");
    Behaviour::Register<MiniBomb>("MiniBomb");
}

}  // namespace Orvane
