#pragma once

#include "data/table.h"

namespace Orvane {

/// What icons, tips and the battle's buttons read of a skill, active or passive. Names, descriptions and pop-ups are
/// text ids.
class ISkill {
public:
    virtual int GetId() const = 0;
    virtual int GetName() const = 0;
    virtual const std::string& GetIcon() const = 0;
    virtual int GetDes() const = 0;
    virtual int GetBattleDes() const = 0;  ///< the shorter description of the battle's tips
    virtual int GetGainSp() const = 0;     ///< what one use gives; a cost is negative
    virtual int GetCD() const = 0;
    virtual bool IsPassiveSkill() const = 0;
    virtual int GetSkillPop() const = 0;
    virtual int GetSkillGroup() const = 0;
    virtual int GetSkillType() const = 0;
    virtual const std::string& GetActionName() const = 0;

protected:
    ~ISkill() = default;
};

enum class SkillKind { Active = 0, Passive = 1, None = 2 };

/// One level of an active skill. The battle's rules read most of it; see `FillBattleRules`.
struct SkillTableData final : ISkill {
    int id = 0;  ///< group × 100 + level
    int skillType = 0;
    int skillName = 0;
    std::vector<int> skillclassification;
    int skillcondition = 0;
    std::vector<std::string> skillcondition_param;

    int aiskillcondition = 0;
    std::vector<std::string> aiskillcondition_param;
    int aiskilltarget = 0;
    std::vector<std::string> aiskilltarget_param;
    int aiskilltarget_2 = 0;
    std::vector<std::string> aiskilltarget_param_2;
    int focus = 0;

    int skillGroups = 0;
    int skillDes = 0, battlefieldSkillDes = 0, skillPop = 0;
    std::string charName, animName;
    std::string actionName;  ///< its sequence
    std::string iconName;
    int initialCooldown = 0, coolDown = 0;
    int hpState = 0;  ///< usable at or below so many percent of the hit points; negative: at or above 100 less so many
    int gainSp = 0;
    int chooseLogic = 0;  ///< whom the player may choose
    int animTargetPoint = 0;

    int selectArmy_1 = 0, selectLogic_1 = 0;
    std::vector<std::string> selectParams_1;
    std::string effectOps_1_1, effectOps_1_2, effectOps_1_3;
    int selectArmy_2 = 0, selectLogic_2 = 0;
    std::vector<std::string> selectParams_2;
    std::string AtkLogic, AtkLogicParams_1, AtkLogicParams_2, AtkLogicParams_3, AtkLogicParams_4, AtkLogicParams_5, AtkLogicParams_6;
    std::string effectOps_2_1, effectOps_2_2, effectOps_2_3;
    int selectArmy_3 = 0, selectLogic_3 = 0;
    std::vector<std::string> selectParams_3;
    std::string effectOps_3_1, effectOps_3_2, effectOps_3_3;

    int skillTime = 0, extraTime = 0, animTime = 0;
    int boomID_1 = 0, boomSkillID_1 = 0, boomID_2 = 0, boomSkillID_2 = 0, boomID_3 = 0, boomSkillID_3 = 0;

    int GetId() const override { return id; }
    int GetName() const override { return skillName; }
    const std::string& GetIcon() const override { return iconName; }
    int GetDes() const override { return skillDes; }
    int GetBattleDes() const override { return battlefieldSkillDes; }
    int GetGainSp() const override { return gainSp; }
    int GetCD() const override { return coolDown; }
    bool IsPassiveSkill() const override { return false; }
    int GetSkillPop() const override { return skillPop; }
    int GetSkillGroup() const override { return skillGroups; }
    int GetSkillType() const override { return skillType; }
    const std::string& GetActionName() const override { return actionName; }
};

/// What all levels of a skill share, active or passive. Tags are text ids.
struct SkillCatalogTableData {
    int id = 0;  ///< the group
    int maxLevel = 0;
    int tag1 = 0, showtype1 = 0, tag2 = 0, showtype2 = 0;
};

class SkillDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "SkillData";

    Rows<SkillTableData> skillList{this, "skillList", &SkillTableData::id};
    Rows<SkillCatalogTableData> skillCatalogList{this, "skillCatalogList", &SkillCatalogTableData::id};
};

/// One level of a passive skill: it acts by itself, `when` something happens.
struct PassiveSkillTableData final : ISkill {
    int id = 0;
    std::string remark, iconName;
    int skillName = 0;
    std::vector<int> skillclassification;
    int skillDes = 0, battlefieldSkillDes = 0, skillPop = 0;
    int coolDown = 0;
    std::string when;
    std::string effectLogic;
    std::vector<std::string> effectParams;
    std::string effectLogic_2;
    std::vector<std::string> effectParams_2;
    std::string effectLogic_3;
    std::vector<std::string> effectParams_3;
    std::string preconditions_1;
    std::vector<std::string> precondParams_1;
    std::string preconditions_2;
    std::vector<std::string> precondParams_2;
    std::string preconditions_3;
    std::vector<std::string> precondParams_3;
    std::string preconditions_4;
    std::vector<std::string> precondParams_4;
    std::string preconditions_5;
    std::vector<std::string> precondParams_5;
    std::string preconditions_6;
    std::vector<std::string> precondParams_6;
    int effectCount = 0;  ///< times a round
    int mustAlive = 0;
    int upgradeskillvalue = 0, passiveskilltype = 0;
    std::string actionname;  ///< its sequence, if it has one
    int skilltime = 0, initialCooldown = 0;

    int GetId() const override { return id; }
    int GetName() const override { return skillName; }
    const std::string& GetIcon() const override { return iconName; }
    int GetDes() const override { return skillDes; }
    int GetBattleDes() const override { return battlefieldSkillDes; }
    int GetGainSp() const override { return 0; }
    int GetCD() const override { return coolDown; }
    bool IsPassiveSkill() const override { return true; }
    int GetSkillPop() const override { return skillPop; }
    int GetSkillGroup() const override { return 0; }
    int GetSkillType() const override { return passiveskilltype; }
    const std::string& GetActionName() const override { return actionname; }
};

class PassiveSkillDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "PassiveSkillData";

    Rows<PassiveSkillTableData> skillList{this, "skillList", &PassiveSkillTableData::id};
};

/// The active skill with this id, else the passive one, else none.
const ISkill* FindSkill(int skillId);
SkillKind KindOfSkill(int skillId);

/// A skill's id is made of its group and its level; 0 when there is no group.
constexpr int SkillId(int group, int level) {
    return group < 1 ? 0 : group * 100 + level;
}
constexpr int SkillGroup(int skillId) {
    return skillId / 100;
}

}  // namespace Orvane
