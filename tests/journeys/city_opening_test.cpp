#include <gtest/gtest.h>

#include "support/world.h"
#include "toolkit/controller.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

struct CityVisitor : World {
    using World::World;

    /// The scripted window that lies on top; empty for any other.
    static std::string Script() {
        auto* window = UIManager::Instance() ? dynamic_cast<LuaWindow*>(UIManager::Instance()->GetCurTopWindow()) : nullptr;
        return window ? window->file.substr(window->file.rfind('/') + 1) : "";
    }
    bool WaitForScript(const std::string& name) {
        return WaitFor([&] { return Script() == name; });
    }
    /// The rewards that were just received, read and closed.
    bool TakeReward() {
        if (!WaitForObject("RewardWarningWindow")) return false;
        player.Wait(0.5f);
        UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::RewardWarningWindow);
        player.Wait(0.2f);
        return true;
    }
    bool Dot(const std::string& path) { return Player::Find(path + "/redDot") != nullptr; }
    int Number(const std::string& lua) { return std::stoi(server.Run("return math.tointeger(" + lua + ")")); }
};

constexpr const char* townsman = "newcomer('mira', { level = 8, checkpoint = 1000 }) ";

/// The gate opens, the names come one after the other, then the news of the day: once, and with one reward.
TEST(Journey, FirstEntry) {
    CityVisitor world(std::string(townsman) + "settings.news = true");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn() && world.Tap("beginButton"));
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("MainCityWindow/PlayerInformation") && !Player::Find("LoadingWindow"); }, 20));
    EXPECT_FALSE(UIManager::EnableInput());
    for (int second = 0; second < 5; ++second) {
        player.Picture("opening-" + std::to_string(second));
        player.Wait(1);
    }
    ASSERT_TRUE(world.WaitForScript("FaceAnnocementWindow"));
    EXPECT_TRUE(Stage::Instance()->camera == StageCamera{});
    player.Wait(0.5f);
    player.Picture("news-1-announcement");
    world.Tap("closeNews");
    ASSERT_TRUE(world.WaitForScript("SginInWindow"));
    player.Wait(0.5f);
    player.Picture("news-2-sign-in");
    int gold = world.Number("roleOf('mira').gold");
    world.Tap("take");
    ASSERT_TRUE(world.TakeReward());
    EXPECT_EQ(world.Number("roleOf('mira').gold"), gold + 2000);
    player.Picture("news-3-taken");
    world.Tap("closeNews");
    player.Wait(0.5f);
    world.Tap("NewsButton");
    player.Wait(0.8f);
    player.Picture("news-4-page");
    player.Press(Key::Escape);
    ASSERT_TRUE(world.InCity());
    player.Wait(1);
    EXPECT_EQ(CityVisitor::Script(), "");
    player.Picture("news-5-city");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Who loses the connection while the names come can answer the question, and stands in a city that takes taps.
TEST(Journey, TheOpeningEndsWithTheConnection) {
    CityVisitor world(townsman);
    ASSERT_TRUE(world.LogIn() && world.Tap("beginButton"));
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("MainCityWindow/PlayerInformation") && !Player::Find("LoadingWindow"); }, 20));
    world.player.Wait(3.3f);
    EXPECT_FALSE(UIManager::EnableInput());
    world.server.DropAll();
    ASSERT_TRUE(world.WaitFor([] { return UIManager::EnableInput(); }));
    EXPECT_TRUE(Stage::Instance()->camera == StageCamera{});
    ASSERT_TRUE(world.WaitForObject("ReconnectionWindow") || world.WaitForObject("btnOk"));
    world.player.Picture("opening-lost");
}

/// Whom a door is closed to, reads why; once he is far enough, it stands open.
TEST(Journey, LockedDoors) {
    CityVisitor world("newcomer('mira', { level = 2, checkpoint = 1000 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    auto locked = [] { return dynamic_cast<Component&>(*Player::Find("CompositeButton")).GetController("state")->Page() == "locked"; };
    EXPECT_TRUE(locked());
    player.Picture("city-locked");
    world.Tap("CompositeButton");
    player.Wait(0.3f);
    EXPECT_EQ(world.TextOf("WarningText"), "Opens at level 5.");
    world.server.Run("setLevel('mira', 5)");
    ASSERT_TRUE(world.WaitFor([&] { return !locked(); }));
    player.Wait(2);
    player.Picture("city-open");
    world.Tap("CompositeButton");
    EXPECT_TRUE(world.WaitForObject("CompositeWindow"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// What the server tells while the player stands in the city shows there, and goes again.
TEST(Journey, NewsInTheCity) {
    CityVisitor world(townsman);
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    EXPECT_FALSE(Player::Find("CarnivalButton"));
    world.server.Run("carnival('mira', true) finish('mira', 4001)");
    ASSERT_TRUE(world.WaitFor([&] { return world.Dot("CarnivalButton"); }));
    player.Wait(0.5f);
    player.Picture("carnival-1-balloon");
    world.Tap("CarnivalButton");
    ASSERT_TRUE(world.WaitForScript("CarnivalWindow"));
    player.Wait(0.5f);
    player.Picture("carnival-2-window");
    world.server.Run("carnival('mira', false)");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("CarnivalButton") && CityVisitor::Script().empty(); }));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
