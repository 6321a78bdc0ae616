#pragma once

#include "platform/behaviour.h"
#include "platform/canvas.h"

namespace Orvane {

/// How a drawable comes to the screen. `transform` leads from its object's space (y up) to the screen.
struct DrawPlace {
    Affine transform;
    float alpha = 1;
    bool gray = false;
};

/// A behaviour with a picture. The whole scene is one pile: higher orders lie on top, equal ones by depth.
class Drawable : public Behaviour {
public:
    virtual void Draw(Canvas& canvas, const DrawPlace& place) = 0;

    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);
    /// Multiplies its own colours.
    Color Tint() const { return tint; }
    void SetTint(Color color);

    FIELDS(sortingOrder, tint)

protected:
    int sortingOrder = 0;
    Color tint;
};

}  // namespace Orvane
