/*
 * Registers the handlers that turn the server's answers about god beasts and leaders into stored
 * data and events. All but the core selection go through Take, which shows the error and stops
 * when the result is not 0. Otherwise the units, bag or gold are written first, then the notice
 * centre is told, then the answer itself is posted, and last a refresh event. Whoever hears those
 * events can therefore read the new state from the stored data.
 */
#include "data/god_beast/god_beast_replies.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/god_beast/god_beast_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/network/message_dispatcher.h"
#include "protocol/develop.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

ServerHeroData& Units() {
    return ServerData<ServerHeroData>();
}
ServerBagData& Bag() {
    return ServerData<ServerBagData>();
}

/// Stores what the answer brings, unless the server refused; then tells of it.
template <class Answer, class Apply>
void Take(const Answer& reply, MessageDefine event, MessageDefine refresh, Apply apply) {
    if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
    // Must come before the posts below, or listeners would read the old state.
    apply();
    NoticeCenter::Instance().SetUpdate();
    PostReply(event, reply);
    EventSystem::Instance()->PostEvent(refresh);
}

/// What the recipe makes is told apart from what it takes.
void OnCombined(const GameMessage_GCGodBeastMaterialCombineRET& reply, int asked) {
    // The recipe is known by the id that was sent with the request, here `asked`; without a row
    // for it the product is 0.
    const GodbeastMaterialData* recipe = Tables::Get<GodbeastDataSet>().GodbeastMaterialList.Find(asked);
    int product = recipe ? recipe->targetMaterial : 0;
    // Has to be counted before SetItems overwrites the bag. With 12 before and 15 after, 3 were
    // made, whatever the recipe's own number says.
    int64_t before = Bag().GetItemCount(product);
    Bag().SetItems(reply.items());
    int64_t made = Bag().GetItemCount(product) - before;
    // Nothing is shown when the product did not grow in number, or when nobody has set the
    // function that shows it.
    if (made <= 0 || !showCombinedMaterial) return;
    rewardsInfo rewards;
    itemInfo* item = rewards.add_items();
    item->set_id(product);
    item->set_nums(static_cast<int>(made));
    showCombinedMaterial(rewards);
}

template <class Answer>
void TakeLeader(const Answer& reply, MessageDefine event, MessageDefine refresh) {
    // An answer without a leader changes no unit, but its events are still posted.
    Take(reply, event, refresh, [&] {
        if (reply.has_leader()) Units().Update(reply.leader());
    });
}

}  // namespace

void RegisterGodBeastReplies(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGodBeastLevelUpRET& reply) {
            Take(reply, MessageDefine::GodBeast_LevelUp, MessageDefine::Refresh_GodBeastLevelUp, [&] {
                Bag().SetItems(reply.items());
                auto* hub = ServerDataManager::Instance();
                // Gold is written only if the answer carries it, since an absent field would read
                // as 0 and wipe the player's sum. The hub and the player's data may both be
                // missing, and then this step is skipped.
                if (auto* player = hub ? hub->playerData.Edit() : nullptr; player && reply.has_curgold()) player->set_gold(reply.curgold());
                if (reply.has_info()) Units().Update(reply.info());
                // These two events are posted from within the storing step, so they go out before
                // the level-up events but after the units and the bag are up to date. A slot of 0
                // means that no core rose or opened.
                if (reply.corelvlupslot() > 0) PostReply(MessageDefine::Refresh_GodBeastCoreUp, reply);
                if (reply.unlockcoreslot() > 0) PostReply(MessageDefine::Refresh_GodBeastCoreUnlock, reply);
            });
        },
        "GameMessageDispatcher.OnGodBeastLevelUpRET");
    // Uses Register because the handler needs the attachment of the request as well as the answer.
    dispatcher.Register(
        MessageIdOf(*GameMessage_GCGodBeastMaterialCombineRET::descriptor()),
        [](const ReceivedMessage& received, const Attachment& asked) {
            auto* reply = dynamic_cast<const GameMessage_GCGodBeastMaterialCombineRET*>(received.message.get());
            if (!reply) return;
            // The attachment must be a shared int holding the recipe's id, for the cast does not
            // check its type. Without an attachment the id is 0.
            Take(*reply, MessageDefine::GodBeast_MaterialCombine, MessageDefine::Refresh_GodBeastMaterialCombine,
                 [&] { OnCombined(*reply, asked ? *std::static_pointer_cast<int>(asked) : 0); });
        },
        "GameMessageDispatcher.OnGodBeastMaterialCombineRET");
    dispatcher.On(
        [](const GameMessage_GCSelectCoreRET& reply) {
            // Does the steps of Take by itself, because the refresh event carries an argument; it
            // does not call the notice centre.
            if (reply.result() != 0) return ServerDataManager::ShowError(reply.result());
            if (reply.has_info()) Units().Update(reply.info());
            PostReply(MessageDefine::GodBeast_SelectCore, reply);
            const auto& beasts = Units().GetGodBeastList();
            // Looked up after the update, so the place fits the list as it now stands. It counts
            // from 0, so the third beast gives 2; a guid that is not in the list gives the list's
            // size.
            auto place = std::ranges::find(beasts, reply.godbeastguid(), &GodBeast::GetGUID) - beasts.begin();
            EventSystem::Instance()->PostEvent(MessageDefine::Refresh_GodBeastSelectCore,
                                               std::make_shared<IntArg>(static_cast<int>(place)));
        },
        "GameMessageDispatcher.OnGCSelectCoreRET");
    dispatcher.On(
        [](const GameMessage_GCAddGodBeastExpRET& reply) {
            Take(reply, MessageDefine::GodBeast_AddSelfGodExpData, MessageDefine::GodBeast_AddSelfGodExp, [&] {
                Units().Update(reply.heroattrinfo());
                if (reply.unlockcoreslot() > 0) PostReply(MessageDefine::Refresh_GodBeastCoreUnlock, reply);
            });
        },
        "GameMessageDispatcher.OnAddGodBeastSelfExpRET");
    dispatcher.On(
        [](const GameMessage_GCOneKeyGodBeastEquipLevelUpRET& reply) {
            Take(reply, MessageDefine::GodBeast_OneKeyData, MessageDefine::GodBeast_OneKeyUI, [&] {
                Bag().SetItems(reply.items());
                if (reply.has_info()) Units().Update(reply.info());
            });
        },
        "GameMessageDispatcher.OnOneKeyGodBeastEquipLevelUpRET");
}

void RegisterLeaderReplies(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCChangeLeaderRET& reply) {
            // The answer brings the whole set of leaders, so they are replaced together and not
            // updated one by one. The pointers lead into the reply and are good only as long as it
            // lives.
            Take(reply, MessageDefine::LeaderHero_Change, MessageDefine::Refresh_LeaderHero_Change,
                 [&] { Units().Replace(std::vector<const LeaderInfo*>(reply.leader().pointer_begin(), reply.leader().pointer_end())); });
        },
        "GameMessageDispatcher.OnRequestChangeLeader");
    dispatcher.On(
        [](const GameMessage_GCLeaderChangeSkillRET& reply) {
            Take(reply, MessageDefine::LeaderHero_Skill, MessageDefine::Refresh_LeaderHero_Skill, [&] {
                // The answer tells only the main leader's slots.
                Ref<LeaderHero> leader = Units().GetMainLeader();
                if (!leader) return;
                // Works on a copy of the whole info and swaps just the skills, so that SetInfo
                // keeps the leader's other values.
                LeaderInfo info = leader->Info();
                *info.mutable_skills() = reply.skills();
                leader->SetInfo(info);
            });
        },
        "GameMessageDispatcher.OnResponesChangeSkill");
    dispatcher.On(
        [](const GameMessage_GCLeaderPropertyAdjustRET& reply) {
            TakeLeader(reply, MessageDefine::LeaderHero_Change_PropertyPoint, MessageDefine::Refresh_LeaderHero_PropertyPoint);
        },
        "GameMessageDispatcher.OnResponesLeaderAddProperty");
    dispatcher.On(
        [](const GameMessage_GCLeaderResetPropertyRET& reply) {
            TakeLeader(reply, MessageDefine::LeaderHero_Reset_PropertyPoint, MessageDefine::Refresh_LeaderHero_PropertyPoint);
            // TakeLeader does not say whether the server refused, so the result is tested again
            // here. A reset thus posts the refresh that it shares with adjusting points, and then
            // one of its own.
            if (reply.result() == 0) EventSystem::Instance()->PostEvent(MessageDefine::Refresh_LeaderHero_Reset_PropertyPoint);
        },
        "GameMessageDispatcher.OnResponesLeaderResetProperty");
    dispatcher.On(
        [](const GameMessage_GCLeaderTalentKaiGuangRET& reply) {
            TakeLeader(reply, MessageDefine::LeaderHero_Talent_Up, MessageDefine::Refresh_LeaderHero_Talent_Up);
        },
        "GameMessageDispatcher.OnResponesLeaderUpTalents");
    dispatcher.On(
        [](const GameMessage_GCSacrificeLeaderRET& reply) {
            Take(reply, MessageDefine::LeaderHero_Sacrifice, MessageDefine::Refresh_LeaderHero_Sacrifice, [&] {
                // The pieces given up leave the bag in either case below, whether the answer
                // brings the whole leader or only the experience.
                for (const auto& piece : reply.equips()) Bag().RemoveEquip(piece.guid());
                // A complete leader takes precedence. Otherwise only fabao_level and fabao_exp are
                // changed, in a copy of the main leader's info, and without a main leader or
                // experience nothing more is stored.
                if (reply.has_leader()) return Units().Update(reply.leader());
                Ref<LeaderHero> leader = Units().GetMainLeader();
                if (!leader || !reply.has_exp()) return;
                LeaderInfo info = leader->Info();
                info.set_fabao_level(reply.exp().lvnew());
                info.set_fabao_exp(reply.exp().expnew());
                leader->SetInfo(info);
            });
        },
        "GameMessageDispatcher.OnResponesLeaderSacrifice");
}

}  // namespace Orvane
