/*
 * Plays battles with random commands and checks that the field keeps showing what the library has
 * computed. Chance is called whenever the waiting condition is tested, acts at most once a turn
 * and draws its choices from the generator that also picked the heroes, so a seed repeats the
 * battle. Two smaller tests look at the game's time scale and at the moment when a player takes
 * over from automatic play.
 */
#include <cmath>

#include "battle_world.h"
#include "data/skill/skill_table.h"
#include "engine/script/script_host.h"

namespace Orvane {
namespace {

using namespace GameBattleMsg;

/// Somebody who taps whatever can be tapped, and now and then changes his mind about speed and automatic play.
struct Chance {
    std::mt19937& random;
    BattleWorld& world;
    int commanded = 0;  ///< the turn that he has given a command in
    int ignored = 0;    ///< commands that were offered, and not taken

    bool OneIn(unsigned count) { return random() % count == 0; }

    void Play(ModBattle& battle) {
        Turn& turn = *battle.turn;
        const GameBattle_RoundStart* round = battle.GetCurRoundInfo();
        // The caller comes by in each frame, so this lets a turn through just once, and not before
        // its phase is RoundStart.
        if (!round || battle.IsRoomEnd() || battle.replay->CurState() != Replay::Phase::RoundStart || commanded == round->curround())
            return;
        commanded = round->curround();
        world.CompareEnergy(*round);
        // Automatic play is switched on in about one turn of 30 (1/10 * 1/3) and off in one of 15
        // (1/10 * 2/3).
        if (OneIn(10)) turn.SetAuto(OneIn(3));
        if (OneIn(10)) turn.ChangeTimeScale(OneIn(2) ? BattleSpeedType::BattleSpeed_1 : BattleSpeedType::BattleSpeed_2);
        if (OneIn(15)) turn.JumpAllMovie(OneIn(2));
        if (OneIn(6)) turn.SetFocus(FieldPosition(13 + static_cast<int>(random() % 4)));
        int whose = 3 + static_cast<int>(random() % 4), which = static_cast<int>(random() % 5);
        if (OneIn(8)) turn.SetAutoSkill(FieldPosition(whose), which);
        if (round->beastenergy_size() && round->beastenergy(0) >= round->beastenergymax(0)) turn.OnGodBeastSkill();
        if (turn.IsAuto() || !turn.IsChoosing()) return;
        std::vector<int> usable;
        for (int skill : round->hero().skills())
            if (turn.CanUse(skill)) usable.push_back(skill);
        std::ranges::shuffle(usable, random);
        for (int skill : usable) {
            // Choosing a skill makes the field mark whom it can be used on. One that marks nobody
            // is passed over for the next; if none marks anybody, the turn is left without a
            // target.
            turn.SelectSkill(skill);
            std::vector<FieldPosition> marked;
            for (const auto& unit : battle.field->Avatars())
                if (unit->look.IsMarkedAsTarget()) marked.push_back(unit->pos);
            if (!marked.empty()) return turn.SelectTarget(marked[random() % marked.size()]);
        }
    }
};

/// What the field shows is what the library says, whatever the player does.
TEST(Battle, ChancePlays) {
    BattleWorld world;
    std::vector<const LevelInfoData*> levels;
    for (const auto& level : Tables::Get<LevelDataSet>().GetLevelInfo())
        if (Tables::Get<LevelDataSet>().GetBattleGroup(level.battleGroup)) levels.push_back(&level);
    ASSERT_FALSE(levels.empty());
    // The eight battles share one world, so what a battle leaves behind is tested too. The first
    // that fails ends the loop, as its differences aren't cleared and would be reported again.
    for (unsigned seed = 1; seed <= 8 && !HasFailure(); ++seed) {
        std::mt19937 random(seed);
        // Seeds 4 and 8 play without a level, so that Begin draws both teams.
        const LevelInfoData* level = seed % 4 ? levels[random() % levels.size()] : nullptr;
        SCOPED_TRACE(fmt::format("seed {}, level {}", seed, level ? level->id : 0));
        world.Begin(level, random);
        Chance chance{random, world};
        bool ended = world.WaitFor(
            [&] {
                ModBattle* battle = ModBattle::Current();
                if (battle) chance.Play(*battle);
                return battle && battle->IsRoomEnd() && world.contract.ended;
            },
            3000);
        EXPECT_TRUE(ended) << "stuck in round " << world.contract.rounds;
        EXPECT_EQ(world.differences, "");
        for (const std::string& fault : world.contract.faults) ADD_FAILURE() << fault;
        for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
        world.log.lines.clear();
    }
    // One turn in twenty may be cut: 200 turns allow 10 cuts, and an eleventh fails.
    EXPECT_LE(world.cuts * 20, world.turns) << "turns end before they have been shown:\n" << world.cutShort;
}

/// Every message of a battle may say how fast it goes, and one that doesn't isn't meant to end the game's time.
TEST(Battle, NoSpeedStopsTheGame) {
    BattleWorld world;
    std::mt19937 random(1);
    world.Begin(nullptr, random);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    // Not-a-number is tried as well, because it slips through ordinary comparisons such as speed
    // <= 0.
    for (float speed : {0.f, -1.f, std::nanf("")}) {
        ModBattle::Current()->SetBaseTimeScale(speed);
        EXPECT_EQ(Clock::TimeScale(), 1) << speed;
    }
}

/// Heroes who fight by themselves wait as soon as their player wants to choose, even in the turn that is just opening. And he
/// chooses by how things stand after the opening.
TEST(Battle, WhoEndsAutomaticPlayChoosesInTheTurnThatOpens) {
    BattleWorld world;
    std::mt19937 random(3);
    world.Begin(nullptr, random);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    ModBattle& battle = *ModBattle::Current();
    battle.turn->SetAuto(true);
    auto opens = [&] {
        const GameBattle_RoundStart* round = battle.GetCurRoundInfo();
        // Catches the turn of an own hero on automatic play before it reaches RoundStart and while
        // it has no logic yet. God beasts and heroes with a state are passed over, as the checks
        // below need one who gets to choose.
        return round && !battle.GetCurRoundLogic() && battle.replay->CurState() < Replay::Phase::RoundStart &&
               round->hero().aitype() == 1 && round->hero().owner() == SelfGuid() && !FieldPosition(round->hero().pos()).IsGodBeast() &&
               round->hero().herostate().empty();
    };
    ASSERT_TRUE(world.WaitFor(opens, 300));
    battle.turn->SetAuto(false);
    int turn = battle.GetCurRoundInfo()->curround();
    ASSERT_TRUE(world.WaitFor([&] { return battle.replay->CurState() == Replay::Phase::RoundStart; }, 10));
    EXPECT_TRUE(battle.turn->IsChoosing());
    EXPECT_GT(battle.turn->CurSelectSkill(), 0);
    // The condition can't come true, so this simply lets four seconds pass, in which the turn must
    // stay the same and still wait for a choice.
    world.WaitFor([] { return false; }, 4);
    EXPECT_EQ(battle.GetCurRoundInfo()->curround(), turn);
    EXPECT_TRUE(battle.turn->IsChoosing()) << "he acts by himself";

    const auto& skills = Tables::Get<SkillDataSet>().skillList;
    auto healthy = std::ranges::find_if(skills, [](const SkillTableData& skill) { return skill.hpState < 0 && skill.skillcondition == 0; });
    ASSERT_NE(healthy, skills.end());
    GameBattle_RoundStart& round = *battle.GetCurRoundInfo();
    round.mutable_hero()->set_skills(0, healthy->id);
    round.set_nospcheck(true);
    // The hit points are changed on the field's unit and not in the round's message, since CanUse
    // has to go by how he stands now. Between the two checks nothing else changes, so they alone
    // turn the answer.
    auto& attr = *battle.field->GetAvatarByPos(round.hero().pos())->BattleHeroInfo().mutable_attr();
    attr.set_hp(attr.maxhp());
    EXPECT_TRUE(battle.turn->CanUse(healthy->id));
    attr.set_hp(1);
    EXPECT_FALSE(battle.turn->CanUse(healthy->id)) << "the opening has burnt him";
}

}  // namespace
}  // namespace Orvane
