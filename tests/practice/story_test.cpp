/*
 * Plays levels as a client would, entering a scene and reporting its end, and checks rewards,
 * stamina, boxes and teams on the server. The fixture holds the server, the player mira and the
 * Lua global me for her role, which the tests read and change directly while requests go through
 * her client. Leave gives the whole answer, where Result keeps only its code.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/pve.pb.h"
#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using GameMessage::GameMessage_GCLeaveSceneRET;
using testing::ElementsAre;

struct StoryTest : testing::Test {
    LogCapture log;
    PracticeServer server;
    BareClient mira{server, "mira"};

    // laststaminarecover lies ahead of now, so that no stamina comes back with time while the
    // tests count exactly from 50.
    StoryTest() { server.Run("me = roleOf('mira') me.stamina, me.laststaminarecover = 50, now() + 999"); }
    ~StoryTest() override { EXPECT_THAT(log.lines, ElementsAre()); }

    std::string Result(const std::string& question, const std::string& fields) {
        return BareClient::Number(mira.Ask("GameMessage_" + question, fields), "result");
    }
    std::string Value(const std::string& expression) { return server.Run("return " + expression); }
    std::shared_ptr<GameMessage_GCLeaveSceneRET> Leave(const std::string& fields) {
        // Null if the answer is missing or of another type, so the tests check the pointer before
        // they read it.
        return std::dynamic_pointer_cast<GameMessage_GCLeaveSceneRET>(mira.Ask("GameMessage_CGLeaveScene", fields));
    }
};

TEST_F(StoryTest, AVictoryIsRewardedOnceHoweverOftenItIsReported) {
    EXPECT_EQ(Result("CGEnterScene", "config_id: 102"), "1017") << "the level before it comes first";
    ASSERT_EQ(Result("CGEnterScene", "config_id: 101"), "0");
    EXPECT_EQ(Value("me.stamina"), Value("50 - tables.LevelData.levelInfoList[101].physical"));

    std::string report =
        "config_id: 101 result: SCENE_STATE_FINISH stat { playerStats { deadNum: 1 heroStats { heroId: 5010 hpRate: 80 } } }";
    auto first = Leave(report);
    ASSERT_TRUE(first && first->has_sceneinfo());
    EXPECT_EQ(first->scenerewardinfo().succeed(), 0);
    EXPECT_EQ(first->scenerewardinfo().rewards().normal().exp_size(), 6) << "one line for each unit of the team";
    EXPECT_THAT(first->star_conditions(), ElementsAre(1, 3, 0)) << "won, one fell, so not nobody";
    // Two of the three conditions above are met, and the third is 0.
    EXPECT_EQ(first->sceneinfo().star(), 2);
    EXPECT_EQ(mira.heard[0], "GCAttrRefresh");

    std::string gold = Value("me.gold"), exp = Value("me.exp");
    // The repeat comes over a new connection, so the server has to know the finished battle from
    // somewhere other than the old one.
    server.DropAll();
    mira.Reconnect(server);
    auto again = Leave(report);
    ASSERT_TRUE(again);
    // The whole message is compared, so the second answer must name the same rewards although
    // nothing is paid out again.
    EXPECT_EQ(again->DebugString(), first->DebugString());
    EXPECT_EQ(Value("me.gold"), gold);
    EXPECT_EQ(Value("me.exp"), exp);
    EXPECT_EQ(Result("CGEnterScene", "config_id: 102"), "0");
}

TEST_F(StoryTest, ALossOrAFlightCostsOneStamina) {
    ASSERT_EQ(Result("CGEnterScene", "config_id: 101"), "0");
    auto lost = Leave("config_id: 101 result: SCENE_STATE_FAIL");
    ASSERT_TRUE(lost && lost->has_sceneinfo());
    EXPECT_EQ(lost->scenerewardinfo().succeed(), 1);
    EXPECT_EQ(Value("me.stamina"), "49");
    // A battle that nobody finished counts as lost when the next one begins.
    ASSERT_EQ(Result("CGEnterScene", "config_id: 101"), "0");
    ASSERT_EQ(Result("CGEnterScene", "config_id: 101"), "0");
    // The second entry closes the first as lost. With a price of 6 that is 49, 43, back to 48,
    // then 42, which is 48 - 6.
    EXPECT_EQ(Value("me.stamina"), Value("48 - tables.LevelData.levelInfoList[101].physical"));
    EXPECT_EQ(Value("won(me, 101)"), "false");
}

TEST_F(StoryTest, BoxesOpenOnce) {
    // Each level of group 1 becomes won with one star, and box_state is 1 only where the row has a
    // passbox. The boxes can then be opened without playing.
    server.Run(
        "for _, row in ipairs(tables.LevelData.levelInfoList.rows) do if row.groupId == 1 then"
        " me.levels[row.id] = { config_id = row.id, scene_state = 2, star = 1, finish_mod = 1, box_state = row.passbox ~= 0 and 1 or 0 } "
        "end end"
        " level = find(tables.LevelData.levelInfoList, { passbox = 60000004 }).id");
    EXPECT_EQ(Result("CGReqSceneBox", "levelid: " + Value("level")), "0");
    EXPECT_EQ(Result("CGReqSceneBox", "levelid: " + Value("level")), "1010");
    EXPECT_EQ(Result("CGGetChapterStarBoxReward", "chapterid: 11 starlvid: 1"), "0") << "seven stars";
    EXPECT_THAT(mira.heard, testing::Contains("GCChapterBoxInfoPushRET"));
    // 1010 means that it was opened before. The same stars don't open box 2, and 9 gets yet
    // another code.
    EXPECT_EQ(Result("CGGetChapterStarBoxReward", "chapterid: 11 starlvid: 1"), "1010");
    EXPECT_EQ(Result("CGGetChapterStarBoxReward", "chapterid: 11 starlvid: 2"), "1011");
    EXPECT_EQ(Result("CGGetChapterStarBoxReward", "chapterid: 11 starlvid: 9"), "1005");
}

TEST_F(StoryTest, TeamsHoldWhatTheirPlayerOwns) {
    BareClient toren(server, "toren");
    std::string leader = Value("inOrder(me.leaders)[1]"), hero = Value("inOrder(me.heroes)[1]"),
                foreign = Value("inOrder(roleOf('toren').heroes)[1]");
    auto team = [&](const std::string& tag, const std::string& first, const std::string& second) {
        // The second place stays empty, so first is heroes[3] in Lua's count, which the check
        // after the feeding relies on.
        return "team_info { tag: " + tag + " name: 'Owls' heroes: " + leader + " heroes: 0 heroes: " + first + " heroes: " + second + " }";
    };
    EXPECT_EQ(Result("CGSubmitTeam", team("3", hero, "0")), "0");
    EXPECT_EQ(Result("CGSubmitTeam", team("3", hero, hero)), "1005") << "nobody fights twice";
    EXPECT_EQ(Result("CGSubmitTeam", team("3", foreign, "0")), "1005");
    EXPECT_EQ(Result("CGSetMainTeamTag", "tag: 3"), "0");
    // Eaten heroes leave their team.
    std::string fed = Value("inOrder(me.heroes)[5]");
    // Here fed is the hero who eats, and hero is the one who is eaten.
    EXPECT_EQ(Result("CGHeroLevelUp", "levelupheroid: " + fed + " feedheroes: " + hero), "0");
    EXPECT_EQ(Value("me.teams[3].heroes[3]"), "0");
    // toren's hero is still his after mira tried to put it into her team.
    EXPECT_EQ(Value("inOrder(roleOf('toren').heroes)[1]"), foreign);
}

}  // namespace
}  // namespace Orvane
