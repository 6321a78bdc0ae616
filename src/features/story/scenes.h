/*
 * Gives the story's code a constant for a won level and short access to level tables and scene
 * data.
 */
#pragma once

#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"

namespace Orvane {

constexpr int storyWin = 1;

inline const LevelDataSet& Table() {
    return Tables::Get<LevelDataSet>();
}
inline const ServerSceneData& Scenes() {
    return ServerData<ServerSceneData>();
}

}  // namespace Orvane
