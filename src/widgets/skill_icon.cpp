/*
 * Two icons for a skill, one with a level circle and a page by kind, the other with free words.
 * Init stores the skill and level that the tips use later, so it must run before any tip is asked
 * for; a null skill hides the icon.
 */
#include "widgets/skill_icon.h"

#include "data/hero/units.h"
#include "data/skill/skill_table.h"
#include "ui/ui_tool.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/skill_tips.h"

namespace Orvane {

void SkillIcon::Init(const ISkill* newSkill, int newLevel) {
    skill = newSkill;
    level = newLevel;
    SetVisible(skill != nullptr);
    if (!skill) return;
    SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
    Get("Lv")->SetText(level > 0 ? std::to_string(level) : "");
    Get("Circle")->SetVisible(level > 0);
    Ref<Controller> kind = GetController("type");
    // Passive skills take page 0, others the page of their type. A type without a page leaves the
    // controller as it was.
    int page = skill->IsPassiveSkill() ? 0 : skill->GetSkillType();
    if (page >= 0 && page < kind->PageCount()) kind->SetIndex(page);
}

void SkillIcon::ShowSkillTip() {
    SkillTipTpye1::Show(skill, *this);
}

void SkillIcon::ShowSkillMsgTip(bool isNew) {
    SkillInfoUI::Show(skill, level, *this, isNew);
}

void SkillIcon::ShowSkillContrast(const ISkill* before, const ISkill* after) {
    // The tip compares two skills, so nothing opens if either is missing.
    if (Ref<SkillInfoContrastUI> tip = before && after ? SkillInfoContrastUI::Create() : nullptr) {
        tip->Init(*before, *after);
        tip->ShowOver(*this);
    }
}

void SkillIcon::ShowLeaderSkillMsgTip(const Ref<LeaderHero>& leader) {
    if (Ref<LeaderSkillInfoUI> tip = skill && leader ? LeaderSkillInfoUI::Create() : nullptr) {
        tip->Init(*skill, *leader);
        tip->ShowOver(*this);
    }
}

void SkillIconWithLv::Init(const ISkill* newSkill, int newLevel) {
    Init(newSkill, std::to_string(newLevel));
    // After the other Init, which sets the level to 0.
    level = newLevel;
}

void SkillIconWithLv::Init(const ISkill* newSkill, const std::string& words) {
    skill = newSkill;
    // Words needn't be a number, so the tip gets level 0.
    level = 0;
    SetVisible(skill != nullptr);
    if (!skill) return;
    SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
    Get("Lv")->SetText(words);
}

void SkillIconWithLv::ShowSkillTip() {
    SkillTipTpye1::Show(skill, *this);
}

void SkillIconWithLv::ShowSkillMsgTip() {
    SkillInfoUI::Show(skill, level, *this, false);
}

}  // namespace Orvane
