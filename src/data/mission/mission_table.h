#pragma once

#include "data/item/reward_item.h"
#include "data/table.h"

namespace Orvane {

enum class MissionTypes { Daily = 1, Growth = 2, Guide = 3, Activity = 4, Weekly = 5 };

/// Something to do. Names and descriptions are the texts themselves.
struct MissionTableData {
    int id = 0;
    std::string name, des, guide_des, guide_des2;
    int showpriority = 0;  ///< its place in lists, and from 1 on the map of its group
    std::string icon, guidePic;
    int missiontype = 0;  ///< a MissionTypes
    int activityRefresh = 0, hide = 0;
    int missiongroupid = 0;
    std::vector<int> nextmissionid, frontmissionid;
    int levelunlock = 0, leveluplimit = 0, leveldownlimit = 0;
    int missionlogic = 0;
    std::vector<int> missionparams;
    int targetval = 0;
    int countexceed = 0, countinherit = 0, rewardmailid = 0;
    int leaderexp = 0, activevalue = 0;
    int rewarditem1 = 0, itemnum1 = 0, rewarditem2 = 0, itemnum2 = 0, rewarditem3 = 0, itemnum3 = 0, rewarditem4 = 0, itemnum4 = 0,
        rewarditem5 = 0, itemnum5 = 0, rewarditem6 = 0, itemnum6 = 0;
    std::vector<int> line, unlockline;  ///< of the map: lit when it is done, and when it is open

    std::vector<RewardItem> RewardItems() const;
};

/// A box that a day's missions fill; they are numbered from 1.
struct ActiveBoxTableData {
    int id = 0, unlocklv = 0;
    int costactivevalue = 0;  ///< what opens it
    int dropbox = 0;

    std::vector<RewardItem> RewardItems() const;
};

/// A group of missions with a map of its own.
struct GuideMissionTableData {
    int id = 0, num = 0;
    int name_des = 0;  ///< text id
    std::string backpic;
    int unlocklv = 0, unlocklevel = 0, unlockgroup = 0, unlockmission = 0;
    std::string unlocktip;
    int missiongroupid = 0;
    std::string buttonname, uipage;
    int showitem1 = 0, num1 = 0, showitem2 = 0, num2 = 0, showitem3 = 0, num3 = 0;

    std::vector<RewardItem> RewardItems() const;
};

class MissionDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "MissionData";

    void OnLoadFinished() override;
    /// The missions of a group in their order; none for a group that has no row.
    const std::vector<const MissionTableData*>* GetGuidItemList(int groupId) const;

    Rows<MissionTableData> MissionList{this, "MissionList", &MissionTableData::id};
    Rows<ActiveBoxTableData> ActiveBoxList{this, "ActiveBoxList", &ActiveBoxTableData::id};
    /// Found by the group they stand for.
    Rows<GuideMissionTableData> GuideMissionTableList{this, "GuideMissionTableList", &GuideMissionTableData::missiongroupid};

private:
    std::unordered_map<int, std::vector<const MissionTableData*>> guideMissions;
};

}  // namespace Orvane
