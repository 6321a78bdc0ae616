#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"

namespace Orvane {

class SpiritAnimalNewMainWindow;

/// What the god beast can do, and when it is open, the beast's next level and what it takes: food, or materials like a part.
class BeastGrowth {
public:
    BeastGrowth(SpiritAnimalNewMainWindow& page, Ref<Component> pane, bool eats);
    void Show(const GodBeast& beast);
    void Open(bool open);
    /// Only the name and the level stay while the player looks at something else.
    void TakeUp(bool small);
    /// It could eat enough for a level. What grows by materials shows by itself when they are there.
    void SetRedDot(bool visible);

private:
    void ShowDots(bool visible);
    void ShowAttributes(const GodBeast& beast);
    void ShowFood(const GodBeast& beast);
    void OnFeed();

    SpiritAnimalNewMainWindow& page;
    Ref<Component> pane, info, panel;
    const bool eats;
    bool reminded = false;  ///< its button shines: there is enough for the level
};

}  // namespace Orvane
