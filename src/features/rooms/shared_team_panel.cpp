#include "rooms/shared_team_panel.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/room/battle_door.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/short_words.h"
#include "protocol/room.pb.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "widgets/enemy_panel.h"
#include "widgets/hero_picker.h"
#include "widgets/room_players.h"
#include "widgets/team_board.h"
#include "widgets/unit_picker.h"

namespace Orvane {

using namespace GameMessage;

SharedTeamPanel::SharedTeamPanel(Ref<Component> given, const Step& step) : pane(std::move(given)) {
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    heroes = std::make_unique<HeroPicker>(
        Get<List>("cmptHero/listHero"), choice.Draft(), [this](int64_t hero) { Put(choice.Draft().PlaceOf(hero), 0); },
        [this] { OnPicked(); });
    auto choose = [this](int place) {
        return [this, place](int64_t unit) {
            if (unit != choice.Draft().At(place)) Put(place, unit);
            OnHeroes();
        };
    };
    leaders = std::make_unique<UnitPicker>(Get<Component>("leaderSelection"), Team::LEADER_POS, choice.Draft(), choose(Team::LEADER_POS));
    beasts =
        std::make_unique<UnitPicker>(Get<Component>("godbeastSelection"), Team::GODBEAST_POS, choice.Draft(), choose(Team::GODBEAST_POS));
    Get<List>("listName")->OnClickItem([this](EventContext&) { OnSelectTeam(); });
    const std::tuple<const char*, const char*, void (SharedTeamPanel::*)()> taps[] = {
        {"btnEditTeam", "OnEditTeam", &SharedTeamPanel::OnHeroes},
        {"btnEnemies", "OnEnemies", &SharedTeamPanel::OnEnemies},
        {"start", "OnStartButton", &SharedTeamPanel::OnStart},
        {"prepared", "OnReadyButton", &SharedTeamPanel::OnPrepared}};
    for (const auto& [button, name, action] : taps)
        Get(button)->SetClick([this, step, name = name, action = action](EventContext&) { step(name, [&] { (this->*action)(); }); });
    Get<Button>("prepared")->SetChangeStateOnClick(false);
}

SharedTeamPanel::~SharedTeamPanel() = default;

void SharedTeamPanel::Begin(const SharedChoiceArgs& fight) {
    instanceId = fight.instanceId;
    levelId = fight.levelId;
    drawn = expecting = false;
    shownSeconds = -1;
    choice.Begin(fight.room, fight.players, fight.leads);
    heroes->Unpick();
    pane->GetController("choose")->SetPage("enemies");
    pane->GetController("master")->SetPage(choice.Leads() ? "master" : "member");
    if (fight.state) Take(*fight.state);
    else if (fight.room.guid) choice.Offer(fight.team ? *fight.team : SharedChoice::DefaultTeam());
    ShowLevel();
    ShowTeam();
    ShowPlayers();
}

// --- What is shown

void SharedTeamPanel::ShowLevel() {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    if (!levelId && room && room->roomData) levelId = room->roomData->levelid;
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    if (level) enemies->Show(*level);
}

void SharedTeamPanel::ShowTeam() {
    board->Show(choice.Draft());
    board->ClearMarks();
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place)
        if (choice.Owns(place) && heroes->Picked()) board->Mark(place, PlaceMark::Replace);
    heroes->Refresh();
    ShowTeamNames(*Get<List>("listName"), choice.Draft());
}

void SharedTeamPanel::ShowPlayers() {
    ShowRoomPlayers(*Get<List>("players"), choice);
    Get<Button>("prepared")->SetSelected(choice.IsReady());
    Get("prepared")->SetText(LocalizedDataTool::GetString(choice.IsReady() ? "ROOM_NOT_READY" : "ROOM_READY"));
    Get("start")->SetGrayed(!choice.OthersAreReady());
}

void SharedTeamPanel::Update() {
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

void SharedTeamPanel::OnRoom() {
    ShowLevel();
    ShowPlayers();
}

void SharedTeamPanel::OnPush(EventArgs* args) {
    if (auto* push = As<ReplyArgs<GameMessage_RCUpdateSelectHeroInfoRET>>(args)) Take(push->msg);
}

void SharedTeamPanel::Take(const GameMessage_RCUpdateSelectHeroInfoRET& push) {
    SharedChoice::News news = choice.Take(push);
    if (news.team) ShowTeam();
    if (news.players || !drawn) ShowPlayers();
    if (std::exchange(drawn, true)) return;
    bool autoReady = ServerDataManager::Instance()->userClientData.teamAutoReady;
    if (autoReady && !choice.Leads() && !choice.IsReady() && choice.HasChosen()) choice.SetReady(true);
}

// --- What the player does

bool SharedTeamPanel::MayChange(int place) const {
    if (!choice.Owns(place)) ShowWords("CANNOT_OPERTION");
    else if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    return choice.Owns(place) && !choice.IsReady();
}

void SharedTeamPanel::OnPlace(int place) {
    if (!MayChange(place)) return;
    if (place < Team::NORMAL_HERO_POS) {
        bool leader = place == Team::LEADER_POS;
        (leader ? leaders : beasts)->Open();
        return pane->GetController("choose")->SetPage(leader ? "leaders" : "beasts");
    }
    bool choosing = pane->GetController("choose")->Page() == "heroes";
    int64_t picked = heroes->Picked();
    heroes->Unpick();
    pane->GetController("choose")->SetPage("heroes");
    if (picked || (choosing && choice.Draft().At(place))) return Put(place, picked);
}

/// Straight to a free place, if there is one; else he waits for the player to say whose place he takes.
void SharedTeamPanel::OnPicked() {
    int place = choice.Draft().FreePlace();
    if (int64_t picked = heroes->Picked(); picked && (place >= 0 || choice.IsReady())) {
        heroes->Unpick();
        return Put(place >= 0 ? place : Team::NORMAL_HERO_POS, picked);
    }
    ShowTeam();
}

void SharedTeamPanel::Put(int place, int64_t unit) {
    if (MayChange(place)) choice.Put(place, unit);
    ShowTeam();
}

void SharedTeamPanel::OnSelectTeam() {
    auto& teams = ServerData<ServerTeamData>();
    auto tag = static_cast<Orvane::TeamTag>(Get<List>("listName")->SelectedIndex() + 1);
    const Team* team = teams.GetTeamInfoByTag(tag);
    if (choice.IsReady()) ShowWords("PREPARED_NOT_CHANGE_HERO");
    else if (team) choice.Offer(*team);
    if (!choice.IsReady() && team && tag != teams.NextMainTeam()) teams.ChooseMainTeam(tag);
    ShowTeam();
}

void SharedTeamPanel::OnPrepared() {
    if (!choice.IsReady() && !choice.HasChosen()) return ShowWords("BATTLE_NOT_SELECT_HERO");
    choice.SetReady(!choice.IsReady());
    Remember();
}

void SharedTeamPanel::OnStart() {
    if (!drawn) return;
    if (!choice.OthersAreReady()) return ShowWords("TEAM_SELECT_NOTPREPARE");
    if (!choice.HasChosen()) return ShowWords("BATTLE_NOT_SELECT_HERO");
    choice.SetReady(true);
    Remember();
}

void SharedTeamPanel::Remember() const {
    const auto& own = choice.Draft().Shown().heroes;
    ServerDataManager::Instance()->userClientData.UpdateLocalTeam(std::to_string(instanceId * 100), {own.begin(), own.end()});
}

}  // namespace Orvane
