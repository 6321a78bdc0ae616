#pragma once

#include "hero/hero_panel.h"

namespace Orvane {

/// While the player looks for a hero: how far each has come.
class HeroSummaryPanel final : public DevelopPanel {
public:
    using DevelopPanel::DevelopPanel;
    void Show(const Ref<NormalHero>& hero) override;
};

/// All that the hero can do: level, attributes and skills.
class HeroInfoPanel final : public DevelopPanel {
public:
    HeroInfoPanel(HeroDevelopWindow& frame, Ref<Component> pane);
    void Show(const Ref<NormalHero>& hero) override;
};

/// Fills rows "attr1" to "attr8" with a unit's attributes, in the order of the screens.
void ShowAttributes(Component& pane, const GameMessage::HeroAttr& attributes);

/// How good a hero gets in the attribute at this place of the screen, from 0; -1 when the tables don't say.
int PropertyGrade(const HeroMainTableData& hero, int place);

}  // namespace Orvane
