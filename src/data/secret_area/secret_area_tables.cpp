/*
 * Ties the columns of the secret-area tables to the fields of their row structs and answers
 * lookups that need more than a row's id. Once the rows are loaded, OnLoadFinished builds two
 * indexes, rooms by map and position and halidom levels by property, and the lookups below read
 * only those. The indexes hold pointers to the rows, not copies, so the rows must stay where they
 * are for as long as the indexes are used.
 */
#include "data/secret_area/secret_area_tables.h"

#include "data/table_binding.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/secret_area.pb.h"

namespace Orvane {

// The level is pasted into the names: REWARDS(3) becomes level_3_normal_reward to
// level_3_fail_reward, five names. They have to match the fields that SECRET_REWARDS declares in
// the header.
#define REWARDS(level) \
    level_##level##_normal_reward, level_##level##_elite_reward, level_##level##_surprise_reward, level_##level##_boss_reward, \
        level_##level##_fail_reward
// MAPS(2) becomes level_2_resrve_1 to level_2_resrve_3. The spelling is that of the struct's
// fields, so the two can only change together.
#define MAPS(level) level_##level##_resrve_1, level_##level##_resrve_2, level_##level##_resrve_3
#define RACE(kind) \
    race_##kind##_reward_1, race_##kind##_reward_2, race_##kind##_reward_3, race_##kind##_reward_4, race_##kind##_reward_5, \
        race_##kind##_reward_6
// Twelve levels of five rewards and three races of six make 78 names, 82 with the first four.
// Another level has to be added here, in the map group below and in SECRET_LEVELS.
TABLE_FIELDS(SecretareaInfoTableData, id, begintime, endtime, mapgroupid, REWARDS(1), REWARDS(2), REWARDS(3), REWARDS(4), REWARDS(5),
             REWARDS(6), REWARDS(7), REWARDS(8), REWARDS(9), REWARDS(10), REWARDS(11), REWARDS(12), RACE(easy), RACE(hard), RACE(torment))
TABLE_FIELDS(SecretareaMapGroupTableData, id, MAPS(1), MAPS(2), MAPS(3), MAPS(4), MAPS(5), MAPS(6), MAPS(7), MAPS(8), MAPS(9), MAPS(10),
             MAPS(11), MAPS(12))
#undef REWARDS
#undef MAPS
#undef RACE
TABLE_FIELDS(SecretareaMapInfoTableData, id, mapid, positionid, lockroom, roomtype, contentid, background, roommusic, itemlist, blesslist)
TABLE_FIELDS(SecretareaRoomContentTableData, id, roomtype, content_params_1, content_params_2, content_params_3, content_params_4,
             content_params_5, content_params_6, content_params_7, content_params_8, content_params_9, content_params_10, content_shop_item,
             content_shop_halidom)
TABLE_FIELDS(SecretareaEventTableData, id, eventtext, event_npc, option_1_text, option_1_type_1, option_1_params_1, option_1_type_2,
             option_1_params_2, price_1, option_2_text, option_2_type_1, option_2_params_1, option_2_type_2, option_2_params_2, price_2,
             option_3_text, option_3_type_1, option_3_params_1, option_3_type_2, option_3_params_2, price_3)
TABLE_FIELDS(SecretareaExpeditionTableData, id, ecpeditiontext, ecpedition_npc, option_1_text, option_1_type, option_1_params_1,
             option_1_params_2, option_1_params_3, option_2_text, option_2_type, option_2_params_1, option_2_params_2, option_2_params_3,
             option_3_text, option_3_type, option_3_params_1, option_3_params_2, option_3_params_3)
TABLE_FIELDS(SecretareaHalidomAndCurseTableData, id, halidomname, halidomtext, halidomicon, iscurse, position, price, hardlevel, effecttype,
             effectid, effect_params_1, effect_params_2, effect_params_3, propertyid, levelmax, singleexp, goldprice)
TABLE_FIELDS(SecretareaMapResTableData, id, lineid, backid, mapname, bossid)
TABLE_FIELDS(SecretareaItemTableData, id, secrectitemname, secrectitemtext, secrectitemicon, secrectitemskill, bulletid, price)
TABLE_FIELDS(SecretareaHalidomLevelTableData, id, propertyid, level, nextlevelexp, hpfabs, hppercent, atkfabs, atkpercent, deffabs,
             defpercent, speedfabs, exceptionresist)
TABLE_FIELDS(SecretareaHalidomShopTableData, id, keyid, keyqty, rafflegroupid, rafflegroupid_a, rafflegroupid_b)
TABLE_FIELDS(SecretareaHalidomShopDropTableData, id, type, goodsid, rafflegroupid_1, raffleratio_1, rafflegroupid_2, raffleratio_2,
             rafflegroupid_3, raffleratio_3)
TABLE_FIELDS(SecretareaHalidomShopDropGroupTableData, id, type, raffleqty)
TABLE_FIELDS(SecretareaHalidomShopDiscTableData, id, sector_angle_1, sector_goods_1, sector_qty_1, sector_angle_2, sector_goods_2,
             sector_qty_2, sector_angle_3, sector_goods_3, sector_qty_3, sector_angle_4, sector_goods_4, sector_qty_4, sector_angle_5,
             sector_goods_5, sector_qty_5, sector_angle_6, sector_goods_6, sector_qty_6, sector_background)
TABLE_FIELDS(SecretareaMapSymbolData, id, symbolid, backid, description)
TABLE_SET(SecretareaDataSet)

bool SecretareaMapInfoTableData::IsBattle() const {
    // Any room type not named here counts as a room without a fight, so a new kind of enemy room
    // has to join this list.
    return roomtype == GameMessage::SECRETAREA_TYPE_ENEMY_NORMAL || roomtype == GameMessage::SECRETAREA_TYPE_ENEMY_ELITE ||
           roomtype == GameMessage::SECRETAREA_TYPE_ENEMY_BOSS || roomtype == GameMessage::SECRETAREA_TYPE_ENEMY_SURPRISE;
}

// Until this has run, both indexes are empty and their lookups find nothing.
void SecretareaDataSet::OnLoadFinished() {
    // If two rows share a map and a position, the later one takes the place. The inner map keeps
    // the rooms sorted by position, whatever the order of the rows.
    for (const auto& room : SecretareaMapInfoList) roomsByMap[room.mapid][room.positionid] = &room;
    // A level's place comes from the order of the rows, not from their level column, so a
    // property's rows have to stand in ascending order in the table.
    for (const auto& level : SecretareaHalidomLevelList) levelsByProperty[level.propertyid].push_back(&level);
}

// Uses find because operator[] would add an empty map for an unknown number, which a const method
// can't do.
const SecretareaDataSet::Rooms* SecretareaDataSet::GetSecretMapRoomList(int map) const {
    auto found = roomsByMap.find(map);
    return found == roomsByMap.end() ? nullptr : &found->second;
}

const SecretareaHalidomLevelTableData* SecretareaDataSet::GetSecretareaHalidomLevel(int property, int level) const {
    auto found = levelsByProperty.find(property);
    // The property is checked first because found->second can't be read at the end of the map. A
    // property with three rows answers to levels 0, 1 and 2; level 3 and -1 give null.
    if (found == levelsByProperty.end() || level < 0 || static_cast<size_t>(level) >= found->second.size()) return nullptr;
    return found->second[static_cast<size_t>(level)];
}

// Adds to the message without clearing it, so a second call with the same message would list the
// items twice.
void SecretareaDataSet::GetInitSkillMsg(GameBattleMsg::GameBattle_InitSkill& msg) const {
    for (const auto& item : SecretareaItemList) {
        auto& info = *msg.add_iteminfos();
        info.set_id(item.id);
        info.set_skillid(item.secrectitemskill);
    }
}

}  // namespace Orvane
