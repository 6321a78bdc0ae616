#pragma once

#include "data/table.h"

namespace Orvane {

/// A player's portrait, or the frame around it.
struct PlayerHeadTableData {
    int id = 0;
    std::string icon;
};
TABLE_FIELDS(PlayerHeadTableData, id, icon)

class PlayerHeadDataSet final : public CallbackScriptableObject {
public:
    std::vector<TableList> Lists() override {
        return {ListOf("playerHeadList", playerHeadList), ListOf("playerFrameList", playerFrameList)};
    }
    void OnLoadFinished() override {
        headDict.Build(playerHeadList, &PlayerHeadTableData::id);
        headFrameDict.Build(playerFrameList, &PlayerHeadTableData::id);
    }

    const PlayerHeadTableData* GetPlayerHeadData(int id) const { return headDict.Find(id); }
    const PlayerHeadTableData* GetPlayerFrameData(int id) const { return headFrameDict.Find(id); }
    const PlayerHeadTableData* GetPlayerHeadOrFrame(int id) const {
        const PlayerHeadTableData* head = GetPlayerHeadData(id);
        return head ? head : GetPlayerFrameData(id);
    }

    std::vector<PlayerHeadTableData> playerHeadList, playerFrameList;

private:
    TableIndex<PlayerHeadTableData> headDict, headFrameDict;
};

}  // namespace Orvane
