#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "data/shop/money_type.h"
#include "engine/event_system.h"
#include "publisher/pay_order.h"

namespace Orvane {

class MessageDispatcher;
struct RechargeTableData;
struct SDKPayFail;
struct SDKPaySuccess;

namespace GameMessage {
class GameMessage_GCPayOrderRet;
}

/// Payments with real money: the server issues an order, the publisher has it paid, the server delivers. And the exchange of one of the
/// game's currencies for another.
class ServerPayData {
public:
    static void Register(MessageDispatcher& dispatcher);
    ServerPayData();

    /// An order is open. One that its publisher never ends doesn't bar the next for ever.
    bool IsRecharging() const;
    void SendPayOrder(int goodsId);
    /// What the publisher gets: the order with all that the offer's row says; empty for an unknown offer.
    static std::string GetPayStr(OrderInfo& order);

    void OnSdyPaySuccess(const SDKPaySuccess& payment);
    void OnSdyPayFail(const SDKPayFail& payment);
    void OnSdyPayCancel();

    static bool IsFirstExchange(int id);
    static void SendCurrencyExchange(int id);

    static MoneyType GetChargeMoneyType();
    static void SaveChargeMoneyType(MoneyType money);
    /// What it costs in this money on a platform (`GetPayPlatformId`).
    static float PriceOf(const RechargeTableData& row, MoneyType money, int platform);
    /// "$ 0.99"; empty for no money.
    static std::string PriceText(const RechargeTableData& row, MoneyType money, int platform);

private:
    void OnPayOrderRet(const GameMessage::GameMessage_GCPayOrderRet& reply);
    void ClearOrderInfo() { CurOrderInfo.reset(); }
    /// Whether it ends the open order: one that came too late belongs to an earlier one.
    bool EndOrder(const std::string& cpOrderId);

    std::optional<OrderInfo> CurOrderInfo;
    double begun = 0;
    EventScope events;
};

}  // namespace Orvane
