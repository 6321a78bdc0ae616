/*
 * Prepares one fight with the player's own heroes and, where the kind of fight allows it, borrowed
 * ones. InitShow settles the fight first, because seats, lenders and the remembered team depend on
 * it; then it shows the team and the guests. Later answers about friends or the tower fill in what
 * wasn't known at that time. Start hands the draft to the fight, and OnClose finds the way back
 * for one that came from the story. The search for the gods adds its resting heroes to those
 * refused.
 */
#include "team/team_selection_window.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/server_tower_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/social_requests.h"
#include "data/story/guide_args.h"
#include "team/guest_picker.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr int finished = 1;

/// Who lends heroes for a kind of fight.
std::optional<TeamGuest::Kind> LendersOf(SceneTypeEnum type) {
    switch (type) {
        case SceneTypeEnum::Normal:
        case SceneTypeEnum::Challenge:
        case SceneTypeEnum::Awake: return TeamGuest::Kind::Friend;
        case SceneTypeEnum::InfiniteTower: return TeamGuest::Kind::Hired;
        default: return std::nullopt;
    }
}

/// The tower has one fight for everybody who climbs it.
Fight NextInTower() {
    const auto& tower = ServerData<ServerInfiniteTowerData>();
    auto difficulty = tower.IsHardTab ? ServerInfiniteTowerData::Hard : ServerInfiniteTowerData::Easy;
    const LevelInfoData* level = tower.GetTowerLevelInfoData(tower.NextStage(tower.IsHardTab), difficulty);
    // Level 0 stands for a stage that isn't known yet; Start refuses such a fight, and OnTower
    // tries again.
    return {.sceneType = SceneTypeEnum::InfiniteTower, .levelId = level ? level->id : 0, .difficulty = difficulty};
}

}  // namespace

TeamSelectionWindow::TeamSelectionWindow() = default;
TeamSelectionWindow::~TeamSelectionWindow() = default;

void TeamSelectionWindow::OnInit() {
    TeamChoiceWindow::OnInit();
    // The kind of lender is looked up at the tap, as OnInit runs before InitShow has settled the
    // fight.
    guests = std::make_unique<GuestPicker>(
        Get<List>("friendHeroList"), draft,
        [this] {
            draft.Dismiss(LendersOf(fight.sceneType).value_or(TeamGuest::Kind::Friend));
            Redraw();
        },
        [this] { OnGuest(); });
}

void TeamSelectionWindow::RegisterEvent() {
    TeamChoiceWindow::RegisterEvent();
    events.On(MessageDefine::OnAskFriendInfoRet, this, &TeamSelectionWindow::ShowGuests, "TeamSelectionWindow.OnAskFriendInfoRet");
    events.On(MessageDefine::Refresh_Infinite_Tower, this, &TeamSelectionWindow::OnTower, "TeamSelectionWindow.OnTower");
    events.On(MessageDefine::OnChangeMainTeam, this, &TeamSelectionWindow::OnChangeMainTeam, "TeamSelectionWindow.OnChangeMainTeam");
    events.On(MessageDefine::OnSubmitEditorTeam, this, &TeamSelectionWindow::OnSubmitEditorTeam, "TeamSelectionWindow.OnSubmitEditorTeam");
}

void TeamSelectionWindow::InitShow(int sceneId, TeamTag tag, int instance, SceneTypeEnum sceneType, bool fromStory) {
    if (!ContentPane()) return;
    // The tower finds its own level, so sceneId and instance are ignored for it.
    fight = sceneType == SceneTypeEnum::InfiniteTower ? NextInTower()
                                                      : Fight{.sceneType = sceneType, .levelId = sceneId, .instanceId = instance};
    storyLevel = fromStory;
    const LevelInfoData* level = fight.Level();
    draft.SetLevel(level);
    // The rules are added to the seats that the draft has after SetLevel, and must be in before
    // FirstTeam asks who rests.
    TeamSeats seats = draft.Seats();
    AddRules(seats);
    draft.SetSeats(seats);
    Get("name")->SetText(fight.Title());
    if (level) enemies->Show(*level);
    Get<ResourcesComponent>("startbutton/fightRes")->Init(CommonEnum::StaminaId, fight.Physical(), true);
    auto bar = Get<ResourceBar>("resourceBar");
    bar->Clear();
    bar->Add(CommonEnum::StaminaId);
    auto lenders = LendersOf(sceneType);
    // Without lenders the player fights alone, and ShowGuests returns early.
    Pages("mod")->SetPage(!lenders ? "alone" : lenders == TeamGuest::Kind::Hired ? "tower" : "friends");
    if (lenders == TeamGuest::Kind::Hired) {
        bar->Add(CommonEnum::TowerGold);
        if (ServerData<ServerInfiniteTowerData>().EasyStage == 0) ServerInfiniteTowerData::SendGetInfiniteTower();
    }
    if (lenders == TeamGuest::Kind::Friend) SendMsgAskFriendInfo();  // they may lend another hero by now
    guests->Open();
    ShowTeam(FirstTeam(tag));
    ShowGuests();
    OnPrepared();
}

/// Who hasn't been there yet learns only now which stage comes next.
void TeamSelectionWindow::OnTower() {
    // A refresh is ignored once the level is known, as starting over would throw away the team the
    // player has put together.
    if (fight.sceneType == SceneTypeEnum::InfiniteTower && !fight.Level())
        InitShow(0, draft.Shown().tag, 0, SceneTypeEnum::InfiniteTower, storyLevel);
}

/// Who went into this kind of fight last, or a team of the player's. Who may not come stays at home.
Team TeamSelectionWindow::FirstTeam(TeamTag tag) const {
    const auto& teams = ServerData<ServerTeamData>();
    Team team;
    if (std::string key = fight.LocalTeamKey(); !key.empty()) team = ServerTeamData::GetLocalTeam(key);
    auto nobody = [](int64_t unit) { return unit == 0; };
    // Each team is taken only while nobody has been found. If nothing is remembered and team Two
    // is empty, team One steps in; if Two has anybody, One is passed over.
    for (TeamTag other : {tag, TeamTag::One}) {
        const Team* saved = teams.GetTeamInfoByTag(other);
        if (saved && std::ranges::all_of(team.heroes, nobody)) team = *saved;
    }
    // The tag is set afterwards because a copied team brings its own: heroes from One who stand in
    // for Two still go as Two.
    team.tag = tag == TeamTag::None ? TeamTag::One : tag;
    teams.Complete(team);
    // Only hero places are emptied; a leader or god beast stays even if the draft says that it
    // rests.
    for (size_t place = Team::NORMAL_HERO_POS; place < team.heroes.size(); ++place)
        if (draft.Rests(team.heroes[place])) team.heroes[place] = 0;
    return team;
}

// --- Guests

void TeamSelectionWindow::ShowGuests() {
    auto lenders = LendersOf(fight.sceneType);
    if (!lenders) return;
    guests->Collect(*lenders);
    guests->Refresh();
    // The flag serves as page number: 0 with guests, 1 without.
    Pages("guests")->SetIndex(guests->Empty());
}

void TeamSelectionWindow::OnGuest() {
    if (auto guest = guests->Picked()) {
        guests->Unpick();
        // With no free place the guest isn't invited, and FreePlace has told the player.
        if (int place = FreePlace(); place >= 0) draft.Invite(place, *guest);
    }
    Redraw();
}

void TeamSelectionWindow::Redraw() {
    TeamChoiceWindow::Redraw();
    guests->Refresh();
}

// --- Into the fight, or back

/// Both stay as they are until the player has come so far in the story.
bool TeamSelectionWindow::MayChoose(int place) {
    int level = ConstantDataTool::GetIntVal("guide_select_heroandgodbeast");
    // A level of 0 in the table means that there is no lock.
    if (!level || ServerData<ServerSceneData>().LevelIsFinish(level, finished)) return true;
    UIManager::Instance()->ShowPopWarningByIndex(place == Team::LEADER_POS ? "SELECT_HEROANDGODBEAST_LOCK" : "SELECT_GODBEAST_LOCK");
    return false;
}

bool TeamSelectionWindow::Start() {
    // The level is checked first, so nothing is asked of a fight whose stage isn't known. A false
    // answer leaves the button free for another try.
    return fight.Level() && fight.Start(draft, Fight::Keeps::Nothing);
}

void TeamSelectionWindow::OnClose() {
    UIManager& ui = *UIManager::Instance();
    // A remembered page comes before the story map. A level without a story step opens the map
    // with chapter 0, and outside the story the window just closes.
    if (storyLevel && ui.CheckBackWindowPage()) {
        ui.OpenBackWindowPage();
    } else if (storyLevel) {
        const LevelStoryData* step = Tables::Get<LevelDataSet>().GetStoryDataByLevel(fight.levelId);
        ui.GoToPage(WindowPage::StoryMainWindow, std::make_shared<StroyMainWindowArgs>(step ? step->chapterId : 0));
    }
    CloseSelf();
}

/// From the developers' buttons, or a script: another of the player's teams, which is his main one from now on.
void TeamSelectionWindow::OnChangeMainTeam(EventArgs* args) {
    auto* tag = As<IntArg>(args);
    // The number comes from an event, so it is checked against One to Four before it becomes a
    // tag.
    if (!tag || tag->intValue < static_cast<int>(TeamTag::One) || tag->intValue > static_cast<int>(TeamTag::Four)) return;
    auto& teams = ServerData<ServerTeamData>();
    auto chosen = static_cast<TeamTag>(tag->intValue);
    teams.ChooseMainTeam(chosen);
    if (const Team* team = teams.GetTeamInfoByTag(chosen)) ShowTeam(*team);
}

// --- The search for the gods

void SearchGodsTeamWindow::AddRules(TeamSeats& seats) const {
    std::string words = LocalizedDataTool::GetString("SEARCH_GOD_SELECT");
    // All resting heroes share the same words, which are looked up just once.
    for (int64_t hero : ServerData<SearchGodsData>().searchData.restheros) seats.refused[hero] = words;
}

}  // namespace Orvane
