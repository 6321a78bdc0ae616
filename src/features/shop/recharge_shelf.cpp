/*
 * Draws the four money pages of the shop and turns clicks into orders. Init binds the lists and
 * buttons and has to run before the rest. Show then picks a page by its tag, and Redraw reloads
 * the tiers and gives that page's list its item count. The draw callbacks read offers, tiers and
 * moneyType only when an item is drawn, so a change to one of them shows after the next Redraw.
 * Clicks return as item indexes, are checked against the same rows and lead to a pay order or,
 * after a confirmation, to an exchange.
 */
#include "shop/recharge_shelf.h"

#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/shop/recharge_tables.h"
#include "data/shop/server_month_card.h"
#include "data/shop/shop_tables.h"
#include "publisher/sdk_util.h"
#include "shop/goods_shelf.h"
#include "shop/recharge_items.h"
#include "shop/server_pay_data.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// Controller page and list are both found by these strings, so the spelling must match the view,
// capitals included: the last entry differs from its list in the first letter.
struct Page {
    int tag;
    const char* name;  ///< of the view
    const char* list;
};
constexpr Page pages[] = {{ShopId::Recharge, "recharge", "rechargeList"},
                          {ShopId::Exchange, "exchange", "exchangeList"},
                          {ShopId::MonthCard, "monthCard", "monthCard"},
                          {ShopId::Welfare, "foreverTotalRecharge", "ForeverTotalRecharge"}};

const Page* PageOf(int tag) {
    for (const Page& page : pages)
        if (page.tag == tag) return &page;
    return nullptr;
}

template <class Item, class Init>
auto Drawing(Ref<List> list, Init init) {
    // The list keeps this callback, so a strong reference in it would make the list hold itself
    // alive.
    return [list = WeakRef<List>(list.Get()), init](int index, Component& item) {
        ShowBoard(*list.Get(), index, item);
        // An item of another class still gets its board, but no content.
        if (auto* shown = dynamic_cast<Item*>(&item)) init(*shown, static_cast<size_t>(index));
    };
}

}  // namespace

void RechargeShelf::Init(Ref<Component> newPage, Ref<Component> newChooser, std::function<void()> leadOn) {
    page = std::move(newPage);
    chooser = std::move(newChooser);
    noMoney = std::move(leadOn);
    // Only the rows marked for display are kept, as pointers into the table, which must therefore
    // stay loaded as long as this object. Rows are appended, so Init is meant to run once.
    for (const RechargeTableData& row : Tables::Get<RechargeDataSet>().RechargeList)
        if (row.display == 1) offers.push_back(&row);

    auto list = [this](const char* name) {
        auto found = page->Get<List>(name);
        found->SetVirtual();
        return found;
    };
    auto clicks = [this](const Ref<List>& from, void (RechargeShelf::*open)(int)) {
        // A virtual list has children only for the items in view. The child index is therefore
        // turned into an item index: with items 10 to 15 in view, the first child can stand for
        // offer 10.
        from->OnClickItem([this, open, from = from.Get()](EventContext& context) {
            (this->*open)(from->ChildIndexToItemIndex(from->ChildIndex(context.item.Get())));
        });
    };
    auto recharge = list("rechargeList"), exchange = list("exchangeList"), cards = list("monthCard"), total = list("ForeverTotalRecharge");
    recharge->OnDraw(Drawing<RechargeShopItem>(recharge, [this](RechargeShopItem& item, size_t i) { item.Init(*offers[i], moneyType); }));
    exchange->OnDraw(Drawing<ExchangeShopItem>(exchange, [](ExchangeShopItem& item, size_t i) {
        const RechargeExchangeTableData& row = Tables::Get<RechargeDataSet>().RechargeExchangeList[i];
        // Asked at each drawing, so the bonus mark follows an exchange made since.
        item.Init(row, ServerPayData::IsFirstExchange(row.id));
    }));
    cards->OnDraw(
        Drawing<MonthCardItem>(cards, [](MonthCardItem& item, size_t i) { item.Init(Tables::Get<MonthCardDataSet>().MonthCardList[i]); }));
    total->OnDraw(Drawing<AccumulateRechargeItem>(
        total, [this](AccumulateRechargeItem& item, size_t i) { item.Init(tiers[i], ServerAccumulateRecharge::Payment()); }));
    clicks(recharge, &RechargeShelf::OnOffer);
    clicks(exchange, &RechargeShelf::OnExchange);

    chooser->Get("Backbutton")->SetClick([this](EventContext&) { CloseChooser(); });
    chooser->Get("moneyType1")->SetClick([this](EventContext&) { Choose(MoneyType::HKD); });
    chooser->Get("moneyType2")->SetClick([this](EventContext&) { Choose(MoneyType::TWD); });
}

bool RechargeShelf::Show(int tag) {
    const Page* wanted = PageOf(tag);
    // An unknown tag also forgets the page shown before, so that a later Redraw doesn't refresh
    // it.
    shown = wanted ? tag : 0;
    if (!wanted) return false;
    page->GetController("tpye")->SetPage(wanted->name);
    page->Get("downWarn")->SetVisible(false);
    // This has to come before the scrolling: it fills the tiers that GetReceiveIndex searches and
    // sets the item count tested below.
    Redraw();
    auto list = page->Get<List>(wanted->list);
    const int first = tag == ShopId::Welfare ? ServerAccumulateRecharge::GetReceiveIndex(tiers) : 0;
    if (list->ItemCount()) list->ScrollToView(first, false, true);
    if (tag == ShopId::MonthCard) ServerMonthCard::RequireData();
    return true;
}

void RechargeShelf::Redraw() {
    const Page* now = PageOf(shown);
    if (!now) return;
    tiers = ServerData<ServerAccumulateRecharge>().GetAccumulateDataList();
    const auto& table = Tables::Get<RechargeDataSet>();
    // The last branch takes whatever is left, which is the month cards. A new entry in the table
    // of pages needs its own branch here, or its list gets the number of cards.
    const size_t count = shown == ShopId::Recharge   ? offers.size()
                         : shown == ShopId::Exchange ? table.RechargeExchangeList.size()
                         : shown == ShopId::Welfare  ? tiers.size()
                                                     : Tables::Get<MonthCardDataSet>().MonthCardList.size();
    page->Get<List>(now->list)->SetItemCount(static_cast<int>(count));
}

void RechargeShelf::SettleMoney() {
    const MoneyType usual = SDKUtil::Instance() ? SDKUtil::Instance()->UsualMoney() : MoneyType::RMB;
    const MoneyType saved = ServerPayData::GetChargeMoneyType();
    const bool chosen = saved != MoneyType::None && saved != MoneyType::RMB;
    // A saved choice counts only where the usual money isn't RMB. With TWD as usual and HKD saved,
    // prices are in HKD and the chooser stays hidden; with nothing saved they are in TWD and the
    // chooser opens. With RMB as usual the saved value is ignored.
    moneyType = usual != MoneyType::RMB && chosen ? saved : usual;
    chooser->SetVisible(usual == MoneyType::TWD && !chosen);
}

void RechargeShelf::Choose(MoneyType money) {
    // Nothing is changed or saved before the player confirms. The redraw comes last because the
    // prices on view were drawn with the old money.
    UIManager::Instance()->ShowWarningByIndex("RECHARGE_CONFIRM", [this, money] {
        moneyType = money;
        ServerPayData::SaveChargeMoneyType(money);
        CloseChooser();
        Redraw();
    });
}

void RechargeShelf::OnOffer(int index) {
    if (index < 0 || static_cast<size_t>(index) >= offers.size()) return;
    auto& payments = ServerData<ServerPayData>();
    // Tested before the order is sent, since a new order would take the place of the open one.
    if (payments.IsRecharging()) return UIManager::Instance()->ShowPopWarningByIndex("ORDER_IS_NOT_COMPLETE");
    payments.SendPayOrder(offers[static_cast<size_t>(index)]->id);
}

void RechargeShelf::OnExchange(int index) {
    const auto& rows = Tables::Get<RechargeDataSet>().RechargeExchangeList;
    if (index < 0 || static_cast<size_t>(index) >= rows.size()) return;
    const RechargeExchangeTableData& row = rows[static_cast<size_t>(index)];
    UIManager& ui = *UIManager::Instance();
    if (ServerData<ServerBagData>().GetItemCount(row.costcurrencytype) < row.costcurrencynum)
        return ui.ShowWarningByIndex("NO_ENOUGH_LINGSHI_CONFIRM", noMoney);
    // The sum is only for the question: a row that gives 100 with a bonus of 20 announces 120 the
    // first time. The request itself carries just the row's id.
    const int gain = row.givecurrencynum + row.Bonus(ServerPayData::IsFirstExchange(row.id));
    ui.ShowWarning(LocalizedDataTool::GetStringWithFormat("RECHARGE_EXCHANGE_CONFIRM", row.costcurrencynum, gain),
                   [id = row.id] { ServerPayData::SendCurrencyExchange(id); });
}

}  // namespace Orvane
