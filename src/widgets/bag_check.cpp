/*
 * Before rewards are taken, finds which full bags they would go into and asks about these one
 * after another; the request goes out in the callback that the last question leads to.
 * CheckHeroBagAndEquipBag supplies the flags, CheckBagList uses them up, and the two SendMsg
 * functions join both. With no flag set the request is sent at once.
 */
#include "widgets/bag_check.h"

#include "data/common_args.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/mission.pb.h"
#include "protocol/social.pb.h"
#include "ui/ui_manager.h"
#include "widgets/hero_warnings.h"

namespace Orvane {

FullBags CheckHeroBagAndEquipBag() {
    const auto& bag = ServerData<ServerBagData>();
    return {bag.CheckHeroesBag(), bag.CheckEquipsBag()};
}

FullBags CheckHeroBagAndEquipBag(std::span<const RewardItem> rewards, bool isJustTip) {
    // Two of these item types go into the equipment bag.
    constexpr int heroCard = 40, equipment = 50, randomEquipment = 63;
    FullBags full = CheckHeroBagAndEquipBag(), found;
    // With room in both bags the rewards' types needn't be looked up.
    if (!full) return found;
    auto mark = [&](bool& flag, const char* text) {
        flag = true;
        if (isJustTip) UIManager::Instance()->ShowPopWarningByIndex(text);
    };
    for (const RewardItem& reward : rewards) {
        int type = ItemSetMsgCtrl::GetItemType(reward.showItem);
        if (full.heroes && type == heroCard) mark(found.heroes, "HERO_BAG_FULL");
        if (full.equips && (type == equipment || type == randomEquipment)) mark(found.equips, "EQUIP_BAG_FULL");
    }
    return found;
}

FullBags CheckBagBySingleItem(int itemId, bool isJustTip) {
    RewardItem item{itemId, 1};
    return CheckHeroBagAndEquipBag({&item, 1}, isJustTip);
}

// Each round clears one flag and starts the next from the question's callback, heroes first:
// {true, true} asks about heroes, then {false, true} about equipment, then {false, false} runs
// continueStart. An empty continueStart is allowed.
void CheckBagList(FullBags full, std::function<void()> continueStart) {
    if (!full) {
        if (continueStart) continueStart();
        return;
    }
    auto bag = full.heroes ? HeroWarnings::BagType::Heroes : HeroWarnings::BagType::Equipment;
    (full.heroes ? full.heroes : full.equips) = false;
    // Both callbacks keep copies, so they don't depend on this call's variables when the answer
    // comes later.
    HeroWarnings::ShowHeroEquiBagExtendWarning(
        bag, [full, go = std::move(continueStart)] { CheckBagList(full, go); },
        [bag] {
            UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::BagextensionWindow,
                                                     std::make_shared<IntArg>(static_cast<int>(bag)));
        });
}

void SendMsgRequireReward(int64_t mailGuid, std::span<const RewardItem> rewards) {
    // No tip here, because CheckBagList asks anyway. The id is captured by value; the rewards are
    // read before this call returns.
    CheckBagList(CheckHeroBagAndEquipBag(rewards, false), [mailGuid] {
        GameMessage::GameMessage_CGRequireReward request;
        request.set_mailguid(mailGuid);
        AskOnce(request);
    });
}

void SendMsgRequireCommitMission(int missionId, std::span<const RewardItem> rewards) {
    CheckBagList(CheckHeroBagAndEquipBag(rewards, false), [missionId] {
        GameMessage::GameMessage_CGCommitMission request;
        request.set_missionid(missionId);
        AskOnce(request);
    });
}

}  // namespace Orvane
