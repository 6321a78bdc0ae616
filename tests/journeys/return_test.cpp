#include <gtest/gtest.h>

#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_starts.h"
#include "support/battle_steps.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// The player finds a battle that waits for him, loses the connection in the middle of it and again at the last blow, and still
/// wins it once.
TEST(Journey, Reconnect) {
    World world("veteran('mira') settings.roomsWait = true");
    ASSERT_TRUE(EnterCity(world));
    // The server's time goes with the frames.
    auto wait = [&](auto condition, double seconds) {
        return world.WaitFor([&] {
            world.server.Run("advanceRooms(" + std::to_string(Player::frame) + ")");
            return condition();
        }, seconds);
    };
    world.server.Run(R"(
        local role = roleOf('mira')
        startRoom { type = 1, level = tables.LevelData.levelInfoList[101], players = { role }, teams = { fightingTeam(role) }, finished = function(_, victory)
            role.results = (role.results or 0) + 1
            role.player:send('GameMessage_GCInfiniteTowerFightResultRET', { result = 0, succeed = victory and 0 or 1, rewards = { normal = {} }, heroattrinfo = {} })
        end })");
    AskForUnfinishedBattle();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(wait([] { return Player::Find("AutoButton") != nullptr; }, 30) && world.Tap("AutoButton"));
    ASSERT_TRUE(wait(InTurn, 30));
    const ModBattle* before = ModBattle::Current();
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(wait([&] { return InTurn() && ModBattle::Current() != before; }, 30));

    // The rules know the winner before anybody has seen the blow.
    ASSERT_TRUE(wait([&] { return world.server.Run("return roleOf('mira').room.battle:Winner() or 0") != "0"; }, 120));
    ASSERT_FALSE(ModBattle::Current()->IsRoomEnd());
    before = ModBattle::Current();
    world.server.DropAll();
    world.server.Run("for _ = 1, 20 do advanceRooms(1) end");
    ASSERT_EQ(world.server.Run("return tostring(roleOf('mira').room.battle.over)"), "true");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(wait([&] { return ModBattle::Current() && ModBattle::Current() != before && ModBattle::Current()->IsRoomEnd(); }, 30));
    EXPECT_TRUE(ModBattle::Current()->IsWin());
    ASSERT_TRUE(LeaveResult(world));
    ASSERT_TRUE(world.InCity());
    EXPECT_EQ(world.server.Run("return roleOf('mira').results"), "1");
}

/// Whoever gives up a demonstration is back at the page and the tab where he started it.
TEST(Journey, DemonstrationEndsWhereItBegan) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    auto returns = std::make_shared<TestStagegMsg>();
    returns->Form = WindowPage::BattleStartWindow;
    ASSERT_TRUE(StartTestBattle("demo_sylva", false, returns));
    ASSERT_TRUE(world.WaitForObject("AutoButton", 30) && world.Tap("AutoButton"));
    ASSERT_TRUE(world.WaitFor(InTurn, 30));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitForObject("BattleStartWindow", 20));
    EXPECT_TRUE(GameEngine::Instance()->IsInMainCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
