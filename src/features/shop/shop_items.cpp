/*
 * Fills the shop's item views from goods, gift packs, costumes and single rewards. Each Init
 * writes the texts, icons and controller pages of a view that may have shown something else
 * before, so it also has to reset what its predecessor could have left. Goods and gift packs share
 * one view and differ by its controller page; the helpers for limits, tags and remaining time
 * serve several of these views.
 */
#include "shop/shop_items.h"

#include <array>
#include <stdexcept>

#include "data/hero/fashion_tables.h"
#include "data/item/client_item_data.h"
#include "data/localized_data_tool.h"
#include "data/shop/recharge_tables.h"
#include "data/shop/server_shop_data.h"
#include "data/time_data_tool.h"
#include "shop/server_gift_shop.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/item_icons.h"
#include "widgets/shop_price.h"
#include "widgets/tips.h"
#include "widgets/words.h"

namespace Orvane {

void ShowGoodIcon(List& list, const ServerShopItemData& good, bool tip) {
    // Without a table row there is nothing to draw, and the icon of an earlier good must go.
    if (!good.goodsData) return list.RemoveChildrenToPool();
    constexpr int heroPiece = 41;
    auto item = ClientRewardListTool::ShowItem(good.goodsData->materialid);
    // Only icon type 41 overrides the item's own type. The kind selects the resource that the icon
    // is created from, so it has to be known before the list is filled.
    int kind = good.goodsData->icontype == heroPiece ? heroPiece : item->GetItemType();
    list.Fill(
        1, [&](IconBase& icon, int) { icon.Init(item, false, tip); }, [kind](int) { return IconBase::GetResource(kind); });
}

std::string TimesSpine(const std::string& time) {
    if (ServerShopItemData::IsTimeOut(time)) return "";
    auto left = TimeDataTool::TransfromStr(time) - TimeDataTool::GetCurrentTime();
    int64_t minutes = std::chrono::floor<std::chrono::minutes>(left).count();
    // The units run from the longest to the shortest, and the first that fits wins. 1500 minutes
    // give 1 day, 1439 give 23 hours, and 30 seconds floor to 0 minutes, which leaves the text for
    // "soon".
    for (auto [key, length] : {std::pair("MAIL_REMAIN_DAY", 1440), {"MAIL_REMAIN_HOUR", 60}, {"MAIL_REMAIN_MIN", 1}})
        if (minutes >= length) return LocalizedDataTool::GetStringWithFormat(key, minutes / length);
    return LocalizedDataTool::GetString("GIFTPACK_SOON");
}

std::string ShopItem::TagPicture(int tag) {
    // A tag is the position in this array, so the order must match the table's values. Tag 1 gives
    // ShopNew; 0, negative numbers and those past the end give no picture.
    constexpr std::array pictures{"",         "ShopNew",  "ShopSelling", "ShopLimit", "ShopPromotion", "ShopOff1", "ShopOff2", "ShopOff2",
                                  "ShopOff3", "ShopOff4", "ShopOff5",    "ShopOff6",  "ShopOff7",      "ShopOff8", "ShopOff9", "ShopOff75"};
    return tag > 0 && tag < static_cast<int>(pictures.size()) ? UITool::GetPublicRes(pictures[static_cast<size_t>(tag)]) : "";
}

void ShopItem::ShowLimit(const std::string& text) {
    Get("numLimitCmpt")->SetVisible(!text.empty());
    Get("numLimitCmpt/numLimit")->SetText(text);
}

void ShopItem::Init(const ServerShopItemData& good) {
    GetController("tpye")->SetPage("goods");
    GetController("upperShelf")->SetPage("yes");
    // The bool serves as the page index: 0 while it can be bought, 1 when sold out.
    GetController("state")->SetIndex(good.SellOut());
    ShowGoodIcon(*Get<List>("item"), good, false);
    // Removes the effect that a gift pack may have left in this view.
    Get<Graph>("effect")->SetNativeObject(nullptr);
    ShowLimit(good.NumLimit());
    Get("name")->SetText(good.goodsData ? Describe(good.goodsData->goodsname) : "");
    Get("goodTag")->SetIcon(TagPicture(good.goodsData ? good.goodsData->tag : 0));
    Get<ShopResComponent>("cost")->Init(good);
}

void ShopItem::Init(const ServerGiftItemData& pack) {
    // Packs from GetItemList have a row, since State hides those without one. For any other the
    // view stays untouched.
    if (!pack.tableData) return;
    const GiftPackTableData& row = *pack.tableData;
    const bool waiting = pack.IsWaiting();
    GetController("tpye")->SetPage("gift");
    GetController("upperShelf")->SetPage(waiting ? "no" : "yes");
    // While the pack waits, this is the time left until the sale followed by a fixed phrase;
    // otherwise it is emptied so that no old text remains.
    Get("upperShelf")->SetText(waiting ? TimesSpine(pack.OnSellTime) + LocalizedDataTool::GetString("GIFTPACK_ONSELLTIME") : "");
    GetController("state")->SetIndex(pack.State() == GiftItemStateEnum::GIFT_STATE_SELLOUT);
    // A gift has one picture of its own, so the icon list that goods use is emptied.
    Get<List>("item")->RemoveChildrenToPool();
    Get("giftIcon")->SetIcon(UITool::GetItemIcon(row.icon));
    ShowLimit(pack.NumLimit());
    Get("name")->SetText(Describe(row.content));
    Get("goodTag")->SetIcon(TagPicture(row.tag));
    Get<ShopResComponent>("cost")->Init(row.currencytype, row.currencyprice, 0);
    auto effect = Get<Graph>("effect");
    // Both branches must have the same type, hence the cast of the created effect to void.
    row.effect.empty() ? effect->SetNativeObject(nullptr) : void(UITool::CreatEffect(*effect, row.effect));
}

void FashionShopItem::Init(const ServerShopItemData& good, bool owned) {
    if (!good.goodsData) return;
    const GoodsData& row = *good.goodsData;
    const HeroFashionMainTableData* costume = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(row.materialid);
    // An owned costume isn't marked as sold out, even when its limit is reached; the cost
    // controller shows it as owned instead.
    GetController("state")->SetIndex(good.SellOut() && !owned);
    // The good's materialid is the costume's id. If no costume is found, both marks go to 0 and
    // the picture is cleared, so nothing of an earlier costume stays.
    GetController("cornerMarker")->SetIndex(costume ? costume->tagQuality : 0);
    GetController("colorQuality")->SetIndex(costume ? costume->colorQuality : 0);
    SetIcon(costume ? UITool::GetFashionPic(costume->picname) : "");
    Get("name")->SetText(Describe(row.goodsname));
    Get("numLimitCmpt")->SetVisible(!good.NumLimit().empty());
    Get("numLimitCmpt/numLimit")->SetText(good.NumLimit());
    Get("goodTag")->SetIcon(ShopItem::TagPicture(row.tag));
    // A second currency id other than 0 means that the costume has two prices. The price parts are
    // filled even when it is owned, though the page is then "owned".
    const bool two = row.moneyid2 != 0;
    GetController("cost")->SetPage(owned ? "owned" : two ? "two" : "one");
    Get<ShopResComponent>(two ? "twoCost01" : "cost")->Init(good);
    if (two) Get<ShopResComponent>("twoCost02")->Init(good, true);
}

void ShopPackageItem::Init(const RewardItem& item, bool mail) {
    auto shown = ClientRewardListTool::ShowItem(item);
    GetController("type")->SetIndex(mail);
    IconBase::Fill(*Get<List>("itemIcon"), {shown}, false, false);
    // The handler outlives this call, so it keeps its own copy of the reference to the item.
    SetClick([shown](EventContext&) { Tips::Show(shown); });  // wherever the finger goes
    Get("itemName")->SetText(Describe(shown->GetName()));
    Get("num")->SetText("×" + Grouped(item.showNum));
}

}  // namespace Orvane
