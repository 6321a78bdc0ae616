#pragma once

#include "data/table.h"

namespace Orvane {

/// When something opens that isn't always there, to whom, and what another opening costs.
struct InstanceUnlockTableData {
    int id = 0;
    int multi = 0, unlocklv = 0, groupId = 0;
    int oddevenopen = 0;        ///< 1 odd days of the month, 2 even ones
    int unlocklevel = 0;        ///< a level that must be won
    std::vector<int> weekopen;  ///< weekdays, 1 to 7; the first is where `showduration` begins
    int buytime = 0;            ///< minutes of an opening that was paid for
    int openmaterial = 0, num = 0;
    std::string starttime, endtime;  ///< with a date, or each day
    int showduration = 0;            ///< days
    std::string lockprompt;
};

class InstanceUnlockDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "InstanceUnlockData";

    Rows<InstanceUnlockTableData> InstanceUnlockList{this, "InstanceUnlockList", &InstanceUnlockTableData::id};
};

}  // namespace Orvane
