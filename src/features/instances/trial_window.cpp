/*
 * Runs a window with a list of trials and, for the chosen one, its details and levels. InitData,
 * SetData and the clocks all lead to Rebuild, which picks an open trial and passes it to Select;
 * that shows the details and then the levels, of which one becomes the chosen level. Derived
 * windows supply the trials, their state and the place where the chosen index is kept. A level
 * button holds its own rows and cost, so it can check the lock and the stamina itself before it
 * leads to a team or to the rooms.
 */
#include "instances/trial_window.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/room/room_list_args.h"
#include "data/room/room_tables.h"
#include "data/server_data.h"
#include "data/team/team_args.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {

// Keeps pointers to both rows, so the tables must outlive the button's use of them. IsOpen reads
// the "state" page set at the end, so this has to run before IsOpen or Enter mean anything.
void TrialLevelButton::Init(const ChallengeInstanceTableData& ofTrial, const LevelInfoData& row) {
    trial = &ofTrial;
    level = &row;
    SetTitle(LocalizedDataTool::GetString(row.Name));
    SetIcon(UITool::GetLevelIcon(row.icon));
    GetController("type")->SetPage(trial->instancemod > 1 ? "many" : "single");
    const TeamRoomTableData* room = trial->instancemod > 1 ? Tables::Get<TeamDataSet>().GetTeamRoomData(row.roomid) : nullptr;
    // The room's price counts where several play; without a room row the level's own price is the
    // fallback.
    cost = room ? room->physical : row.physical;
    Get<ResourcesComponent>("resources")->Init(CommonEnum::StaminaId, cost);
    Get("costItem")->SetVisible(row.consumeProp1 > 0);
    if (row.consumeProp1 > 0) Get<ResourcesComponent>("costItem")->Init(row.consumeProp1, row.propNum1, true);
    switch (ServerData<ServerSceneData>().LevelChallengeIsLock(row.id)) {
        case ServerSceneData::State::Fail: return GetController("state")->SetPage("lock");
        case ServerSceneData::State::Finish: return GetController("state")->SetPage("pass");
        default: GetController("state")->SetPage("unlock");
    }
}

// Checks the lock first and stamina second, so a locked level gives only the lock warning.
// `several` decides where it leads, while the wording of that warning depends on the trial's mode.
void TrialLevelButton::Enter(bool several) const {
    UIManager& ui = *UIManager::Instance();
    if (!IsOpen()) return ui.ShowPopWarningByIndex(trial->instancemod > 1 ? "LOCK_MANY_LEVEL" : "FRONT_STAGE_LOCK");
    if (!CheckMaterialIsFull(CommonEnum::StaminaId, cost, true)) return;
    if (several) {
        ui.OpenEnforceWindow(EnforceWindowPage::PreRoomPlatformWindow, std::make_shared<PreRoomPlatformWindowArgs>(level->roomid));
        return;
    }
    auto args = std::make_shared<TeamPageArgs>(level->id);
    args->sceneType = static_cast<SceneTypeEnum>(trial->instancetype);
    args->instanceId = trial->id;
    ui.GoToPage(WindowPage::NormalPVETeamWindow, args);
}

void TrialWindow::OnInit() {
    for (const char* package : {"UIRes/LevelIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon"}) AddPackage(package);
}

void TrialWindow::Bind(const char* page) {
    // Only the pointer is kept, so the text must live as long as the window; a string literal
    // does.
    help = page;
    OnTap("closeButton", &TrialWindow::OnClose, "OnClickBackButton");
    AddBackwardCallEventStackByBtn(Get("closeButton").Get());
    OnTap("helpBtn", &TrialWindow::OnHelp, "OpenHelpWindow");
    Get<List>("instanceList")->OnClickItem(Named(&TrialWindow::OnItem, "OnClickChallengeType"));
    Get<List>("levelList")->OnClickItem(Named(&TrialWindow::OnLevel, "OnClickLevel"));
}

void TrialWindow::OnHide() {
    PageWindow::OnHide();
    UITextureManager::Instance().UnloadPath(UITextureManager::ChallengePath);
}

void TrialWindow::Update() {
    // A new day takes the same route as a clock that runs out, so a window that overrides
    // OnClockEnded handles both.
    if (newDay.HasCome()) OnClockEnded();
}

void TrialWindow::InitData(EventArgs*) {
    // Forgetting the level first makes ShowLevels fall back to the last open one instead of
    // returning to an earlier choice.
    chosenLevel = nullptr;
    Rebuild();
    ContentPane()->GetTransition("open")->Play();
}

// Finds the trial whose level group holds the given level and makes it the chosen one before
// rebuilding. An unknown level, or one that belongs to none of the trials, sets `again` to 0, and
// the window opens on its remembered choice.
void TrialWindow::SetData(EventArgs* args) {
    auto* level = As<IntArg>(args);
    again = level ? level->intValue : 0;
    const LevelInfoData* row = Tables::Get<LevelDataSet>().GetLevelInfo(again);
    auto trials = Trials();
    auto mine = std::ranges::find_if(trials, [&](const Row* trial) { return row && trial->levelgroup == row->groupId; });
    if (mine == trials.end()) again = 0;
    else Chosen() = static_cast<int>(mine - trials.begin());
    Rebuild();
}

/// The one chosen last, or else the first that is open.
void TrialWindow::Rebuild() {
    // The old countdowns go before the items they were shown on are filled again.
    clocks.Clear();
    rows = Trials();
    auto list = Get<List>("instanceList");
    std::vector<bool> open;
    list->Fill(rows, [&](Component& item, const Row* row) {
        State state = StateOf(*row);
        item.SetIcon(UITool::GetLevelIcon(row->icon));
        item.SetText(LocalizedDataTool::GetString(row->name));
        item.GetController("state")->SetPage(state.open ? "unlock" : "lock");
        item.GetController("type")->SetPage(row->instancemod > 1 ? "many" : "single");
        item.GetController("time")->SetPage(state.open && state.end ? "timelimit" : "notimelimit");
        if (state.open && state.end) clocks.Show(item.Get("countdown"), *state.end);
        ShowItem(item, *row, state);
        // Keeps `open` in step with `rows`, so one index serves both.
        open.push_back(state.open);
    });
    size_t index = static_cast<size_t>(std::max(Chosen(), 0));
    // With `open` = {false, true, true} and a remembered index of 3, the index is out of range and
    // the search gives 1. If nothing is open, it gives open.size() and the empty page below is
    // shown.
    if (index >= open.size() || !open[index]) index = static_cast<size_t>(std::ranges::find(open, true) - open.begin());
    if (index < open.size()) return Select(static_cast<int>(index));
    again = 0;
    shown = nullptr;
    chosenLevel = nullptr;
    list->ClearSelection();
    Get<List>("levelList")->RemoveChildrenToPool();
    Pages("shown")->SetPage("nothing");
}

// `index` must be valid in `rows`, which is not checked here. `shown` has to be set before
// ShowLevels, which filters by its level group.
void TrialWindow::Select(int index) {
    Chosen() = index;
    shown = rows[static_cast<size_t>(index)];
    Get<List>("instanceList")->SetSelectedIndex(index);
    Get<List>("instanceList")->ScrollToView(index);
    Pages("shown")->SetPage("trial");
    ShowDetails(*shown);
    ShowLevels();
}

void TrialWindow::ShowDetails(const Row& row) {
    Get("textName")->SetText(LocalizedDataTool::GetString(row.bossname));
    Get("textIntroduction")->SetText(LocalizedDataTool::GetString(row.bossdescription));
    Get<Loader>("avatar")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::ChallengePath, row.bosspicture));
    Get<CommonItemList>("dropList")->Init(row.GetDropList(), false);
}

/// The one to fight again, else the one that was chosen, else the last that is open.
void TrialWindow::ShowLevels() {
    // Read before the list is filled, since Init gives reused buttons other rows. The row's
    // address, not the button, identifies the earlier choice.
    const LevelInfoData* before = chosenLevel ? chosenLevel->Level() : nullptr;
    chosenLevel = nullptr;
    Ref<TrialLevelButton> last, wanted;
    Get<List>("levelList")->Fill(Tables::Get<LevelDataSet>().GetLevelInfo(), [&](TrialLevelButton& item, const LevelInfoData& level) {
        if (level.groupId != shown->levelgroup) return false;
        item.Init(*shown, level);
        if (item.IsOpen()) last = &item;
        // While `again` is set, only its id counts; otherwise the row chosen before is looked for.
        // After a change of trial that row is in another group, so `last` decides.
        if (again ? level.id == again : &level == before) wanted = &item;
        return true;
    });
    // With levels passed, unlocked and locked in that order, `last` is the second. If nothing is
    // wanted and nothing open, no level is chosen.
    if (Ref<TrialLevelButton> level = wanted ? wanted : last) SelectLevel(*level);
    // `again` is cleared before entering, so a later rebuild does not start the fight a second
    // time. If the trial was locked and another took its place, `wanted` is empty and nothing is
    // entered.
    if (std::exchange(again, 0) != 0 && wanted) wanted->Enter(LeadsToRooms());
}

void TrialWindow::SelectLevel(TrialLevelButton& level) {
    chosenLevel = &level;
    Get<List>("levelList")->SetSelectedIndex(Get<List>("levelList")->ChildIndex(&level));
    Pages("player")->SetPage(shown->instancemod > 1 ? "Multiple" : "one");
}

void TrialWindow::OnItem(EventContext& context) {
    auto list = Get<List>("instanceList");
    // A button inside has its own meaning.
    for (Object* touched = context.initiator.Get(); touched && touched != context.item.Get(); touched = touched->Parent())
        if (touched->name == "btnOpen") return;
    int index = list->ChildIndex(context.item.Get());
    if (index < 0 || index >= static_cast<int>(rows.size())) return;
    const Row& row = *rows[static_cast<size_t>(index)];
    if (StateOf(row).open) return Select(index);
    // A locked trial does not become the choice, so the highlight goes back to the one whose
    // details are still shown.
    if (shown) list->SetSelectedIndex(Chosen());
    else list->ClearSelection();
    ExplainLock(row);
}

void TrialWindow::OnLevel(EventContext& context) {
    // Locked levels can be selected too; Enter is what refuses them.
    if (auto* level = dynamic_cast<TrialLevelButton*>(context.item.Get())) SelectLevel(*level);
}

void TrialWindow::OnClose() {
    if (AudioManager* audio = AudioManager::Instance()) audio->StopVoice();
    // The next opening starts from the first trial again, or from the first open one if that is
    // locked.
    Chosen() = 0;
    UIManager::Instance()->OpenBackWindowPage(this);
}

void TrialWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow(help);
}

}  // namespace Orvane
