/*
 * Plays the logo scene frame by frame and checks when the game starts, or with which words it ends
 * instead. The fixture replaces the content source, so that the settings can be missing or cut
 * short, and the storage permission, which is a flag here with a counter for how often it was
 * asked for. The last test shows the logo from a script and skips it.
 */
#include <gtest/gtest.h>

#include "client/logo_scene.h"
#include "platform/content.h"
#include "support/world.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

/// The game's folder, whose settings can be out of reach.
struct LockedContent final : ContentSource {
    // Takes the current source before the constructor's body puts this one in its place; the
    // destructor puts it back. The fixture declares its LockedContent last, so it is swapped in
    // after the scene is built and out before the scene goes.
    ContentSource& real = ContentSource::Current();
    bool locked = true, damaged = false;

    LockedContent() { SetCurrent(this); }
    ~LockedContent() override { SetCurrent(&real); }
    std::optional<std::string> Read(std::string_view path) override {
        // The file exists but its JSON breaks off, unlike the locked one, which Has denies and
        // Read gives as nullopt.
        if (damaged && path == "Data/SystemConfig.json") return R"({"LoginPort": )";
        return Has(path) ? real.Read(path) : std::nullopt;
    }
    bool Has(std::string_view path) override { return !(locked && path == "Data/SystemConfig.json") && real.Has(path); }
};

struct LogoTest : testing::Test {
    LogCapture log;
    TemporaryFolder folder;
    Screen screen{{.hidden = true}};
    Client client{screen};
    LogoScene logo{client};
    LockedContent content;
    bool held = true;
    int asked = 0;

    LogoTest() {
        logo.permission = {[this] { return held; }, [this] { ++asked; }};
        logo.duration = 1.5f;
    }
    // Runs whole frames until the time is used up, so it may overshoot by part of a frame.
    static void Pass(double seconds) {
        for (double end = seconds; end > 0; end -= Player::frame) FrameLoop::Run(Player::frame);
    }
    std::string Text() const {
        std::string all;
        for (const auto& child : Stage::Root()->Children()) all += child->Text();
        return all;
    }
    bool Started() const { return Player::Find("ResUpdateWindow") != nullptr; }
};

TEST_F(LogoTest, TwoPicturesThenTheGame) {
    content.locked = false;
    logo.Play();
    Pass(3.9);
    EXPECT_FALSE(Started());
    Pass(0.3);
    EXPECT_TRUE(Started());
    EXPECT_EQ(asked, 0);
}

TEST_F(LogoTest, SettingsOutOfReachEndInAWord) {
    logo.Play();
    Pass(0.1);
    EXPECT_NE(Text().find("settings can't be read"), std::string::npos) << Text();
    Pass(10);
    EXPECT_FALSE(Started());
    EXPECT_EQ(asked, 0);
}

TEST_F(LogoTest, DamagedSettingsToo) {
    content.locked = false;
    content.damaged = true;
    logo.Play();
    Pass(5);
    EXPECT_NE(Text().find("settings can't be read"), std::string::npos) << Text();
    EXPECT_FALSE(Started());
}

TEST_F(LogoTest, ThePermissionIsAskedForOnce) {
    held = false;
    logo.Play();
    Pass(1);
    EXPECT_EQ(asked, 1);
    held = true;
    content.locked = false;
    // The permission is granted after 1 s, yet the start falls between 8.9 and 9.3 s. That is
    // about 5 s of waiting for the permission, and then the 3.9 to 4.2 s of the first test.
    Pass(7.9);
    EXPECT_FALSE(Started());
    Pass(0.4);
    EXPECT_TRUE(Started());
}

TEST_F(LogoTest, ARefusedPermissionEndsInAWord) {
    held = false;
    logo.Play();
    Pass(5.2);
    EXPECT_NE(Text().find("needs the storage"), std::string::npos) << Text();
    EXPECT_EQ(asked, 1);
}

TEST(Journey, AScriptShowsTheLogo) {
    World world("settings.checkpoint = 1000");
    ASSERT_TRUE(world.LogIn());
    int finished = 0;
    EventScope events;
    events.On(MessageDefine::LogoFinish, EventSystem::EventHandler([&](EventArgs*) { ++finished; }));
    world.Run("logo = LogoWindow() logo:Show()");
    ASSERT_TRUE(world.Tap("LogoWindow/btnSkip"));
    EXPECT_TRUE(world.WaitFor([&] { return finished == 1; }, 2));
    world.Run("logo:Hide()");
}

}  // namespace
}  // namespace Orvane
