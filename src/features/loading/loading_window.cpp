/*
 * Covers the screen while the game switches from one mod to another. On TransmitMod the
 * LoadingManager opens a LoadingWindow, or a curtain for an intro, and posts Transmit_Mod once
 * that has come in; TransmitModEnd takes the window away. The LoadingWindow draws its picture and
 * tip from grouped tables and moves its bar on ChangeLoadingState. Between the messages win,
 * transmitArgs, covering and opened hold the state of the switch.
 */
#include "loading/loading_window.h"

#include <cmath>

#include "assets/resource_loader.h"
#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/table_binding.h"
#include "engine/script/class.h"
#include "media/ui_texture_manager.h"
#include "platform/random.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/danmu.h"

namespace Orvane {

TABLE_FIELDS(LoadingPicTableData, id, group, des)
TABLE_FIELDS(LoadingTipsTableData, id, group, des)
TABLE_SET(LoadingDataSet)

namespace {

constexpr float loadingStartTime = 0.8f, progressTime = 0.3f;
// How many steps fill the bar for a login and for a battle; the last one gives exactly 100.
constexpr int fetchSteps = 16, battleSteps = 5;

// Draws twice, first a group and then a row in it. With no group wanted, or one that has no rows,
// the result is an empty text or 0, which Init takes as nothing found.
template <class Row, class Des>
Des OneOf(const std::unordered_map<int, std::vector<const Row*>>& groups, const std::vector<int>& wanted, Des Row::*des) {
    if (wanted.empty()) return {};
    auto group = groups.find(Random::OneOf(wanted));
    if (group == groups.end()) return {};
    // A group exists only because a row was put into it, so this draw does not meet an empty list.
    return Random::OneOf(group->second)->*des;
}

}  // namespace

// Tells the level from the arguments of the switch. While it is unset Init takes level 0, and a
// battle gets the common pictures and tips.
std::function<int(EventArgs*)> LoadingWindow::levelOf;

void LoadingDataSet::OnLoadFinished() {
    // The groups point into the lists, so these must be complete by now and must not be moved
    // afterwards.
    for (const auto& row : LoadingPicList) LoadingPicGroupDict[row.group].push_back(&row);
    for (const auto& row : LoadingTipsList) LoadingTipsGroupDict[row.group].push_back(&row);
}

std::string LoadingDataSet::RandLoadingPicStr(const std::vector<int>& groups) const {
    return OneOf(LoadingPicGroupDict, groups, &LoadingPicTableData::des);
}

int LoadingDataSet::RandLoadingTipsDes(const std::vector<int>& groups) const {
    return OneOf(LoadingTipsGroupDict, groups, &LoadingTipsTableData::des);
}

// Shares ownership of the arguments, since Init reads them only when the window is shown. They
// must already belong to a shared_ptr.
LoadingWindow::LoadingWindow(EventModTransmitArgs& args)
    : transmitArgs(std::static_pointer_cast<EventModTransmitArgs>(args.shared_from_this())) {
    name = "LoadingWindow";
    isProtectWindow = true;
    SetSortingOrder(500);
}

void LoadingWindow::OnInit() {
    Build("UIRes/LoadingWindow", "LoadingWindow");
    Get<ProgressBar>("progress")->SetMax(100);
    Get<ProgressBar>("progress")->SetValue(0);
    Get("teamLoading")->SetVisible(false);
}

void LoadingWindow::OnShown() {
    events.On(MessageDefine::ChangeLoadingState, this, &LoadingWindow::ChangeLoadingState, "LoadingWindow.ChangeLoadingState");
    Init();
}

void LoadingWindow::Update() {
    Ref<ProgressBar> bar = Get<ProgressBar>("progress");
    // An unset waitsForOthers means that nobody is waited for. Hiding the bar makes later calls
    // return here, so the change to the team's notice happens once.
    if (!bar->Visible() || bar->Value() < bar->Max() || !waitsForOthers || !waitsForOthers()) return;
    bar->SetVisible(false);
    Get("teamLoading")->SetVisible(true);
}

void LoadingWindow::OnHide() {
    SmartResWindow::OnHide();
    look.reset();
    UITextureManager::Instance().UnloadPath(UITextureManager::Loading);
}

void LoadingWindow::Init() {
    const auto& table = Tables::Get<LoadingDataSet>();
    const ModType target = transmitArgs->type;
    std::string picture;
    int tip = 0;
    // Fills only what is still missing, so the calls go from the particular to the general: a
    // level with a picture but no tip keeps its picture and takes a common tip.
    auto choose = [&](const std::vector<int>& pictures, const std::vector<int>& tips) {
        if (picture.empty()) picture = table.RandLoadingPicStr(pictures);
        if (tip == 0) tip = table.RandLoadingTipsDes(tips);
    };
    // Set first, as SetShowProgress may replace it by battle and the gate by begin; the last page
    // set is the one that stays.
    Pages("type")->SetPage("normal");
    SetShowProgress(target == ModType::FetchData || IsBattle(target));
    if (IsBattle(target)) {
        int level = levelOf ? levelOf(transmitArgs->args.get()) : 0;
        if (const LevelInfoData* row = level > 0 ? Tables::Get<LevelDataSet>().GetLevelInfo(level) : nullptr)
            choose(row->loadingpic, row->loadingtips);
    }
    auto* hub = ServerDataManager::Instance();
    // Who knows the city already stands before its gate.
    Ref<FigureData> gate =
        target == ModType::FetchData && hub && hub->playerData.AchieveCheckpoint(ConstantDataTool::GetIntVal("initial_novice_end"))
            ? ResourceLoader::GetUISpine("MainCityDoor")
            : nullptr;
    if (gate) {
        Ref<SceneObject> door = UITool::CreateSpine(gate, "a");
        // Holds the door's animation still.
        door->Get<Figure>()->SetTimeScale(0);
        Get<Graph>("spine")->SetNativeObject(std::make_shared<MaterialGoWrapper>(door));
        Pages("type")->SetPage("begin");
        look = std::make_unique<TiltedLook>();
        tip = table.RandLoadingTipsDes(ConstantDataTool::GetListInt("login_loadingtips"));
    } else if (target == ModType::FetchData) {
        choose(ConstantDataTool::GetListInt("login_loadingpic"), ConstantDataTool::GetListInt("login_loadingtips"));
    }
    // Comes after the pages are settled and takes away only the bar, because
    // SetShowProgress(false) leaves the page alone.
    if (hub && hub->playerData.IsReviewSwitch()) SetShowProgress(false);
    // The gate stands in for a picture and has drawn its own tip. Otherwise the common lists fill
    // what the level or the login left open.
    if (!gate) choose(ConstantDataTool::GetListInt("common_loadingpic"), ConstantDataTool::GetListInt("common_loadingtips"));
    Get<Loader>("LoadingBack_FullScreen")
        ->SetTexture(UITextureManager::Instance().GetLocalizationTexture(UITextureManager::Loading, picture));
    Get("groupTips")->SetVisible(tip >= 1);
    if (tip >= 1) Get("textTips")->SetText(LocalizedDataTool::GetString(tip));
}

void LoadingWindow::SetShowProgress(bool show) {
    Ref<ProgressBar> bar = Get<ProgressBar>("progress");
    bar->SetVisible(show);
    if (!show) return;
    Pages("type")->SetPage("battle");
    bar->SetValue(0);
    Get("state")->SetText("");
}

void LoadingWindow::ChangeLoadingState(EventArgs* args) {
    auto* state = As<LoadingWindowArgs>(args);
    if (!state) return;
    bool login = state->processType == LoadingWindowArgs::LoadinProcessType::ProcessType_Login;
    int step = login ? static_cast<int>(state->fetchServerDataState) : static_cast<int>(state->loadingState);
    // Neighbouring steps may touch but do not cross, so the bar never runs back. Battle step 2
    // aims at 40 and step 3 at 60, each at most 10 off; for a login the targets lie at least 6
    // apart and move by 3.
    int steps = login ? fetchSteps : battleSteps, jitter = login ? 3 : 100 / battleSteps / 2;
    if (step > steps) return;
    Get("state")->SetVisible(false);
    int target = static_cast<int>(std::ceil(100.0 * step / steps));
    // Login step 1 of 16 is 6.25, rounded up to 7 and then shifted. 0 and 100 stay exact, since
    // Update waits for the bar to be really full.
    if (target >= 1 && target < 99) target += Random::Int(-jitter, jitter);
    Get<ProgressBar>("progress")->TweenValue(target, progressTime);
    Ref<Graph> end = Get<Graph>("progress/bar/holder");
    // Messages keep coming past 30, so the holder is asked whether it already has its effect.
    if (target > 30 && !end->GetNativeObject()) UITool::CreatEffect(*end, "ui_jindutiao_texiao");
}

void IntroTransmitWindow::OnInit() {
    Build("UIRes/TransformWindow", "TransformWindow");
}

void IntroTransmitWindow::FitScreen() {
    if (ContentPane()) ContentPane()->MakeFullScreen();
}

void IntroTransmitWindow::StartPlayTransmit(std::function<void()> played) {
    // With nothing to play the callback must still run, because the switch starts from it.
    if (!ContentPane()) return played();
    ContentPane()->GetTransition("start")->Play(std::move(played));
}

LoadingManager::LoadingManager() {
    events.On(MessageDefine::TransmitMod, this, &LoadingManager::OnTransmitMod, "LoadingManager.OnTransmitMod");
    events.On(MessageDefine::TransmitModEnd, this, &LoadingManager::OnTransmitModEnd, "LoadingManager.OnTransmitModEnd");
}

LoadingManager::~LoadingManager() {
    if (win) win->Dispose();
}

void LoadingManager::OnTransmitMod(EventArgs* args) {
    auto* wanted = As<EventModTransmitArgs>(args);
    if (!wanted) return;
    // Kept for StartTransmitMod, which may run only after the fade or the curtain.
    transmitArgs = std::static_pointer_cast<EventModTransmitArgs>(wanted->shared_from_this());
    // The screen of the switch before is still there, and stays until the city stands.
    if (wanted->transmitType != TransmitModType::Intro && wanted->fromType == ModType::FetchData && wanted->type == ModType::MainCity)
        return StartTransmitMod();
    UIManager& ui = *UIManager::Instance();
    if (auto before = std::exchange(win, nullptr)) ui.RemoveWindow(before);  // of a switch that ends in the middle
    const bool intro = wanted->transmitType == TransmitModType::Intro;
    if (intro) ServerData<DanmuManager>().Close();  // nor does what is still being fetched appear over it
    ui.ClearAllUI();
    // Set before the window opens: covering has OnTransmitModEnd pass over an end that arrives
    // while the cover is still coming in, and opened records that the UI has been cleared.
    opened = covering = true;
    if (intro) {
        Ref<IntroTransmitWindow> curtain = new IntroTransmitWindow();
        win = curtain;
        ui.OpenWindow(win);
        // A curtain without content calls back at once, so win and covering have to be set by now.
        curtain->StartPlayTransmit([this] { StartTransmitMod(); });
        EventSystem::Instance()->PostEvent(MessageDefine::OnEndBattleDialog);
        return;
    }
    Ref<LoadingWindow> loading = new LoadingWindow(*wanted);
    win = loading;
    ui.OpenWindow(win);
    win->SetAlpha(0.5f);
    // The switch waits for full opacity, so the old screen is hidden before it starts to change.
    win->TweenFade(1, loadingStartTime)->OnComplete([this] { StartTransmitMod(); });
}

void LoadingManager::StartTransmitMod() {
    // Cleared before the post, so that an end which follows directly is heeded.
    covering = false;
    EventSystem::Instance()->PostEvent(MessageInternal::Transmit_Mod, transmitArgs);
}

void LoadingManager::OnTransmitModEnd() {
    if (covering) return;  // whoever has just finished loading is left already
    // Emptied at the same time, so a second end does not remove the window again.
    if (auto shown = std::exchange(win, nullptr)) {
        UIManager::Instance()->RemoveWindow(shown);
    } else if (!opened) {
        // Only when no cover was ever opened here. Otherwise the UI was cleared at that time, and
        // doing it now would also close what has been opened since.
        UIManager::Instance()->ClearAllUI();
    }
}

SCRIPT_ARGS(LoadingWindowArgs, processType, loadingState, fetchServerDataState)

}  // namespace Orvane
