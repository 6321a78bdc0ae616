/*
 * Checks how guide rows are joined to their steps and conditions, with bad entries dropped and bad
 * steps logged, and that a weighted draw of enemies follows the rates in its table.
 */
#include "data/story/guide_table.h"

#include <gtest/gtest.h>

#include "data/level/mini_game_table.h"
#include "platform/random.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

TEST(GuideTables, StepsAndConditionsAreKnownByTheirNames) {
    LogCapture log;
    GuideDataSet guides;
    ASSERT_TRUE(guides.Read(R"({
        "guideList": [{"id": 7, "contentList": [3, 4, 9, 3, 5], "condition1": "open_window", "condition2": "OPEN_WINDOW", "param21": "3", "condition3": "2"}],
        "guideContentList": [{"id": 3, "contentType": "DIALOG"}, {"id": 9, "contentType": "3"}, {"id": 5, "contentType": "SING"}]})",
                            "GuideData"));
    guides.Finish();
    const GuideData& guide = *guides.guideList.Find(7);
    // Only condition2 survives: the lower-case name and the bare number do not count. Its param21
    // is the first parameter of the second condition.
    ASSERT_EQ(guide.conditionList.size(), 1u);
    EXPECT_EQ(guide.conditionList[0].type, GuideConditionEnum::OPEN_WINDOW);
    EXPECT_EQ(guide.conditionList[0].param1, "3");
    std::string steps;
    for (const GuideContentData* step : guide.contList) {
        EXPECT_EQ(step->type, GuideContentEnum::DIALOG);
        steps += std::to_string(step->id);
    }
    // Order and repeats are kept. Step 4 has no row and 5 has an unknown type, so both fall out,
    // while a contentType of "3" is read as DIALOG.
    EXPECT_EQ(steps, "393");
    EXPECT_TRUE(log.Has("Guide(7) 中无效的GuideContent(4)"));
    EXPECT_TRUE(log.Has("Guide(7) 中无效的GuideContent(5)"));
}

TEST(MiniGameTable, EnemiesComeAsOftenAsTheirRowsSay) {
    MiniGameDataSet game;
    ASSERT_TRUE(game.Read(R"({"enemyDatas": [{"id": 1, "randomrate": 6}, {"id": 2, "randomrate": 3}]})", "MiniGameData"));
    game.Finish();
    // A fixed seed makes the draws repeatable.
    Random::Seed(5);
    int came[3] = {};
    constexpr int draws = 10000;
    for (int i = 0; i < draws; ++i) {
        const MiniGameEnemyData* enemy = game.RandomEnemyData();
        // Slot 0 counts draws that gave no enemy. Rates are tenths, so 6 and 3 leave one draw in
        // ten empty; 10000 draws may stray by 200.
        ++came[enemy ? enemy->id : 0];
    }
    for (int id : {0, 1, 2}) EXPECT_NEAR(came[id], draws * (id == 1 ? 0.6 : id == 2 ? 0.3 : 0.1), draws * 0.02) << id;
}

}  // namespace
}  // namespace Orvane
