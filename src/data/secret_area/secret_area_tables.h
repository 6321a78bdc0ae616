#pragma once

#include <map>
#include <vector>

#include "data/table.h"

namespace Orvane {

namespace GameBattleMsg {
class GameBattle_InitSkill;
}

// Columns that stand in a row once for each level or each race.
#define SECRET_LEVELS(Each) Each(1) Each(2) Each(3) Each(4) Each(5) Each(6) Each(7) Each(8) Each(9) Each(10) Each(11) Each(12)

/// A season: which maps it brings, and what its rooms give.
struct SecretareaInfoTableData {
    int id = 0;
    std::string begintime, endtime;
    int mapgroupid = 0;
#define SECRET_REWARDS(level) \
    int level_##level##_normal_reward = 0, level_##level##_elite_reward = 0, level_##level##_surprise_reward = 0, \
        level_##level##_boss_reward = 0, level_##level##_fail_reward = 0;
    SECRET_LEVELS(SECRET_REWARDS)
#undef SECRET_REWARDS
    int race_easy_reward_1 = 0, race_easy_reward_2 = 0, race_easy_reward_3 = 0, race_easy_reward_4 = 0, race_easy_reward_5 = 0,
        race_easy_reward_6 = 0;
    int race_hard_reward_1 = 0, race_hard_reward_2 = 0, race_hard_reward_3 = 0, race_hard_reward_4 = 0, race_hard_reward_5 = 0,
        race_hard_reward_6 = 0;
    int race_torment_reward_1 = 0, race_torment_reward_2 = 0, race_torment_reward_3 = 0, race_torment_reward_4 = 0,
        race_torment_reward_5 = 0, race_torment_reward_6 = 0;
};

/// The maps that a season's levels choose from.
struct SecretareaMapGroupTableData {
    int id = 0;
#define SECRET_MAPS(level) int level_##level##_resrve_1 = 0, level_##level##_resrve_2 = 0, level_##level##_resrve_3 = 0;
    SECRET_LEVELS(SECRET_MAPS)
#undef SECRET_MAPS
};

#undef SECRET_LEVELS

/// A room of a map.
struct SecretareaMapInfoTableData {
    int id = 0, mapid = 0;
    int positionid = 0;         ///< from 1; the way begins there
    std::vector<int> lockroom;  ///< rooms that lead here
    int roomtype = 0;           ///< GameMessage::SecretAreaRoomType
    int contentid = 0, background = 0;
    std::string roommusic;
    std::vector<int> itemlist, blesslist;

    /// Somebody has to be beaten there.
    bool IsBattle() const;
};

/// What waits in a room, by its kind. In a room with a box, `content_params_2` is the box.
struct SecretareaRoomContentTableData {
    int id = 0, roomtype = 0;
    int content_params_1 = 0, content_params_2 = 0, content_params_3 = 0, content_params_4 = 0, content_params_5 = 0, content_params_6 = 0,
        content_params_7 = 0, content_params_8 = 0, content_params_9 = 0, content_params_10 = 0;
    std::vector<int> content_shop_item, content_shop_halidom;
};

/// Somebody who asks something; an answer without a text isn't offered. Prices below 0 are paid.
struct SecretareaEventTableData {
    int id = 0, eventtext = 0;
    int event_npc = 0;  ///< a hero's id
    int option_1_text = 0, option_1_type_1 = 0, option_1_params_1 = 0, option_1_type_2 = 0, option_1_params_2 = 0, price_1 = 0;
    int option_2_text = 0, option_2_type_1 = 0, option_2_params_1 = 0, option_2_type_2 = 0, option_2_params_2 = 0, price_2 = 0;
    int option_3_text = 0, option_3_type_1 = 0, option_3_params_1 = 0, option_3_type_2 = 0, option_3_params_2 = 0, price_3 = 0;
};

/// Somebody who needs a hero for a while. The third parameter of an answer is what it brings.
struct SecretareaExpeditionTableData {
    int id = 0, ecpeditiontext = 0;
    int ecpedition_npc = 0;  ///< a hero's id
    int option_1_text = 0, option_1_type = 0, option_1_params_1 = 0, option_1_params_2 = 0, option_1_params_3 = 0;
    int option_2_text = 0, option_2_type = 0, option_2_params_1 = 0, option_2_params_2 = 0, option_2_params_3 = 0;
    int option_3_text = 0, option_3_type = 0, option_3_params_1 = 0, option_3_params_2 = 0, option_3_params_3 = 0;

    /// What the answer with this number, from 1, brings; 0 for any other number.
    int RewardOf(int option) const {
        return option == 1 ? option_1_params_3 : option == 2 ? option_2_params_3 : option == 3 ? option_3_params_3 : 0;
    }
};

/// A relic that helps on the way, or a curse of the season.
struct SecretareaHalidomAndCurseTableData {
    int id = 0, halidomname = 0, halidomtext = 0;
    std::string halidomicon;
    int iscurse = 0;
    int position = 0;  ///< the slot it fits into, 1 to 6
    int price = 0, hardlevel = 0;
    int effecttype = 0, effectid = 0, effect_params_1 = 0, effect_params_2 = 0, effect_params_3 = 0;
    int propertyid = 0;  ///< its SecretareaHalidomLevelTableData
    int levelmax = 0;
    int singleexp = 0;  ///< what another copy brings,
    int goldprice = 0;  ///< and what one is worth that teaches nothing any more
};

/// How a map looks, and who rules it.
struct SecretareaMapResTableData {
    int id = 0;
    std::string lineid;  ///< the component with its places
    std::string backid;  ///< its pictures
    int mapname = 0, bossid = 0;
};

/// A thing that is used up in battle.
struct SecretareaItemTableData {
    int id = 0, secrectitemname = 0, secrectitemtext = 0;
    std::string secrectitemicon;
    int secrectitemskill = 0, bulletid = 0, price = 0;
};

/// What a halidom gives at a level, and how many points lead to the next one.
struct SecretareaHalidomLevelTableData {
    int id = 0, propertyid = 0, level = 0, nextlevelexp = 0;
    int hpfabs = 0, hppercent = 0, atkfabs = 0, atkpercent = 0, deffabs = 0, defpercent = 0, speedfabs = 0, exceptionresist = 0;
};

/// What a turn of a wheel costs.
struct SecretareaHalidomShopTableData {
    int id = 0, keyid = 0, keyqty = 0;
    std::vector<int> rafflegroupid, rafflegroupid_a, rafflegroupid_b;
};
struct SecretareaHalidomShopDropTableData {
    int id = 0, type = 0, goodsid = 0;
    int rafflegroupid_1 = 0, raffleratio_1 = 0, rafflegroupid_2 = 0, raffleratio_2 = 0, rafflegroupid_3 = 0, raffleratio_3 = 0;
};
struct SecretareaHalidomShopDropGroupTableData {
    int id = 0, type = 0, raffleqty = 0;
};

/// A wheel: six sectors, each from one angle to another, with a kind of prize and how much of it.
struct SecretareaHalidomShopDiscTableData {
    int id = 0;
    std::vector<int> sector_angle_1, sector_angle_2, sector_angle_3, sector_angle_4, sector_angle_5, sector_angle_6;
    int sector_goods_1 = 0, sector_goods_2 = 0, sector_goods_3 = 0, sector_goods_4 = 0, sector_goods_5 = 0, sector_goods_6 = 0;
    int sector_qty_1 = 0, sector_qty_2 = 0, sector_qty_3 = 0, sector_qty_4 = 0, sector_qty_5 = 0, sector_qty_6 = 0;
    std::string sector_background;
};

/// What a sign on the map means.
struct SecretareaMapSymbolData {
    int id = 0, symbolid = 0;
    std::string backid;
    int description = 0;
};

/// The answer that was chosen of an expedition's row.
struct SelecetParams {
    int selectIndex = 0;  ///< 1 to 3
    int type = 0, params_1 = 0, params_2 = 0, params_3 = 0;
};

class SecretareaDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "SecretareaData";
    using Rooms = std::map<int, const SecretareaMapInfoTableData*>;  ///< by their positions

    Rows<SecretareaInfoTableData> SecretareaInfoList{this, "SecretareaInfoList", &SecretareaInfoTableData::id};
    Rows<SecretareaMapGroupTableData> SecretareaMapGroupList{this, "SecretareaMapGroupList", &SecretareaMapGroupTableData::id};
    Rows<SecretareaMapInfoTableData> SecretareaMapInfoList{this, "SecretareaMapInfoList", &SecretareaMapInfoTableData::id};
    Rows<SecretareaRoomContentTableData> SecretareaRoomContentList{this, "SecretareaRoomContentList", &SecretareaRoomContentTableData::id};
    Rows<SecretareaEventTableData> SecretareaEventList{this, "SecretareaEventList", &SecretareaEventTableData::id};
    Rows<SecretareaExpeditionTableData> SecretareaExpeditionList{this, "SecretareaExpeditionList", &SecretareaExpeditionTableData::id};
    Rows<SecretareaHalidomAndCurseTableData> SecretareaHalidomAndCurseList{this, "SecretareaHalidomAndCurseList",
                                                                           &SecretareaHalidomAndCurseTableData::id};
    Rows<SecretareaMapResTableData> SecretareaMapResList{this, "SecretareaMapResList", &SecretareaMapResTableData::id};
    Rows<SecretareaItemTableData> SecretareaItemList{this, "SecretareaItemList", &SecretareaItemTableData::id};
    Rows<SecretareaHalidomLevelTableData> SecretareaHalidomLevelList{this, "SecretareaHalidomLevelList"};
    Rows<SecretareaHalidomShopTableData> SecretareaHalidomShopList{this, "SecretareaHalidomShopList", &SecretareaHalidomShopTableData::id};
    Rows<SecretareaHalidomShopDropTableData> SecretareaHalidomShopDropList{this, "SecretareaHalidomShopDropList",
                                                                           &SecretareaHalidomShopDropTableData::id};
    Rows<SecretareaHalidomShopDropGroupTableData> SecretareaHalidomShopDropGroupList{this, "SecretareaHalidomShopDropGroupList",
                                                                                     &SecretareaHalidomShopDropGroupTableData::id};
    Rows<SecretareaHalidomShopDiscTableData> SecretareaHalidomShopDiscList{this, "SecretareaHalidomShopDiscList",
                                                                           &SecretareaHalidomShopDiscTableData::id};
    Rows<SecretareaMapSymbolData> SecretareaMapSymbolList{this, "SecretareaMapSymbolList", &SecretareaMapSymbolData::id};

    // Each gives none for what isn't there.
    const SecretareaMapInfoTableData* GetSecretMapInfo(int id) const { return SecretareaMapInfoList.Find(id); }
    const Rooms* GetSecretMapRoomList(int map) const;
    const SecretareaEventTableData* GetSecretEventInfo(int id) const { return SecretareaEventList.Find(id); }
    const SecretareaExpeditionTableData* GetSecretareaExpeditionInfo(int id) const { return SecretareaExpeditionList.Find(id); }
    const SecretareaRoomContentTableData* GetSecretaRoomContent(int id) const { return SecretareaRoomContentList.Find(id); }
    const SecretareaHalidomAndCurseTableData* GetHalidom(int id) const { return SecretareaHalidomAndCurseList.Find(id); }
    const SecretareaMapResTableData* GetMapRes(int id) const { return SecretareaMapResList.Find(id); }
    const SecretareaItemTableData* GetSecretItem(int id) const { return SecretareaItemList.Find(id); }
    /// `level` is the place in the property's list, from 0.
    const SecretareaHalidomLevelTableData* GetSecretareaHalidomLevel(int property, int level) const;
    const SecretareaHalidomShopTableData* GetSecretareaHalidomShop(int id) const { return SecretareaHalidomShopList.Find(id); }
    const SecretareaHalidomShopDropTableData* GetSecretareaHalidomDropShop(int id) const { return SecretareaHalidomShopDropList.Find(id); }
    const SecretareaHalidomShopDropGroupTableData* GetSecretareaHalidomDropShopGroup(int id) const {
        return SecretareaHalidomShopDropGroupList.Find(id);
    }
    const SecretareaHalidomShopDiscTableData* GetSecretareaHalidomDisc(int id) const { return SecretareaHalidomShopDiscList.Find(id); }
    const SecretareaMapSymbolData* GetSecretareaMapSymbolData(int id) const { return SecretareaMapSymbolList.Find(id); }

    /// Tells whoever computes battles which skill each thing has.
    void GetInitSkillMsg(GameBattleMsg::GameBattle_InitSkill& msg) const;

    void OnLoadFinished() override;

private:
    std::map<int, Rooms> roomsByMap;
    std::map<int, std::vector<const SecretareaHalidomLevelTableData*>> levelsByProperty;
};

}  // namespace Orvane
