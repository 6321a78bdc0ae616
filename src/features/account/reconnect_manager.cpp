#include "account/reconnect_manager.h"

#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "publisher/sdk_util.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

bool InGame() {
    return LoginManager::IsStateOver(LoginState::LoginAllSuccess, true);
}

void OpenWait(TurningStyle style) {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::TurningWaitWindow, std::make_shared<TurningWaitWindowArg>(style), true);
}

/// Only one such question is open; the next takes its place.
std::shared_ptr<WarningWindowArg> AskOnce(const std::string& text, std::function<void()> confirm, std::function<void()> cancel = nullptr) {
    auto question = std::make_shared<WarningWindowArg>(text);
    if (cancel) question->style = WarningStyle::ConfirmCancel;
    question->mustAnswer = true;
    question->confirmCall = std::move(confirm);
    question->cancelCall = std::move(cancel);
    UIManager::Instance()->ShowWarning(question, true);
    return question;
}

}  // namespace

ReconnectManager::ReconnectManager() {
    instance = this;
    events.On(MessageDefine::OnSendFail, this, &ReconnectManager::OnLost, "ReconnectManager.OnSendFail");
    events.On(MessageDefine::OnDisConnect, this, &ReconnectManager::OnLost, "ReconnectManager.OnDisConnect");
    events.On(MessageDefine::OnConnectError, this, &ReconnectManager::OnConnectError, "ReconnectManager.OnConnectError");
    events.On(MessageDefine::TurningWaitOverTime, this, &ReconnectManager::OnTurningWaitOverTime, "ReconnectManager.OnTurningWaitOverTime");
    events.On(MessageDefine::RoomHeartBeatOverTime, this, &ReconnectManager::OnRoomOverTime, "ReconnectManager.OnRoomOverTime");
    events.On(MessageDefine::OnConnect, this, &ReconnectManager::OnConnect, "ReconnectManager.OnConnect");
    events.On(MessageDefine::StartTurningWait, this, &ReconnectManager::OnStartSendTurningWait, "ReconnectManager.OnStartSendTurningWait");
    events.On(MessageDefine::StopTurningWait, this, &ReconnectManager::OnStopTurningWait, "ReconnectManager.OnStopTurningWait");
    events.On(MessageDefine::OnSdkLoginFail, this, &ReconnectManager::OnStopTurningWait, "ReconnectManager.OnSdkLoginFail");
}

ReconnectManager::~ReconnectManager() {
    if (instance == this) instance = nullptr;
}

void ReconnectManager::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCReConnectRET& reply) {
            if (instance) instance->OnGCReconnectRet(reply);
        },
        "GameMessageDispatcher.OnGCReConnectRET");
    dispatcher.On(
        [](const GameMessage::GameMessage_RCHeartBeatRET&) { EventSystem::Instance()->PostEvent(MessageDefine::OnRoomHeartBeat); },
        "GameMessageDispatcher.RCHeartBeatRET");
}

/// A switch of scenes closes all windows, this question too. Then the next thing that can't be sent asks it again.
void ReconnectManager::OnLost() {
    if (InGame() && !isReconnecting && question.expired()) EnquireReconnect(false);
}

void ReconnectManager::OnConnectError(EventArgs* args) {
    if (!InGame()) return;
    auto* failure = As<ConnectErrorArgs>(args);
    // A connection that the client itself has given up is no failure.
    if (failure && failure->error == std::errc::operation_canceled) return;
    if (failure) LogSystem::Debug("OnConnectFailure{0}", failure->error.value());
    EnquireReconnect(false);
}

void ReconnectManager::OnTurningWaitOverTime() {
    InGame() ? EnquireReconnect(true) : EnquireRestart();
}

void ReconnectManager::OnRoomOverTime() {
    if (InGame()) EnquireReconnect(true);
}

void ReconnectManager::EnquireReconnect(bool overTime) {
    if (letGo) return OnStopTurningWait();
    isReconnecting = false;
    OnStopTurningWait();
    question = AskOnce(
        LocalizedDataTool::GetString(overTime ? "SEND_OVERTIME" : "ENQUIRE_RECONNECT"), [this] { StartReconnect(); },
        [this] { Restart(); });
}

void ReconnectManager::EnquireRestart() {
    OnStopTurningWait();
    AskOnce(LocalizedDataTool::GetString("LOGINERROR_RESTART"), [this] { Restart(); });
}

void ReconnectManager::Restart() {
    isReconnecting = false;
    NetworkSystem::Instance()->Policy()->ClearAttachObj();
    GameEngine::Instance()->RestartLater();
}

void ReconnectManager::StartReconnect() {
    isReconnecting = true;
    NetworkSystem::Instance()->Policy()->ClearAttachObj();
    NetworkSystem::Instance()->ReconnectAsync(GameEngine::Instance()->gate);
    if (!InGame()) return;
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::WarningWindow);
    OpenWait(TurningStyle::ReconnectTurning);
}

void ReconnectManager::OnConnect() {
    isReconnecting = letGo = false;
    if (!InGame()) return;
    OnStopTurningWait();
    const LoginInfo& login = SDKUtil::Instance()->loginInfo;
    GameMessage::GameMessage_CGReConnect request;
    request.set_verifycode(login.verifyCode);
    request.set_accountguid(login.accountGuid);
    request.set_dataversion(0);
    request.set_gameversion(GameEngine::Config().gameVersion);
    request.set_bundleversion(GameEngine::Instance()->bundleVersion);
    request.set_device_info(SDKUtil::Instance()->GetDeviceInfo());
    request.set_accounttype(login.accessLevel);
    GameEngine::Send(request);
}

void ReconnectManager::OnGCReconnectRet(const GameMessage::GameMessage_GCReConnectRET& reply) {
    OnStopTurningWait();
    UIManager& ui = *UIManager::Instance();
    if (int result = reply.result()) {
        std::string text = result == 1   ? LocalizedDataTool::GetString("RECONNECT_FAIL")
                           : result == 2 ? LocalizedDataTool::GetString("RECONNECT_VERSIONERR")
                                         : ServerDataManager::ErrorText(result);
        AskOnce(text, [this] { Restart(); });
        return;
    }
    if (reply.has_summonerdata()) {
        ServerDataManager::Instance()->playerData.InitDataFromServer(reply.summonerdata());
        EventSystem::Instance()->PostEvent(MessageDefine::OnAttrRefresh);
    }
    if (reply.has_worldid()) SDKUtil::Instance()->loginInfo.serverID = reply.worldid();
    ui.ShowPopWarningByIndex("RECONNECT_SUCESS");
}

void ReconnectManager::OnStartSendTurningWait() {
    // The loading screen covers the questions that follow the entry.
    if (LoginManager::State() != LoginState::EnterGameServerSuccess) OpenWait(TurningStyle::SendTurning);
}

void ReconnectManager::OnStopTurningWait() {
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::TurningWaitWindow);
}

}  // namespace Orvane
