#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/shop/shop_tables.h"
#include "platform/ref.h"

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class GameMessage_GCShopInfoRET;
class rewardsInfo;
class rewardsdata;
class shopItem;
}  // namespace GameMessage

/// How a costume is sold just now.
enum class ShopFashionType { NOT = 0, WAITBUY = 1, DISCOUNT = 2, LIMITTIMEBUY = 3, LIMITTIME_DISCOUNT = 4, COMMON = 5, SOLDOUT = 6 };

/// One good as its shop offers it. What it looks like says ClientRewardListTool::ShowItem(goodsData->materialid).
class ServerShopItemData final : public RefCounted {
public:
    ServerShopItemData(const GameMessage::shopItem& item, int shopId);

    const int id, buycount, goods_version;
    const int shopId;                  ///< a purchase names the shop that the good came from
    const GoodsData* const goodsData;  ///< none when the table lacks it
    const ShopFashionType fashionType;

    bool IsOnSale() const {
        return fashionType != ShopFashionType::NOT && fashionType != ShopFashionType::WAITBUY && fashionType != ShopFashionType::SOLDOUT;
    }
    bool SellOut() const { return goodsData && goodsData->limitbuytype != 0 && buycount >= goodsData->limitbuynum; }
    /// -1 without a limit.
    int LeftNum() const { return goodsData && goodsData->limitbuytype ? goodsData->limitbuynum - buycount : -1; }
    /// How many may be bought, in words; empty without a limit.
    std::string NumLimit() const;
    /// The same for anything sold by such a limit.
    static std::string LimitText(int type, int limit, int bought);

    /// The one rule for discounts: within their time, and for costumes also without one.
    static bool IsDiscount(const GoodsData& good);
    bool IsDiscount() const { return goodsData && IsDiscount(*goodsData); }
    /// Only the end of the sale ends it. After a discount it goes on at the whole price.
    static ShopFashionType FashionType(const GoodsData& good);
    /// It runs into another year, so nobody counts it down.
    bool IsDiscountYear() const;
    /// What one costs now, in the good's first currency or in its second.
    int Price(bool second = false) const;

    /// Whether a time of the table is over. One that isn't set, or can't be read, is.
    static bool IsTimeOut(const std::string& time);
    /// How long it takes until then, in words; empty when it is over.
    static std::string GetTimeOut(const std::string& time);
};

/// What the shop sells that the player looks at. There is one at a time; the next takes its place.
class ServerShopData {
public:
    using Items = std::vector<Ref<ServerShopItemData>>;

    static void Register(MessageDispatcher& dispatcher);

    /// Asks for the goods of a shop, or with `refresh` for others at a price, which is paid once however often the player taps.
    void SendMsgShopInfo(int shop, bool refresh = false);
    /// `moneyIndex` 1 pays with the second currency.
    static void SendMsgShopBuy(const ServerShopItemData& good, int num, int moneyIndex);
    /// A page that sells nothing by itself, such as recharging.
    void Open(const ShopData& shop);

    int ShopId() const { return shopId; }
    const ShopData* Shop() const { return Tables::Get<ShopDataSet>().shopList.Find(shopId); }
    const Items& ItemList() const { return itemList; }
    int64_t RefreshTime() const { return refreshTime; }  ///< when the goods change by themselves, in seconds
    const RandomShopRefreshData* GetRefreshData() const { return Tables::Get<ShopDataSet>().GetRandomShopRefresh(refreshCount); }
    /// The good that brings this item; none when the shop doesn't have it.
    Ref<ServerShopItemData> GetGoods(int materialId) const;
    /// The costumes that can be bought now.
    Items GetFashionItem() const;

    /// Gives the player what a purchase or a claim brought, and shows it.
    static void TakeRewards(const GameMessage::rewardsdata& rewards);
    static inline std::function<void(const GameMessage::rewardsInfo&)> showRewards;

private:
    void OnShopInfo(const GameMessage::GameMessage_GCShopInfoRET& reply);
    void SetGoods(const GameMessage::shopItem& item);

    int shopId = 0, refreshCount = 0;
    int wanted = 0;  ///< the shop that was asked for last: the answer for another one comes too late
    int64_t refreshTime = 0;
    Items itemList;
};

}  // namespace Orvane
