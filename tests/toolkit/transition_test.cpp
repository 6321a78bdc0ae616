/*
 * Plays transitions written in a layout and checks what they do to objects over simulated time,
 * how they are stopped, repeated, nested and started by themselves, and what happens when their
 * owner goes away. Callbacks add words to a shared list that Told empties as it reads, so each
 * check sees what came since the last one. Long presses are tested on the same panel, since they
 * too are timed and may be ended by their own callbacks. Most numeric checks allow a margin
 * because frames don't fall exactly on the wanted moment.
 */
#include "toolkit/transition.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "platform/clock.h"
#include "support/toolkit_world.h"
#include "toolkit/long_press.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A pair gives start and end; a single value is a target, reached from wherever the object is.
// Steps begin at "at", or at once without it, and a step without "for" takes no time. So "all"
// lasts 1 second, and "nested" ends at 0.2 + 1 = 1.2.
constexpr const char* layouts = R"(
    "Panel": {"size": [1280, 720], "controllers": {"tab": ["a", "b"]}, "children": [
        {"graph": "#ffffff", "name": "box", "at": [100, 100], "size": [50, 50]},
        {"graph": "#ffffff", "name": "other", "at": [500, 100], "size": [50, 50]},
        {"component": "Star", "name": "star"}],
      "transitions": {
        "all": [{"of": "box", "move": [[0, 0], [100, 200]], "size": [[10, 10], [20, 20]], "scale": [[1, 1], [2, 2]], "rotation": [0, 90],
                 "alpha": [0, 1], "color": ["#000000", "#ff0000"], "for": 1, "ease": "linear"},
                {"of": "box", "visible": false, "at": 0.5}, {"page": "tab=b", "at": 0.5}, {"sound": "ding", "at": 0.5}],
        "found": [{"of": "box", "move": [200, 100], "for": 0.5, "ease": "linear"}, {"of": "box", "move": [100, 100], "at": 0.5, "for": 0.5}],
        "short": [{"of": "box", "alpha": 0.5}],
        "nested": [{"of": "star", "transition": "shine", "at": 0.2}],
        "circle": [{"transition": "circle"}, {"transition": "nested"}],
        "broken": [{"of": "nobody", "alpha": [0, 1]}, {"of": "box", "alpha": "much"}, {"of": "box", "alpha": 0.1}]}},
    "Star": {"size": [50, 50], "children": [{"graph": "#ffffff", "name": "ray", "size": [5, 5]}], "transitions": {
        "shine": [{"of": "ray", "alpha": [0, 1], "for": 1, "ease": "linear"}]}},
    "Turning": {"size": [50, 50], "children": [{"graph": "#ffffff", "name": "ray", "size": [5, 5]}], "transitions": {
        "turn": {"auto": true, "repeat": -1, "steps": [{"of": "ray", "rotation": [10, 370], "for": 1, "ease": "linear"}]}}})";

struct TransitionTest : testing::Test {
    ToolkitWorld world{layouts};
    Ref<Component> panel = world.Open("Panel");
    Object& box = *panel->GetChild("box");
    std::vector<std::string> told;

    Ref<Transition> Get(const char* name) { return panel->GetTransition(name); }
    // Keeps the bare pointer, so pass string literals, and the fixture must outlive the callback.
    std::function<void()> Tell(const char* what) {
        return [this, what] { told.push_back(what); };
    }
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

TEST_F(TransitionTest, MovesWhatItNames) {
    std::vector<std::string> sounds;
    // The player is static and refers to a local list, so it must be cleared before this test
    // returns.
    Stage::soundPlayer = [&](const std::string& name) { sounds.push_back(name); };
    Ref<Transition> all = Get("all");
    EXPECT_EQ(all->Duration(), 1);
    all->Play(Tell("done"));
    // Play applies the starting values at once, before a frame has run. The steps at 0.5 wait, so
    // the box is still visible.
    EXPECT_EQ(box.Position(), Vec2());
    EXPECT_EQ(box.Alpha(), 0);
    EXPECT_TRUE(box.Visible());
    world.player.Wait(0.6f);
    // At 0.6 of a linear second: x is 60, width 10 + 6 = 16, scale 1.6, rotation 0.6 * 90 = 54 and
    // red 0.6 * 255 = 153.
    EXPECT_NEAR(box.X(), 60, 4);
    EXPECT_NEAR(box.Width(), 16, 0.5);
    EXPECT_NEAR(box.Scale().x, 1.6, 0.05);
    EXPECT_NEAR(box.Rotation(), 54, 4);
    EXPECT_NEAR(box.GetColor().r, 153, 10);
    EXPECT_FALSE(box.Visible());
    EXPECT_EQ(panel->GetController("tab")->Page(), "b");
    EXPECT_THAT(sounds, ElementsAre("ding"));
    EXPECT_THAT(Told(), IsEmpty());
    world.player.Wait(0.5f);
    EXPECT_EQ(box.Position(), (Vec2{100, 200}));
    EXPECT_EQ(box.Alpha(), 1);
    EXPECT_THAT(Told(), ElementsAre("done"));
    EXPECT_THAT(sounds, ElementsAre("ding"));
    Stage::soundPlayer = nullptr;
}

TEST_F(TransitionTest, StopsInSeveralWays) {
    struct Case {
        const char* name;
        std::function<void(Transition&)> stop;
        float x;
        std::vector<std::string> told;
    };
    // The stop comes halfway, at x = 50. Stop goes on to the end unless told false, and calls back
    // just when its second argument asks for it. Reset returns to the first key, 0, not to the 100
    // of the layout.
    for (const auto& [name, stop, x, expected] : std::vector<Case>{
             {"where it is", [](Transition& t) { t.Stop(false); }, 50, {}},
             {"at its end", [](Transition& t) { t.Stop(); }, 100, {}},
             {"at its end, with the callback", [](Transition& t) { t.Stop(true, true); }, 100, {"done"}},
             {"put back", [](Transition& t) { t.Reset(); }, 0, {}},
         }) {
        SCOPED_TRACE(name);
        Ref<Transition> all = Get("all");
        all->Play(Tell("done"));
        world.player.Wait(0.5f);
        stop(*all);
        EXPECT_FALSE(all->Playing());
        EXPECT_EQ(Told(), expected);
        // Waiting past the normal end shows that nothing goes on moving or calls back late.
        world.player.Wait(1);
        EXPECT_NEAR(box.X(), x, 4);
        // Stopping what has already stopped must not call back again.
        stop(*all);
        EXPECT_THAT(Told(), IsEmpty());
    }
    // Run to its end at once.
    box.SetVisible(true);
    Get("all")->Play();
    // No frame has passed, yet Stop must also carry out the step at 0.5 that hides the box; Reset
    // then undoes it.
    Get("all")->Stop();
    EXPECT_EQ(box.X(), 100);
    EXPECT_FALSE(box.Visible());
    Get("all")->Reset();
    EXPECT_TRUE(box.Visible());
}

TEST_F(TransitionTest, StartsAgainAndFromWhatItFinds) {
    Ref<Transition> found = Get("found");
    found->Play(Tell("first"));
    world.player.Wait(0.25f);
    EXPECT_NEAR(box.X(), 150, 5);
    // Playing again drops the first callback for good. The new run starts at the 150 it finds and
    // takes a full 0.5 to reach 200.
    found->Play(Tell("second"));
    world.player.Wait(0.5f);
    EXPECT_NEAR(box.X(), 200, 8);
    world.player.Wait(0.6f);
    EXPECT_EQ(box.X(), 100);
    EXPECT_THAT(Told(), ElementsAre("second"));

    found->ShiftKeyFrames(&box, {0, 30});
    // No step of "found" names this object, so the shift must change nothing.
    found->ShiftKeyFrames(panel->GetChild("other"), {500, 500});
    found->Play();
    found->Stop();
    EXPECT_EQ(box.Position(), (Vec2{100, 130}));

    found->SetTimeScale(4);
    // A run of 1 second at fourfold speed takes 0.25, while the delay isn't sped up: 0.5 + 3 *
    // 0.25 = 1.25. At 0.45 nothing has moved, and at 1.15 the third run is under way.
    found->Play(3, 0.5f, Tell("three times"));
    world.player.Wait(0.45f);
    EXPECT_EQ(box.X(), 100);
    world.player.Wait(0.7f);
    EXPECT_TRUE(found->Playing());
    // Lowering the count below the runs already made lets the current one finish, with a single
    // callback.
    found->SetRepeat(1);
    world.player.Wait(0.2f);
    EXPECT_THAT(Told(), ElementsAre("three times"));

    // Whoever plays it is told later, however short it is; what the layout lacks answers at once.
    Get("short")->Play(Tell("short"));
    EXPECT_THAT(Told(), IsEmpty());
    world.player.Wait(0.1f);
    EXPECT_THAT(Told(), ElementsAre("short"));
    Get("gone")->Play(Tell("gone"));
    EXPECT_THAT(Told(), ElementsAre("gone"));
}

TEST_F(TransitionTest, PlaysOthers) {
    auto& ray = *static_cast<Component*>(panel->GetChild("star"))->GetChild("ray");
    Get("nested")->Play(Tell("both"));
    // The star's transition began at 0.2, so at 0.7 it is half done. The outer callback waits for
    // it until 1.2.
    world.player.Wait(0.7f);
    EXPECT_NEAR(ray.Alpha(), 0.5, 0.08);
    EXPECT_THAT(Told(), IsEmpty());
    world.player.Wait(0.7f);
    EXPECT_THAT(Told(), ElementsAre("both"));
    Get("nested")->Play();
    // Stop reaches into the nested transition and takes that to its end as well.
    Get("nested")->Stop();
    EXPECT_EQ(ray.Alpha(), 1);

    // One that plays itself does no harm.
    Get("circle")->Play();
    world.player.Wait(0.2f);
    Get("circle")->Reset();
    Get("circle")->Play();
    Get("circle")->Stop();
}

/// A waiting mark turns whenever it is seen, and costs nothing while it isn't.
TEST_F(TransitionTest, PlaysByItselfWhileOnTheStage) {
    // The Ref takes hold of the object before the temporary returned by CreateObject dies, so
    // there is no moment without an owner.
    Ref<Component> turning = dynamic_cast<Component*>(Package::CreateObject("Test", "Turning").Get());
    Object& ray = *turning->GetChild("ray");
    // The first key is applied on creation, although the transition isn't playing yet.
    EXPECT_EQ(ray.Rotation(), 10);
    for (int i = 0; i < 2; ++i) {
        uint64_t before = Object::Changes();
        world.player.Wait(0.5f);
        EXPECT_EQ(Object::Changes(), before);
        panel->AddChild(turning);
        world.player.Wait(5.5f);
        // Five full turns and a half: 10 + 180 = 190. The second pass expects the same, so it
        // starts afresh instead of going on from where it was taken off.
        EXPECT_NEAR(ray.Rotation(), 190, 20);
        turning->RemoveFromParent();
        world.player.Wait(0.1f);
    }
    turning->GetTransition("turn")->SetAutoPlay(false);
    panel->AddChild(turning);
    world.player.Wait(0.5f);
    // Exactly 10 again: the ray is back at its first key and doesn't stay where the last turn left
    // it.
    EXPECT_EQ(ray.Rotation(), 10);
}

TEST_F(TransitionTest, EndsQuietlyWithItsOwner) {
    // Counted before anything plays; a transition that outlived its owner would show up as a
    // routine too many.
    size_t routines = Routines::RunningCount();
    for (bool dispose : {true, false}) {
        Ref<Component> gone = world.Open("Panel");
        gone->GetTransition("all")->Play(Tell("late"));
        world.Open("Turning")->RemoveFromParent();
        dispose ? gone->Dispose() : gone->RemoveFromParent();
    }
    world.player.Wait(1.5f);
    EXPECT_THAT(Told(), IsEmpty());
    EXPECT_EQ(Routines::RunningCount(), routines);

    // Callbacks and pages may end what plays them.
    Get("short")->Play([&] { panel->Dispose(), told.push_back("closed"); });
    world.player.Wait(0.1f);
    EXPECT_THAT(Told(), ElementsAre("closed"));
    panel = world.Open("Panel");
    // The page step at 0.5 sets this off while the transition is in the middle of its steps, so
    // the panel vanishes under it.
    panel->GetController("tab")->OnChanged([&] { panel->Dispose(), panel = nullptr; });
    panel->GetTransition("all")->Play(Tell("late"));
    world.player.Wait(1.5f);
    EXPECT_FALSE(panel);
    EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(TransitionTest, BrokenStepsCostOnlyThemselves) {
    EXPECT_TRUE(world.log.Has("package.json"));
    Get("broken")->Play();
    world.player.Wait(0.1f);
    // The unknown name and the word in place of a number are dropped; the third step still works.
    EXPECT_FLOAT_EQ(box.Alpha(), 0.1f);
}

struct LongPressTest : TransitionTest {
    // Destroyed before the members of the base fixture, so it never outlives the box it watches.
    // Hold builds the new one before the old one goes, so for a moment two watch the same box.
    std::unique_ptr<LongPress> press;
    LongPressTest() {
        box.OnClick([this] { told.push_back("click"); });
    }
    void Hold(float trigger, float interval) { press = std::make_unique<LongPress>(box, trigger, interval, Tell("held"), Tell("end")); }
};

TEST_F(LongPressTest, TellsWhenAFingerStays) {
    struct Case {
        const char* name;
        float interval, seconds;
        std::vector<std::string> told;
    };
    // With a trigger and an interval of 0.5, holding for 1.7 tells at 0.5, 1.0 and 1.5. An
    // interval of 0 tells once, and a press that is too short gets no "end" either.
    for (const auto& [name, interval, seconds, expected] : std::vector<Case>{
             {"too short", 0, 0.3f, {"click"}},
             {"once; the tap still clicks", 0, 2, {"held", "end", "click"}},
             {"again and again", 0.5f, 1.7f, {"held", "held", "held", "end", "click"}},
         }) {
        SCOPED_TRACE(name);
        Hold(0.5f, interval);
        world.player.Hold(&box, seconds);
        EXPECT_EQ(Told(), expected);
    }
    // A paused game still shows tips.
    Clock::SetTimeScale(0);
    Hold(0.5f, 0);
    world.player.Hold(&box, 0.6f);
    Clock::SetTimeScale(1);
    EXPECT_THAT(Told(), ElementsAre("held", "end", "click"));
    // The finger leaves the box before the trigger time, which cancels the press, and the click
    // with it.
    world.player.Drag({110, 110}, {400, 110}, 1);
    EXPECT_THAT(Told(), IsEmpty());
    press = nullptr;
    world.player.Hold(&box, 1);
    EXPECT_THAT(Told(), ElementsAre("click"));
}

/// Nobody needs to dispose of what was made and never shown.
TEST_F(LongPressTest, EndsWithTheObjectThatKeepsIt) {
    auto shown = MakeRef<Object>();
    // The object owns the press that watches it; an owning reference back would keep both alive
    // forever. There is nothing to expect here: the release itself is the test.
    shown->data = std::make_shared<LongPress>(*shown, 0.2f, 0, Tell("held"));
    shown = nullptr;
}

TEST_F(LongPressTest, MayBeReplacedByItsOwnAction) {
    press = std::make_unique<LongPress>(box, 0.2f, 0.2f, [this] {
        told.push_back("first");
        // Comes last, because Hold destroys the press whose action is running, and that action
        // with it. The new press takes no part in a touch that has already begun, hence no "held"
        // in the first check.
        Hold(0.2f, 0);
    });
    world.player.Hold(&box, 1);
    EXPECT_THAT(Told(), ElementsAre("first", "click"));
    world.player.Hold(&box, 1);
    EXPECT_THAT(Told(), ElementsAre("held", "end", "click"));
    press = std::make_unique<LongPress>(box, 0.2f, 0.2f, [this] { told.push_back("last"), panel->Dispose(); });
    world.player.Hold(&box, 1);
    EXPECT_THAT(Told(), ElementsAre("last"));
}

}  // namespace
}  // namespace Orvane
