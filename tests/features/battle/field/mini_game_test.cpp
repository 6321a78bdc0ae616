/*
 * Checks the mini game's shots, bombs and enemy lanes without its own game loop. The tests run the
 * world frame by frame and call Tick on shots, lanes and enemies themselves, then ask for hits,
 * health and whether an enemy has left the view. Each line in the log counts as a failure.
 */
#include <gtest/gtest.h>

#include "battle/mini_game/enemy_launcher.h"
#include "battle/mini_game/mini_avatar.h"
#include "battle/mini_game/mini_shots.h"
#include "field_world.h"

namespace Orvane {
namespace {

struct GameWorld : FieldWorld {
    GameWorld() { RegisterMiniGameKinds(); }
    // Hides the Put of FieldWorld: the enemy belongs to the caller and isn't added to the field.
    // Lane 0 lies at y 114, lane 1 at 314.
    std::unique_ptr<MiniAvatar> Put(int lane, float x) {
        auto enemy = MiniAvatar::Create("grik", MiniAvatar::Type::Enemy_Normal);
        enemy->SetCurIndex(lane);
        enemy->SetPosition({x, 114 + 200.f * static_cast<float>(lane), 0});
        return enemy;
    }
};

TEST(MiniGame, ShotsMeetTheirLaneAndBombsAll) {
    GameWorld world;
    auto archer = MiniAvatar::Create("sylva", MiniAvatar::Type::MainRole);
    ASSERT_TRUE(archer);
    archer->SetPosition({200, 130, 0});
    auto near = world.Put(1, 500), far = world.Put(0, 700);
    MiniBullet* shot = archer->CreateBullet();
    ASSERT_TRUE(shot);
    MiniAvatar* hit = nullptr;
    // Gives up after 90 frames, which is three seconds.
    for (int frame = 0; frame < 90 && !hit; ++frame) {
        world.Run(world.frame);
        shot->Tick();
        for (MiniAvatar* enemy : {near.get(), far.get()})
            if (shot->CheckHit(*enemy)) hit = enemy;
    }
    // The nearer enemy is in the other lane, so the shot has to pass it by.
    EXPECT_EQ(hit, far.get());
    hit->OnHit(MiniAvatar::HitType::NormalBullet);
    EXPECT_EQ(hit->Hp(), 80);

    // More than the 80 left, so health must stop at 0. Death is asked for after a Tick.
    hit->DecHp(500);
    EXPECT_EQ(hit->Hp(), 0);
    hit->Tick();
    EXPECT_TRUE(hit->IsDead());
    MiniBomb* bomb = hit->CreateBomb();
    ASSERT_TRUE(bomb);
    EXPECT_FALSE(bomb->CheckHit(*hit));
    EXPECT_FALSE(bomb->CheckHit(*near));  // 283 away
    // Now 100 across and 200 between the lanes, about 224 away, which is near enough for the bomb
    // although the lane differs.
    near->SetPosition({600, 314, 0});
    EXPECT_TRUE(bomb->CheckHit(*near));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

TEST(MiniGame, LanesSendEnemiesWhoRunToTheLeft) {
    GameWorld world;
    EnemyLauncher lane({1400, 314, 0}, 1);
    std::vector<std::unique_ptr<MiniAvatar>> enemies;
    auto play = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += world.frame) {
            world.Run(world.frame);
            lane.Tick();
            // Even when an enemy is due, CreateEnemy may return none, so the result is tested too.
            if (lane.NeedCreateEnemy())
                if (auto enemy = lane.CreateEnemy()) enemies.push_back(std::move(enemy));
            for (const auto& enemy : enemies) enemy->Tick();
        }
    };
    // Before Start the lane must stay empty, however often it ticks.
    play(3);
    EXPECT_TRUE(enemies.empty());
    lane.Start();
    play(30);
    ASSERT_GT(enemies.size(), 3u);
    EXPECT_EQ(enemies.front()->CurIndex(), 1);
    EXPECT_TRUE(enemies.front()->CheckOutOfView());
    EXPECT_FALSE(enemies.back()->CheckOutOfView());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
