/*
 * Checks the way from JSON text to table rows, and the lookups that game code and scripts make on
 * them. Row and RowSet are small tables declared here to try the field binding with odd input. The
 * SampleTables tests load the sample data through DataManager, some with single files replaced by
 * MemoryContent. LogCapture shows in most tests which problems were reported and which passed
 * silently.
 */
#include <gtest/gtest.h>

#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/item/material_table.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/mask_words.h"
#include "data/small_tables.h"
#include "data/table_binding.h"
#include "data/text_table.h"
#include "engine/script/script_host.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {

struct Base {
    virtual ~Base() = default;
    int id = -1;
};
struct Cell {
    int npc = 0;
    std::vector<int> drops;
};
// Lists the members that are filled from JSON keys of the same name. Cell needs its own list
// because Row holds a vector of them.
TABLE_FIELDS(Cell, npc, drops)
struct Row : Base {
    // The default tells a name that was left alone from one that was read: the cases below expect
    // "none" after a null, a missing or a wrongly typed name.
    std::string name = "none";
    std::vector<int> parts;
    float weight = 0;
    bool open = false;
    std::vector<Cell> cells;
};
TABLE_FIELDS(Row, id, name, parts, weight, open, cells)
struct RowSet final : TableSet {
    // The string is the key of the list in the JSON text, and the last argument is the member Find
    // searches by. As id is declared in Base, &Row::id has the type int Base::*, so Rows must
    // accept a key from a base class of its row.
    Rows<Row> rows{this, "rows", &Row::id};
};

namespace {

// Read fails only for text that is broken as a whole. A cell of the wrong type is logged with its
// field and keeps its default, while its row and the cells around it are still read.
TEST(Table, AWrongCellCostsOnlyItself) {
    struct Case {
        // A null complaint means that nothing may be logged under the file's name; otherwise the
        // log must also name this field.
        const char *text, *complaint;
        size_t rows;
    };
    // In the second case the "rows" inside "more" is not taken for the list, and 1 passes as a
    // bool. In the last one 7 and the inner array are no rows, so of three elements one is left.
    for (
        const Case& c : {
            // Unknown keys are skipped with everything nested in them, and null leaves the
            // default, both without a complaint.
            Case{
                R"({"rows": [{"id": 1, "name": "a", "parts": [1, 2], "weight": 1.5, "open": true}, {"id": 2, "unknown": {"x": [1]}, "name": null}]})",
                nullptr, 2},
            Case{R"({"other": [{"id": 1}], "more": {"rows": [1]}, "rows": [{"id": 2, "weight": 2, "open": 1}]})", nullptr, 1},
            Case{R"({"rows": [{"id": 1}, {"parts": [5], "weight": "heavy", "id": 2}]})", "weight", 2},
            Case{R"({"rows": [{"open": 5.0, "parts": 7, "id": 2}]})", "parts", 1},
            Case{R"({"rows": [7, {"id": 2, "name": {"id": 9}}, [{"id": 4}]]})", "name", 1},
        }) {
        LogCapture log;
        RowSet set;
        EXPECT_TRUE(set.Read(c.text, "test.json")) << c.text;
        set.Finish();
        EXPECT_EQ(log.Has("test.json"), c.complaint != nullptr) << c.text;
        EXPECT_TRUE(!c.complaint || log.Has(c.complaint)) << c.text;
        ASSERT_EQ(set.rows.size(), c.rows) << c.text;
        // Each case has a row with id 2. The assertion stops the test here because the next line
        // goes through the pointer.
        ASSERT_TRUE(set.rows.Find(2)) << c.text;
        EXPECT_EQ(set.rows.Find(2)->name, "none");
    }
    LogCapture log;
    // A text cut off in the middle, an empty one, a bare number and an array at the top are
    // refused, since a table has to be a complete object.
    for (const char* broken : {R"({"rows": [{"id": 1}, {"id": 2, "na)", "", "7", "[]"})
        EXPECT_FALSE(RowSet().Read(broken, "test.json")) << broken;
    EXPECT_TRUE(log.Has("test.json"));
}

// The name stands behind the nested cells, so it is read correctly only if the reader comes out of
// the inner list at the right place. The index of rows is the position, not the id.
TEST(Table, RowsHoldRows) {
    RowSet set;
    ASSERT_TRUE(set.Read(R"({"rows": [{"id": 1, "cells": [{"npc": 3, "drops": [4, 5]}, {"npc": 6}], "name": "after"}]})", "test.json"));
    ASSERT_EQ(set.rows[0].cells.size(), 2u);
    // The parentheses keep the macro from splitting its arguments at the comma inside the braces.
    EXPECT_EQ(set.rows[0].cells[0].drops, (std::vector{4, 5}));
    EXPECT_EQ(set.rows[0].cells[1].npc, 6);
    EXPECT_EQ(set.rows[0].name, "after");
}

// Calls Init for each test but leaves LoadAsset to the test, so that a MemoryContent can be put in
// place before anything is loaded.
struct SampleTables : testing::Test {
    DataManager data;
    SampleTables() { data.Init(); }
};

TEST_F(SampleTables, AnswerByTheirKeys) {
    LogCapture log;
    data.LoadAsset();
    // LoadNext is called until it returns false, so that the check of the log below covers the
    // tables it loads and not just those asked for later.
    while (Tables::LoadNext()) {
    }
    // The message is evaluated only when the check fails, so lines[0] is not touched while the log
    // is empty.
    EXPECT_TRUE(log.lines.empty()) << log.lines[0];
    EXPECT_EQ(ConstantDataTool::GetFloatVal("send_timeout"), 15);
    EXPECT_EQ(Tables::Get<ConstantDataSet>().GetConststar_limit(3), 14);
    EXPECT_EQ(Tables::Get<MaterialDataSet>().currencylist.Find(15000000)->icon, "gold");
    EXPECT_EQ(Tables::Get<StaminaDataSet>().GetMaxStamina(1), 62);
    EXPECT_EQ(Tables::Get<StaminaDataSet>().GetMaxStamina(0), 0);
    EXPECT_EQ(Tables::Get<ServerErrorDataSet>().GetServerErrorMsg(1001), "You don't have enough gold.");
    // A code without a text answers with the number itself, as a missing text key below answers
    // with the key.
    EXPECT_EQ(Tables::Get<ServerErrorDataSet>().GetServerErrorMsg(-13), "-13");

    const LevelInfoData* level = Tables::Get<LevelDataSet>().GetLevelInfo(10101);
    ASSERT_TRUE(level);
    EXPECT_EQ(LocalizedDataTool::GetString(level->Name), "The bridge");
    // The count picks between plural and singular wording under one key.
    EXPECT_EQ(LocalizedDataTool::GetStringWithFormat("LOGIN_LINEUP_RANK", 5), "5 players are ahead of you");
    EXPECT_EQ(LocalizedDataTool::GetStringWithFormat("LOGIN_LINEUP_RANK", 1), "1 player is ahead of you");
    EXPECT_EQ(LocalizedDataTool::GetString("NO_SUCH_KEY"), "NO_SUCH_KEY");
}

TEST_F(SampleTables, ADamagedOneIsEmpty) {
    // The text ends inside the list, after one complete row. That row is not kept either: a table
    // is read whole or stays empty. Files that are not named here still come from the sample data,
    // as the stamina list shows.
    MemoryContent content(MemoryContent::Files{{"GameData/Subdir_CN/LevelData.json", "{\"levelInfoList\": [{\"id\": 1}"}}, true);
    LogCapture log;
    data.LoadAsset();
    EXPECT_TRUE(Tables::Get<LevelDataSet>().levelInfoList.empty());
    EXPECT_TRUE(log.Has("LevelData"));
    EXPECT_FALSE(Tables::Get<StaminaDataSet>().StaminaDataList.empty());
    EXPECT_EQ(ConstantDataTool::GetIntVal("no_such_constant"), 0);
    EXPECT_TRUE(log.Has("no_such_constant"));
    data.Release();
    // After Release, Get still answers, with an empty set.
    EXPECT_TRUE(Tables::Get<StaminaDataSet>().StaminaDataList.empty());
}

TEST_F(SampleTables, AreOpenToScripts) {
    // Also lists that nobody in the client knows.
    MemoryContent content(
        MemoryContent::Files{
            {"GameData/Subdir_CN/PVPData.json",
             R"({"PVPIntegralRuleList": [{"id": 4, "level_icon": "iron"}, {"id": 3, "level_icon": "old", "battle_sence": [7]}, {"id": 3, "level_icon": "gold"}]})"},
            {"GameData/Subdir_CN/Broken.json", "{\"list\": ["}},
        true);
    data.LoadAsset();
    LogCapture log;
    ScriptHost scripts;
    // The file has two rows with id 3: rows keeps all three in file order, counted from 1 as usual
    // in Lua, while the lookup grades[3] finds the later one, "gold". An unknown id gives nil, but
    // a field that a row leaves out reads as 0. Asking twice for a table must give the same
    // object.
    EXPECT_TRUE(scripts.Run(R"(
        local grades = Tables.Get('PVPData').PVPIntegralRuleList
        assert(#grades.rows == 3 and grades.rows[1].level_icon == 'iron' and grades.rows[2].battle_sence[1] == 7)
        assert(grades[3].level_icon == 'gold' and grades[5] == nil and grades[4].upgrade_star == 0)
        assert(Tables.Get('PVPData') == Tables.Get('PVPData'))
        assert(LocalizedDataTool.GetString(Tables.Get('LevelData').levelInfoList[10101].Name) == 'The bridge')
        assert(LocalizedDataTool.GetStringWithFormat('LOGIN_LINEUP_RANK', 5) == '5 players are ahead of you')
        assert(ConstantDataTool.GetIntVal('send_timeout') == 15 and ConstantDataTool.GetListInt('star_limit')[2] == 14)
    )",
                            "tables"))
        << (log.lines.empty() ? "" : log.lines.back());
    EXPECT_TRUE(log.lines.empty());
    // Run after the check for an empty log, because both files are reported. Scripts get an empty
    // table instead of nil, so indexing the result doesn't raise an error.
    EXPECT_TRUE(scripts.Run("assert(next(Tables.Get('Broken')) == nil and next(Tables.Get('Missing')) == nil)", "bad files"));
    EXPECT_TRUE(log.Has("Broken") && log.Has("Missing"));
}

TEST(Texts, OtherLanguagesAnswerByKey) {
    LogCapture log;
    MultiLanguageDataSet texts;
    ASSERT_TRUE(
        texts.Read(R"({"languageList": [{"multiLanguageID": "a", "content": "old"}, {"multiLanguageID": "a", "content": "new"}]})", "x"));
    texts.Finish();
    // Of two rows with the same key the later one wins. An unknown key gives null and is logged.
    EXPECT_EQ(texts.GetMultiLanguageData("a")->content, "new");
    EXPECT_EQ(texts.GetMultiLanguageData("b"), nullptr);
    EXPECT_TRUE(log.Has("（b）"));
}

TEST(MaskWords, FindsThemInAnyForm) {
    // Both ways of storing the words have to give the same answers.
    for (bool lowMemory : {false, true}) {
        MaskWordDataSet words(lowMemory);
        words.AddWords("damn,buy gold,坏人");
        EXPECT_TRUE(words.IsMaskWord("well damn it"));
        EXPECT_TRUE(words.IsMaskWord("你是坏人吗"));
        // "dam" is only the beginning of a listed word, and the space keeps the letters after it
        // from completing "damn".
        EXPECT_FALSE(words.IsMaskWord("dam and moon"));
        // A second call adds to the list. Splitting at the commas alone would leave "\r\nsecond"
        // and "last\n", which would never match the plain words.
        words.AddWords("first,\r\nsecond,last\n");
        for (const char* word : {"first", "second", "last"})
            EXPECT_TRUE(words.IsMaskWord(word)) << "lines end inside a file, and at its end";
        EXPECT_FALSE(words.IsMaskWord(""));
    }
}

}  // namespace
}  // namespace Orvane
