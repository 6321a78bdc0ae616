/*
 * Shows the main leader's level, attributes, skills and introduction, and sends taps on to other
 * parts of the page. Show() redraws from the leader it is given and keeps no copy; the click
 * handlers ask the page for the leader at the moment of the tap, as he may have changed since.
 * LeaderSkills fills the skill cells and opens their tips, so both pages treat a skill alike.
 * AdjustButton and LockButton take turns: the first leads to the points page, the second names the
 * level that opens it.
 */
#include "leader/leader_role.h"

#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "leader/leader_skills.h"
#include "leader/leader_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"

namespace Orvane {

LeaderRole::LeaderRole(LeaderDevelopWindow& page, Ref<Component> newPane) : LeaderPanel(page, std::move(newPane)) {
    Get<List>("SkillList")->OnClickItem([this](EventContext& context) {
        auto list = Get<List>("SkillList");
        Ref<LeaderHero> leader = this->page.Leader();
        // The cell's position serves as the skill's index, so Show() has to fill the list in the
        // order of GetSkillIdList().
        const ISkill* skill = leader ? FindSkill(leader->GetSkillIdByIndex(list->ChildIndex(context.item.Get()))) : nullptr;
        if (skill) LeaderSkills::Tell(this->page, *skill, *leader, dynamic_cast<Button*>(context.item.Get()));
        else this->page.ShowTab("WeaponButton");  // an empty place is filled there
    });
    Get("AdjustButton")->SetClick([this](EventContext&) { this->page.ContentPane()->GetController("paging")->SetPage("points"); });
    Get("LockButton")->SetClick([this](EventContext&) {
        Ref<LeaderHero> leader = this->page.Leader();
        const LeaderPropertyAdjust* rule =
            leader ? Tables::Get<LeaderMainDataSet>().LeaderPropertyAdjustList.Find(leader->GetConfigId()) : nullptr;
        if (rule) UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat("LEVEL_LIMIT", rule->propertyopenlevel));
    });
}

void LeaderRole::Show(const LeaderHero& leader) {
    const auto& tables = Tables::Get<LeaderMainDataSet>();
    auto level = Get<Component>("LevelComponent");
    const LeaderExpTableData* step = tables.LeaderExpList.Find(leader.GetLevel());
    bool full = leader.GetLevel() >= tables.GetLeaderMaxLevel();
    level->Get("CurrentValue")->SetText(std::to_string(leader.GetLevel()));
    level->Get("MaxValue")->SetText(std::to_string(tables.GetLeaderMaxLevel()));
    auto bar = level->Get<ProgressBar>("n6");
    // At the top level, or when the table lacks the level, there is no next step to measure. 1 of
    // 1 then draws a full bar, and the missing row isn't read.
    bar->SetMax(full || !step ? 1 : step->exp);
    bar->SetValue(full || !step ? 1 : static_cast<double>(leader.GetExp()));
    if (full) bar->Get("title")->SetText(LocalizedDataTool::GetString("FULL_LV"));

    Get<List>("PropertyList")->Fill(PropertyManageCtrl::Order, [&](Component& line, int attribute) {
        auto [base, plus] = PropertyManageCtrl::SplitHeroPropertyValue(PropertyManageCtrl::GetHeroAttrValue(attribute, &leader.Attr()));
        line.Get("title")->SetText(PropertyManageCtrl::GetName(attribute));
        line.Get("BaseProperty")->SetText(base);
        line.Get("plusProperty")->SetText("+" + plus);
        // An extra made of nothing but spaces counts as none.
        line.GetController("property")->SetPage(plus.find_first_not_of(' ') == std::string::npos ? "base" : "plus");
    });
    Get<List>("SkillList")->Fill(leader.GetSkillIdList(), [&](Component& cell, int skill) { LeaderSkills::Fill(cell, skill, leader); });
    Get("intro")->SetText(leader.heroMain ? LocalizedDataTool::GetString(leader.heroMain->intro) : "");

    const LeaderPropertyAdjust* rule = tables.LeaderPropertyAdjustList.Find(leader.GetConfigId());
    // Without a rule nothing is locked. With propertyopenlevel 20, level 19 shows the lock and
    // level 20 the adjust button.
    bool locked = rule && leader.GetLevel() < rule->propertyopenlevel;
    Get("LockButton")->SetVisible(locked);
    Get("AdjustButton")->SetVisible(!locked);
}

void LeaderRole::Leave() {
    Get<List>("SkillList")->ClearSelection();
}

}  // namespace Orvane
