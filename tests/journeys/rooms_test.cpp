/*
 * Leads the client through shared rooms: creating one, inviting, getting ready, choosing heroes
 * together, fighting and coming back. Where the other side needs a whole client, SecondPlayer gets
 * the name of the running test, and the test body first asks SecondPlayer::Here() which side it
 * has to play. Where messages are enough, a BareClient speaks for the other player. Lua that runs
 * on the server prepares the roles, changes a room under the player's feet, and reads what the
 * server holds, which is then compared with the page. The steps depend on their order, since most
 * of them wait for a window that the step before has brought.
 */
#include <gtest/gtest.h>

#include <memory>

#include "data/room/room_requests.h"
#include "data/room/server_pre_room_list.h"
#include "data/server_data.h"
#include "engine/question.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "support/second_player.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// Both are friends who have come far enough. Nobody runs out of time on a busy machine.
constexpr const char* friends = R"(
    settings.choosing = 900
    veteran('mira') veteran('toren')
    answer('CGAskFriendInfo', function(role)
        local other = roleOf(role == roleOf('mira') and 'toren' or 'mira')
        return { friendinfo = { { guid = other.guid, friendtype = FriendStatus.FRIENDSTATUS_FRIEND, friendname = other.charname, level = other.level,
                                  status = online(other.guid) and 1 or 0, portrait = other.portrait, portraitframe = other.portraitframe } } }
    end))";

bool Shows(const std::string& path, double seconds, World& world) {
    return world.WaitForObject(path, seconds);
}

/// Who stands on the page of the shared choice, by name; free places too.
std::string TeamOnPage() {
    std::string team;
    for (int slot = 1; slot <= 4; ++slot) {
        auto* frame = dynamic_cast<Component*>(Player::Find("MultiPVETeamSelectionWindow/board/heroHead" + std::to_string(slot)));
        // A frame that isn't there counts as a free place, and so does one whose controller is on
        // another page than yes.
        bool there = frame && frame->GetController("goToBattle")->Page() == "yes";
        // Two heroes and two free places read as "A B - - ". The text keeps the order of the
        // slots, so two of them can be compared to see whether anything has changed.
        team += (there ? frame->Get("name")->Text() : "-") + " ";
    }
    return team;
}

/// Everybody has chosen, and the page shows it.
bool WholeTeamOnPage() {
    // One dash is enough to make this false, so it relies on hero names without a dash.
    return Player::Find("MultiPVETeamSelectionWindow") && TeamOnPage().find('-') == std::string::npos;
}

/// Waits until both sides have chosen, fights, and is back in the room.
void FightAndReturn(World& world, const std::string& who) {
    // An ASSERT that fails in here ends only this helper. The caller goes on with its next line,
    // so the checks there still report.
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 180));
    ASSERT_TRUE(world.WaitFor(
        [] {
            // The condition does the fighting too: each time it is asked, it lets the heroes act
            // before it looks whether the battle is over.
            LetThemFight();
            return Over();
        },
        240));
    // Asked before the result is left, while there is still a current battle that can tell who
    // won.
    EXPECT_TRUE(ModBattle::Current() && ModBattle::Current()->IsWin());
    ASSERT_TRUE(LeaveResult(world));
    EXPECT_TRUE(Shows("PreRoomWindow/room", 60, world)) << "the team is still together";
    world.player.Wait(1);
    world.player.Picture("room-6-again-" + who);
}

// Makes a failure of its own out of each line in the log. It is called as the last step, so that
// it covers the whole journey.
void NoComplaints(World& world) {
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Toren: says yes to an invitation, becomes the leader, and begins the fight.
void PlayToren(const SecondPlayer::Task& task) {
    // The script is empty because this client goes to the login port of mira's server, where her
    // script has already made both roles.
    World world("", [&task](SystemConfig& config) { config.LoginPort = task.loginPort; });
    ASSERT_TRUE(EnterCity(world, "toren"));
    ASSERT_TRUE(Shows("ReceivePreRoomInvitationWindow/agreeButton", 180, world));
    world.player.Wait(0.5f);
    world.player.Picture("room-3-invitation");
    ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton"));
    ASSERT_TRUE(Shows("PreRoomWindow/startButton", 120, world)) << "mira hands the room over";
    ASSERT_TRUE(world.WaitFor(
        [] {
            // Toren leads by now, so on his page mira is the second member. He may begin only
            // after she has tapped her ready button, which she does once the lead is handed over.
            auto* mira = dynamic_cast<Component*>(Player::Find("PreRoomWindow/member2"));
            return mira && mira->GetController("ready")->Page() == "yes";
        },
        120));
    world.player.Picture("room-4-leader");
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    ASSERT_TRUE(Shows("MultiPVETeamSelectionWindow/start", 60, world));
    ASSERT_TRUE(world.WaitFor(
        [] {
            // The button is on the page before it can be used. To find it isn't enough; it must
            // have stopped being gray.
            Object* start = Player::Find("MultiPVETeamSelectionWindow/start");
            return start && !start->Grayed();
        },
        120));
    world.player.Wait(1.2f);
    world.player.Picture("room-5-choice-leader");
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/start"));
    FightAndReturn(world, "toren");
    NoComplaints(world);
}

/// Two players on two devices: one team, one fight, and afterwards they are still together.
TEST(Journey, TwoInARoom) {
    // This has to come first: the second device runs the same test, and must turn into Toren
    // before it sets up a server and a second player of its own.
    if (auto task = SecondPlayer::Here()) return PlayToren(*task);
    World world(std::string(friends) + enemiesFallAtOnce);
    // The server must be running before its port can be passed on. Declared after the world, toren
    // is also destroyed before it.
    SecondPlayer toren("Journey.TwoInARoom", world.server.LoginPort(), "toren");
    ASSERT_TRUE(EnterCity(world));
    ASSERT_TRUE(world.Tap("PreRoomButton"));
    ASSERT_TRUE(Shows("PreRoomPlatformWindow", 10, world));
    world.player.Wait(0.5f);
    world.player.Picture("room-0-platform");
    ASSERT_TRUE(world.Tap("PreRoomPlatformWindow/createButton"));
    ASSERT_TRUE(Shows("CreatePreRoomWindow/confirm", 10, world));
    world.player.Wait(0.5f);
    world.player.Picture("room-1-create");
    ASSERT_TRUE(world.Tap("CreatePreRoomWindow/confirm"));
    ASSERT_TRUE(Shows("PreRoomWindow/emptyMember2", 10, world));
    // The answer about friends gives Toren the status 1 only while he is online, so the page of
    // invitations is opened after he has arrived. The long wait covers the whole start of his
    // client.
    ASSERT_TRUE(
        world.WaitFor([&] { return world.server.Run("return online(roleOf('toren').guid) and roleOf('toren').inGame") == "true"; }, 180));
    world.player.Wait(0.5f);
    world.player.Picture("room-2-alone");
    ASSERT_TRUE(world.Tap("PreRoomWindow/emptyMember2"));
    ASSERT_TRUE(Shows("PreRoomInvitationWindow/inviteButton", 20, world));
    world.player.Wait(0.5f);
    world.player.Picture("room-2-friends");
    ASSERT_TRUE(world.Tap("PreRoomInvitationWindow/inviteButton"));
    ASSERT_TRUE(Shows("PreRoomWindow/member2", 120, world));
    // The window may already have closed by itself when the room filled up, so neither its
    // presence nor the tap is asserted.
    if (Player::Find("PreRoomInvitationWindow")) world.Tap("PreRoomInvitationWindow/closeButton");
    world.player.Wait(0.5f);
    world.player.Picture("room-3-both");
    ASSERT_TRUE(world.Tap("PreRoomWindow/member2/transferLeader"));
    ASSERT_TRUE(Shows("PreRoomWindow/readyButton", 20, world));
    // Read before mira is ready, because from then on Toren may start at any moment, and the start
    // costs both of them stamina.
    std::string before = world.server.Run("return roleOf('mira').stamina .. ' ' .. roleOf('toren').stamina");
    ASSERT_TRUE(world.Tap("PreRoomWindow/readyButton"));
    ASSERT_TRUE(Shows("MultiPVETeamSelectionWindow/prepared", 120, world));
    // In Lua + binds more tightly than the two dots, so 12 is added to each number before they are
    // joined. If they had 100 and 80, they now have 88 and 68, and the sum reads "100 80" again.
    EXPECT_EQ(world.server.Run("return roleOf('mira').stamina + 12 .. ' ' .. roleOf('toren').stamina + 12"), before);

    // Mira fills the last two places; she gives one of hers a rest, and takes another.
    world.player.Wait(1.5f);
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/btnEditTeam"));
    std::string first = TeamOnPage();
    world.player.Picture("room-5-choice-begins");
    world.Tap("MultiPVETeamSelectionWindow/board/heroHead4");
    // The tap on the fourth place isn't asserted itself. That the text differs from the first one
    // shows that it had an effect.
    ASSERT_TRUE(world.WaitFor([&] { return TeamOnPage() != first; })) << first;
    auto* heroes = dynamic_cast<List*>(Player::Find("MultiPVETeamSelectionWindow/listHero"));
    // Children count from 0, so the entry at 3 exists only if there are more than three.
    ASSERT_TRUE(heroes && heroes->ChildCount() > 3);
    world.player.Tap(heroes->GetChildAt(3));
    ASSERT_TRUE(world.WaitFor([] { return TeamOnPage().find('-') == std::string::npos; }));
    world.player.Wait(1.5f);
    world.player.Picture("room-5-choice-member");

    // A saved team goes out place by place.
    world.server.Run(R"(
        local pick = on.GameMessage_CRSelectBattleHero
        function on.GameMessage_CRSelectBattleHero(player, request)
            if request.isteamrefresh then refreshed = request.poslist[0] .. ' ' .. request.poslist[1] end
            pick(player, request)
        end
    )");
    // The handler on the server must be wrapped before this tap. The wrapper notes the first two
    // places of a request that refreshes a team, and hands all requests on to the old handler, so
    // that the choice still takes effect.
    world.player.Tap(dynamic_cast<List*>(Player::Find("MultiPVETeamSelectionWindow/listName"))->GetChildAt(0));
    EXPECT_TRUE(world.WaitFor([&] { return world.server.Run("return refreshed") == "4 5"; }));
    ASSERT_TRUE(world.WaitFor([] { return TeamOnPage().find('-') == std::string::npos; }));
    // What mira picks for the shared fight must not shorten her own saved team, which keeps its
    // six places.
    EXPECT_TRUE(world.server.Run("return #roleOf('mira').teams[1].heroes") == "6");
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/prepared"));
    FightAndReturn(world, "mira");
    // Mira created the room, so Toren in the first place shows that the lead she handed over has
    // outlasted the fight.
    EXPECT_EQ(world.server.Run("local room = roleOf('mira').preRoom return room == roleOf('toren').preRoom and room.players[1].charname"),
              "Toren");
    // Looks at one bit and lets the others be: a finish_mod of 3 gives 2, a finish_mod of 1 gives
    // 0.
    EXPECT_EQ(world.server.Run("return roleOf('mira').levels[37101].finish_mod & 2"), "2");
    EXPECT_TRUE(toren.IsGlad());
    NoComplaints(world);
}

/// Toren again: ready as a member, twice, since his first client dies meanwhile.
void PlayMember(const SecondPlayer::Task& task) {
    World world("", [&task](SystemConfig& config) { config.LoginPort = task.loginPort; });
    ASSERT_TRUE(EnterCity(world, "toren"));
    // The words are the last argument that the test gave to SecondPlayer. With "first" he joins
    // and gets ready; otherwise he is the client that comes back after the death of the first.
    if (task.words == "first") {
        ASSERT_TRUE(Shows("ReceivePreRoomInvitationWindow/agreeButton", 180, world));
        ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton"));
        ASSERT_TRUE(Shows("PreRoomWindow/readyButton", 60, world));
        ASSERT_TRUE(world.Tap("PreRoomWindow/readyButton"));
        ASSERT_TRUE(Shows("MultiPVETeamSelectionWindow/prepared", 120, world));
        world.player.Wait(2);
        ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/prepared"));
        // If he returned here, his client would end by itself. The test wants to kill it in the
        // middle of the choice, when it has seen that he is ready.
        world.player.Wait(600);  // until the device dies
        return;
    }
    // The server still has him in the choice, so he is asked after the login whether he wants to
    // go back, and OK leads him there.
    ASSERT_TRUE(Shows("WarningWindow/OKButton2", 30, world));
    world.player.Wait(0.5f);
    world.player.Picture("room-7-question");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(Shows("MultiPVETeamSelectionWindow/prepared", 60, world));
    EXPECT_TRUE(world.WaitFor([&] { return !world.TextOf("MultiPVETeamSelectionWindow/name").empty(); }, 60)) << "what is fought";
    EXPECT_TRUE(world.WaitFor(WholeTeamOnPage, 60)) << TeamOnPage();
    world.player.Wait(1.5f);
    world.player.Picture("room-8-back");
    EXPECT_FALSE(Player::Find("WarningWindow")) << "one question is enough";
    // Told only after the page has been checked, since the leader waits for it before she compares
    // the teams and begins. He doesn't tap prepared again: that he was ready must have survived
    // his first client.
    task.Tell();
    FightAndReturn(world, "toren");
    NoComplaints(world);
}

/// An invitation takes the place of the list of rooms, which is there once when he leaves.
TEST(Journey, InvitedWhileHeLooks) {
    World world("veteran('mira') veteran('brom')");
    ASSERT_TRUE(EnterCity(world));
    BareClient brom(world.server, "brom");
    ASSERT_TRUE(world.Tap("PreRoomButton") && world.WaitForObject("PreRoomPlatformWindow/createButton"));
    brom.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 1");
    // Brom needs his own room before he can invite anybody into it, so the order of the two
    // requests matters.
    brom.Ask("GameMessage_CGPreRoomInvitePlayer", "playerguid: " + world.server.Run("return roleOf('mira').guid"));
    ASSERT_TRUE(world.Tap("ReceivePreRoomInvitationWindow/agreeButton") && world.WaitForObject("PreRoomWindow/room"));
    EXPECT_FALSE(Player::Find("PreRoomPlatformWindow"));
    world.player.Wait(0.5f);
    // In a room Escape asks first. Only the OK takes the player out, and then the list has to come
    // back.
    world.player.Press(Key::Escape);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2") && world.WaitForObject("PreRoomPlatformWindow/createButton"));
    world.player.Wait(0.5f);
    // A single Escape must be enough. If the list had been opened a second time on the way back,
    // one would still be found after this.
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("PreRoomPlatformWindow"); }, 2));
}

/// Whoever leaves the choice of heroes, and then doesn't want to go back to it, is with his team again.
TEST(Journey, BackFromAChoice) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Creates the room without its window. The values are those which the bare clients send by
    // name: the room's data id, the lowest and the highest level, and the openness.
    SendMsgPreRoomCreate(7101, 1, 20, 1);
    // The room is known only when the server has answered, so its page is opened after that.
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    world.player.Wait(1);
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    ASSERT_TRUE(world.WaitForObject("MultiPVETeamSelectionWindow/start"));
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/closeButton"));
    // Closing the choice brings the question whether to go back to it. Cancel declines, and the
    // room's page must follow.
    ASSERT_TRUE(world.Tap("WarningWindow/CancelButton"));
    ASSERT_TRUE(world.WaitForObject("PreRoomWindow/leaveButton"));
    // For an empty table next gives nil. The second start waits until the server has cleared the
    // fighters, or it could run into what remains of the first.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(next(roleOf('mira').preRoom.fighters))") == "nil"; }));
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    EXPECT_TRUE(world.WaitForObject("MultiPVETeamSelectionWindow/start")) << "and nothing is left of the fight that he gave up";
}

/// What is opened over a room goes when it has lost its sense: invitations with the last free place, all else with the room.
TEST(Journey, NothingOutlivesItsRoom) {
    World world("veteran('mira') veteran('toren')");
    BareClient toren(world.server, "toren");
    ASSERT_TRUE(EnterCity(world));
    SendMsgPreRoomCreate(7101, 1, 20, 1);
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/emptyMember2") && world.WaitForObject("PreRoomInvitationWindow"));
    // Toren enters by the room's guid and not by an invitation, so the window of invitations is
    // still open when he takes the last place.
    toren.Ask("GameMessage_CGPreRoomEnter", "preroomid: " + world.server.Run("return roleOf('mira').preRoom.guid"));
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("PreRoomInvitationWindow"); }));
    world.player.Wait(0.6f);
    world.player.Picture("room-9-full");
    ASSERT_TRUE(world.Tap("PreRoomWindow/changeButton") && world.WaitForObject("CreatePreRoomWindow/confirm"));
    // Ends the room on the server while a window belongs to it, without either player having left.
    world.server.Run("roleOf('mira').preRoom.left = 0");
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("CreatePreRoomWindow"); }));
    world.player.Wait(0.6f);
    world.player.Picture("room-9-over");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton1"));
    toren.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 1");
    SendMsgPreRoomEnter(std::stoll(world.server.Run("return roleOf('toren').preRoom.guid")));
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    world.player.Wait(0.6f);
    // The question whether to leave stays unanswered on purpose. When mira is then kicked out, it
    // has to vanish together with the page beneath it.
    ASSERT_TRUE(world.Tap("PreRoomWindow/leaveButton") && world.WaitForObject("WarningWindow/OKButton2"));
    toren.Ask("GameMessage_CGPreRoomKickPlayer", "kickguid: " + world.server.Run("return roleOf('mira').guid"));
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("PreRoomWindow") && !Player::Find("WarningWindow"); }));
}

/// The leader gives up the choice of heroes in which a member's device has died. The room tells who is missing, and goes on without him.
TEST(Journey, AMemberIsLostInAChoice) {
    World world("settings.choosing = 900 veteran('mira') veteran('toren')");
    // Held by a pointer so that the client can be dropped in the middle of the test, which plays
    // the part of the device that dies.
    auto toren = std::make_unique<BareClient>(world.server, "toren");
    ASSERT_TRUE(EnterCity(world));
    SendMsgPreRoomCreate(7101, 1, 20, 1);
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    // Toren must be in the room before he can be ready in it, and mira's start below needs him
    // ready.
    toren->Ask("GameMessage_CGPreRoomEnter", "preroomid: " + world.server.Run("return roleOf('mira').preRoom.guid"));
    toren->Ask("GameMessage_CGPreRoomReady", "ready: true");
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton") && world.WaitForObject("MultiPVETeamSelectionWindow/start"));
    toren.reset();
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/closeButton") && world.Tap("WarningWindow/CancelButton"));
    ASSERT_TRUE(world.WaitForObject("PreRoomWindow/member2/kickButton"));
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/member2/kickButton") && world.Tap("WarningWindow/OKButton2"));
    // With the lost member gone, the server has to release mira from the old choice as well. Only
    // then does the next start lead to a new one.
    ASSERT_TRUE(
        world.WaitFor([&] { return world.server.Run("return roleOf('mira').room == nil and roleOf('mira').choice == nil") == "true"; }));
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    ASSERT_TRUE(world.WaitForObject("MultiPVETeamSelectionWindow/start"));

    // Called back into the choice, he leads on: the first seat tells. The time is told later. He has whom he had chosen, and his usual team
    // only if nobody was left of them.
    for (const char* chosen : {"0", "next(me.heroes, me.choice.picks[me.guid][4])"}) {
        // Puts the value under test into the third place and empties the others. In the first pass
        // it is 0, for nobody. In the second, next takes the hero that follows the one in place 4;
        // Lua reads that place before the new table replaces the old, so the two heroes differ.
        const std::string before = world.server.Run(std::string("local me = roleOf('mira') me.choice.picks[me.guid] = { 0, 0, ") + chosen +
                                                    ", 0, 0, 0 } return me.choice.picks[me.guid][3]");
        ASSERT_TRUE(world.Until(MessageDefine::OnUpdateSelectHeroInfo, [&] {
            // Takes the remaining time out of the message that leads back into the choice, so the
            // page has to open without knowing it. The replacement stays in force; the second pass
            // wraps it once more, which changes nothing, as the field is already nil.
            world.server.Run(R"(
                local me, tell = roleOf('mira'), tellAfter
                function tellAfter(message, fields)
                    if fields.pVEInstanceMsg then fields.pVEInstanceMsg.remainSecs = nil end
                    tell(message, fields)
                end
                push(me, function() returnToChoice(me) end))");
        }));
        // Here the wait is meant to run out. If it ended early, the start button would have gone,
        // and with it the lead or the whole page. Each pass therefore takes the full 17 seconds.
        EXPECT_FALSE(world.WaitFor([] { return !Player::Find("MultiPVETeamSelectionWindow/start"); }, 17));
        const std::string now = world.server.Run("local me = roleOf('mira') return me.choice.picks[me.guid][3]");
        // If nobody had been chosen, somebody must stand there now, so "0" may not stay "0". If a
        // hero had been chosen, exactly the same one must still be there.
        EXPECT_TRUE(before == "0" ? now != "0" : now == before) << before << " " << now;
    }
}

/// The leader begins, but the member never hears of it. He is led to the others all the same.
TEST(Journey, AMemberMissesTheBeginning) {
    World world("veteran('mira') veteran('toren')");
    BareClient toren(world.server, "toren");
    ASSERT_TRUE(EnterCity(world));
    // The limit is static and so shared with whatever runs later in this process. The old value is
    // kept and put back at the end.
    const double usual = std::exchange(Question::longestWait, 1);
    toren.Ask("GameMessage_CGPreRoomCreate", "preroomdataid: 7101 lvllimitdown: 1 lvllimitup: 20 openness: 1");
    SendMsgPreRoomEnter(std::stoll(world.server.Run("return roleOf('toren').preRoom.guid")));
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/readyButton"));
    auto isReady = [&] { return world.server.Run("local room = roleOf('mira').preRoom return room.ready[roleOf('mira').guid]") == "true"; };
    ASSERT_TRUE(world.WaitFor(isReady));
    const double begun = Clock::RealTime();
    // Nothing is expected of this wait; it only lets the client run on. At 2.5 seconds it is more
    // than twice the longest wait set above, enough for the client to ask again.
    world.WaitFor([&] { return Clock::RealTime() > begun + 2.5; });
    EXPECT_TRUE(isReady()) << "and to ask changes nothing";
    EXPECT_FALSE(Player::Find("WarningWindow"));
    // Must be in place before Toren starts, so that the answer which would take mira into the
    // choice never reaches her. The question in the next step is then her only way in.
    world.server.SetTrouble("GameMessage_GCEnterMultiInstanceRET", PracticeServer::Trouble::Silence);
    toren.Send("GameMessage_CGPreRoomStart", "preroomid: " + world.server.Run("return roleOf('toren').preRoom.guid"));
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    EXPECT_TRUE(world.WaitForObject("MultiPVETeamSelectionWindow/prepared"));
    Question::longestWait = usual;
    NoComplaints(world);
}

/// A member's device dies while the team chooses. He comes back to where he was, and the leader has only waited.
TEST(Journey, BackIntoTheRoom) {
    if (auto task = SecondPlayer::Here()) return PlayMember(*task);
    World world(std::string(friends) + enemiesFallAtOnce);
    auto first = std::make_unique<SecondPlayer>("Journey.BackIntoTheRoom", world.server.LoginPort(), "first");
    ASSERT_TRUE(EnterCity(world));
    // Leaves a gap in Toren's saved team. PlayMember taps no heroes, yet the whole team is
    // expected on the page below, so the choice has to fill the gap without him.
    world.server.Run("roleOf('toren').teams[1].heroes[5] = 0");
    SendMsgPreRoomCreate(7101, 1, 20, 1);
    ASSERT_TRUE(
        world.WaitFor([&] { return world.server.Run("return online(roleOf('toren').guid) and roleOf('toren').inGame") == "true"; }, 180));
    ASSERT_TRUE(world.WaitFor([] { return ServerData<ServerPreRoomList>().myRoom != nullptr; }));
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PreRoomWindow);
    world.player.Wait(1);
    SendMsgPreRoomInvitePlayer(std::stoll(world.server.Run("return roleOf('toren').guid")));
    // Covers two steps of the other client at once: he has accepted the invitation, and he has
    // tapped ready.
    ASSERT_TRUE(world.WaitFor(
        [&] { return world.server.Run("local room = roleOf('mira').preRoom return room.ready[roleOf('toren').guid]") == "true"; }, 180));
    world.player.Wait(0.3f);
    ASSERT_TRUE(world.Tap("PreRoomWindow/startButton"));
    ASSERT_TRUE(Shows("MultiPVETeamSelectionWindow/start", 60, world));
    // Before the start there is no choice, and the expression gives nil instead of failing. It is
    // asked again after the return, to see that he is still ready.
    auto ready = [&] {
        return world.server.Run("local role = roleOf('toren') return role.choice and role.choice.ready[role.guid]") == "true";
    };
    ASSERT_TRUE(world.WaitFor(ready, 120));
    ASSERT_TRUE(world.WaitFor(WholeTeamOnPage, 60)) << TeamOnPage();
    std::string team = TeamOnPage();
    // Kept as text because it runs twice, before the death and after the return; the joined picks
    // must be the same both times, in content and in order.
    const char* picks = "local picks = roleOf('toren').choice.picks[roleOf('toren').guid] return table.concat(picks, ' ')";
    std::string chosen = world.server.Run(picks);
    first->Kill();
    // The second client starts only when the server has noticed the loss, so that its login is a
    // real return and doesn't overlap with the old connection.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return online(roleOf('toren').guid) == nil") == "true"; }, 30));
    world.player.Wait(2);
    EXPECT_EQ(TeamOnPage(), team) << "the leader's page stays as it was";
    SecondPlayer second("Journey.BackIntoTheRoom", world.server.LoginPort(), "second");
    ASSERT_TRUE(world.WaitFor([&] { return second.HasTold(); }, 180)) << "toren is back on the page";
    EXPECT_TRUE(ready());
    EXPECT_EQ(world.server.Run(picks), chosen);
    EXPECT_EQ(TeamOnPage(), team);
    ASSERT_TRUE(world.Tap("MultiPVETeamSelectionWindow/start"));
    FightAndReturn(world, "mira");
    EXPECT_TRUE(second.IsGlad());
    NoComplaints(world);
}

}  // namespace
}  // namespace Orvane
