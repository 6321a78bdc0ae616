/*
 * Portraits and frames share one row type but live in two separate lists, each searched by id.
 */
#pragma once

#include "data/table.h"

namespace Orvane {

/// A player's portrait, or the frame around it.
struct PlayerHeadTableData {
    int id = 0;
    std::string icon;
};
TABLE_FIELDS(PlayerHeadTableData, id, icon)

class PlayerHeadDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PlayerHeadData";

    const PlayerHeadTableData* GetPlayerHeadData(int id) const { return playerHeadList.Find(id); }
    const PlayerHeadTableData* GetPlayerFrameData(int id) const { return playerFrameList.Find(id); }
    // Portraits come first: the frame list is searched only when no portrait has the id, so an id
    // present in both lists gives the portrait.
    const PlayerHeadTableData* GetPlayerHeadOrFrame(int id) const {
        const PlayerHeadTableData* head = GetPlayerHeadData(id);
        return head ? head : GetPlayerFrameData(id);
    }

    Rows<PlayerHeadTableData> playerHeadList{this, "playerHeadList", &PlayerHeadTableData::id};
    Rows<PlayerHeadTableData> playerFrameList{this, "playerFrameList", &PlayerHeadTableData::id};

};

}  // namespace Orvane
