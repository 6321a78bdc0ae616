/*
 * Converts between texts and numbers, and examines or transliterates Chinese text. Numbers in
 * texts go through one parser that yields nothing for bad input, and the conversions to int share
 * one range check that logs and gives 0.
 */
#include "engine/convert_tool.h"

#include <fmt/format.h>
#include <unicode/translit.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <memory>
#include <optional>

#include "platform/log.h"
#include "platform/text.h"

namespace Orvane {
namespace {

// The whole text has to be a number, apart from white space around it: " +12 " gives 12, while
// "12a", "" and a value out of range give nothing.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
    constexpr const char* space = " \t\r\n\v\f";
    size_t first = text.find_first_not_of(space);
    if (first == text.npos) return std::nullopt;
    text = text.substr(first, text.find_last_not_of(space) - first + 1);
    // from_chars takes a minus but no plus. "+-5" keeps its plus and so fails, instead of passing
    // as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number value{};
    auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (failed != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

template <class Value>
int Whole(std::optional<double> value, const char* kind, const Value& input) {
    constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    // A double holds every int exactly, so the limits are exact too. NaN fails both comparisons
    // and ends as 0.
    if (value && *value >= least && *value <= most) return static_cast<int>(*value);
    LogSystem::Error("{0} 转 int失败！！！ 原值为{1}", kind, input);
    return 0;
}

}  // namespace

int ConvertTool::ToInt(std::string_view value) {
    return Whole(Parse<int>(value), "string", value);
}

int ConvertTool::ToInt(int64_t value) {
    return Whole(static_cast<double>(value), "long", value);
}

int ConvertTool::ToInt(double value) {
    return Whole(std::nearbyint(value), "double", value);
}

float ConvertTool::ToFloat(std::string_view value) {
    if (auto number = Parse<float>(value)) return *number;
    LogSystem::Error("float 转 int失败！！！ 原值为{0}", value);
    return 0;
}

int ConvertTool::ToFloatToInt(std::string_view value) {
    auto number = Parse<float>(value);
    // The fraction is cut off, not rounded: "3.9" gives 3 and "-3.9" gives -3.
    return Whole(number ? std::optional<double>(std::trunc(*number)) : std::nullopt, "float", value);
}

std::string ConvertTool::ToString(int64_t value) {
    return std::to_string(value);
}

std::string ConvertTool::ToString(float value) {
    // Seven significant digits: 0.1 stays "0.1", and 12345678 becomes "1.234568E+07".
    return fmt::format("{:.7G}", value);
}

std::string ConvertTool::ToString(std::string_view format, std::string_view value) {
    return fmt::vformat(format, fmt::make_format_args(value));
}

float ConvertTool::GetDivisionResult(int num1, int num2) {
    return num2 == 0 ? 0 : static_cast<float>(num1) / static_cast<float>(num2);
}

std::string ConvertTool::TimeNoSecond(std::string_view timestr) {
    // Without a colon rfind gives npos, and the whole text is returned.
    return std::string(timestr.substr(0, timestr.rfind(':')));
}

bool ConvertTool::CheckLongByteOne(int64_t value, int index) {
    // The range is checked first, because a shift by a negative count or by 64 and more is
    // undefined.
    return index >= 0 && index < 64 && (static_cast<uint64_t>(value) >> index & 1) != 0;
}

bool ChineseStringUtility::ContainsChinese(std::string_view text) {
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (character >= 0x4e00 && character <= 0x9fa5) return true;
    }
    return false;
}

std::string ChineseStringUtility::Traditionalized(std::string_view text) {
    static const std::unique_ptr<icu::Transliterator> table = [] {
        UErrorCode failed = U_ZERO_ERROR;
        return std::unique_ptr<icu::Transliterator>(icu::Transliterator::createInstance("Simplified-Traditional", UTRANS_FORWARD, failed));
    }();
    // The table is created once. If ICU can't provide it, texts come back unchanged for the rest
    // of the run.
    if (!table) return std::string(text);
    icu::UnicodeString characters = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), static_cast<int>(text.size())));
    table->transliterate(characters);
    std::string result;
    return characters.toUTF8String(result);
}

}  // namespace Orvane
