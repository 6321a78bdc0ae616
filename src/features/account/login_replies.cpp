/*
 * Handles what the login server and the game server answer and passes it on to the windows.
 * Success stores the player's data in SDKUtil or ServerDataManager first and tells the listeners
 * after. Refusals fall into two groups: mild ones show a text and post a fail event so that the
 * player can try again, grave ones pass RestartIfFarther along with the text. Register binds the
 * handlers through On, which drops messages while the UI or SDKUtil is absent.
 */
#include "account/login_replies.h"

#include <map>

#include "account/line_window.h"
#include "account/reconnect_manager.h"
#include "account/server_list.h"
#include "data/data_manager.h"
#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "publisher/sdk_util.h"
#include "ui/ui_manager.h"
#include "widgets/comment_feed.h"

namespace Orvane {

using namespace GameMessage;

namespace {

void Post(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, std::move(args));
}

/// Later than the account's login there is no way back but a new start.
void RestartIfFarther() {
    // Before that state nothing happens, so the player can try again where he is.
    if (LoginManager::IsStateOver(LoginState::EnterLoginServerSuccess, false)) GameEngine::Instance()->RestartLater();
}

/// A refusal's text: by key, or by number for codes without one.
std::string Refusal(const std::map<int, const char*>& keys, int code) {
    // An unlisted code may yield an empty text; the callers test for that.
    auto key = keys.find(code);
    return key == keys.end() ? LocalizedDataTool::GetString(code) : LocalizedDataTool::GetString(key->second);
}

void OnLCLoginRET(const GameMessage_LCLoginRET& reply) {
    SDKUtil::Log("OnLCLoginRET" + std::to_string(reply.result()));
    if (reply.result() == 0) {
        LoginInfo& login = SDKUtil::Instance()->loginInfo;
        login.verifyCode = reply.verifycode();
        login.accountGuid = reply.accountguid();
        login.accessLevel = reply.accounttype();
        login.sdkAccount = reply.sdkaccount();
        login.last_Serverids.assign(reply.last_serverid().begin(), reply.last_serverid().end());
        // The override file's level wins over the server's: -1, the default, leaves the server's,
        // while 0 and up replace it. OnStartGame looks at the level when a server is offline.
        if (int level = GameEngine::Config().accountLevel; level >= 0) login.accessLevel = level;
        GameEngine::SetDebugMode(reply.debug());
        if (auto* data = DataManager::Instance()) data->lastLoginServer = login.last_Serverids;
        // The state goes ahead of the event, since later taps and refusals are judged by it.
        LoginManager::SetState(LoginState::EnterLoginServerSuccess);
        return Post(MessageDefine::OnLoginServerLoginAck);
    }
    // Mistakes that the player can mend himself.
    static const std::map<int, const char*> mild = {{-1, "LCLogin_ERR_ACCOUNTORPASSWORDERR"},
                                                    {-3, "LOGIN_ERR_TIMEOUTORSERVUNAVAIL"},
                                                    {-101, "LOGIN_ERR_ACCOUNTOTLOGIN"},
                                                    {-19, "LOGIN_ERR_CHANNEL_REGISTER_LIMIT"},
                                                    {500001, "LCLogin_ERR_SPECIALLOGINCODE"}};
    if (mild.contains(reply.result())) {
        // Without a text the popup is left out, but the fail event still goes, as it lets the
        // player log in again at once.
        if (std::string text = Refusal(mild, reply.result()); !text.empty()) UIManager::Instance()->ShowPopWarning(text);
        return Post(MessageDefine::OnLoginServerLoginFail);
    }
    static const std::map<int, const char*> grave = {{-18, "LOGIN_BANACCOUNT"},
                                                     {-15, "LOGIN_ERR_GM_IPBAN"},
                                                     {-16, "LOGIN_ERR_NOT_IN_WHITE_LIST"},
                                                     {-17, "LOGIN_ERR_PASSWORD"},
                                                     {-102, "LOGIN_ERR_ACCOUNTBAN"}};
    std::string text = Refusal(grave, reply.result()), code = std::to_string(reply.result());
    // The code stands at the end: -18 gives its text and ":-18", while an unlisted code without a
    // text, say -50, gives "Error:-50".
    UIManager::Instance()->ShowComfirmWarning(text.empty() ? "Error:" + code : text + ":" + code, RestartIfFarther);
}

void OnLCServerListRET(const GameMessage_LCServerListRET& reply) {
    std::vector<ServerInfo> servers;
    // Filled by position, so the order here must be that of ServerInfo's fields.
    for (const serverinfo& from : reply.servers())
        servers.push_back({from.id(), from.name(), from.url(), from.ip(), from.port(), from.status(), from.isnew(), from.isrecommend(),
                           from.displaylevel()});
    Post(MessageDefine::OnGetServerList, std::make_shared<ServerListDataAgs>(std::move(servers), SDKUtil::Instance()->loginInfo));
}

// Three cases meet here. On a first entry the player data is filled and an event tells the
// listeners. On a new login while already in, with the data still unfinished, the loading starts
// again without that event. When all is loaded, the reply is a mere repetition and changes
// nothing.
void Entered(const GameMessage_GCLoginRET& reply) {
    const bool isIn = LoginManager::IsStateOver(LoginState::LoginAllSuccess, true);
    if (isIn && ServerDataManager::Instance()->LoadFinish()) return;  // said again
    SDKUtil::Instance()->SetLoginInfo(reply.playerguid(), reply.worldid());
    CommentFeed::SetAddress(reply.danmu_uri());
    ServerDataManager* hub = ServerDataManager::Instance();
    hub->playerData.InitDataFromServer(reply.summonerinfo());
    if (isIn) return hub->StartLoadData();
    auto args = std::make_shared<GameLoginAckArgs>();
    // A copy of its own, as the arguments may outlive the reply.
    args->sumInfo = std::make_shared<summonerInfo>(reply.summonerinfo());
    EventSystem::Instance()->InvokeEvent(MessageDefine::OnGateServerLoginAck, args);
}

void OnGCLoginRET(const GameMessage_GCLoginRET& reply) {
    LogSystem::Debug("GameMessageRegister_Login OnGCLoginRET");
    LogSystem::Debug("login result = {0}", reply.result());
    UIManager& ui = *UIManager::Instance();
    // Codes with an action of their own come first. The rest go on to the two tables below, where
    // an unlisted code counts as grave.
    switch (reply.result()) {
        case 0: return Entered(reply);
        case -1:
            ui.CloseEnforceWindow(EnforceWindowPage::CreateWindow);
            ui.OpenEnforceWindow(EnforceWindowPage::CreateWindow);
            return;
        case -5: {
            // The callback stays empty here; LineWindow checks for that before calling it.
            auto line = std::make_shared<LineWindowAgrs>();
            line->playerNum = reply.queuelength();
            line->waitTime = reply.queuetime();
            return Post(MessageDefine::OnConnectLine, line);
        }
        default: break;
    }
    static const std::map<int, const char*> mild = {
        {-3, "LOGIN_REPEATLOGIN"}, {-4, "LOGIN_BANACCOUNT"}, {-6, "LOGIN_SERVERBUSY"}, {-7, "LOGIN_ERR_SERVERFORBID"}};
    if (mild.contains(reply.result())) {
        if (std::string text = Refusal(mild, reply.result()); !text.empty()) ui.ShowComfirmWarning(text);
        return Post(MessageDefine::OnGameServerLoginFail);
    }
    static const std::map<int, const char*> grave = {
        {-2, "LOGINERROR_RESTART"},           {-8, "LOGIN_BANACCOUNT"},      {-9, "LOGIN_BANACCOUNT"}, {-10, "LOGIN_ERR_GM_KICK"},
        {-11, "LOGIN_ERR_PLAYER_LOGIN_KICK"}, {-12, "LOGIN_SERVER_NOTREADY"}};
    if (reply.result() == -2) NetworkSystem::Instance()->AsyncDisconnect();
    std::string text = Refusal(grave, reply.result()), code = std::to_string(reply.result());
    if (text.empty()) text = "Error:" + code + ":" + reply.content();
    // -8 and -9 share one text; the code added at the end tells them apart.
    ReconnectManager::LetGo(text + ":" + code, RestartIfFarther);
}

void OnAnnouncementRET(const GameMessage_LCAnnouncementRET& reply) {
    // The event goes out even without a notice: buttons of the login page wait for gameAnnounced,
    // which its handler sets either way.
    if (reply.result() != 0) return Post(MessageDefine::OnGetAnnouncement);
    auto args = std::make_shared<AnnouncementDataAgs>();
    args->announcement = reply.announcement();
    args->url = reply.url();
    Post(MessageDefine::OnGetAnnouncement, args);
}

void OnCreateSummonerRET(const GameMessage_GCCreateSummonerRET& reply) {
    LogSystem::Debug("OnCreateSummonerRET:{0}", reply.result());
    if (reply.result() != 0) {
        ServerDataManager::ShowError(reply.result());
        return Post(MessageDefine::OnLoginCreateRole);
    }
    // Success is only reported to the SDK; no window is closed and no event posted from here.
    const summonerInfo& role = reply.summonerinfo();
    SDKUtil::Instance()->ReportRole(role.guid(), role.charname(), role.level(), role.createtime());
    SDKUtil::Instance()->CreateRole(role.guid(), role.charname());
}

void OnGCMaintenanceRET(const GameMessage_GCMaintenanceRET&) {
    // Passes a restart without a condition, unlike RestartIfFarther.
    ReconnectManager::LetGo(LocalizedDataTool::GetString("LOGIN_SERVER_MAINTAIN"), [] { GameEngine::Instance()->RestartLater(); });
}

/// Binds a function to the message that it takes. Without the windows, there is nobody to answer to.
template <class Message>
void On(MessageDispatcher& dispatcher, void (*handler)(const Message&), std::string_view name) {
    dispatcher.On(
        [handler](const Message& message) {
            // Tested for each message rather than in Register, so the handlers may use both
            // pointers without checks of their own.
            if (UIManager::Instance() && SDKUtil::Instance()) handler(message);
        },
        name);
}

}  // namespace

void LoginReplies::Register(MessageDispatcher& dispatcher) {
    // Whoever waits in line is let in, and whoever plays may be sent away.
    dispatcher.ComeUnasked<GameMessage_GCLoginRET, GameMessage_GCMaintenanceRET>();
    On(dispatcher, OnLCLoginRET, "GameMessageDispatcher.OnLCLoginRET");
    On(dispatcher, OnLCServerListRET, "GameMessageDispatcher.OnLCServerListRET");
    On(dispatcher, OnGCLoginRET, "GameMessageDispatcher.OnGCLoginRET");
    On(dispatcher, OnAnnouncementRET, "GameMessageDispatcher.OnAnnouncementRET");
    On(dispatcher, OnCreateSummonerRET, "GameMessageDispatcher.OnCreateSummonerRET");
    On(dispatcher, OnGCMaintenanceRET, "GameMessageDispatcher.OnGCMaintenanceRET");
}

SCRIPT_ARGS(AnnouncementDataAgs, announcement, url)
SCRIPT_ARGS_OF(AckArgs, GameLoginAckArgs, sumInfo)

}  // namespace Orvane
