/*
 * Draws one place of equipment in one of three states: a piece, a material, or empty. Init sets
 * every part of the picture for all three, since lists reuse their items and anything left out
 * would show the previous content. It also takes off both marks, so SetMultSelect and SetNew must
 * be called after it.
 */
#include "widgets/equip_item.h"

#include "data/equip/equip_tables.h"
#include "data/item/items.h"
#include "toolkit/image.h"
#include "toolkit/package.h"
#include "ui/ui_tool.h"

namespace Orvane {

Ref<EquipItem> EquipItem::Create() {
    return dynamic_cast<EquipItem*>(Package::CreateObject("ui://CommonTools/EquipItem").Get());
}

void EquipItem::Init(const Ref<ServerEquipData>& newEquip, bool showHero) {
    equip = newEquip;
    bool piece = equip && !equip->isMateri;
    GetController("position")->SetPage(piece ? "normal" : equip ? "material" : "empty");
    SetMultSelect(false);
    SetNew(false);
    // Materials have their picture and quality in the item tables; if there is no row, both fall
    // back to none and 0.
    const IItem* material = equip && equip->isMateri ? ItemSetMsgCtrl::GetItemTableData(equip->id) : nullptr;
    SetIcon(piece && equip->mainData ? UITool::GetEquipIcon(equip->mainData->icon)
            : material               ? UITool::GetItemIcon(material->GetIcon())
                                     : "");
    GetController("colorQuality")->SetIndex(piece ? equip->ColorQuality() : material ? material->GetQuality() : 0);
    GetController("star")->SetIndex(piece ? equip->star : 0);
    bool level = piece && equip->level > 0;
    Get("levelBg")->SetVisible(level);
    Get("level")->SetText(level ? "+" + std::to_string(equip->level) : "");
    // The suit's picture is named by its id plus 100, so suit 3 has "103".
    Get<Image>("equiTips")->SetIcon(piece && equip->suitId ? UITool::GetEquipIcon(std::to_string(equip->suitId + 100)) : "");
    // An empty name stands for no wearer, also when the caller doesn't want to see him.
    std::string wearer = piece && showHero ? equip->GetEquipedHeroIcon() : "";
    GetController("state")->SetPage(wearer.empty() ? "noequipe" : "equiped");
    Get("headIcon")->SetVisible(!wearer.empty());
    Get("headIcon")->SetIcon(wearer.empty() ? "" : UITool::GetHeroIcon(wearer));
}

void EquipItem::SetMultSelect(bool chosen) {
    Get("multSelect")->SetVisible(chosen);
}
void EquipItem::SetNew(bool isNew) {
    Get("new")->SetVisible(isNew);
}

}  // namespace Orvane
