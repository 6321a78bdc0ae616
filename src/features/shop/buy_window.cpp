/*
 * Drives the windows in which the player buys a shop good or a gift parcel, on a shared base that
 * keeps the chosen number and asks its subclass for price, stock, yield and sending. SetData
 * stores the item, fills the page and chooses one piece; the buttons then move the number within
 * what money, stock and the server's cap allow. Buying checks the sale, the money and the bags in
 * that order before anything is sent. The window stays open after sending, until an event bound in
 * OnShown closes it or draws it afresh.
 */
#include "shop/buy_window.h"

#include <algorithm>
#include <utility>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/shop/recharge_tables.h"
#include "data/social/social_tables.h"
#include "engine/script/class.h"
#include "shop/shop_items.h"
#include "toolkit/list.h"
#include "toolkit/text_field.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/bag_check.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/quality_frame.h"
#include "widgets/shop_price.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

constexpr int mostAtOnce = 9999;  // the server takes no more

// Hands out a reference into the table, or to one static empty list when the box is unknown, so
// the reference never points at a temporary.
const std::vector<RewardItem>& InBox(int box) {
    static const std::vector<RewardItem> nothing;
    const DropBoxTableData* row = Tables::Get<DropDataSet>().dropBoxlist.Find(box);
    return row ? row->showList : nothing;
}

}  // namespace

void BuyWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/EquipIcon", "UIRes/HeroIcon", "UIRes/PublicUI"}) AddPackage(package);
    Build("UIRes/ShopWindow", "ShopItemBuyWindow");
    for (const char* way : {"bgBlack", "close"}) OnTap(way, &BuyWindow::CloseSelf, "OnClose");
    OnTap("buyButton", &BuyWindow::OnBuy, "OnBuy");
    OnTap("numSelect/reduceButton", &BuyWindow::OnReduce, "OnReduce");
    OnTap("numSelect/addButton", &BuyWindow::OnAdd, "OnAdd");
    OnTap("numSelect/MaxButton", &BuyWindow::OnMax, "OnMax");
}

void BuyWindow::Update() {
    constexpr int pause = 30;
    // Counts frames, not time: at 60 frames a second ShowTime runs twice a second, at 30 only
    // once.
    if (++frames % pause == 0) ShowTime();
}

int64_t BuyWindow::Owned() const {
    return ServerData<ServerBagData>().GetItemCount(GetPrice().money);
}

// Takes the smallest of what the money pays for, the server's cap and what is left. With 1050
// owned at a price of 100 that is 10, or 3 when only 3 are left. A price of 0 or less gives 0 and
// so never reaches the division. The cap is applied in 64 bits, so the result fits an int.
int BuyWindow::GetMaximum() const {
    const int price = GetPrice().now, left = GetLeft();
    int64_t most = price > 0 ? std::min<int64_t>(Owned() / price, mostAtOnce) : 0;
    return static_cast<int>(left < 0 ? most : std::min<int64_t>(most, left));
}

// Stores the number unchecked; the callers keep it within its bounds.
void BuyWindow::Choose(int number) {
    num = number;
    ShowCost();
}

void BuyWindow::ShowCost() {
    const Price price = GetPrice();
    // Widened before multiplying: 300000 times 9999 is 2999700000, more than an int holds.
    const int64_t now = int64_t{price.now} * num, usual = int64_t{price.usual} * num;
    Get("numSelect/buyNum")->SetText(std::to_string(num));
    // The last argument is the reduced total, or 0 when there is no discount to show.
    Get<ShopResComponent>("buyButton/cost")->Init(price.money, usual, now == usual ? 0 : now);
}

void BuyWindow::ShowContents(const std::vector<RewardItem>& common, const std::vector<RewardItem>& mail, bool quantity) {
    for (auto [name, items] : {std::pair("packageGoods/commonPackage", &common), {"packageGoods/mailPackage", &mail}}) {
        // The address tells which list is being filled, so a row knows whether it comes by mail
        // even if both lists hold the same items.
        Get<List>(name)->Fill(*items, [&](ShopPackageItem& row, const RewardItem& item) { row.Init(item, items == &mail); });
    }
    // 0 shows the common list, 1 the mail list, 2 both.
    Get<Component>("packageGoods")->GetController("package")->SetIndex(mail.empty() ? 0 : common.empty() ? 1 : 2);
    // The flag adds one to an even page: 0 for nothing inside, 1 for a number selector alone, 2
    // for contents alone, 3 for contents and selector.
    Pages("goodsType")->SetIndex((common.empty() && mail.empty() ? 0 : 2) + quantity);
}

void BuyWindow::OnReduce() {
    // Going down isn't measured against GetMaximum, so a number that has become too dear can still
    // be lowered step by step.
    if (CanBuy() && num > 1) Choose(num - 1);
}

// Success needs a number that is both higher and within GetMaximum; whatever fails gets a reason.
// The limits on the count are tested before money: with 3 chosen and 3 left the player hears about
// the count, with 3 chosen, 10 left and money for 3 he hears about the money.
void BuyWindow::Raise(int to) {
    if (!CanBuy()) return;
    if (to > num && to <= GetMaximum()) return Choose(to);
    const int left = GetLeft();
    if (num >= mostAtOnce || (left >= 0 && num >= left)) return UIManager::Instance()->ShowPopWarningByIndex("SHOP_TIMES_NOTENOUGH");
    SayMoneyIsShort();
}

void BuyWindow::OnMax() {
    // Less than chosen, when the price has risen or money has gone meanwhile.
    const int most = GetMaximum();
    // With 8 chosen and 5 possible it goes down to 5. A maximum of 0 goes to Raise, which can't
    // choose it, as num is at least 1, and so only gives the reason.
    CanBuy() && most > 0 && most < num ? Choose(most) : Raise(most);
}

void BuyWindow::OnBuy() {
    // Has to come first: IsOver, GetYield and Send of the subclasses use their item without
    // testing it for null.
    if (!CanBuy()) return;
    if (IsOver()) return UIManager::Instance()->ShowPopWarningByIndex("GIFTPACK_EXPIRE");
    const Price price = GetPrice();
    // The way to more of the currency opens above; this window goes from under it.
    if (!CheckMaterialIsFull(price.money, int64_t{price.now} * num, true)) return CloseSelf();
    if (CheckHeroBagAndEquipBag(GetYield(), true)) return CloseSelf();
    Send(num);
}

// --- Goods

void ShopItemBuyWindow::OnShown() {
    BuyWindow::OnShown();
    events.On(MessageDefine::OnShopBuyRET, this, &ShopItemBuyWindow::OnShopBuyRET, "ShopItemBuyWindow.OnShopBuyRET");
    events.On(MessageDefine::OnShopInfoRET, this, &ShopItemBuyWindow::OnShopInfoRET, "ShopItemBuyWindow.OnShopInfoRET");
}

void ShopItemBuyWindow::SetData(EventArgs* args) {
    auto* given = As<ShopItemBuyWindowArgs>(args);
    good = given ? given->shopItem : nullptr;
    // Other arguments leave good null, and Show would dereference it.
    if (!CanBuy()) return;
    Show();
    // Show has drawn a cost already, by way of ShowTime, with the number left from before. This
    // starts again at one.
    Choose(1);
}

// While good 12 is shown, an answer for good 7 only redraws the cost; an answer for 12, or one
// without a number, closes the window.
void ShopItemBuyWindow::OnShopBuyRET(EventArgs* args) {
    auto* sold = As<IntArg>(args);
    if (good && sold && sold->intValue != good->id) return ShowCost();
    CloseSelf();
}

// Looks the good up again by its id and takes the object from the new list, so that price and
// stock are the current ones. A good that is no longer sold closes the window.
void ShopItemBuyWindow::OnShopInfoRET() {
    const auto& goods = ServerData<ServerShopData>().ItemList();
    auto same = std::ranges::find_if(goods, [this](const auto& one) { return good && one->id == good->id; });
    if (same == goods.end()) return CloseSelf();
    good = *same;
    Show();
    // Keeps the player's number where it still fits: 5 chosen with 3 left becomes 3. The inner max
    // keeps the upper bound at 1 or more when nothing is left, as clamp requires bounds in order.
    Choose(std::clamp(Number(), 1, std::max(1, good->LeftNum() < 0 ? mostAtOnce : good->LeftNum())));
}

void ShopItemBuyWindow::Show() {
    constexpr int dropBox = 1;
    const GoodsData& row = *good->goodsData;
    Pages("state")->SetPage("buy");
    ShowGoodIcon(*Get<List>("item"), *good, true);
    Get("goodsName")->SetText(Describe(row.goodsname));
    Get("detail")->SetText(Describe(row.goodsdes));
    Get("numLimit")->SetText(good->NumLimit());
    // A copy, since the next line may clear it and the table must stay as it is.
    std::vector<RewardItem> inside = row.goodstype == dropBox ? InBox(row.materialid) : std::vector<RewardItem>();
    if (inside.size() < 2) inside.clear();  // the icon says it already
    const MailTableData* mail = row.mailid ? Tables::Get<MailDataSet>().GetMailData(row.mailid) : nullptr;
    ShowContents(inside, mail ? InBox(mail->dropboxid) : std::vector<RewardItem>(), row.quantityselection != 0);
    Get("packageGoods/mailPackageTip")->SetText(LocalizedDataTool::GetStringWithFormat("SHOP_CYCLE_REWARD", row.durationtime));
    ShowTime();
}

BuyWindow::Price ShopItemBuyWindow::GetPrice() const {
    // An empty price makes GetMaximum 0.
    if (!good || !good->goodsData) return {};
    return {good->goodsData->moneyid, good->Price(), good->goodsData->price};
}

bool ShopItemBuyWindow::CanBuy() const {
    return good && good->goodsData;
}

int ShopItemBuyWindow::GetLeft() const {
    return good ? good->LeftNum() : 0;
}

// To be called only after CanBuy. A materialid without a box is the item itself: 501 chosen three
// times gives 501 with a count of 3. For a box the list to show goes before the examples.
std::vector<RewardItem> ShopItemBuyWindow::GetYield() const {
    const int material = good->goodsData->materialid;
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(material);
    if (!box) return {{material, Number()}};
    if (!box->showList.empty()) return box->showList;
    std::vector<RewardItem> examples;
    for (int item : box->example) examples.push_back({item, Number()});
    return examples;
}

void ShopItemBuyWindow::Send(int number) {
    ServerShopData::SendMsgShopBuy(*good, number, 0);
}

void ShopItemBuyWindow::SayMoneyIsShort() {
    UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("RESOURCE_LACK", GoodsName(GetPrice().money)));
}

void ShopItemBuyWindow::ShowTime() {
    // Update also ticks while no good is set.
    if (!good || !good->goodsData) return;
    const Price price = GetPrice();
    std::string left =
        price.now < price.usual && !good->IsDiscountYear() ? ServerShopItemData::GetTimeOut(good->goodsData->enddiscounttime) : "";
    Get("timeLimit")->SetText(left.empty() ? "" : LocalizedDataTool::GetString("OFF_TIME_REMAINING") + left);
    ShowCost();  // a discount may just have ended
}

// --- Parcels

void ShopGiftItemBuyWindow::OnShown() {
    BuyWindow::OnShown();
    events.On(MessageDefine::OnGiftPackShop, this, &ShopGiftItemBuyWindow::OnGiftPackShop, "ShopGiftItemBuyWindow.OnGiftPackShop");
}

void ShopGiftItemBuyWindow::SetData(EventArgs* args) {
    auto* given = As<ShopGiftItemBuyWindowArgs>(args);
    pack = given ? given->shopItem : nullptr;
    // Doesn't ask CanBuy, because a parcel whose sale hasn't begun is shown too, on the page
    // without buying.
    if (!pack || !pack->tableData) return;
    // The count to compare with later: a different one tells OnGiftPackShop that a purchase went
    // through.
    purchases = ServerData<ServerGiftShop>().Purchases(pack->id);
    Show();
    Choose(1);
}

void ShopGiftItemBuyWindow::OnGiftPackShop() {
    if (!pack) return;
    const auto& shop = ServerData<ServerGiftShop>();
    // Opened at 2 purchases, an event that still finds 2 fetches the parcel anew and redraws it;
    // one that finds 3 closes the window, as does a parcel gone from the shop.
    pack = shop.Purchases(pack->id) == purchases ? shop.Find(pack->id) : nullptr;
    pack ? Show() : CloseSelf();
}

void ShopGiftItemBuyWindow::Show() {
    const GiftPackTableData& row = *pack->tableData;
    Pages("state")->SetPage(CanBuy() ? "buy" : "cantBuy");
    Get("goodsName")->SetText(Describe(row.content));
    Get("detail")->SetText("");
    Get("numLimit")->SetText(pack->NumLimit());
    Get<List>("item")->Fill(1, [&row](IconBase& icon, int) {
        icon.SetIcon(UITool::GetItemIcon(row.itemicon));
        icon.Get("frame")->SetIcon(QualityFrame(row.quality));
        for (const char* words : {"num", "title"}) icon.Get(words)->SetText("");
    });
    ShowContents(pack->items, {}, true);
    // Writes timeLimit, whose width is measured below, so it can't come later.
    ShowTime();
    // There is no sentence beside the picture, only these; the longer one tells where the middle is.
    const char *longer = "numLimit", *other = "timeLimit";
    if (Get<TextField>(other)->TextSize().x > Get<TextField>(longer)->TextSize().x) std::swap(longer, other);
    CenterLine(*ContentPane(), {"item", longer}, 340, 600, 24);
    // Both lines begin at the same place, under each other.
    Get(other)->SetX(Get(longer)->X());
}

BuyWindow::Price ShopGiftItemBuyWindow::GetPrice() const {
    if (!pack || !pack->tableData) return {};
    // The same price twice, so ShowCost never shows a discount here.
    return {pack->tableData->currencytype, pack->tableData->currencyprice, pack->tableData->currencyprice};
}

int ShopGiftItemBuyWindow::GetLeft() const {
    return pack ? pack->LeftNum() : 0;
}

bool ShopGiftItemBuyWindow::CanBuy() const {
    // While the parcel waits for its sale, the number buttons and the buy button do nothing.
    return pack && pack->tableData && !pack->IsWaiting();
}

bool ShopGiftItemBuyWindow::IsOver() const {
    return pack->State() == GiftItemStateEnum::GIFT_STATE_SOLDOUT;
}

std::vector<RewardItem> ShopGiftItemBuyWindow::GetYield() const {
    return pack->items;
}

void ShopGiftItemBuyWindow::Send(int number) {
    ServerGiftShop::SendGiftPackShopBuy(pack->id, number);
}

void ShopGiftItemBuyWindow::SayMoneyIsShort() {
    UIManager::Instance()->ShowPopWarningByIndex("GIFTPACK_CURRENCY_UNENOUGH");
}

// Counts down to the start of the sale while the parcel waits, and to its end afterwards. It sets
// the page as well, so an open window turns from waiting to buying by itself, without an event
// from the server.
void ShopGiftItemBuyWindow::ShowTime() {
    if (!pack) return;
    const bool waiting = pack->IsWaiting();
    std::string left = ServerShopItemData::GetTimeOut(waiting ? pack->OnSellTime : pack->OffSellTime);
    Pages("state")->SetPage(waiting ? "cantBuy" : "buy");
    Get("timeLimit")
        ->SetText(left.empty() ? "" : left + LocalizedDataTool::GetString(waiting ? "GIFTPACK_ONSELLTIME" : "GIFTPACK_LEFTTIME"));
}

SCRIPT_ARGS(ShopItemBuyWindowArgs, shopItem)
SCRIPT_ARGS(ShopGiftItemBuyWindowArgs, shopItem)

}  // namespace Orvane
