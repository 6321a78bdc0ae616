#pragma once

#include "data/table.h"

namespace Orvane {

/// What a player gets once all that he has ever paid reaches `id`. Rows grow.
struct ForeverTotalRechargeTableData {
    int id = 0;
    int dropid = 0;
    int title = 0, des = 0;  ///< text ids
};

class ActivityDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "ActivityData";

    Rows<ForeverTotalRechargeTableData> ForeverTotalRechargeList{this, "ForeverTotalRechargeList", &ForeverTotalRechargeTableData::id};
};

}  // namespace Orvane
