#include <gtest/gtest.h>

#include "data/mission/server_mission_data.h"
#include "data/server_data.h"
#include "support/world.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

struct Visitor : World {
    using World::World;

    /// The rewards that were just received, read and closed.
    bool TakeReward() {
        if (!WaitForObject("RewardWarningWindow")) return false;
        player.Wait(0.5f);
        UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::RewardWarningWindow);
        player.Wait(0.2f);
        return true;
    }
    bool Dot(const std::string& path) { return Player::Find(path + "/redDot") != nullptr; }
    int Number(const std::string& lua) { return std::stoi(server.Run("return math.tointeger(" + lua + ")")); }
    int State(int mission) { return Number("roleOf('mira').missions[" + std::to_string(mission) + "].status"); }
    /// The row of the page that shows this mission.
    Object* Row(const std::string& list, const std::string& mission) {
        auto* rows = dynamic_cast<List*>(Player::Find(list));
        for (int i = 0; rows && i < rows->ChildCount(); ++i)
            if (auto* row = dynamic_cast<Component*>(rows->GetChildAt(i)); row && row->Get<Object>("name")->Text() == mission) return row;
        return nullptr;
    }
    bool Claim(const std::string& list, const std::string& mission) {
        auto* row = dynamic_cast<Component*>(Row(list, mission));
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
    EXPECT_EQ(ServerData<ServerMissionDataList>().BoxState(1), ServerMissionDataList::BoxOpen);
    EXPECT_EQ(world.server.Run("return tostring(roleOf('mira').boxes[1])"), "true");
    player.Picture("missions-2-claimed");
    EXPECT_FALSE(world.Dot("everydayButton"));
    world.Tap("growupButton");
    player.Wait(0.3f);
    player.Picture("missions-3-growth");
    world.Tap("returnButton");
    ASSERT_TRUE(world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

TEST(Journey, DISABLED_GuideMissions) {
    Visitor world(std::string("newcomer('mira', { level = 8, checkpoint = 1000 }) ") +
                  "local role = roleOf('mira') for number = 1, 4 do role.missions[3100 + number] = { id = 3100 + number, count = 1, status "
                  "= 1 } end");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    world.server.Run("finish('mira', 3105)");
    world.Tap("MissionButton");
    ASSERT_TRUE(world.WaitForObject("guideButton"));
    world.Tap("guideButton");
    player.Wait(0.4f);
    player.Picture("missions-4-guides");
    world.Tap("guide2/name");
    player.Wait(0.3f);
    EXPECT_EQ(world.TextOf("WarningText"), "First finish \"A new face\" in \"First steps\".");
    world.Tap("guide1/icon");
    ASSERT_TRUE(world.WaitForObject("guideMissiongroup"));
    player.Wait(2);
    player.Picture("missions-5-map");
    world.Tap("mission5");
    ASSERT_TRUE(world.WaitForObject("guideDes"));
    player.Wait(0.4f);
    player.Picture("missions-6-place");
    world.Tap("rewardButton");
    ASSERT_TRUE(world.TakeReward());
    EXPECT_EQ(world.State(3105), 1);
    world.Tap("returnButton");
    world.Tap("guide2/icon");
    ASSERT_TRUE(world.WaitForObject("guideMissiongroup"));
    player.Wait(0.4f);
    player.Picture("missions-7-next-map");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
