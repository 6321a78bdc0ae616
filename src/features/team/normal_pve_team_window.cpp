/*
 * Prepares a team for a fight and starts it. InitData() fills the Fight and the draft from the
 * page's arguments; after that the draft is what the board shows and what StartFight() sends.
 * Show() takes a saved team into the draft anew, while Redraw() only paints what it holds. Changes
 * from the editor, the team list and the server come in as events, and the edited flag decides
 * whether a server answer may replace the draft.
 */
#include "team/normal_pve_team_window.h"

#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/story/guide_args.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "widgets/enemy_panel.h"
#include "widgets/resource_bar.h"
#include "widgets/team_board.h"

namespace Orvane {
namespace {

constexpr int allStarCount = 3, storyWin = 1;

ServerTeamData& Teams() {
    return ServerData<ServerTeamData>();
}

}  // namespace

NormalPVETeamWindow::NormalPVETeamWindow() = default;
NormalPVETeamWindow::~NormalPVETeamWindow() = default;

void NormalPVETeamWindow::OnInit() {
    for (const char* package :
         {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/EquipIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard"})
        AddPackage(package);
    Build("UIRes/TeamManagerWindow", "TeamWindow");
    // The board only reports which place was tapped; OnPlace() decides what that opens.
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { OnPlace(place); });
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    begin = std::make_unique<StartButton>(*this, Get("start"), [this] { return StartFight(); });
    Get<List>("listName")->OnClickItem(Named(&NormalPVETeamWindow::OnSelectTeam, "OnSelectTeam"));
    OnTap("closeButton", &NormalPVETeamWindow::OnCloseButton, "OnCloseButton");
    OnTap("start", &NormalPVETeamWindow::OnStartButton, "OnStartButton");
    OnTap("btnEditTeam", &NormalPVETeamWindow::OnEdit, "OnClickEditorTeam");
    OnTap("btnDouble", &NormalPVETeamWindow::OnDouble, "DoubleEnter");
    OnTap("btnHelp", &NormalPVETeamWindow::OnHelp, "OnClickHelpHero");
}

void NormalPVETeamWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    // The stack is started anew just before, so going back from this page runs the same steps as
    // its close button.
    AddBackwardCallEventStack(Delegate<>(this, &NormalPVETeamWindow::OnCloseButton));
    begin->Wake();
}

/// The editor covers the page, which follows it all the same.
void NormalPVETeamWindow::RegisterEvent() {
    for (auto event : {MessageDefine::OnUnpdateTeam, MessageDefine::OnChangeMainTeamRet})
        events.On(event, this, &NormalPVETeamWindow::OnTeamsChanged, "NormalPVETeamWindow.OnUnpdateTeam");
    events.On(MessageDefine::OnChangeMainTeam, this, &NormalPVETeamWindow::OnChangeMainTeam, "NormalPVETeamWindow.OnChangeMainTeam");
    events.On(MessageDefine::OnChangeEditorTeamHero, this, &NormalPVETeamWindow::OnChangeSelectHero,
              "NormalPVETeamWindow.OnChangeSelectHero");
    events.On(MessageDefine::OnExitEditor, this, &NormalPVETeamWindow::OnExitEditor, "NormalPVETeamWindow.OnExitEditor");
    events.On(MessageDefine::OnSubmitEditorTeam, this, &NormalPVETeamWindow::OnSubmitEditorTeam, "NormalPVETeamWindow.OnSubmitEditorTeam");
}

void NormalPVETeamWindow::OnHide() {
    PageWindow::OnHide();
    // Woken on hiding as well as on showing, so a start that led away from the page does not leave
    // the button asleep for the next visit.
    begin->Wake();
}

void NormalPVETeamWindow::InitData(EventArgs* args) {
    auto* given = As<TeamPageArgs>(args);
    TeamPageArgs page = given ? *given : TeamPageArgs();
    // Replaces the whole struct, so raised falls back to false, in step with the double button
    // that is deselected below. It must come first: the level, the title, the cost and the visible
    // buttons are all derived from it.
    fight = {.sceneType = page.sceneType, .levelId = page.levelId, .instanceId = page.instanceId, .difficulty = page.difficulty};
    storyLevel = page.storyLevel;
    begin->Wake();
    const LevelInfoData* level = fight.Level();
    // Level and resting heroes go into the draft before Show() takes a team into it, so the first
    // drawing already respects them.
    draft.SetLevel(level);
    draft.SetResting({page.resting.begin(), page.resting.end()});
    // Doubling needs a normal level with is7stage above 0 and all its stars: 3 will do, 2 hide the
    // button.
    bool mayDouble = level && fight.sceneType == SceneTypeEnum::Normal && level->is7stage > 0 &&
                     ServerData<ServerSceneData>().LevelStarCount(level->id) >= allStarCount;
    Get<Button>("btnDouble")->SetSelected(false);
    Get("btnDouble")->SetVisible(mayDouble);
    // Guests are offered in these kinds only; in the tower the same button is labelled for hiring.
    bool mayHelp = fight.sceneType == SceneTypeEnum::Normal || fight.sceneType == SceneTypeEnum::Challenge ||
                   fight.sceneType == SceneTypeEnum::Awake || Tower();
    Get("btnHelp")->SetVisible(mayHelp);
    Get("btnHelp")->SetText(LocalizedDataTool::GetString(Tower() ? "TEAM_HIRE" : "TEAM_HELP"));
    auto bar = Get<ResourceBar>("resourceBar");
    // The page is used again for other fights, so each bar is emptied before it gets its
    // resources.
    bar->Clear();
    if (fight.sceneType != SceneTypeEnum::Pvc) bar->Add(CommonEnum::StaminaId);
    Get<ResourceBar>("coinBar")->Clear();
    if (Tower()) Get<ResourceBar>("coinBar")->Add(CommonEnum::TowerGold);
    if (level) enemies->Show(*level);
    Get("name")->SetText(fight.Title());
    Show(Teams().NextMainTeam());
    // One that only this client knows.
    if (!Teams().GetServerTeamInfoByTag(draft.Shown().tag) && Teams().GetTeamInfoByTag(draft.Shown().tag)) draft.Save();
}

void NormalPVETeamWindow::Refresh() {
    Show(Teams().NextMainTeam());
}

void NormalPVETeamWindow::Show(TeamTag tag) {
    draft.Take(tag);
    // Taking the saved team drops what the editor changed, so nothing unsaved is left to protect.
    edited = false;
    ShowTeamNames(*Get<List>("listName"), draft);
    Redraw();
}

void NormalPVETeamWindow::Redraw() {
    board->Show(draft);
    Get("redDot")->SetVisible(CheckEditRDot());
    // Goes through Physical(), so the price on the button follows the double button and matches
    // what Fight::Start() checks.
    Get<ResourcesComponent>("start/fightRes")->Init(CommonEnum::StaminaId, fight.Physical(), true);
}

// --- Which team

void NormalPVETeamWindow::SelectTeam(TeamTag tag) {
    // Guests were invited for places in the old team, so they are sent home before another one is
    // shown.
    draft.Dismiss(TeamGuest::Kind::Friend);
    draft.Dismiss(TeamGuest::Kind::Hired);
    Show(tag);
    // A team unknown to the server is saved before it is chosen, as the choice names it by its tag
    // alone.
    if (!Teams().GetServerTeamInfoByTag(tag)) draft.Save();
    Teams().ChooseMainTeam(tag);
}

void NormalPVETeamWindow::OnSelectTeam(EventContext&) {
    // Rows count from 0 and tags from 1, so row 2 is the team with tag 3. Tapping the team already
    // shown does nothing and keeps its guests.
    auto tag = static_cast<TeamTag>(Get<List>("listName")->SelectedIndex() + 1);
    if (tag != draft.Shown().tag) SelectTeam(tag);
}

/// From the editor, or from a script.
void NormalPVETeamWindow::OnChangeMainTeam(EventArgs* args) {
    auto* tag = As<IntArg>(args);
    // The number comes from outside, so it is held against the four teams before it becomes a tag.
    if (tag && tag->intValue >= static_cast<int>(TeamTag::One) && tag->intValue <= static_cast<int>(TeamTag::Four))
        SelectTeam(static_cast<TeamTag>(tag->intValue));
}

/// The server has answered. A team that it refused is shown as it was before, and one that may not fight gives way to the main one.
void NormalPVETeamWindow::OnTeamsChanged() {
    // While the editor has changes that are not saved, an answer from the server must not wipe
    // them out; OnExitEditor() shows the saved team later.
    if (!edited) Show(Teams().NextMainTeam());
}

// --- The editor

void NormalPVETeamWindow::OnPlace(int place) {
    // The order matters: a hero fixed by the level cannot be changed at all, and a guest opens the
    // page of guests even if he stands in a normal place.
    if (draft.IsFixed(place)) return UIManager::Instance()->ShowPopWarningByIndex("SELECT_CHANGE_STORY_HERO");
    if (const TeamGuest* guest = draft.GuestAt(place))
        return OpenEditor(guest->kind == TeamGuest::Kind::Hired ? OpenType::HiredHero : OpenType::AssistHero);
    OpenEditor(place == Team::LEADER_POS ? OpenType::Leader : place == Team::GODBEAST_POS ? OpenType::Godbeast : OpenType::NormalHero);
}

void NormalPVETeamWindow::OpenEditor(OpenType type) {
    auto args = std::make_shared<TeamToEditorMsgArgs>();
    args->tag = draft.Shown().tag;
    args->openType = type;
    args->sceneType = fight.sceneType;
    args->instanceId = fight.instanceId;
    // The editor gets the seats along with the tag, so it knows the guests and refusals that are
    // not part of a saved team.
    args->seats = draft.Seats();
    bool guests = type == OpenType::AssistHero || type == OpenType::HiredHero;
    UIManager::Instance()->OpenEnforceWindow(guests ? EnforceWindowPage::SelectAssistWindow : EnforceWindowPage::TeamEditWindow, args);
}

void NormalPVETeamWindow::OnChangeSelectHero(EventArgs* args) {
    auto* change = As<TeamEditorChangeHeroArgs>(args);
    if (!change) return;
    using Kind = TeamGuest::Kind;
    if (change->openType == OpenType::AssistHero || change->openType == OpenType::HiredHero) {
        if (fight.sceneType == SceneTypeEnum::Pvc) return;  // whoever fights for honour fights alone
        // A guest together with a place means he comes; if either is lacking, the guest of that
        // kind goes home.
        if (change->guest && change->pos >= 0) draft.Invite(change->pos, *change->guest);
        else draft.Dismiss(change->openType == OpenType::AssistHero ? Kind::Friend : Kind::Hired);
    } else {
        // One of the player's own heroes takes this place, so a guest standing there has to leave
        // first.
        draft.DismissAt(change->pos);
        draft.Take(change->teamInfo);
        // Set after the draft has changed and cleared by the next Show(). Guests do not set it, as
        // they are not part of the saved team.
        edited = true;
    }
    Redraw();
}

/// What the player saved stays, the rest is as it was.
void NormalPVETeamWindow::OnExitEditor(EventArgs* args) {
    auto* exit = As<ExitEditorMsgArgs>(args);
    // Another team than the main one is chosen in full, which also sends the guests home. For the
    // main team it is enough to take the saved state again.
    if (exit && exit->tag >= TeamTag::One && exit->tag <= TeamTag::Four && exit->tag != Teams().NextMainTeam()) SelectTeam(exit->tag);
    else Show(Teams().NextMainTeam());
}

bool NormalPVETeamWindow::CheckEditRDot() const {
    const Team* one = Teams().GetTeamInfoByTag(TeamTag::One);
    // The dot concerns team One only, while it is both the current and the shown one and still has
    // a free place.
    if (!one || Teams().curTeamTag != TeamTag::One || draft.Shown().tag != TeamTag::One || draft.FreePlace() < 0) return false;
    // There must be more heroes than the team counts: 5 against 3 lights the dot, 3 against 3 does
    // not.
    return static_cast<int>(ServerData<ServerHeroData>().GetNormalHeroList().size()) > one->HeroCount();
}

// --- Into the fight, or back

void NormalPVETeamWindow::OnDouble() {
    // The flag is read back from the button, so the two cannot drift apart; Redraw() then shows
    // the new price.
    fight.raised = Get<Button>("btnDouble")->Selected();
    Redraw();
}

bool NormalPVETeamWindow::StartFight() {
    // Stops at the first refusal: without a level nothing is checked, and CheckStart(), where
    // special pages put their own conditions, comes before anything is sent. With the default
    // Keeps, the shown team becomes the main one.
    return fight.Level() && CheckStart() && fight.Start(draft);
}

/// The story goes on behind a battle that is won; before others lies the map.
void NormalPVETeamWindow::OnCloseButton() {
    // The player goes back without fighting, so a cost noted earlier must not linger.
    inBattleCost.reset();
    UIManager& ui = *UIManager::Instance();
    // The way back is tried in any case. Outside the story the method ends here whatever came of
    // it; within the story it goes on only if the attempt returned false.
    if (ui.OpenBackWindowPage(this, storyLevel && !ServerData<ServerSceneData>().LevelIsFinish(fight.levelId, storyWin)) || !storyLevel)
        return;
    // After a battle nothing lies under the story any more.
    const LevelStoryData* step = Tables::Get<LevelDataSet>().GetStoryDataByLevel(fight.levelId);
    // The chapter is looked up by the level; a level without a story step passes 0.
    ui.GoToPage(WindowPage::StoryMainWindow, std::make_shared<StroyMainWindowArgs>(step ? step->chapterId : 0));
}

bool SearchGodsPVETeamWindow::CheckStart() {
    bool anybody = false;
    for (int place = Team::NORMAL_HERO_POS; place < Team::MAX_TEAMMATE; ++place) {
        // A single resting hero stops the start, even if others could fight, and the loop ends
        // there so that one warning appears.
        if (Draft().Rests(Draft().At(place))) {
            UIManager::Instance()->ShowPopWarningByIndex("SEARCH_GOD_SELECT");
            return false;
        }
        // Empty places hold 0 and are allowed, as long as one place from NORMAL_HERO_POS on is
        // filled.
        anybody |= Draft().At(place) != 0;
    }
    if (!anybody) UIManager::Instance()->ShowPopWarningByIndex("SEARCH_GOD_NEED_HERO");
    return anybody;
}

}  // namespace Orvane
