#include "data/skill/skill_table.h"

namespace Orvane {

const ISkill* FindSkill(int skillId) {
    if (const SkillTableData* active = Tables::Get<SkillDataSet>().skillList.Find(skillId)) return active;
    return Tables::Get<PassiveSkillDataSet>().skillList.Find(skillId);
}

SkillKind KindOfSkill(int skillId) {
    const ISkill* skill = FindSkill(skillId);
    return !skill ? SkillKind::None : skill->IsPassiveSkill() ? SkillKind::Passive : SkillKind::Active;
}

}  // namespace Orvane
