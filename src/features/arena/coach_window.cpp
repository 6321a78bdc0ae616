#include "arena/coach_window.h"

#include "arena/arena_data.h"
#include "data/arena/arena_args.h"
#include "data/arena/arena_tables.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/time_data_tool.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/lineup.h"
#include "widgets/player_head.h"
#include "widgets/resource_bar.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

enum State { StateReady, StatePrepare, StateLock };

}  // namespace

void CoachWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/UserHeadIcon", "UIRes/PlayerHeadIcon", "UIRes/PublicUI", "UIRes/MaterialIcon"})
        AddPackage(package);
    Build("UIRes/ArenaWindow", "CoachWindow");
    OnTap("closeButton", &CoachWindow::OnCloseButton, "OnCloseButton");
}

void CoachWindow::OnShown() {
    events.On(MessageDefine::OnPVCGetTrainInfo_Refresh, this, &CoachWindow::RefreshUI, "CoachWindow.OnGetTrainInfo");
    ArenaDataManage::AskCoaches();
    OpenAnim();
}

void CoachWindow::SetData(EventArgs*) {
    open = true;
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &CoachWindow::OnCloseButton));
    RefreshUI();
    Get<List>("playerList")->FromTop();
}

void CoachWindow::RefreshUI() {
    Get<List>("playerList")->Fill(ServerData<ArenaDataManage>().TrainInfoList, &TrainItem::SetInfo);
}

/// Whatever has closed it: only a fight with a coach leads back to the list.
void CoachWindow::UnRegisterEvent() {
    if (std::exchange(open, false)) ServerData<ArenaDataManage>().IsOpenTrainWindow = false;
}

void CoachWindow::OnCloseButton() {
    Tips::Close();
    CloseSelf();
}

void TrainItem::SetInfo(const GameMessage::PVCTrain& coach) {
    _trainServerData = coach;
    const GameMessage::TrainEnemy& enemy = coach.enemy();
    Get("playerInfo/name")->SetText(ShownName(enemy.name()));
    Get<IconPlayerHead>("playerInfo/icon")->Init(enemy.portrait(), enemy.level(), enemy.portraitframe());
    SetReward();
    Get<DefenceHeroList>("heroList")->SetDefenceInfo(coach.team_detail());
    Get("startButton")->SetClick([this](EventContext&) { OnClickPvcStart(); });
    shownSeconds = -1;
    UpdateCountDown();
    WantUpdate();
}

/// A coach whom the table lacks brings nothing to show.
void TrainItem::SetReward() {
    const PVCTrainTableData* row = Tables::Get<PVCTrainDataSet>().PVCTrainList.Find(_trainServerData.trainid());
    auto show = [this](const char* place, int item, int count) {
        Get(place)->SetVisible(item >= 1);
        if (item >= 1) Get<ResourcesComponent>(place)->Init(item, count);
    };
    show("reward001", row ? row->npcreward : 0, row ? row->npcreward_qty : 0);
    show("reward002", row ? row->npcreward2 : 0, row ? row->npcreward_qty2 : 0);
    GetController("awardType")->SetIndex(row && row->npcreward >= 1 && row->npcreward2 >= 1 ? 1 : 0);
}

void TrainItem::OnUpdate() {
    if (GetController("state")->Index() == StatePrepare) UpdateCountDown();
}

void TrainItem::UpdateCountDown() {
    const int64_t left = _trainServerData.resettime() - TimeDataTool::GetCurrentTimeAsLong();
    GetController("state")->SetIndex(!_trainServerData.unlock() ? StateLock : left > 0 ? StatePrepare : StateReady);
    if (std::exchange(shownSeconds, left) != left)
        Get("refreshCountDown")->SetText(left > 0 ? TimeDataTool::GetRemainTimeHMS(_trainServerData.resettime()) : "");
}

void TrainItem::OnClickPvcStart() {
    if (GetController("state")->Index() != StateReady) return;
    auto args = std::make_shared<ArenaFightArgs>();
    if (_trainServerData.has_team_detail())
        args->enemy = std::make_shared<const GameMessage::TeamDetailInfo>(_trainServerData.team_detail());
    args->enemyName = ShownName(_trainServerData.enemy().name());
    args->trainId = _trainServerData.trainid();
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::CoachWindow);
    ServerData<ArenaDataManage>().IsOpenTrainWindow = true;
    UIManager::Instance()->GoToPage(WindowPage::TeamPvcPVESelectionWindow, args);
}

}  // namespace Orvane
