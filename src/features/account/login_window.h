/*
 * Declares the login page and the event data that brings it a failed connection. The page runs
 * through a few window states and keeps the notice, the server list and the chosen server between
 * events, while ModLogin does the talking to the servers.
 */
#pragma once

#include <memory>

#include "account/login_replies.h"
#include "account/server_list.h"
#include "publisher/sdk_util.h"
#include "ui/smart_res_window.h"

namespace Orvane {

/// A connection to a server could not be made.
struct ConnectFailArgs final : EventArgs {
    // ModLogin::OnConnectFailure copies the error's value here. It stays 0 when the event carried
    // no ConnectErrorArgs.
    int errCode = 0;
};

/// The page on which the player logs in, chooses a server and begins.
class LoginWindow final : public PageWindow {
public:
    WindowPage SelfPage() const override { return WindowPage::LoginWindow; }

protected:
    void OnInit() override;
    void OnShown() override;

private:
    enum class WndState { Notice = 0, SDKLogin = 1, ServerList = 2, MOLT = 3 };
    void ShowFigures();
    void PlaceAgreement();
    void ChangeWindowState(WndState state);
    void SetFirstState();
    void CheckAutoLogin();
    bool CheckLoginInternal();
    void AskSdkToLogin();

    void OnContinue();
    void OnUser();
    void OnChannelLogin(int platform);
    // Takes the same path as OnWX; only the platform number differs, 1 here and 2 there.
    void OnQQ() { OnChannelLogin(1); }
    void OnWX() { OnChannelLogin(2); }
    void OnAccountLogin();
    void OnOpenAnnouncement();
    void OnService() {}
    void OnChooseServer();
    void OnAgreement();
    void OnStartGame();
    void OnQuit();

    void OnLoginFail(EventArgs* args);
    void OnLoginFinish() { mLastLoginTime = 0; }
    void OnLoginCSuccess();
    void OnGetServerList(EventArgs* args);
    void OnComfirmLoginFail();
    void OnGetAnnouncement(EventArgs* args);
    void OnSdkLoginFail();
    // Resets the start flag alone: the chosen server and the server list stay as they are.
    void OnGameLoginFail() { IsStartGameClicked = false; }

    void SetDefaultServer(const ServerInfo* server);
    void ShowMOLT();

    std::shared_ptr<AnnouncementDataAgs> mAnnouncementData;
    std::shared_ptr<ServerListDataAgs> mServerListData;
    std::unique_ptr<ServerInfo> mChoosedServer;
    double mLastLoginTime = 0;  ///< 0 when the next request may come at once
    bool IsStartGameClicked = false;
};

}  // namespace Orvane
