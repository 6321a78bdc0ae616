/*
 * Follows the player's climb in the tower, where easy and hard fights advance separately. The
 * handlers set up in `Register` copy the server's answers into the one `ServerInfiniteTowerData`
 * and post events for the pages. `EasyStage` and `HardStage` are the stages to be fought next, not
 * the last ones won, and the questions at the end compare a stage with them. New stages must go
 * through `Progress` before they are stored, since it compares them with the old ones.
 */
#include "data/instances/server_tower_data.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/constant_table.h"
#include "data/level/level_table.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "platform/log.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {

using namespace GameMessage;

void ServerInfiniteTowerData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetInfiniteTowerInfoRET& reply) {
            auto& tower = ServerData<ServerInfiniteTowerData>();
            if (reply.result() != 0) {
                // After an error the stages and hired heroes from the last good answer stay.
                ServerDataManager::ShowError(reply.result());
            } else {
                PostReply(MessageDefine::Infinite_Tower_Msg, reply);
                // `EasyStage` is 0 until the first answer has come. Without this check, loading
                // the tower would look like progress and announce an unlocked stage.
                if (tower.EasyStage != 0) tower.Progress(reply.easy_stage(), reply.hard_stage());
                tower.EasyStage = reply.easy_stage();
                tower.HardStage = reply.hard_stage();
                // The answer holds the whole list, so the old one is emptied first; otherwise
                // heroes would appear twice after each refresh.
                tower.Hirelist.clear();
                for (const auto& hire : reply.hirelist()) tower.Hirelist.push_back({hire.heroid(), hire.hiretimes()});
            }
            // Whoever waits for it also hears that nothing came.
            EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Infinite_Tower, std::make_shared<BoolArg>(reply.result() == 0));
        },
        "GameMessageDispatcher.OnGameMessage_GCGetInfiniteTowerInfoRET");
    dispatcher.On(
        [](const GameMessage_GCFightInfiniteTowerRET& reply) {
            if (reply.result() != 0) return;
            auto& tower = ServerData<ServerInfiniteTowerData>();
            PostReply(MessageDefine::Infinite_Tower_Fight, reply);
            // Compare first, store after: the other way round nothing would ever seem new.
            tower.Progress(reply.easy_stage(), reply.hard_stage());
            tower.EasyStage = reply.easy_stage();
            tower.HardStage = reply.hard_stage();
            tower.IsAfterBattleBack = true;
        },
        "GameMessageDispatcher.OnGameMessage_GCFightInfiniteTower");
    dispatcher.On(
        [](const GameMessage_GCGetInfiniteTowerStatisticsRET& reply) {
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            auto& tower = ServerData<ServerInfiniteTowerData>();
            PostReply(MessageDefine::Infinite_Tower_Strategy, reply);
            // Replaced as a whole too, so uses counted for another stage don't mix with these.
            tower.StatisticsHeroes.clear();
            for (const auto& use : reply.statistics()) tower.StatisticsHeroes.push_back({use.heroid(), use.usetimes()});
            tower.TotalUseNum = reply.totalusenum();
            EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Infinite_Tower_Strategy);
        },
        "GameMessageDispatcher.OnGameMessage_GCStrategyInfiniteTower");
    dispatcher.On(
        [](const GameMessage_GCInfiniteTowerFightResultRET& reply) {
            // Only passes the result on; the stages aren't changed here.
            if (reply.result() == 0) PostReply(MessageDefine::Infinite_Tower_Battle_End, reply);
        },
        "GameMessageDispatcher.OnGameMessage_GCFightResultInfiniteTower");
}

void ServerInfiniteTowerData::SendGetInfiniteTower() {
    GameMessage_CGGetInfiniteTowerInfo request;
    request.set_playerguid(ServerDataManager::Instance()->playerData.Guid());
    GameEngine::Send(request, Reply::Needed);
}

void ServerInfiniteTowerData::SendStrategyInfiniteTower(int stage) {
    GameMessage_CGGetInfiniteTowerStatistics request;
    request.set_stage(stage);
    GameEngine::Send(request, Reply::Needed);
}

void ServerInfiniteTowerData::Progress(int easy, int hard) {
    // Progress on either side ends the use of the new stage, but only the easy side announces an
    // unlock. From easy 12 and hard 10, an answer of 12 and 11 clears `IsUseNewStage` and leaves
    // `IsShowStageUnlock` alone. Equal or lower numbers change neither.
    if (easy > EasyStage || hard > HardStage) IsUseNewStage = false;
    if (easy > EasyStage) IsShowStageUnlock = true;
}

int ServerInfiniteTowerData::HardBegin() {
    return ConstantDataTool::GetIntVal("Infinitetower_hard_stage");
}

int ServerInfiniteTowerData::NextStage(bool hard) const {
    // Once the top is won the next stage may lie beyond the table: with 100 stages, 101 becomes
    // 100.
    return std::min(hard ? HardStage : EasyStage, MaxStageCount());
}

const InfiniteTowerLevelData* ServerInfiniteTowerData::GetCurTowerLevelData() const {
    // Null when no row has the selected stage, so callers have to check.
    return Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList.Find(CurSelectStage);
}

const LevelInfoData* ServerInfiniteTowerData::GetTowerLevelInfoData(int stage, Difficulty difficulty) {
    const InfiniteTowerLevelData* row = Tables::Get<InfiniteTowerDataSet>().InfiniteTowerLevelList.Find(stage);
    // The same stage leads to a different level for each difficulty. A stage without a row gives
    // null.
    return row ? Tables::Get<LevelDataSet>().GetLevelInfo(difficulty == Hard ? row->battlegroup_hard : row->battlegroup_easy) : nullptr;
}

bool ServerInfiniteTowerData::CanFight(int stage, Difficulty difficulty) const {
    // Easy is open only at the next stage. Hard also wants the stage won on easy, and hard fights
    // to have begun there: with `HardBegin()` 20, `EasyStage` 30 and `HardStage` 25, hard can be
    // fought at 25 and easy at 30. At `HardStage` 30 hard would have to wait.
    return difficulty == Hard ? stage == HardStage && stage < EasyStage && stage >= HardBegin() : stage == EasyStage;
}

std::string ServerInfiniteTowerData::GetTowerStageState(int stage) const {
    // Stages not yet reached on easy. The hard side normally lags behind, so finding its next
    // stage here is logged and gives an empty state.
    if (stage > EasyStage) {
        if (stage == HardStage && stage >= HardBegin()) {
            LogSystem::Warn("HardStage is large than EasyStage");
            return "";
        }
        if (stage >= HardBegin() && stage < HardStage) return "allpass";
        return "lock";
    }
    // From here on the stage is won on easy or is the next one there. With `HardBegin()` 20,
    // `EasyStage` 30 and `HardStage` 25: 19 and 24 are "allpass", 25 is "pass", 26 is "passLock"
    // and 30 is "onlySimple". The order matters, as each line relies on the ones before having
    // returned.
    bool easyNext = stage == EasyStage;
    if (stage < HardBegin()) return easyNext ? "notpass" : "allpass";
    if (stage < HardStage) return "allpass";
    if (stage == HardStage) return easyNext ? "notpass" : "pass";
    return easyNext ? "onlySimple" : "passLock";
}

}  // namespace Orvane
