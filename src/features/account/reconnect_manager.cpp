/*
 * Decides what happens when a connection drops, fails or stays silent. The events lead through
 * EnquireReconnect or EnquireRestart to Ask, which keeps one question open at a time. If the
 * player agrees to reconnect, StartReconnect connects again, OnConnect sends the stored
 * credentials, and OnGCReconnectRet either reloads the data or leaves only a restart. Two members
 * steer this: isReconnecting keeps further losses quiet during an attempt, and letGo puts the
 * server's reason in place of the reconnect question until a connection stands again.
 */
#include "account/reconnect_manager.h"

#include "data/constant_table.h"
#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "publisher/sdk_util.h"
#include "ui/turning_wait_window.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"

namespace Orvane {
namespace {

// Also divides the work with ModLogin: until this holds, OnConnectError here does nothing and the
// login's own handler reports the failure.
bool InGame() {
    return LoginManager::IsStateOver(LoginState::LoginAllSuccess, true);
}

void OpenWait(TurningStyle style) {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::TurningWaitWindow, std::make_shared<TurningWaitWindowArg>(style), true);
}

}  // namespace

ReconnectManager::ReconnectManager() {
    instance = this;
    Question::longestWait = ConstantDataTool::GetFloatVal("send_timeout");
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
    // A newer manager may have been constructed before this one goes. The pointer then names the
    // newer one and must stay.
    if (instance == this) instance = nullptr;
}

void ReconnectManager::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage::GameMessage_GCReConnectRET& reply) {
            // The lambda captures nothing and looks the manager up when the reply comes, so a
            // reply that arrives after its destruction is dropped.
            if (instance) instance->OnGCReconnectRet(reply);
        },
        "GameMessageDispatcher.OnGCReConnectRET");
    dispatcher.On(
        [](const GameMessage::GameMessage_RCHeartBeatRET&) { EventSystem::Instance()->PostEvent(MessageDefine::OnRoomHeartBeat); },
        "GameMessageDispatcher.RCHeartBeatRET");
}

void ReconnectManager::LetGo(const std::string& why, std::function<void()> understood) {
    if (!instance) return;
    // The reason is kept as a function and not just shown once, because EnquireReconnect calls it
    // again when the window has gone.
    instance->letGo = [why, understood = std::move(understood)] { instance->Ask(why, understood); };
    instance->letGo();
}

/// A switch of scenes closes all windows, this question too. Then the next thing that can't be sent asks it again.
void ReconnectManager::OnLost() {
    // One break can raise both OnSendFail and OnDisConnect. The first opens the question, and the
    // second finds it still alive and does nothing.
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

/// Several answers may be missing: the player is asked once.
void ReconnectManager::OnTurningWaitOverTime() {
    // Applies in the game only. Before that, an open question is replaced by the one that offers a
    // restart.
    if (InGame() && !question.expired()) return;
    InGame() ? EnquireReconnect(true) : EnquireRestart();
}

void ReconnectManager::OnRoomOverTime() {
    if (InGame()) EnquireReconnect(true);
}

void ReconnectManager::Ask(const std::string& text, std::function<void()> confirm, std::function<void()> cancel) {
    UIManager& ui = *UIManager::Instance();
    // The weak pointer expires with the last owner of the argument, so nobody has to clear it when
    // the window goes away by other means.
    if (!question.expired()) ui.CloseEnforceWindow(window.Get());
    auto asked = std::make_shared<WarningWindowArg>(text);
    // Tested before the move below empties it. Without a cancel callback the style stays at its
    // default.
    if (cancel) asked->style = WarningStyle::ConfirmCancel;
    asked->mustAnswer = true;
    asked->confirmCall = std::move(confirm);
    asked->cancelCall = std::move(cancel);
    question = asked;
    window = ui.OpenEnforceWindow(EnforceWindowPage::WarningWindow, asked);
}

void ReconnectManager::EnquireReconnect(bool overTime) {
    // Whatever attempt was running is over. If the flag stayed set, OnLost would ignore the next
    // loss.
    isReconnecting = false;
    OnStopTurningWait();
    // After LetGo no reconnect is offered. The reason is asked again if its window has gone, and
    // left alone if it's still open.
    if (letGo) return question.expired() ? letGo() : void();
    Ask(
        LocalizedDataTool::GetString(overTime ? "SEND_OVERTIME" : "ENQUIRE_RECONNECT"), [this] { StartReconnect(); },
        [this] { Restart(); });
}

void ReconnectManager::EnquireRestart() {
    OnStopTurningWait();
    Ask(LocalizedDataTool::GetString("LOGINERROR_RESTART"), [this] { Restart(); });
}

void ReconnectManager::Restart() {
    isReconnecting = false;
    NetworkSystem::Instance()->Policy()->ClearAttachObj();
    GameEngine::Instance()->RestartLater();
}

void ReconnectManager::StartReconnect() {
    // Set before the connection is replaced, so that a loss reported during the attempt doesn't
    // open a new question.
    isReconnecting = true;
    NetworkSystem::Instance()->Policy()->ClearAttachObj();
    NetworkSystem::Instance()->ReconnectAsync(GameEngine::Instance()->gate);
    if (InGame()) OpenWait(TurningStyle::ReconnectTurning);
}

void ReconnectManager::OnConnect() {
    isReconnecting = false;
    // Cleared on every connect, in the game or not: the reason belonged to the connection that
    // ended, and keeping it would block the reconnect question for this one.
    letGo = nullptr;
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
    // Result 0 means success. 1 and 2 have texts of their own, and another code, say 7, gets its
    // text from ErrorText. Each failure passes no cancel callback, so a restart is the only way
    // on.
    if (int result = reply.result()) {
        std::string text = result == 1   ? LocalizedDataTool::GetString("RECONNECT_FAIL")
                           : result == 2 ? LocalizedDataTool::GetString("RECONNECT_VERSIONERR")
                                         : ServerDataManager::ErrorText(result);
        return Ask(text, [this] { Restart(); });
    }
    // Player data and world id are optional in the reply; what is missing keeps its present value.
    // Both are stored before StartLoadData begins loading.
    if (reply.has_summonerdata()) {
        ServerDataManager::Instance()->playerData.InitDataFromServer(reply.summonerdata());
        EventSystem::Instance()->PostEvent(MessageDefine::OnAttrRefresh);
    }
    if (reply.has_worldid()) SDKUtil::Instance()->loginInfo.serverID = reply.worldid();
    UIManager::Instance()->ShowPopWarningByIndex("RECONNECT_SUCESS");
    ServerDataManager::Instance()->StartLoadData();
}

void ReconnectManager::OnStartSendTurningWait() {
    // The loading screen covers the questions that follow the entry.
    if (LoginManager::State() != LoginState::EnterGameServerSuccess) OpenWait(TurningStyle::SendTurning);
}

void ReconnectManager::OnStopTurningWait() {
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::TurningWaitWindow);
}

}  // namespace Orvane
