/*
 * Plays a client against a practice server and checks what it shows once the line has broken or a
 * day has passed. Server state is set up and read back with scripts given to world.server.Run,
 * while the client is driven by taps and messages and watched through its windows, notices and
 * data. The tests enter the city first, then disturb something and wait with a time limit for the
 * client to catch up. The waiting matters: news needs some frames to arrive, and a check made at
 * once could still see the old state.
 */
#include <gtest/gtest.h>

#include "data/common_args.h"
#include "data/item/items.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/shop/shop_window_args.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_guild_data.h"
#include "data/social/social_requests.h"
#include "data/time_data_tool.h"
#include "protocol/pve.pb.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "support/city_visitor.h"
#include "support/look.h"

namespace Orvane {
namespace {

using Trouble = PracticeServer::Trouble;

// Reads a notice without the page that shows its dot: an empty receiver is registered just to get
// hold of the node. It is taken off again before the return because it is a local, and the Ref
// keeps the node for the last question. No node counts as not lit.
bool IsLit(int notice) {
    NoticeNode::Receiver nobody;
    Ref<NoticeNode> node = NoticeCenter::Instance().RegisterReceiver(nobody, notice, {});
    if (!node) return false;
    NoticeCenter::Instance().UnRegisterReceiver(*node, nobody);
    return node->IsLit();
}

// The chat button tells of news by the page of its "red" controller, so it is asked itself and not
// through IsLit. A button that isn't there counts as dark.
bool TalkIsLit() {
    auto* button = dynamic_cast<Component*>(Player::Find("ChatPanel/ChatUIBtn"));
    return button && button->GetController("red")->Page() == "show";
}

/// Whatever comes while nobody can tell the player has its dot as soon as he is back; so has what a new day brings.
TEST(Journey, WhileAway) {
    // The old mail is marked as read on the server before the player enters, so that its dot is
    // dark at the start.
    CityVisitor world("veteran('mira') mail('mira', { title = 'Old' }) for _, one in pairs(roleOf('mira').mails) do one.readed = 1 end");
    ASSERT_TRUE(EnterCity(world));
    // Mira founds the guild herself; it is the one that brom applies to later on.
    SendMsgAskCreateGuild("Night Owls", "Awake when others sleep.", 4);
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerGuildData>().myGuildInfo != nullptr; }));
    // Today's check-in is spent here, so that its dot can come back only with a new day.
    SendMsgAskGuildCheckIn();
    ASSERT_TRUE(world.WaitFor([] { return !ServerData<ServerGuildData>().CanCheckIn(); }));
    world.TakeReward();
    ASSERT_TRUE(world.InCity());
    // The dots have to be dark before the line breaks, or finding them lit afterwards would prove
    // nothing.
    for (int notice : {LDotNewMail, LDotFriendApplys, LDotSocialGuild}) ASSERT_FALSE(IsLit(notice)) << notice;
    ASSERT_FALSE(TalkIsLit());

    // The client has to have noticed the loss before anything is sent, so that the news really
    // falls into the time away.
    world.server.DropAll();
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    {
        // The second player lives in this block alone and is gone before Mira comes back.
        BareClient brom(world.server, "brom");
        world.server.Run("setLevel('brom', 10) mail('mira', { title = 'A letter' })");
        // The requests are written as text, so the ids that the server gave out are read from it
        // and put into them.
        const std::string mira = world.server.Run("return roleOf('mira').guid");
        brom.Ask("GameMessage_CGOperateFriend", "operation: 0 playerguid: " + mira);
        brom.Ask("GameMessage_CGApplyGuild", "guid: " + world.server.Run("return roleOf('mira').guildid"));
        brom.Ask("GameMessage_CGChat", "chattype: 4 content: 'Are you there?' privateguid: " + mira);
    }
    ASSERT_TRUE(world.Reconnect());
    // The news may follow the new login by some frames, hence up to 3 seconds for each dot.
    for (int notice : {LDotNewMail, LDotFriendApplys, LDotGuildApplys})
        EXPECT_TRUE(world.WaitFor([&] { return IsLit(notice); }, 3)) << notice;
    EXPECT_TRUE(world.WaitFor(TalkIsLit, 3));
    EXPECT_TRUE(CityVisitor::Dot("MailButton") && CityVisitor::Dot("FriendButton"));
    world.player.Picture("away-1-back");

    // Coming back doesn't bring the check-in back. This has to hold before the day passes, so that
    // the light below is due to the new day.
    EXPECT_FALSE(IsLit(LDotGuildCheckIn));
    // 86400 seconds are one day. It passes on the server, and the next line hands the server's new
    // time to the client's clock.
    world.server.Run("pass(86400)");
    TimeDataTool::SetServerTime(std::stoll(world.server.Run("return math.tointeger(now())")));
    EXPECT_TRUE(world.WaitFor([] { return IsLit(LDotGuildCheckIn); }, 3));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Days end while the player looks at what he has used up, and at what is open today: the page tells at once what it would tell if he
/// came anew. That there are several shows clocks that only know of tomorrow.
TEST(Journey, ADayBeginsOnEachPage) {
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    constexpr int parcels = 405;
    const std::pair<WindowPage, EventArgsPtr> pages[] = {{WindowPage::ShopWindow, std::make_shared<ShopWindowArgs>(parcels)},
                                                         {WindowPage::MissionWindow, nullptr},
                                                         {WindowPage::ArenaWindow, nullptr},
                                                         {WindowPage::SecretAreaEntranceWindow, nullptr},
                                                         {WindowPage::InfiniteTowerWindow, nullptr},
                                                         {WindowPage::ChallengeInstanceWindow, nullptr},
                                                         {WindowPage::AwakeWindow, nullptr},
                                                         {WindowPage::GachaMainWindow, nullptr}};
    // Brings the role to the end of what a day allows: each gift pack is bought up to its limit in
    // today's period, and the secret area has neither tries nor tickets left. The marks in
    // "changed" name what push has to tell the client.
    auto useUp = [&] {
        world.server.Run(R"(local role, ticket = roleOf('mira'), 30000004
            role.packs = {}
            for _, pack in ipairs(tables.GiftPackData.GiftPackList.rows) do role.packs[pack.id] = { period = today(), count = pack.limitbuynum } end
            push(role, function()
                role.secretareatimes, role.items[ticket] = 0, 0
                changed.attr.secretareatimes, changed.items[ticket] = true, true
            end))");
    };
    // Takes a look once the page has settled. One answer can lead to another question, so it waits
    // four times for 0.8 s and then until the waiting window has gone, which makes at least 3.2 s.
    auto look = [&] {
        auto answered = [] { return !Player::Find("TurningWaitWindow"); };
        for (int i = 0; i < 4; ++i) {
            world.player.Wait(0.8f);
            EXPECT_TRUE(world.WaitFor(answered));
        }
        return LongLook(world.player);
    };
    for (const auto& [page, args] : pages) {
        // Used up once before the page opens and once more while it is open, so that the page has
        // also taken in a change under the player's eyes before the days pass.
        useUp();
        ASSERT_TRUE(ui.GoToPage(page, args));
        look();
        useUp();
        look();
        // Three days pass, 259200 seconds, while the page stays open. What StopTime returns is
        // held until the end of this round, so both looks that are compared fall into its
        // lifetime.
        auto time = StopTime(std::stoll(world.server.Run("pass(3 * 86400) return math.tointeger(now())")));
        const LongLook next = look();
        // By way of the city the same page is opened anew. What it tells now is the measure for
        // what the open page told after the days had passed.
        ui.BackMainCity();
        ASSERT_TRUE(ui.GoToPage(page, args));
        for (const std::string& difference : next.Differences(look())) ADD_FAILURE() << NameOf(page) << " still told: " << difference;
        ui.BackMainCity();
    }

    // Stamina is dearer with each purchase of a day.
    world.server.Run(
        "push(roleOf('mira'), function() roleOf('mira').buytimeslist = { list = { { id = 12000000, times = 2 } } } "
        "changed.attr.buytimeslist = true end)");
    // Gives the pushed purchases time to reach the client before the window reads them.
    world.player.Wait(0.5f);
    ui.OpenEnforceWindow(EnforceWindowPage::QuickPurchaseWindow, std::make_shared<IntArg>(CommonEnum::StaminaId));
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("QuickPurchaseWindow/already") == "2"; }));
    // The window stays open over the end of the day and has to go from 2 to 0 by itself.
    world.server.Run("pass(86400)");
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("QuickPurchaseWindow/already") == "0"; }, 3));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// An answer to the new login that can't be read is none: the player is asked again, and then he is back.
TEST(Journey, AnUnreadableWelcome) {
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // The answer to the reconnect request arrives damaged, so the first tap on the question can't
    // bring the player back.
    world.server.SetTrouble("GameMessage_CGReConnect", Trouble::Damaged);
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    // The first question needs time to go; otherwise the wait below could find that one and not
    // the new one.
    world.player.Wait(1);
    ASSERT_TRUE(world.WaitForObject("WarningWindow", 20));
    // Sent between the failed try and the good one: its dot shows that the second login brought
    // the present state along.
    world.server.Run("mail('mira', { title = 'A letter' })");
    ASSERT_TRUE(world.Reconnect());
    EXPECT_TRUE(world.WaitFor([] { return IsLit(LDotNewMail); }, 3));
}

/// The question about the lost line lies over whatever else is asked, and a tap that was meant for that one doesn't begin the game anew.
TEST(Journey, QuestionsKeepTheirPlace) {
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    EnterLevel(101);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    bool stays = false;
    // The battle's own kind of question, with an answer that leaves a trace in "stays".
    UIManager::Instance()->ShowWarning(
        "Stay?", [&] { stays = true; }, [] {});
    world.player.Wait(0.5f);
    world.server.DropAll();
    // Both questions bear the same name, so Find can't tell whether there are one or two. Counting
    // the shown children of the root can.
    auto count = [] {
        return std::ranges::count_if(Stage::Root()->Children(),
                                     [](const auto& one) { return one->name == "WarningWindow" && one->Shown(); });
    };
    ASSERT_TRUE(world.WaitFor([&] { return count() == 2; }));
    // Meant for "Stay?", but the question about the line lies above it. Both have to be there
    // still after a second.
    world.player.Tap("WarningWindow/CancelButton");
    world.player.Wait(1);
    ASSERT_EQ(count(), 2);
    // The same name is tapped twice. The first tap answers the upper question and brings the line
    // back, which leaves one connection and one window; the second then reaches "Stay?" and sets
    // the flag.
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(world.WaitFor([&] { return world.server.ConnectionCount() == 1 && count() == 1; }));
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    EXPECT_TRUE(stays);
}

/// The server says why it lets the player go, and a battle that opens just then covers it. He reads it all the same.
TEST(Journey, WhoIsLetGoReadsWhy) {
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Wraps the server's usual handler: the notice goes out first and the battle's answer right
    // after it, so that the battle opens over the notice.
    world.server.Run(
        "local usual = on.GameMessage_CGEnterScene function on.GameMessage_CGEnterScene(player, request) "
        "player:send('GameMessage_GCMaintenanceRET', { result = 0 }) usual(player, request) end");
    EnterLevel(101);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    world.server.DropAll();
    // The question about a lost line is answered with OKButton2 elsewhere in these tests. Waiting
    // for OKButton1 makes sure that it is the notice which shows.
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton1", 20));
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton1"));
    EXPECT_TRUE(world.LogIn());
}

// One way into a battle. The name becomes part of the test's name, so it may hold letters and
// digits only; begin is a plain function pointer, so the lambdas given for it can't capture
// anything.
struct Way {
    const char* name;
    void (*begin)();
};
// GoogleTest finds this by its argument's type and prints the name in place of the bytes of the
// struct.
void PrintTo(const Way& way, std::ostream* out) {
    *out << way.name;
}
class LineBreaks : public testing::TestWithParam<Way> {};

/// Wherever on the way into a battle the line breaks: the battle is there, and no city in it.
TEST_P(LineBreaks, OnTheWayIntoABattle) {
    constexpr int parts = 10;
    CityVisitor world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    auto there = [] { return Player::Find("BattleUIWindow") && !Player::Find("LoadingWindow"); };
    // Ends the battle and waits until the city stands without a loading or waiting window, so that
    // the next round starts from the same place.
    auto leave = [&] {
        ModBattle::Current()->Quit();
        return world.WaitFor([] { return GameEngine::Instance()->IsInMainCity(); }, 30) &&
               world.WaitFor([] { return !Player::Find("LoadingWindow") && !Player::Find("TurningWaitWindow"); }, 30);
    };
    auto now = [] { return Clock::UnscaledNow(); };
    // The first way is left unbroken and measures how long it takes. The rounds below break the
    // line at 0 to 9 tenths of that time.
    double begun = now();
    GetParam().begin();
    ASSERT_TRUE(world.WaitFor(there, 60));
    const double whole = now() - begun;
    ASSERT_TRUE(leave());
    for (int part = 0; part < parts; ++part) {
        SCOPED_TRACE("broken after " + std::to_string(part) + " tenths of " + std::to_string(whole) + " s");
        UIManager::Instance()->CloseAllEnforceWindow();
        world.server.Run("roleOf('mira').stamina = 200");
        begun = now();
        GetParam().begin();
        // The server has heard of it.
        ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(roleOf('mira').stamina < 200)") == "true"; }));
        while (now() - begun < whole * part / parts) FrameLoop::Run(Player::frame);
        // The battle window alone doesn't prove a return, since it may have been there before the
        // line broke. So the end of the reconnect is noted too.
        bool back = false;
        EventScope events;
        events.On(MessageDefine::OnReconnectFinish, EventSystem::EventHandler([&](EventArgs*) { back = true; }));
        world.server.DropAll();
        // Until he is back in the battle, each try taps the question about the line, as it may
        // come more than once. The comma drops the tap's result, so a tap by itself doesn't end
        // the wait.
        ASSERT_TRUE(world.WaitFor([&] { return (back && there()) || (world.player.Tap("WarningWindow/OKButton2"), false); }, 60));
        world.player.Wait(1);  // a room may send its battle anew
        ASSERT_TRUE(world.WaitFor(there, 30));
        EXPECT_FALSE(Player::Find("MainCityWindow"));
        ASSERT_TRUE(leave());
    }
}

INSTANTIATE_TEST_SUITE_P(Journey, LineBreaks,
                         testing::Values(Way{"Story", [] { EnterLevel(101); }}, Way{"Tower",
                                                                                    [] {
                                                                                        // The tower is entered by its own request, without
                                                                                        // its page.
                                                                                        GameMessage::GameMessage_CGFightInfiniteTower fight;
                                                                                        fight.set_difficulty(1);
                                                                                        GameEngine::Send(fight);
                                                                                    }}),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
}  // namespace Orvane
