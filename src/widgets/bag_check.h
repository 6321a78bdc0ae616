#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "data/item/reward_item.h"

namespace Orvane {

/// Which bags are full.
struct FullBags {
    bool heroes = false, equips = false;
    explicit operator bool() const { return heroes || equips; }
};

FullBags CheckHeroBagAndEquipBag();
/// Only those that something of this would go into. With `isJustTip` the player reads it at once.
FullBags CheckHeroBagAndEquipBag(std::span<const RewardItem> rewards, bool isJustTip);
FullBags CheckBagBySingleItem(int itemId, bool isJustTip);

/// Asks about each full bag, then goes on. Who makes a bag larger, or closes the question, drops what he was about to do.
void CheckBagList(FullBags full, std::function<void()> continueStart);

/// Takes what a mail or a mission brings, `rewards`, after the question about full bags.
void SendMsgRequireReward(int64_t mailGuid, std::span<const RewardItem> rewards);
void SendMsgRequireCommitMission(int missionId, std::span<const RewardItem> rewards);

}  // namespace Orvane
