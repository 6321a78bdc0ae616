/*
 * Shows a price with its currency picture, and beside it the usual price when the good is cheaper
 * or dearer now.
 */
#include "widgets/shop_price.h"

#include "data/item/items.h"
#include "data/shop/server_shop_data.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"

namespace Orvane {

void ShopResComponent::Init(int moneyId, int64_t price, int64_t discount) {
    const IItem* money = ItemSetMsgCtrl::GetItemTableData(moneyId);
    SetIcon(money ? UITool::GetResourceIcon(money->GetIcon()) : "");
    GetController("type")->SetIndex(discount != 0);
    // The discount is the price to pay, not a part taken off: 100 with 80 shows 80 and then 100. 0
    // means no discount.
    Get("presentPrice")->SetText(Grouped(discount ? discount : price));
    Get("customaryPrice")->SetText(discount ? Grouped(price) : "");
    if (!Find<Object>("words")) return;
    // On a button.
    CenterLine(*this, {"words", "icon", "presentPrice", "customaryPrice"}, 0, Width());
    // The strike follows the old price, so it is placed after CenterLine has moved that.
    Get("struck")->SetPosition({Get("customaryPrice")->X(), Get("struck")->Y()});
    Get("struck")->SetWidth(Get("customaryPrice")->Width());
}

void ShopResComponent::Init(const ServerShopItemData& good, bool second) {
    if (!good.goodsData) return;
    int usual = second ? good.goodsData->price2 : good.goodsData->price, now = good.Price(second);
    // An unchanged price is passed as 0, or it would appear twice.
    Init(second ? good.goodsData->moneyid2 : good.goodsData->moneyid, usual, now == usual ? 0 : now);
}

}  // namespace Orvane
