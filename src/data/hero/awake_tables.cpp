/*
 * Binds the rows for awakened forms, their single steps and the recipes of awakening materials,
 * and the set that holds all three, to the table code.
 */
#include "data/hero/awake_tables.h"

#include "data/table_binding.h"

namespace Orvane {

// Material slots are flat members: awakematerial_2 goes with awakematerialnum_2, so a new slot
// needs both names here.
TABLE_FIELDS(HeroAwakeDataTable, id, addskin, newskill, isskillup, beforeawakeskill, awakeskill, part1, part2, part3, part4, part5, part6,
             awakematerial_1, awakematerial_2, awakematerial_3, awakematerial_4, awakematerialnum_1, awakematerialnum_2, awakematerialnum_3,
             awakematerialnum_4, awakeproperty, partList)
TABLE_FIELDS(HeroAwakeContentDataTable, id, heroid, part, type, propertytype, addtype, value, gold, awakematerial_1, awakematerial_2,
             awakematerial_3, awakematerial_4, awakematerialnum_1, awakematerialnum_2, awakematerialnum_3, awakematerialnum_4)
TABLE_FIELDS(HeroAwakeMaterialDataTable, id, type, materialname, compmaterial, compmaterialNum, targetmaterial, targetmaterialnum, paynum,
             groupid, itemid)
TABLE_SET(HeroAwakeDataSet)

}  // namespace Orvane
