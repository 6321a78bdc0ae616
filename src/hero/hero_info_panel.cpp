/*
 * Shows the chosen hero's level, experience, attributes and skills, all read anew on each Show.
 * The attribute rows are filled by a free function, which works on any pane with the same eight
 * rows. A tap on a skill replaces the hero's introduction with that skill's text until the next
 * Show.
 */
#include "hero/hero_info_panel.h"

#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/localized_data_tool.h"
#include "data/skill/skill_table.h"
#include "hero/hero_develop_window.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "widgets/skill_icon.h"

namespace Orvane {

void ShowAttributes(Component& pane, const GameMessage::HeroAttr& attributes) {
    for (int place = 1; place <= 8; ++place) {
        int attribute = PropertyManageCtrl::AttributeAt(place);
        auto row = pane.Get<Component>("attr" + std::to_string(place));
        // The value comes split into the hero's own part and the part from equipment. An empty
        // second part leaves the field blank, not a lone "+".
        auto [base, equipment] = PropertyManageCtrl::SplitHeroPropertyValue(PropertyManageCtrl::GetHeroAttrValue(attribute, &attributes));
        row->Get("name")->SetText(PropertyManageCtrl::GetName(attribute));
        row->Get("value")->SetText(base);
        row->Get("plus")->SetText(equipment.empty() ? "" : "+" + equipment);
    }
}

HeroInfoPanel::HeroInfoPanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)) {}

void HeroInfoPanel::Show(const Ref<NormalHero>& hero) {
    const auto& tables = Tables::Get<HeroDataSet>();
    const HeroStarTableData* star = tables.heroStarlist.Find(hero->GetStar());
    const HeroExpTableData* level = tables.GetHeroExpData(hero->GetStar(), hero->GetLevel());
    // The cap depends on the stars. If the star row is missing, the hero never counts as full and
    // 99 is shown as the limit.
    bool full = star && hero->GetLevel() >= star->lvLimit;
    Get("level")->SetText(std::to_string(hero->GetLevel()) + "/" + std::to_string(star ? star->lvLimit : 99));
    auto bar = Get<ProgressBar>("exp");
    // At the cap, or without a level row, 1 of 1 draws a full bar and avoids a maximum that has no
    // data behind it.
    bar->SetMax(full || !level ? 1 : level->exp);
    bar->SetValue(full || !level ? 1 : static_cast<double>(hero->GetExp()));
    if (full) bar->Get("title")->SetText(LocalizedDataTool::GetString("FULL_LV"));
    ShowAttributes(*pane, std::as_const(*hero).Attr());
    auto skills = Get<List>("skills");
    skills->RemoveChildrenToPool();
    for (int slot = 0; slot < 4; ++slot) {
        const ISkill* skill = FindSkill(hero->GetSkillIdByIndex(slot));
        // Empty slots leave no gap in the list, but the level still goes by slot: if slot 1 is
        // empty, the second icon gets SkillLevel(2). The tap handler reads the skill from the
        // icon, so the shift does not matter to it.
        if (!skill) continue;
        if (auto* icon = dynamic_cast<SkillIcon*>(skills->AddItemFromPool().Get())) icon->Init(skill, hero->SkillLevel(slot));
    }
    skills->On(UIEvent::ClickItem).Set(EventCallback([this](EventContext& context) {
        auto* icon = dynamic_cast<SkillIcon*>(context.item.Get());
        if (!icon || !icon->Skill()) return;
        Get("skillName")->SetText(LocalizedDataTool::GetString(icon->Skill()->GetName()));
        Get("skillText")->SetText(LocalizedDataTool::GetString(icon->Skill()->GetDes()));
    }));
    Get("skillName")->SetText("");
    Get("skillText")->SetText(hero->heroMain ? LocalizedDataTool::GetString(hero->heroMain->intro) : "");
}

}  // namespace Orvane
