/*
 * Plays one new player from the login to the point where no level is left to win. The main loop
 * asks NextLevel for a level, collects what waits, goes through each Door that has opened, rests
 * if stamina is short, and then wins the level by fighting or by having the server book it. Every
 * step starts from the city, so GoHome is what ties them together: it clears away whatever is
 * open, whichever way the step ended. Lua rules on the server supply the shortcuts and the flags
 * that the tests ask for.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <ranges>

#include "data/hero/server_hero_data.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/own_guid.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/server_team_data.h"
#include "data/unlock/unlock_rules.h"
#include "support/city_visitor.h"
#include "support/islander.h"
#include "support/lessons.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

/// ORVANE_WHOLE_STORY=1 fights every battle, which is more than an hour of the game's time, and some minutes here. Otherwise it is every
/// tenth, and the others are given.
const bool whole = std::getenv("ORVANE_WHOLE_STORY") != nullptr;

// happened is wrapped, and the former function is still called, so the role merely gains a forged
// flag that stays set. give_battle pays the costs before it books the win, then tells the client
// of its levels. read_on moves the checkpoint up to the step before the next battle: with steps 1
// (level 101), 2, 3 and 4 (level 102), read_on(101) ends at 3. math.max keeps it from ever going
// back.
constexpr const char* rules = R"(
    settings.matching, settings.choosing, settings.checkpoint = 1, 900, 1000
    me = function() return roleOf('nora') end
    local usual = happened
    function happened(role, what, ...)
        role.forged = role.forged or what == 'strengthened'
        return usual(role, what, ...)
    end
    -- A battle as if it had been won, and the story read up to the next one.
    function give_battle(level)
        local role, row = me(), tables.LevelData.levelInfoList[level]
        push(role, function()
            local battle = { level = level, costs = entry(row), team = fightingTeam(role) }
            payAside(role, battle.costs)
            bookBattle(role, battle, true)
            tellAfter('GameMessage_GCFetchSceneRET', { result = 0, scene_info = inOrder(role.levels, true) })
        end)
    end
    function read_on(level)
        local role, behind = me(), false
        for _, step in ipairs(tables.LevelData.storyList.rows) do
            if behind and step.levelId > 0 then break end
            behind = behind or step.levelId == level
            if behind then role.checkpoint = math.max(role.checkpoint, step.id) end
        end
        push(role, function() changed.attr.checkpoint = true end)
    end )";

/// Somebody new, who takes the first thing that is there to do.
struct Newcomer : CityVisitor {
    // The base class gets the rules as its server script. whole is true as soon as the variable
    // exists, whatever its value, and then enemies have to be beaten in earnest.
    Newcomer() : CityVisitor(std::string(rules) + (whole ? "" : enemiesFallAtOnce)) {}

    TimeByFrames time{server};
    int days = 0, battles = 0, defeats = 0;

    std::string Ask(const std::string& expression) { return server.Run("return tostring(" + expression + ")"); }
    // For whole numbers only: math.tointeger gives nil for a fraction, and std::stoi throws on
    // that text.
    int Count(const std::string& expression) { return std::stoi(Ask("math.tointeger(" + expression + ")")); }
    static int Level() { return ServerDataManager::Instance()->playerData.Level(); }

    // True while taps would be lost: something is loading, or the stage takes no touches. The
    // short sleep is in real time and keeps a polling caller from spinning.
    bool Waits() {
        bool waits = Player::Find("LoadingWindow") || Player::Find("TurningWaitWindow") || !Stage::Root()->Touchable();
        if (waits) std::this_thread::sleep_for(std::chrono::milliseconds(2));
        return waits;
    }
    /// Taps on through whatever tells something or has brought something.
    bool TapOn() {
        // Does at most one thing per call and reports whether it did, so callers go on calling
        // until it returns false. A lesson comes first, then windows that close by a tap anywhere,
        // then those with a button of their own, and the story's dialogue last.
        if (FollowLesson(*this)) return true;
        for (const char* window : {"PVCLevelPromoteWindow", "RewardWarningWindow", "GradePromotion", "SuccessfulSynthesis"})
            if (Player::Find(window)) {
                player.Wait(0.5f);
                player.TapAt({640, 690});
                return true;
            }
        for (const char* button : {"BattleEndNewWindow/Return/BattleEnd", "BattleEndNewWindow/continue", "GoldCoinBattleEndWindow/btnEnd",
                                   "PVPLevelPromoteWindow/close", "PVPBattleEndWindow/TriggerComponent", "SearchEndWindow/btnEnd",
                                   "skinGetWindow/Confirm", "PlayerHeadExistWindow/OKButton2", "AwakeShowWindow/Btn",
                                   "PassBoxShowWindow/btnClose", "closeNews", "StoryDialogWindow/letter/closetip"})
            if (Player::Find(button)) return player.Tap(button);
        if (!Player::Find("StoryDialogWindow/tap")) return false;
        player.TapAt({640, 600});
        return true;
    }
    /// Fights until the battle is over, and is back in the city.
    bool FightAndGoHome(const std::string& what) {
        bool began = WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60);
        EXPECT_TRUE(began) << what;
        if (!began) return false;
        EventSystem::FollowFrames(true);  // a battle's seconds are the player's
        bool over = WaitFor(
            [] {
                LetThemFight();
                return Over();
            },
            400);
        // Switched back whether the battle ended or the wait ran out, so that what follows doesn't
        // run on the battle's clock.
        EventSystem::FollowFrames(false);
        EXPECT_TRUE(over && ModBattle::Current()) << what;
        // Read before GoHome, which doesn't return true until the current battle is gone. GoHome
        // stands first in the return below, so that a lost battle is left as well.
        bool won = over && ModBattle::Current() && ModBattle::Current()->IsWin();
        ++battles;
        defeats += !won;
        std::printf("%4.0f s, day %d, level %d: %s %s\n", Clock::Now(), days + 1, Level(), won ? "won" : "lost", what.c_str());
        return GoHome() && won;
    }
    bool GoHome() {
        return WaitFor(
            [&] {
                // Each pass takes one step and returns false, so the next one sees what came of
                // it. A room is left in two passes: the first taps leaveButton, the second
                // confirms the question. Windows are closed by force only when there is nothing to
                // tap and no battle.
                if (Waits()) return false;
                player.Wait(0.2f);
                if (TapOn() || ModBattle::Current()) return false;
                if (Player::Find("PreRoomWindow/leaveButton")) {
                    player.Tap(Player::Find("WarningWindow/OKButton2") ? "WarningWindow/OKButton2" : "PreRoomWindow/leaveButton");
                    return false;
                }
                if (Window* top = UIManager::Instance()->GetCurTopWindow(); top && top->name == "MainCityWindow") return true;
                UIManager::Instance()->CloseAllEnforceWindow();
                UIManager::Instance()->BackMainCity();
                return false;
            },
            120);
    }
    /// One thing after the other, each when it is there and has come to rest.
    bool Do(std::initializer_list<std::string> steps) {
        for (const std::string& step : steps) {
            // A missing step leaves a picture and a failure with its name, and the false result
            // stops the && chains that callers build.
            if (!WaitForObject(step, 20)) {
                player.Picture("end-stuck");
                ADD_FAILURE() << "there is no " << step;
                return false;
            }
            player.Wait(0.6f);
            player.Tap(step);
        }
        return true;
    }
    /// From the login to the city, behind the opening, and with the best four in the team.
    bool Begin() {
        if (!LogIn("nora") || !Tap("beginButton") || !WaitForObject("CreateWindow")) return false;
        Tap("btnRandom");
        player.Wait(0.3f);
        if (!Tap("CreateWindow/btnOk") || !WaitFor([] { return Player::Find("MainCityWindow/PlayerInformation"); }, 60) || !GoHome())
            return false;
        TakeTheBest();
        return true;
    }
    static void TakeTheBest() {
        auto& teams = ServerData<ServerTeamData>();
        // Team and list are copies, so nothing changes until Submit. The stable sort puts more
        // stars first and keeps the list's order among equals: 3, 5, 4, 5, 3 becomes 5, 5, 4, 3
        // for the four places. With fewer than four heroes the remaining places stay as they were.
        Team team = *teams.GetTeamInfoByTag(TeamTag::One);
        auto heroes = ServerData<ServerHeroData>().GetNormalHeroList();
        std::ranges::stable_sort(heroes, std::ranges::greater(), [](const auto& hero) { return hero->GetStar(); });
        std::ranges::transform(heroes | std::views::take(4), team.heroes.begin() + Team::NORMAL_HERO_POS,
                               [](const auto& hero) { return hero->GetGUID(); });
        teams.Submit(team);
    }
    /// Days pass when stamina is short, and only then.
    void Rest(int stamina) {
        // Passes a single day at most, so it relies on one day bringing enough stamina.
        if (Count("me().stamina") >= stamina) return;
        ++days;
        server.Run("pass(86400)");
        TakeWhatWaits();
    }
    /// What the city's dots tell of.
    void TakeWhatWaits() {
        if (!Dot("MissionButton")) return;
        Do({"MissionButton"});
        for (const char* kind : {"everydayButton", "growupButton"}) {
            if (!Dot(kind)) continue;
            Do({kind});
            for (const char* list : {"missionList/rewardButton", "growmissionList/rewardButton", "activeBox4/redDot", "activeBox3/redDot",
                                     "activeBox2/redDot", "activeBox1/redDot"})
                while (Player::Find(list) && player.Tap(list)) {
                    // Without a reward window within the limit the loop ends, because a button
                    // that stays there would otherwise be tapped for ever.
                    if (!WaitFor([&] { return Player::Find("RewardWarningWindow") != nullptr; }, 5)) break;
                    while (Player::Find("RewardWarningWindow") || Player::Find("SkinGetWindow")) TapOn();
                    player.Wait(0.5f);
                }
        }
        GoHome();
    }
    /// The story goes first, as far as the player's level lets him; then the maps, by day and by night.
    static const LevelInfoData* NextLevel() {
        const auto& scenes = ServerData<ServerSceneData>();
        const LevelInfoData* next = nullptr;
        for (const LevelInfoData& level : Tables::Get<LevelDataSet>().GetLevelInfo()) {
            if (level.gameplayType != 1 || scenes.LevelIsFinish(level.id) || scenes.LevelIsLock(level.id) != ServerSceneLockErr::Unlock)
                continue;
            // The strict comparison keeps the first row among equals: of difficulties 1, 0, 0 the
            // second row is taken. Null means that no open level is left unfinished, which ends
            // the journey.
            if (!next || level.difficultyType < next->difficultyType) next = &level;
        }
        return next;
    }
    bool Win(const LevelInfoData& level, bool byHand) {
        std::string id = std::to_string(level.id);
        if (byHand) {
            EnterLevel(level.id);
            if (!FightAndGoHome(id)) return false;
        } else {
            server.Run("give_battle(" + id + ")");
        }
        if (level.difficultyType == 0) server.Run("read_on(" + id + ")");
        // NextLevel goes by the client's data, so the win has to arrive there first. Otherwise the
        // same level would be chosen again.
        return WaitFor([&] { return ServerData<ServerSceneData>().LevelIsFinish(level.id); });
    }
    // Looks for the list once, without waiting, so a step before it must have opened it.
    bool TapItem(const std::string& list, int index) {
        auto* items = dynamic_cast<Component*>(Player::Find(list));
        player.Wait(0.5f);
        return items && index < items->ChildCount() && player.Tap(items->GetChildAt(index));
    }
};

/// A door of the city or of the adventures' map, and what one does behind it the first time.
struct Door {
    // The name under which UnlockRules knows the door. Two doors may share it and differ by level,
    // as forging and awakening do.
    const char* window;
    std::function<bool(Newcomer&)> use;
    int level = 1;  ///< from which there is something behind it
    bool used = false;
};

bool ToAdventure(Newcomer& world, const char* gate) {
    if (!world.Do({"GamePlayButton"}) || !world.WaitForObject("MainMapWindow")) return false;
    world.player.Wait(1.6f);
    // The gate may lie outside the visible part of the map. It is tried where the map stands, then
    // after a drag from 640 to 40, then after one from 640 to 1240. Having left MainMapWindow is
    // the proof that a tap met it.
    for (float way : {0.f, -600.f, 600.f}) {
        if (way != 0) world.player.Drag({640, 660}, {640 + way, 660});
        world.player.Wait(0.6f);
        world.player.Tap(std::string("MainMapWindow/") + gate);
        world.player.Wait(0.6f);
        if (auto* page = UIManager::Instance()->GetCurPageWindow(); page && page->name != "MainMapWindow") return true;
    }
    return false;
}

bool StartTeam(Newcomer& world, const std::string& what) {
    return world.Do({"NormalPVETeamWindow/start"}) && world.FightAndGoHome(what);
}

/// A piece is worn, and grows by what the smith has.
bool Forge(Newcomer& world) {
    if (!world.Do({"HeroButton", "quickOpen", "EquipmentButton2", "EquipmentColumn0"}) || !world.TapItem("equipBag/equipList", 0) ||
        !world.Do({"EquipTipWindow/puton", "EquipmentColumn0", "EquipTipWindow/upgrade"}) || !world.WaitForObject("equiBag/equipList2"))
        return false;
    auto* food = dynamic_cast<List*>(Player::Find("equiBag/equipList2"));
    // Scrolling goes by the number of the item, but tapping needs an object among the list's
    // children. The two counts can differ, so the last child is taken after the last item has come
    // into view.
    food->ScrollToView(food->ItemCount() - 1);
    world.player.Wait(0.6f);
    world.player.Tap(food->GetChildAt(food->ChildCount() - 1));
    return world.Do({"btnStart"}) && world.WaitFor([&] { return world.Ask("me().forged") == "true"; });
}

/// Sylva awakens. What the trials of some days bring for it is there already.
bool Awaken(Newcomer& world) {
    world.server.Run(
        "for _, kind in ipairs({ 42000010, 42000020 }) do for tier = 1, 3 do give('nora', kind + tier, 20) end end give('nora', 15000000, "
        "60000)");
    if (!world.Do({"HeroButton", "HeroBagCompone/HeroList"})) return false;
    auto* list = dynamic_cast<List*>(Player::Find("HeroBagCompone/HeroList"));
    // Other kinds of children give null in the cast and are skipped. The search ends at the first
    // head of the hero wanted that takes the tap.
    for (int i = 0; i < list->ChildCount(); ++i) {
        auto* head = dynamic_cast<HeroDevelopHead*>(list->GetChildAt(i));
        if (head && head->Hero()->GetConfigId() == 5010 && world.player.Tap(head)) break;
    }
    if (!world.Do({"DetailedButton", "AwakenButton"})) return false;
    return world.WaitFor(
        [&] {
            // The prompt is dismissed before the button is tried again, one of them per pass,
            // until the window of the awakened hero is there.
            world.player.Wait(0.3f);
            if (Player::Find("AwakePromptShowWindow")) world.player.Press(Key::Escape);
            else if (Player::Find("AwakeBtn")) world.player.Tap("AwakeBtn");
            return Player::Find("AwakeShowWindow") != nullptr;
        },
        60);
}

std::vector<Door> Doors() {
    return {
        {"InfiniteTowerWindow",
         [](Newcomer& world) {
             return ToAdventure(world, "InfiniteTowerWindow") && world.Do({"stageComponent/levelInfo_Guide/startButton"}) &&
                    StartTeam(world, "in the tower");
         }},
        {"ChallengeInstanceWindow",
         [](Newcomer& world) {
             return ToAdventure(world, "ChallengeInstanceWindow") && world.Do({"ChallengeInstanceWindow/startOne"}) &&
                    StartTeam(world, "a trial");
         }},
        {"ArenaWindow",
         [](Newcomer& world) {
             // The hour is taken eight hours ahead of the server's clock. At 72000 seconds the sum
             // is 100800, the rest of the day 14400 and the hour 4, so an hour is passed and the
             // arena is open.
             world.server.Run("if (now() + 8 * 3600) % 86400 // 3600 == 4 then pass(3600) end");  // the arena's hour of rest
             if (!world.Do({"PVPButton", "arenaButton", "ArenaWindow/startButton"}) ||
                 !world.WaitForObject("MatchWindow/ListPlayerInfo/startButton"))
                 return false;
             world.player.Wait(0.6f);
             auto* rivals = dynamic_cast<Component*>(Player::Find("MatchWindow/ListPlayerInfo"));
             world.player.Tap(dynamic_cast<Component*>(rivals->GetChildAt(0))->GetChild("startButton"));
             return world.Do({"TeamPvcPVESelectionWindow/start"}) && world.FightAndGoHome("in the arena");
         }},
        {"PVPMainWindow",
         [](Newcomer& world) {
             return world.Do({"PVPButton", "PVPChooseWindow/matchButton", "PVPMainWindow/matchButton", "PVPChooseHeroWindow/ready"}) &&
                    world.FightAndGoHome("a match");
         }},
        {"SearchGodWindow",
         [](Newcomer& world) {
             if (!ToAdventure(world, "SearchGodWindow") || !world.Do({"PrepositionWindow/btnStart", "NewRegionWindow/touch"})) return false;
             world.player.Wait(0.6f);
             UIManager::Instance()->CloseAllEnforceWindow();
             return world.Do({"btnStart1", "SearchGodsPVETeamWindow/start"}) && world.FightAndGoHome("the search for the gods");
         }},
        {"ActivityInstanceWindow",
         [](Newcomer& world) {
             return ToAdventure(world, "ActivityInstanceWindow") && world.TapItem("listChoose", 0) &&
                    world.Do({"details/btnStar", "ActivityInstancePVETeamWindow/start"}) && world.FightAndGoHome("a festival");
         },
         4},
        {"ExpeditionWindow",
         [](Newcomer& world) {
             return ToAdventure(world, "ExpeditionWindow") &&
                    world.Do(
                        {"island1", "drawCardButton", "BuffCard1", "LevelWindow/level1", "ExpeditionTeamSelectionWindow/startbutton"}) &&
                    world.FightAndGoHome("the expedition");
         }},
        {"SecretAreaEntranceWindow",
         [](Newcomer& world) {
             if (!ToAdventure(world, "SecretAreaEntranceWindow") ||
                 !world.Do({"SecretAreaEntranceWindow/StartButton", "SecretAreaSingleTeamSelectionWindow/startbutton"}))
                 return false;
             Islander islander(world);
             // The comma lets the islander act once per poll before the end is looked for. This
             // way goes straight to GoHome, so it isn't counted among the battles and isn't judged
             // as won or lost.
             return world.WaitFor([&] { return islander.Act(), Player::Find("BattleEndNewWindow") != nullptr; }, 1500) && world.GoHome();
         }},
        {"PreRoomPlatformWindow",
         [](Newcomer& world) {
             return world.Do({"PreRoomButton", "PreRoomPlatformWindow/createButton", "CreatePreRoomWindow/confirm",
                              "PreRoomWindow/startButton", "MultiPVETeamSelectionWindow/start"}) &&
                    world.FightAndGoHome("a team of one");
         },
         10},
        {"HeroDevelopWindow", &Forge, 5},
        {"HeroDevelopWindow", &Awaken, 6},
    };
}

/// From a new name to the last level of the story. Every door is used on the day it opens.
TEST(Journey, ToTheEnd) {
    Newcomer nora;
    ASSERT_TRUE(nora.Begin());
    std::vector<Door> doors = Doors();
    for (int battle = 1; const LevelInfoData* next = nora.NextLevel(); ++battle) {
        nora.TakeWhatWaits();
        for (Door& door : doors) {
            if (door.used || UnlockRules::WindowIsLock(door.window) || Newcomer::Level() < door.level) continue;
            // Set before the door is tried, so a door that fails is reported once and not tried
            // again after every level.
            door.used = true;
            nora.Rest(20);
            EXPECT_TRUE(door.use(nora)) << door.window;
            // Fatal, unlike the check above it: a failed door leaves the story playable, but the
            // next step can't begin anywhere except in the city.
            ASSERT_TRUE(nora.GoHome()) << door.window;
        }
        nora.Rest(next->physical);
        // Without the whole story, levels 10, 20, 30 and so on in the order of play are fought and
        // the rest are given. A level that isn't won ends the test, as NextLevel would offer it
        // again.
        ASSERT_TRUE(nora.Win(*next, whole || battle % 10 == 0)) << next->id;
    }
    for (const Door& door : doors) EXPECT_TRUE(door.used) << door.window;
    // The battles counted are those fought through FightAndGoHome, behind doors too, and not the
    // given ones. days holds the days passed, so the first day is added.
    std::printf("%d battles, %d of them lost, %d days, level %d\n", nora.battles, nora.defeats, nora.days + 1, Newcomer::Level());
    for (const std::string& line : nora.log.lines) ADD_FAILURE() << line;
}

}  // namespace
}  // namespace Orvane
