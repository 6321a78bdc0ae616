/*
 * Runs routines step by step through the frame loop and checks when they go on, rest, stop or
 * fail. Routines owns what it starts: its pause holds their waits, and its end ends them. Most
 * steps append to a list or raise a counter, which the tests read between frames.
 */
#include "platform/routine.h"

#include <gtest/gtest.h>

#include "platform/clock.h"
#include "platform/frame_loop.h"

namespace Orvane {
namespace {

Routine Inner(std::vector<std::string>& seen) {
    seen.push_back("inner");
    co_await NextFrame();
    seen.push_back("inner done");
}

Routine Outer(std::vector<std::string>& seen) {
    seen.push_back("begin");
    // Awaiting a routine runs it up to its first wait at once, so "inner" is seen before Start
    // returns.
    co_await Inner(seen);
    co_await Seconds(0.25);
    seen.push_back("after the pause");
    co_await EndOfFrame();
    seen.push_back("end");
}

TEST(Routine, RunsInOrderWithItsWaits) {
    std::vector<std::string> seen;
    Routines owner;
    auto handle = owner.Start(Outer(seen));
    EXPECT_EQ(seen, (std::vector<std::string>{"begin", "inner"})) << "the first step runs inside Start";
    FrameLoop::Run(0.1f);
    EXPECT_EQ(seen.back(), "inner done");
    FrameLoop::Run(0.1f);
    FrameLoop::Run(0.1f);
    EXPECT_EQ(seen.back(), "inner done");
    EXPECT_TRUE(handle.Running());
    // The wait of 0.25 began in the frame at 0.1 and is due at 0.35. The frames at 0.2 and 0.3 are
    // too early; the one at 0.4 also reaches the end of the frame, so "end" follows within the
    // same Run.
    FrameLoop::Run(0.1f);
    EXPECT_EQ(seen.back(), "end");
    EXPECT_FALSE(handle.Running());
}

Routine Pause(std::vector<std::string>& seen) {
    co_await Seconds(0.2);
    seen.push_back("slept");
    co_await NextFrame();
    seen.push_back("next");
    co_await Until([] { return true; });
    seen.push_back("until");
}

TEST(Routine, RestsWithItsOwner) {
    std::vector<std::string> seen;
    Routines owner;
    owner.Start(Pause(seen));
    // Lets half a second pass while paused. No step may run, and no wait may use up that time.
    auto rest = [&] {
        owner.SetPaused(true);
        size_t before = seen.size();
        for (int i = 0; i < 5; ++i) FrameLoop::Run(0.1f);
        EXPECT_EQ(seen.size(), before);
        owner.SetPaused(false);
    };
    FrameLoop::Run(0.1f);
    rest();
    FrameLoop::Run(0.05f);
    EXPECT_TRUE(seen.empty()) << "half of the pause is still to come";
    // Each wait takes a frame of its own, even Until with a condition that already holds, so each
    // kind of wait gets paused once.
    for (const char* step : {"slept", "next", "until"}) {
        FrameLoop::Run(0.1f);
        EXPECT_EQ(seen.back(), step);
        rest();
    }
}

Routine Forever(int& steps) {
    for (;;) {
        ++steps;
        co_await NextFrame();
    }
}

TEST(Routine, EndsWithItsOwnerAndByHandle) {
    // The count covers more than one owner, so the test compares with what was there before.
    size_t before = Routines::RunningCount();
    int steps = 0;
    {
        Routines owner;
        owner.Start(Forever(steps));
        FrameLoop::Run(0.1f);
        EXPECT_EQ(steps, 2);
        auto handle = owner.Start(Forever(steps));
        handle.Stop();
        // Stopping a stopped routine must change nothing.
        handle.Stop();
        EXPECT_EQ(Routines::RunningCount(), before + 1);
    }
    FrameLoop::Run(0.1f);
    // Two steps from the first routine and one from the second, which ran inside Start before it
    // was stopped.
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(Routines::RunningCount(), before);
}

struct SelfStopping {
    Routines routines;
    RoutineHandle handle;
    int steps = 0;

    Routine Run() {
        // The handle is assigned only after Start returns, so the routine must wait once before it
        // may use it.
        co_await NextFrame();
        ++steps;
        handle.Stop();
        ++steps;
        co_await NextFrame();
        ++steps;
    }
};

TEST(Routine, MayStopItself) {
    SelfStopping owner;
    owner.handle = owner.routines.Start(owner.Run());
    for (int i = 0; i < 4; ++i) FrameLoop::Run(0.1f);
    EXPECT_EQ(owner.steps, 2) << "it goes on to its next wait and ends there";
}

Routine Failing() {
    co_await NextFrame();
    throw std::runtime_error("broken");
}

Routine AwaitFailing(bool& wentOn) {
    // The exception ends Failing alone; the routine that awaits it goes on after this line.
    co_await Failing();
    wentOn = true;
}

TEST(Routine, AFailureEndsOnlyThatRoutine) {
    Routines owner;
    bool wentOn = false;
    owner.Start(AwaitFailing(wentOn));
    FrameLoop::Run(0.1f);
    EXPECT_TRUE(wentOn);
}

}  // namespace
}  // namespace Orvane
