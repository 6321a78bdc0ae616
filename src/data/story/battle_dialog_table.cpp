/*
 * Binds the four battle dialog and guide row types to their field names in the file, and makes the
 * set known to Tables::Get.
 */
#include "data/story/battle_dialog_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(BattleDialogTableData, id, heroid, dialog_des, voice, time, modetype)
TABLE_FIELDS(BattleDialogControlTableData, id, dialogid, type, conditionid, parameter1, parameter2, parameter3, parameter4, parameter5)
TABLE_FIELDS(BattleGuideTableData, id, levelid, num, contentList)
TABLE_FIELDS(BattleGuideContentTableData, id, contentType, param1, param2, param3, param4, param5, param6, param7)
TABLE_SET(BattleDialogDataSet)

}  // namespace Orvane
