/*
 * Walks one new player from the notice before the login through terms, realm and name into the
 * city, on to the missions and the map, then out and in again. It is a single chain: a step starts
 * on the window that the one before left open, so a failed ASSERT_TRUE ends the journey there. The
 * name chosen on the way ties both visits together.
 */
#include <gtest/gtest.h>

#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

TEST(Journey, City) {
    World world("settings.checkpoint = 1000");
    Player& player = world.player;
    ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
    player.Wait(0.5f);
    player.Picture("city-1-notice");
    world.Tap("AnnouncementWindow/btnClose");
    player.Wait(0.3f);
    player.Picture("city-2-login");
    ASSERT_TRUE(world.LogIn());
    player.Wait(0.3f);
    player.Picture("city-3-servers");

    world.Tap("btnAgreement");
    player.Wait(0.4f);
    player.Picture("city-4-terms");
    world.Tap("btnAgree");
    world.Tap("btnDistrict");
    player.Wait(0.4f);
    player.Picture("city-5-realms");
    world.Tap("BtnAll");
    player.Wait(0.2f);
    player.Picture("city-6-all-realms");
    player.TapAt({560, 190});
    player.Wait(0.2f);
    EXPECT_EQ(world.TextOf("btnDistrict/district"), "Lantern Bridge");

    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("CreateWindow"));
    player.Wait(0.4f);
    world.Tap("btnRandom");
    player.Wait(0.1f);
    // Random, so only its length can be checked here; the text is kept because playerID must show
    // it on both visits.
    std::string name = world.TextOf("textEnter");
    EXPECT_GE(name.size(), 4u);
    player.Picture("city-7-name");
    world.Tap("CreateWindow/btnOk");
    ASSERT_TRUE(world.WaitForObject("LoadingWindow"));
    player.Wait(0.6f);
    player.Picture("city-8-loading");
    ASSERT_TRUE(world.InCity());
    player.Wait(1);
    player.Picture("city-9-city");
    EXPECT_EQ(world.TextOf("playerID"), name);
    world.Tap("MissionButton");
    ASSERT_TRUE(world.WaitForObject("MissionWindow"));
    player.Wait(0.5f);
    player.Picture("city-10-tasks");
    UIManager::Instance()->BackMainCity();
    ASSERT_TRUE(world.InCity());

    // The castle itself takes the tap, not only the sign below it.
    player.Wait(0.5f);
    Object* sign = Player::Find("MainView/GamePlayButton");
    ASSERT_TRUE(sign);
    // Counted from the sign's own corner: on a sign 200 wide this is (100, -120), its middle and
    // 120 above its edge. LocalToRoot turns that into a place on the screen.
    player.TapAt(sign->LocalToRoot(Vec2{sign->Width() / 2, -120}));
    ASSERT_TRUE(world.WaitForObject("MainMapWindow"));
    UIManager::Instance()->BackMainCity();

    // Leave, start again, and be recognised.
    ASSERT_TRUE(world.InCity());
    player.Wait(0.5f);
    world.Tap("TalkButton");
    ASSERT_TRUE(EnterCity(world));
    EXPECT_EQ(world.TextOf("playerID"), name);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
