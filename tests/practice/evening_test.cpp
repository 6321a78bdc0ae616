#include <gtest/gtest.h>

#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

/// What tests have said again was said: each question was granted, but for these and those that have no answer.
TEST(PracticeGame, AnEveningHearsNearlyAll) {
    LogCapture log;
    PracticeServer server;
    server.Run("veteran('mira')");
    BareClient mira(server, "mira"), nils(server, "nils");
    server.Run("require 'evening'");
    EXPECT_EQ(server.Run("return table.concat(shortcomings, ' ')"),
              "GameMessage_GCCreateSummonerRET GameMessage_GCReConnectRET GameMessage_GCgmCmdRET GameMessage_RCLeaveRoomRET "
              "GameMessage_RCLoadCompleteRET GameMessage_RCSelectBattleHeroRET");
    for (const std::string& line : log.lines) ADD_FAILURE() << line;
}

/// An answer comes again, at once or with something else, and late, over whatever line there is then.
TEST(PracticeGame, SaysThingsAgainAndLate) {
    PracticeServer server;
    BareClient mira(server, "mira");
    mira.Ask("GameMessage_CGChangeLeader", "leaderguid: " + server.Run("return mainLeader(roleOf('mira')).guid"));
    server.Run("sayAgain('mira', 'GameMessage_GCChangeLeaderRET')");
    mira.heard.clear();
    mira.Receive();
    EXPECT_EQ(mira.heard, std::vector<std::string>{"GCChangeLeaderRET"});
    server.Run("sayAgain('mira', 'GameMessage_GCChangeLeaderRET', 'GameMessage_GCFetchBagRET')");
    mira.heard.clear();
    mira.Send("GameMessage_CGFetchBag", "");
    mira.Receive(), mira.Receive();
    EXPECT_EQ(mira.heard, (std::vector<std::string>{"GCFetchBagRET", "GCChangeLeaderRET"}));

    server.Run("holdBack('GameMessage_GCFetchBagRET')");
    mira.Send("GameMessage_CGFetchBag", "");
    mira.Settle();
    mira.Reconnect(server);
    mira.heard.clear();
    mira.Settle();
    EXPECT_EQ(mira.heard, std::vector<std::string>{});
    server.Run("letGo('GameMessage_GCFetchBagRET') holdBack('GameMessage_GCFetchTeamRet', 0.05)");
    mira.Send("GameMessage_CGFetchTeam", "");
    mira.Receive(), mira.Receive();
    EXPECT_EQ(mira.heard, (std::vector<std::string>{"GCFetchBagRET", "GCFetchTeamRet"}));
}

}  // namespace
}  // namespace Orvane
