/*
 * Plays whole journeys from the first screen to the city against a test server that is steered by
 * short Lua texts. A test builds a World, waits for windows by name, taps and types as a player
 * would, and then looks at windows, texts or what the server has counted. Connections are cut and
 * accounts changed on the server in the middle of a journey, to see what the client makes of it.
 * The last test leaves the journeys and compares the pixels of one letter in several languages.
 */
#include <gtest/gtest.h>

#include "account/return_key.h"
#include "client/fonts.h"
#include "data/login_state.h"
#include "data/server_data_manager.h"
#include "platform/font.h"
#include "protocol/account.pb.h"
#include "support/memory_content.h"
#include "support/world.h"
#include "toolkit/graph.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// An account that already has a role, as Lua for the server's table of accounts. Tests append
// further settings to it, so it has to stay a complete statement.
constexpr const char* mira =
    "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0,"
    " role={guid=8, charname='Mira', level=3, checkpoint=1000}}";

// Counts the windows instead of looking for one, so that a second question on top of the first is
// noticed. Hidden ones don't count.
int OpenQuestions() {
    int count = 0;
    for (const auto& window : Stage::Root()->Children()) count += window->name == "WarningWindow" && window->Visible();
    return count;
}

/// The screens that every player passes, where figures stand: whoever knows the city waits before its gate.
TEST(Account, TheWayInFitsEveryScreen) {
    struct Shape {
        const char* name;
        int width, height;
    };
    for (const Shape& shape : {Shape{"4-3", 1280, 960}, Shape{"16-9", 1280, 720}, Shape{"wide", 1600, 720}}) {
        World world(mira);
        world.screen.Resize(shape.width, shape.height);
        // A place for a figure may exist and still be empty, so the object inside it is asked for
        // too.
        auto shows = [](const char* path) {
            auto* holder = dynamic_cast<Graph*>(Player::Find(path));
            return holder && holder->GetNativeObject();
        };
        std::string name = std::string("way-in-") + shape.name;
        EXPECT_TRUE(shows("ResUpdateWindow/spine"));
        ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
        // The window can be found before it has finished opening; the pause lets it settle before
        // its button is tapped.
        world.player.Wait(0.5f);
        world.Tap("AnnouncementWindow/btnClose");
        world.player.Wait(2);
        world.player.TapAt({640, 580});
        ASSERT_TRUE(world.WaitForObject("neginButton"));
        EXPECT_TRUE(shows("LoginWindow/spine") && shows("LoginWindow/effect") && shows("neginButton/beginEffect"));
        world.player.Wait(1);
        world.player.Picture(name + "-1-login");
        world.player.Type("NameInput", "mira");
        world.player.Press(Key::Tab);
        world.player.Type("lantern");
        // The second Enter comes while the first login is under way and must neither break it nor
        // begin another.
        for (int again = 0; again < 2; ++again) world.player.Press(Key::Enter);  // in haste
        ASSERT_TRUE(world.WaitForObject("beginButton"));
        world.Tap("beginButton");
        ASSERT_TRUE(world.WaitForObject("LoadingWindow"));
        // The holder gets its object later than the window appears, so this one is waited for,
        // while the figures before it are expected at once.
        EXPECT_TRUE(world.WaitFor([&] { return shows("progress/bar/holder"); }));
        EXPECT_TRUE(shows("LoadingWindow/spine"));
        world.player.Picture(name + "-2-loading");
        ASSERT_TRUE(world.InCity());
        world.player.Picture(name + "-3-city");
    }
}

TEST(Account, AFailedConnectionDoesntLockThePublishersLogin) {
    World world;
    ASSERT_TRUE(world.WaitForObject("LoginWindow"));
    auto login = [] {
        auto args = std::make_shared<SDKLoginArgs>();
        args->uid = "mira";
        EventSystem::Instance()->PostEvent(MessageDefine::OnSdkLoginSuccess, args);
    };
    world.server.DropAll();
    // The loss has to be noticed before the state is set by hand, or its own handling could change
    // that state afterwards.
    ASSERT_TRUE(world.WaitFor([] { return !NetworkSystem::Instance()->IsAsyncConnected(); }));
    // As it stands when the network ends while the login server is being called.
    LoginManager::SetState(LoginState::StartConnectLogin);
    auto refused = std::make_shared<ConnectErrorArgs>();
    refused->error = std::make_error_code(std::errc::connection_refused);
    EventSystem::Instance()->PostEvent(MessageDefine::OnConnectError, refused);
    ASSERT_TRUE(world.WaitForObject("WarningText"));
    // The login comes after the error has been shown. If the failed connection had left the state
    // locked, it would be ignored and the wait below would run out.
    login();
    EXPECT_TRUE(world.WaitFor([] { return LoginManager::IsStateOver(LoginState::StartEnterLoginServer, true); }));
}

TEST(Account, WhoLeavesTheQueueByTheBackKeyCanBeginAgain) {
    // The server is full and the queue lasts 600 seconds, so the player can't slip in while the
    // test is still looking at the queue.
    World world(std::string(mira) + " settings.full = true; settings.queueSeconds = 600");
    ASSERT_TRUE(world.LogIn());
    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("LineWindow"));
    world.player.Wait(0.5f);
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("LineWindow"); }));
    world.player.Wait(0.3f);
    // There is room only after he has left. The city can therefore be reached only if the second
    // tap on the button works, not by the old place in the queue.
    world.server.Run("settings.full = false");
    world.Tap("beginButton");
    EXPECT_TRUE(world.InCity());
}

TEST(Account, TheReasonForAKickStaysReadable) {
    World world(mira);
    ASSERT_TRUE(EnterCity(world));
    // Sends a login answer with result -10 to all who are connected, without anybody having asked
    // for it.
    world.server.Run("everybody('GameMessage_GCLoginRET', {result=-10})");
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    std::string reason = world.TextOf("WarningWindow/Des");
    EXPECT_NE(reason.find(":-10"), std::string::npos);
    // A lost connection would ask a question of its own. Here it must neither cover the reason nor
    // replace its text, so both the number of windows and the words are compared.
    world.server.DropAll();
    ASSERT_TRUE(world.WaitFor([] { return !NetworkSystem::Instance()->IsAsyncConnected(); }));
    world.player.Wait(1);
    EXPECT_EQ(OpenQuestions(), 1);
    EXPECT_EQ(world.TextOf("WarningWindow/Des"), reason);
    world.Tap("OKButton1");
    EXPECT_TRUE(world.LogIn());
}

TEST(Account, TheBackKeysQuestionStaysOpen) {
    World world;
    ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
    world.player.Wait(0.5f);
    world.Tap("AnnouncementWindow/btnClose");
    world.player.Wait(0.5f);
    RetyrnKeyCtrl::InitReturnKey(DevicePlatform::Android);
    world.player.Press(Key::Escape);
    world.player.Wait(0.5f);
    // Half a second after the key there must be exactly one question: none would mean that it
    // closed again by itself, two that the key was heard twice.
    EXPECT_EQ(OpenQuestions(), 1);
    world.Tap("CancelButton");
    EXPECT_EQ(OpenQuestions(), 0);
}

/// A publisher that takes down what it hears.
struct Listener final : SDKUtil {
    // One text for all three calls, so that their order is checked together with their number.
    std::string heard;
    void Login() override {}
    void Logout() override {}
    void SwitchAccount() override {}
    void SetRoleInfo(int64_t, const std::string&, int, int64_t, const std::string&, const std::string&) override {}
    int GetChannelID() const override { return -1; }
    void ExitGame() override { heard += "exit "; }
    void OnAppStop() override { heard += "stop "; }
    void OnAppResume() override { heard += "resume "; }
};

TEST(Account, ThePublisherFollowsTheDevice) {
    World world;
    ASSERT_TRUE(world.WaitForObject("AnnouncementWindow"));
    // Declaring it is enough: the object is handed to nobody here and still has to hear the calls
    // below.
    Listener publisher;
    Device::NoteFront(false);
    // A frame runs after each change. Without the one in between, leaving and coming back could
    // fall together and go unnoticed.
    FrameLoop::Run(Player::frame);
    Device::NoteFront(true);
    FrameLoop::Run(Player::frame);
    world.player.Press(Key::Escape);
    EXPECT_EQ(publisher.heard, "stop resume exit ");
}

// Follows the requests that the city sends on entering and on coming back, then the figures it
// shows after a lost connection, and last how its entrance can be replaced.
TEST(City, AsksForItsNewsAndShowsTheRecord) {
    World world(mira);
    // Each handler is wrapped in one that counts and then calls the old one with the same
    // arguments, so the server answers as before. Lua allows existing keys to be assigned during
    // pairs, and no new ones are added here. This must run before the city is entered, or the
    // first requests would be missed.
    world.server.Run(
        "asked = {} for name, work in pairs(on) do on[name] = function(player, request) asked[name] = (asked[name] or 0) + 1 return "
        "work(player, request) end end "
        "function asks(...) local text = '' for _, name in ipairs({...}) do text = text .. (asked['GameMessage_CG' .. name] or 0) .. ' ' "
        "end return text end");
    ASSERT_TRUE(EnterCity(world));
    auto asked = [&] { return world.server.Run("return asks('ReqRoomInfo', 'RequireMailBox', 'GuildInfo')"); };
    EXPECT_TRUE(world.WaitFor([&] { return asked() == "1 1 1 "; })) << asked();
    world.player.Wait(0.5f);
    // The rooms and the guild are asked for again on the way back, so their counts go from 1 to 2,
    // while the mailbox stays at 1.
    UIManager::Instance()->BackMainCity();
    EXPECT_TRUE(world.WaitFor([&] { return asked() == "2 1 2 "; })) << asked() << ": letters are known, a guild isn't";

    // What changed while the connection was lost stands there at once.
    world.server.Run("local role = roleOf('mira') role.gold, role.exp, role.portrait = 1234567, 100, 64001020");
    // The role was changed on the server without a message, so the new figures can reach the
    // client only through the new login.
    world.server.DropAll();
    ASSERT_TRUE(world.WaitForObject("OKButton2"));
    world.player.Wait(0.4f);
    world.Tap("OKButton2");
    // Gives an empty text until the bar has its three entries, so that the wait goes on instead of
    // reading a half-built list.
    auto gold = [] {
        auto* bar = dynamic_cast<Component*>(Player::Find("resourceBar/resourceComponentList"));
        return bar && bar->ChildCount() == 3 ? bar->GetChildAt(0)->Text() : "";
    };
    EXPECT_TRUE(world.WaitFor([&] { return gold() == "1,234,567"; })) << gold();
    auto* exp = dynamic_cast<ProgressBar*>(Player::Find("ExpProgress"));
    ASSERT_TRUE(exp);
    EXPECT_TRUE(world.WaitFor([&] { return exp->Value() == 100; })) << exp->Value();
    EXPECT_EQ(exp->Max(), 378) << "of the third level";

    // Each entrance has a name of its own for repairs.
    ASSERT_TRUE(world.InCity());
    // The replacement only sets a mark. The tap must run it in place of the old function, so the
    // mark is set and the page doesn't change.
    world.Run("Replace('MainCityWindow.OnOpenHeroDevelopWindow', function() taken = true end)");
    world.Tap("HeroButton");
    EXPECT_TRUE(world.Run("assert(taken)"));
    EXPECT_EQ(UIManager::Instance()->GetCurPageWindow()->SelfPage(), WindowPage::MainCityWindow);
}

TEST(City, AnUnreadableAnswerThatNobodyWaitsForCostsOnlyItself) {
    World world(mira);
    ASSERT_TRUE(EnterCity(world));
    world.player.Wait(0.5f);
    // The null stands for an answer whose content couldn't be read. Nobody has asked for either
    // type at this time, so no question may come up.
    for (const auto* type : {GameMessage::GameMessage_LCServerListRET::descriptor(), GameMessage::GameMessage_GCLoginRET::descriptor()})
        GameEngine::SendRoomLocal(MessageIdOf(*type), nullptr);
    world.player.Wait(1);
    EXPECT_EQ(OpenQuestions(), 0);
}

TEST(Fonts, EachLanguageHasItsLetterShapes) {
    auto look = [](LocationType location) {
        UseFonts(location);
        const Glyph& glyph = Font::Named("SimHei")->Get(U'骨', 40);
        // The size goes in front of the pixels, so two shapes differ even if just their measures
        // do.
        std::vector<uint32_t> pixels{static_cast<uint32_t>(glyph.source.width), static_cast<uint32_t>(glyph.source.height)};
        // The letter is one rectangle on a larger page, so rows are counted by the page's width.
        // On a page 256 wide, a letter at x 10, y 2 begins at pixel 2 * 256 + 10 = 522.
        for (int y = 0; y < static_cast<int>(glyph.source.height); ++y)
            for (int x = 0; x < static_cast<int>(glyph.source.width); ++x)
                pixels.push_back(glyph.page->Pixels()[(static_cast<int>(glyph.source.y) + y) * glyph.page->Width() +
                                                      static_cast<int>(glyph.source.x) + x]);
        return pixels;
    };
    auto china = look(LocationType::China_CN), taiwan = look(LocationType::China_TW), korea = look(LocationType::Korea);
    EXPECT_NE(china, taiwan);
    EXPECT_NE(china, korea);
    // Going back must give the first picture again, so the letters kept from Korea may not be used
    // for China.
    EXPECT_EQ(look(LocationType::China_CN), china);
    // The content's own font wins.
    MemoryContent content(
        MemoryContent::Files{{"Fonts/KR_IBM.ttc", ReadFile("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc").value_or("")}});
    EXPECT_NE(look(LocationType::Korea), korea);
    // Fonts are kept beyond this test, so the one taken from the content is dropped before a later
    // test could get it.
    Font::Clear();
}

}  // namespace
}  // namespace Orvane
