/*
 * Ties components of the SecretAreaWindow package to the classes that drive them, and tells the UI
 * manager which window class belongs to which page. The bindings come first and the pages follow
 * in the same call, so a page opened through this manager afterwards finds its components with
 * their classes.
 */
#include "secret_area/entrance_window.h"
#include "secret_area/halidom_cabinet.h"
#include "secret_area/halidom_widgets.h"
#include "secret_area/halidom_windows.h"
#include "secret_area/map_window.h"
#include "secret_area/prepare_windows.h"
#include "secret_area/run_team_windows.h"
#include "secret_area/windows.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterEntranceWindows(UIManager& ui) {
    // HalidomList finds its columns by a dynamic cast, and the cabinet fills only those rows that
    // cast to HalidomItem. A component built without its binding would be passed over there
    // without any message.
    Package::Bind<HalidomItem>("ui://SecretAreaWindow/HalidomItem");
    Package::Bind<HalidomColumn>("ui://SecretAreaWindow/HalidomColumn");
    Package::Bind<HalidomList>("ui://SecretAreaWindow/HalidomList");
    Package::Bind<HalidomAndSkill>("ui://SecretAreaWindow/HalidomAndSkill");
    // One class serves two layouts, so both need the children that HalidomInfo::Init fills: title,
    // des/des and cmptHalidomExpList.
    Package::Bind<HalidomInfo>("ui://SecretAreaWindow/HalidomInfoComponent");
    Package::Bind<HalidomInfo>("ui://SecretAreaWindow/HalidomInfoWide");
    Package::Bind<HalidomShopItem>("ui://SecretAreaWindow/HalidomItemGoods");
    Package::Bind<HalidomSlot>("ui://SecretAreaWindow/HalidomSlot");
    Package::Bind<CmptRwardHalidom>("ui://SecretAreaWindow/CmptRwardHalidom");
    Package::Bind<SecretAreaRoomButton>("ui://SecretAreaWindow/RoomButton");
    ui.Register<SecretAreaEntranceWindow>(WindowPage::SecretAreaEntranceWindow);
    ui.Register<BuySecretAreaTimeWindow>(EnforceWindowPage::BuySecretAreaTimeWindow);
    ui.Register<HalidomBagWindow>(EnforceWindowPage::HalidomBagWindow);
    ui.Register<HalidomTipWindow>(EnforceWindowPage::HalidomTipWindow);
    ui.Register<HalidomRewardWindow>(EnforceWindowPage::HalidomRewardWindow);
    ui.Register<SecretAreaSingleTeamSelectionWindow>(EnforceWindowPage::SecretAreaSingleTeamSelectionWindow);
    ui.Register<SecretAreaMultiTeamSelectionWindow>(EnforceWindowPage::SecretAreaMultiTeamSelectionWindow);
    ui.Register<SecretAreaRestRoomiTeamSelectionWindow>(EnforceWindowPage::SecretAreaRestRoomiTeamSelectionWindow);
    ui.Register<SecretAreaPrepareRoomWindow>(EnforceWindowPage::SecretAreaPrepareRoomWindow);
    ui.Register<TeamMemberWindow>(EnforceWindowPage::TeamMemberWindow);
    ui.Register<SecretAreaMapWindow>(EnforceWindowPage::SecretAreaMapWindow);
}

}  // namespace Orvane
