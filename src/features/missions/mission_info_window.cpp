/*
 * Draws a single mission in a window of its own and sends the claim for its reward. SetData keeps
 * the mission from the window's arguments and fills the texts, bar, state page and reward icons; a
 * tap on the reward button closes the window and then sends the request. The rows of the mission
 * page use ShowMission too, so a change to it shows in both places.
 */
#include "missions/mission_info_window.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "data/script_values.h"
#include "engine/convert_tool.h"
#include "engine/game_engine.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "widgets/bag_check.h"
#include "widgets/center_row.h"
#include "widgets/item_icons.h"

namespace Orvane {

static std::string InPlayersWriting(const std::string& words) {
    return GameEngine::Config().ToTraditional ? ChineseStringUtility::Traditionalized(words) : words;
}

void ShowMission(Component& view, const ServerMissionData& mission) {
    if (!mission.missionData) return;
    const MissionTableData& row = *mission.missionData;
    view.Get("name")->SetText(InPlayersWriting(row.name));
    view.Get("missionDes")->SetText(InPlayersWriting(row.des));
    Ref<ProgressBar> bar = view.Get<ProgressBar>("missionProgress");
    // A target of 0 becomes 1, so the bar's maximum stays above zero.
    bar->SetMax(std::max(1, row.targetval));
    bar->SetValue(static_cast<double>(mission.Count()));
}

void MissionInfoWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/FashionPicture", "UIRes/CommonTools"})
        AddPackage(package);
    Build("UIRes/MissionWindow", "GuideMissionInfoWindow");
    OnTap("closeButton", &MissionInfoWindow::CloseSelf, "OnClose");
    OnTap("rewardButton", &MissionInfoWindow::OnClaim, "OnRewardClick");
}

void MissionInfoWindow::SetData(EventArgs* args) {
    auto* given = As<MissionInfoWindowArgs>(args);
    if (!given || !given->mission || !given->mission->missionData) return;
    mission = given->mission;
    ShowMission(*ContentPane(), *mission);
    const MissionTableData& row = *mission->missionData;
    Get("guideDes")->SetText(row.guide_des);
    Get("guideDes2")->SetText(row.guide_des2);
    constexpr int waiting = 3;
    // Waiting has page 3 to itself; another status shows the page one below its number, so status
    // 2 shows page 1.
    Pages("state")->SetIndex(mission->status == ServerMissionDataList::Waiting ? waiting : mission->status - 1);
    IconBase::Fill(*Get<List>("itemShowList"), ClientRewardListTool::GetShowItemList(row.RewardItems()), true, true);
    CenterRow(*Get<List>("itemShowList"));
}

void MissionInfoWindow::OnClaim() {
    // This reference holds the mission for the request below, whatever closing does to the
    // window's own.
    Ref<ServerMissionData> claimed = mission;
    CloseSelf();
    if (claimed && claimed->missionData) SendMsgRequireCommitMission(claimed->id, claimed->missionData->RewardItems());
}

SCRIPT_ARGS(MissionInfoWindowArgs, mission)

}  // namespace Orvane
