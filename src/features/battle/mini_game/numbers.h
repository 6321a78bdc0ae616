/*
 * Gives the mini game's code one short way to its table.
 */
#pragma once

#include "data/level/mini_game_table.h"

namespace Orvane {

inline const MiniGameDataSet& Numbers() {
    return Tables::Get<MiniGameDataSet>();
}

}  // namespace Orvane
