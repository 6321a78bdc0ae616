/*
 * Plays the adventures from the city to the result, and compares what the client shows with what
 * the server holds. Each test builds its own world, whose server runs Lua snippets that prepare
 * the role, end battles and read values back. Taps go to the client's windows, and waits follow
 * where an answer takes time. The usual order is to enter the city, open a page, pick a team,
 * fight, leave the result and come back to the page.
 */
#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/instances/server_tower_data.h"
#include "data/instances/watch_seats.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "protocol/shared.pb.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "widgets/amounts.h"

namespace Orvane {
namespace {

/// A player who has won the whole story, among the adventures.
struct Adventure : World {
    // The settings are Lua that runs after the veteran is made, so they may already use
    // roleOf('mira').
    explicit Adventure(const std::string& settings = "") : World("veteran('mira') " + settings) {}
    ~Adventure() {
        // Each line left in the log fails the test, even if its own checks passed. The log belongs
        // to the base class, so it still exists here.
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }

    /// By the city's gate and the map, as everybody goes.
    bool GoTo(WindowPage page, const std::string& shown = "") {
        // The city must be on screen, as the way starts with its button. `shown` is for a page
        // that greets the player with another window, as the search does with PrepositionWindow;
        // left empty, the page's own name is awaited.
        if (!Tap("GamePlayButton") || !WaitForObject("MainMapWindow")) return false;
        player.Wait(1.6f);
        // Some tests come through the map more than once, for example after a restart. The flag
        // keeps it to one picture per world.
        if (!pictured) player.Picture("adventures-map");
        pictured = true;
        if (page == WindowPage::ActivityInstanceWindow) player.Drag({900, 650}, {300, 650});
        player.Wait(0.5f);
        // NameOf(page) serves twice: as the gate to tap under MainMapWindow, and as the window to
        // wait for.
        return Tap("MainMapWindow/" + NameOf(page)) && WaitFor([&] { return Shows(shown.empty() ? NameOf(page) : shown); });
    }
    /// The map's gates have their pages' names.
    static bool Shows(const std::string& window) {
        // Finding the name is not enough, because the gate on the map would match before the page
        // has opened. So the current page must exist and be something other than the map.
        auto* page = UIManager::Instance()->GetCurPageWindow();
        return page && page->name != "MainMapWindow" && Player::Find(window);
    }
    /// The battle runs a moment, then ends as the test needs it. `before` may hurt somebody.
    bool Fight(bool win, const std::string& before = "") {
        // A battle can exist before its first round does, so both are awaited. Ending it needs
        // role.room.battle on the server.
        if (!WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60)) return false;
        player.Wait(0.5f);
        // `before` stands after the locals and ahead of the end message. It can therefore use
        // `role` and `battle`, and the wounds it deals are there when the battle closes. Calling
        // with false sends isWin = false.
        server.Run(
            "local role = roleOf('mira') local battle = role.room.battle " + before +
            " battle:Message(role.guid, BattleMsgDefine.GameBattle_ForceEndBattle, NewRecord('GameBattle_ForceEndBattle', { isWin = " +
            (win ? "true" : "false") + " }))");
        return true;
    }
    bool BackOn(const std::string& window) {
        // All three must hold at the same moment: the city scene is back, the window is there, and
        // the loading window no longer covers it.
        return WaitFor([&] { return GameEngine::Instance()->IsInMainCity() && Shows(window) && !Player::Find("LoadingWindow"); }, 60);
    }
    // The expression may use `me` for the role. Whatever it yields comes back as text, so numbers
    // need std::stoi or a comparison with std::to_string.
    std::string Value(const std::string& expression) { return server.Run("local me = roleOf('mira') return " + expression); }
    static Object* Item(const std::string& list, int index) {
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        // A missing list or an index past its end gives null. That lets a test wait for an item
        // that has yet to appear.
        return items && index < items->ChildCount() ? items->GetChildAt(index) : nullptr;
    }
    static std::string Page(const std::string& path, const char* controller) {
        auto* component = dynamic_cast<Component*>(Player::Find(path));
        // A missing component gives an empty page name, which suits waiting. The controller itself
        // must exist on a component that is found.
        return component ? component->GetController(controller)->Page() : "";
    }
    /// Whoever lends or hires out heroes does this.
    void Invite(const TeamGuest& guest) {
        // This posts the editor's change event directly instead of tapping through a list, so a
        // team window should be open first. The guest is copied, and the caller's may go away. Any
        // kind but Hired goes in as an assisting hero.
        auto change = std::make_shared<TeamEditorChangeHeroArgs>();
        change->openType = guest.kind == TeamGuest::Kind::Hired ? OpenType::HiredHero : OpenType::AssistHero;
        change->pos = Team::NORMAL_HERO_POS;
        change->guest = std::make_shared<TeamGuest>(guest);
        EventSystem::Instance()->PostEvent(MessageDefine::OnChangeEditorTeamHero, change);
        player.Wait(0.3f);
    }

private:
    bool pictured = false;
};

/// A hired hero helps to win the fourth stage. It can't be won again, and the fifth is next.
TEST(Journey, Tower) {
    // `easy` is the stage to be fought next, not the last one won: with 4 the page selects stage
    // 4, and after the victory the value is 5. The month is worked out from the server's
    // calendarDay().
    Adventure world("roleOf('mira').tower = { month = os.date('!%Y-%m', calendarDay() * 86400), easy = 4, hard = 6, hired = {} }");
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::InfiniteTowerWindow));
    ASSERT_TRUE(world.WaitForObject("stageComponent/levelInfo_Guide/startButton"));
    world.player.Wait(0.6f);
    world.player.Picture("tower-1-page");
    const auto& tower = ServerData<ServerInfiniteTowerData>();
    EXPECT_EQ(tower.CurSelectStage, 4);
    // Read before anybody is hired, so that the balance at the end covers both the price and the
    // reward.
    int coins = std::stoi(world.Value("me.token_2"));

    world.Tap("strategyWindowBtn");
    ASSERT_TRUE(world.WaitForObject("strategyWindow/allRank"));
    world.player.Wait(0.3f);
    world.player.Picture("tower-2-strategy");
    EXPECT_TRUE(Adventure::Item("strategyWindow/enemyList", 0)) << "somebody waits there";
    world.Tap("strategyWindow/closeWindow");
    world.Tap("rewardWindowBtn");
    world.player.Wait(0.3f);
    world.player.Picture("tower-3-chests");
    world.Tap("rewardWindow/rewadInfoButton");

    ASSERT_TRUE(world.Tap("stageComponent/levelInfo_Guide/startButton") && world.WaitForObject("NormalPVETeamWindow"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("btnHelp") && world.WaitForObject("listHero/heroCard"));
    world.player.Wait(0.5f);
    world.player.Tap(Adventure::Item("listHero", 0));
    world.player.Wait(0.3f);
    world.player.Picture("tower-4-hire");
    // A tap picks the hero, a hold shows who he is. The check runs inside the callback, while the
    // finger is still down.
    world.player.Hold(Adventure::Item("listHero", 0), 0.7f, [&] {
        EXPECT_TRUE(Player::Find("basicPropertyList")) << "who he is";
        world.player.Picture("tower-4-tip");
    });
    world.player.TapAt({640, 690});
    world.player.Wait(0.3f);
    // Whoever is hired stands there at once, and can be sent away again.
    ASSERT_TRUE(world.Tap("heroHead3") && world.WaitFor([] { return !Player::Find("listHero/heroCard"); }));
    // The page "tower" of the head's controller is what tells a hired hero from one's own.
    EXPECT_EQ(Adventure::Page("heroHead3", "heroType"), "tower");
    ASSERT_TRUE(world.Tap("heroHead3") && world.WaitForObject("listHero/heroCard"));
    world.player.Wait(0.5f);
    world.player.Picture("tower-5-hired");
    // He is already chosen, so this tap sends him away. The same tap further down takes him back,
    // because the fight and the price at the end count on him.
    world.player.Tap(Adventure::Item("listHero", 0));
    world.player.Wait(0.3f);
    EXPECT_NE(Adventure::Page("heroHead3", "heroType"), "tower");
    world.player.Tap(Adventure::Item("listHero", 0));
    ASSERT_TRUE(world.Tap("heroHead1") && world.WaitFor([] { return !Player::Find("listHero/heroCard"); }));
    world.player.Wait(0.3f);
    world.player.Picture("tower-6-team");
    // The room takes its time; the player looks at his team until it answers.
    world.server.Run(
        "local enter = on.GameMessage_CREnterRoom on.GameMessage_CREnterRoom = function(...) on.GameMessage_CREnterRoom = enter "
        "local asked = table.pack(...) letIn = function() enter(table.unpack(asked)) end end");
    // The handler set above keeps the request's arguments in letIn instead of answering, and puts
    // the old handler back on its first call. Just this one request is held up.
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    // Once letIn exists, the request has reached the server. Without this wait, the check below
    // could pass merely because nothing had been asked yet.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(letIn ~= nil)") == "true"; }));
    world.player.Wait(0.5f);
    EXPECT_TRUE(Player::Find("NormalPVETeamWindow"));
    world.server.Run("letIn()");
    ASSERT_TRUE(world.Fight(true));
    ASSERT_TRUE(LeaveResult(world) && world.BackOn("InfiniteTowerWindow"));
    // The client's own choice moves on to the next stage by itself; the server's record is
    // compared right after.
    ASSERT_TRUE(world.WaitFor([&] { return tower.CurSelectStage == 5; }));
    EXPECT_EQ(world.Value("me.tower.easy .. ' ' .. me.tower.hired[1]"), "5 1");
    // A gain of 80 and a price of 30 leave 50 more: 100 coins would become 150.
    EXPECT_EQ(world.Value("me.token_2"), std::to_string(coins + 80 - 30)) << "the reward less the price";
    world.player.Wait(1);
    world.player.Picture("tower-7-won");
    world.Tap("stage4/stageBtn");
    ASSERT_TRUE(world.WaitFor([&] { return tower.CurSelectStage == 4; }));
    world.player.Wait(0.3f);
    EXPECT_FALSE(tower.CanFight(4, ServerInfiniteTowerData::Easy));
}

/// A closed trial opens for a key. A lost fight costs one point of stamina, and the friend's day.
TEST(Journey, AwakeningMap) {
    // A Tuesday at noon: dusk opens on Saturdays only.
    Adventure world(
        "newcomer('toren', { level = 9 }) lent = hero('toren', 5010, 4, 10) befriend(roleOf('mira'), roleOf('toren')) "
        "roleOf('toren').assist_hero = lent pass(((9 - weekday()) % 7) * 86400 + 43200 - (now() + 28800) % "
        "86400)");
    // How far the script above passes the time: (9 - weekday()) % 7 is the number of days to
    // Tuesday, where weekday() is 2, and the rest moves the clock to noon. On day 6 at 54000
    // seconds into the day, that is 3 * 86400 + 43200 - 54000 = 248400 seconds: three days less
    // three hours.
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::AwakeWindow));
    world.player.Wait(1);
    world.player.Picture("awakening-1-page");
    std::string dusk = "AwakeWindow/instanceList";
    auto* closed = dynamic_cast<Component*>(Adventure::Item(dusk, 2));
    ASSERT_TRUE(closed);
    EXPECT_EQ(closed->GetController("state")->Page(), "lock");
    // While the trial is locked, tapping its title brings a warning. After the key the same tap
    // selects it.
    world.player.Tap(closed->Get("title").Get());
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "it is closed";
    int keys = std::stoi(world.Value("me.items[30000009]"));
    world.player.Tap(closed->Get("btnOpen").Get());
    ASSERT_TRUE(world.WaitForObject("PropsConfirmationWindow"));
    world.player.Wait(0.4f);
    world.player.Picture("awakening-2-key");
    world.Tap("PropsConfirmationWindow/OKButton2");
    // The item is looked up anew at each use, so nothing hangs on a pointer taken before the list
    // changed. It can be null, hence the check in the wait below.
    auto item = [&] { return dynamic_cast<Component*>(Adventure::Item(dusk, 2)); };
    ASSERT_TRUE(world.WaitFor([&] { return item() && item()->GetController("state")->Page() == "unlock"; }));
    EXPECT_EQ(world.Value("me.items[30000009]"), std::to_string(keys - 1));
    world.player.Tap(item()->Get("title").Get());
    world.player.Wait(1.2f);
    std::string before = item()->Get("countdown")->Text();
    EXPECT_FALSE(before.empty());
    world.player.Picture("awakening-3-open");
    // The text need only differ from the first reading; how much time is left does not matter
    // here.
    EXPECT_TRUE(world.WaitFor([&] { return item()->Get("countdown")->Text() != before; })) << "the time runs";

    ASSERT_TRUE(world.Tap("AwakeWindow/btnStart") && world.WaitForObject("NormalPVETeamWindow"));
    world.player.Wait(0.4f);
    // The server's script left `lent` as a global, so a later snippet can still ask for the hero's
    // guid. Hero, level and star repeat what hero('toren', 5010, 4, 10) made.
    world.Invite({.kind = TeamGuest::Kind::Friend,
                  .hero = 5010,
                  .level = 10,
                  .star = 4,
                  .friendGuid = std::stoll(world.server.Run("return roleOf('toren').guid")),
                  .heroGuid = std::stoll(world.server.Run("return lent"))});
    // Read just before the start, so that the difference is this one lost fight.
    int stamina = std::stoi(world.Value("me.stamina"));
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(world.Fight(false));
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow", 60));
    world.player.Wait(1);
    ASSERT_TRUE(LeaveResult(world) && world.BackOn("AwakeWindow"));
    EXPECT_EQ(std::stoi(world.Value("me.stamina")), stamina - 1);
    // Adding 28800 seconds before dividing shifts the start of the day by eight hours: 57599 falls
    // on day 0, 57600 on day 1. The day of the friend's help must be today's.
    EXPECT_EQ(world.Value("(me.friends[roleOf('toren').guid].lastassist + 28800) // 86400 == today()"), "true");
}

/// Whoever is hurt stays hurt, on both sides, until the hourglass is turned.
TEST(Journey, Expedition) {
    Adventure world;
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::ExpeditionWindow));
    world.player.Wait(0.6f);
    world.player.Picture("expedition-1-map");
    ASSERT_TRUE(world.Tap("island1") && world.WaitForObject("LevelWindow"));
    world.player.Wait(0.6f);
    world.player.Picture("expedition-2-island");
    world.Tap("LevelWindow/level1");
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "first a blessing";
    ASSERT_TRUE(world.Tap("drawCardButton") && world.WaitForObject("DrawCardWindow"));
    world.player.Wait(0.5f);
    world.player.Picture("expedition-3-blessings");
    world.Tap("BuffCard1");
    ASSERT_TRUE(world.WaitFor([] { return Adventure::Page("drawCardButton", "state") == "yes"; }));
    // The comma expression waits only if both steps before it worked, and then yields true. A
    // failed step gives false at once.
    auto fight = [&](int level) {
        return world.Tap("LevelWindow/level" + std::to_string(level)) && world.WaitForObject("ExpeditionTeamSelectionWindow") &&
               (world.player.Wait(0.6f), true);
    };
    ASSERT_TRUE(fight(1));
    world.player.Picture("expedition-4-team");
    // Kept as text, to show later that neither the wounded nor the fallen were taken out of the
    // stored team.
    std::string teams = world.Value("table.concat(me.teams[1].heroes, ' ')");
    ASSERT_TRUE(world.Tap("ExpeditionTeamSelectionWindow/startbutton"));
    // One is hurt, another falls.
    ASSERT_TRUE(world.Fight(true,
                            "local mine = {} for _, unit in pairs(battle.units) do if unit.team == 1 then table.insert(mine, unit) end end "
                            "mine[1].hp = mine[1].hp // 2 mine[2].hp = 0"));
    ASSERT_TRUE(LeaveResult(world) && world.BackOn("LevelWindow"));
    EXPECT_EQ(world.Value("table.concat(me.teams[1].heroes, ' ')"), teams) << "the player's own team stays as it was";
    auto& roster = ServerData<ServerHeroData>();
    // Compares the client's blood value of each unit with the server's and returns how many are
    // not 0. A stored 0, or none at all, means unhurt, so the fallen one must hold some other
    // value to be counted.
    auto compare = [&](const std::string& when) {
        int hurt = 0;
        for (const auto& unit : roster.GetAllHeroBase()) {
            std::string guid = std::to_string(unit->GetGUID());
            // A guid may belong to a hero, a leader or a beast, so the three tables are tried in
            // turn.
            std::string left = world.Value("(me.heroes[" + guid + "] or me.leaders[" + guid + "] or me.beasts[" + guid + "]).hp or 0");
            EXPECT_EQ(std::to_string(unit->GetAnabasisInstanceHeroBlood()), left) << when;
            hurt += left != "0" ? 1 : 0;
        }
        return hurt;
    };
    // One was halved and one fell, which makes two. Lua's pairs promises no order, so the test
    // counts them and does not ask who they are.
    EXPECT_EQ(compare("after the victory"), 2);

    // The island's last fight opens its chest.
    world.server.Run("table.insert(roleOf('mira').expedition.levels, 12)");
    // The victory was written straight into the server's record. The window is closed and the page
    // refreshed so that the client shows it, and the second island opens.
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::LevelWindow);
    UIManager::Instance()->GetCurPageWindow()->Refresh();
    ASSERT_TRUE(world.WaitFor([] { return Adventure::Page("island2", "state") == "unlock"; }));
    ASSERT_TRUE(world.Tap("island1") && world.WaitForObject("LevelWindow"));
    // The client's count before the chest is the base for both checks: with 10 at first, the bag
    // and the server must each say 13.
    int64_t food = ServerData<ServerBagData>().GetItemCount(46001001);
    world.player.Wait(0.4f);
    world.Tap("boxButton");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    EXPECT_EQ(ServerData<ServerBagData>().GetItemCount(46001001), food + 3);
    EXPECT_EQ(world.Value("me.items[46001001]"), std::to_string(food + 3));
    UIManager::Instance()->CloseAllEnforceWindow();

    // The next one is given up in the middle: the enemies' wounds stay, too.
    world.player.Wait(0.3f);
    ASSERT_TRUE(world.Tap("island2") && world.WaitForObject("LevelWindow"));
    world.player.Wait(0.4f);
    ASSERT_TRUE(world.Tap("drawCardButton") && world.WaitForObject("DrawCardWindow"));
    world.player.Wait(0.4f);
    world.Tap("BuffCard1");
    ASSERT_TRUE(world.WaitFor([] { return Adventure::Page("drawCardButton", "state") == "yes"; }));
    ASSERT_TRUE(fight(1));
    ASSERT_TRUE(world.Tap("ExpeditionTeamSelectionWindow/startbutton"));
    // Fight() is not used here, since it would force a result. The battle has to run before its
    // units can be changed.
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
    // Team 2 is the enemy. The value 77 is easy to recognise, and the team window must show it
    // when the same level is opened again.
    world.server.Run("for pos, unit in pairs(roleOf('mira').room.battle.units) do if unit.team == 2 then unit.hp = 77 end end");
    ASSERT_TRUE(world.Tap("QuitButton") && world.Tap("OKButton2"));
    ASSERT_TRUE(world.BackOn("LevelWindow")) << "whoever gives up sees no result, and is back at once";
    // Only the agreement of client and server matters here. The number of hurt heroes depends on
    // how the battle went, so it is ignored.
    compare("after the retreat");
    ASSERT_TRUE(fight(1));
    world.player.Picture("expedition-5-wounds");
    auto* enemy = dynamic_cast<Component*>(Adventure::Item("ExpeditionTeamSelectionWindow/enemies", 0));
    ASSERT_TRUE(enemy);
    EXPECT_EQ(enemy->Get<ProgressBar>("hpProgress")->Value(), 77);
    world.Tap("ExpeditionTeamSelectionWindow/closeButton");
    UIManager::Instance()->CloseAllEnforceWindow();

    // The reset takes one of these, so the count is read first. Afterwards the second island is
    // locked again and nobody is hurt.
    int cards = std::stoi(world.Value("me.items[30000003]"));
    world.player.Wait(0.3f);
    ASSERT_TRUE(world.Tap("resetButton") && world.WaitForObject("WarningWindow"));
    world.Tap("WarningWindow/OKButton2");
    ASSERT_TRUE(world.WaitFor([] { return Adventure::Page("island2", "state") == "lock"; }));
    EXPECT_EQ(compare("after the reset"), 0);
    EXPECT_EQ(world.Value("me.items[30000003]"), std::to_string(cards - 1));
}

/// Who watches keeps his seat when his neighbour leaves, also over a restart, and learns from the fight. Then coins.
TEST(Journey, ActivityMap) {
    Adventure world;
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::ActivityInstanceWindow));
    world.player.Wait(1);
    world.player.Picture("festival-1-page");
    auto open = [&](int card) {
        world.player.Tap(Adventure::Item("listChoose", card));
        world.player.Wait(0.5f);
        return world.Tap("details/btnStar") && world.WaitForObject("ActivityInstancePVETeamWindow") && (world.player.Wait(0.6f), true);
    };
    world.player.Tap(Adventure::Item("listChoose", 0));
    world.player.Wait(0.5f);
    world.player.Picture("festival-2-class");
    ASSERT_TRUE(world.Tap("details/btnStar") && world.WaitForObject("ActivityInstancePVETeamWindow"));
    auto& seats = ServerData<WatchSeats>();
    // The seats are indexed below without a check, so all four must have arrived first.
    ASSERT_TRUE(world.WaitFor([&] { return seats.All().size() == 4; }));
    world.player.Wait(0.5f);
    // Two seats open by level.
    for (int seat : {0, 1}) {
        world.player.Tap(Adventure::Item("listAudience/seats", seat));
        ASSERT_TRUE(world.WaitFor([&] { return seats.All()[static_cast<size_t>(seat)].status == WatchSeats::ExpStatus::EmptyOpen; }));
    }
    world.player.Wait(0.3f);
    world.player.Picture("festival-3-seats");
    auto edit = [&] {
        world.player.Tap(Adventure::Item("listAudience/seats", 0));
        return world.WaitForObject("TeamEditWindow") && (world.player.Wait(0.6f), true);
    };
    // Finds the list's item that is not greyed and has `after` such items before it. The count
    // goes down only at items that are not grey: with grey, free, grey, free, free(1) is the item
    // at index 3. If there are too few, the result is null.
    auto free = [&](int after) {
        const Team fighting = *ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::One);
        auto* list = dynamic_cast<Component*>(Player::Find("TeamEditWindow/listHero"));
        for (int i = 0; list && i < list->ChildCount(); ++i)
            if (!list->GetChildAt(i)->Grayed() && after-- == 0) return list->GetChildAt(i);
        // The returns of a lambda must agree in type, so the null is cast to Object*.
        return static_cast<Object*>(nullptr);
    };
    ASSERT_TRUE(edit());
    // Places count from 0, the heads on the board from 1: place 0 goes with heroHead1.
    for (int place : {0, 1}) {
        world.player.Tap(free(place));
        world.player.Wait(0.2f);
        world.Tap("TeamEditWindow/board/heroHead" + std::to_string(place + 1));
        world.player.Wait(0.2f);
    }
    world.player.Picture("festival-4-watchers");
    ASSERT_TRUE(world.Tap("TeamEditWindow/btnOK") && world.WaitFor([] { return !Player::Find("TeamEditWindow"); }));
    Team audience = WatchSeats::Audience(51);
    ASSERT_EQ(audience.HeroCount(), 2);
    // The second watcher is remembered by guid. When the first has gone, he must still be found at
    // this position and not one further up.
    int64_t second = audience.heroes[Team::NORMAL_HERO_POS + 1];
    ASSERT_TRUE(edit());
    // Tapping an occupied head clears it, and btnOK confirms the change.
    world.Tap("TeamEditWindow/board/heroHead1");
    world.player.Wait(0.3f);
    ASSERT_TRUE(world.Tap("TeamEditWindow/btnOK") && world.WaitFor([] { return !Player::Find("TeamEditWindow"); }));

    // Only the client restarts. The server runs on, and the page has to be reached again from the
    // city.
    world.client.Stop();
    world.client.Start();
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::ActivityInstanceWindow));
    world.player.Wait(0.6f);
    ASSERT_TRUE(open(0));
    audience = WatchSeats::Audience(51);
    EXPECT_EQ(audience.heroes[Team::NORMAL_HERO_POS], 0);
    EXPECT_EQ(audience.heroes[Team::NORMAL_HERO_POS + 1], second);
    // Asked for afresh, since `seats` was taken from the client before the restart.
    ASSERT_TRUE(world.WaitFor([] { return ServerData<WatchSeats>().All().size() == 4; }));
    std::string watcher = "me.heroes[" + std::to_string(second) + "]";
    // `watcher` is a Lua path that starts with `me`. Value() defines that name, but a bare Run()
    // does not, so it is declared here.
    world.server.Run("local me = roleOf('mira') " + watcher + ".level = 3");
    int tickets = std::stoi(world.Value("me.items[30000010]"));
    // Level and experience become one number, so a rise in level counts as a gain even if the
    // experience starts again: level 3 with 900 gives 300900, level 4 with 20 gives 400020. This
    // holds while the experience stays below 100000.
    std::string exp = world.Value(watcher + ".level * 100000 + " + watcher + ".exp");
    ASSERT_TRUE(world.Tap("ActivityInstancePVETeamWindow/start"));
    ASSERT_TRUE(world.Fight(true));
    ASSERT_TRUE(LeaveResult(world) && world.BackOn("ActivityInstanceWindow"));
    EXPECT_GT(std::stoi(world.Value(watcher + ".level * 100000 + " + watcher + ".exp")), std::stoi(exp));
    EXPECT_EQ(world.Value("me.items[30000010]"), std::to_string(tickets - 1));

    world.player.Wait(0.6f);
    world.Tap("FanhuiFanhui");  // from the class, whose card is still open
    world.player.Wait(0.3f);
    ASSERT_TRUE(open(1));
    // Read before the fight, because the result window shows the gain and not the total.
    int gold = std::stoi(world.Value("me.gold"));
    ASSERT_TRUE(world.Tap("ActivityInstancePVETeamWindow/start"));
    // Only the boss is wounded, to half of his health, before the battle is ended as won.
    ASSERT_TRUE(world.Fight(true, "for _, unit in pairs(battle.units) do if unit.isBoss then unit.hp = unit.hp // 2 end end"));
    ASSERT_TRUE(world.WaitForObject("GoldCoinBattleEndWindow/btnEnd", 60));
    world.player.Wait(1);
    world.player.Picture("festival-5-coins");
    EXPECT_EQ(world.TextOf("GoldCoinBattleEndWindow/numCoin"), Grouped(std::stoi(world.Value("me.gold")) - gold));
    // The class took one ticket and the coins another, both counted from the same first reading.
    EXPECT_EQ(world.Value("me.items[30000010]"), std::to_string(tickets - 2));
    // Once more: straight to the team.
    ASSERT_TRUE(world.Tap("GoldCoinBattleEndWindow/btnAgain") && world.BackOn("ActivityInstancePVETeamWindow"));
}

/// One of two fights is won and stays so; the other is lost, and with it the trace.
TEST(Journey, SearchGods) {
    Adventure world("settings.searchMap = 1");
    ASSERT_TRUE(EnterCity(world));
    int tickets = std::stoi(world.Value("me.items[30000005]"));
    ASSERT_TRUE(world.GoTo(WindowPage::SearchGodWindow, "PrepositionWindow"));
    world.player.Wait(0.6f);
    world.player.Picture("search-1-begin");
    ASSERT_TRUE(world.Tap("PrepositionWindow/btnStart") && world.WaitForObject("IntelligenceWindow"));
    world.player.Wait(0.6f);
    world.player.Picture("search-2-region");
    world.Tap("NewRegionWindow/touch");
    world.player.Wait(0.4f);
    world.player.Picture("search-2-news");
    // Starting the search costs the ticket. The last check of the test expects the same number, so
    // losing must not cost another.
    EXPECT_EQ(world.Value("me.items[30000005]"), std::to_string(tickets - 1));
    // To the stop with two fights.
    world.server.Run("roleOf('mira').search.level = 12");
    // The stop was changed on the server alone. Leaving for the city and coming back makes the
    // page open at the new one.
    UIManager::Instance()->CloseAllEnforceWindow();
    UIManager::Instance()->BackMainCity();
    // The search is under way now, so the page itself is awaited and not PrepositionWindow.
    ASSERT_TRUE(world.GoTo(WindowPage::SearchGodWindow));
    world.player.Wait(0.6f);
    UIManager::Instance()->CloseAllEnforceWindow();
    world.player.Wait(0.4f);
    world.player.Picture("search-3-two-fights");
    // `number` chooses the button of one of the two fights. The caller still has to leave the
    // result, because a victory and a defeat lead to different windows.
    auto fight = [&](int number, bool win) {
        EXPECT_TRUE(world.Tap("btnStart" + std::to_string(number)) && world.WaitForObject("SearchGodsPVETeamWindow"));
        world.player.Wait(0.5f);
        if (number == 2) world.player.Picture("search-5-others-go");
        return world.Tap("SearchGodsPVETeamWindow/start") && world.Fight(win);
    };
    ASSERT_TRUE(fight(1, true) && LeaveResult(world) && world.BackOn("SearchGodWindow"));

    // Who has won rests: others go. The client learns of its teams when it logs in.
    world.server.Run(
        "local me, rested = roleOf('mira'), {} for _, guid in ipairs(me.search.resting) do rested[guid] = true end local place = 3 "
        "for _, hero in ipairs(inOrder(me.heroes, true)) do if not rested[hero.guid] and place <= 6 then "
        "me.teams[1].heroes[place] = hero.guid place = place + 1 end end");
    // The script above puts the first heroes in order who are not resting into places 3 to 6. If
    // fewer than four are free, the remaining places keep whoever stood there.
    world.client.Stop();
    world.client.Start();
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.GoTo(WindowPage::SearchGodWindow));
    world.player.Wait(0.6f);
    // The first fight can't be started again, and that has outlasted the restart.
    EXPECT_FALSE(Player::Find("btnStart1")->Touchable());
    world.player.Picture("search-4-one-won");
    ASSERT_TRUE(fight(2, false));
    ASSERT_TRUE(LeaveResult(world));
    // After the defeat the way leads to the end of the search and not back to its map.
    ASSERT_TRUE(world.BackOn("SearchEndWindow"));
    EXPECT_TRUE(world.WaitForObject("SearchEndWindow/btnEnd"));
    world.player.Picture("search-6-lost");
    ASSERT_TRUE(world.Tap("SearchEndWindow/btnEnd") && world.WaitForObject("PrepositionWindow"));
    // tostring turns the missing record into the text "nil", which can be compared like any other
    // value.
    EXPECT_EQ(world.Value("tostring(me.search)"), "nil");
    EXPECT_EQ(world.Value("me.items[30000005]"), std::to_string(tickets - 1));
}

}  // namespace
}  // namespace Orvane
