#pragma once

#include "platform/scene_object.h"
#include "platform/tween.h"

namespace Orvane {

class Avatar;

/// Skill points that a unit gains, as lights on their way.
class SpGain {
public:
    SpGain() = default;
    ~SpGain();
    SpGain(const SpGain&) = delete;
    SpGain& operator=(const SpGain&) = delete;

    /// At a turn's start: the light stays with the unit, then OnGodBeastGainSP.
    void OnRoundStart(const Avatar& unit);
    /// By a skill: it flies to the bar, then OnSkillGainSP.
    void OnSkill(const Avatar& unit);

private:
    Ref<SceneObject> addSpObjGod, addSpObj;
    Ref<Tween> staying, flying;  ///< their ends call this
};

}  // namespace Orvane
