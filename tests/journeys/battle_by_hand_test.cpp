/*
 * Plays a whole battle with taps on the screen, as a player would, and checks that they take
 * effect. In each turn a skill is chosen, one of the marked units is touched at a changing spot,
 * and the choice has to be gone soon after. Along the way the strip of turns is compared with the
 * round's data, and at the end the scene is searched for effects left behind.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "battle/field/prefab_effect.h"
#include "platform/camera.h"
#include "platform/figure.h"
#include "platform/scene.h"
#include "protocol/battle.pb.h"
#include "support/battle_steps.h"

namespace Orvane {
namespace {

/// Lights that hang in the scene by themselves and have no end.
long LightsThatStay() {
    // Looks at the roots alone: an effect that hangs on a unit is a child and isn't counted. A
    // time of 0 stands for no end.
    return std::ranges::count_if(Scene::Roots(), [](const auto& root) {
        auto* effect = root->template Get<PrefabEffect>();
        return effect && root->IsAlive() && effect->autoDestroyTime == 0;
    });
}

/// A finger on the head, on the trunk, or on the bar above.
void TapUnit(World& world, const Avatar& unit, int turn) {
    // The turn picks the spot: remainder 0 is the head, 1 the trunk, 2 the bar. If the bar is
    // hidden, remainder 2 falls through to the trunk. With the fallback neck at 120, the trunk is
    // touched at height 84 and the head at 144.
    const Component& bar = unit.avatarBarContr->UI();
    Object* hitPoints = bar.GetChild("HpBar");
    if (turn % 3 == 2 && hitPoints->Visible()) return void(world.player.Tap(hitPoints));
    const Figure& figure = *unit.skeletonAnimation;
    Vec2 neck = figure.JointPosition("head").value_or(Vec2{0, 120});
    Vec2 at = figure.Owner().ToWorld() * (turn % 3 ? neck * 0.7f : neck + Vec2{4, 24});
    Stage& stage = *Stage::Instance();
    Vec2 view{static_cast<float>(stage.GetScreen().Width()), static_cast<float>(stage.GetScreen().Height())};
    // The camera answers in pixels of the screen, while taps are given in units of the stage,
    // hence the division by the zoom.
    world.player.TapAt(Camera::Main()->ToScreen({at.x, at.y, unit.Place().z}, view) * (1 / stage.Zoom()));
}

/// Heads on the strip of turns stand where their units are, give or take those who are close to each other.
void ExpectHeadsAtTheirPlaces(int turn) {
    auto* strip = dynamic_cast<Component*>(Player::Find("TimeLine"));
    ASSERT_TRUE(strip);
    ModBattle& battle = *ModBattle::Current();
    // The strip runs from "n1" to "n2". If it began at 100 and were 600 long, a unit at a quarter
    // of the longest timeline would belong at 250.
    float begin = strip->Get("n1")->X(), length = strip->Get("n2")->X() - begin;
    for (const auto& entry : battle.GetCurRoundInfo()->heroque())
        for (const auto& child : strip->Children()) {
            // Heads are matched by the number they show. A unit without a visible head is passed
            // over.
            auto* head = dynamic_cast<Component*>(child.Get());
            Object* number = head && head->Visible() ? head->GetChild("PosNum") : nullptr;
            if (!number || number->Text() != std::to_string(entry.heropos())) continue;
            float way = static_cast<float>(entry.timeline()) / static_cast<float>(battle.replay->GetMaxTimeLine());
            EXPECT_NEAR(head->X(), begin + length * way, 65) << "turn " << turn << ", unit " << entry.heropos();
        }
}

/// The opening's battle as a newcomer plays it: no tap without effect, and no light that stays.
TEST(Journey, FirstBattleByHand) {
    World world("settings.checkpoint = 200");
    ASSERT_TRUE(world.LogIn("nora") && world.Tap("beginButton"));
    ASSERT_TRUE(world.Tap("btnRandom") && world.Tap("CreateWindow/btnOk"));
    int turns = 0;
    std::set<int> met;
    // Goes on while there is something to choose. It ends with the battle, after 60 s without
    // either, or at the 80th turn, so a battle that gets stuck can't hold the test forever.
    while (world.WaitFor([] { return Chooses() || (ModBattle::Current() && Over()); }, 60) && !Over() && ++turns < 80) {
        EventSystem::FollowFrames(true);
        world.player.Wait(0.7f);
        // The choice may have passed during the wait; such a turn still counts.
        if (!Chooses()) continue;
        if (turns <= 3) world.player.Picture("by-hand-" + std::to_string(turns) + "-choice");
        // Takes the first skill in this order that can be tapped, stays selected and marks a
        // target.
        for (int wish : {3, 2, 4, 1}) {
            auto* skill = dynamic_cast<Button*>(Player::Find("Skill0" + std::to_string(wish)));
            if (skill && world.player.Tap(skill) && skill->Selected() && Marked()) break;
        }
        if (turns <= 3) world.player.Picture("by-hand-" + std::to_string(turns) + "-target");
        ExpectHeadsAtTheirPlaces(turns);
        std::vector<Avatar*> marked;
        for (const auto& unit : ModBattle::Current()->field->Avatars())
            if (unit->look.IsMarkedAsTarget()) marked.push_back(unit.Get());
        ASSERT_FALSE(marked.empty()) << "turn " << turns;
        // Goes round among the marked units: in turn 5 with three of them it is the one at index
        // 2.
        Avatar& target = *marked[static_cast<size_t>(turns) % marked.size()];
        int hero = target.BattleHeroInfo().id();
        if (met.insert(hero).second) world.player.Picture("by-hand-unit-" + std::to_string(hero));
        TapUnit(world, target, turns);
        EXPECT_TRUE(world.WaitFor([] { return !Chooses(); }, 1)) << "turn " << turns << ", hero " << hero << " at " << target.pos.Number();
        // If the tap had no effect, the turn is played another way, so that one failure doesn't
        // stop the rest of the battle.
        if (Chooses()) Act(world);
    }
    ASSERT_TRUE(ModBattle::Current() && Over()) << turns;
    world.player.Wait(1.5f);
    world.player.Picture("by-hand-won");
    // After the end, Escape mustn't bring up the question about leaving.
    world.player.Press(Key::Escape);
    EXPECT_FALSE(Player::Find("BattleWarningWindow") || Player::Find("Skill01") || Marked()) << "the battle is over";
    EXPECT_EQ(LightsThatStay(), 0);
    EventSystem::FollowFrames(false);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
