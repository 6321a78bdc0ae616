/*
 * Checks how a battlefield number splits into team and seat, and which number stands opposite.
 */
#include "battle/field/position.h"

#include <gtest/gtest.h>

namespace Orvane {
namespace {

TEST(FieldPosition, TellsTeamsAndSeats) {
    // For the two teams seats run from 1 to 10, so 10 still belongs to team 1 and 20 to team 2.
    struct {
        int number, team, seat, opposite;
    } cases[] = {{1, 1, 1, 11}, {7, 1, 7, 17}, {10, 1, 10, 20}, {11, 2, 1, 1}, {13, 2, 3, 3}, {20, 2, 10, 10}, {102, 3, 0, 102}};
    for (const auto& one : cases) {
        FieldPosition pos(one.number);
        EXPECT_EQ(pos.Team(), one.team) << one.number;
        EXPECT_EQ(pos.Seat(), one.seat) << one.number;
        EXPECT_EQ(pos.Opposite().Number(), one.opposite) << one.number;
        // 102 has seat 0, so Of isn't asked to rebuild it.
        if (one.seat) {
            EXPECT_EQ(FieldPosition::Of(one.team, one.seat), pos);
        }
    }
    EXPECT_TRUE(FieldPosition(11).IsLeader() && FieldPosition(11).OnRight() && !FieldPosition(10).OnRight());
    EXPECT_FALSE(FieldPosition().IsSet());
}

}  // namespace
}  // namespace Orvane
