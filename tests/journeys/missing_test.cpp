/*
 * Loses, delays, repeats and damages what servers and rooms say around a fight, and checks that
 * the player still gets home or goes on, with the bag that the server has. The Veteran world
 * counts the rooms and results on the server, ends fights on demand and lets the server's time
 * follow the frames. A table of fights gives the ways into battle; two suites run through it, and
 * single journeys pick from it by index. Many journeys replace a handler in the server's Lua, or
 * hold a message back and let it go later.
 */
#include <gtest/gtest.h>

#include <set>

#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_side.h"
#include "data/instances/instance_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/room/battle_door.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "data/time_data_tool.h"
#include "engine/messages_wait.h"
#include "protocol/arena.pb.h"
#include "story/story_windows.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "support/islander.h"
#include "ui/ui_manager.h"
#include "widgets/shared_team.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using Trouble = PracticeServer::Trouble;

// Used by the Trial fight and by SlowRooms; both find the level through this instance's level
// group.
constexpr int trial = 31;

// The first in the table's order, or 0 when no level belongs to the group.
int FirstLevelOf(int group) {
    for (const LevelInfoData& level : Tables::Get<LevelDataSet>().GetLevelInfo())
        if (level.groupId == group) return level.id;
    return 0;
}

/// A veteran for whom the servers' time goes with the frames.
struct Veteran : World {
    // The first line moves the server's clock: if it is between 4 and 5 o'clock at eight hours
    // ahead of UTC, an hour passes, so 4:30 becomes 5:30. `startRoom` is wrapped to count rooms
    // and results. The old `finished` is kept in a local before the field is replaced, as the new
    // function would otherwise call itself without end.
    Veteran()
        : World(R"(
        if (now() + 8 * 3600) % 86400 // 3600 == 4 then pass(3600) end
        veteran('mira')
        me = roleOf('mira')
        me.secretareatimes, rooms, results = 9, 0, 0
        local start = startRoom
        function endFight(isWin)
            me.room.battle:Message(me.guid, BattleMsgDefine.GameBattle_ForceEndBattle, NewRecord('GameBattle_ForceEndBattle', { isWin = isWin }))
        end
        function startRoom(fields)
            rooms = rooms + 1
            local finished = fields.finished
            fields.finished = function(...)
                results = results + 1
                return finished(...)
            end
            return start(fields)
        end)") {}
    // FollowFrames is a static switch that outlives this world, so it is turned off for whichever
    // test comes next.
    ~Veteran() { EventSystem::FollowFrames(false); }

    // Logging in runs on ordinary time. The switch and the TimeByFrames come after it, so a test
    // has to call this before it relies on the server's time.
    bool Enter() {
        if (!EnterCity(*this)) return false;
        EventSystem::FollowFrames(true);
        time = std::make_unique<TimeByFrames>(server);
        return true;
    }
    // tostring turns nil and booleans into text as well, so the tests compare with "nil" and
    // "true". Expressions use the global `me` that the constructor's script sets.
    std::string Value(const std::string& expression) { return server.Run("return tostring(" + expression + ")"); }
    /// Nothing has been paid twice, and nothing is missing: the client's bag is the server's.
    bool BagsAgree() {
        // The server leads: it writes a line with id and number for every currency and item of the
        // role, and the client's count must match each. The first difference ends the comparison.
        std::istringstream truth(server.Run(R"(
            local lines = {}
            for id, field in pairs(currencies) do lines[#lines + 1] = id .. ' ' .. me[field] end
            for id, number in pairs(me.items) do lines[#lines + 1] = id .. ' ' .. number end
            return table.concat(lines, '\n'))"));
        int id = 0;
        for (int64_t number = 0; truth >> id >> number;)
            if (ServerData<ServerBagData>().GetItemCount(id) != number) return false;
        return true;
    }
    /// Of the islands' rows for teams the first that is open.
    std::string IslandsRoom() {
        // Searches the rows of type 101 and leaves it to the server's maySail whether this role
        // may go there. The id comes back as text, ready for a request.
        return server.Run(
            "for _, row in ipairs(tables.TeamData.TeamRoomList.rows) do if row.preroomtype == 101 and maySail(me, row) then return row.id "
            "end end");
    }
    /// Within half a minute he has tapped on through all that the fight brought.
    bool LeavesFight() {
        // The condition itself taps: at each look it presses whichever of these windows is there,
        // from warnings over results to level promotions, until the player is home. A window that
        // doesn't belong to this kind of fight is just never found.
        return WaitFor(
            [&] {
                // A story's battle is told once more over a new line.
                for (const char* next : {"WarningWindow/OKButton2", "BattleEndNewWindow/continue", "BattleEndNewWindow/Return/BattleEnd",
                                         "PVCLevelPromoteWindow", "PVPLevelPromoteWindow/close", "PVPBattleEndWindow/TriggerComponent"})
                    if (Player::Find(next)) player.Tap(next);
                return IsHome();
            },
            30);
    }
    // The city alone isn't enough: a page must be open, and the loading window gone.
    static bool IsHome() {
        return GameEngine::Instance()->IsInMainCity() && UIManager::Instance()->GetCurPageWindow() && !Player::Find("LoadingWindow");
    }

private:
    std::unique_ptr<TimeByFrames> time;
};

// One way into a battle, together with the name of the message that tells its result. `begin` may
// return before the battle is there, so callers wait for it themselves.
struct Fight {
    const char* name;
    const char* result;  ///< what tells how it went
    void (*begin)(Veteran& world);
};
// GoogleTest finds this by its name, and prints the fight's name instead of the bytes of the
// struct.
void PrintTo(const Fight& fight, std::ostream* out) {
    *out << fight.name;
}

// The order counts. Journeys take fights by index, 1 for the Tower, 2 for the Trial and 5 for the
// Islands, and the Ends suite takes everything from index 1 on, without the Story. A new fight
// belongs at the end.
const Fight fights[] = {
    {"Story", "GameMessage_GCLeaveSceneRET", [](Veteran&) { EnterLevel(101); }},
    {"Tower", "GameMessage_GCInfiniteTowerFightResultRET",
     [](Veteran&) {
         GameMessage_CGFightInfiniteTower request;
         request.set_difficulty(1);
         BattleDoor::Ask(request);
     }},
    {"Trial", "GameMessage_GCInstanceFightResultRET",
     [](Veteran&) {
         GameMessage_CGEnterChallengeInstance request;
         request.set_instanceid(trial);
         request.set_levelinfoid(FirstLevelOf(Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList.Find(trial)->levelgroup));
         BattleDoor::Ask(request);
     }},
    {"Arena", "GameMessage_GCPVCFightResultRET",
     [](Veteran& world) {
         GameEngine::Send(GameMessage_CGPVCGetDetailInfo());
         // The server makes the series when the details are asked for, and the script below needs
         // it. It sets the wins to 0 and the first rival to unbeaten, so the same fight can be
         // begun again in a loop.
         ASSERT_TRUE(world.WaitFor([&] { return world.Value("arenaOf(me).series") != "nil"; }));
         GameMessage_CGPVCFight request;
         request.set_enemyguid(std::stoll(world.server.Run(
             "local series = me.arena.series series.win, series.rivals[1].beaten = 0, false return series.rivals[1].role.guid")));
         BattleDoor::Ask(request);
     }},
    {"Match", "GameMessage_GCPVPFightResultRET",
     [](Veteran& world) {
         // `guid` is declared before startRoom is called, since the `finished` function inside the
         // call refers to it. Declared in the same statement, it would be unknown in there, and
         // the result would carry no room.
         EnterBattle(std::stoll(world.server.Run(R"(
             local rival = standIn(5, 0)
             local guid
             guid = startRoom { type = 2, players = { me }, teams = { fightingTeam(me) }, rival = { rival, rival.teams[5] }, finished = function(_, victory)
                 push(me, function()
                     tellAfter('GameMessage_GCPVPFightResultRET', { result = 0, succeed = victory and 0 or 1, rewards = { normal = gain(me, 15000000, 70) },
                         roomGuid = guid, roomServerId = 1 })
                 end)
             end }
             return guid)")),
                     1);
     }},
    {"Islands", "GameMessage_GCSecretAreaFightResultRET",
     [](Veteran& world) {
         // The way begins as usual, and then the run on the server is sent on to a room of type 2
         // by setting its phase, its next room and a farewell of 0. No road has to be chosen on
         // the map.
         SendMsgEnterSecterScene(1);
         ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
         world.server.Run(
             "local run = me.secretRun for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do if row.mapid == run.map "
             "and row.roomtype == 2 then run.phase, run.next, run.farewell = 'road', row.id, 0 end end");
     }},
};

class RefusedResults : public testing::TestWithParam<Fight> {};

/// The player is back within half a minute, and has what the server says.
TEST_P(RefusedResults, LeadHome) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // All three troubles are tried in one world, so each round also shows that the one before has
    // left the player able to fight. The counters start again at 0.
    for (auto [name, trouble] : {std::pair("refused", Trouble::Refused), {"unreadable", Trouble::Damaged}, {"missing", Trouble::Silence}}) {
        SCOPED_TRACE(name);
        world.server.Run("rooms, results = 0, 0");
        GetParam().begin(world);
        ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
        world.player.Wait(2);
        world.server.SetTrouble(GetParam().result, trouble);
        // A fight in a room is ended on the server, any other by the client's own turn logic. On
        // the islands endFight gets false, since a victory there would lead on along the way and
        // not home.
        if (ModBattle::Current()->side->IsRoom()) {
            world.server.Run("endFight(me.secretRun == nil)");
        } else {
            ModBattle::Current()->turn->ForceEndBattle(true);
        }
        double end = Clock::UnscaledNow();
        EXPECT_TRUE(world.LeavesFight());
        EXPECT_LE(Clock::UnscaledNow() - end, 30);
        EXPECT_TRUE(world.WaitFor([&] { return world.BagsAgree(); }, 5));
        // At most one, as a fight that the client ends itself may leave both counters at 0. A
        // second room or result would mean that a repeated question was taken for a new one.
        EXPECT_LE(std::stoi(world.Value("rooms")), 1);
        EXPECT_LE(std::stoi(world.Value("results")), 1);
    }
}

// The names become part of the test names, so they have to be unique and made of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Journey, RefusedResults, testing::ValuesIn(fights), [](const auto& info) { return info.param.name; });

class Ends : public testing::TestWithParam<Fight> {};

/// Two servers tell the end and the result, in whichever order and however far apart; and some fields needn't be told.
TEST_P(Ends, ComeInAnyOrder) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    const std::string end = "GameBattle_BattleEnd", result = GetParam().result;
    // Four rounds: the end of the battle comes late by 2 s and by 12 s, then the result does. The
    // first round also sets configId to 0 when the battle is set up.
    for (const auto& [late, seconds, more] :
         {std::tuple(end, 2.f, "configId = 0"), {end, 12.f, ""}, {result, 2.f, ""}, {result, 12.f, ""}}) {
        SCOPED_TRACE(late + " comes " + std::to_string(seconds) + " s late");
        // The original setUpBattle is saved in the first round only; saved again, it would be this
        // wrapper, which would then call itself. `sparing` is new in each round and copied into
        // the battle's init fields. The start also names room 7, so the client can't rely on that
        // guid.
        world.server.Run(std::string("sparing = {") + more + R"(}
            usualBattle = usualBattle or setUpBattle
            function setUpBattle(fields, send)
                for field, value in pairs(sparing) do fields.init = fields.init or {} fields.init[field] = value end
                return usualBattle(fields, send and function(player, name, record)
                    if name == 'GameBattle_BattleStart' then record.roomGuid = 7 end
                    return send(player, name, record)
                end)
            end)");
        GetParam().begin(world);
        ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
        EXPECT_TRUE(world.WaitFor([] { return !Player::Find("LoadingWindow"); }, 5));
        world.player.Wait(1);
        // Holding back comes first, so that of the two messages that endFight sets off, one waits
        // here while the other goes out.
        world.server.Run("holdBack('" + late + "') endFight(me.secretRun == nil)");
        world.player.Wait(seconds);
        world.server.Run("letGo('" + late + "')");
        // The match has an end window of its own; the other fights share one.
        const bool isMatch = result == "GameMessage_GCPVPFightResultRET";
        EXPECT_TRUE(world.WaitForObject(isMatch ? "PVPBattleEndWindow" : "BattleEndNewWindow", 5));
        ASSERT_TRUE(world.LeavesFight());
        EXPECT_TRUE(world.WaitFor([&] { return world.BagsAgree(); }, 5));
    }
}

INSTANTIATE_TEST_SUITE_P(Journey, Ends, testing::ValuesIn(fights + 1, std::end(fights)), [](const auto& info) { return info.param.name; });

/// A slow server tells how a fight went when the next one runs, and tells it again later: the player fights on, and has what he has.
TEST(Journey, LateResultsLeaveTheNextFightAlone) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // While `slow` is set, a fight's result isn't sent but kept in `late`, which can be called as
    // often as wanted. Other messages pass. When `slow` is off, results go out and `late` keeps
    // the older one.
    world.server.Run(R"(
        local tell = tellAfter
        function tellAfter(message, fields)
            if not message:find('FightResultRET') or not slow then return tell(message, fields) end
            late = function() me.player:send(message, fields) end
        end)");
    auto fightOn = [&] {
        if (!world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 40)) return false;
        world.player.Wait(1);
        return true;
    };
    auto win = [&] { world.server.Run("endFight(true)"); };
    // Runs the Tower and the Trial, each once with the first fight given up by the client and once
    // with it won on the server. Either way the player must get home though the result is
    // withheld.
    for (int kind : {1, 2}) {
        for (bool givenUp : {true, false}) {
            SCOPED_TRACE(std::string(fights[kind].name) + (givenUp ? ", given up" : ", won"));
            world.server.Run("slow, late = true, nil");
            fights[kind].begin(world);
            ASSERT_TRUE(fightOn());
            givenUp ? ModBattle::Current()->Quit() : win();
            ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
            fights[kind].begin(world);
            ASSERT_TRUE(fightOn());
            // The number tells one battle from another, so the checks below see whether the old
            // result has ended or replaced the running fight.
            const int number = ModBattle::Current()->number;
            for (const char* again : {"first", "again"}) {
                SCOPED_TRACE(again);
                world.server.Run("late()");
                world.player.Wait(3);
                ASSERT_TRUE(ModBattle::Current() && ModBattle::Current()->number == number && !ModBattle::Current()->HasQuit());
                EXPECT_FALSE(Player::Find("BattleEndNewWindow"));
                EXPECT_TRUE(world.BagsAgree());
            }
            // Has to come before the victory: the second fight's result then goes out at once, and
            // `late` still holds the first one's, which is repeated when the player is home.
            world.server.Run("slow = false");
            win();
            ASSERT_TRUE(LeaveResult(world) && world.WaitFor(Veteran::IsHome, 30));
            world.server.Run("late()");
            world.player.Wait(1);
            EXPECT_TRUE(world.BagsAgree());
        }
    }
}

/// The same on the islands, where only a way's end leads home.
TEST(Journey, AnIslandsLateResultLeavesTheNextWayAlone) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // Unlike the wrapper in the journey before, this one keeps every result in `late`, even one
    // that it has just sent. So `late` repeats the first way's result before the second way is
    // lost, and the second way's own after that.
    world.server.Run(R"(
        local tell = tellAfter
        function tellAfter(message, fields)
            if not message:find('FightResultRET') then return tell(message, fields) end
            if not slow then tell(message, fields) end
            late = function() me.player:send(message, fields) end
        end
        slow = true)");
    auto begin = [&] {
        fights[5].begin(world);
        return world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 40);
    };
    // A loss ends the way, and with it the run; a victory would only lead to the next room.
    auto lose = [&] {
        world.player.Wait(1);
        world.server.Run("endFight(false)");
    };
    ASSERT_TRUE(begin());
    lose();
    ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
    ASSERT_TRUE(begin());
    world.server.Run("late() slow = false");
    world.player.Wait(3);
    EXPECT_FALSE(Player::Find("BattleEndNewWindow"));
    lose();
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow", 30));
    // Repeats the second way's result while its window is open, and the message that starts the
    // landing as well. The way home has to work in spite of both.
    world.server.Run("late() sayAgain(me, 'GameMessage_RCStartSecretAreaLogicRET')");
    world.player.Wait(1);
    ASSERT_TRUE(LeaveResult(world) && world.WaitFor(Veteran::IsHome, 30)) << "what is said again doesn't close the way out";
    ASSERT_TRUE(begin());
    // The same result for a third time, now that a new way runs and its own result hasn't been
    // told.
    world.server.Run("late()");
    world.player.Wait(3);
    EXPECT_FALSE(Player::Find("BattleEndNewWindow")) << "also where no result is owed";
}

/// A way may end where nobody fights; and a fight that was given up may have no result, which the next one's then isn't taken for.
TEST(Journey, EndsWithoutAFight) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // The fight given up never gets its result. The client must not go on counting it as owed, or
    // the result of the next fight would be taken for it and no window would open.
    world.server.SetTrouble(fights[1].result, Trouble::Silence);
    fights[1].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
    fights[1].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    // The result arrives while the end is held back, so it comes first and has to be kept until
    // the battle is over.
    world.server.Run("holdBack('GameBattle_BattleEnd') endFight(true)");
    world.player.Wait(2);
    world.server.Run("letGo('GameBattle_BattleEnd')");
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow", 20) && LeaveResult(world) && world.WaitFor(Veteran::IsHome, 30));

    SendMsgEnterSecterScene(1);
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
    // Sent by hand with a succeed of 1, which stands for defeat, while the player is on the
    // landing and no battle exists.
    world.server.Run("me.player:send('GameMessage_GCSecretAreaFightResultRET', { succeed = 1 })");
    EXPECT_TRUE(world.WaitForObject("BattleEndNewWindow", 8));
}

/// The next fight is won before the server tells what the one brought that was given up.
TEST(Journey, AnOldResultComesAfterTheNextEnd) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // Here `late` is a list: it keeps the results of the Trial in the order in which the server
    // made them, and none is sent until a test calls it.
    world.server.Run(R"(
        late = {}
        local tell = tellAfter
        function tellAfter(message, fields)
            if message ~= 'GameMessage_GCInstanceFightResultRET' then return tell(message, fields) end
            late[#late + 1] = function() me.player:send(message, fields) end
        end)");
    fights[2].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
    fights[2].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    world.server.Run("endFight(true)");
    // The fight given up has a result too, so two are waiting. The first belongs to it and must
    // open no window; the second belongs to the fight just won and must open one.
    ASSERT_TRUE(world.WaitFor([&] { return Over() && world.Value("#late") == "2"; }));
    world.server.Run("late[1]()");
    world.player.Wait(1);
    EXPECT_FALSE(Player::Find("BattleEndNewWindow"));
    world.server.Run("late[2]()");
    EXPECT_TRUE(world.WaitForObject("BattleEndNewWindow", 5));
    ASSERT_TRUE(world.LeavesFight());
    EXPECT_TRUE(world.WaitFor([&] { return world.BagsAgree(); }, 5)) << "the bag was told in between";
}

/// A result comes on the same way, while its next fight loads.
TEST(Journey, AnIslandsLateResultLeavesTheNextRoomAlone) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    fights[5].begin(world);
    // True for a running battle with a higher number than the one given. With 0 it accepts the
    // first battle, with the first one's number only a later one.
    auto fightsFrom = [](int number) {
        return ModBattle::Current() && ModBattle::Current()->number > number && ModBattle::Current()->GetCurRoundInfo();
    };
    ASSERT_TRUE(world.WaitFor([&] { return fightsFrom(0); }, 40));
    const int first = ModBattle::Current()->number;
    auto end = [&](const char* isWin) {
        world.player.Wait(1);
        world.server.Run(std::string("endFight(") + isWin + ")");
    };
    world.server.Run("holdBack('GameMessage_GCSecretAreaFightResultRET')");
    end("true");
    // Asks the server, as the client hasn't been told the result. The run is sent on only when
    // this fight has been counted.
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.secretRun.members[1].fought") == "true"; }));
    world.player.Wait(1);
    world.server.Run(
        "local run = me.secretRun for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do if row.mapid == run.map and "
        "row.roomtype == 3 then run.phase, run.next, run.farewell = 'road', row.id, 0 end end");
    // Doesn't wait for round info: the next battle already has its number but is still loading,
    // and that is when the old result is let go.
    ASSERT_TRUE(world.WaitFor([&] { return ModBattle::Current() && ModBattle::Current()->number > first; }));
    world.server.Run("letGo('GameMessage_GCSecretAreaFightResultRET')");
    ASSERT_TRUE(world.WaitFor([&] { return fightsFrom(first); }, 40));
    // The defeat in the second fight must open its window, so the late result of the first can't
    // have been taken for it.
    end("false");
    EXPECT_TRUE(world.WaitForObject("BattleEndNewWindow", 15));
}

/// The line comes back right after the end: the room has closed by then, and the result is still on its way.
TEST(Journey, ARoomClosesBeforeTheResult) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    fights[2].begin(world);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 40));
    world.server.Run("holdBack('GameMessage_GCInstanceFightResultRET') endFight(true)");
    // The client has seen the end, and the server has taken the room off the role. From here on
    // nobody can come back into that room to ask for the result.
    ASSERT_TRUE(world.WaitFor([&] { return Over() && world.Value("me.room") == "nil"; }));
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(world.Until(MessageDefine::OnReconnectFinish, [] {}));
    world.player.Wait(5);
    world.server.Run("letGo('GameMessage_GCInstanceFightResultRET')");
    EXPECT_TRUE(world.WaitForObject("BattleEndNewWindow"));
    EXPECT_TRUE(world.WaitFor([&] { return world.BagsAgree(); })) << "the bag that came with the new line has the rewards already";
}

/// The fight ended while the line was lost. Its result comes with the new one, just before the room says that it has closed.
TEST(Journey, AResultComesWithTheNewLine) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    fights[1].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    world.server.DropAll();
    // Replaces the server's answer to coming back: first a result with succeed 0, a victory, then
    // the word that the room is closed. The client must not let the second undo the first.
    world.server.Run(R"(
        function on.GameMessage_CRReEnterRoom(player)
            player:send('GameMessage_GCInfiniteTowerFightResultRET', { succeed = 0 })
            player:send('GameMessage_RCReEnterRoomRET', { result = codes.closed })
        end)");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    EXPECT_TRUE(world.WaitForObject("BattleEndNewWindow"));
}

/// The line was lost in the city, and fetching everything anew takes longer than the way into the next fight: that one goes on.
TEST(Journey, ALostLineBeforeTheNextFight) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // Without the bag, fetching everything anew can't finish, so the reconnection stays open while
    // the next fight begins.
    world.server.Run("holdBack('GameMessage_GCFetchBagRET')");
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    // The server has answered the reconnection itself, so the line works and the Tower can be
    // asked for. The bag is let go when the player is already choosing, and the battle must keep
    // its number.
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("saidTo(me).GameMessage_GCReConnectRET") != "nil"; }));
    world.player.Wait(1);
    fights[1].begin(world);
    ASSERT_TRUE(world.WaitFor(Chooses, 40));
    const int number = ModBattle::Current()->number;
    ASSERT_TRUE(world.Until(MessageDefine::OnReconnectFinish, [&] { world.server.Run("letGo('GameMessage_GCFetchBagRET')"); }));
    world.player.Wait(3);
    EXPECT_TRUE(Chooses() && ModBattle::Current()->number == number);
}

/// Whatever a room says on the way into its battle or from place to place, and isn't heard: it says it again.
TEST(Journey, RoomsSayItAgain) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    int lost = 0;
    // Alternates between the two troubles, beginning with silence. The battle start is lost, the
    // round start damaged, the start of the way lost, the start of the landing damaged, and the
    // choice of the road lost again.
    auto spoil = [&](const char* message) { world.server.SetTrouble(message, ++lost % 2 ? Trouble::Silence : Trouble::Damaged); };
    for (const char* message : {"GameBattle_BattleStart", "GameBattle_RoundStart"}) {
        SCOPED_TRACE(message);
        spoil(message);
        fights[1].begin(world);
        ASSERT_TRUE(world.WaitFor(Chooses, 40));
        ModBattle::Current()->Quit();
        ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
    }
    spoil("GameMessage_RCStartSecretAreaRoomRET");
    SendMsgEnterSecterScene(1);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2")) << "the way has begun, and is paid for";
    spoil("GameMessage_RCStartSecretAreaLogicRET");
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow/startbutton", 40));
    // Refuses the first tap with result 7. The handler puts the usual one back before it answers,
    // so the second tap is treated normally.
    world.server.Run(
        "ready = on.GameMessage_CRSecretAreaLogicReady on.GameMessage_CRSecretAreaLogicReady = function(player) "
        "on.GameMessage_CRSecretAreaLogicReady = ready player:send('GameMessage_RCSecretAreaLogicReadyRET', { result = 7 }) end");
    auto start = [] { return Player::Find("SecretAreaPrepareRoomWindow/startbutton"); };
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("SecretAreaPrepareRoomWindow/startbutton"));
    // The button is looked up again at each try, as it may be missing for a moment, and must be
    // enabled once the refusal has come.
    EXPECT_TRUE(world.WaitFor([&] { return start() && start()->Enabled(); })) << "a refusal may be tried again";
    spoil("GameMessage_RCStartSelectRoadRET");
    ASSERT_TRUE(world.Tap("SecretAreaPrepareRoomWindow/startbutton"));
    EXPECT_TRUE(world.WaitForObject("SecretAreaMapWindow", 40));
}

/// A room that has crashed answers nothing at all, not even whoever asks for it.
TEST(Journey, ASilentRoomIsLeft) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    fights[1].begin(world);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
    // Both ways to the result are cut off: the message itself is lost, and asking for the room
    // brings no answer.
    world.server.SetTrouble(fights[1].result, Trouble::Silence);
    world.server.Run("on.GameMessage_CRReEnterRoom = function() end endFight(true)");
    EXPECT_TRUE(world.WaitFor(Veteran::IsHome, 45));

    // A duel waits a minute for those who still load, and whoever asks then is answered at once.
    EnterBattle(std::stoll(world.server.Run(R"(
        veteran('toren')
        local toren = roleOf('toren')
        function on.GameMessage_CRLoadComplete() end
        return (startRoom { players = { toren, me }, teams = { fightingTeam(toren), fightingTeam(me) }, finished = function() end }))")),
                1);
    ASSERT_TRUE(world.WaitForObject("LoadingWindow", 20));
    // Measured from the loading window on. The wait allows 120 s but the limit is 100, so a return
    // that comes too late is told apart from none at all.
    double begun = Clock::UnscaledNow();
    EXPECT_TRUE(world.WaitFor(Veteran::IsHome, 120));
    EXPECT_LE(Clock::UnscaledNow() - begun, 100);
}

/// A level that only the server knows: the page stays, and a story that has led there by itself leaves the next try to the player.
TEST(Journey, ABattleThatNobodyKnows) {
    World world("newcomer('mira', { checkpoint = 1002, levels = {}, newbiecomplete = { 99999, 1 } })");
    ASSERT_TRUE(EnterCity(world));
    // The usual handler is kept in a global, as another script puts it back later. The answer
    // looks like a success, but names a level that the client's tables don't have.
    world.server.Run(R"(
        usual = on.GameMessage_CGEnterScene
        function on.GameMessage_CGEnterScene(player) player:send('GameMessage_GCEnterSceneRET', { result = 0, config_id = 999999 }) end)");
    UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1003));
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    // The first try must be over before the usual handler returns; while the door is still
    // opening, the second tap would belong to the same try.
    ASSERT_TRUE(world.WaitFor([] { return !BattleDoor::IsOpening(); }));
    world.server.Run("on.GameMessage_CGEnterScene = usual");
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    EXPECT_TRUE(world.WaitFor(Chooses, 30));
}

/// A team is to choose its heroes, and the room where it does never says a word: the city asks where the player belongs.
TEST(Journey, ATeamsSilentRoom) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    world.server.Run("function on.GameMessage_CREnterRoom() end");
    BareClient toren(world.server, "toren");
    // Level 20 fits the limits of the rooms made below. Toren also gets Mira's levels and nine
    // entries, so that he may go wherever she may.
    world.server.Run("setLevel('toren', 20) local toren = roleOf('toren') toren.levels, toren.secretareatimes = me.levels, 9");
    // One team for row 7101 and one for the islands, as the choice of heroes takes place for both.
    // The loop's end has to leave things as they were at its beginning.
    for (const std::string& row : {std::string("7101"), world.IslandsRoom()}) {
        SCOPED_TRACE(row);
        toren.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: " + row + " lvllimitdown: 1 lvllimitup: 20 openness: 1");
        toren.Ask("GameMessage_CGPreRoomInvitePlayer", "playerguid: " + world.Value("me.guid"));
        ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton"));
        ASSERT_TRUE(world.WaitForObject("PreRoomWindow/readyButton"));
        world.player.Wait(0.5f);
        ASSERT_TRUE(world.Tap("PreRoomWindow/readyButton"));
        ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.preRoom.ready[me.guid]") == "true"; }));
        // Toren leads, so he starts. The server accepts it only because Mira is ready, which is
        // checked on the server's side first.
        ASSERT_EQ(BareClient::Number(toren.Ask("GameMessage_CGPreRoomStart"), "result"), "0");
        ASSERT_TRUE(world.WaitForObject("WarningWindow/CancelButton", 40));
        EXPECT_EQ(UIManager::Instance()->GetCurTopWindow(), Player::Find("WarningWindow"));
        world.player.Wait(0.5f);
        ASSERT_TRUE(world.Tap("WarningWindow/CancelButton"));
        EXPECT_TRUE(world.WaitForObject("PreRoomWindow")) << "the team is still together";
        // Clears up for the second row: both leave the team, the choice on the server is dropped,
        // and the windows are closed. Otherwise the next invitation would find the old team.
        toren.Ask("GameMessage_CGPreRoomLeave");
        SendMsgPreRoomLeave();
        world.server.Run("for _, role in ipairs { me, roleOf('toren') } do role.choice = nil end");
        world.player.Wait(1);
        UIManager::Instance()->CloseAllEnforceWindow();
    }
}

/// Two have chosen for the islands, and one of them never hears that the way has begun.
TEST(Journey, AWayBeginsUnheard) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    BareClient toren(world.server, "toren");
    world.server.Run("veteran('toren') roleOf('toren').secretareatimes = 9");
    toren.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: " + world.IslandsRoom() + " lvllimitdown: 1 lvllimitup: 20 openness: 1");
    toren.Ask("GameMessage_CGPreRoomInvitePlayer", "playerguid: " + world.Value("me.guid"));
    ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton") && world.WaitForObject("PreRoomWindow/readyButton"));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/readyButton"));
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.preRoom.ready[me.guid]") == "true"; }));
    ASSERT_EQ(BareClient::Number(toren.Ask("GameMessage_CGPreRoomStart"), "result"), "0");
    // The room's window has to be gone as well, so that the choice of heroes isn't looked for
    // while the old page is still closing.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PreRoomWindow") && ChoosesHeroes(); }));
    world.player.Wait(1);
    // The message is lost up to 99 times, so asking again doesn't help. With 3 left on the choice,
    // the server then begins the way without waiting for Mira.
    world.server.SetTrouble("GameMessage_RCStartSecretAreaRoomRET", Trouble::Silence, 99);
    world.server.Run("me.choice.left = 3");
    ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.secretRun ~= nil") == "true"; }));
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2", 30)) << "he is asked whether to go there";
    world.player.Wait(0.5f);
    world.player.Picture("missing-way-begun");
    // A count of 0 ends the trouble. This has to come before the tap, as going there needs the
    // very message that was lost.
    world.server.SetTrouble("GameMessage_RCStartSecretAreaRoomRET", Trouble::Silence, 0);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    EXPECT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
}

/// A partner wins while the player loads, or is asked whether he goes on: what it brings is his all the same.
TEST(Journey, APartnerWinsWithoutThePlayer) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // The first round catches the player in the loading window, the second after a restart, when
    // he is asked whether he goes on. The restart comes last, as the loop ends there and needs no
    // way home.
    for (bool restarted : {false, true}) {
        SCOPED_TRACE(restarted);
        SendMsgEnterSecterScene(1);
        ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
        world.server.Run(R"(
            local run = me.secretRun
            for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do
                if row.mapid == run.map and row.roomtype == 3 then run.phase, run.next, run.farewell = 'road', row.id, 0 end
            end)");
        ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.secretRun.real.roomtype") == "3"; }));
        if (restarted) {
            ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60));
            // The client starts anew and logs in again, while the server and its run stay as they
            // are.
            GameEngine::Instance()->RestartLater();
            ASSERT_TRUE(EnterCity(world));
            ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2"));
        } else {
            ASSERT_TRUE(world.WaitForObject("LoadingWindow"));
        }
        // The bags agree before the victory, so a difference afterwards can only come from what
        // the fight has brought.
        ASSERT_TRUE(world.BagsAgree());
        // Ended on the server alone, in place of a partner. The client takes no part, and must
        // still end up with the same bag, also a second later.
        world.server.Run("endFight(true)");
        ASSERT_TRUE(world.WaitFor([&] { return world.Value("me.secretRun.members[1].fought") == "true"; }, 30));
        EXPECT_TRUE(world.WaitFor([&] { return !Player::Find("LoadingWindow") && world.BagsAgree(); }, 30));
        world.player.Wait(1);
        EXPECT_TRUE(world.BagsAgree());
        if (restarted) break;
        ModBattle::Current()->Quit();
        ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
    }
}

/// On the islands nobody waits longer than a minute for a partner who is connected and never loads.
TEST(Journey, APartnerWhoNeverLoads) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    world.server.Run("veteran('toren')");
    BareClient toren(world.server, "toren");
    SendMsgEnterSecterScene(1);
    ASSERT_TRUE(world.WaitForObject("SecretAreaPrepareRoomWindow", 60));
    // Toren is written into the run as its second member, marked as present, with two of his
    // heroes at places 5 and 6. His BareClient is connected, but never says that it has loaded.
    world.server.Run(R"(
        local toren, run = roleOf('toren'), me.secretRun
        local his = toren.teams[1].heroes
        toren.secretRun = run
        run.members[2] = { role = toren, team = { tag = 0, name = '', heroes = { 0, 0, 0, 0, his[3], his[4] } }, items = {}, blessings = {}, here = true }
        for _, row in ipairs(tables.SecretareaData.SecretareaMapInfoList.rows) do
            if row.mapid == run.map and row.roomtype == 2 then run.phase, run.next, run.farewell = 'road', row.id, 0 end
        end)");
    double begun = Clock::UnscaledNow();
    EXPECT_TRUE(world.WaitFor(Chooses, 90));
    // A minute of waiting for the partner, and some seconds for the road and the player's own
    // loading.
    EXPECT_LE(Clock::UnscaledNow() - begun, 80);
}

/// Whoever comes back while his rival chooses sees how much time the rival has left.
TEST(Journey, TimeGoesOnWithoutThePlayer) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren");
    // `battle` is global, as the scripts below ask for its guid, its commander and its time.
    world.server.Run(R"(
        local mira, toren = roleOf('mira'), roleOf('toren')
        startRoom { players = { toren, mira }, teams = { fightingTeam(toren), fightingTeam(mira) }, finished = function() end }
        battle = mira.room.battle)");
    // Toren enters and reports that he has loaded before Mira comes, so the battle needn't wait
    // for him.
    toren.Send("GameMessage_CREnterRoom", "roomguid: " + world.server.Run("return battle.guid"));
    toren.Send("GameMessage_CRLoadComplete", "dummy: 1");
    toren.Settle();
    EnterBattle(std::stoll(world.server.Run("return battle.guid")), 1);
    ASSERT_TRUE(world.WaitFor(
        [&] {
            // Plays Mira's turns while the wait goes on, until the server says that a choice runs
            // and Toren has to make it.
            if (Chooses() && Marked()) ModBattle::Current()->turn->SelectTarget(Marked()->pos);
            return world.server.Run("return battle.chooseUntil and battle.commander.guid == roleOf('toren').guid") == "true";
        },
        60));
    int before = ModBattle::Current()->number;
    // Toren has 8 s left when Mira's line closes. A client that began to count when it came back
    // would show the full time, so at most 8 may be on the screen.
    world.server.Run("battle.chooseUntil = battle.now + 8 roleOf('mira').player:close()");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    // Coming back builds a new battle, which is known by its different number.
    ASSERT_TRUE(world.WaitFor([&] { return ModBattle::Current() && ModBattle::Current()->number != before; }, 30));
    ASSERT_TRUE(world.WaitFor([&] { return !world.TextOf("countDown").empty(); }, 30));
    EXPECT_LE(std::stoi(world.TextOf("countDown")), 8);
}

/// The device's clock was ahead until the server told its own: notices go on all the same, one after the other.
TEST(Journey, NoticesOnAFastClock) {
    World world("veteran('mira')");
    // Set before the login, so the client begins with a clock that is ahead and is put right when
    // the server tells its time.
    TimeDataTool::SetServerTime(TimeDataTool::GetCurrentTimeAsLong() + 3600);
    std::set<std::string> said;
    // Notices come and go between two looks of a test, so the label is read in each frame and
    // every text is remembered.
    auto listener = FrameLoop::Join(FramePhase::Late, 0, [&] { said.insert(world.TextOf("MarqueeWindow/contentLabel")); });
    auto says = [&](const std::string& words) { return world.WaitFor([&] { return said.contains(words); }, 30); };
    // The usual login runs first, and the two notices follow at once, so they meet the client
    // while its clock changes. The third comes when both have been dealt with.
    world.server.Run(
        "local enter = on.GameMessage_CGLogin function on.GameMessage_CGLogin(player, request) enter(player, request) for _, words in "
        "ipairs "
        "{ 'One.', 'Two.' } do player:send('GameMessage_GCNotificationRET', { result = 0, content = words, single = 1 }) end end");
    ASSERT_TRUE(EnterCity(world));
    EXPECT_TRUE(says("Two."));
    world.server.Run("everybody('GameMessage_GCNotificationRET', { result = 0, content = 'Three.', single = 1 })");
    EXPECT_TRUE(says("Three."));
}

/// While a slow device loads a battle, answers lie in the queue: they aren't missing.
TEST(Journey, AnswersWaitForTheBattle) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    {
        // While this object lives, messages stay in the queue. The wait is 5 s longer than a
        // question's longest one, so a client that counted this time would ask the player.
        MessagesWait loading;
        SendMsgPreRoomReqPreRoomID();
        world.player.Wait(static_cast<float>(Question::longestWait) + 5);
        EXPECT_FALSE(Player::Find("WarningWindow"));
    }
    // The answer is taken from the queue now, and the question mustn't run out in the moment
    // before that.
    world.player.Wait(1);
    EXPECT_FALSE(Player::Find("WarningWindow"));
}

/// A room takes eight seconds, and the player taps all the while: one fight, paid once. A later one finds him at home, and asks.
TEST(Journey, SlowRooms) {
    Veteran world;
    ASSERT_TRUE(world.Enter());
    // The request to enter is kept instead of carried out, so the room opens when `open` is
    // called. Nobody else tells the client that it has to wait.
    world.server.Run(R"(
        local enter = on.GameMessage_CREnterRoom
        function on.GameMessage_CREnterRoom(player, request)
            open = function() enter(player, request) end
        end)");
    for (double late : {8, 14}) {
        SCOPED_TRACE(late);
        world.server.Run("rooms, results, open = 0, 0, nil");
        int stamina = std::stoi(world.Value("me.stamina"));
        auto page = std::make_shared<TeamPageArgs>(
            FirstLevelOf(Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList.Find(trial)->levelgroup));
        page->sceneType = Orvane::SceneTypeEnum::Challenge;
        page->instanceId = trial;
        UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, page);
        ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
        ASSERT_TRUE(world.WaitFor([&] { return world.Value("open ~= nil") == "true"; }));
        // Taps about three times a second, some 26 times in 8 s. It taps the place of the button
        // and not the button itself, so whatever covers it gets the tap, as with a real finger.
        for (double begun = Clock::UnscaledNow(); Clock::UnscaledNow() < begun + late;) {
            if (Object* start = Player::Find("NormalPVETeamWindow/start"))
                world.player.TapAt(start->LocalToRoot(Vec2{start->Width() / 2, start->Height() / 2}));
            world.player.Wait(0.3f);
        }
        world.server.Run("open()");
        EXPECT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
        EXPECT_EQ(world.Value("rooms"), "1");
        // The stamina has gone down by the cost of one fight, though the button was tapped many
        // times.
        EXPECT_EQ(std::stoi(world.Value("me.stamina")),
                  stamina - Tables::Get<LevelDataSet>().GetLevelInfo(ModBattle::Current()->ConfigId())->physical);
        ModBattle::Current()->Quit();
        ASSERT_TRUE(world.WaitFor(Veteran::IsHome, 30));
        world.player.Wait(1);
    }
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
