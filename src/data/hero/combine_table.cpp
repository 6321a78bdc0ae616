/*
 * Binds the recipe row for making one hero out of others, and its set, to the table code.
 */
#include "data/hero/combine_table.h"

#include "data/table_binding.h"

namespace Orvane {

// A material is spread over four members with the same number (id, ua_id, star, level), which
// Materials() gathers again.
TABLE_FIELDS(HeroCombineTableData, id, istopcombine, combinegroup, targethero_id, targethero_star, targethero_level, targethero_skill_1,
             targethero_skill_2, targethero_skill_3, targethero_skill_4, currencyid, currencynum, requirednum, materialhero1_id,
             materialhero2_id, materialhero3_id, materialhero4_id, materialhero1_ua_id, materialhero2_ua_id, materialhero3_ua_id,
             materialhero4_ua_id, materialhero1_star, materialhero2_star, materialhero3_star, materialhero4_star, materialhero1_level,
             materialhero2_level, materialhero3_level, materialhero4_level)
TABLE_SET(HeroCombineDataSet)

}  // namespace Orvane
