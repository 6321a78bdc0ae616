#pragma once

#include <memory>
#include <vector>

#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/long_press.h"

namespace Orvane {

class Avatar;
class ModBattle;

/// While the battle plays by itself: the player's heroes, and for each the skill that it always uses, or its own choice.
class AutoSkills {
public:
    explicit AutoSkills(Component& content);

    /// Tells the battle what the player chose for these heroes before.
    void InitAutoSkill();
    /// Shows the heads during automatic play, and nothing otherwise.
    void Refresh();
    void Hide();

private:
    void Fill(Button& head, Avatar& unit, bool acts);
    void SelectAutoSkill(Avatar& unit);
    void ShowSkills(Avatar& unit);
    void AddSkill(Avatar& unit, int index);
    void OnClickAutoSkillSelect(int index, int skillId);
    void OnAutoSkillTouchBegin(int skillId);
    void Close();

    Ref<List> autoHeroList, skillList;
    Ref<Component> autoHeroSkill, autoSkillTips;
    Ref<Button> btnAuto;
    std::vector<std::unique_ptr<LongPress>> presses;
    WeakRef<Avatar> curSelectAvatar;  ///< whose skills are shown
    bool autoSkillShow = false;       ///< the tap that ends a long press chooses nothing
};

}  // namespace Orvane
