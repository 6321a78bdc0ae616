#include <gtest/gtest.h>

#include "data/common_args.h"
#include "data/equip/equip_args.h"
#include "hero/awake_windows.h"
#include "hero_world.h"
#include "support/log_capture.h"
#include "toolkit/list.h"
#include "ui/fight_end.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

/// Each view on a usual, a narrow and a wide screen, for people to look at.
TEST(HeroPage, EveryViewOnEveryScreen) {
    struct Shape {
        const char* name;
        int width, height;
    };
    for (Shape shape : {Shape{"16-9", 1280, 720}, {"4-3", 1024, 768}, {"20-9", 1600, 720}}) {
        HeroWorld world(30, 40, shape.width, shape.height);
        LogCapture log;
        world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
        world.player.Wait(0.8f);
        world.player.Picture(std::string("hero-") + shape.name + "-browse");
        for (const char* tab : {"DetailedButton", "FashionButton", "DevelopButton"}) {
            if (tab == std::string("DevelopButton")) world.player.Tap("FanhuiFanhui");
            world.player.Wait(0.3f);
            ASSERT_TRUE(world.player.Tap(tab));
            world.player.Wait(0.5f);
            world.player.Picture(std::string("hero-") + shape.name + "-" + tab);
        }
        for (const char* more : {"explainButton1", "helpBtn"}) {
            ASSERT_TRUE(world.player.Tap(more));
            world.player.Wait(0.5f);
            world.player.Picture(std::string("hero-") + shape.name + "-" + more);
            world.ui->CloseAllEnforceWindow();
            world.player.Wait(0.2f);
        }
        auto piece = ServerData<ServerBagData>().GetEquip(100000);
        world.ui->OpenWindow(WindowPage::EquipmentStrengthenWindow, std::make_shared<EquipStrengthWindowArgs>(piece));
        world.player.Wait(0.5f);
        world.player.Picture(std::string("hero-") + shape.name + "-strengthen");
        world.ui->OpenEnforceWindow(EnforceWindowPage::AwakeShowWindow,
                                    std::make_shared<AwakeShowArgs>(Tables::Get<HeroDataSet>().heroMainlist.Find(6011), 4));
        world.player.Wait(1);
        world.player.Picture(std::string("hero-") + shape.name + "-awakened");
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
}

/// Who is held with the finger tells about himself, and isn't chosen by it.
TEST(HeroPage, HoldingAsks) {
    HeroWorld world;
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    world.player.Tap("DevelopButton");
    world.player.Wait(0.3f);
    auto head = [](int place) { return dynamic_cast<List*>(Player::Find("HeroList"))->GetChildAt(place); };
    world.player.Hold(head(3), 0.8f);
    world.player.Picture("hero-held");
    ASSERT_TRUE(Tips::Close()) << "nothing was told";
    world.player.Wait(0.2f);
    EXPECT_EQ(Player::Find("levelCost")->Text(), "0");
    world.player.Tap(head(3));
    EXPECT_NE(Player::Find("levelCost")->Text(), "0");
}

/// Back from a hero's demonstration, the page shows that hero and opens what the player came from.
TEST(HeroPage, ReturnsToTheHeroOfADemonstration) {
    HeroWorld world;
    auto back = std::make_shared<TestStagegMsg>();
    back->heroGuid = 1007;
    back->isImmediate = false;
    back->btnsCall = {"quickMenu/CommentButton"};
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow, back);
    world.player.Wait(0.3f);
    EXPECT_EQ(Player::Find("HeroName")->Text(), "Ivo");
    EXPECT_TRUE(Player::Find("WarningText")) << "there are no comments here, and the player reads so";
}

/// What the sale lists, and what a piece can be fed with.
TEST(HeroPage, SellBag) {
    HeroWorld world(1, 0);
    auto& bag = ServerData<ServerBagData>();
    for (int i = 0; i < 12; ++i) bag.UpdateEquip(Piece(50001133, 1 + i, i % 3));  // helmets
    bag.UpdateEquip(Piece(50001233, 20));
    bag.UpdateEquip(Piece(50001133, 21, 0, 1000));
    GameMessage::itemInfo ingots;
    ingots.set_id(52000001);
    ingots.set_nums(3);
    bag.SetItem(ingots);
    for (const char* package : {"UIRes/EquipmentWindow", "UIRes/EquipIcon", "UIRes/MaterialIcon"}) UIPackages::Add(package);
    Ref<EquipSellBag> sale = EquipSellBag::Create(), food = EquipSellBag::Create();
    ASSERT_TRUE(sale && food);
    for (const auto& widget : {sale, food}) Stage::Root()->AddChild(widget);
    food->SetX(500);
    sale->Refresh();
    EXPECT_EQ(sale->Listed().size(), 13u) << "nobody sells what somebody wears";
    sale->GetController("filter")->SetPage("part");
    EXPECT_EQ(sale->Listed().size(), 12u);
    food->SetFilter(0, 1);
    food->Refresh();
    ASSERT_EQ(food->Listed().size(), 3u + 11u) << "materials, then other helmets";
    EXPECT_TRUE(food->Listed()[2]->isMateri);
    world.player.Wait(0.1f);
    std::vector<bool> told;
    food->onClickEquip = [&](const Ref<ServerEquipData>&, bool selected) { told.push_back(selected); };
    auto list = food->Get<List>("equipList2");
    for (int i = 0; i < 11; ++i) world.player.Tap(list->GetChildAt(i));
    EXPECT_EQ(food->GetSelectEquip().size(), EquipSellBag::mostFood) << "the eleventh is one too many";
    food->UnSelectEquip(food->GetSelectEquip()[4]);
    EXPECT_EQ(food->GetSelectEquip().size(), 9u);
    EXPECT_EQ(told.size(), 11u);
    food->SetWait(true);
    world.player.Tap(list->GetChildAt(0));
    EXPECT_EQ(food->GetSelectEquip().size(), 9u);
    food->Refresh();
    EXPECT_TRUE(food->GetSelectEquip().empty());
}

}  // namespace
}  // namespace Orvane
