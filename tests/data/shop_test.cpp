/*
 * Checks how a costume's sale and discount dates become its label and its price reduction, and
 * which shop's goods are kept when answers overlap. The first test fixes the clock and walks
 * through combinations of open, running and finished windows. The second asks for two shops in a
 * row and delivers the answers one by one.
 */
#include <gtest/gtest.h>

#include "data/data_manager.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/server_shop_data.h"
#include "data/time_data_tool.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/commerce.pb.h"

namespace Orvane {
namespace {

// With the clock on 1 February, the first date is over and the other two are still to come, so a
// pair can form a finished, running or future window.
constexpr const char *past = "2026-01-01 10:00:00", *ahead = "2026-03-01 10:00:00", *later = "2026-04-01 10:00:00";

TEST(Shop, CostumesAreOnSaleUntilTheirSaleEnds) {
    TimeDataTool::SetServerTime(1769904000);  // 1 February 2026, 08:00 on the game's clock
    struct Case {
        const char *startSale, *endSale, *startDiscount, *endDiscount;
        ShopFashionType type;
        bool cheaper;
    };
    using enum ShopFashionType;
    // An empty date leaves that side of a costume's window open, so no dates at all count as
    // cheaper. A discount ending together with the sale gives LIMITTIME_DISCOUNT, an earlier end
    // LIMITTIMEBUY. A finished sale wins over a running discount, and a future discount already
    // sets the label but not the lower price.
    for (const Case& c : {Case{"", "", "", "", COMMON, true},
                          {ahead, later, "", "", WAITBUY, true},
                          {"", later, past, later, LIMITTIME_DISCOUNT, true},
                          {past, later, past, ahead, LIMITTIMEBUY, true},
                          {"", later, "", past, LIMITTIMEBUY, false},
                          {"", "", "", ahead, DISCOUNT, true},
                          {"", "", past, past, COMMON, false},
                          {past, past, past, later, SOLDOUT, true},
                          {"", "", ahead, later, DISCOUNT, false}}) {
        GoodsData good;
        good.goodstype = 4;
        good.startselltime = c.startSale;
        good.endselltime = c.endSale;
        good.startdiscounttime = c.startDiscount;
        good.enddiscounttime = c.endDiscount;
        EXPECT_EQ(static_cast<int>(ServerShopItemData::FashionType(good)), static_cast<int>(c.type))
            << c.startSale << "|" << c.endSale << "|" << c.startDiscount << "|" << c.endDiscount;
        EXPECT_EQ(ServerShopItemData::IsDiscount(good), c.cheaper)
            << c.startSale << "|" << c.endSale << "|" << c.startDiscount << "|" << c.endDiscount;
        good.goodstype = 1;  // others need a whole window
        // Dereferencing a date gives its first character, which is zero for an empty text. The
        // first row is therefore cheaper for a costume but not for other goods.
        EXPECT_EQ(ServerShopItemData::IsDiscount(good), c.cheaper && *c.startDiscount && *c.endDiscount);
    }
}

/// The player has walked on before the first shop's goods came.
TEST(Shop, GoodsThatComeTooLateAreNotShown) {
    constexpr int market = 101, tailor = 201, ticket = 10101, dress = 43005012;
    GameEventSystem events;
    events.Init();
    DataManager tables;
    tables.Init();
    tables.LoadAsset();
    ServerDataManager hub;
    MessageDispatcher dispatcher;
    ServerDataManager::Register(dispatcher);
    auto goods = [&](int shop, int good) {
        auto reply = std::make_shared<GameMessage::GameMessage_GCShopInfoRET>();
        reply->set_result(0);
        reply->set_id(shop);
        reply->add_shopitems()->set_id(good);
        dispatcher.Dispatch({MessageIdOf(*reply->descriptor()), reply}, nullptr);
    };
    auto& shop = ServerData<ServerShopData>();
    // The second request makes the tailor the shop in view, so the market's answer, arriving
    // afterwards, must leave the list empty.
    shop.SendMsgShopInfo(market);
    shop.SendMsgShopInfo(tailor);
    goods(market, ticket);
    EXPECT_TRUE(shop.ItemList().empty());
    goods(tailor, dress);
    ASSERT_TRUE(shop.GetGoods(dress));
    EXPECT_EQ(shop.GetGoods(dress)->shopId, tailor);
    // The reply names just the id of the good, so the price of 60 isn't taken from it.
    EXPECT_EQ(shop.GetGoods(dress)->Price(), 60);
    EXPECT_EQ(shop.GetFashionItem().size(), 1u);
    events.Release();
}

}  // namespace
}  // namespace Orvane
