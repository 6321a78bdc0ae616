/*
 * Runs the mission page: daily missions with their point boxes, growth missions, and the maps,
 * which it hands to MissionMaps. Server events and tab changes all end in Redraw, which looks at
 * the current page and fills only that one. Both lists draw their rows from the one member shown,
 * so it always has to be replaced before a list gets its count. Claims and box requests only go
 * out from here; the display changes when the replies post their events.
 */
#include "missions/mission_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/item/drop_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "missions/mission_info_window.h"
#include "missions/mission_maps.h"
#include "missions/missions.h"
#include "platform/log.h"
#include "protocol/mission.pb.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "widgets/bag_check.h"
#include "widgets/item_icons.h"
#include "widgets/reward_windows.h"

namespace Orvane {
namespace {

const Rows<ActiveBoxTableData>& Boxes() {
    return Tables::Get<MissionDataSet>().ActiveBoxList;
}

/// A box may hold money that isn't taken beyond a limit: the player reads it instead of losing that.
bool IsFull(int dropBox) {
    const DropBoxTableData* box = Tables::Get<DropDataSet>().dropBoxlist.Find(dropBox);
    if (!box) return false;
    // Only the experience and money tokens are checked, and a maximum of 0 or less means no limit.
    // With a maximum of 1000, holding 1000 stops the opening and 999 doesn't. The first full token
    // ends the search, so one warning appears.
    for (const RewardItem& item : box->showList) {
        if (item.showItem != ConstantDataTool::GetIntVal("exp_token") && item.showItem != ConstantDataTool::GetIntVal("money_token"))
            continue;
        const IItem* row = ItemSetMsgCtrl::GetItemTableData(item.showItem);
        if (!row || row->GetMaxValue() <= 0 || ServerData<ServerBagData>().GetItemCount(item.showItem) < row->GetMaxValue()) continue;
        UIManager::Instance()->ShowPopWarning(
            LocalizedDataTool::GetStringWithFormat("TOKEN_FULL", LocalizedDataTool::GetString(row->GetName())));
        return true;
    }
    return false;
}

// A moment that has passed moves on by one day. If the table's time gives 05:00 today, the result
// at 04:00 is that same moment, and at 06:00 it is 05:00 tomorrow.
TimeDataTool::Moment Tomorrow() {
    TimeDataTool::Moment refresh = TimeDataTool::TransfromStr(ConstantDataTool::GetStrVal("mission_refresh_time"));
    return refresh < TimeDataTool::GetCurrentTime() ? refresh + std::chrono::days(1) : refresh;
}

}  // namespace

// Both are defined here because the header only declares MissionMaps, and the unique_ptr needs the
// complete type to destroy it.
MissionMainWindow::MissionMainWindow() = default;
MissionMainWindow::~MissionMainWindow() = default;

void MissionMainWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture", "UIRes/CommonTools"})
        AddPackage(package);
    Build("UIRes/MissionWindow", "MissionWindow");
    // MissionMaps looks up its components at once, so the content has to be built first.
    maps = std::make_unique<MissionMaps>(*ContentPane());
    Pages("type")->OnChanged(Named(&MissionMainWindow::OnTab, "OnTab"));
    for (const char* name : {"missionList", "growmissionList"}) {
        Ref<List> list = Get<List>(name);
        // A virtual list asks DrawRow for the rows it needs; Redraw merely sets their number.
        list->SetVirtual();
        list->OnDraw(Named(&MissionMainWindow::DrawRow, "DrawRow"));
    }
    OnTap("returnButton", &MissionMainWindow::OnBack, "OnReturnButton");
    OnTap("backToMain", &MissionMainWindow::OnHome, "OnBackToMain");
    for (const ActiveBoxTableData& box : Boxes()) {
        std::string number = std::to_string(box.id);
        if (!ContentPane()->Find<Object>("activeBox" + number)) {
            LogSystem::Warn("can't find box {0}", number);
            continue;
        }
        Get("activeBox" + number)->SetClick([this, id = box.id](EventContext&) { OnBox(id); });
        Get("activeValue" + number)->SetText(std::to_string(box.costactivevalue));
        // Each box found overwrites the maximum and the last one stays, so the rows have to rise
        // in cost: 20, 60 and 100 leave 100.
        Get<ProgressBar>("ActiveProgressBar")->SetMax(box.costactivevalue);
    }
}

void MissionMainWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::OnRequireMissionRET, MessageDefine::OnCommitMissionRET, MessageDefine::OnOpenMissionBoxRET,
                       MessageDefine::OnPushMissionRET, MessageDefine::OnAttrRefresh})
        events.On(event, this, &MissionMainWindow::Redraw, "MissionMainWindow.UpdateMission");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MissionMainWindow::OnBack));
    RegNoticeDot(Get<Component>("everydayButton").Get(), LDotDailyMission);
    RegNoticeDot(Get<Component>("growupButton").Get(), LDotGrowMission);
    RegNoticeDot(Get<Component>("guideButton").Get(), LDotGuideMission);
    // Each card's dot is bound to its group id, so it can light for that group alone.
    maps->EachCard([this](Component& card, int group) { RegNoticeDot(&card, LDotGuideIndex, {group}); });
    SetUpdateNotice();
}

void MissionMainWindow::InitData(EventArgs*) {
    Pages("type")->SetIndex(0);
    untilTomorrow = std::make_unique<RemainTimeCounter>(Get("countDown"), Tomorrow(), true, 1.0f);
    // The list needs its rows before it is scrolled to the top below.
    Redraw();
    for (const char* name : {"missionList", "growmissionList"}) Get<List>(name)->ScrollToView(0);
}

void MissionMainWindow::Update() {
    // The counter doesn't exist before InitData, and it is advanced only while the first page is
    // open.
    if (untilTomorrow && Pages("type")->Index() == 0) untilTomorrow->Update();
}

void MissionMainWindow::OnTab() {
    Redraw();
}

void MissionMainWindow::Redraw() {
    if (!ServerDataManager::Instance()) return;
    std::string page = Pages("type")->Page();
    if (page == "guide") return maps->ShowIndex();
    if (page == "guideInfo") return maps->ShowMap();
    bool day = page == "day";
    if (day) ShowDay();
    // This comes before SetItemCount, since the list may call DrawRow from there. Any page that
    // isn't named day here counts as growth.
    shown = Missions().Shown(day ? MissionTypes::Daily : MissionTypes::Growth);
    Get<List>(day ? "missionList" : "growmissionList")->SetItemCount(static_cast<int>(shown.size()));
    SetUpdateNotice();
}

void MissionMainWindow::ShowDay() {
    // Mission points are an item in the bag; the reply to a claim adds them there, and the next
    // redraw shows them.
    int64_t points = ServerData<ServerBagData>().GetItemCount(CommonEnum::missionPoint);
    Get("activeValue")->SetText(std::to_string(points));
    Get<ProgressBar>("ActiveProgressBar")->SetValue(static_cast<double>(points));
    ShowBoxes();
}

void MissionMainWindow::ShowBoxes() {
    for (const ActiveBoxTableData& row : Boxes()) {
        Ref<Component> box = ContentPane()->Find<Component>("activeBox" + std::to_string(row.id));
        if (!box) continue;
        int state = Missions().BoxState(row.id);
        box->SetVisible(state != ServerMissionDataList::BoxLocked);
        // Indexed by the box state: 0 and 1 show page 1, 2 shows page 0 and 3 shows page 2. Any
        // other state leaves the page as it is.
        constexpr int pages[] = {1, 1, 0, 2};
        if (state >= 0 && state < static_cast<int>(std::size(pages))) box->GetController("state")->SetIndex(pages[state]);
    }
}

void MissionMainWindow::DrawRow(int index, Component& row) {
    // The list out of view keeps its old count. If it had 12 rows and shown now holds 5, requests
    // for rows 5 to 11 end here.
    if (index >= static_cast<int>(shown.size())) return;
    const ServerMissionData& mission = *shown[static_cast<size_t>(index)];
    ShowMission(row, mission);
    row.GetController("state")->SetIndex(mission.status - 1);
    IconBase::Fill(*row.Get<List>("itemList"), ClientRewardListTool::GetShowItemList(mission.missionData->RewardItems()), true, true);
    // Id and table row are captured by themselves, because shown is replaced on each redraw and a
    // reference into it could dangle.
    row.Get("rewardButton")->SetClick([id = mission.id, row = mission.missionData](EventContext&) {
        SendMsgRequireCommitMission(id, row->RewardItems());
    });
}

void MissionMainWindow::OnBox(int id) {
    const ActiveBoxTableData* row = Boxes().Find(id);
    int state = Missions().BoxState(id);
    if (!row || state == ServerMissionDataList::BoxLocked) return;
    // A box that isn't ready only shows what it holds. A ready one is asked for once no token is
    // full, and its state changes with the reply.
    if (state != ServerMissionDataList::BoxReady) return Rewards::ShowBox(row->dropbox);
    if (IsFull(row->dropbox)) return;
    GameMessage::GameMessage_CGOpenMissionBox request;
    request.set_boxindex(id);
    AskOnce(request);
}

// Serves the return button and the backward call alike: from a map it leads to the cards, from
// elsewhere out of the window.
void MissionMainWindow::OnBack() {
    if (Pages("type")->Page() == "guideInfo") return Pages("type")->SetPage("guide");
    UIManager::Instance()->OpenBackWindowPage(this);
}

void MissionMainWindow::OnHome() {
    UIManager::Instance()->BackMainCity();
}

}  // namespace Orvane
