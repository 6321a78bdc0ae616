/*
 * Receives what the server says about team rooms and keeps ServerPreRoomList::myRoom in step with
 * it. Most handlers follow one path: a refusal is shown and ends the matter, otherwise myRoom is
 * changed and then an event is posted, from which windows such as PreRoomWindow redraw. The change
 * must come before the event, since the listeners read myRoom and get no copy of the message.
 * OnReqRoomInfo stands apart: it decides whether the player belongs in a battle, in a team's room
 * or in neither. RegisterRooms and RegisterRoomWindows tie the handlers and the windows to the
 * rest of the program.
 */
#include "rooms/rooms.h"

#include "data/localized_data_tool.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/room.pb.h"
#include "rooms/create_pre_room_window.h"
#include "rooms/invitation_windows.h"
#include "rooms/multi_pve_team_selection_window.h"
#include "rooms/pre_room_invitation_window.h"
#include "rooms/pre_room_platform_window.h"
#include "rooms/pre_room_window.h"
#include "rooms/room_args.h"
#include "toolkit/package.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"
#include "widgets/shared_team.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// The one failure of a room update that counts as an answer: the room no longer exists, so myRoom
// is emptied. Other failures leave it as it was.
constexpr int roomGone = 3545;

ServerPreRoomList& Rooms() {
    return ServerData<ServerPreRoomList>();
}
void Post(MessageDefine event) {
    EventSystem::Instance()->PostEvent(event);
}
// Shows the error as well as testing for it, so some handlers call it for that alone. Calling it
// twice for one reply would show the error twice.
bool Accepted(int result) {
    if (result != 0) ServerDataManager::ShowError(result);
    return result == 0;
}

/// The whole room anew.
template <class Reply>
void TakeRoom(const Reply& reply) {
    // Always builds a new object and never alters the old one, so a window that still holds the
    // former room can compare the two. myRoom is replaced only when the new one is complete.
    auto room = std::make_shared<ServerMyRoomData>(reply.preroomid(), reply.preroomdataid(), reply.limitinfo());
    // Replies with a list of members fill the room from it. A reply type without infos() carries a
    // single player, who becomes the only member. The choice is made at compile time, so a reply
    // needs only the fields of its own branch.
    if constexpr (requires { reply.infos(); }) room->UpdatePlayerList(reply.infos());
    else room->players.emplace_back(reply.playerinfo());
    Rooms().myRoom = std::move(room);
}

/// Registers an answer that changes the room, and tells the windows of it.
template <class Reply>
void On(MessageDispatcher& dispatcher, MessageDefine event, const char* name, void (*handle)(const Reply&)) {
    // A refused reply neither runs handle nor posts the event. handle is a plain function pointer,
    // so the lambdas passed in can't capture anything, and Reply has to be named at the call for
    // them to convert.
    dispatcher.On(
        [event, handle](const Reply& reply) {
            if (!Accepted(reply.result())) return;
            handle(reply);
            Post(event);
        },
        name);
}

/// Leaves the room, for the list of others like it.
void LeaveRoom() {
    // myRoom is emptied before the list opens, while the local pointer keeps the old room alive
    // for its roomId. Without a room, or outside the main city, no window opens.
    auto room = std::exchange(Rooms().myRoom, nullptr);
    if (room && GameEngine::Instance()->IsInMainCity())
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomPlatformWindow,
                                                 std::make_shared<PreRoomPlatformWindowArgs>(room->roomId), true);
}

/// The text of a refusal may name the first who doesn't fit.
template <class Reply>
void ShowRefusal(const Reply& reply) {
    // Only the first of the players who don't fit is named. If the room is gone by now, the name
    // is filled in as empty text.
    std::string text = ServerDataManager::ErrorText(reply.result());
    if (!reply.nopassplayers().empty()) {
        const std::string name[] = {Rooms().myRoom ? Rooms().myRoom->GetMemberName(reply.nopassplayers(0)) : ""};
        text = LocalizedDataTool::Fill(text, name);
    }
    UIManager::Instance()->ShowPopWarning(text);
}

/// The player fights, or is about to: a room would only be in his way.
bool IsBusy() {
    return GameEngine::IsInBattle() || ChoosesHeroes() || UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PVPSearchWindow);
}

void OnBeInvited(const GameMessage_GCPreRoomBeInvitedRET& msg) {
    // A player who already has a room gets no window, and no reply is sent.
    if (!Accepted(msg.result()) || Rooms().myRoom) return;
    const TeamRoomTableData* row = Tables::Get<TeamDataSet>().GetTeamRoomData(msg.preroomdataid());
    // Declines in the player's name, without asking him, when he is busy, when the room's type
    // isn't in the tables, or when it isn't open to him.
    if (IsBusy() || !row || !CheckInstanceUnlock(*row, false))
        return SendMsgPreRoomReplyInvite(msg.preroomid(), Orvane::InviteReply::NotOpen, msg.playerguid(), msg.preroomdataid());
    // The order matters: whoever is on the refuse list isn't entered in the invite list. If
    // AddInviteList returns false, no window opens either.
    if (Rooms().InRefuseList(msg.playerguid()) || !Rooms().AddInviteList(msg.playerguid())) return;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ReceivePreRoomInvitationWindow,
                                             std::make_shared<ReceivePreRoomInvitationWindowArgs>(msg));
}

// May run while myRoom is still empty, as after the question whether to return. The window then
// hides its contents until the update arrives and OnUpdated fills it, or closes it if the room is
// gone.
void OpenRoom() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow, nullptr, true);
    SendMsgPreRoomUpdate(false);
}

/// The city asks whenever it opens, and whoever has waited in vain asks too: the player is asked once.
void AskWhetherBack(const char* words, std::function<void()> yes, std::function<void()> no) {
    // Holds no ownership, so it expires when the warning's arguments are released, and the next
    // call may ask again. The battle and the team's room share it: while one question is open,
    // another is dropped together with its callbacks.
    static std::weak_ptr<WarningWindowArg> open;
    if (!open.expired()) return;
    auto question = std::make_shared<WarningWindowArg>(LocalizedDataTool::GetString(words));
    question->style = WarningStyle::ConfirmCancel;
    question->confirmCall = std::move(yes);
    question->cancelCall = std::move(no);
    open = question;
    UIManager::Instance()->ShowWarning(question);
}

/// Where the player belongs who has just come: into a battle, among those who choose for one, or into a team's room.
void OnReqRoomInfo(const GameMessage_GCReqRoomInfoRET& reply) {
    // Answers SendMsgPreRoomReqPreRoomID. A battle goes before a team's room if the reply names
    // both, and an id below 1 means that there is none.
    if (!Accepted(reply.result())) return;
    // A room that he has declined may have sent its battle before it heard of that.
    struct Named {
        int64_t room = 0;
    };
    int64_t& named = ServerData<Named>().room;
    // Remembers the battle room last named. If it was 7 and the reply says 9, LeaveRoom gets 7 and
    // 9 is stored; the same number twice does nothing. This stands before the city check, so the
    // record is kept up outside the city too.
    if (reply.roomguid() != named) GameEngine::LeaveRoom(std::exchange(named, reply.roomguid()));
    if (!GameEngine::Instance()->IsInMainCity()) return;
    if (reply.roomguid() >= 1) {
        if (ChoosesHeroes()) return;                                                    // he is there
        UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PVPSearchWindow);  // whoever waits there has been found
        AskWhetherBack(
            reply.roomtype() == ROOMTYPE_PVESECRETAREA ? "RECONNECT_SECRETAREA" : "RECONNECT_BATTLE", [] { SendReplayReEnterRoom(true); },
            [] {
                // The second request brings a new reply. Once that names no battle any more, it
                // can reach the branch for the team's room below.
                SendReplayReEnterRoom(false);
                SendMsgPreRoomReqPreRoomID();  // his team may still have a room
            });
    } else if (reply.preroomid() >= 1) {
        if (Rooms().myRoom && UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::PreRoomWindow)) return;  // he is there
        // The room is known here and only its window is missing, for example when an invitation
        // was accepted during a battle. That needs no question.
        if (Rooms().myRoom) return OpenRoom();
        // The server knows of a room that isn't stored here. A yes opens the window and fetches
        // the room; a no tells the server that he won't come back.
        AskWhetherBack("TEAM_RETURN", OpenRoom, SendMsgPreRoomEnterGameCancel);
    } else {
        Rooms().myRoom = nullptr;
    }
}

}  // namespace

void RegisterRooms(MessageDispatcher& dispatcher) {
    // What the others in the room do.
    dispatcher.ComeUnasked<GameMessage_GCPreRoomUpdateRET, GameMessage_GCPreRoomBeKickPlayerRET, GameMessage_GCPreRoomTimeOutRET,
                           GameMessage_GCPreRoomKickPlayerRET, GameMessage_GCPreRoomReadyRET, GameMessage_GCPreRoomChangeMasterRET,
                           GameMessage_GCPreRoomRejectRET, GameMessage_GCPreRoomBeInvitedRET, GameMessage_GCPreRoomOneMoreTimeRET,
                           GameMessage_GCPreRoomChangePreRoomTypeRET>();
    using Event = MessageDefine;
    // These replies bring a whole room, so TakeRoom alone is enough. Opening a window is left to
    // those who listen for the events.
    On<GameMessage_GCPreRoomCreateRET>(dispatcher, Event::OnPreRoomCreateRET, "GameMessageDispatcher.OnPreRoomCreateRET", TakeRoom);
    On<GameMessage_GCPreRoomEnterRET>(dispatcher, Event::OnPreRoomEnterRET, "GameMessageDispatcher.OnPreRoomEnterRET", TakeRoom);
    On<GameMessage_GCPreRoomOneKeyEnterRET>(dispatcher, Event::OnPreRoomOneKeyEnterRET, "GameMessageDispatcher.OnPreRoomOneKeyEnterRET",
                                            TakeRoom);
    On<GameMessage_GCPreRoomReplyInviteRET>(
        dispatcher, Event::OnPreRoomReplyInviteRET, "GameMessageDispatcher.OnPreRoomReplyInviteRET", [](const auto& reply) {
            // Only agreeing brings a room. After any other accepted reply this returns early, but
            // On still posts the event.
            if (reply.reply() != Invite_Reply_Agree) return;
            TakeRoom(reply);
            // The room is already stored at this point. When the city asks later, OnReqRoomInfo
            // finds it without its window and opens that at once.
            if (GameEngine::IsInBattle()) return;  // the city leads him there
            UIManager& ui = *UIManager::Instance();
            for (auto other : {EnforceWindowPage::ReceivePreRoomInvitationWindow, EnforceWindowPage::CreatePreRoomWindow,
                               EnforceWindowPage::PreRoomPlatformWindow})
                ui.CloseEnforceWindow(other);
            ui.OpenEnforceWindow(EnforceWindowPage::PreRoomWindow, nullptr, true);
        });
    // The list of rooms opens inside LeaveRoom, before the event lets PreRoomWindow close itself.
    On<GameMessage_GCPreRoomLeaveRET>(dispatcher, Event::OnPreRoomLeaveRET, "GameMessageDispatcher.OnPreRoomLeaveRET",
                                      [](const auto&) { LeaveRoom(); });
    On<GameMessage_GCPreRoomBeKickPlayerRET>(dispatcher, Event::OnPreRoomBeKickPlayerRET, "GameMessageDispatcher.OnPreRoomBeKickPlayerRET",
                                             [](const auto&) { LeaveRoom(); });
    // Unlike leaving or being kicked, this doesn't lead to the list of rooms.
    On<GameMessage_GCPreRoomTimeOutRET>(dispatcher, Event::OnPreRoomTimeOutRET, "GameMessageDispatcher.OnPreRoomTimeOutRET",
                                        [](const auto&) { Rooms().myRoom = nullptr; });
    // This and the next two change the present room in place, and PreRoomWindow relies on that by
    // redrawing only its members. Such a message may come when the player has no room any more,
    // hence the test for null.
    On<GameMessage_GCPreRoomKickPlayerRET>(dispatcher, Event::OnPreRoomKickPlayerRET, "GameMessageDispatcher.OnPreRoomKickPlayerRET",
                                           [](const auto& reply) {
                                               if (Rooms().myRoom) Rooms().myRoom->RemovePlayer(reply.kickguid());
                                           });
    On<GameMessage_GCPreRoomReadyRET>(dispatcher, Event::OnPreRoomReadyRET, "GameMessageDispatcher.OnPreRoomReadyRET",
                                      [](const auto& reply) {
                                          if (Rooms().myRoom) Rooms().myRoom->UpdatePlayerReady(reply.playerguid(), reply.ready());
                                      });
    On<GameMessage_GCPreRoomChangeMasterRET>(dispatcher, Event::OnPreRoomChangeMasterRET, "GameMessageDispatcher.OnPreRoomChangeMasterRET",
                                             [](const auto& reply) {
                                                 if (Rooms().myRoom) Rooms().myRoom->UpdatePlayerList(reply.infos());
                                             });
    On<GameMessage_GCPreRoomInfoRET>(dispatcher, Event::OnPreRoomInfoRET, "GameMessageDispatcher.OnPreRoomInfoRET",
                                     [](const auto& reply) { Rooms().UpdateRoomList(reply.preroominfo()); });
    // Registered without On, which would post nothing after a failure. Result 0 takes the new
    // room, roomGone shows its error and empties myRoom, and both post the event; any other result
    // is dropped without a word.
    dispatcher.On(
        [](const GameMessage_GCPreRoomUpdateRET& reply) {
            if (reply.result() != 0 && reply.result() != roomGone) return;
            if (Accepted(reply.result())) TakeRoom(reply);
            else Rooms().myRoom = nullptr;
            Post(Event::OnPreRoomUpdateRET);
        },
        "GameMessageDispatcher.OnPreRoomUpdateRET");
    // Goes past Accepted because the refusal may name a player, which ShowError isn't given.
    dispatcher.On(
        [](const GameMessage_GCPreRoomChangePreRoomTypeRET& reply) {
            if (reply.result() != 0) return ShowRefusal(reply);
            TakeRoom(reply);
            Post(Event::OnPreRoomChangePreRoomTypeRET);
        },
        "GameMessageDispatcher.OnPreRoomChangePreRoomTypeRET");
    // Success needs nothing here: PreRoomWindow has been waiting for the fight since it sent the
    // request.
    dispatcher.On(
        [](const GameMessage_GCPreRoomStartRET& reply) {
            if (reply.result() != 0) ShowRefusal(reply);
        },
        "GameMessageDispatcher.OnPreRoomStartRET");
    // Shares its event with the rejection below, and the state tells them apart. Here the guid is
    // 0, so a listener can't learn from it who was invited.
    dispatcher.On(
        [](const GameMessage_GCPreRoomInvitePlayerRET& reply) {
            if (Accepted(reply.result()))
                EventSystem::Instance()->PostEvent(Event::OnPreRoomRejectRefreshRET,
                                                   std::make_shared<PreRoomRejectRefreshArgs>(InvitaState::Invited, 0));
        },
        "GameMessageDispatcher.OnPreRoomInvitePlayerRET");
    dispatcher.On(
        [](const GameMessage_GCPreRoomRejectRET& push) {
            if (!Accepted(push.result())) return;
            UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("TEAM_INVITE_REFUSE", push.playername()));
            EventSystem::Instance()->PostEvent(Event::OnPreRoomRejectRefreshRET,
                                               std::make_shared<PreRoomRejectRefreshArgs>(InvitaState::Rejected, push.playerguid()));
        },
        "GameMessageDispatcher.OnPreRoomRejectRET");
    // For this message and the next there is nothing to store or post; Accepted is called only to
    // show an error.
    dispatcher.On([](const GameMessage_GCPreRoomOneMoreTimeRET& reply) { (void)Accepted(reply.result()); },
                  "GameMessageDispatcher.OnPreRoomOneMoreTimeRET");
    dispatcher.On([](const GameMessage_GCPreRoomEnterGameCancelRET& reply) { (void)Accepted(reply.result()); },
                  "GameMessageDispatcher.OnPreRoomEnterGameCancelRET");
    // Both handlers check the result themselves and post no event, so they don't go through On.
    dispatcher.On(OnBeInvited, "GameMessageDispatcher.OnPreRoomBeInvitedRET");
    dispatcher.On(OnReqRoomInfo, "GameMessageDispatcher.OnPreRoomReqPreRoomIDRET");
    MultiPVETeamSelectionWindow::Register(dispatcher);
}

// Windows are opened by their page id, as OpenRoom does, so a new window needs its entry here.
// MultiPVETeamSelectionWindow is the only one entered under WindowPage; the others use
// EnforceWindowPage.
void RegisterRoomWindows(UIManager& ui) {
    Package::Bind<PreRoomComboBox>("ui://PreRoom/ScreenButton");
    ui.Register<PreRoomPlatformWindow>(EnforceWindowPage::PreRoomPlatformWindow);
    ui.Register<CreatePreRoomWindow>(EnforceWindowPage::CreatePreRoomWindow);
    ui.Register<PreRoomWindow>(EnforceWindowPage::PreRoomWindow);
    ui.Register<PreRoomInvitationWindow>(EnforceWindowPage::PreRoomInvitationWindow);
    ui.Register<ReceivePreRoomInvitationWindow>(EnforceWindowPage::ReceivePreRoomInvitationWindow);
    ui.Register<PreRoomPlayerMenuWindow>(EnforceWindowPage::PreRoomPlayerMenuWindow);
    ui.Register<MultiPVETeamSelectionWindow>(WindowPage::MultiPVETeamSelectionWindow);
    ui.Register<MultiTeamSelectionWindow>(EnforceWindowPage::MultiTeamSelectionWindow);
}

// The names after a type repeat the fields of its struct, so a field renamed there has to be
// renamed here too. Table rows are found by their id.
SCRIPT_ARGS(PreRoomPlatformWindowArgs, roomid)

SCRIPT_ROW(TeamRoomTableData, Tables::Get<TeamDataSet>().TeamRoomList.Find(id))
SCRIPT_ROW(TeamIndexTableData, Tables::Get<TeamDataSet>().TeamIndexList.Find(id))
SCRIPT_ARGS(CreatePreRoomArgs, roomData, teamIndex, state)
SCRIPT_ARGS(ReceivePreRoomInvitationWindowArgs, msg)
SCRIPT_ARGS(PreRoomPlayerMenuWindowArgs, guid)
SCRIPT_ARGS(PreRoomRejectRefreshArgs, type, guid)

}  // namespace Orvane
