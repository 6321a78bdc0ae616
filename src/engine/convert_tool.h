#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Orvane {

/// Turns what scripts have into what they need, without ever failing: a value that doesn't convert is logged, and 0
/// stands for it.
class ConvertTool {
public:
    static int ToInt(std::string_view value);
    static int ToInt(int64_t value);
    /// The nearest whole number, halves go to the even one.
    static int ToInt(double value);
    static float ToFloat(std::string_view value);
    static int ToFloatToInt(std::string_view value);
    static std::string ToString(int64_t value);
    static std::string ToString(float value);
    /// "{0} gold" with the value in its place. Throws for a format that can't be read.
    static std::string ToString(std::string_view format, std::string_view value);
    /// 0 when divided by 0.
    static float GetDivisionResult(int num1, int num2);
    /// "12:30:45" without its last part.
    static std::string TimeNoSecond(std::string_view timestr);
    /// Whether a bit is set, counted from the lowest.
    static bool CheckLongByteOne(int64_t value, int index);
};

/// Helpers for Chinese texts.
class ChineseStringUtility {
public:
    static bool ContainsChinese(std::string_view text);
    /// Simplified characters in their traditional form.
    static std::string Traditionalized(std::string_view text);
};

}  // namespace Orvane
