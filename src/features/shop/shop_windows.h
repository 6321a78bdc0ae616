#pragma once

namespace Orvane {

class MessageDispatcher;
class UIManager;

/// The shops' page, purchases and larger bags; from here on every "+" beside a resource leads to more of it.
void RegisterShopWindows(UIManager& ui);
/// What the server says of payments, parcels and gift codes.
void RegisterShopReplies(MessageDispatcher& dispatcher);

/// To where the item is bought: a small window, or the shop's page, there on `goodId` if it shows single goods.
void GotoBuyEntrance(int itemId, int goodId = -1);

}  // namespace Orvane
