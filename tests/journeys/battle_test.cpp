/*
 * Plays battles from the city to their end and checks both the battle's state and the things on
 * the screen. Lua rules run through ScriptHost bend hit points and sp, so that rare events come up
 * within one battle. They reach the battle through a Lua global that KnowTheBattle arranges, which
 * therefore has to run before the level is entered. In the long battle the Sights are looked at
 * from inside the wait predicate, so their pictures are taken while a turn is still playing. Lines
 * found in the world's log at the end of a test become failures.
 */
#include <gtest/gtest.h>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/field/camera_z.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "data/server_data_manager.h"
#include "engine/script/script_host.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "support/battle_steps.h"
#include "support/world.h"
#include "toolkit/button.h"

namespace Orvane {
namespace {

/// A word with the rules about the battle that runs: "battle.units[6].hp = 1".
void Rule(const std::string& words) {
    EXPECT_TRUE(ScriptHost::Instance()->Run(words, "rule"));
}
// Wraps Battle.New so that a battle made afterwards is also kept in the global `battle`. There is
// no `local` before that name on purpose: later rules run as chunks of their own and couldn't see
// a local. A battle that was made before this call isn't caught.
void KnowTheBattle() {
    Rule("local Battle = require 'BattleLib/Battle' local new = Battle.New Battle.New = function(...) battle = new(...) return battle end");
}
// Gives the living units of side 2 exactly `hp` hit points. MaxHp only grows: with 4000 a base of
// 2500 becomes 4000, with 1 it stays 2500. The hit points are written after Refresh, so that the
// wanted value is the one that stands. Units at 0 are passed over, as this must not bring them
// back.
void SetEnemies(int hp) {
    Rule("for _, unit in battle:Each(2) do if unit.hp > 0 then unit.base.MaxHp = math.max(unit.base.MaxHp, " + std::to_string(hp) +
         ") battle:Refresh(unit) unit.hp = " + std::to_string(hp) + " end end");
}

/// Between the pictures the screen is small: most of a battle isn't about drawing.
void PlaySmall(World& world) {
    world.screen.Resize(320, 180);
    // The tests also call this in the city before a level is entered, when there may be no main
    // camera yet. Pictures makes no such check and needs a camera.
    if (CameraZ* camera = CameraZ::Main()) camera->ResetView();
    world.player.Wait(2 * Player::frame);
}

/// The same moment on a tablet, a long phone and the usual screen.
void Pictures(World& world, const std::string& name) {
    // The usual shape comes last and adds nothing to the name: "1-choice" gives
    // "hud-1-choice-4-3", "hud-1-choice-20-9" and "hud-1-choice".
    for (auto [shape, width, height] : {std::tuple("-4-3", 960, 720), std::tuple("-20-9", 1600, 720), std::tuple("", 1280, 720)}) {
        world.screen.Resize(width, height);
        CameraZ::Main()->ResetView();
        world.player.Wait(2 * Player::frame);
        world.player.Picture("hud-" + name + shape);
    }
    PlaySmall(world);
}

// True just while the replay is in its skill phase, so it has to be polled and can be missed. The
// last two digits of a skill's id don't count: 6010300 to 6010399 all belong to group 60103.
// Without a battle or a current round logic the answer is false.
bool Uses(int skillGroup) {
    ModBattle* battle = ModBattle::Current();
    const auto* logic = battle ? battle->GetCurRoundLogic() : nullptr;
    return logic && battle->replay->CurState() == Replay::Phase::RoundSkillLogic && logic->skillid() / 100 == skillGroup;
}

/// What a battle should have shown before it ends. Each leaves a picture, so long after it began.
struct Sight {
    std::string name;
    std::function<bool()> shows;
    float after;
    // The time when `shows` first held. 0 also means that it hasn't happened yet.
    double since = 0;
    bool seen = false;

    // Meant to be called at each poll. Once `shows` has held it isn't asked again, so the picture
    // is due even if the thing is gone by then. With `after` 0.5 and a start at 12.0, the first
    // look from 12.5 on takes the pictures, and `seen` keeps it from happening twice.
    void Look(World& world) {
        if (seen || (since == 0 && !shows())) return;
        if (since == 0) since = Clock::Now();
        if (Clock::Now() - since < after) return;
        seen = true;
        Pictures(world, name);
    }
};

// Null without a battle, so it can be polled while one is still loading or already gone.
Avatar* At(int pos) {
    return ModBattle::Current() ? ModBattle::Current()->field->GetAvatarByPos(pos) : nullptr;
}

/// Three waves by hand, with all that a battle can show.
TEST(Journey, Battle) {
    World world("veteran('mira') roleOf('mira').teams[1].heroes[5] = hero('mira', 6010, 3, 10)");
    ASSERT_TRUE(EnterCity(world));
    constexpr int level = 103;
    KnowTheBattle();
    PlaySmall(world);
    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    EventSystem::FollowFrames(true);
    SetEnemies(4000);
    world.player.Wait(1.8f);
    Pictures(world, "1-choice");
    world.player.Hold(Player::Find("Skill02"), 0.8f);

    // Outside the list because the revival's condition needs a memory between polls and captures
    // this by reference.
    bool fell = false;
    std::vector<Sight> sights{{"2-god-beast", [] { return Player::Find("drake_left") != nullptr; }, 0.6f},
                              {"3-ultimate", [] { return Player::Find("PlaySpinAnim") != nullptr; }, 0.5f},
                              {"4-ultimate-strikes", [] { return Uses(60103); }, 3.1f},
                              {"5-heal", [] { return Uses(40102); }, 1.1f},
                              {"6-revival",
                               [&] {
                                   // The unit is alive when the battle begins, so "not dead" alone
                                   // would hold at the first poll. Only a death that was seen
                                   // earlier makes it a revival.
                                   fell |= At(6) && At(6)->IsDead();
                                   return fell && At(6) && !At(6)->IsDead();
                               },
                               0.5f},
                              {"7-boss", [] { return At(14) && At(14)->BattleHeroInfo().isboss() && Chooses(); }, 0.4f},
                              {"8-summon", [] { return At(17) != nullptr; }, 0.8f},
                              {"9-transformed", [] { return At(14) && At(14)->BattleHeroInfo().id() == 9031 && Chooses(); }, 0.3f}};
    // Says whether the sights from index `from` up to but without `to` have been pictured. Indices
    // start at 0 while the names start at 2: seen(0, 5) covers "2-god-beast" to "6-revival",
    // seen(6, 7) just "8-summon", and seen(7, 8) just "9-transformed".
    auto seen = [&](size_t from, size_t to) {
        return std::all_of(sights.begin() + static_cast<long>(from), sights.begin() + static_cast<long>(to),
                           [](const Sight& one) { return one.seen; });
    };
    // The predicate of the wait below. Looking at the sights here, before the answer, catches what
    // appears between two choices; after the last look it stops at a choice or at the battle's
    // end.
    auto next = [&] {
        for (Sight& sight : sights) sight.Look(world);
        return Over() || Chooses();
    };
    EXPECT_TRUE(world.player.Tap("SummonSkillButton"));
    int turns = 0, wave = 1;
    // Over is asked before the count, so a finished battle adds no turn. The loop also ends when
    // 60 pass without a choice, or after 79 played turns; the assertion behind it tells these
    // cases from a real end.
    while (world.WaitFor(next, 60) && !Over() && ++turns < 80) {
        // New enemies come with their own hit points, so they are set again when the wave changes.
        // Those of the second wave get 1 because no sight is waited for there; the third wave gets
        // 4000 to last until its sights are pictured.
        if (int now = ModBattle::Current()->CurStage(); now != wave) SetEnemies((wave = now) == 2 ? 1 : 4000);
        // With sp filled up at each choice, its cost is no reason for a skill to be missing.
        Rule("battle.teams[1].sp = battle.teams[1].spMax");
        // Places below 6 are healed at each choice so that the team lasts. Place 6 is left out,
        // since it has to fall for the revival, and the dead stay dead, since raising them here
        // would fake it.
        Rule("for pos, unit in battle:Each(1) do if unit.hp > 0 and pos < 6 then unit.hp = unit.attr.MaxHp end end");
        if (turns == 2) Rule("battle.units[6].hp = 1");  // and somebody strikes whom the team has to bring back
        // The first wave may end only when its five sights are pictured; until then its enemies
        // keep what they have left.
        if (wave == 1 && seen(0, 5)) SetEnemies(1);
        // Once the summon is pictured the boss is set to 1900 at each choice, until his
        // transformation is pictured as well. The order matters: the rule doesn't touch him while
        // the summon is still to be seen.
        if (wave == 3 && seen(6, 7) && !seen(7, 8)) Rule("battle.units[14].hp = 1900");
        // From now on nothing more is to be shown, and the battle may end.
        if (wave == 3 && seen(5, 8)) SetEnemies(1);
        EXPECT_TRUE(Act(world, {3, 2, 4, 1})) << "no skill can be used";
    }
    ASSERT_TRUE(ModBattle::Current() && ModBattle::Current()->IsRoomEnd()) << "after " << turns << " turns, in wave " << wave;
    EXPECT_TRUE(ModBattle::Current()->IsWin());
    for (const Sight& sight : sights) EXPECT_TRUE(sight.seen) << sight.name;
    EventSystem::FollowFrames(false);
    EXPECT_TRUE(LeaveResult(world) && world.InCity());
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// A battle begins with the wishes that the last one ended with.
TEST(Journey, BattleKeepsItsSettings) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    constexpr int level = 102;
    PlaySmall(world);
    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    for (const char* button : {"SpeedButton", "AnimationButton", "AutoButton"}) EXPECT_TRUE(world.player.Tap(button)) << button;
    // Skill01 has to be gone as well: the flag alone wouldn't show that the screen has left the
    // choice by hand.
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current()->IsAuto() && !Player::Find("Skill01"); }, 5));
    world.player.Wait(0.5f);
    // One hero always uses his second skill.
    EXPECT_TRUE(world.player.Tap(dynamic_cast<Component*>(Player::Find("autoHeroList"))->GetChildAt(1)));
    world.player.Wait(0.3f);
    Pictures(world, "auto-choice");
    // Child 1 is the second entry, counted from 0, while autoskillindex counts from 1: hence the 2
    // that the unit at place 3 must report.
    EXPECT_TRUE(world.player.Tap(dynamic_cast<Component*>(Player::Find("autoHeroSkill/skillList"))->GetChildAt(1)));
    ASSERT_TRUE(world.WaitFor([] { return At(3)->BattleHeroInfo().autoskillindex() == 2; }, 5));
    world.player.Wait(0.4f);
    Pictures(world, "auto");
    // Leaving ends this battle object, so what the second battle knows must have been kept
    // elsewhere.
    ASSERT_TRUE(world.Tap("QuitButton"));
    world.player.Wait(0.4f);
    ASSERT_TRUE(world.Tap("OKButton2"));
    ASSERT_TRUE(world.InCity());

    EnterLevel(level);
    // The null check is needed here, as the new battle doesn't exist yet when the polling starts.
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->IsAuto(); }, 30));
    EXPECT_EQ(ServerDataManager::Instance()->playerData.FightSpeed, BattleSpeedType::BattleSpeed_2);
    EXPECT_TRUE(
        world.WaitFor([] { return ModBattle::Current()->turn->bAutoJumpAllMovie && ModBattle::Current()->GetBaseTimeScale() > 1; }, 10));
    EXPECT_TRUE(world.WaitFor([] { return At(3) && At(3)->BattleHeroInfo().autoskillindex() == 2; }, 10));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The first battle insists on the great skill, and the level that brings automatic play points at its button.
TEST(Journey, BattleGuide) {
    // Without its record of level 102 the role gets the guide there, which the test expects below.
    World world("veteran('mira') roleOf('mira').levels[102] = nil");
    ASSERT_TRUE(EnterCity(world));
    PlaySmall(world);
    EnterLevel(102);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    world.player.Wait(1.8f);
    Pictures(world, "guide-auto");
    EXPECT_TRUE(Player::Find("guideGroup"));
    EXPECT_TRUE(world.player.Tap("AutoButton"));
    world.player.Wait(0.5f);
    EXPECT_FALSE(Player::Find("guideGroup"));
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.InCity());

    ASSERT_TRUE(EnterIntroBattle());
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    // As long as no skill is chosen no target can be picked, so the guide's order is skill first,
    // then target.
    EXPECT_FALSE(ModBattle::Current()->turn->canSelectTarget);
    world.player.Wait(0.8f);
    Pictures(world, "guide-skill");
    EXPECT_TRUE(world.player.Tap("Skill01"));
    EXPECT_EQ(ModBattle::Current()->turn->CurSelectSkill() / 100, 10103);
    world.player.Wait(0.5f);
    Pictures(world, "guide-target");
    EXPECT_TRUE(world.player.Tap(Player::Find("Body", &At(15)->avatarBarContr->UI())));
    // The tap on the target is what sets the skill off. Uses holds for a short phase only, so the
    // wait follows the tap directly.
    EXPECT_TRUE(world.WaitFor([] { return Uses(10103); }, 5));
    EXPECT_TRUE(world.WaitFor([] { return !Player::Find("guideGroup"); }, 5));
    // Who has seen the close-up goes on.
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("PlaySpinAnim") && Player::Find("PassButton"); }, 5));
    EXPECT_TRUE(world.player.Tap("PassButton"));
    // Kept short, so that a close-up that simply ran to its end isn't mistaken for one that the
    // button stopped.
    world.player.Wait(0.15f);
    EXPECT_FALSE(Player::Find("PlaySpinAnim"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
