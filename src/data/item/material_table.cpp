/*
 * Binds the columns of materials, currencies and ways to buy to their row structs, along with the
 * set that holds these three lists.
 */
#include "data/item/material_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(MaterialTableData, id, materialName, materialDes, showname, maxvalue, colorQuality, access, max, icon, picture, heroid,
             equiprandom)
TABLE_FIELDS(CurrencyTableData, id, currencyName, currencyDes, icon, colorQuality, access, max)
TABLE_FIELDS(MaterialBuyData, id, buyEntrance, param, entranceConfirm, isgoods)
TABLE_SET(MaterialDataSet)

}  // namespace Orvane
