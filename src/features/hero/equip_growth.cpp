/*
 * Works out from the tables and constants what the next levels of a piece will bring, for the
 * windows that raise equipment.
 */
#include "hero/equip_growth.h"

#include "data/constant_table.h"
#include "data/equip/equip_tables.h"

namespace Orvane {

int HighestEquipLevel() {
    return ConstantDataTool::GetIntVal("equip_max_level");
}

std::string MainValueAt(const ServerEquipData& piece, int level) {
    if (piece.level >= HighestEquipLevel()) return "";
    const EquipAttr& main = piece.mainAttr;
    int value = Tables::Get<EquipDataSet>().GetEquipAttrLevelUp(main.propertytype, main.addtype, level, piece.star);
    return "→ +" + std::to_string(value) + (main.addtype == 1 ? "%" : "");
}

const char* MilestoneAhead(const ServerEquipData& piece) {
    int level = piece.level + 1;
    // Judges the level after the present one: a piece at 2 is asked about 3, and gets "add" if the
    // constant for 3 exceeds its attribute count.
    if (level >= HighestEquipLevel() || level % 3 != 0) return "none";
    int most = ConstantDataTool::GetIntVal("equip_levelup_maxsubattr_" + std::to_string(level));
    return most > static_cast<int>(piece.subAttr.size()) ? "add" : "strengthen";
}

}  // namespace Orvane
