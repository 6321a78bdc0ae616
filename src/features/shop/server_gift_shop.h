#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "data/item/reward_item.h"
#include "platform/ref.h"

namespace Orvane {

class MessageDispatcher;
struct GiftPackTableData;

namespace GameMessage {
class GiftPackData;
}

enum class GiftItemStateEnum {
    GIFT_STATE_NOSHOW = 0,        ///< not even announced
    GIFT_STATE_WAITBUY = 1,       ///< announced
    GIFT_STATE_LIMITTIMEBUY = 2,  ///< on sale for a time
    GIFT_STATE_SELLOUT = 3,       ///< the player has all that he may buy
    GIFT_STATE_SOLDOUT = 4,       ///< the sale is over
    GIFT_STATE_LIMITTIME = 5,
    GIFT_STATE_NOTIMEBUY = 6,  ///< on sale
};

/// A parcel of several things, as the server sells it.
class ServerGiftItemData final : public RefCounted {
public:
    explicit ServerGiftItemData(const GameMessage::GiftPackData& data);

    const int id, Priority, limitBuyType, limitBuyNum, buyNum;
    const bool FinishHide;
    const std::string OnSellTime, OffSellTime, displayTime;
    const GiftPackTableData* const tableData;  ///< none when the table lacks it
    std::vector<RewardItem> items;

    GiftItemStateEnum State() const;
    bool IsWaiting() const { return State() == GiftItemStateEnum::GIFT_STATE_WAITBUY; }
    bool SellOut() const { return limitBuyType != 0 && buyNum >= limitBuyNum; }
    /// -1 without a limit.
    int LeftNum() const { return limitBuyType ? limitBuyNum - buyNum : -1; }
    /// In words; empty without a limit.
    std::string NumLimit() const;
    /// The tab shows it.
    bool IsShown() const;
};

/// The parcels that the player can see now.
class ServerGiftShop {
public:
    using Items = std::vector<Ref<ServerGiftItemData>>;

    static void Register(MessageDispatcher& dispatcher);
    static void RequireData();
    static void SendGiftPackShopBuy(int id, int num);

    /// First what is on sale, then what will be, then what is sold out.
    Items GetItemList() const;
    Ref<ServerGiftItemData> Find(int id) const;
    /// Grows with each purchase of that parcel.
    int Purchases(int id) const { return purchases.contains(id) ? purchases.at(id) : 0; }
    /// True once when the next sale has begun or ended.
    bool HasTurned();

private:
    /// Times that still lie ahead.
    int CountAhead() const;

    Items all;
    std::map<int, int> purchases;
    int ahead = 0;
};

}  // namespace Orvane
