#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "data/time_data_tool.h"

namespace Orvane {

struct InstanceUnlockTableData;

/// Whether something that isn't always there is open to the player now, and until when: trials, festivals, rooms for several
/// players. What no row names is always open.
class Opening {
public:
    /// `limitid` is the row's id, as the tables name it.
    explicit Opening(int limitid);

    const InstanceUnlockTableData* Row() const { return row; }
    /// The player has come far enough. With `warning` he reads why not, here and below.
    bool IsUnlocked(bool warning = false) const;
    bool IsLevelReached(bool warning = false) const;
    /// "Opens at level 8", nothing for whoever has reached it.
    std::string LevelNeeded() const;
    bool IsLevelWon(bool warning = false) const;
    /// Odd days, even days, or all. `which` says in the warning when it opens. Without a row there is no day.
    bool IsItsDay(bool warning = false, bool which = true) const;
    /// Its weekday has come, and its hour.
    bool IsItsTime() const { return Hours().open; }

    /// When what is open now closes again; none for what stays open.
    std::optional<TimeDataTool::Moment> End() const;

private:
    struct Schedule {
        bool open = true;
        TimeDataTool::Span left{};
    };
    Schedule Hours() const;

    const InstanceUnlockTableData* row;
};

/// What an entry takes from the bag, and how many entries that makes: tickets, keys, cards for another try.
struct Tries {
    int item = 0;
    int64_t left = 0, most = 0;

    explicit Tries(int item);
    /// "2/5"
    std::string Text() const { return std::to_string(left) + "/" + std::to_string(most); }
};

}  // namespace Orvane
