/*
 * Passes a group's moves and changes of size on to its members, as differences from the place and
 * size last seen. `FitMembers` must have run first: until it sets `fitted`, both handlers do
 * nothing, so that placing the group around its members doesn't shift them.
 */
#include "toolkit/group.h"

namespace Orvane {

void Group::FitMembers() {
    if (fitted) return;
    // Inner groups first, as their size counts in the union below.
    for (const auto& member : members)
        if (auto* inner = dynamic_cast<Group*>(member.Get())) inner->FitMembers();
    if (Width() == 0 && Height() == 0) {
        Rect around;
        for (const auto& member : members)
            if (Object* object = member.Get())
                around = around.Union(
                    {object->TopLeft().x, object->TopLeft().y, std::max(object->Width(), 0.01f), std::max(object->Height(), 0.01f)});
        SetSize(around.width, around.height);
        SetPosition(around.x, around.y);
    }
    lastPosition = Position();
    lastSize = Size();
    fitted = true;
}

void Group::OnSizeChanged() {
    if (!fitted) return;
    Vec2 before = std::exchange(lastSize, Size());
    // A copy, so that members may join or leave during the loop.
    for (const auto& member : std::vector(members))
        if (Object* object = member.Get()) object->ParentResized(before, Size());
}

void Group::OnPositionChanged() {
    if (!fitted) return;
    Vec2 moved = Position() - lastPosition;
    lastPosition = Position();
    for (const auto& member : std::vector(members))
        if (Object* object = member.Get()) object->Shift(moved);
}

}  // namespace Orvane
