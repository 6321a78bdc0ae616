/*
 * Holds the rows of a dice game: boards, their cells, and random events with a weight each. The
 * set keeps each kind in its own list, looked up by `id`.
 */
#pragma once

#include "data/table.h"

namespace Orvane {

/// A board of cells for dice.
struct RichManBoardTableData {
    int id = 0;
    std::string boardResource;
    int DropID = 0, startPointID = 0, endPointID = 0;
};

struct RichManCellTableData {
    int id = 0;
    int eventType = 0;  ///< a MonopolyEventType
    // A list, since the number of parameters may differ from one `eventType` to another; check its
    // size before reading one.
    std::vector<int> eventParam;
    int materialID = 0, materialParam = 0;
    std::string cellResource;
};

struct RichManRandomEventTableData {
    int id = 0, randomEventType = 0;
    std::vector<int> randomEventParam;
    int weight = 0;
};

class RichManDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "RichManData";

    // The text is the list's name in the table data, so renaming the member alone doesn't change
    // what is loaded.
    Rows<RichManBoardTableData> RichManBoardList{this, "RichManBoardList", &RichManBoardTableData::id};
    Rows<RichManCellTableData> RichManCellList{this, "RichManCellList", &RichManCellTableData::id};
    Rows<RichManRandomEventTableData> RichManRandomEventList{this, "RichManRandomEventList", &RichManRandomEventTableData::id};
};

}  // namespace Orvane
