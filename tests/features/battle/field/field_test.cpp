/*
 * Plays battles on a field frame by frame and checks positions, hit points, states, effects and
 * what a tap selects. A test puts heroes at numbered positions, the second team from 11 on, lets
 * some time pass, then sends a skill or a single event and runs until it is over. After skills the
 * field must be as it was, with everybody at home and nothing pending. Camera, time scale, event
 * system and scene are reached globally, so tests reset the camera and unregister handlers that
 * refer to their local variables.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "battle/field/avatar_bar.h"
#include "battle/field/avatar_effects.h"
#include "data/common_args.h"
#include "data/hero/hero_tables.h"
#include "field_world.h"
#include "platform/brush.h"
#include "platform/director.h"
#include "platform/random.h"
#include "shown_field.h"

namespace Orvane {
namespace {

// The offsets on all three axes together must stay below 0.5, and the unit must face its first
// direction in its first layer, since skills may change these as well.
bool AtHome(const Avatar& unit) {
    Vec3 away = unit.Place() - unit.originalPos;
    return std::abs(away.x) + std::abs(away.y) + std::abs(away.z) < 0.5f && unit.Direction() == unit.originalDirection &&
           unit.AvatarAnimLayer() == unit.layer;
}

/// All is as before the skill, whoever took part.
void ExpectCalm(FieldWorld& world, const std::string& what) {
    for (const auto& unit : world.field->Avatars()) {
        // Names the unit in each failure below, as many units share these checks.
        SCOPED_TRACE(what + ", unit at " + std::to_string(unit->pos.Number()));
        EXPECT_TRUE(AtHome(*unit)) << unit->Place().x << " " << unit->Place().y;
        // An attack or bullet still pending would strike later, in the middle of whatever comes
        // next.
        EXPECT_FALSE(unit->acts.HasNextAttack() || unit->acts.HasBulletsWithHits());
        // Skills can hide other units; a figure that stayed hidden would be at home and yet not
        // seen.
        EXPECT_TRUE(unit->skeletonAnimation->Owner().Active());
        StateType state = unit->states.Current();
        EXPECT_TRUE(state == StateType::Stand || state == StateType::Dead) << static_cast<int>(state);
    }
    // Time runs at one speed for the whole program, so slow motion that isn't given back would
    // slow everything after it.
    EXPECT_EQ(Clock::TimeScale(), 1) << what;
}

/// Heroes with their active skills, as the content has them.
std::vector<std::pair<int, int>> AllSkills() {
    std::vector<std::pair<int, int>> all;
    // Leaves out heroes without a prefab and skills that have no entry at level 1, so every pair
    // returned can be put on the field and used.
    for (const HeroMainTableData& hero : Tables::Get<HeroDataSet>().heroMainlist)
        for (int group : hero.Skills())
            if (!hero.prefabName.empty() && Tables::Get<SkillDataSet>().skillList.Find(SkillId(group, 1)))
                all.emplace_back(hero.id, SkillId(group, 1));
    return all;
}

TEST(Field, EverySkillStrikesAllItsTargetsAndLeavesNothingBehind) {
    FieldWorld world;
    auto all = AllSkills();
    // With empty tables the loops below would run no battle at all and the test would pass without
    // checking anything.
    ASSERT_GT(all.size(), 20u);
    for (auto [hero, skill] : all)
        for (int source : {3, 13}) {
            std::string what = "hero " + std::to_string(hero) + ", skill " + std::to_string(skill) + " from " + std::to_string(source);
            world.field->ClearAvatar();
            // The first of three neighbouring positions on the other side. Only two of the three
            // units there become targets.
            int other = source == 3 ? 13 : 3;
            world.Put(hero, source);
            for (int pos : {other, other + 1, other + 2}) world.Put(9010, pos);
            world.Run(1.5f);
            world.Use(source, skill, {other + 1, other}, 3);
            // Stops the whole test if the skill doesn't end, since what follows would only repeat
            // the failure. The message shows what it still waits for.
            ASSERT_TRUE(world.Finish(source)) << what << ": state " << static_cast<int>(world.At(source).states.Current()) << ", act "
                                              << world.At(source).acts.HasNextAttack() << ", bullets "
                                              << world.At(source).acts.HasBulletsWithHits() << " "
                                              << (world.log.lines.empty() ? "" : world.log.lines.front());
            world.Run(1.5f);
            // Three acts of 100 each take 1000 down to 700 for both targets. The third unit must
            // keep its 1000, which shows that nothing strikes beyond the chosen ones.
            EXPECT_EQ(world.At(other).Hp(), 700) << what;
            EXPECT_EQ(world.At(other + 1).Hp(), 700) << what;
            EXPECT_EQ(world.At(other + 2).Hp(), 1000) << what;
            // Brings back whoever the skill hid, which the check for visible figures needs.
            world.field->ShowOtherAvatar();
            ExpectCalm(world, what);
        }
    // The message is evaluated only on failure, when there is a first line to show.
    EXPECT_TRUE(world.log.lines.empty()) << world.log.lines.front();
}

TEST(Field, ARoundThatIsCutOffGivesBackAllItTook) {
    FieldWorld world;
    for (int pos : {3, 4, 13, 14}) world.Put(pos < 10 ? 5010 : 9010, pos);
    auto all = AllSkills();
    // A fixed seed makes each run choose the same skills and the same moments, so a failure can be
    // repeated.
    Random::Seed(7);
    for (int turn = 0; turn < 60; ++turn) {
        auto [hero, skill] = all[static_cast<size_t>(Random::Int(0, static_cast<int>(all.size())))];
        // Replaces the unit only when the hero changes, so that some turns go on with a unit that
        // was interrupted before.
        if (world.At(3).BattleHeroInfo().id() != hero) world.field->OnNewAvatar(FieldWorld::Hero(hero, 3));
        std::string what = "turn " + std::to_string(turn) + ", skill " + std::to_string(skill);
        int before = world.At(13).Hp(), acts = Random::Int(1, 4);
        world.Run(1);
        world.Use(3, skill, {13}, acts, 1);
        // Cuts the skill off anywhere in its first two seconds: before, between or after its hits.
        world.Run(Random::Float(0, 2));
        world.field->FinishActs();
        // What the replay still holds is its own to play.
        EXPECT_EQ(world.At(13).Hp(), before - acts + world.course.logic.onskill().events_size()) << what;
        world.field->ResetAvatarsPos();
        CameraZ::Main()->ResetView();
        world.field->ShowOtherAvatar();
        // Drops the events that weren't played, so they can't count in the next turn.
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
    // More than the 100 points the unit has; its hit points stop at 0 instead of going to -50.
    blow.set_damage(150);
    unit.events.OnDamage(blow);
    EXPECT_EQ(unit.Hp(), 0);
    EXPECT_NE(unit.states.Current(), StateType::Dead) << "not before somebody looks";
    // Turns units without hit points into dead ones. Until then a unit with 0 keeps its state.
    world.field->CheckAvatarsDead();
    world.Run(2);
    // None of these requests, nor the reset and the skill below, may bring a dead unit back to its
    // feet.
    for (StateType state : {StateType::Stand, StateType::Atked, StateType::Skill, StateType::WinStart})
        unit.states.ChangeAvatarState(state);
    unit.ResetStateAndPos();
    world.Use(3, 5010101, {13});
    world.field->ShowOtherAvatar();
    world.Run(1);
    EXPECT_EQ(unit.states.Current(), StateType::Dead);
    EXPECT_EQ(enemy.states.Current(), StateType::Stand);

    // Hides the body first, so that the revival has to show it again and not only change the
    // state.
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
    // The id says what kind of buff it is, and the guid tells one instance from another.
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
    // The same guid again is no new buff, so the list holds two and not three.
    add(burning, 2);
    EXPECT_EQ(unit.BattleHeroInfo().bufflist_size(), 2);
    // Both instances share one effect, which must stay until the second of them is gone.
    remove(burning, 1);
    EXPECT_TRUE(unit.effects.Has("10001"));
    remove(burning, 2);
    EXPECT_FALSE(unit.effects.Has("10001"));

    add(frozen, 3);
    EXPECT_EQ(unit.states.Current(), StateType::Stiff);
    // A hit may interrupt the pose, but the buff is still there, so the unit must be stiff again
    // when the hit is over.
    unit.states.ChangeAvatarState(StateType::Atked);
    world.Run(1);
    EXPECT_EQ(unit.states.Current(), StateType::Stiff) << "still in the ice";
    remove(frozen, 3);
    EXPECT_EQ(unit.states.Current(), StateType::Stand);

    // Of two poses the later one counts, and then the one that is left.
    constexpr int bubble = 10012;
    // The two buffs want different poses. Removing the later one must fall back to Stiff and not
    // to Stand, as the first buff is still on.
    add(frozen, 3);
    add(bubble, 6);
    EXPECT_EQ(unit.states.Current(), StateType::Swim);
    remove(bubble, 6);
    EXPECT_EQ(unit.states.Current(), StateType::Stiff);
    remove(frozen, 3);

    // What comes while others are on their way out stays.
    add(burning, 4);
    // The new buff arrives before the old effect has finished going. The run of a second lets that
    // end, and it must not take the new effect with it.
    unit.effects.RomoveAllAvaterEffect();
    add(burning, 5);
    world.Run(1);
    EXPECT_TRUE(unit.effects.Has("10001"));
}

TEST(Field, PlayersOfASecondTeamSeeThemselvesOnTheLeft) {
    // The player belongs to the second team, so the picture is mirrored around x = 640 and
    // position 13 stands on the left, facing right. Team numbers and the search for enemies aren't
    // mirrored: the unit is still in team 2.
    FieldWorld world({.isPVP = true, .player = 999});
    Avatar &own = world.Put(5010, 13), &other = world.Put(5020, 3);
    EXPECT_LT(own.Place().x, 640);
    EXPECT_EQ(own.Direction(), 0);
    EXPECT_GT(other.Place().x, 640);
    EXPECT_EQ(other.Direction(), 1);
    EXPECT_EQ(own.TeamId(), 2);
    EXPECT_EQ(world.field->GetEnemyAvatarByPos(own.pos).front().Get(), &other);
    EXPECT_GT(BattleField::GetTargetCenterPos(own.realPos).x, 640);
}

TEST(Field, WithoutGodBeastsLeadersStandOnTheGround) {
    FieldWorld world({.noBeast = true});
    google::protobuf::RepeatedPtrField<BattleHeroInfo> heroes;
    // Position 1 gets a leader. The places are worked out from the whole list before units are
    // added, as they depend on who takes part.
    for (int pos : {1, 3, 4, 13}) *heroes.Add() = FieldWorld::Hero(pos == 1 ? 1010 : 5010, pos);
    world.field->InitAvatarPos(heroes);
    world.field->AddAvatars(heroes);
    EXPECT_EQ(world.At(1).Place().y, world.At(3).Place().y);
    EXPECT_LT(world.At(1).Place().x, world.At(4).Place().x);
}

TEST(Field, ListsBringAndTakeUnits) {
    FieldWorld world;
    // Adds a unit of its own for the weather, which makes four together with the three heroes of
    // the first list.
    world.field->InitWeatherAvatar();
    google::protobuf::RepeatedPtrField<BattleHeroInfo> heroes;
    for (int pos : {2, 3, 13}) *heroes.Add() = FieldWorld::Hero(pos == 2 ? 2010 : 5010, pos);
    world.field->UpdateAvatarData(heroes);
    EXPECT_EQ(world.field->Avatars().size(), 4u);
    // Kept as a pointer to show that the second list updates the same unit and doesn't replace it
    // with a new one.
    Avatar* kept = world.field->GetAvatarByPos(3);
    // The second list names only 3, now with 500 points, and 14. Position 13 is missing from it
    // and must go.
    heroes.Clear();
    *heroes.Add() = FieldWorld::Hero(5010, 3, 500);
    *heroes.Add() = FieldWorld::Hero(9020, 14);
    world.field->UpdateAvatarData(heroes);
    world.Run(0.1f);
    EXPECT_EQ(world.field->GetAvatarByPos(3), kept);
    EXPECT_EQ(kept->Hp(), 500);
    EXPECT_FALSE(world.field->GetAvatarByPos(13));
    EXPECT_TRUE(world.field->GetAvatarByPos(14)) << "new in the list";
    EXPECT_TRUE(world.field->GetAvatarByPos(2) && world.field->GetAvatarByPos(FieldPosition::weather))
        << "lists don't take god beasts and weather";
}

TEST(Field, TheWeatherStrikesAndItsTurnEnds) {
    FieldWorld world;
    world.field->InitWeatherAvatar();
    Avatar& weather = world.At(FieldPosition::weather);
    for (int pos : {3, 13}) world.Put(5010, pos);
    world.Run(1);
    // Two acts of 50 points on both units. Each of the two actions below plays one of them, which
    // leaves 1000 - 2 * 50 = 900.
    world.Use(FieldPosition::weather, 0, {3, 13}, 2, 50);
    for (const char* action : {"Skill_weather_skill02", "nowhere"}) {  // the second comes without a sequence, and still happens
        weather.states.PlaySpecialAction(action);
        EXPECT_FALSE(weather.states.IsSkillTimelinePlayEnd());
        EXPECT_TRUE(world.Finish(FieldPosition::weather)) << action;
    }
    EXPECT_FALSE(weather.acts.HasNextAttack());
    EXPECT_EQ(world.At(3).Hp(), 900);
    EXPECT_EQ(world.At(13).Hp(), 900);
}

TEST(Field, TapsChooseTargetsAndWhomAutomaticPlayAttacks) {
    ShownField shown;
    BattleField& field = *shown.world->field;
    shown.PutAll({{3, 5010}, {13, 9010}, {14, 9020}});
    std::vector<int> chosen;
    EventSystem::EventHandler choose = [&](EventArgs* args) { chosen.push_back(As<SelectAvatarArg>(args)->selectAvatarPos); };
    EventSystem::Instance()->RegisterEvent(MessageDefine::SelectAvatar, choose);
    // Goes through the camera as a finger would: from the middle of the body to a point on a
    // screen of 1280 x 720.
    auto tap = [&](int pos) { shown.player.TapAt(Camera::Main()->ToScreen(shown.world->At(pos).BodyCenter(), {1280, 720})); };
    tap(13);
    EXPECT_TRUE(chosen.empty()) << "nobody asked";
    // The unit at 3 looks for a target. Now a tap on 14 is reported, but one on 3 itself isn't.
    field.SetTargetAvatarMark(FieldPosition(3), 1);
    tap(14);
    tap(3);
    EXPECT_EQ(chosen, std::vector{14});
    field.ClearTargetAvatarMark();

    shown.world->course.automatic = true;
    // Four taps make three entries: 13, then 14, then 0 for no target when 14 is tapped again, and
    // nothing for the friend at 3.
    for (int pos : {13, 14, 14, 3}) tap(pos);
    EXPECT_EQ(shown.world->course.focused, (std::vector{13, 14, 0})) << "a second tap lets go; friends can't be attacked";
    // The handler refers to local variables, and the event system goes on after this test.
    EventSystem::Instance()->UnRegisterEvent(MessageDefine::SelectAvatar, choose);
}

/// The whole figure takes taps, whoever it is and wherever it stands, and the mark of a target lies on it.
TEST(Field, EveryUnitTakesTapsFromHeadToFeet) {
    ShownField shown;
    FieldWorld& world = *shown.world;
    std::vector<int> chosen;
    EventSystem::EventHandler choose = [&](EventArgs* args) { chosen.push_back(As<SelectAvatarArg>(args)->selectAvatarPos); };
    EventSystem::Instance()->RegisterEvent(MessageDefine::SelectAvatar, choose);
    // Some heroes stand on either side, because the same figure is mirrored and placed differently
    // there.
    for (auto [pos, hero] : {std::pair{13, 9010}, {15, 9030}, {15, 9031}, {4, 5010}, {4, 9031}, {12, 2020}, {2, 2010}}) {
        SCOPED_TRACE("hero " + std::to_string(hero) + " at " + std::to_string(pos));
        world.field->ClearAvatar();
        Avatar& unit = world.Put(hero, pos);
        world.Run(1.6f);
        unit.look.SetTargetAvatarMark(true);
        world.Run(0.1f);
        const Figure& figure = *unit.skeletonAnimation;
        // Turns a point of the figure into one of the scene. The depth is the unit's own, since
        // the camera's projection depends on it.
        auto inScene = [&](Vec2 point) {
            Vec2 at = figure.Owner().ToWorld() * point;
            return Vec3{at.x, at.y, unit.Place().z};
        };
        Vec2 neck = figure.JointPosition("head").value_or(Vec2{});
        // Also catches a figure without this joint, which would give (0, 0) and make every spot
        // below lie at the feet.
        ASSERT_GT(neck.y, 50);
        // Taken back into the figure's own space, so that all three spots go through the same
        // conversion.
        Vec2 mark =
            figure.Owner().ToWorld().Inverse() * Vec2{unit.look.TargetMark()->WorldPosition().x, unit.look.TargetMark()->WorldPosition().y};
        struct Spot {
            const char* what;
            Vec2 at;
        };
        // Measured from the neck, so they fit tall and short figures alike: a bit above it for the
        // head, three quarters of the way up for the trunk.
        for (const Spot& spot : {Spot{"head", neck + Vec2{6, 30}}, {"trunk", neck * 0.75f}, {"mark", mark}}) {
            chosen.clear();
            shown.player.TapAt(Camera::Main()->ToScreen(inScene(spot.at), {1280, 720}));
            EXPECT_EQ(chosen, std::vector{pos}) << spot.what;
        }
        Ref<Object> pointer = unit.avatarBarContr->UI().Get("Pointepic");
        chosen.clear();
        // This one belongs to the interface and not to the scene, so its point is used directly,
        // without the camera.
        shown.player.TapAt(pointer->LocalToRoot(Vec2{}));
        EXPECT_EQ(chosen, std::vector{pos}) << "where the guide points";
        // Leaves a picture to look at; no check depends on it.
        SavePng(*shown.Look(),
                (BuildFolder().parent_path() / "screens" / ("field-mark-" + std::to_string(hero) + "-" + std::to_string(pos) + ".png"))
                    .string());
    }
    EventSystem::Instance()->UnRegisterEvent(MessageDefine::SelectAvatar, choose);
}

/// Also where the arrow of somebody in front lies on whoever stands behind.
TEST(Field, EveryArrowMeansItsUnit) {
    ShownField shown;
    FieldWorld& world = *shown.world;
    shown.PutAll(bothTeams);
    // All units are marked at once, so that arrows overlap their neighbours.
    for (const auto& unit : world.field->Avatars()) unit->look.SetTargetAvatarMark(true);
    world.Run(0.1f);
    SavePng(*shown.Look(), (BuildFolder().parent_path() / "screens" / "field-marks.png").string());
    // Expected positions are gathered in the order of the taps, so a tap taken by the wrong unit,
    // or by none, shows in the comparison.
    std::vector<int> chosen, expected;
    EventSystem::EventHandler choose = [&](EventArgs* args) { chosen.push_back(As<SelectAvatarArg>(args)->selectAvatarPos); };
    EventSystem::Instance()->RegisterEvent(MessageDefine::SelectAvatar, choose);
    for (auto [pos, hero] : bothTeams) {
        expected.push_back(pos);
        const Avatar& unit = world.At(pos);
        // The arrow gives x and y, but the depth is that of the unit, as for the taps on bodies.
        Vec3 at = unit.look.TargetMark()->Find("arrow")->WorldPosition();
        shown.player.TapAt(Camera::Main()->ToScreen({at.x, at.y, unit.Place().z}, {1280, 720}));
    }
    EXPECT_EQ(chosen, expected);
    EventSystem::Instance()->UnRegisterEvent(MessageDefine::SelectAvatar, choose);
}

/// What is seen of somebody's bar, but for words and numbers on their way.
std::string SeenAbove(const Avatar& unit) {
    std::string seen;
    const Component& bar = unit.avatarBarContr->UI();
    // A hidden bar gives an empty text, the same as a bar without a visible part. Names are joined
    // in the order of the children, so two results can be compared directly.
    if (bar.Visible())
        for (const auto& part : bar.Children())
            if (part->Shown() && part->Alpha() > 0 && !part->name.empty() && !part->name.starts_with("Body") && part->name != "Pointepic")
                seen += part->name + " ";
    return seen;
}

/// Looks at every frame, whatever happens around him and to him after his fall.
TEST(Field, TheFallenLeaveNothingInTheAir) {
    ShownField shown(1, {}, 1280, 720, false);
    FieldWorld& world = *shown.world;
    for (int pos : {3, 4}) world.Put(5010, pos);
    Avatar& unit = world.Put(9010, 13);
    world.Put(9020, 14);
    world.Run(1);
    // Gives the unit a place in the order of turns, so that the marks for it are among the parts
    // that must vanish.
    unit.SetQueueNum(1);
    std::string alive = SeenAbove(unit);
    // Makes sure these parts are seen while the unit lives; otherwise their absence later would
    // prove nothing.
    for (const char* part : {"heroName", "HpBar", "cmptOrder", "actionOrderGround"}) EXPECT_NE(alive.find(part), alive.npos) << part;

    std::string moment;
    // Runs late in every frame, after the field has changed, so even a part that shows for a
    // single frame is caught.
    auto look = FrameLoop::Join(FramePhase::Late, 100, [&] {
        if (unit.IsDead()) EXPECT_EQ(SeenAbove(unit), "") << moment;
    });
    // Sets the name first, so that a failure in any frame of this step tells when it happened.
    auto when = [&](const char* what, auto happens) {
        moment = what;
        happens();
        world.Run(1.6f);
    };
    int skill = SkillId(Tables::Get<HeroDataSet>().heroMainlist.Find(5010)->Skills().front(), 1);
    auto strikes = [&](std::vector<int> targets) {
        // A single act of 2000 is more than any unit here has, so one blow is enough to kill.
        world.Use(3, skill, std::move(targets), 1, 2000);
        EXPECT_TRUE(world.Finish(3));
    };
    when("the last blow", [&] { strikes({13}); });
    // The unit counts as dead from the blow on, before CheckAvatarsDead starts its death, so its
    // bar must already be empty in between.
    ASSERT_TRUE(unit.IsDead());
    when("his death", [&] { world.field->CheckAvatarsDead(); });
    when("the next turns", [&] { unit.SetQueueNum(0); });
    when("a blow at another", [&] {
        world.field->HideOtherAvatar();
        strikes({14});
        world.field->ShowOtherAvatar();
    });
    when("a blow at both", [&] { strikes({13, 14}); });
    // Fresh data with 0 points rebuilds what the bar shows and must not bring it back.
    when("a new round", [&] { unit.SetBattleHeroInfo(FieldWorld::Hero(9010, 13, 0)); });
    when("the end", [&] { unit.look.ShowDeadEffect(); });
    when("a return", [&] {
        SkillEvent_Relive revival;
        revival.set_targetpos(13);
        revival.set_hp(300);
        unit.events.OnRelive(revival);
    });
    // After the revival exactly the same parts must be seen as before the fall, no fewer and no
    // more.
    EXPECT_EQ(SeenAbove(unit), alive);
}

TEST(Field, WhoStrikesBackIsNotPulledHome) {
    FieldWorld world;
    Avatar& unit = world.Put(5010, 13);
    world.Run(1);
    // Lifts the unit by 200 and starts its way home, which takes 0.3 seconds.
    unit.Owner().SetWorldPosition(unit.originalPos + Vec3{0, 200, 0});
    unit.MoveTweenBack(0.3, Ease::InQuad);
    world.Run(0.1f);
    Vec3 there{442, 205, unit.originalPos.z};
    // Comes after 0.1 seconds, while the way home is still going on. If that weren't stopped, the
    // remaining 0.2 seconds would carry the unit off within the run below.
    unit.StandAt(there);
    world.Run(0.5f);
    EXPECT_EQ(unit.Place(), there);
}

/// Clips that a skill may use though none of today's does. Each plays from both sides.
struct Trick {
    const char* name;
    // Entries of a JSON list, separated by commas, that are placed between the brackets of a
    // track.
    const char* clips;
    // Asked after each frame until it first says yes.
    bool (*works)(FieldWorld& world, Avatar& source, Avatar& target);  ///< at some moment
    bool inTheMiddle = false;                                          ///< the scene's, not the field's
};

// Each condition lies a little below what its clip aims at, so that it doesn't depend on one exact
// frame: a target raised by 90 has to pass 80.
const Trick tricks[] = {
    {"a throw", R"({"kind": "MoveTarget", "duration": 0.2, "movePos": [0, 90, 0]},
                   {"kind": "MoveTarget", "start": 0.2, "duration": 0.6, "moveBySpeed": true, "speed": [400, 300, 0], "acceleration": [-500, -900, 0]})",
     [](FieldWorld&, Avatar&, Avatar& target) { return target.Place().y > target.originalPos.y + 80; }},
    {"all fly", R"({"kind": "MoveTarget", "duration": 0.3, "isAllAvatar": true, "movePos": [30, 120, 0]},
                   {"kind": "MoveTarget", "start": 0.3, "duration": 0.4, "isAllAvatar": true, "moveBySpeed": true})",
     [](FieldWorld&, Avatar&, Avatar& target) { return target.Place().y > target.originalPos.y + 80; }},
    {"a guard", R"({"kind": "ProtectPlayable", "duration": 0.3, "moveToTarget": true})",
     [](FieldWorld&, Avatar& source, Avatar&) { return std::abs(source.Place().x - source.originalPos.x) > 50; }},
    {"a duel",
     R"({"kind": "OneOnOneHit", "duration": 0.9, "interval": 240, "setBackgroundColor": true, "color": "#404060", "setCamera": true, "cameraFOV": 20})",
     [](FieldWorld&, Avatar& source, Avatar& target) { return std::abs(std::abs(source.Place().x - target.Place().x) - 240) < 1; }, true},
    {"slow motion", R"({"kind": "SetTimeScale", "duration": 0.3, "timeScale": 0.5})",
     [](FieldWorld&, Avatar&, Avatar&) { return Clock::TimeScale() == 0.5f; }},
    {"an early end",
     R"({"kind": "CheckNextAttack", "start": 0.2}, {"kind": "MovePlayable", "start": 0.3, "duration": 3, "moveToTarget": true})",
     [](FieldWorld&, Avatar& source, Avatar&) { return source.states.Current() == StateType::Stand; }},
    {"a kept pose", R"({"kind": "KeepState", "duration": 0.1}, {"kind": "KeepState", "start": 0.6, "duration": 0.1, "keepState": false})",
     [](FieldWorld&, Avatar& source, Avatar&) {
         // Tries to break the pose from outside. While the clip holds it, the request must be
         // refused and the state stay Skill.
         source.states.ChangeAvatarState(StateType::Atked);
         return source.states.Current() == StateType::Skill;
     }},
    {"a sharp spot",
     R"({"kind": "CameraControl", "duration": 0.4, "focusTarget": true, "cameraFOV": 18}, {"kind": "CameraBlur", "duration": 1, "focusTarget": true})",
     [](FieldWorld&, Avatar&, Avatar& target) {
         // The blur's centre is a fraction of the screen, so the target's place in pixels is
         // divided by the size: 640 of 1280 is 0.5.
         const Camera& camera = *Camera::Main();
         Vec2 view = Camera::designSize, seen = camera.ToScreen(target.BodyCenter(), view);
         bool near = std::abs(camera.Owner().WorldPosition().x - CameraZ::defaultPos.x) > 50 && camera.fieldOfView < 18.1f;
         return near && camera.focusBlur.on && std::abs(camera.focusBlur.center.x - seen.x / view.x) < 0.02f;
     }},
    {"a mask", R"({"kind": "BattleEffect", "hideOtherAvatar": true, "sceneEffectName": "BlackMask01_Show"},
                  {"kind": "BattleEffect", "start": 0.7, "showOtherAvatar": true, "sceneEffectName": "BlackMask01_Hide"})",
     [](FieldWorld& world, Avatar&, Avatar&) {
         // Both must hold in the same frame: the mask is there and the last unit in the field's
         // list is hidden.
         return SceneObject::FindActive("BlackMask01") && !world.field->Avatars().back()->skeletonAnimation->Owner().Active();
     }},
};

TEST(Field, WhatNoSkillDoesYetWorksFromBothSides) {
    for (const Trick& trick : tricks) {
        SCOPED_TRACE(trick.name);
        // The places in every frame, one list for each side. Source and target take turns, so even
        // entries are the source's.
        std::vector<Vec3> ways[2];
        float axis = 640;
        for (int side : {0, 1}) {
            FieldWorld world;
            int from = side ? 13 : 3, to = side ? 3 : 13;
            Avatar &source = world.Put(5010, from), &target = world.Put(9010, to), &friendOf = world.Put(5010, from + 1);
            world.Put(9010, to + 1);
            world.Run(1);
            // A duel is held in the middle of what the camera shows and not in that of the field,
            // so it is mirrored around another axis.
            if (trick.inTheMiddle) axis = BattleField::GetMidCenterPos().x;
            // No skill event is played here, so the test itself sets whom the clips strike,
            // protect and move to.
            source.target = &target;
            source.protextTarget = &friendOf;
            source.moveTargetPos = target.Place();
            world.course.logic.set_sourcepos(from);
            world.course.logic.add_maintargets(to);
            // Must come before the sequence is set: entering the state with a skill id chooses
            // that skill's sequence, which the trick's own then replaces.
            source.states.ChangeAvatarState(StateType::Skill, 5010101);
            auto& director = *source.Owner().Get<Director>();
            director.SetSequence(
                Sequence::FromText(trick.name, std::string(R"({"length": 1.2, "tracks": [{"clips": [)") + trick.clips + "]}]}"));
            director.Play();
            bool worked = false;
            // 60 frames of 1/30 second make two seconds, longer than the sequence of 1.2.
            for (int frame = 0; frame < 60; ++frame) {
                world.Run(1 / 30.f);
                ways[side].push_back(source.Place());
                ways[side].push_back(target.Place());
                // Once it has worked, the condition isn't called again, so its attempts to change
                // the state end there too.
                worked = worked || trick.works(world, source, target);
            }
            EXPECT_TRUE(worked) << "from " << from;
            world.field->ResetAvatarsPos();
            CameraZ::Main()->ResetView();
            world.Run(1);
            ExpectCalm(world, trick.name);
            for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
        }
        for (size_t i = 0; i < ways[0].size(); ++i) {
            // Mirrored places are equally far from the axis: 500 on one side matches 780 on the
            // other around 640. Height must be the same, and a difference of 1 is allowed.
            Vec3 left = ways[0][i], right = ways[1][i];
            ASSERT_NEAR(left.x - axis, axis - right.x, 1) << "moment " << i / 2 << (i % 2 ? ", target" : ", source");
            ASSERT_NEAR(left.y, right.y, 1) << "moment " << i / 2;
        }
    }
}

/// The scene's colour lasts as long as the weather that brought it; a skill's goes with the skill.
TEST(Field, AWeatherKeepsItsColour) {
    FieldWorld world;
    Avatar& unit = world.Put(5010, 3);
    // Gives the red part of the background's tint three seconds after a clip of 0.2, when a colour
    // that belongs to the skill alone must be gone.
    auto plays = [&](const char* clip) {
        auto& director = *unit.Owner().Get<Director>();
        director.SetSequence(Sequence::FromText("tint", std::string(R"({"length": 0.3, "tracks": [{"clips": [)") + clip + "]}]}"));
        director.SetLoop(false);
        director.Play();
        world.Run(3);
        return BackGroundManager::Instance()->Owner().GetAll<Drawable>().front()->Tint().r;
    };
    constexpr const char* rains =
        R"({"kind": "ChangeBackgroundColor", "duration": 0.2, "color": "#406080", "isChangeWeatherColor": false})";
    constexpr const char* strikes = R"({"kind": "ChangeBackgroundColor", "duration": 0.2, "color": "#202020"})";
    EXPECT_EQ(plays(rains), 255) << "there is no weather yet";
    WeatherInfo weather;
    weather.set_weatherid(1);
    weather.set_weatherlevel(2);
    world.field->weather.UpdateWeather(weather);
    // The weather's colour is #406080, so its red part 0x40 stays after the clip. The skill's
    // #202020 must then give way to 0x40, and not to the plain 255.
    EXPECT_EQ(plays(rains), 0x40);
    EXPECT_EQ(plays(strikes), 0x40);
    // At this level the colour no longer holds, and the next skill ends on the untinted 255.
    weather.set_weatherlevel(1);
    world.field->weather.UpdateWeather(weather);
    EXPECT_EQ(plays(strikes), 255);
}

/// Wherever a skill looks, there is a scene.
TEST(Field, LayersCoverWhatTheCameraSees) {
    ShownField shown(1, {}, 640, 360, false);
    for (const BackGroundData& scene : Tables::Get<GameBackGroundData>().backGroundData) {
        BackGroundManager::Instance()->Init(scene);
        // Three shapes of screen, from 4:3 to 20:9, since a wider one shows more at the sides.
        for (Vec2 size : {Vec2{640, 360}, Vec2{480, 360}, Vec2{800, 360}})
            for (float nearer : {1.f, 0.6f})
                for (float x : {100.f, 1180.f}) {
                    shown.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
                    // A smaller angle brings the view nearer. Together with x = 100 and 1180, each
                    // 540 from the middle, and a raised focus it reaches for the edges of the
                    // layers.
                    CameraZ::Main()->View().fieldOfView *= nearer;
                    CameraZ::Main()->Focus({x, nearer < 1 ? 600.f : 360.f, 0});
                    shown.world->Run(1.5f);
                    Ref<Texture> seen = shown.Look();
                    // A pixel without any colour counts as one that no layer has covered. The mask
                    // leaves the alpha out.
                    auto holes = std::count_if(seen->Pixels(), seen->Pixels() + seen->Width() * seen->Height(),
                                               [](uint32_t pixel) { return (pixel & 0xffffff) == 0; });
                    EXPECT_EQ(holes, 0) << "scene " << scene.backGroundID << " on " << size.x << " x " << size.y << " from " << x << ", "
                                        << nearer;
                }
    }
}

// Counts the roots and everything below them. The function object is needed because the lambda
// calls itself.
size_t CountObjects() {
    size_t count = 0;
    std::function<void(const SceneObject&)> add = [&](const SceneObject& object) {
        ++count;
        for (const auto& child : object.Children()) add(*child);
    };
    for (const auto& root : Scene::Roots()) add(*root);
    return count;
}

TEST(Field, FiftyBattlesLeaveNothingBehind) {
    FieldWorld world;
    size_t objects = 0;
    for (int battle = 0; battle < 50; ++battle) {
        // Alternates between scenes 1 and 2, so each battle also has to clear away the other's
        // background.
        BackGroundManager::Instance()->Init(*Tables::Get<GameBackGroundData>().backGroundData.Find(battle % 2 + 1));
        auto field = std::make_unique<BattleField>(world.course, BattleField::Rules());
        world.field = std::move(field);
        // The course keeps its own pointer to the field and must be given the new one before a
        // skill is used.
        world.course.field = world.field.get();
        for (int pos : {3, 4, 13, 14}) world.Put(pos < 10 ? 6010 : 9030, pos);
        WeatherInfo rain;
        rain.set_weatherid(1);
        rain.set_weatherlevel(2);
        world.field->weather.UpdateWeather(rain);
        world.Run(0.3f);
        world.Use(3, 6010201, {13, 14}, 2);
        // Each battle is cut off 0.03 seconds later than the last, from 0.5 to 1.97 seconds, so
        // the end falls on many different moments of the skill.
        world.Run(0.5f + 0.03f * static_cast<float>(battle));
        world.field = nullptr;  // in the middle of a skill
        BackGroundManager::Instance()->CleanBackGround();
        // Gives objects that are still on their way out the time to go before anything is counted.
        world.Run(2);
        // Counted after the second battle, when both scenes have been shown once, so what is
        // loaded once and kept doesn't look like a leak. The last battle uses the same scene as
        // this one, which makes the two counts comparable.
        if (battle == 1) objects = CountObjects();
    }
    EXPECT_EQ(CountObjects(), objects);
}

}  // namespace
}  // namespace Orvane
