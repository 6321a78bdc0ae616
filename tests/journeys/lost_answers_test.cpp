#include <gtest/gtest.h>

#include "data/hero/hero_requests.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/shop/gacha_tables.h"
#include "data/shop/server_shop_data.h"
#include "engine/question.h"
#include "protocol/commerce.pb.h"
#include "shop/server_pay_data.h"
#include "support/city_visitor.h"
#include "support/till.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;

template <class Id>
void Open(Id page) {
    if constexpr (std::is_same_v<Id, WindowPage>) UIManager::Instance()->GoToPage(page);
    else UIManager::Instance()->OpenEnforceWindow(page);
}

/// What a page is to show gets lost, and other messages keep the line alive: it comes all the same. If it never does, the player is asked.
TEST(Journey, PagesFillThoughAnAnswerGetsLost) {
    World world("veteran('mira') mail('mira', { title = 'Old' })");
    ASSERT_TRUE(EnterCity(world));
    const double usual = std::exchange(Question::longestWait, 1.5);
    struct Case {
        const char *question, *shown;
        void (*open)();
    };
    const Case cases[]{
        {"GameMessage_CGGuildList", "ListGuild/guildName", [] { Open(WindowPage::SocialWindow); }},
        {"GameMessage_CGShopInfo", "goodsList/name", [] { Open(WindowPage::ShopWindow); }},
        {"GameMessage_CGRequireMailBox", "MailWindow/mailList/title", [] { Open(EnforceWindowPage::MailWindow); }},
        {"GameMessage_CGRequireRank", "PVPRankList/name", [] { Open(EnforceWindowPage::RankingListWindow); }},
    };
    auto comes = [&](const char* path) {
        return world.WaitFor([&] {
            world.server.Run("push(roleOf('mira'), function() changed.attr.gold = true end)");
            return Player::Find(path) != nullptr;
        });
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.question);
        world.server.SetTrouble(one.question, Trouble::Silence);
        one.open();
        EXPECT_TRUE(comes(one.shown));
        EXPECT_FALSE(Player::Find("WarningWindow"));
        UIManager::Instance()->CloseAllEnforceWindow();
        UIManager::Instance()->BackMainCity();
    }
    world.server.SetTrouble("GameMessage_CGRequireRank", Trouble::Silence, 9);
    Open(EnforceWindowPage::RankingListWindow);
    EXPECT_TRUE(comes("WarningWindow/OKButton2"));
    Question::longestWait = usual;
}

/// A server may say twice what was bought: the player has it once, and has paid once.
TEST(Journey, AnAnswerSaidTwiceCountsOnce) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    const GachaPoolManager& pool = Tables::Get<GachaDataSet>().GachaPoolManagerList[0];
    const auto& bag = ServerData<ServerBagData>();
    const int64_t before = bag.GetItemCount(pool.oncecostid);
    EventScope events;
    int results = 0;
    events.On(MessageDefine::OnGachaRet, [&](EventArgs*) { ++results; });
    world.server.SetTrouble("GameMessage_GCRequestGachaRET", Trouble::Twice);
    SendMsgRequestGacha(pool.id, GachaNum::One);
    ASSERT_TRUE(world.WaitFor([&] { return results > 0; }));
    world.player.Wait(0.5f);
    EXPECT_EQ(results, 1);
    EXPECT_EQ(bag.GetItemCount(pool.oncecostid), before - pool.oncecostnum);
}

/// The server is so slow that the first shop is asked for again, and its second answer comes when the player has chosen another.
TEST(Journey, ASlowServerShowsTheShopChosenLast) {
    World world("veteran('mira') holdBack('GameMessage_GCShopInfoRET', 1.6)");
    ASSERT_TRUE(EnterCity(world));
    const double usual = std::exchange(Question::longestWait, 3);
    auto& shop = ServerData<ServerShopData>();
    for (int id : {101, 302}) {
        shop.SendMsgShopInfo(id);
        EXPECT_TRUE(world.WaitFor([&] { return shop.ShopId() == id; }, 8)) << id;
    }
    Question::longestWait = usual;
}

/// The answer to a purchase finds nobody who waits, as an older one was taken for it, or the line has been lost: the goods come all the
/// same.
TEST(Journey, WhatIsBoughtComesThoughItsAnswerIsDropped) {
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    constexpr int horns = 30000001;
    const auto& bag = ServerData<ServerBagData>();
    auto buy = [](int good) {
        GameMessage::shopItem offered;
        offered.set_id(good);
        offered.set_goods_version(1);
        ServerShopData::SendMsgShopBuy(ServerShopItemData(offered, 101), 1, 0);
    };
    int64_t before = bag.GetItemCount(horns);
    buy(10103);
    ASSERT_TRUE(world.TakeReward());
    world.server.Run("gold = saidTo('mira').GameMessage_GCShopBuyRET holdBack('GameMessage_GCShopBuyRET')");
    buy(10107);
    ASSERT_TRUE(
        world.WaitFor([&] { return world.server.Run("return tostring(saidTo('mira').GameMessage_GCShopBuyRET ~= gold)") == "true"; }));
    world.server.Run("saidTo('mira').GameMessage_GCShopBuyRET = gold sayAgain('mira', 'GameMessage_GCShopBuyRET')");
    world.server.Run("letGo('GameMessage_GCShopBuyRET')");
    EXPECT_TRUE(world.WaitFor([&] { return bag.GetItemCount(horns) == before + 3; })) << "an older answer came first";

    world.server.Run(R"(
        local usual = on.GameMessage_CGShopBuy
        function on.GameMessage_CGShopBuy(_, request) late = function() usual(roleOf('mira').player, request) end end)");
    buy(10107);
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(late ~= nil)") == "true"; }));
    world.server.DropAll();
    ASSERT_TRUE(world.Reconnect());
    world.server.Run("late()");
    EXPECT_TRUE(world.WaitFor([&] { return bag.GetItemCount(horns) == before + 6; })) << "over a new line";
}

/// The order's number doesn't tell what it is for, so a second one waits for it.
TEST(Journey, AnOrderIsForWhatWasChosen) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    Till till(SDKUtil::Instance()->loginInfo);
    for (int good : {1, 2}) ServerData<ServerPayData>().SendPayOrder(good);
    ASSERT_TRUE(world.WaitFor([&] { return !till.orders.empty(); }));
    world.player.Wait(0.5f);
    EXPECT_EQ(till.orders.size(), 1U);
    EXPECT_EQ(till.orders[0].goodsId, "1");
}

}  // namespace
}  // namespace Orvane
