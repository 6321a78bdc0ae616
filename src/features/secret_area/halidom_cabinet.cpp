/*
 * Lets the player try out halidoms in six slots on a local copy before anything is sent. SetData
 * chooses between the game server and a run, then Restore fills the copy and the bag from
 * ServerSecretData. Taps change only the copy and switch the page to "changed"; OnConfirm sends
 * the whole copy, and the reply event calls Restore again, as cancelling does. Either a bag item
 * or a slot is in focus, and the handlers clear one when the other is tapped.
 */
#include "secret_area/halidom_cabinet.h"

#include <algorithm>

#include "data/item/server_bag_data.h"
#include "data/secret_area/secret_area_args.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/server_data.h"
#include "platform/clock.h"
#include "secret_area/halidom_widgets.h"
#include "toolkit/list.h"
#include "widgets/resource_bar.h"

namespace Orvane {

// Every call also takes away the mark for a possible place, so whoever needs it must call
// MarkSlots afterwards.
void HalidomSlot::Init(const std::optional<ServerHalidomData>& halidom) {
    auto item = Get<HalidomItem>("halidomItem");
    item->SetVisible(halidom.has_value());
    if (halidom) item->Init({*halidom});
    else item->Clear();
    Get("unloadButton")->SetVisible(halidom.has_value());
    SetReplaced(false);
}

// Climbs from the touched object towards the slot, because the tap may have landed on a child of
// the button. Reaching the slot itself, or running out of parents, means that it was a tap on the
// slot.
bool HalidomSlot::Unloads(const EventContext& tap) const {
    for (const Object* touched = tap.initiator.Get(); touched && touched != this; touched = touched->Parent())
        if (touched->name == "unloadButton") return true;
    return false;
}

// --- The cabinet

void HalidomBagWindow::OnInit() {
    Build("UIRes/SecretAreaWindow", "HalidomCabinet");
    // Positions run from 1 to 6, like the names Btn_Num1 to Btn_Num6. The handler captures its
    // position by value, since the loop variable is gone when the tap comes.
    for (int position = 1; position <= slots; ++position)
        Slot(position)->SetClick([this, position](EventContext& context) { OnClickSlot(position, context); });
    Get<List>("partTagList")->OnClickItem(Named(&HalidomBagWindow::OnSelectTag, "OnSelectTag"));
    Get<List>("halidomList")->SetVirtual();
    Get<List>("halidomList")->OnDraw(Named(&HalidomBagWindow::DrawItem, "RenderBagList"));
    Get<List>("halidomList")->OnClickItem(Named(&HalidomBagWindow::OnClickItem, "OnClickItem"));
    OnTap("touch", &HalidomBagWindow::OnCloseInfo, "OnCloseInfo");
    OnTap("closeButton", &HalidomBagWindow::OnClose, "OnClose");
    OnTap("cirfirmButton", &HalidomBagWindow::OnConfirm, "OnConfirm");
    OnTap("cancelButton", &HalidomBagWindow::OnCancel, "OnCancel");
}

/// The bar of a run makes room while the cabinet is open.
void HalidomBagWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::OnSecretAreaEquipHalidomRET, this, &HalidomBagWindow::Restore, "HalidomBagWindow.OnSecretAreaEquipHalidomRET");
    EventSystem::Instance()->InvokeEvent(MessageDefine::SetHalidomActive, std::make_shared<BoolArg>(false));
}

void HalidomBagWindow::OnHide() {
    EnforceWindow::OnHide();
    // Answers the false sent in OnShown; without it the listeners would never hear that the
    // cabinet has closed.
    EventSystem::Instance()->InvokeEvent(MessageDefine::SetHalidomActive, std::make_shared<BoolArg>(true));
}

void HalidomBagWindow::SetData(EventArgs* args) {
    auto* run = As<HalidomBagWindowArgs>(args);
    // Without run arguments the cabinet works for the game server: no countdown runs, and
    // OnConfirm picks the request that carries no server id.
    serverId = run ? run->serverId : atGameServer;
    remainTime = run ? run->remainTime : 0;
    Get("des")->SetVisible(run != nullptr);
    Get("countDown")->SetText("");
    if (run) ShowCountdown();
    int money = ServerData<ServerSecretData>().secretarea_battle_moneyid;
    Get<ResourcesComponent>("goldNum")->Init(money, ServerData<ServerBagData>().GetItemCount(money));
    // The tag has to be set before Restore, which reads it to filter the bag. Index 0 shows all
    // halidoms.
    Get<List>("partTagList")->SetSelectedIndex(0);
    Restore();
}

void HalidomBagWindow::ShowCountdown() {
    shownSeconds = static_cast<int>(std::max(remainTime, 0.f));
    Get("countDown")->SetText(std::to_string(shownSeconds));
}

void HalidomBagWindow::Update() {
    if (serverId == atGameServer) return;
    // Unscaled time keeps the countdown true to the real one when the game's time scale is
    // changed.
    remainTime -= Clock::UnscaledDelta();
    // The text is set only when the whole second changes: from 12.9 to 12.1 it stays at 12, and at
    // 11.9 it becomes 11. It stops at 0 and never shows a negative number.
    if (remainTime > 0 && static_cast<int>(remainTime) != shownSeconds) ShowCountdown();
}

Ref<HalidomSlot> HalidomBagWindow::Slot(int position) const {
    return Get<HalidomSlot>("Btn_Num" + std::to_string(position));
}

bool HalidomBagWindow::IsEquipped(const ServerHalidomData& halidom) const {
    return std::ranges::any_of(equipped, [&](const Worn& worn) { return worn && worn->Is(halidom); });
}

// The pointer leads into bag and holds only until ShowBagList fills it again. A selection of -1
// gives null.
const ServerHalidomData* HalidomBagWindow::Focused() const {
    int index = Get<List>("halidomList")->SelectedIndex();
    return index >= 0 && index < static_cast<int>(bag.size()) ? &bag[static_cast<size_t>(index)] : nullptr;
}

// --- What is shown

void HalidomBagWindow::Restore() {
    // The slots come first, because drawing the bag asks IsEquipped, which looks at the copy that
    // is filled here.
    ShowEquipedList();
    ShowBagList(Get<List>("partTagList")->SelectedIndex());
    CloseInfo();
    Pages("state")->SetPage("saved");
}

void HalidomBagWindow::ShowEquipedList() {
    const auto& known = ServerData<ServerSecretData>().equipedHalidomList;
    for (int position = 1; position <= slots; ++position) {
        auto place = static_cast<size_t>(position - 1);
        // A list from the server that is shorter than six leaves the remaining slots empty.
        equipped[place] = place < known.size() ? known[place] : Worn();
        Slot(position)->Init(equipped[place]);
        Slot(position)->SetSelected(false);
    }
}

void HalidomBagWindow::ShowBagList(int position) {
    bag.clear();
    // A tag's index is the position it filters by: tag 3 keeps the halidoms with position 3, while
    // 0 or no selection keeps everything.
    for (const ServerHalidomData& halidom : ServerData<ServerSecretData>().halidomBag)
        if (position <= 0 || halidom.rawData->position == position) bag.push_back(halidom);
    Get("HalidomNum")->SetText(std::to_string(bag.size()));
    auto list = Get<List>("halidomList");
    // The old index would point to another halidom in the new bag, so the focus goes, and the info
    // with it. Info opened from a slot stays, as the list has no selection then.
    if (list->SelectedIndex() >= 0) CloseInfo();
    list->ClearSelection();
    list->SetItemCount(static_cast<int>(bag.size()));
    list->RefreshList();
}

void HalidomBagWindow::DrawItem(int index, Component& item) {
    const ServerHalidomData& halidom = bag[static_cast<size_t>(index)];
    if (auto* shown = dynamic_cast<HalidomItem*>(&item)) shown->Init({halidom}, IsEquipped(halidom));
}

void HalidomBagWindow::ShowInfo(const ServerHalidomData& halidom) {
    Get("halidomInfoComponent")->SetVisible(true);
    Get<HalidomInfo>("halidomInfoComponent")->Init({halidom});
}

void HalidomBagWindow::CloseInfo() {
    Get("halidomInfoComponent")->SetVisible(false);
}

/// Where it could be worn, if nothing is there.
void HalidomBagWindow::MarkSlots(const ServerHalidomData* wanted) {
    // Only an empty slot of the right position is marked, so a worn halidom has to be taken off
    // before another can take its place. Null clears all marks.
    for (int position = 1; position <= slots; ++position)
        Slot(position)->SetReplaced(wanted && wanted->rawData->position == position && !WornAt(position));
}

void HalidomBagWindow::SelectSlots(const ServerHalidomData* halidom) {
    for (int position = 1; position <= slots; ++position) {
        const Worn& worn = WornAt(position);
        Slot(position)->SetSelected(halidom && worn && worn->Is(*halidom));
    }
}

// --- What the player does

void HalidomBagWindow::OnSelectTag(EventContext&) {
    ShowBagList(Get<List>("partTagList")->SelectedIndex());
    MarkSlots(nullptr);
}

void HalidomBagWindow::OnClickItem(EventContext&) {
    const ServerHalidomData* halidom = Focused();
    if (!halidom) return;
    ShowInfo(*halidom);
    SelectSlots(nullptr);
    MarkSlots(halidom);
}

void HalidomBagWindow::OnClickSlot(int position, const EventContext& context) {
    auto slot = Slot(position);
    // The button lies inside the slot, so unloading is checked first. Next a marked slot takes the
    // halidom in focus, and only then does the tap count as a look at what is worn.
    if (slot->Unloads(context)) return OnUnload(position);
    const ServerHalidomData* halidom = Focused();
    if (slot->Replaced() && halidom) return EquipHalidom(position, *halidom);
    const Worn& worn = WornAt(position);
    if (!worn) return slot->SetSelected(false);
    SelectSlots(&*worn);
    Get<List>("halidomList")->ClearSelection();
    MarkSlots(nullptr);
    ShowInfo(*worn);
}

// The halidom refers into bag, so the bag must not be refilled in here. RefreshList only redraws
// the rows with their new equipped state.
void HalidomBagWindow::EquipHalidom(int position, const ServerHalidomData& halidom) {
    WornAt(position) = halidom;
    Slot(position)->Init(WornAt(position));
    SelectSlots(&halidom);
    Pages("state")->SetPage("changed");
    Get<List>("halidomList")->ClearSelection();
    Get<List>("halidomList")->RefreshList();
}

void HalidomBagWindow::OnUnload(int position) {
    auto slot = Slot(position);
    // The selection is read before it is cleared; the open info describes this slot's halidom only
    // if the slot was selected.
    if (slot->Selected()) CloseInfo();
    slot->SetSelected(false);
    WornAt(position).reset();
    slot->Init(std::nullopt);
    // Comes after the reset and after Init: MarkSlots needs to see the slot empty, and Init would
    // wipe the mark. A fitting halidom in focus can then be put here at once.
    MarkSlots(Focused());
    Pages("state")->SetPage("changed");
    Get<List>("halidomList")->RefreshList();
}

// All six places are sent, the empty ones too. The page stays on "changed" until the reply calls
// Restore.
void HalidomBagWindow::OnConfirm() {
    if (serverId == atGameServer) SendSecretAreaEquipHalidom(equipped);
    else SendSecretAreaEquipHalidomInroom(equipped, serverId);
}

void HalidomBagWindow::OnCloseInfo() {
    SelectSlots(nullptr);
    MarkSlots(nullptr);
    Get<List>("halidomList")->ClearSelection();
    CloseInfo();
}

}  // namespace Orvane
