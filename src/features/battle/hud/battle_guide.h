#pragma once

#include <functional>

#include "toolkit/component.h"
#include "toolkit/graph.h"

namespace Orvane {

class ModBattle;

/// Shows newcomers the way: a light on something of the window or on a unit, with a few words. In the first battle of all it
/// leads through one choice, from the great skill to whom it strikes.
class BattleGuide {
public:
    explicit BattleGuide(Component& content);

    /// The first battle: a unit waits for its skill. The guide only insists on one that can be used.
    void ShowSkill(ModBattle& battle, Object& button);
    /// What a tap on a skill chooses: whatever he taps, the guided one. The light goes on to the enemy.
    int OnSkillTap(int index);
    /// Automatic play is new.
    void ShowAuto(Object& button);
    void End();
    /// The light stays on what it shows, wherever that moves.
    void Update();

    static constexpr int guidedSkill = 2;  ///< the third button

private:
    void Point(const char* what, Object& at, const char* transition, std::function<void()> then = nullptr);
    static void CanSelectAimTarget();

    Component& content;
    Ref<Component> guideGroup;
    WeakRef<Object> shown;
    Ref<Graph> posGuidEffect;
    bool isForceClickSkill = false;
};

}  // namespace Orvane
