/*
 * Finds display texts in the description table and fills arguments into them, for C++ callers and
 * for scripts. Equipment and attribute labels take one step more: a small number picks a text key
 * from a fixed list, and the key then goes through the same lookup. Numbers outside a list give an
 * empty text instead of an error. The module at the end offers part of this to scripts under the
 * same names.
 */
#include "data/localized_data_tool.h"

#include <charconv>

#include "data/constant_table.h"
#include "data/text_table.h"
#include "engine/script/class.h"

namespace Orvane {
namespace {

using Keys = std::span<const char* const>;

// Positions in these lists are the numbers used by the callers, which count from 1; the empty
// entry at 0 keeps them aligned and means no label.
constexpr const char* ARMOR_PART[] = {
    "", "EQUIPMENT_PART11", "EQUIPMENT_PART12", "EQUIPMENT_PART13", "EQUIPMENT_PART14", "EQUIPMENT_PART15", "EQUIPMENT_PART16"};
constexpr const char* ACCESSORY_PART[] = {"", "EQUIPMENT_PART21"};
constexpr const char* EQUIP_QUALITY[] = {"", "EQUIP_CLASS3", "EQUIP_CLASS4", "EQUIP_CLASS5", "EQUIP_CLASS6"};
// Only attributes 1 to 4 have a label as a plain amount; 5 to 8 exist in the percentage list
// alone.
constexpr const char* EQUIP_ATTR_NUM[] = {"", "HP", "ATTACK", "SPEED", "DEFENCE"};
constexpr const char* EQUIP_ATTR_PER[] = {"",        "HPADDITION", "ATTACKADDITION", "SPEEDADDITION",  "DEFENCEADDITION",
                                          "CRIRATE", "CRIDAMAGE",  "EXCEPTIONRATE",  "EXCEPTIONRESIST"};
constexpr const char* ATTR[] = {"", "HP", "ATTACK", "SPEED", "DEFENCE", "CRIRATE", "CRIDAMAGE", "EXCEPTIONRATE", "EXCEPTIONRESIST"};

// The sign is tested before the cast, since a negative index would turn into a huge size_t.
std::string KeyAt(Keys keys, int index) {
    return index >= 0 && static_cast<size_t>(index) < keys.size() ? keys[static_cast<size_t>(index)] : "";
}

// An empty key returns at once, so a missing label never reaches the text table.
std::string TextAt(Keys keys, int index) {
    std::string key = KeyAt(keys, index);
    return key.empty() ? key : LocalizedDataTool::GetString(key);
}

const DescriptionDataSet& Texts() {
    return Tables::Get<DescriptionDataSet>();
}

}  // namespace

std::string LocalizedDataTool::GetString(int id) {
    const DescriptionTableData* row = Texts().GetDescriptionData(id);
    return row ? row->DescriptionText : std::to_string(id);
}

std::string LocalizedDataTool::GetString(const std::string& key) {
    return Texts().GetClientDescription(key);
}

// With the argument "1", "{0} {0:day|days}" becomes "1 day"; with "3" it becomes "3 days".
// Arguments are appended to the result and not scanned again, so braces inside them stay as they
// are.
std::string LocalizedDataTool::Fill(std::string_view format, std::span<const std::string> args) {
    std::string text;
    while (!format.empty()) {
        size_t open = format.find('{');
        text.append(format.substr(0, open));
        if (open == format.npos) break;
        format.remove_prefix(open);
        size_t index = 0, close = format.find('}');
        auto [end, failed] = std::from_chars(format.data() + 1, format.data() + format.size(), index);
        std::string_view forms = close == format.npos ? "" : format.substr(0, close);
        // Cuts off the brace and the number: nothing is left of "{0}", and ":day|days" is left of
        // "{0:day|days}". The limit matters when there is no closing brace, as forms is empty
        // then.
        forms.remove_prefix(std::min(forms.size(), static_cast<size_t>(end - format.data())));
        size_t other = forms.find('|');
        if (failed == std::errc() && close != format.npos && index < args.size() &&
            (forms.empty() || (forms.front() == ':' && other != forms.npos))) {
            // The comparison is on the text, so only exactly "1" takes the first form; "0" and
            // "1.0" take the second.
            text.append(forms.empty()        ? std::string_view(args[index])
                        : args[index] == "1" ? forms.substr(1, other - 1)
                                             : forms.substr(other + 1));
            format.remove_prefix(close + 1);
        } else {
            // Copies just the brace and goes on behind it, so a placeholder later in the text is
            // still filled.
            text.push_back('{');
            format.remove_prefix(1);
        }
    }
    return text;
}

std::string LocalizedDataTool::GetEquip(int equipType, int equipPart) {
    if (equipType == 1) return TextAt(ARMOR_PART, equipPart);
    if (equipType == 2) return TextAt(ACCESSORY_PART, equipPart);
    return {};
}

// The top level wins over the attribute count. Below it, 1 to 4 attributes give EQUIP_CLASS3 to
// EQUIP_CLASS6, and other counts give an empty key.
std::string LocalizedDataTool::GetEquipQualityType(int level, int attrCount) {
    return level >= ConstantDataTool::GetIntVal("equip_max_level") ? "EQUIP_CLASS7" : KeyAt(EQUIP_QUALITY, attrCount);
}

std::string LocalizedDataTool::GetEquipQuality(int level, int attrCount) {
    std::string key = GetEquipQualityType(level, attrCount);
    return key.empty() ? key : GetString(key);
}

// For attribute 3, addType 1 gives the text of SPEEDADDITION and addType 2 that of SPEED.
std::string LocalizedDataTool::GetEquipAttr(int attrType, int addType) {
    if (addType == 1) return TextAt(EQUIP_ATTR_PER, attrType);
    if (addType == 2) return TextAt(EQUIP_ATTR_NUM, attrType);
    return {};
}

std::string LocalizedDataTool::GetAttr(int attrType) {
    return TextAt(ATTR, attrType);
}

using Argument = std::optional<std::string>;

static const auto binding =
    ScriptModule("LocalizedDataTool")
        .Function(
            "GetString",
            +[](const std::variant<int, std::string>& text) {
                return std::visit([](const auto& of) { return LocalizedDataTool::GetString(of); }, text);
            })
        .Function(
            "GetStringWithFormat",
            +[](const std::string& key, const Argument& a, const Argument& b, const Argument& c, const Argument& d) {
                // Arguments left out are not collected, so placeholder numbers count only those
                // that were given.
                std::vector<std::string> given;
                for (const Argument* argument : {&a, &b, &c, &d})
                    if (*argument) given.push_back(**argument);
                return LocalizedDataTool::Fill(LocalizedDataTool::GetString(key), given);
            })
        .Function("GetEquip", LocalizedDataTool::GetEquip)
        .Function("GetAttr", LocalizedDataTool::GetAttr);

}  // namespace Orvane
