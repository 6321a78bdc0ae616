/*
 * Plays a newcomer's first evening without a fixed script. After the account has its name, a
 * polled function looks at what is on the screen, follows a lesson if there is one and otherwise
 * taps the first known button, until the first level is won and the story goes on. Scene() turns
 * the screen into a word; these words name the pictures, and afterwards they show whether the
 * important scenes came up.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "battle/flow/mod_battle.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "support/battle_steps.h"
#include "support/lessons.h"

namespace Orvane {
namespace {

/// What somebody new sees, in words for the pictures.
std::string Scene() {
    // The first match wins, so the order matters. The windows after a battle come before the
    // battle, which keeps their names even if ModBattle::Current() is still set, and a city with a
    // lesson comes before the plain city.
    if (Player::Find("BattleEndNewWindow/LevelUp")) return "level-up";
    if (Player::Find("BattleEndNewWindow/Return")) return "result";
    if (Player::Find("BattleEndNewWindow/GList") || Player::Find("BattleEndNewWindow/endAddItem")) return "reward";
    if (ModBattle::Current()) return "battle";
    if (Player::Find("GachaMainWindow")) return "summoning";
    if (Lessons::IsGuiding()) return "city-with-a-lesson";
    if (Player::Find("MainCityWindow/PlayerInformation")) return "city";
    if (Player::Find("NormalPVETeamWindow")) return "team";
    if (Player::Find("StoryMainWindow")) return "map";
    if (Player::Find("StoryDialogWindow/letter")) return "letter";
    if (Player::Find("StoryDialogWindow/place")) return "place";
    if (Player::Find("StoryDialogWindow/words") || Player::Find("StoryDialogWindow/aside")) return "dialog";
    // A "movie" is the story window with none of the parts asked for above. The empty word means
    // that nothing known is showing; the caller does not record it.
    return Player::Find("StoryDialogWindow") ? "movie" : "";
}

/// Somebody new taps whatever there is to tap. He sees the city, hears a story, wins a battle, and has learned something.
TEST(Journey, FirstEvening) {
    World world;
    Player& player = world.player;
    ASSERT_TRUE(world.LogIn("nora"));
    world.Tap("beginButton");
    ASSERT_TRUE(world.WaitForObject("CreateWindow"));
    world.Tap("btnRandom");
    player.Picture("evening-0-name");
    world.Tap("CreateWindow/btnOk");
    constexpr int firstLevel = 101;
    const auto& scenes = ServerData<ServerSceneData>();
    double begin = Clock::Now();
    std::vector<std::string> seen;
    // Each round ends after one lesson step or one tap and returns false, so the next round looks
    // at the screen afresh. True is returned only by the last line of the function.
    bool won = world.WaitFor(
        [&] {
            // A battle's seconds are the player's; whoever waits for an answer of the server has real ones.
            EventSystem::FollowFrames(ModBattle::Current() && !ModBattle::Current()->IsRoomEnd());
            // The server's answer takes real time, so the thread really sleeps for the length of a
            // frame here instead of going on to look for buttons.
            if (Player::Find("LoadingWindow") || Player::Find("TurningWaitWindow")) {
                std::this_thread::sleep_for(std::chrono::duration<float>(Player::frame));
                return false;
            }
            player.Wait(0.5f);
            if (Player::Find("WarningWindow")) player.Picture("evening-question");
            EXPECT_FALSE(Player::Find("WarningWindow")) << "a question";
            std::string now = Scene();
            // Asked a second time, because loading may have begun during the half second of
            // waiting.
            if (Player::Find("LoadingWindow")) return false;
            LetThemFight();
            if (!now.empty() && std::ranges::find(seen, now) == seen.end()) {
                player.Wait(1);
                // A scene counts only if it still shows a second later. Otherwise it stays
                // unrecorded, and a later round may try it again.
                if (Scene() != now) return false;
                seen.push_back(now);
                std::printf("%3.0f s: %s\n", Clock::Now() - begin, now.c_str());
                player.Picture("evening-" + std::to_string(seen.size()) + "-" + now);
            }
            if (FollowLesson(world)) return false;
            // The order is the priority: the first button found gets this round's tap, and the
            // others have to wait for a later one.
            for (const char* button : {"BattleEndNewWindow/Return/BattleEnd", "BattleEndNewWindow/continue", "NormalPVETeamWindow/start",
                                       "StoryDialogWindow/letter/closetip", "StoryDialogWindow/tap", "StoryMainWindow/storyComponent/start",
                                       "MainCityWindow/MainView/StoryButton"}) {
                Object* found = Player::Find(button);
                if (!found) continue;
                // Of these names only "StoryDialogWindow/tap" ends with "tap"; it is answered with
                // a tap at a fixed point instead of on the object.
                if (std::string_view(button).ends_with("tap")) player.TapAt({640, 600});
                else player.Tap(found);
                break;
            }
            return scenes.LevelIsFinish(firstLevel) && !ModBattle::Current() && Player::Find("StoryDialogWindow/words");
        },
        400);
    // The rounds switch this back and forth, so it is put back whichever way the loop ended.
    EventSystem::FollowFrames(false);
    EXPECT_TRUE(won) << (seen.empty() ? "" : seen.back());
    EXPECT_EQ(world.server.Run("return roleOf('nora').mainteam"), "1") << "the server knows who fights";
    // Five minutes are the most. The clock also counts the frames in which this machine waited for answers, so it only tells.
    RecordProperty("seconds", std::to_string(Clock::Now() - begin));
    for (const char* scene : {"city-with-a-lesson", "summoning", "dialog", "battle", "reward", "level-up"})
        EXPECT_TRUE(std::ranges::any_of(seen, [&](const std::string& one) { return one.starts_with(scene); })) << scene;
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
