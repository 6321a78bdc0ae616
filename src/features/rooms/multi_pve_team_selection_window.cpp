#include "rooms/multi_pve_team_selection_window.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/own_guid.h"
#include "data/room/battle_door.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/room.pb.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"
#include "widgets/hero_picker.h"
#include "widgets/room_players.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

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
    if (reply.roomtype() != ROOMTYPE_INSTANCE || !reply.has_pveinstancemsg()) return;
    const PVEInstanceInfo& info = reply.pveinstancemsg();
    auto args = std::make_shared<SharedChoiceArgs>();
    args->room = {reply.roomguid(), reply.roomserverid()};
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
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    heroes = std::make_unique<HeroPicker>(
        Get<List>("cmptHero/listHero"), choice.Draft(), [this](int64_t hero) { Put(choice.Draft().PlaceOf(hero), 0); },
        [this] { OnPicked(); });
    auto choose = [this](int place) {
        return [this, place](int64_t unit) {
            if (unit != choice.Draft().At(place)) Put(place, unit);
            Pages("choose")->SetPage("heroes");
        };
    };
    leaders = std::make_unique<UnitPicker>(Get<Component>("leaderSelection"), Team::LEADER_POS, choice.Draft(), choose(Team::LEADER_POS));
    beasts =
        std::make_unique<UnitPicker>(Get<Component>("godbeastSelection"), Team::GODBEAST_POS, choice.Draft(), choose(Team::GODBEAST_POS));
    Get<List>("listName")->OnClickItem(Named(&MultiPVETeamSelectionWindow::OnSelectTeam, "OnSelectTeam"));
    OnTap("closeButton", &MultiPVETeamSelectionWindow::OnClose, "OnCloseButton");
    OnTap("btnEditTeam", &MultiPVETeamSelectionWindow::OnHeroes, "OnEditTeam");
    OnTap("btnEnemies", &MultiPVETeamSelectionWindow::OnEnemies, "OnEnemies");
    OnTap("start", &MultiPVETeamSelectionWindow::OnStart, "OnStartButton");
    OnTap("prepared", &MultiPVETeamSelectionWindow::OnPrepared, "OnReadyButton");
    Get<Button>("prepared")->SetChangeStateOnClick(false);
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
    drawn = expecting = false;
    shownSeconds = -1;
    choice.Begin(fight.room, fight.players, fight.leads);
    heroes->Unpick();
    Pages("choose")->SetPage("enemies");
    Pages("master")->SetPage(choice.Leads() ? "master" : "member");
    if (fight.state) Take(*fight.state);
    else if (fight.room.guid) choice.Offer(SharedChoice::DefaultTeam());
    ShowLevel();
    ShowTeam();
    ShowPlayers();
}

/// On a new connection the room has to know the player again.
bool MultiPVETeamSelectionWindow::OnReconnectFinish() {
    SendMsgEnterRoom(choice.Room());
    return true;
}

// --- What is shown

void MultiPVETeamSelectionWindow::ShowLevel() {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    if (!levelId && room && room->roomData) levelId = room->roomData->levelid;
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    if (level) enemies->Show(*level);
}

void MultiPVETeamSelectionWindow::ShowTeam() {
    board->Show(choice.Draft());
    board->ClearMarks();
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (choice.Owns(place) && heroes->Picked()) board->Mark(place, PlaceMark::Replace);
    heroes->Refresh();
    ShowTeamNames(*Get<List>("listName"), choice.Draft());
}

void MultiPVETeamSelectionWindow::ShowPlayers() {
    ShowRoomPlayers(*Get<List>("players"), choice);
    Get<Button>("prepared")->SetSelected(choice.IsReady());
    Get("prepared")->SetText(LocalizedDataTool::GetString(choice.IsReady() ? "ROOM_NOT_READY" : "ROOM_READY"));
    Get("start")->SetGrayed(!choice.OthersAreReady());
}

void MultiPVETeamSelectionWindow::Update() {
    int seconds = choice.SecondsLeft();
    if (drawn && seconds != shownSeconds) {
        shownSeconds = seconds;
        Get("countDown")->SetText(std::to_string(seconds));
    }
    // From here on the room server acts. If it doesn't, nobody waits for ever.
    if (drawn && !expecting && (seconds == 0 || (choice.IsReady() && choice.OthersAreReady()))) {
        expecting = true;
        BattleDoor::expect(0);
    }
}

void MultiPVETeamSelectionWindow::OnRoom() {
    ShowLevel();
    ShowPlayers();
}

void MultiPVETeamSelectionWindow::OnPush(EventArgs* args) {
    if (auto* push = As<ReplyArgs<GameMessage_RCUpdateSelectHeroInfoRET>>(args)) Take(push->msg);
}

void MultiPVETeamSelectionWindow::Take(const GameMessage_RCUpdateSelectHeroInfoRET& push) {
    SharedChoice::News news = choice.Take(push);
    if (news.team) ShowTeam();
    if (news.players || !drawn) ShowPlayers();
    if (std::exchange(drawn, true)) return;
    bool autoReady = ServerDataManager::Instance()->userClientData.teamAutoReady;
    if (autoReady && !choice.Leads() && !choice.IsReady() && choice.HasChosen()) choice.SetReady(true);
}

// --- What the player does

bool MultiPVETeamSelectionWindow::MayChange(int place) const {
    if (!choice.Owns(place)) ShowWords("CANNOT_OPERTION");
    else if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    return choice.Owns(place) && !choice.IsReady();
}

void MultiPVETeamSelectionWindow::OnPlace(int place) {
    if (!MayChange(place)) return;
    if (place < Team::NORMAL_HERO_POS) {
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts)->Open();
        return Pages("choose")->SetPage(leader ? "leaders" : "beasts");
    }
    bool choosing = Pages("choose")->Page() == "heroes";
    int64_t picked = heroes->Picked();
    heroes->Unpick();
    Pages("choose")->SetPage("heroes");
    if (picked || (choosing && choice.Draft().At(place))) return Put(place, picked);
}

/// Straight to a free place, if there is one; else he waits for the player to say whose place he takes.
void MultiPVETeamSelectionWindow::OnPicked() {
    int place = choice.Draft().FreePlace();
    if (int64_t picked = heroes->Picked(); picked && (place >= 0 || choice.IsReady())) {
        heroes->Unpick();
        return Put(place >= 0 ? place : Team::NORMAL_HERO_POS, picked);
    }
    ShowTeam();
}

void MultiPVETeamSelectionWindow::Put(int place, int64_t unit) {
    if (MayChange(place)) choice.Put(place, unit);
    ShowTeam();
}

void MultiPVETeamSelectionWindow::OnSelectTeam(EventContext&) {
    auto& teams = ServerData<ServerTeamData>();
    auto tag = static_cast<Orvane::TeamTag>(Get<List>("listName")->SelectedIndex() + 1);
    const Team* team = teams.GetTeamInfoByTag(tag);
    if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    else if (team) choice.Offer(*team);
    if (!choice.IsReady() && team && tag != teams.NextMainTeam()) teams.ChooseMainTeam(tag);
    ShowTeam();
}

void MultiPVETeamSelectionWindow::OnPrepared() {
    if (choice.IsReady()) {
        choice.SetReady(false);
        const auto& own = choice.Draft().Shown().heroes;
        ServerDataManager::Instance()->userClientData.UpdateLocalTeam(std::to_string(instanceId * 100), {own.begin(), own.end()});
    } else if (choice.HasChosen()) {
        choice.SetReady(true);
    } else {
        ShowWords("BATTLE_NOT_SELECT_HERO");
    }
}

void MultiPVETeamSelectionWindow::OnStart() {
    if (!drawn) return;
    if (!choice.OthersAreReady()) return ShowWords("TEAM_SELECT_NOTPREPARE");
    if (!choice.HasChosen()) return ShowWords("BATTLE_NOT_SELECT_HERO");
    choice.SetReady(true);
}

/// The player stays in the room: the city leads him back.
void MultiPVETeamSelectionWindow::OnClose() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
