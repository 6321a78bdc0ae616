#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class SpiritAnimalNewMainWindow;

/// What the god beast can do, and below it, when it is open, the beast's next level and what it is fed with.
class BeastGrowth {
public:
    BeastGrowth(SpiritAnimalNewMainWindow& page, Ref<Component> pane);
    void Show(const GodBeast& beast);
    void Open(bool open);
    /// Only the name and the level stay while the player looks at something else.
    void TakeUp(bool small);
    void SetRedDot(bool visible);

private:
    void ShowAttributes(const GodBeast& beast);
    void ShowNextLevel(const GodBeast& beast);
    void OnFeed();

    SpiritAnimalNewMainWindow& page;
    Ref<Component> pane, info, panel;
    bool reminded = false;  ///< its button shines: there is enough for the level
};

}  // namespace Orvane
