/*
 * Turns the texts of the guide tables into enums and direct pointers once the rows are loaded.
 * OnLoadFinished first gives the steps their kinds, then builds conditionList and contList for
 * each lesson from its raw columns.
 */
#include "data/story/guide_table.h"

#include <algorithm>
#include <iterator>

#include "data/table_binding.h"
#include "platform/log.h"

namespace Orvane {

TABLE_FIELDS(GuideContentData, id, contentType, param1, param2, param3, param4, param5, param6)
TABLE_FIELDS(GuideData, id, nextid, priority, contentList, condition1, param11, param12, condition2, param21, param22, condition3, param31,
             param32)
TABLE_SET(GuideDataSet)

namespace {

// The first entry takes the place of None, so an index here equals the enum's value: END_STORY is
// 1.
constexpr std::string_view conditions[] = {"",
#define X(name) #name,
                                           ORVANE_GUIDE_CONDITIONS(X)
#undef X
};
constexpr std::string_view contents[] = {"",
#define X(name) #name,
                                         ORVANE_GUIDE_CONTENTS(X)
#undef X
};

/// 0 for what isn't there.
template <size_t count>
size_t IndexOf(const std::string_view (&names)[count], std::string_view name) {
    auto found = std::ranges::find(names, name);
    return found == std::end(names) ? 0 : static_cast<size_t>(found - std::begin(names));
}

// Tries the name first, then the decimal number: "DIALOG" and "3" both give DIALOG, while "03" or
// "99" give None.
GuideContentEnum KindOf(const std::string& text) {
    size_t kind = IndexOf(contents, text);
    for (size_t number = 1; !kind && number < std::size(contents); ++number)
        if (text == std::to_string(number)) kind = number;
    return static_cast<GuideContentEnum>(kind);
}

}  // namespace

void GuideDataSet::OnLoadFinished() {
    for (GuideContentData& step : guideContentList) step.type = KindOf(step.contentType);
    for (GuideData& guide : guideList) {
        // An unknown condition name is dropped without a log line, so conditionList may be shorter
        // than three or empty.
        for (const auto& [name, param1, param2] :
             {std::tie(guide.condition1, guide.param11, guide.param12), std::tie(guide.condition2, guide.param21, guide.param22),
              std::tie(guide.condition3, guide.param31, guide.param32)})
            if (size_t type = IndexOf(conditions, name))
                guide.conditionList.push_back({static_cast<GuideConditionEnum>(type), param1, param2});
        // Needs the kinds set above. The pointers stay good because no rows are added after
        // loading.
        for (int id : guide.contentList) {
            const GuideContentData* step = guideContentList.Find(id);
            if (step && step->type != GuideContentEnum::None) {
                guide.contList.push_back(step);
            } else {
                LogSystem::Error("Guide({0}) 中无效的GuideContent({1})", guide.id, id);
            }
        }
    }
}

}  // namespace Orvane
