/*
 * Follows the questions that come up when a bag is full or a purse is empty, from the window to
 * the server's books. The first test is one long story in which amounts carry over: the hero one
 * too many, the two extensions and the moonstones paid for them set the numbers expected later, so
 * its steps can't change places. The second drives the windows directly and counts how often their
 * callbacks run. Both compare what the windows show with the client's data or the server's.
 */
#include <gtest/gtest.h>

#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/unlock/entrance_unlock_args.h"
#include "support/world.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/bag_check.h"

namespace Orvane {
namespace {

// Item ids. The script that makes the player pay further down writes the moonstones' id out as a
// number.
constexpr int moonstone = 13000000, stamina = 12000000;

/// A full house, a mail with one more hero, more room, then stamina until the purse is empty.
TEST(Journey, Bag) {
    // The 720 of currency_1 are the moonstones that the whole story lives on: 80 and 120 go for
    // room, 300 for stamina, and 120 are taken away, which leaves 100. The loop then fills the
    // house to the last place.
    World world(
        "newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 720, stamina = 5 }) for i = 1, heroRoom(roleOf('mira')) do "
        "newHero(roleOf('mira'), 4010, 1, 1) end");
    Player& player = world.player;
    auto server = [&](const std::string& line) { return world.server.Run(line); };
    ASSERT_TRUE(EnterCity(world));
    player.Wait(1);
    player.Picture("bag-1-city");
    auto& bag = ServerData<ServerBagData>();
    auto& roster = ServerData<ServerHeroData>();
    const int room = bag.GetCurHeroBagCount();
    EXPECT_TRUE(bag.CheckHeroesBag());

    // No room: whoever goes on all the same has one too many.
    const std::vector<RewardItem> attached = {{40005010, 1}, {50001133, 1}, {64007010, 1}};
    // Sends a letter with the same rewards as "attached" and returns its id. A second one is
    // needed later because the first has been emptied by then.
    auto write = [&] {
        return std::stoll(
            server("return mail('mira', { title = 'Thanks', context = 'For your help', rewards = { { 40005010, 1 }, { 50001133, 1 }, { "
                   "64007010, 1 } } })"));
    };
    int64_t mail = write();
    // The server notes 2 in "readed" once the rewards of a mail have been taken.
    auto taken = [&] { return server("return roleOf('mira').mails[" + std::to_string(mail) + "].readed") == "2"; };
    // With a full house the request first brings up the question; the rewards arrive after
    // "btnCont".
    SendMsgRequireReward(mail, attached);
    ASSERT_TRUE(world.WaitForObject("HeroEquiBagExtendWindow"));
    player.Wait(0.5f);
    player.Picture("bag-2-full");
    world.Tap("btnCont");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    EXPECT_TRUE(taken());
    UIManager::Instance()->CloseAllEnforceWindow();
    mail = write();

    // This time the answer is to make room. The letter stays untaken and is asked for again once
    // there are places.
    SendMsgRequireReward(mail, attached);
    world.Tap("btnExtend");
    ASSERT_TRUE(world.WaitForObject("BagextensionWindow"));
    player.Wait(0.5f);
    player.Picture("bag-3-extend");
    EXPECT_EQ(world.TextOf("BagextensionWindow/before"), std::to_string(room));
    world.Tap("BagextensionWindow/OK");
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("BagextensionWindow/already") == "1"; }));
    // One extension brings 10 places, and 720 - 80 = 640 moonstones are left.
    EXPECT_EQ(world.TextOf("BagextensionWindow/before"), std::to_string(room + 10));
    player.Picture("bag-4-extended");
    world.Tap("BagextensionWindow/close");
    EXPECT_EQ(server("return roleOf('mira').currency_1"), "640");

    world.Tap("HeroButton");
    ASSERT_TRUE(world.WaitForObject("HeroDevelopWindow/HeroBagCompone"));
    player.Wait(1);
    // The hero from the first letter is the one above the old room.
    EXPECT_EQ(world.TextOf("HeroBagCompone/NumShow"), std::to_string(room + 1) + "/" + std::to_string(room + 10));
    world.Tap("HeroBagCompone/bagExternBtn");
    ASSERT_TRUE(world.WaitForObject("BagextensionWindow"));
    player.Wait(0.5f);
    world.Tap("BagextensionWindow/OK");
    // The page below has to follow while the extension window is still open. The second extension
    // costs 120: 640 - 120 = 520.
    ASSERT_TRUE(world.WaitFor(
        [&] { return world.TextOf("HeroBagCompone/NumShow") == std::to_string(room + 1) + "/" + std::to_string(room + 20); }));
    player.Picture("bag-5-page");
    EXPECT_EQ(server("return roleOf('mira').currency_1"), "520");
    world.Tap("BagextensionWindow/close");
    UIManager::Instance()->OpenBackWindowPage();
    player.Wait(0.5f);
    size_t heroes = roster.GetNormalHeroList().size();
    // Now there are places, room + 1 of room + 20, so the rewards come without a question.
    SendMsgRequireReward(mail, attached);
    ASSERT_TRUE(world.WaitFor([&] { return roster.GetNormalHeroList().size() == heroes + 1; }));
    EXPECT_TRUE(taken());
    player.Wait(0.5f);
    EXPECT_TRUE(Player::Find("HeroButton/new"));
    EXPECT_TRUE(Player::Find("PlayerInformation/new"));
    player.Picture("bag-5-marks");
    UIManager::Instance()->CloseAllEnforceWindow();  // what the letter brought has been seen
    player.Wait(0.5f);

    // The third purchase costs more than the first two. The fifth is too dear, and nothing is asked of the server.
    auto plus = [&] {
        auto* bar = dynamic_cast<List*>(Player::Find("resourceComponentList"));
        auto* entry = bar ? dynamic_cast<Component*>(bar->GetChildAt(2)) : nullptr;
        return entry && player.Tap(entry->Get("buyButton").Get());
    };
    // The four prices make 300, so 520 - 300 = 220 moonstones remain. Each purchase brings 50
    // stamina: 5 + 4 * 50 = 205.
    for (const char* price : {"50", "50", "100", "100"}) {
        ASSERT_TRUE(plus());
        ASSERT_TRUE(world.WaitForObject("QuickPurchaseWindow"));
        player.Wait(0.5f);
        EXPECT_EQ(world.TextOf("QuickPurchaseWindow/number"), price);
        player.Picture("bag-6-stamina");
        world.Tap("QuickPurchaseWindow/btnOk");
        ASSERT_TRUE(world.WaitFor([] { return !Player::Find("QuickPurchaseWindow"); }));
    }
    EXPECT_EQ(bag.GetItemCount(moonstone), 220);
    EXPECT_EQ(bag.GetItemCount(stamina), 205);
    // Leaves 220 - 120 = 100, less than the fifth purchase costs. The client decides that by its
    // own count, so the test waits until the news has reached it.
    server("push(roleOf('mira'), function() pay(roleOf('mira'), { { 13000000, 120 } }) end)");
    ASSERT_TRUE(world.WaitFor([&] { return bag.GetItemCount(moonstone) == 100; }));
    ASSERT_TRUE(plus());
    player.Wait(0.5f);
    player.Picture("bag-7-too-dear");
    world.Tap("QuickPurchaseWindow/btnOk");
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("QuickPurchaseWindow")) << "it goes, and not the question above it";
    player.Picture("bag-8-short");
    // Neither the count of purchases nor the server's stamina has moved, so the refused purchase
    // left no trace.
    EXPECT_EQ(ServerDataManager::Instance()->playerData.GetCurrenyBuyTimes(stamina), 4);
    EXPECT_EQ(server("return roleOf('mira').stamina"), "205");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Each full bag is asked about; the action follows once, or not at all.
TEST(Journey, QuestionsBeforeAndAfter) {
    World world("newcomer('mira', { level = 8, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(1);
    UIManager& ui = *UIManager::Instance();
    int done = 0;
    auto ask = [&] {
        // Both bags are said to be full by the flags, so none has to be filled for this.
        CheckBagList({true, true}, [&] { ++done; });
        player.Wait(0.5f);
    };
    auto next = [&](const char* button) {
        world.Tap(button);
        player.Wait(0.5f);
    };
    ask();
    next("btnCont");
    EXPECT_EQ(done, 0) << "the other bag is full too";
    next("btnCont");
    EXPECT_EQ(done, 1);
    // Closing the first question ends the matter. In the next go the second question is answered
    // with more room, and that doesn't run the action either: done stays 1.
    ask();
    next("HeroEquiBagExtendWindow/btnClose");
    ask();
    next("btnCont");
    next("btnExtend");
    EXPECT_EQ(world.TextOf("BagextensionWindow/before"), "60") << "equipment";
    next("BagextensionWindow/close");
    EXPECT_EQ(done, 1);

    // The tutorial goes on however the news of an open place leaves.
    int ended = 0;
    auto tell = [&] {
        ui.OpenEnforceWindow(EnforceWindowPage::EntranceUnlockWindow,
                             std::make_shared<EntranceUnlockWindowArgs>(9100010, [&] { ++ended; }));
    };
    // Left alone, the window is still there after 1 s and has gone by itself after 3 s. The
    // callback runs when it goes.
    tell();
    player.Wait(1);
    EXPECT_EQ(ended, 0);
    player.Wait(2);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(ui.EnableDrag());
    tell();
    player.Wait(0.5f);
    // Sent away early by the back key. The 3 s after it would show a second call from the window's
    // own clock; the count has to be 2, not 3.
    ui.OnClickMachineBack();
    player.Wait(3);
    EXPECT_EQ(ended, 2);

    // Nothing to buy: the window doesn't open.
    EXPECT_FALSE(ui.OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(7)));
    // A window that refuses to open mustn't leave dragging locked.
    EXPECT_TRUE(ui.EnableDrag());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
