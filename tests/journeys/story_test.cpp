/*
 * Journeys drive a simulated player through the story's map, dialogs, team page and battles,
 * finding what he sees by object paths such as "StoryMainWindow/levelButton3". Every test builds
 * its own World, whose first argument is a script that prepares the role. From there the test taps
 * and waits, then compares what the client's data, the windows and sometimes the server say. A
 * whole fight goes through Fight, which expects the team page to be open and hands the result page
 * to ToTheWaysOn. Waits between steps matter, since pages load and fade while frames pass.
 */
#include <gtest/gtest.h>

#include "battle/flow/mod_battle.h"
#include "data/level/server_scene_data.h"
#include "data/localization_path.h"
#include "data/server_data.h"
#include "data/story/guide_args.h"
#include "data/team/server_team_data.h"
#include "data/team/team_args.h"
#include "story/story_windows.h"
#include "support/battle_steps.h"
#include "support/memory_content.h"
#include "support/short_movie.h"
#include "support/world.h"
#include "toolkit/loader.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// Taps on through the result, as often as it asks.
bool ToTheWaysOn(World& world) {
    // Each round ends either at the way back, which is success, or at another continue. If four
    // rounds pass without "Return", the result counts as stuck and the caller gets false.
    for (int step = 0; step < 4; ++step) {
        if (!world.WaitFor([] { return Player::Find("BattleEndNewWindow/continue") || Player::Find("BattleEndNewWindow/Return"); }, 120))
            return false;
        world.player.Wait(1.5f);
        world.player.Picture("story-result-" + std::to_string(step));
        // Looked up again after the pause rather than taken from the wait above, which doesn't
        // tell which of the two buttons it found. A "Return" that appears during the pause counts
        // too.
        if (Player::Find("BattleEndNewWindow/Return")) return true;
        world.player.Tap("BattleEndNewWindow/continue");
        // Gives the page time to take the tap. Otherwise the next round could find the same button
        // again and waste one of the four steps.
        world.player.Wait(0.2f);
    }
    return false;
}

/// The daily round: from the city over the map and the team to a battle, what it brings, and back with the next level open.
TEST(Journey, Story) {
    // In the script "and" binds tighter than "or". Levels from 10000 on lose every id whose last
    // two digits exceed 1, and from 20000 on all go. So 10101 stays, 10102 and 20101 are removed,
    // and 101 is untouched. That leaves 10102 as the next level to win.
    World world(
        "veteran('mira') local role = roleOf('mira') for id in pairs(role.levels) do if id >= 10000 and id % 100 > 1 or id >= 20000 then "
        "role.levels[id] = nil end end push(role, function() gain(role, 70000002, 1) gain(role, 70000001, 1) end)");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    ASSERT_TRUE(world.Tap("StoryButton"));
    ASSERT_TRUE(world.WaitForObject("StoryMainWindow"));
    player.Wait(1);
    player.Picture("story-1-map");
    // Held as a reference for the whole test: the checks after the battle read the same object and
    // count on it having been updated in place.
    const auto& scenes = ServerData<ServerSceneData>();
    constexpr int first = 10101, second = 10102, third = 10103;
    ASSERT_TRUE(scenes.LevelIsFinish(first));
    ASSERT_FALSE(scenes.LevelIsFinish(second));
    ASSERT_TRUE(world.WaitForObject("chapterList"));
    player.TapAt({160, 130});  // the first chapter
    player.Wait(0.5f);
    // The box window may or may not come up by itself, so both cases are brought to the same list
    // of levels.
    if (Player::Find("PassBoxShowWindow")) {
        player.Picture("story-2-box");
        world.Tap("PassBoxShowWindow/btnClose");
        player.Wait(0.5f);
    }
    player.Picture("story-3-levels");
    // The third level is still locked, so this tap must lead nowhere. The two checks below tell a
    // refused tap from one that opened the team page.
    world.Tap("levelButton3");
    player.Wait(0.4f);
    EXPECT_NE(scenes.LevelIsLock(third), ServerSceneLockErr::Unlock);
    EXPECT_FALSE(Player::Find("NormalPVETeamWindow"));

    player.Wait(2);
    ASSERT_TRUE(world.Tap("levelButton2"));
    ASSERT_TRUE(world.WaitForObject("NormalPVETeamWindow"));
    player.Wait(1);
    player.Picture("story-4-team");
    for (int hero = 1; hero <= 4; ++hero) {
        // Heads 1 to 4 stand for the slots with index 2 to 5, so head 1 looks at heroes[2]. Slots
        // 0 and 1 are left as they are, and a filled slot is skipped so that its hero isn't
        // changed.
        if (ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::One)->heroes[static_cast<size_t>(hero + 1)]) continue;
        world.Tap("heroHead" + std::to_string(hero));
        player.Wait(0.3f);
        // The sum gives x = 902, 1002, 1102 and 1202 for heroes 1 to 4, always at y = 254. Each
        // empty slot thus gets a different place in the row.
        player.TapAt({846 + 8 + 48 + 100.f * static_cast<float>(hero - 1), 84 + 122 + 48});
    }
    player.Wait(0.5f);
    player.Picture("story-5-choosing");
    // If every slot was filled already, no head was tapped and there may be no picker to save.
    if (Player::Find("picker/btnSave")) world.Tap("picker/btnSave");
    player.Wait(0.5f);
    player.Picture("story-6-ready");
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() != nullptr; }, 20));
    ASSERT_TRUE(world.WaitForObject("AutoButton", 20) && world.Tap("AutoButton"));
    ASSERT_TRUE(ToTheWaysOn(world));
    ASSERT_TRUE(scenes.LevelIsFinish(second));
    world.Tap("BattleEndNewWindow/Return/BattleEnd");
    // The button alone isn't enough, because the map can exist while the loading window is still
    // up.
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("StoryMainWindow/levelButton3") && !Player::Find("LoadingWindow"); }, 20));
    player.Wait(0.7f);
    player.Picture("story-7-next-open");
    EXPECT_EQ(scenes.LevelIsLock(third), ServerSceneLockErr::Unlock);
    // Any line in the log fails the journey, even if all checks passed. ADD_FAILURE doesn't stop
    // the test, so every line gets reported.
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Into the battle and through its result, back to where it began.
void Fight(World& world, bool wins) {
    // The function returns void because ASSERT macros need it. A failed one leaves only this
    // function, and the calling test goes on with its next line.
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    EventSystem::FollowFrames(true);  // what counts are the player's seconds
    bool ended = world.WaitFor(
        [] {
            // The condition does work as well: each time it is asked, it lets the heroes act
            // before it looks whether the battle is over.
            LetThemFight();
            return Over();
        },
        240);
    // Set back before the assertion below, which may leave the function. The switch is static and
    // would otherwise stay on for whatever runs next.
    EventSystem::FollowFrames(false);
    ASSERT_TRUE(ended && ModBattle::Current());
    EXPECT_EQ(ModBattle::Current()->IsWin(), wins);
    ASSERT_TRUE(ToTheWaysOn(world));
    world.player.Picture(wins ? "chapter-won" : "chapter-lost");
    world.player.Tap("BattleEndNewWindow/Return/BattleEnd");
}

/// The last battle of a chapter, lost and then won: behind it the next chapter opens, once. Boxes stay claimed.
TEST(Journey, ChapterEnd) {
    // Everything up to 10107 is finished with three stars, and only 10103 has a box in state 1,
    // which must become 2 once it is claimed. The team keeps its first hero and gets hero 3020 in
    // slot 3, with the other slots empty, so that the first battle is lost.
    World world(R"(newcomer('mira', { checkpoint = 1010, levels = {} }) local role = roleOf('mira')
        for _, id in ipairs({ 101, 102 }) do role.levels[id] = { config_id = id, scene_state = 2, finish_mod = 1, star = 3, box_state = 0 } end
        for id = 10101, 10107 do role.levels[id] = { config_id = id, scene_state = 2, finish_mod = 1, star = 3, box_state = id == 10103 and 1 or 0 } end
        for guid, hero in pairs(role.heroes) do if hero.config_id == 3020 then role.teams[1].heroes = { role.teams[1].heroes[1], 0, guid, 0, 0, 0 } end end)");
    Player& player = world.player;
    // Takes a single Lua expression, since "return" is put in front of it, and gives the server's
    // present value as text. Comparing with it shows what the server holds, not what the client
    // believes.
    auto server = [&](const std::string& code) { return world.server.Run("local role = roleOf('mira') return " + code); };
    ASSERT_TRUE(EnterCity(world));
    auto secondChapter = [] { return ServerData<ServerSceneData>().ChapterIsLock(Tables::Get<LevelDataSet>().chapterList.begin()[1]); };
    player.Wait(0.5f);
    std::string stamina = server("role.stamina");

    // What his level has opened is told first.
    auto openMap = [&] { return world.WaitFor([&] { return Player::Find("StoryMainWindow") || (player.Tap("StoryButton") && false); }); };
    auto goOn = [&] { return world.Tap("storyComponent/start") && world.WaitForObject("NormalPVETeamWindow", 20); };
    // The condition in openMap taps the button whenever the map isn't there yet. Its "&& false"
    // keeps a successful tap from counting as arrival, so only the window itself ends the wait.
    ASSERT_TRUE(openMap());
    ASSERT_TRUE(goOn());
    player.Wait(0.8f);
    Fight(world, false);
    ASSERT_TRUE(world.WaitFor([] { return Player::Find("StoryMainWindow") && !Player::Find("LoadingWindow"); }, 20));
    // A lost battle must leave the next chapter shut and still cost one stamina. Together with the
    // check after the victory, this shows that winning is what opens it.
    EXPECT_EQ(secondChapter(), ServerSceneLockErr::StoryLimit);
    EXPECT_EQ(server("role.stamina"), std::to_string(std::stoi(stamina) - 1));

    // Friends come, and they have trained hard.
    world.server.Run(
        "local role = roleOf('mira') for i, id in ipairs({ 6010, 6020, 5020, 5010 }) do role.teams[1].heroes[i + 2] = newHero(role, id, 6, "
        "20).guid end resend(role)");
    // The script has put the four new heroes in slots i + 2, that is 3 to 6, so the hero from the
    // start of the test in slot 3 is replaced. The pause comes between resending the role and
    // opening the team page.
    player.Wait(0.8f);
    ASSERT_TRUE(goOn());
    player.Wait(0.8f);
    Fight(world, true);
    std::string gold = server("role.gold");
    ASSERT_TRUE(world.WaitForObject("StoryDialogWindow/words", 30));
    EXPECT_EQ(server("role.gold"), gold);
    ASSERT_TRUE(world.WaitFor(
        [&] {
            // Taps only while the guide is absent, so that his first words aren't tapped away
            // before the picture and the check of the lock.
            if (!Player::Find("GuideDialogWindow")) player.TapAt({640, 600});
            player.Wait(0.1f);
            return Player::Find("GuideDialogWindow/words") != nullptr;
        },
        120));
    player.Wait(1);
    player.Picture("chapter-1-word");
    // The lock has to be there while the guide speaks and go only after he is done. Checking it
    // later would miss the order.
    EXPECT_TRUE(Player::Find("StoryMainWindow/storyComponent/lock"));
    ASSERT_TRUE(world.WaitFor(
        [&] {
            player.TapAt({640, 600});
            player.Wait(0.1f);
            return !Player::Find("GuideDialogWindow");
        },
        60));
    player.Wait(0.8f);
    player.Picture("chapter-2-opens");
    ASSERT_TRUE(world.WaitFor([] { return !Player::Find("StoryMainWindow/storyComponent/lock"); }));
    EXPECT_EQ(secondChapter(), ServerSceneLockErr::Unlock);
    // Asked repeatedly, because the server may learn of the new checkpoint later than the window
    // shows the open chapter.
    EXPECT_TRUE(world.WaitFor([&] { return server("role.checkpoint") == "1012"; }));

    // Both kinds of boxes.
    player.Wait(1);
    player.TapAt({160, 130});
    // False if no reward ever appears, so asserting on it also proves that the box gave something.
    // The tap is repeated until the window is gone, as an early one may have no effect.
    auto closeReward = [&] {
        if (!world.WaitForObject("RewardWarningWindow")) return false;
        player.Wait(0.8f);
        return world.WaitFor([&] {
            player.TapAt({640, 690});
            player.Wait(0.2f);
            return !Player::Find("RewardWarningWindow");
        });
    };
    player.Wait(0.5f);
    if (Player::Find("PassBoxShowWindow")) world.Tap("PassBoxShowWindow/btnClose");
    player.Wait(0.5f);
    // The cast gives null both when nothing is found and when the object is of another type, so
    // one assertion covers both.
    auto* boxes = dynamic_cast<Component*>(Player::Find("starBox"));
    ASSERT_TRUE(boxes);
    player.Tap(boxes->GetChildAt(2));
    ASSERT_TRUE(closeReward());
    EXPECT_EQ(server("role.starBoxes[111]"), "true");
    // Taps the first box that carries a red dot, whichever of the two it is. With no dot yet, or a
    // failed tap, it returns false and is asked again.
    ASSERT_TRUE(world.WaitFor([&] {
        for (const char* box : {"passBox1", "passBox2"}) {
            Object* found = Player::Find(std::string("StoryMainWindow/") + box + "/redDot");
            if (found) return player.Tap(box);
        }
        return false;
    }));
    ASSERT_TRUE(closeReward());
    EXPECT_EQ(server("role.levels[10103].box_state"), "2");
    player.Wait(0.5f);
    player.Picture("chapter-3-boxes");

    // After a restart the client has to get the claims from the server again, so the checks below
    // can't pass on what it remembered. The scene data is therefore fetched only after the city is
    // entered anew.
    GameEngine::Instance()->RestartLater();
    player.Wait(0.2f);
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    const auto& scenes = ServerData<ServerSceneData>();
    EXPECT_EQ(scenes.BoxState(10103), 2);
    const ChapterStarReward* claimed = scenes.GetChapterReward(1, 1);
    EXPECT_TRUE(claimed && claimed->Get(0));
    ASSERT_TRUE(openMap());
    player.Wait(1);
    EXPECT_TRUE(Player::Find("StoryMainWindow"));
    EXPECT_FALSE(Player::Find("GuideDialogWindow")) << "a chapter opens once";
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// The first battle begins by itself. Whom the server doesn't let in chooses a team, and enters when he can. Until then the map is
/// behind him, though he came from a battle.
TEST(Journey, ABattleOfTheStoryIsRefused) {
    World world("newcomer('mira', { checkpoint = 1002 }) roleOf('mira').stamina = 0");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    player.Wait(0.5f);
    world.server.Run("push(roleOf('mira'), function() roleOf('mira').stamina = 0 changed.attr.stamina = true end)");
    UIManager::Instance()->OpenWindow(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1003, true));
    ASSERT_TRUE(world.WaitForObject("NormalPVETeamWindow", 20));
    EXPECT_FALSE(ModBattle::Current());
    player.Wait(0.5f);
    player.Press(Key::Escape);
    ASSERT_TRUE(world.WaitForObject("StoryMainWindow"));
    ASSERT_TRUE(world.Tap("storyComponent/start") && world.WaitForObject("NormalPVETeamWindow", 20));
    // With stamina at 0 the battle was refused and the team page came instead. Now that it is 30,
    // the same start button must lead into the battle.
    world.server.Run("push(roleOf('mira'), function() roleOf('mira').stamina = 30 changed.attr.stamina = true end)");
    player.Wait(1);
    ASSERT_TRUE(world.Tap("NormalPVETeamWindow/start"));
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() != nullptr; }, 30));
}

/// Whoever taps faster than the story goes misses nothing of it, and sees everybody. Its movies speak his language.
TEST(Journey, AFastReader) {
    // The folder and the content are declared before the world, so they exist when it starts and
    // are destroyed after it. The movie is offered only under "Subdir_KR", which goes with the
    // Korean language set in the configuration, so a wrong folder would leave the loader without
    // it.
    TemporaryFolder made;
    ASSERT_TRUE(MakeMovie(made.path / "opening.mp4"));
    MemoryContent content(MemoryContent::Files{{"Video/Subdir_KR/opening.mp4", ReadFile(made.path / "opening.mp4").value_or("")}}, true);
    World world("veteran('mira')", [](SystemConfig& config) { config.languageType = static_cast<int>(LocationType::Korea); });
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    ui.GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1104, true));
    player.Wait(0.1f);
    ASSERT_TRUE(player.Tap("StoryDialogWindow/skipButton")) << "while the scene still appears";
    player.Wait(0.7f);
    ASSERT_EQ(world.TextOf("words/heroName"), "카엘");
    // He appears slowly, and somebody else speaks before he is there.
    ASSERT_TRUE(player.WaitFor([&] {
        player.TapAt({640, 600});
        return world.TextOf("words/heroName") == "미라";
    }));
    // Looks every tenth of a second for about two seconds. The first steps are exempt, as the
    // figure may still be fading; after them a fade left over from the interrupted speaker would
    // show as an alpha below 1.
    for (float passed = 0; passed < 2; passed += 0.1f) {
        player.Wait(0.1f);
        if (passed > 0.4f) ASSERT_EQ(Player::Find("StoryDialogWindow/heroSpine")->Alpha(), 1) << passed;
    }
    player.Picture("story-fast-reader");

    ui.GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1009, true));
    player.Wait(0.5f);
    auto* movie = dynamic_cast<Loader*>(Player::Find("animation_FullScreen"));
    ASSERT_TRUE(movie && movie->GetTexture());
    // The width is that of the movie made above, so another picture in the loader wouldn't pass.
    EXPECT_EQ(movie->GetTexture()->Width(), 64);
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Between two steps a lesson may lead elsewhere. Who comes back reads on.
TEST(Journey, TheStoryGoesOnAfterALesson) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    constexpr int first = 1000;
    // Stands in for the lessons: it answers true, meaning that it has led the player elsewhere,
    // only when step 1000 ends. For everything else it returns false.
    Lessons::checkGuide = [&](GuideConditionEnum happened, int what) {
        if (happened != GuideConditionEnum::END_STORY || what != first) return false;
        ui.GoToPage(WindowPage::ShopWindow);
        return true;
    };
    ui.GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(first, true));
    world.player.Wait(0.5f);
    // Skips until the shop is there; as in openMap, the tap itself never ends the wait.
    ASSERT_TRUE(world.WaitFor([&] { return Player::Find("ShopWindow") || (world.player.Tap("skipButton") && false); }));
    world.player.Wait(0.5f);
    ui.OpenBackWindowPage();
    EXPECT_TRUE(world.WaitForObject("StoryDialogWindow/place/tip"));
}

/// A chapter's cover comes near when its story begins. Whom something leads away just then finds it in its place.
TEST(Journey, TheCoverGoesBack) {
    World world("newcomer('mira', { checkpoint = 900 })");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    ui.GoToPage(WindowPage::StoryMainWindow);
    // Looks the cover up afresh at each call, since a pointer kept from before might not outlive
    // leaving the page.
    auto cover = [] { return Player::Find("StoryMainWindow/storyComponent/chapterCover"); };
    world.player.Wait(0.5f);
    ASSERT_TRUE(cover());
    const Vec2 size = cover()->Scale();
    ASSERT_TRUE(world.Tap("StoryMainWindow/storyComponent/start"));
    world.player.Wait(0.4f);
    // Proves that the cover was already growing or shrinking when the player is led away. Without
    // this, the last comparison would pass even if nothing had ever moved.
    EXPECT_NE(cover()->Scale(), size);
    ui.BackMainCity();
    world.player.Wait(1);
    ui.GoToPage(WindowPage::StoryMainWindow);
    ASSERT_TRUE(cover());
    EXPECT_EQ(cover()->Scale(), size);
}

/// Everything that belongs to the story, on narrow and on wide screens.
TEST(Journey, StoryOnOtherScreens) {
    World world("newcomer('mira', { checkpoint = 1003 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    for (auto [width, height, name] : {std::tuple{960, 720, "narrow"}, {1600, 720, "wide"}}) {
        world.screen.Resize(width, height);
        // Both rounds begin in the city, so the second doesn't start from the team page that the
        // first ended on.
        ui.BackMainCity();
        player.Wait(0.3f);
        // The binding gets a name of its own in the capture because lambdas can't capture
        // structured bindings before C++20. The pictures are called, for example,
        // "story-narrow-map" and "story-wide-map".
        auto look = [&, name = name](const std::string& what) {
            player.Wait(0.8f);
            player.Picture("story-" + std::string(name) + "-" + what);
        };
        ui.GoToPage(WindowPage::StoryMainWindow);
        look("map");
        ui.GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1002, true));
        look("narrator");
        // The point lies within both widths, 960 and 1600, so the same taps serve both screens.
        // The pauses keep them apart as separate taps.
        player.TapAt({480, 400});
        player.Wait(0.2f);
        player.TapAt({480, 400});
        player.Wait(0.2f);
        player.TapAt({480, 400});
        player.Wait(0.2f);
        player.TapAt({480, 400});
        look("dialog");
        ui.GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(101));
        look("team");
    }
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Who was called away into a battle, by his room or a match, reads on afterwards.
TEST(Journey, TheStoryGoesOnAfterAnotherBattle) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager::Instance()->GoToPage(WindowPage::StoryDialogWindow, std::make_shared<StoryDialogWindowArgs>(1002, true));
    ASSERT_TRUE(world.WaitForObject("StoryDialogWindow/skipButton"));
    EnterLevel(102);
    ASSERT_TRUE(world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30));
    // Quitting leaves the battle without a result page to go through, so the dialog has to come
    // back with no further tap.
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.WaitForObject("StoryDialogWindow"));
    world.player.Wait(2);
    world.player.Picture("story-after-another-battle");
    // Shows that the dialog isn't merely visible again but still works: skipping must carry the
    // story on to the team page.
    world.Tap("StoryDialogWindow/skipButton");
    EXPECT_TRUE(world.WaitForObject("NormalPVETeamWindow"));
}

}  // namespace
}  // namespace Orvane
