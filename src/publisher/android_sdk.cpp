/*
 * Connects the game to the native Android SDKs. Requests go out as a call name with a list of
 * values whose order matters, and answers come back as JSON text through one callback, which sorts
 * them by callbackType. A successful login passes through Accept, which hands the account to
 * LoginCB; the payment values later use that login and the stored user name. The derived classes
 * change call names, values and login fields for their own SDK.
 */
#include "publisher/android_sdk.h"

#include <nlohmann/json.hpp>

#include "data/server_data_manager.h"
#include "platform/device.h"
#include "platform/log.h"
#include "publisher/pay_order.h"

namespace Orvane {
namespace {

// The codes that the callback and the login handlers compare with; a code that is missing or not
// an integer is read as 0 and so is neither.
enum StatusCode { Success = 10010, Canceled = -200 };

// Parses without exceptions. Broken text or anything other than an object becomes an empty object,
// so a login with bad data ends as one without a uid.
nlohmann::json ObjectIn(const std::string& text) {
    auto json = nlohmann::json::parse(text, nullptr, false);
    return json.is_object() ? json : nlohmann::json::object();
}

}  // namespace

AndriodSDK::AndriodSDK(NativeSdk& native, const std::string& name) : native(native), settings(SdkSettings::Load(name)) {}

void AndriodSDK::Begin() {
    native.Call("init", {true, settings.merchant_id, settings.app_id, settings.server_id, settings.app_key});
    InitPushService();
}

void AndriodSDK::OnVessikGameSdkCallback(const std::string& message) {
    auto json = nlohmann::json::parse(message, nullptr, false);
    if (!json.is_object() || !json.contains("callbackType") || !json["callbackType"].is_string()) {
        // Not the message itself: it may hold a token.
        return LogSystem::Error("the SDK sent a message that can't be read, {0} bytes", message.size());
    }
    // For logins and payments, data is itself a JSON text inside the outer one and is parsed a
    // second time.
    std::string type = json["callbackType"], data = TextOf(json, "data");
    auto number = json.find("code");
    int code = number != json.end() && number->is_number_integer() ? number->get<int>() : 0;
    // Only the type and the code are logged here, since the data of a login carries its token.
    Log("OnVessikGameSdkCallback " + type + " " + std::to_string(code));
    if (type == "Init") return OnInit(code, data);
    if (type == "Login") return OnLogin(code, data);
    if (type == "LoginFail") return LoginFailCB(code, data);
    if (type == "JustLog") return Log(data);
    // NotPayExit closes the game with any code, Exit only with Success.
    if (type == "NotPayExit" || (type == "Exit" && code == Success)) return ExitGameCB();
    if (type == "Logout") {
        // The game is told only of a successful logout, but the data SDK is stopped either way.
        if (code == Success) LogoutCB();
        native.Call("StopDataSdk", {true});
    } else if (type == "Pay") {
        auto pay = ObjectIn(data);
        // The order number goes back with the result, so that the game can tell which order it
        // belongs to; a cancelled payment is reported without it.
        std::string order = TextOf(pay, "out_trade_no");
        if (code == Canceled) return PayCancel();
        if (code == Success) {
            SDKPaySuccess paid;
            paid.cpOrderId = order;
            return PaySuccessCB(paid);
        }
        SDKPayFail failed;
        failed.cpOrderId = order;
        failed.errorCode = std::to_string(code);
        failed.errorMsg = TextOf(pay, "message");
        PayFailCB(failed);
    }
}

void AndriodSDK::OnInit(int code, const std::string& data) {
    Log(code == Success ? "OnInitCallbackSuccess " + data : "OnInitCallbackError  code: " + std::to_string(code) + " message: +" + data);
}

// The step that the login handlers share once they have a uid. They set userName before it,
// because LoginCB may start work that already needs the name.
void AndriodSDK::Accept(LoginType type, const std::string& uid, const std::string& token, const std::string& session) {
    SDKLoginArgs login;
    login.loginType = type;
    login.uid = uid;
    login.token = token;
    login.channel = std::to_string(GetChannelID());
    login.sessionid = session;
    login.appid = settings.app_id;
    LoginCB(login);
}

void AndriodSDK::OnLogin(int code, const std::string& data) {
    // Comes before all checks, so that the waiting display also ends when the login failed.
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
    auto login = ObjectIn(data);
    std::string uid = TextOf(login, "uid");
    // Success without a uid counts as a failure, since nothing could be logged in with it.
    if (code != Success || uid.empty()) return;
    userName = TextOf(login, "username");
    Accept(LoginType::LOGIN_VEMMGAME, uid, TextOf(login, "access_token"));
    native.Call("InitDataSdk", {uid, settings.merchant_id, settings.app_id, settings.server_id, settings.app_key});
}

void AndriodSDK::InitDataSDK(const std::string& uid) {
    native.Call("dCInit", {settings.merchant_id, settings.app_id, settings.server_id, uid});
    // CallData refuses its calls until this is set.
    dataReady = true;
}

// The step becomes part of the call name, behind "data.".
void AndriodSDK::CallData(const std::string& step) {
    if (!dataReady) return LogSystem::Error("data sdk not init yet!");
    native.Call("data." + step, {});
}

// The data SDK hears of the step first. The second call goes out even when CallData refused the
// first.
void AndriodSDK::Lifecycle(const std::string& step) {
    CallData(step);
    native.Call(step, {});
}

void AndriodSDK::Login() {
    Log("Vess SDK Login()");
    native.Call("login", {});
}

void AndriodSDK::CreateRole(int64_t roleid, const std::string& rolename) {
    native.Call("createRole", {rolename, std::to_string(roleid)});
}

void AndriodSDK::NotifyZone(int64_t roleid, const std::string& rolename) {
    native.Call("notifyZone", {settings.server_id, settings.server_name, std::to_string(roleid), rolename});
}

void AndriodSDK::Pay(const std::string& payData) {
    auto order = OrderInfo::FromJson(payData);
    // An unreadable order leaves both empty, so the one test below covers a broken order as well
    // as a missing price or count.
    auto price = order ? order->Price() : std::nullopt, count = order ? order->Count() : std::nullopt;
    if (price && count) return native.Call("pay", PayValues(*order, *price, *count));
    // An order that can't be paid is told as failed, so that the shop doesn't wait for it.
    LogSystem::Error("a pay order can't be read");
    SDKPayFail failed;
    // Without a readable order there is no number to give, and the failure goes out with an empty
    // one.
    if (order) failed.cpOrderId = order->cpOrderId;
    PayFailCB(failed);
}

// The receiver knows these twelve values by their place alone. AndroidDRAVELSDK keeps the first
// ten of them, so a value added or moved here changes its list too.
SdkValues AndriodSDK::PayValues(const OrderInfo& order, int price, int count) const {
    return {loginInfo.uid,      userName,        ServerDataManager::Instance() ? ServerDataManager::Instance()->playerData.Name() : "",
            settings.server_id, int64_t(price),  int64_t(count),
            order.cpOrderId,    order.goodsName, order.goodsDes,
            order.extension,    order.url,       order.ordersign};
}

void AndroidUnionSDK::Login() {
    EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
    // Platform 0, 1 or 2 picks the name at that place; any other value makes no call.
    constexpr const char* kinds[] = {"login", "QQlogin", "WXlogin"};
    if (platform >= 0 && platform < 3) native.Call(kinds[platform], {});
}

void AndroidUnionSDK::SetRoleInfo(int64_t roleid, const std::string& rolename, int level, int64_t serverid, const std::string& servername,
                                  const std::string& createTime) {
    // Two servers go out: first the one from the settings, then the one that the caller names.
    native.Call("setRoleInfo", {roleid, rolename, int64_t(level), std::string("vip"), settings.server_id, settings.server_name,
                                std::to_string(serverid), servername, createTime});
}

bool AndroidUnionSDK::IsMOLT() const {
    int channel = GetChannelID();
    return channel == 33 || channel == 48;
}

void AndroidUnionSDK::OnLogin(int code, const std::string& data) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
    auto login = ObjectIn(data);
    std::string uid = TextOf(login, "userid");
    // The login page offers both ways again.
    if (code != Success || uid.empty()) return LoginFailCB(code, "");
    // The only login here that passes a session as well as a token.
    Accept(LoginType::LOGIN_VEMMUO, uid, TextOf(login, "channeltoken"), TextOf(login, "sessionid"));
    InitDataSDK(uid);
}

void AndroidDRAVELSDK::Begin() {
    // The first start asks for the right to read.
    int permission = Device::GetInt("ReadPermission", 1);
    Device::SetInt("ReadPermission", 0);
    native.Call("init", {true, settings.merchant_id, settings.app_id, settings.server_id, settings.app_key, int64_t(permission)});
}

void AndroidDRAVELSDK::NotifyZone(int64_t roleid, const std::string& rolename) {
    // The common call goes out first, then the event of this SDK; CreateRole does the same.
    AndriodSDK::NotifyZone(roleid, rolename);
    native.Call("eventLogin", {});
}

void AndroidDRAVELSDK::CreateRole(int64_t roleid, const std::string& rolename) {
    AndriodSDK::CreateRole(roleid, rolename);
    native.Call("eventRegistration", {});
}

void AndroidDRAVELSDK::RoleLevelUp(int rolelvl, const std::string&) {
    // Only these exact levels are reported; a call with 11 sends nothing.
    if (rolelvl == 10 || rolelvl == 20) native.Call("eventLevel", {int64_t(rolelvl)});
}

void AndroidDRAVELSDK::OnLogin(int code, const std::string& data) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
    auto login = ObjectIn(data);
    std::string uid = TextOf(login, "uid");
    if (code != Success || uid.empty()) return;
    userName = TextOf(login, "username");
    Accept(LoginType::LOGIN_DRAVEL_ANDROID, uid, TextOf(login, "access_token"));
    // Opens the way for CallData, after the game has received the login.
    InitDataSDK(uid);
}

SdkValues AndroidDRAVELSDK::PayValues(const OrderInfo& order, int price, int count) const {
    SdkValues values = AndriodSDK::PayValues(order, price, count);
    // Cuts by place: the address and the signature are the last two of the twelve values from the
    // base class.
    values.resize(10);  // neither the address nor the signature
    return values;
}

void AndroidZarvekSDK::Begin() {
    // Replaces the loaded server before anything uses it; the user centre, the bug report and the
    // payment values below all send this one.
    settings.server_id = GetServerID();
    // The empty texts keep the places where the base class passes the merchant and the server.
    native.Call("init", {true, std::string(), settings.app_id, std::string(), settings.app_key});
}

void AndroidZarvekSDK::Logout() {
    AndriodSDK::Logout();
    // The game is told at once, without waiting for a Logout message from the SDK.
    LogoutCB();
}

void AndroidZarvekSDK::UserCenter(const std::string& nickname, const std::string& version) {
    native.Call("userCenter", {settings.server_id, nickname, version});
}

void AndroidZarvekSDK::CustomerServiceCenter(const std::string& nickname, const std::string& version) {
    native.Call("bugReport", {settings.server_id, nickname, version});
}

void AndroidZarvekSDK::OnLogin(int code, const std::string& data) {
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
    auto login = ObjectIn(data);
    std::string uid = TextOf(login, "uid");
    if (code != Success || uid.empty()) return;
    userName = TextOf(login, "username");
    // Unlike the other logins, this one starts no data SDK afterwards.
    Accept(LoginType::LOGIN_KR_ANDROID, uid, TextOf(login, "access_token"));
}

// Price and count are ignored, as the identifier names the goods, but Pay still demands that both
// can be read before it asks for these values.
SdkValues AndroidZarvekSDK::PayValues(const OrderInfo& order, int, int) const {
    auto* hub = ServerDataManager::Instance();
    const std::string none;
    // Five empty texts fill places five to nine, so that the extension stays tenth, as in the base
    // class. The level is 0 while there is no data manager.
    return {loginInfo.uid, order.identifier, int64_t(hub ? hub->playerData.Level() : 0), settings.server_id, none, none, none, none,
            none,          order.extension};
}

}  // namespace Orvane
