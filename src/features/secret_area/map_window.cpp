/*
 * Draws the map of a secret area with the state of its rooms, and lets the player tap one of the
 * rooms that may come next. `SetData` keeps a copy of its arguments, builds the map component if
 * the map has changed, and then paints the rooms from the message. A tap sends the choice, but the
 * rooms change only when the event of the selected road arrives. Room buttons are found by
 * position, which ties the map's children to the rows of the room table.
 */
#include "secret_area/map_window.h"

#include <algorithm>

#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/short_words.h"
#include "media/ui_texture_manager.h"
#include "platform/clock.h"
#include "toolkit/loader.h"
#include "toolkit/package.h"
#include "toolkit/scroll_pane.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {

using namespace GameMessage;

void SecretAreaMapWindow::OnInit() {
    Build("UIRes/SecretAreaWindow", "MapWindow");
    // Every change of page shows the tip of that sign; page 0 is what `CloseSymbol` goes back to.
    Pages("Button")->OnChanged([this](EventContext&) { OnSymbol(); });
    isProtectWindow = true;  // a choice can't be left, and what the run's bar shows leaves by the bar
}

void SecretAreaMapWindow::OnShown() {
    EnforceWindow::OnShown();
    events.On(MessageDefine::OnSelectRoadRET, this, &SecretAreaMapWindow::OnSelectRoad, "SecretAreaMapWindow.OnSelectRoadRET");
}

void SecretAreaMapWindow::OnHide() {
    EnforceWindow::OnHide();
    // The pictures are let go here although the map component is kept, so `ShowMap` loads them
    // anew with each call, not just for a new map.
    for (const char* folder : {UITextureManager::SecretAreaPath, UITextureManager::SecretAreaRoadPath})
        UITextureManager::Instance().UnloadPath(folder);
}

void SecretAreaMapWindow::SetData(EventArgs* args) {
    auto* given = As<SecretAreaMapWindowArgs>(args);
    // Without a message nothing changes, and what was shown before stays.
    if (!given || !given->msg) return;
    shown = *given;
    int money = ServerData<ServerSecretData>().secretarea_battle_moneyid;
    Get<ResourcesComponent>("resourcesComponent")->Init(money, ServerData<ServerBagData>().GetItemCount(money));
    CloseSymbol();
    // Called directly as well, so that the tip fits the page even if the page was already 0 and
    // did not change.
    OnSymbol();
    if (const SecretareaMapResTableData* look = Tables::Get<SecretareaDataSet>().GetMapRes(shown.msg->mapid())) ShowMap(*look);
    if (map) ShowRooms();
    Get("des")->SetVisible(!shown.nextList.empty());
    // Shown seconds are never below 0, so -1 makes the next call write its text in any case.
    shownSeconds = -1;
    ShowCountDown();
}

void SecretAreaMapWindow::ShowMap(const SecretareaMapResTableData& look) {
    Get("title")->SetText(LocalizedDataTool::GetString(look.mapname));
    // The component and its click handlers are reused as long as the map's id stays the same; a
    // new one replaces them together with the list of rooms.
    if (!map || mapId != look.id) {
        if (map) map->Dispose();
        mapId = look.id;
        pictures = look.backid;
        map = dynamic_cast<Component*>(Package::CreateObject("SecretAreaWindow", look.lineid).Get());
        rooms.clear();
        // `SetData` tests `map` again before it shows rooms, as the component may not have been
        // created.
        if (!map) return;
        Ref<Object> place = Get("pos");
        Component* pane = place->Parent() ? place->Parent() : ContentPane();
        // The map takes the index of "pos" among its siblings, so it keeps that place in the
        // drawing order.
        pane->AddChildAt(map, pane->ChildIndex(place.Get()));
        map->Get("line")->SetClick([this](EventContext&) { CloseSymbol(); });
        // Places are counted from "place1" to the first missing name, so a gap would cut off all
        // after it. "place3" ends up as `rooms[2]`, and its handler holds position 3 by value.
        for (int position = 1; map->GetChild("place" + std::to_string(position)); ++position) {
            rooms.push_back(map->Get<SecretAreaRoomButton>("place" + std::to_string(position)));
            rooms.back()->SetClick([this, position](EventContext&) { OnSelect(position); });
        }
    }
    LoadPictures();
    FitScreen();
}

/// The map is as large as the screen; what doesn't fit is reached by scrolling.
void SecretAreaMapWindow::FitScreen() {
    EnforceWindow::FitScreen();
    Component* root = Stage::Root();
    if (!root || !map || !map->Parent()) return;
    // The parent need not begin at the screen's corner, so the corner is turned into its
    // coordinates.
    map->SetPosition(map->Parent()->RootToLocal({0, 0}));
    map->SetSize(root->Width(), root->Height());
}

/// They leave with the window, also while it waits to be opened again.
void SecretAreaMapWindow::LoadPictures() {
    auto& textures = UITextureManager::Instance();
    map->Get<Loader>("map")->SetTexture(textures.GetTexture(UITextureManager::SecretAreaPath, pictures));
    map->Get<Loader>("line")->SetTexture(textures.GetTexture(UITextureManager::SecretAreaRoadPath, pictures));
}

// --- Rooms

Ref<SecretAreaRoomButton> SecretAreaMapWindow::ButtonOf(int room) const {
    const SecretareaMapInfoTableData* row = Tables::Get<SecretareaDataSet>().GetSecretMapInfo(room);
    // Position 3 gives index 2. A missing row or position 0 gives -1, which as an unsigned number
    // is larger than any list, so the one test below covers both ends.
    auto place = static_cast<size_t>(row ? row->positionid - 1 : -1);
    return place < rooms.size() ? rooms[place] : nullptr;
}

/// Rooms that only turn out on the way stand for others.
const SecretareaMapInfoTableData* SecretAreaMapWindow::RealRoom(const SecretareaMapInfoTableData& room) const {
    auto found = std::ranges::find(shown.msg->randomrooms(), room.id, &SecretAreaRandomRoom::originid);
    // A room without an entry stands for itself. The result is null if the real room has no row,
    // and `ShowRooms` then falls back on the type of the original.
    return found == shown.msg->randomrooms().end() ? &room : Tables::Get<SecretareaDataSet>().GetSecretMapInfo(found->realid());
}

void SecretAreaMapWindow::ShowRooms() {
    const SecretareaDataSet::Rooms* rows = Tables::Get<SecretareaDataSet>().GetSecretMapRoomList(shown.msg->mapid());
    if (!rows) return;
    for (const auto& [position, row] : *rows) {
        // The table may name positions that the map component has no button for.
        if (position < 1 || position > static_cast<int>(rooms.size())) continue;
        const Ref<SecretAreaRoomButton>& button = rooms[static_cast<size_t>(position - 1)];
        const SecretareaMapInfoTableData* real = row->roomtype == SECRETAREA_TYPE_INITRANDOM ? RealRoom(*row) : row;
        button->SetType(real ? real->roomtype : row->roomtype);
        button->SetState(State::Normal);
    }
    // The states are laid over each other, and the later one wins: first all rooms normal, then
    // those passed, then the current one, then those that can be chosen.
    for (int room : shown.msg->secretroomsteps())
        if (auto button = ButtonOf(room)) button->SetState(State::Pass);
    auto here = ButtonOf(shown.msg->originsecretroomid());
    if (here) here->SetState(State::Current);
    // A room in the first place means that the way has just begun, and the opening transition
    // plays. `here` being set also means that `rooms` isn't empty.
    if (here && here == rooms.front()) map->GetTransition("show")->Play();
    Ref<SecretAreaRoomButton> first;
    for (int room : shown.nextList) {
        auto button = ButtonOf(room);
        if (!button) continue;
        button->SetState(State::Next);
        if (!first) first = button;
    }
    // The first room to choose from comes into view, or the current one if there is no choice.
    if (auto wanted = first ? first : here) ScrollTo(*wanted);
}

void SecretAreaMapWindow::ScrollTo(const SecretAreaRoomButton& room) {
    // Puts the room's middle in the middle of the view: a room at 900, 100 wide, in a view of 600
    // gives 650.
    if (ScrollPane* pane = map->Scroll()) pane->SetPosX(room.X() + room.Width() / 2 - pane->ViewSize().x / 2);
}

// --- While somebody chooses

void SecretAreaMapWindow::ShowCountDown() {
    // Fractions are cut off, so 4.9 seconds show as 4, and time that has run out stays at 0.
    int seconds = static_cast<int>(std::max(shown.remainTime, 0.f));
    // `Update` comes here each frame; the text is written just when the whole second has changed.
    if (std::exchange(shownSeconds, seconds) == seconds) return;
    Get("countDown")->SetText(shown.nextList.empty() ? "" : std::to_string(seconds));
}

void SecretAreaMapWindow::Update() {
    if (shown.nextList.empty()) return;
    // Unscaled time, so that a slowed or paused game doesn't stretch the time for choosing.
    shown.remainTime -= Clock::UnscaledDelta();
    ShowCountDown();
}

void SecretAreaMapWindow::OnSelect(int position) {
    const Ref<SecretAreaRoomButton>& room = rooms[static_cast<size_t>(position - 1)];
    // Rooms that were passed, are current or can't be reached ignore the tap.
    if (room->GetState() != State::Next) return;
    if (shown.show) return ShowWords("TEAM_MEMBER_UNABLE_CHANGE");
    room->GetTransition("Fight")->Play();
    const SecretareaDataSet::Rooms* rows = Tables::Get<SecretareaDataSet>().GetSecretMapRoomList(shown.msg->mapid());
    // `contains` comes first because `at` throws for a position without a row. The button's state
    // is left alone here; `OnSelectRoad` changes it.
    if (rows && rows->contains(position) && RoomQuestions::MayAsk<GameMessage_CRSelectRoad>())
        SendSelectRoad(SecretRoom(*shown.msg), rows->at(position)->id);
}

void SecretAreaMapWindow::OnSelectRoad(EventArgs* args) {
    auto* road = As<SecretSelectRoad>(args);
    if (!road || !shown.msg) return;
    // Those that were not chosen go back to normal, so no room is left in the state that
    // `OnSelect` accepts, and a further tap sends nothing.
    if (auto left = ButtonOf(shown.msg->originsecretroomid())) left->SetState(State::Pass);
    for (int room : shown.nextList)
        if (auto button = ButtonOf(room)) button->SetState(room == road->select ? State::Current : State::Normal);
}

/// What a sign means.
void SecretAreaMapWindow::OnSymbol() {
    const SecretareaMapSymbolData* symbol = Tables::Get<SecretareaDataSet>().GetSecretareaMapSymbolData(Pages("Button")->Index());
    auto tip = Get<Component>("tips");
    // A page without a row, such as one with no sign chosen, hides the tip.
    tip->SetVisible(symbol != nullptr);
    if (!symbol) return;
    tip->Get("title")->SetText(LocalizedDataTool::GetString(symbol->symbolid));
    tip->Get("icon")->SetIcon(Package::ItemUrl("SecretAreaWindow", symbol->backid));
    tip->Get("text")->SetText(LocalizedDataTool::GetString(symbol->description));
}

}  // namespace Orvane
