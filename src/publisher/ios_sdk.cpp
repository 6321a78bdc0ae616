/*
 * Carries requests to the iOS plug-in as named calls and sorts its named messages into the
 * callbacks of SDKUtil. OnMessage is the single way in for answers: simple events are handled by
 * name first, and the login and payment results are then parsed as JSON. The Dravel bridge adds
 * tracking events to the base's calls, while the Zarvek bridge replaces the start and adds its own
 * payment and service pages.
 */
#include "publisher/ios_sdk.h"

#include <nlohmann/json.hpp>

#include "data/server_data_manager.h"
#include "platform/log.h"

namespace Orvane {
IOSSDK::IOSSDK(NativeSdk& native, const std::string& name) : native(native), settings(SdkSettings::Load(name)) {}

void IOSSDK::Begin() {
    native.Call("SetListener", {});
    native.Call("InitDataSDK", {settings.app_id, settings.merchant_id});
}

void IOSSDK::OnMessage(const std::string& name, const std::string& payload) {
    Log(name);
    // These are settled before any parsing, so the payload is passed on as it came and needn't be
    // JSON.
    if (name == "onInitFailed" || name == "onLoginFailed") return LoginFailCB(-1, payload);
    if (name == "onExitGame") return ExitGameCB();
    if (name == "onPayCancel") return PayCancel();
    if (name == "onLogoutSuccess") {
        LogoutCB();
        // Type() is virtual: the Dravel and Zarvek bridges return other types and so don't send
        // this.
        if (Type() == LoginType::LOGIN_VEMMIOS) native.Call("StopDataSdk", {});
        return;
    }
    // Unknown names are dropped here, which lets the final else below stand for "onPayFailed"
    // alone.
    if (name != "onLoginSuccess" && name != "onPaySuccess" && name != "onPayFailed") return;
    // With exceptions turned off, a broken text gives a discarded value. That isn't an object, so
    // the next check catches it along with arrays and bare numbers.
    auto json = nlohmann::json::parse(payload, nullptr, false);
    if (!json.is_object()) return LogSystem::Error("the SDK's {0} can't be read, {1} bytes", name, payload.size());
    if (name == "onLoginSuccess") {
        SDKLoginArgs login;
        login.loginType = Type();
        // TextOf accepts a number too: a userId of 123 becomes "123", and a missing one becomes
        // empty.
        login.uid = TextOf(json, "userId");
        login.token = TextOf(json, "userToken");
        login.channel = std::to_string(GetChannelID());
        login.appid = settings.app_id;
        // Without a user id, neither LoginCB nor SetCurrentUser is called.
        if (login.uid.empty()) return;
        LoginCB(login);
        native.Call("SetCurrentUser", {login.uid, settings.server_id});
    } else if (name == "onPaySuccess") {
        SDKPaySuccess paid;
        paid.identifier = TextOf(json, "identifier");
        paid.cpOrderId = TextOf(json, "cpOrderId");
        paid.orderNo = TextOf(json, "orderNo");
        PaySuccessCB(paid);
    } else {
        SDKPayFail failed;
        failed.identifier = TextOf(json, "identifier");
        failed.cpOrderId = TextOf(json, "cpOrderId");
        failed.errorCode = TextOf(json, "errorCode");
        failed.errorMsg = TextOf(json, "errorMsg");
        PayFailCB(failed);
    }
}

void IOSSDK::Login() {
    Log("IOS SDK Login()");
    native.Call("Login", {});
}

void IOSSDK::NotifyZone(int64_t roleid, const std::string& rolename) {
    native.Call("NotifyZone", {settings.server_id, settings.server_name, std::to_string(roleid), rolename});
}

void IOSSDK::CreateRole(int64_t roleid, const std::string& rolename) {
    native.Call("CreateRole", {std::to_string(roleid), rolename});
}

void IOSDravelSDK::NotifyZone(int64_t roleid, const std::string& rolename) {
    IOSSDK::NotifyZone(roleid, rolename);
    Track("login", 0);
}

void IOSDravelSDK::CreateRole(int64_t roleid, const std::string& rolename) {
    IOSSDK::CreateRole(roleid, rolename);
    Track("registration", 0);
}

void IOSDravelSDK::RoleLevelUp(int rolelvl, const std::string&) {
    // Sent for these exact levels only: 10 gives the event "level" with 10, while 11 gives
    // nothing.
    if (rolelvl == 10 || rolelvl == 20) Track("level", rolelvl);
}

void IOSZarvekSDK::Begin() {
    // Replaces the loaded server_id, which Pay and the two service pages send later, so Begin has
    // to run before them. IOSSDK::Begin isn't called, so "InitDataSDK" isn't sent either.
    settings.server_id = GetServerID();
    native.Call("SetListener", {});
}

void IOSZarvekSDK::Logout() {
    IOSSDK::Logout();
    // The game is told at once, without waiting for "onLogoutSuccess".
    LogoutCB();
}

void IOSZarvekSDK::Pay(const std::string& payData) {
    auto* hub = ServerDataManager::Instance();
    // The level is sent as 0 while there is no ServerDataManager.
    native.Call("Pay", {payData, settings.server_id, int64_t(hub ? hub->playerData.Level() : 0)});
}

void IOSZarvekSDK::UserCenter(const std::string& nickname, const std::string& version) {
    native.Call("UserCenter", {settings.server_id, nickname, version});
}

void IOSZarvekSDK::CustomerServiceCenter(const std::string& nickname, const std::string& version) {
    native.Call("CustomCenter", {settings.server_id, nickname, version});
}

}  // namespace Orvane
