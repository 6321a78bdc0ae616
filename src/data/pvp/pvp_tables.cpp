/*
 * Binds the columns of the match and ranking tables to their structs, and tells which mail a place
 * in a ranking earns. GetRankReward searches ranges that OnLoadFinished groups by ranktype, so it
 * finds nothing before that has run.
 */
#include "data/pvp/pvp_tables.h"

#include <algorithm>

#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(PVPConstanTableData, id, name, value, style)
TABLE_FIELDS(PVPIntegralRuleTableData, id, level, level_icon, levelnum, level_name, upgrade_star, win_add_star, continuous_winning_award,
             continuous_winning_add_star, lose_reduce_star, pvpcoin_upper_limit, pvpcoin_drop, losepvpcoindrop, reset_level,
             reset_award_email, weak_arard_email, battle_sence, beginnercarerobot, protecttimerobot)
TABLE_FIELDS(PVPRobotMainTableData, id, name, icon, leaderid, godbeastid, hero1id, equipid1id, hero2id, equipid2id, hero3id, equipid3id,
             hero4id, equipid4id)
TABLE_FIELDS(RobotPropertyTableData, id, lv, daninterval, showlv, heroproperty, godbeastproperty, heroproperty_1, heroproperty_2,
             heroproperty_3, heroproperty_4)
TABLE_FIELDS(RankListRewardTableData, id, ranktype, rankdownlimit, rankuplimit, rewardmail)
TABLE_SET(PVPDataSet)
TABLE_SET(RankListRewardDataSet)

void RankListRewardDataSet::OnLoadFinished() {
    // Without this, a second load would append its ranges behind the old ones, and the old ones
    // would still be found first.
    byType.clear();
    for (const RankListRewardTableData& row : RankListRewardList)
        byType[row.ranktype].push_back({row.rankdownlimit, row.rankuplimit, row.rewardmail});
}

int RankListRewardDataSet::GetRankReward(int ranktype, int rankid) const {
    auto ranges = byType.find(ranktype);
    if (ranges == byType.end()) return -1;
    // Ranges are tried in the order of the rows, so the earlier of two overlapping ones wins.
    auto range = std::ranges::find_if(ranges->second, [rankid](const RewardRange& one) { return one.isIn(rankid); });
    return range == ranges->second.end() ? -1 : range->reward;
}

}  // namespace Orvane
