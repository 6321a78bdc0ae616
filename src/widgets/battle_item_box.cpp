#include "widgets/battle_item_box.h"

#include "data/localized_data_tool.h"
#include "data/secret_area/secret_area_tables.h"
#include "ui/ui_tool.h"
#include "widgets/skill_tips.h"

namespace Orvane {

constexpr float pressSeconds = 0.3f;

void BattleItemBox::Init(const SecretareaItemTableData* thing) {
    item = thing;
    GetController("type")->SetPage(item ? "item" : "emperty");
    press = nullptr;
    if (!item) return;
    Get("name")->SetText(LocalizedDataTool::GetString(item->secrectitemname));
    Get("icon")->SetIcon(UITool::GetItemIcon(item->secrectitemicon));
    press = std::make_unique<LongPress>(
        *this, pressSeconds, 0, [this] { OnItemTouchBegin(); }, [] { SkillTipTpye1::OnHideTip(); });
}

void BattleItemBox::OnItemTouchBegin() {
    Ref<SkillTipTpye1> tip = item ? SkillTipTpye1::Create() : nullptr;
    if (!tip) return;
    tip->Init(LocalizedDataTool::GetString(item->secrectitemname), LocalizedDataTool::GetString(item->secrectitemtext));
    tip->ShowOver(*Get("pos"));
}

}  // namespace Orvane
