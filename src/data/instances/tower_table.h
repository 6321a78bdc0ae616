#pragma once

#include "data/table.h"

namespace Orvane {

/// A stage of the tower: its id is its number, from 1.
struct InfiniteTowerLevelData {
    int id = 0, storey = 0;
    int viplevel = 0;       ///< 1: a chest waits
    int levelrewardid = 0;  ///< which
    int showtype = 0;       ///< the side on which it is shown
    int levelrewardqty = 0;
    int battlegroup_easy = 0, rewardqty_easy = 0;  ///< a level, and the tower's coins for it
    int battlegroup_hard = 0, rewardqty_hard = 0;
};

/// Somebody who can be hired for the tower.
struct InfiniteTowerHeroData {
    int id = 0;
    int assistantid = 0, assistantvalueid = 0;  ///< the hero, and a row of strength as enemies have it
    int assistantlevel = 0, assistantstar = 0;
    int assistantprice = 0, workcount = 0;
};

class InfiniteTowerDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "InfiniteTowerData";

    Rows<InfiniteTowerLevelData> InfiniteTowerLevelList{this, "InfiniteTowerLevelList", &InfiniteTowerLevelData::id};
    Rows<InfiniteTowerHeroData> InfiniteTowerHeroList{this, "InfiniteTowerHeroList", &InfiniteTowerHeroData::id};
};

}  // namespace Orvane
