/*
 * Decides whether something with limited access is open to the player, and counts the tries he has
 * left. An `Opening` looks up its row once; the level, the won fight, the day and the hours are
 * then separate questions, and a caller asks those that matter to it. The questions about level,
 * fight and day can tell the player the reason as they refuse. Without a row the level, the fight
 * and the hours don't stand in the way, but the day does.
 */
#include "data/instances/opening.h"

#include <stdexcept>

#include "data/instances/opening_table.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/level/server_scene_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "platform/log.h"

namespace Orvane {
namespace {

enum OddOrEven { Every = 0, Odd = 1, Even = 2 };

int PlayerLevel() {
    return ServerDataManager::Instance()->playerData.Level();
}

/// False, so that whoever refuses can do both at once.
bool Say(bool warning, const std::string& text) {
    // `showText` may be unset, then the refusal stays silent. The text is put together before this
    // check, even when no warning is wanted.
    if (warning && ServerDataManager::showText) ServerDataManager::showText(text);
    return false;
}

bool IsOdd(std::chrono::local_days day) {
    return static_cast<unsigned>(std::chrono::year_month_day(day).day()) % 2 == 1;
}

std::chrono::local_days Today() {
    return std::chrono::floor<std::chrono::days>(TimeDataTool::GetCurrentTime());
}

}  // namespace

// `Find` gives null for an id without a row, so each method has to allow for that before it reads
// `row`.
Opening::Opening(int limitid) : row(Tables::Get<InstanceUnlockDataSet>().InstanceUnlockList.Find(limitid)) {}

bool Opening::IsUnlocked(bool warning) const {
    // Both questions are asked without a warning, so the player reads one text and not two.
    // Without a row both are true, and `row->lockprompt` isn't reached.
    return (IsLevelReached() && IsLevelWon()) || Say(warning, LocalizedDataTool::GetString(row->lockprompt));
}

bool Opening::IsLevelReached(bool warning) const {
    if (!row || PlayerLevel() >= row->unlocklv) return true;
    // Names both levels: at level 5 with 8 needed, the text is given 8 and 5.
    return Say(warning, LocalizedDataTool::GetStringWithFormat("LEVEL_LOCK_WARNING2", row->unlocklv, PlayerLevel()));
}

std::string Opening::LevelNeeded() const {
    return IsLevelReached() ? "" : LocalizedDataTool::GetStringWithFormat("LEADER_SKLII_LOCK_F", row->unlocklv);
}

bool Opening::IsLevelWon(bool warning) const {
    if (!row || row->unlocklevel < 1) return true;
    bool won = ServerData<ServerSceneData>().LevelChallengeIsLock(row->unlocklevel) == ServerSceneData::State::Finish;
    return won || Say(warning, LocalizedDataTool::GetString(row->lockprompt));
}

bool Opening::IsItsDay(bool warning, bool which) const {
    if (!row) return false;
    // 0 or less means all days. A value above 2 matches neither odd nor even, so it is closed
    // daily and gets the general text below.
    if (row->oddevenopen <= Every || row->oddevenopen == (IsOdd(Today()) ? Odd : Even)) return true;
    bool named = which && row->oddevenopen <= Even;
    return Say(warning, LocalizedDataTool::GetString(!named                     ? "CHALLENGE_CLOSE"
                                                     : row->oddevenopen == Even ? "CHALLENGE_EVEN_OPEN"
                                                                                : "CHALLENGE_ODD_OPEN"));
}

Opening::Schedule Opening::Hours() const {
    Schedule schedule;
    if (!row) return schedule;
    try {
        // Bad times in a row throw; that is logged and counts as closed, so one wrong row doesn't
        // stop the caller.
        schedule.open = TimeDataTool::CanOpenTarget({row->weekopen, row->starttime, row->endtime, row->showduration}, schedule.left);
    } catch (const std::invalid_argument& wrong) {
        LogSystem::Error("opening {0} has no such time: {1}", row->id, wrong.what());
        schedule.open = false;
    }
    return schedule;
}

/// The days of odd and even openings follow each other at the end of some months.
std::optional<TimeDataTool::Moment> Opening::End() const {
    if (!row) return std::nullopt;
    if (row->oddevenopen > Every && IsItsDay()) {
        // On 31 January an odd opening goes on through 1 February, so it ends as 2 February
        // begins. On the 5th it ends as the 6th begins.
        bool again = IsOdd(Today() + std::chrono::days(1)) == (row->oddevenopen == Odd);
        return Today() + std::chrono::days(again ? 2 : 1);
    }
    Schedule hours = Hours();
    if (hours.left <= TimeDataTool::Span(0)) return std::nullopt;
    return TimeDataTool::GetCurrentTime() + hours.left;
}

Tries::Tries(int item) : item(item), left(ServerData<ServerBagData>().GetItemCount(item)) {
    // Without a row for the item `most` stays 0. Both numbers are taken once; after the bag
    // changes a new `Tries` is needed.
    if (const IItem* row = ItemSetMsgCtrl::GetItemTableData(item)) most = row->GetMaxValue();
}

}  // namespace Orvane
