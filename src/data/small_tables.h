#pragma once

#include "data/table.h"

namespace Orvane {

/// The stamina of one player level.
struct StaminaData {
    int id = 0;
    int maxstamina = 0;
    int buystamina = 0;  ///< what one purchase gives
};

/// What buying a resource costs after so many purchases.
struct StaminaBuy {
    int id = 0, materialid = 0;
    int min = 0, max = 0;  ///< purchases already made, both ends included
    int currency = 0, price = 0, manual_add = 0, buylimit = 0;
};

class StaminaDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "StaminaData";

    /// Rows stand in the order of the levels, the first for level 1.
    const StaminaData* GetStaminaData(int level) const {
        return level >= 1 && static_cast<size_t>(level) <= StaminaDataList.size() ? &StaminaDataList[static_cast<size_t>(level) - 1]
                                                                                  : nullptr;
    }
    int GetMaxStamina(int level) const {
        const StaminaData* row = GetStaminaData(level);
        return row ? row->maxstamina : 0;
    }
    int GetBuyStamina(int level) const {
        const StaminaData* row = GetStaminaData(level);
        return row ? row->buystamina : 0;
    }

    Rows<StaminaData> StaminaDataList{this, "StaminaDataList"};
    Rows<StaminaBuy> StaminaBuyList{this, "StaminaBuyList"};
};

struct WindowPageData {
    int id = 0;
    std::string windowName;
    int prePage = 0, nextPage = 0, upPage = 0;
};

class WindowPageDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "WindowPageData";
    const WindowPageData* GetWindowPageData(int id) const { return windowPageData.Find(id); }

    Rows<WindowPageData> windowPageData{this, "windowPageData", &WindowPageData::id};
};

/// Heroes that stand in for players.
struct RobotHeroTableData {
    int id = 0, groupid = 0, heroid = 0, herolevel = 0, herostar = 0, equiplevel = 0, equipstar = 0;
    int equipsuit_1 = 0, equipsuit_2 = 0, equipsuit_3 = 0;
    std::vector<int> fashionid;
};

struct RobotEquipTableData {
    int id = 0, groupid = 0, level = 0, star = 0, hp = 0, atk = 0, def = 0, speed = 0;
    int crirate = 0, cridamage = 0, exceptionrate = 0, exceptionresist = 0;
};

struct RobotPortraitTableData {
    int id = 0, groupid = 0, portrait = 0;
};

struct RobotPortraitFrameTableData {
    int id = 0, groupid = 0, portraitframe = 0;
};

/// A closed range of ranks and the mail that rewards them.
struct RewardRange {
    int min = 0, max = 0, reward = 0;
    bool isIn(int val) const { return min <= val && val <= max; }
};

}  // namespace Orvane
