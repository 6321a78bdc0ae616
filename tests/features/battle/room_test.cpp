/*
 * Fights battles on a practice server with players that are little more than a connection and a
 * contract. The tests move the rooms' time with Pass, and then a Fighter's Listen empties its
 * connection and lets Take answer: loading is confirmed at once, and a turn of its own hero brings
 * commands. What breaks the contract or lands in the log is gathered by Faults. The tests cover a
 * duel with a lost connection, a level that can't be won by claim, and the first levels on
 * automatic play.
 */
#include <gtest/gtest.h>

#include "data/battle_setup.h"
#include "data/table.h"
#include "platform/content.h"
#include "protocol/battle.pb.h"
#include "protocol/pvp.pb.h"
#include "protocol/room.pb.h"
#include "support/bare_client.h"
#include "support/battle_contract.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

/// A player without a client: loads at once, and uses what fits.
struct Fighter {
    PracticeServer& server;
    std::string name;
    BareClient client{server, name};
    int64_t guid = std::stoll(server.Run("return roleOf('" + name + "').guid"));
    BattleContract contract;
    int64_t room = 0;
    int turns = 0, victories = 0, defeats = 0;

    Fighter(PracticeServer& server, const std::string& name) : server(server), name(name) {
        Tables tables([](const std::string& file) { return ContentSource::Current().Read("GameData/Subdir_CN/" + file); });
        GameBattle_InitSkill rules;
        GameBattle_InitSummoned summoned;
        InitBattleRules(rules, summoned);
        contract.Sent(rules);
    }

    void Enter(int64_t roomGuid) {
        room = roomGuid;
        client.Send("GameMessage_CREnterRoom", fmt::format("playerguid: {} roomguid: {}", guid, room));
    }

    /// Takes what has come, up to now.
    void Listen() {
        // The answer to this, message 1048, comes after whatever was on its way already, so
        // reading up to it empties the line without waiting for more.
        client.Send("GameMessage_CGLagTest", "time: 1");
        for (MessagePtr next = client.Receive(); next && MessageId(*next) != 1048; next = client.Receive()) Take(*next);
        client.heard.clear();
    }

    void Take(const google::protobuf::Message& message) {
        int id = MessageId(message);
        if (id >= 5000) contract.Received(message);
        if (id == 5001) client.Send("GameMessage_CRLoadComplete", "dummy: 1");
        if (auto* round = dynamic_cast<const GameBattle_RoundStart*>(&message)) Command(*round);
        // Here 0 in succeed counts as a victory and any other value as a defeat.
        if (auto* result = dynamic_cast<const GameMessage::GameMessage_GCFriendPVPResultRET*>(&message))
            (result->succeed() == 0 ? victories : defeats)++;
    }

    void Command(const GameBattle_RoundStart& round) {
        if (round.hero().owner() != guid || round.hero().aitype() != 0) return;
        ++turns;
        // The first skill is offered to positions 1 to 17 in turn, so the Fighter needn't know
        // whom it can hit; the server has to sort out what doesn't fit. The 17 commands count as
        // one turn.
        for (int pos = 1; pos <= 17; ++pos)
            client.Send("GameBattle_SelectSkill",
                        fmt::format("curRound: {} heroId: {} heroPos: {} skillId: {} targetPos: {}", round.curround(), round.hero().id(),
                                    round.hero().pos(), round.hero().skills(0), pos));
    }
};

struct BattleRooms : testing::Test {
    LogCapture log;
    PracticeServer server;
    BattleRooms() { server.Run("settings.roomsWait = true"); }

    int64_t Number(const std::string& code) {
        // An empty answer means that the script gave no number: the test is marked as failed with
        // the last log line and goes on with 0, as stoll would throw.
        std::string number = server.Run(code);
        EXPECT_NE(number, "") << (log.lines.empty() ? "" : log.lines.back());
        return number.empty() ? 0 : std::stoll(number);
    }
    void Pass(double seconds) { server.Run(fmt::format("advanceRooms({})", seconds)); }
    std::string Faults(const Fighter& fighter) const {
        std::string text;
        for (const auto* lines : {&fighter.contract.faults, &log.lines})
            for (const auto& line : *lines) text += line + "\n";
        return text;
    }
};

TEST_F(BattleRooms, TwoPlayersFightToTheEndThoughOneLosesItsConnection) {
    Fighter mira(server, "mira"), toren(server, "toren");
    mira.client.Ask("GameMessage_CGFriendPVPInvite", fmt::format("targetguid: {}", toren.guid));
    toren.client.Ask("GameMessage_CGFriendPVPAgree", fmt::format("sourceguid: {} reply: 0", mira.guid));
    int64_t room = Number("return roleOf('mira').room.guid");
    mira.Enter(room);
    toren.Enter(room);
    bool cut = false;
    // 60000 steps of 0.1 seconds limit the duel to 6000 seconds, or 100 minutes, of battle.
    for (int step = 0; step < 60000 && !mira.contract.ended; ++step) {
        Pass(0.1);
        mira.Listen();
        toren.Listen();
        if (!cut && toren.contract.rounds > 10) {
            cut = true;
            toren.client.Reconnect(server);
            // The contract isn't started anew, so what comes after the return must carry on from
            // what toren had seen before.
            toren.client.Send("GameMessage_CRReEnterRoom", fmt::format("roomguid: {}", room));
        }
        ASSERT_EQ(Faults(mira), "") << "mira, step " << step;
        ASSERT_EQ(Faults(toren), "") << "toren, step " << step;
    }
    EXPECT_TRUE(cut);
    EXPECT_TRUE(mira.contract.ended && toren.contract.ended) << mira.contract.rounds << " rounds";
    EXPECT_GT(mira.turns, 3);
    EXPECT_GT(toren.turns, 3);
    // The results may arrive behind the battle's end, where the loop has already stopped.
    mira.Listen();
    toren.Listen();
    EXPECT_EQ(mira.victories + toren.victories, 1);
    EXPECT_EQ(mira.defeats + toren.defeats, 1);
    EXPECT_EQ(mira.victories, mira.contract.winner == 1);
}

TEST_F(BattleRooms, ALevelIsWonByItsRulesAlone) {
    Fighter mira(server, "mira");
    auto begin = [&] {
        // The parentheses around startRoom cut its results to the first, so that one number comes
        // back. The list ended is emptied, which lets the second battle count from 1 again.
        return Number(R"(
            ended = {}
            local role = roleOf('mira')
            return (startRoom { type = 3, level = tables.LevelData.levelInfoList.rows[1], players = { role }, teams = { role.teams[1] },
                finished = function(_, victory, stat) ended[#ended + 1] = { victory = victory, stat = stat } end }))");
    };
    auto play = [&](double seconds) {
        for (double played = 0; played < seconds && !mira.contract.ended; played += 0.1) {
            Pass(0.1);
            mira.Listen();
        }
        EXPECT_EQ(Faults(mira), "");
    };
    mira.Enter(begin());
    play(10);
    mira.client.Send("GameBattle_ForceEndBattle", "isWin: true");
    play(1);
    EXPECT_FALSE(mira.contract.ended);  // nobody wins by saying so
    play(600);
    EXPECT_EQ(server.Run("return #ended"), "1");
    EXPECT_EQ(server.Run("return ended[1].victory"), mira.contract.winner == 1 ? "true" : "false");
    EXPECT_EQ(server.Run("return #ended[1].stat.playerStats"), "1");

    mira.contract.NewBattle();
    mira.Enter(begin());
    play(5);
    mira.client.Send("GameMessage_CRLeaveRoom", "playerguid: 0 isClientBattle: false isActiveQuit: true");
    mira.Listen();
    // The number of endings and the outcome are joined into one string, so "1false" means ended
    // once, and lost.
    EXPECT_EQ(server.Run("return #ended .. tostring(ended[1].victory)"), "1false") << "who gives up has lost";
}

// The story as a newcomer plays it, who leaves everything to automatic play.
TEST_F(BattleRooms, NewcomersGetThroughTheFirstBattles) {
    Fighter mira(server, "mira");
    // Plays without the client: a stub takes the messages, and the player is set to loaded and
    // automatic by hand. The 600 steps of one second are the ten minutes of the assertion. The
    // seed is set once, so the three calls below share one row of random numbers, and changing
    // their order or counts changes the battles.
    server.Run(R"(
        math.randomseed(7)
        function timesWon(level, times)
            local role, victories = roleOf('mira'), 0
            role.player = { open = true, send = function() end }
            for _ = 1, times do
                startRoom { type = 0, level = tables.LevelData.levelInfoList[level], players = { role }, teams = { role.teams[1] },
                    finished = function(_, victory) victories = victories + (victory and 1 or 0) end }
                local player = role.room.battle.players[role.guid]
                player.away, player.loaded, player.auto = false, true, true
                for _ = 1, 600 do
                    if not role.room then break end
                    advanceRooms(1)
                end
                assert(not role.room, 'a battle of ten minutes')
            end
            return victories
        end)");
    EXPECT_EQ(Number("return timesWon(101, 8)"), 8);
    EXPECT_EQ(Number("return timesWon(102, 8)"), 8);
    EXPECT_GE(Number("return timesWon(103, 16)"), 8);  // the chapter's last battle may be lost, but not as a rule
    // The first line is read after a failed check alone, when there is one to show.
    EXPECT_TRUE(log.lines.empty()) << log.lines[0];
}

}  // namespace
}  // namespace Orvane
