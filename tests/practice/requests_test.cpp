#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using testing::ElementsAre;

/// A player of the practice server, who can pay for everything.
struct PracticeTest : testing::Test {
    LogCapture log;
    PracticeServer server;
    BareClient mira{server, "mira"};

    std::string Run(const std::string& code) { return server.Run(code); }
};

// The questions after the entry, with what the screens count on.
TEST_F(PracticeTest, ANewPlayerHasUnitsTeamsAndMissions) {
    for (const char* question :
         {"CGFetchHeroInventory", "FetchScene", "CGFetchChapter", "CGFetchTeam", "CGFetchBag", "CGSecretAreaInfo", "CGMissionData", "CGReqAnnouncement",
          "CGActivityInfo", "CGFectchHeroCollection", "CGGetFashionList", "CGGetMonthCardInfo", "CGGetAccumulateRechargeInfo", "CGGetBuffList"}) {
        auto reply = mira.Ask(std::string("GameMessage_") + question);
        ASSERT_TRUE(reply) << question;
        EXPECT_EQ(BareClient::Number(reply, "result"), "0") << question;
        EXPECT_EQ(mira.heard.size(), 1u) << question << " brings nothing else";
        if (getenv("SHOW")) puts(reply->DebugString().c_str());
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines[0];
}

}  // namespace
}  // namespace Orvane
