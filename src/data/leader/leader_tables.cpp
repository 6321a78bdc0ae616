#include "data/leader/leader_tables.h"

#include "data/level/level_table.h"
#include "data/localized_data_tool.h"

namespace Orvane {

std::string UnlockPrompt(const LeaderMainTableData& row) {
    const LevelInfoData* stage = row.unlocklevel ? nullptr : Tables::Get<LevelDataSet>().GetLevelInfo(row.unlockscene);
    return LocalizedDataTool::GetStringWithFormat(row.unlockprompt,
                                                  stage ? LocalizedDataTool::GetString(stage->chapter) : std::to_string(row.unlocklevel));
}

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

const LeaderSkillUnlock* LeaderMainDataSet::GetLeaderSkillUnlockBySkillId(int skill) const {
    for (const LeaderSkillUnlock& row : LeaderSkillUnlockList)
        if (row.skillid == skill) return &row;
    return nullptr;
}

}  // namespace Orvane
