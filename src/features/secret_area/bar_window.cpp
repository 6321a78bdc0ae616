/*
 * Shows a bar above the rooms, with helps, curses, the time left and a button for the map. SetData
 * replaces the whole room data, while two events overwrite single fields of its start message;
 * both ways end in ShowLists, which reads that message and must not run without it. The map is a
 * separate window held by a weak reference: OnClickMap opens and closes it, and Update notices
 * when it was closed elsewhere.
 */
#include "secret_area/bar_window.h"

#include "data/own_guid.h"
#include "data/room/battle_door.h"
#include "data/skill/skill_table.h"
#include "secret_area/halidom_widgets.h"
#include "toolkit/button.h"
#include "toolkit/group.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {

using namespace GameMessage;

// The map opened from here takes the lower order, so the bar stays visible and can be tapped while
// the map is open.
constexpr int aboveAll = 1200, belowTheBar = 1001;

void BarWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    AddPackage("UIRes/SkillIcon");
    Build("UIRes/SecretAreaWindow", "BarWindow");
    SetSortingOrder(aboveAll);
    OnTap("mapButton", &BarWindow::OnClickMap, "OnClickMap");
    OnTap("returnButton", &BarWindow::OnCloseButton, "OnCloseButton");
    countDown = CountDownComponent::Create(*ContentPane(), Get("TimePos")->Position());
    // Create may give nothing, which is why the later uses of countDown test it first.
    if (countDown) countDown->SetGroup(Get("TimePos")->GetGroup());  // follows the screen's upper edge
}

void BarWindow::RegisterEvent() {
    using Event = MessageDefine;
    if (countDown) countDown->RegisterEvent();
    events.On(Event::OnSecretAreaBoxUpdata,
              [this](EventArgs* args) {
                  auto* update = As<HalidomBoxUpdate>(args);
                  // ShowLists reads through msgStartRoom, so an update that comes before the room
                  // data is dropped.
                  if (!update || !room.msgStartRoom) return;
                  *room.msgStartRoom->mutable_playerhalidombox() = update->msg.playerhalidombox();
                  // The assignment replaced the whole field, so a halidom that the update leaves
                  // out disappears from the list here.
                  ShowLists();
              },
              {"BarWindow.OnSecretAreaBoxUpdata", this});
    events.On(Event::OnUpdateSecretAreaEvent,
              [this](EventArgs* args) {
                  auto* event = As<SecretAreaEvent>(args);
                  if (!event || !room.msgStartRoom) return;
                  *room.msgStartRoom->mutable_passiveskilllist() = event->msg.passiveskilllist();
                  *room.msgStartRoom->mutable_oncepassiveskilllist() = event->msg.oncepassiveskilllist();
                  // Both skill lists were replaced as well; an empty one in the event clears what
                  // was shown of it.
                  ShowLists();
              },
              {"BarWindow.OnSecretAreaUpdataSkill", this});
    events.On(Event::OnSecretAreaSwitchBar,
              [this](EventArgs* args) {
                  if (auto* show = As<BoolArg>(args)) ContentPane()->SetVisible(show->boolValue);
              },
              {"BarWindow.OnSecretAreaSwitchBar", this});
    events.On(Event::SetHalidomActive,
              [this](EventArgs* args) {
                  // Page 0 is the open one, as SetData chooses it for a new room; false turns to
                  // page 1.
                  if (auto* active = As<BoolArg>(args)) Pages("HalidomOpen")->SetIndex(active->boolValue ? 0 : 1);
              },
              {"BarWindow.SetHalidomActive", this});
}

void BarWindow::UnRegisterEvent() {
    if (countDown) countDown->UnRegisterEvent();
}

void BarWindow::SetData(EventArgs* args) {
    // Null arguments keep the room already held and draw it again. Arguments of another type empty
    // it, and the next check then leaves the window as it looks.
    if (auto* given = As<SecretAreaRoomData>(args)) room = *given;
    else if (args) room = SecretAreaRoomData();
    if (!room.msgStartRoom) return;
    ContentPane()->SetVisible(true);
    Pages("HalidomOpen")->SetIndex(0);
    Pages("type")->SetPage(room.isSelectMap ? "select" : "normal");
    Pages("showReturn")->SetIndex(room.showBarExit ? 1 : 0);
    Ref<EnforceWindow> open = map.Get();
    // The button is lit only for a map that was opened from here and still shows. While a road is
    // being chosen it stays unlit, and OnClickMap ignores it.
    Get<Button>("mapButton")->SetSelected(open && open->IsShowing() && !room.isSelectMap);
    if (countDown && room.isSelectMap) countDown->SetCountDownActice(false);  // the map has a time of its own
    ShowLists();
}

/// The player's own halidoms come first, then his partner's, and the skills that the way has taught.
void BarWindow::ShowLists() {
    const auto& start = *room.msgStartRoom;
    // Halidoms and skills share one list, so the entries are pointers to either kind. They point
    // into the start message and the skill table, and are used up by Fill before this method
    // returns.
    std::vector<std::variant<const HalidomData*, const ISkill*>> helps;
    for (bool own : {true, false})
        for (const HalidomBoxData& box : start.playerhalidombox())
            for (const HalidomData& halidom : box.halidombox())
                if (own == (box.playerguid() == OwnGuid()) && halidom.id() > 0) helps.emplace_back(&halidom);
    for (const auto* skills : {&start.passiveskilllist(), &start.oncepassiveskilllist()})
        for (int id : *skills)
            if (const ISkill* skill = FindSkill(id)) helps.emplace_back(skill);
    Get<List>("halidomShowList")->Fill(helps, [](HalidomAndSkill& item, const auto& help) {
        std::visit([&](const auto* what) { item.Init(*what); }, help);
    });
    Get<List>("damnationList")->Fill(start.cursehalidomlist(), [](HalidomAndSkill& item, const HalidomData& curse) { item.Init(curse); });
}

void BarWindow::OnClickMap() {
    if (room.isSelectMap || !room.msgStartRoom) return;  // the open map is the choice of a road
    UIManager& ui = *UIManager::Instance();
    // An open map is closed whatever the button says, so a second one never lies over the first.
    if (Ref<EnforceWindow> open = map.Get()) ui.CloseEnforceWindow(open.Get());
    map = nullptr;
    // The button's state says what the tap asked for: no longer selected means that closing was
    // all.
    if (!Get<Button>("mapButton")->Selected()) return;
    auto args = std::make_shared<SecretAreaMapWindowArgs>(room.msgStartRoom, true, std::vector<int>(), 0.f);
    Ref<EnforceWindow> opened = ui.OpenEnforceWindow(EnforceWindowPage::SecretAreaMapWindow, args);
    if (!opened) return;
    opened->SetSortingOrder(belowTheBar);
    map = opened;
    Show();  // the map covers the screen, but not this
}

void BarWindow::Update() {
    Ref<EnforceWindow> open = map.Get();
    // The map can be closed without the bar's button. Dropping the reference and the light here
    // makes the next tap open it anew.
    if (open && !open->IsShowing()) {
        map = nullptr;
        Get<Button>("mapButton")->SetSelected(false);
    }
}

void BarWindow::OnCloseButton() {
    // The way out is a function set elsewhere; while none is set, the tap does nothing.
    if (BattleDoor::askToLeave) BattleDoor::askToLeave();
}

}  // namespace Orvane
