/*
 * Shows leaders as heads and icons with picture and level, and opens a panel with their attributes
 * and skills. Heads and icons keep the leader they were given and hand it to LeaderInfoUI::Show
 * when their tip is asked for.
 */
#include "widgets/leader_heads.h"

#include "data/hero/hero_tables.h"
#include "data/skill/skill_table.h"
#include "toolkit/list.h"
#include "ui/ui_tool.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/property_item.h"
#include "widgets/skill_icon.h"
#include "widgets/skill_tips.h"
#include "widgets/words.h"

namespace Orvane {

void LeaderHead::Init(const Ref<LeaderHero>& leader, HeadPicture picture) {
    // Stored before the check, so a null leader also replaces the earlier one, while picture and
    // level are left alone.
    leaderHero = leader;
    if (!leader) return;
    if (leader->heroMain) ShowHeadPicture(*this, *leader->heroMain, picture);
    Get("level")->SetVisible(true);
    Get("level")->SetText(std::to_string(leader->GetLevel()));
}

void LeaderHead::InitNoRecovery(const Ref<LeaderHero>& leader, CarriedHp where, HeadPicture picture) {
    Init(leader, picture);
    if (leader) ShowNoRecovery(*this, *leader, where);
}

void LeaderHead::Init(const HeroMainTableData& row, int level, HeadPicture picture) {
    // A head made from a table row has no leader, so ShowSLeaderTip opens nothing.
    leaderHero = nullptr;
    ShowHeadPicture(*this, row, picture);
    Get("level")->SetVisible(level > 0);
    Get("level")->SetText(std::to_string(level));
}

void LeaderHead::ShowSLeaderTip() {
    LeaderInfoUI::Show(leaderHero, *this);
}

void LeaderIcon::Init(const Ref<LeaderHero>& leader) {
    leaderHero = leader;
    if (!leader || !leader->heroMain) return;
    Get("icon")->SetIcon(UITool::GetHeroIcon(leader->heroMain->Icon));
    Get("level")->SetText(std::to_string(leader->GetLevel()));
    SetVisible(true);
}

void LeaderIcon::ShowLeaderMsgTip() {
    LeaderInfoUI::Show(leaderHero, *this);
}

void LeaderInfoUI::Show(const Ref<LeaderHero>& leader, Object& from) {
    // No panel is made for a null leader, which lets Init use the leader unchecked.
    if (Ref<LeaderInfoUI> tip = leader ? Create() : nullptr) {
        tip->Init(leader);
        tip->ShowOver(from);
    }
}

void LeaderInfoUI::Init(const Ref<LeaderHero>& leader) {
    Get<LeaderIcon>("leaderIcon")->Init(leader);
    if (leader->heroMain) {
        Get("name")->SetText(Describe(leader->heroMain->name));
        ShowQuality(*this, *leader->heroMain);
    }
    ShowAttributes(*Get<List>("basicPropertyList"), *Get<List>("otherPropertyList"), leader->Attr());
    Get<List>("sklillList")->Fill(leader->GetSkillIdList(), [&leader](SkillIcon& icon, int id) {
        const ISkill* skill = FindSkill(id);
        // An id without a skill is refused before its icon is touched.
        if (!skill) return false;
        icon.Init(skill, 0);
        // The click keeps its own Ref to the leader, since it runs after the reference given to
        // Init may be gone.
        icon.SetClick([&icon, leader](EventContext&) { icon.ShowLeaderSkillMsgTip(leader); });
        return true;
    });
}

// Takes down both kinds of skill tip, so that none stays behind without the panel.
void LeaderInfoUI::OnClose() {
    SkillTipTpye1::OnHideTip();
    LeaderSkillInfoUI::OnHideTip();
}

}  // namespace Orvane
