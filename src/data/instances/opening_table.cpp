/*
 * Names the columns of an opening's row and makes its table a set that can be loaded.
 */
#include "data/instances/opening_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(InstanceUnlockTableData, id, multi, unlocklv, groupId, oddevenopen, unlocklevel, weekopen, buytime, openmaterial, num,
             starttime, endtime, showduration, lockprompt)
TABLE_SET(InstanceUnlockDataSet)

}  // namespace Orvane
