#pragma once

#include "data/table.h"

namespace Orvane {

/// One grade of the arena. What isn't explained only servers read.
struct PVCClassTableData {
    int id = 0;
    int classname = 0;                 ///< text id
    int classstart = 0, classend = 0;  ///< its scores, both ends included
    int scorewin = 0, scorelose = 0, valid = 0;
    int classreward = 0;  ///< the letter that brings its reward
    std::string classicon;
    int resetclass = 0, resetpoint = 0, robotgroup = 0, robothelvdown = 0, robothelvup = 0;
};

/// Grades from the lowest to the highest.
class PVCClassDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PVCClassData";

    Rows<PVCClassTableData> PVCClassList{this, "PVCClassList", &PVCClassTableData::id};

    const PVCClassTableData* GetPVPData(int rank) const { return PVCClassList.Find(rank); }
    /// The grade of a score; none when it lies in no grade.
    const PVCClassTableData* OfScore(int score) const;
    /// What comes after that: the highest grade itself when there is no higher one.
    const PVCClassTableData* NextOfScore(int score) const;
};

/// A coach as strong as he is at one stage.
struct PVCTrainCellData {
    int npcleve = 0;
    std::vector<int> battleList;  ///< levels; the first shows who fights beside him
    int dropid = 0;
};

/// Somebody to train against.
struct PVCTrainTableData {
    int id = 0;
    int npcname = 0;  ///< text id
    std::string npchead;
    int unlock = 0, npccd = 0;
    int npcreward = 0, npcreward_qty = 0, npcreward2 = 0, npcreward_qty2 = 0;
    std::vector<Orvane::PVCTrainCellData> PVCTrainCellData;  ///< by difficulty

    /// None beyond the last.
    const Orvane::PVCTrainCellData* Cell(int difficulty) const {
        auto place = static_cast<size_t>(difficulty);
        return place < PVCTrainCellData.size() ? &PVCTrainCellData[place] : nullptr;
    }
};

class PVCTrainDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PVCTrainData";

    Rows<PVCTrainTableData> PVCTrainList{this, "PVCTrainList", &PVCTrainTableData::id};
};

}  // namespace Orvane
