#pragma once

#include <array>

#include "data/item/item.h"
#include "data/table.h"

namespace Orvane {

/// One unit as its player knows it: a hero's form, a leader, a god beast, an enemy, somebody summoned.
struct HeroMainTableData {
    int id = 0;
    int idgroup = 0;                        ///< the same for all forms of one hero
    int awakechange = 0, beforechange = 0;  ///< the form after awakening, and the one before; 0 for none
    int heroType = 0, specialHerotype = 0;  ///< HeroTypeEnum; 2 serves to raise any skill, 3 and 4 give experience
    int hugeunit = 0, isSummon = 0;
    int name = 0;  ///< text id
    std::vector<int> tag;
    int intro = 0;  ///< text id
    int sex = 0, race = 0, faction = 0, colorQuality = 0, bodyType = 0;
    std::string animID;  ///< its figure
    std::string picID, Icon, bigicon;
    std::vector<std::string> voice;
    std::string prefabName;  ///< its unit in battle
    int fashionId = 0;
    float bodyScale = 1;
    int bodyHeight = 0, HPbarOffsetX = 0, HPbarOffsetY = 0, pointoffsetx = 0, pointoffsety = 0;
    float drawingScale = 1;
    std::vector<int> drawingOffset;                          ///< x and y of its figure in a window, or nothing
    int Skill_1 = 0, Skill_2 = 0, Skill_3 = 0, Skill_4 = 0;  ///< skill groups
    int SkillType_1 = 0, SkillType_2 = 0, SkillType_3 = 0, SkillType_4 = 0;
    std::vector<int> HiddenSkill, aiskillpriority;
    int issummoned = 0, isremovebody = 0;

    bool IsAwakened() const { return beforechange != 0; }
    std::array<int, 4> Skills() const { return {Skill_1, Skill_2, Skill_3, Skill_4}; }
};

/// What a hero can do at one star and level, without equipment.
struct HeroPropertyTableData {
    int id = 0, roleID = 0, Star = 0, Level = 0;
    int HP = 0, ATK = 0, SPEED = 0, DEF = 0, CRIRATE = 0, criDamage = 0, exceptionRate = 0, exceptionResist = 0;

    /// By AttributesTypeEnum; the first is nothing.
    std::array<int, 9> AttrList() const { return {0, HP, ATK, SPEED, DEF, CRIRATE, criDamage, exceptionRate, exceptionResist}; }
};

/// The item that stands for a hero in rewards, shops and summonings.
struct HeroCardTableData final : IItem {
    int id = 0, heroID = 0, bornStar = 0, bornLv = 0;
    int bornLvSkill_1 = 0, bornLvSkill_2 = 0, bornLvSkill_3 = 0, bornLvSkill_4 = 0;

    int GetItemId() const override { return id; }
    std::string GetIcon() const override;
    int GetName() const override;
    int GetQuality() const override;
    int HeroId() const override { return heroID; }
};

/// Enough of these pieces combine into a hero.
struct HeroPieceTableData {
    int id = 0, stackNum = 0, needNum = 0, heroCardID = 0;
};

struct HeroExpTableData {
    int id = 0, starLevel = 0, Level = 0;
    int exp = 0;                                             ///< what a hero needs to pass this level
    int MaterialExp = 0;                                     ///< what one gives who is fed to another
    int specialMaterialExp = 0, specialMaterialExpplus = 0;  ///< the same for the two kinds of experience heroes
};

struct HeroStarTableData {
    int id = 0;                                ///< the star
    int lvLimit = 0;                           ///< its highest level
    int strengthenSpend = 0, volvedSpend = 0;  ///< gold for each hero that is fed, and for the next star
};

/// How good a value of an attribute is, from one limit to the other.
struct HeroPropertyClassTableData {
    int id = 0;
    int propertyType = 0;  ///< the attribute's place on the screen
    int grade = 0, lowerLimit = 0, upperLimit = 0;
};

class HeroDataSet final : public TableSet {
public:
    static constexpr std::string_view file = "HeroData";

    Rows<HeroMainTableData> heroMainlist{this, "heroMainlist", &HeroMainTableData::id};
    Rows<HeroPropertyTableData> heroPropertylist{this, "heroPropertylist", &HeroPropertyTableData::id};
    Rows<HeroCardTableData> heroCardlist{this, "heroCardlist", &HeroCardTableData::id};
    Rows<HeroPieceTableData> heroPiecelist{this, "heroPiecelist", &HeroPieceTableData::id};
    Rows<HeroExpTableData> heroExplist{this, "heroExplist", &HeroExpTableData::id};
    Rows<HeroStarTableData> heroStarlist{this, "heroStarlist", &HeroStarTableData::id};  ///< the highest star last
    Rows<HeroPropertyClassTableData> heroPropertyClasslist{this, "heroPropertyClasslist", &HeroPropertyClassTableData::id};

    const HeroMainTableData* GetHeroDataByGroupId(int group) const;
    const HeroPropertyTableData* GetHeroPropertyData(int hero, int star, int level) const {
        return heroPropertylist.Find(hero * 10000 + star * 1000 + level);
    }
    const HeroCardTableData* GetHeroCardDataByHeroId(int hero) const;
    const HeroExpTableData* GetHeroExpData(int star, int level) const { return heroExplist.Find(star * 1000 + level); }
    /// The grade of a value, for an attribute's place on the screen (see PropertyManageCtrl); -1 for none.
    int GetPropertyGrade(int place, int value) const;
    std::vector<int> GetAllSummonedHeroId() const;

    void OnLoadFinished() override;

private:
    std::unordered_map<int, const HeroMainTableData*> byGroup;
    std::unordered_map<int, const HeroCardTableData*> cardByHero;
};

}  // namespace Orvane
