/*
 * Binds the fields of the arena's tables and finds a score's grade by a linear scan.
 */
#include "data/arena/arena_tables.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(PVCClassTableData, id, classname, classstart, classend, scorewin, scorelose, valid, classreward, classicon, resetclass,
             resetpoint, robotgroup, robothelvdown, robothelvup)
TABLE_FIELDS(PVCTrainCellData, npcleve, battleList, dropid)
TABLE_FIELDS(PVCTrainTableData, id, npcname, npchead, unlock, npccd, npcreward, npcreward_qty, npcreward2, npcreward_qty2, PVCTrainCellData)
TABLE_SET(PVCClassDataSet)
TABLE_SET(PVCTrainDataSet)

const PVCClassTableData* PVCClassDataSet::OfScore(int score) const {
    auto found =
        std::ranges::find_if(PVCClassList, [score](const auto& grade) { return grade.classstart <= score && score <= grade.classend; });
    return found == PVCClassList.end() ? nullptr : &*found;
}

const PVCClassTableData* PVCClassDataSet::NextOfScore(int score) const {
    const PVCClassTableData* grade = OfScore(score);
    // The step to the next row relies on the rows lying side by side in rising order. Of three
    // grades, the first leads to the second and the third to itself. Checking grade first keeps
    // std::prev away from an empty list.
    return grade && grade != &*std::prev(PVCClassList.end()) ? grade + 1 : grade;
}

}  // namespace Orvane
