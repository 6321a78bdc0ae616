/*
 * Turns attributes into lines of name and value for tips and lists. Equipment attributes are
 * worded here from their type and number, while a unit's attributes arrive as finished text and go
 * through ShowProperties.
 */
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
    // With 12 and useplus, addtype 1 gives "+12%" and addtype 2 gives "+12".
    if (addtype == 1 || addtype == 2) Get("value")->SetText((useplus ? "+" : "") + std::to_string(value) + (addtype == 1 ? "%" : ""));
}

void PropertyItem::Init(const std::string& name, const std::string& value) {
    Get("type")->SetText(name);
    Get("value")->SetText(value);
}

void ShowQuality(Component& tip, const HeroMainTableData& unit) {
    Ref<Controller> quality = tip.FindController("colorQuality");
    // A quality for which the layout has no page leaves the frame as it is.
    if (quality && unit.colorQuality < quality->PageCount()) quality->SetIndex(unit.colorQuality);
}

void ShowProperties(List& list, const std::vector<std::pair<std::string, std::string>>& properties) {
    list.Fill(properties, [](PropertyItem& line, const auto& property) { line.Init(property.first, property.second); });
}

void ShowAttributes(List& basic, List& other, const GameMessage::HeroAttr& attr) {
    std::vector<std::pair<std::string, std::string>> first, rest;
    // An attribute of 0 ends the loop. Places 1 to 5 go into the first list, those from 6 on into
    // the second.
    for (int place = 1; int attribute = PropertyManageCtrl::AttributeAt(place); ++place)
        (place <= 5 ? first : rest)
            .emplace_back(PropertyManageCtrl::GetName(attribute), PropertyManageCtrl::GetHeroAttrValue(attribute, &attr));
    ShowProperties(basic, first);
    ShowProperties(other, rest);
}

}  // namespace Orvane
