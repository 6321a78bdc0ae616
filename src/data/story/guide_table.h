#pragma once

#include <optional>

#include "data/table.h"

namespace Orvane {

// The kinds, in the order of their numbers.
// clang-format off
#define ORVANE_GUIDE_CONDITIONS(X) \
    X(END_STORY) X(OPEN_WINDOW) X(OPEN_EF_WINDOW) X(LEVEL_END) X(FIRST_OPEN_WINDOW) X(LEVEL_UP) X(TOWER_FINISH) X(LEVEL_PASS) \
    X(SEARCH_GOD) X(SYSTEM_OPEN)
#define ORVANE_GUIDE_CONTENTS(X) \
    X(GO_WINDOW) X(GO_MAINCITY) X(DIALOG) X(ENTRANCE_UNLOCK) X(LABORER) X(SCROLL_MAINCITY) X(ENTRANCE_TIP) X(FORCE_GO) \
    X(FORCE_TOUCH) X(PIC_EXPLAIN) X(GO_LUAWINDOW) X(SCROLL_MAINMAP) X(SDK_COMPLETE_TUR)
// clang-format on

/// What a lesson may begin with, or what must hold besides.
enum class GuideConditionEnum {
    None,
#define X(name) name,
    ORVANE_GUIDE_CONDITIONS(X)
#undef X
};
/// What a step of a lesson does.
enum class GuideContentEnum {
    None,
#define X(name) name,
    ORVANE_GUIDE_CONTENTS(X)
#undef X
};

struct GuideCondition {
    GuideConditionEnum type;
    std::string param1, param2;
};

/// One step of a lesson. What the parameters mean depends on its kind.
struct GuideContentData {
    int id = 0;
    std::string contentType;  ///< the kind's name, or its number
    std::string param1, param2, param3, param4, param5, param6;

    GuideContentEnum type = GuideContentEnum::None;
};

/// One lesson. It may begin when one of its conditions has come true and the others hold.
struct GuideData {
    int id = 0;
    int nextid = 0;  ///< looked at after this one; an unknown id ends the row
    int priority = 0;
    std::vector<int> contentList;
    std::string condition1, param11, param12;
    std::string condition2, param21, param22;
    std::string condition3, param31, param32;

    std::vector<GuideCondition> conditionList;
    std::vector<const GuideContentData*> contList;
};

class GuideDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "GuideData";

    void OnLoadFinished() override;

    Rows<GuideData> guideList{this, "guideList", &GuideData::id};
    Rows<GuideContentData> guideContentList{this, "guideContentList", &GuideContentData::id};
};

}  // namespace Orvane
