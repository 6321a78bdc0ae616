/*
 * Binds the leader tables and answers the look-ups that go by something other than a row's id.
 * These walk a list from its start, so a single result is the first match or null, and a list of
 * results keeps the table's order and may be empty. The results point to the set's own rows, so
 * callers neither own nor free them.
 */
#include "data/leader/leader_tables.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/table_binding.h"

namespace Orvane {

TABLE_FIELDS(LeaderMainTableData, id, unlockscene, unlocklevel, unlockprompt, maxskill, fabaoid, fabaoname, fabaospine, fabaopic,
             fabaomaxlevel, fabaotalentnum, defaultskillid, defaultskillid2, defaultskillid3, whetherOpen, talentpic)
TABLE_FIELDS(LeaderExpTableData, id, exp)
TABLE_FIELDS(LeaderPropertyTableData, id, roleid, level, hp, atk, speed, def, crirate, cridamage, exceptionrate, exceptionresist)
TABLE_FIELDS(LeaderFabaoProperty, id, fabaoid, level, exp, hp, atk, speed, def, crirate, cridamage, exceptionrate, exceptionresist)
TABLE_FIELDS(LeaderFabaoSacrifice, id, star, quality, exppoint, skillpoint)
TABLE_FIELDS(LeaderPropertyAdjust, id, propertyopenlevel, levelupstatepoint, hpplus, maxhppoint, hp_des, atkplus, maxatkpoint, atk_des,
             speedup, maxspeedup, speedup_des, speeddown, speeddown_des, speeddownadd, maxspeeddown, defplus, maxdefpoint, def_des,
             crirateplus, maxcriratepoint, crirate_des, cridamageplus, maxcridamagepoint, cridamage_des)
TABLE_FIELDS(LeaderFabaoTalent, id, talentname_des, talentdes, talenticon, leaderid, talent_group_id, isstart, basecost, maxpoint, link1,
             link2, link3, link4, link5, link6, unlocklv, isstrength)
TABLE_FIELDS(LeaderFabaoTalentCost, id, minitime, maxtime, cost)
TABLE_FIELDS(LeaderSkillUnlock, id, leaderid, skillid, skilltype, unlocklevel, unlocktalentgroupid, enhancedtalent)
TABLE_SET(LeaderMainDataSet)

std::string UnlockPrompt(const LeaderMainTableData& row) {
    // A player level takes precedence; the scene is looked up only when unlocklevel is 0.
    const LevelInfoData* stage = row.unlocklevel ? nullptr : Tables::Get<LevelDataSet>().GetLevelInfo(row.unlockscene);
    // The prompt is filled with the stage's chapter text or the level as digits, such as "12" for
    // unlocklevel 12. A scene that isn't found leaves the "0" of unlocklevel.
    return LocalizedDataTool::GetStringWithFormat(row.unlockprompt,
                                                  stage ? LocalizedDataTool::GetString(stage->chapter) : std::to_string(row.unlocklevel));
}

// Star and quality must both match, since neither alone names a row.
const LeaderFabaoSacrifice* LeaderMainDataSet::GetFaBaoSacrificeByStartAndQuality(int star, int quality) const {
    for (const LeaderFabaoSacrifice& row : LeaderFabaoSacrificeList)
        if (row.star == star && row.quality == quality) return &row;
    return nullptr;
}

std::vector<const LeaderFabaoTalent*> LeaderMainDataSet::GetLeaderFaBaoList(int leader) const {
    std::vector<const LeaderFabaoTalent*> nodes;
    for (const LeaderFabaoTalent& node : LeaderFabaoTalentList)
        if (node.leaderid == leader) nodes.push_back(&node);
    return nodes;
}

std::vector<const LeaderSkillUnlock*> LeaderMainDataSet::GetLeaderSkillUnlockList(int leader) const {
    std::vector<const LeaderSkillUnlock*> skills;
    for (const LeaderSkillUnlock& skill : LeaderSkillUnlockList)
        if (skill.leaderid == leader) skills.push_back(&skill);
    return skills;
}

// Searches the skills of all leaders, so the row found also tells through leaderid whose skill it
// is.
const LeaderSkillUnlock* LeaderMainDataSet::GetLeaderSkillUnlockBySkillId(int skill) const {
    for (const LeaderSkillUnlock& row : LeaderSkillUnlockList)
        if (row.skillid == skill) return &row;
    return nullptr;
}

}  // namespace Orvane
