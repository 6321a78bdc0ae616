#pragma once

#include "data/table.h"

namespace Orvane {

struct ConstantData {
    int id = 0;
    std::string name;
    std::string value;  ///< always text; the reader decides how to read it
    int style = 0;
    std::string comment;
};

/// A range of item ids that belong to one item type.
struct ItemIdConfigTableData {
    int id = 0, type = 0, idMin = 0, idMax = 0;
};

struct InitialUnitsData {
    int id = 0, unitID = 0, type = 0, enable = 0, inTeam = 0, heroStar = 0, level = 0;
};

/// The numbers and texts that tune the game, by name, and the ranges of item ids.
class ConstantDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ConstantData";
    void OnLoadFinished() override;

    /// None after a log line that names the constant.
    const ConstantData* GetConstantDataByName(const std::string& name) const;
    const ItemIdConfigTableData* GetDropDataData(int id) const { return ItemIdConfiglist.Find(id); }
    const Rows<ItemIdConfigTableData>& GetItemConfigList() const { return ItemIdConfiglist; }
    /// The highest level of a hero with so many stars; 0 when there is no such star.
    int GetConststar_limit(int star) const;

    Rows<ConstantData, std::string> constantDatas{this, "constantDatas", &ConstantData::name};
    Rows<ItemIdConfigTableData> ItemIdConfiglist{this, "ItemIdConfiglist", &ItemIdConfigTableData::id};
    Rows<InitialUnitsData> initialUnitsList{this, "initialUnitsList"};

private:
    std::vector<int> star_limit;
};

struct ConstValueData {
    std::string key;
    std::string value;
};

/// A second, small list of named texts, which the battle library gets as a whole.
class ConstDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GameConstData";

    const std::string* GetConstValue(const std::string& key) const {
        const ConstValueData* row = constDatas.Find(key);
        return row ? &row->value : nullptr;
    }

    Rows<ConstValueData, std::string> constDatas{this, "constDatas", &ConstValueData::key};
};

namespace ConstValue {
inline constexpr int avatarLayer = 0;     ///< the base display layer of battle units
inline constexpr int totalAvatarNum = 6;  ///< the regular places of a side
}  // namespace ConstValue

/// Constants by name. A missing or unreadable one gives an error line and 0 or "".
class ConstantDataTool {
public:
    static std::string GetStrVal(const std::string& keyName);
    static int GetIntVal(const std::string& keyName);
    static float GetFloatVal(const std::string& keyName);
    static std::vector<int> GetListInt(const std::string& keyName);
};

}  // namespace Orvane
