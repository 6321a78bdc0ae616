#pragma once

#include <string>

#include "toolkit/button.h"

namespace Orvane {

class ISkill;
class LeaderHero;

/// A skill with its level.
class SkillIcon final : public Button {
public:
    /// None, or a skill that the tables lack, hides it. Level 0 shows none.
    void Init(const ISkill* skill, int level);
    const ISkill* Skill() const { return skill; }
    int Level() const { return level; }

    /// In a few words.
    void ShowSkillTip();
    /// With all its levels, those that are reached marked.
    void ShowSkillMsgTip(bool isNew = false);
    /// Before and after an awakening.
    void ShowSkillContrast(const ISkill* before, const ISkill* after);
    void ShowLeaderSkillMsgTip(const Ref<LeaderHero>& leader);

private:
    const ISkill* skill = nullptr;
    int level = 0;
};

/// The same with a label for the level, which may say anything.
class SkillIconWithLv final : public Button {
public:
    void Init(const ISkill* skill, int level);
    void Init(const ISkill* skill, const std::string& level);
    const ISkill* Skill() const { return skill; }
    void ShowSkillTip();
    void ShowSkillMsgTip();

private:
    const ISkill* skill = nullptr;
    int level = 0;
};

}  // namespace Orvane
