/*
 * Plays through chat, friends, mail and guild windows with one client that has a screen, while
 * other people are played by bare clients or by scripts on the practice server. Most steps follow
 * one pattern: somebody acts, the test waits until the list on the screen or the client's data
 * shows it, and then checks the server's record or takes a picture. The waits matter, since an
 * action returns before its effect has come back. Two tests look at windows on several screens and
 * at words that are made to break them. The checks for complaints come last, so that they cover
 * the whole run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "data/constant_table.h"
#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_mail_list.h"
#include "data/social/social_requests.h"
#include "data/team/team_args.h"
#include "data/time_data_tool.h"
#include "guild/found_windows.h"
#include "protocol/social.pb.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/amounts.h"
#include "widgets/danmu.h"
#include "widgets/hero_comment.h"

namespace Orvane {
namespace {

using testing::HasSubstr;

// Each line in the log becomes a failure of its own, so all of them are reported and not just the
// first.
void ExpectNoComplaints(World& world) {
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

// Writes the request in protobuf's text form, the form in which the other clients here are given
// their fields. The library escapes quotes and line breaks in the text. Without a receiver the
// field for one is left out altogether instead of being sent as 0.
std::string Say(const std::string& text, int channel, int64_t to = 0) {
    GameMessage::GameMessage_CGChat line;
    line.set_chattype(channel);
    line.set_content(text);
    if (to) line.set_privateguid(to);
    std::string fields;
    google::protobuf::TextFormat::PrintToString(line, &fields);
    return fields;
}

// Asks the server, as the client needn't know the person. The name must belong to a role, because
// std::stoll throws on an answer that isn't a number.
int64_t GuidOf(World& world, const std::string& name) {
    return std::stoll(world.server.Run("return roleOf('" + name + "').guid"));
}

/// All words that a list shows.
std::string Words(const std::string& list) {
    std::string all;
    auto* rows = dynamic_cast<List*>(Player::Find(list));
    // Only the rows that the list has as children at the moment count. A missing list gives an
    // empty text, so a wait for some words simply goes on until the window is there. Each row
    // needs a child called content.
    for (int i = 0; rows && i < rows->ChildCount(); ++i)
        if (auto* row = dynamic_cast<Component*>(rows->GetChildAt(i))) all += row->Get("content")->Text() + "\n";
    return all;
}

/// Nobody may write without a pause, neither to a person nor by horn.
bool MayWriteAgain(World& world) {
    // Compares the time of the last such line with the interval from the constants, by the
    // client's own clock, and waits until enough has passed. Tests call it before writing, or the
    // line could be refused and never show up.
    return world.WaitFor([] {
        return TimeDataTool::GetCurrentTimeAsLong() - ServerData<ServerChatData>().LastSendPersonTime >=
               ConstantDataTool::GetIntVal("person_speak_interval");
    });
}

TEST(Journey, Chat) {
    World world("veteran('mira')");
    BareClient brom(world.server, "brom");
    world.server.Run("setLevel('brom', 8)");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    int64_t mira = GuidOf(world, "mira"), bromGuid = GuidOf(world, "brom");

    // The realm's channel, there and back.
    world.Tap("ChatPanel/ChatUIBtn");
    ASSERT_TRUE(world.WaitForObject("ChatWindow/talkList"));
    player.Wait(0.5f);
    player.Type("ChatInput", "Good evening, everybody!");
    player.Press(Key::Enter);
    ASSERT_TRUE(world.WaitFor([] { return Words("talkList").find("Good evening") != std::string::npos; }));
    brom.Ask("GameMessage_CGChat", Say("Who has seen the ferryman?", GameMessage::ChatType_world));
    ASSERT_TRUE(world.WaitFor([] { return Words("talkList").find("ferryman") != std::string::npos; }));
    player.Picture("chat-1-realm");

    // By horn: everybody hears it, and it costs one.
    world.Tap("HornBtn");
    player.Wait(2);
    player.Type("ChatInput", "The bridge is open!");
    world.Tap("SendButton");
    ASSERT_TRUE(world.WaitForObject("ChatWindow/HornPopup"));
    player.Wait(0.3f);
    player.Picture("chat-2-horn");
    // One horn has been used up of the 200 that this player had.
    EXPECT_EQ(world.server.Run("return roleOf('mira').items[30000001]"), "199");

    // Brom writes while the realm is open, and gets an answer.
    brom.Ask("GameMessage_CGChat", Say("Mira, are you there?", GameMessage::ChatType_private, mira));
    // The realm is still in view, so the tab has to show the mark without being opened.
    ASSERT_TRUE(
        world.WaitFor([] { return dynamic_cast<Component*>(Player::Find("PrivateChatTab"))->GetController("redPoint")->Index() == 1; }));
    world.Tap("PrivateChatTab");
    player.Wait(0.5f);
    EXPECT_THAT(Words("talkList"), HasSubstr("are you there?"));
    // The horn has just been used, and the pause after it holds for private lines as well.
    ASSERT_TRUE(MayWriteAgain(world));
    player.Type("ChatInput", "Always.");
    world.Tap("SendButton");
    ASSERT_TRUE(world.WaitFor([] { return Words("talkList").find("Always.") != std::string::npos; }));
    player.Picture("chat-3-private");
    EXPECT_THAT(world.server.Run("return roleOf('mira').recent[1]"), std::to_string(bromGuid));

    // Somebody else writes meanwhile. What is half written stays with Brom, and what is in view is read, though his row is folded away.
    BareClient toren(world.server, "toren");
    world.server.Run("setLevel('toren', 8)");
    int64_t torenGuid = GuidOf(world, "toren");
    auto& chat = ServerData<ServerChatData>();
    toren.Ask("GameMessage_CGChat", Say("Any news?", GameMessage::ChatType_private, mira));
    // Looks at the client's data, because this conversation isn't on the screen and Words would
    // never find it.
    ASSERT_TRUE(world.WaitFor([&] { return chat.Conversation(torenGuid).size() == 1; }));
    player.Wait(0.3f);
    world.Tap("PrivateChatTab");
    player.Wait(0.3f);
    // Going back to the tab must not jump to the person who wrote last: the view was left with
    // Brom and has to return to him.
    EXPECT_EQ(Player::Find("privatechatName")->Text(), "brom");
    world.Tap("StrangeList/foldBtn");
    brom.Ask("GameMessage_CGChat", Say("Good.", GameMessage::ChatType_private, mira));
    // His question, the answer, and the line just sent.
    ASSERT_TRUE(world.WaitFor([&] { return chat.Conversation(bromGuid).size() == 3; }));
    player.Wait(0.3f);
    // Brom's new line arrived in the conversation that is open, so it counts as read at once.
    // Toren's has not been opened, so its mark must stay.
    EXPECT_FALSE(chat.GetChatPlayerData(bromGuid)->redPoint);
    EXPECT_TRUE(chat.GetChatPlayerData(torenGuid)->redPoint);

    // Whoever reads what was said before isn't disturbed by all that comes.
    world.Tap("WorldTab");
    // Sends the lines to everybody straight from the server, with no client behind them. The
    // random numbers make the lines differ; with equal ones the comparison below couldn't tell
    // whether the view had moved.
    auto talk = [&](int lines) {
        world.server.Run("for i = 1, " + std::to_string(lines) +
                         " do everybody('GameMessage_GCChatRET', { result = 0, chattype = 1, content = 'Line ' .. math.random(1000000), "
                         "playerinfo = { guid = 5, name = 'Crier' } }) end");
    };
    auto* lines = dynamic_cast<List*>(Player::Find("talkList"));
    talk(400);
    // The view needs a row 100 with many more below it, or scrolling there would end near the
    // bottom, where new lines are followed.
    ASSERT_TRUE(world.WaitFor([&] { return lines->ItemCount() > 150; }));
    lines->ScrollToView(100);
    player.Wait(0.3f);
    const std::string read = Words("talkList");
    talk(30);
    player.Wait(1);
    // Thirty lines have come in, and the rows on the screen still say the same.
    EXPECT_EQ(Words("talkList"), read);

    // A server may know more channels than this client.
    world.server.Run("everybody('GameMessage_GCChatRET', { result = 0, chattype = 9, content = 'From afar' })");
    // Nothing has to be shown for this one. It would be noticed by a line in the log, which the
    // last check of the test turns into a failure.
    player.Wait(0.5f);
    world.Tap("FoldBtn");
    player.Wait(0.5f);
    player.Picture("chat-4-strip");

    // The conversation is there once after the next start, with what has come meanwhile.
    world.client.Stop();
    // Sent while the client is stopped, so the server has to keep it until the next start.
    brom.Ask("GameMessage_CGChat", Say("Until tomorrow, then.", GameMessage::ChatType_private, mira));
    world.client.Start();
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow,
                                             std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, bromGuid), true);
    ASSERT_TRUE(world.WaitFor([] { return Words("talkList").find("Until tomorrow") != std::string::npos; }));
    player.Wait(0.3f);
    player.Picture("chat-5-again");
    // Three lines from before the restart and the one sent meanwhile. Lines that were both kept by
    // the client and sent again by the server would make it more. The data is fetched anew here,
    // so the check doesn't rest on the reference taken before the restart.
    EXPECT_EQ(ServerData<ServerChatData>().Conversation(bromGuid).size(), 4u);
    ExpectNoComplaints(world);
}

/// A conversation opens where it has arrived, and what the player hasn't seen doesn't count as read.
TEST(Journey, LongTalks) {
    World world("veteran('mira') newcomer('brom', { level = 9 }) newcomer('toren', { level = 9 })");
    // Calling it with brom, 31 and 32 sends the lines brom 31. and brom 32. to Mira. The full stop
    // matters for the search: without it, brom 3 would also be found in brom 30.
    auto whisper = [&](const std::string& from, int first, int last) {
        world.server.Run(fmt::format("for i = {}, {} do whisper('{}', 'mira', '{} ' .. i .. '.') end", first, last, from, from));
    };
    // Both have written before the client enters, so their lines must come with the start and not
    // as single messages.
    whisper("toren", 1, 30);
    whisper("brom", 1, 30);
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    auto& chat = ServerData<ServerChatData>();
    const int64_t brom = GuidOf(world, "brom");
    // Looks for the line among the rows in view, so it fails for a line that has arrived but is
    // out of sight.
    auto shows = [&](const std::string& line) {
        return world.WaitFor([&] { return Words("talkList").find(line) != std::string::npos; }, 3);
    };
    // Looks the button up at each call instead of keeping a pointer from before.
    auto button = [] { return dynamic_cast<Component*>(Player::Find("ChatPanel/ChatUIBtn")); };
    ASSERT_TRUE(world.WaitFor([&] { return button()->GetController("red")->Page() == "show"; }));
    world.Tap("ChatPanel/ChatUIBtn");
    ASSERT_TRUE(world.WaitForObject("ChatWindow/talkList"));
    // Both writers end with this number, so it holds for whichever conversation the window opens
    // with.
    EXPECT_TRUE(shows("30."));
    player.Wait(0.5f);
    world.Tap("PrivateChatTab");

    // Whoever reads further up is told of new lines; they count as read when he has come down to them.
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow,
                                             std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, brom), true);
    EXPECT_TRUE(shows("brom 30."));
    // Away from the end, so that the two lines sent next arrive out of sight.
    dynamic_cast<List*>(Player::Find("talkList"))->ScrollToView(3);
    player.Wait(0.3f);
    whisper("brom", 31, 32);
    ASSERT_TRUE(world.WaitFor([&] { return world.TextOf("InformationBtn/Num") == "2"; }));
    // The conversation is open, yet its last lines haven't been seen, so it must still count as
    // unread.
    EXPECT_TRUE(chat.GetChatPlayerData(brom)->redPoint);
    // Leads down to the newest line, and arriving there is what takes the mark away.
    world.Tap("InformationBtn");
    EXPECT_TRUE(shows("brom 32."));
    EXPECT_FALSE(chat.GetChatPlayerData(brom)->redPoint);

    // Who is struck off leaves neither a mark nor his lines, and the next talk is at its end.
    chat.DeleteRecent(brom);
    EXPECT_TRUE(shows("toren 30."));
    // Toren's thirty lines count as read, too, because his conversation has taken the place of the
    // other and stands at its end.
    EXPECT_FALSE(chat.HasUnread());

    // The game itself speaks in the realm's channel too, which goes on.
    world.Tap("WorldTab");
    // The notice comes last, after thirty lines that fill the view. It can only be found there if
    // the list also follows a line that isn't from a speaker.
    world.server.Run(
        "for i = 1, 30 do everybody('GameMessage_GCChatRET', { result = 0, chattype = 1, content = 'Line ' .. i, "
        "playerinfo = { guid = 5, name = 'Crier' } }) end "
        "everybody('GameMessage_GCNotificationRET', { result = 0, content = 'The lanterns will be lit.', single = 1 })");
    EXPECT_TRUE(shows("The lanterns"));
    // The realm is in view now, so the next line from Toren has to bring the mark back to the
    // private tab.
    whisper("toren", 31, 31);
    EXPECT_TRUE(world.WaitFor(
        [] { return dynamic_cast<Component*>(Player::Find("PrivateChatTab"))->GetController("redPoint")->Page() == "show"; }));
    ExpectNoComplaints(world);
}

bool OpenFriends(World& world) {
    // Needs the city's button in view, and stops at the first step that fails. Waiting for the
    // page at the end lets callers tap on it at once.
    return world.Tap("FriendButton") && world.WaitForObject("SocialWindow/btnFriend") && world.Tap("SocialWindow/btnFriend") &&
           world.WaitForObject("SocialWindow/friendUI");
}

/// Where the player looks for somebody who comes along into a fight.
bool OpenHelpers(World& world) {
    // The same number as the config_id in the request that Toren sends further down.
    UIManager::Instance()->GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(10101));
    if (!world.WaitForObject("btnHelp")) return false;
    world.player.Wait(0.5f);
    return world.Tap("btnHelp") && world.WaitForObject("listHero/heroCard");
}

TEST(Journey, Friends) {
    // In Lua, next without a key gives any one key of the table, so which hero Brom lends isn't
    // settled here. The test reads it back from the server where it needs the number.
    World world("veteran('mira') veteran('brom') local b = roleOf('brom') b.assist_hero = next(b.heroes)");
    BareClient brom(world.server, "brom");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;
    UIManager& ui = *UIManager::Instance();
    int64_t bromGuid = GuidOf(world, "brom"), mira = GuidOf(world, "mira");

    // Found by name, asked, and he agrees.
    ASSERT_TRUE(OpenFriends(world));
    world.Tap("friendUI/addButton");
    ASSERT_TRUE(world.WaitForObject("AddFriendList"));
    player.Wait(1);
    player.Picture("friends-1-recommended");
    player.Type("searchText", "Brom");
    world.Tap("searchButton");
    // Exactly one row, since the list showed recommendations before the search. The button tapped
    // next is then surely Brom's.
    auto found = [] {
        auto* list = dynamic_cast<List*>(Player::Find("AddFriendList"));
        return list && list->ChildCount() == 1;
    };
    ASSERT_TRUE(world.WaitFor(found));
    player.Wait(0.3f);
    world.Tap("AddFriendList/addButton");
    // The client has noted its own request by now, so Brom has something to agree to.
    ASSERT_TRUE(world.WaitFor([&] { return ServerData<ServerFriendList>().addList.contains(bromGuid); }));
    brom.Ask("GameMessage_CGOperateFriend", "operation: 2 playerguid: " + std::to_string(mira));
    ASSERT_TRUE(world.WaitFor([&] { return ServerData<ServerFriendList>().IsFriend(bromGuid); }));

    // Points go both ways.
    world.Tap("friendUI/friendButton");
    player.Wait(2.5f);
    world.Tap("friendlist/FriendshitSend");
    player.Wait(0.5f);
    // Mira has sent hers just before, and this is Brom's. The page is then left and opened again,
    // and must offer it for taking.
    brom.Ask("GameMessage_CGSendFriendPoint", "friendguid: " + std::to_string(mira));
    ui.OpenBackWindowPage();
    player.Wait(0.3f);
    ASSERT_TRUE(OpenFriends(world));
    ASSERT_TRUE(world.WaitForObject("friendlist/FriendshitTake"));
    player.Wait(0.5f);
    player.Picture("friends-2-list");
    // Read right before the tap, so the sums below don't depend on what the player started with.
    int before = std::stoi(world.server.Run("return roleOf('mira').token_6"));
    world.Tap("friendlist/FriendshitTake");
    ASSERT_TRUE(world.WaitForObject("friendlist/all"));
    EXPECT_EQ(std::stoi(world.server.Run("return roleOf('mira').token_6")), before + 10);
    // The money itself is told of apart from the answer, and may come later.
    world.server.Run("give('mira', 22000000, 5)");
    // 10 from Brom and 5 from the script. The label shows the number grouped, so the expected one
    // goes through the same function.
    EXPECT_TRUE(world.WaitFor([&] { return world.TextOf("friendshipNum") == Grouped(before + 15); }));
    player.Wait(2);
    ui.OpenBackWindowPage();

    // His hero comes along, once.
    ASSERT_TRUE(OpenHelpers(world));
    player.Wait(0.5f);
    world.Tap("listHero/heroCard");
    player.Picture("friends-3-hero");
    world.Tap("heroHead2");
    player.Wait(0.3f);
    world.Tap("btnOK");
    player.Wait(0.5f);
    player.Picture("friends-4-team");
    world.Tap("start");
    // Getting into the fight has the long limit of 60, and either of the two states shows that it
    // has begun.
    ASSERT_TRUE(world.WaitFor([] { return InTurn() || Chooses(); }, 60));
    player.Picture("friends-5-fight");
    // Set by entering the fight, not by its end: the test leaves before anything is decided, and
    // the hero stays used up.
    EXPECT_TRUE(ServerData<ServerFriendList>().GetFriend(bromGuid)->UsedToday());

    // What is said elsewhere is heard here, too.
    brom.Ask("GameMessage_CGChat", Say("Hit them once for me!", GameMessage::ChatType_world));
    ASSERT_TRUE(world.WaitFor([] { return Words("battleChat/MessageList").find("once for me") != std::string::npos; }));
    player.Wait(0.3f);
    player.Picture("friends-6-chat-in-battle");
    world.Tap("battleChat/ChatUIBtn");
    ASSERT_TRUE(world.WaitForObject("ChatWindow/talkList"));
    ui.CloseEnforceWindow(EnforceWindowPage::ChatWindow);
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.InCity());

    // Tomorrow again.
    ASSERT_TRUE(OpenHelpers(world));
    player.Wait(0.5f);
    world.Tap("listHero/heroCard");
    player.Wait(0.3f);
    player.Picture("friends-7-used");
    world.Tap("heroHead2");
    player.Wait(0.3f);
    // The tap on the card has put nobody in this place. Without the limit the page would be
    // friend, as in the team before the fight.
    EXPECT_NE(dynamic_cast<Component*>(Player::Find("heroHead2"))->GetController("heroType")->Page(), "friend");

    // Whoever says otherwise is refused.
    BareClient other(world.server, "toren");
    // Toren gets his team and his friendship by script, so the loan itself is the only thing that
    // his two requests can differ in.
    world.server.Run("veteran('toren') befriend(roleOf('toren'), roleOf('brom'))");
    // Written by hand as the fields of a request, past all that a client's windows would hold
    // back.
    std::string enter = "config_id: 10101 teamherodata { assistfriend: " + std::to_string(bromGuid) +
                        " assistheropos: 3 assistheroguid: " + world.server.Run("return roleOf('brom').assist_hero") + " }";
    EXPECT_EQ(BareClient::Number(other.Ask("GameMessage_CGEnterScene", enter), "result"), "0");
    // The same request again. The server keeps count itself and answers 1010, whatever the client
    // claims.
    EXPECT_EQ(BareClient::Number(other.Ask("GameMessage_CGEnterScene", enter), "result"), "1010");
    ExpectNoComplaints(world);
}

TEST(Journey, Mail) {
    World world("newcomer('mira', { level = 5, checkpoint = 1000 })");
    ASSERT_TRUE(EnterCity(world));
    Player& player = world.player;

    // A notice goes by. The back key leaves it alone.
    world.server.Run(
        "everybody('GameMessage_GCNotificationRET', { result = 0, content = 'The lanterns will be lit in a moment.', single = 1 })");
    ASSERT_TRUE(world.WaitForObject("MarqueeWindow/contentLabel"));
    player.Wait(4);
    player.Picture("mail-1-notice");

    // {0} is filled from context_extra, and the filling has a [b] of its own. The picture shows
    // whether it appears as written, next to the markup of the letter that is meant to work.
    world.server.Run(
        "mail('mira', { title = 'A frame', context = 'Dear {0}, [b]wear it[/b].', context_extra = { 'Mira [b]' }, "
        "rewards = { { 65000002, 1 } } })");
    world.server.Run("mail('mira', { title = 'Only words', context = 'Good night.' })");
    world.server.Run("mail('mira', { mailid = 1, context_extra = { 'Mira' } })");
    // The mark on the button has to come without opening the window.
    ASSERT_TRUE(world.WaitFor([] {
        auto* button = dynamic_cast<Component*>(Player::Find("MailButton"));
        return button && button->Get("redDot")->Shown();
    }));
    world.Tap("MailButton");
    ASSERT_TRUE(world.WaitForObject("MailWindow/mailTitle"));
    player.Wait(0.5f);
    player.Picture("mail-2-box");
    // Goes by the title, so the test doesn't depend on the order of the letters. False when none
    // has it.
    auto tapMail = [&](const std::string& title) {
        auto* list = dynamic_cast<List*>(Player::Find("mailList"));
        for (int i = 0; list && i < list->ChildCount(); ++i)
            if (list->GetChildAt(i)->Text() == title) return player.Tap(list->GetChildAt(i));
        return false;
    };
    ASSERT_TRUE(tapMail("A frame"));
    player.Wait(0.3f);
    player.Picture("mail-3-frame");
    world.Tap("MailWindow/reward");
    ASSERT_TRUE(world.WaitForObject("RewardWarningWindow"));
    player.Wait(0.5f);
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::RewardWarningWindow);
    ASSERT_TRUE(tapMail("Only words"));
    player.Wait(0.3f);
    // Of the three letters, one has its gift taken, one is read and brings nothing, and one hasn't
    // been touched. The first two may go.
    world.Tap("allDelete");
    ASSERT_TRUE(world.WaitForObject("WarningWindow"));
    player.Wait(0.4f);
    world.Tap("WarningWindow/OKButton2");
    // What brings something stays, read or not.
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerMailList>().mailList.size() == 1; }));
    // No title was given for this one; it comes from the letter's mailid of 1.
    EXPECT_EQ(ServerData<ServerMailList>().mailList[0]->Title(), "Welcome to the lake");
    player.Picture("mail-4-deleted");
    world.Tap("MailWindow/close");
    player.Wait(0.3f);

    // The frame, on the player's own head.
    world.Tap("PlayerInformation/playerHead");
    ASSERT_TRUE(world.WaitForObject("Space/playerUID"));
    player.Wait(0.5f);
    player.Picture("mail-5-person");
    world.Tap("Space/changeHead");
    ASSERT_TRUE(world.WaitForObject("tagFrame"));
    player.Wait(0.5f);
    world.Tap("tagFrame");
    player.Wait(0.3f);
    auto* frames = dynamic_cast<List*>(Player::Find("listHead"));
    // The second in the list is the frame from the letter, as the number checked below shows.
    player.Tap(frames->GetChildAt(1));
    player.Wait(0.3f);
    player.Picture("mail-6-frames");
    world.Tap("headChange");
    // 65000002 is the reward that the first letter carried. The client takes it over only after
    // the server's answer, hence the wait.
    ASSERT_TRUE(world.WaitFor([] { return OwnBrief().portraitFrame == 65000002; }));
    player.Wait(0.5f);
    UIManager::Instance()->CloseAllEnforceWindow();
    player.Wait(0.5f);
    player.Picture("mail-7-city");
    ExpectNoComplaints(world);
}

/// The windows as they are, on a tablet and on a long phone.
TEST(Journey, SocialOnOtherScreens) {
    for (auto [name, width, height] : {std::tuple("16-9", 1280, 720), std::tuple("4-3", 960, 720), std::tuple("20-9", 2000, 900)}) {
        World world(
            "veteran('mira') veteran('brom') befriend(roleOf('mira'), roleOf('brom')) "
            "mail('mira', { mailid = 1, context_extra = { 'Mira' } })");
        world.screen.Resize(width, height);
        ASSERT_TRUE(EnterCity(world)) << name;
        UIManager& ui = *UIManager::Instance();
        Player& player = world.player;
        // The second before each picture gives the window time to open and fill. The names come
        // out like social-4-3-friends.
        auto picture = [&](const std::string& what) {
            player.Wait(1);
            player.Picture("social-" + std::string(name) + "-" + what);
        };
        world.server.Run("everybody('GameMessage_GCNotificationRET', { result = 0, content = 'The lanterns will be lit.', single = 1 })");
        ASSERT_TRUE(world.WaitForObject("MarqueeWindow/contentLabel"));
        world.player.Wait(2);
        for (auto page : {EnforceWindowPage::MailWindow, EnforceWindowPage::PersonalWindow, EnforceWindowPage::PlayerHeadChangeWindow}) {
            // One window at a time, closed before the next opens, so that none covers another in
            // the pictures.
            ui.OpenEnforceWindow(page);
            picture(NameOf(page));
            ui.CloseEnforceWindow(page);
        }
        ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow,
                             std::make_shared<OpenChatWindowArgs>(ChatChannel::Private, GuidOf(world, "brom")), true);
        picture("ChatWindow");
        ui.CloseEnforceWindow(EnforceWindowPage::ChatWindow);
        // The result is kept and asserted only after the picture, which then shows where the way
        // to the friends ended if it failed.
        bool friends = OpenFriends(world);
        picture("friends");
        ASSERT_TRUE(friends) << name;
        world.Tap("SocialWindow/btnGuild");
        picture("guilds");

        // A guild of his own, and somebody who wants to join.
        BareClient brom(world.server, "brom");
        // Founded by a direct request instead of through the window; the member's row shows that
        // the answer has come.
        SendMsgAskCreateGuild("Night Owls", "Awake when others sleep. Bring cocoa.", 4);
        ASSERT_TRUE(world.WaitForObject("listMember/name"));
        // The guild's number is known only after the founding, so it is read from the server.
        brom.Ask("GameMessage_CGApplyGuild", "guid: " + world.server.Run("return roleOf('mira').guildid"));
        // Asks for the list again after the application, so the pictures below can show the new
        // state.
        SendMsgAskGuildMemberList();
        player.Wait(2);
        picture("guild");
        world.Tap("btnGuildBonus");
        picture("guild-bonus");
        for (auto page : {EnforceWindowPage::GuildListWindow, EnforceWindowPage::CreateGuildWindow, EnforceWindowPage::ChangeIconWindow,
                          EnforceWindowPage::EditGuildName, EnforceWindowPage::GuildApplyWindow, EnforceWindowPage::ApplyRqstWindow}) {
            // All six pages get the same kind of arguments, so one loop will do for them.
            auto icons = std::make_shared<ChangeIconWindowArgs>();
            icons->selectIconId = 4;
            ui.OpenEnforceWindow(page, icons);
            picture(NameOf(page));
            ui.CloseEnforceWindow(page);
        }
        GetHeroComment(5010);
        ASSERT_TRUE(world.WaitForObject("pageComment"));
        world.Tap("pageComment");
        picture("comments");
        // Clears the screen of the comments before the next window is opened and pictured.
        ui.CloseAllEnforceWindow();
        ServerData<DanmuManager>().OpenSendWindow(1009, 0);
        picture("danmu");
    }
}

/// Whatever others write: it is shown as it stands, nothing breaks, and nobody can make it something else.
TEST(Journey, OddWords) {
    World world("veteran('mira')");
    BareClient brom(world.server, "brom");
    world.server.Run("setLevel('brom', 8)");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    Player& player = world.player;
    int64_t mira = GuidOf(world, "mira");
    // Pieces that tend to go wrong in a text: whole and broken markup, links, placeholders, format
    // signs, control characters and bytes that aren't valid UTF-8. The plain letter and the blank
    // put ordinary words in between. Joined at random they also give mixtures that nobody would
    // think of.
    const std::vector<std::string> pieces = {"[color=#ff0000]",
                                             "[/b]",
                                             "[size=300]",
                                             "<img src='ui://Common/dialog'/>",
                                             "[url=https://a.b]",
                                             "[:cool]",
                                             "[:",
                                             "{0}",
                                             "{",
                                             "😀",
                                             "\xf0\x9f",
                                             "\xff",
                                             "\x01",
                                             "\x1b",
                                             "\t",
                                             "\u202e",
                                             "界",
                                             "https://a.b/c?d",
                                             "\\",
                                             "%s",
                                             "a",
                                             " "};
    // Each run takes a new seed and prints it with a failure. Put in its place here, that number
    // gives the same words again, since the standard fixes what minstd_rand returns.
    unsigned seed = std::random_device()();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::minstd_rand random(seed);
    auto odd = [&](size_t count) {
        std::string words;
        while (count-- > 0) words += pieces[random() % pieces.size()];
        return words;
    };
    // Writes each byte as a backslash and three decimal digits, which Lua reads back as that byte;
    // the letter a becomes \097. So quotes, backslashes and broken characters reach the server
    // unchanged instead of ending the string. The bytes must be unsigned, or those above 127 would
    // turn into negative numbers.
    auto quoted = [](const std::string& words) {
        std::string text = "'";
        for (unsigned char c : words) text += fmt::format("\\{:03d}", c);
        return text + "'";
    };
    ui.OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(ChatChannel::World), true);
    for (int round = 0; round < 30; ++round) {
        // One to twelve pieces as a rule, and ten thousand in round 7 for a single very long line.
        std::string words = quoted(odd(round == 7 ? 10000 : 1 + random() % 12));
        // One line goes to each of the five kinds of channel, under a name of up to seven pieces
        // that may also be empty. The calls of say add the game's own messages, 1001 once with its
        // values and once without them.
        world.server.Run(
            "local b = roleOf('brom') b.charname = " + quoted(odd(random() % 8)) +
            " for kind = 1, 5 do everybody('GameMessage_GCChatRET', "
            "{ result = 0, chattype = kind, content = " +
            words + ", privateguid = " + std::to_string(mira) +
            ", playerinfo = { guid = b.guid, name = b.charname, portrait = b.portrait, portraitframe = b.portraitframe, level = 1 } }) end "
            "say(1001, 'brom', { 5010, 3, 1 }) say(3000, nil, { " +
            words + ", 'x' }) say(1001) say(99)");
        player.Wait(0.1f);
        // Rounds 6, 16 and 26, the first of them just before the very long line.
        if (round % 10 == 6) player.Picture("odd-" + std::to_string(round));
    }
    // These channels were filled while the realm was open; only now do their rows have to be
    // shown.
    for (const char* tab : {"SystemTab", "GuildTab", "PrivateChatTab"}) {
        world.Tap(tab);
        player.Wait(0.3f);
        player.Picture(std::string("odd-") + tab);
    }
    ui.CloseAllEnforceWindow();
    // Nine pieces make the title and fifty go into {0}. For {1} there is nothing in context_extra,
    // so a placeholder without a value is tried as well.
    for (int letter = 0; letter < 10; ++letter)
        world.server.Run("mail('mira', { title = " + quoted(odd(9)) + ", context = '{0} {1}', context_extra = { " + quoted(odd(50)) +
                         " } })");
    player.Wait(0.3f);
    ui.OpenEnforceWindow(EnforceWindowPage::MailWindow);
    player.Wait(1);
    player.Picture("odd-mail");
    // The list of letters has arrived in spite of their contents. Otherwise the test passes by
    // getting this far, and the pictures show how the words look.
    EXPECT_TRUE(ServerData<ServerMailList>().known);
}

}  // namespace
}  // namespace Orvane
