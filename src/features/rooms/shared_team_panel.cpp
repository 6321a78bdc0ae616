/*
 * Joins the widgets of the team page and passes data between them. Begin must come first: it keeps
 * the ids of the fight, starts the SharedTeam and applies what had been chosen before. After that,
 * pushes reach the SharedTeam through OnPush and taps reach it through the step that the page was
 * given. Both are followed by a redraw from Choice(), so the SharedTeam is the one place where the
 * choice is held.
 */
#include "rooms/shared_team_panel.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/room/room_tables.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "protocol/room.pb.h"
#include "toolkit/list.h"
#include "widgets/enemy_panel.h"
#include "widgets/shared_team.h"
#include "widgets/team_board.h"

namespace Orvane {

using namespace GameMessage;

SharedTeamPanel::SharedTeamPanel(Ref<Component> given, const Step& step) : pane(std::move(given)) {
    team = std::make_unique<SharedTeam>(pane, SharedTeam::Names{.players = "players", .ready = "prepared", .start = "start"});
    enemies = std::make_unique<EnemyPanel>(pane->Get<Component>("cmptEnemy"));
    // The handlers copy step, because they run long after the constructor's reference to it has
    // ended.
    pane->Get<List>("listName")->OnClickItem([this, step](EventContext&) { step("OnSelectTeam", [this] { OnSelectTeam(); }); });
    const std::tuple<const char*, const char*, void (SharedTeamPanel::*)()> taps[] = {
        {"btnEditTeam", "OnEditTeam", &SharedTeamPanel::OnHeroes},
        {"btnEnemies", "OnEnemies", &SharedTeamPanel::OnEnemies},
        {"start", "OnStartButton", &SharedTeamPanel::OnStart},
        {"prepared", "OnReadyButton", &SharedTeamPanel::OnPrepared}};
    // The structured bindings are copied into captures of their own, since the loop's row is gone
    // when a tap comes. The inner body refers to those captures, so step has to run it within the
    // call and may not keep it.
    for (const auto& [button, name, action] : taps)
        pane->Get(button)->SetClick([this, step, name = name, action = action](EventContext&) { step(name, [&] { (this->*action)(); }); });
}

// Defined here because the header only declares SharedTeam and EnemyPanel, and unique_ptr needs
// the whole type to delete them.
SharedTeamPanel::~SharedTeamPanel() = default;

const SharedChoice& SharedTeamPanel::Choice() const {
    return team->Choice();
}

void SharedTeamPanel::Begin(const SharedChoiceArgs& fight) {
    instanceId = fight.instanceId;
    levelId = fight.levelId;
    pane->GetController("choose")->SetPage("enemies");
    team->Begin(fight.room, fight.players, fight.leads);
    pane->GetController("master")->SetPage(Choice().Leads() ? "master" : "member");
    // The earlier state goes in before HasChosen is asked; the other way round, a returning
    // player's choice would be met with a new offer. Without a room guid nothing is offered.
    if (fight.state) team->Take(*fight.state);
    if (fight.room.guid && !Choice().HasChosen()) team->Offer(fight.team ? *fight.team : SharedChoice::DefaultTeam());
    ShowLevel();
    ShowTeams();
}

void SharedTeamPanel::ShowLevel() {
    const auto& room = ServerData<ServerPreRoomList>().myRoom;
    // A levelId of 0 means not known yet, so the room is asked again at each call until it names
    // one. Once set, the room no longer changes it.
    if (!levelId && room && room->roomData) levelId = room->roomData->levelid;
    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
    pane->Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    if (level) enemies->Show(*level);
}

void SharedTeamPanel::ShowTeams() {
    ShowTeamNames(*pane->Get<List>("listName"), Choice().Draft());
}

void SharedTeamPanel::Update() {
    team->Update();
}

void SharedTeamPanel::OnRoom() {
    ShowLevel();
    team->ShowPlayers();
}

void SharedTeamPanel::OnPush(EventArgs* args) {
    auto* push = As<ReplyArgs<GameMessage_RCUpdateSelectHeroInfoRET>>(args);
    // Arguments of another type, or a push that Take turns down, leave the list of teams as it is.
    if (push && team->Take(push->msg)) ShowTeams();
}

void SharedTeamPanel::OnSelectTeam() {
    auto& teams = ServerData<ServerTeamData>();
    // Rows count from 0 and tags from 1, so the third row, index 2, gives tag 3.
    auto tag = static_cast<Orvane::TeamTag>(pane->Get<List>("listName")->SelectedIndex() + 1);
    if (const Team* chosen = teams.GetTeamInfoByTag(tag)) {
        // A player who is ready keeps his main team, though the tapped team is still offered.
        if (!Choice().IsReady()) teams.ChooseMainTeam(tag);
        team->Offer(*chosen);
    }
    // Runs even if no team has the tag, so that the list shows the draft again and not merely the
    // tap.
    ShowTeams();
}

void SharedTeamPanel::OnPrepared() {
    if (team->OnPrepared()) Remember();
}

void SharedTeamPanel::OnStart() {
    if (team->OnStart()) Remember();
}

void SharedTeamPanel::Remember() const {
    // The key comes from the instance given to Begin: instance 305 is remembered under "30500".
    team->Remember(std::to_string(instanceId * 100));
}

}  // namespace Orvane
