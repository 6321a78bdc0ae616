#include "data/mission/server_mission_data.h"

#include <algorithm>

#include "data/level/server_scene_data.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/mission.pb.h"

namespace Orvane {

using namespace GameMessage;

template <class Infos>
void ServerMissionDataList::Update(const Infos& infos) {
    for (const auto& info : infos) missions[info.id()] = {info.status(), {info.parameters().begin(), info.parameters().end()}};
    NoticeCenter::Instance().SetUpdate();
}

void ServerMissionDataList::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCMissionDataRET& reply) {
            auto& list = ServerData<ServerMissionDataList>();
            list.missions.clear();
            list.boxes.clear();
            for (const auto& box : reply.boxopen()) list.boxes[box.id()] = box.status();
            list.Update(reply.missioninfo());
            EventSystem::Instance()->PostEvent(MessageDefine::OnRequireMissionRET);
        },
        "ServerMissionDataList.InitDataFromServer");
    dispatcher.On(
        [](const GameMessage_GCPushMissionDataRET& push) {
            ServerData<ServerMissionDataList>().Update(push.missioninfo());
            EventSystem::Instance()->PostEvent(MessageDefine::OnPushMissionRET);
        },
        "GameMessageDispatcher.OnPushMissionDataRET");
    dispatcher.On(
        [](const GameMessage_GCActiveBoxInfoPush& push) {
            for (const auto& box : push.boxes()) ServerData<ServerMissionDataList>().boxes[box.id()] = box.status();
            NoticeCenter::Instance().SetUpdate();
        },
        "GameMessageDispatcher.OnActiveBoxInfoPush");
}

int ServerMissionDataList::GetMissionState(int id) const {
    auto found = missions.find(id);
    return found == missions.end() ? static_cast<int>(Waiting) : found->second.status;
}

int ServerMissionDataList::BoxState(int id) const {
    auto found = boxes.find(id);
    return found == boxes.end() ? 0 : found->second;
}

bool ServerMissionDataList::GroupIsLocked(int group) const {
    const GuideMissionTableData* row = Tables::Get<MissionDataSet>().GuideMissionTableList.Find(group);
    auto* hub = ServerDataManager::Instance();
    if (!row || !hub || hub->playerData.Level() < row->unlocklv) return true;
    if (row->unlocklevel && !ServerData<ServerSceneData>().LevelIsFinish(row->unlocklevel, 1)) return true;
    return row->unlockmission && GetMissionState(row->unlockmission) != Claimed;
}

bool ServerMissionDataList::HasOneComplete(Orvane::MissionTypes type, int group) const {
    const auto& table = Tables::Get<MissionDataSet>();
    if (type == Orvane::MissionTypes::Daily && std::ranges::any_of(boxes, [](const auto& box) { return box.second == 2; })) return true;
    if (type == Orvane::MissionTypes::Guide && GroupIsLocked(group)) return false;
    return std::ranges::any_of(missions, [&](const auto& entry) {
        const MissionTableData* row = entry.second.status == Complete ? table.MissionList.Find(entry.first) : nullptr;
        if (!row) return false;
        if (type == Orvane::MissionTypes::Guide) return row->missiontype == static_cast<int>(type) && row->missiongroupid == group;
        return row->missiontype == static_cast<int>(type) ||
               (type == Orvane::MissionTypes::Daily && row->missiontype == static_cast<int>(Orvane::MissionTypes::Weekly));
    });
}

}  // namespace Orvane
