/*
 * Ties the rows of the hero tables to their columns and answers the lookups that a row's own id
 * cannot serve. When the set has loaded, OnLoadFinished builds two indexes, from hero group to
 * hero and from hero to card, and the Get methods read them, so they find nothing before that. A
 * card keeps no icon, name or quality of its own but takes them from the hero it names.
 */
#include "data/hero/hero_tables.h"

#include "data/table.h"
#include "data/table_binding.h"
#include "protocol/shared.pb.h"

namespace Orvane {

TABLE_FIELDS(HeroMainTableData, id, idgroup, awakechange, beforechange, heroType, specialHerotype, hugeunit, isSummon, name, tag, intro,
             sex, race, faction, colorQuality, bodyType, animID, picID, Icon, bigicon, voice, prefabName, fashionId, bodyScale, bodyHeight,
             HPbarOffsetX, HPbarOffsetY, pointoffsetx, pointoffsety, drawingScale, drawingOffset, Skill_1, Skill_2, Skill_3, Skill_4,
             SkillType_1, SkillType_2, SkillType_3, SkillType_4, HiddenSkill, aiskillpriority, issummoned, isremovebody)
TABLE_FIELDS(HeroPropertyTableData, id, roleID, Star, Level, HP, ATK, SPEED, DEF, CRIRATE, criDamage, exceptionRate, exceptionResist)
TABLE_FIELDS(HeroCardTableData, id, heroID, bornStar, bornLv, bornLvSkill_1, bornLvSkill_2, bornLvSkill_3, bornLvSkill_4)
TABLE_FIELDS(HeroPieceTableData, id, stackNum, needNum, heroCardID)
TABLE_FIELDS(HeroExpTableData, id, starLevel, Level, exp, MaterialExp, specialMaterialExp, specialMaterialExpplus)
TABLE_FIELDS(HeroStarTableData, id, lvLimit, strengthenSpend, volvedSpend)
TABLE_FIELDS(HeroPropertyClassTableData, id, propertyType, grade, lowerLimit, upperLimit)
TABLE_SET(HeroDataSet)

namespace {

// Null when the card names a hero without a row; the three getters below then give an empty text
// or 0.
const HeroMainTableData* HeroOf(const HeroCardTableData& card) {
    return Tables::Get<HeroDataSet>().heroMainlist.Find(card.heroID);
}

}  // namespace

std::string HeroCardTableData::GetIcon() const {
    const HeroMainTableData* hero = HeroOf(*this);
    return hero ? hero->Icon : "";
}

int HeroCardTableData::GetName() const {
    const HeroMainTableData* hero = HeroOf(*this);
    return hero ? hero->name : 0;
}

int HeroCardTableData::GetQuality() const {
    const HeroMainTableData* hero = HeroOf(*this);
    return hero ? hero->colorQuality : 0;
}

void HeroDataSet::OnLoadFinished() {
    // try_emplace keeps the first row met, so of several forms in one group the earliest stands
    // for it, and likewise the first card of a hero. The indexes hold pointers into the rows,
    // which therefore have to stay where they are.
    for (const HeroMainTableData& hero : heroMainlist) byGroup.try_emplace(hero.idgroup, &hero);
    for (const HeroCardTableData& card : heroCardlist) cardByHero.try_emplace(card.heroID, &card);
}

const HeroMainTableData* HeroDataSet::GetHeroDataByGroupId(int group) const {
    auto found = byGroup.find(group);
    return found == byGroup.end() ? nullptr : found->second;
}

const HeroCardTableData* HeroDataSet::GetHeroCardDataByHeroId(int hero) const {
    auto found = cardByHero.find(hero);
    return found == cardByHero.end() ? nullptr : found->second;
}

// Both limits belong to the range, and the first fitting row wins: with 0 to 10 before 10 to 20, a
// value of 10 gets the first row's grade. A value between two ranges gives -1.
int HeroDataSet::GetPropertyGrade(int place, int value) const {
    for (const HeroPropertyClassTableData& range : heroPropertyClasslist)
        if (range.propertyType == place && range.lowerLimit <= value && value <= range.upperLimit) return range.grade;
    return -1;
}

std::vector<int> HeroDataSet::GetAllSummonedHeroId() const {
    std::vector<int> ids;
    for (const HeroMainTableData& hero : heroMainlist)
        if (hero.heroType == GameMessage::HERO_TYPE_SUMMONED || hero.issummoned >= 1) ids.push_back(hero.id);
    return ids;
}

}  // namespace Orvane
