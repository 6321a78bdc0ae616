/*
 * Runs the screen before a level's fight, where a team is chosen, edited, renamed and sent into
 * battle. All of it works on one TeamDraft: the board shows it, the picker changes it and calls
 * Redraw(), and Save() submits it. Server answers and scripts come in as events and end in the
 * same redraw. When the player picks another team, closes the editor or goes back, Leaving() first
 * asks about unsaved changes.
 */
#include "team/normal_pve_team_window.h"

#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "engine/game_engine.h"
#include "engine/script/class.h"
#include "protocol/pve.pb.h"
#include "team/edit_name_window.h"
#include "team/enemy_panel.h"
#include "team/team_board.h"
#include "team/team_picker.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"
#include "widgets/hero_warnings.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

// Team tags run from 1 to 4 and list rows from 0 to 3, so a row is its tag minus one.
constexpr int allStarCount = 3, teams = 4;
constexpr float startRests = 2;  ///< seconds in which a second tap is a mistake

ServerTeamData& Teams() { return ServerData<ServerTeamData>(); }

}  // namespace

// Defined here because the header only forward-declares the panels, and a unique_ptr needs the
// complete type to destroy what it holds.
NormalPVETeamWindow::NormalPVETeamWindow() = default;
NormalPVETeamWindow::~NormalPVETeamWindow() = default;

void NormalPVETeamWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/MaterialIcon", "UIRes/SkillIcon", "UIRes/GodBeastIcon", "UIRes/leaderCard"}) AddPackage(package);
    Build("UIRes/TeamManagerWindow", "TeamWindow");
    board = std::make_unique<TeamBoard>(Get<Component>("board"), [this](int place) { Edit(place); });
    picker = std::make_unique<TeamPicker>(Get<Component>("picker"), draft, [this] { Redraw(); });
    enemies = std::make_unique<EnemyPanel>(Get<Component>("cmptEnemy"));
    Get<List>("listName")->OnClickItem(Named(&NormalPVETeamWindow::OnSelectTeam, "OnSelectTeam"));
    OnTap("closeButton", &NormalPVETeamWindow::OnCloseButton, "OnCloseButton");
    OnTap("start", &NormalPVETeamWindow::OnStartButton, "OnStartButton");
    OnTap("btnEditTeam", &NormalPVETeamWindow::OnEdit, "OnClickEditorTeam");
    OnTap("picker/btnSave", &NormalPVETeamWindow::OnSave, "OnSave");
    OnTap("btnRename", &NormalPVETeamWindow::OnRename, "OnRename");
    OnTap("btnDouble", &NormalPVETeamWindow::OnDouble, "DoubleEnter");
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::StaminaId);
}

void NormalPVETeamWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &NormalPVETeamWindow::OnCloseButton));
    for (auto event : {MessageDefine::OnUnpdateTeam, MessageDefine::OnChangeMainTeamRet})
        events.On(event, this, &NormalPVETeamWindow::OnTeamsChanged, "NormalPVETeamWindow.OnUnpdateTeam");
    events.On(MessageDefine::OnEditName, this, &NormalPVETeamWindow::OnEditName, "NormalPVETeamWindow.OnEditName");
    events.On(MessageDefine::OnChangeMainTeam, this, &NormalPVETeamWindow::OnChangeMainTeam, "NormalPVETeamWindow.OnChangeMainTeam");
    events.On(MessageDefine::OnSubmitEditorTeam, this, &NormalPVETeamWindow::OnSave, "NormalPVETeamWindow.OnSubmitEditorTeam");
    // OnHide() stops the routine that would have enabled the button again. Without this line, a
    // window hidden within two seconds of a start would come back with a dead button.
    Get("start")->SetTouchable(true);
}

void NormalPVETeamWindow::OnHide() {
    PageWindow::OnHide();
    routines.StopAll();
}

void NormalPVETeamWindow::InitData(EventArgs* args) {
    // Without level arguments the earlier level and story flag stay.
    if (auto* given = As<TeamPageArgs>(args)) {
        levelId = given->levelId;
        storyLevel = given->storyLevel;
    }
    const LevelInfoData* level = Level();
    draft.SetLevel(level);
    draft.Take(Teams().curTeamTag);
    // Must come before CloseEditor(), whose Redraw() reads this button for the stamina cost.
    Get<Button>("btnDouble")->SetSelected(false);
    bool mayDouble = level && level->is7stage > 0 && ServerData<ServerSceneData>().LevelStarCount(levelId) >= allStarCount;
    Get("btnDouble")->SetVisible(mayDouble);
    if (level) enemies->Show(*level);
    Get("name")->SetText(level ? LocalizedDataTool::GetString(level->Name) : "");
    CloseEditor();
    ShowTeams();
}

// Goes back to the current main team as it was saved; unsaved changes in the draft are dropped.
void NormalPVETeamWindow::Refresh() {
    draft.Take(Teams().curTeamTag);
    CloseEditor();
    ShowTeams();
}

const LevelInfoData* NormalPVETeamWindow::Level() const {
    return Tables::Get<LevelDataSet>().GetLevelInfo(levelId);
}

int NormalPVETeamWindow::Physical() const {
    const LevelInfoData* level = Level();
    return !level ? 0 : Get<Button>("btnDouble")->Selected() ? level->raisephysical : level->physical;
}

// Reads the editor page, the picker's place and the double button, so callers change those first.
// While the editor is closed, no place is marked.
void NormalPVETeamWindow::Redraw() {
    board->Show(draft, Level());
    bool editing = Pages("edit")->Page() == "open";
    board->Mark(editing ? picker->Place() : -1);
    Get("picker/btnSave")->SetGrayed(!draft.Changed());
    Get("redDot")->SetVisible(!editing && CheckEditRDot());
    Get<ResourcesComponent>("start/fightRes")->Init(CommonEnum::StaminaId, Physical(), true);
}

void NormalPVETeamWindow::ShowTeams() {
    auto list = Get<List>("listName");
    list->RemoveChildrenToPool();
    for (int number = 1; number <= teams; ++number) {
        const Team* team = Teams().GetTeamInfoByTag(static_cast<TeamTag>(number));
        list->AddItemFromPool()->SetText(team ? team->name : ServerTeamData::DefaultName(static_cast<TeamTag>(number)));
    }
    list->SetSelectedIndex(static_cast<int>(draft.Shown().tag) - 1);
}

// The draft is submitted before the switch, so that the request to make this team the main one
// comes after its contents. Save() sends nothing when the server's copy is the same already.
void NormalPVETeamWindow::SelectTeam(TeamTag tag) {
    draft.Take(tag);
    draft.Save();  // a team that only this client knows
    if (tag != Teams().curTeamTag) Teams().ChooseMainTeam(tag);
    picker->Refresh();
    ShowTeams();
    Redraw();
}

void NormalPVETeamWindow::OnSelectTeam(EventContext&) {
    auto list = Get<List>("listName");
    auto tag = static_cast<TeamTag>(list->SelectedIndex() + 1);
    // The tap has moved the selection already. It goes back to the team still shown, as Leaving()
    // may have to ask first; SelectTeam() moves it once the switch happens.
    list->SetSelectedIndex(static_cast<int>(draft.Shown().tag) - 1);
    if (tag != draft.Shown().tag) Leaving([this, tag] { SelectTeam(tag); });
}

/// Scripts may choose a team too.
void NormalPVETeamWindow::OnChangeMainTeam(EventArgs* args) {
    auto* tag = As<IntArg>(args);
    if (tag && tag->intValue >= 1 && tag->intValue <= teams) SelectTeam(static_cast<TeamTag>(tag->intValue));
}

// With six heroes owned and a HeroCount() of three, the dot shows, provided that team one is both
// current and shown and has a free place that isn't kept for the level's hero.
bool NormalPVETeamWindow::CheckEditRDot() const {
    const Team* one = Teams().GetTeamInfoByTag(TeamTag::One);
    if (!one || Teams().curTeamTag != TeamTag::One || draft.Shown().tag != TeamTag::One || draft.FreePlace() < 0) return false;
    return static_cast<int>(ServerData<ServerHeroData>().GetNormalHeroList().size()) > one->HeroCount();
}

/// The server has answered. A team that it refused is shown as it was before, and one that may not fight gives way to the main one.
void NormalPVETeamWindow::OnTeamsChanged() {
    // Refused means that no choice is under way, yet the draft shows a team that isn't the current
    // one. With team 2 shown and team 1 current, the draft returns to team 1.
    bool refused = !Teams().ChoosesMainTeam() && draft.Shown().tag != Teams().curTeamTag;
    // An open editor is left alone unless the choice was refused and nothing is unsaved, since
    // Take() would overwrite the player's changes.
    if (Pages("edit")->Page() == "open" && (!refused || draft.Changed())) return;
    draft.Take(refused ? Teams().curTeamTag : draft.Shown().tag);
    picker->Refresh();
    ShowTeams();
    Redraw();
}

void NormalPVETeamWindow::Edit(int place) {
    if (draft.IsFixed(place)) return UIManager::Instance()->ShowPopWarningByIndex("SELECT_CHANGE_STORY_HERO");
    Pages("edit")->SetPage("open");
    picker->Open(place);
    Redraw();
}

void NormalPVETeamWindow::OnEdit() {
    if (Pages("edit")->Page() == "open") return Leaving([this] { CloseEditor(); });
    // With no free place this passes -1, which is never fixed: the editor opens on the heroes with
    // no place marked.
    Edit(draft.FreePlace());
}

void NormalPVETeamWindow::CloseEditor() {
    Pages("edit")->SetPage("close");
    Redraw();
}

void NormalPVETeamWindow::OnSave() {
    draft.Save();
    CloseEditor();
}

void NormalPVETeamWindow::OnRename() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::EditNameWindow, std::make_shared<EditNameArgs>(draft.Shown().name));
}

void NormalPVETeamWindow::OnEditName(EventArgs* args) {
    auto* given = As<EditNameArgs>(args);
    if (!given) return;
    for (int number = 1; number <= teams; ++number) {
        const Team* other = Teams().GetTeamInfoByTag(static_cast<TeamTag>(number));
        if (other && other->tag != draft.Shown().tag && other->name == given->text) return UIManager::Instance()->ShowPopWarningByIndex("TEAM_NAME_DUPLICATE");
    }
    // The name changes only in the draft, and is submitted with the next Save().
    draft.Rename(given->text);
    Get<List>("listName")->GetChildAt(static_cast<int>(draft.Shown().tag) - 1)->SetText(given->text);
    Redraw();
}

// With unsaved changes, `next` waits for the player's answer. One answer saves the draft, the
// other takes the saved team again, and either is done before `next`, which may load another team
// into the draft.
void NormalPVETeamWindow::Leaving(std::function<void()> next) {
    if (!draft.Changed()) return next();
    Ref<NormalPVETeamWindow> self = this;
    UIManager::Instance()->ShowWarningByIndex("HERO_TEAM_WITHOUTSAVE",
        [self, next] {
            self->draft.Save();
            next();
        },
        [self, next] {
            self->draft.Take(self->draft.Shown().tag);
            next();
        });
}

void NormalPVETeamWindow::OnDouble() { Redraw(); }

void NormalPVETeamWindow::OnStartButton() { CheckBags(0); }

/// One question for each full bag, the heroes' first.
void NormalPVETeamWindow::CheckBags(int bag) {
    const auto& bags = ServerData<ServerBagData>();
    Ref<NormalPVETeamWindow> self = this;
    using Bag = HeroWarnings::BagType;
    // Each answer goes on with the number of the bag just asked about. Only bags with a higher
    // number are asked then, so one that stays full doesn't bring its question twice. This needs
    // positive numbers that rise in the order of the list.
    for (auto [type, full] : {std::pair{Bag::Heroes, bags.CheckHeroesBag()}, {Bag::Equipment, bags.CheckEquipsBag()}}) {
        int number = static_cast<int>(type);
        if (number > bag && full) return HeroWarnings::ShowHeroEquiBagExtendWarning(type, [self, number] { self->CheckBags(number); }, nullptr);
    }
    ContinueStart();
}

void NormalPVETeamWindow::ContinueStart() {
    // Also reached from the answer to a bag question, by which time the window may be gone, hence
    // IsAlive().
    if (!IsAlive() || !Level() || !CheckMaterialIsFull(CommonEnum::StaminaId, Physical(), true)) return;
    // Blocks a second request for two seconds; OpenStartTouch() ends the block without waiting for
    // the server.
    Get("start")->SetTouchable(false);
    routines.Start(OpenStartTouch());
    // The request names no team: the server must know this one, and that it fights.
    draft.Save();
    if (draft.Shown().tag != Teams().curTeamTag) Teams().ChooseMainTeam(draft.Shown().tag);
    // Noted with the same state of the double button as the multiplicity sent below.
    inBattleCost = InBattleCost{Physical(), Level()->consumeProp1};
    GameMessage::GameMessage_CGEnterScene request;
    request.set_config_id(levelId);
    request.set_multiplicity(Get<Button>("btnDouble")->Selected());
    GameEngine::Send(request);
}

Routine NormalPVETeamWindow::OpenStartTouch() {
    co_await Seconds(startRests);
    Get("start")->SetTouchable(true);
}

void NormalPVETeamWindow::OnCloseButton() {
    if (Pages("edit")->Page() == "open") return Leaving([this] { CloseEditor(); });
    Leaving([this] { Back(); });
}

/// The story goes on behind a battle that is won; before others lies the map.
void NormalPVETeamWindow::Back() {
    inBattleCost.reset();
    constexpr int storyWin = 1;
    UIManager::Instance()->OpenBackWindowPage(this, storyLevel && !ServerData<ServerSceneData>().LevelIsFinish(levelId, storyWin));
}

SCRIPT_ARGS_OF(WinPageArgs, TeamPageArgs, levelId, storyLevel)

}  // namespace Orvane
