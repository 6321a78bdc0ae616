#pragma once

#include <string>

#include "toolkit/button.h"

namespace Orvane {

class List;
class ServerGiftItemData;
class ServerShopItemData;
struct RewardItem;

/// What a good looks like: its icon without a number. `tip` lets a tap tell more.
void ShowGoodIcon(List& list, const ServerShopItemData& good, bool tip);
/// "2 days", "3 hours": the largest part of the time that is left; empty when there is none.
std::string TimesSpine(const std::string& time);

/// One place on the shelf, for a good or for a parcel.
class ShopItem final : public Button {
public:
    void Init(const ServerShopItemData& good);
    void Init(const ServerGiftItemData& pack);

    /// The picture for a good's `tag`; empty for none.
    static std::string TagPicture(int tag);

private:
    void ShowLimit(const std::string& text);
};

/// A costume on the shelf. Whoever owns it sees no price.
class FashionShopItem final : public Button {
public:
    void Init(const ServerShopItemData& good, bool owned);
};

/// One thing of several that are sold together.
class ShopPackageItem final : public Component {
public:
    void Init(const RewardItem& item, bool mail);
};

}  // namespace Orvane
