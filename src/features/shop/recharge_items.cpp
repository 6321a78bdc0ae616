/*
 * Draws the cells of the recharge pages: money offers, currency exchanges, month cards and the
 * rewards for the total paid. Each Init fills a cell from a table row, joined with the player's
 * own state where that matters. The month card and total cells also remember their row or its id,
 * because their buttons are bound once at construction and look at it only when tapped.
 */
#include "shop/recharge_items.h"

#include "data/item/client_item_data.h"
#include "data/item/drop_tables.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/shop/recharge_tables.h"
#include "data/shop/server_accumulate_recharge.h"
#include "data/shop/server_month_card.h"
#include "publisher/sdk_util.h"
#include "shop/server_pay_data.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

void ShowEffect(Graph& place, const std::string& effect) {
    // A cell without an effect has to drop the one it may have shown for another row. The cast to
    // void gives both branches the same type.
    effect.empty() ? place.SetNativeObject(nullptr) : void(UITool::CreatEffect(place, effect));
}

}  // namespace

void RechargeShopItem::Init(const RechargeTableData& row, MoneyType money) {
    SetIcon(UITool::GetShopIcon(row.icon));
    Get<ResourcesComponent>("getItem")->Init(row.currencytype, row.currencynum);
    Get("goodsName")->SetText(Describe(row.title));
    // Without an SDK the platform id is 0.
    Get("price")->SetText(ServerPayData::PriceText(row, money, SDKUtil::Instance() ? SDKUtil::Instance()->GetPayPlatformId() : 0));
    Get("goodsTag")->SetVisible(row.isrecommand == 1);
    ShowEffect(*Get<Graph>("effect"), row.effect);
}

void ExchangeShopItem::Init(const RechargeExchangeTableData& row, bool first) {
    SetIcon(UITool::GetShopIcon(row.icon));
    Get("goodsTag")->SetVisible(row.isrecommand == 1);
    Get("goodsName")->SetText(Describe(row.name));
    Get<ResourcesComponent>("cost")->Init(row.costcurrencytype, row.costcurrencynum);
    Get<ResourcesComponent>("getItem")->Init(row.givecurrencytype, row.givecurrencynum);
    // The bonus may depend on whether this is the first exchange; both parts that announce it are
    // hidden when it is 0.
    const int bonus = row.Bonus(first);
    for (const char* part : {"firstBuy", "n65"}) Get(part)->SetVisible(bonus > 0);
    // The first-time text gets the number together with the currency's name, as "50 " and the
    // name, while the ordinary one gets the number alone.
    Get("firstBuy")
        ->SetText(row.isfirstbuy == 1 && first
                      ? LocalizedDataTool::GetStringWithFormat("RECHARGE_EXCHANGE_FIRSTPRESENT",
                                                               std::to_string(bonus) + " " + GoodsName(row.givecurrencytype))
                      : LocalizedDataTool::GetStringWithFormat("RECHARGE_EXCHANGE_PRESENT", bonus));
    ShowEffect(*Get<Graph>("effect"), row.effect);
}

void MonthCardItem::OnConstruct() {
    Get("btnBuy")->SetClick([this](EventContext&) { OnBuy(); });
    Get("btnReceive")->SetClick([this](EventContext&) { OnReceive(); });
}

void MonthCardItem::Init(const MonthCardTableData& card) {
    // Keeps a pointer, so the table row must outlive the cell's use of it. ShowRewards and both
    // buttons read it.
    row = &card;
    const bool senior = card.isseniormonthcard == 1;
    const MonthCard own = ServerData<ServerMonthCard>().GetCard(senior);
    auto text = [](const std::string& key) { return LocalizedDataTool::GetString(key); };
    // Ownership is tested first, so a card the player doesn't own shows the purchase page whatever
    // else its state says.
    GetController("state")->SetPage(!own.owned ? "noBuy" : own.reward ? "receive" : "buy");
    Get("title")->SetText(text(senior ? "MONTHCARD_NAME2" : "MONTHCARD_NAME1"));
    Get("desValue")->SetText(text(senior ? "MONTHCARD_ORIGINAL_COST2" : "MONTHCARD_ORIGINAL_COST1"));
    Get("desMultiple")->SetText(text(senior ? "MONTHCARD_DES6" : "MONTHCARD_DES5"));
    Get("desReward")->SetText(text(senior ? "MONTHCARD_DES2" : "MONTHCARD_DES1"));
    const int days = own.RemainDays();
    // Five days left are written as a number; one day or less has a sentence of its own.
    Get("surplusDayes")
        ->SetText(!own.owned  ? text("MONTHCARD_DES4")
                  : days <= 1 ? text("MONTHCARD_LAST_TIME")
                              : LocalizedDataTool::GetStringWithFormat("MONTHCARD_REMAINING_TIME", days));
    Get<ResourcesComponent>("btnBuy/resBar")->Init(card.currencyid, card.price);
    Get("btnReceive/redDot")->SetVisible(own.CanReceive());
    ShowRewards(own.owned);
}

// Lists what the card brings: the sum paid out at once, only as long as the card isn't owned, then
// the daily items. An unknown daily box leaves the picture empty and adds no items.
void MonthCardItem::ShowRewards(bool owned) {
    // The values are also the pages of each entry's type controller, so they can't be renumbered
    // alone.
    enum Kind { AtOnce = 1, Daily = 2 };
    std::vector<std::pair<RewardItem, Kind>> rewards;
    if (!owned) rewards.emplace_back(RewardItem{row->currencytype, row->currencynum}, AtOnce);
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(row->DailyBox());
    Get("cardLoader")->SetIcon(box ? UITool::GetItemIcon(box->Icon) : "");
    if (box)
        for (const RewardItem& item : box->showList) rewards.emplace_back(item, Daily);
    Get<List>("listReward")->Fill(rewards, [](Component& entry, const auto& reward) {
        entry.GetController("type")->SetIndex(reward.second);
        // Each entry holds a list of its own, filled with this single icon.
        IconBase::Fill(*entry.Get<List>("icon"), {ClientRewardListTool::ShowItem(reward.first)}, true, true);
    });
}

void MonthCardItem::OnBuy() {
    // Nothing is sent before Init has set a row, nor when the currency doesn't suffice.
    if (row && CheckMaterialIsFull(row->currencyid, row->price, true)) ServerMonthCard::SendMonthCardBuy(row->id);
}

void MonthCardItem::OnReceive() {
    if (row) ServerMonthCard::SendRewardMonthCard(row->isseniormonthcard == 1);
}

void AccumulateRechargeItem::OnConstruct() {
    Get("receive")->SetClick([this](EventContext&) {
        // The id is 0 until Init, and a tap then sends nothing.
        if (id) ServerAccumulateRecharge::SendRewardAccumulateRecharge(id);
    });
}

void AccumulateRechargeItem::Init(const AccumulateData& tier, int64_t payment) {
    const ForeverTotalRechargeTableData& row = *tier.tableData;
    id = row.id;
    Ref<Controller> state = GetController("state");
    switch (tier.accumulateType) {
        // Here the status itself is the page's index; the other cases name their page.
        case AccumulateType::Receive: state->SetIndex(tier.status); break;
        case AccumulateType::NotReceive: state->SetPage("receive"); break;
        case AccumulateType::Accumulate: state->SetPage("progress"); break;
        case AccumulateType::Normal: state->SetPage("none"); break;
    }
    auto bar = Get<ProgressBar>("progressBar");
    // The row's id doubles as the sum to reach: with id 500 and 200 paid, the bar stands at two
    // fifths.
    bar->SetMax(row.id);
    bar->SetValue(static_cast<double>(payment));
    Get("Price")->SetText(Describe(row.title));
    Get("des")->SetText(Describe(row.des));
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(row.dropid);
    auto items = ClientRewardListTool::GetShowItemList(box ? box->showList : std::vector<RewardItem>());
    ClientRewardListTool::Items first;
    // The first reward goes to the big place and the others to the small list: four items become
    // one and three. The test is needed because front and erase aren't allowed on an empty list;
    // both places are then filled with nothing.
    if (!items.empty()) {
        first.push_back(items.front());
        items.erase(items.begin());
    }
    IconBase::Fill(*Get<List>("bigItem"), first, true, true);
    IconBase::Fill(*Get<List>("item"), items, true, true);
}

}  // namespace Orvane
