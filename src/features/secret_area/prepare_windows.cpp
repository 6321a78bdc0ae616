/*
 * Holds the two windows shown before a run starts: one where players look over their halidoms and
 * say that they are ready, and one that lists who has said so. The first keeps its own copy of the
 * room's data, counts down to a fixed moment and repaints the boxes when an update arrives. The
 * second remembers the players in the order of the start message, because the flags of each ready
 * push are matched to them by index.
 */
#include "secret_area/prepare_windows.h"

#include <algorithm>
#include <cmath>

#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/room/battle_door.h"
#include "data/room/server_pre_room_list.h"
#include "data/secret_area/room_questions.h"
#include "data/secret_area/secret_area_requests.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "secret_area/halidom_widgets.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/room_players.h"

namespace Orvane {

void SecretAreaPrepareRoomWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/SecretAreaWindow", "PrepareRoom");
    OnTap("ajustButton", &SecretAreaPrepareRoomWindow::OnAdjust, "OnAdjustButton");
    OnTap("startbutton", &SecretAreaPrepareRoomWindow::OnStart, "OnStartButton");
    OnTap("fanhui", &SecretAreaPrepareRoomWindow::OnQuit, "OnQuitButton");
    isProtectWindow = true;  // nothing would open it again
}

void SecretAreaPrepareRoomWindow::RegisterEvent() {
    events.On(MessageDefine::OnSecretAreaBoxUpdata, this, &SecretAreaPrepareRoomWindow::OnBoxUpdate,
              "SecretAreaPrepareRoomWindow.OnSecretAreaBoxUpdata");
}

void SecretAreaPrepareRoomWindow::SetData(EventArgs* args) {
    // Without arguments the window goes on with the room it has; arguments of another type are
    // ignored.
    if (auto* given = As<SecretAreaRoomData>(args)) room = std::make_unique<SecretAreaRoomData>(*given);
    else if (args) return;
    if (!room || !room->msgStartRoom) return;
    Get("startbutton")->SetEnabled(true);
    // The end is kept as a moment in real time, so the seconds left can be worked out whenever
    // they are needed without adding up frames. Without a start message the countdown stands at 0.
    endsAt = Clock::RealTime() + (room->msg_StartSecretAreaLogic ? room->msg_StartSecretAreaLogic->countdown() : 0);
    shownSeconds = -1;
    const SecretareaMapResTableData* map = Tables::Get<SecretareaDataSet>().GetMapRes(room->msgStartRoom->mapid());
    if (map) Get("title")->SetText(LocalizedDataTool::GetString(map->mapname));
    ShowBoxes();
}

int SecretAreaPrepareRoomWindow::SecondsLeft() const {
    // Rounded up, so 4.2 seconds show as 5 and 0 appears once the time is really over.
    return std::max(0, static_cast<int>(std::ceil(endsAt - Clock::RealTime())));
}

void SecretAreaPrepareRoomWindow::Update() {
    int seconds = SecondsLeft();
    // The room is tested first, so `shownSeconds` stays as it was until there is something to
    // show.
    if (!room || std::exchange(shownSeconds, seconds) == seconds) return;
    Get("countDown")->SetText(std::to_string(seconds));
}

void SecretAreaPrepareRoomWindow::ShowBoxes() {
    auto own = Get<HalidomList>("halidomList"), partner = Get<HalidomList>("halidomList2");
    const auto& boxes = room->msgStartRoom->playerhalidombox();
    // Boxes are sorted by owner, not by their order in the message: the player's own go to the
    // first list, anybody else's to the second.
    for (const GameMessage::HalidomBoxData& box : boxes) (box.playerguid() == OwnGuid() ? own : partner)->Init(box.halidombox());
    Pages("type")->SetPage(boxes.size() < 2 ? "single" : "team");
    if (boxes.size() < 2) return;
    // Both lists must be filled before they are compared, as each one is set against the other.
    own->Compare(*partner);
    partner->Compare(*own);
}

// The update replaces all boxes in the kept copy, so a later `SetData` without arguments shows the
// new ones too.
void SecretAreaPrepareRoomWindow::OnBoxUpdate(EventArgs* args) {
    auto* update = As<HalidomBoxUpdate>(args);
    if (!update || !room || !room->msgStartRoom) return;
    *room->msgStartRoom->mutable_playerhalidombox() = update->msg.playerhalidombox();
    ShowBoxes();
}

void SecretAreaPrepareRoomWindow::OnAdjust() {
    if (!room) return;
    // The bag window gets the seconds that are left now, so its time fits the countdown here.
    UIManager::Instance()->OpenEnforceWindow(
        EnforceWindowPage::HalidomBagWindow,
        std::make_shared<HalidomBagWindowArgs>(room->msgStartRoom->room_server_id(), static_cast<float>(SecondsLeft())));
}

/// Once: the room goes on when everybody has said it.
void SecretAreaPrepareRoomWindow::OnStart() {
    Ref<Object> button = Get("startbutton");
    // The callback holds its own reference to the button and enables it again; `SetData` does the
    // same for a new room. If asking isn't allowed now, the button stays as it is.
    if (!room || !RoomQuestions::MayAsk<GameMessage::GameMessage_CRSecretAreaLogicReady>([button] { button->SetEnabled(true); })) return;
    button->SetEnabled(false);
    SendReadyStartSecretArea(room->msgStartRoom->room_server_id());
}

void SecretAreaPrepareRoomWindow::OnQuit() {
    // Does nothing as long as no handler is set.
    if (BattleDoor::askToLeave) BattleDoor::askToLeave();
}

// --- Who is ready

void TeamMemberWindow::OnInit() {
    AddPackage("UIRes/HeroIcon");
    AddPackage("UIRes/PlayerHeadIcon");
    Build("UIRes/TeamMemberWindow", "TeamMemberWindow");
    // The list just informs, so taps go to what lies beneath it.
    SetTouchable(false);
}

void TeamMemberWindow::RegisterEvent() {
    events.On(MessageDefine::OnSecretAreaReadyRET, this, &TeamMemberWindow::OnReady, "TeamMemberWindow.OnSecretAreaReadyRET");
}

/// Whoever goes alone has nobody to wait for.
void TeamMemberWindow::SetData(EventArgs* args) {
    if (!ServerData<ServerPreRoomList>().myRoom) return CloseSelf();
    auto* room = As<SecretAreaRoomData>(args);
    if (!room || !room->msgStartRoom) return;
    players.clear();
    // The order matters: entry i of a ready push belongs to `players[i]`.
    for (const GameMessage::BattlePlayerInfo& player : room->msgStartRoom->battleplayers()) players.push_back(player.guid());
    // No flags yet, so everybody is shown as not prepared.
    ShowPlayers({});
}

void TeamMemberWindow::ShowPlayers(const std::vector<bool>& ready) {
    const auto& gathered = ServerData<ServerPreRoomList>().myRoom;
    if (!gathered) return;
    // The longer list sets the number of rows, so both indexes need a check. With two players and
    // three flags the third row has no member: an error is logged and its icon hidden.
    Get<List>("teamMemberList")->Fill(std::max(players.size(), ready.size()), [&](Component& row, size_t i) {
        const PreRoomMember* member = i < players.size() ? gathered->Find(players[i]) : nullptr;
        if (member) row.Get<PreRoomPlayerIcon>("playerIcon")->Init(*member);
        else LogSystem::Error("myRoom.playerList index is null : {0}", i);
        row.Get("playerIcon")->SetVisible(member != nullptr);
        row.GetController("state")->SetPage(i < ready.size() && ready[i] ? "prepared" : "noprepare");
        // Nobody waits for the leader: he leads on.
        bool leadsHimself = member && member->isMaster && member->guid == OwnGuid();
        // Hides both marks just in the leader's own view of his row; the others still see his
        // state.
        for (const char* group : {"noprepareGroup", "preparedGroup"}) row.Get(group)->SetVisible(!leadsHimself);
    });
}

void TeamMemberWindow::OnReady(EventArgs* args) {
    // Each push brings the flags of all players, so the rows are filled from it alone and no
    // earlier state is kept.
    if (auto* push = As<SecretAreaLogicReady>(args)) ShowPlayers({push->msg.playerready().begin(), push->msg.playerready().end()});
}

}  // namespace Orvane
