/*
 * Describes the columns of the mission tables, turns their numbered reward columns into lists and
 * sorts missions into their groups. The reward lists are built anew on each call, while the groups
 * are built once after loading and then only looked up.
 */
#include "data/mission/mission_table.h"

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(MissionTableData, id, name, des, guide_des, guide_des2, showpriority, icon, guidePic, missiontype, activityRefresh, hide,
             missiongroupid, nextmissionid, frontmissionid, levelunlock, leveluplimit, leveldownlimit, missionlogic, missionparams,
             targetval, countexceed, countinherit, rewardmailid, leaderexp, activevalue, rewarditem1, itemnum1, rewarditem2, itemnum2,
             rewarditem3, itemnum3, rewarditem4, itemnum4, rewarditem5, itemnum5, rewarditem6, itemnum6, line, unlockline)
TABLE_FIELDS(ActiveBoxTableData, id, unlocklv, costactivevalue, dropbox)
TABLE_FIELDS(GuideMissionTableData, id, num, name_des, backpic, unlocklv, unlocklevel, unlockgroup, unlockmission, unlocktip,
             missiongroupid, buttonname, uipage, showitem1, num1, showitem2, num2, showitem3, num3)
TABLE_SET(MissionDataSet)

namespace {

// Item ids that stand for leaderexp and activevalue in a reward list, because those columns hold
// only an amount.
constexpr int leaderExperience = 10000000, activityPoints = 18000000;

/// Columns are filled from the left; the first empty one ends them.
void Add(std::vector<RewardItem>& rewards, std::initializer_list<RewardItem> columns) {
    for (const RewardItem& column : columns) {
        if (column.showItem == 0) return;
        rewards.push_back(column);
    }
}

}  // namespace

// Experience and points come first, then the item columns. With leaderexp 50, activevalue 0, three
// of item 7 in the first column and nothing in the second, the list is {leaderExperience, 50}, {7,
// 3}.
std::vector<RewardItem> MissionTableData::RewardItems() const {
    std::vector<RewardItem> rewards;
    if (leaderexp) rewards.push_back({leaderExperience, leaderexp});
    if (activevalue) rewards.push_back({activityPoints, activevalue});
    Add(rewards, {{rewarditem1, itemnum1},
                  {rewarditem2, itemnum2},
                  {rewarditem3, itemnum3},
                  {rewarditem4, itemnum4},
                  {rewarditem5, itemnum5},
                  {rewarditem6, itemnum6}});
    return rewards;
}

// Gives one entry at most; a dropbox of 0 leaves the list empty.
std::vector<RewardItem> ActiveBoxTableData::RewardItems() const {
    std::vector<RewardItem> rewards;
    Add(rewards, {{dropbox, costactivevalue}});
    return rewards;
}

std::vector<RewardItem> GuideMissionTableData::RewardItems() const {
    std::vector<RewardItem> rewards;
    Add(rewards, {{showitem1, num1}, {showitem2, num2}, {showitem3, num3}});
    return rewards;
}

// Keeps pointers to the rows of MissionList, which must stay in place afterwards. Missions are
// appended in table order to whatever the map holds, so this expects to start from an empty map.
void MissionDataSet::OnLoadFinished() {
    for (const MissionTableData& mission : MissionList)
        if (GuideMissionTableList.Find(mission.missiongroupid)) guideMissions[mission.missiongroupid].push_back(&mission);
}

// A group gets its entry with its first mission, so a group that has a row but no missions gives
// null too, and a list that is returned is never empty.
const std::vector<const MissionTableData*>* MissionDataSet::GetGuidItemList(int groupId) const {
    auto found = guideMissions.find(groupId);
    return found == guideMissions.end() ? nullptr : &found->second;
}

}  // namespace Orvane
