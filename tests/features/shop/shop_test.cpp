/*
 * Checks two parts of the shop: how a price row becomes text, and which gift parcels are listed at
 * a given time. Prices go straight through a function that needs no server data. Parcels take the
 * longer way: a reply is built, dispatched to the registered handler and read back from the server
 * data, first at one server time and then forty days later.
 */
#include <gtest/gtest.h>

#include "data/data_manager.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/recharge_tables.h"
#include "data/time_data_tool.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/commerce.pb.h"
#include "shop/server_gift_shop.h"
#include "shop/server_pay_data.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// The platform picks the column: 8 reads the Android price and 9 the iOS price, while 11 reads
// Android for dollars but iOS for won. Whole amounts have no decimals, and 100000 is written out
// without an exponent. No currency gives an empty text.
TEST(Shop, PricesOfRealMoney) {
    RechargeTableData row;
    row.rmbAndroidprice = 1.05f;
    row.rmbIOSprice = 6;
    row.usdAndroidprice = 0.99f;
    row.krwIOSprice = 100000;
    row.krwAndroidprice = 5900;
    struct Case {
        MoneyType money;
        int platform;
        const char* text;
    };
    for (const Case& c : {Case{MoneyType::RMB, 8, "￥1.05"},
                          {MoneyType::RMB, 9, "￥6"},
                          {MoneyType::USD, 11, "$ 0.99"},
                          {MoneyType::KRW, 8, "₩5900"},
                          {MoneyType::KRW, 9, "₩100000"},
                          {MoneyType::KRW, 11, "₩100000"},
                          {MoneyType::None, 8, ""}})
        EXPECT_EQ(ServerPayData::PriceText(row, c.money, c.platform), c.text);
}

/// When a parcel is shown, and in which order.
TEST(Shop, ParcelsComeAndGo) {
    TimeDataTool::SetServerTime(1769904000);  // 1 February 2026, 08:00 on the game's clock
    constexpr const char *past = "2026-01-01 10:00:00", *ahead = "2026-03-01 10:00:00";
    GameEventSystem events;
    events.Init();
    Tables tables([](const std::string& file) -> std::optional<std::string> {
        if (!file.starts_with("GiftPackData")) return "{}";
        return R"({"GiftPackList": [{"id": 1}, {"id": 2}, {"id": 3}, {"id": 4}, {"id": 5}, {"id": 6}, {"id": 7}, {"id": 8}]})";
    });
    // The data manager and the handler have to stand before the reply is dispatched, or nobody
    // would take it in.
    ServerDataManager hub;
    MessageDispatcher dispatcher;
    ServerGiftShop::Register(dispatcher);
    auto reply = std::make_shared<GameMessage_GCGiftShopInfoRET>();
    // The bought number counts only when a limit type is set: parcel 5 is sold out after 1, parcel
    // 7 is still on sale after 900.
    auto add = [&](int id, int priority, const char* shown, const char* on, const char* off, int limit = 0, int bought = 0) {
        GiftPackData& pack = *reply->add_giftinfo();
        pack.set_id(id);
        pack.set_priority(priority);
        pack.set_displaytime(shown);
        pack.set_onselltime(on);
        pack.set_offselltime(off);
        pack.set_limitbuytype(limit);
        pack.set_limitbuynum(1);
        pack.set_buynum(bought);
    };
    add(1, 5, "", past, "");        // once on sale, it stays
    add(2, 0, "", ahead, "");       // waits without being announced
    add(3, 0, ahead, "", "");       // isn't shown yet
    add(4, 0, "", "", past);        // is over
    add(5, 0, "", "", "", 1, 1);    // sold out
    add(6, 1, past, past, ahead);   // for a while
    add(7, 1, "", "", "", 0, 900);  // without end or limit
    add(99, 0, "", "", "");         // the table doesn't know it
    dispatcher.Dispatch({MessageIdOf(*reply->descriptor()), reply}, nullptr);
    // Joins the ids without a separator, which stays readable because the listed ids have one
    // digit.
    auto shown = [] {
        std::string ids;
        for (const auto& pack : ServerData<ServerGiftShop>().GetItemList()) ids += std::to_string(pack->id);
        return ids;
    };
    // What can be bought comes first, by rising priority and then by id: 6 and 7 with 1, then 1
    // with 5. Parcel 2, still waiting, and 5, sold out, follow at the end despite their priority
    // 0.
    EXPECT_EQ(shown(), "67125");
    EXPECT_FALSE(ServerData<ServerGiftShop>().HasTurned());
    // Forty days on is the middle of March, past the date called ahead: 2 goes on sale, 3 appears
    // and 6 is over.
    TimeDataTool::SetServerTime(1769904000 + 40 * 86400);
    EXPECT_TRUE(ServerData<ServerGiftShop>().HasTurned());
    EXPECT_FALSE(ServerData<ServerGiftShop>().HasTurned()) << "once";
    EXPECT_EQ(shown(), "23715");
    events.Release();
}

}  // namespace
}  // namespace Orvane
