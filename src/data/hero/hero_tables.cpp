#include "data/hero/hero_tables.h"

#include "data/table.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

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
