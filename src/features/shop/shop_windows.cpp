/*
 * Ties the shops to the rest of the game: layout components to their classes, pages to their
 * windows, and server replies to their receivers. GotoBuyEntrance is the common way to a purchase,
 * reached from C++, from scripts and from the plus signs beside resources. It reads a table row to
 * choose between a small window and the shop's page.
 */
#include "shop/shop_windows.h"

#include "data/common_args.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/shop/shop_window_args.h"
#include "engine/script/class.h"
#include "shop/bag_extension_window.h"
#include "shop/buy_window.h"
#include "shop/gift_bag_window.h"
#include "shop/quick_purchase_window.h"
#include "shop/recharge_items.h"
#include "shop/server_gift_shop.h"
#include "shop/server_pay_data.h"
#include "shop/shop_items.h"
#include "shop/shop_window.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"
#include "widgets/shop_price.h"

namespace Orvane {

void GotoBuyEntrance(int itemId, int goodId) {
    constexpr int shopPage = 2;
    const auto& ways = Tables::Get<MaterialDataSet>().materialBuyList;
    const MaterialBuyData* way = ways.Find(itemId);
    // A row for the item itself wins; otherwise one for its type serves, so a single row can cover
    // many items. With neither, the call does nothing.
    if (!way) way = ways.Find(ItemSetMsgCtrl::GetItemType(itemId));
    if (!way) return;
    UIManager& ui = *UIManager::Instance();
    if (way->buyEntrance != shopPage) {
        // The small window is told only the item; `goodId` has no use on this way.
        ui.OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(itemId));
        return;
    }
    EventSystem::Instance()->PostEvent(MessageDefine::OnQuickIntoShop);
    ui.CloseEnforceWindow();
    // The row's `param` is the shop to open. The good is passed on only if the row says that the
    // shop shows single goods; otherwise -1, which ShopWindow::InitData treats as none.
    ui.GoToPage(WindowPage::ShopWindow, std::make_shared<ShopWindowArgs>(way->param, way->isgoods == 1 ? goodId : -1));
}

void RegisterShopWindows(UIManager& ui) {
    Package::Bind<ShopItem>("ui://ShopWindow/ShopItem");
    Package::Bind<FashionShopItem>("ui://ShopWindow/ShopSkin");
    Package::Bind<ShopPackageItem>("ui://ShopWindow/ShopPackageItem");
    // Two layouts share one class.
    for (const char* price : {"ResourcesComponent", "ButtonPrice"})
        Package::Bind<ShopResComponent>("ui://ShopWindow/" + std::string(price));
    Package::Bind<RechargeShopItem>("ui://ShopWindow/RechargeItem");
    Package::Bind<ExchangeShopItem>("ui://ShopWindow/ExchangeItem");
    Package::Bind<MonthCardItem>("ui://ShopWindow/cmptMonthCard");
    Package::Bind<AccumulateRechargeItem>("ui://ShopWindow/CmptTotalRecharge");
    ui.Register<ShopWindow>(WindowPage::ShopWindow);
    ui.Register<ShopItemBuyWindow>(EnforceWindowPage::ShopItemBuyWindow);
    ui.Register<ShopGiftItemBuyWindow>(EnforceWindowPage::ShopGiftItemBuyWindow);
    ui.Register<GiftBagWindow>(EnforceWindowPage::GiftBagWindow);
    ui.Register<QuickPurchaseWindow>(EnforceWindowPage::QuickPurchaseWindow);
    ui.Register<QuickGoToShopWindow>(EnforceWindowPage::QuickGoToShopWindow);
    ui.Register<BagextensionWindow>(EnforceWindowPage::BagextensionWindow);
    // Only costumes are sold under their own number.
    ResAddComponent::Buy = [](int item) { GotoBuyEntrance(item, item); };
}

void RegisterShopReplies(MessageDispatcher& dispatcher) {
    ServerPayData::Register(dispatcher);
    ServerGiftShop::Register(dispatcher);
    GiftBagWindow::Register(dispatcher);
}

static void OpenFor(EnforceWindowPage page, int what) {
    UIManager::Instance()->OpenEnforceWindow(page, std::make_shared<IntArg>(what));
}

// Runs while static objects are set up, before main, so it must not lean on other files' static
// objects. The plus turns each lambda into a plain function pointer. A script may leave out the
// good, which then becomes -1.
static const auto binding =
    ScriptModule("UIManager")
        .Function(
            "GotoBuyEntrance", +[](int item, const std::optional<int>& good) { GotoBuyEntrance(item, good.value_or(-1)); })
        .Function(
            "GotoBuyExternBag", +[](int bag) { OpenFor(EnforceWindowPage::BagextensionWindow, bag); })
        .Function(
            "ShowQuickGoToShopWarning", +[](int item) { OpenFor(EnforceWindowPage::QuickGoToShopWindow, item); });

}  // namespace Orvane
