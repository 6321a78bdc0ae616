/*
 * Leads clients through invitations, gathering, choosing heroes and rewards, and checks both the
 * pushes they get and the server's state. The fixture replaces startRoom with a Lua function that
 * keeps its fields in the global room, so the test itself calls room.finished for a player with
 * the outcome it wants. Requests go out through Result, which gives the code in the answer; Next
 * picks up pushes, and Value reads the server's Lua state. One test does without the fixture and
 * lets the server start its rooms in its own way. Codes are compared as text, and 0 is success.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/pve.pb.h"
#include "protocol/pvp.pb.h"
#include "protocol/room.pb.h"
#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using testing::Contains;
using testing::ElementsAre;

/// What leads into a room and what follows it. Here the test says how the battle ends.
struct RoomsTest : testing::Test {
    LogCapture log;
    PracticeServer server;
    BareClient mira{server, "mira"};

    // The 77 comes back as roomguid() in the pushes. Only the latest fields are kept, so room is
    // the last battle begun, and nil before the first.
    RoomsTest() { server.Run("me = roleOf('mira') function startRoom(fields) room = fields return 77, 1 end"); }
    // Runs while server and mira still live, but after the clients that a test made itself are
    // gone. ASSERT can't be used in a destructor, hence EXPECT.
    ~RoomsTest() override { EXPECT_THAT(log.lines, ElementsAre()); }

    std::string Value(const std::string& expression) { return server.Run("return " + expression); }
    std::string Result(BareClient& who, const std::string& question, const std::string& fields) {
        return BareClient::Number(who.Ask("GameMessage_" + question, fields), "result");
    }
    template <class Push>
    std::shared_ptr<Push> Next(BareClient& who) {
        // Messages of other types on the way are dropped, so pushes must be asked for in the order
        // in which they come. Null means that none of this type was found before Receive gave
        // nothing more.
        while (MessagePtr message = who.Receive())
            if (auto push = std::dynamic_pointer_cast<Push>(message)) return push;
        return nullptr;
    }
};

TEST_F(RoomsTest, AFightIsPaidBeforeAndRewardedAfter) {
    // If the table has no rows, an instance with id 31 and group 331 is made up. It is stored
    // under its id either way, so that the request can find it.
    server.Run(
        "instance = tables.ChallengeInstanceData.ChallengeInstanceList.rows[1] or { id = 31, levelgroup = 331 }"
        " tables.ChallengeInstanceData.ChallengeInstanceList[instance.id] = instance"
        " level = find(tables.LevelData.levelInfoList, { groupId = instance.levelgroup }) setLevel(me, 20) me.stamina = 40");
    std::string fields = "instanceId: " + Value("instance.id") + " levelInfoId: " + Value("level.id");
    // The loss comes first, so a scene_state of 2 can't be left over from a victory when the loss
    // is checked.
    for (bool victory : {false, true}) {
        std::string before = Value("me.stamina");
        ASSERT_EQ(Result(mira, "CGEnterChallengeInstance", fields), "0");
        // The price is gone as soon as the fight is entered, before anybody knows its end.
        EXPECT_EQ(Value("me.stamina + level.physical"), before);
        server.Run(std::string("room.finished(me, ") +
                   (victory ? "true, { playerStats = { { playerGuid = me.guid, deadNum = 0 } } })" : "false)"));
        auto push = Next<GameMessage::GameMessage_GCInstanceFightResultRET>(mira);
        ASSERT_TRUE(push);
        // Here 0 means won and 1 means lost.
        EXPECT_EQ(push->scenerewardinfo().succeed(), victory ? 0 : 1);
        EXPECT_EQ(push->sceneinfo().scene_state() == 2, victory);
        if (!victory) {
            // A loss gives back all but one. If physical were 6, stamina would go from 40 to 34
            // and back to 39, and the second round would begin there.
            EXPECT_EQ(Value("me.stamina + 1"), before);
        }
    }
    EXPECT_EQ(Value("won(me, level.id)"), "true");
}

/// Somebody fights, and his client doesn't know: it asks for another fight. The first one is given up, so that he is paid for one.
TEST(PracticeGame, AnotherFightEndsTheLast) {
    // Without the fixture startRoom stays the server's own, and me.room gets a guid that differs
    // from fight to fight.
    PracticeServer server;
    BareClient mira(server, "mira");
    server.Run("me = roleOf('mira') me.stamina = 40");
    auto fight = [&] {
        EXPECT_EQ(BareClient::Number(mira.Ask("GameMessage_CGFightInfiniteTower", "difficulty: 1"), "result"), "0");
        return server.Run("return me.room.guid");
    };
    std::string first = fight();
    std::string paid = server.Run("return 40 - me.stamina");
    EXPECT_NE(fight(), first);
    EXPECT_THAT(mira.heard, Contains("GCInfiniteTowerFightResultRET"));
    // Giving up the first fight costs 1, and the second is paid in full. With a price of 6 that is
    // 40, 34, back to 39, then 33, and 40 - 33 - 1 is 6 again.
    EXPECT_EQ(server.Run("return 40 - me.stamina - 1"), paid);
    mira.Ask("GameMessage_CGReplayReEnterRoom", "reply: 2");
    // Asks for the room that has already ended. Afterwards the role must be in no room at all, not
    // even the second.
    mira.Send("GameMessage_CRReEnterRoom", "roomguid: " + first);
    mira.Settle();
    EXPECT_EQ(server.Run("return tostring(me.room)"), "nil");
}

TEST_F(RoomsTest, TwoPlayersMeetForADuel) {
    BareClient toren(server, "toren"), sylva(server, "sylva");
    server.Run("you, she = roleOf('toren'), roleOf('sylva')");
    ASSERT_EQ(Result(mira, "CGFriendPVPInvite", "targetguid: " + Value("you.guid")), "0");
    auto invitation = Next<GameMessage::GameMessage_GCFriendPVPInviteRET>(toren);
    ASSERT_TRUE(invitation);
    EXPECT_EQ(invitation->sourcename(), "mira");
    EXPECT_FALSE(invitation->invite());
    std::string yes = "reply: 0 sourceguid: " + Value("me.guid");
    // Her attempt must not use up the invitation either, as toren accepts it right after.
    EXPECT_EQ(Result(sylva, "CGFriendPVPAgree", yes), "1011") << "nobody asked her";
    ASSERT_EQ(Result(toren, "CGFriendPVPAgree", yes), "0");
    // It came while he waited for his own answer, so it is in heard. mira asked nothing meanwhile
    // and takes hers with Next.
    EXPECT_THAT(toren.heard, Contains("GCFriendPVPRoomRET"));
    auto door = Next<GameMessage::GameMessage_GCFriendPVPRoomRET>(mira);
    ASSERT_TRUE(door);
    EXPECT_EQ(door->roomguid(), 77);
    ASSERT_EQ(door->pvpplayers_size(), 2);
    // Protobuf counts from 0, so the one who was invited is the second entry.
    EXPECT_EQ(door->pvpplayers(1).battleplayers(0).playername(), "toren");
    EXPECT_EQ(door->pvpplayers(1).battleplayers(0).team_detail().heroes_size(), 4);
    // The end is reported for each player by himself, with his own outcome, and each gets his own
    // result.
    server.Run("room.finished(me, true) room.finished(you, false)");
    auto mine = Next<GameMessage::GameMessage_GCFriendPVPResultRET>(mira),
         yours = Next<GameMessage::GameMessage_GCFriendPVPResultRET>(toren);
    ASSERT_TRUE(mine && yours);
    EXPECT_EQ(mine->succeed(), 0);
    EXPECT_EQ(yours->succeed(), 1);
}

/// The invitation that scripts send. Nobody hears that it was declined.
TEST_F(RoomsTest, ScriptsInviteToADuel) {
    BareClient toren(server, "toren");
    server.Run("you = roleOf('toren')");
    std::string yes = "reply: 0 sourceguid: " + Value("me.guid"), no = "reply: 1 sourceguid: " + Value("me.guid");
    EXPECT_EQ(Result(toren, "CGReplyInvitePVP", yes), "1011") << "nobody asked him";
    // Each answer gets a fresh invitation. The no comes first, so that the check of room in the
    // second round also shows that declining has started nothing.
    for (const std::string& answer : {no, yes}) {
        ASSERT_EQ(Result(mira, "CGInvitePVP", "targetguid: " + Value("you.guid")), "0");
        auto invitation = Next<GameMessage::GameMessage_GCBeInvitePVPRET>(toren);
        ASSERT_TRUE(invitation);
        EXPECT_EQ(invitation->playerinfo().friendname(), "mira");
        EXPECT_EQ(Value("tostring(room)"), "nil");
        EXPECT_EQ(Result(toren, "CGReplyInvitePVP", answer), "0");
    }
    auto door = Next<GameMessage::GameMessage_GCInvitePVPStartFightRET>(mira);
    ASSERT_TRUE(door);
    EXPECT_EQ(door->roomguid(), 77);
    // toren wins, and the entry under his guid says team 2, so winteam has to be 2.
    server.Run("room.finished(you, true, nil, { players = { [you.guid] = { team = 2 } } })");
    auto result = Next<GameMessage::GameMessage_GCInvitePVPFightResultRET>(toren);
    ASSERT_TRUE(result);
    EXPECT_EQ(result->winteam(), 2);
}

/// Whoever is shown as present can be asked, also those who only keep company. Their heroes come along, and nobody waits for them.
TEST_F(RoomsTest, WhoPlaysAloneFindsPartners) {
    // Dunja gets a role but no client, so whatever needs her consent below must be settled by the
    // server.
    server.Run("you = companion('Dunja') setLevel(me, 12) me.stamina = 30");
    std::string dunja = Value("you.guid");
    ASSERT_EQ(Result(mira, "CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 2"), "0");
    ASSERT_EQ(Result(mira, "CGPreRoomInvitePlayer", "playerguid: " + dunja), "0");
    auto room = Next<GameMessage::GameMessage_GCPreRoomUpdateRET>(mira);
    // She is in the room and ready although nobody has replied to the invitation.
    ASSERT_TRUE(room && room->infos_size() == 2);
    EXPECT_TRUE(room->infos(1).ready());
    ASSERT_EQ(Result(mira, "CGPreRoomStart", ""), "0");
    mira.Send("GameMessage_CRSelectBattleHero",
              "roomGuid: " + Value("me.choice.guid") + " heroPos: 2 heroGuid: " + Value("inOrder(me.heroes)[1]"));
    // Must be replaced before the ready below, which is what sets the battle going.
    server.Run("function enterBattle() end");
    ASSERT_EQ(Result(mira, "CRSelectBattleHeroReady", ""), "0");
    // One player, two guests, and the first guest at pos 5.
    EXPECT_EQ(Value("#room.players .. ' ' .. #room.guests .. ' ' .. room.guests[1].pos"), "1 2 5");
    server.Run("room.finished(me, true, { playerStats = {} })");
    EXPECT_TRUE(Next<GameMessage::GameMessage_GCInstanceFightResultRET>(mira));
    ASSERT_EQ(Result(mira, "CGPreRoomLeave", ""), "0");
    // The companion must not stay behind in a room that its only player has left.
    EXPECT_EQ(Value("tostring(you.preRoom)"), "nil");

    ASSERT_EQ(Result(mira, "CGFriendPVPInvite", "targetguid: " + dunja), "0");
    EXPECT_TRUE(Next<GameMessage::GameMessage_GCFriendPVPRoomRET>(mira));
    // The duel opens without anybody's yes: mira is the only player, and Dunja stands in rival
    // instead.
    EXPECT_EQ(Value("#room.players == 1 and room.rival[1] == you"), "true");
}

/// Two friends find together, one hands over the room, both choose heroes, and everybody pays and wins once.
TEST_F(RoomsTest, ATeamGathersChoosesAndFights) {
    BareClient toren(server, "toren"), sylva(server, "sylva");
    server.Run(
        "function enterBattle() end you = roleOf('toren') row = tables.TeamData.TeamRoomList[7101]"
        " level = tables.LevelData.levelInfoList[row.levelid]"
        " for _, who in ipairs({ me, you }) do setLevel(who, 20) who.stamina = 30 end");
    auto made = mira.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 2");
    ASSERT_EQ(BareClient::Number(made, "result"), "0");
    std::string room = BareClient::Number(made, "preroomid"), yes = "reply: 0 preroomid: " + room;
    // openness 2 keeps out whoever wasn't invited. With 1, as in the next test, toren may come in
    // by himself.
    EXPECT_EQ(Result(toren, "CGPreRoomEnter", "preroomid: " + room), "1011") << "only guests may come in";
    ASSERT_EQ(Result(mira, "CGPreRoomInvitePlayer", "playerguid: " + Value("you.guid")), "0");
    EXPECT_EQ(Result(sylva, "CGPreRoomReplyInvite", yes), "1011") << "nobody asked her";
    ASSERT_EQ(Result(toren, "CGPreRoomReplyInvite", yes), "0");
    EXPECT_EQ(Result(toren, "CGPreRoomStart", ""), "1011") << "he doesn't lead";
    ASSERT_EQ(Result(mira, "CGPreRoomChangeMaster", "targetguid: " + Value("you.guid")), "0");
    EXPECT_EQ(Result(toren, "CGPreRoomStart", ""), "1013") << "mira isn't ready";
    ASSERT_EQ(Result(mira, "CGPreRoomReady", "ready: true"), "0");
    ASSERT_EQ(Result(toren, "CGPreRoomStart", ""), "0");
    auto entry = Next<GameMessage::GameMessage_GCEnterMultiInstanceRET>(mira);
    ASSERT_TRUE(entry);
    ASSERT_EQ(entry->battleplayers_size(), 2);
    // mira made the room, but toren has led it since CGPreRoomChangeMaster, and the order follows
    // the lead.
    EXPECT_EQ(std::to_string(entry->battleplayers(0).guid()), Value("you.guid")) << "who leads comes first";
    // 30 - 12 = 18 for both. They pay at the start, before any hero is chosen.
    EXPECT_EQ(Value("me.stamina .. ' ' .. you.stamina"), "18 18");

    // The leader has the first places, mira the last two. Who is ready changes nothing.
    std::string choice = "roomGuid: " + std::to_string(entry->roomguid());
    server.Run("hers = inOrder(me.heroes) his = inOrder(you.heroes)");
    auto put = [&](BareClient& who, const std::string& hero, int place) {
        who.Send("GameMessage_CRSelectBattleHero", choice + " heroGuid: " + Value(hero) + " heroPos: " + std::to_string(place));
        who.Settle();
    };
    put(mira, "hers[1]", 2);
    // heroPos counts from 0 and picks from 1, so place 2 is picks[3]. It isn't one of mira's
    // places and stays empty, which is 0.
    EXPECT_EQ(Value("me.choice.picks[me.guid][3]"), "0");
    put(mira, "hers[1]", 4);
    put(toren, "his[2]", 3);
    EXPECT_EQ(Result(toren, "CRSelectBattleHeroReady", ""), "1016") << "he begins when the others are ready";
    ASSERT_EQ(Result(mira, "CRSelectBattleHeroReady", ""), "0");
    // Comes after mira's ready and must have no effect, which heroes[6] == 0 shows below.
    put(mira, "hers[2]", 5);
    ASSERT_EQ(Result(toren, "CRSelectBattleHeroReady", ""), "0");
    // Shifted by one again: places 4, 5 and 3 are heroes[5], heroes[6] and heroes[4]. The teams
    // stand in the order of the players, toren's first.
    EXPECT_EQ(Value("room.teams[2].heroes[5] == hers[1] and room.teams[2].heroes[6] == 0 and room.teams[1].heroes[4] == his[2]"), "true");
    // Only the leading player's main leader goes into the first place; the other team has none
    // there.
    EXPECT_EQ(Value("room.teams[1].heroes[1] == mainLeader(you).guid and room.teams[2].heroes[1] == 0"), "true");

    server.Run("stat = { playerStats = {} } room.finished(me, true, stat) room.finished(you, true, stat)");
    auto won = Next<GameMessage::GameMessage_GCInstanceFightResultRET>(mira);
    ASSERT_TRUE(won);
    EXPECT_EQ(won->sceneinfo().finish_mod(), 2);
    EXPECT_EQ(won->scenerewardinfo().rewards().normal().exp_size(), 2) << "she learns too, and her hero";
    EXPECT_EQ(BareClient::Number(mira.Ask("GameMessage_CGReqRoomInfo"), "preroomid"), room) << "they stay together";
}

/// A member's device dies before he has seen the end. The leader hears who is missing, and goes on without him.
TEST_F(RoomsTest, WhoIsGoneKeepsNoTeamFromItsNextFight) {
    // Held by pointer, so that reset() can end the connection in the middle of the test.
    auto toren = std::make_unique<BareClient>(server, "toren");
    server.Run(
        "function enterBattle() end you = roleOf('toren') for _, who in ipairs({ me, you }) do setLevel(who, 20) who.stamina = 30 end");
    auto made = mira.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 1");
    ASSERT_EQ(Result(*toren, "CGPreRoomEnter", "preroomid: " + BareClient::Number(made, "preroomid")), "0");
    ASSERT_EQ(Result(*toren, "CGPreRoomReady", "ready: true"), "0");
    ASSERT_EQ(Result(mira, "CGPreRoomStart", ""), "0");
    // Nobody sends a ready here; advanceChoices brings the choosing to its end. finished is called
    // for mira alone, so toren's fight is still open, and the next start is refused with inUse.
    server.Run("advanceChoices(1000) room.finished(me, true, { playerStats = {} })");
    const std::string still = Value("codes.inUse"), missing = Value("codes.memberNotReady");
    EXPECT_EQ(Result(mira, "CGPreRoomStart", ""), still);
    std::string kick = "kickguid: " + Value("you.guid");
    // The server may notice the lost connection only later, so the loop waits until isOnline is
    // false. Without it the next start could still get the earlier code.
    toren.reset();
    while (Value("isOnline(you)") == "true") mira.Settle();
    EXPECT_EQ(Result(mira, "CGPreRoomStart", ""), missing);
    ASSERT_EQ(Result(mira, "CGPreRoomKickPlayer", kick), "0");
    // mira pays a second time here. Her 30 stamina are enough for two starts at the 12 that the
    // test above shows.
    EXPECT_EQ(Result(mira, "CGPreRoomStart", ""), "0");
}

}  // namespace
}  // namespace Orvane
