/*
 * Breaks fights off at awkward moments and checks that the next login can play again. A Moment
 * brings the game to some point, its Way leads back to the login screen, and right before the last
 * tap AllAct can give all units long clips to play. BeginAnew then clears the room and the choice
 * on the server, so that the next EnterCity isn't led back into the old fight. One World lasts
 * through all rounds of a test, so whatever a fight leaves behind meets the following login, and
 * log lines from any round fail the test at its end.
 */
#include <gtest/gtest.h>

#include <array>
#include <random>

#include "battle/flow/battle_starts.h"
#include "data/secret_area/secret_area_requests.h"
#include "data/skill/weather_table.h"
#include "platform/director.h"
#include "protocol/battle_unit.pb.h"
#include "publisher/sdk_util.h"
#include "support/battle_steps.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// Clips that keep a unit busy; most of them no skill of the sample uses.
constexpr const char* acts[] = {
    R"({"kind": "BattleUISpine", "duration": 9})",
    R"({"kind": "MoveTarget", "duration": 9, "movePos": [0, 900, 0]})",
    R"({"kind": "CreateBullet", "bulletID": 1}, {"kind": "KeepState", "duration": 9})",
    R"({"kind": "ChangeBackgroundColor", "duration": 9, "color": "#4a5088", "isTween": true, "isHideProspect": true})",
    R"({"kind": "MovePlayable", "duration": 9, "moveToTarget": true})",
    R"({"kind": "PlayMovie", "duration": 9, "movieName": "opening"})",
    R"({"kind": "OneOnOneHit", "duration": 9, "interval": 240, "setBackgroundColor": true, "color": "#404060", "setCamera": true, "cameraFOV": 20})",
    R"({"kind": "BattleEffect", "duration": 9, "hideOtherAvatar": true, "sceneEffectName": "BlackMask01_Show"})",
    R"({"kind": "MoveTarget", "duration": 9, "isAllAvatar": true, "containSelfAvatar": true, "moveBySpeed": true, "speed": [0, 900, 0]})",
    R"({"kind": "ProtectPlayable", "duration": 9, "moveToTarget": true})",
    R"({"kind": "MoveToCenter", "duration": 9, "interval": 240}, {"kind": "SetTimeScale", "duration": 9, "timeScale": 0.5})",
    R"({"kind": "UISwitch", "duration": 9, "HideUIFlag": true}, {"kind": "BattleUIControl", "duration": 9, "hideBattleUI": true})",
    R"({"kind": "CameraControl", "duration": 9, "focusTarget": true, "cameraFOV": 18}, {"kind": "CameraBlur", "duration": 9, "focusTarget": true})",
    R"({"kind": "CreateObjPlayable", "duration": 9, "objPrefeb": "Effect/SkillEffect/Prefab/Gather"}, {"kind": "PlaySound", "duration": 9, "musicNameList": ["magic"], "isLoop": true})",
};

/// All units at once, in a storm; `first` says who does what.
void AllAct(size_t first) {
    // Some moments have no battle on the stage, or one without units yet; then there is nobody to
    // act.
    BattleField* field = BattleField::Current();
    if (!field || field->Avatars().empty()) return;
    GameBattleMsg::WeatherInfo storm;
    storm.set_weatherid(Tables::Get<WeatherDataSet>().WeatherList.front().id);
    storm.set_weatherlevel(2);
    field->weather.UpdateWeather(storm);
    // A copy, so that the loop doesn't depend on the field's list while the started clips take
    // effect.
    const auto units = field->Avatars();
    for (size_t i = 0; i < units.size(); ++i) {
        Avatar& unit = *units[i];
        // Aims half the list further on, wrapping around: of 10 units, number 2 aims at 7 and 7 at
        // 2. From two units on nobody aims at himself; a single unit does.
        unit.target = unit.protextTarget = units[(i + units.size() / 2) % units.size()].Get();
        auto& director = *unit.Owner().Get<Director>();
        // An entry of `acts` is one clip or several with commas between them, and goes as it is
        // into a single track. The index wraps: with 14 entries, `first` 10 and unit 5 give 15 %
        // 14 = 1, the second entry.
        director.SetSequence(
            Sequence::FromText("act", std::string(R"({"tracks": [{"clips": [)") + acts[(first + i) % std::size(acts)] + "]}]}"));
        director.Play();
    }
}

/// What leads a player back to the login screen.
struct Way {
    const char* name;
    void (*comes)(World& world);  ///< and asks, or tells him
    // The path of the button that is both waited for and tapped. Null goes together with a null
    // `comes`.
    const char* button;
};
constexpr Way lost{"a lost line", [](World& world) { world.server.DropAll(); }, "WarningWindow/CancelButton"};
constexpr Way kicked{"a kick",
                     [](World& world) { world.server.Run("roleOf('mira').player:send('GameMessage_GCLoginRET', { result = -11 })"); },
                     "WarningWindow/OKButton1"};
// Nobody asks him anything: with both null, BeginAnew skips the wait and logs out itself.
constexpr Way logout{"a logout", nullptr, nullptr};

/// `meanwhile` happens right before his last tap. False when he wasn't asked or told, and had to log out instead.
bool BeginAnew(World& world, const Way& way, const std::function<void()>& meanwhile) {
    if (way.comes) way.comes(world);
    // The check of `comes` has to stand first, as it keeps a null button from being waited for.
    bool asked = way.comes && world.WaitForObject(way.button, 5);
    if (asked) world.player.Wait(1);  // a tap at once isn't meant for it
    meanwhile();
    // Without a warning, or when its button can't be tapped, a logout takes the place of the tap,
    // so the next round starts from the login screen in any case. The two frames let what
    // `meanwhile` began run a little first.
    if (!asked || !world.player.Tap(way.button)) {
        world.player.Wait(2 * Player::frame);
        SDKUtil::Instance()->Logout();
    }
    world.player.Wait(2 * Player::frame);
    // Nothing leads him back to where he was.
    world.server.Run(
        "local me = roleOf('mira') me.choice = nil if me.room or me.secretRun then leaveRoom(me, { isActiveQuit = true, roomguid = 0 }) "
        "end");
    // For a logout both sides are false, which gives true. For the other ways it is true only if
    // the warning came within its wait.
    return asked == !!way.comes;
}

// True at the first choice of skills, which means that the level is loaded and the units stand.
bool Fights(World& world) {
    EnterLevel(103);
    return world.WaitFor(Chooses, 30);
}

struct Moment {
    const char* name;
    // A reference is enough, since the ways are constants that live as long as the program.
    const Way& way;
    bool (*comes)(World& world);
};

const Moment moments[] = {
    {"close-ups, throws, bullets", lost, Fights},
    {"the same by others", kicked, Fights},
    {"and by others", logout, Fights},
    {"loading", logout,
     [](World& world) {
         // Returns as soon as there are units and doesn't wait for a choice, so the break comes
         // while the level is still being set up.
         EnterLevel(103);
         return world.WaitFor([] { return BattleField::Current() && !BattleField::Current()->Avatars().empty(); }, 30);
     }},
    {"the result", lost,
     [](World& world) {
         if (!Fights(world)) return false;
         // Ends the fight at once: the result window is wanted here, not the way to it.
         ModBattle::Current()->turn->ForceEndBattle(true);
         return world.WaitForObject("BattleEndNewWindow", 30);
     }},
    {"the islands", kicked,
     [](World& world) {
         SendMsgEnterSecterScene(1);
         return world.WaitForObject("SecretAreaPrepareRoomWindow", 60);
     }},
    {"a choice of heroes", logout,
     [](World& world) {
         UIManager::Instance()->GoToPage(WindowPage::PVPMainWindow);
         return world.Tap("PVPMainWindow/matchButton") && world.WaitForObject("PVPChooseHeroWindow/ready", 60);
     }},
};

/// Whatever the fight is showing, the next login plays.
TEST(Journey, FightsEndWithTheLogin) {
    World world("veteran('mira') settings.matching = 1");
    // Declared after the world whose server it gets, so it is destroyed before it.
    TimeByFrames time(world.server);
    world.screen.Resize(320, 180);
    size_t first = 0;
    for (const Moment& moment : moments) {
        SCOPED_TRACE(moment.name);
        ASSERT_TRUE(EnterCity(world));
        ASSERT_TRUE(moment.comes(world));
        // The steps of 5 share no factor with the 14 entries of `acts`, so the seven moments start
        // at different clips: 5, 10, 1, 6, 11, 2 and 7.
        EXPECT_TRUE(BeginAnew(world, moment.way, [&] { AllAct(first += 5); }));
    }
    // The last moment needs a login after it too, and this one must go on to a real turn.
    ASSERT_TRUE(EnterCity(world) && Fights(world));
    LetThemFight();
    EXPECT_TRUE(world.WaitFor(InTurn));
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

/// By hand, as it takes minutes: fights end at any moment. --gtest_also_run_disabled_tests --gtest_random_seed=7 for others
TEST(Journey, DISABLED_FightsEndAtAnyMoment) {
    World world("veteran('mira')");
    TimeByFrames time(world.server);
    world.screen.Resize(320, 180);
    // The draws repeat with the seed, which the test run supplies.
    std::mt19937 random(static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()));
    const std::function<void()> battles[] = {
        [] { EnterLevel(101); },
        [] { EnterLevel(102); },
        [] { EnterLevel(103); },
        [] { SendMsgEnterSecterScene(1); },
        [] { EnterIntroBattle(); },
        [] { EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MiniGame)); },
    };
    for (int round = 0; round < 100; ++round) {
        ASSERT_TRUE(EnterCity(world)) << round;
        const Way& way = *std::array{&lost, &kicked, &logout}[random() % 3];
        // Initialised from left to right, after the draw for the way. Another order, or one draw
        // more, changes what a given seed plays. `frames` may be 0: then the break comes straight
        // after the request.
        const auto battle = random() % std::size(battles), frames = random() % 900, first = random() % std::size(acts);
        // Filled up in each round, so that a hundred entries don't fail for want of tries or
        // stamina.
        world.server.Run("local me = roleOf('mira') me.secretareatimes, me.stamina = 9, 900");
        battles[battle]();
        for (unsigned frame = 0; frame < frames; ++frame) {
            LetThemFight();
            world.player.Wait(Player::frame);
        }
        const bool allAct = random() % 2;
        std::string shown;
        // Gathered before the break, as these windows are what the round was about.
        for (const auto& window : Stage::Root()->Children()) shown += " " + window->name;
        std::printf("%d: battle %d, %s%s, over%s\n", round, static_cast<int>(battle), way.name, allAct ? " while all act" : "",
                    shown.c_str());
        // If the game goes down in BeginAnew, the line about this round is already out.
        std::fflush(stdout);
        // The answer isn't checked: at a random moment the warning may fail to come, and BeginAnew
        // then logs out by itself.
        BeginAnew(world, way, [&] {
            if (allAct) AllAct(first);
        });
    }
    for (const std::string& line : world.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
