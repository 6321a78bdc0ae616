/*
 * Declares the rows of the match tables, the robots' among them, and of the rewards for rankings,
 * with the two sets that hold them. PVPDataSet only looks rows up by id. RankListRewardDataSet
 * instead derives a second structure from its rows after loading and answers from that.
 */
#pragma once

#include <map>

#include "data/small_tables.h"

namespace Orvane {

// One named setting. The value stays text whatever it means: ServerPVPData finds the row by its
// name rather than its id, and then either parses the value or hands it on as it is.
struct PVPConstanTableData {
    int id = 0;
    std::string name, value;
    int style = 0;
};

/// One grade of matches. Scripts and servers read what isn't explained.
struct PVPIntegralRuleTableData {
    int id = 0, level = 0;
    std::string level_icon;
    int levelnum = 0;
    int level_name = 0;  ///< text id
    int upgrade_star = 0, win_add_star = 0, continuous_winning_award = 0, continuous_winning_add_star = 0, lose_reduce_star = 0;
    int pvpcoin_upper_limit = 0;  ///< coins that a week can bring
    int pvpcoin_drop = 0, losepvpcoindrop = 0, reset_level = 0, reset_award_email = 0, weak_arard_email = 0;
    std::vector<int> battle_sence;
    int beginnercarerobot = 0, protecttimerobot = 0;
};

/// Who stands in for players.
struct PVPRobotMainTableData {
    int id = 0;
    std::vector<int> name, icon, leaderid, godbeastid, hero1id, equipid1id, hero2id, equipid2id, hero3id, equipid3id, hero4id, equipid4id;
};

struct RobotPropertyTableData {
    int id = 0, lv = 0;
    std::vector<int> daninterval;
    int showlv = 0, heroproperty = 0, godbeastproperty = 0;
    int heroproperty_1 = 0, heroproperty_2 = 0, heroproperty_3 = 0, heroproperty_4 = 0;
};

/// The rules of matches between players.
class PVPDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PVPData";

    Rows<PVPConstanTableData> PVPConstanList{this, "PVPConstanList", &PVPConstanTableData::id};
    Rows<PVPIntegralRuleTableData> PVPIntegralRuleList{this, "PVPIntegralRuleList", &PVPIntegralRuleTableData::id};
    Rows<PVPRobotMainTableData> PVPRobotMainList{this, "PVPRobotMainList", &PVPRobotMainTableData::id};
    Rows<RobotPropertyTableData> RobotPropertyList{this, "RobotPropertyList", &RobotPropertyTableData::id};

    const PVPConstanTableData* GetPVPConstanData(int id) const { return PVPConstanList.Find(id); }
    const PVPIntegralRuleTableData* GetPVPIntegralRuleData(int id) const { return PVPIntegralRuleList.Find(id); }
    const PVPRobotMainTableData* GetPVPRobotMainTableData(int id) const { return PVPRobotMainList.Find(id); }
    const RobotPropertyTableData* GetRobotPropertyData(int id) const { return RobotPropertyList.Find(id); }
};

/// What places in a ranking bring.
struct RankListRewardTableData {
    // The two limits go into a RewardRange in this order, rankdownlimit first, so swapping them
    // here or there changes which places match.
    int id = 0, ranktype = 0, rankdownlimit = 0, rankuplimit = 0;
    int rewardmail = 0;
};

class RankListRewardDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "RankListRewardData";

    // Has no id member as a key, unlike the lists above, since the rows are only walked through
    // once to fill byType.
    Rows<RankListRewardTableData> RankListRewardList{this, "RankListRewardList"};

    /// The reward's mail; -1 for a place without one.
    int GetRankReward(int ranktype, int rankid) const;
    // Rebuilds byType from the rows; GetRankReward depends on it.
    void OnLoadFinished() override;

private:
    // The ranges of each ranktype, in the order of the rows. They are copies, so they don't point
    // into the list.
    std::map<int, std::vector<RewardRange>> byType;
};

}  // namespace Orvane
