/*
 * Checks the figures that the test display derives from a unit, and the lines it logs about
 * targets. The manager keeps the last known attributes by id, so the order of the calls within a
 * test decides which change is expected. It records nothing until isUse is set.
 */
#include "devtools/test_info_manager.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "devtools/creat_log_manager.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

using Values = TestInfoManager::Values;

// The highest health is split into base and equipment, so a result of maxHp shows that the two
// were added. Base attack stays at 50, apart from the current attack.
TestInfoManager::BattleHeroInfo Unit(int maxHp, int hp, int attack) {
    TestInfoManager::BattleHeroInfo unit;
    unit.mutable_attrinit()->mutable_maxhp()->set_baseval(static_cast<float>(maxHp - 10));
    unit.mutable_attrinit()->mutable_maxhp()->set_equipval(10);
    unit.mutable_attrinit()->mutable_attack()->set_baseval(50);
    unit.mutable_attr()->set_hp(hp);
    unit.mutable_attr()->set_attack(attack);
    unit.set_timeline(300);
    return unit;
}

TEST(TestInfoManager, ShowsWhatHasChanged) {
    TestInfoManager checks;
    auto record = [&](const TestInfoManager::BattleHeroInfo& unit, int before) {
        checks.SetTestInfo(5010, unit, unit, unit.bufflist(), before);
    };
    record(Unit(100, 80, 60), -1);
    EXPECT_TRUE(checks.nowArayInfo.empty()) << "it is off";
    checks.isUse = true;
    record(Unit(100, 120, 60), -1);
    EXPECT_EQ(checks.initArayInfo, (Values{100, 50, 0, 0, 0, 0, 0, 0, 300}));
    EXPECT_EQ(checks.nowArayInfo, (Values{100, 60, 0, 0, 0, 0, 0, 0, 300})) << "no more than the unit can have";
    // Health of 120 is shown as 100, but the change is taken before that cut: 120 - 100 = 20.
    EXPECT_EQ(checks.changeArrayInfo[0], 20) << "the whole change";
    record(Unit(100, -5, 60), 0);
    EXPECT_EQ(checks.nowArayInfo[0], 0);
    // The last argument, 0 here, takes the place of the unit's timeline of 300; -1 left that in
    // use.
    EXPECT_EQ(checks.initArayInfo[8], 0);
    checks.SetLastInfo(5010, Unit(100, 90, 70).attr());
    record(Unit(100, 40, 60), -1);
    // Changes now count from the values set last: 40 - 90 = -50 for health and 60 - 70 = -10 for
    // attack.
    EXPECT_EQ(checks.changeArrayInfo, (Values{-50, -10, 0, 0, 0, 0, 0, 0, 0}));
}

TEST(TestInfoManager, LogKeepsAllLinesOfTheRun) {
    TemporaryFolder folder;
    auto lines = [] {
        std::string text = CreatLogManager::Instance().Reader();
        return std::ranges::count(text, '\n');
    };
    TestInfoManager checks;
    checks.isUse = true;
    checks.LogTargets(1);
    EXPECT_EQ(lines(), 0);
    checks.LogTargets(0);
    checks.LogTargets(0);
    EXPECT_EQ(lines(), 2);
    EXPECT_NE(CreatLogManager::Instance().Reader().find("群殴 2 次"), std::string::npos);
    CreatLogManager::Instance().ClearAll();
    checks.LogTargets(-1);
    // The log was emptied, yet the two earlier lines come back together with the new one.
    EXPECT_EQ(lines(), 3);
}

}  // namespace
}  // namespace Orvane
