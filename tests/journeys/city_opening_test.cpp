/*
 * Sends a player through the city: the opening of the gate, the news, locked doors, messages from
 * the server, and the red dots. A script makes the player, taps and keys move him, and further
 * scripts change the server's side while he stands there. Results arrive over several frames, so a
 * test waits for a window, a text or a dot before it judges it. Player::Find gives null for what
 * isn't on the screen, so the same lookup shows that something has come and that it has gone.
 */
#include <gtest/gtest.h>

#include "city/town.h"
#include "support/city_visitor.h"
#include "toolkit/controller.h"
#include "toolkit/list.h"

namespace Orvane {
namespace {

// The space at the end lets a test put another statement behind it, as FirstEntry does with
// settings.news.
constexpr const char* townsman = "newcomer('mira', { level = 8, checkpoint = 1000 }) ";

// Returns as soon as the city has replaced the loading window, while the opening still runs and
// input is off. The three tests that call it depend on this moment: right after it, or a few
// seconds later, they expect EnableInput() to be false.
bool ComesToTheGate(CityVisitor& world) {
    return world.LogIn() && world.Tap("beginButton") &&
           world.WaitFor([] { return Player::Find("MainCityWindow/PlayerInformation") && !Player::Find("LoadingWindow"); }, 20);
}

/// The gate opens, the names come one after the other, then the news of the day: once, and with one reward.
TEST(Journey, FirstEntry) {
    CityVisitor world(std::string(townsman) + "settings.news = true");
    Player& player = world.player;
    ASSERT_TRUE(ComesToTheGate(world));
    EXPECT_FALSE(UIManager::EnableInput());
    // The picture comes before the wait, so opening-0 shows the first moment and opening-4 the one
    // four seconds later.
    for (int second = 0; second < 5; ++second) {
        player.Picture("opening-" + std::to_string(second));
        player.Wait(1);
    }
    ASSERT_TRUE(world.WaitForScript("FaceAnnocementWindow"));
    // A StageCamera made without arguments is the camera at rest; the opening must have put it
    // back before the news shows.
    EXPECT_TRUE(Stage::Instance()->camera == StageCamera{});
    player.Wait(0.5f);
    player.Picture("news-1-announcement");
    world.Tap("closeNews");
    ASSERT_TRUE(world.WaitForScript("SginInWindow"));
    player.Wait(0.5f);
    player.Picture("news-2-sign-in");
    // Read before the tap, so that the check below measures only the reward: whoever had 500 must
    // have 2500.
    int gold = world.Number("roleOf('mira').gold");
    world.Tap("take");
    ASSERT_TRUE(world.TakeReward());
    EXPECT_EQ(world.Number("roleOf('mira').gold"), gold + 2000);
    player.Picture("news-3-taken");
    // The # is Lua's length of a list. One entry means that the present has been noted once on the
    // server, not only paid.
    EXPECT_EQ(world.Number("#roleOf('mira').activities[1].taken"), 1);
    world.Tap("closeNews");
    ASSERT_TRUE(world.WaitFor([] { return CityVisitor::Script().empty(); }));
    player.Wait(0.3f);

    // Whoever stays in past the turn of the day is offered the next present.
    auto visitShop = [&] {
        // Leaves the city for the shop and comes back, which gives the city an occasion to show
        // news. It returns a bool and so can't use ASSERT_TRUE, which needs a void function; the
        // callers assert its result.
        world.Tap("ShopButton");
        if (!world.WaitForObject("ShopWindow/returnButton")) return false;
        player.Wait(1);
        world.Tap("ShopWindow/returnButton");
        return world.WaitFor([] { return !Player::Find("ShopWindow"); });
    };
    // 86400 seconds are one whole day (24 * 60 * 60), so the turn of the day is passed whatever
    // the hour was at the start.
    world.server.Run("pass(86400)");
    ASSERT_TRUE(visitShop() && world.WaitForScript("SginInWindow"));
    player.Wait(0.5f);
    world.Tap("take");
    ASSERT_TRUE(world.TakeReward());
    world.Tap("closeNews");
    ASSERT_TRUE(world.WaitFor([] { return CityVisitor::Script().empty(); }));

    // The dot stays until the last notice has been read.
    EXPECT_TRUE(CityVisitor::Dot("NewsButton"));
    world.Tap("NewsButton");
    ASSERT_TRUE(world.WaitForObject("ActivityWindow/pages"));
    player.Wait(0.8f);
    player.Picture("news-4-page");
    // The loop below opens one page after the other, since the dot on the door goes out only when
    // none is left unread.
    auto* pages = dynamic_cast<List*>(Player::Find("ActivityWindow/pages"));
    for (int page = 0; page < pages->ChildCount(); ++page) player.Tap(pages->GetChildAt(page));
    // An activity ends while he reads of the next one, which stays open.
    player.Tap(pages->GetChildAt(1));
    // The open page is known by its title and not by its place, because places in the list can
    // shift when another page is taken out.
    const std::string read = world.TextOf("ActivityWindow/name");
    const int before = pages->ChildCount();
    world.server.Run(
        "everybody('GameMessage_GCPushActivityDataRET', { activityInfo = { { id = 1, activityData = { id = 1, status = 3 } } } })");
    // Exactly one page must go: a list of three becomes two. The title is compared only after
    // that, when the change has arrived.
    EXPECT_TRUE(world.WaitFor([&] { return pages->ChildCount() == before - 1; }));
    EXPECT_EQ(world.TextOf("ActivityWindow/name"), read);
    player.Press(Key::Escape);
    ASSERT_TRUE(world.InCity());
    EXPECT_TRUE(world.WaitFor([] { return !CityVisitor::Dot("NewsButton"); }));
    world.Tap("NewsButton");  // the same window again
    ASSERT_TRUE(world.WaitForObject("ActivityWindow/pages"));
    player.Press(Key::Escape);
    ASSERT_TRUE(world.InCity());

    // The same way through the shop brought the present of the new day before; now it must bring
    // nothing. The second of waiting gives a window time to appear, or the empty script would
    // prove little.
    ASSERT_TRUE(visitShop());
    player.Wait(1);
    EXPECT_EQ(CityVisitor::Script(), "");
    player.Picture("news-5-city");
    world.ExpectTrueDots();
    // Whatever has been logged on the way fails the test. ADD_FAILURE doesn't stop, so all lines
    // are reported and not just the first.
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Who loses the connection while the names come can answer the question, and stands in a city that takes taps.
TEST(Journey, TheOpeningEndsWithTheConnection) {
    CityVisitor world(townsman);
    ASSERT_TRUE(ComesToTheGate(world));
    // Well inside the opening, as the input that is still off confirms. The connection has to
    // break before the names are through.
    world.player.Wait(3.3f);
    EXPECT_FALSE(UIManager::EnableInput());
    world.server.DropAll();
    // Nothing else would end the wait for an answer: with input off, the button of the warning
    // could not be tapped.
    ASSERT_TRUE(world.WaitFor([] { return UIManager::EnableInput(); }));
    EXPECT_TRUE(Stage::Instance()->camera == StageCamera{});
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2"));
    world.player.Wait(0.4f);
    world.player.Picture("opening-lost");
    ASSERT_TRUE(world.Reconnect());
    // A tap that opens a window proves more than the flag: nothing left over from the opening lies
    // above the buttons.
    world.Tap("HeroButton");
    EXPECT_TRUE(world.WaitForObject("HeroDevelopWindow"));
}

/// Whom something leads away while the gate opens, a battle in his room or a hint, has seen it.
TEST(Journey, TheGateOpensOnce) {
    CityVisitor world(townsman);
    ASSERT_TRUE(ComesToTheGate(world));
    world.player.Wait(1);
    EXPECT_FALSE(UIManager::EnableInput());
    // Called directly, since a tap on the door would be lost while input is off.
    UIManager::Instance()->GoToPage(WindowPage::ShopWindow);
    // Checked without a wait in between: leaving the city must give input back within the call
    // itself.
    EXPECT_TRUE(UIManager::EnableInput());
    world.player.Wait(0.5f);
    UIManager::Instance()->BackMainCity();
    // If the gate opened a second time, input would be off again here.
    EXPECT_TRUE(UIManager::EnableInput());
    // The button may carry its title in either of two forms; one of them has to be there after the
    // return.
    EXPECT_TRUE(Player::Find("HeroButton/title") || Player::Find("HeroButton/titleSpine"));
    EXPECT_TRUE(Stage::Instance()->camera == StageCamera{});
    world.player.Wait(0.5f);
    world.player.Picture("opening-left");
    ASSERT_TRUE(world.InCity() && world.Tap("HeroButton"));
    EXPECT_TRUE(world.WaitForObject("HeroDevelopWindow"));
}

/// Whom a door is closed to, reads why; once he is far enough, it stands open.
TEST(Journey, LockedDoors) {
    CityVisitor world("newcomer('mira', { level = 2, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    // Looks the button up at each call, so the same question serves before and after the level
    // changes.
    auto locked = [] { return dynamic_cast<Component&>(*Player::Find("CompositeButton")).GetController("state")->Page() == "locked"; };
    EXPECT_TRUE(locked());
    player.Picture("city-locked");
    world.Tap("CompositeButton");
    player.Wait(0.3f);
    EXPECT_EQ(world.TextOf("WarningText"), "Opens at level 5.");
    // Five is the very level that the warning names, so this also checks that reaching it is
    // enough.
    world.server.Run("setLevel('mira', 5)");
    ASSERT_TRUE(world.WaitFor([&] { return !locked(); }));
    player.Wait(2);
    player.Picture("city-open");
    world.Tap("CompositeButton");
    ASSERT_TRUE(world.WaitForObject("CompositeWindow"));
    player.Press(Key::Escape);
    ASSERT_TRUE(world.InCity());

    // Nobody pays for a hero that he has no room for.
    world.server.Run(R"(
        local draw = on.GameMessage_CGRequestGacha
        on.GameMessage_CGRequestGacha = function(...) draws = (draws or 0) + 1 draw(...) end
        for _ = 1, heroRoom(roleOf('mira')) do newHero(roleOf('mira'), 5010, 3, 1) end
        forgetChanges() give('mira', 20000001, 10) resend('mira'))");
    // The script above wraps the server's handler: each request is counted in draws and then
    // passed on as before. It makes as many heroes as heroRoom allows, Lua reading that limit once
    // before the loop. Ten of item 20000001 are given so that their lack can't be what stops the
    // draw.
    world.Tap("LuckyButton");
    ASSERT_TRUE(world.WaitForObject("LuckydrawButton"));
    player.Wait(0.5f);
    world.Tap("LuckydrawButton");
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    EXPECT_EQ(world.TextOf("WarningText"), "There is no room for more heroes.");
    // The counter is nil until a first request comes, hence the "or 0". Zero means that the
    // refusal was made before anything was sent. Run gives its result as text.
    EXPECT_EQ(world.server.Run("return draws or 0"), "0");
    player.Press(Key::Escape);
    world.ExpectTrueDots();
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// What the server tells while the player stands in the city shows there, and goes again.
TEST(Journey, NewsInTheCity) {
    CityVisitor world("newcomer('mira', { level = 4, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    EXPECT_FALSE(Player::Find("CarnivalButton"));
    EXPECT_FALSE(CityVisitor::Dot("MissionButton"));
    world.server.Run("finish('mira', 1001)");
    ASSERT_TRUE(world.WaitFor([] { return CityVisitor::Dot("MissionButton"); }));
    // Both statements run in one go: the carnival begins, and one of its missions is already done,
    // so its button comes with a dot.
    world.server.Run("carnival('mira', true) finish('mira', 4001)");
    ASSERT_TRUE(world.WaitFor([&] { return world.Dot("CarnivalButton"); }));
    player.Wait(0.5f);
    player.Picture("carnival-1-balloon");
    world.Tap("CarnivalButton");
    ASSERT_TRUE(world.WaitForScript("CarnivalWindow"));
    player.Wait(0.5f);
    player.Picture("carnival-2-window");

    // What he does for it brings its presents nearer while he looks.
    world.server.Run("finish('mira', 4002)");
    // Takes the first present that a list offers: waits for its button, taps it and accepts the
    // reward. A step that fails keeps the later ones from running.
    auto take = [&](const char* list) {
        return world.WaitFor([&] { return Player::Find(std::string(list) + "/take") != nullptr; }) &&
               player.Tap(Player::Find(std::string(list) + "/take")) && world.TakeReward();
    };
    // Missions 4001 and 4002 are done, so there are two to take; the prize comes last because they
    // lead up to it.
    EXPECT_TRUE(take("missions") && take("missions") && take("prizes"));
    // Three rewards were taken but one is noted, so this list counts the prize and not the
    // missions.
    EXPECT_EQ(world.Number("#roleOf('mira').activities[2].taken"), 1);
    // The end comes while the window is open, so the button in the city and the window itself must
    // both go.
    world.server.Run("carnival('mira', false)");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("CarnivalButton") && CityVisitor::Script().empty(); }));
    world.ExpectTrueDots();
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Whoever follows a dot finds what it means: another dot inside, or something to read that then is read.
TEST(Journey, EveryDotLeadsSomewhere) {
    CityVisitor world("veteran('mira') mail('mira', { title = 'Welcome', context = 'Come in!' }) settings.news = true");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(1);
    player.Picture("dots-1-city");
    // A door can be marked in two ways, by a dot or by a child called "new".
    auto marked = [](const std::string& door) { return CityVisitor::Dot(door) || Player::Find(door + "/new"); };
    int lit = 0;
    for (const Entrance& entrance : Town::Entrances()) {
        std::string door = std::string("MainView/") + entrance.button;
        // Asked when its turn comes, so a door whose mark went out through an earlier visit is
        // passed over.
        if (!marked(door)) continue;
        ++lit;
        UIManager& ui = *UIManager::Instance();
        // Any other window on top counts as arrival, so the loop needs no list of which door leads
        // where.
        Window* city = ui.GetCurTopWindow();
        world.Tap(door);
        ASSERT_TRUE(world.WaitFor([&] { return ui.GetCurTopWindow() != city; })) << door;
        auto* inside = ui.GetCurTopWindow();
        // Only remembered here, with a short limit, since a missing mark inside may still be
        // right. The decision falls after the return.
        bool found = world.WaitFor([&] { return Player::Find("redDot", inside) || Player::Find("new", inside); }, 2);
        player.Picture("dots-2-" + std::string(entrance.button));
        // Some doors open a window above the city, others change the page. The first kind is
        // closed here; only the second needs the way back.
        ui.CloseAllEnforceWindow();
        if (ui.GetCurPageWindow() != city) ui.BackMainCity();
        ASSERT_TRUE(world.InCity());
        // With a mark inside, nothing more is asked. Without one, the visit itself must have put
        // out the mark on the door.
        EXPECT_TRUE(found || world.WaitFor([&] { return !marked(door); })) << door;
    }
    // Without this the test would pass in a city where no door is marked and the loop checks
    // nothing.
    EXPECT_GE(lit, 5);
    world.ExpectTrueDots();
}

}  // namespace
}  // namespace Orvane
