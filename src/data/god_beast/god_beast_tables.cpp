#include "data/god_beast/god_beast_tables.h"

#include "data/hero/hero_tables.h"
#include "protocol/battle_rules.pb.h"
#include "protocol/battle_unit.pb.h"

namespace Orvane {

std::string GodbeastCardData::GetIcon() const {
    const HeroMainTableData* beast = Tables::Get<HeroDataSet>().heroMainlist.Find(godbeastID);
    return beast ? beast->Icon : "";
}

void GodbeastDataSet::GetBattleGodbeastData(int id, GameBattleMsg::BattleGodBeastInfo& info, int selectCore) const {
    const GodbeastTableData* beast = godbeastList.Find(id);
    if (!beast) return;
    info.set_id(id);
    info.set_spmax(beast->spmax);
    info.set_spinit(beast->spinitial);
    for (int recovery : beast->sprecover) info.add_sprecover(recovery);
    const std::vector<int>& cores = beast->godbeastCore;
    if (cores.empty()) return;
    bool there = selectCore >= 1 && selectCore <= static_cast<int>(cores.size());
    info.set_godbeastcore(cores[there ? static_cast<size_t>(selectCore - 1) : 0]);
}

void GodbeastCoreDataSet::GetInitSkillMsg(GameBattleMsg::GameBattle_InitSkill& message) const {
    for (const GodbeastCoreTableData& core : GodbeastCoreList) {
        auto* info = message.add_coreinfos();
        info->set_id(core.id);
        info->set_coreskillid(core.coreSkillID);
    }
}

}  // namespace Orvane
