/*
 * Keeps the goods of the shop that the player looks at, derives their prices, discounts and sale
 * periods from the table, and sends the requests to list, refresh and buy. `wanted` is the shop
 * last opened or asked for, and `shopId` the one that the goods belong to. An info answer rebuilds
 * the list only if it is for `wanted`, while a purchase replaces just the good concerned. Events
 * are posted after the data has changed, so listeners read the new state.
 */
#include "data/shop/server_shop_data.h"

#include <algorithm>
#include <array>
#include <optional>
#include <stdexcept>

#include "data/common_args.h"
#include "data/hero/fashion_tables.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/time_data_tool.h"
#include "engine/game_engine.h"
#include "engine/hooks.h"
#include "engine/question.h"
#include "platform/log.h"
#include "protocol/commerce.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

constexpr int costume = 4;  // goodstype

Question refreshing, buying;

std::optional<TimeDataTool::Moment> TimeOf(const std::string& text) {
    if (text.empty()) return std::nullopt;
    try {
        return TimeDataTool::TransfromStr(text);
    } catch (const std::invalid_argument& e) {
        LogSystem::Error("a good has no such time: {0}", e.what());
        return std::nullopt;
    }
}

}  // namespace

// `fashionType` is computed from `goodsData`, so the class must declare `goodsData` first. A good
// that the table lacks has a null `goodsData` and the type NOT.
ServerShopItemData::ServerShopItemData(const shopItem& item, int shopId)
    : id(item.id()), buycount(item.buycount()), goods_version(item.goods_version()), shopId(shopId),
      goodsData(Tables::Get<ShopDataSet>().goodsList.Find(item.id())),
      fashionType(goodsData ? FashionType(*goodsData) : ShopFashionType::NOT) {}

ShopFashionType ServerShopItemData::FashionType(const GoodsData& good) {
    if (good.goodstype != costume) return ShopFashionType::NOT;
    // A time that is empty or unreadable counts as past here. A costume without a start is
    // therefore on sale already, and one without an end goes on to the tests below.
    auto ahead = [](const std::string& time) { return !IsTimeOut(time); };
    if (ahead(good.startselltime)) return ShopFashionType::WAITBUY;
    // The two ends are compared as text. If they are equal, the discount lasts as long as the
    // sale; otherwise the costume shows as limited in time, even while a discount runs.
    if (ahead(good.endselltime))
        return good.enddiscounttime == good.endselltime ? ShopFashionType::LIMITTIME_DISCOUNT : ShopFashionType::LIMITTIMEBUY;
    // The end isn't ahead at this point, so if there is one, it has passed. Only costumes without
    // a readable end reach the last line.
    if (TimeOf(good.endselltime)) return ShopFashionType::SOLDOUT;
    return ahead(good.enddiscounttime) ? ShopFashionType::DISCOUNT : ShopFashionType::COMMON;
}

std::string ServerShopItemData::NumLimit() const {
    return goodsData ? LimitText(goodsData->limitbuytype, goodsData->limitbuynum, buycount) : "";
}

std::string ServerShopItemData::LimitText(int type, int limit, int bought) {
    // The first entry only fills index 0, so that types 1 to 4 can be used as the index directly.
    constexpr std::array texts{"", "LIMIT_BUY_TYPE1", "LIMIT_BUY_TYPE2", "LIMIT_BUY_TYPE3", "LIMIT_BUY_TYPE4"};
    if (type <= 0 || type >= static_cast<int>(texts.size())) return "";
    return LocalizedDataTool::GetStringWithFormat(texts[static_cast<size_t>(type)], limit, bought);
}

bool ServerShopItemData::IsDiscount(const GoodsData& good) {
    auto start = TimeOf(good.startdiscounttime), end = TimeOf(good.enddiscounttime);
    // Ordinary goods need both times to have a discount. A costume may lack either, and that side
    // is then unlimited; with neither, its discount always runs.
    if (good.goodstype != costume && (!start || !end)) return false;
    return (!start || IsTimeOut(good.startdiscounttime)) && (!end || !IsTimeOut(good.enddiscounttime));
}

bool ServerShopItemData::IsDiscountYear() const {
    auto year = [](TimeDataTool::Moment moment) {
        return std::chrono::year_month_day(std::chrono::floor<std::chrono::days>(moment)).year();
    };
    auto end = goodsData ? TimeOf(goodsData->enddiscounttime) : std::nullopt;
    // True only while the discount runs and if it ends in a later calendar year than the current
    // one.
    return end && IsDiscount() && year(*end) > year(TimeDataTool::GetCurrentTime());
}

int ServerShopItemData::Price(bool second) const {
    if (!goodsData) return 0;
    auto price = [this](int, bool other) {
        int discount = other ? goodsData->discount2 : goodsData->discount;
        // A discount is the reduced price itself, not a percentage: with price 100 and discount 80
        // the good costs 80 while the discount runs and 100 otherwise. A discount of 0 leaves the
        // full price. The second money has its own pair of values.
        return discount > 0 && IsDiscount() ? discount : other ? goodsData->price2 : goodsData->price;
    };
    return Hooks::Run("ServerShopItemData.Price", price, goodsData->id, second);
}

bool ServerShopItemData::IsTimeOut(const std::string& time) {
    // Also true for a time that is missing or unreadable. Where that differs from one that has
    // passed, the caller must ask TimeOf too, as IsDiscount does.
    return GetTimeOut(time).empty();
}

std::string ServerShopItemData::GetTimeOut(const std::string& time) {
    auto moment = TimeOf(time);
    return moment ? TimeDataTool::RemainTime(*moment, true) : "";
}

void ServerShopData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On([](const GameMessage_GCShopInfoRET& reply) { ServerData<ServerShopData>().OnShopInfo(reply); },
                  "GameMessageDispatcher.OnShopInfoRET");
    dispatcher.On(
        [](const GameMessage_GCShopBuyRET& reply) {
            // With this result the shop is also requested again, so that the next purchase can
            // send the current `goods_version`. An answer without a shop id is taken to be for
            // `shopId`.
            constexpr int goodsChanged = 4602;
            auto& shop = ServerData<ServerShopData>();
            if (reply.result() != 0) {
                ServerDataManager::ShowError(reply.result());
                // Unless the player looks at another shop by now.
                if (int id = reply.has_id() ? reply.id() : shop.shopId; reply.result() == goodsChanged && id == shop.wanted)
                    shop.SendMsgShopInfo(id);
                // Nothing was bought, so the good, the rewards and the bag stay as they are.
                return;
            }
            shop.SetGoods(reply.shopitemid());
            AddReward(reply.rewards().normal());
            ServerData<ServerBagData>().RemoveItem(reply.moneytype(), reply.moneynum());
            // Costumes have a window of their own.
            const GoodsData* good = Tables::Get<ShopDataSet>().goodsList.Find(reply.shopitemid().id());
            // What counts is whether the material is in the costume table, not the `goodstype`
            // that FashionType goes by.
            bool isCostume = good && Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(good->materialid);
            if (!isCostume && showRewards) showRewards(reply.rewards().normal());
            EventSystem::Instance()->PostEvent(MessageDefine::OnShopBuyRET, std::make_shared<IntArg>(reply.shopitemid().id()));
        },
        "GameMessageDispatcher.OnShopBuyRET");
}

void ServerShopData::SendMsgShopInfo(int shop, bool refresh) {
    // Set before sending, so that a late answer for another shop fails the test in OnShopInfo.
    wanted = shop;
    GameMessage_CGShopInfo request;
    request.set_id(shop);
    request.set_refresh(refresh ? SHOPREFRESH_TYPE_YES : SHOPREFRESH_TYPE_NO);
    // The cast is there because both branches of the conditional must be void.
    refresh ? void(refreshing.Ask(request)) : GameEngine::Send(request, Reply::Needed);
}

void ServerShopData::SendMsgShopBuy(const ServerShopItemData& good, int num, int moneyIndex) {
    GameMessage_CGShopBuy request;
    request.set_id(good.shopId);
    request.set_shopitemid(good.id);
    request.set_num(num);
    request.set_goods_version(good.goods_version);
    request.set_money_index(moneyIndex);
    buying.Ask(request);
}

void ServerShopData::TakeRewards(const rewardsdata& rewards) {
    // Without normal rewards nothing is added and no window is shown.
    if (!rewards.has_normal()) return;
    AddReward(rewards.normal());
    if (showRewards) showRewards(rewards.normal());
}

void ServerShopData::Open(const ShopData& shop) {
    // Both ids change together, so an answer still on its way for the former shop is dropped.
    // Nothing is requested here: the list stays empty until SendMsgShopInfo has been answered.
    shopId = wanted = shop.id;
    refreshCount = 0;
    refreshTime = 0;
    itemList.clear();
}

void ServerShopData::OnShopInfo(const GameMessage_GCShopInfoRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    // This comes before the test of the shop, because the cost of a refresh counts even if the
    // player has moved on to another shop.
    ServerData<ServerBagData>().RemoveItem(reply.refreshmaterial(), reply.refreshnum());
    if (reply.id() != wanted) return;
    shopId = reply.id();
    refreshTime = reply.refreshtime();
    refreshCount = reply.manual_refresh();
    itemList.clear();
    for (const shopItem& item : reply.shopitems()) itemList.push_back(new ServerShopItemData(item, shopId));
    EventSystem::Instance()->PostEvent(MessageDefine::OnShopInfoRET);
}

void ServerShopData::SetGoods(const shopItem& item) {
    // The good is replaced by a new object that keeps the shop id of the old one, since the
    // message item doesn't supply it here. An item that isn't in the list changes nothing.
    for (Ref<ServerShopItemData>& good : itemList)
        if (good->id == item.id()) good = new ServerShopItemData(item, good->shopId);
}

Ref<ServerShopItemData> ServerShopData::GetGoods(int materialId) const {
    // Goods without a table row are skipped, as they have no material to compare. The first match
    // wins.
    auto found =
        std::ranges::find_if(itemList, [&](const auto& good) { return good->goodsData && good->goodsData->materialid == materialId; });
    return found == itemList.end() ? nullptr : *found;
}

ServerShopData::Items ServerShopData::GetFashionItem() const {
    Items costumes;
    // The choice rests on IsOnSale alone, and the order of the list is kept.
    std::ranges::copy_if(itemList, std::back_inserter(costumes), [](const auto& good) { return good->IsOnSale(); });
    return costumes;
}

}  // namespace Orvane
