#pragma once

#include <fmt/format.h>

#include <span>
#include <string>
#include <string_view>

namespace Orvane {

/// The texts that screens show, by number or by key.
class LocalizedDataTool {
public:
    /// The text, or the number itself.
    static std::string GetString(int id);
    /// The text, or the key itself.
    static std::string GetString(const std::string& key);

    /// The text with {0}, {1} ... filled in; "{0:day|days}" knows one and many. What has no argument stays as it is.
    template <class... Args>
    static std::string GetStringWithFormat(const std::string& key, const Args&... args) {
        const std::string texts[] = {AsText(args)...};
        return Fill(GetString(key), texts);
    }
    static std::string Fill(std::string_view format, std::span<const std::string> args);

    /// Labels of equipment: its place, its class by the number of its attributes, its bonuses.
    static std::string GetEquip(int equipType, int equipPart);
    static std::string GetEquipQuality(int level, int attrCount);
    static std::string GetEquipQualityType(int level, int attrCount);
    static std::string GetEquipAttr(int attrType, int addType);
    static std::string GetAttr(int attrType);

private:
    static std::string AsText(const std::string& text) { return text; }
    static std::string AsText(const char* text) { return text; }
    template <class Number>
    static std::string AsText(Number number) {
        return fmt::format("{}", number);
    }
};

}  // namespace Orvane
