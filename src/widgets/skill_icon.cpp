#include "widgets/skill_icon.h"

#include "data/skill/skill_table.h"
#include "ui/ui_tool.h"

namespace Orvane {

void SkillIcon::Init(const ISkill* newSkill, int newLevel) {
    skill = newSkill;
    level = newLevel;
    SetVisible(skill != nullptr);
    if (!skill) return;
    SetIcon(UITool::GetSkillIcon(skill->GetIcon()));
    Get("Lv")->SetText(level > 0 ? std::to_string(level) : "");
    GetController("type")->SetIndex(skill->IsPassiveSkill() ? 1 : 0);
}

}  // namespace Orvane
