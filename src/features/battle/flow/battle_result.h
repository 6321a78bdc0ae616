#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/event_system.h"

namespace Orvane {

class MessageDispatcher;
struct LevelInfoData;

namespace GameMessage {
class GameMessage_GCPVPFightResultRET;
class HeroAttrInfo;
class SceneInfo;
class SceneRewardInfo;
class rewardsInfo;
class rewardsdata;
}  // namespace GameMessage

enum class BattleEndModType { Normal = 0, Challenge = 1, isExpedtion = 2, isPVC = 3, isTest = 4, isTower = 5, ActivityInstance = 6 };

/// What BattleEndNewWindow is opened with. Records that the result lacks are none.
struct BattleEndArg final : EventArgs {
    BattleEndModType mode = BattleEndModType::Normal;
    bool isWin = false;
    std::shared_ptr<const GameMessage::SceneInfo> sceneInfo;
    std::shared_ptr<const GameMessage::rewardsInfo> endRwards, extraRwards;
    std::shared_ptr<const GameMessage::rewardsdata> extraRewards;  ///< an activity's own
    int addTowerGold = 0;
    const LevelInfoData* curLevelData = nullptr;
    int tryAgainSpend = 0;                 ///< stamina
    std::vector<int> levelStarList;        ///< conditions that were met (LevelStarCondition), 0 for the others
    std::function<void()> battleEndEvent;  ///< when the player leaves the window
};

/// PVPBattleEndWindow: after a match between players. A friendly one has neither rewards nor a reply.
struct PVPBattleEndArg final : EventArgs {
    bool result = false;  ///< won
    std::shared_ptr<const GameMessage::rewardsInfo> endRwards;
    std::shared_ptr<const GameMessage::GameMessage_GCPVPFightResultRET> resultAllMsg;
};

/// GoldCoinBattleEndWindow: an activity that is about gold.
struct GoldBattleEndArg final : EventArgs {
    std::shared_ptr<const GameMessage::SceneInfo> sceneinfo;
    std::shared_ptr<const GameMessage::SceneRewardInfo> scenerewardinfo;
    int bossBlood = 0;  ///< percent that the boss has lost
};

/// What the city is entered with after the running battle: from a demonstration to the page that it was started on, from others
/// to where they were entered.
EventArgsPtr WayBack(bool isWin);

/// A battle's result, as its server tells it.
struct BattleOutcome {
    int result = 0;  ///< 0 and less: won
    const GameMessage::SceneInfo* sceneInfo = nullptr;
    const GameMessage::rewardsdata* rewards = nullptr;
    const GameMessage::HeroAttrInfo* heroAttrInfo = nullptr;
    int config_id = 0;  ///< the level; 0 for the running battle's
    BattleEndModType mode = BattleEndModType::Normal;
    int addToken_2 = 0;
    const GameMessage::rewardsdata* extinfo = nullptr;
    std::vector<int> levelStarList;
    std::function<void()> battleEndEvent;
};
/// Takes over what the player has won, whether or not a battle is left to show it; then opens the result's window.
void OnBattleEndResult(const BattleOutcome& outcome);

/// A room's battle is left, and its result may still come.
void OweResult();
/// The room tells nothing more. False if no result has come that could be this battle's.
bool ShowEarlyResult();

/// Every kind of battle has its own reply. Features take what it says of them in a handler of their own, which comes first.
void RegisterBattleResults(MessageDispatcher& dispatcher);

}  // namespace Orvane
