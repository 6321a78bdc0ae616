/*
 * Plays through the shop as a player would, with taps on named objects and waits for windows, and
 * then compares what the screen and the client's data show with what the practice server has on
 * record. Customer adds the shop's usual steps to World, and the free functions search lists by
 * index and text. Steps answer false when something doesn't come, so a test asserts those on which
 * the next ones depend. Short scripts set up the server's side, bring about its troubles and read
 * back its state. Each test has a world and a player of its own, so their order doesn't matter.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/shop/shop_window_args.h"
#include "publisher/sdk_util.h"
#include "support/till.h"
#include "support/world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;
constexpr int moonstones = 13000000, sunstones = 14000000;

// Gives null for a list that isn't there and for a child that isn't a Component. The loops below
// take null as the end of the list, so they need it for an index past the last child, too.
Component* Item(const std::string& list, int index) {
    auto* found = dynamic_cast<List*>(Player::Find(list));
    return found ? dynamic_cast<Component*>(found->GetChildAt(index)) : nullptr;
}

// The index of the first item whose child has exactly this text, or -1. With an empty child the
// item's own text counts; an item without the named child is passed over.
int ItemWith(const std::string& list, const std::string& child, const std::string& text) {
    for (int i = 0; Component* item = Item(list, i); ++i)
        if (Object* words = child.empty() ? item : item->GetChild(child); words && words->Text() == text) return i;
    return -1;
}

/// The same page of a controller on so many items in view.
int CountState(const std::string& list, int state) {
    // Each comparison adds 1 or 0. Every item of the list needs a controller called state.
    int count = 0;
    for (int i = 0; Component* item = Item(list, i); ++i) count += item->GetController("state")->Index() == state;
    return count;
}

// What the client believes it has, while Ask reads the server's side. After a purchase the two
// agree only when the news has arrived, so some tests wait for this number.
int64_t Owned(int item) {
    return ServerData<ServerBagData>().GetItemCount(item);
}

struct Customer : World {
    using World::World;

    // Waits until the item is there and no TurningWaitWindow is in the way. The index isn't kept
    // from the wait but looked up again for the tap, because the list may have changed by then.
    bool TapItem(const std::string& list, const std::string& child, const std::string& text) {
        if (!WaitFor([&] { return ItemWith(list, child, text) >= 0 && !Player::Find("TurningWaitWindow"); })) return false;
        return player.Tap(Item(list, ItemWith(list, child, text)));
    }
    /// To a shop, by the names of its tabs.
    bool GoTo(const std::string& tab, const std::string& shop = "") {
        // An open shop is used as it is, so a test can call this again for the next tab. The
        // second list is left alone when no shop is named.
        if (!Player::Find("ShopWindow/shop1List") && !Tap("MainView/ShopButton")) return false;
        return TapItem("shop1List", "", tab) && (shop.empty() || TapItem("shop2List", "", shop));
    }
    bool CloseRewards() {
        if (!WaitForObject("RewardWarningWindow")) return false;
        player.Wait(0.8f);
        // Taps the same spot again and again until the window has gone, since a single tap may not
        // be enough. The short wait lets the tap work before the next look.
        return WaitFor([&] {
            player.TapAt({640, 690});
            player.Wait(0.2f);
            return !Player::Find("RewardWarningWindow");
        });
    }
    // True only when a reward window has come and gone, so a purchase that was refused fails here
    // and not at some later check.
    bool Buy() { return Tap("buyButton") && CloseRewards(); }
    bool Confirm() {
        if (!WaitForObject("WarningWindow")) return false;
        player.Wait(0.4f);
        // Some questions have an OKButton2 and others don't; finding out here spares the callers
        // from knowing which kind they get.
        return Tap(Player::Find("WarningWindow/OKButton2") ? "WarningWindow/OKButton2" : "WarningWindow/OKButton1");
    }
    // Takes an expression and returns its value as text, which is why the tests compare with
    // strings. Scripts with statements go to server.Run directly.
    std::string Ask(const std::string& code) { return server.Run("return " + code); }
    // Makes a failure of each line in the log. It belongs at the end of a test, as lines that come
    // later aren't seen.
    void ExpectQuiet() {
        for (const std::string& line : log.lines) ADD_FAILURE() << line;
    }
};

/// One ticket is missing for ten summonings: the question leads to the market, and back to the same circle.
TEST(Journey, Draws) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 700 }) roleOf('mira').items[20000002] = 9");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    const std::string heroes = "#inOrder(roleOf('mira').heroes)";
    // Counted before the draw, so the check below holds however many heroes a newcomer starts
    // with.
    const int before = std::stoi(world.Ask(heroes));
    world.Tap("LuckyButton");
    ASSERT_TRUE(world.TapItem("GachapoolList", "", "Golden circle"));
    player.Wait(0.5f);
    EXPECT_EQ(world.TextOf("LuckydrawButtonPlus/costNum"), "9/10");
    world.Tap("LuckydrawButtonPlus");
    ASSERT_TRUE(world.Confirm());
    ASSERT_TRUE(world.TapItem("goodsList", "name", "Golden ticket"));
    player.Wait(0.5f);
    player.Picture("shop-draws-1-ticket");
    ASSERT_TRUE(world.Buy());
    player.Wait(0.5f);
    player.Picture("shop-draws-2-market");
    world.Tap("ShopWindow/returnButton");
    ASSERT_TRUE(world.WaitForObject("LuckydrawButtonPlus"));
    player.Wait(1);
    player.Picture("shop-draws-3-back");
    // Nine tickets from the start and the one just bought.
    EXPECT_EQ(world.TextOf("LuckydrawButtonPlus/costNum"), "10/10");
    world.Tap("LuckydrawButtonPlus");
    // Three windows follow each other, and each is skipped only after it has appeared; a tap that
    // comes too early would find nothing.
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/btnSkip"));
    world.Tap("GachaMainWindow/btnSkip");
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow/btnSkip"));
    player.Wait(0.5f);
    world.Tap("GachaResultWindow/btnSkip");
    ASSERT_TRUE(world.WaitForObject("GachaMultResultWindow"));
    EXPECT_EQ(world.Ask(heroes), std::to_string(before + 10));
    // 300 less than the 700 at the start. The next check finds one purchase on record, so nothing
    // was charged a second time.
    EXPECT_EQ(world.Ask("roleOf('mira').currency_1"), "400");
    EXPECT_EQ(world.Ask("roleOf('mira').bought[10102].count"), "1");
    world.ExpectQuiet();
}

/// The traveller shows other goods for money, changes them while somebody looks, and sells all that he has.
TEST(Journey, RandomShop) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, gold = 90000, currency_1 = 900 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    ASSERT_TRUE(world.GoTo("Market", "The traveller"));
    // Index 5 is the sixth good; the pictures and the purchases below need all six.
    ASSERT_TRUE(world.WaitFor([] { return Item("goodsList", 5) != nullptr; }));
    player.Wait(0.5f);
    player.Picture("shop-traveller-1");
    // The refresh has worked when the server's count of paid ones goes up, so each round waits for
    // that before it asks for another. Ask returns a std::string, so == compares the text and not
    // the pointer.
    for (const char* next : {"1", "2"}) {
        world.Tap("shopRefresh");
        ASSERT_TRUE(world.Confirm());
        ASSERT_TRUE(world.WaitFor([&] { return world.Ask("roleOf('mira').shops[102].paid") == next; }));
        player.Wait(0.5f);
    }
    EXPECT_EQ(world.TextOf("refreshCost"), "20");
    player.Tap(Item("goodsList", 0));
    ASSERT_TRUE(world.WaitForObject("ShopItemBuyWindow/buyButton"));
    player.Wait(0.5f);
    player.Picture("shop-traveller-2-good");
    // The goods change on the server while the window for the first one is open and still shows
    // the old state.
    world.server.Run("settings.goodsVersion = 2");
    // This tap brings the shop's new contents and a warning, but no purchase. The counts at the
    // end of the test would show it otherwise.
    ASSERT_TRUE(world.Until(MessageDefine::OnShopInfoRET, [&] { world.Tap("ShopItemBuyWindow/buyButton"); }));
    ASSERT_TRUE(world.WaitForObject("PopWarningWindow"));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Buy()) << "the window has the new goods";
    // The first good, index 0, has just been bought, so five are left. The number is printed with
    // a failure to tell which one it was.
    for (int good = 1; good < 6; ++good) {
        player.Tap(Item("goodsList", good));
        ASSERT_TRUE(world.WaitForObject("ShopItemBuyWindow/buyButton")) << good;
        player.Wait(0.4f);
        ASSERT_TRUE(world.Buy()) << good;
    }
    player.Wait(0.5f);
    player.Picture("shop-traveller-3-empty");
    // All six items are on page 1 of their controller, which is the state of a good that is sold.
    EXPECT_EQ(CountState("goodsList", 1), 6);
    // Price and count stand where the two paid refreshes left them: the change of goods in between
    // was not charged as a third.
    EXPECT_EQ(world.TextOf("refreshCost"), "20");
    EXPECT_EQ(world.Ask("roleOf('mira').shops[102].paid"), "2");
    // Strings together the count of each good on record. Six goods bought once give six ones; one
    // bought twice would show as a 2, and a purchase too many as a seventh digit.
    EXPECT_EQ(world.server.Run(
                  "local all = '' for _, one in ipairs(inOrder(roleOf('mira').bought, true)) do all = all .. one.count end return all"),
              "111111");
}

TEST(Journey, Recharge) {
    // Declared before the world, so it is destroyed after it and can still be reached while the
    // world shuts down. It is filled only after EnterCity, because it is made from the login that
    // SDKUtil holds.
    std::unique_ptr<Till> till;
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 0 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    till = std::make_unique<Till>(SDKUtil::Instance()->loginInfo);

    ASSERT_TRUE(world.GoTo("Treasury"));
    player.Wait(0.5f);
    player.Picture("shop-recharge-1-offers");
    ASSERT_TRUE(world.TapItem("rechargeList", "goodsName", "A handful"));
    ASSERT_TRUE(world.WaitFor([&] { return till->orders.size() == 1; }));
    EXPECT_EQ(till->orders[0].goodsPrice, "3000");
    // The first order ends here, but the test keeps its id for the late message below. The client
    // has to let the same goods be ordered again.
    till->PayCancel();
    ASSERT_TRUE(world.Confirm());
    ASSERT_TRUE(world.TapItem("rechargeList", "goodsName", "A handful"));
    ASSERT_TRUE(world.WaitFor([&] { return till->orders.size() == 2; }));
    SDKPayFail late;
    // This failure carries the id of the first order while the second is being paid. If the client
    // went by the message alone and not by its id, it would take the second for finished and let a
    // third begin.
    late.cpOrderId = till->orders[0].cpOrderId;
    till->PayFailCB(late);
    ASSERT_TRUE(world.TapItem("rechargeList", "goodsName", "A purse"));
    EXPECT_TRUE(world.WaitForObject("PopWarningWindow")) << "one payment at a time, whatever comes from the one before";
    // The server hears twice of the same payment and must count it once: at the end of the test
    // its total is 3000, the price of a single order.
    for (int again = 0; again < 2; ++again) world.server.Run("payOrder(" + till->orders[1].cpOrderId + ")");
    SDKPaySuccess paid;
    paid.cpOrderId = till->orders[1].cpOrderId;
    till->PaySuccessCB(paid);
    ASSERT_TRUE(world.CloseRewards());
    // Still two orders, so the tap on the purse placed none.
    EXPECT_EQ(till->orders.size(), 2u);
    EXPECT_EQ(Owned(sunstones), 300);

    // The server has exchanged, but its answer is lost.
    ASSERT_TRUE(world.TapItem("shop2List", "", "Exchange"));
    player.Wait(0.5f);
    player.Picture("shop-recharge-2-exchange");
    // Set just before the tap that it is meant for, so the earlier requests of this test go
    // through undisturbed.
    world.server.SetTrouble("GameMessage_CGCurrencyExchange", Trouble::DropInFrame);
    ASSERT_TRUE(world.TapItem("exchangeList", "goodsName", "Moonlight"));
    ASSERT_TRUE(world.Confirm());
    // Looks at the server's record, since the client can't know yet that the exchange was made.
    ASSERT_TRUE(world.WaitFor([&] { return world.Ask("#roleOf('mira').currency_exchange") == "1"; }));
    // Either sign will do, as the test may look before or after the client has noticed the loss.
    // Confirm then waits for the window itself.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.ConnectionCount() == 0 || Player::Find("WarningWindow"); }));
    ASSERT_TRUE(world.Confirm());
    ASSERT_TRUE(world.InCity());
    // Back in the city the client learns the true amounts: 120 moonstones for 60 sunstones, which
    // leaves 300 - 60 = 240. A request sent again and counted twice would have taken 120.
    ASSERT_TRUE(world.WaitFor([] { return Owned(moonstones) == 120; }));
    EXPECT_EQ(Owned(sunstones), 240);

    ASSERT_TRUE(world.GoTo("Treasury", "Month cards"));
    player.Wait(0.5f);
    player.Picture("shop-recharge-3-cards");
    player.Tap(Item("monthCard", 0)->GetChild("btnBuy"));
    ASSERT_TRUE(world.CloseRewards());
    ASSERT_TRUE(world.WaitForObject("monthCard/btnReceive"));
    player.Wait(0.5f);
    // Both levels of tabs carry a mark while something is there to be fetched. The same two marks
    // must be gone once the card's gift and the thanks are taken.
    EXPECT_TRUE(Player::Find("shop1List/redDot") && Player::Find("shop2List/redDot"));
    player.Picture("shop-recharge-4-card");
    world.Tap("monthCard/btnReceive");
    ASSERT_TRUE(world.CloseRewards());

    ASSERT_TRUE(world.TapItem("shop2List", "", "With thanks"));
    player.Wait(0.5f);
    player.Picture("shop-recharge-5-thanks");
    world.Tap("ForeverTotalRecharge/receive");
    ASSERT_TRUE(world.CloseRewards());
    player.Wait(0.5f);
    player.Picture("shop-recharge-6-taken");
    EXPECT_FALSE(Player::Find("ForeverTotalRecharge/receive"));
    EXPECT_FALSE(Player::Find("shop1List/redDot") || Player::Find("shop2List/redDot"));
    // Three numbers of the server in one string: 3000 paid for one order, 40 left of the 240 after
    // the card, and 450. Of the last, 120 came from the exchange and 330 from the card and the
    // thanks. The client must come to the same 450 two checks further on.
    EXPECT_EQ(world.Ask("roleOf('mira').payment .. ' ' .. roleOf('mira').currency_2 .. ' ' .. roleOf('mira').currency_1"), "3000 40 450");
    EXPECT_EQ(world.Ask("roleOf('mira').thanks[600]"), "true");
    EXPECT_EQ(Owned(moonstones), 450);
    // The next morning the card opens again by itself.
    world.server.Run("pass(86400)");
    // The server's clock has gone on by 86400 seconds, a whole day. The mark is waited for, as the
    // news takes some frames to arrive.
    EXPECT_TRUE(world.WaitForObject("shop2List/redDot"));
}

/// One parcel as often as one likes, one that isn't on sale yet, and the last one of another.
TEST(Journey, Packs) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 1000 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    ASSERT_TRUE(world.GoTo("Parcels"));
    ASSERT_TRUE(world.TapItem("goodsList", "name", "A traveller's parcel"));
    ASSERT_TRUE(world.WaitForObject("ShopGiftItemBuyWindow/addButton"));
    player.Wait(0.4f);
    // The window starts with one parcel, so two more make three; at 60 each that is 180.
    for (int more = 0; more < 2; ++more) world.Tap("ShopGiftItemBuyWindow/addButton");
    EXPECT_EQ(world.TextOf("buyButton/cost/presentPrice"), "180");
    player.Picture("shop-packs-1-three");
    player.Tap(Item("packageGoods/commonPackage", 1)->GetChild("itemName"));
    EXPECT_TRUE(world.WaitForObject("TipItemWindow"));
    // Takes away the tip and must leave the window under it, where Buy goes on with the three
    // parcels.
    UIManager::Instance()->CloseEnforceWindow();
    player.Wait(0.4f);
    ASSERT_TRUE(world.Buy());

    ASSERT_TRUE(world.TapItem("goodsList", "name", "An evening's parcel"));
    ASSERT_TRUE(world.WaitForObject("ShopGiftItemBuyWindow/timeLimit"));
    player.Wait(0.4f);
    player.Picture("shop-packs-2-later");
    EXPECT_NE(world.TextOf("ShopGiftItemBuyWindow/timeLimit"), "");
    // Before its time a parcel shows when it comes and has no button to buy it with.
    EXPECT_FALSE(Player::Find("ShopGiftItemBuyWindow/buyButton"));
    world.Tap("ShopGiftItemBuyWindow/close");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("ShopGiftItemBuyWindow"); }));

    ASSERT_TRUE(world.TapItem("goodsList", "name", "Five tickets"));
    ASSERT_TRUE(world.WaitForObject("ShopGiftItemBuyWindow/buyButton"));
    player.Wait(0.4f);
    ASSERT_TRUE(world.Buy());
    player.Wait(0.5f);
    player.Picture("shop-packs-3-sold-out");
    // Finding it at all shows that a parcel which is sold out stays in the list. The next check
    // makes sure that it is the only one marked so.
    EXPECT_EQ(ItemWith("goodsList", "name", "Five tickets"), 4);
    EXPECT_EQ(CountState("goodsList", 1), 1);
    // The three counts side by side: 3 of the traveller's parcel, 1 of the five tickets and 0 of
    // the one that isn't on sale yet. A parcel never bought may have no record, hence the empty
    // table in its place.
    EXPECT_EQ(world.server.Run("local all = '' for _, id in ipairs({ 40501, 40502, 40503 }) do all = all .. ((roleOf('mira').packs[id] or "
                               "{}).count or 0) end return all"),
              "310");
    world.ExpectQuiet();
}

/// Something else frees the screen before the answer comes, and the player taps again.
TEST(Journey, ASecondTapBuysNothing) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 1000 })");
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(20000001));
    ASSERT_TRUE(world.WaitForObject("QuickPurchaseWindow/btnOk"));
    world.player.Wait(0.4f);
    world.server.SetTrouble("GameMessage_CGBuyStamina", Trouble::Silence);
    // In each round the gift is news from the server that isn't the answer to the purchase. It
    // makes the button usable again, so the second tap really reaches the window.
    for (int tap = 0; tap < 2; ++tap) {
        ASSERT_TRUE(world.Tap("QuickPurchaseWindow/btnOk"));
        world.server.Run("give('mira', 15000000, 1)");
        world.player.Wait(0.5f);
    }
    // 1000 less 150 for a single purchase. A second request that got through would have lowered it
    // further.
    EXPECT_EQ(world.Ask("roleOf('mira').currency_1"), "850");
}

/// The answer to a purchase comes when the player looks at something else: that stays, and isn't what he has bought.
TEST(Journey, APurchaseIsAnsweredLate) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 9000, gold = 90000 })");
    ASSERT_TRUE(EnterCity(world));
    // Wraps the three handlers so that a request does nothing yet, but leaves its work in the
    // global late. Calling late() carries out the purchase and sends the answer. There is room for
    // one request only, so each case must call it and set it to nil before the next begins.
    world.server.Run(R"(
        for _, name in ipairs({ 'CGBuyStamina', 'CGShopBuy', 'CGGiftPackShopBuy' }) do
            local usual = on['GameMessage_' .. name]
            on['GameMessage_' .. name] = function(player, request) late = function() usual(player, request) end end
        end)");
    // Always true, so it fits in beside the steps that can fail.
    auto offer = [](int item) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(item));
        return true;
    };
    auto item = [&](const char* name) { return world.TapItem("goodsList", "name", name); };
    struct Case {
        const char *window, *button;
        std::function<bool()> first, second;
    };
    // In each case first opens what gets bought and second what is in view when the answer comes.
    // Both use the same window with other goods, so a client that went by the window's name alone
    // would mix them up. Only the first element names Case; the list takes its type from there.
    for (const Case& one : {Case{"QuickPurchaseWindow", "btnOk", [&] { return offer(12000000); }, [&] { return offer(20000001); }},
                            {"ShopItemBuyWindow", "buyButton", [&] { return world.GoTo("Market") && item("Golden ticket"); },
                             [&] { return world.player.Tap(Item("goodsList", 0)); }},
                            {"ShopGiftItemBuyWindow", "buyButton", [&] { return world.GoTo("Parcels") && item("A traveller's parcel"); },
                             [&] { return item("Five tickets"); }}}) {
        SCOPED_TRACE(one.window);
        const std::string window = one.window;
        ASSERT_TRUE(one.first() && world.WaitForObject(window + "/" + one.button));
        world.player.Wait(0.4f);
        ASSERT_TRUE(world.Tap(window + "/" + one.button));
        // The request has to be at the server before the window closes, or there would be nothing
        // to answer late.
        ASSERT_TRUE(world.WaitFor([&] { return world.Ask("tostring(late ~= nil)") == "true"; }));
        world.server.Run("give('mira', 15000000, 1)");  // which frees the screen
        world.player.Wait(0.5f);
        // Waits until the first window is really gone; otherwise the check after second() could
        // find the old one and pass at once.
        ASSERT_TRUE(world.Tap(window + "/close") && world.WaitFor([&] { return !Player::Find(window); }));
        ASSERT_TRUE(one.second() && world.WaitForObject(window));
        world.player.Wait(0.5f);
        world.server.Run("late() late = nil");
        world.player.Wait(1);
        // Stamina is announced by a line of text, the other two purchases by a reward window.
        // Either one must speak of what was bought, not of what is in view.
        if (window == "QuickPurchaseWindow") EXPECT_THAT(world.TextOf("WarningText"), testing::HasSubstr("Stamina"));
        else EXPECT_TRUE(world.CloseRewards());
        // The answer belongs to the window that was closed, so it mustn't close this one.
        EXPECT_TRUE(Player::Find(window));
        world.Tap(window + "/close");
        world.player.Wait(0.5f);
    }
}

/// A code brings its gifts once; a wrong sign never gets in, and the last letter can go.
TEST(Journey, GiftCode) {
    Customer world("newcomer('mira', { level = 8, checkpoint = 1000, currency_1 = 0 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GiftBagWindow);
    ASSERT_TRUE(world.WaitForObject("GiftBagWindow/text"));
    player.Wait(0.4f);
    player.Type("GiftBagWindow/text", "x");
    player.Press(Key::Backspace);
    EXPECT_EQ(world.TextOf("GiftBagWindow/text"), "");
    player.Type("GiftBagWindow/text", "moonlight");
    player.Type("GiftBagWindow/text", "-");
    // The refused sign leaves the text as it was, and a warning says so.
    EXPECT_EQ(world.TextOf("GiftBagWindow/text"), "moonlight");
    EXPECT_TRUE(Player::Find("PopWarningWindow"));
    player.Wait(0.4f);
    player.Picture("shop-code");
    world.Tap("GiftBagWindow/headChange");
    ASSERT_TRUE(world.CloseRewards());
    EXPECT_FALSE(Player::Find("GiftBagWindow"));
    // The player starts with 0, so all 100 come from the code.
    EXPECT_EQ(Owned(moonstones), 100);
    world.ExpectQuiet();
}

/// All pages on the two other shapes of screens.
TEST(Journey, ShopOnOtherScreens) {
    for (auto [name, width, height] : {std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        Customer world("veteran('mira')");
        // Comes before EnterCity, so the pages are built for this size from the beginning.
        world.screen.Resize(width, height);
        ASSERT_TRUE(EnterCity(world));
        // The first tuple gives the list its type, so the others can do with braces.
        for (auto [tab, shop, list] : {std::tuple("Market", "", "goodsList"),
                                       {"Market", "The traveller", "goodsList"},
                                       {"Tailor", "", "goodsListSkin"},
                                       {"Treasury", "Sunstones", "rechargeList"},
                                       {"Treasury", "Exchange", "exchangeList"},
                                       {"Treasury", "Month cards", "monthCard"},
                                       {"Treasury", "With thanks", "ForeverTotalRecharge"},
                                       {"Parcels", "", "goodsList"}}) {
            ASSERT_TRUE(world.GoTo(tab, shop)) << tab;
            // A page that stays empty is only noted as a failure: its picture is taken all the
            // same, and the other pages follow. Without the tab itself there is nothing to go on
            // with, hence the assertion above.
            EXPECT_TRUE(world.WaitFor([list] { return Item(list, 0) != nullptr; })) << tab << shop;
            world.player.Wait(0.6f);
            // Tab and shop are joined without a sign between them, as in shop-4-3-MarketThe
            // traveller.
            world.player.Picture("shop-" + std::string(name) + "-" + tab + shop);
        }
    }
}

}  // namespace
}  // namespace Orvane
