/*
 * Plays sixty battles from fixed seeds against the Library, with commands picked by chance. Each
 * message from Next() goes to Chance, which answers with sensible and senseless commands through
 * Tell(), while the library's contract gathers faults, rounds and the kinds of message seen. After
 * each battle there must be no fault and an empty log. After all of them both sides must have won
 * often enough and each listed message must have come at least once.
 */
#include <gtest/gtest.h>

#include <random>

#include "battle/library.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

/// Commands as a player might give them, right and wrong ones.
struct Chance {
    Library& library;
    int64_t guid;
    // Seeded with the battle's seed. The standard fixes the engine's numbers, and plain remainders
    // are taken from them, so a seed gives the same choices everywhere.
    std::mt19937 random;

    // count must not be 0. OneIn(2) also serves as a coin for flags.
    bool OneIn(unsigned count) { return random() % count == 0; }

    void Answer(const google::protobuf::Message& message) {
        if (auto* round = dynamic_cast<const GameBattle_RoundStart*>(&message)) Command(*round);
        if (dynamic_cast<const GameBattle_RoundLogic*>(&message) && OneIn(6)) {
            GameBattle_JumpMovie jump;
            jump.set_jumptime(1000);
            library.Tell(guid, jump);
        }
    }

    void Command(const GameBattle_RoundStart& round) {
        if (OneIn(12)) {
            GameBattle_ChangeAI change;
            change.set_playerguid(self);
            // Switches the AI on or off. While it is on for the hero whose turn it is, Command()
            // gives no skill below, until a later throw turns it off.
            change.set_aitype(OneIn(2));
            library.Tell(guid, change);
        }
        if (OneIn(15)) {
            GameBattle_ChangeTimeScale speed;
            speed.set_timeenum(1 + random() % 3);
            library.Tell(guid, speed);
        }
        if (OneIn(15)) {
            GameBattle_JumpAllMovie jump;
            jump.set_jumpall(OneIn(2));
            library.Tell(guid, jump);
        }
        if (OneIn(8)) {
            GameBattle_SetFocus focus;
            // These ranges go past the positions 1 to 17 used below, so 0, 18 and 19 come up too.
            focus.set_focuspos(random() % 20);
            library.Tell(guid, focus);
        }
        if (OneIn(8)) {
            GameBattle_SetAutoSkill choice;
            choice.set_heropos(random() % 8);
            choice.set_autoskillindex(random() % 5);
            library.Tell(guid, choice);
        }
        if (OneIn(8)) {
            GameBattle_AutoUseItem item;
            item.set_index(random() % 3);
            library.Tell(guid, item);
        }
        // Reads the first entry without asking for the size, so each round start must carry one.
        if (round.beastenergy(0) == 100) {
            GameBattle_GodBeastSkill call;
            call.set_heropos(2);
            library.Tell(guid, call);
        }
        const auto& hero = round.hero();
        // Heroes of others and those led by the AI choose for themselves.
        if (hero.owner() != self || hero.aitype() != 0) return;
        // Any skill on anybody, until one fits; the first one on anybody is always among them.
        GameBattle_SelectSkill command;
        command.set_curround(round.curround());
        command.set_heroid(hero.id());
        command.set_heropos(hero.pos());
        for (int slot : {2, 1, 3, 0}) {
            command.set_skillid(hero.skills(slot));
            // Up to twenty throws for each skill, broken off early by a chance of 1 in 40. Nothing
            // here learns whether a command was taken, so more are sent after one that fits.
            for (int i = 0; i < 20 && !OneIn(40); ++i) {
                command.set_targetpos(1 + static_cast<int>(random() % 17));
                library.Tell(guid, command);
            }
        }
        // The throws above may miss every fitting pair; this goes through all skills on all 17
        // positions, so the battle can't stall for want of a command.
        for (int pos = 1; pos <= 17; ++pos) {
            command.set_targetpos(pos);
            for (int skill : hero.skills()) {
                command.set_skillid(skill);
                library.Tell(guid, command);
            }
        }
        // The command is used again as the loops left it, so the item is aimed at position 17.
        if (round.itemlist_size() && round.itemlist(0) > 0) {
            command.set_skillid(30101);
            command.set_useitemindex(1);
            library.Tell(guid, command);
        }
    }
};

// Compared with an empty text, this shows all faults at once when a check fails.
std::string Join(const std::vector<std::string>& lines) {
    std::string text;
    for (const auto& line : lines) text += line + "\n";
    return text;
}

TEST(BattleRules, ChancePlays) {
    Library library;
    std::set<int> seen;
    int won = 0, lost = 0;
    for (unsigned seed = 1; seed <= 60; ++seed) {
        SCOPED_TRACE(fmt::format("seed {}", seed));
        // Must come before Begin(), so that the last battle's end, faults and rounds don't count
        // for this one.
        library.contract.NewBattle();
        // seed % 3 gives each of the three kinds 0, 1 and 2 twenty battles.
        int64_t guid = library.Begin(seed, static_cast<int>(seed % 3));
        Chance chance{library, guid, std::mt19937(seed)};
        GameBattle_Start start;
        start.set_guid(guid);
        while (!library.contract.ended) {
            MessagePtr message = library.Next(guid);
            ASSERT_TRUE(message) << "nothing comes after round " << library.contract.rounds << "\n" << library.Log();
            // The battle waits for this answer to its first message; it goes out before any
            // command.
            if (MessageId(*message) == 5001) library.Tell(guid, start);
            chance.Answer(*message);
            // Stops a battle that never finds an end.
            ASSERT_LT(library.contract.rounds, 2000);
        }
        (library.contract.winner == 1 ? won : lost)++;
        // merge() moves the new ids out of the contract's set, so that set is not complete
        // afterwards.
        seen.merge(library.contract.seen);
        ASSERT_EQ(Join(library.contract.faults), "");
        ASSERT_EQ(library.Log(), "");
        library.host.Call("Battle_DestoryRoom", guid);
    }
    // Out of sixty. Were one side to win nearly always, the other ending would hardly be tried.
    EXPECT_GT(won, 8);
    EXPECT_GT(lost, 8);
    for (int id : {5001, 5005, 5006, 5007, 5008, 5009, 5011, 5015, 5018, 5021, 5026, 5501, 5503, 5504, 5505, 5506, 5507, 5508, 5509, 5512, 5514, 5515,
                   5516, 5517, 5518, 5519, 5520, 5521})
        EXPECT_TRUE(seen.contains(id)) << MessageName(id) << " never came";
}

}  // namespace
}  // namespace Orvane
