#pragma once

#include "data/table.h"
#include "platform/geometry.h"

namespace Orvane {

/// Where the units of both teams stand, by the size of the team or for a special layout.
struct ActorPositionTableData {
    int actornum = 0;
    std::vector<int> position_1, position_2, position_3, position_4, position_5, position_6, position_7;
    float scale_1 = 1, scale_2 = 1, scale_3 = 1, scale_4 = 1, scale_5 = 1, scale_6 = 1, scale_7 = 1;
    std::vector<int> position_11, position_12, position_13, position_14, position_15, position_16, position_17;
    float scale_11 = 1, scale_12 = 1, scale_13 = 1, scale_14 = 1, scale_15 = 1, scale_16 = 1, scale_17 = 1;
};

/// A seat on the field. At (0, 0, 0) the table gives none.
struct ActorSeat {
    Vec3 position;
    float textScale = 1;  ///< of the texts that float above the unit

    bool Given() const { return position != Vec3{}; }
};

class ActorPositionDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ActorPositionData";

    /// Teams without a god beast, in the story.
    static constexpr int withoutGodBeast = 1000;

    /// `index` counts the team's seats from 0.
    ActorSeat GetHeroPos(int teamId, int teamHeroNum, int index) const;
    /// `pos` is a position of the battle: 1 to 6 or 11 to 16.
    ActorSeat GetSpecialPos(int layout, int pos) const;

    Rows<ActorPositionTableData> ActorPositionList{this, "ActorPositionList", &ActorPositionTableData::actornum};
};

}  // namespace Orvane
