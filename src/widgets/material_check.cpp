/*
 * Compares the bag's count of an item with a need and, if asked, leads the player to more of it.
 * The result is the comparison alone, whatever the player then does.
 */
#include "widgets/material_check.h"

#include "data/item/items.h"
#include "data/item/material_table.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "ui/ui_manager.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {

bool CheckMaterialIsFull(int itemId, int64_t needNum, bool tip) {
    bool enough = ServerData<ServerBagData>().GetItemCount(itemId) >= needNum;
    if (enough || !tip) return enough;
    // Captures the id by value, because the warning may call this after the function has returned.
    auto buy = [itemId] {
        if (ResAddComponent::GotoBuyEntrance) ResAddComponent::GotoBuyEntrance(itemId);
    };
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(itemId);
    const MaterialBuyData* way = Tables::Get<MaterialDataSet>().materialBuyList.Find(itemId);
    std::string name = item ? Describe(item->GetName()) : "";
    UIManager& ui = *UIManager::Instance();
    if (way && way->buyEntrance && way->entranceConfirm) {
        ui.ShowWarning(LocalizedDataTool::GetStringWithFormat("RESOURCE_LACK_CONFIRM", name), buy);
        return false;
    }
    if (way) buy();
    // Without a table row only the message comes; with a row, the entrance has just been called,
    // and buyEntrance decides whether the message joins it.
    if (item && (!way || way->buyEntrance)) ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("RESOURCE_LACK", name));
    return false;
}

}  // namespace Orvane
