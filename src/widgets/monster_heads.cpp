/*
 * Shows an enemy as a small head and, on request, as a tip with its basic values and skills. The
 * head keeps pointers to the two table rows it was given and hands them to the tip, which draws a
 * head of its own from them. Both rows must therefore outlive the head.
 */
#include "widgets/monster_heads.h"

#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/level/level_table.h"
#include "data/skill/skill_table.h"
#include "platform/log.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/property_item.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/words.h"

namespace Orvane {

Ref<MonsterHead> MonsterHead::Create() {
    return dynamic_cast<MonsterHead*>(Package::CreateObject("CommonTools", "MonsterHead").Get());
}

void MonsterHead::Init(const HeroMainTableData* newHero, const EnemyPropertyData* newProperty, int stars, int level) {
    // A missing row leaves the head as it was. The two pointers are thus set together, and
    // ShowMonsterMsgInfo need test only heroMain.
    if (!newHero || !newProperty) return LogSystem::Error("HeroMainTableData Or EnemyPropertyData is null");
    heroMain = newHero;
    property = newProperty;
    SetIcon(UITool::GetHeroIcon(heroMain->Icon));
    GetController("colorQuality")->SetIndex(heroMain->colorQuality);
    // 0 is a real value here, so only a negative number falls back to the enemy's own: stars 0
    // selects page 0, -1 selects property->star.
    GetController("star")->SetIndex(stars >= 0 ? stars : property->star);
    Get("level")->SetText(std::to_string(level >= 0 ? level : property->level));
    Get("awake")->SetVisible(heroMain->IsAwakened());
    if (auto type = FindController("monsterType")) type->SetPage(property->enemyType == 1 ? "boss" : "normal");
}

void MonsterHead::ShowMonsterMsgInfo() {
    SetSelected(false);
    if (Ref<MonsterInfoUI> tip = heroMain ? MonsterInfoUI::Create() : nullptr) {
        tip->Init(*heroMain, *property);
        tip->ShowOver(*this);
    }
}

void MonsterInfoUI::Init(const HeroMainTableData& heroMain, const EnemyPropertyData& property) {
    Get<MonsterHead>("monsterHead")->Init(&heroMain, &property);
    ShowQuality(*this, heroMain);
    Get("name")->SetText(Describe(heroMain.name));
    std::vector<std::pair<std::string, std::string>> properties;
    // The number of values already added gives the attribute's number: HP comes at size 0 and is
    // named by 1, CRIRATE at size 4 by 5. Reordering the values would put them under wrong names.
    for (const std::string& value : {std::to_string(property.HP), std::to_string(property.ATK), std::to_string(property.SPEED),
                                     std::to_string(property.DEF), std::to_string(property.CRIRATE) + "%"})
        properties.emplace_back(PropertyManageCtrl::GetName(static_cast<int>(properties.size()) + 1), value);
    ShowProperties(*Get<List>("basicPropertyList"), properties);
    Get<List>("skillList")->Fill(heroMain.Skills(), [](SkillIcon& icon, int group) {
        const ISkill* skill = FindSkill(SkillId(group, 1));
        // A group whose skill isn't found is turned down before its icon is touched.
        if (!skill) return false;
        icon.Init(skill, 0);
        icon.SetClick([&icon](EventContext&) { icon.ShowSkillTip(); });
        return true;
    });
}

void MonsterInfoUI::OnClose() {
    SkillTipTpye1::OnHideTip();
}

}  // namespace Orvane
