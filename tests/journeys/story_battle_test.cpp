#include <gtest/gtest.h>

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "platform/camera.h"
#include "protocol/pve.pb.h"
#include "support/battle_steps.h"

namespace Orvane {
namespace {

/// The heroes fight by themselves, and the player is back with what they have won.
TEST(Journey, StoryBattle) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // A device that shows a hundred frames a second, however full this machine is.
    for (int i = 0; i < 20000; ++i) GameEngine::Instance()->fps.Count(Clock::RealTime() + i * 0.01);
    constexpr int level = 101;
    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 20));
    world.player.Wait(1);
    world.player.Picture("battle-1-opening");
    ASSERT_TRUE(world.Tap("AutoButton"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current()->replay->CurState() == Replay::Phase::RoundSkillLogic; }, 20));
    EventSystem::FollowFrames(true);  // the heroes wait for nobody
    world.player.Wait(1.4f);
    world.player.Picture("battle-2-skill");
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->IsRoomEnd(); }, 120));
    EXPECT_TRUE(ModBattle::Current()->IsWin());
    world.player.Wait(0.5f);
    world.player.Picture("battle-3-won");
    EventSystem::FollowFrames(false);
    ASSERT_TRUE(world.WaitForObject("BattleEndNewWindow/GList", 20));
    EXPECT_TRUE(Camera::Main()->movieBlur) << "nobody needs to look behind the result";
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.InCity());
    EXPECT_TRUE(ServerData<ServerSceneData>().LevelIsFinish(level));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
