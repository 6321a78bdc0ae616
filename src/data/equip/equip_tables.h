#pragma once

#include <array>

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

/// A kind of equipment.
struct EquipMainData {
    int id = 0;
    std::string icon;
    int equiptype = 0, equippart = 0;  ///< 1 armour in parts 1 to 6, 2 an accessory
    int suitid = 0;                    ///< 0 for none
    int accessory_talentid = 0, accessory_talentid_awake = 0;
    int accessory_unlockheroid = 0;                       ///< the hero group in whose hands an accessory works
    int accessory_talentDes = 0, accessory_heroname = 0;  ///< text ids
};

/// The item that a piece of equipment is: a kind, at a star and a quality.
struct EquipCardData final : IItem {
    int id = 0, equipmainid = 0, star = 0, pos = 0, suitid = 0, indexquality = 0, level = 0, quality = 0;
    int mainattrpool = 0, affixattrpool = 0, subattrbasepool = 0;

    /// None, after a log line, when the table has no such kind.
    const EquipMainData* Main() const;
    int GetItemId() const override { return id; }
    std::string GetIcon() const override;
    int GetDes() const override;
    int GetQuality() const override { return quality; }
    bool IsEquip() const override { return true; }
};

/// What a main attribute is worth at a level.
struct EquipMainAttrData {
    int id = 0, propertytype = 0, addtype = 0, level = 0;
    int star1 = 0, star2 = 0, star3 = 0, star4 = 0, star5 = 0, star6 = 0;

    std::array<int, 7> StarList() const { return {0, star1, star2, star3, star4, star5, star6}; }
};

/// What makes a piece special, and the word that its name gets for it.
struct EquipAffixAttrData {
    int id = 0, groupid = 0, propertytype = 0, addtype = 0, value = 0, weight = 0;
    int namedes = 0;  ///< text id
};

/// What enough pieces of a suit give.
struct EquipSuitAttr {
    int num = 0, propertytype = 0, addtype = 0, value = 0, skillid = 0;
    int skilldes = 0, skilldes_le = 0;  ///< text ids, long and short
};

struct EquipSuitData {
    int id = 0, suittypedes = 0, suitnamedes = 0;  ///< text ids
    std::string suiticon;
    std::vector<int> access;
    int suittype = 0;
    int suitnum1 = 0, suit1propertytype = 0, suit1addtype = 0, suit1_value = 0, suit1_skillid = 0;
    int suit1_skill_des = 0, suit1_skill_des_short = 0;
    int suitnum2 = 0, suit2propertytype = 0, suit2addtype = 0, suit2_value = 0, suit2_skillid = 0, suit2_skill_des = 0;

    std::vector<EquipSuitAttr> attrList;  ///< one for each number of pieces that counts
};

/// What a piece of a type, part, star and level costs, brings when sold, and is worth as food for another. Rows of the
/// materials that serve as food have the item's id.
struct EquipLevelUpCostData {
    int id = 0, star = 0, level = 0, equiptype = 0, equippart = 0;
    int costid = 0, costnum = 0, sellid = 0, sellnum = 0;
    int dischargecostid = 0, dischargecostnum = 0;  ///< for taking it off
    int rate = 0, exp = 0;
};

/// The experience that a piece needs to pass a level, by its stars.
struct EquipLevelUpConfigData {
    int id = 0, star1 = 0, star2 = 0, star3 = 0, star4 = 0, star5 = 0, star6 = 0;
};

/// The server rolls random equipment by four more lists of this file, which only it reads.
class EquipDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "EquipData";

    static int GetEquipAttrLevelUpIndex(int propertytype, int addtype, int level) { return propertytype * 1000 + addtype * 100 + level; }
    static int GetEquipLevelUpIndex(int equiptype, int equippart, int star, int level) {
        return equiptype * 100000 + equippart * 10000 + star * 100 + level;
    }

    Rows<EquipMainData> equipMainList{this, "equipMainList", &EquipMainData::id};
    Rows<EquipCardData> equipCardList{this, "equipCardList", &EquipCardData::id};
    Rows<EquipMainAttrData> equipMainAttrList{this, "equipMainAttrList", [](const EquipMainAttrData& row) {
                                                  return GetEquipAttrLevelUpIndex(row.propertytype, row.addtype, row.level);
                                              }};
    Rows<EquipAffixAttrData> equipAffixAttrList{this, "equipAffixAttrList", &EquipAffixAttrData::id};
    Rows<EquipSuitData> equipSuitList{this, "equipSuitList", &EquipSuitData::id};
    Rows<EquipLevelUpCostData> equipLevelUpCostList{this, "equipLevelUpCostList", [](const EquipLevelUpCostData& row) {
                                                        return GetEquipLevelUpIndex(row.equiptype, row.equippart, row.star, row.level);
                                                    }};
    Rows<EquipLevelUpConfigData> equipLevelUpConfigList{this, "equipLevelUpConfigList", &EquipLevelUpConfigData::id};

    /// A main attribute's value; 0 when the table has none.
    int GetEquipAttrLevelUp(int propertytype, int addtype, int level, int star) const;
    const EquipLevelUpCostData* GetLevelUpCost(int equiptype, int equippart, int star, int level) const {
        return equipLevelUpCostList.Find(GetEquipLevelUpIndex(equiptype, equippart, star, level));
    }
    /// The first row with this id: what a material is worth.
    const EquipLevelUpCostData* GetLevelUpCostById(int id) const;
    /// The experience to pass a level; -1 when there is no such level or star.
    int GetLevelUpCostByLvStar(int level, int star) const;

    void OnLoadFinished() override;

private:
    std::unordered_map<int, const EquipLevelUpCostData*> costById;
};

}  // namespace Orvane
