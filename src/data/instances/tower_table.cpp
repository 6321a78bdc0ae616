/*
 * Lists the columns of the tower's stage and hero rows for the table binding, and registers the
 * set that holds both.
 */
#include "data/instances/tower_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(InfiniteTowerLevelData, id, storey, viplevel, levelrewardid, showtype, levelrewardqty, battlegroup_easy, rewardqty_easy,
             battlegroup_hard, rewardqty_hard)
TABLE_FIELDS(InfiniteTowerHeroData, id, assistantid, assistantvalueid, assistantlevel, assistantstar, assistantprice, workcount)
TABLE_SET(InfiniteTowerDataSet)

}  // namespace Orvane
