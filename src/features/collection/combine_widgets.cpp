/*
 * Draws the hero cards of the combination pages and finds out which of the player's heroes can
 * serve as material. The Init() variants of CmptCombineItem all end in Show(), which makes up a
 * hero from kind, star and level, so a card needs no hero in the roster. MaterialsFor() wraps the
 * owned heroes of a kind in MetarialHero, which notes the first obstacle, and CmptMaterialCard
 * shows the outcome.
 */
#include "collection/combine_widgets.h"

#include <algorithm>
#include <numeric>
#include <tuple>

#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/client_item_data.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "data/team/server_team_data.h"
#include "platform/log.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "widgets/hero_heads.h"
#include "widgets/item_icons.h"
#include "widgets/skill_icon.h"
#include "widgets/tips.h"
#include "widgets/words.h"

namespace Orvane {

// The handler is set once and looks at tip and data when the tap comes. Reset() clears data, so an
// empty place stays silent.
void CmptCombineItem::OnConstruct() {
    OnClick([this](EventContext&) {
        if (tip && data) Tips::ShowHeroAndCardTip(data);
    });
}

void CmptCombineItem::Show(int hero, int star, int level, bool owned, bool showTip) {
    GameMessage::HeroInfo info;
    info.set_config_id(hero);
    info.set_star_level(star);
    info.set_level(level);
    data = new HeroItemData(ItemBriefInfo::Create(hero, 1), info);
    tip = showTip;
    Get<IconHeroCard>("heroCard")->Init(data, true, false);
    for (const char* state : {"button", "need"}) GetController(state)->SetIndex(1);
    GetController("possess")->SetIndex(owned);
}

void CmptCombineItem::Init(const HeroCombineTableData& recipe, bool showTip) {
    Show(recipe.targethero_id, recipe.targethero_star, recipe.targethero_level, true, showTip);
}
void CmptCombineItem::Init(const NormalHero& hero) {
    Show(hero.GetConfigId(), hero.GetStar(), hero.GetLevel(), true, false);
}
// SampleCardData lists the level before the star, Show() takes the star first. Both are plain
// numbers, so the compiler wouldn't notice if they were swapped.
void CmptCombineItem::Init(const SampleCardData& sample, bool showTip) {
    Show(sample.cardId, sample.cardStar, sample.cardLevel, sample.userhave, showTip);
}

void CmptCombineItem::Reset() {
    data = nullptr;
    for (const char* state : {"button", "need", "possess"}) GetController(state)->SetIndex(0);
}

// "hero01" is the target and "hero02" to "hero05" are its materials. A recipe with two materials
// fills "hero02" and "hero03" and resets the other two, which could still show an earlier recipe.
// Without a target or a recipe there are no materials, and "state" goes to 0.
void CmptComposeGroup::Init(const SampleCardData* target, const HeroCombineTableData* recipe) {
    auto materials = target && recipe ? recipe->Materials() : std::vector<HeroCombineTableData::Material>{};
    GetController("state")->SetIndex(materials.empty() ? 0 : 1);
    auto slot = [&](size_t place) { return Get<CmptCombineItem>("hero0" + std::to_string(place)); };
    if (target) slot(1)->Init(*target, true);
    else slot(1)->Reset();
    for (size_t i = 0; i < 4; ++i) {
        if (i < materials.size())
            slot(i + 2)->Init(SampleCardData{materials[i].hero, materials[i].level, materials[i].star, HaveHero(materials[i].hero)}, true);
        else slot(i + 2)->Reset();
    }
}

bool HaveHero(int hero) {
    return std::ranges::any_of(ServerData<ServerHeroData>().GetNormalHeroList(),
                               [hero](const auto& one) { return one->GetConfigId() == hero; });
}

// Only the first obstacle is kept, so the order decides what the player reads: a locked hero with
// too few stars is reported as locked. If nothing applies, reason stays null, and that alone makes
// him suitable.
MetarialHero::MetarialHero(const Ref<NormalHero>& hero, const HeroCombineTableData::Material& need) : data(hero) {
    const auto& levels = hero->Info().skill_levels();
    levelsum = std::accumulate(levels.begin(), levels.end(), 0);
    const Team* defence = ServerData<ServerTeamData>().GetTeamInfoByTag(TeamTag::PvcDefense);
    if (hero->IsAssistHero()) reason = "ASSIST_HERO_NOT_DESTRUCTION";
    else if (defence && std::ranges::find(defence->heroes, hero->GetGUID()) != defence->heroes.end()) reason = "PVC_HERO_NOT_DESTRUCTION";
    else if (hero->IsLocked()) reason = "HERO_LOCK";
    else if (hero->GetStar() < need.star) reason = "COMPOSITE_HERO_STAR_NOENOUGH";
    else if (hero->GetLevel() < need.level) reason = "COMPOSITE_HERO_LEVEL_NOENOUGH";
}

std::vector<MetarialHero> MaterialsFor(const HeroCombineTableData::Material& need) {
    std::vector<MetarialHero> heroes;
    for (const Ref<NormalHero>& hero : ServerData<ServerHeroData>().GetNormalHeroList())
        if (hero->GetConfigId() == need.hero) heroes.emplace_back(hero, need);
    // False sorts before true, so suitable heroes lead; then the lower sum of skill levels wins,
    // then the lower level. Suitable heroes with sums 7 and 4 and an unsuitable one with 2 come
    // out as 4, 7, 2. Equals keep the order of the roster.
    std::ranges::stable_sort(heroes, {},
                             [](const MetarialHero& hero) { return std::tuple(!hero.IsSuitable(), hero.levelsum, hero.data->GetLevel()); });
    return heroes;
}

void CmptMaterialCard::Init(const MetarialHero& hero) {
    const HeroMainTableData* row = hero.data->heroMain;
    Get<HeroHead>("heroHead")->Init(hero.data);
    Get("heroName")->SetText(row ? Describe(row->name) : "");
    // Quality 3 shows page 4, while 4, 5 and 6 show 0, 1 and 2. Lower qualities, those beyond the
    // array and a hero without a table row get -1.
    constexpr int rarity[] = {-1, -1, -1, 4, 0, 1, 2};  // by quality
    int quality = row ? row->colorQuality : 0;
    GetController("rare")->SetIndex(quality >= 0 && quality < static_cast<int>(std::size(rarity)) ? rarity[quality] : -1);
    GetController("possess")->SetIndex(hero.IsSuitable());
    Get<List>("skillList")->Fill(4, [&hero](SkillIconWithLv& icon, int slot) {
        int id = hero.data->GetSkillIdByIndex(slot);
        if (!id) return false;
        const ISkill* skill = FindSkill(id);
        if (!skill) LogSystem::Error("Get Skill null!");
        icon.Init(skill, hero.data->SkillLevel(slot));
        icon.SetClick([&icon](EventContext&) { icon.ShowSkillTip(); });
        return true;
    });
}

}  // namespace Orvane
