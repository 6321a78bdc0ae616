#pragma once

#include "data/hero/units.h"
#include "toolkit/component.h"
#include "toolkit/graph.h"

namespace Orvane {

/// The god beast itself in the middle of its page. It comes closer when the player looks at one of its parts.
class BeastModel {
public:
    explicit BeastModel(Ref<Component> pane);
    /// Another beast steps in; the one that stands there already stays as it is.
    void Show(const GodBeast& beast);
    /// The next one steps in even if it is the same.
    void Forget() { shown = 0; }
    void Rest();
    /// A close-up: "Equip1" to "Equip3" or "Core". Without `move` only the size changes.
    void LookAt(const std::string& view, bool move = true);

private:
    void Move(Vec2 to, float seconds);
    void Grow(Vec2 to, float seconds);

    Ref<Component> pane;
    Ref<Graph> holder;
    const Vec2 place;  ///< as the layout has it; each beast stands a little beside it
    Vec2 restingPlace, restingScale;
    std::string figure;
    bool mirrored = false;
    int64_t shown = 0;
    Ref<Tween> moving, growing;
};

}  // namespace Orvane
