/*
 * Follows the heroes a player collects: combining them, dressing them, summoning them, and reading
 * about them in the archives. Scripts lay down heroes, purse and the outcome of the draws, so that
 * names, prices and counts can be checked exactly. A test acts through the windows and then
 * compares up to three places: the text on the screen, the client's ServerData, and the server's
 * own tables. Windows lie on top of each other, so the order of the back keys matters: one press
 * leaves one window.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "data/constant_table.h"
#include "data/hero/collection_args.h"
#include "data/hero/server_hero_data.h"
#include "data/hero/server_hero_skin_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/story/guide_args.h"
#include "hero/hero_develop_window.h"
#include "support/battle_steps.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// Counts from 0, so Item(list, 1) is the second entry. Gives null if there is no such list on the
// screen or the object found isn't a List.
Object* Item(const std::string& list, int index) {
    auto* found = dynamic_cast<List*>(Player::Find(list));
    return found ? found->GetChildAt(index) : nullptr;
}

/// Four heroes become one. What the armoured one wore stays, for a price on top of the recipe's.
TEST(Journey, Combine) {
    // The fifth hero from the end gets the armour: of eight in order, that is number 8 - 4 = 4.
    // Piece and hero name each other by guid, and both sides have to be set. The variable piece
    // isn't local, so the later script that asks for its wearer still finds it.
    World world(R"(
        newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 720, gold = 50000 })
        local role = roleOf('mira')
        for _, one in ipairs({ { 5010, 3, 10 }, { 5020, 3, 10 }, { 6010, 4, 10 }, { 4010, 2, 8 }, { 4010, 2, 9 } }) do newHero(role, table.unpack(one)) end
        local last = inOrder(role.heroes)[#inOrder(role.heroes) - 4]
        role.heroes[last].worn[11] = nil
        piece = newPiece(role, 50001133)
        piece.equip_hero_guid = last
        role.heroes[last].worn[11] = piece.guid
        forgetChanges())");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    auto& roster = ServerData<ServerHeroData>();
    auto& bag = ServerData<ServerBagData>();
    // Heroes and gold are counted before anything is spent, because the checks at the end compare
    // against these numbers.
    const size_t heroes = roster.GetNormalHeroList().size();
    const int64_t gold = bag.GetItemCount(15000000);
    ASSERT_TRUE(world.Tap("CompositeButton"));
    ASSERT_TRUE(world.WaitForObject("CompositeWindow/btn"));
    player.Wait(0.5f);
    player.Picture("combine-1-page");

    // Another gardener may go instead; the back key keeps the choice.
    world.Tap("heroCard004");
    ASSERT_TRUE(world.WaitForObject("MaterialChooseWindow"));
    player.Wait(0.5f);
    player.Picture("combine-2-choose");
    // There are two heroes of kind 4010, of level 8 and level 9. The second entry is the other
    // one, and the card must then show "9".
    player.Tap(Item("MaterialChooseWindow/heroList", 1));
    // The window is left without any button to confirm, so the choice has to be kept from the tap
    // alone.
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("MaterialChooseWindow"); }));
    EXPECT_EQ(world.TextOf("heroCard004/level"), "9");

    // One of the four wears something, so the first tap doesn't combine yet but asks what becomes
    // of the armour.
    world.Tap("CompositeWindow/btn");
    ASSERT_TRUE(world.WaitForObject("HeroEquiReplaceWindow"));
    player.Wait(0.5f);
    player.Picture("combine-3-armour");
    // This answer takes the armour off and goes on with the combining; no second tap on the page's
    // button is needed.
    world.Tap("HeroEquiReplaceWindow/uninstall");
    ASSERT_TRUE(world.WaitForObject("mask_FullScreen"));
    player.Wait(1.4f);
    player.Picture("combine-4-lights");
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow"));
    player.Wait(1);
    player.Picture("combine-5-result");
    EXPECT_EQ(world.TextOf("GachaResultWindow/HeroName"), "Kael");
    world.Tap("GachaResultWindow/Confirm");
    player.Wait(0.5f);
    player.Picture("combine-6-after");
    // The mask covers the whole screen during the lights. Left behind, it would still lie over the
    // page.
    EXPECT_FALSE(Player::Find("mask_FullScreen"));
    // Four go and one comes: -4 + 1 = -3.
    EXPECT_EQ(roster.GetNormalHeroList().size(), heroes - 3);
    // The script gave 720, so recipe and armour together have cost 300.
    EXPECT_EQ(bag.GetItemCount(13000000), 420);
    EXPECT_LT(bag.GetItemCount(15000000), gold);
    // A wearer of 0 means that nobody wears the piece. It is still in the table of equipment, or
    // the lookup itself would fail.
    EXPECT_EQ(world.server.Run("return roleOf('mira').equips[piece.guid].equip_hero_guid"), "0");
    // Asks the server's table too, so that the new hero is more than a picture in the result
    // window.
    EXPECT_EQ(world.server.Run("return find({ rows = inOrder(roleOf('mira').heroes, true) }, { config_id = 7010 }) ~= nil"), "true");

    player.Tap(Item("listHeroCard", 1));
    player.Wait(0.3f);
    player.Picture("combine-7-three");

    world.Tap("btnList");
    ASSERT_TRUE(world.WaitForObject("HeroComposeWindow"));
    player.Wait(0.5f);
    player.Picture("combine-8-ways");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// From a hero's page to the tailor, who has made it cheaper, and back in the new clothes. They are still worn the next day.
TEST(Journey, Skin) {
    World world("newcomer('mira', { level = 8, checkpoint = 1000, token_9 = 100 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    constexpr int festival = 43005012, coins = 25000000;
    // Searches by config id at each call, because a hero held from before the second login need
    // not be the one in the list afterwards. The empty Ref says that she isn't there, which is why
    // the result is asserted before it is used.
    auto sylva = [] {
        for (const auto& hero : ServerData<ServerHeroData>().GetNormalHeroList())
            if (hero->GetConfigId() == 5010) return hero;
        return Ref<NormalHero>();
    };
    ASSERT_TRUE(sylva());
    world.Tap("HeroButton");
    ASSERT_TRUE(world.WaitForObject("HeroDevelopWindow/fashionButton"));
    player.Wait(0.5f);
    // The page may open on another hero, and the prices and clothes below are hers, so she is
    // chosen by guid.
    dynamic_cast<HeroDevelopWindow*>(UIManager::Instance()->GetCurPageWindow())->ShowHero(sylva()->GetGUID());
    // Starts from the hero's page and must find it open. It is used twice, before the purchase and
    // after it.
    auto wardrobe = [&] {
        world.Tap("HeroDevelopWindow/fashionButton");
        ASSERT_TRUE(world.WaitForObject("HeroFashionWindow/cmptSkin"));
        player.Wait(0.8f);
    };
    wardrobe();
    player.Picture("skin-1-wardrobe");
    // The arrows beside her lead through all heroes.
    for (auto [arrow, isSylva] : {std::pair("touchNext", false), std::pair("touchPrevious", true)}) {
        world.Tap(arrow);
        player.Wait(0.5f);
        // One step forward must show somebody else, one step back must show her again.
        EXPECT_EQ(world.TextOf("cmptSkin/title") == "Sylva", isSylva) << arrow;
    }
    // The festival clothes lie two steps away. The pause lets the first step finish before the
    // second tap; the same two steps lead there again after the purchase.
    world.Tap("arror1");
    player.Wait(0.5f);
    world.Tap("arror1");
    player.Wait(0.8f);
    player.Picture("skin-2-locked");
    ASSERT_TRUE(world.Tap("cmptSkin/shopBuy"));
    ASSERT_TRUE(world.WaitForObject("cmptSkin/resCost01"));
    player.Wait(0.8f);
    player.Picture("skin-3-tailor");
    // The question before the purchase must name the same price as the shop, so 60 is checked in
    // both places.
    EXPECT_EQ(world.TextOf("resCost01/presentPrice"), "60");
    world.Tap("cmptSkin/buy");
    ASSERT_TRUE(world.WaitForObject("PropsConfirmationWindow"));
    player.Wait(0.5f);
    player.Picture("skin-4-price");
    EXPECT_EQ(world.TextOf("PropsConfirmationWindow/numType2"), "60");
    world.Tap("PropsConfirmationWindow/OKButton2");
    ASSERT_TRUE(world.WaitForObject("SkinGetWindow"));
    player.Wait(0.8f);
    player.Picture("skin-5-bought");
    // 100 - 60 = 40, checked here in the client's bag and then in the server's own field, so that
    // the two agree.
    EXPECT_EQ(ServerData<ServerBagData>().GetItemCount(coins), 40);
    EXPECT_EQ(world.server.Run("return roleOf('mira').token_9"), "40");
    world.Tap("SkinGetWindow/Confirm");
    player.Wait(0.5f);
    player.Picture("skin-5-owned");
    // Back from the tailor to the hero's page, where wardrobe() looks for its button.
    ASSERT_TRUE(world.Tap("ShopWindow/returnButton"));

    wardrobe();
    world.Tap("arror1");
    player.Wait(0.5f);
    world.Tap("arror1");
    player.Wait(0.8f);
    ASSERT_TRUE(world.Tap("cmptSkin/notWear"));
    // The tap only asks for the change. Her data shows it once the answer has come, so the test
    // waits for the id and not for a time.
    ASSERT_TRUE(world.WaitFor([&] { return sylva()->GetFashionId() == festival; }));
    player.Wait(0.5f);
    player.Picture("skin-6-worn");
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("HeroFashionWindow"); }));

    UIManager::Instance()->BackMainCity();
    ASSERT_TRUE(world.InCity());
    ASSERT_TRUE(world.Tap("TalkButton"));
    // The old city has to be gone first, or the next entry could be mistaken for it.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("MainCityWindow"); }));
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(sylva());
    // After a new login, so the clothes must have been kept with the role and not just in the
    // windows of the last visit.
    EXPECT_EQ(sylva()->GetFashionId(), festival);
    EXPECT_TRUE(ServerData<ServerHeroSkinData>().HaveFashion(festival));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Ten are summoned. The third is locked, the rest is skipped; whoever came for the first time stands in the archives as new.
TEST(Journey, Summoned) {
    // Eleven of the item pay for ten draws and one more, and the list names eleven results in
    // order. The first three are Brom, Dain and Nessa, the ninth is 40007010, Kael, and the
    // eleventh is Faye, who comes with the single draw.
    World world(R"(
        newcomer('mira', { level = 8, checkpoint = 1000 })
        roleOf('mira').items[20000001] = 11
        settings.draw = { 40003010, 40003020, 40004010, 40003010, 40004020, 40006010, 40003020, 40003010, 40007010, 40004010, 40005020 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    world.Tap("LuckyButton");
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/LuckydrawButtonPlus"));
    player.Wait(0.8f);
    player.Picture("summon-1-circle");
    world.Tap("LuckydrawButtonPlus");
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/btnSkip"));
    player.Wait(2.2f);
    player.Picture("summon-1-movie");
    player.Press(Key::Escape);
    ASSERT_TRUE(world.Tap("GachaMainWindow/btnSkip")) << "the back key doesn't stop it";
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow"));
    player.Wait(1);
    player.Picture("summon-2-first");
    EXPECT_EQ(world.TextOf("GachaResultWindow/HeroName"), "Brom");
    for (const char* next : {"Dain", "Nessa"}) {
        // A tap on a free place leads to the next hero, so two taps bring the third one, who gets
        // locked.
        player.TapAt({300, 500});
        player.Wait(0.8f);
        EXPECT_EQ(world.TextOf("GachaResultWindow/HeroName"), next);
    }
    world.Tap("GachaResultWindow/btnLock");
    auto locked = [] {
        // Counts the locked ones among all heroes: exactly one shows that the lock reached the
        // roster and no other hero was caught by it.
        return std::ranges::count_if(ServerData<ServerHeroData>().GetNormalHeroList(), [](const auto& hero) { return hero->IsLocked(); });
    };
    ASSERT_TRUE(world.WaitFor([&] { return locked() == 1; }));
    // The button is checked apart from the data, since it has to follow the answer as well.
    EXPECT_TRUE(world.WaitFor([] { return dynamic_cast<Button*>(Player::Find("GachaResultWindow/btnLock"))->Selected(); }));
    player.Picture("summon-3-locked");
    world.Tap("GachaResultWindow/btnSkip");
    ASSERT_TRUE(world.WaitForObject("GachaMultResultWindow"));
    player.Wait(0.8f);
    player.Picture("summon-4-ten");
    // Of the ten only Kael's kind has never been here.
    for (int card = 1; card <= 10; ++card)
        EXPECT_EQ(Player::Find("GachaHead" + std::to_string(card) + "/new") != nullptr, card == 9) << card;
    player.Press(Key::Escape);
    EXPECT_TRUE(Player::Find("GachaMultResultWindow")) << "the back key doesn't lose it";
    world.Tap("GachaMultResultWindow/btnClose");
    // One more, who waits until the movie is over.
    ASSERT_TRUE(world.WaitForObject("LuckydrawButton"));
    // One left of one needed: 11 - 10 = 1. After the next draw it must read "0/1".
    EXPECT_EQ(world.TextOf("LuckydrawButton/costNum"), "1/1");
    world.Tap("LuckydrawButton");
    // Nobody skips this time, so the wait has to outlast the whole movie and gets a longer limit.
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow/Confirm", 30));
    EXPECT_EQ(world.TextOf("GachaResultWindow/HeroName"), "Faye");
    world.Tap("GachaResultWindow/Confirm");
    ASSERT_TRUE(world.WaitForObject("LuckydrawButton"));
    EXPECT_EQ(world.TextOf("LuckydrawButton/costNum"), "0/1");
    player.Tap(Item("GachapoolList", 1));
    player.Wait(1);
    player.Picture("summon-4-other");
    world.Tap("purchaseRecordExplainButton");
    ASSERT_TRUE(world.WaitForObject("GachaRecordWindow"));
    player.Wait(0.5f);
    player.Picture("summon-5-record");
    world.Tap("GachaRecordWindow/close");

    // The archives tell who is new, until somebody has read it.
    ASSERT_TRUE(world.Tap("btnAchives"));
    ASSERT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    player.Wait(0.5f);
    player.Picture("archive-1-common");
    world.Tap("btnUR");
    player.Wait(0.5f);
    player.Picture("archive-2-new");
    // Reads the mark on the tab itself. It must say "new" before Kael's record is opened and "no"
    // after the return.
    auto isNew = [] { return dynamic_cast<Component*>(Player::Find("AchivesWindow_Fit/btnUR"))->GetController("new")->Page(); };
    EXPECT_EQ(isNew(), "new");
    player.Tap(Item("cardList", 0));
    ASSERT_TRUE(world.WaitForObject("RecordWindow/recordPage"));
    player.Wait(0.8f);
    player.Picture("archive-3-record");
    world.Tap("btnInfoPage");
    player.Wait(0.5f);
    player.Picture("archive-4-life");
    world.Tap("btnComment");
    ASSERT_TRUE(world.WaitForObject("HeroCommentWindow"));
    player.Wait(0.5f);
    player.Picture("archive-5-advice");
    // The first press closes the advice, the second the record. The pause between lets the upper
    // window go, so that the second press reaches the one below.
    player.Press(Key::Escape);
    player.Wait(0.3f);
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    player.Wait(0.3f);
    EXPECT_EQ(isNew(), "no");
    world.Tap("btnPhoto");
    ASSERT_TRUE(world.WaitForObject("HeroAchiecsRankPhotoWindow"));
    player.Wait(0.5f);
    player.Picture("archive-6-photo");
    world.Tap("PhotoWindow_Fit/btnSSR");
    player.Wait(0.5f);
    player.Picture("archive-7-dark");
    // The buttons aren't in the picture that is shared, and come back with the window.
    world.Tap("PhotoWindow_Fit/btnShare");
    ASSERT_TRUE(world.WaitForObject("ShareWindow"));
    player.Wait(0.5f);
    player.Picture("archive-7-share");
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("ShareWindow"); }));
    // Whoever shares gets a picture without the buttons; here they have to be back for whoever
    // stays.
    EXPECT_TRUE(Player::Find("PhotoWindow_Fit/btnShare"));
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    EXPECT_FALSE(Player::Find("HeroAchiecsRankPhotoWindow"));
    player.Wait(0.3f);
    player.Picture("archive-8-back");
    // The way out is the way in, one window for each press: archives, summoning, city.
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/LuckydrawButton"));
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("MainCityWindow"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// In the lesson there is one thing to do, and nothing to skip. It ends where it began.
TEST(Journey, FirstSummoning) {
    // One of the item, just enough for the single draw that the lesson asks for.
    World world("newcomer('mira', { level = 8, checkpoint = 1000 }) roleOf('mira').items[20000001] = 1");
    ASSERT_TRUE(EnterCity(world));
    // Stands in for the course of lessons and says yes only to the one named guide_gacha. It is
    // set after the city is entered and before the summoning page opens, which has to know about
    // the lesson when it is built.
    Lessons::isCur = [](int lesson) { return lesson == ConstantDataTool::GetIntVal("guide_gacha"); };
    world.Tap("LuckyButton");
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/LuckydrawButton"));
    world.player.Wait(2.5f);
    world.player.Picture("summon-6-lesson");
    // What could lead away from the lesson must be missing altogether: the ten draws, the other
    // pools, the archives and the way back.
    for (const char* other : {"LuckydrawButtonPlus", "GachapoolList", "btnAchives", "fanhui"})
        EXPECT_FALSE(Player::Find("GachaMainWindow/" + std::string(other))) << other;
    world.Tap("LuckydrawButton");
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/movies"));
    EXPECT_FALSE(Player::Find("GachaMainWindow/btnSkip"));
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow/Confirm", 30));
    // The hook is static and outlives this world, so it is taken out again before other tests run.
    Lessons::isCur = nullptr;
    // In Summoned this button leads back to the summoning page; after the lesson it must lead to
    // the city.
    world.Tap("GachaResultWindow/Confirm");
    EXPECT_TRUE(world.WaitForObject("MainCityWindow"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Who has never come stands in the dark and keeps his life to himself.
TEST(Journey, NeverMet) {
    World world("newcomer('mira', { level = 8, checkpoint = 1000 })");
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::HeroAchivesWindow);
    world.Tap("btnUR");
    world.player.Wait(0.3f);
    world.player.Picture("unknown-1-card");
    world.player.Tap(Item("cardList", 0));
    ASSERT_TRUE(world.WaitForObject("RecordWindow/recordPage"));
    world.player.Wait(0.5f);
    world.Tap("RecordWindow/btnInfoPage");
    world.player.Wait(0.3f);
    world.player.Picture("unknown-2-record");
    // The button answers with a warning, and the page about his life stays shut.
    EXPECT_TRUE(Player::Find("PopWarningWindow"));
    EXPECT_FALSE(Player::Find("RecordWindow/infoPage"));
    // The warning goes by itself. Waiting for it makes sure that the back key meets the record.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PopWarningWindow"); }));
    world.player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    world.Tap("btnPhoto");
    ASSERT_TRUE(world.WaitForObject("HeroAchiecsRankPhotoWindow"));
    world.player.Wait(0.3f);
    world.player.Picture("unknown-3-photo");
    // 51 of 255 is a fifth, the same for red, green and blue, with full opacity: the picture is
    // drawn dark but not transparent.
    EXPECT_EQ(Player::Find("HeroAchiecsRankPhotoWindow/hero_701")->GetColor(), (Color{51, 51, 51, 255}));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Advice on a hero starts a battle that shows her, and whoever has seen enough reads on where he was.
TEST(Journey, Advice) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    world.Tap("LuckyButton");
    ASSERT_TRUE(world.WaitForObject("btnAchives"));
    world.Tap("btnAchives");
    ASSERT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    world.Tap("btnSR");
    world.player.Wait(0.3f);
    auto* cards = dynamic_cast<List*>(Player::Find("cardList"));
    // Finds the card by the name on it, so the order of the heroes in the list doesn't matter.
    for (int card = 0; card < cards->ChildCount(); ++card)
        if (dynamic_cast<Component*>(cards->GetChildAt(card))->Get("name")->Text() == "Sylva") world.player.Tap(cards->GetChildAt(card));
    world.player.Wait(0.5f);
    world.player.Picture("advice-1-sylva");
    ASSERT_TRUE(world.Tap("btnComment"));
    world.player.Wait(0.5f);
    world.player.Picture("advice-2-strategy");
    ASSERT_TRUE(world.Tap("cmptRecommend/btnPlay"));
    // Ready means that a turn has begun or a choice is asked for. Quitting waits for that, and
    // loading a battle needs the longer limit.
    ASSERT_TRUE(world.WaitFor([] { return InTurn() || Chooses(); }, 30));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitForObject("HeroCommentWindow", 20));
    world.player.Wait(0.5f);
    world.player.Picture("advice-3-after");
    // The battle has replaced the windows, so the hero must have been remembered for the advice to
    // come back with her.
    EXPECT_EQ(world.TextOf("HeroCommentWindow/heroName"), "Sylva");
    world.player.Press(Key::Escape);
    world.player.Wait(0.3f);
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitForObject("AchivesWindow_Fit"));
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitForObject("GachaMainWindow/LuckydrawButton"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The same pages on a tablet and on a long phone.
TEST(Journey, CollectionOnOtherScreens) {
    for (auto [name, width, height] : {std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        // A world of its own for each shape, resized before the city is entered so that the
        // windows are laid out for it from the start.
        World world("veteran('mira')");
        world.screen.Resize(width, height);
        ASSERT_TRUE(EnterCity(world)) << name;
        UIManager& ui = *UIManager::Instance();
        // Waits first, so that a window has finished moving in. The names join up as in
        // "collect-4-3-record".
        auto picture = [&](const std::string& what) {
            world.player.Wait(0.8f);
            world.player.Picture("collect-" + std::string(name) + "-" + what);
        };
        for (WindowPage page : {WindowPage::HeroCombineWindow, WindowPage::HeroComposeWindow, WindowPage::GachaMainWindow,
                                WindowPage::HeroAchivesWindow, WindowPage::HeroAchiecsPhotoWindow}) {
            ASSERT_TRUE(ui.GoToPage(page));
            picture(NameOf(page));
        }
        // The loop ended on the photo page, which was opened after the archives. One press
        // therefore uncovers the archives and their cardList, so the order of these last two pages
        // matters.
        world.player.Press(Key::Escape);
        world.player.Wait(0.3f);
        world.player.Tap(Item("cardList", 0));
        picture("record");
        auto wardrobe = std::make_shared<HeroFashionArgs>();
        // Any hero will do for the layout, but there must be one: front() needs a list that isn't
        // empty.
        wardrobe->heroBase = ServerData<ServerHeroData>().GetNormalHeroList().front();
        ui.OpenEnforceWindow(EnforceWindowPage::HeroFashionWindow, wardrobe);
        picture("wardrobe");
        ui.CloseEnforceWindow();
        // Opens the result window with heroes the veteran already has, so its layout can be seen
        // without a draw.
        auto result = std::make_shared<GachaResultWindowArg>();
        result->opt = GachaNum::Mult;
        result->heroList = ServerData<ServerHeroData>().GetNormalHeroList();
        ui.OpenEnforceWindow(EnforceWindowPage::GachaResultWindow, result);
        picture("result");
        world.Tap("GachaResultWindow/btnSkip");
        picture("ten");
        for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
    }
}

}  // namespace
}  // namespace Orvane
