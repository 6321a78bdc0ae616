/*
 * Ties the buff, tag and fusion rows to their columns and sets up their two table sets.
 */
#include "data/skill/buff_table.h"

#include "data/table_binding.h"

namespace Orvane {

// These are the struct's members, spelled exactly alike: `fusionEffect` here is a number, while
// `fusioneffect` of the fusions is a text.
TABLE_FIELDS(BuffTableData, id, buffName, buffDes, effectId, fixToward, fusionEffect, effectbylayer, buffIcon, buffType, elementType,
             buffLevel, lifeTime, curRoundDecLife, endless, addOnDead, canDispel, removeDead, removePveBattle, layerMax, maxEvolution,
             addtype, buffMark, tags, addOps, addPop, removeOps, dispelnotops, tickOps_Start, tickOps_End, levelUpOps, levelDownOps,
             fuseOps, display, Fusion, timelinetostand, musthit, specialposition)
TABLE_FIELDS(BuffTagTableData, id, tag)
TABLE_FIELDS(BuffFusionTableData, id, basebuffid, addbuffid, outputbuffid, fusioneffect)
TABLE_SET(BuffDataSet)
TABLE_SET(BuffFusionDataSet)

}  // namespace Orvane
