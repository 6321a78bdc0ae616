#pragma once

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

/// A player's portrait, or the frame around it. Its id is an item's, too.
struct PlayerHeadTableData final : IItem {
    int id = 0, initial = 0;
    std::string icon, prefab;
    int name = 0, describe = 0;  ///< text ids
    int accessway = 0, effecttime = 0;
    int convert = 0, number = 0;  ///< what its owner gets for another one
    int special = 0;
    std::string propicon;  ///< its picture as an item
    int propquality = 0;

    int GetItemId() const override { return id; }
    std::string GetIcon() const override { return propicon; }
    int GetName() const override { return name; }
    int GetDes() const override { return describe; }
    int GetQuality() const override { return propquality; }
    int GetStackNum() const override { return propquality; }
    int GetMaxValue() const override { return 1; }
    int HeroId() const override { return -1; }
};

class PlayerHeadDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PlayerHeadData";

    Rows<PlayerHeadTableData> playerHeadList{this, "playerHeadList", &PlayerHeadTableData::id};
    Rows<PlayerHeadTableData> playerFrameList{this, "playerFrameList", &PlayerHeadTableData::id};

    const PlayerHeadTableData* GetPlayerHeadOrFrame(int id) const {
        const PlayerHeadTableData* head = playerHeadList.Find(id);
        return head ? head : playerFrameList.Find(id);
    }
};

}  // namespace Orvane
