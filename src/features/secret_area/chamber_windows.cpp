/*
 * Ties the classes of the chambers to the names by which the rest of the program asks for them:
 * package items to widgets, and window pages to windows.
 */
#include "secret_area/bless_cards.h"
#include "secret_area/find_windows.h"
#include "secret_area/lucky_store_window.h"
#include "secret_area/shop_window.h"
#include "secret_area/talk_windows.h"
#include "secret_area/windows.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"

namespace Orvane {

void RegisterChamberWindows(UIManager& ui) {
    // The bindings have to be made before such an item is created. Without them the toolkit builds
    // a plain component, and the casts in ItemBless::Create and CmptBlessSelect::Create give null.
    Package::Bind<ItemBless>("ui://CommonTools/ItemBless");
    Package::Bind<CmptBlessSelect>("ui://SecretAreaWindow/CmptBlessSelect");
    Package::Bind<BattleShopItem>("ui://SecretAreaWindow/ItemGoods");
    // Opening a page by its enum value finds the class registered for it here, so a new chamber
    // window needs its own entry.
    ui.Register<DialogRoomWindow>(EnforceWindowPage::DialogRoomWindow);
    ui.Register<RestRoomWindow>(EnforceWindowPage::RestRoomWindow);
    ui.Register<ExploreDialogRoomWindow>(EnforceWindowPage::ExploreDialogRoomWindow);
    ui.Register<ExploreRoomWindow>(EnforceWindowPage::ExploreRoomWindow);
    ui.Register<SecretAreaShopWindow>(EnforceWindowPage::SecretAreaShopWindow);
    ui.Register<DrawBattleItemWindow>(EnforceWindowPage::DrawBattleItemWindow);
    ui.Register<BlessWindow>(EnforceWindowPage::BlessWindow);
    ui.Register<LuckyStoreWindow>(EnforceWindowPage::LuckyStoreWindow);
}

}  // namespace Orvane
