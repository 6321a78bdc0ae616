/*
 * Changes order and tint, and asks for a new picture of the scene only when the value differs.
 */
#include "platform/drawable.h"

#include "platform/scene.h"

namespace Orvane {

void Drawable::SetSortingOrder(int order) {
    if (sortingOrder == order) return;
    sortingOrder = order;
    Scene::Redraw();
}

void Drawable::SetTint(Color color) {
    if (tint == color) return;
    tint = color;
    Scene::Redraw();
}

}  // namespace Orvane
