#pragma once

#include <string>

#include "toolkit/button.h"
#include "widgets/tip_panel.h"

namespace Orvane {

class ISkill;
class List;

/// A skill in a few words: what it does, how long it rests, what it costs.
class SkillTipTpye1 final : public SharedTip<SkillTipTpye1> {
public:
    static constexpr const char* component = "SkillTipTpye1";
    void Init(const ISkill& skill);
    /// Something else that is used like a skill, such as an item in battle.
    void Init(const std::string& name, const std::string& description);
    static void Show(const ISkill* skill, Object& from);
    /// Beside the thing that it speaks of, above it where there is room.
    void ShowBeside(Object& thing);

private:
    void FitToWords();
};

/// A skill with the line of every level. While it is open, the button that opened it stays selected.
class SkillInfoUI final : public SharedTip<SkillInfoUI> {
public:
    static constexpr const char* component = "SkillInfo";
    /// With `isNew` it celebrates a skill that was just learnt.
    void Init(const ISkill& skill, int level, Button* opener = nullptr, bool isNew = false);
    static void Show(const ISkill* skill, int level, Object& from, bool isNew);

protected:
    void OnClose() override;

private:
    WeakRef<Button> opener;
};

/// What an awakening makes of a skill.
class SkillInfoContrastUI final : public SharedTip<SkillInfoContrastUI> {
public:
    static constexpr const char* component = "SkillInfoContrast";
    void Init(const ISkill& before, const ISkill& after);
};

/// Cool-down and points of a skill, hidden where there are none.
void ShowRestAndCost(Component& tip, const ISkill& skill);
/// The words that say what kind of skill it is.
void ShowTags(List& list, const ISkill& skill);
/// A line for each level from the second on, lit up to `level`.
void ShowSkillLevels(List& lines, const ISkill& skill, int level);

}  // namespace Orvane
