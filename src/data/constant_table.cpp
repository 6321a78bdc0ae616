/*
 * Loads the named constants and reads their texts as numbers or lists on demand. ConstantDataSet
 * checks the rows once after loading and keeps star_limit parsed; ConstantDataTool looks a name up
 * and parses its text anew at each call, also for scripts. Failures are logged and answered with a
 * default, so callers can't tell a missing constant from a real 0.
 */
#include "data/constant_table.h"

#include <charconv>
#include <optional>
#include <unordered_set>

#include "data/table_binding.h"
#include "engine/script/class.h"
#include "platform/log.h"

namespace Orvane {

TABLE_FIELDS(ConstantData, id, name, value, style, comment)
TABLE_FIELDS(ItemIdConfigTableData, id, type, idMin, idMax)
TABLE_FIELDS(InitialUnitsData, id, unitID, type, enable, inTeam, heroStar, level)
TABLE_FIELDS(ConstValueData, key, value)
TABLE_SET(ConstantDataSet)
TABLE_SET(ConstDataSet)

namespace {

// Spaces at both ends are ignored, but the rest has to be a number to its last character: " 12 "
// gives 12, while "12a", an empty text or a number too large for T gives nothing.
template <class T>
std::optional<T> Parse(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    T value{};
    auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (failed != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

/// Appends the numbers between the commas, up to the first piece that is none. False when there was such a piece.
bool ParseList(std::string_view text, std::vector<int>& numbers) {
    // A comma at the end leaves an empty last piece, so "1,2," appends 1 and 2 and still returns
    // false.
    for (;;) {
        size_t comma = text.find(',');
        auto number = Parse<int>(text.substr(0, comma));
        if (!number) return false;
        numbers.push_back(*number);
        if (comma == text.npos) return true;
        text.remove_prefix(comma + 1);
    }
}

const ConstantData* Find(const std::string& keyName) {
    return Tables::Get<ConstantDataSet>().GetConstantDataByName(keyName);
}

void Report(std::string_view text, const std::string& keyName) {
    LogSystem::Error("{0}{1}", text, keyName.empty() ? "string.Empty" : keyName);
}

}  // namespace

void ConstantDataSet::OnLoadFinished() {
    std::unordered_set<std::string_view> seen;
    for (const ConstantData& row : constantDatas)
        if (!seen.insert(row.name).second) LogSystem::Error("错误：重复的常量值{0}，请检查Excel配置表", row.name);
    // ParseList appends, so without this a second load would put the new limits behind the old
    // ones.
    star_limit.clear();
    const ConstantData* limits = constantDatas.Find("star_limit");
    if (limits && !ParseList(limits->value, star_limit))
        LogSystem::Error("the constant star_limit is no list of numbers: {0}", limits->value);
}

const ConstantData* ConstantDataSet::GetConstantDataByName(const std::string& name) const {
    const ConstantData* row = constantDatas.Find(name);
    if (!row) LogSystem::Error("错误：未知的常量值{0}", name);
    return row;
}

// Stars count from 1, the list from 0: with limits 20,30,40, star 2 gives 30, and stars 0 and 4
// give 0.
int ConstantDataSet::GetConststar_limit(int star) const {
    return star >= 1 && static_cast<size_t>(star) <= star_limit.size() ? star_limit[static_cast<size_t>(star) - 1] : 0;
}

std::string ConstantDataTool::GetStrVal(const std::string& keyName) {
    if (const ConstantData* row = Find(keyName)) return row->value;
    Report("Can't get Constant string value on:", keyName);
    return {};
}

// A missing name arrives here as an empty text, which Parse refuses, so it is reported both as
// string and as int.
int ConstantDataTool::GetIntVal(const std::string& keyName) {
    if (auto value = Parse<int>(GetStrVal(keyName))) return *value;
    Report("Can't get Constant int value on:", keyName);
    return 0;
}

float ConstantDataTool::GetFloatVal(const std::string& keyName) {
    const ConstantData* row = Find(keyName);
    if (auto value = row ? Parse<float>(row->value) : std::nullopt) return *value;
    Report("Can't get Constant float value on:", keyName);
    return 0;
}

// Numbers before an unreadable piece are kept: "12,x,7" logs an error and returns 12 alone.
std::vector<int> ConstantDataTool::GetListInt(const std::string& keyName) {
    std::vector<int> numbers;
    if (!ParseList(GetStrVal(keyName), numbers)) Report("Can't get ListInt value on:", keyName);
    return numbers;
}

// Scripts call by these strings, so they have to stay when a C++ function is renamed.
static const auto binding = ScriptModule("ConstantDataTool")
                                .Function("GetStrVal", ConstantDataTool::GetStrVal)
                                .Function("GetIntVal", ConstantDataTool::GetIntVal)
                                .Function("GetFloatVal", ConstantDataTool::GetFloatVal)
                                .Function("GetListInt", ConstantDataTool::GetListInt);

}  // namespace Orvane
