#include <gtest/gtest.h>

#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "support/world.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

bool EnterCity(World& world, const std::string& name) {
    return world.LogIn(name) && world.Tap("beginButton") && world.InCity();
}
bool InTurn() {
    return ModBattle::Current() && ModBattle::Current()->replay->CurState() == Replay::Phase::RoundSkillLogic;
}

/// Whoever gives up a demonstration is back at the page and the tab where he started it.
TEST(Journey, DemonstrationEndsWhereItBegan) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world, "mira"));
    auto returns = std::make_shared<TestStagegMsg>();
    returns->Form = WindowPage::BattleStartWindow;
    ASSERT_TRUE(StartTestBattle("demo_sylva", false, returns));
    ASSERT_TRUE(world.WaitFor(InTurn, 30));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitForObject("BattleStartWindow", 20));
    EXPECT_TRUE(GameEngine::Instance()->IsInMainCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
