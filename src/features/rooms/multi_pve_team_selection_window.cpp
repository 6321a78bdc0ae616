#include "rooms/multi_pve_team_selection_window.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/room.pb.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"
#include "widgets/shared_team.h"
#include "widgets/team_board.h"

namespace Orvane {
namespace {

using namespace GameMessage;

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
    for (const BattlePlayerInfo& player : reply.battleplayers())
        if (player.guid() > 0) args->players.push_back(player.guid());
    args->leads = args->players.empty() || args->players.front() == OwnGuid();
    Open(args);
}

/// The player comes back while the others choose.
void OnReEnterSelectHero(const GameMessage_GCReEnterSelectHeroRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    if (reply.roomtype() != ROOMTYPE_INSTANCE) return;
    BattleRoom room{reply.roomguid(), reply.roomserverid()};
    if (!reply.has_pveinstancemsg()) return SendMsgEnterRoom(room);
    const PVEInstanceInfo& info = reply.pveinstancemsg();
    auto args = std::make_shared<SharedChoiceArgs>();
    args->room = room;
    args->players = {info.playerguids().begin(), info.playerguids().end()};
    args->leads = info.isleader();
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
    dispatcher.On(OnEnterMultiInstance, "GameMessageDispatcher.OnGCEnterMultiInstanceRET");
    dispatcher.On(OnReEnterSelectHero, "GameMessageDispatcher.OnGCReEnterSelectHeroRET");
    dispatcher.On(
        [](const GameMessage_RCUpdateSelectHeroInfoRET& push) {
            if (push.result() != 0) return ServerDataManager::ShowError(push.result());
            PostReply(MessageDefine::OnUpdateSelectHeroInfo, push);
        },
        "GameMessageDispatcher.OnUpdateSelectHeroInfoRET");
    dispatcher.On(
        [](const GameMessage_RCSelectBattleHeroReadyRET& reply) {
            if (reply.result() != 0) ServerDataManager::ShowError(reply.result());
        },
        "GameMessageDispatcher.OnRCSelectBattleHeroReadyRET");
}

MultiPVETeamSelectionWindow::MultiPVETeamSelectionWindow() = default;
MultiPVETeamSelectionWindow::~MultiPVETeamSelectionWindow() = default;

void MultiPVETeamSelectionWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon",
                                "UIRes/leaderCard", "UIRes/PlayerHeadIcon", "UIRes/TeamManagerWindow"})
        AddPackage(package);
    Build("UIRes/PreRoom", "TeamWindow");
    team = std::make_unique<SharedTeam>(ContentPane(), SharedTeam::Names{.players = "players", .ready = "prepared", .start = "start"});
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    Get<List>("listName")->OnClickItem(Named(&MultiPVETeamSelectionWindow::OnSelectTeam, "OnSelectTeam"));
    OnTap("closeButton", &MultiPVETeamSelectionWindow::OnClose, "OnCloseButton");
    OnTap("btnEditTeam", &MultiPVETeamSelectionWindow::OnHeroes, "OnEditTeam");
    OnTap("btnEnemies", &MultiPVETeamSelectionWindow::OnEnemies, "OnEnemies");
    OnTap("start", &MultiPVETeamSelectionWindow::OnStart, "OnStartButton");
    OnTap("prepared", &MultiPVETeamSelectionWindow::OnPrepared, "OnReadyButton");
    isProtectWindow = true;  // the back key would strand the others
}

void MultiPVETeamSelectionWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::OnUpdateSelectHeroInfo, this, &MultiPVETeamSelectionWindow::OnPush,
              "MultiPVETeamSelectionWindow.RefreshHeroTeam");
    events.On(MessageDefine::OnPreRoomUpdateRET, this, &MultiPVETeamSelectionWindow::OnRoom, "MultiPVETeamSelectionWindow.OnRoom");
}

void MultiPVETeamSelectionWindow::InitData(EventArgs* args) {
    auto* given = As<SharedChoiceArgs>(args);
    SharedChoiceArgs fight = given ? *given : SharedChoiceArgs();
    instanceId = fight.instanceId;
    levelId = fight.levelId;
    Pages("choose")->SetPage("enemies");
    team->Begin(fight.room, fight.players, fight.leads);
    Pages("master")->SetPage(team->Choice().Leads() ? "master" : "member");
    if (fight.state) team->Take(*fight.state);
    else if (fight.room.guid) team->Offer(SharedChoice::DefaultTeam());
    ShowLevel();
    ShowTeams();
}

/// On a new connection the room has to know the player again.
bool MultiPVETeamSelectionWindow::OnReconnectFinish() {
    SendMsgEnterRoom(team->Choice().Room());
    return true;
}

void MultiPVETeamSelectionWindow::ShowLevel() {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    if (!levelId && room && room->roomData) levelId = room->roomData->levelid;
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    if (level) enemies->Show(*level);
}

void MultiPVETeamSelectionWindow::ShowTeams() {
    ShowTeamNames(*Get<List>("listName"), team->Choice().Draft());
}

void MultiPVETeamSelectionWindow::Update() {
    team->Update();
}

void MultiPVETeamSelectionWindow::OnRoom() {
    ShowLevel();
    team->ShowPlayers();
}

void MultiPVETeamSelectionWindow::OnPush(EventArgs* args) {
    auto* push = As<ReplyArgs<GameMessage_RCUpdateSelectHeroInfoRET>>(args);
    if (push && team->Take(push->msg)) ShowTeams();
}

void MultiPVETeamSelectionWindow::OnSelectTeam(EventContext&) {
    auto& teams = ServerData<ServerTeamData>();
    auto tag = static_cast<Orvane::TeamTag>(Get<List>("listName")->SelectedIndex() + 1);
    if (const Team* chosen = teams.GetTeamInfoByTag(tag)) {
        if (!team->Choice().IsReady() && tag != teams.NextMainTeam()) teams.ChooseMainTeam(tag);
        team->Offer(*chosen);
    }
    ShowTeams();
}

void MultiPVETeamSelectionWindow::OnPrepared() {
    bool ready = team->Choice().IsReady();
    if (team->OnPrepared() && ready) team->Remember(std::to_string(instanceId * 100));
}

void MultiPVETeamSelectionWindow::OnStart() {
    team->OnStart();
}

/// The player stays in the room: the city leads him back.
void MultiPVETeamSelectionWindow::OnClose() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
