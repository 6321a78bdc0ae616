#pragma once

#include "data/table.h"

namespace Orvane {

/// How the shop's page shows a shop.
enum class ShopClientType { Normal = 0, Fashion = 1, Charge = 2 };

/// Tabs and pages that the client knows by the ids of their names.
namespace ShopId {
inline constexpr int Charge = 9100010, GiftPack = 9100014;                                            ///< `shopname`
inline constexpr int Recharge = 9100011, Exchange = 9100012, MonthCard = 9100013, Welfare = 9100017;  ///< `shoptag`
}  // namespace ShopId

struct ShopData {
    int id = 0;
    int shopname = 0;  ///< text id of its tab; shops with the same share one
    int shoptag = 0;   ///< text id of its tab among those, 0 for none
    std::string icon;
    int order = 0;                             ///< tabs by tens, shops of a tab by ones
    int playerlvlimit = 0, battlelvlimit = 0;  ///< the player's level, and a level that must be won; 0 for none
    std::string shopbackgroundpic, goodsbackgroundpic;
    int shoptype = 0;        ///< ShopType
    int shopclienttype = 0;  ///< a ShopClientType
    std::vector<int> showcurrency;
    int refreshcd = 0, refreshmaterial = 0, refreshmaterialnum = 0;
};

struct GoodsData {
    int id = 0;
    int goodsname = 0, goodsdes = 0;  ///< text ids
    int goodstype = 0;                ///< 1 a drop box, 2 a hero card, 3 equipment, 4 a fashion
    int icontype = 0, materialid = 0;
    int mailid = 0, durationtime = 0;  ///< a mail that brings more, and for how many days
    int moneyid = 0, price = 0, discount = 0;
    int moneyid2 = 0, price2 = 0, discount2 = 0;  ///< a second price, or 0
    int quantityselection = 0;                    ///< not 0: the player may choose how many
    int limitbuytype = 0, limitbuynum = 0;
    std::vector<int> weeksellparam;
    std::string startselltime, endselltime, startdiscounttime, enddiscounttime;
    int tag = 0;
};

/// What fresh goods cost, once so many have been asked for.
struct RandomShopRefreshData {
    int id = 0, min = 0, max = 0, currency = 0, price = 0;
};

class ShopDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ShopData";

    Rows<GoodsData> goodsList{this, "goodsList", &GoodsData::id};
    Rows<ShopData> shopList{this, "shopList", &ShopData::id};
    Rows<RandomShopRefreshData> randomShopRefreshList{this, "randomShopRefreshList"};

    /// The price of the next fresh goods: the last band that begins at this count or before, else the first.
    const RandomShopRefreshData* GetRandomShopRefresh(int count) const;
};

}  // namespace Orvane
