/*
 * Sells a fixed amount of one item at a price that depends on how many times it was bought
 * already, and has a second small window that tells when a currency is short. ShowOffer finds the
 * count and the matching price row, and ShowPrice draws them; OnOK relies on both. The offer is
 * worked out again whenever the player's attributes change, and the server's answer closes the
 * window if it concerns the item shown.
 */
#include "shop/quick_purchase_window.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/small_tables.h"
#include "engine/question.h"
#include "protocol/account.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/words.h"

namespace Orvane {

void QuickPurchaseWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/PublicUI"}) AddPackage(package);
    Build("UIRes/QuickPurchaseWindow", "QuickPurchaseWindow");
    OnTap("close", &QuickPurchaseWindow::CloseSelf, "OnClose");
    OnTap("btnOk", &QuickPurchaseWindow::OnOK, "OnOK");
}

void QuickPurchaseWindow::OnShown() {
    events.On(MessageDefine::OnBuyStaminaRET, this, &QuickPurchaseWindow::OnBuyStaminaRET, "QuickPurchaseWindow.OnBuyStaminaRET");
    events.On(MessageDefine::OnAttrRefresh, this, &QuickPurchaseWindow::ShowOffer, "QuickPurchaseWindow.ShowOffer");
    OpenAnim();
}

void QuickPurchaseWindow::SetData(EventArgs* args) {
    auto* given = As<IntArg>(args);
    // A null item isn't handled here; ShowOffer closes the window for it.
    item = given ? ItemSetMsgCtrl::GetItemTableData(given->intValue) : nullptr;
    ShowOffer();
}

/// Each purchase of a day is dearer than the one before. A new day begins anew.
void QuickPurchaseWindow::ShowOffer() {
    auto* hub = ServerDataManager::Instance();
    // Cleared first, so that no row of an earlier item or count stays in use when the search finds
    // nothing.
    price = nullptr;
    bought = item && hub ? hub->playerData.GetCurrenyBuyTimes(item->GetItemId()) : -1;
    if (bought < 0) return CloseSelf();
    const int id = item->GetItemId();
    const auto& prices = Tables::Get<StaminaDataSet>();
    // Both ends of a row's range belong to it. With rows for 0 to 2 and 3 to 5, three purchases
    // made pick the second row, which prices the fourth.
    auto row = std::ranges::find_if(prices.StaminaBuyList,
                                    [&](const StaminaBuy& one) { return one.materialid == id && one.min <= bought && bought <= one.max; });
    // Points into the table's own list, so the row isn't owned here.
    if (row != prices.StaminaBuyList.end()) price = &*row;

    // Stamina is given by the player's level, even if no price row was found; other items take the
    // amount from their row. Without one it is 0, and the description is then the name alone.
    int amount = id == CommonEnum::StaminaId ? prices.GetBuyStamina(hub->playerData.Level()) : price ? price->manual_add : 0;
    Get<IconItem>("icon")->Init(id, 0, false, false);
    Get("des")->SetText(amount ? LocalizedDataTool::GetStringWithFormat("QUICKPURCHASE_DES", amount, Describe(item->GetName()))
                               : Describe(item->GetName()));
    ShowPrice();
}

// Without a price row it only sets the pages and disables the button. A buylimit of 0 means no
// limit.
void QuickPurchaseWindow::ShowPrice() {
    Pages("sold")->SetPage(price ? "yes" : "no");
    Pages("c1")->SetPage(price && price->buylimit ? "hasLimit" : "Nolimit");
    Get("btnOk")->SetEnabled(price != nullptr);
    if (!price) return;
    const IItem* currency = ItemSetMsgCtrl::GetItemTableData(price->currency);
    for (const char* icon : {"loader2", "loader3"}) Get(icon)->SetIcon(currency ? UITool::GetResourceIcon(currency->GetIcon()) : "");
    int64_t owned = ServerData<ServerBagData>().GetItemCount(price->currency);
    Get("number")->SetText(Grouped(price->price));
    Get("number2")->SetText(Grouped(owned));
    // Only marks the shortage; the button stays enabled, and OnOK deals with it.
    Pages("short")->SetPage(owned < price->price ? "yes" : "no");
    // With a limit of 5, the fifth purchase made already switches to the full page.
    Pages("limit")->SetPage(price->buylimit && bought >= price->buylimit ? "time_max" : "time");
    Get("already")->SetText(std::to_string(bought));
    Get("timeLimit")->SetText(std::to_string(price->buylimit));
    LineUp(*ContentPane(), {"already", "of", "timeLimit"}, 736, 140, 3);
}

void QuickPurchaseWindow::OnOK() {
    if (!price) return;
    // Asked before the money, so a player who has used up his purchases isn't sent to get more
    // currency.
    if (price->buylimit && bought >= price->buylimit) return UIManager::Instance()->ShowPopWarningByIndex("GIFTPACK_TIMES_OUT");
    // The way to more of the currency opens above; this window goes from under it.
    if (!CheckMaterialIsFull(price->currency, price->price, true)) return CloseSelf();
    GameMessage::GameMessage_CGBuyStamina request;
    request.set_itemid(item->GetItemId());
    AskOnce(request, std::make_shared<int>(item->GetItemId()));
}

void QuickPurchaseWindow::OnBuyStaminaRET(EventArgs* args) {
    auto* answered = As<IntArg>(args);
    const IItem* sold = answered ? ItemSetMsgCtrl::GetItemTableData(answered->intValue) : nullptr;
    // The success is told even when the answer concerns another item than the one shown.
    if (sold)
        UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("BUY_STAMINA_SUCCESS", Describe(sold->GetName())));
    // It may have been asked for before the player opened this offer.
    if (sold != item) return ShowPrice();
    CloseSelf();
}

void QuickGoToShopWindow::OnInit() {
    Build("UIRes/WarningWindowA", "NoMoney");
    // Both buttons just close the window; nothing is bought from here.
    for (const char* button : {"btnQuickBuy", "btnCancel"}) OnTap(button, &QuickGoToShopWindow::CloseSelf, "OnCloseButton");
}

void QuickGoToShopWindow::SetData(EventArgs* args) {
    auto* given = As<IntArg>(args);
    const IItem* item = given ? ItemSetMsgCtrl::GetItemTableData(given->intValue) : nullptr;
    // Without a known item the texts stay as they were.
    if (!item) return;
    std::string name = Describe(item->GetName());
    Get("title")->SetText(name);
    Get("content")->SetText(LocalizedDataTool::GetStringWithFormat("CURRENCY_NOTENOUGH_DES", name));
}

}  // namespace Orvane
