/*
 * Builds and sends the client's requests about heroes, leaders, god beasts, equipment, summoning
 * and teams. Nothing here changes the roster or the bag; that waits for the server's answer. The
 * functions differ in how they send: straight through GameEngine::Send, through AskOnce, or
 * through Raise, which levels and stars share. Where an answer lacks something that its handler
 * needs, the request carries it as an attachment, and the handler must cast it back to exactly the
 * type used here.
 */
#include "data/hero/hero_requests.h"

#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/team/server_team_data.h"
#include "engine/game_engine.h"
#include "engine/question.h"
#include "protocol/account.pb.h"
#include "protocol/commerce.pb.h"
#include "protocol/develop.pb.h"

namespace Orvane {

using namespace GameMessage;

namespace {
template <class Field, class Values>
void Fill(Field* field, const Values& values) {
    // Assign replaces what the field held, so an empty list gives an empty field.
    field->Assign(values.begin(), values.end());
}

/// Levels and stars show their results in the same place, so they are raised one after the other.
bool Raise(const google::protobuf::Message& request) {
    // Static, so there is one Question for the whole run and for both callers. One for each kind
    // of request would let a level-up and a star-up be open together.
    static Question question;
    return question.Ask(request);
}
}  // namespace

// optEquipType says what becomes of the equipment that the fed heroes wear. When the answer comes,
// TakeEquipmentOf goes by the value in the answer, not by this one. The bool is what Raise
// returned.
bool SendMsgHeroLvUp(int64_t heroGuid, Guids feedHeros, Orvane::OptEquipType optEquipType) {
    GameMessage_CGHeroLevelUp request;
    request.set_levelupheroid(heroGuid);
    request.set_optequiptype(static_cast<int>(optEquipType));
    Fill(request.mutable_feedheroes(), feedHeros);
    return Raise(request);
}
bool SendMsgHeroStarUp(int64_t heroGuid, Guids feedHeros, Orvane::OptEquipType optEquipType) {
    GameMessage_CGHeroStarUp request;
    request.set_starupheroid(heroGuid);
    request.set_optequiptype(static_cast<int>(optEquipType));
    Fill(request.mutable_feedheroes(), feedHeros);
    return Raise(request);
}
void SendMsgHeroPieceCombine(int heroPieceId) {
    GameMessage_CGHeroPieceCombine request;
    request.set_combineid(heroPieceId);
    AskOnce(request);
}
void SendMsgSetAssistHero(int64_t guid) {
    GameMessage_CGChangeAssistHero request;
    request.set_heroguid(guid);
    GameEngine::Send(request);
}
// Uses AskOnce and not Raise, so it doesn't share the Question of levels and stars. Its answer
// still goes through TakeEquipmentOf, as theirs do.
void SendMsgHeroCombine(int recipe, Guids feedHeros, Orvane::OptEquipType optEquipType) {
    GameMessage_CGReqCombineHero request;
    request.set_combineid(recipe);
    request.set_optequiptype(static_cast<int>(optEquipType));
    Fill(request.mutable_feedheroes(), feedHeros);
    AskOnce(request);
}
// `action` has to be the number of a ClientAction; the cast doesn't check it.
void SendClientAction(int heroId, int action) {
    GameMessage_CGClientAction request;
    request.set_action(static_cast<ClientAction>(action));
    request.set_param(heroId);
    GameEngine::Send(request);
}
bool SendMsgHeroAwake(int64_t guid) {
    GameMessage_CGHeroAwake request;
    request.set_heroguid(guid);
    return AskOnce(request);
}
void SendMsgHeroAwakeMaterialSynthesis(int id, int num) {
    GameMessage_CGHeroAwakeMaterialSynthesis request;
    request.set_synthesisid(id);
    request.set_num(num);
    AskOnce(request);
}
// Only asks. The hero in the roster keeps its old lock until OnHeroLock stores the answer.
void SendMsgSetLockHero(int64_t guid, bool lock) {
    GameMessage_CGLockHero request;
    request.set_heroguid(guid);
    request.set_opttype(lock);
    GameEngine::Send(request);
}
// The guid travels twice: in the request for the server, and as an attachment for the handler,
// which finds the wearer by it and sets the fashion.
void SendEquipFashion(int fashionId, int64_t heroguId, int heroType) {
    GameMessage_CGEquipFashion request;
    request.set_fashionid(fashionId);
    request.set_heroguid(heroguId);
    request.set_herotype(heroType);
    // The answer doesn't say who wears it.
    AskOnce(request, std::make_shared<int64_t>(heroguId));
}
// The field is called heroid but gets the hero's group here, not the guid of a unit.
void SendGetFashionList(int heroGroup, int heroType) {
    GameMessage_CGGetFashionList request;
    request.set_heroid(heroGroup);
    request.set_herotype(heroType);
    GameEngine::Send(request, Reply::Needed);
}

void SendMsgRequestChangeLeaderHero(int64_t leaderHeroGuid) {
    GameMessage_CGChangeLeader request;
    request.set_leaderguid(leaderHeroGuid);
    GameEngine::Send(request);
}
void SendMsgRequestLeaderSacrifice(Guids equipList) {
    GameMessage_CGSacrificeLeader request;
    Fill(request.mutable_equipguid(), equipList);
    AskOnce(request);
}
void SendMsgRequestLeaderPropertyAdd(std::span<const int> addPropertyList, std::span<const int> addPointList) {
    GameMessage_CGLeaderPropertyAdjust request;
    // Pairs the lists by position and stops at the shorter one: properties {1, 2, 3} with points
    // {5, 4} send 1 with 5 and 2 with 4, and the 3 is dropped. Two empty lists still send a
    // request, with no entries.
    for (size_t i = 0; i < std::min(addPropertyList.size(), addPointList.size()); ++i) {
        auto* point = request.add_adjustdata();
        point->set_propertytype(addPropertyList[i]);
        point->set_addvalue(addPointList[i]);
    }
    AskOnce(request);
}
void SendMsgRequestLeaderResetProperty() {
    GameMessage_CGLeaderResetProperty request;
    request.set_dummy(1);
    AskOnce(request);
}
void SendMsgRequestLeaderFaBaoKaiGuang(int talentId) {
    GameMessage_CGLeaderTalentKaiGuang request;
    request.set_talentid(talentId);
    AskOnce(request);
}
void SendMsgRequestChangeLeaderHeroSkill(int initSkill, int newSkill) {
    GameMessage_CGLeaderChangeSkill request;
    request.set_sourceskillid(initSkill);
    request.set_targetskillid(newSkill);
    GameEngine::Send(request);
}

// The slot is sent just as it is given, unlike the index in SendMsgSelectCore.
void SendMsgGodBeastLevelUp(int slot, int64_t godBeastGuid) {
    GameMessage_CGGodBeastLevelUp request;
    request.set_godbeastguid(godBeastGuid);
    request.set_equipslot(slot);
    AskOnce(request);
}
void SendMsgMaterialCombine(int type, int combinNum) {
    GameMessage_CGGodBeastMaterialCombine request;
    request.set_combinetype(type);
    request.set_combinenum(combinNum);
    AskOnce(request, std::make_shared<int>(type));  // the answer doesn't tell the recipe
}
void SendMsgSelectCore(int nIndex, int64_t godBeastGuid) {
    GameMessage_CGSelectCore request;
    // Callers count cores from 0 and the request counts from 1: index 0 is sent as 1, index 2 as
    // 3.
    request.set_coreid(nIndex + 1);
    request.set_godbeastguid(godBeastGuid);
    GameEngine::Send(request);
}
void SendMsgSelfGodBeastLevelUp(int64_t godBeastGuid) {
    GameMessage_CGAddGodBeastExp request;
    request.set_godbeastguid(godBeastGuid);
    AskOnce(request);
}
void SendMsgOneKeyGodBeastLevelUp(int64_t godBeastGuid) {
    GameMessage_CGOneKeyGodBeastEquipLevelUp request;
    request.set_godbeastguid(godBeastGuid);
    AskOnce(request);
}

// The answer comes to OnEquip, which changes the bag and the hero; until then both show the old
// state.
void SendMsgEquipEquip(int64_t equipId, int64_t heroId, Orvane::OptEquipType optEquipType) {
    GameMessage_CGEquipEquip request;
    request.set_equip_guid(equipId);
    request.set_hero_guid(heroId);
    request.set_optequiptype(static_cast<int>(optEquipType));
    GameEngine::Send(request);
}
void SendMsgUnEquipEquip(int64_t equipId, int64_t heroId) {
    GameMessage_CGUnEquipEquip request;
    request.set_equip_guid(equipId);
    request.set_hero_guid(heroId);
    GameEngine::Send(request);
}
// Takes two kinds of food: other pieces by guid, and materials by id and amount. Either list may
// be empty. OnLevelUpEquip removes the pieces that the answer names, not those listed here.
bool SendMsgLevelUpEquip(int64_t equipId, Guids feedEquipList, std::span<const FeedMaterial> feedItems) {
    GameMessage_CGLevelUpEquip request;
    request.set_equip_guid(equipId);
    Fill(request.mutable_feedequips(), feedEquipList);
    for (const FeedMaterial& material : feedItems) {
        auto* fed = request.add_feeditems();
        fed->set_id(material.id);
        fed->set_num(material.num);
    }
    return AskOnce(request);
}
void SendMsgSellEquip(Guids equipList) {
    GameMessage_CGSellEquip request;
    Fill(request.mutable_equip_guid(), equipList);
    AskOnce(request);
}

void AskForBag() {
    GameMessage_CGFetchBag request;
    // The guid is read from the player data, so ServerDataManager must exist before this is
    // called.
    request.set_playerguid(ServerDataManager::Instance()->playerData.Guid());
    GameEngine::Send(request, Reply::None);
}

void SendMsgRequestGacha(int gachaId, GachaNum option) {
    GameMessage_CGRequestGacha request;
    request.set_gachaid(gachaId);
    request.set_opt(static_cast<int>(option));
    // Who is new is seen by what there was before.
    AskOnce(request, std::make_shared<std::vector<int>>(ServerData<ServerHeroData>().GetCollectHeroList()));
}
void SendMsgRequestGachaRecord() {
    GameEngine::Send(GameMessage_CGRequestGachaRecord(), Reply::Needed);
}
// A team with tag 0 is sent with Reply::None, one with tag 1 with Reply::Expected.
void SendSubmitTeam(const Team& team) {
    GameMessage_CGSubmitTeam request;
    *request.mutable_team_info() = team.Info();
    // One without a number is for the next fight only, and not answered.
    GameEngine::Send(request, static_cast<int>(team.tag) == 0 ? Reply::None : Reply::Expected);
}
// Sends the number alone, without the team that belongs to it.
void SendSetMainTeamTag(int tag) {
    GameMessage_CGSetMainTeamTag request;
    request.set_tag(tag);
    GameEngine::Send(request);
}

}  // namespace Orvane
