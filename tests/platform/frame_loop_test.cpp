/*
 * Checks that steps, tweens and routines go on when one of them throws, and that a step may join
 * while the loop is running.
 */
#include "platform/frame_loop.h"

#include <gtest/gtest.h>

#include "platform/routine.h"
#include "platform/tween.h"

namespace Orvane {
namespace {

[[noreturn]] void Fail(float = 0) {
    throw std::runtime_error("broken");
}

TEST(FrameLoop, AFailureStopsNothingElse) {
    int steps = 0;
    float moved = 0;
    auto broken = FrameLoop::Join(FramePhase::Regular, 0, [] { Fail(); });
    auto sound = FrameLoop::Join(FramePhase::Regular, 1, [&] { ++steps; });
    Tweens::FromTo<float>(0, 1, 1, Fail);
    Tweens::FromTo<float>(0, 1, 1, [&](float value) { moved = value; });
    Routines owner;
    owner.Start([]() -> Routine { co_await Until([]() -> bool { Fail(); }); }());
    // steps is a parameter and not a capture, because the lambda is gone after this line while the
    // routine still waits. It ends in the second frame, so its condition is asked after that
    // frame's steps have run.
    auto waiting = owner.Start([](int& steps) -> Routine { co_await Until([&] { return steps > 1; }); }(steps));
    for (int i = 0; i < 2; ++i) FrameLoop::Run(0.1f);
    EXPECT_EQ(steps, 2);
    EXPECT_GT(moved, 0);
    EXPECT_FALSE(waiting.Running());
    EXPECT_EQ(Routines::RunningCount(), 0u);
    Tweens::KillAll();
}

TEST(FrameLoop, StepsMayJoinWhileOthersRun) {
    std::vector<int> seen;
    FrameLoop::Seat early;
    auto late = FrameLoop::Join(FramePhase::Regular, 5, [&] {
        seen.push_back(5);
        // Place 1 has already passed in this frame, so the new step first runs in the next one,
        // before 5.
        if (!early) early = FrameLoop::Join(FramePhase::Regular, 1, [&] { seen.push_back(1); });
    });
    FrameLoop::Run(0.1f);
    FrameLoop::Run(0.1f);
    EXPECT_EQ(seen, (std::vector<int>{5, 1, 5}));
}

}  // namespace
}  // namespace Orvane
