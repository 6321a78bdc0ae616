/*
 * Checks how UIManager opens, stacks, covers, closes, pools and forgets windows, both C++ and Lua
 * ones. Recording window classes append their lifecycle calls to the shared list steps, which the
 * tests take and empty between actions, and alive counts the recorders that exist. The fixture
 * registers four pages and four popups that share one small in-memory layout; a window has to be
 * registered or scripted before the manager can open it. The tests then drive the manager by
 * calls, taps, the back key and waiting, and compare the order of the steps or what is showing.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/log_capture.h"
#include "support/ui_world.h"
#include "toolkit/list.h"
#include "ui/lua_windows.h"
#include "ui/turning_wait_window.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

std::vector<std::string> steps;
// Not reset between tests: the fixture's destructor expects 0, so a recorder that leaks fails its
// own test and those after it.
int alive = 0;

std::vector<std::string> TakeSteps() {
    return std::exchange(steps, {});
}

// Tests depend on details here: the suffixes _FullScreen and _ToSide, the rows 50 high in a list
// 200 high, guidePoint at 10, 10, and the child Nested that bears its panel's name.
constexpr const char* sample = R"({"components": {"Panel": {"size": [1280, 720], "children": [
    {"graph": "#203060", "name": "back_FullScreen", "size": [1280, 720]},
    {"group": "", "name": "corner_ToSide", "at": [1000, 20], "size": [260, 60]},
    {"text": "words", "name": "words", "in": "corner_ToSide", "at": [1000, 20]},
    {"list": "", "name": "rows", "size": [300, 200], "item": "Row", "virtual": true}]},
  "Nested": {"size": [1280, 720], "children": [
    {"graph": "#00000080", "name": "shade", "size": [1280, 720], "keep": ["width", "height"]},
    {"component": {"size": [1280, 720]}, "name": "Nested"}]},
  "Row": {"size": [300, 50], "children": [{"text": "", "name": "title"}, {"graph": "#fff", "name": "guidePoint", "at": [10, 10]}]}}})";

/// Takes down what is called, in which order.
template <class Base, class Id, Id id>
class Recorder : public Base {
public:
    Recorder() { ++alive; }
    ~Recorder() override { --alive; }
    Id SelfPage() const override { return id; }
    // Four letters tell the registered windows apart: MainCityWindow gives Main, ArenaWindow Aren
    // and BarWindow BarW.
    void Note(const char* step) { steps.push_back(NameOf(id).substr(0, 4) + "." + step); }
    void RegisterEvent() override { Note("RegisterEvent"); }
    void UnRegisterEvent() override { Note("UnRegisterEvent"); }
    void DisposeData() override { Note("DisposeData"); }

protected:
    void OnInit() override {
        Note("OnInit");
        // Base is a template parameter, so Build is found only through this.
        this->Build("UIRes/Test", "Panel");
    }
    void OnShown() override {
        Base::OnShown();
        Note("OnShown");
    }
    void OnHide() override {
        Base::OnHide();
        Note("OnHide");
    }
};

template <WindowPage id>
class Page final : public Recorder<PageWindow, WindowPage, id> {
public:
    void InitData(EventArgs*) override { this->Note("InitData"); }
    void Refresh() override { this->Note("Refresh"); }
    void RecoverBackup(FightEndParam) override { this->Note("RecoverBackup"); }
    void AfterInitEnd(EventArgs*) override { this->Note("AfterInitEnd"); }
};

template <EnforceWindowPage id, bool opaque = false>
class Popup final : public Recorder<EnforceWindow, EnforceWindowPage, id> {
public:
    bool IsOpaqueFullScreen() override { return opaque; }
    void SetData(EventArgs*) override { this->Note("SetData"); }
};

/// A panel inside its content, as those that artists make.
class NestedPopup final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::PlayerInfoWindow; }

protected:
    void OnInit() override { Build("UIRes/Test", "Nested"); }
    void OnShown() override { OpenAnim(); }
};

/// Hears one event in each of the two ways.
class Listener final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::GachaMainWindow; }
    void RegisterEvent() override { events.On(MessageDefine::OnAttrRefresh, this, &Listener::HearAlways); }
    int always = 0, shown = 0;

protected:
    // A subscription made in OnShown goes quiet while the page is covered or waits behind another;
    // one made in RegisterEvent lasts until the page goes to the pool.
    void OnShown() override { events.On(MessageDefine::OnAttrRefresh, this, &Listener::HearShown); }

private:
    void HearAlways() { ++always; }
    void HearShown() { ++shown; }
};

/// Finds at some step of its opening that it has nothing to show.
template <WindowPage id>
class Hasty final : public PageWindow {
public:
    WindowPage SelfPage() const override { return id; }
    void RegisterEvent() override { Try("RegisterEvent"); }
    void InitData(EventArgs*) override { Try("InitData"); }
    void AfterInitEnd(EventArgs*) override { Try("AfterInitEnd"); }
    // Compared with the name of each step that tries to leave; an empty string matches none, so
    // the page then stays.
    static inline std::string leavesIn;

protected:
    void OnInit() override { Build("UIRes/Test", "Panel"); }
    void OnShown() override { Try("OnShown"); }

private:
    void Try(const std::string& step) {
        // The window goes while the manager is still in the middle of opening it, so the manager
        // has to look again after such a step.
        if (step == leavesIn) Dispose();
    }
};

struct UIManagerTest : testing::Test {
    UIWorld world{{{"UIRes/Test/package.json", sample}}};
    UIManager& ui = *world.ui;

    UIManagerTest() {
        ui.Register<Page<WindowPage::MainCityWindow>>(WindowPage::MainCityWindow);
        ui.Register<Page<WindowPage::ShopWindow>>(WindowPage::ShopWindow);
        ui.Register<Page<WindowPage::ArenaWindow>>(WindowPage::ArenaWindow);
        ui.Register<Page<WindowPage::HeroDevelopWindow>>(WindowPage::HeroDevelopWindow);
        ui.Register<Popup<EnforceWindowPage::MailWindow>>(EnforceWindowPage::MailWindow);
        ui.Register<Popup<EnforceWindowPage::ChatWindow>>(EnforceWindowPage::ChatWindow);
        ui.Register<Popup<EnforceWindowPage::LevelWindow, true>>(EnforceWindowPage::LevelWindow);
        ui.Register<Popup<EnforceWindowPage::BarWindow, true>>(EnforceWindowPage::BarWindow);
        // Windows of the test before may have noted steps while they were torn down.
        steps.clear();
    }
    ~UIManagerTest() override {
        // The order matters: the manager lets go of its windows, then the script side gives up
        // what it still refers to, and only then can the count be 0.
        world.ui = nullptr;
        world.scripts->CollectGarbage();
        EXPECT_EQ(alive, 0);
    }
    bool Shows(EnforceWindowPage page) const {
        EnforceWindow* window = ui.FindEnforce(page);
        return window && window->IsShowing();
    }
};

TEST_F(UIManagerTest, PagesGoThroughTheirStepsInOrder) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Main.OnInit", "Main.OnShown", "Main.RegisterEvent", "Main.InitData"));
    // GoToPage runs InitData before RegisterEvent and ends with AfterInitEnd, where OpenWindow
    // registers first and has no AfterInitEnd. Main is hidden but not unregistered, as it waits to
    // be returned to.
    ui.GoToPage(WindowPage::ShopWindow);
    EXPECT_THAT(TakeSteps(),
                ElementsAre("Main.OnHide", "Shop.OnInit", "Shop.OnShown", "Shop.InitData", "Shop.RegisterEvent", "Shop.AfterInitEnd"));
    ui.GoToPage(WindowPage::ShopWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Shop.InitData"));
    ui.GoToPage(WindowPage::ArenaWindow);
    TakeSteps();
    // Going back puts the upper page into the pool, so it unregisters and then hides. The one
    // below is shown, registers again and gets Refresh in place of InitData.
    EXPECT_TRUE(ui.OpenBackWindowPage(ui.GetCurPageWindow()));
    EXPECT_THAT(TakeSteps(), ElementsAre("Aren.UnRegisterEvent", "Aren.OnHide", "Shop.OnShown", "Shop.RegisterEvent", "Shop.Refresh"));
    // From the pool: the content is still there.
    ui.GoToPage(WindowPage::ArenaWindow);
    // A pooled page gets InitData before OnShown, a new one after it, so InitData can't count on
    // the page being shown.
    EXPECT_THAT(TakeSteps(), ElementsAre("Shop.OnHide", "Aren.InitData", "Aren.OnShown", "Aren.RegisterEvent", "Aren.AfterInitEnd"));

    // The second argument goes back over the waiting pages at once: from Arena past Shop to Main.
    // After that there is nothing to return to, and a further call answers false and leaves Main
    // alone.
    EXPECT_TRUE(ui.OpenBackWindowPage(nullptr, true));
    EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::MainCityWindow);
    EXPECT_FALSE(ui.OpenBackWindowPage());
    EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::MainCityWindow);
}

TEST_F(UIManagerTest, APageThatNobodyMakesChangesNothing) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    TakeSteps();
    // GuildWindow isn't registered. The manager must find that out before it hides the current
    // page, or the last check would meet a Main.OnHide.
    for (bool next : {true, false}) EXPECT_EQ(ui.GoToPage(WindowPage::GuildWindow, nullptr, next), nullptr);
    EXPECT_EQ(ui.OpenWindow(WindowPage::LogoWindow), nullptr);
    EXPECT_EQ(ui.OpenEnforceWindow(EnforceWindowPage::LucyStoreWindow), nullptr);
    EXPECT_TRUE(ui.GetCurPageWindow()->IsShowing());
    EXPECT_FALSE(ui.CheckBackWindowPage());
    EXPECT_TRUE(TakeSteps().empty());
}

TEST_F(UIManagerTest, PopUpsGoThroughTheirStepsInOrder) {
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Mail.OnInit", "Mail.OnShown", "Mail.SetData", "Mail.RegisterEvent"));
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow, nullptr, true);
    EXPECT_THAT(TakeSteps(), ElementsAre("Mail.SetData"));
    // A popup hides first and unregisters after, the other way round from a page that is left by
    // going back.
    ui.CloseEnforceWindow(EnforceWindowPage::MailWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Mail.OnHide", "Mail.UnRegisterEvent"));
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Mail.OnShown", "Mail.SetData", "Mail.RegisterEvent"));
    // Without the third argument each call opens another instance. With the one already open that
    // makes five, of which closing keeps three in the pool and destroys two.
    for (int i = 0; i < 4; ++i) ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    ui.CloseAllEnforceWindow();
    // Serves in these tests as the sign that no popup is left open.
    EXPECT_TRUE(ui.EnableDrag());
    EXPECT_EQ(alive, 3);  // the pool keeps so many
    ui.FreeRecycle();
    EXPECT_EQ(alive, 0);
}

TEST_F(UIManagerTest, AnOpaquePopUpHidesWhatLiesUnderIt) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::LevelWindow);
    EXPECT_FALSE(Shows(EnforceWindowPage::MailWindow));
    EXPECT_FALSE(ui.GetCurPageWindow()->IsShowing());
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow);
    // Now Mail, Level, Chat and Bar lie on each other, and Level and Bar are opaque. Closing Bar
    // uncovers Chat and Level, but Mail stays hidden beneath Level.
    ui.OpenEnforceWindow(EnforceWindowPage::BarWindow);
    EXPECT_FALSE(Shows(EnforceWindowPage::LevelWindow));
    TakeSteps();
    ui.CloseEnforceWindow(EnforceWindowPage::BarWindow);
    EXPECT_TRUE(Shows(EnforceWindowPage::ChatWindow));
    EXPECT_TRUE(Shows(EnforceWindowPage::LevelWindow));
    EXPECT_FALSE(Shows(EnforceWindowPage::MailWindow));
    ui.CloseEnforceWindow(EnforceWindowPage::LevelWindow);
    EXPECT_TRUE(Shows(EnforceWindowPage::MailWindow));
    EXPECT_TRUE(ui.GetCurPageWindow()->IsShowing());
    EXPECT_THAT(TakeSteps(), testing::Contains("Main.Refresh"));

    // From the lowest up, so that each lies where it lay; and not before the last that covers it has gone.
    for (auto page : {EnforceWindowPage::LevelWindow, EnforceWindowPage::BarWindow}) ui.OpenEnforceWindow(page);
    ui.CloseEnforceWindow(EnforceWindowPage::LevelWindow);
    EXPECT_FALSE(Shows(EnforceWindowPage::MailWindow));
    TakeSteps();
    ui.CloseEnforceWindow(EnforceWindowPage::BarWindow);
    // Main comes back between the two steps of the closing popup, so Bar is still registered when
    // Main refreshes.
    EXPECT_THAT(TakeSteps(), ElementsAre("BarW.OnHide", "Main.OnShown", "Main.Refresh", "BarW.UnRegisterEvent"));  // pop-ups go on
    EXPECT_EQ(ui.GetCurTopWindow()->name, "ChatWindow");

    // One that is asked for again while it is covered comes to the top.
    ui.OpenEnforceWindow(EnforceWindowPage::LevelWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow, nullptr, true);
    EXPECT_EQ(ui.GetCurTopWindow()->name, "MailWindow");
    EXPECT_FALSE(Shows(EnforceWindowPage::ChatWindow));
}

TEST_F(UIManagerTest, TheBackKeyServesTheTopWindow) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.GoToPage(WindowPage::ShopWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    EnforceWindow* chat = ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow);
    EXPECT_EQ(ui.GetCurTopWindow(), chat);
    int runs = 0;
    chat->AddBackwardCallEventStack([&] { ++runs; });
    chat->isProtectWindow = true;
    ui.OnClickMachineBack();
    EXPECT_EQ(runs, 0);
    chat->isProtectWindow = false;
    // Running the callback doesn't use it up, so two presses run it twice and the window stays
    // open. Once it is removed, the presses close Chat, then Mail, and then go back from Shop to
    // Main.
    ui.OnClickMachineBack();
    ui.OnClickMachineBack();
    EXPECT_EQ(runs, 2);
    chat->RemoveBackwardCallEventStack();
    ui.OnClickMachineBack();
    EXPECT_FALSE(ui.IsEnforceWindowOpen(EnforceWindowPage::ChatWindow));
    ui.OnClickMachineBack();
    EXPECT_TRUE(ui.EnableDrag());
    ui.OnClickMachineBack();
    EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::MainCityWindow);
}

/// Not the one with the higher order among all windows: a toast above a question goes first.
TEST_F(UIManagerTest, TheBackKeyClosesWhatOpenedLast) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow)->SetSortingOrder(3000);
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow);
    ui.OnClickMachineBack();
    EXPECT_TRUE(ui.IsEnforceWindowOpen(EnforceWindowPage::MailWindow));
    EXPECT_FALSE(ui.IsEnforceWindowOpen(EnforceWindowPage::ChatWindow));
}

TEST_F(UIManagerTest, AWaitingPageHearsWhatItRegisteredFor) {
    ui.Register<Listener>(WindowPage::GachaMainWindow);
    Ref<Listener> page = dynamic_cast<Listener*>(ui.OpenWindow(WindowPage::GachaMainWindow));
    // Sends the event once and hands back both counts, setting them to 0, so every pair stands for
    // a single event.
    auto heard = [&] {
        world.events.InvokeEvent(MessageDefine::OnAttrRefresh);
        return std::pair(std::exchange(page->always, 0), std::exchange(page->shown, 0));
    };
    EXPECT_EQ(heard(), std::pair(1, 1));
    ui.OpenEnforceWindow(EnforceWindowPage::LevelWindow);  // covers it
    EXPECT_EQ(heard(), std::pair(1, 0));
    ui.CloseAllEnforceWindow();
    ui.GoToPage(WindowPage::ShopWindow);
    EXPECT_EQ(heard(), std::pair(1, 0));
    ui.OpenBackWindowPage(ui.GetCurPageWindow());
    // The page registers again when it comes back, and a count of 1 shows that the earlier
    // subscription hasn't stayed beside the new one.
    EXPECT_EQ(heard(), std::pair(1, 1));
    ui.OpenWindow(WindowPage::ShopWindow);  // in the pool
    EXPECT_EQ(heard(), std::pair(0, 0));
}

TEST_F(UIManagerTest, WhatDisposesItselfIsForgotten) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.GoToPage(WindowPage::ShopWindow);
    ui.OpenEnforceWindow(EnforceWindowPage::LevelWindow)->Dispose();
    EXPECT_TRUE(ui.GetCurPageWindow()->IsShowing());  // what it covered is there again
    Ref<PageWindow> shop = ui.GetCurPageWindow();
    ui.GoToPage(WindowPage::ArenaWindow);
    shop->Dispose();  // while it waits
    // The way back ran from Arena over Shop to Main; the disposed Shop is left out.
    ui.OpenBackWindowPage();
    EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::MainCityWindow);
    ui.GetCurPageWindow()->Dispose();
    EXPECT_EQ(ui.GetCurPageWindow(), nullptr);
    EXPECT_EQ(ui.GetCurTopWindow(), nullptr);
    EXPECT_TRUE(ui.GoToPage(WindowPage::MainCityWindow)->IsShowing());
}

TEST_F(UIManagerTest, APageThatLeavesWhileItOpensLeavesTheOneBefore) {
    using Page = Hasty<WindowPage::GachaMainWindow>;
    ui.Register<Page>(WindowPage::GachaMainWindow);
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.GoToPage(WindowPage::ShopWindow);
    // Runs over 4 steps, new or pooled, and 3 ways of opening. That makes 24 rounds less the 2
    // skipped below, and every round has to begin and end with Shop as the current page.
    for (const char* step : {"OnShown", "RegisterEvent", "InitData", "AfterInitEnd"})
        for (bool pooled : {false, true})
            for (const char* way : {"OpenWindow", "GoToPage", "GoToPage without a way back"}) {
                SCOPED_TRACE(std::string(step) + (pooled ? " from the pool by " : " by ") + way);
                bool opens = way == std::string("OpenWindow");
                // OpenWindow has no such step, as PagesGoThroughTheirStepsInOrder shows.
                if (opens && step == std::string("AfterInitEnd")) continue;
                if (pooled) {
                    // The page must survive one opening to reach the pool, so it leaves in no step
                    // here; the step under test is set after going back.
                    Page::leavesIn = "";
                    ui.GoToPage(WindowPage::GachaMainWindow);
                    ui.OpenBackWindowPage();
                }
                Page::leavesIn = step;
                bool next = way == std::string("GoToPage");
                PageWindow* page =
                    opens ? ui.OpenWindow(WindowPage::GachaMainWindow) : ui.GoToPage(WindowPage::GachaMainWindow, nullptr, next);
                // The page came up whole since this way doesn't run the step, so there is nothing
                // to check; Shop is put back for the next round.
                if (page) {  // not every way has every step
                    ui.OpenWindow(WindowPage::ShopWindow);
                    continue;
                }
                ASSERT_TRUE(ui.GetCurPageWindow());
                EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::ShopWindow);
                EXPECT_TRUE(ui.GetCurPageWindow()->IsShowing());
            }
}

/// A toast tells that there is too little gold, over the question whether to buy some.
TEST_F(UIManagerTest, TheBackKeyPassesOverNotices) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    for (bool prompt : {false, true}) {
        ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
        if (prompt) ui.ShowPromptByDesId("RECONNECT_SUCESS");
        else ui.ShowPopWarning("Too little gold");
        ui.OnClickMachineBack();
        EXPECT_FALSE(ui.IsEnforceWindowOpen(EnforceWindowPage::MailWindow));
        EXPECT_FALSE(ui.EnableDrag()) << "the notice is still there";
        // Lets the notice run out, or it would still be there in the next round.
        world.player.Wait(4);
    }
}

TEST_F(UIManagerTest, AMissingLayoutCostsOnlyItsWindow) {
    LogCapture log;
    MemoryContent broken(MemoryContent::Files{{"UIRes/WarningWindowA/package.json", "{ no package"}}, true);
    // The packages loaded so far are dropped, so the question's layout has to be read again, this
    // time from the damaged file.
    UIPackages::Clear();
    int answers = 0;
    ui.ShowWarning("Really?", [&] { ++answers; });
    world.player.Wait(0.5f);
    ui.OnClickMachineBack();
    EXPECT_TRUE(ui.EnableDrag());
    EXPECT_TRUE(log.Has("has no content"));
}

TEST_F(UIManagerTest, ThePageSurvivesABattle) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.GoToPage(WindowPage::ShopWindow);
    // Names the popup that is to open again after the battle, which is why Mail's steps follow
    // Shop's on recovery.
    ui.backuEenforceWindows = EnforceWindowPage::MailWindow;
    TakeSteps();
    ui.BackupPage();
    EXPECT_THAT(TakeSteps(), ElementsAre("Shop.OnHide", "Shop.UnRegisterEvent", "Shop.DisposeData"));
    ui.ClearAllUI();
    EXPECT_EQ(ui.GetCurPageWindow(), nullptr);
    // Just the saved Shop outlives ClearAllUI; Main, which waited beneath it, is destroyed.
    EXPECT_EQ(alive, 1);
    TakeSteps();
    EXPECT_TRUE(ui.RecoverBackupPage(FightEndParam::WIN));
    // Shop comes back with its old content, so OnInit doesn't run, and RecoverBackup stands in the
    // place of InitData and Refresh.
    EXPECT_THAT(TakeSteps(), ElementsAre("Shop.OnShown", "Shop.RegisterEvent", "Shop.RecoverBackup", "Mail.OnInit", "Mail.OnShown",
                                         "Mail.SetData", "Mail.RegisterEvent"));
    EXPECT_FALSE(ui.RecoverBackupPage(FightEndParam::WIN));
}

TEST_F(UIManagerTest, PanelsFollowTheScreen) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    struct Case {
        int width, height;
        Vec2 root, panel;
    };
    // The layout is made for 1280 x 720 and scaled by the smaller ratio. 2400 x 1080 gives 1.5 and
    // a root of 1600 x 720, so the panel moves (1600 - 1280) / 2 = 160 to the right; 1024 x 768
    // gives 0.8 and 1280 x 960, so it moves 120 down.
    for (const Case& c :
         {Case{2400, 1080, {1600, 720}, {160, 0}}, Case{1024, 768, {1280, 960}, {0, 120}}, Case{1280, 720, {1280, 720}, {0, 0}}}) {
        world.screen.Resize(c.width, c.height);
        world.player.Wait(0.1f);
        Component& pane = *ui.GetCurPageWindow()->ContentPane();
        EXPECT_EQ(Stage::Root()->Size(), c.root);
        EXPECT_EQ(pane.Position(), c.panel);
        Object* back = pane.GetChild("back_FullScreen");
        EXPECT_EQ(back->LocalToRoot(Vec2{}), (Vec2{0, 0}));
        EXPECT_EQ(back->Size(), c.root);
        Object* corner = pane.GetChild("corner_ToSide");
        // The group's upper right corner meets that of the screen, although the layout ends it at
        // 1000 + 260 = 1260 and 20 below the top.
        EXPECT_EQ(corner->LocalToRoot(Vec2{corner->Width(), 0}), (Vec2{c.root.x, 0}));
    }
}

TEST_F(UIManagerTest, ANestedPanelStandsInTheMiddleFromTheStart) {
    ui.Register<NestedPopup>(EnforceWindowPage::PlayerInfoWindow);
    world.screen.Resize(2400, 1080);
    world.player.Wait(0.1f);
    // The second opening takes the pooled window, whose panel has been placed once already and
    // must not be shifted again.
    for (const char* time : {"first", "second"}) {
        EnforceWindow* window = ui.OpenEnforceWindow(EnforceWindowPage::PlayerInfoWindow);
        world.player.Wait(0.4f);
        EXPECT_EQ(window->curOpContentPane->LocalToRoot(Vec2{}), (Vec2{160, 0})) << time;
        Object* shade = window->ContentPane()->GetChild("shade");
        EXPECT_EQ(shade->LocalToRoot(Vec2{}), (Vec2{0, 0})) << time;
        EXPECT_EQ(shade->Size(), Stage::Root()->Size()) << time;
        ui.CloseAllEnforceWindow();
    }
}

TEST_F(UIManagerTest, BattleCamerasSeeMoreOnNarrowScreens) {
    // The field of view is static and keeps its value between the rounds. The 4 to 3 screen comes
    // first, so the next one, at 1.6, shows that 34 goes back to 26.
    for (auto [width, height, degrees] : {std::tuple(1024, 768, 34), {1280, 800, 26}, {1280, 720, 26}}) {
        world.screen.Resize(width, height);
        world.player.Wait(0.1f);
        EXPECT_EQ(UIManager::fixFieldOfView, degrees) << width << " x " << height;
    }
}

TEST_F(UIManagerTest, FindsWhatTheTutorialPointsAt) {
    ui.OpenWindow(WindowPage::MainCityWindow);
    auto* rows = dynamic_cast<List*>(ui.GetChildGObj("MainCityWindow", "rows"));
    ASSERT_TRUE(rows);
    rows->OnDraw([](int index, Component& item) { item.Get<Object>("title")->SetText(std::to_string(index)); });
    rows->SetItemCount(100);
    // Four rows fit into the list, 200 / 50, and it is virtual, so the lookup has to bring row 40
    // into being before it can find the title.
    EXPECT_EQ(ui.GetChildGObj("MainCityWindow", "rows/40/title")->Text(), "40");
    EXPECT_EQ(ui.GetChildGObj("MainCityWindow", "rows/900/title"), nullptr);
    EXPECT_EQ(ui.GetChildGObj("ShopWindow", "rows"), nullptr);
    // The row starts at x 0; the 10 comes from its guidePoint child, which takes precedence over
    // the row's own position.
    EXPECT_EQ(ui.GetChildPos("MainCityWindow", "rows/40").x, 10);
}

TEST_F(UIManagerTest, ScriptsTakeAStepsPlace) {
    // The first replacement calls the original, so Main.InitData is still noted; the second fails
    // without having called it.
    world.scripts->Run(R"(
        Replace('MainCityWindow.InitData', function(original, self, args) shown = self.name; original() end)
        Replace('ShopWindow.OnShown', function(original, self) error('broken repair') end))",
                       "repair");
    LogCapture log;
    ui.OpenWindow(WindowPage::MainCityWindow);
    EXPECT_THAT(TakeSteps(), ElementsAre("Main.OnInit", "Main.OnShown", "Main.RegisterEvent", "Main.InitData"));
    world.scripts->Run("assert(shown == 'MainCityWindow')", "check");
    EXPECT_TRUE(log.lines.empty());
    ui.GoToPage(WindowPage::ShopWindow);
    EXPECT_TRUE(log.Has("broken repair"));
    // The replacement raised an error, so the original step runs in its stead.
    EXPECT_THAT(TakeSteps(), testing::Contains("Shop.OnShown"));
}

TEST_F(UIManagerTest, QuestionsAnswerOnce) {
    std::string said;
    auto say = [&](const char* word) { return [&said, word] { said += word; }; };
    ui.ShowWarning("Really?", say("yes "), say("no "));
    world.player.Wait(0.4f);
    world.player.Tap("OKButton2");
    ui.ShowWarning("Really?", say("yes "), say("no "));
    world.player.Wait(0.4f);
    world.player.Tap("CancelButton");
    ui.ShowWarning("Really?", say("yes "), say("no "));
    world.player.Wait(0.4f);
    // The cross closes the question without running either callback, so nothing is added for this
    // round.
    world.player.Tap("btnClose");
    EXPECT_EQ(said, "yes no ");
    EXPECT_TRUE(ui.EnableDrag());

    ui.ShowComfirmWarning("One", say("one "));
    ui.ShowComfirmWarning("Two", say("two "));
    world.player.Wait(0.4f);
    // The second question takes the place of the first, whose callback is dropped with it: one tap
    // closes everything and adds just "two ".
    EXPECT_EQ(Player::Find("Des")->Text(), "Two");
    world.player.Tap("OKButton1");
    EXPECT_EQ(said, "yes no two ");
    EXPECT_TRUE(ui.EnableDrag());

    // Without the tick, the answer is another one, and the question stays.
    ui.ShowWarningBySelect("LOGIN_SIGN_OUT", "GUILD_NO_PROMPT", say("sure "), say("unsure "), nullptr, true, true);
    world.player.Wait(0.4f);
    // The tick isn't set yet: this tap runs the unsure callback and leaves the window open. After
    // selectButton the same button runs the sure one, and the flag is stored under the localized
    // text of the question.
    world.player.Tap("OKButton2");
    EXPECT_TRUE(ui.IsEnforceWindowOpen(EnforceWindowPage::WarningWindow));
    world.player.Tap("selectButton");
    world.player.Tap("OKButton2");
    EXPECT_EQ(said, "yes no two unsure sure ");
    EXPECT_TRUE(world.hub.userClientData.GetTipsFlag(LocalizedDataTool::GetString("LOGIN_SIGN_OUT")));

    ui.ShowPopWarning("first");
    ui.ShowPopWarning("second");
    EXPECT_EQ(Player::Find("WarningText")->Text(), "second");
    world.player.Wait(1.6f);
    // The third notice must get a time of its own, or it would vanish together with the one that
    // is fading out.
    ui.ShowPopWarning("third");
    world.player.Wait(1);
    EXPECT_TRUE(Player::Find("WarningText")) << "the one before was fading when it came";
    ui.ShowPromptByDesId("RECONNECT_SUCESS");
    ui.ShowPromptByDesId("RECONNECT_SUCESS");
    world.player.Wait(4);
    EXPECT_TRUE(ui.EnableDrag());
}

/// "The connection is lost" can't be put aside: the cross and the back key are answers too.
TEST_F(UIManagerTest, AQuestionThatIsTheOnlyWayOnIsAnswered) {
    std::string said;
    auto say = [&](const char* word) { return [&said, word] { said += word; }; };
    // Confirm has one answer, so the cross and the key run confirmCall; with ConfirmCancel they
    // run cancelCall. Trying both styles in both ways gives "yes no " twice.
    for (bool key : {false, true})
        for (auto style : {WarningStyle::Confirm, WarningStyle::ConfirmCancel}) {
            auto question = std::make_shared<WarningWindowArg>("Lost");
            question->mustAnswer = true;
            question->style = style;
            question->confirmCall = say("yes ");
            question->cancelCall = say("no ");
            ui.ShowWarning(question);
            // If this press answered too, said would hold a word too many or the window would be
            // gone before btnClose could be tapped.
            ui.OnClickMachineBack();  // pressed before the question came
            world.player.Wait(0.6f);
            if (key) ui.OnClickMachineBack();
            else world.player.Tap("btnClose");
            EXPECT_TRUE(ui.EnableDrag());
        }
    EXPECT_EQ(said, "yes no yes no ");
    ui.ShowWarning("Really?", say("yes "), say("no "));
    world.player.Wait(0.4f);
    ui.OnClickMachineBack();
    EXPECT_EQ(said, "yes no yes no ") << "any other question is only put aside";
}

/// From the pool, or without its data, a question must not do again what it did for somebody else.
TEST_F(UIManagerTest, AQuestionWithoutItsRecordAnswersNothing) {
    int bought = 0;
    auto ask = [&](const EventArgsPtr& args) {
        ui.Reopen(EnforceWindowPage::PropsConfirmationWindow, args);
        world.player.Wait(0.4f);
        world.player.Tap("OKButton2");
        EXPECT_TRUE(ui.EnableDrag());
    };
    auto price = std::make_shared<WarningContainIconWindowArg>();
    price->id = -1;
    price->confirmCall = [&] { ++bought; };
    ask(price);
    EXPECT_EQ(bought, 1);
    // The window has just run price's callback. Neither missing data nor data of the plain type
    // carries a purchase, so the count goes from 1 to 2 through the last of these three calls
    // alone.
    ask(nullptr);
    ask(std::make_shared<WarningWindowArg>("plain"));
    ask(price);
    EXPECT_EQ(bought, 2);
    // With SetData replaced the window gets no record at all; the callback from the round before
    // must not answer in its place.
    world.scripts->Run("Replace('PropsConfirmationWindow.SetData', function() end)", "repair");
    ask(price);
    EXPECT_EQ(bought, 2);
}

TEST_F(UIManagerTest, WaitingBlocksAtOnceAndGivesUp) {
    int tapped = 0;
    ui.OpenWindow(WindowPage::MainCityWindow);
    ui.GetCurPageWindow()->ContentPane()->GetChild("back_FullScreen")->OnClick([&] { ++tapped; });
    auto wait = std::make_shared<TurningWaitWindowArg>(TurningStyle::SendTurning);
    auto* window = dynamic_cast<TurningWaitWindow*>(ui.OpenEnforceWindow(EnforceWindowPage::TurningWaitWindow, wait, true));
    // The window blocks taps from the start though the turning sign doesn't show yet; it is there
    // once 1.1 have passed.
    world.player.TapAt({640, 600});
    EXPECT_EQ(tapped, 0);
    EXPECT_FALSE(window->IsShowTurning());
    world.player.Wait(1.1f);
    EXPECT_TRUE(window->IsShowTurning());
    int gaveUp = 0;
    EventScope scope;
    scope.On(MessageDefine::TurningWaitOverTime, EventSystem::EventHandler([&](EventArgs*) { ++gaveUp; }));
    // After 16.1 in all the window has given up once and closed itself, so the background can be
    // tapped again.
    world.player.Wait(15);
    EXPECT_EQ(gaveUp, 1);
    EXPECT_TRUE(ui.EnableDrag());
    world.player.TapAt({640, 600});
    EXPECT_EQ(tapped, 1);
}

/// Pages ask for more by themselves. A tap that has begun before still counts; the next one waits.
TEST_F(UIManagerTest, WaitingLetsTheFingerFinish) {
    int tapped = 0;
    ui.OpenWindow(WindowPage::MainCityWindow);
    Object* back = ui.GetCurPageWindow()->ContentPane()->GetChild("back_FullScreen");
    back->OnClick([&] { ++tapped; });
    back->On(UIEvent::TouchBegin).Add([&](EventContext&) {
        ui.OpenEnforceWindow(EnforceWindowPage::TurningWaitWindow, std::make_shared<TurningWaitWindowArg>(TurningStyle::SendTurning), true);
    });
    world.player.TapAt({640, 600});
    EXPECT_EQ(tapped, 1);
    world.player.TapAt({640, 600});
    EXPECT_EQ(tapped, 1);
}

/// A script that fails in one of its functions, or lacks what it must have.
TEST_F(UIManagerTest, BrokenScriptsLeaveTheGameUsable) {
    for (const char* broken : {"OnInit", "OnShown", "SetData", "IsOpaqueFullScreen", "Update", "OnHide", "Dispose", "luaIsNeedOpenAnim"}) {
        std::string name = std::string("Broken") + broken;
        // The steps in the list are empty functions except the one under test, which is
        // overwritten with an error. IsOpaqueFullScreen and luaIsNeedOpenAnim aren't in the list,
        // so they exist only in their own round.
        world.content.files["Scripts/" + name + ".lua"] =
            "local W = {} \n for _, step in ipairs{'OnInit', 'OnShown', 'SetData', 'OnHide', 'Update', 'Dispose'} do W[step] = function() "
            "end end\n W." +
            std::string(broken) + " = function() error('step fails') end\n return W";
        LogCapture log;
        LuaWindow* window = ui.OpenLuaWindow(name);
        ASSERT_TRUE(window) << broken;
        world.player.Wait(0.1f);
        ui.CloseLuaWindow(window);
        // OnHide belongs to closing and Dispose to emptying the pool, so the log is checked after
        // both.
        ui.FreeRecycle();
        EXPECT_TRUE(log.Has("step fails")) << broken;
    }
    world.content.files["Scripts/NoTable.lua"] = "return 7";
    world.content.files["Scripts/Cut.lua"] = "return {";
    for (const char* module : {"NoTable", "Cut", "Missing"}) EXPECT_EQ(ui.OpenLuaWindow(module), nullptr);
    // Lacks GetPageType, which the page script in the next test has, so no page can be made of it.
    world.content.files["Scripts/UI/PageWindow/PVPMainWindow.lua"] = "return {OnInit = function() end}";
    LogCapture log;
    EXPECT_EQ(ui.OpenWindow(WindowPage::PVPMainWindow), nullptr);
    EXPECT_TRUE(log.Has("Creating LuaPageWindow UI.PageWindow.PVPMainWindow fail"));
}

/// Nobody could leave a black screen: what lay before comes back.
TEST_F(UIManagerTest, AScriptThatFailsToBuildItsPageLeavesTheOneBefore) {
    // OnInit fails here as it does in one round of the test before, where the window still opens.
    // These are opaque as well and would cover everything, so they are refused.
    const std::string broken = "return { OnInit = function() error('no content') end, IsOpaqueFullScreen = function() return true end, ";
    world.content.files["Scripts/UI/PageWindow/PVPMainWindow.lua"] =
        broken + "GetPageType = function() return WindowPage.PVPMainWindow end }";
    world.content.files["Scripts/UI/EnforceWindow/PVPDuanWindow.lua"] =
        broken + "GetEnforceType = function() return EnforceWindowPage.PVPDuanWindow end }";
    world.content.files["Scripts/Face.lua"] = broken + "}";
    auto shown = [&] { return ui.GetCurPageWindow() && ui.GetCurPageWindow()->IsShowing() ? ui.GetCurPageWindow()->name : "nothing"; };
    LogCapture log;
    EXPECT_EQ(ui.OpenWindow(WindowPage::PVPMainWindow), nullptr);
    // With no page to return to, the manager opens the main city though nobody asked for it.
    EXPECT_EQ(shown(), "MainCityWindow") << "there was none before";
    ui.GoToPage(WindowPage::ShopWindow);
    for (bool next : {true, false}) {
        EXPECT_EQ(ui.GoToPage(WindowPage::PVPMainWindow, nullptr, next), nullptr);
        EXPECT_EQ(shown(), "ShopWindow");
    }
    EXPECT_EQ(ui.OpenWindow(WindowPage::PVPMainWindow), nullptr);
    EXPECT_EQ(ui.OpenEnforceWindow(EnforceWindowPage::PVPDuanWindow), nullptr);
    EXPECT_EQ(ui.OpenLuaWindow("Face"), nullptr);
    EXPECT_EQ(shown(), "ShopWindow");
    EXPECT_TRUE(log.Has("no content"));
}

TEST_F(UIManagerTest, ScriptedWindowsHearEventsWhileTheyShow) {
    // The handler notes the event's number if it is given the window's own table, and false
    // otherwise. The second registration, with print, must raise an error.
    world.content.files["Scripts/Ear.lua"] = R"(
        local Ear = {}
        heard = {}
        function Ear.OnInit(data)
            data.cself:LuaRegisterEvent(MessageDefine.OnAttrRefresh, function(own, args) heard[#heard + 1] = own == data and args.intValue end)
            assert(not pcall(data.cself.LuaRegisterEvent, data.cself, MessageDefine.OnAttrRefresh, print))
        end
        function Ear.SetData(data, values) given = values.Count end
        return Ear)";
    LogCapture log;
    LuaWindow* window = ui.OpenLuaWindow("Ear");
    world.events.PostEvent(MessageDefine::OnAttrRefresh, std::make_shared<IntArg>(5));
    world.player.Wait(0.1f);
    ui.CloseLuaWindow(window);
    world.events.PostEvent(MessageDefine::OnAttrRefresh, std::make_shared<IntArg>(6));
    world.player.Wait(0.1f);
    // The same object comes back from the pool and hears again. The 6 sent while it was closed is
    // lost and 7 arrives once, so heard holds 5 and 7.
    EXPECT_EQ(ui.OpenLuaWindow("Ear"), window);
    world.events.PostEvent(MessageDefine::OnAttrRefresh, std::make_shared<IntArg>(7));
    world.player.Wait(0.1f);
    world.scripts->Run("assert(#heard == 2 and heard[1] == 5 and heard[2] == 7 and given == 0)", "check");
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
