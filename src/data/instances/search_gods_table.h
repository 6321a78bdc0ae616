#pragma once

#include "data/table.h"

namespace Orvane {

/// Where a god is searched for.
struct SearchGodsMainTableData {
    int id = 0, weather = 0;
    std::string weathershow, weathereffect;
    int regionname = 0;
    std::string regionpic, oldgodsId;  ///< its picture, and the god's figure
    int oldgodsname = 0, oldgodsdes = 0;
    int firstlevel = 0, weight = 0;
};

/// A stop on the way, with one fight or two.
struct SearchGodsLevelTableData {
    static constexpr int chainEnd = -1;

    int id = 0, area = 0;
    int areaname = 0, levelname = 0;
    int keylevel = 0;  ///< 1: a new region begins
    int groupid = 0, nextlevel = 0;
    int levelid1 = 0, levelid2 = 0;
    int rewarditem1 = 0, itemnum1 = 0, rewarditem2 = 0, itemnum2 = 0, rewarditem3 = 0, itemnum3 = 0;
    int rewarditem4 = 0, itemnum4 = 0, rewarditem5 = 0, itemnum5 = 0, rewarditem6 = 0, itemnum6 = 0;
};

class SearchGodsDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "SearchGodsData";

    Rows<SearchGodsMainTableData> SearchGodsMainList{this, "SearchGodsMainList", &SearchGodsMainTableData::id};
    Rows<SearchGodsLevelTableData> SearchGodsLevelList{this, "SearchGodsLevelList", &SearchGodsLevelTableData::id};
};

}  // namespace Orvane
