/*
 * Ties the expedition's row structs to the columns of their tables, so that islands, fights,
 * blessing pools and blessings load as one set.
 */
#include "data/instances/expedition_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(AnabasisInstanceDataTable, id, name_des, type, level_team, buffpoolid, numbers, chest1, unlock)
TABLE_FIELDS(AnabasisLevelDataTable, id, level_team, order, bosslevel, levelid, levellv)
TABLE_FIELDS(AnabasisBuffPoolDataTable, id, buffpoolid, buffid)
TABLE_FIELDS(AnabasisBuffDataTable, id, name_des, buffid, type)
TABLE_SET(AnabasisInstanceDataSet)

}  // namespace Orvane
