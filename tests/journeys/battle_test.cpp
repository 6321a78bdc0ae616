#include <gtest/gtest.h>

#include "battle/field/avatar.h"
#include "battle/field/avatar_bar.h"
#include "battle/field/battle_field.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "battle/flow/turn.h"
#include "data/server_data_manager.h"
#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "support/battle_steps.h"
#include "support/world.h"
#include "toolkit/button.h"

namespace Orvane {
namespace {

void EnterLevel(int level) {
    GameMessage::GameMessage_CGEnterScene request;
    request.set_config_id(level);
    GameEngine::Send(request);
}

/// A battle by hand from the first choice to the last blow. The next one begins with the wishes that this one ended with.
TEST(Journey, Battle) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    constexpr int level = 102;
    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    world.player.Wait(0.5f);
    world.player.Picture("hud-1-choice");
    world.player.Hold(Player::Find("Skill02"), 0.8f);
    EventSystem::FollowFrames(true);
    int wave = 1, turns = 0;
    bool beast = false, boss = false;
    while (world.WaitFor([] { return Over() || Chooses(); }, 30) && !Over() && ++turns < 60) {
        ModBattle* battle = ModBattle::Current();
        world.player.Wait(0.3f);
        if (battle->CurStage() != wave) world.player.Picture("hud-2-wave-" + std::to_string(wave = battle->CurStage()));
        if (!boss && battle->field->BossAvatar()) boss = world.player.Picture("hud-3-boss");
        if (Player::Find("SpirtAnimaNum") && world.TextOf("SpirtAnimaNum") == "100%") {
            world.player.Picture("hud-4-beast-ready");
            beast |= world.player.Tap("SummonSkillButton");
        }
        EXPECT_TRUE(!Chooses() || Act(world)) << "no skill can be used";
        if (turns == 3) {
            world.player.Wait(0.7f);
            world.player.Picture("hud-5-action");
        }
    }
    ASSERT_TRUE(ModBattle::Current() && ModBattle::Current()->IsRoomEnd()) << "after " << turns << " turns, in wave " << wave;
    EXPECT_TRUE(ModBattle::Current()->IsWin());
    EXPECT_TRUE(beast);
    EventSystem::FollowFrames(false);
    while (world.WaitFor([] { return Player::Find("BattleEndNewWindow/continue") || Player::Find("BattleEndNewWindow/Return"); }, 20) &&
           !Player::Find("BattleEndNewWindow/Return"))
        world.player.Tap("BattleEndNewWindow/continue");
    world.Tap("BattleEndNewWindow/Return/BattleEnd");
    ASSERT_TRUE(world.InCity());

    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor(Chooses, 30));
    for (const char* button : {"SpeedButton", "AnimationButton", "AutoButton"}) EXPECT_TRUE(world.player.Tap(button)) << button;
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current()->IsAuto() && !Player::Find("Skill01"); }, 5));
    world.player.Wait(1);
    world.player.Picture("hud-6-auto");
    ASSERT_TRUE(world.Tap("QuitButton"));
    world.player.Wait(0.4f);
    world.player.Picture("hud-7-quit");
    ASSERT_TRUE(world.Tap("OKButton2"));
    ASSERT_TRUE(world.InCity());

    EnterLevel(level);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->IsAuto(); }, 30));
    EXPECT_EQ(ServerDataManager::Instance()->playerData.FightSpeed, BattleSpeedType::BattleSpeed_2);
    EXPECT_TRUE(world.WaitFor([] { return ModBattle::Current()->turn->bAutoJumpAllMovie && ModBattle::Current()->GetBaseTimeScale() > 1; }, 10));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
