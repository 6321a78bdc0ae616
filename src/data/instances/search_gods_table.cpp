/*
 * Names the columns of the search's maps and stops, and joins both lists in one set. A map leads
 * to its first stop by `firstlevel`, a stop onward by `nextlevel`.
 */
#include "data/instances/search_gods_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(SearchGodsMainTableData, id, weather, weathershow, weathereffect, regionname, regionpic, oldgodsId, oldgodsname, oldgodsdes,
             firstlevel, weight)
TABLE_FIELDS(SearchGodsLevelTableData, id, area, areaname, levelname, keylevel, groupid, nextlevel, levelid1, levelid2, rewarditem1,
             itemnum1, rewarditem2, itemnum2, rewarditem3, itemnum3, rewarditem4, itemnum4, rewarditem5, itemnum5, rewarditem6, itemnum6)
TABLE_SET(SearchGodsDataSet)

}  // namespace Orvane
