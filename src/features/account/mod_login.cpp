/*
 * Carries a login from the publisher's answer to the entry into a game server. The publisher's
 * data goes into the shared LoginInfo, a connection to the login server is opened or reused, and
 * the login request is built from that data; the answer leads to the request for the server list.
 * The connection to the gate server comes later and reports through the same event, so
 * LoginManager's state decides which request follows a connect. That state therefore has to be set
 * before connecting.
 */
#include "account/mod_login.h"

#include "account/line_window.h"
#include "account/login_window.h"
#include "assets/resource_loader.h"
#include "data/data_manager.h"
#include "data/login_state.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"

namespace Orvane {

using namespace GameMessage;

namespace {

constexpr int defaultChannelGroup = 2;

// A channel without a row in the address table isn't an error: it falls into the default group, so
// the result is then 2.
int ChannelGroup(const std::string& channel) {
    const ChannelAddressTableData* row = Tables::Get<ChannelAddressDataSet>().GetChannelAddressData(channel);
    return row ? row->channelgroup : defaultChannelGroup;
}

}  // namespace

void ModLogin::Init(EventArgs*) {
    events.On(MessageDefine::OnConnect, this, &ModLogin::OnConnectSuccess, "ModLogin.OnConnectSuccess");
    events.On(MessageDefine::OnConnectLine, this, &ModLogin::OnConnectLine, "ModLogin.OnConnectLine");
    events.On(MessageDefine::OnConnectError, this, &ModLogin::OnConnectFailure, "ModLogin.OnConnectFailure");
    events.On(MessageDefine::OnSdkLoginSuccess, this, &ModLogin::OnSDKLoginSuccess, "ModLogin.OnSDKLoginSuccess");
    events.On(MessageDefine::OnLoginServerLoginAck, this, &ModLogin::OnLoginRet, "ModLogin.OnLoginRet");
    events.On(MessageDefine::OnGateServerLoginAck, this, &ModLogin::OnGameLoginRet, "ModLogin.OnGameLoginRet");
    // Comes after the registrations, so that whatever the page sets off finds the handlers in
    // place.
    UIManager::Instance()->OpenWindow(WindowPage::LoginWindow);
}

void ModLogin::Release() {
    events.Clear();
    ResourceLoader::ClearAll();
}

// The back key counts on its release, and only while input is enabled. Besides PreLogin the state
// must have got past the entry to the login server; otherwise the press is dropped.
void ModLogin::Tick() {
    if (!Stage::KeyWentUp(Key::Escape) || !UIManager::EnableInput()) return;
    if (LoginManager::IsStateOver(LoginState::EnterLoginServerSuccess, true) || LoginManager::State() == LoginState::PreLogin)
        UIManager::Instance()->OnClickMachineBack();
}

void ModLogin::OnSDKLoginSuccess(EventArgs* args) {
    auto* login = As<SDKLoginArgs>(args);
    if (!login) return;
    SDKUtil::Log("ProcessEntryServerLogin");
    LoginInfo& info = SDKUtil::Instance()->loginInfo;
    // LoginInfo is filled before the connection is looked at, because EnterLoginServer reads the
    // request's fields from there, perhaps much later.
    info.isAutoLogin = false;
    info.loginType = login->loginType;
    info.uid = login->uid;
    info.token = login->token;
    info.productCode = login->productCode;
    info.channel = login->channel;
    info.sessionid = login->sessionid;
    info.appid = login->appid;
    if (NetworkSystem::Instance()->IsAsyncConnected()) {
        SDKUtil::Log("NetworkSystem IsAsyncConnected");
        return EnterLoginServer();
    }
    // A connection is already on its way, so no second one is started. The data stored above isn't
    // lost: when OnConnectSuccess comes, EnterLoginServer sends the newest login, unless a first
    // request is waiting.
    if (LoginManager::State() == LoginState::StartConnectLogin) return SDKUtil::Log("Login connnecting!!!");
    ConnectLoginServer();
}

void ModLogin::ConnectLoginServer(MessagePtr first) {
    // Assigned even when null, which drops a request left over from an earlier attempt that never
    // connected.
    firstRequest = std::move(first);
    LoginManager::SetState(LoginState::StartConnectLogin);
    const ServerAddress server = GameEngine::LoginServer();
    SDKUtil::Log("NetworkSystem not IsAsyncConnected,connect:" + (server.name.empty() ? server.address : server.name));
    EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
    NetworkSystem::Instance()->InitAsyncClient();
    NetworkSystem::Instance()->AsyncConnect(server);
}

// Each branch moves the state on before it sends. In any other state only the log line is written,
// so a connection made outside the login sends no login request from here.
void ModLogin::OnConnectSuccess(EventArgs*) {
    if (LoginManager::State() == LoginState::StartConnectLogin) {
        LoginManager::SetState(LoginState::ConnectLoginServerSuccess);
        EnterLoginServer();
    } else if (LoginManager::State() == LoginState::StartConnectGateServer) {
        LoginManager::SetState(LoginState::ConnectGateServerSuccess);
        EnterGameServer(false);
    }
    LogSystem::Debug("OnConnectSuccess");
}

void ModLogin::EnterLoginServer() {
    LoginManager::SetState(LoginState::StartEnterLoginServer);
    SDKUtil::Log("EnterLoginServer()");
    // The exchange empties the field while handing the request over, so it goes out once and the
    // next call builds the ordinary login again.
    if (auto first = std::exchange(firstRequest, nullptr)) return GameEngine::Send(*first);
    const LoginInfo& info = SDKUtil::Instance()->loginInfo;
    GameMessage_CLLogin request;
    request.set_mode(static_cast<int>(info.loginType));
    request.set_token(info.token);
    request.set_product_code(info.productCode);
    request.set_uid(info.uid);
    request.set_udid(Device::UniqueId());
    request.set_channelid(info.channel);
    request.set_session_id(info.sessionid);
    request.set_app_id(info.appid);
    LogSystem::Debug("GameMessage_CLLogin >>> uid:{0},channelid:{1},app:{2}", info.uid, info.channel, info.appid);
    GameEngine::Send(request);
}

// The list is asked for with both values: the channel's group as the platform, and the channel
// itself as the channel id.
void ModLogin::OnLoginRet() {
    const LoginInfo& info = SDKUtil::Instance()->loginInfo;
    std::string channel = std::to_string(SDKUtil::Instance()->GetChannelID());
    GameMessage_CLServerList request;
    request.set_platform(ChannelGroup(channel));
    request.set_tag(GameEngine::Config().tag);
    request.set_account(info.uid);
    request.set_accountguid(info.accountGuid);
    request.set_channelid(channel);
    GameEngine::Send(request);
}

// Static and fed from the shared LoginInfo alone, so the callback of the line window can call it
// without holding on to this module. A plain connect passes false; OnConnectLine passes true.
void ModLogin::EnterGameServer(bool force) {
    LoginManager::SetState(LoginState::StartEnterGameServer);
    const LoginInfo& info = SDKUtil::Instance()->loginInfo;
    GameMessage_CGLogin request;
    request.set_verifycode(info.verifyCode);
    request.set_accountguid(info.accountGuid);
    request.set_device_info(SDKUtil::Instance()->GetDeviceInfo());
    request.set_forceenter(force);
    GameEngine::Send(request);
}

void ModLogin::OnGameLoginRet(EventArgs* args) {
    LoginManager::SetState(LoginState::EnterGameServerSuccess);
    // Only the reports to the publisher need the role. Without the payload the state still
    // advances and the change to FetchData is still posted.
    if (auto* entered = As<GameLoginAckArgs>(args)) {
        const summonerInfo& role = *entered->sumInfo;
        SDKUtil::Instance()->ReportRole(role.guid(), role.charname(), role.level(), role.createtime());
        SDKUtil::Instance()->NotifyZone(role.guid(), role.charname());
    }
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::FetchData));
}

void ModLogin::OnConnectLine(EventArgs* args) {
    // An access level above 0 skips the line window and enters by force at once. With level 0 the
    // same request waits for the window's callback.
    if (SDKUtil::Instance()->loginInfo.accessLevel > 0) return EnterGameServer(true);
    auto* line = As<LineWindowAgrs>(args);
    if (!line) return;
    line->callback = [] { EnterGameServer(true); };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::LineWindow, line->shared_from_this());
}

void ModLogin::OnConnectFailure(EventArgs* args) {
    // Stands before the early return, so the waiting window that ConnectLoginServer asked for
    // closes after a cancelled connection too.
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
    auto* failure = As<ConnectErrorArgs>(args);
    // A connection that the client itself has given up is no failure.
    if (failure && failure->error == std::errc::operation_canceled) return;
    auto told = std::make_shared<ConnectFailArgs>();
    if (failure) told->errCode = failure->error.value();
    LogSystem::Debug("OnConnectFailure{0}", told->errCode);
    // Else the next login of the publisher would wait for this connection.
    if (LoginManager::State() == LoginState::StartConnectLogin) LoginManager::SetState(LoginState::PreLogin);
    EventSystem::Instance()->PostEvent(MessageDefine::OnLoginFail, told);
}

}  // namespace Orvane
