#pragma once

#include <vector>

#include "platform/routine.h"

namespace Orvane {

class List;
struct BattleEndArg;

/// One row for each unit that fought or watched: what it has learned, and how its bar fills.
class ExperienceRows {
public:
    ExperienceRows();
    ~ExperienceRows();

    /// False when nobody learned anything; `everybody` is shown all the same.
    bool Show(List& fighters, List& watchers, const BattleEndArg& result, bool everybody = false);
    /// What came on top stands beside it at once; when the bars have come to rest, they run on by that.
    Routine ShowExtra();

private:
    struct Row;
    std::vector<Row> extra;
};

}  // namespace Orvane
