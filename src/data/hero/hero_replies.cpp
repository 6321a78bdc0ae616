/*
 * Takes the server's answers on heroes, summoning, equipment and bag size, and writes them into
 * the roster, the bag and the player data. RegisterHeroReplies ties the handlers to the
 * dispatcher. A handler asks Refused first, then stores the records and posts its events last, so
 * that listeners find the new state. The handlers keep no state of their own and reach the data
 * through Roster and Bag. Summoning and fashion also need what was attached to the request, so
 * these two are registered by message id and cast the message themselves.
 */
#include "data/hero/hero_replies.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/equip/equip_args.h"
#include "data/hero/collection_args.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/notice/notice_center.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/server_team_data.h"
#include "engine/network/message_dispatcher.h"
#include "engine/script/class.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/develop.pb.h"
#include "protocol/social.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {

ServerHeroData& Roster() {
    return ServerData<ServerHeroData>();
}
ServerBagData& Bag() {
    return ServerData<ServerBagData>();
}

/// True for a refused request, after the player has read why.
template <class Answer>
bool Refused(const Answer& reply) {
    // Result 0 means granted. Any other number has been shown by the time this returns true, so a
    // caller just leaves and doesn't report it again.
    if (reply.result() == 0) return false;
    ServerDataManager::ShowError(reply.result());
    return true;
}

/// What heroes wore who are gone was lost with them, or is free again.
template <class Answer>
void TakeEquipmentOf(const Answer& reply) {
    // The answer's own optequiptype decides for all its pieces at once: Destroy takes them out of
    // the bag, Unequip stores their new records, and with any other value the bag stays as it is.
    for (const auto& piece : reply.impactequip()) {
        if (reply.optequiptype() == static_cast<int>(Orvane::OptEquipType::Destroy)) Bag().RemoveEquip(piece.guid());
        else if (reply.optequiptype() == static_cast<int>(Orvane::OptEquipType::Unequip)) Bag().UpdateEquip(piece);
    }
    // The heroes who were used up leave the roster whatever became of their equipment.
    for (const auto& hero : reply.feedheroes()) Roster().RemoveNormalHero(hero.guid());
}

// Shared by level-up and star-up, whose answers have the same fields; only the two events differ.
// The first event carries the reply, the second is a bare signal to refresh.
template <class Answer>
void OnFed(const Answer& reply, MessageDefine event, MessageDefine refresh) {
    if (Refused(reply)) return;
    TakeEquipmentOf(reply);
    // The raised hero is stored after those fed to it are gone, and before any event, so a
    // listener sees both changes together.
    if (reply.has_opthero()) Roster().Update(reply.opthero());
    NoticeCenter::Instance().SetUpdate();
    PostReply(event, reply);
    EventSystem::Instance()->PostEvent(refresh);
    // Equipment may have changed hands as well, so its listeners are told too. The BoolArg sets
    // this apart from OnEquip, which posts the same event without an argument.
    if (reply.optequiptype() != 0) EventSystem::Instance()->PostEvent(MessageDefine::OnEquipEquipRet, std::make_shared<BoolArg>(true));
}

// Pieces become a new hero: the bag gets the item records from the answer, and the hero is added,
// not updated. An answer without a hero still stores the items and posts both events.
void OnHeroPieceCombine(const GameMessage_GCHeroPieceCombineRET& reply) {
    if (Refused(reply)) return;
    Bag().SetItems(reply.items());
    if (reply.has_hero()) Roster().AddNormalHero(reply.hero());
    PostReply(MessageDefine::HeroPiece_Combine, reply);
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_HeroPiece_Combine);
}

// Awakening changes a hero who is already in the roster, hence Update here where combining pieces
// calls AddNormalHero.
void OnHeroAwake(const GameMessage_GCHeroAwakeRET& reply) {
    if (Refused(reply)) return;
    Bag().SetItems(reply.items());
    if (reply.has_hero()) Roster().Update(reply.hero());
    PostReply(MessageDefine::Hero_Awake, reply);
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Hero_Awake);
}

// Only items change in this case, so the roster isn't touched.
void OnSynthesis(const GameMessage_GCHeroAwakeMaterialSynthesisRET& reply) {
    if (Refused(reply)) return;
    Bag().SetItems(reply.items());
    PostReply(MessageDefine::Hero_AwakeMaterialSynthesis, reply);
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Hero_AwakeMaterialSynthesis);
}

void OnHeroCombine(const GameMessage_GCReqCombineHeroRET& reply) {
    if (Refused(reply)) return;
    TakeEquipmentOf(reply);
    // Has to come before the loop below, which looks the rewarded heroes up in the roster by guid.
    AddReward(reply.rewards().normal());
    auto come = std::make_shared<GachaResultWindowArg>();
    // The window gets the roster's own objects, not the records from the answer. A guid that the
    // roster doesn't know is left out of the list. The argument's id stays 0, which stands for
    // combined heroes.
    for (const HeroInfo& info : reply.rewards().normal().heroes())
        if (Ref<NormalHero> hero = Roster().GetNormalHero(info.guid())) come->heroList.push_back(hero);
    EventSystem::Instance()->PostEvent(MessageDefine::OnHeroCombine, come);
}

// Needs the list that SendMsgRequestGacha attached, so it takes the raw message and casts it. A
// message of another type is dropped without an event.
void OnGacha(const ReceivedMessage& received, const Attachment& attached) {
    auto* reply = dynamic_cast<const GameMessage_GCRequestGachaRET*>(received.message.get());
    if (!reply || Refused(*reply)) return;
    // This answer gives only the id and amount of what was paid, not new item records, so the cost
    // is taken off here.
    Bag().RemoveItem(reply->costid(), reply->costnum());
    // Copied before the loop adds anyone. Without an attachment the present roster has to do, and
    // read any later it would already contain the new heroes. The cast is unchecked: the
    // attachment must be a std::vector<int>, as the request makes it.
    std::vector<int> before = attached ? *std::static_pointer_cast<std::vector<int>>(attached) : Roster().GetCollectHeroList();
    auto args = std::make_shared<GachaRetArgs>();
    for (const HeroInfo& info : reply->addheroes()) {
        Roster().AddNormalHero(info);
        Ref<NormalHero> hero = Roster().GetNormalHero(info.guid());
        args->heroes.push_back(hero);
        // Compares hero groups, not guids. `before` doesn't grow during the loop: if group 7 was
        // missing and comes twice in one draw, both heroes pass the test, and the set keeps 7
        // once.
        if (hero->heroMain && std::ranges::find(before, hero->heroMain->idgroup) == before.end())
            args->newGroups.insert(hero->heroMain->idgroup);
    }
    // A draw can bring a team along. UpdateTeam and UpdateServerTeam get the same one, so neither
    // is left with the older team.
    if (reply->has_team_info()) {
        Team team(reply->team_info());
        auto& teams = ServerData<ServerTeamData>();
        teams.UpdateTeam(team);
        teams.UpdateServerTeam(team);
        teams.FirstTimeChangeOneTeamName();
    }
    NoticeCenter::Instance().SetUpdate();
    EventSystem::Instance()->PostEvent(MessageDefine::OnGachaRet, args);
}

void OnGachaRecord(const GameMessage_GCRequestGachaRecordRET& reply) {
    if (!Refused(reply)) PostReply(MessageDefine::OnGachaRecordRet, reply);
}

// The lock changes here and not when it is asked for, so a refused request leaves the hero as it
// was.
void OnHeroLock(const GameMessage_GCLockHeroRET& reply) {
    if (Refused(reply)) return;
    Roster().Update(reply.opthero());
    PostReply(MessageDefine::OnHeroLock, reply);
    EventSystem::Instance()->PostEvent(MessageDefine::Refresh_Hero_Lock);
}

void OnAssistHero(const GameMessage_GCChangeAssistHeroRET& reply) {
    if (Refused(reply)) return;
    auto* hub = ServerDataManager::Instance();
    // Edit() is tested before use, since it may give nothing to write to; the event is posted even
    // then.
    if (hub && hub->playerData.Edit()) hub->playerData.Edit()->set_assist_hero(reply.heroguid());
    EventSystem::Instance()->PostEvent(MessageDefine::OnChangeAssistHeroRet);
    // With bfirst set, the change goes without the success text.
    if (!reply.bfirst() && ServerDataManager::showText) ServerDataManager::showText(LocalizedDataTool::GetString("SET_ASSITHERO_SUCCESS"));
}

// The two bag sizes share one setter, heroes first and equipment second. The handler passes
// nullopt for the one that its answer says nothing about.
void OnExtendHeroBag(const GameMessage_GCExtendHeroBagRET& reply) {
    if (Refused(reply)) return;
    if (auto* hub = ServerDataManager::Instance()) hub->playerData.SetBagExtendTimes(reply.bagnum(), std::nullopt);
    PostReply(MessageDefine::OnBuyBagExternRET, reply);
}

void OnExtendEquipBag(const GameMessage_GCExtendEquipBagRET& reply) {
    if (Refused(reply)) return;
    if (auto* hub = ServerDataManager::Instance()) hub->playerData.SetBagExtendTimes(std::nullopt, reply.bagnum());
    PostReply(MessageDefine::OnBuyEquipBagExternRET, reply);
}

// Up to three records change: the piece put on, the piece it affects, and the hero. The bag is
// brought up to date before the hero, in the same order as in OnPlayerInfo.
void OnEquip(const GameMessage_GCEquipEquipRET& reply) {
    if (Refused(reply)) return;
    if (reply.has_optequip()) Bag().UpdateEquip(reply.optequip());
    if (reply.has_impactequip()) {
        // As in TakeEquipmentOf, but for a single piece: destroyed, stored as taken off, or left
        // alone.
        if (reply.optequiptype() == static_cast<int>(Orvane::OptEquipType::Destroy)) Bag().RemoveEquip(reply.impactequip().guid());
        else if (reply.optequiptype() == static_cast<int>(Orvane::OptEquipType::Unequip)) Bag().UpdateEquip(reply.impactequip());
    }
    if (reply.has_hero()) Roster().Update(reply.hero());
    EventSystem::Instance()->PostEvent(MessageDefine::OnEquipEquipRet);
}

void OnUnEquip(const GameMessage_GCUnEquipEquipRET& reply) {
    if (Refused(reply)) return;
    if (reply.has_optequip()) Bag().UpdateEquip(reply.optequip());
    if (reply.has_hero()) Roster().Update(reply.hero());
    EventSystem::Instance()->PostEvent(MessageDefine::OnUnEquipEquipRet);
}

// Unlike the other handlers it doesn't return on a refusal, because its event goes out in every
// case and tells how it ended.
void OnLevelUpEquip(const GameMessage_GCLevelUpEquipRET& reply) {
    bool refused = Refused(reply), done = !refused && reply.has_optequip();
    if (done) {
        Bag().UpdateEquip(reply.optequip());
        for (const auto& piece : reply.impactequip()) Bag().RemoveEquip(piece.guid());
        Bag().SetItems(reply.items());
        if (reply.has_hero()) Roster().Update(reply.hero());
    }
    // A refusal gives (true, false, 0), a granted answer without a piece (false, false, 0), and a
    // success (false, true, the guid of the piece).
    EventSystem::Instance()->PostEvent(MessageDefine::OnLevelEquipRet,
                                       std::make_shared<EquipLevelupArgs>(refused, done, done ? reply.optequip().guid() : 0));
}

// Sold pieces leave the bag before the reward is added. The sound is optional: playSound may be
// unset.
void OnSellEquip(const GameMessage_GCSellEquipRET& reply) {
    if (Refused(reply)) return;
    for (const auto& piece : reply.optequip()) Bag().RemoveEquip(piece.guid());
    AddReward(reply.rewards().normal());
    if (ServerDataManager::playSound) ServerDataManager::playSound("UIequipmentSale");
    EventSystem::Instance()->PostEvent(MessageDefine::OnSellEquipRet);
}

/// All that the player owns, anew. The bag comes first: heroes wear what lies there.
void OnPlayerInfo(const GameMessage_GCPlayerInfoRET& reply) {
    if (Refused(reply)) return;
    // The vectors hold pointers into the reply and own nothing, so they are good only as long as
    // the reply lives.
    auto pointers = [](const auto& records) { return std::vector(records.pointer_begin(), records.pointer_end()); };
    Bag().Replace(std::vector<const itemInfo*>(pointers(reply.itemlist())));
    Roster().Replace(std::vector<const HeroInfo*>(pointers(reply.heroes())));
    Roster().Replace(std::vector<const GodBeastInfo*>(pointers(reply.godbeasts())));
    // Leaders are updated one by one, while heroes and god beasts are replaced as whole lists.
    for (const auto& leader : reply.leaders()) Roster().Update(leader);
    if (auto* hub = ServerDataManager::Instance(); hub && reply.has_summonerinfo())
        hub->playerData.InitDataFromServer(reply.summonerinfo());
    NoticeCenter::Instance().SetUpdate();
    // The data event comes before the one for the screens, and both come after everything is
    // stored.
    PostReply(MessageDefine::Synchronization_Data, reply);
    EventSystem::Instance()->PostEvent(MessageDefine::Synchronization_UI);
}

// Posts no event of its own; it stores the leaders and marks the notices for an update.
void OnUnlockLeader(const GameMessage_GCUnlockLeaderRET& reply) {
    if (Refused(reply)) return;
    for (const auto& leader : reply.leaders()) Roster().Update(leader);
    NoticeCenter::Instance().SetUpdate();
}

}  // namespace

// `On` is given no message id: the parameter type of the handler says which answer it hears.
// Changing that type therefore changes the registration.
void RegisterHeroReplies(MessageDispatcher& dispatcher) {
    dispatcher.ComeUnasked<GameMessage_GCPlayerInfoRET, GameMessage_GCUnlockLeaderRET>();
    dispatcher.On(OnHeroPieceCombine, "GameMessageDispatcher.OnHeroPieceCombineRET");
    dispatcher.On(
        [](const GameMessage_GCHeroLevelUpRet& reply) { OnFed(reply, MessageDefine::Hero_LvUp, MessageDefine::Refresh_Hero_LvUp); },
        "GameMessageDispatcher.OnHeroLvUpRET");
    dispatcher.On(
        [](const GameMessage_GCHeroStarUpRet& reply) { OnFed(reply, MessageDefine::Hero_StartUp, MessageDefine::Refresh_Hero_StartUp); },
        "GameMessageDispatcher.OnHeroStarUpRET");
    dispatcher.On(OnHeroAwake, "GameMessageDispatcher.OnHeroHeroAwakeRET");
    dispatcher.On(OnSynthesis, "GameMessageDispatcher.OnHeroAwakeMaterialSynthesisRET");
    dispatcher.On(OnHeroCombine, "GameMessageDispatcher.OnHeroCombineRET");
    // `Register` instead of `On`, because the handler needs the attachment, which `On` handlers
    // don't receive.
    dispatcher.Register(MessageIdOf(*GameMessage_GCRequestGachaRET::descriptor()), OnGacha, "GameMessageDispatcher.OnRequestGachaRET");
    dispatcher.On(OnGachaRecord, "GameMessageDispatcher.OnRequestGachaRecordRET");
    dispatcher.On(OnHeroLock, "GameMessageDispatcher.OnHeroLockRET");
    dispatcher.On(OnAssistHero, "GameMessageDispatcher.OnChangeAssistHeroRet");
    dispatcher.On(OnExtendHeroBag, "GameMessageDispatcher.OnExtendHeroBagRET");
    dispatcher.On(OnExtendEquipBag, "GameMessageDispatcher.OnExtendEquipBagRET");
    dispatcher.On(OnEquip, "GameMessageDispatcher.OnEquipEquipRET");
    dispatcher.On(OnUnEquip, "GameMessageDispatcher.OnUnEquipEquipRET");
    dispatcher.On(OnLevelUpEquip, "GameMessageDispatcher.OnLevelUpEquipRET");
    dispatcher.On(OnSellEquip, "GameMessageDispatcher.OnSellEquipRET");
    dispatcher.On(OnPlayerInfo, "GameMessageDispatcher.OnGCPlayerInfoRET");
    dispatcher.On(OnUnlockLeader, "GameMessageDispatcher.OnGCUnlockLeaderRET");
    dispatcher.Register(
        MessageIdOf(*GameMessage_GCEquipFashionRET::descriptor()),
        [](const ReceivedMessage& received, const Attachment& attached) {
            auto* reply = dynamic_cast<const GameMessage_GCEquipFashionRET*>(received.message.get());
            if (!reply || Refused(*reply)) return;
            // The attachment is the guid that SendEquipFashion stored as int64_t, and the types
            // must stay the same, as the cast is unchecked. With no attachment or an unknown guid
            // nobody is dressed, but the event is still posted.
            Ref<HeroBase> wearer = attached ? Roster().GetHeroBaseByGuid(*std::static_pointer_cast<int64_t>(attached)) : nullptr;
            if (wearer) wearer->SetFashionId(reply->fashion().id());
            PostReply(MessageDefine::Refresh_Hero_Equip_Fashion, *reply);
        },
        "GameMessageDispatcher.GCEquipHeroFashionRET");
}

SCRIPT_ARGS(EquipLevelupArgs, error, success, equipGuid)

}  // namespace Orvane
