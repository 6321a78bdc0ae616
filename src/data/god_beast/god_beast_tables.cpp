/*
 * Binds the god beast tables' columns to their structs and copies parts of them into messages for
 * the battle. One message describes a single beast with its chosen core; the other lists the skill
 * of each core in the table. The battle can thus find the skill of a core by the id it was given.
 */
#include "data/god_beast/god_beast_tables.h"

#include "data/hero/hero_tables.h"
#include "data/table_binding.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/battle_unit.pb.h"

namespace Orvane {

TABLE_FIELDS(GodbeastTableData, id, energytext, godbeastCore, godbeastEquip, zoom, drawingOffset, overturn, levelMax, whetherOpen,
             unlockprompt, spmax, spinitial, sptext, showSkillID, sprecover)
TABLE_FIELDS(GodbeastEquipmentData, id, godbeastEquipName, godbeastEquipDes, icon, LocationX, LocationY, Property)
TABLE_FIELDS(GodbeastExpData, id, equipID, Level, goldNum, upMaterial_1, upMaterialNum_1, upMaterial_2, upMaterialNum_2, upMaterial_3,
             upMaterialNum_3, upMaterial_4, upMaterialNum_4, addCoreLv, HP, ATK, SPEED, DEF, CRIRATE, criDamage, exceptionRate,
             exceptionResist)
TABLE_FIELDS(GodbeastMaterialData, id, type, title, materialName, materialDes, icon, compMaterial, compMaterialNum, targetMaterial,
             targetMaterialNum, payNum, des)
TABLE_FIELDS(GodbeastExpConfigData, id, expNum)
TABLE_FIELDS(GodbeastCardData, id, godbeastID, des, colorQuality, access, bornLv, bornLvCore_1, bornLvCore_2, bornLvCore_3, bornLvEquip_1,
             bornLvEquip_2, bornLvEquip_3)
TABLE_FIELDS(GodbeastCoreTableData, id, godbeastCoreName, godbeastCoreDes, icon, unLockLv, maxLv, coreSkillID)
TABLE_SET(GodbeastDataSet)
TABLE_SET(GodbeastCoreDataSet)

std::string GodbeastCardData::GetIcon() const {
    // The card has no icon of its own: godbeastID is also the key of the beast's row among the
    // heroes.
    const HeroMainTableData* beast = Tables::Get<HeroDataSet>().heroMainlist.Find(godbeastID);
    return beast ? beast->Icon : "";
}

void GodbeastDataSet::GetBattleGodbeastData(int id, GameBattleMsg::BattleGodBeastInfo& info, int selectCore) const {
    const GodbeastTableData* beast = godbeastList.Find(id);
    // An unknown beast leaves the message untouched, even its id.
    if (!beast) return;
    info.set_id(id);
    info.set_spmax(beast->spmax);
    info.set_spinit(beast->spinitial);
    // These are appended, so the caller should pass a fresh message; filling the same one twice
    // would double the list.
    for (int recovery : beast->sprecover) info.add_sprecover(recovery);
    const std::vector<int>& cores = beast->godbeastCore;
    if (cores.empty()) return;
    // The choice counts from 1. With cores 11, 12 and 13, a choice of 2 sends 12, while 0 or 4
    // falls back to 11.
    bool there = selectCore >= 1 && selectCore <= static_cast<int>(cores.size());
    info.set_godbeastcore(cores[there ? static_cast<size_t>(selectCore - 1) : 0]);
}

void GodbeastCoreDataSet::GetInitSkillMsg(GameBattleMsg::GameBattle_InitSkill& message) const {
    // Sends every row of the table, regardless of which cores are chosen or unlocked.
    for (const GodbeastCoreTableData& core : GodbeastCoreList) {
        auto* info = message.add_coreinfos();
        info->set_id(core.id);
        info->set_coreskillid(core.coreSkillID);
    }
}

}  // namespace Orvane
