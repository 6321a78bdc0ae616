#include <gtest/gtest.h>
#include <malloc.h>

#include <fstream>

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

}  // namespace
}  // namespace Orvane
