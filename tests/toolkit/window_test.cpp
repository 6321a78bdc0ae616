/*
 * Drives a toolkit window through opening, closing, the back key and the modal wait. SlowWindow
 * writes the steps it passes into a list that the fixture owns, and Told() empties that list as it
 * reads it, so an expectation sees just the steps since the one before. The list is declared ahead
 * of the window, which holds a reference to it and so has to go first.
 */
#include "toolkit/window.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/toolkit_world.h"
#include "toolkit/graph.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

/// Opens slowly when told so.
class SlowWindow final : public Window {
public:
    explicit SlowWindow(std::vector<std::string>& told) : told(told) {}
    bool slow = false;
    void Finish() { Window::DoShowAnimation(); }

protected:
    void OnInit() override {
        told.push_back("init");
        SetContentPane(dynamic_cast<Component*>(Package::CreateObject("Test", "Pane").Get()));
    }
    // Finish() completes the opening by way of the base class. While slow is set the window stays
    // between opening and shown until the test calls it.
    void DoShowAnimation() override {
        told.push_back("opening");
        if (!slow) Finish();
    }
    void OnShown() override { told.push_back("shown"); }
    // On Dispose() too, the hook has to run while the pane is still alive.
    void OnHide() override { told.push_back(ContentPane()->IsDisposed() ? "hidden too late" : "hidden"); }

private:
    std::vector<std::string>& told;
};

struct WindowTest : testing::Test {
    ToolkitWorld world{R"("Pane": {"size": [400, 300], "children": [{"graph": "#112233", "name": "ground", "size": [400, 300]}]},
        "Wait": {"size": [10, 10], "opaque": true})"};
    std::vector<std::string> told;
    Ref<SlowWindow> window = new SlowWindow(told);
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

TEST_F(WindowTest, GoesThroughItsStepsInOrder) {
    window->Show();
    EXPECT_THAT(Told(), ElementsAre("init", "opening", "shown"));
    window->Show();
    EXPECT_THAT(Told(), ElementsAre());
    window->Hide();
    window->Hide();
    EXPECT_THAT(Told(), ElementsAre("hidden"));
    window->slow = true;
    window->Show();
    EXPECT_THAT(Told(), ElementsAre("opening"));
    world.player.Wait(1);
    window->Finish();
    EXPECT_THAT(Told(), ElementsAre("shown"));
    // Disposed in the open, it gives back what it took.
    window->Dispose();
    window->Dispose();
    EXPECT_THAT(Told(), ElementsAre("hidden"));
    window->Show();
    EXPECT_THAT(Told(), ElementsAre());
}

TEST_F(WindowTest, TheBackKeyForgetsButtonsThatAreGone) {
    int taps = 0, other = 0;
    window->Show();
    window->AddBackwardCallEventStack([&] { ++other; });
    Ref<Object> button = new Graph();
    window->AddChild(button);
    button->OnClick([&] { ++taps; });
    window->AddBackwardCallEventStackByBtn(button.Get());
    window->AddBackwardCallEventStackByBtn(button.Get());
    EXPECT_TRUE(window->RunBackwardCallEvent());
    EXPECT_EQ(taps, 1);
    button->Dispose();
    button = nullptr;
    // Whatever the double registration left behind is passed over, and the same run reaches the
    // callback beneath it.
    EXPECT_TRUE(window->RunBackwardCallEvent());
    EXPECT_EQ(other, 1);
    window->RemoveBackwardCallEventStack();
    EXPECT_FALSE(window->RunBackwardCallEvent());
}

TEST_F(WindowTest, WaitingIsASwitchNotACount) {
    Window::modalWaitUrl = "ui://Test/Wait";
    int taps = 0;
    window->Show();
    window->ContentPane()->GetChild("ground")->OnClick([&] { ++taps; });
    window->ShowModalWait();
    window->ShowModalWait();
    world.player.TapAt({200, 150});
    EXPECT_EQ(taps, 0);
    window->CloseModalWait();
    world.player.TapAt({200, 150});
    EXPECT_EQ(taps, 1);
    window->ShowModalWait();
    window->Hide();
    // Closing the wait while the window is hidden must count as well, or the tap after the next
    // Show() would be swallowed.
    window->CloseModalWait();
    window->Show();
    world.player.TapAt({200, 150});
    EXPECT_EQ(taps, 2);
    // The address is static, so it would outlive this test.
    Window::modalWaitUrl.clear();
}

}  // namespace
}  // namespace Orvane
