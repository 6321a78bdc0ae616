/*
 * Runs the shop room: two lists of goods, a details pane, a paid refresh, and a picker for the
 * item to give up when the bag is full. SetData copies the room's state into `shop`, and Redraw
 * rebuilds the view from it. Taps only send requests; stock and bag change when a reply event
 * arrives, edits `shop` and redraws. The "type" page records which list the selection is in, and
 * OnBuy goes by it, so both selection handlers must keep page and lists in step.
 */
#include "secret_area/shop_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "platform/clock.h"
#include "secret_area/halidom_widgets.h"
#include "secret_area/halidom_windows.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/battle_item_box.h"
#include "widgets/beside_items.h"
#include "widgets/holding.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr float keeperScale = 110;

const SecretareaDataSet& Islands() {
    return Tables::Get<SecretareaDataSet>();
}

// The currency comes from the server data at each call, so prices, refresh cost and the player's
// own amount are shown in the same one.
int Money() {
    return ServerData<ServerSecretData>().secretarea_battle_moneyid;
}

/// Only the first one has been bought.
void TakeOne(google::protobuf::RepeatedField<int>& stock, int id) {
    // Stock may hold an id twice: taking 5 from 5, 7, 5 leaves 7, 5. An id that isn't there
    // changes nothing.
    auto found = std::ranges::find(stock, id);
    if (found != stock.end()) stock.erase(found);
}

}  // namespace

void BattleShopItem::Init(const SecretareaItemTableData& item, bool owned) {
    SetOwned(owned);
    SetIcon(UITool::GetItemIcon(item.secrectitemicon));
    Get("n18")->SetText(Describe(item.secrectitemname));
    Get<ResourcesComponent>("resourcesComponent")->Init(Money(), item.price, true);
}

void SecretAreaShopWindow::OnInit() {
    AddPackage("UIRes/MaterialIcon");
    Build("UIRes/SecretAreaWindow", "ShopRoomNewWindow");
    Get<List>("goodsList")->OnClickItem(Named(&SecretAreaShopWindow::OnSelectHalidom, "OnSelectHalidom"));
    Get<List>("itemGoodsList")->OnClickItem(Named(&SecretAreaShopWindow::OnSelectItem, "OnSelectItem"));
    Get<List>("cmptbattleitemChange/listBattleItem/battleItemList")
        ->OnClickItem(Named(&SecretAreaShopWindow::OnSelectReplace, "OnSelectReplace"));
    OnTap("cmptbattleitemChange/touch", &SecretAreaShopWindow::OnCloseReplace, "OnCloseReplace");
    TapsBesideItemsMean(Get("cmptbattleitemChange/touch"), *Get<List>("cmptbattleitemChange/listBattleItem/battleItemList"));
    OnTap("shopRefresh", &SecretAreaShopWindow::OnRefresh, "OnRefresh");
    OnTap("buyButton", &SecretAreaShopWindow::OnBuy, "OnBuy");
    OnTap("closeButton", &SecretAreaShopWindow::OnLeave, "OnLeave");
    OnTap("btnHalidomChange", &SecretAreaShopWindow::OnAdjust, "OnAdjust");
    if (Ref<SceneObject> keeper = UITool::CreateSpine(ConstantDataTool::GetStrVal("secretarea_shoproom_spine"), 0)) {
        keeper->SetScale({keeperScale, keeperScale, 0});
        Get<Graph>("spine/pos")->SetNativeObject(std::make_shared<MaterialGoWrapper>(keeper));
    }
    isProtectWindow = true;
}

void SecretAreaShopWindow::RegisterEvent() {
    events.On(MessageDefine::OnSecretAreaRefreshShopRET, this, &SecretAreaShopWindow::OnSecretAreaRefreshShopRET,
              "SecretAreaShopWindow.OnSecretAreaRefreshShopRET");
    events.On(MessageDefine::OnSecretAreaBuyHalidomRET, this, &SecretAreaShopWindow::OnSecretAreaBuyHalidomRET,
              "SecretAreaShopWindow.OnSecretAreaBuyHalidomRET");
    events.On(MessageDefine::OnAttrRefresh, this, &SecretAreaShopWindow::ShowRes, "SecretAreaShopWindow.ShowRes");
}

// Arguments of another type leave the earlier `shop` and `end` in place, and the window is still
// redrawn from them. The time left is stored as an end point on the unscaled clock, so it needs no
// counting down here; OnAdjust turns it back into a remainder.
void SecretAreaShopWindow::SetData(EventArgs* args) {
    if (auto* given = As<SecretAreaShopWindowArgs>(args)) {
        shop = *given;
        end = Clock::UnscaledNow() + shop.remainTime;
    }
    Redraw();
    for (const char* list : {"goodsList", "itemGoodsList"}) Get<List>(list)->ScrollToView(0);
}

// The order matters: ShowItemList looks at the halidom list that ShowGoodsList has just filled to
// decide whether it should select something itself. Closing the picker first means that a purchase
// or refresh reply also puts it away.
void SecretAreaShopWindow::Redraw() {
    OnCloseReplace();
    ShowGoodsList();
    ShowItemList();
    ShowRes();
}

void SecretAreaShopWindow::ShowGoodsList() {
    auto list = Get<List>("goodsList");
    list->Fill(shop.shopinfo.goods(), [](HalidomShopItem& item, int id) {
        const auto* row = Islands().GetHalidom(id);
        if (row) item.Init(*row, false);
        // ChosenIn reads this id back from the selected child. It must be stored as an int, since
        // the cast there yields null for another type.
        item.data = id;
        return row != nullptr;
    });
    if (list->ChildCount() == 0) return;
    // Setting the index is followed by a direct call to the handler, which sets the page and fills
    // the details. A redraw therefore returns to the first halidom, whatever was selected before.
    list->SetSelectedIndex(0);
    OnSelectHalidom();
}

void SecretAreaShopWindow::ShowItemList() {
    auto list = Get<List>("itemGoodsList");
    list->Fill(shop.shopinfo.items(), [](BattleShopItem& item, int id) {
        const auto* row = Islands().GetSecretItem(id);
        if (row) item.Init(*row, false);
        item.data = id;
        return row != nullptr;
    });
    // Halidoms come first: if there are some, ShowGoodsList has already made the selection. Only
    // without them is the first item selected, and with both lists empty the page becomes Nothing,
    // on which OnBuy sends no request.
    if (Get<List>("goodsList")->ChildCount() > 0) return;
    if (list->ChildCount() == 0) return Pages("type")->SetIndex(Nothing);
    list->SetSelectedIndex(0);
    OnSelectItem();
}

void SecretAreaShopWindow::ShowRes() {
    const SecretAreaShopInfo& stock = shop.shopinfo;
    // With a maximum of 3 and 1 refresh used, this gives 2 and the text reads "2/3". At 0 or less
    // the button turns grey.
    int left = stock.maxrefreshtime() - stock.refreshtime();
    Get<ResourcesComponent>("haveRes")->Init(Money(), ServerData<ServerBagData>().GetItemCount(Money()));
    Get<ResourcesComponent>("shopRefresh/n3")->Init(Money(), stock.shoprefreshcost(), true);
    Get("remainder")->SetText(fmt::format("{}/{}", left, stock.maxrefreshtime()));
    Get("shopRefresh")->SetGrayed(left <= 0);
}

// The pointer form of any_cast returns null instead of throwing, so a missing child and data of
// another type both end as 0.
int SecretAreaShopWindow::ChosenIn(const char* name) const {
    auto list = Get<List>(name);
    Object* item = list->GetChildAt(list->SelectedIndex());
    const int* id = item ? std::any_cast<int>(&item->data) : nullptr;
    return id ? *id : 0;
}

// Clearing the other list keeps a single selection across both. The page is set before the id is
// looked up, so it changes even when no row is found.
void SecretAreaShopWindow::OnSelectHalidom() {
    Pages("type")->SetIndex(Halidom);
    Get<List>("itemGoodsList")->ClearSelection();
    int id = ChosenIn("goodsList");
    const ServerHalidomData* owned = ServerData<ServerSecretData>().GetHalidomInBag(id);
    const auto* row = Islands().GetHalidom(id);
    // A halidom the player already owns is shown from the server's record of it; otherwise the
    // table row is shown as an offer.
    if (row) Get<HalidomInfo>("halidomInfoComponent")->Init(owned ? ShownHalidom{*owned} : ShownHalidom::Offered(*row));
}

void SecretAreaShopWindow::OnSelectItem() {
    Pages("type")->SetIndex(Item);
    Get<List>("goodsList")->ClearSelection();
    const auto* row = Islands().GetSecretItem(ChosenIn("itemGoodsList"));
    if (!row) return;
    Get("cmptBattleItemInfo/title")->SetText(Describe(row->secrectitemname));
    Get("cmptBattleItemInfo/des/des")->SetText(Describe(row->secrectitemtext));
}

/// A slot whose thing no row has is empty.
bool SecretAreaShopWindow::CheckItemListHasSpace() const {
    auto slots = static_cast<size_t>(ConstantDataTool::GetIntVal("secretarea_item_bagspace"));
    return shop.itemList.size() < slots || std::ranges::any_of(shop.itemList, [](int id) { return !Islands().GetSecretItem(id); });
}

void SecretAreaShopWindow::OnBuy() {
    switch (Pages("type")->Index()) {
        case Halidom:
            if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaBuyHalidom>()) SendSecretAreaBuyHalidom(shop.serverId, ChosenIn("goodsList"));
            break;
        case Item:
            // A full bag sends nothing yet: the picker opens, and the purchase goes out from
            // OnSelectReplace with the slot to overwrite. With room left, the request names no
            // slot.
            if (!CheckItemListHasSpace()) return ShowItemReplaceCom();
            BuyItem({});
            break;
        default: break;
    }
}

void SecretAreaShopWindow::BuyItem(std::optional<int> replaces) {
    // Items wait on the same question type as halidoms, and one handler,
    // OnSecretAreaBuyHalidomRET, takes the results of both.
    if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaBuyHalidom>())
        SendSecretAreaBuyItem(shop.serverId, ChosenIn("itemGoodsList"), replaces);
}

void SecretAreaShopWindow::ShowItemReplaceCom() {
    Get("cmptbattleitemChange")->SetVisible(true);
    // The boxes are filled straight from `itemList`, so a box's position is also the position in
    // the bag that OnSelectReplace sends. Ids without a row pass null to the box.
    Get<List>("cmptbattleitemChange/listBattleItem/battleItemList")->Fill(shop.itemList, [](BattleItemBox& box, int id) {
        box.Init(Islands().GetSecretItem(id));
    });
}

void SecretAreaShopWindow::OnSelectReplace(EventContext& context) {
    int place = Get<List>("cmptbattleitemChange/listBattleItem/battleItemList")->ChildIndex(context.item.Get());
    // Slots count from 1 in the request: the third box has place 2 and is sent as 3. A tap outside
    // the list's children gives a negative place and is dropped, as is a tap that ended a hold on
    // the box.
    if (place >= 0 && !Holding::Ended(*context.item)) BuyItem(place + 1);
}

void SecretAreaShopWindow::OnCloseReplace() {
    Get("cmptbattleitemChange")->SetVisible(false);
}

void SecretAreaShopWindow::OnRefresh() {
    // The cost shown to the player goes along with the request. The new stock arrives in
    // OnSecretAreaRefreshShopRET.
    if (RoomQuestions::MayAsk<GameMessage_CRSecretAreaRefreshShop>())
        SendSecretAreaRefreshShop(shop.serverId, shop.shopinfo.shoprefreshcost());
}

/// The room closes it once everybody is ready.
void SecretAreaShopWindow::OnLeave() {
    SendReadyStartSecretArea(shop.serverId);
}

void SecretAreaShopWindow::OnAdjust() {
    UIManager& ui = *UIManager::Instance();
    if (ServerData<ServerSecretData>().halidomBag.empty()) return ui.ShowPopWarningByIndex("SECRETAREA_NOHAILDOM");
    // The bag window gets the time still left, not the original amount: with 60 at opening and 45
    // passed on the unscaled clock, it gets 15. The lower bound of 0 keeps an expired room from
    // passing a negative time.
    ui.OpenEnforceWindow(
        EnforceWindowPage::HalidomBagWindow,
        std::make_shared<HalidomBagWindowArgs>(shop.serverId, static_cast<float>(std::max(0., end - Clock::UnscaledNow()))));
}

void SecretAreaShopWindow::OnSecretAreaRefreshShopRET(EventArgs* args) {
    auto* reply = As<SecretAreaShopInfoArgs>(args);
    if (!reply) return;
    // Only the stock is replaced; the room's server id, the item bag and the end time stay as they
    // were.
    shop.shopinfo = reply->shopinfo;
    Redraw();
}

void SecretAreaShopWindow::OnSecretAreaBuyHalidomRET(EventArgs* args) {
    auto* bought = As<SecretAreaBuyHalidomArgs>(args);
    if (!bought) return;
    // The halidom part and the item part are checked separately, so a reply is handled by what it
    // carries and not by which button was pressed. The stock loses the bought id here, before
    // Redraw fills the lists again.
    if (bought->process.size() == 1) {
        TakeOne(*shop.shopinfo.mutable_goods(), bought->process.front().id);
        HalidomRewardWindow::Show(bought->process);
    }
    if (bought->itemid != 0) {
        TakeOne(*shop.shopinfo.mutable_items(), bought->itemid);
        auto slot = static_cast<size_t>(bought->newindex);
        // `newindex` counts from 1, and 0 or a number past the end means a new entry. With three
        // items, 3 overwrites itemList[2], while 4 is appended. The lower bound is tested on the
        // signed value, since 0 would otherwise turn `slot - 1` into a huge index.
        if (bought->newindex >= 1 && slot <= shop.itemList.size()) {
            shop.itemList[slot - 1] = bought->itemid;
        } else {
            shop.itemList.push_back(bought->itemid);
        }
        if (const auto* row = Islands().GetSecretItem(bought->itemid))
            UIManager::Instance()->ShowPopWarning(
                LocalizedDataTool::GetStringWithFormat("SECRETAREA_AWARD_EQUIP", Describe(row->secrectitemname)));
    }
    Redraw();
}

}  // namespace Orvane
