/*
 * Opens the window for extending a bag, or warns when the table allows no further extension.
 */
#include "hero/bag_room.h"

#include "data/common_args.h"
#include "data/server_data_manager.h"
#include "protocol/shared.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {

void ExtendBag(BagKind bag) {
    UIManager& ui = *UIManager::Instance();
    auto* hub = ServerDataManager::Instance();
    const GameMessage::summonerInfo* player = hub ? hub->playerData.Record() : nullptr;
    bool heroes = bag == BagKind::Hero;
    // Without a player record the count is 0, so the limit alone decides whether the window opens.
    int bought = !player ? 0 : heroes ? player->herobag_extendtimes() : player->equipbag_extendtimes();
    if (bought >= Tables::Get<BagExtendDataSet>().GetMaxExtensions(bag)) return ui.ShowPopWarningByIndex("BAG_LEVEL_TOP");
    ui.OpenEnforceWindow(EnforceWindowPage::BagextensionWindow, std::make_shared<IntArg>(heroes ? 1 : 2));
}

}  // namespace Orvane
