/*
 * Runs the arena's main page. On being shown it subscribes to the arena's events, asks the server
 * for the standing and the coaches, and meanwhile draws what is already stored. Replies do not
 * hand their data to the page: they reach it as refresh events, and it reads ArenaDataManage, the
 * bag and the teams again. Several events only set a dirty flag, which Update turns into one
 * redraw. The buttons lead on to other pages and windows, and both ways into a series are barred
 * while points are counted.
 */
#include "arena/arena_window.h"

#include <fmt/format.h>

#include "arena/arena_data.h"
#include "arena/kill_box.h"
#include "data/arena/arena_tables.h"
#include "data/constant_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/pvp/rank_args.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "data/shop/shop_window_args.h"
#include "data/short_words.h"
#include "data/team/team_args.h"
#include "platform/clock.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/lineup.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// Coaches become ready by the clock alone, so their number is counted again after this time even
// if no message comes.
constexpr double countEvery = 30;  ///< seconds
constexpr Color enoughColor{255, 255, 255, 255}, notEnoughColor{255, 110, 96, 255};

ArenaDataManage& Arena() {
    return ServerData<ArenaDataManage>();
}

/// While the points are counted, nobody fights.
bool Counting() {
    // Asking has a visible effect: in the Balance state it also tells the player why. Call it only
    // in answer to a tap.
    if (ServerPVPData::GetPVCFunctionState() != PVPFunctionState::Balance) return false;
    ShowWords("PVC_LOCK_TIP1");
    return true;
}

}  // namespace

void ArenaWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/UserHeadIcon", "UIRes/CommonTools", "UIRes/GodBeastIcon",
                                "UIRes/SkillIcon", "UIRes/EquipIcon"})
        AddPackage(package);
    Build("UIRes/ArenaWindow", "ArenaWindow");
    OnTap("helpBtn", &ArenaWindow::OnHelp, "OpenHelpWindow");
    OnTap("FanhuiFanhui", &ArenaWindow::OnClose, "OnCloseButton");
    OnTap("btnShop", &ArenaWindow::OnShop, "OnShopClick");
    OnTap("btnRank", &ArenaWindow::OnRank, "OnRankClick");
    OnTap("defenceButton", &ArenaWindow::OnRecords, "OnDefenceClick");
    OnTap("levelinfo", &ArenaWindow::OnGrades, "OnLevelInfoClick");
    OnTap("btnAdjust", &ArenaWindow::OnAdjust, "OnAdjustClick");
    OnTap("trainButton", &ArenaWindow::OnTrain, "OnTrainClick");
    OnTap("startButton", &ArenaWindow::OnStart, "OnStartClick");
    OnTap("continueButton", &ArenaWindow::OnContinue, "OnContinueClick");
    // Pairs a button with the animation placed in its "spine" child; a new entry needs such a
    // child in the layout.
    for (const auto& [button, spine] : {std::pair{"btnShop", "UIICON_pvc2"}, {"btnRank", "UIICON_pvc3"}, {"trainButton", "UIICON_pvc1"}})
        UITool::CreateUISpine(spine, *Get<Graph>(std::string(button) + "/spine"), false, true);
    auto bar = Get<ResourceBar>("resBar");
    for (int item : {CommonEnum::PVCPoint, CommonEnum::ArenaTicket, CommonEnum::Currency1Id}) bar->Add(item);
}

/// Only from a fight, or its preparation, the player comes back to the coaches.
void ArenaWindow::InitData(EventArgs*) {
    if (std::exchange(Arena().IsOpenTrainWindow, false)) UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::CoachWindow);
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &ArenaWindow::OnClose));
}

void ArenaWindow::OnShown() {
    PageWindow::OnShown();
    using M = MessageDefine;
    // The first answer has to switch the page out of its initial state, so it is handled at once;
    // the events that just call MarkDirty wait for the next Update.
    events.On(M::OnPVCGetBaseInfo_Refresh, this, &ArenaWindow::OnGetBaseInfo, "ArenaWindow.OnGetBaseInfo");
    events.On(M::OnPVCChangeDefineTeamInfo_Refresh, this, &ArenaWindow::MarkDirty, "ArenaWindow.OnGetDefenceTeamInfo");
    events.On(M::OnPVCRewardDailyKill_Refresh, this, &ArenaWindow::MarkDirty, "ArenaWindow.OnGetKillBoxInfo");
    events.On(M::OnPVCGetTrainInfoFightResult_Refresh, this, &ArenaWindow::MarkDirty, "ArenaWindow.OnGetTrainFightResult");
    events.On(M::OnPVCGetTrainInfo_Refresh, this, &ArenaWindow::RefreshTrain, "ArenaWindow.OnGetTrainInfo");
    events.On(M::OnBuyStaminaRET, this, &ArenaWindow::RefreshChallenge, "ArenaWindow.OnBuyStaminaRET");
    // Asked only after subscribing, so that the answers find their listeners.
    ArenaDataManage::AskBaseInfo();
    ArenaDataManage::AskCoaches();
    RefreshUI();
    if (Arena().IsOpenTrainWindow) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::CoachWindow, nullptr, true);
}

void ArenaWindow::Update() {
    // The flag is cleared before the redraw, so a mark set during it is kept for the next Update.
    if (std::exchange(_isDirty, false)) RefreshUI();
    // The daily wins and their reward belong to the day, so the server is asked again when it
    // turns.
    if (newDay.HasCome()) ArenaDataManage::AskBaseInfo();
    // Measured from the last count, whoever caused it: after a count at 100 the next one comes
    // with the first Update past 130.
    if (Clock::Now() - counted > countEvery) RefreshTrain();
}

void ArenaWindow::OnGetBaseInfo() {
    // The layout's "yes" page stands for a standing that has arrived; the redraw then fills it.
    Pages("init")->SetPage("yes");
    RefreshUI();
}

// --- What it shows

void ArenaWindow::RefreshUI() {
    ShowGrade();
    Get<KillBoxUI>("killBox")->SetInfo();
    // Without a stored defence team the heads keep what they showed.
    if (const Team* team = ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::PvcDefense))
        Get<DefenceHeroList>("defenseHead")->SetDefenceInfo(*team);
    RefreshTrain();
    RefreshChallenge();
}

void ArenaWindow::ShowGrade() {
    auto shown = Get<List>("listBox");
    const PVCClassTableData* grade = Arena().Grade();
    // Without a grade the reward icons go back to the pool, and the texts of the level stay
    // untouched.
    if (!grade) return shown->RemoveChildrenToPool();
    Get("cmptLevel/title")->SetText(Describe(grade->classname));
    Get("cmptLevel/icon")->SetIcon(UITool::GetDuanIcon(grade->classicon));
    // The defence can be dereferenced here because Grade returns null whenever it is missing.
    Get("cmptLevel/score")->SetText(std::to_string(Arena().defense->score()));
    const auto* rewards = ArenaDataManage::GetRewardList(*grade);
    // Rewards missing from the tables become an empty list, so the icons of an earlier grade do
    // not linger.
    IconBase::Fill(*shown, rewards ? ClientRewardListTool::GetShowItemList(*rewards) : ClientRewardListTool::Items(), true, true);
}

void ArenaWindow::RefreshTrain() {
    // Restarts the interval that Update checks, so a refresh caused by an event also postpones the
    // timed one.
    counted = Clock::Now();
    int waiting = Arena().GetFightRobotNum();
    for (const char* part : {"trainButton/back", "trainButton/num"}) Get(part)->SetVisible(waiting > 0);
    Get("trainButton/num")->SetText(std::to_string(waiting));
}

// Shows tickets held against tickets needed. With 3 needed, 2 gives "2/3" in the warning colour
// and 3 gives "3/3" in white.
void ArenaWindow::RefreshChallenge() {
    const int64_t tickets = ServerData<ServerBagData>().GetItemCount(CommonEnum::ArenaTicket);
    const int need = ArenaDataManage::TicketNeed();
    if (const IItem* row = ItemSetMsgCtrl::GetItemTableData(CommonEnum::ArenaTicket))
        Get("ticketIcon")->SetIcon(Package::ItemUrl("MaterialIcon", row->GetIcon()));
    Get("ticketCount")->SetText(fmt::format("{}/{}", tickets, need));
    Get("ticketCount")->SetColor(tickets < need ? notEnoughColor : enoughColor);
    // Index 1 is for a running series, 0 for none, which decides between continuing and starting.
    Pages("button")->SetIndex(Arena().isFighting ? 1 : 0);
}

// --- Where it leads

void ArenaWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("confrontationPVC");
}
void ArenaWindow::OnClose() {
    UIManager::Instance()->GoToPage(WindowPage::PVPChooseWindow, nullptr, false);
}
void ArenaWindow::OnShop() {
    UIManager::Instance()->GoToPage(WindowPage::ShopWindow, std::make_shared<ShopWindowArgs>(ConstantDataTool::GetIntVal("pvc_shop_id")));
}
void ArenaWindow::OnRecords() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ArenaDefenceInfoWindow);
}
void ArenaWindow::OnGrades() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ArenaDuanInfoWindow);
}

void ArenaWindow::OnRank() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::RankingListWindow,
                                             std::make_shared<RankWindArgs>(GameMessage::RANK_LIST_PVC));
}

void ArenaWindow::OnAdjust() {
    // The tag tells the team editor that the defence is being changed, not the team that attacks.
    auto args = std::make_shared<TeamToEditorMsgArgs>();
    args->tag = TeamTag::PvcDefense;
    args->openType = OpenType::PVCHero;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::TeamEditWindow, args);
}

void ArenaWindow::OnTrain() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::CoachWindow);
}

/// With arguments the page begins a series, without them it goes on with the one that runs.
void ArenaWindow::OnStart() {
    if (Counting()) return;
    // Checked before the page changes, since beginning a series on the next page costs the
    // tickets.
    if (!CheckMaterialIsFull(CommonEnum::ArenaTicket, ArenaDataManage::TicketNeed(), true)) return ShowWords("PVC_SHORTAGE_OF_TICKETS");
    UIManager::Instance()->GoToPage(WindowPage::MatchWindow, std::make_shared<WinPageArgs>());
}

void ArenaWindow::OnContinue() {
    // No ticket check here: the running series was paid for when it began.
    if (!Counting()) UIManager::Instance()->GoToPage(WindowPage::MatchWindow);
}

}  // namespace Orvane
