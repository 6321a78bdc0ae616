/*
 * Times the enemies of one lane. Tick lets a random wait run out and then leaves the lane due,
 * which stops that clock until the owner calls CreateEnemy; this draws the next wait and hands
 * over a running enemy. A second clock, running since Start, adds a step to the speed bonus that
 * later enemies get.
 */
#include "battle/mini_game/enemy_launcher.h"

#include "battle/mini_game/mini_avatar.h"
#include "data/level/mini_game_table.h"
#include "platform/clock.h"
#include "platform/random.h"

namespace Orvane {
namespace {

constexpr float firstAtMost = 2;

const MiniGameDataSet& Numbers() {
    return Tables::Get<MiniGameDataSet>();
}

}  // namespace

EnemyLauncher::EnemyLauncher(Vec3 from, int lane)
    : startPos(from), lane(lane), interval(Random::Float(0, firstAtMost)), addSpeedInterval(Numbers().GetFloatVal("add_speed_interval")),
      addSpeedRate(Numbers().GetFloatVal("add_speed_rate") / 100) {}

void EnemyLauncher::Tick() {
    if (!started) return;
    if (!due) {
        waited += Clock::Delta();
        due = waited > interval;
        if (due) waited = 0;
    }
    sinceAdd += Clock::Delta();
    if (sinceAdd <= addSpeedInterval) return;
    sinceAdd = 0;
    AddCreateEnemySpeed();
}

std::unique_ptr<MiniAvatar> EnemyLauncher::CreateEnemy() {
    // Cleared before anything can fail, so a lane whose draw brings nobody waits anew instead of
    // staying due.
    waited = 0;
    due = false;
    interval = Random::Float(Numbers().GetFloatVal("create_enemy_interval_down"), Numbers().GetFloatVal("create_enemy_interval_up"));
    const MiniGameEnemyData* kind = Numbers().RandomEnemyData();
    auto enemy = kind ? MiniAvatar::Create(kind->avatarname, static_cast<MiniAvatar::Type>(kind->avatartype)) : nullptr;
    if (!enemy) return nullptr;
    enemy->SetPosition(startPos);
    enemy->SetDirection(1);
    // With add_speed_rate 5 a step is 0.05, so after three steps an enemy gets 0.15; those already
    // running keep their speed.
    enemy->InitEnemyData(*kind, totalAddSpeedRate);
    enemy->SetCurIndex(lane);
    enemy->ChangeState(MiniAvatar::State::Run);
    return enemy;
}

}  // namespace Orvane
