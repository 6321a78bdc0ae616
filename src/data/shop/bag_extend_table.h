#pragma once

#include "data/table.h"

namespace Orvane {

enum class BagKind { Equip = 0, Hero = 1 };

/// Extensions of one bag at one price.
struct BagExtendTableData {
    int id = 0;
    int bag_type = 0;      ///< a BagKind
    int min = 0, max = 0;  ///< for whoever has bought that many before
    int cost_type = 0, bag_cost = 0;
    int bag_extend = 0;  ///< what the bag holds then
    int max_level = 0;   ///< how many extensions there are
};

class BagExtendDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "BagExtendData";

    Rows<BagExtendTableData> BagExtendList{this, "BagExtendList", &BagExtendTableData::id};

    /// What a bag holds after so many extensions. Someone who has more than the table knows keeps the largest bag.
    int GetCapacity(BagKind bag, int extensions) const;
    /// The next extension; none when the bag can't grow any more.
    const BagExtendTableData* GetNextExtension(BagKind bag, int extensions) const;
    /// How many extensions a bag can have.
    int GetMaxExtensions(BagKind bag) const;
};

}  // namespace Orvane
