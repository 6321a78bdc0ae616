/*
 * Shows the costumes of one hero group on a scrolling rail and offers the action that fits the
 * chosen one. Init filters the table into costumes, fills the rail and picks the first choice;
 * after that taps, arrows and the end of a scroll all go through Select, which centres the card,
 * stores it in row and tells listeners. The rail has a blank at each end, so costume i is child i
 * + 1. StateOf drives both the look of the cards and the buttons, and its answers depend on
 * whether the panel was opened from the shop. Reload redraws both without changing the choice.
 */
#include "collection/skin_panel.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <sstream>

#include "data/constant_table.h"
#include "data/hero/fashion_tables.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "widgets/amounts.h"
#include "widgets/item_tips.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/shop_price.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// Text that doesn't start with a number gives 0.
int Number(std::string_view text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// The row looked up has the group times ten as its id, so group 123 leads to row 1230. The result
// is null if the table has no such row.
const HeroMainTableData* HeroOfGroup(int group) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(group * 10);
}

}  // namespace

void CmptSkinPanel::OnConstruct() {
    // Child 3 is costume 2 because of the leading blank. Reload makes the blanks untouchable, and
    // Select refuses the indexes they would give.
    Rail()->OnClickItem([this](EventContext& context) { Select(Rail()->ChildIndex(context.item.Get()) - 1); });
    Rail()->On(UIEvent::Scroll).Add(EventCallback(this, &CmptSkinPanel::OnScroll));
    Rail()->On(UIEvent::ScrollEnd).Add(EventCallback(this, &CmptSkinPanel::OnScrollEnd));
    // Center does the scrolling to the middle; the list's own scrolling on a tap would compete
    // with it.
    Rail()->SetScrollItemToViewOnClick(false);
    // The arrows count from the card nearest the middle rather than from row, so they follow the
    // rail even while it is moving. Stepping past an end is ignored by Select.
    Get("arror2")->SetClick([this](EventContext&) { Select(Nearest() - 1); });
    Get("arror1")->SetClick([this](EventContext&) { Select(Nearest() + 1); });
    Get("notWear")->SetClick([this](EventContext&) { OnWear(); });
    Get("buy")->SetClick([this](EventContext&) { OnBuy(0); });
    Get("buycost2")->SetClick([this](EventContext&) { OnBuy(1); });
    Get("shopBuy")->SetClick([this](EventContext&) { OnShop(); });
}

Ref<List> CmptSkinPanel::Rail() const {
    return Get<List>("skinCardList");
}

// The hero's own row comes first; heroGroup serves when the panel was opened without a hero.
int CmptSkinPanel::Group() const {
    return heroBase && heroBase->heroMain ? heroBase->heroMain->idgroup : heroGroup;
}

// In the shop only ownership counts, so Normal there means not yet owned. Elsewhere Normal means
// owned and ready to wear, and Lock covers both a costume that isn't owned and one with isAwake 1
// whose hero is missing or not awakened. Code that acts on Normal has to ask InShop as well.
CmptSkinPanel::State CmptSkinPanel::StateOf(const HeroFashionMainTableData& costume) const {
    bool owned = ServerData<ServerHeroSkinData>().HaveFashion(costume.id);
    if (InShop()) return owned ? State::Have : State::Normal;
    if (heroBase && heroBase->GetFashionId() == costume.id) return State::Wear;
    bool fits = costume.isAwake != 1 || (heroBase && heroBase->heroMain && heroBase->heroMain->IsAwakened());
    return owned && fits ? State::Normal : State::Lock;
}

void CmptSkinPanel::Init(const HeroFashionArgs& args) {
    from = args.from;
    heroBase = args.heroBase;
    heroGroup = args.heroGroup;
    // Rows point into the table, so the same costume has the same address at the next opening.
    // Without this reset Select would take it for already chosen and skip texts, buttons and
    // messages.
    row = nullptr;
    costumes.clear();
    const auto& owned = ServerData<ServerHeroSkinData>();
    // Outside the shop a costume with display 1 appears only to those who own it.
    for (const HeroFashionMainTableData& costume : Tables::Get<HeroFashionDataSet>().HeroFashionMainList)
        if (costume.herogroupid == Group() && (InShop() || costume.display != 1 || owned.HaveFashion(costume.id)))
            costumes.push_back(&costume);

    // An empty place at each end lets the first and the last one stand in the middle.
    Rail()->Fill(costumes.size() + 2, [](Component&, int) {});
    // Must come before Select, which reads the state page of the chosen card and passes it on to
    // listeners.
    Reload();
    // The costume asked for comes first, then the worn one. If neither is in the list, the first
    // costume is taken.
    int wanted = args.fasionId ? args.fasionId : heroBase ? heroBase->GetFashionId() : 0;
    auto first = std::ranges::find(costumes, wanted, &HeroFashionMainTableData::id);
    int index = first == costumes.end() ? 0 : static_cast<int>(first - costumes.begin());
    // Jumps there at once, so the animated Center inside Select finds the card in place and
    // doesn't move the rail.
    Center(index, false);
    Select(index);
}

void CmptSkinPanel::Reload() {
    // Indexed by State, so the order must match Wear, Normal, Have, Lock.
    constexpr std::array pages{"wear", "normal", "have", "lock"};
    for (int child = 0; child < Rail()->ChildCount(); ++child) {
        auto* card = dynamic_cast<Component*>(Rail()->GetChildAt(child));
        size_t index = static_cast<size_t>(child - 1);
        // With three costumes there are five children, and 1 to 3 are cards. For child 0 the index
        // wraps to a huge value, and for child 4 it equals the size; both are blanks.
        bool isCard = child > 0 && index < costumes.size();
        if (!card) continue;
        card->GetController("state")->SetIndex(isCard ? 0 : 1);
        card->SetTouchable(isCard);
        if (!isCard) continue;
        const HeroFashionMainTableData& costume = *costumes[index];
        card->GetController("colour")->SetIndex(costume.colorQuality);
        card->GetController("cornerMarker")->SetIndex(costume.tagQuality);
        card->Get("skinCard")->SetIcon(UITool::GetFashionPic(costume.picname));
        card->GetController("type")->SetPage(pages[static_cast<size_t>(StateOf(costume))]);
    }
    ShowActions();
}

// With cards 200 wide without gaps, a rail of 600 and three costumes, the content is 1000 wide and
// the furthest position is 400. Costume 0 is child 1 at x 200, giving 200 + 100 - 300 = 0; the
// next two give 200 and 400, so each can reach the middle.
void CmptSkinPanel::Center(int index, bool animated) {
    Object* card = Rail()->GetChildAt(index + 1);
    ScrollPane* scroll = Rail()->Scroll();
    if (!card || !scroll) return;
    float most = std::max(0.f, scroll->ContentSize().x - Rail()->Width());
    float wanted = std::clamp(card->X() + card->Width() / 2 - Rail()->Width() / 2, 0.f, most);
    // One that stands there already stays: every way ends with a new look at who is nearest.
    if (std::abs(wanted - scroll->Position().x) > 0.5f) scroll->SetPosX(wanted, animated);
    // Needed when the position didn't change, as the cards still have to get their sizes.
    OnScroll();
}

void CmptSkinPanel::OnScroll() {
    constexpr float growth = 0.24f;
    if (!Rail()->Scroll()) return;
    float middle = Rail()->Scroll()->Position().x + Rail()->Width() / 2;
    for (const auto& card : Rail()->Children()) {
        // Distance from the middle in card widths. A card in the middle is scaled to 1.24, one
        // half a width away to 1.12, and from a full width on it keeps its own size.
        float away = std::abs(middle - card->X() - card->Width() / 2) / card->Width();
        float scale = 1 + growth * std::max(0.f, 1 - away);
        card->SetScale(scale, scale);
    }
}

// On a tie the lower index stays. Without costumes the answer is 0, which Select refuses.
int CmptSkinPanel::Nearest() const {
    float middle = Rail()->Scroll() ? Rail()->Scroll()->Position().x + Rail()->Width() / 2 : 0;
    int nearest = 0;
    auto away = [&](int index) {
        Object* card = Rail()->GetChildAt(index + 1);
        return card ? std::abs(middle - card->X() - card->Width() / 2) : std::numeric_limits<float>::max();
    };
    for (int i = 1; i < static_cast<int>(costumes.size()); ++i)
        if (away(i) < away(nearest)) nearest = i;
    return nearest;
}

// If the scroll started by Select ends here again, the card is already in place and row is
// unchanged, so it comes to rest.
void CmptSkinPanel::OnScrollEnd() {
    Select(Nearest());
}

void CmptSkinPanel::Select(int index) {
    if (index < 0 || index >= static_cast<int>(costumes.size())) return;
    Center(index, true);
    Get("arror2")->SetVisible(index > 0);
    Get("arror1")->SetVisible(index + 1 < static_cast<int>(costumes.size()));
    const HeroFashionMainTableData* chosen = costumes[static_cast<size_t>(index)];
    // Choosing the same costume again only centres it and sets the arrows; listeners hear of real
    // changes alone. The new row is stored before the calls below, since they read it.
    if (row == chosen) return;
    row = chosen;
    ShowTexts();
    ShowActions();
    auto* card = dynamic_cast<Component*>(Rail()->GetChildAt(index + 1));
    EventSystem::Instance()->PostEvent(MessageDefine::On_Change_HeroFasionState,
                                       std::make_shared<StringArg>(card ? card->GetController("type")->Page() : ""));
    EventSystem::Instance()->PostEvent(MessageDefine::On_Change_HeroFashion, std::make_shared<IntArg>(row->id));
}

// Needs row to be set. Without a hero of one's own, the group's row supplies the figure and the
// name.
void CmptSkinPanel::ShowTexts() {
    const HeroMainTableData* hero = heroBase && heroBase->heroMain ? heroBase->heroMain : HeroOfGroup(row->herogroupid);
    auto holder = Get<Graph>("avatar");
    Ref<SceneObject> figure = hero ? UIManager::Instance()->CreateBattleHeroSpine(hero->animID, row->fashionSort) : nullptr;
    if (figure) {
        float scale = ConstantDataTool::GetFloatVal("hero_spine_select_scale");
        figure->SetScale({scale, scale, scale});
    }
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    Get("title")->SetText(hero ? Describe(hero->name) : "");
    Get("textSkinName")->SetText(Describe(row->fashionname));
    Ref<Component> about = Get<Component>("skinDes");
    about->Get("textDes")->SetText(Describe(row->des));
    about->GetController("type")->SetPage(row->tag.empty() ? "normal" : "special");
    std::vector<int> tags;
    std::istringstream words(row->tag);
    // The tag field is a list of text ids: "12;15" gives two entries, each described by its own
    // text.
    for (std::string tag; std::getline(words, tag, ';');) tags.push_back(Number(tag));
    about->Get<List>("specialList")->Fill(tags, [](Component& item, int tag) { item.Get("text")->SetText(Describe(tag)); });
}

void CmptSkinPanel::ShowActions() {
    // Dropped first, so that the goods of the costume chosen before don't linger. Only a costume
    // not yet owned, seen in the shop, gets new ones.
    good = nullptr;
    Get("waysToGet")->SetText("");
    Get("remainingTime")->SetText("");
    GetController("limitTime")->SetPage("no");
    Ref<Controller> type = GetController("type");
    if (!row) return type->SetPage("cantBuy");
    switch (StateOf(*row)) {
        case State::Wear: return type->SetPage("weared");
        case State::Have: return type->SetPage("have");
        case State::Normal:
            if (!InShop()) return type->SetPage("notWear");
            good = ServerData<ServerShopData>().GetGoods(row->id);
            if (good && good->IsOnSale()) return ShowGood();
            // Goods that are missing or not on sale end below, where the way to get the costume is
            // shown instead.
            break;
        case State::Lock:
            if (row->obtin == static_cast<int>(HeroFashionGetWayEnum::ShopBuy)) return type->SetPage("shopBuy");
            break;
    }
    type->SetPage("cantBuy");
    Get("waysToGet")->SetText(WayToGet(*row));
}

void CmptSkinPanel::ShowGood() {
    const GoodsData& goods = *good->goodsData;
    bool two = goods.price >= 1 && goods.price2 >= 1;
    GetController("type")->SetPage(two ? "buyTwoRes" : "buy");
    Get<ShopResComponent>("resCost01")->Init(*good);
    if (two) Get<ShopResComponent>("resCost02")->Init(*good, true);
    // While a limited discount runs, its end is what counts: a price of 80 against a regular 100
    // shows the discount's time. Otherwise, or if that time is empty, the end of the sale is
    // shown, and if that is empty too the line disappears.
    std::string left = good->Price() < goods.price && !good->IsDiscountYear() ? ServerShopItemData::GetTimeOut(goods.enddiscounttime) : "";
    if (left.empty()) left = ServerShopItemData::GetTimeOut(goods.endselltime);
    GetController("limitTime")->SetPage(left.empty() ? "no" : "yes");
    Get("remainingTime")->SetText(left);
}

void CmptSkinPanel::OnWear() {
    // The state is asked again at the tap, so a costume that is worn or locked sends nothing.
    if (row && heroBase && StateOf(*row) == State::Normal)
        SendEquipFashion(row->id, heroBase->GetGUID(), static_cast<int>(heroBase->GetType()));
}

void CmptSkinPanel::OnBuy(int moneyIndex) {
    if (!good || !good->goodsData) return;
    const int money = moneyIndex ? good->goodsData->moneyid2 : good->goodsData->moneyid, price = good->Price(moneyIndex == 1);
    // The way to more of the currency opens above; the wardrobe goes from under it.
    if (!CheckMaterialIsFull(money, price, true)) return EventSystem::Instance()->PostEvent(MessageDefine::On_Goto_HeroFashionCurrent);
    auto args = std::make_shared<WarningContainIconWindowArg>();
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(money);
    args->id = money;
    args->icon = item ? item->GetIcon() : "";
    args->num = Grouped(price);
    args->text = LocalizedDataTool::GetString("SKIN_BUY_ASK");
    args->isLong = true;
    args->name = Describe(good->goodsData->goodsname);
    // Holds its own reference to the goods and the currency index, because the member may change
    // before the player confirms.
    args->confirmCall = [good = good, moneyIndex] { ServerShopData::SendMsgShopBuy(*good, 1, moneyIndex); };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PropsConfirmationWindow, args);
}

// Sends the costume's id along, unlike the message in OnBuy, which carries none.
void CmptSkinPanel::OnShop() {
    if (row && !InShop())
        EventSystem::Instance()->InvokeEvent(MessageDefine::On_Goto_HeroFashionCurrent, std::make_shared<IntArg>(row->id));
}

}  // namespace Orvane
