/*
 * Checks the draft of a team: a copy taken from the stored teams, changed place by place, with
 * guests and barred places laid over it. Take loads the copy, SetSeats and Invite lay guests over
 * the heroes, and Shown gives the result. Guests cover heroes without removing them, which is why
 * a hero can come back.
 */
#include <gtest/gtest.h>

#include "data/server_data.h"
#include "data/team/team_draft.h"

namespace Orvane {
namespace {

constexpr int first = Team::NORMAL_HERO_POS;

struct TeamDraftTest : testing::Test {
    // The pool is shared by all tests, so it is emptied first. The team must be stored before Take
    // can copy it.
    TeamDraftTest() {
        ServerDataPool::Clear();
        Team one;
        one.tag = TeamTag::One;
        one.name = "Dawn";
        one.heroes = {1, 2, 30, 31, 32, 0};
        ServerData<ServerTeamData>().UpdateTeam(one);
        draft.Take(TeamTag::One);
    }
    TeamDraft draft;
};

// Hero 30 is covered by the guest, so he may go to place 5. His old place then shows 0, yet it
// isn't free, because the guest stands there.
TEST_F(TeamDraftTest, AStorysHeroKeepsHisPlaceAndTheHeroBelowIsFree) {
    TeamSeats seats;
    seats.guests[first] = {.kind = TeamGuest::Kind::Story, .hero = 7010};
    draft.SetSeats(seats);
    EXPECT_FALSE(draft.Put(first, 32));
    EXPECT_FALSE(draft.Has(30));
    EXPECT_FALSE(draft.Changed()) << "guests are never saved";
    EXPECT_TRUE(draft.Put(5, 30));
    EXPECT_EQ(draft.Shown().heroes, (std::array<int64_t, 6>{1, 2, 0, 31, 32, 30})) << "nobody stands twice";
    EXPECT_EQ(draft.FreePlace(), -1);
}

// The second invitation moves the helper from place 3 to 4, so 31 returns and 32 is covered. A
// hero put on place 4 sends the guest away.
TEST_F(TeamDraftTest, OneGuestOfAKindLeavesWithHisPlace) {
    TeamGuest helper{.kind = TeamGuest::Kind::Friend, .hero = 501, .friendGuid = 9, .heroGuid = 8};
    draft.Invite(3, helper);
    draft.Invite(4, helper);
    EXPECT_EQ(draft.PlaceOf(TeamGuest::Kind::Friend), 4);
    EXPECT_TRUE(draft.Has(31)) << "he is back in his place";
    EXPECT_FALSE(draft.Has(32));
    EXPECT_TRUE(draft.Put(4, 40));
    EXPECT_EQ(draft.PlaceOf(TeamGuest::Kind::Friend), -1);
    EXPECT_EQ(draft.Shown().heroes[4], 40);
}

// Places 2 to 5 hold four heroes, so the last one stays out. Emptying the first place lets him in.
TEST_F(TeamDraftTest, WithoutBeastsOnlyThreeHeroesFight) {
    draft.Put(5, 33);
    TeamSeats seats;
    seats.barred.insert(Team::GODBEAST_POS);
    draft.SetSeats(seats);
    for (int place = 0; place < Team::MAX_TEAMMATE; ++place)
        EXPECT_EQ(draft.StaysOutside(place), place == Team::GODBEAST_POS || place == 5) << place;
    draft.Put(first, 0);
    EXPECT_FALSE(draft.StaysOutside(5));
}

TEST_F(TeamDraftTest, TheArenasDefenceBeginsWithTheFirstTeam) {
    draft.Take(TeamTag::PvcDefense);
    EXPECT_EQ(draft.Shown().tag, TeamTag::PvcDefense);
    EXPECT_FALSE(draft.Changed());
    draft.Put(5, 40);
    EXPECT_TRUE(draft.Changed());
}

}  // namespace
}  // namespace Orvane
