/*
 * Runs the login page from the notice to the connection with the chosen game server. OnInit asks
 * for the notice; its answer sets gameAnnounced, which OnContinue, OnUser and OnAccountLogin wait
 * for. Login goes through the SDK or, with a password, through OnAccountLogin; then the server
 * list arrives, OnGetServerList picks a default and OnStartGame connects. ChangeWindowState turns
 * the page along the way. Two locks hold back repeated taps: mLastLoginTime for logins, where 0
 * means open, and IsStartGameClicked for the start; OnLoginFail releases both.
 */
#include "account/login_window.h"

#include <cmath>

#include "account/mod_login.h"
#include "account/notice_windows.h"
#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/log.h"
#include "protocol/account.pb.h"
#include "toolkit/graph.h"
#include "toolkit/text_field.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/window_fit.h"

namespace Orvane {
namespace {

constexpr double secondsBetweenLogins = 5;

SDKUtil& Sdk() {
    return *SDKUtil::Instance();
}

}  // namespace

void LoginWindow::OnInit() {
    Build("UIRes/LoginWindow", "LoginWindow");
    OnTap("neginButton", &LoginWindow::OnAccountLogin, "OnAccountLogin");
    OnTap("BtnAnnouncement", &LoginWindow::OnOpenAnnouncement, "OnOpenAnnouncement");
    OnTap("BtnUser", &LoginWindow::OnUser, "OnUser");
    OnTap("BtnService", &LoginWindow::OnService, "OnService");
    OnTap("beginButton", &LoginWindow::OnStartGame, "OnStartGame");
    OnTap("btnNullbutton_FullScreen", &LoginWindow::OnContinue, "OnContinue");
    OnTap("btnAgreement", &LoginWindow::OnAgreement, "OnAgreement");
    OnTap("btnDistrict", &LoginWindow::OnChooseServer, "OnChooseServer");
    OnTap("QQLoginBtn", &LoginWindow::OnQQ, "OnQQ");
    OnTap("WXLoginBtn", &LoginWindow::OnWX, "OnWX");
    // MOLT returns early from ChangeWindowState, so there this index stays; the other states set
    // it anew.
    Pages("login")->SetIndex(1);
    Pages("announcement")->SetIndex(1);
    Pages("channel")->SetPage("other");
    // Ticked from the start; OnStartGame refuses to go on once it is cleared.
    Get<Button>("selectButton")->SetSelected(true);
    ShowFigures();
    PlaceAgreement();
    Get("NameInput")->SetText(GameEngine::Instance()->clientData.lastUser);
    Get("textVersion")->SetText(GameEngine::Config().gameVersion + "." + std::to_string(GameEngine::Instance()->bundleVersion));

    GameMessage::GameMessage_CLAnnouncement request;
    request.set_channelid(std::to_string(Sdk().GetChannelID()));
    GameEngine::Send(request);
    SetFirstState();
}

/// The terms' link follows the words before it, and both stand in the middle.
void LoginWindow::PlaceAgreement() {
    Ref<Object> box = Get("selectButton"), link = Get("btnAgreement");
    auto words = Get<TextField>("selectButton/title"), title = Get<TextField>("btnAgreement/title");
    // Words at 30 with a width of 100 put the link 138 after the box. In a pane of 1000, with a
    // link 62 wide, the box goes to (1000 - 138 - 62) / 2 = 400 and the link to 538.
    float gap = 8, before = words->X() + words->TextSize().x + gap;
    box->SetX(std::floor((ContentPane()->Width() - before - title->TextSize().x) / 2));
    link->SetX(box->X() + before);
}

void LoginWindow::ShowFigures() {
    constexpr float size = 85;
    // Without the figure the page still opens.
    if (Ref<SceneObject> hero = UITool::CreateSpine("mira", 0)) {
        hero->SetScale({size, size, 1});
        Get<Graph>("spine")->SetNativeObject(std::make_shared<MaterialGoWrapper>(hero));
    }
    UITool::CreatEffect(*Get<Graph>("effect"), "denglutexiao");
    for (const char* button : {"neginButton", "beginButton"})
        UITool::CreatEffect(*Get<Graph>(std::string(button) + "/beginEffect"), "ui_zhujiemian_kaishiyouxi");
}

void LoginWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::OnLoginFail, this, &LoginWindow::OnLoginFail, "LoginWindow.OnLoginFail");
    events.On(MessageDefine::OnLoginFinish, this, &LoginWindow::OnLoginFinish, "LoginWindow.OnLoginFinish");
    events.On(MessageDefine::OnLoginServerLoginAck, this, &LoginWindow::OnLoginCSuccess, "LoginWindow.OnLoginCSuccess");
    events.On(MessageDefine::OnGetServerList, this, &LoginWindow::OnGetServerList, "LoginWindow.OnGetServerList");
    events.On(MessageDefine::OnLoginServerLoginFail, this, &LoginWindow::OnComfirmLoginFail, "LoginWindow.OnComfirmLoginFail");
    events.On(MessageDefine::OnGetAnnouncement, this, &LoginWindow::OnGetAnnouncement, "LoginWindow.OnGetAnnouncement");
    events.On(MessageDefine::OnSdkLoginFail, this, &LoginWindow::OnSdkLoginFail, "LoginWindow.OnSdkLoginFail");
    events.On(MessageDefine::OnGameServerLoginFail, this, &LoginWindow::OnGameLoginFail, "LoginWindow.OnGameLoginFail");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &LoginWindow::OnQuit));
}

// The enum's value is the index of the controller's page, so both must keep the same order. MOLT
// changes nothing else, and ServerList leaves the full-screen button as it was.
void LoginWindow::ChangeWindowState(WndState state) {
    Pages("loginstate")->SetIndex(static_cast<int>(state));
    if (state == WndState::MOLT) return;
    Pages("login")->SetIndex(state == WndState::SDKLogin && Sdk().HasPasswordLogin() ? 0 : 1);
    // Otherwise a tap beside the fields could reach OnContinue and start another login.
    if (state == WndState::SDKLogin) Get("btnNullbutton_FullScreen")->SetTouchable(false);
    if (state == WndState::Notice) Get("btnNullbutton_FullScreen")->SetTouchable(true);
}

// Called by OnInit and again when a notice comes, so it must bear repetition. Without MOLT it
// shows the notice page; with MOLT the channel page depends on whether the SDK login is already
// done.
void LoginWindow::SetFirstState() {
    // A notice that comes late doesn't throw the player back.
    if (mServerListData) return;
    if (!Sdk().IsMOLT()) return ChangeWindowState(WndState::Notice);
    ChangeWindowState(WndState::MOLT);
    Pages("channel")->SetPage(Sdk().IsSDKLogin() ? "other" : "molt");
    if (Sdk().IsSDKLogin()) CheckAutoLogin();
}

void LoginWindow::CheckAutoLogin() {
    LoginInfo& login = Sdk().loginInfo;
    // Cleared as it is read: SetFirstState may come here twice, and the login must go out once.
    if (!std::exchange(login.isAutoLogin, false)) return;
    SDKUtil::Log("start autoLogin");
    // Posts the stored login as an OnSdkLoginSuccess, without asking the SDK again.
    auto args = std::make_shared<SDKLoginArgs>();
    args->loginType = login.loginType;
    args->uid = login.uid;
    args->token = login.token;
    args->productCode = login.productCode;
    args->channel = login.channel;
    args->sessionid = login.sessionid;
    args->appid = login.appid;
    EventSystem::Instance()->PostEvent(MessageDefine::OnSdkLoginSuccess, args);
}

void LoginWindow::OnGetAnnouncement(EventArgs* args) {
    // Set before the arguments are looked at, because a failed request comes without them and must
    // free the buttons as well. The old value tells the first notice, which opens by itself, from
    // later ones, which wait for the button.
    bool first = !std::exchange(GameEngine::Instance()->gameAnnounced, true);
    auto* notice = As<AnnouncementDataAgs>(args);
    if (!notice) return;
    mAnnouncementData = std::static_pointer_cast<AnnouncementDataAgs>(notice->shared_from_this());
    Pages("announcement")->SetIndex(0);
    if (first) OnOpenAnnouncement();
    SetFirstState();
}

void LoginWindow::OnOpenAnnouncement() {
    if (mAnnouncementData) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::AnnouncementWindow, mAnnouncementData);
}

// A login at 100 s blocks the next until 105 s: a tap at 103 s is refused, with a log line but no
// word to the player. 0 means that no login is pending and lets the tap through.
bool LoginWindow::CheckLoginInternal() {
    if (mLastLoginTime == 0 || Clock::RealTime() - mLastLoginTime >= secondsBetweenLogins) return true;
    LogSystem::Debug("LOGIN_ERR_FREQUENTLY");
    return false;
}

// Starts the interval that CheckLoginInternal measures; OnLoginCSuccess and the fail handlers end
// it early with 0.
void LoginWindow::AskSdkToLogin() {
    Sdk().Login();
    mLastLoginTime = Clock::RealTime();
}

void LoginWindow::OnContinue() {
    if (!GameEngine::Instance()->gameAnnounced) return SDKUtil::Log("not gameAnnounced");
    if (!CheckLoginInternal()) return;
    AskSdkToLogin();
    // Without a password login, the page stays as it is and waits for the SDK's event.
    if (!Sdk().HasPasswordLogin()) return;
    ChangeWindowState(WndState::SDKLogin);
    LoginManager::SetState(LoginState::ConnectLoginServerSuccess);
}

void LoginWindow::OnUser() {
    LogSystem::Debug("OnClickUser!!!!!!!!!!");
    if (!GameEngine::Instance()->gameAnnounced) return;
    // Ahead of the interval check, so a player who is in can switch the account at once.
    if (LoginManager::IsStateOver(LoginState::EnterLoginServerSuccess, true)) return Sdk().SwitchAccount();
    if (!CheckLoginInternal()) return;
    AskSdkToLogin();
    if (Sdk().HasPasswordLogin()) ChangeWindowState(WndState::SDKLogin);
}

void LoginWindow::OnChannelLogin(int platform) {
    if (!CheckLoginInternal()) return;
    // The kind has to be chosen before the SDK is asked.
    Sdk().ChooseLoginKind(platform);
    AskSdkToLogin();
    // ShowMOLT brings the choice of channels back if this login fails.
    Pages("channel")->SetPage("other");
}

void LoginWindow::OnAccountLogin() {
    if (!GameEngine::Instance()->gameAnnounced) return;
    // He is in, and the list of servers is on its way: another login would be cut off by it.
    if (LoginManager::State() == LoginState::EnterLoginServerSuccess && NetworkSystem::Instance()->IsAsyncConnected()) return;
    std::string account = Get("NameInput")->Text();
    if (account.empty()) return UIManager::Instance()->ShowPopWarningByIndex("ACCOUNT_EMPTY");
    LoginManager::SetState(LoginState::StartEnterLoginServer);
    // Saved before the server answers, so even after a refusal OnInit can fill the name in next
    // time.
    GameEngine::Instance()->clientData.UpdateLastUser(account);
    Sdk().loginInfo.uid = account;
    // Shared, because without a connection it is handed to ModLogin along with the order to
    // connect.
    auto request = std::make_shared<GameMessage::GameMessage_CLLogin>();
    request->set_mode(static_cast<int>(LoginType::LOGIN_PWD));
    request->set_uid(account);
    request->set_password(Get("PassWordInput")->Text());
    request->set_channelid(std::to_string(Sdk().GetChannelID()));
    request->set_app_id("0");
    if (NetworkSystem::Instance()->IsAsyncConnected()) return GameEngine::Send(*request);
    // The server has let go while the player was typing.
    if (auto* module = dynamic_cast<ModLogin*>(GameEngine::Instance()->GetMod())) module->ConnectLoginServer(request);
}

void LoginWindow::OnLoginCSuccess() {
    mLastLoginTime = 0;
    ChangeWindowState(WndState::SDKLogin);
}

void LoginWindow::OnGetServerList(EventArgs* args) {
    auto* list = As<ServerListDataAgs>(args);
    if (!list) return;
    // The login server has done its part; OnStartGame opens a new connection to the gate.
    NetworkSystem::Instance()->AsyncDisconnect();
    // Shares ownership, so the list outlives the event. From now on SetFirstState does nothing.
    mServerListData = std::static_pointer_cast<ServerListDataAgs>(list->shared_from_this());
    ChangeWindowState(WndState::ServerList);
    SetDefaultServer(mServerListData->Default());
}

void LoginWindow::SetDefaultServer(const ServerInfo* server) {
    // A copy, so the choice does not depend on the list that it came from. Null empties the name
    // shown, and OnStartGame then ignores taps.
    mChoosedServer = server ? std::make_unique<ServerInfo>(*server) : nullptr;
    Ref<Component> district = Get<Component>("btnDistrict");
    district->Get<Object>("district")->SetText(server ? server->name : "");
    if (server) district->GetController("Circumstance")->SetIndex(server->status);
}

void LoginWindow::OnChooseServer() {
    if (!mServerListData) return;
    auto* window = dynamic_cast<ServerChooseWindow*>(UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ServerChooseWindow));
    if (window) window->InitData(mServerListData, [this](const ServerInfo& server) { SetDefaultServer(&server); });
}

void LoginWindow::OnAgreement() {
    auto* window = dynamic_cast<AgreementWindow*>(UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::AgreementWindow));
    if (window) window->InitData([this](bool agreed) { Get<Button>("selectButton")->SetSelected(agreed); });
}

void LoginWindow::OnStartGame() {
    if (IsStartGameClicked || !mChoosedServer) return;
    UIManager& ui = *UIManager::Instance();
    if (!Get<Button>("selectButton")->Selected()) return ui.ShowPopWarningByIndex("LOGIN_DISAGREE");
    LoginInfo& login = Sdk().loginInfo;
    login.choosedServer = *mChoosedServer;
    // Status 0 is offline: a player of level 0 is turned away, one of level 1 gets in.
    if (mChoosedServer->status == 0 && login.accessLevel <= 0) return ui.ShowPopWarningByIndex("SERVER_OFFLINE");
    // Set after the checks, so a refused tap leaves the button working.
    IsStartGameClicked = true;
    EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
    LoginManager::SetState(LoginState::StartConnectGateServer);
    GameEngine& engine = *GameEngine::Instance();
    engine.gate = {mChoosedServer->ip, mChoosedServer->port, mChoosedServer->url};
    NetworkSystem::Instance()->InitAsyncClient();
    NetworkSystem::Instance()->AsyncConnect(engine.gate);
}

void LoginWindow::OnLoginFail(EventArgs* args) {
    std::string text = LocalizedDataTool::GetString("LOGIN_FAIL_OTHER");
    // Without ConnectFailArgs the general text stands alone; with code 7 it ends in "(7)".
    if (auto* failure = As<ConnectFailArgs>(args)) text += "(" + std::to_string(failure->errCode) + ")";
    UIManager::Instance()->ShowPopWarning(text);
    mLastLoginTime = 0;
    IsStartGameClicked = false;
}

void LoginWindow::ShowMOLT() {
    ChangeWindowState(WndState::MOLT);
    Pages("channel")->SetPage("molt");
}

void LoginWindow::OnComfirmLoginFail() {
    mLastLoginTime = 0;
    if (Sdk().IsMOLT()) return ShowMOLT();
    // Only the password is emptied, so the account need not be typed again.
    Get("PassWordInput")->SetText("");
}

void LoginWindow::OnSdkLoginFail() {
    mLastLoginTime = 0;
    if (Sdk().IsMOLT()) ShowMOLT();
}

void LoginWindow::OnQuit() {
    UIManager::Instance()->ShowWarningByIndex("LOGIN_SIGN_OUT", [] { Device::Quit(); });
}

SCRIPT_ARGS(ConnectFailArgs, errCode)

/// Fits what a script has put on the page; "x_UnStretchUI" covers its panel.
static void FitAnew(LoginWindow& window) {
    Ref<Component> panel = window.curOpContentPane;
    if (!panel) return;
    // Comes before the loop, which copies the panel's width and height to the children.
    WindowFit::CheckScreenWidth(*panel);
    for (const Ref<Object>& child : panel->Children()) {
        // Matched anywhere in the name; other children keep their size and place.
        if (child->name.find("_UnStretchUI") == std::string::npos) continue;
        child->SetSize(panel->Width(), panel->Height());
        child->SetX(0);
    }
}

// Built with the program's statics, so no function has to register it; scripts reach FitAnew as
// ChangeUIFix.
static const auto binding = ScriptClass<LoginWindow>("LoginWindow").Base<SmartResWindow>().Method("ChangeUIFix", FitAnew);

}  // namespace Orvane
