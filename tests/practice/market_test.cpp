/*
 * Buys goods and completes missions on a practice server and checks the results, the player's
 * state and the messages sent unasked. Each test picks its goods or missions from the server's own
 * tables by their properties, keeps them in Lua globals and reads them back through Value. Days
 * pass only through calls of pass, so limits and resets can be tested at once.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "protocol/commerce.pb.h"
#include "protocol/mission.pb.h"
#include "support/bare_client.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using testing::Contains;
using testing::ElementsAre;

struct MarketTest : testing::Test {
    LogCapture log;
    PracticeServer server;
    BareClient mira{server, "mira"};

    // Makes me a global for all later scripts and gives enough money that no purchase fails for
    // want of it.
    MarketTest() { server.Run("me = roleOf('mira') me.gold, me.currency_1, me.token_9 = 100000, 100000, 1000"); }
    // The members still exist while this body runs, so each test also fails if anything was logged
    // up to its end.
    ~MarketTest() override { EXPECT_THAT(log.lines, ElementsAre()); }

    // Gives the result field of the answer as text; "0" means granted.
    std::string Result(const std::string& question, const std::string& fields) {
        return BareClient::Number(mira.Ask("GameMessage_" + question, fields), "result");
    }
    // Evaluates a Lua expression on the server. Numbers and booleans come back as text too, hence
    // the quotes around what is expected.
    std::string Value(const std::string& expression) { return server.Run("return " + expression); }
};

TEST_F(MarketTest, GoodsHaveAPriceAndALimitForTheDay) {
    server.Run(
        "good = find(tables.ShopData.goodsList, { limitbuytype = 2, discount = 0, moneyid = 15000000 }) fields = 'id: ' .. good.id // 100 "
        ".. ' shopitemid: ' .. good.id .. ' goods_version: 1'");
    // Both are read once, so the same request can be repeated with another num.
    std::string fields = Value("fields"), most = Value("good.limitbuynum");
    EXPECT_EQ(Result("CGShopBuy", fields + " num: -3"), "1012");
    // Buys the whole limit at once. The cast gives null if the answer is of another type, which
    // the assertion catches before reply is used.
    auto reply =
        std::dynamic_pointer_cast<GameMessage::GameMessage_GCShopBuyRET>(mira.Ask("GameMessage_CGShopBuy", fields + " num: " + most));
    ASSERT_TRUE(reply && reply->result() == 0);
    EXPECT_EQ(std::to_string(reply->moneynum()), Value("good.price * good.limitbuynum"));
    // The limit is used up, so even one more is refused until a day has passed.
    EXPECT_EQ(Result("CGShopBuy", fields + " num: 1"), "1007");
    server.Run("pass(86400)");
    EXPECT_EQ(Result("CGShopBuy", fields + " num: 1"), "0");
    // The request still names version 1, which is now out of date.
    server.Run("settings.goodsVersion = 2");
    EXPECT_EQ(Result("CGShopBuy", fields + " num: 1"), "4602") << "the client asks for the goods again";
}

TEST_F(MarketTest, ACostumeIsSoldOnceAndItsDiscountNeedsNoDate) {
    server.Run(
        "good = find(tables.ShopData.goodsList, { goodstype = 4 }) shop = find(tables.ShopData.shopList, { shopclienttype = 1 }) "
        "good.discount = 60");
    std::string fields = "num: 1 goods_version: 1 shopitemid: " + Value("good.id") + " id: " + Value("shop.id");
    auto reply = std::dynamic_pointer_cast<GameMessage::GameMessage_GCShopBuyRET>(mira.Ask("GameMessage_CGShopBuy", fields));
    ASSERT_TRUE(reply);
    // The discount is the price to pay itself, not a percentage taken off.
    EXPECT_EQ(std::to_string(reply->moneynum()), "60");
    EXPECT_EQ(Value("me.fashions[good.materialid]"), "true");
    EXPECT_EQ(Result("CGShopBuy", fields), "1010");
}

TEST_F(MarketTest, MissionsCountAndOpenTheBoxesOfTheDay) {
    mira.Ask("GameMessage_CGMissionData");
    server.Run("mission = find(tables.MissionData.MissionList, { missionlogic = 3, missiontype = 1 })");  // feed a hero
    std::string id = Value("mission.id");
    // Too early: nobody has been fed yet. The same request is granted after the feeding and
    // refused with another number once it has been paid out.
    EXPECT_EQ(Result("CGCommitMission", "missionid: " + id), "1011");
    // Lua counts from 1: the first hero in order is fed to the fifth.
    std::string fields = "levelupheroid: " + Value("inOrder(me.heroes)[5]") + " feedheroes: " + Value("inOrder(me.heroes)[1]");
    EXPECT_EQ(Result("CGHeroLevelUp", fields), "0");
    EXPECT_EQ(mira.heard.back(), "GCPushMissionDataRET") << "after the reply";
    EXPECT_EQ(Result("CGCommitMission", "missionid: " + id), "0");
    EXPECT_EQ(Value("me.token_3"), Value("mission.activevalue"));
    EXPECT_EQ(Result("CGCommitMission", "missionid: " + id), "1010");
    EXPECT_EQ(Result("CGOpenMissionBox", "boxindex: 1"), "1011");
    // Set by hand, since the one mission did not bring enough for the first box.
    server.Run("me.token_3 = 30");
    EXPECT_EQ(Result("CGOpenMissionBox", "boxindex: 1"), "0");
    EXPECT_EQ(Result("CGOpenMissionBox", "boxindex: 1"), "1010");
    // The next day begins with the next request.
    server.Run("pass(86400)");
    mira.Ask("GameMessage_CGFetchBag");
    EXPECT_THAT(mira.heard, Contains("GCPushMissionDataRET"));
    EXPECT_EQ(Value("me.missions[mission.id].status"), "2");
    EXPECT_EQ(Value("me.token_3"), "0");
}

/// "Have twelve heroes" is nearly done for whoever has eleven, wherever they came from.
TEST_F(MarketTest, WhatAPlayerHasCountsWheneverItCame) {
    mira.Ask("GameMessage_CGMissionData");
    // Holds the player's own entry and not a copy, so mission.count below shows the new number
    // after give.
    server.Run("mission = me.missions[find(tables.MissionData.MissionList, { missionlogic = 16 }).id]");
    std::string heroes = Value("#inOrder(me.heroes)");
    EXPECT_EQ(Value("mission.count"), heroes);
    server.Run("give(me, 40003010, 1)");
    EXPECT_EQ(Value("mission.count"), std::to_string(std::stoi(heroes) + 1));
    // No request was made since the hero came, so the news has to be collected here.
    mira.Settle();
    EXPECT_THAT(mira.heard, Contains("GCPushMissionDataRET"));
    mira.Ask("GameMessage_CGFetchBag");
    EXPECT_THAT(mira.heard, ElementsAre("GCFetchBagRET")) << "told once";
}

/// At five in the morning of the game's country, and whatever becomes of the request that meets it first.
TEST_F(MarketTest, TheNewDayIsToldInAnyCase) {
    mira.Ask("GameMessage_CGMissionData");
    // Moves on to four in the morning at UTC+8, which is 20:00 UTC the day before, hence 4 - 8.
    // Lua's remainder is never negative, so time only goes forward: at 18:00 UTC it is (-14400 -
    // 64800) % 86400 = 7200, two hours.
    server.Run("pass(((4 - 8) * 3600 - now()) % 86400)");
    // Gets any change of day that is already due out of the way before token_3 is set.
    mira.Ask("GameMessage_CGFetchBag");
    server.Run("me.token_3 = 30");
    EXPECT_EQ(Result("CGOpenMissionBox", "boxindex: 99"), "1005");
    EXPECT_EQ(Value("me.token_3"), "30") << "the night belongs to the day before";
    server.Run("pass(2 * 3600)");
    // At six the day has changed. The request is refused as before, and yet the reset happens and
    // is told.
    EXPECT_EQ(Result("CGOpenMissionBox", "boxindex: 99"), "1005");
    EXPECT_EQ(Value("me.token_3"), "0");
    for (const char* told : {"GCAttrRefresh", "GCPushMissionDataRET", "GCActiveBoxInfoPush"}) EXPECT_THAT(mira.heard, Contains(told));
}

}  // namespace
}  // namespace Orvane
