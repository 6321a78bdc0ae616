/*
 * Turns the shared attributes into texts for the screen and compares two levels of a god beast.
 * GetHeroAttrValue picks the score by attribute, and the helpers above it write it either as two
 * parts or as one sum. SplitHeroPropertyValue takes such a text apart again at the plus, so the
 * two have to agree on that sign.
 */
#include "data/hero/property.h"

#include <fmt/format.h>

#include "data/god_beast/god_beast_tables.h"
#include "data/localized_data_tool.h"
#include "protocol/shared.pb.h"

namespace Orvane {
namespace {

using namespace GameMessage;

std::string Text(const IntAbilityScore& score) {
    return score.equipval() ? fmt::format("{} + {}", score.baseval(), score.equipval()) : fmt::format("{}", score.baseval());
}

std::string Text(const FloatAbilityScore& score) {
    // Up to seven significant digits and no trailing zeros: 12.5 becomes "12.5%".
    if (!score.equipval()) return fmt::format("{:.7g}%", score.baseval());
    return fmt::format("{:.7g}% +{:.7g}%", score.baseval(), score.equipval());
}

std::string Sum(const FloatAbilityScore& score) {
    return fmt::format("{:.7g}%", score.baseval() + score.equipval());
}

}  // namespace

std::string PropertyManageCtrl::GetName(int attribute) {
    static constexpr std::array keys{"HP_NAME",      "ATK_NAME",       "SPEED_NAME",         "DEF_NAME",
                                     "CRIRATE_NAME", "CRIDAMAGE_NAME", "EXCEPTIONRATE_NAME", "EXCEPTIONRESIST_NAME"};
    // Attributes count from 1 and the keys from 0. AttributeAt gives 0 for a place outside the
    // list, which ends here as an empty name.
    if (attribute < 1 || attribute > 8) return "";
    return LocalizedDataTool::GetString(std::string(keys[static_cast<size_t>(attribute - 1)]));
}

std::string PropertyManageCtrl::GetHeroAttrValue(int attribute, const HeroAttr* heroAttr) {
    if (!heroAttr) return "0";
    switch (attribute) {
        case ATE_MAXHP: return Text(heroAttr->maxhp());
        case ATE_ATTACK: return Text(heroAttr->attack());
        case ATE_SPEED: return Text(heroAttr->speed());
        case ATE_DEFENCE: return Text(heroAttr->defence());
        case ATE_CRIRATE: return Text(heroAttr->crirate());
        case ATE_CRIDAMAGE: return Sum(heroAttr->cridamage());
        case ATE_EXCEPTIONRATE: return Sum(heroAttr->exceptionrate());
        case ATE_EXCEPTIONRESIST: return Sum(heroAttr->exceptionresist());
        default: return "0";
    }
}

std::pair<std::string, std::string> PropertyManageCtrl::SplitHeroPropertyValue(const std::string& text) {
    size_t plus = text.find('+');
    // A text without a plus is all base value. Blanks around the sign stay: "120 + 30" gives "120
    // " and " 30".
    if (plus == std::string::npos) return {text, ""};
    return {text.substr(0, plus), text.substr(plus + 1)};
}

bool PropertyManageCtrl::Grows(int place, const GodbeastExpData& now, const GodbeastExpData& next) {
    // Places follow the screen, not the enum: place 3 is attribute 4. An equal value does not
    // count as growth.
    auto attribute = static_cast<size_t>(AttributeAt(place));
    return next.AttrList()[attribute] > now.AttrList()[attribute];
}

}  // namespace Orvane
