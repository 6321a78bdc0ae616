/*
 * Turns the server's replies into the one AwakeSchedule that ServerData holds, and answers from it
 * whether a trial is open. The reply about all maps replaces the state, while a purchase changes
 * the end of one map. Each handler stores first and posts its messages afterwards, so listeners
 * that ask back see the new state. The requests themselves change nothing here.
 */
#include "data/instances/awake_schedule.h"

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/instances/instance_tables.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

void AwakeSchedule::Register(MessageDispatcher& dispatcher) {
    // Scripts hear how a trial has ended; the battles' part shows it, or why there is no result.
    dispatcher.On(
        [](const GameMessage_GCInstanceFightResultRET& reply) {
            if (reply.result() == 0) PostReply(MessageDefine::Challenge_Result_Msg, reply);
        },
        "GameMessageDispatcher.OnGameMessage_CGFightResultChallengeMod");
    dispatcher.On(
        [](const GameMessage_GCAwakeInstanceInfoRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            auto& schedule = ServerData<AwakeSchedule>();
            schedule.curRandomMap = reply.mapid();
            // Cleared first, so that openings which the new reply doesn't name are gone.
            schedule.cruMapTimeMsg.clear();
            for (const auto& opening : reply.buytimeinfo()) schedule.cruMapTimeMsg[opening.mapid()] = opening.endtime();
            PostReply(MessageDefine::Awake_Map_Msg, reply);
            // Posted after a purchase as well, so a listener that only wants to know of a change
            // needs just this message.
            PostReply(MessageDefine::Awake_Instance_Msg, reply);
        },
        "GameMessageDispatcher.RefreshMapTime");
    dispatcher.On(
        [](const GameMessage_GCAwakeInstanceBuyTimeRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            // The reply brings the end itself, not a duration, so it replaces an earlier end for
            // this map.
            ServerData<AwakeSchedule>().cruMapTimeMsg[reply.mapid()] = reply.endtime();
            if (reply.has_items()) ServerData<ServerBagData>().SetItem(reply.items());
            const auto* row = Tables::Get<ChallengeInstanceDataSet>().ChallengeInstanceList.Find(reply.mapid());
            // The notice is optional: without the table row or the text hook it is left out, and
            // the messages still go out.
            if (row && ServerDataManager::showText)
                ServerDataManager::showText(
                    LocalizedDataTool::GetStringWithFormat("CHALLENGE_LIMIT_OPEN", LocalizedDataTool::GetString(row->name)));
            PostReply(MessageDefine::Awake_Buy_Time_Msg, reply);
            PostReply(MessageDefine::Awake_Instance_Msg, reply);
        },
        "GameMessageDispatcher.RefreshAwakeBuyTime");
}

void AwakeSchedule::GetMapTimeMsg() {
    GameEngine::Send(GameMessage_CGAwakeInstanceInfo(), Reply::Needed);
}

void AwakeSchedule::Buy(int map) {
    GameMessage_CGAwakeInstanceBuyTime request;
    request.set_mapid(map);
    AskOnce(request);
}

std::optional<TimeDataTool::Moment> AwakeSchedule::BoughtUntil(int map) const {
    auto found = cruMapTimeMsg.find(map);
    if (found == cruMapTimeMsg.end()) return std::nullopt;
    TimeDataTool::Moment end = TimeDataTool::GetDateTime(found->second);
    // Ends that have passed stay in the map and are sorted out here. The end itself counts as
    // over: an end of 1000 is returned at 999, but not at 1000.
    return end > TimeDataTool::GetCurrentTime() ? std::optional(end) : std::nullopt;
}

bool AwakeSchedule::IsDrawnToday(int map) const {
    // 0 stands for no draw, so it never matches. The drawn map counts only on the weekday that the
    // constant names.
    return curRandomMap != 0 && curRandomMap == map &&
           TimeDataTool::GetDayOfWeek(TimeDataTool::GetCurrentTime()) == ConstantDataTool::GetIntVal("awake_instance_roll");
}

}  // namespace Orvane
