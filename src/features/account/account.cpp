/*
 * Ties the account folder to the rest of the program in two steps: one overload gives the UI
 * manager its window classes by page, the other gives the dispatcher the handlers for the servers'
 * messages.
 */
#include "account/account.h"

#include "account/create_window.h"
#include "account/line_window.h"
#include "account/login_replies.h"
#include "account/login_window.h"
#include "account/notice_windows.h"
#include "account/reconnect_manager.h"
#include "account/server_list.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterAccount(UIManager& ui) {
    ui.Register<LoginWindow>(WindowPage::LoginWindow);
    ui.Register<AgreementWindow>(EnforceWindowPage::AgreementWindow);
    ui.Register<AnnouncementWindow>(EnforceWindowPage::AnnouncementWindow);
    ui.Register<LineWindow>(EnforceWindowPage::LineWindow);
    ui.Register<CreateWindow>(EnforceWindowPage::CreateWindow);
    ui.Register<ServerChooseWindow>(EnforceWindowPage::ServerChooseWindow);
    // Ties an item of the package, not a window page, to its class.
    Package::Bind<BtnServerName>("ui://LoginWindow/BtnServerName");
}

void RegisterAccount(MessageDispatcher& dispatcher) {
    LoginReplies::Register(dispatcher);
    ReconnectManager::Register(dispatcher);
}

}  // namespace Orvane
