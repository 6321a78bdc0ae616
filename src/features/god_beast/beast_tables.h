#pragma once

#include <utility>
#include <vector>

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

struct GodbeastCoreTableData;
struct GodbeastExpData;

// What the panels of the god beasts' page all ask.

/// Of the body (0) or one of the parts.
int PartLevel(const GodBeast& beast, int slot);
/// The part's row in the tables, with what the level gives and what it costs to reach it. None beyond the last.
const GodbeastExpData* PartRow(const GodBeast& beast, int slot, int level);
/// What the beast's own next level raises, as an AttributesTypeEnum.
int GrownAttribute(const GodBeast& beast, int level);
/// Materials, then gold.
std::vector<std::pair<int, int64_t>> CostsOf(const GodbeastExpData& row);
/// Fills the list with what is owned of what is needed. False when something is missing.
bool ShowCosts(Component& costs, const std::vector<std::pair<int, int64_t>>& needed);

const GodbeastCoreTableData* CoreRow(const GodBeast& beast, int core);
int CoreLevel(const GodBeast& beast, int core);
/// The core that goes to battle, from 0. Without a choice it is the first.
int CoreInUse(const GodBeast& beast);

}  // namespace Orvane
