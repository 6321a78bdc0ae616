#pragma once

#include "toolkit/button.h"

namespace Orvane {

class ISkill;

/// A skill with its level.
class SkillIcon final : public Button {
public:
    /// None, or a skill that the tables lack, hides it. Level 0 shows none.
    void Init(const ISkill* skill, int level);
    const ISkill* Skill() const { return skill; }
    int Level() const { return level; }

private:
    const ISkill* skill = nullptr;
    int level = 0;
};

}  // namespace Orvane
