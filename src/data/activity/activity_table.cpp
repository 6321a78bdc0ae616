/*
 * Binds the recharge row's four fields and its table set.
 */
#include "data/activity/activity_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(ForeverTotalRechargeTableData, id, dropid, title, des)
TABLE_SET(ActivityDataSet)

}  // namespace Orvane
