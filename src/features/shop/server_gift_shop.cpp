/*
 * Holds the gift packs from the server's latest reply and works out from the clock and the
 * purchase counts what each one's state is. A reply replaces the whole list and posts an event; a
 * purchase asks for a new list, since the fields copied from the server are constant. States
 * aren't stored but computed at each call, so a pack can change its state without any message.
 * HasTurned detects this by counting the times that still lie ahead.
 */
#include "shop/server_gift_shop.h"

#include <algorithm>
#include <tuple>

#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/recharge_tables.h"
#include "data/shop/server_shop_data.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/commerce.pb.h"

namespace Orvane {

using namespace GameMessage;
using enum GiftItemStateEnum;

namespace {

bool IsAhead(const std::string& time) {
    return !ServerShopItemData::IsTimeOut(time);
}

}  // namespace

ServerGiftItemData::ServerGiftItemData(const GiftPackData& data)
    : id(data.id()), Priority(data.priority()), limitBuyType(data.limitbuytype()), limitBuyNum(data.limitbuynum()), buyNum(data.buynum()),
      FinishHide(data.finishhide() == 1), OnSellTime(data.onselltime()), OffSellTime(data.offselltime()), displayTime(data.displaytime()),
      tableData(Tables::Get<GiftPackDataSet>().GiftPackList.Find(data.id())) {
    // A pack without a table row keeps an empty item list, and State reports it as not to be
    // shown.
    if (!tableData) return;
    const GiftPackTableData& row = *tableData;
    // The table has six fixed slots, and those with item id 0 are unused. With ids 7, 0, 9, 0, 0,
    // 0 the pack holds two items, 7 and 9, in this order.
    for (RewardItem item : {RewardItem{row.itemid1, row.itemnum1},
                            {row.itemid2, row.itemnum2},
                            {row.itemid3, row.itemnum3},
                            {row.itemid4, row.itemnum4},
                            {row.itemid5, row.itemnum5},
                            {row.itemid6, row.itemnum6}})
        if (item.showItem) items.push_back(item);
}

GiftItemStateEnum ServerGiftItemData::State() const {
    if (!tableData || IsAhead(displayTime)) return GIFT_STATE_NOSHOW;
    // The order of the tests decides. A pack whose sale has ended is SOLDOUT even if the player
    // has bought his limit, and an empty end time means that the sale doesn't end.
    if (!OffSellTime.empty() && !IsAhead(OffSellTime)) return GIFT_STATE_SOLDOUT;
    if (IsAhead(OnSellTime)) return GIFT_STATE_WAITBUY;
    if (SellOut()) return GIFT_STATE_SELLOUT;
    return OnSellTime.empty() && OffSellTime.empty() ? GIFT_STATE_NOTIMEBUY : GIFT_STATE_LIMITTIMEBUY;
}

std::string ServerGiftItemData::NumLimit() const {
    return tableData ? ServerShopItemData::LimitText(tableData->limitbuytype, limitBuyNum, buyNum) : "";
}

bool ServerGiftItemData::IsShown() const {
    GiftItemStateEnum state = State();
    // A pack bought up to its limit stays visible unless the server set FinishHide.
    return state != GIFT_STATE_NOSHOW && state != GIFT_STATE_SOLDOUT && !(state == GIFT_STATE_SELLOUT && FinishHide);
}

void ServerGiftShop::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGiftShopInfoRET& reply) {
            // Returning before the clear keeps the packs of the previous reply.
            if (BringsNothing(reply)) return ServerDataManager::ShowError(reply.result());
            auto& shop = ServerData<ServerGiftShop>();
            shop.all.clear();
            for (const GiftPackData& pack : reply.giftinfo()) shop.all.push_back(new ServerGiftItemData(pack));
            // The baseline must be taken from the new packs. Otherwise HasTurned would compare two
            // different lists and could take a shorter one for a sale that has turned.
            shop.ahead = shop.CountAhead();
            EventSystem::Instance()->PostEvent(MessageDefine::OnGiftPackShop);
        },
        "GameMessageDispatcher.CGFectchGiftShopData");
    dispatcher.Register(
        MessageIdOf(*GameMessage_GCGiftPackShopBuyRet::descriptor()),
        [](const ReceivedMessage& received, const Attachment& asked) {
            auto* reply = dynamic_cast<const GameMessage_GCGiftPackShopBuyRet*>(received.message.get());
            if (!reply) return;
            if (reply->result() != 0) return ServerDataManager::ShowError(reply->result());
            // The attachment is the id that SendGiftPackShopBuy handed over. Without it the
            // purchase isn't counted, but the refresh and the rewards still follow.
            if (asked) ++ServerData<ServerGiftShop>().purchases[*static_cast<const int*>(asked.get())];
            RequireData();
            ServerShopData::TakeRewards(reply->rewards());
        },
        "GameMessageDispatcher.OnGiftPackShopBuyRet");
}

void ServerGiftShop::RequireData() {
    GameEngine::Send(GameMessage_CGGiftShopInfo(), Reply::Needed);
}

void ServerGiftShop::SendGiftPackShopBuy(int id, int num) {
    GameMessage_CGGiftPackShopBuy request;
    request.set_goodsid(id);
    request.set_goodsnum(num);
    AskOnce(request, std::make_shared<int>(id));  // the answer doesn't name it
}

ServerGiftShop::Items ServerGiftShop::GetItemList() const {
    Items shown;
    std::ranges::copy_if(all, std::back_inserter(shown), [](const auto& pack) { return pack->IsShown(); });
    std::ranges::stable_sort(shown, {}, [](const auto& pack) {
        // What is on sale with priority 5 comes before a waiting pack with priority 1, because the
        // group is compared first. The id settles equal priorities.
        GiftItemStateEnum state = pack->State();
        int group = state == GIFT_STATE_SELLOUT ? 2 : state == GIFT_STATE_WAITBUY ? 1 : 0;
        return std::tuple(group, pack->Priority, pack->id);
    });
    return shown;
}

Ref<ServerGiftItemData> ServerGiftShop::Find(int id) const {
    // A hidden pack is treated like an unknown one: both give null.
    auto found = std::ranges::find_if(all, [id](const auto& pack) { return pack->id == id && pack->IsShown(); });
    return found == all.end() ? nullptr : *found;
}

int ServerGiftShop::CountAhead() const {
    int count = 0;
    // Each time that is still to come adds one, so a pack counts for up to three.
    for (const auto& pack : all) count += IsAhead(pack->displayTime) + IsAhead(pack->OnSellTime) + IsAhead(pack->OffSellTime);
    return count;
}

bool ServerGiftShop::HasTurned() {
    int now = CountAhead();
    // The count falls when a time passes. From 4 to 3 gives true, and the next call compares 3
    // with 3 and gives false, because the new count has been stored.
    return std::exchange(ahead, now) > now;
}

}  // namespace Orvane
