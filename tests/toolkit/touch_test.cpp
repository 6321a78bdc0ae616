/*
 * Checks which objects learn of a touch, and in what order, when things overlap, change their
 * state, vanish in mid-tap or are seen through a moved camera. The fixture opens one panel with a
 * child lying exactly over another; click listeners write names into a shared list, and the tests
 * compare that list after simulated input. TapAt empties the list first, while tests that feed or
 * drag by themselves have to mind what is left in it.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/group.h"
#include "toolkit/image.h"

namespace Orvane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// Two things on top of each other, in a panel.
constexpr const char* pile = R"("Panel": {"size": [1280, 720], "children": [
    {"graph": "#102030", "name": "below", "at": [100, 100], "size": [200, 100]},
    {"group": "", "name": "group"},
    {"component": {"size": [200, 100], "children": [
        {"graph": "#405060", "name": "inner", "size": [100, 100]}]}, "name": "above", "at": [100, 100], "in": "group"}]})";

struct TouchTest : testing::Test {
    // Members are initialised in this order, and each lookup needs the one before it. The plain
    // references own nothing: they rely on the panel keeping its children.
    ToolkitWorld world{pile};
    Ref<Component> panel = world.Open("Panel");
    Object& below = *panel->GetChild("below");
    Component& above = static_cast<Component&>(*panel->GetChild("above"));
    Object& inner = *above.GetChild("inner");
    std::vector<std::string> told;

    void Listen(Object& object) {
        object.OnClick([this, &object] { told.push_back(object.name); });
    }
    /// At this place of the screen, whatever the camera shows there.
    std::vector<std::string> TapAt(Vec2 point) {
        told.clear();
        // The player projects a point through the camera before pressing. Applying the inverse
        // view first cancels that, so the press lands at the given place of the screen.
        world.player.TapAt(world.stage.camera.View(Stage::Root()->Size()).Inverse() * point);
        return told;
    }
};

TEST_F(TouchTest, TapsGoToTheTopAndUpward) {
    Listen(below);
    Listen(above);
    Listen(inner);
    // Both points lie over below and above, which fill 100 to 300 across; inner covers just the
    // left half of above.
    constexpr Vec2 onInner{150, 150}, besideInner{250, 150};
    struct Case {
        const char* name;
        std::function<void()> prepare;
        std::vector<std::string> onInner, besideInner;
    };
    // Mirroring turns above around its left edge, so it is moved to 300 to cover the same place
    // again. A point x then falls on 300 - x inside: 150 meets the bare half at 150, and 250 meets
    // inner at 50. An alpha of 0 still takes taps, unlike being invisible.
    for (const Case& c : std::vector<Case>{
             {"as built", [] {}, {"inner", "above"}, {"above"}},
             {"grayed", [&] { above.SetGrayed(true); }, {"inner", "above"}, {"above"}},
             {"clear", [&] { above.SetAlpha(0); }, {"inner", "above"}, {"above"}},
             {"untouchable", [&] { above.SetTouchable(false); }, {"below"}, {"below"}},
             {"disabled, then enabled", [&] { above.SetEnabled(false), above.SetEnabled(true); }, {"inner", "above"}, {"above"}},
             {"disabled", [&] { above.SetEnabled(false); }, {"below"}, {"below"}},
             {"hidden", [&] { above.SetVisible(false); }, {"below"}, {"below"}},
             {"hidden by its group", [&] { above.GetGroup()->SetVisible(false); }, {"below"}, {"below"}},
             {"shrunk to nothing", [&] { above.SetScale(0, 0); }, {"below"}, {"below"}},
             {"mirrored", [&] { above.SetScale(-1, 1), above.SetX(300); }, {"above"}, {"inner", "above"}},
             {"below the other", [&] { below.SetSortingOrder(1); }, {"below"}, {"below"}},
             {"all input off", [&] { Stage::Root()->SetTouchable(false); }, {}, {}},
         }) {
        SCOPED_TRACE(c.name);
        c.prepare();
        EXPECT_EQ(TapAt(onInner), c.onInner);
        EXPECT_EQ(TapAt(besideInner), c.besideInner);
        // The cases share their objects, so what one changes must be put back for the next.
        // Nothing else here reverts SetTouchable(false) on above, so SetEnabled(true) has to do
        // that as well.
        above.SetEnabled(true);
        above.SetAlpha(1);
        above.SetVisible(true);
        above.GetGroup()->SetVisible(true);
        above.SetScale(1, 1);
        above.SetX(100);
        below.SetSortingOrder(0);
        Stage::Root()->SetTouchable(true);
    }
}

TEST_F(TouchTest, WithoutListenersNothingStandsInTheWay) {
    Listen(below);
    EXPECT_THAT(TapAt({250, 150}), ElementsAre("below"));
    // With inner gone, this point too has nothing but the bare area of above over below.
    inner.RemoveFromParent();
    EXPECT_THAT(TapAt({150, 150}), ElementsAre("below"));
    // An opaque component stops the tap even though it has no listener of its own, so nobody is
    // told.
    above.SetOpaque(true);
    EXPECT_THAT(TapAt({150, 150}), IsEmpty());
}

/// A tip that opens under the finger must still learn when the finger leaves.
TEST_F(TouchTest, TheEndGoesToWhatHadTheBeginning) {
    Ref<Graph> tip = new Graph();
    tip->SetSize(1280, 720);
    // The tip covers the whole root by the time the finger lifts, yet both the end and the click
    // must still reach inner.
    inner.OnTouchBegin([&] { Stage::Root()->AddChild(tip); });
    inner.OnTouchEnd([&] { tip->RemoveFromParent(), told.push_back("end"); });
    Listen(inner);
    EXPECT_THAT(TapAt({150, 150}), ElementsAre("end", "inner"));
    EXPECT_FALSE(tip->Parent());

    // Where the finger has left the object, there is no click.
    told.clear();
    world.player.Drag({150, 150}, {600, 400});
    EXPECT_THAT(told, ElementsAre("end"));
}

TEST_F(TouchTest, HandlersMayEndTheirWindowInTheMiddleOfATap) {
    for (UIEvent event : {UIEvent::TouchBegin, UIEvent::TouchEnd, UIEvent::Click}) {
        Ref<Component> window = world.Open("Panel");
        auto* target = static_cast<Component*>(window->GetChild("above"))->GetChild("inner");
        target->On(event).Add([&] { window->Dispose(); });
        // Were the tap to go on upward after the window is disposed, this handler would be told.
        window->GetChild("above")->OnClick([&] { told.push_back("late"); });
        EXPECT_THAT(TapAt({150, 150}), IsEmpty());
        EXPECT_TRUE(window->IsDisposed());
    }
}

TEST_F(TouchTest, ASecondFingerWaits) {
    Listen(inner);
    Listen(below);
    auto send = [&](InputKind kind, Vec2 at, int finger) {
        InputEvent event{.kind = kind, .position = at, .finger = finger};
        world.screen.Feed(event);
        FrameLoop::Run(Player::frame);
    };
    send(InputKind::TouchBegin, {150, 150}, 0);
    // Above has no listener here, so this finger would click below if it were not ignored while
    // the first is down.
    send(InputKind::TouchBegin, {250, 150}, 1);
    send(InputKind::TouchEnd, {250, 150}, 1);
    EXPECT_THAT(told, IsEmpty());
    send(InputKind::TouchEnd, {150, 150}, 0);
    EXPECT_THAT(told, ElementsAre("inner"));
}

TEST_F(TouchTest, TapsFollowTheCamera) {
    Listen(inner);
    // The player's own taps go where a thing is seen; these go to a place of the screen.
    auto press = [&](Vec2 point) {
        told.clear();
        for (InputKind kind : {InputKind::TouchBegin, InputKind::TouchEnd}) {
            InputEvent event;
            event.kind = kind;
            event.position = point;
            world.screen.Feed(event);
            FrameLoop::Run(Player::frame);
        }
        return told;
    };
    StageCamera& camera = world.stage.camera;
    // At 90 degrees and a distance of 5 the camera sees 5 units up and down, the full 10 of the
    // root, so screen and root places agree.
    camera = {{0, -5, -5}, {}, false, 90};
    EXPECT_THAT(press({150, 150}), ElementsAre("inner"));
    // Twice as near, the middle stays in its place, and the rest moves away from it.
    camera.position.z = -2.5f;
    EXPECT_THAT(press({150, 150}), IsEmpty());
    panel->SetPosition(200, 100);
    // The panel's shift puts the middle of inner at (350, 250). Doubling its distance from the
    // screen's middle gives (60, 140).
    EXPECT_THAT(press({640 + 2 * (350 - 640), 360 + 2 * (250 - 360)}), ElementsAre("inner"));
    // It looks down by one unit, a tenth of the root's height.
    camera = {{0, -5, -5}, {std::atan(0.2f) * 180 / 3.14159265f, 0, 0}, false, 90};
    // A tilt of atan(0.2) at a distance of 5 shifts the view by 1 unit, or 72 of 720, so inner is
    // seen that much higher.
    EXPECT_THAT(press({350, 250}), IsEmpty());
    EXPECT_THAT(press({350, 250 - 72}), ElementsAre("inner"));
    camera.orthographic = true;
    EXPECT_THAT(press({350, 250}), ElementsAre("inner"));
}

TEST_F(TouchTest, PopUpsCloseByATapElsewhere) {
    Listen(below);
    Ref<Graph> tip = new Graph();
    tip->SetSize(100, 50);
    auto show = [&] { Stage::ShowPopup(tip, &below, true); };
    show();
    // The tip stands on the upper edge of below: 100 - 50 = 50.
    EXPECT_EQ(tip->Position(), (Vec2{100, 50}));
    TapAt({120, 60});
    EXPECT_TRUE(Stage::HasPopup());
    // The tap that closes the popup is swallowed; the next one gets through to below.
    EXPECT_THAT(TapAt({250, 150}), IsEmpty());
    EXPECT_FALSE(Stage::HasPopup());
    EXPECT_THAT(TapAt({250, 150}), ElementsAre("below"));

    // What lies over it takes its own taps, and leaves it open.
    show();
    Ref<Graph> question = new Graph();
    question->SetSize(400, 300);
    // The high order lifts the question above the popup.
    question->SetSortingOrder(3000);
    int taps = 0;
    question->OnClick([&] { ++taps; });
    Stage::Root()->AddChild(question);
    TapAt({250, 150});
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Stage::HasPopup());
    question->Dispose();

    // One that somebody else has taken away swallows nothing.
    show();
    tip->Dispose();
    EXPECT_FALSE(Stage::HasPopup());
    EXPECT_THAT(TapAt({250, 150}), ElementsAre("below"));
}

}  // namespace
}  // namespace Orvane
