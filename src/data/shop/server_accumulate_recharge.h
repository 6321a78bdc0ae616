#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "data/activity/activity_table.h"

namespace Orvane {

class MessageDispatcher;

namespace GameMessage {
class AccumulateRechargeInfoList;
}

/// Taken, to be taken, the next to reach, and those beyond it.
enum class AccumulateType { Receive = 0, NotReceive = 1, Accumulate = 2, Normal = 3 };

struct AccumulateData {
    const ForeverTotalRechargeTableData* tableData = nullptr;
    AccumulateType accumulateType = AccumulateType::Normal;
    int status = 0;  ///< how one that was taken is shown
};

/// What the player gets for all that he has ever paid.
class ServerAccumulateRecharge {
public:
    static void Register(MessageDispatcher& dispatcher);
    static void SendRewardAccumulateRecharge(int tier);

    /// All tiers as they are now; none before the server has told which ones were taken.
    std::vector<AccumulateData> GetAccumulateDataList() const;
    /// The first to look at.
    static int GetReceiveIndex(const std::vector<AccumulateData>& tiers);
    bool IsHaveShopRed() const;
    static int64_t Payment();

private:
    void SetInfo(const GameMessage::AccumulateRechargeInfoList& infos);
    std::optional<std::map<int, int>> taken;  ///< tiers, and how each is shown
};

}  // namespace Orvane
