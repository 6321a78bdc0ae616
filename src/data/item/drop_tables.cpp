/*
 * Lists the columns of drop boxes and drop buffs for the table binding. Once the boxes are loaded,
 * their ten numbered pairs of item and amount are gathered into showList, so that readers can loop
 * over them.
 */
#include "data/item/drop_tables.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(DropBoxTableData, id, name, description, Icon, colorQuality, access, example, dropID, showItem1, showNum1, showItem2, showNum2,
             showItem3, showNum3, showItem4, showNum4, showItem5, showNum5, showItem6, showNum6, showItem7, showNum7, showItem8, showNum8,
             showItem9, showNum9, showItem10, showNum10)
TABLE_FIELDS(DropBuffConfigTableData, id, name, des, pic, gameplaytype, type, parameter, dislodgetype, dislodgeparameter, pic2)
TABLE_SET(DropDataSet)
TABLE_SET(DropBuffDataSet)

void DropDataSet::OnLoadFinished() {
    for (DropBoxTableData& box : dropBoxlist) {
        for (RewardItem shown : {RewardItem{box.showItem1, box.showNum1},
                                 {box.showItem2, box.showNum2},
                                 {box.showItem3, box.showNum3},
                                 {box.showItem4, box.showNum4},
                                 {box.showItem5, box.showNum5},
                                 {box.showItem6, box.showNum6},
                                 {box.showItem7, box.showNum7},
                                 {box.showItem8, box.showNum8},
                                 {box.showItem9, box.showNum9},
                                 {box.showItem10, box.showNum10}}) {
            // The columns must be filled from the front: with items in 1, 2 and 5 the list gets
            // two entries, since the empty third ends it.
            if (!shown.showItem) break;
            // Entries are appended, so the list must be empty before.
            box.showList.push_back(shown);
        }
    }
}

}  // namespace Orvane
