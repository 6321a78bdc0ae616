/*
 * Plays the guided lessons as a new player meets them, from the first bubble in the city through a
 * battle in two waves to the farewell. Lua scripts set up the player on the practice server, the
 * tests tap or let FollowLesson act, and progress is checked on both sides: the server's
 * newbiecomplete list and the client's guide manager and windows. Lessons build on each other, so
 * the battle tests start from a player who has the first ones behind him. The seeded test at the
 * end breaks into the steps by key, lost connection, restart or closed windows, and expects the
 * lessons to finish all the same.
 */
#include <gtest/gtest.h>

#include <random>

#include "battle/flow/mod_battle.h"
#include "battle/flow/turn.h"
#include "data/hero/server_hero_data.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/story/battle_dialog_table.h"
#include "guide/guide_manager.h"
#include "support/battle_steps.h"
#include "support/lessons.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "ui/explain_windows.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// Goes through the manager on each call, so that no test holds on to a reference across a restart.
const ServerPlayerData& Me() {
    return ServerDataManager::Instance()->playerData;
}

/// The connection is lost, and taken up again.
bool Reconnect(World& world) {
    // The steps are chained with &&, so the first one that fails ends the attempt with false. True
    // means that both the question and the waiting window are gone.
    world.server.DropAll();
    return world.WaitForObject("WarningWindow/OKButton2", 20) && world.Tap("WarningWindow/OKButton2") &&
           world.WaitFor([] { return !Player::Find("WarningWindow") && !Player::Find("TurningWaitWindow"); }, 20);
}

/// On a tablet, a long phone and the usual screen.
void Pictures(World& world, const std::string& name) {
    // The first wait lets windows finish coming in, and three frames after each resize let the
    // layout follow. The usual 1280 by 720 comes last, so fixed points tapped afterwards still
    // mean the same place. "lessons-3-unit" gives "lessons-3-unit-4-3", "lessons-3-unit-20-9" and
    // "lessons-3-unit".
    world.player.Wait(0.7f);
    for (auto [shape, width, height] : {std::tuple("-4-3", 960, 720), std::tuple("-20-9", 1600, 720), std::tuple("", 1280, 720)}) {
        world.screen.Resize(width, height);
        world.player.Wait(3 * Player::frame);
        world.player.Picture(name + shape);
    }
}

// Counts with pairs, which works for any keys, where Lua's # only fits a sequence. The answer
// comes back as text, so callers turn it into a number.
std::string Heroes(World& world) {
    return world.server.Run("local n = 0 for _ in pairs(roleOf('mira').heroes) do n = n + 1 end return n");
}

/// From the first sight of the city to the first summoning and into the story. Then he is free.
TEST(Journey, Tutorial) {
    // News is switched on to show that it is held back while the lessons run. The empty
    // newbiecomplete means no lesson counts as done.
    World world("settings.news = true newcomer('mira', { checkpoint = 1000, newbiecomplete = {} }) roleOf('mira').items[20000001] = nil");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    // Taken before the summoning, so the checks at the end compare with a difference of one and
    // not with a fixed number.
    const int heroes = std::stoi(Heroes(world));
    auto look = [&](const std::string& name) { Pictures(world, "tutorial-" + name); };
    ASSERT_TRUE(world.WaitForObject("GuideBubbleWindow/words"));
    look("1-bubble");
    ASSERT_TRUE(Reconnect(world));
    // The condition is never true, so this always runs its full time, and the result is ignored on
    // purpose.
    world.WaitFor([] { return false; }, 1.5);  // all that may have changed is asked again
    ASSERT_TRUE(world.WaitForObject("GuideBubbleWindow/touch", 20));
    player.Wait(0.3f);
    player.Tap("StoryButton");
    EXPECT_FALSE(Player::Find("StoryMainWindow")) << "one thing at a time";
    // The city may only now open anew, and take the bubble along for a moment.
    ASSERT_TRUE(world.WaitFor([&] {
        // The point lies in the button's own space and is turned into the stage's, so it follows
        // the button when the layout moves. It is tapped only while the bubble is up, and again in
        // a later round if the bubble comes back.
        constexpr Vec2 roof{61, 14};
        if (Player::Find("GuideBubbleWindow/touch")) player.TapAt(Player::Find("LuckyButton")->LocalToRoot(roof));
        player.Wait(0.3f);
        return Player::Find("ForceGuildMainCitySysWIndow/touch") != nullptr;
    }));
    look("2-touch");
    player.TapAt({200, 300});  // wherever
    ASSERT_TRUE(world.WaitForObject("GachaMainWindow/LuckydrawButton"));
    // Neither the back key nor the fanhui button may lead out while the summoning is still to be
    // done.
    player.Press(Key::Escape);
    look("3-summon");
    EXPECT_FALSE(Player::Find("GachaMainWindow/fanhui"));
    // However often he is led away, the present waits.
    for (int time = 0; time < 2; ++time) {
        UIManager::Instance()->BackMainCity();
        ASSERT_TRUE(world.WaitFor(
            [&] {
                // Looked at before FollowLesson acts, so the loop stops with the button on show
                // and the present not yet taken. The other way round, the lesson could tap it
                // here.
                if (Player::Find("GachaMainWindow/LuckydrawButton")) return true;
                FollowLesson(world);
                player.Wait(0.2f);
                return false;
            },
            30));
    }
    ASSERT_TRUE(world.Tap("GachaMainWindow/LuckydrawButton"));
    ASSERT_TRUE(world.WaitForObject("GachaResultWindow/Confirm", 30));
    look("4-companion");
    ASSERT_TRUE(world.Tap("GachaResultWindow/Confirm"));
    ASSERT_TRUE(world.WaitForObject("EntranceUnlockWindow", 20));
    look("5-story-opens");
    ASSERT_TRUE(world.WaitForObject("GuideDialogWindow/words", 20));
    look("6-words");
    // FollowLesson is called only for what it does; "&& false" keeps its answer from ending the
    // wait. Once the touch window is there, || skips the call, so the step itself is left for the
    // tap below.
    ASSERT_TRUE(world.WaitFor([&] { return Player::Find("ForceGuildMainCitySysWIndow/touch") || (FollowLesson(world) && false); }, 30));
    look("7-way");
    ASSERT_TRUE(player.Tap("StoryButton"));
    ASSERT_TRUE(world.WaitForObject("StoryMainWindow"));
    ASSERT_TRUE(world.WaitFor([] { return !Lessons::IsGuiding(); }));
    look("8-story");
    EXPECT_FALSE(Player::Find("closeNews"));
    ASSERT_TRUE(world.Tap("StoryMainWindow/backToMain"));
    // What is new in the game has waited.
    ASSERT_TRUE(world.WaitForObject("closeNews"));
    ASSERT_TRUE(world.InCity());
    look("9-free");
    // The top window being the page itself means that nothing lies above it any more.
    EXPECT_EQ(UIManager::Instance()->GetCurTopWindow(), UIManager::Instance()->GetCurPageWindow());
    // The list is joined in its own order, so this checks the order of the entries too. It waits,
    // as the server may hear of the last lesson a little later.
    EXPECT_TRUE(world.WaitFor([&] { return world.server.Run("return table.concat(roleOf('mira').newbiecomplete, ' ')") == "99999 1"; }));
    EXPECT_EQ(std::stoi(Heroes(world)), heroes + 1);
    // The same number as on the server, this time from the client's copy: the new hero must have
    // reached both.
    EXPECT_EQ(ServerData<ServerHeroData>().GetNormalHeroList().size(), static_cast<size_t>(heroes + 1));
    // Any line in the log fails the test. ADD_FAILURE doesn't stop, so all of them are reported.
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

// A player with lessons 99999 and 1 done and levels 101 to 103 finished. The four heroes go to
// places i + 2, that is 3 to 6, and leave places 1 and 2 of the team as they were.
constexpr const char* beforeTheLessons =
    R"(newcomer('mira', { level = 8, checkpoint = 1012, levels = {}, newbiecomplete = { 99999, 1 } }) local role = roleOf('mira')
    for id = 101, 103 do role.levels[id] = { config_id = id, scene_state = 2, finish_mod = 1, star = 3, box_state = 0 } end
    for i, id in ipairs({ 6010, 6020, 5020, 5010 }) do role.teams[1].heroes[i + 2] = newHero(role, id, 6, 20).guid end)";

/// A step that points at something that isn't there keeps nobody from the next one.
TEST(Journey, BattleLessonsGoOnWithoutAThing) {
    World world(beforeTheLessons);
    ASSERT_TRUE(EnterCity(world));
    // Tables are handed out as const, so the cast is needed to alter the step in place. It has to
    // happen before the level is entered, so that the battle meets the changed step.
    auto& step = const_cast<BattleGuideContentTableData&>(*Tables::Get<BattleDialogDataSet>().BattleGuideContentList.Find(5));
    step.contentType = "FORCE_TOUCH_DIALOG";
    step.param2 = "Nothing";
    EnterLevel(10101);
    ASSERT_TRUE(world.WaitFor(Chooses, 60));
    EXPECT_TRUE(world.WaitForObject("BattleGuideBubbleWindow/touch", 10));
}

/// A lesson in each wave of a battle. Who gives up hears them again; who wins is led to his heroes.
TEST(Journey, BattleLessons) {
    constexpr int level = 10101;
    World world(beforeTheLessons);
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    auto enter = [&] {
        // Both the battle and its round must exist before anything else happens, as the lines
        // after this use Current() without asking again.
        EnterLevel(level);
        return world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 30);
    };
    auto bubble = [] { return Player::Find("BattleGuideBubbleWindow/touch") != nullptr; };
    ASSERT_TRUE(enter());
    ASSERT_TRUE(world.WaitForObject("BattleDialog", 20));
    // While the opening words are spoken there is nothing to fight with and no way out; the skill
    // must be back once the bubble points at something.
    EXPECT_FALSE(Player::Find("Skill01"));
    EXPECT_FALSE(Player::Find("QuitButton"));
    player.Picture("lessons-1-words");
    ASSERT_TRUE(world.WaitFor(bubble, 20));
    EXPECT_TRUE(Player::Find("Skill01"));
    player.Wait(0.5f);
    player.Picture("lessons-2-line");
    // Giving up here, with the bubble still open, leaves the lesson unfinished, which is why the
    // same bubble is expected on the second visit.
    ModBattle::Current()->Quit();
    ASSERT_TRUE(world.InCity());
    EXPECT_FALSE(bubble());

    ASSERT_TRUE(enter());
    ASSERT_TRUE(world.WaitFor(bubble, 30));
    // The back key mustn't dismiss the bubble; only a tap on it does.
    player.Press(Key::Escape);
    EXPECT_TRUE(bubble());
    ASSERT_TRUE(player.Tap("BattleGuideBubbleWindow/touch"));
    EXPECT_FALSE(bubble());
    EventSystem::FollowFrames(true);
    // Current() is checked first, since the battle may be over and gone by the time this is asked.
    auto secondWave = [] { return ModBattle::Current() && ModBattle::Current()->CurStage() == 2; };
    ASSERT_TRUE(world.WaitFor(
        [&] {
            // Over() ends the wait as well, so a battle decided in the first wave fails at the
            // next line instead of using up the 120 seconds.
            LetThemFight();
            return secondWave() || Over();
        },
        120));
    ASSERT_TRUE(secondWave());
    ModBattle::Current()->turn->SetAuto(false);
    ASSERT_TRUE(world.WaitFor(bubble, 60));
    Pictures(world, "lessons-3-unit");
    ASSERT_TRUE(player.Tap("BattleGuideBubbleWindow/touch"));
    ASSERT_TRUE(world.WaitFor(
        [&] {
            LetThemFight();
            return Over();
        },
        120));
    EventSystem::FollowFrames(false);
    ASSERT_TRUE(ModBattle::Current() && ModBattle::Current()->IsWin());

    ASSERT_TRUE(world.WaitFor(
        [&] {
            // The result window may want several taps, and some find nothing to tap, so their
            // outcome is ignored. Only the pointing window ends the loop, and it is looked for
            // before the next tap.
            if (Player::Find("ForceGuildBattleFinishWIndow/touch")) return true;
            player.Tap("BattleEndNewWindow/continue");
            player.Wait(0.3f);
            return false;
        },
        90));
    player.Wait(0.7f);
    player.Picture("lessons-4-go");
    // Whatever comes between, the result is still there, and so is the way on.
    auto leads = [] { return Player::Find("ForceGuildBattleFinishWIndow/touch") != nullptr; };
    player.Press(Key::Escape);
    EXPECT_TRUE(leads());
    EXPECT_TRUE(Reconnect(world));
    EXPECT_TRUE(leads());
    // Closing the pointing window by hand must leave the result with its own way back and end the
    // guiding. Lesson 2 is then started again by its number to show that it can still be taken up.
    UIManager::Instance()->CloseEnforceWindow(EnforceWindowPage::ForceGuildBattleFinishWIndow);
    EXPECT_TRUE(Player::Find("BattleEndNewWindow/Return/BackMainCity"));
    EXPECT_FALSE(Lessons::IsGuiding());
    GuideManager::Instance()->ForceStartGuide(2);
    ASSERT_TRUE(world.WaitFor(leads));
    player.TapAt({300, 300});
    ASSERT_TRUE(world.WaitForObject("PicExplainWindow/btnClose", 30));
    player.Wait(0.5f);
    player.Picture("lessons-5-heroes");
    // The explanation lies above the page, so the page is asked for separately: the tap must have
    // led to the heroes underneath.
    EXPECT_TRUE(world.WaitFor([] { return UIManager::Instance()->GetCurPageWindow()->SelfPage() == WindowPage::HeroDevelopWindow; }));
    ASSERT_TRUE(world.Tap("PicExplainWindow/btnClose"));
    EXPECT_TRUE(
        world.WaitFor([&] { return world.server.Run("return table.concat(roleOf('mira').newbiecomplete, ' ')") == "99999 1 2 3"; }));
    EXPECT_FALSE(Lessons::IsGuiding());

    // The last lesson waits for the map page, so the test goes there itself.
    UIManager::Instance()->GoToPage(WindowPage::MainMapWindow);
    ASSERT_TRUE(world.WaitForObject("closeNews", 20));
    Pictures(world, "lessons-6-farewell");
    ASSERT_TRUE(world.Tap("closeNews"));
    // Lesson 4 is read from the client's data. The window must then stay away, as its lesson is
    // done.
    EXPECT_TRUE(world.WaitFor([&] { return Me().CheckNewBie(4); }));
    EXPECT_FALSE(Player::Find("closeNews"));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// Who taps before the thing has come in hasn't tapped it.
TEST(Journey, AHastyTapWaitsForItsThing) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    UIManager& ui = *UIManager::Instance();
    ui.GoToPage(WindowPage::GachaMainWindow);
    int touched = 0;
    auto args = std::make_shared<ForceGuildMainCitySysWIndowArgs>();
    args->target = {"GachaMainWindow", "GachaMainWindow/btnAchives", ""};
    args->touched = [&] { ++touched; };
    ui.OpenEnforceWindow(EnforceWindowPage::ForceGuildMainCitySysWIndow, args);
    // The page has to be still moving in at this moment; otherwise the early tap below would prove
    // nothing.
    ASSERT_GT(ui.CheckTranPlayingWaitTime("GachaMainWindow"), 0);
    world.player.TapAt({300, 300});
    EXPECT_EQ(touched, 0);
    ASSERT_TRUE(world.WaitForObject("ForceGuildMainCitySysWIndow/touch"));
    // The same point as before: it counted 0 while the page was coming in and counts 1 now, so
    // only the time makes the difference.
    world.player.TapAt({300, 300});
    EXPECT_EQ(touched, 1);
    // The one tap does two things: it calls touched and also works the target, which leads away
    // from the page.
    EXPECT_TRUE(world.WaitFor([&] { return ui.GetCurPageWindow()->SelfPage() != WindowPage::GachaMainWindow; }));
}

/// Pictures that were paged through begin with the first one again.
TEST(Journey, AnExplanationBeginsAnew) {
    World world("veteran('mira')");
    ASSERT_TRUE(EnterCity(world));
    // Gives the scroll position two frames after opening, where 0 is the first picture. It is read
    // this early so that a list which starts elsewhere is caught.
    auto open = [] {
        auto pictures = std::make_shared<PicExplainWindowArgs>();
        pictures->contentString = {"4200010,HeroLv", "4200011,HeroStar", "4200012,HeroSkill"};
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PicExplainWindow, pictures);
        FrameLoop::Run(Player::frame);
        FrameLoop::Run(Player::frame);
        return dynamic_cast<List*>(Player::Find("PicExplainWindow/picList"))->Scroll()->PercX();
    };
    EXPECT_EQ(open(), 0);
    for (int page = 0; page < 2; ++page) {
        world.player.Tap("PicExplainWindow/BtnDown");
        world.player.Wait(1);
    }
    // Without this check the last one would pass even if paging had never moved the list.
    EXPECT_GT(dynamic_cast<List*>(Player::Find("PicExplainWindow/picList"))->Scroll()->PercX(), 0);
    ASSERT_TRUE(world.Tap("PicExplainWindow/btnClose"));
    world.player.Wait(0.5f);
    EXPECT_EQ(open(), 0);
}

/// Every step of every lesson is interrupted once, each seed in another way. The player always gets on, and has one present at
/// most.
class Tutorial : public testing::TestWithParam<unsigned> {};

TEST_P(Tutorial, ChanceInterrupts) {
    const unsigned seed = GetParam();
    SCOPED_TRACE("seed " + std::to_string(seed));
    // The standard fixes the numbers this engine gives for a seed, and they are used with % alone,
    // so a failing seed draws the same numbers again.
    std::mt19937 chance(seed);
    World world(R"(newcomer('mira', { checkpoint = 1000, newbiecomplete = {} }) local role = roleOf('mira') role.items[20000001] = nil
        role.levels[10101] = { config_id = 10101, scene_state = 2, finish_mod = 1, star = 3, box_state = 0 })");
    Player& player = world.player;
    ASSERT_TRUE(EnterCity(world));
    const int heroes = std::stoi(Heroes(world));
    std::set<int> interrupted;
    // Returns whether the player could go on after the interruption. Pressing a key or closing
    // windows can't fail here; a reconnection or a restart can.
    auto interrupt = [&](size_t way) {
        switch (way) {
            case 0: player.Press(Key::Escape); return true;
            case 1: return Reconnect(world);
            case 2:
                // The restart doesn't happen within the call, so a moment passes before the city
                // is entered again.
                GameEngine::Instance()->RestartLater();
                player.Wait(0.2f);
                return EnterCity(world);
            default:
                // Whatever lies above the page closes, and now and then the page too.
                UIManager::Instance()->CloseAllEnforceWindow();
                if (chance() % 2) UIManager::Instance()->BackMainCity();
                return true;
        }
    };
    // Only the numbers are kept, as references into the guide list wouldn't outlive the tables.
    // Taking front() relies on each lesson having at least one condition.
    std::vector<int> lessons;  // a restart reads the tables anew
    for (const GuideData& lesson : Tables::Get<GuideDataSet>().guideList)
        if (lesson.conditionList.front().type != GuideConditionEnum::LEVEL_END) lessons.push_back(lesson.id);  // see BattleLessons
    for (const int id : lessons) {
        SCOPED_TRACE("lesson " + std::to_string(id));
        int begun = 0;
        bool over = world.WaitFor(
            [&] {
                auto& guides = *GuideManager::Instance();
                const GuideContentData* step = guides.CurContent();
                // Done means both that no guide is running and that the lesson is on record. A
                // record alone could come while its last step is still on show.
                if (!guides.CurGuide() && Me().CheckNewBie(id)) return true;
                // Counts only rounds without a guide. With 0.2 seconds a round, the first call
                // comes after about 6 seconds, which leaves the lesson time to begin by itself.
                // Away from the city that call only leads back there, and the next one starts the
                // lesson.
                if (!guides.CurGuide() && ++begun % 30 == 0) {
                    // What it begins with isn't here: it is called for.
                    if (!Player::Find("MainCityWindow/PlayerInformation")) UIManager::Instance()->BackMainCity();
                    else guides.ForceStartGuide(id);
                }
                // insert says true only the first time a step is seen, so each is interrupted
                // once. It stands last in the condition, so a step that isn't on show yet isn't
                // used up.
                if (guides.ShowsStep() && step && interrupted.insert(step->id).second) {
                    // Between 0.1 and 1.0 seconds, to hit the step while it comes in as well as
                    // when it stands still.
                    player.Wait(0.1f + static_cast<float>(chance() % 10) / 10);
                    // The set already holds this step. With seed 0 the first step gives 1, a lost
                    // connection, the next 2, a restart, then 3 and then 0, the key. The round
                    // ends right after, as guides and step may be out of date by now.
                    EXPECT_TRUE(interrupt((seed + interrupted.size()) % 4)) << "step " << step->id;
                    return false;
                }
                player.Tap("closeNews");
                FollowLesson(world);
                player.Wait(0.2f);
                return false;
            },
            120);
        ASSERT_TRUE(over);
    }
    // At most one more, because an interruption around the summoning mustn't hand out the present
    // twice.
    EXPECT_LE(std::stoi(Heroes(world)), heroes + 1);
    UIManager::Instance()->BackMainCity();
    ASSERT_TRUE(world.InCity());
    ASSERT_TRUE(world.Tap("StoryButton"));
    EXPECT_TRUE(world.WaitForObject("StoryMainWindow"));
}

// Seeds 0 to 3 shift the choice by one each, so a step that comes at the same place in all four
// runs meets all four ways.
INSTANTIATE_TEST_SUITE_P(Seeds, Tutorial, testing::Values(0U, 1U, 2U, 3U));

}  // namespace
}  // namespace Orvane
