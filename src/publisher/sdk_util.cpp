/*
 * Carries requests and answers between the game and a publisher's SDK. CreateSdk picks the bridge
 * for the configured publisher and device, and its constructor makes it the one that Instance()
 * returns. Answers come in through the CB methods: logins go on as events, payments go to the
 * callbacks that the shop has set, and a logout or a change of account restarts the game. The
 * shared loginInfo holds who is playing on which server, and role reports and scripts read from
 * it.
 */
#include "publisher/sdk_util.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <nlohmann/json.hpp>

#include "data/login_state.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "platform/content.h"
#include "platform/device.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/screen.h"
#include "publisher/android_sdk.h"
#include "publisher/ios_sdk.h"
#include "publisher/pay_order.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

struct Addresses {
    std::string v4, v6, mac;
};

// Collects what it can and leaves the rest empty. A later interface overwrites v4 and v6, so the
// last address of each family stays, while mac keeps the first one found.
Addresses OwnAddresses() {
    Addresses found;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return found;
    for (ifaddrs* one = all; one; one = one->ifa_next) {
        // An interface can be listed without an address, so the pointer is tested before its
        // family is read.
        if (!one->ifa_addr || (one->ifa_flags & IFF_LOOPBACK)) continue;
        char text[INET6_ADDRSTRLEN];
        if (one->ifa_addr->sa_family == AF_INET) {
            found.v4 = inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(one->ifa_addr)->sin_addr, text, sizeof text);
        } else if (one->ifa_addr->sa_family == AF_INET6) {
            found.v6 = inet_ntop(AF_INET6, &reinterpret_cast<sockaddr_in6*>(one->ifa_addr)->sin6_addr, text, sizeof text);
        }
        // Keeping only hex digits drops the colons and the newline at the end: "02:1a:0f" becomes
        // "021A0F". An unreadable file adds nothing, so the next interface that is up gets its
        // turn.
        if (found.mac.empty() && (one->ifa_flags & IFF_UP)) {
            auto mac = ReadFile(std::string("/sys/class/net/") + one->ifa_name + "/address").value_or("");
            for (char digit : mac)
                if (std::isxdigit(static_cast<unsigned char>(digit))) found.mac += static_cast<char>(std::toupper(digit));
        }
    }
    freeifaddrs(all);
    return found;
}

}  // namespace

SDKUtil::SDKUtil() {
    instance = this;
}

// The pointer is cleared only by the bridge that it names. If a newer bridge was built before this
// one goes, the newer one stays reachable.
SDKUtil::~SDKUtil() {
    if (instance == this) instance = nullptr;
}

void SDKUtil::Log(const std::string& text) {
    LogSystem::Debug("{0}", text);
}

void SDKUtil::LoginCB(const SDKLoginArgs& login) {
    Log("LoginSuccessCB");
    GameEngine* engine = GameEngine::Instance();
    // This is a change of account only when a login was completed and both ids are known; a first
    // login has no earlier uid to differ from. With "a" stored and "b" arriving, the game restarts
    // and no success event is posted.
    if (LoginManager::State() == LoginState::LoginAllSuccess && !loginInfo.uid.empty() && !login.uid.empty() &&
        login.uid != loginInfo.uid) {
        Log("账号已经切换，需要重新登录游戏");
        engine->RestartLater();
        return;
    }
    // For these editions a login can arrive outside the login mode, and then it is stored here
    // directly. In the other cases the event alone carries it on. The player's guid and server are
    // left as they were.
    if (engine->CurrentType() != ModType::Login && IsMOLT()) {
        loginInfo.loginType = login.loginType;
        loginInfo.uid = login.uid;
        loginInfo.token = login.token;
        loginInfo.productCode = login.productCode;
        loginInfo.channel = login.channel;
        loginInfo.sessionid = login.sessionid;
        loginInfo.appid = login.appid;
        loginInfo.isAutoLogin = true;
    }
    // The event gets its own copy, since `login` is only borrowed from the caller.
    EventSystem::Instance()->PostEvent(MessageDefine::OnSdkLoginSuccess, std::make_shared<SDKLoginArgs>(login));
}

void SDKUtil::LoginFailCB(int code, const std::string& message) {
    Log("LoginFailCB");
    auto args = std::make_shared<SDKLoginFailArgs>();
    args->errorCode = code;
    args->errorMsg = message;
    EventSystem::Instance()->PostEvent(MessageDefine::OnSdkLoginFail, args);
}

void SDKUtil::LogoutCB() {
    Log("SDK LogoutCB()");
    GameEngine::Instance()->RestartLater();
}

// The default for bridges without payments: it reports failure before it returns. The order's own
// id goes along so that the shop can tell which order failed; it stays empty when payData isn't a
// JSON object.
void SDKUtil::Pay(const std::string& payData) {
    LogSystem::Error("nobody takes payments here");
    SDKPayFail failed;
    if (auto order = OrderInfo::FromJson(payData)) failed.cpOrderId = order->cpOrderId;
    PayFailCB(failed);
}

// Calling an empty std::function throws, so an answer that comes while no shop listens is dropped
// here, as in the two methods below.
void SDKUtil::PaySuccessCB(const SDKPaySuccess& payment) {
    if (paid) paid(payment);
}

void SDKUtil::PayFailCB(const SDKPayFail& payment) {
    if (payFailed) payFailed(payment);
}

void SDKUtil::PayCancel() {
    if (payCancelled) payCancelled();
}

void SDKUtil::ExitGameCB() {
    Device::Quit();
}

void SDKUtil::SetLoginInfo(int64_t playerGuid, int serverID) {
    loginInfo.playerGuid = playerGuid;
    loginInfo.serverID = serverID;
}

// The server comes from loginInfo.choosedServer, so one must have been chosen before this call.
// The creation time is sent as text, times a thousand: 1700000000 becomes "1700000000000".
void SDKUtil::ReportRole(int64_t guid, const std::string& name, int level, int64_t createtime) {
    const ServerInfo& server = loginInfo.choosedServer;
    SetRoleInfo(guid, name, level, server.id, server.name, std::to_string(createtime * 1000));
}

std::string SDKUtil::GetDeviceInfo() const {
    Addresses own = OwnAddresses();
    Stage* stage = Stage::Instance();
    nlohmann::ordered_json info;
    info["udid"] = Device::UniqueId();
    info["device_model"] = Device::Model();
    // Numbers are written as texts too. Without a stage the size is "0", so the report can be made
    // before there is one.
    info["device_width"] = std::to_string(stage ? stage->GetScreen().Width() : 0);
    info["device_height"] = std::to_string(stage ? stage->GetScreen().Height() : 0);
    info["channel"] = std::to_string(GetChannelID());
    info["os_name"] = Device::OperatingSystem();
    info["system_memory"] = std::to_string(Device::MemoryMegabytes());
    info["graphic_memory"] = std::to_string(Device::GraphicsMemoryMegabytes());
    info["os_ver"] = "";
    info["network"] = "wifi";
    // An address that wasn't found leaves its key out, while mac_addr is written even when empty.
    if (!own.v4.empty()) info["ip"] = own.v4;
    if (!own.v6.empty()) info["ipv6"] = own.v6;
    info["mac_addr"] = own.mac;
    // Written on one line. Bytes that aren't valid UTF-8, in a device name for instance, are
    // replaced, because dump would otherwise throw.
    return info.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

std::string SDKUtil::GetServerID() {
    auto text = ContentSource::Current().Read("Data/SdkConfig.json");
    // The last argument allows comments in the file. A missing file gives null and a malformed one
    // a discarded value; find returns end() for both, so the answer is then empty.
    auto json = text ? nlohmann::json::parse(*text, nullptr, false, true) : nlohmann::json();
    auto servers = json.find("servers");
    auto config = SystemConfig::Shipped();
    return config && servers != json.end() && servers->is_object() ? servers->value(config->LoginIP, "") : "";
}

std::unique_ptr<SDKUtil> CreateSdk(const SystemConfig& config, DevicePlatform platform, NativeSdk& native) {
    // Begin is called on the concrete type, which SDKUtil doesn't declare, and only after
    // construction is complete. Then the pointer is converted to the base.
    auto begun = [](auto sdk) -> std::unique_ptr<SDKUtil> {
        sdk->Begin();
        return sdk;
    };
    // The editor's bridge is returned without Begin and without a log line, since here it is the
    // expected choice.
    if (!config.useSdk || platform == DevicePlatform::Desktop) return std::make_unique<EditorSDK>();
    bool android = platform == DevicePlatform::Android;
    // Desktop has already returned, so a device that isn't Android gets the iOS bridge.
    switch (config.sdktype) {
        case SdkType::Vesk: return android ? begun(std::make_unique<AndriodSDK>(native)) : begun(std::make_unique<IOSSDK>(native));
        case SdkType::Dravel:
            return android ? begun(std::make_unique<AndroidDRAVELSDK>(native)) : begun(std::make_unique<IOSDravelSDK>(native));
        case SdkType::Zarvek:
            return android ? begun(std::make_unique<AndroidZarvekSDK>(native)) : begun(std::make_unique<IOSZarvekSDK>(native));
        // This type has a bridge for Android only; elsewhere it falls out of the switch to the
        // error and the editor's bridge, like an unknown type.
        case SdkType::Serrat:
            if (android) return begun(std::make_unique<AndroidUnionSDK>(native));
            break;
        default: break;
    }
    LogSystem::Error("config.sdktype error");
    return std::make_unique<EditorSDK>();
}

// No publisher will answer with LogoutCB here, so the restart is asked for directly. SwitchAccount
// comes this way too.
void EditorSDK::Logout() {
    GameEngine::Instance()->RestartLater();
}

// Scripts get 0 when there is no bridge, and also while no guid has been stored, if that is the
// field's initial value.
static const auto selfBinding = ScriptModule("GameEngine")
                                    .Function(
                                        "GetSelfGuid", +[] { return SDKUtil::Instance() ? SDKUtil::Instance()->loginInfo.playerGuid : 0; });

SCRIPT_ARGS(SDKLoginArgs, loginType, uid, token, productCode, channel, sessionid, appid)
SCRIPT_ARGS(SDKLoginFailArgs, errorCode, errorMsg)
SCRIPT_ARGS(SDKPaySuccess, identifier, cpOrderId, orderNo)
SCRIPT_ARGS(SDKPayFail, identifier, cpOrderId, errorCode, errorMsg)

}  // namespace Orvane
