/*
 * Answers how much a bag holds, what its next extension is and how many it can have. Both bags
 * share one list, so each lookup first picks the rows by bag type. Row ranges count the extensions
 * already bought before the one in question.
 */
#include "data/shop/bag_extend_table.h"

#include "data/constant_table.h"
#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(BagExtendTableData, id, bag_type, min, max, cost_type, bag_cost, bag_extend, max_level)
TABLE_SET(BagExtendDataSet)

int BagExtendDataSet::GetCapacity(BagKind bag, int extensions) const {
    int capacity = ConstantDataTool::GetIntVal(bag == BagKind::Hero ? "initial_heros_limit" : "equip_num_max");
    if (extensions <= 0) return capacity;
    for (const BagExtendTableData& row : BagExtendList) {
        if (row.bag_type != static_cast<int>(bag)) continue;
        capacity = row.bag_extend;
        // The third extension was bought by someone who had 2, so 3 looks for the range that holds
        // 2. Past the last range, the capacity of the bag's last row stays.
        if (row.min <= extensions - 1 && extensions - 1 <= row.max) break;
    }
    return capacity;
}

const BagExtendTableData* BagExtendDataSet::GetNextExtension(BagKind bag, int extensions) const {
    for (const BagExtendTableData& row : BagExtendList)
        if (row.bag_type == static_cast<int>(bag) && row.min <= extensions && extensions <= row.max)
            return extensions < row.max_level ? &row : nullptr;
    return nullptr;
}

int BagExtendDataSet::GetMaxExtensions(BagKind bag) const {
    for (const BagExtendTableData& row : BagExtendList)
        if (row.bag_type == static_cast<int>(bag)) return row.max_level;
    return 0;
}

}  // namespace Orvane
