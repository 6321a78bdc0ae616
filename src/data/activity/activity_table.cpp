#include "data/activity/activity_table.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(ActivityCenterTableData, id, name)
TABLE_FIELDS(ForeverTotalRechargeTableData, id, dropid, title, des)
TABLE_SET(ActivityDataSet)

std::string ActivityDataSet::GetActiveNameById(int id) const {
    auto found = std::ranges::find(ActivityCenterList, id, &ActivityCenterTableData::id);
    return found == ActivityCenterList.end() ? "" : found->name;
}

}  // namespace Orvane
