#pragma once

#include "data/item/item.h"
#include "data/item/reward_item.h"
#include "data/table.h"

namespace Orvane {

/// A box of rewards: an item with a look at what may be in it.
struct DropBoxTableData final : IItem {
    int id = 0;
    int name = 0, description = 0;  ///< text ids
    std::string Icon;
    int colorQuality = 0;
    std::vector<int> access, example;
    int dropID = 0;
    int showItem1 = 0, showNum1 = 0, showItem2 = 0, showNum2 = 0, showItem3 = 0, showNum3 = 0, showItem4 = 0;
    int showNum4 = 0, showItem5 = 0, showNum5 = 0, showItem6 = 0, showNum6 = 0, showItem7 = 0, showNum7 = 0;
    int showItem8 = 0, showNum8 = 0, showItem9 = 0, showNum9 = 0, showItem10 = 0, showNum10 = 0;

    std::vector<RewardItem> showList;  ///< the items above, up to the first that is missing

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return Icon; }
    int GetName() const override { return name; }
    int GetDes() const override { return description; }
    int GetQuality() const override { return colorQuality; }
    int GetMaxValue() const override { return -1; }
};

/// The server rolls what drops by three more lists of this file, which only it reads.
class DropDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "DropData";

    Rows<DropBoxTableData> dropBoxlist{this, "dropBoxlist", &DropBoxTableData::id};

    void OnLoadFinished() override;
};

/// Something that makes rewards better, for a while or a number of times.
struct DropBuffConfigTableData final : IItem {
    int id = 0;
    int name = 0, des = 0;  ///< text ids
    std::string pic;
    std::vector<int> gameplaytype;  ///< the kinds of levels that list it during the battle; none means all
    int type = 0;
    float parameter = 0;
    int dislodgetype = 0, dislodgeparameter = 0;  ///< how it ends (BuffType)
    std::string pic2;                             ///< the badge in its corner

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return pic; }
    int GetName() const override { return name; }
    int GetDes() const override { return des; }
};

class DropBuffDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "DropBuffData";

    Rows<DropBuffConfigTableData> DropBuffConfigList{this, "DropBuffConfigList", &DropBuffConfigTableData::id};
};

}  // namespace Orvane
