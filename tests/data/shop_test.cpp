#include <gtest/gtest.h>

#include "data/shop/server_shop_data.h"
#include "data/time_data_tool.h"

namespace Orvane {
namespace {

constexpr const char *past = "2026-01-01 10:00:00", *ahead = "2026-03-01 10:00:00", *later = "2026-04-01 10:00:00";

TEST(Shop, CostumesAreOnSaleUntilTheirSaleEnds) {
    TimeDataTool::SetServerTime(1769904000);  // 1 February 2026, 08:00 on the game's clock
    struct Case {
        const char *startSale, *endSale, *startDiscount, *endDiscount;
        ShopFashionType type;
        bool cheaper;
    };
    using enum ShopFashionType;
    for (const Case& c : {Case{"", "", "", "", COMMON, true}, {ahead, later, "", "", WAITBUY, true}, {"", later, past, later, LIMITTIME_DISCOUNT, true}, {past, later, past, ahead, LIMITTIMEBUY, true},
                          {"", later, "", past, LIMITTIMEBUY, false}, {"", "", "", ahead, DISCOUNT, true}, {"", "", past, past, COMMON, false}, {past, past, past, later, SOLDOUT, true},
                          {"", "", ahead, later, DISCOUNT, false}}) {
        GoodsData good;
        good.goodstype = 4;
        good.startselltime = c.startSale;
        good.endselltime = c.endSale;
        good.startdiscounttime = c.startDiscount;
        good.enddiscounttime = c.endDiscount;
        EXPECT_EQ(static_cast<int>(ServerShopItemData::FashionType(good)), static_cast<int>(c.type)) << c.startSale << "|" << c.endSale << "|" << c.startDiscount << "|" << c.endDiscount;
        EXPECT_EQ(ServerShopItemData::IsDiscount(good), c.cheaper) << c.startSale << "|" << c.endSale << "|" << c.startDiscount << "|" << c.endDiscount;
        good.goodstype = 1;  // others need a whole window
        EXPECT_EQ(ServerShopItemData::IsDiscount(good), c.cheaper && *c.startDiscount && *c.endDiscount);
    }
}

}  // namespace
}  // namespace Orvane
