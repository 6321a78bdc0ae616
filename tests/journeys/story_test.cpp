#include <gtest/gtest.h>

#include "battle/flow/mod_battle.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/team/server_team_data.h"
#include "support/world.h"

namespace Orvane {
namespace {

bool EnterCity(World& world, const std::string& name = "mira") {
    return world.LogIn(name) && world.Tap("beginButton") && world.InCity();
}

/// Taps on through the result, as often as it asks.
bool ToTheWaysOn(World& world) {
    for (int step = 0; step < 4; ++step) {
        if (!world.WaitFor([] { return Player::Find("BattleEndNewWindow/continue") || Player::Find("BattleEndNewWindow/Return"); }, 120)) return false;
        world.player.Wait(1.5f);
        world.player.Picture("story-result-" + std::to_string(step));
        if (Player::Find("BattleEndNewWindow/Return")) return true;
        world.player.Tap("BattleEndNewWindow/continue");
        world.player.Wait(0.2f);
    }
    return false;
}

/// The daily round: from the city over the map and the team to a battle, what it brings, and back with the next level open.
TEST(Journey, Story) {
    World world("veteran('mira') local role = roleOf('mira') for id in pairs(role.levels) do if id >= 10000 and id % 100 > 1 or id >= 20000 then role.levels[id] = nil end end");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("StoryButton"));
    ASSERT_TRUE(world.WaitForObject("StoryMainWindow"));
    player.Wait(1);
    player.Picture("story-1-map");
    const auto& scenes = ServerData<ServerSceneData>();
    constexpr int first = 10101, second = 10102, third = 10103;
    ASSERT_TRUE(scenes.LevelIsFinish(first));
    ASSERT_FALSE(scenes.LevelIsFinish(second));
    ASSERT_TRUE(world.WaitForObject("chapterList"));
    player.TapAt({160, 130});  // the first chapter
    player.Wait(0.5f);
    if (Player::Find("PassBoxShowWindow")) {
        player.Picture("story-2-box");
        world.Tap("PassBoxShowWindow/btnClose");
        player.Wait(0.5f);
    }
    player.Picture("story-3-levels");
    world.Tap("levelButton3");
    player.Wait(0.4f);
    EXPECT_NE(scenes.LevelIsLock(third), ServerSceneLockErr::Unlock);
    EXPECT_FALSE(Player::Find("NormalPVETeamWindow"));

    player.Wait(2);
    ASSERT_TRUE(world.Tap("levelButton2"));
    ASSERT_TRUE(world.WaitForObject("NormalPVETeamWindow"));
    player.Wait(1);
    player.Picture("story-4-team");
    for (int hero = 1; hero <= 4; ++hero) {
        if (ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::One)->heroes[static_cast<size_t>(hero + 1)]) continue;
        world.Tap("heroHead" + std::to_string(hero));
        player.Wait(0.3f);
        player.TapAt({846 + 8 + 48 + 100.f * static_cast<float>(hero - 1), 84 + 122 + 48});
    }
    player.Wait(0.5f);
    player.Picture("story-5-choosing");
    if (Player::Find("picker/btnSave")) world.Tap("picker/btnSave");
    player.Wait(0.5f);
    player.Picture("story-6-ready");
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() != nullptr; }, 20));
    ASSERT_TRUE(ToTheWaysOn(world));
    ASSERT_TRUE(scenes.LevelIsFinish(second));
    world.Tap("BattleEndNewWindow/Return/BattleEnd");
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("StoryMainWindow/levelButton3") && !Player::Find("LoadingWindow"); }, 20));
    player.Wait(0.7f);
    player.Picture("story-7-next-open");
    EXPECT_EQ(scenes.LevelIsLock(third), ServerSceneLockErr::Unlock);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
