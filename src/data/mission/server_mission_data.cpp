/*
 * Keeps the player's missions and boxes as the server reports them and answers what pages, scripts
 * and notice marks ask about them. The handlers set up by Register write into the one list that
 * ServerData holds, then post an event. Update changes the entries, sorts what changed by kind
 * into the event's arguments and raises NoticeCenter's flag, so red dots are asked again later and
 * not during the message. The readers work on the same maps and rely on them holding no empty Ref.
 */
#include "data/mission/server_mission_data.h"

#include <algorithm>
#include <tuple>

#include "data/notice/notice_center.h"
#include "data/script_values.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "platform/log.h"
#include "protocol/mission.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

// Asked for Daily, a weekly mission counts too; asked for Weekly, a daily one does not. A mission
// without a table row is of no kind.
bool Is(const ServerMissionData& mission, Orvane::MissionTypes type) {
    if (!mission.missionData) return false;
    auto own = static_cast<Orvane::MissionTypes>(mission.missionData->missiontype);
    return own == type || (type == Orvane::MissionTypes::Daily && own == Orvane::MissionTypes::Weekly);
}

}  // namespace

ServerMissionData::ServerMissionData(int id) : id(id), missionData(Tables::Get<MissionDataSet>().MissionList.Find(id)) {}

// Called once for each mission of a batch, so flags are added with |= and never reset. A weekly
// mission sets dailyChanged through Is. Guide missions are handed over themselves, as their pages
// need to know which ones changed.
void ServerMissionDataList::Take(const Ref<ServerMissionData>& mission, UpdateMissionRETEventAgs& changed) {
    changed.dailyChanged |= Is(*mission, Orvane::MissionTypes::Daily);
    changed.grownChanged |= Is(*mission, Orvane::MissionTypes::Growth);
    changed.activityChanged |= Is(*mission, Orvane::MissionTypes::Activity);
    if (Is(*mission, Orvane::MissionTypes::Guide)) changed.guideChanged.push_back(mission);
}

template <class Infos>
std::shared_ptr<UpdateMissionRETEventAgs> ServerMissionDataList::Update(const Infos& infos) {
    auto changed = std::make_shared<UpdateMissionRETEventAgs>();
    for (const auto& info : infos) {
        // The lookup inserts an empty Ref for a new id, and the next line must fill it, since
        // readers use the entries without a check. A known mission is changed in place, so whoever
        // holds its Ref sees the new state.
        Ref<ServerMissionData>& mission = missions[info.id()];
        if (!mission) mission = new ServerMissionData(info.id());
        // It is kept all the same: GetMissionState still answers for it, but Shown, InGroup and
        // the event's arguments leave it out.
        if (!mission->missionData) LogSystem::Warn("{0} have no data", info.id());
        mission->status = info.status();
        mission->parameters.assign(info.parameters().begin(), info.parameters().end());
        Take(mission, *changed);
    }
    // Raised even for an empty batch, which matters to the full reply: it may have brought nothing
    // but boxes.
    NoticeCenter::Instance().SetUpdate();
    return changed;
}

void ServerMissionDataList::Register(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCMissionDataRET, GameMessage_GCPushMissionDataRET, GameMessage_GCActiveBoxInfoPush>();
    dispatcher.On(
        [](const GameMessage_GCMissionDataRET& reply) {
            // A failed reply changes nothing and posts no event.
            if (reply.result() != 0) return;
            auto& list = ServerData<ServerMissionDataList>();
            for (const auto& box : reply.boxopen()) list.boxes[box.id()] = box.status();
            // A reply with missions replaces the whole list, so missions it doesn't name
            // disappear; one without any keeps the old list. Boxes are merged in both cases. Refs
            // taken before the clearing stay valid but no longer follow the server, because Update
            // makes new objects.
            if (!reply.missioninfo().empty()) list.missions.clear();
            list.Update(reply.missioninfo());
            EventSystem::Instance()->PostEvent(MessageDefine::OnRequireMissionRET);
        },
        "GameMessageDispatcher.OnMissionRefresh");
    dispatcher.On(
        [](const GameMessage_GCPushMissionDataRET& push) {
            // A push is merged into the list: missions it doesn't name stay as they are.
            if (push.missioninfo().empty()) return;
            EventSystem::Instance()->PostEvent(MessageDefine::OnPushMissionRET,
                                               ServerData<ServerMissionDataList>().Update(push.missioninfo()));
        },
        "GameMessageDispatcher.OnPushMissionDataRET");
    dispatcher.On(
        [](const GameMessage_GCActiveBoxInfoPush& push) {
            for (const auto& box : push.boxes()) ServerData<ServerMissionDataList>().SetBox(box.id(), box.status());
            EventSystem::Instance()->PostEvent(MessageDefine::OnOpenMissionBoxRET);
        },
        "GameMessageDispatcher.OnOpenMissionBoxInfoRet");
}

// An unknown id looks the same as a mission that is Waiting.
int ServerMissionDataList::GetMissionState(int id) const {
    auto found = missions.find(id);
    return found == missions.end() ? static_cast<int>(Waiting) : found->second->status;
}

int ServerMissionDataList::BoxState(int id) const {
    auto found = boxes.find(id);
    return found == boxes.end() ? static_cast<int>(BoxLocked) : found->second;
}

// Sorts by status downwards, then by priority, group and id upwards. Complete with priority 9
// gives (-3, 9, ...) and so comes before Doing with priority 1, (-2, 1, ...). Claimed ones come
// after both. The id settles ties, so the order doesn't depend on how the list was before.
bool ServerMissionDataList::Order(const Ref<ServerMissionData>& a, const Ref<ServerMissionData>& b) {
    auto key = [](const ServerMissionData& mission) {
        const MissionTableData* row = mission.missionData;
        return std::tuple(-mission.status, row ? row->showpriority : -1, row ? row->missiongroupid : -1, mission.id);
    };
    return key(*a) < key(*b);
}

ServerMissionDataList::List ServerMissionDataList::Shown(Orvane::MissionTypes type) const {
    List shown;
    for (const auto& [id, mission] : missions)
        if (mission->status != Waiting && Is(*mission, type)) shown.push_back(mission);
    std::ranges::sort(shown, Order);
    return shown;
}

// Members come in ascending id, the map's order, and include those still Waiting.
ServerMissionDataList::List ServerMissionDataList::InGroup(int group) const {
    List members;
    for (const auto& [id, mission] : missions)
        if (mission->missionData && mission->missionData->missiongroupid == group) members.push_back(mission);
    return members;
}

// Counts rewards already taken, not those ready: a group with the states 1, 1 and 3 gives 2.
int ServerMissionDataList::CompleteCount(int group) const {
    return static_cast<int>(std::ranges::count(InGroup(group), static_cast<int>(Claimed), &ServerMissionData::status));
}

// A group without a row counts as locked, as does every group while there is no hub. Reaching the
// level is enough: with unlocklv 10, level 9 is locked and level 10 is open.
bool ServerMissionDataList::IsLevelLock(int group) const {
    const GuideMissionTableData* row = Tables::Get<MissionDataSet>().GuideMissionTableList.Find(group);
    auto* hub = ServerDataManager::Instance();
    return !row || !hub || hub->playerData.Level() < row->unlocklv;
}

// The earlier mission must be Claimed; Complete is not enough. An unlockmission of 0 asks for
// nothing. A missing row gives false here, but GroupIsLocked still holds because IsLevelLock
// catches it.
bool ServerMissionDataList::IsPreMissionLock(int group) const {
    const GuideMissionTableData* row = Tables::Get<MissionDataSet>().GuideMissionTableList.Find(group);
    return row && row->unlockmission && GetMissionState(row->unlockmission) != Claimed;
}

// The group matters for guide missions alone, and a locked group never reports anything. Daily is
// also true when no mission is Complete but some box is BoxReady.
bool ServerMissionDataList::HasOneComplete(Orvane::MissionTypes type, int group) const {
    auto ready = [](const Ref<ServerMissionData>& mission) { return mission->status == Complete; };
    if (type == Orvane::MissionTypes::Guide) return !GroupIsLocked(group) && std::ranges::any_of(InGroup(group), ready);
    return std::ranges::any_of(Shown(type), ready) ||
           (type == Orvane::MissionTypes::Daily && std::ranges::any_of(boxes, [](const auto& box) { return box.second == BoxReady; }));
}

// Posts no event itself: the caller gets the arguments for that. An id not in the list is added,
// so that its claimed state isn't lost. The parameters stay as they were.
std::shared_ptr<UpdateMissionRETEventAgs> ServerMissionDataList::SetClaimed(int id) {
    Ref<ServerMissionData>& mission = missions[id];
    if (!mission) mission = new ServerMissionData(id);
    mission->status = Claimed;
    auto changed = std::make_shared<UpdateMissionRETEventAgs>();
    Take(mission, *changed);
    NoticeCenter::Instance().SetUpdate();
    return changed;
}

void ServerMissionDataList::SetBox(int id, int state) {
    boxes[id] = state;
    NoticeCenter::Instance().SetUpdate();
}

namespace {

/// Scripts see the row by its id.
template <auto Column>
int Of(ServerMissionData& mission) {
    // The column is a template argument, so each use becomes a plain function without captures
    // that can be bound directly. Without a row the answer is -1.
    return mission.missionData ? mission.missionData->*Column : -1;
}

const auto missionBinding = ScriptClass<ServerMissionData>("ServerMissionData")
                                .Property(
                                    "missionInfo",
                                    +[](ServerMissionData& mission) -> MessagePtr {
                                        // Built anew at each reading, so a script that changes it
                                        // doesn't change the mission. It carries the mission's own
                                        // id even where GetId gives -1 for want of a row.
                                        auto info = std::make_shared<missionTinyInfo>();
                                        info->set_id(mission.id);
                                        info->set_status(mission.status);
                                        for (int64_t one : mission.parameters) info->add_parameters(one);
                                        return info;
                                    })
                                .Property("missionData", Of<&MissionTableData::id>)
                                .Method("GetId", Of<&MissionTableData::id>)
                                .Method("GetMissionType", Of<&MissionTableData::missiontype>)
                                .Method("GetMissionPriority", Of<&MissionTableData::showpriority>)
                                .Method("GetMissionGroupId", Of<&MissionTableData::missiongroupid>)
                                .Method(
                                    "GetMissionState", +[](ServerMissionData& mission) { return mission.status; });

const auto listBinding = ScriptModule("ServerMissionDataList")
                             .Function(
                                 "GetMissionState", +[](int id) { return ServerData<ServerMissionDataList>().GetMissionState(id); })
                             .Function(
                                 "BoxState", +[](int id) { return ServerData<ServerMissionDataList>().BoxState(id); })
                             .Function(
                                 "InGroup", +[](int group) { return ServerData<ServerMissionDataList>().InGroup(group); });

}  // namespace

SCRIPT_ARGS(UpdateMissionRETEventAgs, dailyChanged, grownChanged, activityChanged, guideChanged)

}  // namespace Orvane
