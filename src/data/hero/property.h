#pragma once

#include <array>
#include <string>
#include <utility>

namespace Orvane {

struct GodbeastExpData;

namespace GameMessage {
class HeroAttr;
}

/// The eight attributes that heroes, god beasts, weapons and enemies share: their names, and their values as texts. An
/// attribute is an AttributesTypeEnum. Rows that have attributes give them all with `AttrList()`.
class PropertyManageCtrl {
public:
    /// The order in which screens list them: they show defence before speed.
    static constexpr std::array Order{1, 2, 4, 3, 5, 6, 7, 8};
    /// The attribute at a place of such a list, from 1; 0 for any other number.
    static int AttributeAt(int place) { return place >= 1 && place <= 8 ? Order[static_cast<size_t>(place - 1)] : 0; }

    static std::string GetName(int attribute);
    /// What a hero has. What equipment adds stands behind a plus, but with critical damage and the effects' rates, where
    /// it is counted in: "120 + 30", "12.5% +3%", "170%".
    static std::string GetHeroAttrValue(int attribute, const GameMessage::HeroAttr* heroAttr);
    /// Such a text as its own part and that of equipment, which may be empty.
    static std::pair<std::string, std::string> SplitHeroPropertyValue(const std::string& text);
    /// Whether a god beast's next level raises what stands at this place.
    static bool Grows(int place, const GodbeastExpData& now, const GodbeastExpData& next);
};

}  // namespace Orvane
