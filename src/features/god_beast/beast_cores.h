#pragma once

#include "data/hero/units.h"
#include "toolkit/list.h"

namespace Orvane {

class ISkill;
class SpiritAnimalNewMainWindow;

/// The core that the god beast takes to battle, and the view in which the player chooses another one and reads of its skills.
class BeastCores {
public:
    BeastCores(SpiritAnimalNewMainWindow& page, Ref<List> icons, Ref<Component> pane);
    void Show(const GodBeast& beast);
    /// With the core in use.
    void Open();

private:
    void ShowCore(int core);
    void ShowPassive(int place);
    void ShowSkill(const ISkill* skill, int level);
    void OnUse();

    SpiritAnimalNewMainWindow& page;
    Ref<List> icons, cores, passives;  ///< the older page has no passive skills
    Ref<Component> detail;
    int shown = 0;  ///< the core whose skill is told; -1 for a passive skill
};

}  // namespace Orvane
