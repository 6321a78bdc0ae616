#pragma once

namespace Orvane {

class UIManager;

/// Quick purchases and larger bags; from here on every "+" beside a resource leads to more of it.
void RegisterShopWindows(UIManager& ui);

/// To where the item is bought: a small window, or the shop's page, there on `goodId` if it shows single goods.
void GotoBuyEntrance(int itemId, int goodId = -1);

}  // namespace Orvane
