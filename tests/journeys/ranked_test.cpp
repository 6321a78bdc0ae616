/*
 * Plays duels and ranked matches from end to end with one full client, whose player is mira, and
 * up to two bare clients, toren and sylva, who only exchange messages with the same practice
 * server. Each journey moves mira by taps or direct calls, lets a rival send his part, and then
 * waits for a window or for a Lua expression on the server before it takes the next step. Server
 * state such as choice, room, invited and called tells how far a match or an invitation has come,
 * and scripts also change it to provoke trouble. A fight needs its room on the server first, then
 * the rival's entry and his report that loading is complete, and only then is it sensible to wait
 * for Chooses. Rivals end a fight by leaving it, so no battle is played out.
 */
#include <gtest/gtest.h>

#include "battle/flow/battle_side.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "support/bare_client.h"
#include "support/battle_steps.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// On a busy machine nobody may run out of time: neither those who choose their heroes nor those who wait for an answer.
constexpr const char* patience = R"(
    settings.choosing = 900
    local usual = constant
    function constant(name) return name == 'compare_wait_time' and 900 or usual(name) end)";

/// The number of the last row in sight.
std::string LastRank(const List& list) {
    // An empty list would be asked for index -1, so it gives null instead, as does a last child
    // that isn't a Component. Both become an empty text below, which equals no place in the
    // ranking, so a caller that polls simply goes on.
    auto* row = list.ChildCount() > 0 ? dynamic_cast<Component*>(list.GetChildAt(list.ChildCount() - 1)) : nullptr;
    return row ? row->Get("rankNum")->Text() : "";
}

// The guid is read from the role's room on the server, so the room has to exist before this is
// called, and the name has to be that of the rival's own role. A bare client loads nothing and can
// report completion straight after entering.
void ComeToFight(World& world, BareClient& rival, const std::string& name) {
    rival.Send("GameMessage_CREnterRoom", "roomguid: " + world.server.Run("return roleOf('" + name + "').room.guid"));
    rival.Send("GameMessage_CRLoadComplete", "dummy: 1");
    rival.Settle();
}

/// A match from the search to the ranking, then a duel with a friend while somebody else has asked too.
TEST(Journey, Ranked) {
    // The company of 80 makes the ranking longer than the 50 rows the list holds at first, so that
    // the paging further down has something to fetch.
    World world(std::string("veteran('mira') settings.company = 80") + patience);
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren"), sylva(world.server, "sylva");
    // Without the object nothing is tapped, because && stops there. The comma throws away what
    // Wait gives, so the result is that of the tap alone.
    auto tap = [&](const std::string& path) { return world.WaitForObject(path, 20) && (world.player.Wait(0.3f), world.Tap(path)); };
    ASSERT_TRUE(tap("PVPButton"));
    ASSERT_TRUE(world.WaitForObject("PVPChooseWindow/matchButton"));
    world.player.Wait(0.6f);
    world.player.Picture("match-0-doors");
    ASSERT_TRUE(tap("PVPChooseWindow/matchButton"));
    ASSERT_TRUE(world.WaitForObject("PVPMainWindow/grade"));
    world.player.Wait(0.5f);
    world.player.Picture("ranked-1-season");
    // Kept as text, because it is put into a script again later and turned into a number only for
    // the client's count.
    std::string coins = world.server.Run("return roleOf('mira').token_8");
    ASSERT_TRUE(tap("PVPMainWindow/matchButton"));
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow/cancel"));
    world.player.Wait(0.6f);
    world.player.Picture("ranked-2-search");
    // He asks while mira's search is open, so the server has the two of them to bring together.
    ASSERT_EQ(BareClient::Number(toren.Ask("GameMessage_CGFightMatching", "mode: 2001 matchtype: 30003"), "result"), "0");

    // Both choose. The rival comes as he is.
    ASSERT_TRUE(world.WaitForObject("PVPChooseHeroWindow/ready", 20));
    // While heroes are being chosen the guid is found under choice; the role's room is waited for
    // separately, after both are ready.
    std::string room = world.server.Run("return roleOf('toren').choice.guid");
    toren.Send("GameMessage_CREnterRoom", "roomguid: " + room);
    ASSERT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero1/head", 20)) << "who has no team yet begins with his main one";
    world.player.Wait(1);
    world.player.Picture("ranked-3-choice");
    // The connection breaks; on the next one the choice goes on.
    world.server.Run("local mira = roleOf('mira') mira.player:close() mira.choice.picks[mira.guid] = { 0, 0, 0, 0, 0, 0 }");
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(
        world.WaitFor([&] { return world.server.Run("local mira = roleOf('mira') return mira.choice.here[mira.guid]") == "true"; }, 30));
    // Lua counts from 1, so this is the third of the six picks. It was set to 0 above, and any
    // other number means that the team has been filled in again.
    EXPECT_TRUE(world.WaitFor([&] {
        return world.server.Run("local mira = roleOf('mira') return mira.choice.picks[mira.guid][3] ~= 0") == "true";
    })) << "also the team, if that got lost";
    EXPECT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero1/head"));
    // One goes, and another takes his place.
    ASSERT_TRUE(world.Tap("PVPChooseHeroWindow/hero4"));
    // The head has to be gone before another hero is tapped, or the wait for a new head would be
    // content with the old one.
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PVPChooseHeroWindow/hero4/head"); }));
    // Children are counted from 0, so this is the tenth hero in the list.
    world.player.Tap(dynamic_cast<List*>(Player::Find("PVPChooseHeroWindow/heroes"))->GetChildAt(9));
    EXPECT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero4/head"));
    // This message wants the bare guid in a field of its own spelling, roomGuid, while entering a
    // room uses roomguid.
    toren.Send("GameMessage_CRSelectBattleHero",
               "roomGuid: " + room + " heroPos: 2 heroGuid: " + world.server.Run("return inOrder(roleOf('toren').heroes)[1]"));
    toren.Ask("GameMessage_CRSelectBattleHeroReady");
    ASSERT_TRUE(tap("PVPChooseHeroWindow/ready"));
    ASSERT_TRUE(world.WaitForObject("PVPLoadingWindow", 20));
    world.player.Wait(1);
    world.player.Picture("ranked-4-both");
    // He has entered with the choice's guid already, so unlike in ComeToFight only the end of
    // loading is left to report, and that waits until the server has given him a room.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('toren').room ~= nil") == "true"; }, 20));
    toren.Send("GameMessage_CRLoadComplete", "dummy: 1");
    toren.Settle();
    ASSERT_TRUE(world.WaitFor(Chooses, 120));
    // The rival gives up of his own accord, which brings mira to the end window without a fight to
    // the finish.
    toren.Send("GameMessage_CRLeaveRoom", "isActiveQuit: true");
    ASSERT_TRUE(world.WaitForObject("PVPBattleEndWindow/TriggerComponent", 60));
    world.player.Wait(1);
    world.player.Picture("ranked-5-teams");
    // Each poll looks first and taps only if the wanted object isn't there yet; the false after
    // the comma keeps the wait going. So the end window is tapped onwards step by step, and no
    // further than the stage asked for.
    auto tapUntil = [&](const char* shown) {
        return world.WaitFor([&] { return Player::Find(shown) || (world.player.Tap("PVPBattleEndWindow/TriggerComponent"), false); }, 30);
    };
    ASSERT_TRUE(tapUntil("PVPBattleEndWindow/add"));
    world.player.Wait(0.4f);
    world.player.Picture("ranked-6-coins");
    EXPECT_EQ(world.TextOf("PVPBattleEndWindow/add"), "+12");
    ASSERT_TRUE(tapUntil("PVPLevelPromoteWindow/close"));
    world.player.Wait(0.6f);
    world.player.Picture("ranked-7-grade");
    // Lua subtracts before it joins texts: with 300 coins before and 312 now, 312 - 300 .. ' ' ..
    // 12 gives "12 12". The space in front of the dots is needed, as Lua would read 300.. as a
    // malformed number.
    EXPECT_EQ(world.server.Run("local mira = roleOf('mira') return mira.token_8 - " + coins + " .. ' ' .. mira.match.coins"), "12 12");
    // The client keeps a count of its own, and it must agree with the server's. A gain added both
    // on the result and on an update would show here as 24 more instead of 12.
    EXPECT_EQ(ServerDataManager::Instance()->playerData.GetCurrenyCount(24000000), std::stoll(coins) + 12) << "once";
    world.Tap("PVPLevelPromoteWindow/close");

    // Back on the season's page, which tells of the match.
    ASSERT_TRUE(tap("PVPMainWindow/recordButton"));
    ASSERT_TRUE(world.WaitForObject("PVPRecordWindow/records/time"));
    world.player.Wait(0.5f);
    world.player.Picture("ranked-7-records");
    // The match has only just ended, so its record mustn't be worded like an old one.
    EXPECT_NE(world.TextOf("PVPRecordWindow/records/time"), "more than a week ago");
    world.Tap("PVPRecordWindow/closeButton");

    // The whole ranking, page by page.
    ASSERT_TRUE(tap("PVPMainWindow/rankButton"));
    ASSERT_TRUE(world.WaitForObject("RankingListWindow/PVPRankList"));
    auto* list = dynamic_cast<List*>(Player::Find("RankingListWindow/PVPRankList"));
    // The first page has to be complete before the scrolling starts; 50 rows are fewer than the
    // company alone.
    ASSERT_TRUE(list && world.WaitFor([&] { return list->ItemCount() == 50; }));
    world.player.Wait(0.5f);
    world.player.Picture("ranked-8-ranking");
    // Everyone in the ranking is either company or an account. Accounts are keyed by name, so they
    // are counted one by one; three of them, for example, would make 83 places.
    int places = std::stoi(world.server.Run("local n = settings.company for _, a in pairs(accounts) do n = n + 1 end return n"));
    ASSERT_TRUE(world.WaitFor(
        [&] {
            // The drag takes positions on the whole screen, so the point inside the list is
            // converted first, and anew on each poll.
            Vec2 at = list->LocalToRoot(Vec2{400, 300});
            list->Scroll()->ScrollBottom();
            // Being at the bottom isn't enough: the finger pulls another 60 upwards, past the end,
            // as a player does who wants more rows.
            world.player.Drag(at, at - Vec2{0, 60});
            world.player.Wait(0.5f);  // the list asks for more when it has come to rest
            return LastRank(*list) == std::to_string(places);
        },
        90))
        << LastRank(*list) << " of " << list->ItemCount();
    // The last row could bear the right number even if a page had been added twice or left out;
    // the number of rows shows that.
    EXPECT_EQ(list->ItemCount(), places);
    world.player.Picture("ranked-9-end");
    world.Tap("RankingListWindow/closeButton");

    // Two challenges: the second waits, and is declined when the player takes the first.
    std::string mira = world.server.Run("return roleOf('mira').guid");
    toren.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
    ASSERT_TRUE(world.WaitForObject("PVPInviteAgreeWindow/agree", 20));
    sylva.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
    // The window shows one question at a time, so the second challenge is looked for in the
    // client's data.
    EXPECT_TRUE(world.WaitFor([] { return ServerData<ServerPVPData>().inviteList.size() == 2; }));
    world.player.Wait(0.6f);
    world.player.Picture("duel-1-invitation");
    // Read anew, because the ranked match has changed the amount since the first reading.
    std::string before = world.server.Run("return roleOf('mira').token_8");
    ASSERT_TRUE(world.Tap("PVPInviteAgreeWindow/agree"));
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('sylva').invited == nil") == "true"; }, 20))
        << "she needn't wait";
    ComeToFight(world, toren, "toren");
    ASSERT_TRUE(world.WaitFor(Chooses, 120));
    toren.Send("GameMessage_CRLeaveRoom", "isActiveQuit: true");
    ASSERT_TRUE(LeaveMatch(world));
    EXPECT_TRUE(world.WaitForObject("PVPMainWindow/grade", 60)) << "where the duel was accepted";
    EXPECT_EQ(world.server.Run("return roleOf('mira').token_8"), before) << "duels are for honour";
    // Whatever has been collected in the log fails the journey, line by line, so that the report
    // shows all of it.
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// While somebody looks for a rival, friends challenge him. However that ends, there is one fight, with the heroes chosen for it.
TEST(Journey, SearchAndChallenge) {
    // A second layer around constant, put on top of the patient one. It looks up answerIn at each
    // call, so a later script can shorten the time for an answer and lengthen it again while the
    // server runs.
    World world(std::string("veteran('mira')") + patience + R"(
        answerIn = 900
        local patient = constant
        function constant(name) return name == 'compare_wait_time' and answerIn or patient(name) end)");
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren"), sylva(world.server, "sylva");
    std::string mira = world.server.Run("return roleOf('mira').guid");
    // True once the question is on screen. The challenger's own role must be free to invite, so
    // callers first end his earlier challenge.
    auto challenge = [&](BareClient& friendly) {
        friendly.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
        return world.WaitForObject("PVPInviteAgreeWindow/agree");
    };
    auto isAskedNoMore = [&] { return world.WaitFor([] { return !Player::Find("PVPInviteAgreeWindow"); }, 10); };
    // Needs the season's page to be open, since it starts from the button there. The true at the
    // end stands in for Wait, whose result doesn't matter.
    auto search = [&] {
        return world.Tap("PVPMainWindow/matchButton") && world.WaitForObject("PVPSearchWindow/cancel") && (world.player.Wait(0.6f), true);
    };
    // Fights against a rival whose room exists already, and tells where mira's heroes stood. If
    // the battle never gets as far as a choice, the text stays empty and the caller's comparison
    // fails.
    auto fight = [&](BareClient& rival, const std::string& name) {
        ComeToFight(world, rival, name);
        std::string places;
        if (!world.WaitFor(Chooses, 120)) return places;
        // Only units of the player's own count, and of their position only the last digit if it is
        // above 2: 14 would add "4", while 12 would add nothing. The digits follow the order of
        // the avatars, so the expected text depends on that order as well.
        for (const auto& unit : ModBattle::Current()->field->Avatars())
            if (unit->BattleHeroInfo().owner() == SelfGuid() && unit->pos.Number() % 10 > 2)
                places += std::to_string(unit->pos.Number() % 10);
        // The places are gathered before he leaves, because the field belongs to the current
        // battle.
        rival.Send("GameMessage_CRLeaveRoom", "isActiveQuit: true");
        EXPECT_TRUE(LeaveMatch(world) && world.WaitForObject("PVPMainWindow/matchButton", 60));
        return places;
    };
    UIManager::Instance()->GoToPage(WindowPage::PVPMainWindow);

    // Taken back, or without an answer: the search goes on.
    ASSERT_TRUE(search());
    ASSERT_TRUE(challenge(toren));
    world.player.Picture("search-1-challenged");
    toren.Ask("GameMessage_CGFriendPVPCancel");
    EXPECT_TRUE(isAskedNoMore());
    EXPECT_TRUE(Player::Find("PVPSearchWindow/cancel"));
    // Has to be set before the challenge, so that this question runs out by itself after half a
    // second.
    world.server.Run("answerIn = 0.5");
    ASSERT_TRUE(challenge(toren));
    EXPECT_TRUE(isAskedNoMore());
    EXPECT_TRUE(Player::Find("PVPSearchWindow/cancel"));
    // From here on questions stay open again, so that one that closes does so for another reason
    // than the time.
    world.server.Run("answerIn = 900");

    // Two ask, and one of them thinks better of it: the other still waits for an answer.
    ASSERT_TRUE(challenge(toren));
    sylva.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
    sylva.Ask("GameMessage_CGFriendPVPCancel");
    // Nothing visible is to change, so there is nothing to wait for; the pause gives the
    // withdrawal time to arrive and do harm if it could.
    world.player.Wait(0.5f);
    EXPECT_TRUE(Player::Find("PVPInviteAgreeWindow/agree"));

    // A rival is found while the question is open. It closes, and nobody waits for its answer.
    sylva.Ask("GameMessage_CGFightMatching", "mode: 2001 matchtype: 30003");
    ASSERT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero1/head", 20));
    EXPECT_FALSE(Player::Find("PVPInviteAgreeWindow") || Player::Find("PVPSearchWindow"));
    EXPECT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(roleOf('toren').invited)") == "nil"; }, 10));
    // Challenges her once more, now that she is choosing heroes; no question may appear over that
    // window.
    toren.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
    // Taking out the fourth hero marks this team: its places later read "345", where an untouched
    // team gives "3456".
    ASSERT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero4/head") && world.Tap("PVPChooseHeroWindow/hero4"));
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PVPChooseHeroWindow/hero4/head"); }, 10));
    world.player.Picture("search-2-choice");
    EXPECT_FALSE(Player::Find("PVPInviteAgreeWindow"));
    // Agrees without having been asked on screen, like an answer that was already on its way when
    // the question closed. The server has to refuse it, as mira is bound to the match with sylva.
    ServerData<ServerPVPData>().SendFriendPVPAgree(std::stoll(world.server.Run("return roleOf('toren').guid")), true);
    world.player.Wait(0.5f);
    EXPECT_EQ(world.server.Run("return tostring(roleOf('mira').room)"), "nil") << "one fight at a time";
    std::string room = "roomguid: " + world.server.Run("return roleOf('sylva').choice.guid");
    sylva.Send("GameMessage_CREnterRoom", room);
    // Cuts the eight letters of roomguid off and keeps the rest: "roomguid: 5" becomes ": 5",
    // which together with the other spelling makes "roomGuid: 5".
    sylva.Send("GameMessage_CRSelectBattleHero",
               "roomGuid" + room.substr(8) + " heroPos: 2 heroGuid: " + world.server.Run("return inOrder(roleOf('sylva').heroes)[1]"));
    sylva.Ask("GameMessage_CRSelectBattleHeroReady");
    ASSERT_TRUE(world.Tap("PVPChooseHeroWindow/ready"));
    // The fight reads the guid of sylva's room at once, so the room must be there first.
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('sylva').room ~= nil") == "true"; }, 30));
    EXPECT_EQ(fight(sylva, "sylva"), "345") << "the heroes' places";

    // Accepted: the duel takes the search's place, and whoever looks for a rival now doesn't meet him.
    ASSERT_TRUE(search());
    ASSERT_TRUE(challenge(toren));
    ASSERT_TRUE(world.Tap("PVPInviteAgreeWindow/agree"));
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('toren').room ~= nil") == "true"; }, 20));
    // Sylva searches while mira is in the duel. Had the accepted challenge left mira's search
    // standing, the two would be matched now, and the choice checked below wouldn't be nil.
    sylva.Ask("GameMessage_CGFightMatching", "mode: 2001 matchtype: 30003");
    // All four heroes are back: what was taken out for the match with sylva doesn't carry over
    // into the duel.
    EXPECT_EQ(fight(toren, "toren"), "3456");
    EXPECT_EQ(world.server.Run("return tostring(roleOf('mira').choice)"), "nil");
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// A script's invitation, and one that comes to the player: he is asked in the city, and whoever closes the question declines.
TEST(Journey, ScriptsInviteToDuels) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren");
    std::string mira = world.server.Run("return roleOf('mira').guid");
    auto isCalled = [&] { return world.server.Run("return roleOf('toren').called ~= nil") == "true"; };
    toren.Ask("GameMessage_CGInvitePVP", "targetguid: " + mira);
    ASSERT_TRUE(world.WaitForObject("WarningWindow/OKButton2"));
    world.player.Wait(0.5f);  // a question that has just come isn't answered yet
    // Closes the question without choosing an answer. That has to reach the server as a refusal,
    // or toren would stay marked as called.
    world.player.Press(Key::Escape);
    EXPECT_TRUE(world.WaitFor([&] { return !isCalled(); }, 10));

    // Goes through the function that the client's scripts use, with the guid written into the
    // script as a plain number.
    world.Run("ServerDataManager.SendMsgInvitePVP(" + world.server.Run("return roleOf('toren').guid") + ")");
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return roleOf('mira').called ~= nil") == "true"; }, 10));
    // Here mira is the one who has invited, so she is the source. A reply of 0 accepts, and a room
    // comes of it.
    ASSERT_EQ(BareClient::Number(toren.Ask("GameMessage_CGReplyInvitePVP", "reply: 0 sourceguid: " + mira), "result"), "0");
    ComeToFight(world, toren, "toren");
    ASSERT_TRUE(world.WaitFor(Chooses, 60));
    toren.Send("GameMessage_CRLeaveRoom", "isActiveQuit: true");
    EXPECT_TRUE(LeaveResult(world));
    EXPECT_TRUE(world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// In the city nobody would see that a rival has come: whoever loses the connection while he waits for one waits no longer.
TEST(Journey, ALostLineEndsTheSearch) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::PVPMainWindow);
    ServerPVPData::SendFightMatching();
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow/cancel"));
    // Calls the server's own handler as if mira had cancelled, though her client has sent nothing.
    // The window must therefore close on the server's word alone.
    world.server.Run("on.GameMessage_CGFightMatchingCancel(roleOf('mira').player)");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("PVPSearchWindow"); })) << "the server may end it, too";
    ServerPVPData::SendFightMatching();
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow/cancel"));
    world.server.Run(
        "roleOf('mira').player:send('GameMessage_GCPreRoomBeInvitedRET', { result = 0, preroomid = 1, playerguid = 2, playername = "
        "'Toren', "
        "preroomdataid = 3401 })");
    // The condition is never met, so this simply lets the game run on for half a second, in which
    // an unwanted window could open.
    world.WaitFor([] { return false; }, 0.5);
    EXPECT_FALSE(Player::Find("ReceivePreRoomInvitationWindow")) << "a team would get in the way of the match";
    world.server.DropAll();
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2") && world.InCity());
    // Connects only after the lines have been dropped, so his own isn't among them.
    BareClient toren(world.server, "toren");
    // If mira's search had outlived her connection, his would be paired with it, and she would
    // have a choice on the server.
    toren.Ask("GameMessage_CGFightMatching", "mode: 2001 matchtype: 30003");
    world.WaitFor([] { return false; }, 1);
    EXPECT_EQ(world.server.Run("return tostring(roleOf('mira').choice)"), "nil");
}

/// Somebody challenges the player while he challenges somebody else. He hears of both.
TEST(Journey, ChallengesCross) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren");
    // Slips a foreign invitation in before the real handler runs, so the client hears from Sylva
    // between its own request and the answer to it. It must not take that message for the answer.
    world.server.Run(R"(
        local invite = on.GameMessage_CGFriendPVPInvite
        function on.GameMessage_CGFriendPVPInvite(player, request)
            player:send('GameMessage_GCFriendPVPInviteRET', { result = 0, invite = false, sourceguid = 1, sourcename = 'Sylva' })
            invite(player, request)
        end)");
    ServerData<ServerPVPData>().SendFriendPVPInvite(std::stoll(world.server.Run("return roleOf('toren').guid")), {});
    EXPECT_TRUE(world.WaitForObject("PVPSearchWindow/cancel"));
}

/// A rival is found, a challenge accepted, or nobody answers, and the player doesn't hear of it: he is asked whether he wants to go
/// there, or needn't wait any more.
TEST(Journey, WhatLeadsToAMatchGetsLost) {
    using Trouble = PracticeServer::Trouble;
    World world("veteran('mira') settings.matching = 0");
    ASSERT_TRUE(EnterCity(world));
    // This is switched for the whole program, not for this world, and is therefore switched back
    // at the end.
    EventSystem::FollowFrames(true);
    BareClient toren(world.server, "toren");
    std::string mira = world.server.Run("return roleOf('mira').guid");
    // Asking isn't enough: the window that waits for a rival must have gone as well.
    auto asksWhetherBack = [&] { return world.WaitForObject("WarningWindow/OKButton2", 40) && !Player::Find("PVPSearchWindow"); };
    world.server.SetTrouble("GameMessage_GCFriendPVPRoomRET", Trouble::Silence, 2);  // both players miss it
    toren.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + mira);
    ASSERT_TRUE(world.WaitForObject("PVPInviteAgreeWindow/agree"));
    world.player.Wait(0.6f);
    ASSERT_TRUE(world.Tap("PVPInviteAgreeWindow/agree"));
    ASSERT_TRUE(asksWhetherBack());
    // Declining to go there has to free the player on the server, too, or the lost room would keep
    // her from the next challenge.
    ASSERT_TRUE(world.Tap("WarningWindow/CancelButton"));
    ASSERT_TRUE(world.WaitFor([&] { return world.server.Run("return tostring(roleOf('mira').room)") == "nil"; }));

    ServerData<ServerPVPData>().SendFriendPVPInvite(std::stoll(world.server.Run("return roleOf('toren').guid")), {});
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow"));
    // The server forgets the invitation without a word, so the client has to find out for itself
    // that no answer will come.
    world.server.Run("roleOf('mira').invited = nil");
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("PVPSearchWindow"); }, 40));

    UIManager::Instance()->GoToPage(WindowPage::PVPMainWindow);
    world.server.SetTrouble("GameMessage_GCMatchingRET", Trouble::Silence);
    // No other client is searching, so the rival has to come from the server itself.
    ServerPVPData::SendFightMatching();
    ASSERT_TRUE(asksWhetherBack());
    // Without a number the trouble lasts for one message: the first attempt to return gets no
    // answer, the second does.
    world.server.SetTrouble("GameMessage_GCReEnterSelectHeroRET", Trouble::Silence);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    ASSERT_TRUE(asksWhetherBack()) << "the way back got lost, too";
    world.player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("WarningWindow/OKButton2"));
    EXPECT_TRUE(world.WaitForObject("PVPChooseHeroWindow/hero1/head", 20));
    EventSystem::FollowFrames(false);
}

/// Where the room is gone, neither who chooses his heroes for a match nor who has accepted a duel waits for ever.
TEST(Journey, NobodyWaitsForARoomThatIsGone) {
    World world("veteran('mira') settings.choosing = 5");
    TimeByFrames time(world.server);
    ASSERT_TRUE(EnterCity(world));
    BareClient toren(world.server, "toren");
    UIManager::Instance()->GoToPage(WindowPage::PVPMainWindow);
    ServerPVPData::SendFightMatching();
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow/cancel"));
    toren.Ask("GameMessage_CGFightMatching", "mode: 2001 matchtype: 30003");
    ASSERT_TRUE(world.WaitForObject("PVPChooseHeroWindow/ready"));
    // The choice is emptied before both roles let go of it, as it can't be reached through them
    // afterwards. Entering a room then does nothing at all, not even refuse, so the client gets no
    // reply and has to give up by itself.
    world.server.Run(R"(
        local mira, toren = roleOf('mira'), roleOf('toren')
        mira.choice.here, mira.choice.left = {}, 1e9
        mira.choice, toren.choice = nil, nil
        function on.GameMessage_CREnterRoom() end)");
    EXPECT_TRUE(world.WaitForObject("MainCityWindow/PlayerInformation", 60));

    // The handler is still the empty one, so the accepted duel, too, leads to a room that doesn't
    // answer.
    toren.Ask("GameMessage_CGFriendPVPInvite", "targetguid: " + world.server.Run("return roleOf('mira').guid"));
    ASSERT_TRUE(world.Tap("PVPInviteAgreeWindow/agree"));
    ASSERT_TRUE(world.WaitForObject("PVPSearchWindow"));
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("PVPSearchWindow"); }, 60));
    EXPECT_TRUE(Player::Find("MainCityWindow/PlayerInformation"));
}

}  // namespace
}  // namespace Orvane
