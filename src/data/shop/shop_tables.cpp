#include "data/shop/shop_tables.h"

namespace Orvane {

const RandomShopRefreshData* ShopDataSet::GetRandomShopRefresh(int count) const {
    for (size_t i = randomShopRefreshList.size(); i--;)
        if (randomShopRefreshList[i].min <= count) return &randomShopRefreshList[i];
    return randomShopRefreshList.empty() ? nullptr : &randomShopRefreshList.front();
}

}  // namespace Orvane
