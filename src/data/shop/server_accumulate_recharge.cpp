/*
 * Keeps which recharge tiers have been taken and works out how each tier stands. SetInfo replaces
 * the whole record from an answer, then updates the notices and posts a refresh. The states aren't
 * stored: GetAccumulateDataList computes them on each call from that record and the total paid. A
 * row's id doubles as the sum that its tier asks for.
 */
#include "data/shop/server_accumulate_recharge.h"

#include <algorithm>

#include "data/notice/notice_center.h"
#include "data/refusal.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/server_shop_data.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/commerce.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

void ServerAccumulateRecharge::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetAccumulateRechargeInfoRET& reply) {
            if (!BringsNothing(reply)) ServerData<ServerAccumulateRecharge>().SetInfo(reply.infos());
        },
        "GameMessageDispatcher.GCGetAccumulateRechargeData");
    dispatcher.On(
        [](const GameMessage_GCGetAccumulateRechargeRewardRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            ServerData<ServerAccumulateRecharge>().SetInfo(reply.infos());
            ServerShopData::TakeRewards(reply.rewards());
        },
        "GameMessageDispatcher.CGFectchAccumulateData");
}

void ServerAccumulateRecharge::SendRewardAccumulateRecharge(int tier) {
    GameMessage_CGGetAccumulateRechargeReward request;
    request.set_rechargeid(tier);
    AskOnce(request);
}

void ServerAccumulateRecharge::SetInfo(const AccumulateRechargeInfoList& infos) {
    // This also drops the former map, so a tier that the new list lacks counts as not taken. An
    // empty list still leaves a map, which differs from not having been told.
    taken.emplace();
    for (const AccumulateRechargeInfo& info : infos.infos()) (*taken)[info.rechargeid()] = info.status();
    NoticeCenter::Instance().SetUpdate();
    EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshAccumulate);
}

int64_t ServerAccumulateRecharge::Payment() {
    auto* hub = ServerDataManager::Instance();
    return hub && hub->playerData.Exists() ? hub->playerData.Record()->payment() : 0;
}

std::vector<AccumulateData> ServerAccumulateRecharge::GetAccumulateDataList() const {
    std::vector<AccumulateData> tiers;
    if (!taken) return tiers;
    const int64_t payment = Payment();
    int64_t before = 0;  // what the tier before this one asks for
    for (const ForeverTotalRechargeTableData& row : Tables::Get<ActivityDataSet>().ForeverTotalRechargeList) {
        auto record = taken->find(row.id);
        AccumulateData& tier = tiers.emplace_back(AccumulateData{.tableData = &row});
        // The payment is tested before the record, so a tier beyond it never shows as taken.
        if (payment < row.id) {
            // The rows must rise by id for this. With tiers 100, 300 and 500 and a payment of 150,
            // 300 is next because 150 reaches 100, and 500 is beyond because 150 doesn't reach
            // 300.
            bool next = tiers.size() == 1 || payment >= before;
            tier.accumulateType = next ? AccumulateType::Accumulate : AccumulateType::Normal;
        } else if (record == taken->end()) {
            tier.accumulateType = AccumulateType::NotReceive;
        } else {
            tier.accumulateType = AccumulateType::Receive;
            tier.status = record->second;
        }
        before = row.id;
    }
    return tiers;
}

int ServerAccumulateRecharge::GetReceiveIndex(const std::vector<AccumulateData>& tiers) {
    // Whichever comes first in the list wins, a reward to be taken or the next tier. The result is
    // 0 when there is neither, even for an empty list, so check the size before using it as an
    // index.
    auto first = std::ranges::find_if(tiers, [](const AccumulateData& tier) {
        return tier.accumulateType == AccumulateType::NotReceive || tier.accumulateType == AccumulateType::Accumulate;
    });
    return first == tiers.end() ? 0 : static_cast<int>(first - tiers.begin());
}

bool ServerAccumulateRecharge::IsHaveShopRed() const {
    return std::ranges::any_of(GetAccumulateDataList(),
                               [](const AccumulateData& tier) { return tier.accumulateType == AccumulateType::NotReceive; });
}

}  // namespace Orvane
