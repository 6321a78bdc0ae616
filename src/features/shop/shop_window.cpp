/*
 * Runs the shop page: upper tabs by shopname, lower tabs for the shops that share one, and a shelf
 * that holds goods or recharge offers. Choices flow downward: ShowNames fills the upper tabs and
 * calls ShowShops, which fills the lower ones and calls Open, which makes one shop current and
 * asks for or shows its contents. Answers return as events, and their handlers test the current
 * shop before they draw. The shop data is shared with others, so its ShopId has to match the shown
 * shop before goods or a countdown taken from it appear.
 */
#include "shop/shop_window.h"

#include <algorithm>
#include <map>

#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/shop/server_shop_data.h"
#include "data/shop/shop_window_args.h"
#include "data/time_data_tool.h"
#include "data/unlock/unlock_rules.h"
#include "engine/script/class.h"
#include "shop/server_gift_shop.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

ServerShopData& Goods() {
    return ServerData<ServerShopData>();
}

bool IsCharge(const ShopData& shop) {
    return shop.shopclienttype == static_cast<int>(ShopClientType::Charge);
}

}  // namespace

void ShopWindow::OnInit() {
    for (const char* package : {"UIRes/EquipIcon", "UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/FashionPicture", "UIRes/PublicUI"})
        AddPackage(package);
    Build("UIRes/ShopWindow", "ShopWindow");
    auto shelf = Panel().Get<Component>("goodsShelveComponent");
    // Kept before OnShown stretches the shelf. Each showing computes from this height, so the
    // extra room doesn't add up.
    shelfHeight = shelf->Height();
    goods.Init(shelf);
    recharge.Init(shelf, Panel().Get<Component>("ChooseCurrency"), [this] { OpenRecharge(); });
    Panel().Get<List>("shop1List")->OnClickItem(Named(&ShopWindow::OnName, "OnShop1Click"));
    Panel().Get<List>("shop2List")->OnClickItem(Named(&ShopWindow::OnShop, "OnShop2Click"));
    OnTap("ShopWindow/returnButton", &ShopWindow::OnBack, "OnBack");
    OnTap("ShopWindow/shopRefresh", &ShopWindow::OnRefresh, "OnRefreshClick");
    OnTap("ShopWindow/goodsShelveComponent/now", &ShopWindow::OpenRecharge, "OnNow");
}

void ShopWindow::OnShown() {
    PageWindow::OnShown();
    // A higher screen has room for more rows.
    Panel().Get("goodsShelveComponent")->SetHeight(shelfHeight + Stage::Root()->Height() - Stage::designHeight);
    // An answer to a purchase takes the same way as a fresh list of goods: the whole shelf is
    // drawn again.
    events.On(MessageDefine::OnShopInfoRET, this, &ShopWindow::OnGoods, "ShopWindow.OnShopInfoRET");
    events.On(MessageDefine::OnShopBuyRET, this, &ShopWindow::OnGoods, "ShopWindow.OnShopBuyRET");
    events.On(MessageDefine::OnGiftPackShop, this, &ShopWindow::OnGiftPacks, "ShopWindow.OnGiftPackShop");
    events.On(MessageDefine::OnCurrencyExchange, this, &ShopWindow::OnPaid, "ShopWindow.OnCurrencyExchange");
    events.On(MessageDefine::OnMonthCardRefresh, this, &ShopWindow::OnPaid, "ShopWindow.OnMonthCardRefresh");
    events.On(MessageDefine::OnRefreshAccumulate, this, &ShopWindow::OnPaid, "ShopWindow.OnRefreshAccumulate");
    // Makes a notice handler for one of the two tab lists. It looks up the tabs when the notice
    // comes, not now, so it still works after they have been refilled, and lights each tab whose
    // key equals the node's first parameter.
    auto mark = [this](const char* list, auto isTab) {
        return [this, list, isTab](bool lit, NoticeNode& node) {
            auto tabs = Panel().Get<List>(list);
            for (int i = 0; i < tabs->ChildCount(); ++i)
                if (auto* tab = dynamic_cast<Component*>(tabs->GetChildAt(i)); tab && isTab(static_cast<size_t>(i), node.params.front()))
                    tab->Get("redDot")->SetVisible(lit);
        };
    };
    // Several rows may share a shopname, but its tab needs one notice: names 5, 5, 7 give two
    // registrations.
    std::vector<int> marked;
    for (const ShopData& row : Tables::Get<ShopDataSet>().shopList) {
        if (std::ranges::find(marked, row.shopname) == marked.end()) {
            marked.push_back(row.shopname);
            RegNotice(mark("shop1List", [this](size_t tab, int name) { return tab < names.size() && names[tab] == name; }),
                      LDotShopFirstIndex, {row.shopname});
        }
        if (row.shoptag)
            RegNotice(mark("shop2List", [this](size_t tab, int tag) { return tab < shops.size() && shops[tab]->shoptag == tag; }),
                      LDotShopSecondIndex, {row.shoptag});
    }
    SetUpdateNotice();
}

void ShopWindow::InitData(EventArgs* args) {
    auto* wanted = As<ShopWindowArgs>(args);
    // Only a positive number names a good; GotoBuyEntrance passes -1 when there is none.
    goods.showGoodId = wanted && wanted->goodId > 0 ? wanted->goodId : 0;
    // If no shop is unlocked, nothing below sets this again, and null makes Sells and IsGifts
    // false.
    shop = nullptr;
    ShowNames(wanted ? wanted->shopId : -1);
}

void ShopWindow::Refresh() {
    // Somebody else may have looked at another shop meanwhile.
    if (shop && Goods().ShopId() != shop->id) return Open(*shop);
    // What came while another page stood in front.
    if (goods.IsFilled()) OnGoods();
    OnGiftPacks();
    OnPaid();
}

void ShopWindow::ShowNames(int shopId) {
    std::map<int, int> byOrder;
    int wanted = 0;
    for (const ShopData& row : Tables::Get<ShopDataSet>().shopList) {
        if (UnlockRules::ShopIsLock(row)) continue;
        // Whole division groups the rows: orders 21 and 25 both give key 2 and so one tab, named
        // by the later row. The map also sorts the tabs.
        byOrder[row.order / 10] = row.shopname;
        if (row.id == shopId) wanted = row.shopname;
    }
    names.clear();
    auto tabs = Panel().Get<List>("shop1List");
    for (auto [order, name] : byOrder) names.push_back(name);
    tabs->Fill(names, [](Component& tab, int name) {
        tab.SetText(Describe(name));
        tab.Get("redDot")->SetVisible(false);
    });
    auto chosen = std::ranges::find(names, wanted);
    // Has to come before ShowShops, which reads the selected tab. A shop that is locked or unknown
    // leads to the first tab.
    tabs->SetSelectedIndex(chosen == names.end() ? 0 : static_cast<int>(chosen - names.begin()));
    ShowShops(shopId);
}

void ShopWindow::ShowShops(int shopId) {
    recharge.CloseChooser();
    // A selection of -1 turns into a huge number here, so the one comparison with names.size()
    // below covers both no selection and no tabs.
    const auto name = static_cast<size_t>(Panel().Get<List>("shop1List")->SelectedIndex());
    shops.clear();
    auto tabs = Panel().Get<List>("shop2List");
    if (name >= names.size()) return tabs->RemoveChildrenToPool(), goods.Clear();
    for (const ShopData& row : Tables::Get<ShopDataSet>().shopList)
        if (row.shopname == names[name] && !UnlockRules::ShopIsLock(row)) shops.push_back(&row);
    // Shops of equal order keep their order from the table.
    std::ranges::stable_sort(shops, {}, &ShopData::order);
    auto wanted = std::ranges::find(shops, shopId, &ShopData::id);
    size_t chosen = wanted == shops.end() ? 0 : static_cast<size_t>(wanted - shops.begin());
    // A single shop needs no lower tabs, so the list is filled with nothing and `chosen` can only
    // be 0.
    tabs->Fill(shops.size() > 1 ? shops : decltype(shops)(), [](Component& tab, const ShopData* shop) {
        tab.SetText(Describe(shop->shoptag));
        tab.SetIcon(shop->icon.empty() ? "" : UITool::GetShopIcon(shop->icon));
        tab.Get("redDot")->SetVisible(false);
    });
    if (shops.size() > 1) tabs->SetSelectedIndex(static_cast<int>(chosen));
    // Before the prices are shown.
    if (names[name] == ShopId::Charge) recharge.SettleMoney();
    Open(*shops[chosen]);
    // Comes after both lists are filled, because filling hides every red dot.
    SetUpdateNotice();
}

void ShopWindow::OnName(EventContext&) {
    goods.showGoodId = 0;
    // -1 asks for no particular shop, so the first one under the name opens.
    ShowShops(-1);
}

void ShopWindow::OnShop(EventContext& context) {
    goods.showGoodId = 0;
    const auto index = static_cast<size_t>(Panel().Get<List>("shop2List")->ChildIndex(context.item.Get()));
    if (index < shops.size()) Open(*shops[index]);
}

void ShopWindow::Open(const ShopData& wanted) {
    // Set first: ShowCountdown and the handlers of the answers judge by it.
    shop = &wanted;
    auto bar = Panel().Get<ResourceBar>("TopGoods");
    bar->Clear();
    for (int item : shop->showcurrency) bar->Add(item);
    // The page is the type, plus 2 for a shop with a tag: type 1 gives 1 without a tag and 3 with
    // one. The pages stay apart only while types are 0 or 1.
    Panel().GetController("shopType")->SetIndex(shop->shoptype + (shop->shoptag ? 2 : 0));
    goods.Clear();
    ShowCountdown();
    // Ordinary goods are drawn later by OnGoods, when the server has answered. Of the charge
    // shops, gift packs wait for OnGiftPacks, and the others are shown at once.
    if (!IsCharge(*shop)) return Goods().SendMsgShopInfo(shop->id);
    Goods().Open(*shop);
    if (IsGifts()) return ServerGiftShop::RequireData();
    recharge.Show(shop->shoptag);
}

void ShopWindow::OpenRecharge() {
    // Goes through ShowNames rather than Open, so that both rows of tabs follow. Without an
    // unlocked recharge shop nothing happens.
    for (const ShopData& row : Tables::Get<ShopDataSet>().shopList)
        if (row.shoptag == ShopId::Recharge && !UnlockRules::ShopIsLock(row)) return ShowNames(row.id);
}

bool ShopWindow::Sells() const {
    return shop && !IsCharge(*shop) && Goods().ShopId() == shop->id;
}

bool ShopWindow::IsGifts() const {
    return shop && shop->shopname == ShopId::GiftPack;
}

void ShopWindow::OnGoods() {
    if (!Sells()) return;
    goods.ShowGoods();
    const RandomShopRefreshData* price = Goods().GetRefreshData();
    // A shop without refresh data gets currency 0 and price 0, which replaces the cost of the shop
    // shown before.
    Panel().Get<ResourcesComponent>("refreshCost")->Init(price ? price->currency : 0, price ? price->price : 0);
    ShowCountdown();
}

void ShopWindow::OnGiftPacks() {
    if (IsGifts()) goods.ShowGiftPacks();
}

void ShopWindow::OnPaid() {
    if (shop && IsCharge(*shop) && !IsGifts()) recharge.Redraw();
}

void ShopWindow::Update() {
    constexpr int pause = 30;
    if (++frames % pause) return;
    ShowCountdown();
    // HasCome is asked on every pass, whichever shop is shown, because it stands ahead of the &&
    // chain.
    if (const bool day = newDay.HasCome(); IsGifts() && (ServerData<ServerGiftShop>().HasTurned() || day)) ServerGiftShop::RequireData();
    const int64_t end = Goods().RefreshTime();
    // `renewed` allows one request for each end of a countdown. Without it the same request would
    // go out every 30 frames until a new end arrived. An end of 0 means there is nothing to wait
    // for.
    if (!Sells() || !end || end >= TimeDataTool::GetCurrentTimeAsLong() || renewed == end) return;
    renewed = end;
    Goods().SendMsgShopInfo(shop->id);
}

void ShopWindow::ShowCountdown() {
    auto left = TimeDataTool::GetDateTime(Goods().RefreshTime()) - TimeDataTool::GetCurrentTime();
    const bool runs = Sells() && left > TimeDataTool::Span(0);
    Panel().Get("countdown")->SetText(runs ? TimeDataTool::GetTimeSpanShow(left) : "00:00:00");
}

void ShopWindow::OnRefresh() {
    const RandomShopRefreshData* price = Sells() ? Goods().GetRefreshData() : nullptr;
    const IItem* money = price ? ItemSetMsgCtrl::GetItemTableData(price->currency) : nullptr;
    // Covers three cases at once: the data is about another shop, the shop has no refresh price,
    // or the currency isn't in the tables.
    if (!money) return;
    // The answer keeps the shop's id, not the window, so it refreshes the shop whose price was
    // asked even if another one is shown by then.
    UIManager::Instance()->ShowWarning(LocalizedDataTool::GetStringWithFormat("SHOP_REFRESH", price->price, Describe(money->GetName())),
                                       [id = shop->id] { Goods().SendMsgShopInfo(id, true); });
}

void ShopWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage();
}

SCRIPT_ARGS_OF(WinPageArgs, ShopWindowArgs, shopId, goodId)

}  // namespace Orvane
