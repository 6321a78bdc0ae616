#include "arena/defence_info_window.h"

#include "arena/arena_data.h"
#include "data/arena/arena_args.h"
#include "data/player_brief.h"
#include "data/server_data.h"
#include "data/time_data_tool.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/lineup.h"
#include "widgets/player_head.h"

namespace Orvane {
namespace {

int64_t revenge = 0;  ///< the attack whose author the server is asked for

}  // namespace

void ArenaDefenceInfoWindow::OnInit() {
    for (const char* package : {"UIRes/UserHeadIcon", "UIRes/HeroIcon", "UIRes/PlayerHeadIcon"}) AddPackage(package);
    Build("UIRes/ArenaWindow", "DefenceInfoWindow");
    OnTap("btnClose", &ArenaDefenceInfoWindow::CloseSelf, "OnCloseWindow");
    auto list = Get<List>("defenceInfoList");
    list->SetVirtual();
    list->OnDraw(Named(&ArenaDefenceInfoWindow::RenderListItem, "RenderListItem"));
}

void ArenaDefenceInfoWindow::OnShown() {
    events.On(MessageDefine::OnPVCGetRecord_Refresh, this, &ArenaDefenceInfoWindow::RefreshUI, "ArenaDefenceInfoWindow.OnGetRecord");
    events.On(MessageDefine::OnPVCShowEnemyDetial, this, &ArenaDefenceInfoWindow::OnGetEnemyDetail,
              "ArenaDefenceInfoWindow.OnGetEnemyDetail");
    RefreshUI();
    ArenaDataManage::AskRecords();
    ArenaDataManage::AskBaseInfo();
    OpenAnim();
}

void ArenaDefenceInfoWindow::RefreshUI() {
    const auto& records = ServerData<ArenaDataManage>().RecordList;
    Pages("state")->SetPage(records.empty() ? "empty" : "normal");
    Get<List>("defenceInfoList")->SetItemCount(static_cast<int>(records.size()));
    Get<List>("defenceInfoList")->RefreshList();
}

void ArenaDefenceInfoWindow::RenderListItem(int index, Component& item) {
    const auto& records = ServerData<ArenaDataManage>().RecordList;
    auto* row = dynamic_cast<DenfenceInfoItem*>(&item);
    if (row && static_cast<size_t>(index) < records.size()) row->SetInfo(records[static_cast<size_t>(index)]);
}

void ArenaDefenceInfoWindow::OnGetEnemyDetail(EventArgs* args) {
    auto* reply = As<ReplyArgs<GameMessage::GameMessage_GCPVCGetEnemyDetailRET>>(args);
    if (!reply || !reply->msg.revenge()) return;
    CloseSelf();
    UIManager::Instance()->GoToPage(WindowPage::TeamPvcPVESelectionWindow, FightAgainst(reply->msg.enemydefense(), revenge));
}

void DenfenceInfoItem::SetInfo(const GameMessage::PVCRecord& record) {
    recordData = record;
    const GameMessage::PVCAttack& attacker = recordData.attackinfo();
    Get<IconPlayerHead>("playerInfo/icon")->Init(attacker.portrait(), attacker.level(), attacker.portraitframe());
    Get("playerInfo/name")->SetText(ShownName(attacker.name()));
    Get("num")->SetText(std::to_string(attacker.score()));
    Get<DefenceHeroList>("heroList")->SetDefenceInfo(attacker);
    GetController("type")->SetIndex(attacker.victory() ? 0 : 1);
    GetController("Counterattack")->SetIndex(recordData.revenge());
    Get("counterAttackBtn")->SetClick([this](EventContext&) {
        revenge = recordData.guid();
        ArenaDataManage::AskEnemy(recordData.attackinfo().playerguid(), recordData.attackinfo().duan(), revenge);
    });
    shownMinute = -1;
    ShowTime();
    WantUpdate();
}

void DenfenceInfoItem::OnUpdate() {
    ShowTime();
}

void DenfenceInfoItem::ShowTime() {
    const int64_t passed = TimeDataTool::GetCurrentTimeAsLong() - recordData.time();
    if (std::exchange(shownMinute, passed / 60) != passed / 60)
        Get("time")->SetText(TimeDataTool::GetTimeStr(std::max<int64_t>(passed, 1)));
}

}  // namespace Orvane
