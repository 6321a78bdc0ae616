/*
 * Plays page flips on a hidden stage and reads colours off the screen to tell which page lies
 * where. PageFlip supplies a red and a blue page and starts on the red one; BookFlip adds the
 * control that turns drags and calls into flips, with blue as the only page after red. A flip is
 * looked at half way, when both colours show, and again once it has settled, when the current page
 * must be the right one.
 */
#include <gtest/gtest.h>

#include "support/ui_world.h"
#include "ui/book_control.h"
#include "ui/fast_flip_window.h"

namespace Orvane {
namespace {

// Each page is one flat colour apart from its text, which starts at 300 or 400 down, so a pixel in
// row 100 identifies the page.
constexpr const char* pages = R"({"components": {
  "Red": {"size": [1280, 720], "children": [{"graph": "#a03030", "size": [1280, 720]}, {"text": "The first page, left and right", "at": [240, 300], "font": 60, "color": "#ffffff"}]},
  "Blue": {"size": [1280, 720], "children": [{"graph": "#3050a0", "size": [1280, 720]}, {"text": "The other page, left and right", "at": [240, 400], "font": 60, "color": "#ffffff"}]}}})";

class Page final : public PageWindow {
public:
    explicit Page(std::string component) : component(std::move(component)) {}
    // Counts arrivals, so that a flip that reports its target twice, or reports the wrong one, is
    // caught.
    void OnCurrent() override { ++arrived; }
    int arrived = 0;

protected:
    void OnInit() override { Build("UIRes/Test", component); }

private:
    std::string component;
};

class Notice final : public EnforceWindow {};

struct PageFlip : testing::Test {
    UIWorld world{{{"UIRes/Test/package.json", pages}}};
    UIManager& ui = *world.ui;
    Ref<Page> red = new Page("Red"), blue = new Page("Blue");

    PageFlip() {
        ui.SetCurWindow(red);
        world.player.Wait(0.1f);
    }
    ~PageFlip() override {
        for (const auto& page : {red, blue}) page->Dispose();
    }
    // The mask drops the top byte and leaves the three colour bytes to compare.
    uint32_t ColorAt(int x) { return world.screen.Capture()->Pixels()[100 * 1280 + x] & 0xffffff; }
};

struct BookFlip : PageFlip {
    BookControl control{ui};

    BookFlip() {
        // Red leads on to blue and blue back to red; in the other directions the answer is null,
        // which means there is nothing to flip to.
        ui.nextWindow = [this]() -> Ref<PageWindow> { return ui.GetCurPageWindow() == red.Get() ? blue : nullptr; };
        ui.preWindow = [this]() -> Ref<PageWindow> { return ui.GetCurPageWindow() == blue.Get() ? red : nullptr; };
    }
    void Settle() { world.player.Wait(1); }
};

TEST_F(PageFlip, AQuickFlipEndsAtTheTargetOnce) {
    Ref<Texture> before = world.stage.Picture(1000);
    ui.SetCurWindow(blue);
    world.player.Wait(0.1f);
    Ref<Texture> after = world.stage.Picture(1000);
    for (Ref<FastFlipWindow> flip : {Ref<FastFlipWindow>(new FlipNextPage()), Ref<FastFlipWindow>(new FlipPrePage())}) {
        SCOPED_TRACE(flip->name);
        // Switching pages above, and the flip of the round before, may have counted already.
        blue->arrived = red->arrived = 0;
        // The later call counts.
        flip->Play(red, after, before);
        flip->Play(blue, before, after);
        world.player.Wait(0.15f);
        EXPECT_TRUE(world.player.Picture(flip->name));
        // At 0.15 seconds the flip is under way: going to the next page, the new one shows at the
        // right edge while the old one still holds the left; going back it is the other way round.
        bool toLeft = flip->name == "FlipNextPage";
        EXPECT_EQ(ColorAt(toLeft ? 10 : 1270), 0xa03030u);
        EXPECT_EQ(ColorAt(toLeft ? 1270 : 10), 0x3050a0u);
        world.player.Wait(0.5f);
        EXPECT_FALSE(flip->IsShowing());
        EXPECT_EQ(blue->arrived, 1);
        EXPECT_EQ(red->arrived, 0);
        flip->Dispose();
    }
}

// The drag has to cover 20 from where it is measured. From 900 to 862 the first move ends at 881
// and 19 are left, too few; from 900 to 860 it ends at 880 and 20 are left, enough. From the left
// side 338 and 340 differ in the same way. The other cases go the wrong way, or back from red,
// which has no page before it.
TEST_F(BookFlip, OnlyALongDragTheRightWayLiftsAPage) {
    // The first of two moves, half way, is where the drag is measured from.
    for (auto [from, to, onBlue, flips] : {std::tuple{900, 862, false, false},
                                           {900, 860, false, true},
                                           {900, 1100, false, false},
                                           {300, 100, true, false},
                                           {300, 338, true, false},
                                           {300, 340, true, true},
                                           {300, 500, false, false}}) {
        SCOPED_TRACE(std::to_string(from) + " to " + std::to_string(to));
        ui.SetCurWindow(onBlue ? blue : red);
        world.player.Drag({static_cast<float>(from), 400}, {static_cast<float>(to), 400}, Player::frame * 2);
        // Asked right after letting go, while a lifted page is still falling back.
        EXPECT_EQ(control.IsFlipping(), flips);
        Settle();
        // Let go near its own side it falls back.
        EXPECT_FALSE(control.IsFlipping());
        EXPECT_EQ(ui.GetCurPageWindow(), (onBlue ? blue : red).Get());
        EXPECT_TRUE(ui.GetCurPageWindow()->IsShowing());
    }
}

TEST_F(BookFlip, AFlipLeadsToTheOtherPageAndBack) {
    control.FlipNextPage();
    world.player.Wait(0.35f);
    EXPECT_TRUE(world.player.Picture("BookFlip"));
    EXPECT_EQ(ColorAt(10), 0xa03030u);
    EXPECT_EQ(ColorAt(1270), 0x3050a0u);
    Settle();
    EXPECT_EQ(ui.GetCurPageWindow(), blue.Get());
    EXPECT_TRUE(blue->IsShowing());
    EXPECT_FALSE(red->IsShowing());
    EXPECT_EQ(ColorAt(10), 0x3050a0u);
    control.FlipNextPage();  // nothing follows
    EXPECT_FALSE(control.IsFlipping());

    // Let go far over on the other side, the page does not fall back but completes the flip to
    // red.
    world.player.Drag({200, 500}, {1100, 600}, 0.6f);
    EXPECT_TRUE(world.player.Picture("BookDrag"));
    Settle();
    EXPECT_EQ(ui.GetCurPageWindow(), red.Get());
    EXPECT_EQ(ColorAt(1270), 0xa03030u);
}

TEST_F(BookFlip, APopUpHoldsThePages) {
    ui.Register<Notice>(EnforceWindowPage::MailWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    // The pop-up must keep the drag from lifting a page. Once it is closed, a drag over the same
    // way turns to blue, so the pop-up was what held it.
    world.player.Drag({1000, 500}, {200, 500});
    EXPECT_FALSE(control.IsFlipping());
    ui.CloseAllEnforceWindow();
    world.player.Drag({1000, 500}, {200, 500}, 0.6f);
    Settle();
    EXPECT_EQ(ui.GetCurPageWindow(), blue.Get());
}

TEST_F(BookFlip, DevelopersOpenTheTestBattleWithAKey) {
    int opened = 0;
    ui.RegisterEnforceWindow(EnforceWindowPage::DebugEnforceWindow, [&] {
        ++opened;
        return Ref<EnforceWindow>(new Notice());
    });
    world.player.Press(Key::Q);
    EXPECT_EQ(opened, 1);
}

TEST_F(BookFlip, APageThatOpensMeanwhileStays) {
    Ref<Page> other = new Page("Red");
    // The other page opens before the flip has had a frame, after one frame, and in the middle of
    // it. Each time the flip has to give way, and its target blue must not appear afterwards.
    for (float wait : {0.f, Player::frame, 0.3f}) {
        ui.SetCurWindow(red);
        control.FlipNextPage();
        world.player.Wait(wait);
        ui.SetCurWindow(other);
        Settle();
        EXPECT_EQ(ui.GetCurPageWindow(), other.Get());
        EXPECT_TRUE(other->IsShowing());
        EXPECT_FALSE(blue->IsShowing());
        EXPECT_FALSE(control.IsFlipping());
    }
    // The fixture disposes only of red and blue.
    other->Dispose();
}

}  // namespace
}  // namespace Orvane
