#include "widgets/property_item.h"

#include "data/equip/server_equip_data.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/localized_data_tool.h"
#include "toolkit/list.h"

namespace Orvane {

void PropertyItem::Init(const EquipAttr& attr) {
    Init(attr.propertytype, attr.addtype, attr.value);
}

void PropertyItem::Init(int propertytype, int addtype, int value, bool useplus) {
    Get("type")->SetText(LocalizedDataTool::GetEquipAttr(propertytype, addtype));
    if (addtype == 1 || addtype == 2) Get("value")->SetText((useplus ? "+" : "") + std::to_string(value) + (addtype == 1 ? "%" : ""));
}

void PropertyItem::Init(const std::string& name, const std::string& value) {
    Get("type")->SetText(name);
    Get("value")->SetText(value);
}

void ShowQuality(Component& tip, const HeroMainTableData& unit) {
    Ref<Controller> quality = tip.FindController("colorQuality");
    if (quality && unit.colorQuality < quality->PageCount()) quality->SetIndex(unit.colorQuality);
}

void AddProperty(List& list, const std::string& name, const std::string& value) {
    if (auto* line = dynamic_cast<PropertyItem*>(list.AddItemFromPool().Get())) line->Init(name, value);
}

void ShowAttributes(List& basic, List& other, const GameMessage::HeroAttr& attr) {
    basic.RemoveChildrenToPool();
    other.RemoveChildrenToPool();
    for (int place = 1; int attribute = PropertyManageCtrl::AttributeAt(place); ++place)
        AddProperty(place <= 5 ? basic : other, PropertyManageCtrl::GetName(attribute),
                    PropertyManageCtrl::GetHeroAttrValue(attribute, &attr));
}

}  // namespace Orvane
