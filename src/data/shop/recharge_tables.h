#pragma once

#include "data/table.h"

namespace Orvane {

/// Something that is paid with real money.
struct RechargeTableData {
    int id = 0;
    int title = 0;  ///< text id
    std::string productid;
    int platform = 0;
    std::string icon, effect;
    int content = 0;  ///< text id, for the publisher
    int isrecommand = 0;
    float rmbIOSprice = 0, rmbAndroidprice = 0, twdIOSprice = 0, twdAndroidprice = 0, hkdIOSprice = 0, hkdAndroidprice = 0, usdIOSprice = 0,
          usdAndroidprice = 0, krwIOSprice = 0, krwAndroidprice = 0;
    int display = 0;    ///< 1: the shop shows it
    std::string iosid;  ///< its name in the store
    int currencytype = 0, currencynum = 0;
};

/// One currency of the game for another.
struct RechargeExchangeTableData {
    int id = 0;
    std::string icon, effect;
    int name = 0;  ///< text id
    int isfirstbuy = 0, isrecommand = 0, recommanddes = 0;
    int givecurrencytype = 0, givecurrencynum = 0;
    int firstbuynum = 0;  ///< more for the first time, if `isfirstbuy`
    int giftnum = 0;      ///< more at any other time
    int costcurrencytype = 0, costcurrencynum = 0;

    /// What comes on top.
    int Bonus(bool first) const { return isfirstbuy == 1 && first ? firstbuynum : giftnum > 0 ? giftnum : 0; }
};

class RechargeDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "RechargeData";

    Rows<RechargeTableData> RechargeList{this, "RechargeList", &RechargeTableData::id};
    Rows<RechargeExchangeTableData> RechargeExchangeList{this, "RechargeExchangeList", &RechargeExchangeTableData::id};
};

/// A card that brings something each day.
struct MonthCardTableData {
    int id = 0;
    int title = 0, content = 0;
    int isseniormonthcard = 0;
    int monthcarddailyitemid = 0, seniormonthcarddailyitemid = 0;  ///< drop boxes, of the usual and of the senior card
    int currencyid = 0, price = 0;
    int currencytype = 0, currencynum = 0;  ///< what comes at once

    int DailyBox() const { return isseniormonthcard == 1 ? seniormonthcarddailyitemid : monthcarddailyitemid; }
};

class MonthCardDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MonthCardData";

    Rows<MonthCardTableData> MonthCardList{this, "MonthCardList", &MonthCardTableData::id};
};

/// Several things together. When they are sold, and how many, says the server.
struct GiftPackTableData {
    int id = 0;
    int contentid = 0, content = 0;  ///< text id of the name
    int currencytype = 0, currencyprice = 0;
    int limitbuytype = 0, whetherGiftPack = 0, finishhide = 0;
    int quality = 0;
    std::string icon, effect, itemicon;
    int tag = 0, priority = 0, onsell = 0;
    std::string displaytime, onselltime, offselltime;
    int itemid1 = 0, itemnum1 = 0, itemid2 = 0, itemnum2 = 0, itemid3 = 0, itemnum3 = 0;
    int itemid4 = 0, itemnum4 = 0, itemid5 = 0, itemnum5 = 0, itemid6 = 0, itemnum6 = 0;
};

class GiftPackDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GiftPackData";

    Rows<GiftPackTableData> GiftPackList{this, "GiftPackList", &GiftPackTableData::id};
};

}  // namespace Orvane
