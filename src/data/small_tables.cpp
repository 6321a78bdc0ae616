/*
 * Binds the rows of several small tables to their columns. Only the stamina and window page tables
 * get a data set here; the robot rows have field lists alone. StaminaDataList is read by position,
 * so its row order matters.
 */
#include "data/small_tables.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(StaminaData, id, maxstamina, buystamina)
TABLE_FIELDS(StaminaBuy, id, materialid, min, max, currency, price, manual_add, buylimit)
TABLE_FIELDS(WindowPageData, id, windowName, prePage, nextPage, upPage)
TABLE_FIELDS(RobotHeroTableData, id, groupid, heroid, herolevel, herostar, equiplevel, equipstar, equipsuit_1, equipsuit_2, equipsuit_3,
             fashionid)
TABLE_FIELDS(RobotEquipTableData, id, groupid, level, star, hp, atk, def, speed, crirate, cridamage, exceptionrate, exceptionresist)
TABLE_FIELDS(RobotPortraitTableData, id, groupid, portrait)
TABLE_FIELDS(RobotPortraitFrameTableData, id, groupid, portraitframe)
TABLE_SET(StaminaDataSet)
TABLE_SET(WindowPageDataSet)

}  // namespace Orvane
