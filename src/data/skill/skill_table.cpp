/*
 * Ties the skill rows to their columns and finds a skill by id in either table. Active and passive
 * skills live in separate sets, and `FindSkill` hides that behind `ISkill`; `KindOfSkill` builds
 * on it to tell which of them an id belongs to.
 */
#include "data/skill/skill_table.h"

#include "data/table_binding.h"

namespace Orvane {

// Spelling differs between the two skill types and must match each struct: `skillTime` and
// `actionName` here, `skilltime` and `actionname` for passive skills.
TABLE_FIELDS(SkillTableData, id, skillType, skillName, skillclassification, skillcondition, skillcondition_param, aiskillcondition,
             aiskillcondition_param, aiskilltarget, aiskilltarget_param, aiskilltarget_2, aiskilltarget_param_2, focus, skillGroups,
             skillDes, battlefieldSkillDes, skillPop, charName, animName, actionName, iconName, initialCooldown, coolDown, hpState, gainSp,
             chooseLogic, animTargetPoint, selectArmy_1, selectLogic_1, selectParams_1, effectOps_1_1, effectOps_1_2, effectOps_1_3,
             selectArmy_2, selectLogic_2, selectParams_2, AtkLogic, AtkLogicParams_1, AtkLogicParams_2, AtkLogicParams_3, AtkLogicParams_4,
             AtkLogicParams_5, AtkLogicParams_6, effectOps_2_1, effectOps_2_2, effectOps_2_3, selectArmy_3, selectLogic_3, selectParams_3,
             effectOps_3_1, effectOps_3_2, effectOps_3_3, skillTime, extraTime, animTime, boomID_1, boomSkillID_1, boomID_2, boomSkillID_2,
             boomID_3, boomSkillID_3)
TABLE_FIELDS(SkillCatalogTableData, id, maxLevel, tag1, showtype1, tag2, showtype2)
TABLE_FIELDS(PassiveSkillTableData, id, remark, iconName, skillName, skillclassification, skillDes, battlefieldSkillDes, skillPop, coolDown,
             when, effectLogic, effectParams, effectLogic_2, effectParams_2, effectLogic_3, effectParams_3, preconditions_1,
             precondParams_1, preconditions_2, precondParams_2, preconditions_3, precondParams_3, preconditions_4, precondParams_4,
             preconditions_5, precondParams_5, preconditions_6, precondParams_6, effectCount, mustAlive, upgradeskillvalue,
             passiveskilltype, actionname, skilltime, initialCooldown)
TABLE_SET(SkillDataSet)
TABLE_SET(PassiveSkillDataSet)

const ISkill* FindSkill(int skillId) {
    // Active skills come first, so an id that is in both tables gives the active one. The result
    // points to the table's own row; the caller doesn't own it.
    if (const SkillTableData* active = Tables::Get<SkillDataSet>().skillList.Find(skillId)) return active;
    // An id in neither table ends here as null, so callers must check.
    return Tables::Get<PassiveSkillDataSet>().skillList.Find(skillId);
}

SkillKind KindOfSkill(int skillId) {
    const ISkill* skill = FindSkill(skillId);
    // The null test must come first, as `IsPassiveSkill` is a virtual call on the row that was
    // found.
    return !skill ? SkillKind::None : skill->IsPassiveSkill() ? SkillKind::Passive : SkillKind::Active;
}

}  // namespace Orvane
