/*
 * Checks figures, whose joints are moved by named animations, and the AnimationPlayer, which moves
 * child objects and calls operations by name. A small walker held in memory gives joint positions
 * that can be worked out by hand. The fixture's handler notes which animation is playing whenever
 * a pass is reported, and Run returns the notes of one frame and empties the list. Time passes
 * through the frame loop, so reports are looked for after the right frame and not after the call
 * that caused them.
 */
#include "platform/figure.h"

#include <gtest/gtest.h>

#include "platform/animation_player.h"
#include "platform/common_clips.h"
#include "platform/director.h"
#include "platform/frame_loop.h"
#include "platform/object_template.h"
#include "platform/scene.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

// The hand is listed before its parent, so order in the list doesn't matter. Its place is the sum
// along the chain, (0, -10) + (0, -10) + (10, 0) = (10, -20); y points down here and up in
// JointPosition, which gives (10, 20).
constexpr const char* parts = R"({"root": {"name": "hip", "at": [0, -10]}, "parts": [
  {"name": "hand", "picture": "hand", "parent": "arm", "pivot": [0, 0], "at": [10, 0], "order": 2},
  {"name": "arm", "picture": "arm", "parent": "hip", "pivot": [0, 0], "at": [0, -10], "order": 1}]})";
// A length that isn't given follows from the last key, 1 for "wave". "cape" names no part of this
// figure, and "greet" is another name for "wave".
constexpr const char* walker = R"({"parts": "Spine/walker", "mix": 0, "animations": {
  "wave": {"arm": {"turn": [[0, 0], [1, 90]]}, "cape": {"turn": [[0, 5]]}},
  "rest": {"length": 0.5},
  "greet": "wave"}})";

struct FigureTest : testing::Test {
    MemoryContent content{MemoryContent::Files{{"Spine/walker/parts.json", parts}, {"walker.json", walker}}};
    Scene scene;
    Ref<SceneObject> object = SceneObject::Create("walker");
    Figure* figure = object->Add<Figure>();
    std::vector<std::string> passed;

    FigureTest() {
        figure->SetData(FigureData::Load("walker"));
        figure->OnPassed([this](Figure& who) { passed.push_back(who.Playing()); });
    }
    std::vector<std::string> Run(float seconds) {
        FrameLoop::Run(seconds);
        return std::exchange(passed, {});
    }
    using Names = std::vector<std::string>;
};

TEST_F(FigureTest, MovesItsJoints) {
    ASSERT_TRUE(figure->GetData());
    EXPECT_EQ(figure->JointPosition("hand"), (Vec2{10, 20}));
    // A quarter turn of the arm swings the hand's offset from (10, 0) to (0, -10), so from the arm
    // at (0, 20) it comes to (0, 10).
    figure->Pose("greet", 1);
    EXPECT_NEAR(figure->JointPosition("hand")->x, 0, 1e-3);
    EXPECT_NEAR(figure->JointPosition("hand")->y, 10, 1e-3) << "clockwise, so that the hand hangs down";
    Run(0.5f);
    EXPECT_NEAR(figure->JointPosition("hand")->y, 10, 1e-3) << "nothing plays, so the pose stays";
    figure->SetFlip(true, false);
    figure->SetupPose();
    EXPECT_EQ(figure->JointPosition("hand"), (Vec2{-10, 20}));
    EXPECT_FALSE(figure->JointPosition("tail"));
}

TEST_F(FigureTest, TellsEachPassInTheFrameAfterIt) {
    figure->Play("rest", false);
    figure->Queue("wave", true);
    EXPECT_EQ(Run(0), Names{});
    EXPECT_EQ(Run(0.6f), Names{});
    EXPECT_EQ(Run(0.1f), Names{"wave"}) << "what follows has begun when its handlers hear of the end";
    // After the 0.1 before, this makes at least 1.05 seconds of "wave", beyond its length of 1;
    // the report follows in the next frame.
    EXPECT_EQ(Run(0.95f), Names{});
    EXPECT_EQ(Run(0.1f), Names{"wave"});
    EXPECT_EQ(Run(0.2f), Names{});

    LogCapture log;
    figure->Play("unheard", false);
    EXPECT_EQ(passed, Names{});
    EXPECT_EQ(Run(0), Names{"unheard"});
    EXPECT_EQ(Run(1), Names{}) << "once";
    EXPECT_TRUE(log.Has("unheard"));
}

TEST_F(FigureTest, AHandlerMayStartAnotherAndLeave) {
    // Declared before it is assigned because the handler refers to itself in order to leave.
    Figure::Handler next;
    next = [&](Figure& who) {
        who.Play("rest", false);
        who.RemoveOnPassed(next);
    };
    figure->OnPassed(next);
    figure->Play("wave", false);
    Run(1);
    Run(0.1f);
    EXPECT_EQ(figure->Playing(), "rest");
    Run(0.5f);
    EXPECT_EQ(Run(0.1f), Names{"rest"});
}

TEST_F(FigureTest, AClipMovesItOverItsLength) {
    RegisterSceneKinds();
    auto* director = object->Add<Director>();
    director->SetSequence(
        Sequence::FromText("s", R"({"tracks": [{"clips": [{"kind": "PlaySpineAnim", "animName": "wave", "duration": 4}]}]})"));
    director->Play();
    // Uses up the director's first frame, which doesn't advance, so that the next one reaches the
    // clip's end at 4 exactly.
    Run(0);
    Run(4);
    EXPECT_NEAR(figure->JointPosition("hand")->y, 10, 1e-3);
    EXPECT_FALSE(director->IsPlaying());
}

struct Hearer final : public Behaviour {
    std::string heard;
    bool OnCall(std::string_view operation, const std::string& text) override {
        // The false says that the operation isn't known here, which the player logs.
        if (operation == "Unknown") return false;
        heard += std::string(operation) + "(" + text + ") ";
        if (operation == "End") Owner().Destroy();
        return true;
    }
};

TEST(AnimationPlayer, MovesObjectsAndCallsOperations) {
    RegisterSceneKinds();
    Scene scene;
    auto made = ObjectTemplate::FromText(
        "bomb", R"({"children": [{"name": "spark"}], "does": [{"kind": "AnimationPlayer", "state": "Show", "states": {
        "Show": {"moves": {"spark": {"move": [[0, 0, 0], [1, 10, 20]]}}, "events": [[0, "Begin"], [0.5, "BulletHit", "Hit_Fire"], [0.75, "Unknown"]], "next": "Hide"},
        "Hide": {"length": 0.25, "events": [[0.25, "End"]]}}}]})");
    Ref<SceneObject> object = made->Copy();
    Ref<Hearer> hearer = object->Add<Hearer>();
    LogCapture log;
    FrameLoop::Run(0);
    FrameLoop::Run(0);
    FrameLoop::Run(0.5f);
    EXPECT_EQ(std::exchange(hearer->heard, ""), "Begin() BulletHit(Hit_Fire) ");
    // Halfway through a move of 10 that takes one second, so 0.5 * 10 = 5.
    EXPECT_NEAR(object->Find("spark")->Position().x, 5, 1e-3);
    object->SetActive(false);
    object->SetActive(true);
    FrameLoop::Run(0.25f);
    EXPECT_EQ(std::exchange(hearer->heard, ""), "Begin() ") << "it begins anew";
    // Two seconds pass the events at 0.5 and 0.75 and the end of "Show". The 0.3 after them
    // outlast the 0.25 of "Hide", so "End" has come by then even if "Hide" began without leftover
    // time.
    FrameLoop::Run(2);
    EXPECT_TRUE(log.Has("Unknown"));
    FrameLoop::Run(0.3f);
    EXPECT_EQ(hearer->heard, "BulletHit(Hit_Fire) End() ");
    EXPECT_FALSE(object->IsAlive());
}

}  // namespace
}  // namespace Orvane
