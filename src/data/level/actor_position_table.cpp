/*
 * Finds a unit's place and text scale in a layout row. GetHeroPos turns team and seat into a
 * battle position, and GetSpecialPos turns that into a pair of columns. Unknown layouts and
 * positions give a default seat, whose Given() is false.
 */
#include "data/level/actor_position_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(ActorPositionTableData, actornum, position_1, scale_1, position_2, scale_2, position_3, scale_3, position_4, scale_4,
             position_5, scale_5, position_6, scale_6, position_7, scale_7, position_11, scale_11, position_12, scale_12, position_13,
             scale_13, position_14, scale_14, position_15, scale_15, position_16, scale_16, position_17, scale_17)
TABLE_SET(ActorPositionDataSet)

ActorSeat ActorPositionDataSet::GetSpecialPos(int layout, int pos) const {
    using Row = ActorPositionTableData;
    // Pointers to members, so that a computed index can choose among separately named columns.
    struct Seat {
        std::vector<int> Row::*position;
        float Row::*scale;
    };
    static constexpr Seat seats[2][6] = {{{&Row::position_1, &Row::scale_1},
                                          {&Row::position_2, &Row::scale_2},
                                          {&Row::position_3, &Row::scale_3},
                                          {&Row::position_4, &Row::scale_4},
                                          {&Row::position_5, &Row::scale_5},
                                          {&Row::position_6, &Row::scale_6}},
                                         {{&Row::position_11, &Row::scale_11},
                                          {&Row::position_12, &Row::scale_12},
                                          {&Row::position_13, &Row::scale_13},
                                          {&Row::position_14, &Row::scale_14},
                                          {&Row::position_15, &Row::scale_15},
                                          {&Row::position_16, &Row::scale_16}}};

    const Row* row = ActorPositionList.Find(layout);
    // Position 13 gives team 1 and index 2, hence position_13. 10 gives index -1 and 7 gives index
    // 6, both refused below.
    int team = pos / 10, index = pos % 10 - 1;
    if (!row || pos < 0 || team > 1 || index < 0 || index > 5) return {};
    const Seat& seat = seats[team][index];
    const std::vector<int>& at = row->*seat.position;
    Vec3 position;
    // With fewer than three numbers the position stays zero and Given() is false, though the scale
    // still comes from the row.
    if (at.size() > 2) position = {static_cast<float>(at[0]), static_cast<float>(at[1]), static_cast<float>(at[2])};
    return {position, row->*seat.scale};
}

ActorSeat ActorPositionDataSet::GetHeroPos(int teamId, int teamHeroNum, int index) const {
    // Checked before adding, because index 10 of team 1 would become 11, the other team's first
    // seat.
    if (index < 0 || index > 5) return {};
    return GetSpecialPos(teamHeroNum, (teamId == 1 ? 1 : 11) + index);
}

}  // namespace Orvane
