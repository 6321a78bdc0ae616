/*
 * Takes in the server's answers about claimed missions and opened boxes, and registers the mission
 * windows and a script function for claiming. Each handler stops at an error; otherwise it books
 * what was given, updates the mission list and only then posts the event on which the mission page
 * redraws itself.
 */
#include "missions/mission_replies.h"

#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/mission/server_mission_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "missions/mission_info_window.h"
#include "missions/mission_window.h"
#include "protocol/mission.pb.h"
#include "ui/ui_manager.h"
#include "widgets/bag_check.h"
#include "widgets/reward_windows.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Without a UI manager only the display is left out; the callers book the rewards before they come
// here.
void Show(const rewardsInfo& rewards) {
    if (UIManager::Instance()) Rewards::Show(rewards);
}

void OnCommitMissionRET(const GameMessage_GCCommitMissionRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    if (reply.has_heroattrinfo()) ServerData<ServerHeroData>().Update(reply.heroattrinfo());
    // A mail id means that the rewards went out by mail, so nothing is added to the bag here.
    if (reply.mailid() != 0) {
        if (UIManager::Instance()) UIManager::Instance()->ShowPopWarningByIndex("MISSION_EMAIL_SEND");
    } else {
        // A copy, because the mission points come in a field of their own and are appended as one
        // more item. Bag and reward window then both get the full list.
        rewardsInfo rewards = reply.rewards().normal();
        if (reply.missionpoint() != 0) {
            itemInfo& points = *rewards.add_items();
            points.set_id(CommonEnum::missionPoint);
            points.set_type(ItemSetMsgCtrl::GetItemType(CommonEnum::missionPoint));
            points.set_nums(reply.missionpoint());
        }
        AddReward(rewards);
        Show(rewards);
    }
    auto& list = ServerData<ServerMissionDataList>();
    EventSystem& bus = *EventSystem::Instance();
    for (const activeBoxInfo& box : reply.boxopen()) list.SetBox(box.id(), box.status());
    if (!reply.boxopen().empty()) bus.PostEvent(MessageDefine::OnOpenMissionBoxRET);
    // SetClaimed is evaluated as an argument, before PostEvent runs, so listeners find the list
    // already changed.
    bus.PostEvent(MessageDefine::OnCommitMissionRET, list.SetClaimed(reply.missionid()));
}

void OnOpenMissionBoxRET(const GameMessage_GCOpenMissionBoxRET& reply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    AddReward(reply.rewards().normal());
    Show(reply.rewards().normal());
    // The status has to be set before the event, as the page reads the box states while redrawing.
    ServerData<ServerMissionDataList>().SetBox(reply.boxindex(), ServerMissionDataList::BoxOpen);
    EventSystem::Instance()->PostEvent(MessageDefine::OnOpenMissionBoxRET);
}

}  // namespace

void RegisterMissionReplies(MessageDispatcher& dispatcher) {
    dispatcher.On(OnCommitMissionRET, "GameMessageDispatcher.OnCommitMissionRET");
    dispatcher.On(OnOpenMissionBoxRET, "GameMessageDispatcher.OnOpenMissionBoxRET");
}

void RegisterMissionWindows(UIManager& ui) {
    ui.Register<MissionMainWindow>(WindowPage::MissionWindow);
    ui.Register<MissionInfoWindow>(EnforceWindowPage::MissionGuideInfoWindow);
}

// Scripts claim by id alone; the rewards come from the table, and an id without a row sends
// nothing.
static const auto binding = ScriptModule("Missions")
                                .Function(
                                    "Claim", +[](int id) {
                                        if (const MissionTableData* row = Tables::Get<MissionDataSet>().MissionList.Find(id))
                                            SendMsgRequireCommitMission(id, row->RewardItems());
                                    });

}  // namespace Orvane
