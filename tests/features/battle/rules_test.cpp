/*
 * Plays whole battles against the rules library and checks that it keeps its contract whatever a
 * player sends. Play takes the library's messages one by one and hands each to Chance, which
 * answers with random commands drawn from a seeded generator. Meanwhile the library's contract
 * gathers rounds, faults, message kinds and the winner, so it has to be reset with NewBattle
 * before each battle. One test uses fixture rules, the other the game's own tables.
 */
#include <gtest/gtest.h>

#include <random>

#include "data/battle_setup.h"
#include "data/hero/hero_tables.h"
#include "data/level/level_table.h"
#include "features/battle/library.h"
#include "platform/content.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

/// Commands as a player might give them, right and wrong ones.
struct Chance {
    Library& library;
    int64_t guid;
    std::mt19937 random;

    // True about once in count calls. Every call draws a number, so adding or moving one changes
    // all later choices of that seed.
    bool OneIn(unsigned count) { return random() % count == 0; }

    // Gets each message that Play takes. A round's opening leads to commands, and about one logic
    // message in six to a jump in its movie.
    void Answer(const google::protobuf::Message& message) {
        if (auto* round = dynamic_cast<const GameBattle_RoundStart*>(&message)) Command(*round);
        if (dynamic_cast<const GameBattle_RoundLogic*>(&message) && OneIn(6)) {
            GameBattle_JumpMovie jump;
            jump.set_jumptime(1000);
            library.Tell(guid, jump);
        }
    }

    void Command(const GameBattle_RoundStart& round) {
        // Read before any command goes out, because the change below can still hand the hero over
        // to the player within this turn.
        bool chooses = round.hero().aitype() == 0;
        if (OneIn(12)) {
            GameBattle_ChangeAI change;
            change.set_playerguid(self);
            change.set_aitype(OneIn(2));
            library.Tell(guid, change);
            chooses |= change.aitype() == 0;  // whoever takes over while the turn opens has to choose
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
        if (round.beastenergy(0) == 100) {
            GameBattle_GodBeastSkill call;
            call.set_heropos(2);
            library.Tell(guid, call);
        }
        const auto& hero = round.hero();
        // Other owners' heroes and those on automatic get no skill commands; what was sent above
        // went out regardless of whose turn it is.
        if (hero.owner() != self || !chooses) return;
        // Any skill on anybody, until one fits; the first one on anybody is always among them.
        GameBattle_SelectSkill command;
        command.set_curround(round.curround());
        command.set_heroid(hero.id());
        command.set_heropos(hero.pos());
        // Up to twenty guesses for each slot, with a chance of one in forty before each to go on
        // to the next slot. Nothing looks whether a command was taken, so the library also gets
        // commands that come too late.
        for (int slot : {2, 1, 3, 0}) {
            command.set_skillid(hero.skills(slot));
            for (int i = 0; i < 20 && !OneIn(40); ++i) {
                command.set_targetpos(1 + static_cast<int>(random() % 17));
                library.Tell(guid, command);
            }
        }
        // Guesses can miss every target that fits, so all 17 positions are now tried with each
        // skill. Without this pass a turn could be left with no valid choice.
        for (int pos = 1; pos <= 17; ++pos) {
            command.set_targetpos(pos);
            for (int skill : hero.skills()) {
                command.set_skillid(skill);
                library.Tell(guid, command);
            }
        }
        if (round.itemlist_size() && round.itemlist(0) > 0) {
            command.set_skillid(30101);
            command.set_useitemindex(1);
            library.Tell(guid, command);
        }
    }
};

// One text instead of a list, so that a failed comparison with the empty string prints every fault
// on its own line.
std::string Join(const std::vector<std::string>& lines) {
    std::string text;
    for (const auto& line : lines) text += line + "\n";
    return text;
}

/// Plays a battle to its end, and gives the winning side.
int Play(Library& library, int64_t guid, unsigned seed) {
    // The commands depend on nothing but this seed and the messages, so the seed in a failure's
    // trace is enough to play the same battle again.
    Chance chance{library, guid, std::mt19937(seed)};
    GameBattle_Start start;
    start.set_guid(guid);
    // The limit of 2000 rounds turns a battle that never ends into a failure below instead of a
    // test that hangs.
    while (!library.contract.ended && library.contract.rounds < 2000) {
        MessagePtr message = library.Next(guid);
        EXPECT_TRUE(message) << "nothing comes after round " << library.contract.rounds;
        if (!message) break;
        // The battle goes on only after this answer to its loading message, so it is sent before
        // chance gets to see the message.
        if (MessageId(*message) == 5001) library.Tell(guid, start);
        chance.Answer(*message);
    }
    EXPECT_TRUE(library.contract.ended);
    EXPECT_EQ(Join(library.contract.faults), "");
    EXPECT_EQ(library.Log(), "");
    // The callers play many battles with one library, so each room is closed before the next one
    // opens.
    library.host.Call("Battle_DestoryRoom", guid);
    return library.contract.winner;
}

TEST(BattleRules, ChancePlays) {
    Library library;
    library.TakeFixture();
    std::set<int> seen;
    std::map<int, int> won;
    // Stops at the first seed that fails, since later battles would only bury its messages.
    for (unsigned seed = 1; seed <= 60 && !HasFailure(); ++seed) {
        SCOPED_TRACE(fmt::format("seed {}", seed));
        library.contract.NewBattle();
        ++won[Play(library, library.Begin(seed, static_cast<int>(seed % 3)), seed)];
        // Collects the kinds of messages over all battles, as a single battle needn't bring every
        // one of them.
        seen.merge(library.contract.seen);
    }
    // Each side has to win at least 9 of the 60 battles; a lopsided result would mean that one
    // side hardly gets to act.
    EXPECT_GT(won[1], 8);
    EXPECT_GT(won[2], 8);
    for (int id : {5001, 5005, 5006, 5007, 5008, 5009, 5011, 5015, 5018, 5021, 5026, 5501, 5503, 5504,
                   5505, 5506, 5507, 5508, 5509, 5512, 5514, 5515, 5516, 5517, 5518, 5519, 5520, 5521})
        EXPECT_TRUE(seen.contains(id)) << MessageName(id) << " never came";
}

/// The game's own enemies, every third group of them, against heroes of the game that chance picks.
TEST(BattleRules, TheGamesLevelsCanBePlayed) {
    Tables tables([](const std::string& file) { return ContentSource::Current().Read("GameData/Subdir_CN/" + file); });
    Library library;
    GameBattle_InitSkill rules;
    GameBattle_InitSummoned summoned;
    InitBattleRules(rules, summoned);
    // The rules go to guid 0, before any room exists, and serve all the battles that follow.
    library.Tell(0, rules);
    library.Tell(0, summoned);

    std::map<int, std::vector<const HeroMainTableData*>> kinds;
    for (const auto& row : Tables::Get<HeroDataSet>().heroMainlist) kinds[row.heroType].push_back(&row);
    unsigned seed = 0;
    std::set<int> fought;
    for (const auto& level : Tables::Get<LevelDataSet>().GetLevelInfo()) {
        // The set holds the groups met so far, and only a new one that brings its size to a
        // multiple of three is played: the 3rd, 6th, 9th and so on. Levels that share a group
        // count once.
        if (HasFailure() || !fought.insert(level.battleGroup).second || fought.size() % 3) continue;
        SCOPED_TRACE(fmt::format("level {}, seed {}", level.id, ++seed));
        std::mt19937 random(seed);
        int64_t guid = library.Room(seed);
        GameBattle_Init init;
        InitBattleLevelData(init, level.id);
        init.set_guid(guid);
        init.set_libtype(1);
        for (int pos = 1; pos <= 6; ++pos) {
            // Position 1 takes a hero of type 1, position 2 one of type 3, and positions 3 to 6
            // take type 2.
            const auto& choice = kinds[pos == 1 ? 1 : pos == 2 ? 3 : 2];
            const HeroMainTableData& row = *choice[random() % choice.size()];
            auto& unit = *init.add_heros();
            unit.set_pos(pos);
            InitBattleHeroFromData(unit, row.id, 0);
            unit.set_owner(self);
            for (auto* attribute : {unit.mutable_attrinit()->mutable_maxhp(), unit.mutable_attrinit()->mutable_attack()})
                attribute->set_baseval(pos == 1 ? 3000 : 1000);
            unit.mutable_attrinit()->mutable_attack()->set_baseval(200);
            // Speeds from 90 to 129 let the order of turns differ between battles.
            unit.mutable_attrinit()->mutable_speed()->set_baseval(static_cast<float>(90 + random() % 40));
        }
        library.contract.NewBattle();
        library.Tell(guid, init);
        Play(library, guid, seed);
    }
    // Guards against a loop that skips everything: a fourth battle needs at least twelve different
    // groups in the table.
    EXPECT_GT(seed, 3u);
}

}  // namespace
}  // namespace Orvane
