#include <gtest/gtest.h>
#include <malloc.h>

#include <fstream>

#include "engine/script/script_host.h"
#include "platform/scene.h"
#include "platform/tween.h"
#include "support/world.h"

namespace Orvane {
namespace {

/// What a process holds, as the system counts it.
struct Holdings {
    size_t threads = 0, files = 0, handlers = 0, tweens = 0, routines = 0;
    size_t kilobytes = 0;

    static Holdings Now() {
        Holdings now;
        malloc_trim(0);
        auto count = [](const char* folder) {
            return static_cast<size_t>(std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator()));
        };
        now.threads = count("/proc/self/task");
        now.files = count("/proc/self/fd");
        std::ifstream status("/proc/self/status");
        for (std::string line; std::getline(status, line);)
            if (line.starts_with("VmRSS:")) now.kilobytes = std::stoul(line.substr(6));
        if (auto* bus = EventSystem::Instance()) now.handlers = bus->HandlerCount();
        now.tweens = Tweens::PlayingCount();
        now.routines = Routines::RunningCount();
        return now;
    }
};

TEST(Journey, StartsAgainAndAgain) {
    World world("accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, checkpoint=1000}}");
    world.screen.Resize(320, 180);  // it's not about drawing
    auto round = [&] {
        ASSERT_TRUE(world.LogIn());
        world.Tap("beginButton");
        ASSERT_TRUE(world.InCity());
        world.Tap("TalkButton");
        ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
    };
    // The first rounds fill caches that last for the whole run.
    for (int i = 0; i < 5; ++i) round();
    Holdings before = Holdings::Now();
#ifdef __SANITIZE_ADDRESS__
    constexpr int rounds = 30;  // each takes several times as long, and counts what is left behind anyway
#else
    constexpr int rounds = 200;
#endif
    for (int i = 0; i < rounds && !HasFailure(); ++i) round();
    Holdings after = Holdings::Now();
    EXPECT_EQ(after.threads, before.threads);
    EXPECT_EQ(after.files, before.files);
    EXPECT_EQ(after.handlers, before.handlers);
    EXPECT_EQ(after.tweens, before.tweens);
    EXPECT_EQ(after.routines, before.routines);
    RecordProperty("kilobytes", std::to_string(before.kilobytes) + " then " + std::to_string(after.kilobytes));
#ifndef __SANITIZE_ADDRESS__
    EXPECT_LT(after.kilobytes, before.kilobytes * 11 / 10 + 4096);
#endif
}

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
    // Pictures and answers that are just on their way come on top.
    EXPECT_LT(static_cast<double>(mallinfo2().uordblks), static_cast<double>(memory) + 16e6);
    EXPECT_FALSE(world.log.Has("do not unregister")) << world.log.lines.front();
}

}  // namespace
}  // namespace Orvane
