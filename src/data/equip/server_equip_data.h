#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/ref.h"

namespace Orvane {

struct EquipMainData;

namespace GameMessage {
class equipAttr;
class equipInfo;
}  // namespace GameMessage

enum class EquipType { None = 0, Armor = 1, Accessory = 2 };

struct EquipAttr {
    int id = 0, propertytype = 0;
    int addtype = 0;  ///< 1 percent, 2 a plain number
    int value = 0;
};

/// A piece of equipment as the server last told it. A change makes a new one, so hold guids, not these.
class ServerEquipData final : public RefCounted {
public:
    explicit ServerEquipData(const GameMessage::equipInfo& equip);
    /// One unit of a material that pieces can be fed with; it has no guid.
    static Ref<ServerEquipData> Material(int item);

    int64_t guid = 0;
    int id = 0;  ///< the item, an equipment card or a material
    bool isMateri = false;
    int type = 0, part = 0;  ///< EquipType; armour has parts 1 to 6
    int star = 0, level = 0, exp = 0, quality = 0;
    int suitId = 0;            ///< 0 for none
    int64_t equippedHero = 0;  ///< the wearer, 0 for none
    EquipAttr mainAttr;
    std::optional<EquipAttr> affixAttr;
    std::vector<EquipAttr> subAttr;  ///< one for each attribute and way of adding
    const EquipMainData* mainData = nullptr;

    /// One better than its quality at the highest level.
    int ColorQuality() const;
    std::string ShowName() const;
    bool IsRare() const;

    std::string GetEquipedHeroIcon() const;
    /// How many pieces of its suit the wearer has.
    int GetEquipedSuitPartNum() const;
    /// Whether the accessory is in the hands that can use it.
    bool AccessoryActived() const;

    /// For sorting: negative when a comes first.
    using Compare = int (*)(const ServerEquipData& a, const ServerEquipData& b);
    static int LevelCompareAsc(const ServerEquipData& a, const ServerEquipData& b);
    static int LevelCompareDes(const ServerEquipData& a, const ServerEquipData& b);
    static int StarCompareAsc(const ServerEquipData& a, const ServerEquipData& b);
    static int StarCompareDes(const ServerEquipData& a, const ServerEquipData& b);
    static int QualityCompareAsc(const ServerEquipData& a, const ServerEquipData& b);
    static int QualityCompareDes(const ServerEquipData& a, const ServerEquipData& b);
    static int SuitCompareAsc(const ServerEquipData& a, const ServerEquipData& b);
    static int PartCompareAsc(const ServerEquipData& a, const ServerEquipData& b);

private:
    ServerEquipData() = default;
};

}  // namespace Orvane
