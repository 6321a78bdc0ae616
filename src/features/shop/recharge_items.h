#pragma once

#include "data/shop/money_type.h"
#include "toolkit/button.h"

namespace Orvane {

struct AccumulateData;
struct MonthCardTableData;
struct RechargeExchangeTableData;
struct RechargeTableData;

/// An offer for real money.
class RechargeShopItem final : public Button {
public:
    void Init(const RechargeTableData& row, MoneyType money);
};

/// One currency for another.
class ExchangeShopItem final : public Button {
public:
    void Init(const RechargeExchangeTableData& row, bool first);
};

/// A month card: to buy, to take today's reward from, or to wait with until tomorrow.
class MonthCardItem final : public Component {
public:
    void OnConstruct() override;
    void Init(const MonthCardTableData& row);

private:
    void ShowRewards(bool owned);
    void OnBuy();
    void OnReceive();

    const MonthCardTableData* row = nullptr;
};

/// A reward for all that was ever paid.
class AccumulateRechargeItem final : public Component {
public:
    void OnConstruct() override;
    void Init(const AccumulateData& tier, int64_t payment);

private:
    int id = 0;
};

}  // namespace Orvane
