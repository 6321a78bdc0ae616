#pragma once

#include <string>

#include "toolkit/button.h"

namespace Orvane {

class List;
struct EquipAttr;
struct HeroMainTableData;

namespace GameMessage {
class HeroAttr;
}

/// One line of a list of attributes: a name and a value.
class PropertyItem final : public Label {
public:
    void Init(const EquipAttr& attr);
    /// `addtype` is 1 for a percentage, 2 for a plain number.
    void Init(int propertytype, int addtype, int value, bool useplus = true);
    void Init(const std::string& name, const std::string& value);
};

/// The frame of a unit's tip in the colour of its quality, where the layout has one.
void ShowQuality(Component& tip, const HeroMainTableData& unit);
/// Names and values.
void ShowProperties(List& list, const std::vector<std::pair<std::string, std::string>>& properties);
/// A unit's eight attributes in the order of all screens: five in the first list, three in the second.
void ShowAttributes(List& basic, List& other, const GameMessage::HeroAttr& attr);

}  // namespace Orvane
