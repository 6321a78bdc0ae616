/*
 * Lists the columns of the talent table and registers its data set, so that loaded rows can fill
 * TalentTableData. The listed names serve both as struct members and as column names, so a rename
 * has to happen in the data too.
 */
#include "data/skill/talent_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(TalentTableData, id, talent_group_id, talenttype, talentname_des, talent_des, talentskill_des, skillGroupId, level, coolDown,
             gainSp, selectArmy_1, selectLogic_1, selectParams_1, effectOps_1_1, effectOps_1_2, effectOps_1_3, selectArmy_2, selectLogic_2,
             selectParams_2, AtkLogic, AtkLogicParams_1, AtkLogicParams_2, AtkLogicParams_3, AtkLogicParams_4, AtkLogicParams_5,
             AtkLogicParams_6, effectOps_2_1, effectOps_2_2, effectOps_2_3, selectArmy_3, selectLogic_3, selectParams_3, effectOps_3_1,
             effectOps_3_2, effectOps_3_3, boomID_1, boomSkillID_1, propertytype, addtype, propertyvalue)
TABLE_SET(TalentDataSet)

}  // namespace Orvane
