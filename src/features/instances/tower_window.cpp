/*
 * Runs the tower's page: layers of stage buttons, the details of the chosen stage, and panels for
 * chests and strategy. OnShown asks the server, OnInfo takes the answer and picks a stage, and
 * RefreshTower redraws from there. The chosen stage, the tab and the flags for a fresh win or
 * unlock live in ServerInfiniteTowerData, shared by the page and its buttons. After a win
 * CelebrateStage chooses the next stage and posts an event, on which the matching button plays its
 * unlocking. Fight checks the stage and the stamina before it opens the team page.
 */
#include "instances/tower_window.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/item/client_item_data.h"
#include "data/item/drop_tables.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/shop/shop_window_args.h"
#include "data/team/team_args.h"
#include "data/time_data_tool.h"
#include "instances/tower_strategy.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

ServerInfiniteTowerData& Tower() {
    return ServerData<ServerInfiniteTowerData>();
}

/// The first thing in a stage's chest; none where nothing waits.
std::optional<RewardItem> ChestOf(const InfiniteTowerLevelData& row) {
    // A viplevel of 1 marks the stages with a chest; for others the drop table isn't consulted.
    const DropBoxTableData* box = row.viplevel == 1 ? Tables::Get<DropDataSet>().dropBoxlist.Find(row.levelrewardid) : nullptr;
    return box && !box->showList.empty() ? std::optional(box->showList.front()) : std::nullopt;
}

}  // namespace

// --- A stage's button

void StageBtnComponent::OnConstruct() {
    // Reads stageNum at the moment of the tap, so a button reused for another stage reports the
    // new one.
    Get("stageBtn")->SetClick([this](EventContext&) {
        if (OnStageBtnClickCallback) OnStageBtnClickCallback(stageNum);
    });
    // The event reaches the buttons alike, and PlayUnlock lets just the matching one act.
    events.On(MessageDefine::Play_Unlock_Anim, this, &StageBtnComponent::PlayUnlock, "StageBtnComponent.PlayUnlock");
}

// Buttons are filled again whenever their layer is drawn, so this sets each part anew, including
// the animation that an earlier stage may have left showing.
void StageBtnComponent::SetInfo(int stage, bool selected) {
    stageNum = stage;
    auto button = Get<Button>("stageBtn");
    button->SetTitle(std::to_string(stage));
    // If the hard part began at 21, stage 20 would be easy and 21 hard.
    button->GetController("stagetype")->SetPage(stage < ServerInfiniteTowerData::HardBegin() ? "easy" : "hard");
    button->GetController("anim")->SetPage("hide");
    button->GetController("click")->SetPage(selected ? "down" : "up");
    ShowState();
    ShowReward();
}

void StageBtnComponent::ShowState() {
    const auto& tower = Tower();
    std::string state = tower.GetTowerStageState(stageNum);
    bool done = state == "pass" || state == "allpass" || state == "passLock";
    // The newest stage keeps looking locked while its unlocking is still to be played; PlayUnlock
    // clears the flag.
    bool opens = stageNum == tower.EasyStage && tower.IsShowStageUnlock;
    auto button = Get<Component>("stageBtn");
    // The button has fewer pages than there are states: passLock shows as pass, onlySimple as
    // notpass, and an empty state as lock. A pending unlock comes first, whatever the state says.
    button->GetController("state")->SetPage(opens                   ? "lock"
                                            : state == "passLock"   ? "pass"
                                            : state == "onlySimple" ? "notpass"
                                            : state.empty()         ? "lock"
                                                                    : state);
    // This controller sits on the component around the button, not on the button itself.
    GetController("received")->SetPage(done ? "yes" : "no");
    // Depends on the tab, as the easy and the hard way may have different next stages.
    button->GetController("current")->SetPage(stageNum == tower.NextStage(tower.IsHardTab) ? "cur" : "notcur");
}

void StageBtnComponent::ShowReward() {
    const InfiniteTowerLevelData* row = Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList.Find(stageNum);
    auto chest = row ? ChestOf(*row) : std::nullopt;
    GetController("type")->SetPage(chest ? "reward" : "normal");
    if (!chest) return;
    // The row needn't be checked again, because a chest can only have come from an existing one.
    GetController("rewardPos")->SetIndex(row->showtype);
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(chest->showItem);
    int type = ItemSetMsgCtrl::GetItemType(chest->showItem);
    // Items of types 40 and 41 take their picture from the hero icons, others from the item icons.
    bool hero = type == 40 || type == 41;
    Get("reward/icon")->SetIcon(!item ? "" : hero ? UITool::GetHeroIcon(item->GetIcon()) : UITool::GetItemIcon(item->GetIcon()));
    Get("reward/num")->SetText(std::to_string(chest->showNum));
}

void StageBtnComponent::PlayUnlock() {
    auto& tower = Tower();
    // Lets one button through: the one for the newest stage, and only while its unlocking is
    // pending.
    if (stageNum != tower.EasyStage || !tower.IsShowStageUnlock) return;
    // Cleared before the animation, so a second event doesn't start it again and ShowState at its
    // end no longer reports a lock.
    tower.IsShowStageUnlock = false;
    auto button = Get<Component>("stageBtn");
    button->GetController("anim")->SetPage("show");
    // The extra Ref keeps the button alive until the transition has finished and called back.
    button->GetTransition("unlock")->Play([this, keep = Ref(this)] {
        Get<Component>("stageBtn")->GetController("anim")->SetPage("hide");
        ShowState();
        if (AudioManager* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("unlock");
    });
}

// --- The page

InfiniteTowerWindow::InfiniteTowerWindow() = default;
// Defined here, where TowerStrategy is a complete type, which deleting the strategy panel
// requires.
InfiniteTowerWindow::~InfiniteTowerWindow() = default;

void InfiniteTowerWindow::OnInit() {
    for (const char* package : {"UIRes/EquipmentWindow", "UIRes/EquipIcon", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/SkillIcon",
                                "UIRes/LevelIcon", "UIRes/ChallengeInstanceWindow"})
        AddPackage(package);
    Build("UIRes/InfiniteTowerWindow", "InfiniteTowerWindow");
    // Layers are drawn on demand; OnInfo sets their number once the tower is known.
    Get<List>("LayerList")->OnDraw(this, &InfiniteTowerWindow::DrawLayer);
    OnTap("returnButton", &InfiniteTowerWindow::OnBack, "OnReturnButton");
    OnTap("helpBtn", &InfiniteTowerWindow::OnHelp, "OpenHelpWindow");
    OnTap("shopButton", &InfiniteTowerWindow::OnShop, "OnShopButton");
    OnTap("stageComponent/levelInfo_Guide/startButton", &InfiniteTowerWindow::OnEasy, "OnEasyButton");
    // The guide panel and the normal one both lead to the easy fight; they differ in where they
    // are shown.
    OnTap("stageComponent/levelInfo_Normal/startButton", &InfiniteTowerWindow::OnEasy, "OnNormalButton");
    OnTap("stageComponent/levelInfo_Hard/startButton", &InfiniteTowerWindow::OnHard, "OnHardButton");
    OnTap("easyOrHardBtn", &InfiniteTowerWindow::OnSwitch, "OnEasyOrHard");
    OnTap("strategyWindowBtn", &InfiniteTowerWindow::OnStrategy, "OnStrategyButton");
    OnTap("rewardWindowBtn", &InfiniteTowerWindow::OnChests, "OnRewardButton");
    OnTap("strategyWindow/closeWindow", &InfiniteTowerWindow::OnClosePanel, "OnCloseStrategy");
    OnTap("rewardWindow/rewadInfoButton", &InfiniteTowerWindow::OnClosePanel, "OnCloseReward");
    OnTap("cover_FullScreen", &InfiniteTowerWindow::OnClosePanel, "OnClosePanel");
    for (const auto& [place, figure] :
         {std::pair{"spine1OnlaySimple", "UItowerBig"}, {"spine2Left", "UItowerLeft"}, {"spine3Right", "UItowerRight"}})
        UITool::CreateUISpine(figure, *Get<Graph>("stageComponent/" + std::string(place)), false, true);
    // Has to come after Build, because the panel takes a component of the finished layout.
    strategy = std::make_unique<TowerStrategy>(Get<Component>("strategyWindow"));
    auto bar = Get<ResourceBar>("resourcesComponent");
    bar->Add(CommonEnum::StaminaId);
    bar->Add(CommonEnum::TowerGold);
}

void InfiniteTowerWindow::InitData(EventArgs*) {
    // A panel left open on the last visit gives way to the stages.
    Pages("window")->SetPage("main");
}

void InfiniteTowerWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    // Going back by this way behaves like the return button: an open panel closes first.
    AddBackwardCallEventStack(Delegate<>(this, &InfiniteTowerWindow::OnBack));
    events.On(MessageDefine::Refresh_Infinite_Tower, this, &InfiniteTowerWindow::OnInfo, "InfiniteTowerWindow.RefreshTower");
    // OnStrategy only asks. The panel is filled and turned to when the answer is here, so the
    // player doesn't see an earlier stage's data in it.
    events.On(MessageDefine::Refresh_Infinite_Tower_Strategy,
              [this] {
                  strategy->Show();
                  Pages("window")->SetPage("strategy");
              },
              {"InfiniteTowerWindow.RefreshStrategy", this});
    Get<Loader>("tower_FullScreen")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::InfiniteTower, "Tower"));
    auto& tower = Tower();
    // Reads the flag and clears it in one go. After a battle the hard tab stays as it was, while
    // an ordinary visit starts on the easy one.
    if (!std::exchange(tower.IsAfterBattleBack, false)) tower.IsHardTab = false;
    // OnSwitch takes the tab from this button, so the two have to start out alike.
    Get<Button>("easyOrHardBtn")->SetSelected(tower.IsHardTab);
    // The page fills in when the answer reaches OnInfo.
    ServerInfiniteTowerData::SendGetInfiniteTower();
}

void InfiniteTowerWindow::OnHide() {
    PageWindow::OnHide();
    // A celebration still waiting would otherwise go on choosing stages on a hidden page.
    routines.StopAll();
    UITextureManager::Instance().UnloadPath(UITextureManager::InfiniteTower);
}

/// Each month the tower begins anew, and its page counts the days.
void InfiniteTowerWindow::Update() {
    if (newDay.HasCome()) ServerInfiniteTowerData::SendGetInfiniteTower();
}

/// The highest layer lies on top.
void InfiniteTowerWindow::DrawLayer(int index, Component& item) {
    // Index 0 is the top of the list and holds the highest stages. With 4 layers of 5 stages,
    // index 0 starts at 5 * 3 + 1 = 16 and index 3 at 1.
    int first = OneLayerStageCount * (MaxLayer() - index - 1) + 1;
    for (int place = 0; place < OneLayerStageCount; ++place) {
        auto stage = item.Get<StageBtnComponent>("stage" + std::to_string(place + 1));
        // The top layer may be only partly used: with 18 stages in layers of 5, the places for 19
        // and 20 are hidden and not filled.
        stage->SetVisible(first + place <= ServerInfiniteTowerData::MaxStageCount());
        if (!stage->Shown()) continue;
        stage->SetInfo(first + place, first + place == Tower().CurSelectStage);
        stage->OnStageBtnClickCallback = [this](int chosen) { SelectStage(chosen); };
    }
}

void InfiniteTowerWindow::ScrollTo(int stage, bool animated) {
    // The counterpart of DrawLayer's reckoning: layers count from 1 at the bottom, list entries
    // from 0 at the top, so of 4 layers the fourth is entry 0.
    Get<List>("LayerList")->ScrollToView(MaxLayer() - LayerOf(stage), animated);
}

void InfiniteTowerWindow::OnInfo(EventArgs* args) {
    auto* answered = As<BoolArg>(args);
    auto& tower = Tower();
    // An answer of false, or a tower without a first stage yet, leaves the page untouched. An
    // event without an argument counts as success.
    if ((answered && !answered->boolValue) || tower.EasyStage == 0) return;
    Get<List>("LayerList")->SetItemCount(MaxLayer());
    // The hard tab counts only when the player has come as far as the stages that have a hard way.
    bool hard = tower.IsHardTab && tower.EasyStage >= ServerInfiniteTowerData::HardBegin();
    // When the flag is false the fought stage stays chosen, so RefreshTower can celebrate it
    // before moving on. Otherwise, or with nothing chosen yet, the next stage is picked.
    if (tower.IsUseNewStage || tower.CurSelectStage == 0) tower.CurSelectStage = tower.NextStage(hard);
    ScrollTo(tower.CurSelectStage);
    Pages("ready")->SetPage("ready");
    RefreshTower();
}

// Redraws the page for the chosen stage and decides whether a win is celebrated. The flags have to
// be settled before the list is refreshed, since the buttons read them as they are drawn.
void InfiniteTowerWindow::RefreshTower() {
    auto& tower = Tower();
    // Ends a celebration under way; it would later replace the stage that the player has just
    // chosen.
    routines.StopAll();
    // A false flag means a win not yet celebrated. The exchange sets it to true at once, so the
    // next refresh is an ordinary one.
    bool won = !std::exchange(tower.IsUseNewStage, true);
    if (!won) tower.IsShowStageUnlock = false;  // whoever goes on at once needn't see the stage open
    Get<List>("LayerList")->RefreshList();
    Get("refeshComponent/time")->SetText(TimeDataTool::GetRestTimeShow());
    Get("easyOrHardBtn")->SetVisible(tower.EasyStage >= ServerInfiniteTowerData::HardBegin());
    ShowRewards();
    ShowStage();
    // The state belongs to the stage just fought, which is still the chosen one here. The guide's
    // event follows at the end of the celebration, or at once when there is none.
    if (won) routines.Start(CelebrateStage(tower.GetTowerStageState(tower.CurSelectStage)));
    else EventSystem::Instance()->PostEvent(MessageDefine::Guide_Tower_Finish);
}

void InfiniteTowerWindow::ShowRewards() {
    const auto& levels = Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList;
    Get<List>("rewardWindow/rewardInfoList")->Fill(levels, [](Component& item, const InfiniteTowerLevelData& row) {
        // The chest panel leaves out stages that aren't marked for one.
        if (row.viplevel != 1) return false;
        auto chest = ChestOf(row);
        item.Get("levelName")->SetText(std::to_string(row.id));
        item.GetController("rewardType")->SetPage(chest ? "reward" : "normal");
        // EasyStage is the first stage not yet won: with 12, stage 11 counts as passed and 12
        // doesn't.
        item.GetController("state")->SetPage(row.id < Tower().EasyStage ? "pass" : "notpass");
        const IItem* thing = chest ? ItemSetMsgCtrl::GetItemTableData(chest->showItem) : nullptr;
        item.Get("name")->SetText(thing ? LocalizedDataTool::GetString(thing->GetName()) : "");
        item.Get("num")->SetText(chest ? "x " + std::to_string(chest->showNum) : "");
        if (chest) item.Get<CommonIcon>("itemIcon")->Init(chest->showItem, chest->showNum, false, true);
        return true;
    });
}

void InfiniteTowerWindow::ShowStage() {
    const auto& tower = Tower();
    const InfiniteTowerLevelData* row = tower.GetCurTowerLevelData();
    if (!row) return;
    auto pane = Get<Component>("stageComponent");
    auto chest = ChestOf(*row);
    pane->GetController("rewardType")->SetPage(chest ? "reward" : "normal");
    if (chest) pane->Get<CommonIcon>("itemIcon")->Init(chest->showItem, chest->showNum, true, true);
    pane->Get("stageNum")->SetText(LocalizedDataTool::GetStringWithFormat("THE_NUMBER_OF_STAGE", row->id));
    // An empty state has no page of its own, so the controller keeps the one it had.
    if (std::string state = tower.GetTowerStageState(row->id); !state.empty()) pane->GetController("state")->SetPage(state);
    pane->GetController("type")->SetPage(row->id < ServerInfiniteTowerData::HardBegin() ? "onlysimple" : "common");
    // The three panels are filled whatever the type; the controller above settles which of them
    // fit the stage.
    ShowWay("levelInfo_Guide", ServerInfiniteTowerData::Easy);
    ShowWay("levelInfo_Normal", ServerInfiniteTowerData::Easy);
    ShowWay("levelInfo_Hard", ServerInfiniteTowerData::Hard);
}

void InfiniteTowerWindow::ShowWay(const std::string& name, ServerInfiniteTowerData::Difficulty difficulty) {
    const auto& tower = Tower();
    // Used without a check, because ShowStage has already returned if there is no row. Another
    // caller would have to make sure of that too.
    const InfiniteTowerLevelData* row = tower.GetCurTowerLevelData();
    const LevelInfoData* level = ServerInfiniteTowerData::GetTowerLevelInfoData(row->id, difficulty);
    bool hard = difficulty == ServerInfiniteTowerData::Hard;
    auto panel = Get<Component>("stageComponent/" + name);
    // Each difficulty has its own progress. With EasyStage 30 and HardStage 25, stage 27 is done
    // on the easy way but not on the hard one.
    panel->GetController("done")->SetPage(row->id < (hard ? tower.HardStage : tower.EasyStage) ? "yes" : "no");
    panel->Get<ResourcesComponent>("resourcesComponent")->Init(CommonEnum::TowerGold, hard ? row->rewardqty_hard : row->rewardqty_easy);
    panel->Get("startButton/energy")->SetIcon(UITool::GetResourceIcon("stamina"));
    panel->Get("startButton/num")->SetText(level ? std::to_string(level->physical) : "");
    // Fight asks the same CanFight, so the grey button and the refusal go together.
    panel->Get("startButton")->SetGrayed(!tower.CanFight(row->id, difficulty));
}

void InfiniteTowerWindow::SelectStage(int stage) {
    auto& tower = Tower();
    // The newest stage can still be chosen: with EasyStage 12, stage 12 is accepted and 13 brings
    // the warning.
    if (stage > tower.EasyStage) return UIManager::Instance()->ShowPopWarningByIndex("FRONT_STAGE_LOCK");
    tower.CurSelectStage = stage;
    RefreshTower();
}

/// The won stage shines, then the next one opens and is chosen.
Routine InfiniteTowerWindow::CelebrateStage(std::string state) {
    auto& tower = Tower();
    if (state == "pass" || state == "passLock" || state == "allpass") {
        bool all = state == "allpass";
        // Each outcome has a transition and a sound of its own, and the one for both ways done is
        // the grander.
        Get<Component>("stageComponent")->GetTransition(all ? "allPass" : "normalPass")->Play();
        if (AudioManager* audio = AudioManager::Instance()) audio->PlayUIEffectVoic(all ? "allClear" : "clear");
    }
    // Gives the transition half a second before the page turns to the next stage.
    co_await Seconds(0.5f);
    int next = tower.NextStage(tower.IsHardTab);
    // Scrolls, and waits for it, only when the next stage lies on another layer; within the same
    // one the buttons are in view already.
    if (LayerOf(next) != LayerOf(tower.CurSelectStage)) {
        ScrollTo(next, true);
        co_await Seconds(0.3f);
    }
    // The order matters: the next stage is chosen and drawn while still locked, and then the event
    // lets its button play the unlocking. Posted earlier, the event could reach a button that
    // doesn't yet stand for that stage.
    tower.CurSelectStage = next;
    Get<List>("LayerList")->RefreshList();
    ShowStage();
    EventSystem::Instance()->PostEvent(MessageDefine::Play_Unlock_Anim);
    EventSystem::Instance()->PostEvent(MessageDefine::Guide_Tower_Finish);
}

void InfiniteTowerWindow::OnSwitch() {
    auto& tower = Tower();
    // The button's own state decides, and the data follows it.
    tower.IsHardTab = Get<Button>("easyOrHardBtn")->Selected();
    if (tower.EasyStage < ServerInfiniteTowerData::HardBegin()) return;
    // The two ways progress separately, so a change of tab also moves the choice to that way's
    // next stage.
    tower.CurSelectStage = tower.NextStage(tower.IsHardTab);
    UIManager::Instance()->ShowPopWarningByIndex(tower.IsHardTab ? "REFRESH_SWITCH_DIFFICULT" : "REFRESH_SWITCH_NORMAL");
    ScrollTo(tower.CurSelectStage);
    RefreshTower();
}

void InfiniteTowerWindow::Fight(ServerInfiniteTowerData::Difficulty difficulty) {
    const auto& tower = Tower();
    int stage = tower.CurSelectStage;
    UIManager& ui = *UIManager::Instance();
    if (!tower.CanFight(stage, difficulty)) {
        // Tells the two reasons apart. On the hard way with HardStage 25, stage 20 has been won
        // already, while 27 still waits for those before it.
        bool done = stage < (difficulty == ServerInfiniteTowerData::Hard ? tower.HardStage : tower.EasyStage);
        return ui.ShowPopWarningByIndex(done ? "REPEATED_CHALLENGES" : "FRONT_STAGE_LOCK");
    }
    const LevelInfoData* level = ServerInfiniteTowerData::GetTowerLevelInfoData(stage, difficulty);
    if (!level || !CheckMaterialIsFull(CommonEnum::StaminaId, level->physical, true)) return;
    // The team page receives the level's id, not the stage's number, along with the difficulty.
    auto args = std::make_shared<TeamPageArgs>(level->id);
    args->sceneType = SceneTypeEnum::InfiniteTower;
    args->difficulty = difficulty;
    ui.GoToPage(WindowPage::NormalPVETeamWindow, args);
}

/// Of the next stage with a chest, which most players prepare for.
void InfiniteTowerWindow::OnStrategy() {
    const InfiniteTowerLevelData* row = Tower().GetCurTowerLevelData();
    // A stage with a chest is asked for itself; otherwise the last stage of a layer is. With 5
    // stages a layer, 12 gives (12 / 5 + 1) * 5 = 15. A result above the tower's top is brought
    // down by Ask.
    if (row) strategy->Ask(row->viplevel == 1 ? row->id : (row->id / OneLayerStageCount + 1) * OneLayerStageCount);
}

void InfiniteTowerWindow::OnChests() {
    Pages("window")->SetPage("reward");
}

void InfiniteTowerWindow::OnClosePanel() {
    Pages("window")->SetPage("main");
}

void InfiniteTowerWindow::OnShop() {
    UIManager::Instance()->GoToPage(WindowPage::ShopWindow,
                                    std::make_shared<ShopWindowArgs>(ConstantDataTool::GetIntVal("infinitetower_shop_id"), -1));
}

void InfiniteTowerWindow::OnBack() {
    // The first step back closes an open panel, and the next one leaves the page.
    if (Pages("window")->Page() != "main") return OnClosePanel();
    UIManager::Instance()->OpenBackWindowPage(this);
}

void InfiniteTowerWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("adventureTower");
}

}  // namespace Orvane
