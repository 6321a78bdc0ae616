/*
 * Shows the team's room and turns taps into requests to the server. The room itself is
 * ServerPreRoomList::myRoom: the message handlers in rooms.cpp change it and then post an event,
 * on which this window takes the new pointer into shown or redraws from the one it has. Readying,
 * kicking or handing over the lead only sends a message; the picture follows when the answer
 * comes. Ready and Start are reached through Begin, which checks the room first. Once the player
 * is ready or has started, AwaitFight sees to it that the server is asked where he belongs if
 * nothing happens.
 */
#include "rooms/pre_room_window.h"

#include "data/constant_table.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/player_brief.h"
#include "data/room/room_requests.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "data/social/server_chat_data.h"
#include "engine/question.h"
#include "rooms/room_args.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "widgets/bag_check.h"
#include "widgets/center_row.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/room_players.h"

namespace Orvane {
namespace {

// lastMinutes is compared with seconds in ShowCountDown, so 180 stands for three minutes. slots is
// the number of places drawn, whatever the room's own limit.
constexpr int slots = 4, lastMinutes = 180;
constexpr float figureScale = 0.8f;

// Indexes count from 0 and component names from 1: Slot(0) is member1 and Slot(3) is member4.
std::string Slot(int number) {
    return "member" + std::to_string(number + 1);
}
std::string EmptySlot(int number) {
    return "emptyMember" + std::to_string(number + 1);
}

}  // namespace

void PreRoomWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/PublicUI", "UIRes/PlayerHeadIcon"}) AddPackage(package);
    Build("UIRes/PreRoom", "PreRoomWindow");
    // Begins at 1, as RefreshMember does for the empty places, so the first one used is
    // emptyMember2; the first place offers no invitation.
    for (int slot = 1; slot < slots; ++slot) OnTap(EmptySlot(slot), &PreRoomWindow::OnInvite, "OnInvite");
    OnTap("changeButton", &PreRoomWindow::OnChange, "OnChange");
    OnTap("leaveButton", &PreRoomWindow::OnLeave, "OnLeave");
    OnTap("startButton", &PreRoomWindow::OnStart, "OnStart");
    OnTap("readyButton", &PreRoomWindow::OnReady, "OnReady");
    OnTap("autoReady", &PreRoomWindow::OnAutoReady, "OnAutoReady");
    OnTap("sendInvitation", &PreRoomWindow::OnRecruit, "OnSendInvitation");
    OnTap("chatButton", &PreRoomWindow::OnChat, "OnChat");
    Get<ResourceBar>("physicalRes")->Add(CommonEnum::StaminaId, ServerDataManager::Instance()->playerData.MaxStamina());
}

void PreRoomWindow::OnShown() {
    using Event = MessageDefine;
    // These three change the room object in place, so shown still points to the right one and only
    // the members need drawing.
    for (Event event : {Event::OnPreRoomReadyRET, Event::OnPreRoomKickPlayerRET, Event::OnPreRoomChangeMasterRET})
        events.On(event, this, &PreRoomWindow::RefreshMember, "PreRoomWindow.RefreshMember");
    // A change of type puts a new object into myRoom, so shown has to be fetched again before
    // anything is drawn.
    events.On(Event::OnPreRoomChangePreRoomTypeRET, this, &PreRoomWindow::OnChanged, "PreRoomWindow.OnPreRoomChangePreRoomTypeRET");
    events.On(Event::OnPreRoomUpdateRET, this, &PreRoomWindow::OnUpdated, "PreRoomWindow.OnPreRoomUpdateRET");
    events.On(Event::OnPreRoomLeaveRET, this, &PreRoomWindow::OnLeft, "PreRoomWindow.OnPreRoomLeaveRET");
    events.On(Event::OnPreRoomBeKickPlayerRET, this, &PreRoomWindow::OnKicked, "PreRoomWindow.OnPreRoomBeKickPlayerRET");
    events.On(Event::OnRevcChat, this, &PreRoomWindow::OnChatLine, "PreRoomWindow.OnRevcChat");
    events.On(Event::OnPreRoomTimeOutRET, this, &PreRoomWindow::OnTimeOut, "PreRoomWindow.OnPreRoomTimeOutRET");
    OpenAnim();
}

// What was opened on top of the room goes with it. The callback given to fight holds a bare this,
// so the wait is dealt with here as well.
void PreRoomWindow::OnHide() {
    fight.Came();
    EnforceWindow::OnHide();
    for (auto above :
         {EnforceWindowPage::PreRoomInvitationWindow, EnforceWindowPage::CreatePreRoomWindow, EnforceWindowPage::PreRoomPlayerMenuWindow})
        UIManager::Instance()->CloseEnforceWindow(above);
    // asked is weak and expires once nobody holds the question's arguments, so a question already
    // answered isn't closed again.
    if (!asked.expired()) UIManager::Instance()->CloseEnforceWindow(question.Get());
}

/// A question about the room, which goes with it.
void PreRoomWindow::Ask(const char* words, std::function<void()> yes) {
    auto args = std::make_shared<WarningWindowArg>(LocalizedDataTool::GetString(words));
    args->style = WarningStyle::ConfirmCancel;
    args->confirmCall = std::move(yes);
    asked = args;
    question = UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::WarningWindow, args);
}

// The arguments are ignored, since the room comes from the server data. Going back runs OnLeave
// and so asks the same question as the leave button.
void PreRoomWindow::SetData(EventArgs*) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &PreRoomWindow::OnLeave));
    Get<Button>("autoReady")->SetSelected(ServerDataManager::Instance()->userClientData.teamAutoReady);
    Get<Component>("chatButton")->GetController("red")->SetPage("null");
    OnChanged();
}

// --- What is shown

void PreRoomWindow::OnChanged() {
    // Sharing ownership keeps the old room readable after myRoom has been replaced or emptied,
    // which OnUpdated needs for its comparison.
    shown = ServerData<ServerPreRoomList>().myRoom;
    // Seconds are never below 0, so -1 matches none of them and the next countdown is drawn.
    // ShowCountDown only turns the tip on; hiding it for a room with more time left happens here.
    shownSeconds = -1;
    Get("room")->SetVisible(shown != nullptr);
    Get("overTimeTip")->SetVisible(false);
    if (!shown) return;
    RefreshMember();
    RefreshTypeInfo();
}

// Draws all places from shown. With three places and two players, indexes 0 and 1 show members,
// index 2 shows the empty place to invite for, and index 3 shows neither.
void PreRoomWindow::RefreshMember() {
    if (!shown || !shown->roomData) return;
    bool leads = shown->IsLeader();
    int places = shown->roomData->Places();
    for (int i = 0; i < slots; ++i) {
        auto slot = Get<Component>(Slot(i));
        bool taken = i < static_cast<int>(shown->players.size());
        slot->SetVisible(taken);
        if (taken) ShowMember(*slot, shown->players[static_cast<size_t>(i)], leads);
        if (i > 0) Get(EmptySlot(i))->SetVisible(!taken && i < places);
    }
    Pages("leader")->SetPage(leads ? "leader" : "member");
    // The button names what a tap will do, not the present state: a player who is ready reads
    // ROOM_NOT_READY.
    Get("readyButton")->SetText(LocalizedDataTool::GetString(shown->IsReady() ? "ROOM_NOT_READY" : "ROOM_READY"));
    Get("sendInvitation")->SetVisible(leads && !shown->IsFull() && shown->limits.openness == 1);
    if (shown->IsFull()) UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::PreRoomInvitationWindow);
    // This runs at every change among the members, so IsOpen keeps a wait already begun from being
    // begun anew.
    if (shown->IsReady() && !fight.IsOpen()) AwaitFight();
}

// Called again for the same slot at every refresh, perhaps for another player, so everything that
// depends on the member is set each time. Only the figure is kept.
void PreRoomWindow::ShowMember(Component& slot, const PreRoomMember& member, bool leads) {
    // The leader is never marked as ready, whatever his flag says.
    slot.GetController("ready")->SetPage(member.ready && !member.isMaster ? "yes" : "no");
    slot.GetController("state")->SetIndex(member.status);
    slot.Get<PreRoomPlayerIcon>("playerIcon")->Init(member);
    slot.Get("textGamerName")->SetText(member.name);
    auto figure = slot.Get<Graph>("spine");
    // Created once per slot. If no hero comes back the graph stays empty, and the next refresh
    // tries again.
    if (figure->IsEmpty()) {
        Ref<SceneObject> hero = UIManager::Instance()->CreateBattleHeroSpine(ConstantDataTool::GetStrVal("team_member_spine"), 0);
        if (hero) hero->SetScale({figureScale, figureScale, 1});
        if (hero) figure->SetNativeObject(std::make_shared<MaterialGoWrapper>(hero));
    }
    bool self = member.guid == OwnGuid();
    for (const char* button : {"kickButton", "transferLeader"}) slot.Get(button)->SetVisible(leads && !self);
    // The handlers copy the guid, because member refers into a list that may have changed by the
    // time of the tap.
    slot.Get("kickButton")->SetClick([this, guid = member.guid](EventContext&) {
        Ask("TEAM_KICK_OUT", [guid] { SendMsgPreRoomKickPlayer(guid); });
    });
    slot.Get("transferLeader")->SetClick([guid = member.guid](EventContext&) { SendMsgPreRoomChangeMaster(guid); });
    slot.Get("playerIcon")->SetClick([guid = member.guid, self](EventContext&) {
        if (!self)
            UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomPlayerMenuWindow,
                                                     std::make_shared<PreRoomPlayerMenuWindowArgs>(guid));
    });
}

/// Nobody but the server says that the fight begins. Who is to be there asks from time to time whether he has missed it.
void PreRoomWindow::AwaitFight() {
    // The answer to this request arrives in OnReqRoomInfo in rooms.cpp, which offers the way into
    // the battle. While the player is ready the wait renews itself; otherwise it ends after one
    // request.
    fight.Expect(Question::longestWait, [this] {
        SendMsgPreRoomReqPreRoomID();
        if (shown && shown->IsReady()) AwaitFight();
    });
}

void PreRoomWindow::RefreshTypeInfo() {
    if (!shown->roomData || !shown->indexData) return;
    const TeamRoomTableData& row = *shown->roomData;
    Pages("memberNum")->SetIndex(row.grouptype);
    // openness counts from 1 and the controller's pages from 0, so openness 1 shows page 0.
    Pages("openness")->SetIndex(shown->limits.openness - 1);
    Get("typeName")->SetText(LocalizedDataTool::GetString(shown->indexData->instance_des));
    Get("dificulty")->SetText(LocalizedDataTool::GetString(row.difficulty_des));
    Get("level")->SetText(LocalizedDataTool::GetStringWithFormat("ROOM_LEVELS", shown->limits.lvlLimitDown, shown->limits.lvlLimitUp));
    CenterLine(*ContentPane(), {"dificulty", "level"}, 340, 600, 20);
    for (const char* cost : {"readyButton/resources", "startButton/fightRes"})
        Get<ResourcesComponent>(cost)->Init(CommonEnum::StaminaId, row.physical);
    // An item number of 0 means that no ticket is needed. Both displays are then hidden and the
    // return below leaves their contents alone.
    for (const char* ticket : {"ticketRes", "ticketCost"}) Get(ticket)->SetVisible(row.consumeitem != 0);
    if (!row.consumeitem) return;
    Get<ResAddComponent>("ticketRes")->Init(row.consumeitem);
    Get<ResourcesComponent>("ticketCost")->Init(row.consumeitem, row.itemnum);
}

/// Only the last minutes count down.
void PreRoomWindow::Update() {
    if (shown) ShowCountDown();
}

// Time already over counts as 0. Fractions are cut off: with 180.5 seconds left nothing shows, at
// 179.9 the tip appears, and the text is set again only when the whole second changes.
void PreRoomWindow::ShowCountDown() {
    auto left = std::max(TimeDataTool::Span(0), TimeDataTool::Span(shown->overTime - TimeDataTool::GetCurrentTime()));
    auto seconds = static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(left).count());
    if (seconds == shownSeconds || seconds >= lastMinutes) return;
    shownSeconds = seconds;
    Get("overTimeTip")->SetVisible(true);
    Get("countdown")->SetText(TimeDataTool::GetTimeSpanShow(left));
}

// --- What the room says

void PreRoomWindow::OnUpdated() {
    // Comes after the update handler has either stored a new room or emptied myRoom because the
    // room is gone. The comparisons must precede OnChanged, which overwrites shown with the new
    // room.
    auto room = ServerData<ServerPreRoomList>().myRoom;
    if (!room) return CloseSelf();
    UIManager& ui = *UIManager::Instance();
    // Table rows are compared by address. The leader gets no notice of a new type.
    if (shown && shown->roomData != room->roomData && !room->IsLeader()) ui.ShowComfirmWarningByIndex("TEAM_PLAYTYPE_CHANGE");
    const PreRoomMember *before = shown ? shown->Leader() : nullptr, *leader = room->Leader();
    if (before && leader && before->guid != leader->guid)
        ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("TEAM_LEADER_CHANGE", leader->name));
    OnChanged();
}

// LeaveRoom has already emptied myRoom and, in the main city, opened the list of rooms, so only
// this window is left to close.
void PreRoomWindow::OnKicked() {
    CloseSelf();
    ShowWords("TEAM_KICKED");
}

void PreRoomWindow::OnTimeOut() {
    CloseSelf();
    UIManager::Instance()->ShowComfirmWarningByIndex("TEAM_TIMEOUT_DESTRUCTION");
}

// --- What the player does

void PreRoomWindow::Begin(void (PreRoomWindow::*next)()) {
    // The checks stand here because Ready and Start use shown->roomData without looking.
    if (!shown || !shown->roomData || !shown->indexData || !CheckInstanceUnlockByOddeven(*shown->indexData, true, false)) return;
    // The answer about the bags may come later, so the callback holds a reference and looks again
    // whether the window lives and still has a room.
    CheckBagList(CheckHeroBagAndEquipBag(), [self = Ref(this), next] {
        if (self->IsAlive() && self->shown) (self.Get()->*next)();
    });
}

// Taking readiness back comes first and needs no checks, so a player who has meanwhile run out of
// stamina can still do it. The limits apply only to becoming ready.
void PreRoomWindow::Ready() {
    const TeamRoomTableData& row = *shown->roomData;
    if (shown->IsReady()) return SendMsgPreRoomReady(false);
    if (!CheckMaterialIsFull(CommonEnum::StaminaId, row.physical, true)) return;
    if (!CheckInstanceUnlock(row, false)) return ShowWords("TEAM_PREPARE_TIMELIMIT");
    if (row.consumeitem && !CheckMaterialIsFull(row.consumeitem, row.itemnum, false)) return ShowWords("TEAM_PREPARE_ITEMSHOT");
    SendMsgPreRoomReady(true);
}

// Doesn't look whether the others are ready: a refusal comes from the server and is shown by
// ShowRefusal. The wait begins at once, not with the answer.
void PreRoomWindow::Start() {
    if (!CheckMaterialIsFull(CommonEnum::StaminaId, shown->roomData->physical, true)) return;
    SendMsgPreRoomStart();
    AwaitFight();
}

// When this runs the button already has its new state. If the stored setting is off, a tap reads
// on as true, the tick goes back to off, and the callback turns it on and stores it. If the
// callback never runs, tick and setting still agree.
void PreRoomWindow::OnAutoReady() {
    Ref<Button> tick = Get<Button>("autoReady");
    const bool on = tick->Selected();
    tick->SetSelected(ServerDataManager::Instance()->userClientData.teamAutoReady);  // until a full bag has been thought about
    CheckBagList(CheckHeroBagAndEquipBag(), [tick, on] {
        tick->SetSelected(on);
        ShowWords(on ? "TEAM_LINEUP_LOCK" : "TEAM_LINEUP_UNLOCK");
        ServerDataManager::Instance()->userClientData.UpdateTeamAutoReady(on);
    });
}

/// Without a room there is nothing to leave but the window.
void PreRoomWindow::OnLeave() {
    // Asks the server data and not shown. After a yes the window stays until OnPreRoomLeaveRET
    // closes it.
    if (!ServerData<ServerPreRoomList>().myRoom) return CloseSelf();
    Ask("TEAM_QUIT", SendMsgPreRoomLeave);
}

void PreRoomWindow::OnInvite() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomInvitationWindow);
}

// Only the state is given; the row and the index in the arguments stay null.
void PreRoomWindow::OnChange() {
    auto args = std::make_shared<CreatePreRoomArgs>();
    args->state = RoomInfoState::Change;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::CreatePreRoomWindow, args);
}

/// A line in the world's chat, for whoever wants to come.
void PreRoomWindow::OnRecruit() {
    if (shown && shown->IsLeader()) ServerData<ServerChatData>().InviteToTeam();
}

void PreRoomWindow::OnChat() {
    Get<Component>("chatButton")->GetController("red")->SetPage("null");
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::Team), true);
}

/// Somebody says something to the team, or to the player alone.
void PreRoomWindow::OnChatLine(EventArgs* args) {
    // Arguments of another type or without data are passed over. The red mark is for lines the
    // player can't see, so an open chat window clears it.
    auto* chat = As<ChatArgs>(args);
    if (!chat || !chat->data || (chat->data->channel != ChatChannel::Team && chat->data->channel != ChatChannel::Private)) return;
    bool open = UIManager::Instance()->IsEnforceWindowOpen(EnforceWindowPage::ChatWindow);
    Get<Component>("chatButton")->GetController("red")->SetPage(open ? "null" : "show");
}

}  // namespace Orvane
