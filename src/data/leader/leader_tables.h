#pragma once

#include <array>

#include "data/table.h"

namespace Orvane {

struct LeaderMainTableData {
    int id = 0;                            ///< the leader's row among the heroes
    int unlockscene = 0, unlocklevel = 0;  ///< a level of the player; when 0, a level that must be won
    std::string unlockprompt;              ///< text key
    int maxskill = 0;
    int fabaoid = 0;    ///< the leader's weapon
    int fabaoname = 0;  ///< text id
    std::string fabaospine, fabaopic;
    int fabaomaxlevel = 0, fabaotalentnum = 0;
    int defaultskillid = 0, defaultskillid2 = 0, defaultskillid3 = 0;
    int whetherOpen = 0;  ///< 0: only the owner sees this leader
    std::string talentpic;
};

/// What has to happen before he joins, for the player to read.
std::string UnlockPrompt(const LeaderMainTableData& row);

/// The experience that fills a level of the player.
struct LeaderExpTableData {
    int id = 0, exp = 0;
};

struct LeaderPropertyTableData {
    int id = 0, roleid = 0, level = 0;
    int hp = 0, atk = 0, speed = 0, def = 0, crirate = 0, cridamage = 0, exceptionrate = 0, exceptionresist = 0;
};

/// What a leader's weapon gives at a level, and the experience to pass it.
struct LeaderFabaoProperty {
    int id = 0, fabaoid = 0, level = 0, exp = 0;
    int hp = 0, atk = 0, speed = 0, def = 0, crirate = 0, cridamage = 0, exceptionrate = 0, exceptionresist = 0;

    /// By AttributesTypeEnum; the first is nothing.
    std::array<int, 9> AttrList() const { return {0, hp, atk, speed, def, crirate, cridamage, exceptionrate, exceptionresist}; }
};

/// What the weapon gains from a piece of equipment.
struct LeaderFabaoSacrifice {
    int id = 0, star = 0, quality = 0, exppoint = 0, skillpoint = 0;
};

/// What a leader's property points do, and how many each property takes.
struct LeaderPropertyAdjust {
    int id = 0;  ///< the leader
    int propertyopenlevel = 0, levelupstatepoint = 0;
    int hpplus = 0, maxhppoint = 0, hp_des = 0, atkplus = 0, maxatkpoint = 0, atk_des = 0;
    int speedup = 0, maxspeedup = 0, speedup_des = 0;
    int speeddown = 0, speeddown_des = 0;
    int speeddownadd = 0;  ///< what a point for slowness adds to attack, defence and health
    int maxspeeddown = 0;
    int defplus = 0, maxdefpoint = 0, def_des = 0, crirateplus = 0, maxcriratepoint = 0, crirate_des = 0;
    int cridamageplus = 0, maxcridamagepoint = 0, cridamage_des = 0;
};

/// A node of the tree of talents that a leader's weapon has.
struct LeaderFabaoTalent {
    int id = 0, talentname_des = 0, talentdes = 0;
    std::string talenticon;
    int leaderid = 0, talent_group_id = 0;
    int isstart = 0;  ///< above 0: open from the start; others open with a neighbour
    int basecost = 0, maxpoint = 0;
    int link1 = 0, link2 = 0, link3 = 0, link4 = 0, link5 = 0, link6 = 0;
    int unlocklv = 0;  ///< the level that opens its neighbours
    int isstrength = 0;

    /// Its neighbours.
    std::vector<int> Links() const {
        std::vector<int> all;
        for (int link : {link1, link2, link3, link4, link5, link6})
            if (link) all.push_back(link);
        return all;
    }
};

/// How the price of talents grows with those that a leader has.
struct LeaderFabaoTalentCost {
    int id = 0, minitime = 0, maxtime = 0, cost = 0;
};

/// What opens a leader's skill, and which talents make it stronger.
struct LeaderSkillUnlock {
    int id = 0, leaderid = 0, skillid = 0, skilltype = 0;
    int unlocklevel = 0, unlocktalentgroupid = 0;
    std::vector<int> enhancedtalent;
};

class LeaderMainDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "LeaderMainData";

    Rows<LeaderMainTableData> LeaderMainList{this, "LeaderMainList", &LeaderMainTableData::id};
    Rows<LeaderExpTableData> LeaderExpList{this, "LeaderExpList", &LeaderExpTableData::id};
    Rows<LeaderPropertyTableData> LeaderPropertyList{this, "LeaderPropertyList", &LeaderPropertyTableData::id};
    Rows<LeaderFabaoProperty> LeaderFabaoPropertyList{this, "LeaderFabaoPropertyList", &LeaderFabaoProperty::id};
    Rows<LeaderFabaoSacrifice> LeaderFabaoSacrificeList{this, "LeaderFabaoSacrificeList", &LeaderFabaoSacrifice::id};
    Rows<LeaderPropertyAdjust> LeaderPropertyAdjustList{this, "LeaderPropertyAdjustList", &LeaderPropertyAdjust::id};
    Rows<LeaderFabaoTalent> LeaderFabaoTalentList{this, "LeaderFabaoTalentList", &LeaderFabaoTalent::id};
    Rows<LeaderFabaoTalentCost> LeaderFabaoTalentCostList{this, "LeaderFabaoTalentCostList", &LeaderFabaoTalentCost::id};
    Rows<LeaderSkillUnlock> LeaderSkillUnlockList{this, "LeaderSkillUnlockList", &LeaderSkillUnlock::id};

    int GetLeaderMaxLevel() const { return static_cast<int>(LeaderExpList.size()); }
    const LeaderFabaoProperty* GetLeaderFabaoPropertyData(int fabao, int level) const {
        return LeaderFabaoPropertyList.Find(fabao * 10000 + level);
    }
    const LeaderFabaoSacrifice* GetFaBaoSacrificeByStartAndQuality(int star, int quality) const;
    /// A leader's nodes and skills, in the order of the table.
    std::vector<const LeaderFabaoTalent*> GetLeaderFaBaoList(int leader) const;
    std::vector<const LeaderSkillUnlock*> GetLeaderSkillUnlockList(int leader) const;
    const LeaderSkillUnlock* GetLeaderSkillUnlockBySkillId(int skill) const;
};

}  // namespace Orvane
