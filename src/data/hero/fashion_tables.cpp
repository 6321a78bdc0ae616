/*
 * Binds the rows of fashions and of fashion cards, and the set that holds both, to the table code.
 */
#include "data/hero/fashion_tables.h"

#include "data/table_binding.h"

namespace Orvane {

// The names are members of the row struct, so both have to change together.
TABLE_FIELDS(HeroFashionMainTableData, id, heroType, herogroupid, fashionSort, spineSort, propertytype_1, addtype_1, value_1,
             propertytype_2, addtype_2, fashionname, des, tag, colorQuality, tagQuality, isAwake, timelineChange, heroname, icon,
             prefabname, extraVoice, replaceVoice, replaceSkillIcon, picname, obtin, parameter, display)
TABLE_FIELDS(HeroFashionCardTableData, id, heroType, fashiontype, fashiontime, fashionid, icon, pagetype, returnid, returnnum)
TABLE_SET(HeroFashionDataSet)

}  // namespace Orvane
