#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "support/world.h"
#include "toolkit/list.h"

namespace Orvane {
namespace {

TEST(Journey, Beast) {
    World world("veteran('mira')");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    player.Wait(1);
    world.Tap("GodBeastButton");
    ASSERT_TRUE(world.WaitForObject("SpiritAnimalMainWindow"));
    player.Wait(1.2f);
    player.Picture("beast-1");
    Ref<GodBeast> beast = ServerData<ServerHeroData>().GetGodBeastList().front();
    int level = beast->GetLevel();
    world.Tap("part1");
    ASSERT_TRUE(world.WaitFor([&] { return beast->GetLevel() != level || Player::Find("WarningText"); }));
    player.Wait(0.3f);
    player.Picture("beast-2-fed");
    world.Tap("btnBack");
    ASSERT_TRUE(world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

TEST(Journey, Leader) {
    World world("veteran('mira')");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.InCity());
    player.Wait(1);
    world.Tap("LeaderButton");
    ASSERT_TRUE(world.WaitForObject("LeaderDevelopWindow"));
    player.Wait(1.2f);
    player.Picture("leader-1");
    const auto& roster = ServerData<ServerHeroData>();
    ASSERT_GE(roster.GetLeaderHeroList().size(), 2u);
    Ref<LeaderHero> other = roster.GetLeaderHeroList()[1];
    player.Tap(dynamic_cast<List*>(Player::Find("leaders"))->GetChildAt(1));
    player.Wait(0.3f);
    world.Tap("btnMain");
    ASSERT_TRUE(world.WaitFor([&] { return other->IsMain(); }));
    player.Wait(0.3f);
    player.Picture("leader-2-main");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
