#pragma once

#include <cstdint>

#include "toolkit/button.h"

namespace Orvane {

class ServerShopItemData;

/// What a good costs; with a discount also what it cost before.
class ShopResComponent final : public Label {
public:
    void Init(int moneyId, int64_t price, int64_t discount);
    /// In the good's first currency, or in its second.
    void Init(const ServerShopItemData& good, bool second = false);
};

}  // namespace Orvane
