/*
 * Lists the fields of the recharge, exchange, month card and gift pack rows for the table binding,
 * and names the three sets that hold them; there is no other logic here.
 */
#include "data/shop/recharge_tables.h"

#include "data/table_binding.h"

namespace Orvane {

// The members of the struct are repeated by name, so one that is renamed there must be renamed
// here too. Prices come in pairs, iOS and Android, for each of five currencies.
TABLE_FIELDS(RechargeTableData, id, title, productid, platform, icon, effect, content, isrecommand, rmbIOSprice, rmbAndroidprice,
             twdIOSprice, twdAndroidprice, hkdIOSprice, hkdAndroidprice, usdIOSprice, usdAndroidprice, krwIOSprice, krwAndroidprice,
             display, iosid, currencytype, currencynum)
TABLE_FIELDS(RechargeExchangeTableData, id, icon, effect, name, isfirstbuy, isrecommand, recommanddes, givecurrencytype, givecurrencynum,
             firstbuynum, giftnum, costcurrencytype, costcurrencynum)
TABLE_FIELDS(MonthCardTableData, id, title, content, isseniormonthcard, monthcarddailyitemid, seniormonthcarddailyitemid, currencyid, price,
             currencytype, currencynum)
TABLE_FIELDS(GiftPackTableData, id, contentid, content, currencytype, currencyprice, limitbuytype, whetherGiftPack, finishhide, quality,
             icon, effect, itemicon, tag, priority, onsell, displaytime, onselltime, offselltime, itemid1, itemnum1, itemid2, itemnum2,
             itemid3, itemnum3, itemid4, itemnum4, itemid5, itemnum5, itemid6, itemnum6)
TABLE_SET(RechargeDataSet)
TABLE_SET(MonthCardDataSet)
TABLE_SET(GiftPackDataSet)

}  // namespace Orvane
