#include "arena/match_window.h"

#include <algorithm>

#include "arena/arena_data.h"
#include "arena/kill_box.h"
#include "arena/series_bar.h"
#include "data/arena/arena_args.h"
#include "data/arena/arena_tables.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "data/short_words.h"
#include "data/time_data_tool.h"
#include "platform/log.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/lineup.h"
#include "widgets/player_head.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

ArenaDataManage& Arena() {
    return ServerData<ArenaDataManage>();
}

/// Empty for a score that no grade has.
std::string GradeIcon(int score) {
    const PVCClassTableData* grade = Tables::Get<PVCClassDataSet>().OfScore(score);
    return grade ? UITool::GetUserIcon(grade->classicon) : "";
}

}  // namespace

void MatchWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/UserHeadIcon", "UIRes/HeroIcon", "UIRes/GodBeastIcon", "UIRes/EquipIcon",
                                "UIRes/SkillIcon", "UIRes/PlayerHeadIcon"})
        AddPackage(package);
    Build("UIRes/ArenaWindow", "MatchWindow");
    OnTap("helpBtn", &MatchWindow::OnHelp, "OpenHelpWindow");
    OnTap("btnRefresh", &MatchWindow::OnChangeRivals, "OnRefreshEnemy");
    OnTap("btnInterrupt", &MatchWindow::OnGiveUp, "OnInterrupt");
    for (const char* button : {"receiveButton", "btnEnd"}) OnTap(button, &MatchWindow::OnCollect, "OnReceive");
    OnTap("FanhuiFanhui", &MatchWindow::OnBack, "OnCloseButton");
    OnTap("bgbutton", &MatchWindow::CloseEnemy, "CloseEnemy");
    auto bar = Get<ResourceBar>("n100");
    for (int item : {CommonEnum::PVCPoint, CommonEnum::ArenaTicket, CommonEnum::Currency1Id}) bar->Add(item);
}

void MatchWindow::InitData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MatchWindow::OnBack));
    CloseEnemy();
    Pages("state")->SetPage("waiting");
    Get<List>("ListPlayerInfo")->RemoveChildrenToPool();
    if (args && !Arena().isFighting) ArenaDataManage::AskSeries();
}

void MatchWindow::OnShown() {
    PageWindow::OnShown();
    using M = MessageDefine;
    events.On(M::OnPVCDetialInfo_Refresh, this, &MatchWindow::RefreshAll, "MatchWindow.OnPVCDetialInfo_Refresh");
    events.On(M::OnPVCChangeEnemy_Refresh, this, &MatchWindow::OnNewRivals, "MatchWindow.OnPVCChangeEnemy_Refresh");
    events.On(M::OnPVCRewardDailyKill_Refresh, this, &MatchWindow::OnKillReward, "MatchWindow.OnPVCRewardDailyKill_Refresh");
    events.On(M::OnPVCGCPVCGetBoxReward_Refresh, this, &MatchWindow::OnBoxes, "MatchWindow.OnPVCGCPVCGetBoxReward_Refresh");
    events.On(M::OnPVCGCPVCGetGetAllBoxReward_Leave, this, &MatchWindow::Leave, "MatchWindow.OnPVCGCPVCGetGetAllBoxReward_Leave");
    events.On(M::OnPVCShowEnemyDetial, this, &MatchWindow::OnEnemy, "MatchWindow.OnPVCShowEnemyDetial");
    events.On(M::OnPVCGetCheckPointAllBox, this, &MatchWindow::OnAllClaimed, "MatchWindow.OnPVCGetCheckPointAllBox");
    // Asked without a running series, the server would begin one and take its price.
    if (Arena().isFighting) ArenaDataManage::AskSeries();
}

void MatchWindow::Update() {
    if (Get<Component>("btnRefresh")->GetController("state")->Page() == "cd") ShowCoolDown();
}

// --- What it shows

bool MatchWindow::IsOver() const {
    std::string state = Pages("state")->Page();
    return state == "end" || state == "doing";
}

void MatchWindow::RefreshAll() {
    const ArenaDataManage& arena = Arena();
    Pages("state")->SetPage(!arena.SeriesIsOver() ? "interrupt" : arena.winCount ? "end" : "doing");
    Get("games")->SetText(
        arena.SeriesIsOver() ? "" : LocalizedDataTool::GetStringWithFormat("PVC_SCREENINGS", arena.winCount + arena.lostCount + 1));
    Get("integral")->SetText(std::to_string(arena.defense ? arena.defense->score() : 0));
    if (arena.defense) Get("rankIcon")->SetIcon(GradeIcon(arena.defense->score()));
    Get<RewardShowComponent>("rewardShowComponent")->Init(arena);
    Get<KillBoxUI>("cmptKill")->SetInfo();
    OnNewRivals();
}

/// Those who still wait for their fight come first.
void MatchWindow::ShowRivals() {
    auto& enemies = Arena().enemyinfoList;
    std::ranges::stable_sort(enemies, {}, [](const auto& enemy) { return enemy.victory(); });
    Get<List>("ListPlayerInfo")->FromTop().Fill(enemies, [this](Component& item, const auto& enemy) { ShowRival(item, enemy); });
}

void MatchWindow::ShowRival(Component& item, const GameMessage::PVCEnemy& enemy) {
    item.Get<IconPlayerHead>("icon")->Init(enemy.portrait(), enemy.level(), enemy.portraitframe());
    item.Get("name")->SetText(ShownName(enemy.name()));
    item.Get("score")->SetText(std::to_string(enemy.score()));
    item.Get("rankIcon_palyer")->SetIcon(GradeIcon(enemy.score()));
    item.GetController("victory")->SetPage(enemy.victory() ? "victory" : "no");
    item.GetController("state")->SetPage(IsOver() ? "end" : "doing");
    item.Get("receiveButton")->SetClick([this, enemy](EventContext&) { LookAt(enemy, false); });
    item.Get("startButton")->SetClick([this, enemy](EventContext&) { LookAt(enemy, true); });
}

void MatchWindow::OnNewRivals() {
    ShowRivals();
    shownSeconds = -1;
    Get<Component>("btnRefresh")->GetController("state")->SetPage(Arena().enemyRefreshTime < 1 ? "normal" : "cd");
    if (Arena().enemyRefreshTime >= 1) ShowCoolDown();
}

void MatchWindow::ShowCoolDown() {
    auto button = Get<Component>("btnRefresh");
    const int64_t left = Arena().enemyRefreshTime - TimeDataTool::GetCurrentTimeAsLong();
    if (left <= 0) return button->GetController("state")->SetPage("normal");
    if (std::exchange(shownSeconds, left) != left) button->Get("cd")->SetText(TimeDataTool::GetRemainTimeHMS(Arena().enemyRefreshTime));
}

void MatchWindow::OnKillReward() {
    Get<KillBoxUI>("cmptKill")->SetInfo();
}
void MatchWindow::OnBoxes() {
    Get<RewardShowComponent>("rewardShowComponent")->RefreshPVCAllBox(Arena());
}
void MatchWindow::OnAllClaimed() {
    Pages("state")->SetPage("doing");
}

// --- A rival

void MatchWindow::LookAt(const GameMessage::PVCEnemy& enemy, bool fight) {
    if (fight && ServerPVPData::GetPVCFunctionState() == PVPFunctionState::Balance) return ShowWords("PVC_LOCK_TIP1");
    toFight = fight;
    ArenaDataManage::AskEnemy(enemy.guid(), enemy.duan());
}

void MatchWindow::OnEnemy(EventArgs* args) {
    auto* reply = As<ReplyArgs<GameMessage::GameMessage_GCPVCGetEnemyDetailRET>>(args);
    if (!reply || reply->msg.revenge()) return;
    const GameMessage::PVCDefense& enemy = reply->msg.enemydefense();
    if (toFight) {
        UIManager::Instance()->GoToPage(WindowPage::TeamPvcPVESelectionWindow, FightAgainst(enemy));
        return;
    }
    if (!enemy.has_team_detail()) LogSystem::Error("Enemy Info is NULL");
    Get("cmptInformation/name")->SetText(ShownName(enemy.name()));
    Get<DefenceHeroList>("cmptInformation/heroList")->SetDefenceInfo(enemy.team_detail());
    Pages("details")->SetIndex(1);
}

void MatchWindow::CloseEnemy() {
    Pages("details")->SetIndex(0);
}

// --- What the player does

void MatchWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("confrontationPVC");
}

void MatchWindow::OnChangeRivals() {
    bool costs = Get<Component>("btnRefresh")->GetController("state")->Page() == "cd";
    UIManager::Instance()->ShowWarningByIndex(costs ? "PVC_REPICK_WITH_MONEY" : "PVC_REPICK", ArenaDataManage::ChangeEnemies);
}

void MatchWindow::OnGiveUp() {
    UIManager::Instance()->ShowWarningByIndex("PVC_CHALLENGE_FORGIVE", ArenaDataManage::ClaimAll);
}

void MatchWindow::OnCollect() {
    ArenaDataManage::ClaimAll();
}

void MatchWindow::OnBack() {
    if (Pages("details")->Index() == 1) return CloseEnemy();
    if (!IsOver()) return Leave();
    UIManager::Instance()->ShowWarningByIndex("PVC_END_RETURN", ArenaDataManage::ClaimAll);
}

void MatchWindow::Leave() {
    UIManager::Instance()->GoToPage(WindowPage::ArenaWindow, nullptr, false);
}

}  // namespace Orvane
