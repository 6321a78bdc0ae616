#pragma once

#include "battle/field/avatar.h"
#include "battle/field/battle_field.h"
#include "platform/clip.h"
#include "platform/director.h"

namespace Orvane {

/// Base of clips that act on the unit whose sequence they stand in. Without one they do nothing.
template <class T>
class UnitClip : public ClipKind<T> {
public:
    void OnBuild(SceneObject& owner) override { unit = owner.GetUpward<Avatar>(); }
    /// The sequence has ended, or was cut off: what the clip took is given back. Only called after it has acted.
    virtual void GiveBack() {}
    void OnSequenceStop() override {
        if (std::exchange(acted, false)) GiveBack();
    }

protected:
    Avatar* Unit() const { return unit.Get(); }
    /// None once the unit has left it.
    BattleField* Field() const { return Unit() ? Unit()->field : nullptr; }
    /// True while the sequence stops before its end.
    bool CutOff() const {
        const Director& director = this->GetDirector();
        return director.GetSequence() && director.Time() < director.GetSequence()->Length();
    }
    bool acted = false;

private:
    WeakRef<Avatar> unit;
};

}  // namespace Orvane
