/*
 * Shows an item in a slot and, once a finger has stayed for 0.3 seconds, its name and text in a
 * tip beside it, which is hidden when the touch ends.
 */
#include "widgets/battle_item_box.h"

#include "data/localized_data_tool.h"
#include "data/secret_area/secret_area_tables.h"
#include "ui/ui_tool.h"
#include "widgets/holding.h"
#include "widgets/skill_tips.h"

namespace Orvane {

constexpr float pressSeconds = 0.3f;

void BattleItemBox::OnConstruct() {
    Holding::Watch(*this, pressSeconds, [this] { return OnItemTouchBegin(); });
    OnTouchEnd([](EventContext&) { SkillTipTpye1::OnHideTip(); });
}

// Keeps the pointer, not a copy, so the row must live as long as the box uses it. With null, just
// the page changes.
void BattleItemBox::Init(const SecretareaItemTableData* thing) {
    item = thing;
    GetController("type")->SetPage(item ? "item" : "emperty");
    if (!item) return;
    Get("name")->SetText(LocalizedDataTool::GetString(item->secrectitemname));
    Get("icon")->SetIcon(UITool::GetItemIcon(item->secrectitemicon));
}

bool BattleItemBox::OnItemTouchBegin() {
    // An empty slot has nothing to explain, so no tip is made and the answer is false.
    Ref<SkillTipTpye1> tip = item ? SkillTipTpye1::Create() : nullptr;
    if (!tip) return false;
    tip->Init(LocalizedDataTool::GetString(item->secrectitemname), LocalizedDataTool::GetString(item->secrectitemtext));
    tip->ShowBeside(*Get("pos"));
    return true;
}

}  // namespace Orvane
