/*
 * Plays one match between two clients on one server. The test runs twice: the first copy hosts the
 * server and starts a SecondPlayer, and the copy that finds a task through Here plays the guest
 * against the host's port and room. The host acts whenever he may choose and wins; the guest never
 * acts, falls to automatic play and loses. Each copy checks its own screen and its own log.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "battle/flow/battle_messages.h"
#include "support/battle_steps.h"
#include "support/second_player.h"

namespace Orvane {
namespace {

constexpr int roomServer = 1;

/// Into the match, up to the first turn that the player sees.
bool Come(World& world, const std::string& name, int64_t guid) {
    if (!EnterCity(world, name)) return false;
    EnterBattle(guid, roomServer);
    // The time is generous because the room waits for both players. A battle without round info or
    // without its TimeLine isn't far enough yet.
    return world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo() && Player::Find("TimeLine"); }, 120);
}

// The server's team number is 1 for the host and 2 for the guest, but each must see his own units
// on the left. Weather units are skipped. The counts at the end keep the loop from passing on an
// empty field.
void ExpectOwnOnTheLeft(int team) {
    ModBattle& battle = *ModBattle::Current();
    EXPECT_EQ(battle.TeamId(), team);
    int own = 0, others = 0;
    for (const auto& unit : battle.field->Avatars()) {
        if (unit->IsWeather()) continue;
        bool isOwn = unit->TeamId() == team;
        ++(isOwn ? own : others);
        EXPECT_EQ(unit->realPos.OnRight(), !isOwn) << "at " << unit->pos.Number();
    }
    EXPECT_GT(own, 0);
    EXPECT_GT(others, 0);
}

void ExpectNoComplaints(World& world) {
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Never chooses, so that his time runs out, and loses.
void PlayGuest(int loginPort, int64_t guid) {
    World world("", [loginPort](SystemConfig& config) { config.LoginPort = loginPort; });
    ASSERT_TRUE(Come(world, "toren", guid));
    ExpectOwnOnTheLeft(2);
    ASSERT_TRUE(world.WaitFor([] { return Over() || Player::Find("groupTimes") || ModBattle::Current()->IsAuto(); }, 120));
    world.player.Picture("match-2-guest");
    ASSERT_TRUE(world.WaitFor([] { return Over() || ModBattle::Current()->IsAuto(); }, 120));
    // Fails also when the match ended before the guest's time ran out, since the wait above
    // accepts that.
    EXPECT_TRUE(ModBattle::Current() && ModBattle::Current()->IsAuto());
    ASSERT_TRUE(world.WaitFor(Over, 300));
    EXPECT_TRUE(ModBattle::Current() && !ModBattle::Current()->IsWin());
    EXPECT_TRUE(LeaveMatch(world));
    EXPECT_TRUE(world.InCity());
    ExpectNoComplaints(world);
}

/// Two players on one server. Each sees himself on the left; one lets his time run out; one wins.
TEST(Journey, FriendlyMatch) {
    if (auto task = SecondPlayer::Here()) return PlayGuest(task->loginPort, std::atoll(task->words.c_str()));
    World world(R"(
        veteran('mira') veteran('toren')
        settings.roomsWait = true
        local usual = constant
        constant = function(name) return name == 'battle_pvp_countdown' and 6 or usual(name) end
        local host, guest = roleOf('mira'), roleOf('toren')
        guest.teams[1].heroes[4], guest.teams[1].heroes[5], guest.teams[1].heroes[6] = 0, 0, 0
        local guid, server
        guid, server = startRoom { players = { host, guest }, teams = { host.teams[1], guest.teams[1] }, finished = function(who, victory)
            who.player:send('GameMessage_GCFriendPVPResultRET', { result = 0, succeed = victory and 0 or 1, roomGuid = guid, roomServerId = server })
        end }
        match, host.room, guest.room = host.room, nil, nil
        -- Once he no longer plays himself, the rest is quick.
        local command = on.GameBattle_ChangeAI
        on.GameBattle_ChangeAI = function(player, record)
            command(player, record)
            if player.account.role ~= guest or record.aiType == 0 then return end
            for _, unit in match.battle:Each() do
                if unit.team == 2 then unit.hp = math.min(unit.hp, 1) end
            end
        end)");
    // The script starts the room, then takes it off both roles, so each comes in through
    // EnterBattle with this guid. In the result a succeed of 0 stands for victory.
    std::string guid = world.server.Run("return match.guid");
    SecondPlayer guest("Journey.FriendlyMatch", world.server.LoginPort(), guid);
    ASSERT_TRUE(EnterCity(world));
    // The match begins when both are there, however long that takes.
    EnterBattle(std::atoll(guid.c_str()), roomServer);
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return match.battle:EverybodyLoaded()") == "true"; }, 120));
    // Turned off after both have loaded, so the waiting covers the slower of the two.
    world.server.Run("settings.roomsWait = false");
    ASSERT_TRUE(
        world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo() && Player::Find("TimeLine"); }, 60));
    ExpectOwnOnTheLeft(1);
    ASSERT_TRUE(world.WaitFor(Chooses, 60));
    world.player.Picture("match-1-host");
    // The condition does the playing: it acts when the host may choose, then asks again, as that
    // act may have ended the match.
    ASSERT_TRUE(world.WaitFor(
        [&] {
            if (!Over() && Chooses()) Act(world);
            return Over();
        },
        300));
    EXPECT_TRUE(ModBattle::Current() && ModBattle::Current()->IsWin());
    EXPECT_TRUE(LeaveMatch(world));
    EXPECT_TRUE(world.InCity());
    // The guest's expectations are checked in the other copy, and this brings their outcome here.
    EXPECT_TRUE(guest.IsGlad());
    ExpectNoComplaints(world);
}

}  // namespace
}  // namespace Orvane
