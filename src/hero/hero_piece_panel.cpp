/*
 * Shows the hero pieces in the player's bag and sends the request that turns enough of one kind
 * into a hero. Show rebuilds the panel from the bag and the piece table, and a tap on an icon only
 * changes the chosen id and runs Show again. Combine just asks the server; the result arrives in
 * OnCombined, which leads the window to the new hero. Draw reads the vector that Show filled, so
 * the list's item count has to be set from that same vector.
 */
#include "hero/hero_piece_panel.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/hero_develop_window.h"
#include "protocol/develop.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/item_icons.h"

namespace Orvane {
namespace {

int64_t Held(const HeroPieceTableData& piece) { return ServerData<ServerBagData>().GetItemCount(piece.id); }
// A piece without an item row counts as quality 0, so it sorts behind better ones instead of
// failing.
int Quality(const HeroPieceTableData& piece) {
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(piece.id);
    return item ? item->GetQuality() : 0;
}

}  // namespace

HeroPiecePanel::HeroPiecePanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)) {
    auto list = Get<List>("list");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) {
        auto* icon = dynamic_cast<ItemIcon*>(context.item.Get());
        if (!icon) return;
        chosen = icon->ItemId();
        Show(nullptr);
    });
    Get("btnCombine")->SetClick([this](EventContext&) { Combine(); });
}

// One piece of a kind is enough for true, even if it is too few to combine.
bool HeroPiecePanel::HasPieces() {
    return std::ranges::any_of(Tables::Get<HeroDataSet>().heroPiecelist, [](const HeroPieceTableData& piece) { return Held(piece) > 0; });
}

void HeroPiecePanel::Show(const Ref<NormalHero>&) {
    // Each rebuild lets Combine send again; until then a second tap is ignored.
    asked = false;
    pieces.clear();
    // The vector keeps pointers to the table's rows and copies nothing. If 30 are needed, 30 held
    // of quality 3 come before 29 held of quality 5, because being enough is compared first.
    for (const HeroPieceTableData& piece : Tables::Get<HeroDataSet>().heroPiecelist)
        if (Held(piece) > 0) pieces.push_back(&piece);
    // Those that are enough come first, then the better and the more numerous.
    std::ranges::stable_sort(pieces, std::greater(), [](const HeroPieceTableData* piece) { return std::tuple(Held(*piece) >= piece->needNum, Quality(*piece), Held(*piece)); });
    // A choice that is used up falls back to the first in the sorted order, or to 0 when nothing
    // is left.
    if (std::ranges::find(pieces, chosen, &HeroPieceTableData::id) == pieces.end()) chosen = pieces.empty() ? 0 : pieces.front()->id;
    Get<List>("list")->SetItemCount(static_cast<int>(pieces.size()));
    Get<List>("list")->RefreshList();
    const HeroPieceTableData* piece = Tables::Get<HeroDataSet>().heroPiecelist.Find(chosen);
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(chosen);
    Get("btnCombine")->SetEnabled(piece && Held(*piece) >= piece->needNum);
    Get("name")->SetText(item ? LocalizedDataTool::GetString(item->GetName()) : "");
    Get("number")->SetText(piece ? std::to_string(Held(*piece)) + "/" + std::to_string(piece->needNum) : "");
}

void HeroPiecePanel::Draw(int index, Component& item) {
    // The index is a place in the sorted vector, not in the table.
    const HeroPieceTableData& piece = *pieces[static_cast<size_t>(index)];
    if (auto* icon = dynamic_cast<ItemIcon*>(&item)) {
        icon->Init(piece.id, Held(piece), piece.needNum, true);
        icon->SetSelected(piece.id == chosen);
    }
}

void HeroPiecePanel::Combine() {
    // A full hero bag is reported before the count is looked at; too few pieces or a repeated tap
    // end silently.
    if (ServerData<ServerBagData>().CheckHeroesBag()) return UIManager::Instance()->ShowPopWarningByIndex("HERO_BAG_FULL");
    const HeroPieceTableData* piece = Tables::Get<HeroDataSet>().heroPiecelist.Find(chosen);
    if (asked || !piece || Held(*piece) < piece->needNum) return;
    // Set before sending, so that a quick second tap can't ask twice.
    asked = true;
    SendMsgHeroPieceCombine(chosen);
}

void HeroPiecePanel::OnCombined(EventArgs* args) {
    auto* reply = As<ReplyArgs<GameMessage::GameMessage_GCHeroPieceCombineRET>>(args);
    if (!reply) return;
    // The guid comes from the reply itself. A missing table row further down costs only the
    // message with the name.
    frame.ShowHero(reply->msg.hero().guid());
    frame.Celebrate("ui_hecheng");
    const HeroMainTableData* row = Tables::Get<HeroDataSet>().heroMainlist.Find(reply->msg.hero().config_id());
    if (row) UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("HERO_COMBINED", LocalizedDataTool::GetString(row->name)));
}

}  // namespace Orvane
