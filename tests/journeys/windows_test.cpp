/*
 * Leads a player through the windows of the game against a server in the same process, and checks
 * that they open, close, come back as he left them and have room for their texts. Most tests take
 * the windows from the manager's lists of registered ones and give them arguments from
 * SampleArguments where they need some. Returns looks at a window when it is made and again when
 * it goes out of scope, so whatever happens in between is the detour under test. Each test builds
 * its own World and enters the city or logs in before it touches the manager.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <deque>
#include <set>

#include "account/server_list.h"
#include "battle/flow/mod_battle.h"
#include "collection/photo_windows.h"
#include "collection/result_windows.h"
#include "data/hero/collection_args.h"
#include "data/hero/server_hero_data.h"
#include "data/instances/instance_args.h"
#include "data/item/drop_tables.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/story/guide_args.h"
#include "data/unlock/entrance_unlock_args.h"
#include "engine/script/class.h"
#include "engine/script/script_host.h"
#include "protocol/arena.pb.h"
#include "story/pass_box_window.h"
#include "support/look.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/text_field.h"
#include "ui/explain_windows.h"
#include "ui/help_window.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

/// What a window is opened with when nobody says otherwise.
EventArgsPtr SampleArguments(EnforceWindowPage page) {
    switch (page) {
        case EnforceWindowPage::WarningWindow:
        case EnforceWindowPage::PopWarningWindow:
            return std::make_shared<WarningWindowArg>(
                "Somebody has left a lantern at your door. It still burns, and there is a letter under it. Read it now?");
        case EnforceWindowPage::PropsConfirmationWindow: {
            auto args = std::make_shared<WarningContainIconWindowArg>();
            args->text = "The ferryman takes you over the lake.";
            args->icon = "gold";
            args->num = "250";
            return args;
        }
        case EnforceWindowPage::PromptWindow: return std::make_shared<PromptWindowArgs>("The bridge is open again.");
        case EnforceWindowPage::ExplainTipWindow: return std::make_shared<ExplainTipWindowArg>("HELP_COINS");
        case EnforceWindowPage::PicExplainWindow:
            return std::make_shared<PicExplainWindowArgs>(std::vector<std::string>{"4200000,Equip", "4200001,EquipUp"});
        case EnforceWindowPage::GuideBubbleWindow: {
            auto args = std::make_shared<GuideBubbleWindowArgs>();
            args->target = {"MainCityWindow", "MainView/GamePlayButton", ""};
            args->hero = "toren";
            args->content = 8120001;
            return args;
        }
        case EnforceWindowPage::ForceGuildMainCitySysWIndow: {
            auto args = std::make_shared<ForceGuildMainCitySysWIndowArgs>();
            args->target = {"MainCityWindow", "MainView/GamePlayButton", ""};
            return args;
        }
        case EnforceWindowPage::HelpWindow: return std::make_shared<HelpWindowArgs>("Hero");
        case EnforceWindowPage::TurningWaitWindow: return std::make_shared<TurningWaitWindowArg>(TurningStyle::ReconnectTurning);
        case EnforceWindowPage::QuickPurchaseWindow:
        case EnforceWindowPage::QuickGoToShopWindow: return std::make_shared<IntArg>(12000000);
        case EnforceWindowPage::EntranceUnlockWindow: return std::make_shared<EntranceUnlockWindowArgs>(9100010);
        case EnforceWindowPage::HeroFashionWindow: {
            auto args = std::make_shared<HeroFashionArgs>();
            args->from = FormSysEnum::Shop;
            args->heroGroup = 501;
            return args;
        }
        case EnforceWindowPage::HeroCommentWindow: {
            auto args = std::make_shared<HeroStrategyArgs>();
            args->heroID = 5010;
            return args;
        }
        case EnforceWindowPage::PVCLevelPromoteWindow: {
            // The old values lie below the new ones, 90 to 110 and 1 to 2, so the window has a
            // rise to show.
            GameMessage::GameMessage_GCPVCFightResultRET result;
            result.set_score(110);
            result.set_duan(2);
            result.set_oldscore(90);
            result.set_oldduan(1);
            return std::make_shared<ReplyArgs<GameMessage::GameMessage_GCPVCFightResultRET>>(result);
        }
        case EnforceWindowPage::HeroAchiecsRankPhotoWindow: return std::make_shared<HeroQualityArgs>(firstQuality);
        case EnforceWindowPage::GachaResultWindow: {
            auto args = std::make_shared<GachaResultWindowArg>();
            // The heroes come from what the server has told this client, so the player must be
            // logged in before this is called.
            args->heroList = ServerData<ServerHeroData>().GetNormalHeroList();
            return args;
        }
        case EnforceWindowPage::GachaMultResultWindow: {
            auto args = std::make_shared<GachaMultResultWindowArgs>();
            args->heroList = ServerData<ServerHeroData>().GetNormalHeroList();
            return args;
        }
        // A window without a case is opened with null. One that can't build its content that way
        // needs a case above, or EveryWindowOpensAndCloses stops at it.
        default: return nullptr;
    }
}

/// Covers all that is open.
class CurtainWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::TestEnforceWindow; }
    bool IsOpaqueFullScreen() override { return true; }

protected:
    // An empty component is enough; without a content pane there would be nothing to lay over the
    // others.
    void OnInit() override { SetContentPane(MakeRef<Component>()); }
};

/// What may look otherwise when a window comes back: parts of the way through its layout.
const std::map<std::string, std::vector<std::string>> meantToDiffer{
    {"TurningWaitWindow", {""}},                  // gives up by itself
    {"EntranceUnlockWindow", {""}},               // goes by itself
    {"InfiniteTowerWindow", {"/LayerList"}},      // shows the stage that is next
    {"SecretAreaEntranceWindow", {"levelList"}},  // shows the chosen level
    {"SocialWindow", {"guildUI/list"}}            // asks for the guilds anew, page by page
};

/// A finger on it would reach it.
bool IsInReach(const Object& thing) {
    // The hit may be a label or picture inside the thing, so the search climbs from there through
    // the parents. It ends at the thing itself, or at null if something else lies over its middle
    // or the middle is off the stage.
    Object* hit = Stage::Root()->HitTest(thing.LocalToRoot(thing.Size() * 0.5f));
    while (hit && hit != &thing) hit = hit->Parent();
    return hit != nullptr;
}

/// Chooses the last of all tabs that stand side by side, and scrolls on.
void LookAround(Player& player, Component& in) {
    // Holds a reference, as the taps made deeper in the tree may remove children before this one
    // is used.
    Ref<Button> last;
    // Goes over a copy: the calls below tap and scroll, and that may change the list of children
    // while the loop runs.
    for (const auto& child : std::vector(in.Children())) {
        auto* component = child->Shown() ? dynamic_cast<Component*>(child.Get()) : nullptr;
        if (!component) continue;
        // Goes down first, so tabs inside a child are chosen before those at this level.
        LookAround(player, *component);
        auto* button = dynamic_cast<Button*>(component);
        // Each radio button in reach replaces the one before, which leaves the last. Buttons of
        // other kinds are never tapped, as they could lead off the page.
        if (button && button->Mode() == ButtonMode::Radio && IsInReach(*button)) last = button;
    }
    if (last && !last->Selected()) player.Tap(last.Get());
    // Comes after the tap, so that it moves what the new tab shows. Content 1000 high is put at
    // 300, neither at the start nor at the end, and a position that gets lost shows up as a
    // difference.
    if (ScrollPane* pane = in.Scroll()) pane->SetPosition(pane->ContentSize() * 0.3f);
}

/// Whatever led the player away: what he comes back to looks and moves as he left it.
struct Returns {
    World& world;
    std::string name;
    // The first look is taken while the struct is being initialised. Take reads world and name, so
    // this field has to stay below them.
    LongLook before = Take();

    /// Answers take real time.
    LongLook Take() {
        // While the waiting window is open an answer is still due, and a look would catch a
        // half-filled window. When that window is itself the one under test, the condition holds
        // at once, or it would wait for the very thing it wants to see.
        world.WaitFor([this] { return name == "TurningWaitWindow" || !Player::Find("TurningWaitWindow"); });
        world.player.Wait(0.7f);
        world.WaitFor([&] { return name == "TurningWaitWindow" || !Player::Find("TurningWaitWindow"); });  // a full machine answers late
        return LongLook(world.player);
    }
    // Runs at the end of the enclosing scope, also when a continue or a failed ASSERT leaves it.
    // The way back to the window must therefore be finished before the closing brace.
    ~Returns() {
        auto known = meantToDiffer.find(name);
        for (const std::string& difference : before.Differences(Take())) {
            // A difference is forgiven if it contains one of the parts noted for this very window:
            // one with "/LayerList" in it passes for InfiniteTowerWindow and fails for any other
            // window that doesn't list that part.
            bool meant = known != meantToDiffer.end() &&
                         std::ranges::any_of(known->second, [&](const auto& part) { return difference.find(part) != std::string::npos; });
            EXPECT_TRUE(meant) << name << " came back otherwise: " << difference;
        }
    }
};

/// Windows join this by being registered.
TEST(Journey, EveryWindowOpensAndCloses) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // With a running clock, countdowns would look different after each detour and be reported as
    // changes.
    auto time = StopTime(TimeDataTool::GetCurrentTimeAsLong());
    UIManager& ui = *UIManager::Instance();
    // Has to be registered before it can be opened, and so turns up in the list below, where the
    // loop passes over it.
    ui.Register<CurtainWindow>(EnforceWindowPage::TestEnforceWindow);
    for (EnforceWindowPage page : ui.RegisteredEnforces()) {
        if (page == EnforceWindowPage::TestEnforceWindow) continue;
        std::string name = NameOf(page);
        // There are none without a match, or without a team.
        if (page == EnforceWindowPage::PVPBattleEndWindow || page == EnforceWindowPage::TeamMemberWindow) continue;
        EnforceWindow* window = ui.OpenEnforceWindow(page, SampleArguments(page));
        ASSERT_TRUE(window) << name;
        ASSERT_TRUE(window->ContentPane()) << name;
        // Only a notice may answer with another page than the one it was asked for.
        EXPECT_TRUE(window->SelfPage() == page || window->IsNotice()) << name;
        world.player.Wait(0.5f);
        world.player.Picture("window-" + name);
        if (!window->IsNotice()) {
            Returns returns{world, name};
            // Opened and closed in one go: the curtain covers the window and uncovers it again.
            // The second look follows at the closing brace, while the window is still open.
            ui.CloseEnforceWindow(ui.OpenEnforceWindow(EnforceWindowPage::TestEnforceWindow));
        }
        ui.CloseEnforceWindow(window);
        world.player.Wait(0.1f);
        // A prompt that it has shown goes by itself.
        EXPECT_TRUE(world.WaitFor([&] { return ui.EnableDrag(); }, 5) || name == "PromptWindow") << name;
    }
    for (WindowPage page : ui.RegisteredPages()) {
        std::string name = NameOf(page);
        if (page == WindowPage::LoginWindow) continue;
        // Nobody gets there without a rival or a coach: see Journey.ArenaSeries and Journey.Coach.
        if (page == WindowPage::TeamPvcPVESelectionWindow || page == WindowPage::CoachMatchWindow) continue;
        // False means that the page didn't stay. That is accepted as long as some page is still
        // there for the player.
        if (!ui.GoToPage(page)) {
            // It had nothing to show without its arguments, and left by itself.
            ASSERT_TRUE(ui.GetCurPageWindow()) << name;
            continue;
        }
        world.player.Wait(0.3f);
        world.player.Picture("window-" + name);
        if (page != WindowPage::BattleEndWindow) {  // which has only one way to go
            // Comes before Returns takes its first look, so the chosen tabs and the scrolled lists
            // are part of what must survive the detour.
            LookAround(world.player, *ui.GetCurPageWindow());
            ASSERT_TRUE(world.WaitFor([] { return !Player::Find("TurningWaitWindow") && !Player::Find("PopWarningWindow"); })) << name;
            // A tap that led elsewhere would make Returns compare the wrong page, so the test
            // stops here.
            ASSERT_EQ(ui.GetCurPageWindow()->SelfPage(), page) << name;
            Returns returns{world, name};
            // The detour must be a different page. MissionWindow serves for the others, and
            // MissionWindow itself goes by way of the shop.
            ui.GoToPage(page == WindowPage::MissionWindow ? WindowPage::ShopWindow : WindowPage::MissionWindow);
            world.player.Wait(0.3f);
            // Has to stay inside this block: the second look is taken right after it and must find
            // the page open again.
            ui.OpenBackWindowPage();
        }
        // Leaves the page once more, so that visits don't pile up behind the next one. The city is
        // where the way back ends.
        if (page != WindowPage::MainCityWindow) ui.OpenBackWindowPage();
    }
    // Lua windows are in neither of the two lists, so one is tried by its path.
    ASSERT_TRUE(ui.OpenLuaWindow("UI/LuaWindow/SginInWindow", {}));
    world.player.Wait(0.5f);
    world.player.Picture("window-SginInWindow");
    world.Tap("closeNews");
    // Once the Lua window is closed, nothing may lie over the page.
    EXPECT_EQ(ui.GetCurTopWindow(), ui.GetCurPageWindow());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

// Unlike LookAround this taps nothing and goes into hidden children too, so lists on tabs that
// aren't in front are moved as well. The position is far larger than ordinary content, and the
// children are copied because scrolling may change them.
void ScrollEverything(Component& in) {
    if (ScrollPane* pane = in.Scroll()) pane->SetPosition({1e6f, 1e6f});
    for (const auto& child : std::vector(in.Children()))
        if (auto* component = dynamic_cast<Component*>(child.Get())) ScrollEverything(*component);
}

/// By hand, as it takes minutes: the line is lost on each page, after the player has scrolled whatever he can; the next visit
/// begins like the first. --gtest_also_run_disabled_tests
TEST(Journey, DISABLED_EveryPageBeginsAnewAfterALostLine) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    for (WindowPage page : ui.RegisteredPages()) {
        std::string name = NameOf(page);
        if (page == WindowPage::LoginWindow || page == WindowPage::MainCityWindow) continue;
        if (page == WindowPage::StoryDialogWindow || page == WindowPage::MonopolyWindow)
            continue;  // they go when they have nothing to tell
        if (!ui.GoToPage(page)) continue;
        // Made before the scrolling, so it remembers the untouched first visit. It lives to the
        // end of the loop's body and compares even when the warning doesn't come.
        Returns returns{world, name};
        ScrollEverything(*ui.GetCurPageWindow());
        world.server.DropAll();
        if (!world.WaitForObject("WarningWindow/OKButton2")) {
            ADD_FAILURE() << name << " doesn't notice the lost line";
            continue;
        }
        world.player.Wait(0.4f);
        world.Tap("OKButton2");
        EXPECT_TRUE(world.WaitForObject("WarningText")) << name;
        // Most pages lead home, as soon as all has been asked again.
        if (!world.WaitFor([&] { return ui.GetCurPageWindow()->SelfPage() == WindowPage::MainCityWindow; }, 5)) ui.BackMainCity();
        world.player.Wait(1);
        // This is the second visit, which Returns looks at as the body ends. Without it the
        // comparison would be made with the city.
        ui.GoToPage(page);
    }
}

/// By hand: from the city on, everything that can be tapped is tapped once, in whatever it opens too, and nothing complains.
TEST(Journey, DISABLED_WhateverCanBeTapped) {
    // The search goes by breadth. The empty way yields the city's buttons, say A and B, and the
    // queue gets {A} and {B}; if following {A} shows a new button C, {A, C} goes to the end. Each
    // way is walked again from the city, since the windows of the way before are closed by then.
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    using Way = std::vector<std::string>;  // the buttons' names, each with its window's
    // Gathers what can be tapped in the topmost window now, by path. The references hold only for
    // this moment, so it's called anew after each step.
    auto buttons = [&] {
        std::map<std::string, Ref<Button>> found;
        Ref<Window> top = ui.GetCurTopWindow();
        // A lambda can't name itself, so it's handed in as self to go down the tree.
        auto look = [&](auto& self, const Component& in, const std::string& way) -> void {
            for (const auto& child : in.Children()) {
                // What is hidden or can't be touched is left out with everything inside it.
                auto* component = child->Shown() && child->Touchable() ? dynamic_cast<Component*>(child.Get()) : nullptr;
                if (!component) continue;
                // The path joins the window's name and those of all children on the way. A child
                // without a name still adds its slash, which is how "MainCityWindow//TalkButton"
                // comes about.
                const std::string here = way + "/" + child->name;
                // Children of the same name share one path, and try_emplace keeps the first of
                // them. The search goes on inside a button, as it may hold others.
                if (auto* button = dynamic_cast<Button*>(component); button && IsInReach(*button)) found.try_emplace(here, button);
                self(self, *component, here);
            }
        };
        if (top) look(look, *top, top->name);
        return found;
    };
    // Starts from the city and taps the steps in order. False means that the way can't be
    // continued: a button is missing or can't be tapped, something keeps loading, or a match has
    // begun.
    auto follow = [&](const Way& way) {
        // A step of the way before may have ended in a match, which has to be over before the
        // windows can be put away.
        if (ModBattle* battle = ModBattle::Current()) {
            battle->Quit();
            EXPECT_TRUE(world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 60) && world.InCity());
        }
        // Filled up for each way, so that what earlier ways spent doesn't close a later one.
        world.server.Run("roleOf('mira').stamina = 200");
        ui.CloseAllEnforceWindow();
        ui.CloseAllLuaWindow();
        ui.BackMainCity();
        for (const std::string& step : way) {
            world.player.Wait(0.8f);
            auto here = buttons();
            if (!here.contains(step) || !world.player.Tap(here[step].Get())) return false;
        }
        world.player.Wait(0.8f);
        return world.WaitFor([] { return !Player::Find("TurningWaitWindow") && !Player::Find("LoadingWindow"); }, 60) &&
               !ModBattle::Current();
    };
    // Names put in here beforehand count as tapped and are never followed.
    std::set<std::string> tried{"MainCityWindow//TalkButton"};  // the gate out of the game
    // Holds one way without steps, the city itself. With an empty queue the loop wouldn't run at
    // all.
    std::deque<Way> ways{{}};
    for (; !ways.empty(); ways.pop_front()) {
        if (!follow(ways.front())) continue;
        for (const auto& [name, button] : buttons()) {
            // Buttons are remembered by path and not by way: one that can be reached in two ways
            // is followed once, by the way found first, which is never the longer one.
            if (!tried.insert(name).second) continue;
            ways.push_back(ways.front());
            ways.back().push_back(name);
        }
        // Takes the lines out of the log, so that each complaint is reported once.
        for (const std::string& line : std::exchange(world.log.lines, {}))
            EXPECT_THAT(line, testing::HasSubstr("nobody takes payments here")) << testing::PrintToString(ways.front());
    }
    // Keeps a search that ended early from passing for a good one.
    EXPECT_GT(tried.size(), 300);
}

// Three leftovers are tried here: a purchase window that takes somebody else's gift for its own
// purchase, a map that keeps the place a lesson scrolled it to, and a back button that takes the
// page along with the window over it.
TEST(Journey, NothingIsLeftFromTheVisitBefore) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    // The server tells of something that the player didn't buy.
    ui.OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, SampleArguments(EnforceWindowPage::QuickPurchaseWindow));
    // Asks afresh at each call, so the same lambda serves for the count before and for the wait
    // after.
    auto owned = [] { return ServerData<ServerBagData>().GetItemCount(15000000); };
    const int64_t before = owned();
    world.server.Run("give('mira', 15000000, 5)");
    ASSERT_TRUE(world.WaitFor([&] { return owned() > before; }));
    world.player.Wait(0.3f);
    // The count has risen by a gift, and that is no reason for the window to close as after a
    // purchase.
    EXPECT_TRUE(ui.IsEnforceWindowOpen(EnforceWindowPage::QuickPurchaseWindow));
    ui.CloseAllEnforceWindow();

    // A lesson shows the map's far side; the player can drag it back, and finds it next time as he knows it.
    auto scrolled = [] { return dynamic_cast<Component*>(Player::Find("Cetiao_FullScreen"))->Scroll()->PercX(); };
    ui.GoToPage(WindowPage::MainMapWindow);
    world.player.Wait(1.5f);
    EventSystem::Instance()->InvokeEvent(MessageDefine::GuideScrollMainMap, std::make_shared<GuideScrollMainMapArgs>("right"));
    // Read without a wait in between, so the event has to move the map at once.
    EXPECT_GT(scrolled(), 0.9f);
    ui.GoToPage(WindowPage::ExpeditionWindow);
    ASSERT_TRUE(world.Tap("ExpeditionWindow/buffButton"));
    EXPECT_TRUE(world.WaitForObject("openBlessings"));
    // One step back takes away just the window on top; the expedition page under it has to stay.
    ui.OnClickMachineBack();
    EXPECT_FALSE(Player::Find("openBlessings"));
    EXPECT_EQ(ui.GetCurPageWindow()->SelfPage(), WindowPage::ExpeditionWindow);
    ui.BackMainCity();
    ui.GoToPage(WindowPage::MainMapWindow);
    // The lesson had moved the map beyond 0.9, and a new visit by way of the city must start at 0
    // again.
    EXPECT_EQ(scrolled(), 0);
}

/// Scripts may open any window without what it needs, and repair any step away: they may spoil that window, but not the game.
TEST(Journey, NoScriptSpoilsMoreThanItsWindow) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    // Opens each registered window and page without arguments. What the calls return isn't looked
    // at: coming through alive is the test, and the city at the end shows that the game still
    // runs.
    auto openAll = [&] {
        for (EnforceWindowPage page : ui.RegisteredEnforces()) {
            ui.OpenEnforceWindow(page);
            world.player.Wait(0.05f);
            ui.CloseAllEnforceWindow();
        }
        for (WindowPage page : ui.RegisteredPages()) {
            if (page == WindowPage::LoginWindow) continue;
            ui.GoToPage(page);
            world.player.Wait(0.05f);
            ui.OpenBackWindowPage(ui.GetCurPageWindow());
        }
        // Done at the end of each pass, so that the next one doesn't get windows that already went
        // through the replaced steps.
        ui.FreeRecycle();
    };
    // A first pass with nothing replaced, which tells trouble from missing arguments apart from
    // trouble with the replaced steps.
    openAll();
    auto box = std::make_shared<PassBoxShowWindowArgs>();
    // Any box that exists will do, so the first of the table is taken.
    box->dropId = Tables::Get<DropDataSet>().dropBoxlist.begin()->id;
    ui.OpenEnforceWindow(EnforceWindowPage::PassBoxShowWindow, box);  // whose, it doesn't say
    for (const char* step : {"OnInit", "OnShown", "OnHide", "RegisterEvent", "SetData", "InitData", "Refresh", "Update", "DisposeData"}) {
        // One script replaces the same step in all windows by a function that does nothing, with
        // lines such as Replace('WarningWindow.OnInit', function() end).
        std::string repairs;
        for (EnforceWindowPage page : ui.RegisteredEnforces()) repairs += "Replace('" + NameOf(page) + "." + step + "', function() end)\n";
        for (WindowPage page : ui.RegisteredPages()) repairs += "Replace('" + NameOf(page) + "." + step + "', function() end)\n";
        ASSERT_TRUE(ScriptHost::Instance()->Run(repairs, step));
        openAll();
        // Takes the replacements back before the next step has its turn. Only one step is missing
        // at a time, and the city is checked with all of them in place.
        Hooks::Clear();
    }
    ui.BackMainCity();
    EXPECT_TRUE(world.InCity());
}

/// Scripts make and read whatever windows and events take.
TEST(Journey, ScriptsKnowEveryArgumentRecord) {
    World world(
        "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
        "checkpoint=1000}}");
    ASSERT_TRUE(world.LogIn());
    int records = 0;
    for (const ScriptClassInfo* info : ScriptClassInfo::All()) {
        // Records that scripts can't construct, or that have no fields, leave nothing to try.
        if (!info->construct || info->fields.empty()) continue;
        ++records;
        std::string code = "local made = " + info->name + "()\n";
        // Each field is read and written back, so a field that can be read but not set, or the
        // reverse, makes the script fail.
        for (const std::string& field : info->fields) code += "made['" + field + "'] = made['" + field + "']\n";
        EXPECT_TRUE(ScriptHost::Instance()->Run(code, info->name)) << (world.log.lines.empty() ? code : world.log.lines.back());
    }
    // With an empty registry the loop would pass without having tried anything.
    EXPECT_GT(records, 60);
    // Constructors with arguments. Plain tables become records and lists on the way; the list made
    // from {5010} counts from 0 like its C++ original, while a Lua table would begin at 1.
    EXPECT_TRUE(ScriptHost::Instance()->Run(R"(
        local shown = AwakeShowArgs(5010, 6)
        assert(shown.hero == 5010 and shown.star == 6)
        assert(HeroAchivesWinPageArgs(5010, {5010}).heroMainTableDatas[0] == 5010)
        local player = PlayerInfoWindowArgs({name = 'Mira', level = 3}, {x = 5, y = 6})
        assert(player.player.name == 'Mira' and player.pos.y == 6)
        local won = BattleEndArg(0, true, {config_id = 10101})
        assert(won.isWin and won.sceneInfo.config_id == 10101)
    )",
                                            "records"))
        << (world.log.lines.empty() ? "" : world.log.lines.back());
}

/// Texts of a dialog that are larger than the place they have.
void ExpectTextsFit(Component& in, const std::string& where) {
    for (const auto& child : in.Children()) {
        if (!child->Visible()) continue;
        if (auto* text = dynamic_cast<TextField*>(child.Get())) {
            // Four units over are allowed: in a field 100 high, a text of 104 passes and one of
            // 105 fails.
            EXPECT_LE(text->TextSize().y, text->Height() + 4) << where << " " << text->name << ": " << text->Text();
            EXPECT_LE(text->TextSize().x, text->Width() + 4) << where << " " << text->name << ": " << text->Text();
        } else if (auto* component = dynamic_cast<Component*>(child.Get())) {
            // What scrolls may hold more than its place shows, so nothing inside it is measured.
            if (!component->Scroll()) ExpectTextsFit(*component, where);
        }
    }
}

// Opens the common dialogs with long texts, in three languages and on screens from 4:3 (960 by
// 720) to 20:9 (2400 by 1080). A text that has outgrown its field fails, and pictures are taken to
// look at.
TEST(Journey, DialogsHoldLongTexts) {
    struct Case {
        const char* language;
        // The type is the number that goes into the configuration; width and height are those of
        // the screen.
        int type, width, height;
        const char *text, *brief;
    };
    const Case cases[] = {
        {"english", 0, 1280, 720,
         "The ferryman waits at the old pier until the moon has set. He takes no gold, but he asks every traveller for a story that he "
         "hasn't heard before. If you leave now, your team goes home without its reward. Do you really want to turn back?",
         "The way over the bridge opens at level 20."},
        {"traditional", 1, 2400, 1080,
         "老船夫會在舊碼頭等到月亮落下。他不收金幣，卻要每位旅人說一個他從未聽過的故事。如果你現在離開，隊伍將空手而歸，今天的挑戰次數也不"
         "會返還。真的要回頭嗎？請再想一想，湖的另一邊還有人在等你。",
         "等級達到二十級後，過橋的道路才會開放。"},
        {"korean", 2, 960, 720,
         "뱃사공은 달이 질 때까지 낡은 부두에서 기다립니다. 금화는 받지 않지만 모든 여행자에게 한 번도 들어 보지 못한 이야기를 하나씩 "
         "부탁합니다. 지금 떠나면 보상 없이 돌아가게 됩니다. 정말 돌아가시겠습니까?",
         "20레벨이 되면 다리를 건너는 길이 열립니다."},
    };
    for (const Case& c : cases) {
        // A new world for each language, which is set through the configuration while the world is
        // being made.
        World world(
            "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', "
            "level=3, checkpoint=1000}}",
            [&](SystemConfig& config) { config.languageType = c.type; });
        // Comes before the login, so that the windows are laid out for this size from the start.
        world.screen.Resize(c.width, c.height);
        ASSERT_TRUE(world.LogIn()) << c.language;
        UIManager& ui = *UIManager::Instance();
        auto item = std::make_shared<WarningContainIconWindowArg>();
        item->text = c.text;
        item->icon = "gold";
        item->num = "1250000";
        // Built anew for each world. The three dialogs that ask something get the long text, the
        // prompt only the brief one.
        const std::pair<EnforceWindowPage, EventArgsPtr> dialogs[] = {
            {EnforceWindowPage::WarningWindow, std::make_shared<WarningWindowArg>(c.text)},
            {EnforceWindowPage::PopWarningWindow, std::make_shared<WarningWindowArg>(c.text)},
            {EnforceWindowPage::PropsConfirmationWindow, item},
            {EnforceWindowPage::PromptWindow, std::make_shared<PromptWindowArgs>(c.brief)},
        };
        for (const auto& [page, args] : dialogs) {
            EnforceWindow* window = ui.OpenEnforceWindow(page, args);
            ASSERT_TRUE(window && window->ContentPane()) << NameOf(page);
            world.player.Wait(0.5f);
            std::string name = "dialog-" + std::string(c.language) + "-" + NameOf(page);
            ExpectTextsFit(*window->ContentPane(), name);
            world.player.Picture(name);
            ui.CloseEnforceWindow(window);
            world.player.Wait(0.1f);
        }
        // The dialogs were shown before the city was entered; this button leads on into it, for
        // one more picture in the same language and size.
        world.Tap("beginButton");
        ASSERT_TRUE(world.InCity()) << c.language;
        world.player.Wait(0.5f);
        world.player.Picture("city-" + std::string(c.language));
    }
}

}  // namespace
}  // namespace Orvane
