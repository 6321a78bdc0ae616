/*
 * Plays skills, blows, buffs and unit lists on a FieldWorld and compares the units with what they
 * should be afterwards. AllSkills() supplies the first two tests with every hero and skill they
 * can play, and ExpectCalm() decides whether the field is back to rest. A test puts units on
 * positions, lets time run so that they settle, acts, and lets time run again before it looks.
 * Hidden units must be shown again with ShowOtherAvatar() before ExpectCalm(), which wants
 * everybody visible.
 */
#include <algorithm>
#include <cmath>

#include "battle/field/avatar_effects.h"
#include "data/hero/hero_tables.h"
#include "field_world.h"
#include "platform/random.h"

namespace Orvane {
namespace {

// The place may be off by less than 0.5, summed over the three axes; direction and layer must
// match exactly.
bool AtHome(const Avatar& unit) {
    Vec3 away = unit.Place() - unit.originalPos;
    return std::abs(away.x) + std::abs(away.y) + std::abs(away.z) < 0.5f && unit.Direction() == unit.originalDirection && unit.AvatarAnimLayer() == unit.layer;
}

/// All is as before the skill, whoever took part.
void ExpectCalm(FieldWorld& world, const std::string& what) {
    for (const auto& unit : world.field->Avatars()) {
        SCOPED_TRACE(what + ", unit at " + std::to_string(unit->pos.Number()));
        EXPECT_TRUE(AtHome(*unit)) << unit->Place().x << " " << unit->Place().y;
        EXPECT_FALSE(unit->acts.HasNextAttack() || unit->acts.HasBulletsWithHits());
        EXPECT_TRUE(unit->skeletonAnimation->Owner().Active());
        StateType state = unit->states.Current();
        // Dead is accepted too, since a unit may have fallen on the way; any other state means an
        // act is still going on.
        EXPECT_TRUE(state == StateType::Stand || state == StateType::Dead) << static_cast<int>(state);
    }
    // The time scale belongs to the clock and not to a unit, so one left changed would slow or
    // hasten everything that follows.
    EXPECT_EQ(Clock::TimeScale(), 1) << what;
}

/// Heroes with their active skills, as the content has them.
std::vector<std::pair<int, int>> AllSkills() {
    // Pairs of hero id and skill id, one for each skill of a hero. Heroes without a prefab and
    // groups without a row for SkillId(group, 1) are left out.
    std::vector<std::pair<int, int>> all;
    for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist)
        for (int group : hero.Skills())
            if (!hero.prefabName.empty() && Tables::Get<SkillDataSet>().skillList.Find(SkillId(group, 1))) all.emplace_back(hero.id, SkillId(group, 1));
    return all;
}

TEST(Field, EverySkillStrikesAllItsTargetsAndLeavesNothingBehind) {
    FieldWorld world;
    auto all = AllSkills();
    // Guards against empty tables, with which the loops below would pass without playing anything.
    ASSERT_GT(all.size(), 20u);
    for (auto [hero, skill] : all)
        for (int source : {3, 13}) {
            std::string what = "hero " + std::to_string(hero) + ", skill " + std::to_string(skill) + " from " + std::to_string(source);
            // New units for each skill, so health starts at 1000 again; the log is not emptied and
            // is judged once at the end.
            world.field->ClearAvatar();
            // Each skill is played from both sides: from 3 against 13, 14 and 15, and from 13
            // against 3, 4 and 5.
            int other = source == 3 ? 13 : 3;
            world.Put(hero, source);
            for (int pos : {other, other + 1, other + 2}) world.Put(9010, pos);
            world.Run(1.5f);
            // Three acts on two of the three enemies. Both fall from 1000 to 700, which is 100 an
            // act, and the third beside them must keep its 1000.
            world.Use(source, skill, {other + 1, other}, 3);
            // The log may be empty when this fails, so its first line is asked for with care.
            ASSERT_TRUE(world.Finish(source)) << what << ": state " << static_cast<int>(world.At(source).states.Current()) << ", act " << world.At(source).acts.HasNextAttack() << ", bullets " << world.At(source).acts.HasBulletsWithHits() << " " << (world.log.lines.empty() ? "" : world.log.lines.front());
            world.Run(1.5f);
            EXPECT_EQ(world.At(other).Hp(), 700) << what;
            EXPECT_EQ(world.At(other + 1).Hp(), 700) << what;
            EXPECT_EQ(world.At(other + 2).Hp(), 1000) << what;
            world.field->ShowOtherAvatar();
            ExpectCalm(world, what);
        }
    // The message is built only on failure, when there is a line; front() of an empty list would
    // be undefined.
    EXPECT_TRUE(world.log.lines.empty()) << world.log.lines.front();
}

TEST(Field, ARoundThatIsCutOffGivesBackAllItTook) {
    FieldWorld world;
    for (int pos : {3, 4, 13, 14}) world.Put(pos < 10 ? 5010 : 9010, pos);
    auto all = AllSkills();
    // A fixed seed, so that a turn which fails can be played again.
    Random::Seed(7);
    for (int turn = 0; turn < 60; ++turn) {
        // Relies on Int() leaving out its upper end; otherwise the index could run one past the
        // last pair.
        auto [hero, skill] = all[static_cast<size_t>(Random::Int(0, static_cast<int>(all.size())))];
        // The unit is replaced only when the hero changes; otherwise it enters this turn with
        // whatever the last one left on it.
        if (world.At(3).BattleHeroInfo().id() != hero) world.field->OnNewAvatar(FieldWorld::Hero(hero, 3));
        std::string what = "turn " + std::to_string(turn) + ", skill " + std::to_string(skill);
        // Health is read anew each turn because the blows add up. They take 1 point each, so sixty
        // turns don't come near killing the enemy.
        int before = world.At(13).Hp(), acts = Random::Int(1, 4);
        world.Run(1);
        world.Use(3, skill, {13}, acts, 1);
        // Cuts in at a random moment of up to two seconds: before the first blow, between two, or
        // after the end.
        world.Run(Random::Float(0, 2));
        world.field->FinishActs();
        // What the replay still holds is its own to play.
        EXPECT_EQ(world.At(13).Hp(), before - acts + world.course.logic.onskill().events_size()) << what;
        world.field->ResetAvatarsPos();
        CameraZ::Main()->ResetView();
        world.field->ShowOtherAvatar();
        // Drops the events that were not played, so they don't count in the next turn.
        world.course.logic.Clear();
        world.Run(0.6f);
        ExpectCalm(world, what);
    }
}

TEST(Field, OnlyARevivalRaisesTheDead) {
    FieldWorld world;
    Avatar& unit = world.Put(5010, 3, 100);
    Avatar& enemy = world.Put(9010, 13);
    world.Run(1);
    SkillEvent_Damage blow;
    blow.set_targetpos(3);
    blow.set_damage(150);
    unit.events.OnDamage(blow);
    // 150 damage on 100 health stops at 0 and doesn't go below.
    EXPECT_EQ(unit.Hp(), 0);
    EXPECT_NE(unit.states.Current(), StateType::Dead) << "not before somebody looks";
    world.field->CheckAvatarsDead();
    world.Run(2);
    // Each of these would normally take over; none may get a dead unit up, nor may the reset or
    // the skill that follow.
    for (StateType state : {StateType::Stand, StateType::Atked, StateType::Skill, StateType::WinStart}) unit.states.ChangeAvatarState(state);
    unit.ResetStateAndPos();
    world.Use(3, 5010101, {13});
    world.field->ShowOtherAvatar();
    world.Run(1);
    EXPECT_EQ(unit.states.Current(), StateType::Dead);
    EXPECT_EQ(enemy.states.Current(), StateType::Stand);

    // Hides the body first, so the last check shows that the revival itself makes it visible.
    unit.look.PlayDeadAndHide();
    SkillEvent_Relive revival;
    revival.set_targetpos(3);
    revival.set_hp(400);
    unit.events.OnRelive(revival);
    world.Run(1);
    EXPECT_EQ(unit.Hp(), 400);
    EXPECT_EQ(unit.states.Current(), StateType::Stand);
    EXPECT_TRUE(unit.skeletonAnimation->Owner().Active()) << "whoever is back is seen";
}

TEST(Field, BuffsShareTheirEffectAndTheirPose) {
    FieldWorld world;
    Avatar& unit = world.Put(5010, 3);
    world.Run(1);
    // The id is the kind of buff, the guid the single one; several of a kind differ only by guid.
    auto add = [&](int id, int guid) {
        SkillEvent_AddBuff buff;
        buff.set_targetpos(3);
        buff.set_buffid(id);
        buff.set_buffguid(guid);
        buff.set_buffnum(1);
        buff.set_life(2);
        unit.events.OnAddBuff(buff);
    };
    auto remove = [&](int id, int guid) {
        SkillEvent_RemoveBuff buff;
        buff.set_targetpos(3);
        buff.set_buffid(id);
        buff.set_buffguid(guid);
        unit.events.OnRemoveBuff(buff);
    };
    constexpr int frozen = 10002, burning = 10001;
    add(burning, 1);
    add(burning, 2);
    // The same guid again renews the entry instead of adding one, so the list holds 2 after three
    // calls.
    add(burning, 2);
    EXPECT_EQ(unit.BattleHeroInfo().bufflist_size(), 2);
    remove(burning, 1);
    EXPECT_TRUE(unit.effects.Has("10001"));
    // The effect goes by the id alone, so it must last until the last buff of that kind is
    // removed.
    remove(burning, 2);
    EXPECT_FALSE(unit.effects.Has("10001"));

    add(frozen, 3);
    EXPECT_EQ(unit.states.Current(), StateType::Stiff);
    // Being hit may interrupt the pose, but when it is over the unit must go back to Stiff and not
    // to Stand.
    unit.states.ChangeAvatarState(StateType::Atked);
    world.Run(1);
    EXPECT_EQ(unit.states.Current(), StateType::Stiff) << "still in the ice";
    remove(frozen, 3);
    EXPECT_EQ(unit.states.Current(), StateType::Stand);

    // What comes while others are on their way out stays.
    add(burning, 4);
    // The effect of buff 4 is leaving when buff 5 asks for the same one. The second of waiting
    // shows whether the late end of the old one takes the new one with it.
    unit.effects.RomoveAllAvaterEffect();
    add(burning, 5);
    world.Run(1);
    EXPECT_TRUE(unit.effects.Has("10001"));
}

TEST(Field, PlayersOfASecondTeamSeeThemselvesOnTheLeft) {
    FieldWorld world({.isPVP = true, .player = 999});
    // 640 is the middle of a field 1280 wide. Only the view is mirrored: the unit on 13 stands on
    // the left but still belongs to team 2.
    Avatar &own = world.Put(5010, 13), &other = world.Put(5020, 3);
    EXPECT_LT(own.Place().x, 640);
    EXPECT_EQ(own.Direction(), 0);
    EXPECT_GT(other.Place().x, 640);
    EXPECT_EQ(other.Direction(), 1);
    EXPECT_EQ(own.TeamId(), 2);
    EXPECT_EQ(world.field->GetEnemyAvatarByPos(own.pos).front().Get(), &other);
    EXPECT_GT(BattleField::GetTargetCenterPos(own.realPos).x, 640);
}

TEST(Field, ListsBringAndTakeUnits) {
    FieldWorld world;
    world.field->InitWeatherAvatar();
    google::protobuf::RepeatedPtrField<BattleHeroInfo> heroes;
    for (int pos : {2, 3, 13}) *heroes.Add() = FieldWorld::Hero(pos == 2 ? 2010 : 5010, pos);
    world.field->UpdateAvatarData(heroes);
    // Three from the list and the weather unit made before it.
    EXPECT_EQ(world.field->Avatars().size(), 4u);
    Avatar* kept = world.field->GetAvatarByPos(3);
    heroes.Clear();
    *heroes.Add() = FieldWorld::Hero(5010, 3, 500);
    *heroes.Add() = FieldWorld::Hero(9020, 14);
    world.field->UpdateAvatarData(heroes);
    world.Run(0.1f);
    // The pointer must be the same: a unit that is in both lists is updated in place, here to 500
    // health, and not made anew.
    EXPECT_EQ(world.field->GetAvatarByPos(3), kept);
    EXPECT_EQ(kept->Hp(), 500);
    EXPECT_FALSE(world.field->GetAvatarByPos(13));
    EXPECT_TRUE(world.field->GetAvatarByPos(14)) << "new in the list";
    EXPECT_TRUE(world.field->GetAvatarByPos(2) && world.field->GetAvatarByPos(FieldPosition::weather)) << "lists don't take god beasts and weather";
}

}  // namespace
}  // namespace Orvane
