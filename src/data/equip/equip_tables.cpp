/*
 * Binds the equipment tables' columns to their structs and answers lookups on them. A card finds
 * its kind through equipmainid and takes its icon and description from there. Once the rows are
 * loaded, OnLoadFinished builds what the file does not hold ready: an index of costs by item id,
 * and each suit's list of bonuses. The lookups by id need that step to have run.
 */
#include "data/equip/equip_tables.h"

#include "data/table_binding.h"
#include "platform/log.h"

namespace Orvane {

TABLE_FIELDS(EquipMainData, id, icon, equiptype, equippart, suitid, accessory_talentid, accessory_talentid_awake, accessory_unlockheroid,
             accessory_talentDes, accessory_heroname)
TABLE_FIELDS(EquipCardData, id, equipmainid, star, pos, suitid, indexquality, level, quality, mainattrpool, affixattrpool, subattrbasepool)
TABLE_FIELDS(EquipMainAttrData, id, propertytype, addtype, level, star1, star2, star3, star4, star5, star6)
TABLE_FIELDS(EquipAffixAttrData, id, groupid, propertytype, addtype, value, weight, namedes)
TABLE_FIELDS(EquipSuitData, id, suittypedes, suitnamedes, suiticon, access, suittype, suitnum1, suit1propertytype, suit1addtype,
             suit1_value, suit1_skillid, suit1_skill_des, suit1_skill_des_short, suitnum2, suit2propertytype, suit2addtype, suit2_value,
             suit2_skillid, suit2_skill_des)
TABLE_FIELDS(EquipLevelUpCostData, id, star, level, equiptype, equippart, costid, costnum, sellid, sellnum, dischargecostid,
             dischargecostnum, rate, exp)
TABLE_FIELDS(EquipLevelUpConfigData, id, star1, star2, star3, star4, star5, star6)
TABLE_SET(EquipDataSet)

const EquipMainData* EquipCardData::Main() const {
    const EquipMainData* main = Tables::Get<EquipDataSet>().equipMainList.Find(equipmainid);
    if (!main) LogSystem::Error("{0} equip not exit", equipmainid);
    return main;
}

std::string EquipCardData::GetIcon() const {
    const EquipMainData* main = Main();
    return main ? main->icon : "";
}

int EquipCardData::GetDes() const {
    const EquipMainData* main = Main();
    return main ? main->accessory_talentDes : 0;
}

void EquipDataSet::OnLoadFinished() {
    // An id may occur in several rows, and try_emplace keeps the first. The index points into the
    // list, so the rows must not move afterwards.
    for (const EquipLevelUpCostData& row : equipLevelUpCostList) costById.try_emplace(row.id, &row);
    // Turns the two fixed groups of columns into a list; a group that asks for 0 pieces is unused
    // and gets no entry.
    for (EquipSuitData& suit : equipSuitList) {
        if (suit.suitnum1)
            suit.attrList.push_back({suit.suitnum1, suit.suit1propertytype, suit.suit1addtype, suit.suit1_value, suit.suit1_skillid,
                                     suit.suit1_skill_des, suit.suit1_skill_des_short});
        // The row has just one short text, so both entries carry it.
        if (suit.suitnum2)
            suit.attrList.push_back({suit.suitnum2, suit.suit2propertytype, suit.suit2addtype, suit.suit2_value, suit.suit2_skillid,
                                     suit.suit2_skill_des, suit.suit1_skill_des_short});
    }
}

int EquipDataSet::GetEquipAttrLevelUp(int propertytype, int addtype, int level, int star) const {
    // Property 3 with addtype 2 at level 15 has the key 3215. Star 0 is accepted and reads the
    // filler 0 at the front of StarList.
    const EquipMainAttrData* row = equipMainAttrList.Find(GetEquipAttrLevelUpIndex(propertytype, addtype, level));
    return row && star >= 0 && star <= 6 ? row->StarList()[static_cast<size_t>(star)] : 0;
}

const EquipLevelUpCostData* EquipDataSet::GetLevelUpCostById(int id) const {
    auto found = costById.find(id);
    return found == costById.end() ? nullptr : found->second;
}

int EquipDataSet::GetLevelUpCostByLvStar(int level, int star) const {
    const EquipLevelUpConfigData* row = equipLevelUpConfigList.Find(level);
    // Unlike StarList, the array below has no filler for star 0, so star 1 sits at index 0 and
    // star 0 must be turned away here.
    if (!row || star < 1 || star > 6) return -1;
    return std::array{row->star1, row->star2, row->star3, row->star4, row->star5, row->star6}[static_cast<size_t>(star - 1)];
}

}  // namespace Orvane
