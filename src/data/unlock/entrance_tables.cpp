/*
 * Answers whether a system's schedule has it open at a moment of the game's clock, and whether one
 * of its breaks runs. Both questions go through Runs, which wants the right day from OnDay and the
 * right time from InWindow. The level and function rules of windows aren't judged here, only found
 * by name through an index that is filled once the table has loaded.
 */
#include "data/unlock/entrance_tables.h"

#include <algorithm>
#include <stdexcept>

#include "data/table_binding.h"
#include "platform/log.h"

namespace Orvane {

TABLE_FIELDS(EntranceUnlockTableData, id, window, unlocklv, unlocklevel, unlockfunction, prompt_des)
TABLE_FIELDS(DailySystemControlTableData, id, opentype, openparam, openstarttime1, openendtime1, openstarttime2, openendtime2, closetype1,
             closeparam1, closestarttime1, closeendtime1, closetype2, closeparam2, closestarttime2, closeendtime2)
TABLE_SET(EntranceUnlockDataSet)

namespace {

using Moment = TimeDataTool::Moment;

struct Window {
    const std::string &start, &end;
};

/// Both ends belong to the window. Without any window it is the whole day.
bool InWindow(std::initializer_list<Window> windows, bool wholeDay, Moment now) {
    for (const Window& window : windows) {
        if (window.start.empty() || window.end.empty()) continue;
        // One window with both ends set rules out the whole day, even if its text then can't be
        // read.
        wholeDay = false;
        try {
            // They stand on today's date of the player's clock, whatever day is asked about; 24:00 belongs to the day.
            Moment start = TimeDataTool::TransfromStr(window.start), end = TimeDataTool::TransfromStr(window.end);
            const Moment midnight = std::chrono::floor<std::chrono::days>(start);
            const auto time = now - std::chrono::floor<std::chrono::days>(now);
            // Both sides count from midnight: at 11:30 a window from 10:00 to 12:00 compares 10 h
            // <= 11.5 h <= 12 h.
            if (start - midnight <= time && time <= end - midnight) return true;
        } catch (const std::invalid_argument& e) {
            LogSystem::Error("a daily schedule has no such time: {0}", e.what());
        }
    }
    return wholeDay;
}

// Without listed days every day fits. Under Month, a listed 31 matches nothing in a shorter month.
bool OnDay(SystemOpenType type, const std::vector<int>& days, Moment now) {
    if (days.empty() || type == SystemOpenType::Day) return true;
    if (type == SystemOpenType::Week)  // Sunday is written as 0 or as 7
        return std::ranges::any_of(days, [now](int day) { return day % 7 == TimeDataTool::GetDayOfWeek(now) % 7; });
    std::chrono::year_month_day date{std::chrono::floor<std::chrono::days>(now)};
    return std::ranges::find(days, static_cast<int>(static_cast<unsigned>(date.day()))) != days.end();
}

// Type 0 and unknown numbers never run, so a break of type 0 never closes anything; IsInOpenTime
// treats its own 0 as always open before it comes here. Without windows, Day never runs, while
// Week and Month last the whole matching day.
bool Runs(int type, const std::vector<int>& days, std::initializer_list<Window> windows, Moment now) {
    if (type < static_cast<int>(SystemOpenType::Day) || type > static_cast<int>(SystemOpenType::Month)) return false;
    auto kind = static_cast<SystemOpenType>(type);
    return OnDay(kind, days, now) && InWindow(windows, kind != SystemOpenType::Day, now);
}

}  // namespace

void EntranceUnlockDataSet::OnLoadFinished() {
    // The index points into the loaded rows, so it holds only while they stay in place. Of two
    // rows with one window name the later wins.
    for (const EntranceUnlockTableData& row : EntranceUnlockList) byWindow[row.window] = &row;
}

const EntranceUnlockTableData* EntranceUnlockDataSet::GetEntranceUnlockData(std::string_view window) const {
    auto found = byWindow.find(window);
    return found == byWindow.end() ? nullptr : found->second;
}

bool EntranceUnlockDataSet::IsInOpenTime(int system, Moment now) const {
    const DailySystemControlTableData* row = DailySystemControlList.Find(system);
    if (!row) return false;
    return row->opentype == 0 ||
           Runs(row->opentype, row->openparam, {{row->openstarttime1, row->openendtime1}, {row->openstarttime2, row->openendtime2}}, now);
}

bool EntranceUnlockDataSet::IsInCloseTime(int system, Moment now) const {
    const DailySystemControlTableData* row = DailySystemControlList.Find(system);
    return row && (Runs(row->closetype1, row->closeparam1, {{row->closestarttime1, row->closeendtime1}}, now) ||
                   Runs(row->closetype2, row->closeparam2, {{row->closestarttime2, row->closeendtime2}}, now));
}

}  // namespace Orvane
