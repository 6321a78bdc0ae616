/*
 * Checks the conversions that scripts call through ConvertTool, and the helpers for Chinese text.
 * Each case is run as a Lua expression, so the passing of arguments and results between Lua and
 * C++ is tested along with the conversion.
 */
#include "engine/convert_tool.h"

#include <gtest/gtest.h>

#include "engine/script/script_host.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

// Text that is no number, nil, a table, a missing argument and a division by zero all give a zero
// or an empty text instead of a script error.
TEST(ConvertTool, AnswersScripts) {
    ScriptHost host;
    // ToInt rounds halves to the even neighbour, so 2.5 gives 2 and 3.5 gives 4, while
    // ToFloatToInt cuts off: -2.9 gives -2. Values outside 32 bits give 0; -2147483648 just fits.
    // 9007199254740993 is 2^53 + 1, which a double can't hold, so it must arrive as an integer.
    // Bits count from 0: 256 has bit 8 set, -1 has all up to 63, and there is no bit 64.
    for (const auto& [expression, expected] :
         std::vector<std::pair<std::string, std::string>>{{"ToInt(' 42 ')", "42"},
                                                          {"ToInt('12a')", "0"},
                                                          {"ToInt('')", "0"},
                                                          {"ToInt(nil)", "0"},
                                                          {"ToInt(2147483648)", "0"},
                                                          {"ToInt(-2147483648)", "-2147483648"},
                                                          {"ToInt(2.5)", "2"},
                                                          {"ToInt(3.5)", "4"},
                                                          {"ToInt(-0.5)", "0"},
                                                          {"ToInt(0/0)", "0"},
                                                          {"ToFloatToInt('-2.9')", "-2"},
                                                          {"ToFloatToInt('1e20')", "0"},
                                                          {"ToString(9007199254740993)", "9007199254740993"},
                                                          {"ToString(12345678.5)", "1.234568E+07"},
                                                          {"ToString('{0} gold', 7)", "7 gold"},
                                                          {"ToString('{0', 7)", "{0"},
                                                          {"ToString(nil)", ""},
                                                          {"ToInt({})", "0"},
                                                          {"ToFloat()", "0.0"},
                                                          {"GetDivisionResult(7, 0)", "0.0"},
                                                          {"GetDivisionResult('9', nil)", "0.0"},
                                                          {"TimeNoSecond('12:30:45')", "12:30"},
                                                          {"CheckLongByteOne(256, 8)", "true"},
                                                          {"CheckLongByteOne(-1, 63)", "true"},
                                                          {"CheckLongByteOne(-1, 64)", "false"}}) {
        // tostring writes an integer as "0" and a float as "0.0", so the expected text also fixes
        // the type of the result.
        host.Run("function answer() return tostring(ConvertTool." + expression + ") end", "test");
        EXPECT_EQ(host.Function("answer").Call<std::string>(), expected) << expression;
    }
    LogCapture log;
    // The value itself contains a placeholder, which must reach the log as it is and not be filled
    // in.
    ConvertTool::ToInt("1{0}");
    EXPECT_TRUE(log.Has("string 转 int失败！！！ 原值为1{0}"));
}

TEST(ChineseStringUtility, KnowsBothForms) {
    // Letters that have no other form pass through unchanged.
    EXPECT_EQ(ChineseStringUtility::Traditionalized("爱ABC爱"), "愛ABC愛");
    EXPECT_EQ(ChineseStringUtility::Traditionalized("皑蔼碍肮袄奥坝罢摆办"), "皚藹礙骯襖奧壩罷擺辦");
    // 龥 is U+9FA5, the last character of the basic block as first laid out, so the upper end of
    // the range is included. Korean letters don't count as Chinese.
    EXPECT_TRUE(ChineseStringUtility::ContainsChinese("Lv 3 龥"));
    EXPECT_FALSE(ChineseStringUtility::ContainsChinese("영웅 hero"));
}

}  // namespace
}  // namespace Orvane
