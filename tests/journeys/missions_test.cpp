/*
 * Drives a game client through its mission pages against a scripted server, checking after each
 * claim that page and server agree. Each test creates a player by script, enters the city, then
 * finishes missions on the server while the client runs, so that dots and pages have to follow the
 * change. The helpers find a mission's row or map place, tap its reward and take it. The steps
 * build on one another: a later expectation relies on the rewards claimed before it.
 */
#include <gtest/gtest.h>

#include "data/mission/server_mission_data.h"
#include "data/server_data.h"
#include "support/city_visitor.h"
#include "toolkit/list.h"

namespace Orvane {
namespace {

struct Visitor : CityVisitor {
    using CityVisitor::CityVisitor;

    // Asks the server's own record, not the client's copy, so a claim shown only on the page would
    // not pass. A claimed mission reads 1.
    int State(int mission) { return Number("roleOf('mira').missions[" + std::to_string(mission) + "].status"); }
    /// The row of the page that shows this mission.
    Object* Row(const std::string& list, const std::string& mission) {
        // If the list is missing or of another type, rows is null, the loop never runs and the
        // result is nullptr. Rows are matched by the displayed name, and the first match wins.
        auto* rows = dynamic_cast<List*>(Player::Find(list));
        for (int i = 0; rows && i < rows->ChildCount(); ++i)
            if (auto* row = dynamic_cast<Component*>(rows->GetChildAt(i)); row && row->Get<Object>("name")->Text() == mission) return row;
        return nullptr;
    }
    bool Claim(const std::string& list, const std::string& mission) {
        auto* row = dynamic_cast<Component*>(Row(list, mission));
        // Stops at the first failure: without a row nothing is tapped, and without a successful
        // tap no reward is awaited.
        return row && player.Tap(row->Get<Object>("rewardButton").Get()) && TakeReward();
    }
};

constexpr const char* townsman = "newcomer('mira', { level = 4, checkpoint = 1000 }) ";

TEST(Journey, Missions) {
    Visitor world(townsman);
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    EXPECT_FALSE(world.Dot("MissionButton"));
    world.server.Run("finish('mira', 1001) finish('mira', 5001)");
    // The missions were finished after the city was entered, so the dot has to appear in a client
    // already running.
    ASSERT_TRUE(world.WaitFor([&] { return world.Dot("MissionButton"); }));
    world.Tap("MissionButton");
    ASSERT_TRUE(world.WaitForObject("missionList"));
    player.Wait(0.5f);
    player.Picture("missions-1-day");
    ASSERT_TRUE(world.Claim("missionList", "Round of the lake"));
    ASSERT_TRUE(world.Claim("missionList", "Seven nights"));
    EXPECT_EQ(world.State(1001), 1);
    EXPECT_EQ(world.State(5001), 1);
    EXPECT_EQ(world.TextOf("activeValue"), std::to_string(world.Number("roleOf('mira').token_3")));
    world.Tap("activeBox1");
    ASSERT_TRUE(world.TakeReward());
    // The opened box is checked on both sides: first in the client's data, then in the server's
    // role.
    EXPECT_EQ(ServerData<ServerMissionDataList>().BoxState(1), ServerMissionDataList::BoxOpen);
    EXPECT_EQ(world.server.Run("return tostring(roleOf('mira').boxes[1])"), "true");
    player.Picture("missions-2-claimed");
    EXPECT_FALSE(world.Dot("everydayButton"));
    world.Tap("growupButton");
    player.Wait(0.3f);
    player.Picture("missions-3-growth");
    world.Tap("returnButton");
    world.ExpectTrueDots();
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// A place of the map, by its number: what to do there is read, and its reward taken.
bool ClaimPlace(Visitor& world, int number) {
    world.Tap("mission" + std::to_string(number));
    if (!world.WaitForObject("MissionGuideInfoWindow/guideDes")) return false;
    world.player.Wait(0.3f);
    return world.Tap("MissionGuideInfoWindow/rewardButton") && world.TakeReward();
}

// Gives an empty string while the component is absent, so a wait that compares pages simply keeps
// polling.
std::string PageOf(const std::string& path, const std::string& controller) {
    auto* part = dynamic_cast<Component*>(Player::Find(path));
    return part ? part->GetController(controller)->Page() : "";
}

/// One map opens the next. It is finished, though the connection breaks on the way.
TEST(Journey, GuideMissions) {
    // Missions 3101 to 3104 start out claimed, which leaves 3105 as the one still to finish on the
    // first map.
    Visitor world(
        "newcomer('mira', { level = 8, checkpoint = 1000 }) local role = roleOf('mira') "
        "for number = 1, 4 do role.missions[3100 + number] = { id = 3100 + number, count = 1, status = 1 } end");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    world.server.Run("finish('mira', 3105)");
    world.ExpectTrueDots();
    world.Tap("MissionButton");
    ASSERT_TRUE(world.WaitForObject("guideButton"));
    world.Tap("guideButton");
    player.Wait(0.4f);
    player.Picture("missions-4-guides");
    EXPECT_TRUE(Visitor::Dot("guide1"));
    EXPECT_FALSE(Visitor::Dot("guide2"));
    // The second map is still locked, so this tap must bring up a warning naming what to finish
    // first.
    world.Tap("guide2/name");
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    EXPECT_EQ(world.TextOf("WarningText"), "First finish \"A new face\" in \"First steps\".");
    world.Tap("guide1/name");
    ASSERT_TRUE(world.WaitForObject("guideMissiongroup"));
    player.Wait(2);
    player.Picture("missions-5-map");
    world.Tap("mission5");
    ASSERT_TRUE(world.WaitForObject("guideDes"));
    player.Wait(0.4f);
    player.Picture("missions-6-place");
    world.Tap("MissionGuideInfoWindow/rewardButton");
    ASSERT_TRUE(world.TakeReward());
    EXPECT_EQ(world.State(3105), 1);
    world.Tap("returnButton");
    // The same tap that was refused before now opens the map, because 3105 has been claimed.
    world.Tap("guide2/name");
    ASSERT_TRUE(world.WaitForObject("guideMissiongroup"));
    player.Wait(0.4f);
    player.Picture("missions-7-next-map");
    EXPECT_EQ(PageOf("guideMissiongroup/line1", "state"), "lock");

    world.server.DropAll();
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2"));
    // Finished while the client is cut off, so it can learn of 3201 only after reconnecting.
    world.server.Run("finish('mira', 3201)");
    world.Tap("WarningWindow/OKButton2");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("WarningWindow") && !Player::Find("MissionWindow"); }));
    world.ExpectTrueDots();
    // Read after the reward of 3105 and before those of the second map, so the later difference
    // covers only places 1 to 5.
    const int gold = world.Number("roleOf('mira').gold");
    world.Tap("MissionButton");
    ASSERT_TRUE(world.WaitForObject("guideButton"));
    world.Tap("guideButton");
    world.Tap("guide2/name");
    ASSERT_TRUE(world.WaitForObject("guideMissiongroup"));
    for (int place = 1; place <= 5; ++place) {
        std::string id = std::to_string(3200 + place);
        // Place 1 was already finished during the break; only 3202 to 3205 are finished here, with
        // the map open.
        if (place > 1) world.server.Run("finish('mira', " + id + ")");
        ASSERT_TRUE(world.WaitFor([&] { return PageOf("guideMissiongroup/mission" + std::to_string(place), "state") == "complete"; }))
            << id;
        // The line leading to a place carries the number before it: place 2 checks line1, which
        // was locked earlier.
        EXPECT_EQ(PageOf("guideMissiongroup/line" + std::to_string(place - 1), "state"), "light");
        ASSERT_TRUE(ClaimPlace(world, place)) << id;
        EXPECT_EQ(world.State(3200 + place), 1);
    }
    // Place n pays 2000 * n, so the five add up to 30000; a reward paid twice or lost would change
    // the sum.
    EXPECT_EQ(world.Number("roleOf('mira').gold"), gold + 2000 * (1 + 2 + 3 + 4 + 5)) << "each is paid once";
    player.Picture("missions-8-whole-map");
    world.Tap("returnButton");
    ASSERT_TRUE(world.WaitForObject("guide2"));
    EXPECT_EQ(PageOf("guide2", "state"), "complete");
    world.Tap("returnButton");
    world.ExpectTrueDots();
    // The forced break may log lines about the connection; any other line fails the test.
    for (const std::string& line : world.log.lines)
        if (line.find("connection") == std::string::npos) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
