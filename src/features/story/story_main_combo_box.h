#pragma once

#include <vector>

#include "toolkit/combo_box.h"

namespace Orvane {

/// Chooses the difficulty. What is still locked shows it, and so does a box that waits.
class StoryMainComboBox final : public ComboBox {
public:
    struct Tier {
        bool unlock = false, redDot = false;
    };
    std::vector<Tier> tiers;

protected:
    void RenderDropDownList() override;
};

}  // namespace Orvane
