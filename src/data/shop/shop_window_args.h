#pragma once

#include "data/common_args.h"

namespace Orvane {

/// What the shop's page opens on; -1 leaves that to the page.
struct ShopWindowArgs final : WinPageArgs {
    int shopId = -1, goodId = -1;
    explicit ShopWindowArgs(int shop = -1, int good = -1) : shopId(shop), goodId(good) {}
};

}  // namespace Orvane
