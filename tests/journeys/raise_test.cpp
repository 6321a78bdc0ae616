#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "support/world.h"
#include "toolkit/list.h"
#include "widgets/hero_heads.h"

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
    // The first hero grows by the last ones in the list, who wear nothing and aren't rare.
    const auto& roster = ServerData<ServerHeroData>();
    size_t owned = roster.GetNormalHeroList().size();
    auto heads = [&](int index) { return dynamic_cast<List*>(Player::Find("heroes/list"))->GetChildAt(index); };
    int64_t trained = dynamic_cast<HeroDevelopHead*>(heads(0))->Hero()->GetGUID();
    world.Tap("tabTrain");
    player.Wait(0.3f);
    for (int material : {14, 15}) player.Tap(heads(material));
    player.Wait(0.2f);
    player.Picture("raise-2-train");
    int64_t gold = ServerData<ServerBagData>().GetItemCount(15000000);
    world.Tap("btnLevel");
    player.Wait(0.3f);
    if (Player::Find("HeroEquiReplaceWindow")) {
        player.Picture("raise-2-warning");
        world.Tap("HeroEquiReplaceWindow/destroy");
    }
    ASSERT_TRUE(world.WaitForObject("result/level"));
    player.Wait(0.5f);
    player.Picture("raise-2-result");
    EXPECT_EQ(roster.GetNormalHeroList().size(), owned - 2);
    EXPECT_GT(roster.GetNormalHero(trained)->GetLevel(), 1);
    EXPECT_LT(ServerData<ServerBagData>().GetItemCount(15000000), gold);
    while (Player::Find("result")) player.TapAt({640, 640});
    world.Tap("tabEquip");
    player.Wait(0.3f);
    player.Picture("raise-3-gear");

    // The best helmet of the bag is put on, and grows by two others.
    const auto& bag = ServerData<ServerBagData>();
    player.Tap(dynamic_cast<List*>(Player::Find("equipment/list"))->GetChildAt(0));
    ASSERT_TRUE(world.WaitForObject("EquipTipWindow"));
    player.Wait(0.3f);
    player.Picture("raise-3-tip");
    world.Tap("EquipTipWindow/puton");
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHero(trained)->HasEquip(); }));
    player.Wait(0.5f);
    int64_t helmet = roster.GetNormalHero(trained)->Equips()[0]->guid;
    int exp = bag.GetEquip(helmet)->exp, level = bag.GetEquip(helmet)->level;
    size_t pieces = bag.EquipCount();
    world.Tap("slot1");
    ASSERT_TRUE(world.WaitForObject("EquipTipWindow"));
    player.Wait(0.3f);
    world.Tap("EquipTipWindow/upgrade");
    ASSERT_TRUE(world.WaitForObject("EquipmentStrengthenWindow"));
    player.Wait(1);
    auto* food = dynamic_cast<List*>(Player::Find("food"));
    for (int last : {1, 2}) {
        food->ScrollToView(food->ItemCount() - 1);
        player.Tap(food->GetChildAt(food->ChildCount() - last));
    }
    player.Wait(0.2f);
    player.Picture("raise-3-strengthen");
    world.Tap("btnStart");
    ASSERT_TRUE(world.WaitFor([&] { return bag.GetEquip(helmet)->exp != exp || bag.GetEquip(helmet)->level != level; }));
    EXPECT_EQ(bag.EquipCount(), pieces - 2);
    player.Wait(0.5f);
    world.Tap("btnReturn");
    player.Wait(1);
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
