/*
 * Holds the player's progress through the expedition and works out from it which levels, islands
 * and chests are open. Requests go out and leave progress alone; the handlers set up in Register
 * write the replies into the one ExpeditionData that ServerData holds. They store first and tell
 * listeners afterwards, so windows that redraw on an event read the new state. Passed levels,
 * claimed chests and enemy hit points are replaced as whole lists, never merged.
 */
#include "data/instances/expedition_data.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/level/level_table.h"
#include "data/level/server_scene_data.h"
#include "data/room/battle_door.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "engine/network/message_dispatcher.h"
#include "engine/question.h"
#include "protocol/pve.pb.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

void Tell(MessageDefine event, EventArgsPtr args = nullptr) {
    EventSystem::Instance()->PostEvent(event, args);
}

template <class Reply>
bool Accepted(const Reply& reply) {
    // Shows the error itself when the reply is a refusal, so a caller has only to stop.
    if (reply.result() == 0) return true;
    ServerDataManager::ShowError(reply.result());
    return false;
}

// A template because two different replies carry the same list of buffs.
template <class Reply>
std::vector<ExpeditionData::Offer> OffersIn(const Reply& reply) {
    std::vector<ExpeditionData::Offer> list;
    for (const auto& one : reply.buffstatuslist()) list.push_back({one.buffid(), one.status()});
    return list;
}

const LevelInfoData* Row(const AnabasisLevelDataTable& level) {
    // A level has two numbers: levelid finds its fight in the level table, while id is what the
    // server lists as passed. The row may be missing.
    return Tables::Get<LevelDataSet>().GetLevelInfo(level.levelid);
}

}  // namespace

// Shared by the replies to the query, the reset and the fight, which have these lists in common.
// The buffs on offer aren't among them and stay as they were.
template <class Reply>
void ExpeditionData::Take(const Reply& reply) {
    buffList.assign(reply.bufflist().begin(), reply.bufflist().end());
    sceneList.assign(reply.levellist().begin(), reply.levellist().end());
    awardList.assign(reply.awardlist().begin(), reply.awardlist().end());
    monsterBlood.clear();
    for (const auto& enemy : reply.monsterbloodlist()) monsterBlood[enemy.pos()] = enemy.blood();
}

void ExpeditionData::Register(MessageDispatcher& dispatcher) {
    dispatcher.On(
        [](const GameMessage_GCGetAnabasisInstanceInfoRET& reply) {
            if (!Accepted(reply)) return;
            ServerData<ExpeditionData>().Take(reply);
            PostReply(MessageDefine::OnGetAnabasisInstanceInfo, reply);
            // True marks an answer to the query; after a fight the same event carries false.
            Tell(MessageDefine::OnGetAnabasisInstanceInfoRefresh, std::make_shared<BoolArg>(true));
        },
        "GameMessageDispatcher.OnGetAnabasisInstanceInfoRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceBuyRET& reply) {
            if (!Accepted(reply)) return;
            if (reply.rewards().has_normal()) AddReward(reply.rewards().normal());
            PostReply(MessageDefine::OnAnabasisInstanceBuy, reply);
            Tell(MessageDefine::OnAnabasisInstanceBuyRefresh);
        },
        "GameMessageDispatcher.OnAnabasisInstanceBuyRET");
    // A refusal is told too: the island's window waits for it.
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceGetBuffRET& reply) {
            if (Accepted(reply)) {
                auto& state = ServerData<ExpeditionData>();
                // A reply that leaves the island at 0 is filed under the one asked about last,
                // which AskForBuffs noted in curLand.
                state.offers[reply.islandid() != 0 ? reply.islandid() : state.curLand] = OffersIn(reply);
                PostReply(MessageDefine::OnAnabasisInstanceGetBuff, reply);
            }
            Tell(MessageDefine::OnAnabasisInstanceGetBuffRefresh);
        },
        "GameMessageDispatcher.OnAnabasisInstanceGetBuffRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceAddBuffRET& reply) {
            if (!Accepted(reply)) return;
            auto& state = ServerData<ExpeditionData>();
            state.offers[reply.islandid()] = OffersIn(reply);
            // The reply brings the whole list of buffs taken, so it replaces the old one instead
            // of adding to it.
            state.buffList.assign(reply.bufflist().begin(), reply.bufflist().end());
            PostReply(MessageDefine::OnAnabasisInstanceAddBuff, reply);
            Tell(MessageDefine::OnAnabasisInstanceAddBuffRefresh);
            Tell(MessageDefine::OnAnabasisInstanceAddBuffMainRefresh);
        },
        "GameMessageDispatcher.OnAnabasisInstanceAddBuffRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceGetAwardRET& reply) {
            if (!Accepted(reply)) return;
            auto& state = ServerData<ExpeditionData>();
            state.awardList.assign(reply.awardlist().begin(), reply.awardlist().end());
            if (reply.rewards().has_normal()) AddReward(reply.rewards().normal());
            PostReply(MessageDefine::OnAnabasisInstanceGetAward, reply);
            Tell(MessageDefine::OnAnabasisInstanceGetAwardRefresh);
            Tell(MessageDefine::OnAnabasisInstanceGetAwardMainRefresh);
            // Comes last, when the chest is marked as claimed and the reward booked. The hook may
            // be unset, and then nothing is shown.
            if (ServerSceneData::showRewards && reply.rewards().has_normal()) ServerSceneData::showRewards(reply.rewards().normal());
        },
        "GameMessageDispatcher.OnAnabasisInstanceGetAwardRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceResetRET& reply) {
            if (!Accepted(reply)) return;
            auto& state = ServerData<ExpeditionData>();
            state.Take(reply);
            // Take has just stored the enemies' hit points from the reply; a new run starts
            // without any, so they are dropped again. The offers go too, since Take doesn't touch
            // them.
            state.monsterBlood.clear();
            state.offers.clear();
            ServerData<ServerBagData>().SetItems(reply.items());
            // The heroes' hit points are kept with the heroes and must be reset there, before
            // listeners draw them.
            ServerData<ServerHeroData>().ResetAnabasisAllHeroBlood();
            PostReply(MessageDefine::OnAnabasisInstanceReset, reply);
            Tell(MessageDefine::OnAnabasisInstanceResetRefresh);
        },
        "GameMessageDispatcher.OnAnabasisInstanceResetRET");
    dispatcher.On(
        [](const GameMessage_GCAnabasisInstanceFightResultRET& reply) {
            // Unlike the other handlers, this one drops a refusal without showing an error.
            if (reply.result() != 0) return;
            ServerData<ExpeditionData>().Take(reply);
            // Enemies' hit points are kept here, those of the player's heroes in ServerHeroData;
            // both are up to date before the event goes out.
            ServerData<ServerHeroData>().UpdataAnabasisInstanceHeroBlood(reply.herobloodlist());
            PostReply(MessageDefine::OnAnabasisInstanceFightResult, reply);
            Tell(MessageDefine::OnGetAnabasisInstanceInfoRefresh, std::make_shared<BoolArg>(false));
        },
        "GameMessageDispatcher.OnAnabasisInstanceFightResultRET");
}

void ExpeditionData::GetAnabasisInstanceInfo() {
    GameMessage_CGGetAnabasisInstanceInfo request;
    request.set_playerguid(ServerDataManager::Instance()->playerData.Guid());
    GameEngine::Send(request, Reply::Needed);
}

void ExpeditionData::AskForBuffs(int island) {
    // Noted before sending, because the reply may come without an island.
    curLand = island;
    GameMessage_CGAnabasisInstanceGetBuff request;
    request.set_islandid(island);
    GameEngine::Send(request, Reply::Needed);
}

void ExpeditionData::TakeBuff(int buff, int island) {
    GameMessage_CGAnabasisInstanceAddBuff request;
    request.set_buffid(buff);
    request.set_islandid(island);
    AskOnce(request);
}

void ExpeditionData::ClaimChest(int chest) {
    GameMessage_CGAnabasisInstanceGetAward request;
    request.set_awardid(chest);
    AskOnce(request);
}

void ExpeditionData::Reset() {
    GameMessage_CGAnabasisInstanceReset request;
    request.set_dummy(0);
    AskOnce(request);
}

void ExpeditionData::Fight(int island, int islandLevel) {
    GameMessage_CGAnabasisInstanceFight request;
    request.set_islandid(island);
    request.set_levelid(islandLevel);
    BattleDoor::Ask(request);
}

std::vector<const AnabasisLevelDataTable*> ExpeditionData::LevelsOf(const AnabasisInstanceDataTable& island) {
    std::vector<const AnabasisLevelDataTable*> levels;
    // Keeps the order of the table, which needn't be that of the levels' order field; whoever
    // wants the first level must search for it. The pointers lead into the table itself.
    for (const AnabasisLevelDataTable& level : Tables::Get<AnabasisInstanceDataSet>().AnabasisLevelList)
        if (level.level_team == island.level_team) levels.push_back(&level);
    return levels;
}

bool ExpeditionData::IsPassed(int islandLevel) const {
    return std::ranges::find(sceneList, islandLevel) != sceneList.end();
}

/// What must be won before is named by its fight, what has been won by its place on the islands.
ExpeditionData::LevelState ExpeditionData::StateOf(const AnabasisLevelDataTable& level) const {
    const LevelInfoData* row = Row(level);
    // Asked before the row is tested, so a passed level stays passed even if the level table lacks
    // it.
    if (IsPassed(level.id)) return LevelState::Passed;
    if (!row) return LevelState::Lock;
    // A level without a predecessor is current only while nothing at all has been passed.
    if (row->Unlock == 0) return sceneList.empty() ? LevelState::Current : LevelState::Lock;
    const auto& all = Tables::Get<AnabasisInstanceDataSet>().AnabasisLevelList;
    // Unlock names a levelid, but passed levels are listed by id, so the predecessor is looked up
    // first. Say id 1 has levelid 501 and this level's Unlock is 501: once 1 is passed, this one
    // is current. An unknown predecessor leaves it locked.
    auto before = std::ranges::find(all, row->Unlock, &AnabasisLevelDataTable::levelid);
    return before != all.end() && IsPassed(before->id) ? LevelState::Current : LevelState::Lock;
}

bool ExpeditionData::IsOpen(const AnabasisInstanceDataTable& island) const {
    auto levels = LevelsOf(island);
    auto first = std::ranges::find(levels, 1, &AnabasisLevelDataTable::order);
    if (first == levels.end() || !Row(**first)) return false;
    // The test for 0 is needed beside StateOf, which reports a first level without a predecessor
    // as locked when other levels are passed but not this one. Its island is open all the same.
    return Row(**first)->Unlock == 0 || StateOf(**first) != LevelState::Lock;
}

ExpeditionData::ChestState ExpeditionData::ChestOf(const AnabasisInstanceDataTable& island) const {
    // Tested first, since a claimed chest still has its level passed and would otherwise look
    // ready to claim.
    if (std::ranges::find(awardList, island.chest1) != awardList.end()) return ChestState::Received;
    return IsPassed(island.unlock) ? ChestState::Unlock : ChestState::Lock;
}

const std::vector<ExpeditionData::Offer>& ExpeditionData::OffersOf(int island) const {
    // Lives as long as the program, so an island without offers can also be answered by reference.
    static const std::vector<Offer> none;
    auto found = offers.find(island);
    return found == offers.end() ? none : found->second;
}

bool ExpeditionData::HasChosen(int island) const {
    // An island whose offers haven't arrived has an empty list and so counts as not chosen.
    return std::ranges::any_of(OffersOf(island), &Offer::chosen);
}

bool ExpeditionData::MayFight(const AnabasisInstanceDataTable& island) const {
    // Islands with a type above 0 need no buff; on the others one must be chosen before the fight.
    return island.type > 0 || HasChosen(island.id);
}

}  // namespace Orvane
