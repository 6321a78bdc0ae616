/*
 * Turns the result of a battle into updated player data and an ending on the screen. The reply to
 * leaving a scene becomes a BattleOutcome, whose pointers lead into the reply. OnBattleEndResult
 * first enters it in the stored data, then copies what the ending needs into shared arguments.
 * These go to the result window if one is registered; otherwise a routine waits for a moment and
 * posts the change to the main city.
 */
#include "battle/flow/battle_result.h"

#include "battle/flow/mod_battle.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/level/server_scene_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"
#include "ui/fight_end.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

using namespace GameMessage;

constexpr double poseTime = 2;

// The outcome only points into a message, while the arguments are kept by the window after the
// handler has returned, so they need copies of their own.
template <class Message>
std::shared_ptr<const Message> Copy(const Message& message) {
    return std::make_shared<const Message>(message);
}

/// Where nothing shows results, the player sees how his heroes take it, and is back.
Routine ReturnToCity(bool isWin) {
    co_await Seconds(poseTime);
    auto args = std::make_shared<StoryFightEndArgs>();
    args->end = isWin ? FightEndParam::WIN : FightEndParam::LOSE;
    EventSystem::Instance()->PostEvent(MessageDefine::TransmitMod, std::make_shared<EventModTransmitArgs>(ModType::MainCity, args));
}

void OnLeaveSceneRET(const GameMessage_GCLeaveSceneRET& reply) {
    ModBattle* battle = ModBattle::Current();
    // Cleared on every reply, errors included, so that a refusal doesn't leave it set.
    if (battle) battle->bSendLeaveScene = false;
    if (reply.result() != 0 || !reply.has_sceneinfo()) {
        // There is no result to leave the field by.
        if (reply.result() != 0) ServerDataManager::ShowError(reply.result());
        if (battle && battle->IsRoomEnd()) GameEngine::BattleFinish();
        return;
    }
    const SceneRewardInfo& gained = reply.scenerewardinfo();
    // The pointers hold only as long as the reply, which is enough for this call. Parts that the
    // reply lacks are passed as null.
    OnBattleEndResult({.result = gained.succeed(),
                       .sceneInfo = &reply.sceneinfo(),
                       .rewards = gained.has_rewards() ? &gained.rewards() : nullptr,
                       .heroAttrInfo = gained.has_heroattrinfo() ? &gained.heroattrinfo() : nullptr,
                       .config_id = static_cast<int>(reply.sceneinfo().config_id()),
                       .levelStarList = {reply.star_conditions().begin(), reply.star_conditions().end()}});
}

}  // namespace

void OnBattleEndResult(const BattleOutcome& outcome) {
    // The data is updated before the check for a battle, so rewards count even when no battle is
    // there to be ended.
    if (outcome.sceneInfo) ServerData<ServerSceneData>().UpdateScene(*outcome.sceneInfo);
    if (outcome.rewards && outcome.rewards->has_normal()) AddReward(outcome.rewards->normal());
    if (outcome.rewards && outcome.rewards->has_extra()) AddReward(outcome.rewards->extra());
    if (outcome.heroAttrInfo) ServerData<ServerHeroData>().Update(*outcome.heroAttrInfo);
    ModBattle* battle = ModBattle::Current();
    if (!battle) return;

    auto args = std::make_shared<BattleEndArg>();
    args->mode = outcome.mode;
    // Zero stands for a win: a result of 0 gives true, 1 gives false.
    args->isWin = outcome.result < 1;
    if (outcome.sceneInfo) args->sceneInfo = Copy(*outcome.sceneInfo);
    // Three fields with similar names: endRwards takes the normal rewards, extraRwards the extra
    // ones, and extraRewards the separate extinfo.
    if (outcome.rewards && outcome.rewards->has_normal()) args->endRwards = Copy(outcome.rewards->normal());
    if (outcome.rewards && outcome.rewards->has_extra()) args->extraRwards = Copy(outcome.rewards->extra());
    if (outcome.extinfo) args->extraRewards = Copy(*outcome.extinfo);
    if (outcome.mode == BattleEndModType::isTower) args->addTowerGold = outcome.addToken_2;
    const auto& levels = Tables::Get<LevelDataSet>();
    args->curLevelData = levels.GetLevelInfo(outcome.config_id);
    // An id that leads to no level falls back to the one of the running battle. If that fails too,
    // tryAgainSpend keeps its default.
    if (!args->curLevelData) args->curLevelData = levels.GetLevelInfo(battle->ConfigId());
    if (args->curLevelData) args->tryAgainSpend = args->curLevelData->physical;
    args->levelStarList = outcome.levelStarList;
    args->battleEndEvent = outcome.battleEndEvent;
    UIManager& ui = *UIManager::Instance();
    if (ui.IsRegistered(EnforceWindowPage::BattleEndNewWindow)) {
        ui.OpenEnforceWindow(EnforceWindowPage::BattleEndNewWindow, args);
    } else {
        battle->routines.Start(ReturnToCity(args->isWin));
    }
}

void RegisterBattleResults(MessageDispatcher& dispatcher) {
    dispatcher.On(OnLeaveSceneRET, "GameMessageDispatcher.OnLeaveSceneRET");
}

}  // namespace Orvane
