#include "shop/shop_windows.h"

#include "data/hero/collection_args.h"
#include "data/hero/fashion_tables.h"
#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/shop/shop_window_args.h"
#include "engine/script/class.h"
#include "shop/bag_extension_window.h"
#include "shop/quick_purchase_window.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"

namespace Orvane {

void GotoBuyEntrance(int itemId, int goodId) {
    constexpr int shopPage = 2;
    const auto& ways = Tables::Get<MaterialDataSet>().materialBuyList;
    const MaterialBuyData* way = ways.Find(itemId);
    if (!way) way = ways.Find(ItemSetMsgCtrl::GetItemType(itemId));
    if (!way) return;
    UIManager& ui = *UIManager::Instance();
    if (way->buyEntrance != shopPage) {
        ui.OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(itemId));
        return;
    }
    if (!ui.IsRegistered(WindowPage::ShopWindow)) {
        // Costumes are also sold where they are shown.
        const HeroFashionMainTableData* costume = Tables::Get<HeroFashionDataSet>().HeroFashionMainList.Find(itemId);
        if (!costume) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
        auto args = std::make_shared<HeroFashionArgs>();
        args->from = FormSysEnum::Shop;
        args->fasionId = costume->id;
        args->heroGroup = costume->herogroupid;
        ui.OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, args);
        return;
    }
    EventSystem::Instance()->PostEvent(MessageDefine::OnQuickIntoShop);
    ui.CloseEnforceWindow();
    ui.GoToPage(WindowPage::ShopWindow, std::make_shared<ShopWindowArgs>(way->param, way->isgoods == 1 ? goodId : -1));
}

void RegisterShopWindows(UIManager& ui) {
    ui.Register<QuickPurchaseWindow>(EnforceWindowPage::QuickPurchaseWindow);
    ui.Register<QuickGoToShopWindow>(EnforceWindowPage::QuickGoToShopWindow);
    ui.Register<BagextensionWindow>(EnforceWindowPage::BagextensionWindow);
    // Only costumes are sold under their own number.
    ResAddComponent::GotoBuyEntrance = [](int item) { GotoBuyEntrance(item, item); };
}

SCRIPT_ARGS_OF(WinPageArgs, ShopWindowArgs, shopId, goodId)

}  // namespace Orvane
