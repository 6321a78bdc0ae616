#include "data/pvp/pvp_tables.h"

#include <algorithm>

namespace Orvane {

void RankListRewardDataSet::OnLoadFinished() {
    byType.clear();
    for (const RankListRewardTableData& row : RankListRewardList)
        byType[row.ranktype].push_back({row.rankdownlimit, row.rankuplimit, row.rewardmail});
}

int RankListRewardDataSet::GetRankReward(int ranktype, int rankid) const {
    auto ranges = byType.find(ranktype);
    if (ranges == byType.end()) return -1;
    auto range = std::ranges::find_if(ranges->second, [rankid](const RewardRange& one) { return one.isIn(rankid); });
    return range == ranges->second.end() ? -1 : range->reward;
}

}  // namespace Orvane
