/*
 * Binds the one row type that portraits and frames share, and the set holding both.
 */
#include "data/item/player_head_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(PlayerHeadTableData, id, initial, icon, prefab, name, describe, accessway, effecttime, convert, number, special, propicon,
             propquality)
TABLE_SET(PlayerHeadDataSet)

}  // namespace Orvane
