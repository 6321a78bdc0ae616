#pragma once

#include "toolkit/list.h"
#include "ui/smart_res_window.h"

namespace Orvane {

class Avatar;
class SkillIcon;

/// All about one unit of the battle: who it is, what its skills do, and what lies on it, as it was when the window opened.
class BattleBuffInfoWindow final : public EnforceWindow {
public:
    EnforceWindowPage SelfPage() const override { return EnforceWindowPage::BattleBuffInfoWindow; }
    /// `AvatarArgs`: the unit, and the skill to explain first.
    void SetData(EventArgs* args) override;

protected:
    void OnInit() override;

private:
    void OnCloseButton() { CloseSelf(); }
    void InitHeroInfo(const Avatar& avatar);
    void InitHeroSkill(const Avatar& avatar, int selectSkill);
    void InitHeroBuff(const Avatar& avatar);
    void ChangeShowMsg(EventContext& context);
    void ShowSkill(SkillIcon& icon);

    Ref<Component> littleHeroIcon, cmptSkillInfo;
    Ref<List> skillGList, buffGList;
    WeakRef<Avatar> unit;
};

}  // namespace Orvane
