#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Orvane {

struct Team;

/// What becomes of equipment that has lost its wearer or its place.
enum class OptEquipType { Equip = 0, Destroy = 1, Unequip = 2 };

enum class GachaNum { One = 1, Mult = 2 };

/// Materials that a piece of equipment is fed with.
struct FeedMaterial {
    int id = 0, num = 0;
};

using Guids = std::span<const int64_t>;

// Those that give a bool say whether it has gone out: not while the answer to an earlier one is missing.

bool SendMsgHeroLvUp(int64_t heroGuid, Guids feedHeros, OptEquipType optEquipType);
bool SendMsgHeroStarUp(int64_t heroGuid, Guids feedHeros, OptEquipType optEquipType);
void SendMsgHeroPieceCombine(int heroPieceId);
void SendMsgSetAssistHero(int64_t guid);
/// For the server's statistics: what the player looks at, by the numbers of GameMessage::ClientAction.
void SendClientAction(int heroId, int action);
/// The heroes in the order of the recipe's places.
void SendMsgHeroCombine(int recipe, Guids feedHeros, OptEquipType optEquipType);
bool SendMsgHeroAwake(int64_t guid);
void SendMsgHeroAwakeMaterialSynthesis(int id, int num);
void SendMsgSetLockHero(int64_t guid, bool lock);
void SendEquipFashion(int fashionId, int64_t heroguId, int heroType);
void SendGetFashionList(int heroGroup, int heroType);

void SendMsgRequestChangeLeaderHero(int64_t leaderHeroGuid);
void SendMsgRequestLeaderSacrifice(Guids equipList);
/// Points by property; both lists go together.
void SendMsgRequestLeaderPropertyAdd(std::span<const int> addPropertyList, std::span<const int> addPointList);
void SendMsgRequestLeaderResetProperty();
void SendMsgRequestLeaderFaBaoKaiGuang(int talentId);
void SendMsgRequestChangeLeaderHeroSkill(int initSkill, int newSkill);

void SendMsgGodBeastLevelUp(int slot, int64_t godBeastGuid);
void SendMsgMaterialCombine(int type, int combinNum);
void SendMsgSelectCore(int nIndex, int64_t godBeastGuid);  ///< from 0
void SendMsgSelfGodBeastLevelUp(int64_t godBeastGuid);
void SendMsgOneKeyGodBeastLevelUp(int64_t godBeastGuid);

void SendMsgEquipEquip(int64_t equipId, int64_t heroId, OptEquipType optEquipType);
void SendMsgUnEquipEquip(int64_t equipId, int64_t heroId);
bool SendMsgLevelUpEquip(int64_t equipId, Guids feedEquipList, std::span<const FeedMaterial> feedItems);
void SendMsgSellEquip(Guids equipList);
/// Whatever adds to the bag may have been in it already: then only the server knows what it holds.
void AskForBag();

void SendMsgRequestGacha(int gachaId, GachaNum option);
void SendMsgRequestGachaRecord();
void SendSubmitTeam(const Team& team);
void SendSetMainTeamTag(int tag);

}  // namespace Orvane
