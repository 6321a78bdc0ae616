#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "data/mission/mission_table.h"

namespace Orvane {

class MessageDispatcher;

/// The player's missions and the boxes that a day's missions fill.
class ServerMissionDataList {
public:
    enum State { Waiting = 0, Claimed = 1, Doing = 2, Complete = 3 };
    struct Mission {
        int status = Waiting;
        std::vector<int64_t> parameters;  ///< how far it is; the first is the count
    };

    static void Register(MessageDispatcher& dispatcher);

    const std::map<int, Mission>& Missions() const { return missions; }
    int GetMissionState(int id) const;
    int BoxState(int id) const;  ///< 2 can be opened, 3 is open
    bool GroupIsLocked(int group) const;
    /// Whether something of the kind waits to be claimed; guide missions by their group.
    bool HasOneComplete(MissionTypes type, int group = 0) const;

private:
    template <class Infos>
    void Update(const Infos& infos);

    std::map<int, Mission> missions;
    std::map<int, int> boxes;
};

}  // namespace Orvane
