#pragma once

#include "data/table.h"

namespace Orvane {

/// A hero, god beast or leader, as far as windows show one.
struct HeroMainTableData {
    int id = 0;
    std::string animID;  ///< its figure
    std::string Icon;
    std::vector<std::string> voice;
    std::vector<int> drawingOffset;  ///< x and y of its figure in a window, or nothing
};
TABLE_FIELDS(HeroMainTableData, id, animID, Icon, voice, drawingOffset)

class HeroDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroData";
    const HeroMainTableData* GetHeroData(int id) const { return heroMainlist.Find(id); }

    Rows<HeroMainTableData> heroMainlist{this, "heroMainlist", &HeroMainTableData::id};

};

}  // namespace Orvane
