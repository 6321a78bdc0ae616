/*
 * Writes a hero's level, experience, attributes and skills into the panes. Both panels go through
 * ShowProgress, which calls ShowAttributes for the values and then adds a grade to the same eight
 * rows; the info panel adds skills and the introduction. Nothing is kept between calls, so a
 * change in the hero appears with the next Show.
 */
#include "hero/hero_info_panel.h"

#include "data/constant_table.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {

void ShowAttributes(Component& pane, const GameMessage::HeroAttr& attributes) {
    for (int place = 1; place <= 8; ++place) {
        int attribute = PropertyManageCtrl::AttributeAt(place);
        auto row = pane.Get<Component>("attr" + std::to_string(place));
        auto [base, equipment] = PropertyManageCtrl::SplitHeroPropertyValue(PropertyManageCtrl::GetHeroAttrValue(attribute, &attributes));
        row->Get("name")->SetText(PropertyManageCtrl::GetName(attribute));
        row->Get("value")->SetText(base);
        // Spaces go before the test for empty, so a bonus of nothing but spaces leaves the field
        // blank instead of a lone "+"; " 120" becomes "+120".
        std::erase(equipment, ' ');
        row->Get("plus")->SetText(equipment.empty() ? "" : "+" + equipment);
    }
}

int PropertyGrade(const HeroMainTableData& hero, int place) {
    const auto& tables = Tables::Get<HeroDataSet>();
    if (tables.heroStarlist.empty()) return -1;
    // Relies on the star table ending with the highest star. The grade is judged at that star's
    // level limit, so it doesn't change as the hero grows.
    const HeroStarTableData& highest = tables.heroStarlist.back();
    const HeroPropertyTableData* best = tables.GetHeroPropertyData(hero.id, highest.id, highest.lvLimit);
    // The grade is looked up by screen place, but the value by attribute number; AttributeAt
    // translates between them.
    return best ? tables.GetPropertyGrade(place, best->AttrList()[static_cast<size_t>(PropertyManageCtrl::AttributeAt(place))]) : -1;
}

namespace {

/// Level, experience, and each attribute with what it will be at the very end.
void ShowProgress(Component& pane, const NormalHero& hero) {
    const auto& tables = Tables::Get<HeroDataSet>();
    const HeroStarTableData* star = tables.heroStarlist.Find(hero.GetStar());
    const HeroExpTableData* level = tables.GetHeroExpData(hero.GetStar(), hero.GetLevel());
    // At level 30 with a limit of 30 the bar is filled as 1 of 1 and its title says so. Without a
    // star row the limit reads 99 and the hero doesn't count as full.
    bool full = star && hero.GetLevel() >= star->lvLimit;
    pane.Get("CurrentValue")->SetText(std::to_string(hero.GetLevel()) + "/" + std::to_string(star ? star->lvLimit : 99));
    auto bar = pane.Get<ProgressBar>("exp");
    bar->SetMax(full || !level ? 1 : level->exp);
    bar->SetValue(full || !level ? 1 : static_cast<double>(hero.GetExp()));
    if (full) bar->Get("title")->SetText(LocalizedDataTool::GetString("FULL_LV"));
    ShowAttributes(pane, hero.Attr());
    for (int place = 1; place <= 8; ++place) {
        static constexpr std::array words{"D", "C", "B", "A", "S"};
        int grade = hero.heroMain ? PropertyGrade(*hero.heroMain, place) : -1;
        auto row = pane.Get<Component>("attr" + std::to_string(place));
        // Grade 0 is "D" and 4 is "S"; -1 or a grade beyond the words leaves the text blank.
        row->Get("grade")->SetText(grade >= 0 && grade < static_cast<int>(words.size()) ? words[static_cast<size_t>(grade)] : "");
        if (grade >= 0) row->GetController("c1")->SetIndex(grade);
    }
}

}  // namespace

void HeroSummaryPanel::Show(const Ref<NormalHero>& hero) {
    ShowProgress(*pane, *hero);
}

HeroInfoPanel::HeroInfoPanel(HeroDevelopWindow& frame, Ref<Component> pane) : DevelopPanel(frame, std::move(pane)) {
    Get<List>("skillList")->OnClickItem([](EventContext& context) {
        if (auto* icon = dynamic_cast<SkillIcon*>(context.item.Get())) icon->ShowSkillMsgTip();
    });
}

void HeroInfoPanel::Show(const Ref<NormalHero>& hero) {
    ShowProgress(*pane, *hero);
    auto skills = Get<List>("skillList");
    // Four slots are tried; the callback returns false where no skill is found.
    skills->Fill(4, [&](SkillIcon& icon, int slot) {
        const ISkill* skill = FindSkill(hero->GetSkillIdByIndex(slot));
        if (skill) icon.Init(skill, hero->SkillLevel(slot));
        return skill != nullptr;
    });
    std::vector<int> gaps = ConstantDataTool::GetListInt("hero_skill_gap");
    // The table holds one gap per number of icons: three icons take gaps[2]. With no icons, or
    // more than the table covers, the gap stays as it was.
    if (auto count = static_cast<size_t>(skills->ChildCount()); count && count <= gaps.size())
        skills->SetGaps({static_cast<float>(gaps[count - 1]), 0});
    Get("intro")->SetText(hero->heroMain ? LocalizedDataTool::GetString(hero->heroMain->intro) : "");
}

}  // namespace Orvane
