/*
 * Ties the shop's row types to their columns and picks the price band for a count of refreshes.
 */
#include "data/shop/shop_tables.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(ShopData, id, shopname, shoptag, icon, order, playerlvlimit, battlelvlimit, shopbackgroundpic, goodsbackgroundpic, shoptype,
             shopclienttype, showcurrency, refreshcd, refreshmaterial, refreshmaterialnum)
TABLE_FIELDS(GoodsData, id, goodsname, goodsdes, goodstype, icontype, materialid, mailid, durationtime, moneyid, price, discount, moneyid2,
             price2, discount2, quantityselection, limitbuytype, limitbuynum, weeksellparam, startselltime, endselltime, startdiscounttime,
             enddiscounttime, tag)
TABLE_FIELDS(RandomShopRefreshData, id, min, max, currency, price)
TABLE_SET(ShopDataSet)

const RandomShopRefreshData* ShopDataSet::GetRandomShopRefresh(int count) const {
    // `max` plays no part. The scan runs from the back, so bands must stand by rising `min`: with
    // 0, 5 and 10, a count of 7 skips 10 and takes 5.
    for (size_t i = randomShopRefreshList.size(); i--;)
        if (randomShopRefreshList[i].min <= count) return &randomShopRefreshList[i];
    // A count below every `min` gets the first band; null means an empty table.
    return randomShopRefreshList.empty() ? nullptr : &randomShopRefreshList.front();
}

}  // namespace Orvane
