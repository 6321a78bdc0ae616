#include <gtest/gtest.h>

#include "battle/flow/mod_battle.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "support/world.h"

namespace Orvane {
namespace {

/// Somebody new taps whatever there is to tap, and finds himself behind the first battle of the story with a reward.
TEST(Journey, FirstEvening) {
    World world("settings.checkpoint = 999");
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn("nora"));
    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("CreateWindow"));
    world.Tap("btnRandom");
    world.Tap("CreateWindow/btnOk");
    ASSERT_TRUE(world.WaitForObject("StoryDialogWindow", 30));
    constexpr int firstLevel = 101;
    const auto& scenes = ServerData<ServerSceneData>();
    int pictures = 0;
    std::string seen;
    bool won = world.WaitFor([&] {
        std::string now = Player::Find("BattleEndNewWindow") ? "result" : ModBattle::Current() ? "battle" : Player::Find("NormalPVETeamWindow") ? "team"
                        : Player::Find("StoryDialogWindow/letter") ? "letter" : Player::Find("StoryDialogWindow/place") ? "place"
                        : Player::Find("StoryDialogWindow/words") ? "words" : Player::Find("StoryDialogWindow") ? "story" : "";
        player.Wait(0.5f);
        if (now != seen && !now.empty() && pictures < 20) player.Picture("evening-" + std::to_string(++pictures) + "-" + now);
        seen = now;
        for (const char* button : {"BattleEndNewWindow/Return/BattleEnd", "BattleEndNewWindow/continue", "NormalPVETeamWindow/start", "StoryDialogWindow/letter/closetip", "StoryDialogWindow/tap"}) {
            Object* found = Player::Find(button);
            if (!found) continue;
            if (std::string_view(button).ends_with("tap")) player.TapAt({640, 600});
            else player.Tap(found);
            break;
        }
        return scenes.LevelIsFinish(firstLevel) && !ModBattle::Current() && Player::Find("StoryDialogWindow/words");
    }, 150);
    EXPECT_TRUE(won) << seen;
    player.Picture("evening-on");
    EXPECT_GE(ServerDataManager::Instance()->playerData.Checkpoint(), 1003);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
