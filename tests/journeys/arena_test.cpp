/*
 * Plays the arena from the city's gate to the rewards, with battles fought to their end, and
 * compares what the client shows with what the server has stored. ArenaWorld prepares the account
 * by a Lua text, to which each test adds its own lines. Enter leads to the arena page and Fight
 * from the team page to the window after the battle; between them the tests tap through the lists.
 * Tickets and points are read on both sides, and each test ends by turning what the log has
 * gathered into failures.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "toolkit/window.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// What the client believes it owns. The server's own number is read separately, so a missing
// update shows as a difference between the two.
int64_t Owned(int item) {
    return ServerData<ServerBagData>().GetItemCount(item);
}

// The controllers of a window belong to its content pane, so a window is replaced by its pane
// first. A path that leads nowhere gives an empty text, which lets waits use this before the
// window is open; the controller itself has to exist.
std::string PageOf(const std::string& path, const char* controller) {
    auto* component = dynamic_cast<Component*>(Player::Find(path));
    if (auto* window = dynamic_cast<Window*>(component)) component = window->ContentPane();
    return component ? component->GetController(controller)->Page() : "";
}

/// A veteran at the arena's gate, on any hour but the one in which points are counted. His rivals fall at the first blow.
struct ArenaWorld : World {
    // Members are built after the bases, so the server of World is ready when this takes it.
    TimeByFrames time{server};

    // The hour is counted eight hours ahead of the server's seconds; at 04:20 one hour is passed,
    // which gives 05:20. The role starts with one ticket, no arena coins and a score of 90.
    // startRoom is wrapped so that each unit of team 2 begins with one point of life. The test's
    // own lines come last and can therefore use role.
    explicit ArenaWorld(const std::string& more)
        : World(R"(
        if (now() + 8 * 3600) % 86400 // 3600 == 4 then pass(3600) end
        veteran('mira')
        role = roleOf('mira')
        arenaOf(role).score = 90
        role.items[30000004], role.token_4 = 1, 0
        local start = startRoom
        startRoom = function(fields)
            local guid, server = start(fields)
            for _, unit in fields.players[1].room.battle:Each() do
                if unit.team == 2 then unit.hp = 1 end
            end
            return guid, server
        end
        )" + more) {}

    // The button is tapped again on each try until the window is there; the false makes sure that
    // a tap alone doesn't end the wait. The page counts as entered once its init controller says
    // yes, not when the window merely exists.
    bool Enter() {
        if (!EnterCity(*this)) return false;
        player.Wait(0.5f);
        return WaitFor([&] { return Player::Find("PVPChooseWindow") || (player.Tap("PVPButton") && false); }) && Tap("arenaButton") &&
               WaitFor([] { return PageOf("ArenaWindow", "init") == "yes"; });
    }
    // The pause lets movements end, so that the picture shows the page at rest.
    bool Picture(const std::string& name) {
        player.Wait(0.7f);
        return player.Picture(name);
    }
    /// From the team's page to what the battle's end shows.
    bool Fight(const std::string& end = "PVCLevelPromoteWindow") {
        if (!WaitForObject("TeamPvcPVESelectionWindow/start") || !Tap("TeamPvcPVESelectionWindow/start")) return false;
        return WaitFor(
            [&] {
                // Called on each try, because the battle needs the player's steps until its end
                // window appears. With 180 as its limit, this wait is far longer than those for
                // pages.
                LetThemFight();
                return Player::Find(end) != nullptr;
            },
            180);
    }
    // tostring makes numbers, nil and booleans comparable as text, so a missing series reads as
    // nil.
    std::string Server(const std::string& expression) { return server.Run("return tostring(" + expression + ")"); }
    void NoComplaints() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
};

/// A ticket, three wins, three boxes, another grade, and out again.
TEST(Journey, ArenaSeries) {
    ArenaWorld world("coins = 0");
    Player& player = world.player;
    ASSERT_TRUE(world.Enter());
    world.Picture("arena-1-page");
    // Read before the series, because the boxes add to it and only the difference is known.
    const int64_t food = Owned(CommonEnum::PrimaryMaterials);
    ASSERT_TRUE(world.Tap("ArenaWindow/startButton"));
    // Looked up anew each time: the page is left for a battle and comes back, so a kept pointer
    // could belong to a window that is gone.
    auto rivals = [] { return dynamic_cast<List*>(Player::Find("MatchWindow/ListPlayerInfo")); };
    auto first = [&](const char* button) { return dynamic_cast<Component*>(rivals()->GetChildAt(0))->GetChild(button); };
    ASSERT_TRUE(world.WaitFor([&] { return rivals() && rivals()->ChildCount() == 5; }));
    world.Picture("arena-2-series");
    // The ticket is taken when the series begins, before any fight. The three fights after it cost
    // nothing more.
    EXPECT_EQ(world.Server("role.items[30000004]"), "0");
    ASSERT_TRUE(player.Tap(first("receiveButton")));
    ASSERT_TRUE(world.WaitForObject("MatchWindow/cmptInformation"));
    world.Picture("arena-3-rival");
    player.TapAt({640, 640});
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("MatchWindow/cmptInformation"); }));

    for (int win = 1; win <= 3; ++win) {
        ASSERT_TRUE(player.Tap(first("startButton")));
        ASSERT_TRUE(world.WaitForObject("TeamPvcPVESelectionWindow"));
        if (win == 1) world.Picture("arena-4-team");
        ASSERT_TRUE(world.Fight()) << "fight " << win;
        // From a score of 90 the first win already reaches the next grade; the two after it only
        // add points.
        EXPECT_EQ(PageOf("PVCLevelPromoteWindow", "type"), win == 1 ? "Promote" : "get");
        world.Picture("arena-5-grade-" + std::to_string(win));
        // The window can be left by the back key as well as by a tap, and both ways must lead back
        // to the rivals.
        if (win == 2) player.Press(Key::Escape);
        else player.TapAt({640, 600});
        // The list can be there while the loading window still covers it, and a tap would then
        // miss the button.
        ASSERT_TRUE(world.WaitFor([&] { return rivals() && rivals()->ChildCount() == 5 && !Player::Find("LoadingWindow"); }, 30));
        ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("MatchWindow/n11/vic") == std::to_string(win); }));
    }
    world.Picture("arena-6-won");
    EXPECT_EQ(PageOf("MatchWindow", "state"), "end");
    int beaten = 0;
    // A beaten rival has index 1 and the others 0, so the sum is the number of victories.
    for (const auto& rival : rivals()->Children()) beaten += dynamic_cast<Component*>(rival.Get())->GetController("victory")->Index();
    EXPECT_EQ(beaten, 3);

    // One box by hand, the others at the end.
    ASSERT_TRUE(world.Tap("MatchWindow/reward2"));
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    // Taps and waits until the window is gone, since one tap may only hurry its show along. The
    // comma expression ends in false, so the window is looked for again after each tap.
    auto closeRewards = [&] {
        return world.WaitFor([&] { return !Player::Find("RewardWarningWindow") || (player.TapAt({640, 690}), player.Wait(0.3f), false); });
    };
    player.Wait(1);
    ASSERT_TRUE(closeRewards());
    EXPECT_EQ(PageOf("MatchWindow/reward2", "box"), "receive");
    // Box 2 is already taken, so this brings the other two and closes the series.
    ASSERT_TRUE(world.Tap("MatchWindow/receiveButton"));
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    player.Wait(1);
    ASSERT_TRUE(closeRewards());
    ASSERT_TRUE(world.WaitForObject("ArenaWindow/startButton"));
    world.Picture("arena-7-after");
    // The three boxes bring 30, 50 and 80 points, 160 together. The server must have the same sum,
    // so no box was paid twice, neither by hand nor at the end.
    EXPECT_EQ(Owned(CommonEnum::PVCPoint), 30 + 50 + 80);
    EXPECT_EQ(Owned(CommonEnum::PrimaryMaterials), food + 5);
    EXPECT_EQ(world.Server("role.token_4"), "160");
    EXPECT_EQ(world.Server("role.items[30000004]"), "0");
    // Joined into one text: each of the three boxes has status 2, and the series is over.
    EXPECT_EQ(world.server.Run("local s = role.arena.series return s.boxes[1].status .. s.boxes[2].status .. s.boxes[3].status .. "
                               "tostring(s.over)"),
              "222true");
    // No ticket, no series: another look costs nothing, and leads nowhere.
    world.Tap("ArenaWindow/startButton");
    player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("MatchWindow"));
    world.NoComplaints();
}

/// Two attacks: one is repaid, the other one is too old before the player gets to it.
TEST(Journey, Revenge) {
    ArenaWorld world("attack(role) attack(role)");
    Player& player = world.player;
    ASSERT_TRUE(world.Enter());
    ASSERT_TRUE(world.Tap("ArenaWindow/btnAdjust"));
    ASSERT_TRUE(world.WaitForObject("TeamEditWindow/board/heroHead4"));
    player.Wait(0.6f);
    world.Tap("TeamEditWindow/board/heroHead4");
    world.Tap("TeamEditWindow/btnOK");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("TeamEditWindow"); }));
    // The tapped hero has left the defence, and the change was saved: place 6, counted from one as
    // Lua does, is empty on the server.
    EXPECT_EQ(world.Server("role.teams[5].heroes[6]"), "0");
    world.Picture("arena-revenge-1-defence");

    ASSERT_TRUE(world.Tap("ArenaWindow/defenceButton"));
    auto records = [] { return dynamic_cast<List*>(Player::Find("defenceInfoList")); };
    // Counted from zero, while the server's records begin with 1: record(1) here is records[2]
    // there.
    auto record = [&](int index) { return dynamic_cast<Component*>(records()->GetChildAt(index)); };
    ASSERT_TRUE(world.WaitFor([&] { return records() && records()->ItemCount() == 2; }));
    world.Picture("arena-revenge-2-attacks");
    ASSERT_TRUE(player.Tap(record(0)->GetChild("counterAttackBtn")));
    ASSERT_TRUE(world.Fight());
    player.Wait(0.5f);
    player.TapAt({640, 600});
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("ArenaWindow/defenceButton") && !Player::Find("LoadingWindow"); }, 30));
    world.Tap("ArenaWindow/defenceButton");
    // The list is filled again after the battle, so the wait asks for its length before it touches
    // the first record.
    ASSERT_TRUE(world.WaitFor(
        [&] { return records() && records()->ItemCount() == 2 && record(0)->GetController("Counterattack")->Page() == "success"; }));
    player.Wait(0.5f);
    // Changed behind the client's back: its list still offers the revenge. The tap must bring the
    // server's refusal into the record instead of opening the team page.
    world.server.Run("role.arena.records[2].revenge = 4");
    ASSERT_TRUE(player.Tap(record(1)->GetChild("counterAttackBtn")));
    ASSERT_TRUE(world.WaitFor([&] { return record(1)->GetController("Counterattack")->Page() == "settlement"; }));
    world.Picture("arena-revenge-3-late");
    EXPECT_FALSE(Player::Find("TeamPvcPVESelectionWindow"));
    // The first revenge is noted as done. Revenge costs no ticket and begins no series, so the one
    // ticket is still there.
    EXPECT_EQ(world.Server("role.arena.records[1].revenge"), "1");
    EXPECT_EQ(world.Server("role.items[30000004]"), "1");
    EXPECT_EQ(world.Server("role.arena.series"), "nil");
    world.NoComplaints();
}

/// A lesson costs a ticket, brings its reward once, and the coach needs a rest.
TEST(Journey, Coach) {
    ArenaWorld world("");
    ASSERT_TRUE(world.Enter());
    // Taken before the lesson, because the veteran already has gold and the reward is checked as a
    // difference.
    const int64_t gold = Owned(CommonEnum::GoldId);
    ASSERT_TRUE(world.Tap("ArenaWindow/trainButton"));
    auto coaches = [] { return dynamic_cast<List*>(Player::Find("CoachWindow/playerList")); };
    ASSERT_TRUE(world.WaitFor([&] { return coaches() && coaches()->ChildCount() == 3; }));
    world.Picture("arena-coach-1-list");
    auto first = [&] { return dynamic_cast<Component*>(coaches()->GetChildAt(0)); };
    ASSERT_TRUE(world.player.Tap(first()->GetChild("startButton")));
    ASSERT_TRUE(world.WaitForObject("TeamPvcPVESelectionWindow"));
    world.Picture("arena-coach-2-team");
    // Led away, he finds the arena as always the next time.
    UIManager& ui = *UIManager::Instance();
    // Leaves from the team page, in the middle of choosing a coach. The arena must then open
    // without bringing the coach's window back, and the lesson must still be possible, as no
    // ticket has been spent yet.
    ui.BackMainCity();
    ui.GoToPage(WindowPage::ArenaWindow);
    world.player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("CoachWindow"));
    ASSERT_TRUE(world.Tap("ArenaWindow/trainButton") && world.WaitFor([&] { return coaches() && coaches()->ChildCount() == 3; }));
    ASSERT_TRUE(world.player.Tap(first()->GetChild("startButton")) && world.WaitForObject("TeamPvcPVESelectionWindow"));
    // A lesson ends on the common result page, not on the one for grades, so Fight is told to wait
    // for that.
    ASSERT_TRUE(world.Fight("BattleEndNewWindow/continue"));
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.WaitFor([&] { return coaches() && coaches()->ChildCount() == 3 && !Player::Find("LoadingWindow"); }, 30));
    ASSERT_TRUE(world.WaitFor([&] { return first()->GetController("state")->Page() == "rests"; }));
    // The countdown runs on while the result is being left, so the start may read 30 or already
    // 29; the rest of the text changes too fast to be compared.
    EXPECT_THAT(first()->GetChild("refreshCountDown")->Text().substr(0, 5), testing::AnyOf("00:30", "00:29"));
    world.Picture("arena-coach-3-rests");
    // The points, the gold and the spent ticket are each counted once, and the server agrees on
    // points and ticket.
    EXPECT_EQ(Owned(CommonEnum::PVCPoint), 15);
    EXPECT_EQ(Owned(CommonEnum::GoldId), gold + 1000);
    EXPECT_EQ(Owned(CommonEnum::ArenaTicket), 0);
    EXPECT_EQ(world.Server("role.items[30000004]"), "0");
    EXPECT_EQ(world.Server("role.token_4"), "15");
    world.NoComplaints();
}

}  // namespace
}  // namespace Orvane
