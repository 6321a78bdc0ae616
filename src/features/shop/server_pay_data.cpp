/*
 * Runs a payment from order to result, and also handles currency exchange, the saved money type
 * and price texts. SendPayOrder opens CurOrderInfo, the server's reply fills in the order id and
 * signature, and the publisher gets the finished text. Its answer closes the order through
 * EndOrder, while the reward window waits for a separate message from the server. At most one
 * order is open at a time, and a lost connection or a failed send drops it.
 */
#include "shop/server_pay_data.h"

#include <array>
#include <cmath>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/recharge_tables.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "engine/save_helper.h"
#include "engine/script/script_host.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/shared.pb.h"
#include "publisher/sdk_util.h"
#include "ui/ui_manager.h"
#include "widgets/reward_windows.h"
#include "widgets/words.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Links a money to its symbol and its two price columns. The pointers to members let PriceOf pick
// a column without a branch for each money; a new money needs one more entry in the array below.
struct Money {
    MoneyType type;
    const char* symbol;
    float RechargeTableData::*ios;
    float RechargeTableData::*android;
};
using Row = RechargeTableData;
constexpr std::array moneys{Money{MoneyType::RMB, "￥", &Row::rmbIOSprice, &Row::rmbAndroidprice},
                            Money{MoneyType::HKD, "HK$", &Row::hkdIOSprice, &Row::hkdAndroidprice},
                            Money{MoneyType::TWD, "NT$", &Row::twdIOSprice, &Row::twdAndroidprice},
                            Money{MoneyType::USD, "$ ", &Row::usdIOSprice, &Row::usdAndroidprice},
                            Money{MoneyType::KRW, "₩", &Row::krwIOSprice, &Row::krwAndroidprice}};

const Money* Find(MoneyType type) {
    for (const Money& money : moneys)
        if (money.type == type) return &money;
    // MoneyType::None ends here, and the callers turn null into a price of 0 or an empty text.
    return nullptr;
}

/// The content's scripts may let a new order begin while another one is open.
bool IsClosePayHoldUp() {
    // If the script host, the table or the field is absent, the answer is no, and an open order
    // keeps barring the next.
    auto* scripts = ScriptHost::Instance();
    ScriptTable engine = scripts ? scripts->Table("GameEngine") : ScriptTable();
    ScriptRef value = engine ? engine.Field("isClosePayHoldUp") : ScriptRef();
    if (!value) return false;
    // Push leaves the value on top of the Lua stack, where it is read, and the pop restores the
    // stack's height. In Lua only nil and false are false, so a 0 in this field counts as on.
    value.Push(scripts->State());
    bool on = lua_toboolean(scripts->State(), -1);
    lua_pop(scripts->State(), 1);
    return on;
}

/// The choice belongs to the device, whoever plays on it.
std::filesystem::path MoneyFile() {
    return DeviceFolders::Current().persistent / "changeMoneyType.json";
}

void ShowReward(int item, int number) {
    // Rewards::Show takes a whole reward message, so the single item is wrapped in one.
    rewardsInfo rewards;
    itemInfo* one = rewards.add_items();
    one->set_id(item);
    one->set_nums(number);
    Rewards::Show(rewards);
}

}  // namespace

ServerPayData::ServerPayData() {
    // After any of these events the answer may never come. Dropping the order lets the player
    // start again; an answer that still arrives finds no order and is ignored.
    for (MessageDefine lost : {MessageDefine::OnDisConnect, MessageDefine::OnSendFail, MessageDefine::TurningWaitOverTime})
        events.On(lost, this, &ServerPayData::ClearOrderInfo, "ServerPayData.ClearOrderInfo");
}

void ServerPayData::Register(MessageDispatcher& dispatcher) {
    // The publisher tells the server when the money has come.
    dispatcher.ComeUnasked<GameMessage_GCPayGetRet>();
    dispatcher.On([](const GameMessage_GCPayOrderRet& reply) { ServerData<ServerPayData>().OnPayOrderRet(reply); },
                  "GameMessageDispatcher.OnPayOrderRet");
    dispatcher.On(
        [](const GameMessage_GCPayGetRet& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            const RechargeTableData* row = Tables::Get<RechargeDataSet>().RechargeList.Find(reply.goodsid());
            // An offer that isn't in the table opens no window.
            if (row) ShowReward(row->currencytype, row->currencynum);
        },
        "GameMessageDispatcher.OnPayGetRet");
    dispatcher.On(
        [](const GameMessage_GCCurrencyExchangeRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            if (reply.rewards().has_normal()) Rewards::Show(reply.rewards().normal());
            // Recorded before the event is posted, so that listeners who redraw already get false
            // from IsFirstExchange and show no first-time bonus.
            if (auto* hub = ServerDataManager::Instance()) hub->playerData.AddFirstExchange(reply.tierid());
            EventSystem::Instance()->PostEvent(MessageDefine::OnCurrencyExchange);
        },
        "GameMessageDispatcher.OnCurrencyExchangeRet");
}

bool ServerPayData::IsRecharging() const {
    constexpr double patience = 300;
    // An order that is too old only stops barring the next one; it stays stored and can still be
    // ended by its answer. With begun at 1000 it bars at 1299 and no longer at 1300.
    return CurOrderInfo && Clock::UnscaledNow() - begun < patience && !IsClosePayHoldUp();
}

void ServerPayData::SendPayOrder(int goodsId) {
    GameMessage_CGPayOrder request;
    request.set_goodsid(goodsId);
    request.set_goodsnum(1);
    request.set_platform(SDKUtil::Instance()->GetPayPlatformId());
    // When the question isn't sent, the stored order must stay as it is, because the outstanding
    // reply belongs to it. That is why CurOrderInfo is replaced only afterwards.
    if (!AskOnce(request)) return;  // the answer doesn't name what is paid for
    CurOrderInfo.emplace();
    CurOrderInfo->goodsId = std::to_string(goodsId);
    CurOrderInfo->goodsNum = "1";
    begun = Clock::UnscaledNow();
}

void ServerPayData::OnPayOrderRet(const GameMessage_GCPayOrderRet& reply) {
    LogSystem::Debug("OnPayOrderRet");
    if (reply.result() != 0) {
        ClearOrderInfo();
        return ServerDataManager::ShowError(reply.result());
    }
    // The order was dropped while the server was answering, for instance by a lost connection, so
    // no payment is started.
    if (!CurOrderInfo) return;
    CurOrderInfo->cpOrderId = std::to_string(reply.game_order());
    CurOrderInfo->extension = reply.extras_params();
    CurOrderInfo->url = reply.url();
    CurOrderInfo->ordersign = reply.sign();
    // Has to follow the four assignments above, because it turns the whole order into text. It
    // also writes the row's fields into CurOrderInfo.
    std::string text = GetPayStr(*CurOrderInfo);
    if (text.empty()) {
        LogSystem::Error("payStr is empty");
        return ClearOrderInfo();
    }
    // The log gets a copy without the access key. The text for the publisher was made before and
    // still contains it.
    OrderInfo open = *CurOrderInfo;
    open.accessKey.clear();
    LogSystem::Debug("payStr:{0}", open.ToJson());
    // Whoever takes the money answers here, also at once.
    SDKUtil& publisher = *SDKUtil::Instance();
    // The handlers look up the data when they are called instead of capturing this, so an answer
    // that comes after the data manager is gone does nothing.
    auto answered = [](auto method) {
        return [method](const auto&... args) {
            if (ServerDataManager::Instance()) (ServerData<ServerPayData>().*method)(args...);
        };
    };
    publisher.paid = answered(&ServerPayData::OnSdyPaySuccess);
    publisher.payFailed = answered(&ServerPayData::OnSdyPayFail);
    publisher.payCancelled = answered(&ServerPayData::OnSdyPayCancel);
    // Must come after the handlers are set. As the answer can arrive inside this call,
    // CurOrderInfo may already be empty when it returns.
    publisher.Pay(text);
}

std::string ServerPayData::GetPayStr(OrderInfo& order) {
    const RechargeTableData* row =
        order.goodsId.empty() ? nullptr : Tables::Get<RechargeDataSet>().RechargeList.Find(std::stoi(order.goodsId));
    // An empty goodsId counts as unknown too; it is kept from std::stoi, which throws on text
    // without a number.
    if (!row) return "";
    SDKUtil* publisher = SDKUtil::Instance();
    order.identifier = row->iosid;
    // Sent in hundredths of RMB, whatever money the shop displays: 6.5 becomes "650". Rounding is
    // needed because a float product can lie just below the whole number and would lose one if cut
    // off.
    order.goodsPrice = std::to_string(std::lround(PriceOf(*row, MoneyType::RMB, publisher ? publisher->GetPayPlatformId() : 0) * 100));
    order.goodsName = Describe(row->title);
    order.goodsDes = Describe(row->content);
    if (publisher) order.accessKey = publisher->loginInfo.token;
    return order.ToJson();
}

bool ServerPayData::EndOrder(const std::string& cpOrderId) {
    // With order "12" open, an answer for "11" returns false and changes nothing, while "12" or an
    // empty id closes it. Until the server has replied, the stored id is empty and no named answer
    // matches.
    if (!CurOrderInfo || (!cpOrderId.empty() && cpOrderId != CurOrderInfo->cpOrderId)) return false;
    ClearOrderInfo();
    return true;
}

void ServerPayData::OnSdyPaySuccess(const SDKPaySuccess& payment) {
    // No window here: the reward is shown when GCPayGetRet arrives.
    EndOrder(payment.cpOrderId);
}

void ServerPayData::OnSdyPayFail(const SDKPayFail& payment) {
    if (!EndOrder(payment.cpOrderId)) return LogSystem::Debug("an earlier payment has failed: {0}", payment.cpOrderId);
    std::string key = payment.errorMsg + "_" + payment.errorCode;
    // A key without a text comes back unchanged. Message "busy" with code "7" looks for "busy_7"
    // and falls back to RECHARGE_FAIL if there is none.
    bool known = LocalizedDataTool::GetString(key) != key;
    UIManager::Instance()->ShowComfirmWarningByIndex(known ? key : "RECHARGE_FAIL");
}

void ServerPayData::OnSdyPayCancel() {
    // A cancellation carries no order id, so it ends whichever order is open, and without one the
    // player sees nothing.
    if (EndOrder("")) UIManager::Instance()->ShowComfirmWarningByIndex("RECHARGE_CANCEL");
}

bool ServerPayData::IsFirstExchange(int id) {
    auto* hub = ServerDataManager::Instance();
    // Without player data each exchange counts as the first.
    if (!hub || !hub->playerData.Exists()) return true;
    for (int done : hub->playerData.Record()->currency_exchange())
        if (done == id) return false;
    return true;
}

void ServerPayData::SendCurrencyExchange(int id) {
    GameMessage_CGCurrencyExchange request;
    request.set_tierid(id);
    AskOnce(request);
}

MoneyType ServerPayData::GetChargeMoneyType() {
    std::error_code unreadable;
    // The overload with an error code doesn't throw, so a file that can't be examined counts as no
    // choice made.
    if (!std::filesystem::exists(MoneyFile(), unreadable)) return MoneyType::None;
    auto saved = SaveHelper::GetData(MoneyFile(), false);
    return saved && saved->is_number_integer() ? static_cast<MoneyType>(saved->get<int>()) : MoneyType::None;
}

void ServerPayData::SaveChargeMoneyType(MoneyType money) {
    SaveHelper::SetData(MoneyFile(), static_cast<int>(money), false);
}

float ServerPayData::PriceOf(const RechargeTableData& row, MoneyType type, int platform) {
    const Money* money = Find(type);
    if (!money) return 0;
    // PAY_PLATFORM_KR_IOS reads the iOS column for KRW alone; other moneys take the Android column
    // there.
    bool ios = platform == PAY_PLATFORM_DRAVEL_IOS || (type == MoneyType::KRW && platform == PAY_PLATFORM_KR_IOS);
    return row.*(ios ? money->ios : money->android);
}

std::string ServerPayData::PriceText(const RechargeTableData& row, MoneyType type, int platform) {
    const Money* money = Find(type);
    if (!money) return "";
    std::string number = fmt::format("{:.2f}", PriceOf(row, type, platform));
    // Two decimals are always printed, so the trimming stops at the point and can't eat zeros of
    // the whole part. 4.50 becomes "4.5", and 100.00 becomes "100." and then "100".
    number.erase(number.find_last_not_of('0') + 1);
    if (number.back() == '.') number.pop_back();
    return money->symbol + number;
}

}  // namespace Orvane
