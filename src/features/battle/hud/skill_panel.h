#pragma once

#include <array>
#include <functional>
#include <memory>

#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/long_press.h"

namespace Orvane::GameBattleMsg {
class BattleHeroInfo;
}

namespace Orvane {

class ISkill;
class ModBattle;

/// The acting hero's skills. A tap chooses one, and the field marks whom it may strike; a finger that stays tells what it does.
class SkillPanel {
public:
    static constexpr int slots = 4;

    explicit SkillPanel(Component& content);
    /// Shows them while the player may choose, and nothing otherwise.
    void Refresh();
    void Hide();
    bool covered = false;  ///< the player listens to somebody: there is nothing to choose
    /// Another skill has been chosen.
    std::function<void()> onChosen;
    /// What a tap on a button chooses, if somebody guides the player.
    std::function<int(int index)> guided;
    /// The button, if its skill can be used now.
    Button* ReadyButton(int index) const;

private:
    enum class Use { Ready, NotNow, Silent, Forgotten, Passive };
    struct Slot {
        Ref<Button> button;
        std::unique_ptr<LongPress> press;
        int skillId = 0;
        Use use = Use::NotNow;
    };
    bool Fill(Slot& slot, int index, const ModBattle& battle);
    /// False when the team can't pay it.
    bool ShowCost(Component& button, const ISkill& skill, const ModBattle& battle);
    void ShowSelected(int skillId);
    void OnSkillClick(int index);
    void OnSkillTouchBegin(int index);
    void OnSkillTouchEnd();

    std::array<Slot, slots> panel;
    Ref<Component> skillDescribe;
    Ref<Transition> skillshow;
};

/// What a skill does, in the tip panel of a battle's windows.
void ShowSkillTip(Component& tip, const ISkill& skill, const GameBattleMsg::BattleHeroInfo& hero, bool free);
/// How a leader's talents make the skill stronger: a line for each. Nothing for other skills.
std::string LeaderTalents(int skillId, const GameBattleMsg::BattleHeroInfo& hero);
/// What one use takes; a skill that gives points costs less than nothing.
int SkillCost(const ISkill& skill, const ModBattle& battle);

}  // namespace Orvane
