/*
 * Sells the next enlargement of the hero bag or the equipment bag. SetData picks the bag, and
 * InitBagMsg reads the player's count of extensions and finds the next table row, which `next`
 * keeps for OnOK. OnOK checks the currency and sends the request for that bag; the reply event
 * leads to Extended, which reloads the figures.
 */
#include "shop/bag_extension_window.h"

#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/develop.pb.h"
#include "protocol/shared.pb.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/amounts.h"
#include "widgets/center_row.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {

void BagextensionWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/PublicUI"}) AddPackage(package);
    Build("UIRes/QuickPurchaseWindow", "BagextensionWindow");
    OnTap("close", &BagextensionWindow::CloseSelf, "OnClose");
    OnTap("OK", &BagextensionWindow::OnOK, "OnOK");
}

void BagextensionWindow::OnShown() {
    events.On(MessageDefine::OnBuyBagExternRET, this, &BagextensionWindow::OnBuyBagExternRET, "BagextensionWindow.OnBuyBagExternRET");
    events.On(MessageDefine::OnBuyEquipBagExternRET, this, &BagextensionWindow::OnBuyEquipBagExternRET,
              "BagextensionWindow.OnBuyEquipBagExternRET");
    OpenAnim();
}

void BagextensionWindow::SetData(EventArgs* args) {
    constexpr int equipment = 2;
    // The value 2 means equipment, and another number means heroes. Without an IntArg the bag
    // chosen before stays.
    if (auto* given = As<IntArg>(args)) bag = given->intValue == equipment ? BagKind::Equip : BagKind::Hero;
    InitBagMsg();
}

void BagextensionWindow::InitBagMsg() {
    auto* hub = ServerDataManager::Instance();
    const GameMessage::summonerInfo* player = hub ? hub->playerData.Record() : nullptr;
    bool heroes = bag == BagKind::Hero;
    // Without a player record the count is 0, so the window shows the table's values for a bag
    // that was never extended.
    int extensions = !player ? 0 : heroes ? player->herobag_extendtimes() : player->equipbag_extendtimes();
    const auto& table = Tables::Get<BagExtendDataSet>();
    next = table.GetNextExtension(bag, extensions);
    int room = table.GetCapacity(bag, extensions);
    Get("title")->SetText(LocalizedDataTool::GetString(heroes ? "BAG_HERO_EXTENSION" : "BAG_EQUIP_EXTENSION"));
    Get("des")->SetText(LocalizedDataTool::GetString(heroes ? "BAG_HERO_EXTENSION_LIMIT" : "BAG_EQUIP_EXTENSION_LIMIT"));
    Get("before")->SetText(std::to_string(room));
    // At the last step there is no next row, so both figures show the present capacity. With room
    // for 100 and a next row of 110 they read 100 and 110.
    Get("after")->SetText(std::to_string(next ? next->bag_extend : room));
    Get("already")->SetText(std::to_string(extensions));
    Get("timeLimit")->SetText(std::to_string(table.GetMaxExtensions(bag)));
    LineUp(*ContentPane(), {"already", "of", "timeLimit"}, 738, 140, 3);
    Pages("full")->SetPage(next ? "no" : "yes");
    Get("OK")->SetEnabled(next != nullptr);
    // From here on `next` is dereferenced, so a fully extended bag must leave before this point.
    if (!next) return;
    const IItem* currency = ItemSetMsgCtrl::GetItemTableData(next->cost_type);
    Get<ResourcesComponent>("OK/cost")->Init(next->cost_type, next->bag_cost, true);
    Get("loader3")->SetIcon(currency ? UITool::GetResourceIcon(currency->GetIcon()) : "");
    Get("number")->SetText(Grouped(ServerData<ServerBagData>().GetItemCount(next->cost_type)));
}

void BagextensionWindow::OnOK() {
    if (!next) return;
    // The way to more of the currency opens above; this window goes from under it.
    if (!CheckMaterialIsFull(next->cost_type, next->bag_cost, true)) return CloseSelf();
    // Each bag has its own request type, but both go through the one `extending` question.
    int64_t self = ServerDataManager::Instance()->playerData.Guid();
    if (bag == BagKind::Hero) {
        GameMessage::GameMessage_CGExtendHeroBag request;
        request.set_playerguid(self);
        extending.Ask(request);
    } else {
        GameMessage::GameMessage_CGExtendEquipBag request;
        request.set_playerguid(self);
        extending.Ask(request);
    }
}

// InitBagMsg takes the new count from the player's record, so that record must already be updated
// when the reply event fires; otherwise the old step would be offered again. Once no further step
// exists, the window closes.
void BagextensionWindow::Extended(MessageDefine refresh) {
    EventSystem::Instance()->PostEvent(refresh);
    InitBagMsg();
    if (!next) CloseSelf();
}

}  // namespace Orvane
