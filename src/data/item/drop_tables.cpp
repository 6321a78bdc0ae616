#include "data/item/drop_tables.h"

namespace Orvane {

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
            if (!shown.showItem) break;
            box.showList.push_back(shown);
        }
    }
}

}  // namespace Orvane
