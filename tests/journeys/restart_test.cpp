#include <gtest/gtest.h>
#include <malloc.h>

#include <fstream>
#include <map>

#include "engine/script/script_host.h"
#include "platform/scene.h"
#include "platform/tween.h"
#include "support/world.h"

namespace Orvane {
namespace {

/// What the client holds between two frames, in numbers.
std::map<std::string, size_t> Held() {
    auto count = [](const char* folder) {
        return static_cast<size_t>(std::distance(std::filesystem::directory_iterator(folder), std::filesystem::directory_iterator()));
    };
    return {{"handlers", EventSystem::Instance()->HandlerCount()},
            {"routines", Routines::RunningCount()},
            {"tweens", Tweens::PlayingCount()},
            {"scene objects", Scene::Roots().size()},
            {"windows", static_cast<size_t>(Stage::Root()->ChildCount())},
            {"threads", count("/proc/self/task")},
            {"files", count("/proc/self/fd")}};
}

/// The memory of the whole process, as the system counts it.
size_t Kilobytes() {
    malloc_trim(0);
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::stoul(line.substr(6));
    return 0;
}

TEST(Journey, StartsAgainAndAgain) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    world.screen.Resize(320, 180);  // it's not about drawing
    auto round = [&] {
        ASSERT_TRUE(EnterCity(world));
        world.Tap("TalkButton");
        ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
    };
    // The first rounds fill caches that last for the whole run.
    for (int i = 0; i < 5; ++i) round();
    auto before = Held();
    size_t kilobytes = Kilobytes();
#ifdef __SANITIZE_ADDRESS__
    constexpr int rounds = 30;  // each takes several times as long, and counts what is left behind anyway
#else
    constexpr int rounds = 60;
#endif
    for (int i = 0; i < rounds && !HasFailure(); ++i) round();
    // One or two are always coming or going; one left by each round would be many.
    for (const auto& [what, count] : Held()) EXPECT_LT(count, before[what] + 8) << what;
    size_t now = Kilobytes();
    RecordProperty("kilobytes", std::to_string(kilobytes) + " then " + std::to_string(now));
#ifndef __SANITIZE_ADDRESS__
    EXPECT_LT(now, kilobytes * 11 / 10 + 4096);
#endif
}

TEST(Journey, RestartsLeaveNothingBehind) {
    World world("settings.checkpoint = 1000");
    std::map<std::string, size_t> held;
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
    for (const auto& [what, count] : Held()) EXPECT_LT(count, held[what] + 8) << what;
    // Pictures and answers that are just on their way come on top.
    EXPECT_LT(static_cast<double>(mallinfo2().uordblks), static_cast<double>(memory) + 16e6);
    EXPECT_FALSE(world.log.Has("do not unregister")) << world.log.lines.front();
}

}  // namespace
}  // namespace Orvane
