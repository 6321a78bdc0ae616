/*
 * Brings several players to a common choice of heroes, on a page of its own or in a pop-up that
 * scripts open. The server's replies on entering or coming back are turned into SharedChoiceArgs,
 * with which Open enters the room and switches to the page. Both windows build the same component
 * and leave the work to a SharedTeamPanel: Begin starts it, Update drives it, and pushes and room
 * news reach it as events. The pop-up gets the same arguments together from the parameters of
 * InitShow instead.
 */
#include "rooms/multi_pve_team_selection_window.h"

#include "data/own_guid.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "protocol/room.pb.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

// The last step of both ways in, the first entry and the return. The pop-ups are closed before the
// page changes, so that none is left lying over it.
void Open(const std::shared_ptr<SharedChoiceArgs>& args) {
    UIManager& ui = *UIManager::Instance();
    SendMsgEnterRoom(args->room);
    ui.CloseAllEnforceWindow();
    // Nothing leads back but the city, which asks where the player belongs.
    ui.GoToPage(WindowPage::MultiPVETeamSelectionWindow, args, false);
}

void OnEnterMultiInstance(const GameMessage_GCEnterMultiInstanceRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    auto args = std::make_shared<SharedChoiceArgs>();
    args->room = {reply.roomguid(), reply.room_server_id()};
    args->instanceId = reply.instanceid();
    args->levelId = reply.levelinfoid();
    // Only guids above 0 count as players, and they keep their order: 0, 7, 9 gives 7, 9, and 7 is
    // then the leader where no room is known.
    for (const BattlePlayerInfo& player : reply.battleplayers())
        if (player.guid() > 0) args->players.push_back(player.guid());
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    // The room's own word goes first. Without a room the first player leads, and with no players
    // known the player himself does; the test for empty also keeps front() from an empty list.
    args->leads = room ? room->IsLeader() : args->players.empty() || args->players.front() == OwnGuid();
    Open(args);
}

/// The player comes back while the others choose.
void OnReEnterSelectHero(const GameMessage_GCReEnterSelectHeroRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    // Other kinds of room, and replies without the details, are passed over without a word.
    if (reply.roomtype() != ROOMTYPE_INSTANCE || !reply.has_pveinstancemsg()) return;
    const PVEInstanceInfo& info = reply.pveinstancemsg();
    // This reply gives no instance or level to the arguments; they keep their defaults until the
    // room update asked for at the end.
    auto args = std::make_shared<SharedChoiceArgs>();
    args->room = {reply.roomguid(), reply.roomserverid()};
    std::ranges::copy_if(info.playerguids(), std::back_inserter(args->players), [](int64_t guid) { return guid > 0; });
    // Unlike on first entry, the list of players decides here, and the flag in the message counts
    // only when no guid above 0 is left.
    args->leads = args->players.empty() ? info.isleader() : args->players.front() == OwnGuid();
    // The details are packed into the same message that later pushes bring, so the panel can start
    // from a state in the form it already knows.
    auto state = std::make_shared<GameMessage_RCUpdateSelectHeroInfoRET>();
    *state->mutable_team_detail() = info.teamdetail();
    *state->mutable_readystatus() = info.readystatus();
    *state->mutable_playerguids() = info.playerguids();
    state->set_remainsecs(info.remainsecs());
    args->state = state;
    Open(args);
    SendMsgPreRoomUpdate(false);  // names, and what is played
}

}  // namespace

void MultiPVETeamSelectionWindow::Register(MessageDispatcher& dispatcher) {
    dispatcher.LeadIntoRooms<GameMessage_GCEnterMultiInstanceRET, GameMessage_GCReEnterSelectHeroRET>();
    dispatcher.ComeUnasked<GameMessage_RCUpdateSelectHeroInfoRET>();
    dispatcher.On(OnEnterMultiInstance, "GameMessageDispatcher.OnGCEnterMultiInstanceRET");
    dispatcher.On(OnReEnterSelectHero, "GameMessageDispatcher.OnGCReEnterSelectHeroRET");
    dispatcher.On(
        [](const GameMessage_RCUpdateSelectHeroInfoRET& push) {
            // A failed push is shown and not posted, so the panel keeps the state it had.
            if (push.result() != 0) return ServerDataManager::ShowError(push.result());
            PostReply(MessageDefine::OnUpdateSelectHeroInfo, push);
        },
        "GameMessageDispatcher.OnUpdateSelectHeroInfoRET");
    // Only the error matters here; a success changes nothing at this place.
    dispatcher.On(
        [](const GameMessage_RCSelectBattleHeroReadyRET& reply) {
            if (reply.result() != 0) ServerDataManager::ShowError(reply.result());
        },
        "GameMessageDispatcher.OnRCSelectBattleHeroReadyRET");
}

namespace {

// Both windows build the same component and so need the same packages, which are added before
// Build looks for their parts.
constexpr const char* packages[] = {"UIRes/HeroIcon",     "UIRes/MaterialIcon", "UIRes/SkillIcon",      "UIRes/EquipIcon",
                                    "UIRes/GodBeastIcon", "UIRes/leaderCard",   "UIRes/PlayerHeadIcon", "UIRes/TeamManagerWindow"};

}  // namespace

MultiPVETeamSelectionWindow::MultiPVETeamSelectionWindow() = default;
MultiPVETeamSelectionWindow::~MultiPVETeamSelectionWindow() = default;

void MultiPVETeamSelectionWindow::OnInit() {
    for (const char* package : packages) AddPackage(package);
    Build("UIRes/PreRoom", "TeamWindow");
    // The panel runs its steps through this window's RunStep. The function may hold on to the
    // window, since the window owns the panel and outlives it.
    panel = std::make_unique<SharedTeamPanel>(ContentPane(),
                                              [this](std::string_view name, const std::function<void()>& body) { RunStep(name, body); });
    OnTap("closeButton", &MultiPVETeamSelectionWindow::OnClose, "OnCloseButton");
    isProtectWindow = true;  // the back key would strand the others
}

void MultiPVETeamSelectionWindow::OnShown() {
    PageWindow::OnShown();
    // The panel itself listens, so it must exist by now; OnInit makes it.
    events.On(MessageDefine::OnUpdateSelectHeroInfo, panel.get(), &SharedTeamPanel::OnPush, "MultiPVETeamSelectionWindow.RefreshHeroTeam");
    events.On(MessageDefine::OnPreRoomUpdateRET, panel.get(), &SharedTeamPanel::OnRoom, "MultiPVETeamSelectionWindow.OnRoom");
}

void MultiPVETeamSelectionWindow::InitData(EventArgs* args) {
    auto* given = As<SharedChoiceArgs>(args);
    // Missing arguments begin an empty choice, so that nothing of the last one is left standing.
    panel->Begin(given ? *given : SharedChoiceArgs());
}

/// On a new connection the room has to know the player again.
bool MultiPVETeamSelectionWindow::OnReconnectFinish() {
    SendMsgEnterRoom(panel->Choice().Room());
    return true;
}

/// The player stays in the room: the city leads him back.
void MultiPVETeamSelectionWindow::OnClose() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

// --- As a pop-up

MultiTeamSelectionWindow::MultiTeamSelectionWindow() = default;
MultiTeamSelectionWindow::~MultiTeamSelectionWindow() = default;

void MultiTeamSelectionWindow::OnInit() {
    for (const char* package : packages) AddPackage(package);
    Build("UIRes/PreRoom", "TeamWindow");
    panel = std::make_unique<SharedTeamPanel>(ContentPane(),
                                              [this](std::string_view name, const std::function<void()>& body) { RunStep(name, body); });
    OnTap("closeButton", &MultiTeamSelectionWindow::CloseSelf, "OnCloseButton");
}

void MultiTeamSelectionWindow::OnShown() {
    events.On(MessageDefine::OnUpdateSelectHeroInfo, panel.get(), &SharedTeamPanel::OnPush, "MultiTeamSelectionWindow.RefreshHeroTeam");
    events.On(MessageDefine::OnPreRoomUpdateRET, panel.get(), &SharedTeamPanel::OnRoom, "MultiTeamSelectionWindow.OnRoom");
}

/// Whoever played this before with a team of his own brings it again.
void MultiTeamSelectionWindow::InitShow(int instanceId, int sceneId, const std::vector<int64_t>& allFighter, int64_t roomGUID,
                                        int roomServerId, Orvane::TeamTag tag, bool isLeaderRe) {
    // The window has to be built before a script calls this, as the panel comes from OnInit.
    SharedChoiceArgs fight;
    fight.room = {roomGUID, roomServerId};
    fight.instanceId = instanceId;
    fight.levelId = sceneId;
    std::ranges::copy_if(allFighter, std::back_inserter(fight.players), [](int64_t guid) { return guid > 0; });
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    // An empty list leaves the word to the caller's flag, even if a room is known. Otherwise the
    // room is asked, and without one the first fighter leads.
    fight.leads = allFighter.empty() ? isLeaderRe : room ? room->IsLeader() : allFighter.front() == OwnGuid();
    // The team is stored under the instance id times 100: instance 12 is looked up as "1200".
    Team before = ServerTeamData::GetLocalTeam(std::to_string(instanceId * 100));
    // A stored team without heroes is passed over, and fight.team keeps its default. One that is
    // used takes the caller's tag in place of its own before it is completed.
    if (before.HeroCount() > 0) {
        before.tag = tag;
        ServerData<ServerTeamData>().Complete(before);
        fight.team = before;
    }
    // A guid of 0 stands for no room: no entry is sent, but the panel begins all the same.
    if (fight.room.guid) SendMsgEnterRoom(fight.room);
    panel->Begin(fight);
}

// This registers the class during static initialisation. Scripts know the window and InitShow by
// the strings given here, so a new C++ name must not change them.
[[maybe_unused]] static const auto binding = ScriptClass<MultiTeamSelectionWindow>("MultiTeamSelectionWindow")
                                                 .Base<SmartResWindow>()
                                                 .Method("InitShow", &MultiTeamSelectionWindow::InitShow);

}  // namespace Orvane
