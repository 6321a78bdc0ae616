#include "data/equip/equip_tables.h"

#include "platform/log.h"

namespace Orvane {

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
    for (const EquipLevelUpCostData& row : equipLevelUpCostList) costById.try_emplace(row.id, &row);
    for (EquipSuitData& suit : equipSuitList) {
        if (suit.suitnum1)
            suit.attrList.push_back({suit.suitnum1, suit.suit1propertytype, suit.suit1addtype, suit.suit1_value, suit.suit1_skillid,
                                     suit.suit1_skill_des, suit.suit1_skill_des_short});
        if (suit.suitnum2)
            suit.attrList.push_back({suit.suitnum2, suit.suit2propertytype, suit.suit2addtype, suit.suit2_value, suit.suit2_skillid,
                                     suit.suit2_skill_des, suit.suit1_skill_des_short});
    }
}

int EquipDataSet::GetEquipAttrLevelUp(int propertytype, int addtype, int level, int star) const {
    const EquipMainAttrData* row = equipMainAttrList.Find(GetEquipAttrLevelUpIndex(propertytype, addtype, level));
    return row && star >= 0 && star <= 6 ? row->StarList()[static_cast<size_t>(star)] : 0;
}

const EquipLevelUpCostData* EquipDataSet::GetLevelUpCostById(int id) const {
    auto found = costById.find(id);
    return found == costById.end() ? nullptr : found->second;
}

int EquipDataSet::GetLevelUpCostByLvStar(int level, int star) const {
    const EquipLevelUpConfigData* row = equipLevelUpConfigList.Find(level);
    if (!row || star < 1 || star > 6) return -1;
    return std::array{row->star1, row->star2, row->star3, row->star4, row->star5, row->star6}[static_cast<size_t>(star - 1)];
}

}  // namespace Orvane
