/*
 * Handles the server's replies to claiming an activity reward and to buying a fund, and offers
 * scripts a bag check. Both handlers stop at a nonzero result and show it as an error; otherwise
 * rewards pass through Give, which books them before showing them.
 */
#include "city/activity_replies.h"

#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "protocol/commerce.pb.h"
#include "protocol/mission.pb.h"
#include "ui/ui_manager.h"
#include "widgets/bag_check.h"
#include "widgets/reward_windows.h"

namespace Orvane {

using namespace GameMessage;

// Rewards are booked even when there is no UI manager; only showing them depends on it.
static void Give(const rewardsInfo& rewards) {
    AddReward(rewards);
    if (UIManager::Instance()) Rewards::Show(rewards);
}

void RegisterActivityReplies(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetActivityRewardsRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            Give(reply.rewards().normal());
            ServerData<ServerBagData>().SetItems(reply.items());
        },
        "GameMessageDispatcher.GetActivityRewardsRET");
    dispatcher.On(
        [](const GameMessage_GCBuyFundRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // A result of 0 with buy other than 1 ends quietly, without rewards and without an
            // error.
            if (reply.buy() == 1) Give(reply.rewards().normal());
        },
        "GameMessageDispatcher.BuyFundRET");
}

/// For scripts that are about to take something: only with room for it they go on.
static const auto binding = ScriptModule("ServerActivityData")
                                .Function(
                                    "ReceiveCheckBag", +[](const ScriptTable& table, int item, const ScriptFunction& goOn) {
                                        // When the check returns true, goOn is not called at all,
                                        // so the script gets no answer.
                                        if (!CheckBagBySingleItem(item, true)) goOn(table);
                                    });

}  // namespace Orvane
