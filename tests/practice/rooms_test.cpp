#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/pve.pb.h"
#include "protocol/pvp.pb.h"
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

    RoomsTest() { server.Run("me = roleOf('mira') function startRoom(fields) room = fields return 77, 1 end"); }
    ~RoomsTest() override { EXPECT_THAT(log.lines, ElementsAre()); }

    std::string Value(const std::string& expression) { return server.Run("return " + expression); }
    std::string Result(BareClient& who, const std::string& question, const std::string& fields) {
        return BareClient::Number(who.Ask("GameMessage_" + question, fields), "result");
    }
    template <class Push>
    std::shared_ptr<Push> Next(BareClient& who) {
        while (MessagePtr message = who.Receive())
            if (auto push = std::dynamic_pointer_cast<Push>(message)) return push;
        return nullptr;
    }
};

TEST_F(RoomsTest, AFightIsPaidBeforeAndRewardedAfter) {
    server.Run(
        "instance = tables.ChallengeInstanceData.ChallengeInstanceList.rows[1] or { id = 31, levelgroup = 331 }"
        " tables.ChallengeInstanceData.ChallengeInstanceList[instance.id] = instance"
        " level = find(tables.LevelData.levelInfoList, { groupId = instance.levelgroup }) setLevel(me, 20) me.stamina = 40");
    std::string fields = "instanceId: " + Value("instance.id") + " levelInfoId: " + Value("level.id");
    for (bool victory : {false, true}) {
        std::string before = Value("me.stamina");
        ASSERT_EQ(Result(mira, "CGEnterChallengeInstance", fields), "0");
        EXPECT_EQ(Value("me.stamina + level.physical"), before);
        server.Run(std::string("room.finished(me, ") +
                   (victory ? "true, { playerStats = { { playerGuid = me.guid, deadNum = 0 } } })" : "false)"));
        auto push = Next<GameMessage::GameMessage_GCInstanceFightResultRET>(mira);
        ASSERT_TRUE(push);
        EXPECT_EQ(push->scenerewardinfo().succeed(), victory ? 0 : 1);
        EXPECT_EQ(push->sceneinfo().scene_state() == 2, victory);
        if (!victory) {
            EXPECT_EQ(Value("me.stamina + 1"), before);
        }
    }
    EXPECT_EQ(Value("won(me, level.id)"), "true");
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
    EXPECT_EQ(Result(sylva, "CGFriendPVPAgree", yes), "1011") << "nobody asked her";
    ASSERT_EQ(Result(toren, "CGFriendPVPAgree", yes), "0");
    EXPECT_THAT(toren.heard, Contains("GCFriendPVPRoomRET"));
    auto door = Next<GameMessage::GameMessage_GCFriendPVPRoomRET>(mira);
    ASSERT_TRUE(door);
    EXPECT_EQ(door->roomguid(), 77);
    ASSERT_EQ(door->pvpplayers_size(), 2);
    EXPECT_EQ(door->pvpplayers(1).battleplayers(0).playername(), "toren");
    EXPECT_EQ(door->pvpplayers(1).battleplayers(0).team_detail().heroes_size(), 4);
    server.Run("room.finished(me, true) room.finished(you, false)");
    auto mine = Next<GameMessage::GameMessage_GCFriendPVPResultRET>(mira),
         yours = Next<GameMessage::GameMessage_GCFriendPVPResultRET>(toren);
    ASSERT_TRUE(mine && yours);
    EXPECT_EQ(mine->succeed(), 0);
    EXPECT_EQ(yours->succeed(), 1);
}

}  // namespace
}  // namespace Orvane
