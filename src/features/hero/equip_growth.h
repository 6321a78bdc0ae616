#pragma once

#include <string>

#include "data/equip/server_equip_data.h"

namespace Orvane {

/// The highest level of equipment.
int HighestEquipLevel();
/// What the main attribute would be at this level; empty when the piece can't grow any more.
std::string MainValueAt(const ServerEquipData& piece, int level);
/// Every third level adds an attribute besides ("add"), or makes one better ("strengthen"); others do neither ("none").
const char* MilestoneAhead(const ServerEquipData& piece);

}  // namespace Orvane
