#pragma once

#include <map>
#include <string_view>

#include "data/table.h"
#include "data/time_data_tool.h"

namespace Orvane {

/// What a player must have reached before a window or a function opens.
struct EntranceUnlockTableData {
    int id = 0;
    std::string window;                 ///< the name of a page or a pop-up
    int unlocklv = 0, unlocklevel = 0;  ///< the player's level, and a level that must be won; 0 for none
    std::vector<int> unlockfunction;    ///< one of these must be open; none for no such rule
    std::string prompt_des;             ///< text key of what locked out players are told
};

enum class SystemOpenType { Always = 0, Day = 1, Week = 2, Month = 3 };

/// When something opens that isn't always there, and when it closes for a while. Types are SystemOpenType; for closing,
/// 0 means never. Times are times of day.
struct DailySystemControlTableData {
    int id = 0;
    int opentype = 0;
    std::vector<int> openparam;  ///< weekdays, 1 to 7, or days of the month
    std::string openstarttime1, openendtime1, openstarttime2, openendtime2;
    int closetype1 = 0;
    std::vector<int> closeparam1;
    std::string closestarttime1, closeendtime1;
    int closetype2 = 0;
    std::vector<int> closeparam2;
    std::string closestarttime2, closeendtime2;
};

class EntranceUnlockDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "EntranceUnlockData";

    Rows<EntranceUnlockTableData> EntranceUnlockList{this, "EntranceUnlockList", &EntranceUnlockTableData::id};
    Rows<DailySystemControlTableData> DailySystemControlList{this, "DailySystemControlList", &DailySystemControlTableData::id};

    /// The rule of a page or pop-up, by its name. None means that it stays locked.
    const EntranceUnlockTableData* GetEntranceUnlockData(std::string_view window) const;

    /// Whether a system's time has come. One without a schedule never opens.
    bool IsInOpenTime(int system, TimeDataTool::Moment now = TimeDataTool::GetCurrentTime()) const;
    /// Whether one of its breaks runs.
    bool IsInCloseTime(int system, TimeDataTool::Moment now = TimeDataTool::GetCurrentTime()) const;

    void OnLoadFinished() override;

private:
    std::map<std::string, const EntranceUnlockTableData*, std::less<>> byWindow;
};

}  // namespace Orvane
