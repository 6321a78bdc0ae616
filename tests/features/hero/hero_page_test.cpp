/*
 * Plays through the hero page as a player would: each test builds a HeroWorld with its own roster
 * and bag, opens the window, taps widgets found by their path and reads what is then shown. The
 * waits matter, since pages and lists need some frames to follow a tap or an event. Some tests
 * change the server data directly, or post the event of a server's answer, because no server is
 * there. Pictures are taken along the way for people to look at.
 */
#include <gtest/gtest.h>

#include "data/common_args.h"
#include "data/equip/equip_args.h"
#include "data/item/items.h"
#include "hero/awake_windows.h"
#include "hero/hero_results.h"
#include "hero_world.h"
#include "protocol/develop.pb.h"
#include "support/log_capture.h"
#include "toolkit/button.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "ui/fight_end.h"
#include "widgets/equip_sell_bag.h"
#include "widgets/hero_heads.h"
#include "widgets/tips.h"

namespace Orvane {
namespace {

// Null if nothing is at the path or if it isn't a list. The tests use the result at once, so the
// page with the list has to be open by then.
List* ListAt(const char* path) {
    return dynamic_cast<List*>(Player::Find(path));
}
// A missing widget gives a text of its own, so a comparison fails with a readable message instead
// of a crash.
std::string TextAt(const char* path) {
    Object* found = Player::Find(path);
    return found ? found->Text() : "not shown";
}

/// The hero's head in the list, wherever that is scrolled to.
Object* HeadOf(int64_t guid) {
    List* list = ListAt("HeroList");
    for (int index = 0; index < list->ItemCount(); ++index) {
        // Scrolling comes first, because an item needs a widget on screen before its index can be
        // turned into that of a child. The list stays where the hero was found, so the head can be
        // tapped right away.
        list->ScrollToView(index);
        auto* head = dynamic_cast<HeroDevelopHead*>(list->GetChildAt(list->ItemIndexToChildIndex(index)));
        if (head && head->Hero()->GetGUID() == guid) return head;
    }
    return nullptr;
}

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
            // The comparison needs a std::string, as two plain literals would be compared by
            // address. The tap leaves the details, which the two tabs before had opened, so that
            // DevelopButton can be reached.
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
            // The window opened by one button has to go before the next button can be tapped.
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
        // Any line that was logged while the views were open counts as a failure, even if the
        // pictures look right.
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
    // Looks the list up anew for each use, so no pointer to a head is kept while the page redraws.
    auto head = [](int place) { return dynamic_cast<List*>(Player::Find("HeroList"))->GetChildAt(place); };
    world.player.Hold(head(3), 0.8f);
    world.player.Picture("hero-held");
    ASSERT_TRUE(Tips::Close()) << "nothing was told";
    world.player.Wait(0.2f);
    // The cost is still 0, so holding chose nobody; the plain tap on the same head then changes
    // it, which shows that this head could have been chosen.
    EXPECT_EQ(Player::Find("levelCost")->Text(), "0");
    world.player.Tap(head(3));
    EXPECT_NE(Player::Find("levelCost")->Text(), "0");
}

/// Back from a hero's demonstration, the page shows that hero and opens what the player came from.
TEST(HeroPage, ReturnsToTheHeroOfADemonstration) {
    HeroWorld world;
    // An empty window in place of the real one, enough to see that the page has opened it.
    struct Comments final : EnforceWindow {
        EnforceWindowPage SelfPage() const override { return EnforceWindowPage::HeroCommentWindow; }
    };
    world.ui->Register<Comments>(EnforceWindowPage::HeroCommentWindow);
    auto back = std::make_shared<TestStagegMsg>();
    // HeroWorld numbers its heroes from 1000, so this is the eighth one and not the one that the
    // page would show by itself.
    back->heroGuid = 1007;
    back->isImmediate = false;
    back->btnsCall = {"quickMenu/CommentButton"};
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow, back);
    world.player.Wait(0.3f);
    EXPECT_EQ(Player::Find("HeroName")->Text(), "Ivo");
    EXPECT_TRUE(world.ui->IsEnforceWindowOpen(EnforceWindowPage::HeroCommentWindow));
}

/// What the sale lists, and what a piece can be fed with.
TEST(HeroPage, SellBag) {
    // One hero, with guid 1000, and an empty bag, so that every count below follows from the
    // pieces added here.
    HeroWorld world(1, 0);
    auto& bag = ServerData<ServerBagData>();
    for (int i = 0; i < 12; ++i) bag.UpdateEquip(Piece(50001133, 1 + i, i % 3));  // helmets
    bag.UpdateEquip(Piece(50001233, 20));
    // The last argument is the wearer: this helmet belongs to hero 1000, so neither list may offer
    // it.
    bag.UpdateEquip(Piece(50001133, 21, 0, 1000));
    GameMessage::itemInfo ingots;
    ingots.set_id(52000001);
    ingots.set_nums(3);
    bag.SetItem(ingots);
    // No window is opened in this test, so the packages that the widgets draw from are added by
    // hand before the widgets are made.
    for (const char* package : {"UIRes/EquipmentWindow", "UIRes/EquipIcon", "UIRes/MaterialIcon"}) UIPackages::Add(package);
    Ref<EquipSellBag> sale = EquipSellBag::Create(), food = EquipSellBag::Create();
    ASSERT_TRUE(sale && food);
    for (const auto& widget : {sale, food}) Stage::Root()->AddChild(widget);
    food->SetX(500);
    sale->Refresh();
    // Twelve loose helmets and the one piece of another part make 13.
    EXPECT_EQ(sale->Listed().size(), 13u) << "nobody sells what somebody wears";
    sale->GetController("filter")->SetPage("part");
    EXPECT_EQ(sale->Listed().size(), 12u);
    // Food for piece 1: of the twelve loose helmets that one itself is left out, which gives 11.
    // The stack of three ingots is listed as three single entries before them.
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
    // One of the ten is given back, so nine remain.
    food->UnSelectEquip(food->GetSelectEquip()[4]);
    EXPECT_EQ(food->GetSelectEquip().size(), 9u);
    EXPECT_EQ(told.size(), 11u);
    // While the widget waits, a tap changes nothing.
    food->SetWait(true);
    world.player.Tap(list->GetChildAt(0));
    EXPECT_EQ(food->GetSelectEquip().size(), 9u);
    // Listing anew also drops the selection, so whoever refreshes the bag can't count on earlier
    // choices.
    food->Refresh();
    EXPECT_TRUE(food->GetSelectEquip().empty());
}

/// All heroes are listed and the best one is shown, whatever the player did there before.
TEST(HeroPage, EveryVisitBeginsAnew) {
    HeroWorld world;
    auto open = [&] {
        world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
        world.player.Wait(0.5f);
    };
    // Leaves by opening another page instead of closing this one, so anything the page keeps could
    // show up at the next visit.
    auto leave = [&] {
        auto piece = ServerData<ServerBagData>().GetEquip(100000);
        world.ui->OpenWindow(WindowPage::EquipmentStrengthenWindow, std::make_shared<EquipStrengthWindowArgs>(piece));
    };
    open();
    std::string best = TextAt("HeroInfoComponent/HeroName");
    // Narrows the list by a filter, which must be gone at the next visit: all 30 heroes are
    // expected again.
    world.player.Tap(ListAt("ScreenBarClassList")->GetChildAt(4));
    leave();
    open();
    EXPECT_EQ(TextAt("HeroInfoComponent/HeroName"), best);
    EXPECT_EQ(ListAt("HeroList")->ItemCount(), 30);

    ListAt("HeroList")->ScrollToView(29);
    GameMessage::GameMessage_GCHeroPieceCombineRET combined;
    combined.mutable_hero()->set_guid(1003);
    // Stands for the server's answer that a hero was put together from pieces. The celebration it
    // starts is still open when the page is left, and must not come back with it.
    PostReply(MessageDefine::HeroPiece_Combine, combined);
    world.player.Wait(0.2f);
    EXPECT_TRUE(Player::Find("SuccessfulSynthesis"));
    leave();
    open();
    EXPECT_FALSE(Player::Find("SuccessfulSynthesis"));
    EXPECT_EQ(ListAt("HeroList")->Scroll()->Position().y, 0);
}

/// A new choice begins with its first piece. Only a suit that was looked at, or the accessories, aren't new any more.
TEST(HeroPage, GearIsListedFromTheStartAndNewUntilSeen) {
    HeroWorld world;
    auto& bag = ServerData<ServerBagData>();
    // The helmet is the first piece HeroWorld puts into the bag; the ring is added here under a
    // guid that HeroWorld doesn't use.
    constexpr int64_t helmet = 100000, ring = 7;
    bag.UpdateEquip(Piece(50000254, ring));
    for (int64_t guid : {helmet, ring}) bag.AddNewEquip(guid);
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    for (const char* tab : {"DetailedButton", "FashionButton"}) {
        world.player.Tap(tab);
        world.player.Wait(0.3f);
    }
    world.player.Tap("EquipmentColumn1");
    EXPECT_TRUE(bag.GetNewEquipList().contains(helmet)) << "nobody has seen it";
    ListAt("equipBag/equipList")->Scroll()->SetPercX(1);
    // Makes sure that the list did move, as otherwise the check for 0 after the next tap would
    // prove nothing.
    EXPECT_GT(ListAt("equipBag/equipList")->Scroll()->Position().x, 0);
    world.player.Tap(ListAt("partTagList")->GetChildAt(1));
    EXPECT_EQ(ListAt("equipBag/equipList")->Scroll()->Position().x, 0);
    world.player.Picture("hero-new-gear");
    EXPECT_TRUE(Player::Find("newAccessories"));
    world.player.Tap("accessoriesTab");
    // Opening the tab is enough for the ring to count as seen, while the helmet stays new until
    // its own suit is tapped.
    EXPECT_FALSE(Player::Find("newAccessories"));
    EXPECT_FALSE(bag.GetNewEquipList().contains(ring));
    EXPECT_TRUE(bag.GetNewEquipList().contains(helmet));
    world.player.Tap("suitsTab");
    const auto& suits = Tables::Get<EquipDataSet>().equipSuitList;
    // The place in the table serves as the place in the list, so this holds only while the suits
    // are listed in the table's order.
    auto suit = std::ranges::find(suits, bag.GetEquip(helmet)->suitId, &EquipSuitData::id) - suits.begin();
    world.player.Tap(ListAt("suitList")->GetChildAt(static_cast<int>(suit)));
    EXPECT_FALSE(bag.HaveNewEquip());
}

/// What is to be sold may be gone after the server has told everything anew.
TEST(HeroPage, ASaleForgetsWhatIsGone) {
    HeroWorld world;
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    for (const char* tab : {"DetailedButton", "FashionButton", "SellButton"}) {
        world.player.Tap(tab);
        world.player.Wait(0.3f);
    }
    // Two pieces are chosen for sale, and the reward shows that they count.
    for (int place : {3, 4}) world.player.Tap(ListAt("sellBag/equipList")->GetChildAt(place));
    EXPECT_NE(TextAt("rewardCoin"), "0");
    // Takes away 39 of the 40 pieces, the chosen ones among them, and leaves only 100039. The page
    // learns of it from the event that follows, and then has to drop both the choice and the
    // reward.
    for (int64_t guid = 100000; guid < 100039; ++guid) ServerData<ServerBagData>().RemoveEquip(guid);
    EventSystem::Instance()->PostEvent(MessageDefine::Synchronization_UI);
    world.player.Wait(0.2f);
    EXPECT_EQ(TextAt("rewardCoin"), "0");
    EXPECT_EQ(ListAt("sellBag/equipList")->ItemCount(), 1);
}

/// Which pieces are enough for a hero, and which the player has chosen.
TEST(HeroPage, PiecesShowWhatIsEnough) {
    HeroWorld world;
    const auto& all = Tables::Get<HeroDataSet>().heroPiecelist;
    for (int place : {0, 1}) {
        GameMessage::itemInfo stack;
        stack.set_id(all[static_cast<size_t>(place)].id);
        // The first kind gets exactly the number it needs and the second a single piece, so the
        // mark is tested right at its limit.
        stack.set_nums(place == 0 ? all[0].needNum : 1);
        ServerData<ServerBagData>().SetItem(stack);
    }
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    world.player.Tap("SwitchButton");
    world.player.Wait(0.3f);
    auto cell = [](int place) { return dynamic_cast<Button*>(ListAt("HeroPieceList/list")->GetChildAt(place)); };
    EXPECT_TRUE(cell(0)->GetChild("Synthetic")->Shown());
    EXPECT_FALSE(cell(1)->GetChild("Synthetic")->Shown());
    // The first cell is chosen without any tap, and choosing another one has to release it.
    EXPECT_TRUE(cell(0)->Selected());
    world.player.Tap(cell(1));
    EXPECT_TRUE(cell(1)->Selected() && !cell(0)->Selected());
    world.player.Picture("hero-pieces");
}

/// The last level before the limit counts once, and the celebration says that there is no further one.
TEST(HeroPage, TheHighestLevelOfAStar) {
    HeroWorld world;
    auto& roster = ServerData<ServerHeroData>();
    int limit = Tables::Get<HeroDataSet>().heroStarlist.Find(2)->lvLimit;
    // One level below the limit for two stars, so there is room for just one more level.
    roster.Update(Hero(3010, 1, 2, limit - 1));
    for (int64_t food : {2, 3}) roster.Update(Hero(4010, food, 6, 9));
    PageWindow* page = world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    world.player.Tap(HeadOf(1));
    world.player.Tap("DevelopButton");
    world.player.Wait(0.3f);
    for (int64_t food : {2, 3}) world.player.Tap(HeadOf(food));
    // Two heroes are fed, yet the level shown stops at the limit and the bar at 100%.
    EXPECT_EQ(TextAt("UpgradeButton/UpValue"), std::to_string(limit));
    EXPECT_EQ(TextAt("UpgradeButton/ExpProgressBar2/title"), "100%");

    // Taken before the update, because the celebration compares this state with the hero as he is
    // afterwards.
    HeroState before = HeroState::Of(*roster.GetNormalHero(1));
    roster.Update(Hero(3010, 1, 2, limit));
    auto child = [&](const char* path) { return page->curOpContentPane->Get<Component>(path); };
    HeroResults results(child("GradePromotion"), child("SkillUpgrading"), page->curOpContentPane->Get<Graph>("HeroInfoComponent/effect"));
    results.Show(roster.GetNormalHero(1), before, {});
    // Long enough for the celebration to reach the part that tells about the highest level.
    world.player.Wait(4.5f);
    world.player.Picture("hero-highest-level");
    EXPECT_EQ(TextAt("GradePromotion/highest"), LocalizedDataTool::GetString("FULL_LV"));
}

/// The training's pages set the bar for themselves, and give it back.
TEST(HeroPage, TrainingKeepsThePlayersFilter) {
    HeroWorld world;
    constexpr int threeStars = 4;
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    world.player.Tap(ListAt("ScreenBarClassList")->GetChildAt(threeStars));
    world.player.Tap("DevelopButton");
    world.player.Wait(0.3f);
    world.player.Tap("btnSkillPage");
    // The skill page shows the first entry of the bar, whatever the player had chosen; going to
    // the upgrade page brings his choice back.
    EXPECT_EQ(ListAt("ScreenBarClassList")->SelectedIndex(), 0);
    world.player.Tap("btnUpgradePage");
    EXPECT_EQ(ListAt("ScreenBarClassList")->SelectedIndex(), threeStars);
    world.player.Tap("btnSkillPage");
    // This time the training is left straight from the skill page, a way that has to give the
    // filter back as well.
    world.player.Tap("FanhuiFanhui");
    EXPECT_EQ(ListAt("ScreenBarClassList")->SelectedIndex(), threeStars);
}

// Moving on from a hero who has an awakened form to one without must lead back to his properties
// with a warning, not leave the awakening page open for him.
TEST(HeroPage, TellsWhoHasNoOtherForm) {
    // No heroes but the two added below, so a single step down surely reaches the other one.
    HeroWorld world(0, 0);
    GameMessage::summonerInfo mira;
    mira.set_level(40);
    world.hub.playerData.InitDataFromServer(mira);
    ServerData<ServerHeroData>().Update(Hero(5010, 1, 6));
    ServerData<ServerHeroData>().Update(Hero(3910, 2, 1));
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    for (const char* tab : {"DetailedButton", "AwakenButton"}) {
        world.player.Tap(tab);
        world.player.Wait(0.3f);
    }
    ASSERT_TRUE(Player::Find("awakePage"));
    world.player.Tap("SelectButtonDown");
    EXPECT_EQ(TextAt("WarningText"), LocalizedDataTool::GetString("HERO_NONE_AWAKE"));
    EXPECT_TRUE(Player::Find("PropertyPage"));
}

}  // namespace
}  // namespace Orvane
