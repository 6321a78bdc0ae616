#pragma once

#include "data/table.h"

namespace Orvane {

/// One level of a talent that leaders and some pieces of equipment bring. Those with a skill group change that skill in
/// battle.
struct TalentTableData {
    int id = 0;
    int talent_group_id = 0, talenttype = 0;
    int talentname_des = 0, talent_des = 0, talentskill_des = 0;  ///< text ids
    int skillGroupId = 0;
    int level = 0, coolDown = 0, gainSp = 0;

    int selectArmy_1 = 0, selectLogic_1 = 0;
    std::vector<std::string> selectParams_1;
    std::string effectOps_1_1, effectOps_1_2, effectOps_1_3;
    int selectArmy_2 = 0, selectLogic_2 = 0;
    std::vector<std::string> selectParams_2;
    std::string AtkLogic, AtkLogicParams_1, AtkLogicParams_2, AtkLogicParams_3, AtkLogicParams_4, AtkLogicParams_5, AtkLogicParams_6;
    std::string effectOps_2_1, effectOps_2_2, effectOps_2_3;
    int selectArmy_3 = 0, selectLogic_3 = 0;
    std::vector<std::string> selectParams_3;
    std::string effectOps_3_1, effectOps_3_2, effectOps_3_3;

    int boomID_1 = 0, boomSkillID_1 = 0;
    int propertytype = 0, addtype = 0, propertyvalue = 0;
};

class TalentDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "TalentData";

    Rows<TalentTableData> TalentList{this, "TalentList", &TalentTableData::id};
};

}  // namespace Orvane
