#pragma once

#include <functional>
#include <vector>

#include "data/shop/money_type.h"
#include "data/shop/server_accumulate_recharge.h"
#include "toolkit/component.h"

namespace Orvane {

class Controller;
struct RechargeExchangeTableData;
struct RechargeTableData;

/// The pages of the shop that have to do with real money: offers, exchange, month cards, rewards for all that was paid.
class RechargeShelf {
public:
    /// `noMoney` leads to the offers.
    void Init(Ref<Component> page, Ref<Component> chooser, std::function<void()> noMoney);

    /// The page with this `shoptag`; false for any other.
    bool Show(int tag);
    /// The same again, as things are now.
    void Redraw();
    /// In which money prices are shown. Where the player has a choice he is asked, once a visit.
    void SettleMoney();
    void CloseChooser() { chooser->SetVisible(false); }

private:
    void Choose(MoneyType money);
    void OnOffer(int index);
    void OnExchange(int index);

    Ref<Component> page, chooser;
    std::function<void()> noMoney;
    std::vector<const RechargeTableData*> offers;
    std::vector<AccumulateData> tiers;
    MoneyType moneyType = MoneyType::RMB;
    int shown = 0;  ///< its `shoptag`
};

}  // namespace Orvane
