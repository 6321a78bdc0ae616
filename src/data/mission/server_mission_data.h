#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "data/mission/mission_table.h"
#include "engine/event_system.h"
#include "platform/ref.h"

namespace Orvane {

class MessageDispatcher;

/// One of the player's missions.
class ServerMissionData final : public RefCounted {
public:
    explicit ServerMissionData(int id);

    const int id;
    const MissionTableData* const missionData;  ///< none for one that the tables don't know
    int status = 0;                             ///< a ServerMissionDataList::State
    std::vector<int64_t> parameters;            ///< how far it is; the first is the count

    int64_t Count() const { return parameters.empty() ? 0 : parameters.front(); }
};

/// What has changed, so that a page draws only that anew.
struct UpdateMissionRETEventAgs final : EventArgs {
    bool dailyChanged = false, grownChanged = false, activityChanged = false;
    std::vector<Ref<ServerMissionData>> guideChanged;
};

/// The player's missions and the boxes that a day's missions fill.
class ServerMissionDataList {
public:
    enum State { Waiting = 0, Claimed = 1, Doing = 2, Complete = 3 };
    enum Box { BoxLocked = 0, BoxClosed = 1, BoxReady = 2, BoxOpen = 3 };
    using List = std::vector<Ref<ServerMissionData>>;

    static void Register(MessageDispatcher& dispatcher);

    const std::map<int, Ref<ServerMissionData>>& Missions() const { return missions; }
    int GetMissionState(int id) const;
    int BoxState(int id) const;
    /// What can be done or has been done, what can be claimed first. The daily ones include the weekly.
    List Shown(MissionTypes type) const;
    List InGroup(int group) const;
    int CompleteCount(int group) const;

    bool IsLevelLock(int group) const;
    bool IsPreMissionLock(int group) const;
    bool GroupIsLocked(int group) const { return IsLevelLock(group) || IsPreMissionLock(group); }
    /// Whether something of the kind waits to be claimed; guide missions by their group.
    bool HasOneComplete(MissionTypes type, int group = 0) const;

    /// The server has given the reward.
    std::shared_ptr<UpdateMissionRETEventAgs> SetClaimed(int id);
    void SetBox(int id, int state);

    static bool Order(const Ref<ServerMissionData>& a, const Ref<ServerMissionData>& b);

private:
    void Take(const Ref<ServerMissionData>& mission, UpdateMissionRETEventAgs& changed);
    template <class Infos>
    std::shared_ptr<UpdateMissionRETEventAgs> Update(const Infos& infos);

    std::map<int, Ref<ServerMissionData>> missions;
    std::map<int, int> boxes;
};

}  // namespace Orvane
