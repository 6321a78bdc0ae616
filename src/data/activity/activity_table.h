#pragma once

#include "data/table.h"

namespace Orvane {

/// One of the city's activities. Its other columns are the scripts' business.
struct ActivityCenterTableData {
    int id = 0;
    std::string name;
};

/// What a player gets once all that he has ever paid reaches `id`. Rows grow.
struct ForeverTotalRechargeTableData {
    int id = 0;
    int dropid = 0;
    int title = 0, des = 0;  ///< text ids
};

class ActivityDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ActivityData";

    /// Empty when no activity has this id.
    std::string GetActiveNameById(int id) const;

    Rows<ActivityCenterTableData> ActivityCenterList{this, "ActivityCenterList", &ActivityCenterTableData::id};
    Rows<ForeverTotalRechargeTableData> ForeverTotalRechargeList{this, "ForeverTotalRechargeList", &ForeverTotalRechargeTableData::id};
};

}  // namespace Orvane
