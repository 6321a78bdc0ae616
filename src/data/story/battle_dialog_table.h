#pragma once

#include <array>

#include "data/table.h"

namespace Orvane {

/// What somebody says during a battle.
struct BattleDialogTableData {
    int id = 0;
    int heroid = 0;
    int dialog_des = 0;  ///< text id
    std::string voice;
    int time = 0;
    int modetype = 0;  ///< the look of the line
};

/// When which lines are said. The first row that fits counts.
struct BattleDialogControlTableData {
    int id = 0;
    std::vector<int> dialogid;  ///< the first and the last line; all between belong to it
    int type = 0;
    int conditionid = 0;  ///< 1001 a wave of a level, 1002 a hero's skill in a level, 1003 a skill on somebody
    int parameter1 = 0, parameter2 = 0, parameter3 = 0, parameter4 = 0, parameter5 = 0;
};

/// A lesson in a battle, as a list of steps.
struct BattleGuideTableData {
    int id = 0, levelid = 0, num = 0;
    std::vector<int> contentList;
};

struct BattleGuideContentTableData {
    int id = 0;
    std::string contentType;
    std::string param1, param2, param3, param4, param5, param6, param7;

    std::array<std::string, 6> Params() const { return {param1, param2, param3, param4, param5, param6}; }
};

class BattleDialogDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "BattleDialogData";

    Rows<BattleDialogTableData> BattleDialogList{this, "BattleDialogList", &BattleDialogTableData::id};
    Rows<BattleDialogControlTableData> BattleDialogControlList{this, "BattleDialogControlList"};
    Rows<BattleGuideTableData> BattleGuideList{this, "BattleGuideList", &BattleGuideTableData::id};
    Rows<BattleGuideContentTableData> BattleGuideContentList{this, "BattleGuideContentList", &BattleGuideContentTableData::id};
};

}  // namespace Orvane
