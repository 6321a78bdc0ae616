#include <gtest/gtest.h>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/level_table.h"
#include "data/localized_data_tool.h"
#include "data/mask_words.h"
#include "data/material_table.h"
#include "data/small_tables.h"
#include "data/text_table.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

struct Row {
    int id = -1;
    std::string name = "none";
    std::vector<int> parts;
    float weight = 0;
    bool open = false;
};
TABLE_FIELDS(Row, id, name, parts, weight, open)

TEST(Table, ReadsRowsAndNamesWhatIsWrong) {
    struct Case {
        const char *text, *complaint;
        size_t rows;
    };
    for (const Case& c : {
             Case{R"({"rows": [{"id": 1, "name": "a", "parts": [1, 2], "weight": 1.5, "open": true}, {"id": 2, "unknown": {"x": [1]}, "name": null}]})", nullptr, 2},
             Case{R"({"other": [{"id": 1}], "rows": [{"id": 1, "weight": 2, "open": 1}]})", nullptr, 1},
             Case{R"({"rows": [{"id": 1}, {"id": "two"}]})", "id", 0},
             Case{R"({"rows": [{"id": 1}, {"id": 2, "parts": 7}]})", "parts", 0},
             Case{R"({"rows": [{"id": 1}, {"id": 2, "na)", "test.json", 0},
             Case{"", "test.json", 0},
         }) {
        LogCapture log;
        std::vector<Row> rows;
        bool read = ReadTable(c.text, "test.json", {ListOf("rows", rows)});
        EXPECT_EQ(read, !c.complaint) << c.text;
        if (c.complaint) {
            EXPECT_TRUE(log.Has(c.complaint)) << c.text;
            EXPECT_TRUE(log.Has("test.json")) << c.text;
        } else {
            EXPECT_EQ(rows.size(), c.rows) << c.text;
            EXPECT_EQ(rows.back().name, "none");
        }
    }
}

struct SampleTables : testing::Test {
    ConfigLoader loader;
    DataManager data;
    SampleTables() {
        loader.Init();
        data.Init();
    }
};

TEST_F(SampleTables, AnswerByTheirKeys) {
    LogCapture log;
    data.LoadAsset();
    EXPECT_TRUE(log.lines.empty()) << log.lines[0];
    EXPECT_EQ(ConstantDataTool::GetFloatVal("send_timeout"), 15);
    EXPECT_EQ(data.constantDataSet->GetConststar_limit(3), 30);
    EXPECT_EQ(data.materialDataSet->GetCurrencyTableData(15000000)->icon, "gold");
    EXPECT_EQ(data.staminaDataSet->GetMaxStamina(1), 62);
    EXPECT_EQ(data.staminaDataSet->GetMaxStamina(0), 0);
    EXPECT_EQ(data.serverErrorDataSet->GetServerErrorMsg(1001), "You have not enough gold.");
    EXPECT_EQ(data.serverErrorDataSet->GetServerErrorMsg(-13), "-13");

    const LevelDataSet& levels = *data.levelDataSet;
    const LevelInfoData* level = levels.GetLevelInfo(10101);
    ASSERT_TRUE(level);
    EXPECT_EQ(LocalizedDataTool::GetString(level->Name), "The bridge");
    EXPECT_EQ(levels.GetChapterLevelList(1, 1)->size(), 6u);
    EXPECT_EQ(levels.GetNextChapter(1)->id, 2);
    EXPECT_EQ(levels.GetNextChapter(2), nullptr);
    EXPECT_EQ(levels.GetBattleGroup(10101)->waves.size(), 2u);
    const LevelStoryData* first = levels.GetStoryDataByLevel(10101);
    EXPECT_EQ(levels.GetNextStoryData(first->id)->levelId, 10102);
    EXPECT_EQ(levels.GetChapterEndStory(1)->levelId, 10106);
    EXPECT_EQ(levels.GetChapterStarData(2, 1)->star3, 18);
    EXPECT_EQ(LocalizedDataTool::GetStringWithFormat("LOGIN_LINEUP_RANK", 5), "5 players are ahead of you");
    EXPECT_EQ(LocalizedDataTool::GetString("NO_SUCH_KEY"), "NO_SUCH_KEY");
}

TEST_F(SampleTables, ADamagedOneLeavesTheOthers) {
    MemoryContent content(MemoryContent::Files{{"GameData/Subdir_CN/LevelData.json", "{\"levelInfoList\": [{\"id\": []}]}"}}, true);
    LogCapture log;
    data.LoadAsset();
    EXPECT_EQ(data.levelDataSet, nullptr);
    EXPECT_TRUE(data.constantDataSet && data.descriptionDataSet && data.staminaDataSet);
    EXPECT_TRUE(log.Has("LevelData"));
    EXPECT_EQ(ConstantDataTool::GetIntVal("no_such_constant"), 0);
    EXPECT_TRUE(log.Has("no_such_constant"));
}

TEST(Texts, OtherLanguagesAnswerByKey) {
    LogCapture log;
    MultiLanguageDataSet texts;
    ASSERT_TRUE(ReadTable(R"({"languageList": [{"multiLanguageID": "a", "content": "old"}, {"multiLanguageID": "a", "content": "new"}]})", "x", texts.Lists()));
    texts.OnLoadFinished();
    EXPECT_EQ(texts.GetMultiLanguageData("a")->content, "new");
    EXPECT_EQ(texts.GetMultiLanguageData("b"), nullptr);
    EXPECT_TRUE(log.Has("（b）"));
}

TEST(MaskWords, FindsThemInAnyForm) {
    for (bool lowMemory : {false, true}) {
        MaskWordDataSet words(lowMemory);
        words.AddWords("damn,buy gold,坏人");
        EXPECT_TRUE(words.IsMaskWord("well damn it"));
        EXPECT_TRUE(words.IsMaskWord("你是坏人吗"));
        EXPECT_FALSE(words.IsMaskWord("dam and moon"));
        EXPECT_FALSE(words.IsMaskWord(""));
    }
}

}  // namespace
}  // namespace Orvane
