/*
 * Gives the mission code one short way to the shared server mission list.
 */
#pragma once

#include "data/mission/mission_table.h"
#include "data/mission/server_mission_data.h"
#include "data/server_data.h"

namespace Orvane {

inline ServerMissionDataList& Missions() {
    return ServerData<ServerMissionDataList>();
}

}  // namespace Orvane
