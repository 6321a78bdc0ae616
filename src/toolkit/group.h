#pragma once

#include "toolkit/object.h"

namespace Orvane {

/// Siblings that belong together. They stay their parent's children; the group hides, moves and fades them.
class Group final : public Object {
public:
    void AddMember(Object* member) { member->SetGroup(this); }
    const std::vector<WeakRef<Object>>& Members() const { return members; }
    /// Takes its place around its members, when the layout gives it none.
    void FitMembers();
    float TotalAlpha() const { return Alpha() * (GetGroup() ? GetGroup()->TotalAlpha() : 1); }

protected:
    void OnPositionChanged() override;
    void OnSizeChanged() override;

private:
    friend class Object;
    std::vector<WeakRef<Object>> members;
    Vec2 lastPosition, lastSize;
    bool fitted = false;
};

}  // namespace Orvane
