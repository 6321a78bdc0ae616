#include <gtest/gtest.h>

#include "support/world.h"

namespace Orvane {
namespace {

TEST(Journey, Raise) {
    World world("veteran('mira')");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    player.Wait(1);
    world.Tap("HeroButton");
    ASSERT_TRUE(world.WaitForObject("HeroDevelopWindow"));
    player.Wait(1.2f);
    player.Picture("raise-1-hero");
    world.Tap("tabTrain");
    player.Wait(0.3f);
    player.Picture("raise-2-train");
    world.Tap("tabEquip");
    player.Wait(0.3f);
    player.Picture("raise-3-gear");
    world.Tap("tabAwake");
    player.Wait(0.3f);
    player.Picture("raise-4-awake");
    world.Tap("btnSwitch");
    player.Wait(0.3f);
    player.Picture("raise-5-pieces");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
