/*
 * Moves a number with tweens and steps time by hand through FrameLoop::Run, so nothing depends on
 * the real clock. The tests cover delay, completion, killing, a target that dies and sequences.
 */
#include "platform/tween.h"

#include <gtest/gtest.h>

#include "platform/clock.h"
#include "platform/frame_loop.h"

namespace Orvane {
namespace {

struct Thing final : RefCounted {
    float x = 0;
    bool alive = true;
    // Lets a test end the target's life while references still hold the object.
    bool IsAlive() const override { return alive; }
};

// Both functions hold a reference, so the thing lives as long as they do.
Ref<Tween> Move(const Ref<Thing>& thing, float to, float seconds) {
    return Tweens::To<float>([thing] { return thing->x; }, [thing](float x) { thing->x = x; }, to, seconds);
}

TEST(Tween, SetsTheEndValueBeforeItsCompletion) {
    auto thing = MakeRef<Thing>();
    float atEnd = -1;
    Move(thing, 10, 1)->Delay(0.5f).SetEase(Ease::Linear).OnComplete([&] { atEnd = thing->x; });
    FrameLoop::Run(0.25f);
    EXPECT_EQ(thing->x, 0);
    FrameLoop::Run(0.75f);
    // One second has passed, half of it delay, so a linear way from 0 to 10 is at 5.
    EXPECT_FLOAT_EQ(thing->x, 5);
    EXPECT_EQ(atEnd, -1);
    FrameLoop::Run(3);
    EXPECT_EQ(atEnd, 10);
}

TEST(Tween, EndsSilentlyWithItsTarget) {
    auto thing = MakeRef<Thing>();
    bool completed = false;
    auto tween = Move(thing, 10, 1);
    tween->For(thing.Get()).OnComplete([&] { completed = true; });
    FrameLoop::Run(0.5f);
    thing->alive = false;
    FrameLoop::Run(5);
    EXPECT_FALSE(completed);
    EXPECT_FALSE(tween->IsPlaying());
}

TEST(Tween, KillLeavesTheValueAndCompleteFinishesIt) {
    auto killed = MakeRef<Thing>(), done = MakeRef<Thing>();
    int completions = 0;
    auto first = Move(killed, 10, 1), second = Move(done, 10, 1);
    first->SetEase(Ease::Linear).OnComplete([&] { ++completions; });
    second->For(done.Get()).OnComplete([&] { ++completions; });
    FrameLoop::Run(0.5f);
    first->Kill();
    // Finds the second tween by the target given to For. Its completion is the only one counted,
    // as Kill calls none.
    Tweens::CompleteOf(done.Get());
    FrameLoop::Run(1);
    EXPECT_FLOAT_EQ(killed->x, 5);
    EXPECT_EQ(done->x, 10);
    EXPECT_EQ(completions, 1);
}

TEST(Tween, LengthZeroAppliesAtTheNextStep) {
    auto thing = MakeRef<Thing>();
    Move(thing, 3, 0);
    EXPECT_EQ(thing->x, 0);
    FrameLoop::Run(0.01f);
    EXPECT_EQ(thing->x, 3);
}

TEST(TweenSequence, RunsOneAfterTheOther) {
    auto thing = MakeRef<Thing>();
    bool called = false;
    // The steps fill the seconds 0 to 1, 1 to 2 and 2 to 3. The checks fall at 1.5, 1.9, 3.1 and
    // 3.2.
    TweenSequence().Append(Move(thing, 1, 1)).AppendInterval(1).Append(Move(thing, 5, 1)).AppendCallback([&] { called = true; });
    FrameLoop::Run(1.5f);
    EXPECT_EQ(thing->x, 1);
    FrameLoop::Run(0.4f);
    EXPECT_EQ(thing->x, 1);
    FrameLoop::Run(1.2f);
    EXPECT_EQ(thing->x, 5);
    FrameLoop::Run(0.1f);
    EXPECT_TRUE(called);
}

}  // namespace
}  // namespace Orvane
