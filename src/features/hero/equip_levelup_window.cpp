/*
 * Runs attempts to raise one piece with gold, one at a time. Begin sets how many, Try checks the
 * gold and sends a request, OnLevelUpEquipRET counts the answer, and Celebrate plays the result
 * and calls Try again until none are left. `left` and `waiting` hold the state of that loop, and
 * Redraw derives the buttons from them. The piece is kept only as a guid and looked up anew, since
 * its data changes between attempts.
 */
#include "hero/equip_levelup_window.h"

#include "data/equip/equip_args.h"
#include "data/equip/equip_tables.h"
#include "data/hero/hero_requests.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "engine/script/class.h"
#include "hero/equip_growth.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/equip_item.h"
#include "widgets/property_item.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

int64_t GoldHeld() {
    return ServerData<ServerBagData>().GetItemCount(CommonEnum::GoldId);
}

}  // namespace

void EquipLevelupWindow::OnInit() {
    AddPackage("UIRes/EquipIcon");
    Build("UIRes/EquipmentWindow", "EuipLevelupWindow");
    OnTap("upgrade", &EquipLevelupWindow::OnUpgrade, "OnUpgrade");
    OnTap("upgrade10", &EquipLevelupWindow::OnUpgrade10, "OnUpgrade10");
    OnTap("cancel", &EquipLevelupWindow::OnCancelUpgrade10, "OnCancelUpgrade10");
    OnTap("close", &EquipLevelupWindow::CloseSelf, "OnClose");
}

void EquipLevelupWindow::OnShown() {
    EnforceWindow::OnShown();
    OpenAnim();
    events.On(MessageDefine::OnLevelEquipRet, this, &EquipLevelupWindow::OnLevelUpEquipRET, "EquipLevelupWindow.OnLevelUpEquipRET");
    // After a lost connection no answer comes any more.
    events.On(MessageDefine::Synchronization_UI, this, &EquipLevelupWindow::OnSynchronised, "EquipLevelupWindow.QuickRefresh");
}

// Stops the celebration, which would otherwise go on to Try after the window has gone. With `left`
// at 0 no further request follows.
void EquipLevelupWindow::OnHide() {
    EnforceWindow::OnHide();
    steps.StopAll();
    left = 0;
    waiting = false;
    ShowEffects(nullptr);
}

void EquipLevelupWindow::SetData(EventArgs* args) {
    if (auto* given = As<EquipLevelupWindowArgs>(args); given && given->equip) guid = given->equip->guid;
    // Counted before Stop redraws, so that attributes the piece already has don't fade in as new.
    attributes = Piece() ? Piece()->subAttr.size() : 0;
    Stop();
}

Ref<ServerEquipData> EquipLevelupWindow::Piece() const {
    return ServerData<ServerBagData>().GetEquip(guid);
}

// Gives 0 in three cases: no piece, no cost row, or the highest level reached. Redraw and Try both
// read 0 as the end of growth.
int64_t EquipLevelupWindow::Cost() const {
    Ref<ServerEquipData> piece = Piece();
    const EquipLevelUpCostData* row =
        piece ? Tables::Get<EquipDataSet>().GetLevelUpCost(piece->type, piece->part, piece->star, piece->level) : nullptr;
    return row && piece->level < HighestEquipLevel() ? row->costnum : 0;
}

// --- What is shown

void EquipLevelupWindow::Redraw() {
    Ref<ServerEquipData> piece = Piece();
    bool running = left > 0 || waiting, grows = Cost() > 0;
    Pages("tentimes")->SetIndex(running);
    // A piece that can't grow shows as full; a missing one doesn't, though its cost is 0 as well.
    Pages("Max")->SetIndex(piece && !grows);
    for (const char* button : {"upgrade", "upgrade10"}) Get(button)->SetEnabled(grows && !running);
    Get("remain")->SetText(left > 0 ? LocalizedDataTool::GetStringWithFormat("RESIDUAL_REINFORCEMENT", left) : "");
    Get<ResourcesComponent>("consume")->Init(CommonEnum::GoldId, Cost(), true);
    Get<ResourcesComponent>("holding")->Init(CommonEnum::GoldId, GoldHeld());
    Get<EquipItem>("equipItem")->Init(piece);
    Get("name")->SetText(piece ? piece->ShowName() : "");
    if (piece) ShowAttributes(*piece);
}

void EquipLevelupWindow::ShowAttributes(const ServerEquipData& piece) {
    Get<PropertyItem>("mainAttr")->Init(piece.mainAttr);
    Get("changeValue")->SetText(MainValueAt(piece, piece.level + 1));
    Pages("AttributeStrengthen")->SetPage(MilestoneAhead(piece));
    auto list = Get<List>("subAttrList");
    list->Fill(piece.subAttr, [](PropertyItem& row, const EquipAttr& attribute) { row.Init(attribute); });
    // The exchange stores the new count and hands back the old one. Going from 2 to 3 fades in the
    // last row; the next redraw compares 3 with 3 and leaves it alone.
    if (std::exchange(attributes, piece.subAttr.size()) < piece.subAttr.size()) {
        Object* added = list->GetChildAt(list->ChildCount() - 1);
        added->SetAlpha(0);
        added->TweenFade(1, 0.8f);
    }
}

void EquipLevelupWindow::ShowEffects(const char* kind) {
    for (auto [holder, layer] : {std::pair{"effectCenterPos", "Bottom"}, {"effectCenterPos2", "Upper"}}) {
        Get<Graph>(holder)->SetNativeObject(nullptr);
        if (kind) UITool::CreatEffect(*Get<Graph>(holder), std::string("ui_EQ_Strengthen_") + kind + "_" + layer);
    }
}

// --- Attempts

void EquipLevelupWindow::Begin(int times) {
    // A row in progress can't be restarted or lengthened, so a second tap changes nothing.
    if (waiting || left > 0) return;
    left = times;
    Try();
}

/// Every answer ends one attempt; the next one comes when it has been celebrated, or mourned.
void EquipLevelupWindow::Try() {
    ShowEffects(nullptr);
    // Checked before each attempt, as the gold may run out in the middle of a row. A cost of 0
    // passes here and ends the row below, without the warning.
    if (GoldHeld() < Cost()) {
        UIManager::Instance()->ShowPopWarningByIndex("SHORTAGE_OF_GOLD");
        return Stop();
    }
    if (left <= 0 || Cost() <= 0) return Stop();
    waiting = SendMsgLevelUpEquip(guid, {}, {});
    if (!waiting) left = 0;  // the answer that comes is another piece's
    Redraw();
}

void EquipLevelupWindow::Stop() {
    left = 0;
    waiting = false;
    Redraw();
}

void EquipLevelupWindow::OnSynchronised() {
    steps.StopAll();
    Stop();
}

void EquipLevelupWindow::OnLevelUpEquipRET(EventArgs* args) {
    auto* reply = As<EquipLevelupArgs>(args);
    // An answer that comes after Stop or OnHide has reset `waiting` is dropped, so it can't set
    // off another attempt.
    if (!reply || !waiting) return;
    if (reply->error) return Stop();
    // A cancel during the wait has already set this to 0, so it falls to -1 here; Try takes 0 and
    // below alike as the end of the row.
    --left;
    steps.StopAll();
    steps.Start(Celebrate(reply->success));
}

Routine EquipLevelupWindow::Celebrate(bool success) {
    ShowEffects(success ? "Success" : "Fail");
    co_await Played("trengthening");
    // The new level and attributes appear only between the two animations. `waiting` is still
    // true, so the buttons stay off until Try has decided whether to go on.
    Redraw();
    co_await Played(success ? "success" : "fail");
    waiting = false;
    Try();
}

Routine EquipLevelupWindow::Played(std::string name) {
    Ref<Transition> transition = ContentPane()->GetTransition(name);
    transition->Play();
    co_await Seconds(transition->Duration());
}

SCRIPT_ARGS(EquipLevelupWindowArgs, equip)
// Scripts find a piece by its guid.
[[maybe_unused]] static const auto bagBinding =
    ScriptModule("ServerBagData")
        .Function(
            "GetEquip", +[](int64_t guid) { return ServerData<ServerBagData>().GetEquip(guid); });

}  // namespace Orvane
