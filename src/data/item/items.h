#pragma once

#include <array>
#include <span>
#include <vector>

#include "data/item/item.h"

namespace Orvane {

namespace GameMessage {
class itemInfo;
}

/// What the code must know of item ids. Kinds have the numbers of Item_Type.
namespace CommonEnum {
inline constexpr int TypeToItemCof = 1000000;  ///< a currency's id is its kind times this

inline constexpr int ExpId = 11000000, StaminaId = 12000000, Currency1Id = 13000000, Currency2Id = 14000000;
inline constexpr int GoldId = 15000000, LightGoldId = 16000000, TowerGold = 17000000, missionPoint = 18000000;
inline constexpr int PVCPoint = 19000000, SecretAreaCurrency = 21000000, FriendPoint = 22000000;
inline constexpr int GodBeastExpCurrency = 23000000, PVPPoint = 24000000, FashionPoint = 25000000, GuildPoint = 26000000;
inline constexpr int NormalRaffle = 20000001, AdvancRaffle = 20000002;  ///< tickets for summoning
inline constexpr int AnabasisResetCard = 30000003, ArenaTicket = 30000004;
inline constexpr int PrimaryMaterials = 46001001, MiddleMaterials = 46001002, SeniorMaterials = 46001003;
inline constexpr int PrimaryEquipMater = 52000000, MiddleEquipMater = 52000001, SeniorEquipMater = 52000002;

/// Kinds of what every battle brings, in the order in which its end shows them, and kinds of what else it may bring.
inline constexpr std::array FixItemTypeList{15, 12, 14, 23};
inline constexpr std::array ActiveItemTypeList{21, 13, 17, 19, 40, 50, 42, 46, 41, 20, 30, 45, 24};
inline constexpr std::array FixShowItemId{PrimaryMaterials, MiddleMaterials, SeniorMaterials, GoldId};
}  // namespace CommonEnum

/// Says what an item id means. Every kind of item has its range of ids, and its table.
class ItemSetMsgCtrl {
public:
    /// The item's kind (Item_Type); 0 for an id that lies in no range.
    static int GetItemType(int id);
    /// The row that describes the item; none when no table knows it.
    static const IItem* GetItemTableData(int id);
    static constexpr int GetFixItemID(int type) { return type * CommonEnum::TypeToItemCof; }

    using Items = std::vector<GameMessage::itemInfo>;
    /// What every battle brings. What it didn't bring this time shows once all the same, gold with this amount.
    static Items GetFixItemList(std::span<const GameMessage::itemInfo> received, int gold);
    /// What was received of these kinds.
    static Items GetActiveItemList(std::span<const GameMessage::itemInfo> received, std::span<const int> types);
};

/// An item or a reward in short, as icons show it.
struct ItemBriefInfo {
    int itemId = 0, type = 0, count = 0, quality = 0, starLevel = 0, level = 0;
    int awaken = 0;    ///< 1 for an awakened hero
    int levelMax = 0;  ///< the highest level of a hero with these stars
    int showname = 0;  ///< text id of a caption below the icon; 0 for none

    static ItemBriefInfo Create(int itemid, int itemnum);
};

}  // namespace Orvane
