#include <gtest/gtest.h>
#include <malloc.h>

#include "engine/script/script_host.h"
#include "platform/scene.h"
#include "platform/tween.h"
#include "support/world.h"

namespace Orvane {
namespace {

/// What the client holds between two frames, in numbers.
std::vector<size_t> Held() {
    size_t threads = 0;
    for ([[maybe_unused]] const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) ++threads;
    return {EventSystem::Instance()->HandlerCount(),
            Routines::RunningCount(),
            Tweens::PlayingCount(),
            Scene::Roots().size(),
            static_cast<size_t>(Stage::Root()->ChildCount()),
            threads};
}

TEST(Journey, RestartsLeaveNothingBehind) {
    World world;
    std::vector<size_t> held;
    size_t memory = 0;
    for (int round = 0; round < 14; ++round) {
        ASSERT_TRUE(world.LogIn()) << round;
        if (round % 5 == 0) {
            world.Tap("beginButton");
            if (round == 0) {
                world.Tap("btnRandom");
                world.Tap("CreateWindow/btnOk");
            }
            ASSERT_TRUE(world.InCity()) << round;
        }
        GameEngine::Instance()->RestartLater();
        FrameLoop::Run(Player::frame);
        for (int i = 0; i < 3; ++i) FrameLoop::Run(Player::frame);
        if (round < 3) {
            held = Held();
            memory = mallinfo2().uordblks;
        }
    }
    // A few come and go with the login screen; one left by each restart would be eleven.
    for (size_t i = 0; i < held.size(); ++i)
        EXPECT_LT(Held()[i], held[i] + 8) << "handlers, routines, tweens, scene objects, windows, threads: " << i;
    EXPECT_LT(static_cast<double>(mallinfo2().uordblks), static_cast<double>(memory) + 1e6);
    EXPECT_FALSE(world.log.Has("do not unregister")) << world.log.lines.front();
}

}  // namespace
}  // namespace Orvane
