/*
 * Binds the rows of the weather and scene skill tables to their columns and registers both data
 * sets; a listed name has to match the struct's member and the column alike.
 */
#include "data/skill/weather_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(WeatherTableData, id, weatherName, weatherIcon_1, weatherdes, weatherDescription_1, weathertype, initialforecastdown,
             initialforecastup, weatherforecastup, weatherforecastdown, weatherEffect_1, weatherSkillId_1, bgm_1, weatherIcon_2,
             weatherDescription_2, skillforecastup, skillforecastdown, weatherSkillId_2, weatherBulletId)
TABLE_FIELDS(SceneSkillTableData, id, sceneEffect, lastRound, roundSkill)
TABLE_SET(WeatherDataSet)
TABLE_SET(SceneSkillDataSet)

}  // namespace Orvane
