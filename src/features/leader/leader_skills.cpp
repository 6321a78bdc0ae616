/*
 * Lists the leader's skills beside his battle places and lets the player put one into the other. A
 * tap on a known skill that isn't in use opens its tip and makes it wait; a tap on a place then
 * sends the exchange. `waiting` links the two: OnSkill() sets it, OnPlace() reads it, and leaving,
 * a new Show() or the closing of the tip puts it back to 0. The taps only send requests, and the
 * lists change when Show() runs again with new data.
 */
#include "leader/leader_skills.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/leader/leader_tables.h"
#include "leader/leader_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/list.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/skill_icon.h"

namespace Orvane {
namespace {

template <class Ids>
bool Has(const Ids& ids, int id) {
    return std::ranges::find(ids, id) != ids.end();
}

}  // namespace

LeaderSkills::LeaderSkills(LeaderDevelopWindow& page, Ref<Component> newPane) : LeaderPanel(page, std::move(newPane)) {
    Get<List>("SkillList")->OnClickItem([this](EventContext& context) { OnSkill(context); });
    Get<List>("n4")->OnClickItem([this](EventContext& context) { OnPlace(context); });
}

void LeaderSkills::Fill(Component& cell, int id, const LeaderHero& leader) {
    const ISkill* skill = FindSkill(id);
    const LeaderSkillUnlock* row = skill ? Tables::Get<LeaderMainDataSet>().GetLeaderSkillUnlockBySkillId(id) : nullptr;
    cell.GetController("state")->SetPage(skill ? "skill" : "empty");
    // Cells can be used again for another skill, so each state is set here even when it is the
    // plain one. Show() then changes lock, mark and dot where needed.
    cell.GetController("lock")->SetPage("unlock");
    cell.Get("Equipped")->SetVisible(false);
    cell.Get("redDot")->SetVisible(false);
    cell.data = id;
    // A skill without an unlock row is shown at level 1.
    if (skill) cell.Get<SkillIcon>("SkillIcon")->Init(skill, row ? LeaderSkillInfoUI::SkillLevel(leader, *row) : 1);
}

void LeaderSkills::Show(const LeaderHero& leader) {
    Get<List>("n4")->Fill(leader.GetSkillIdList(), [&](Component& cell, int skill) { Fill(cell, skill, leader); });
    const auto& rows = Tables::Get<LeaderMainDataSet>().GetLeaderSkillUnlockList(leader.GetConfigId());
    Get<List>("SkillList")->Fill(rows, [&](Component& cell, const LeaderSkillUnlock* row) {
        if (row->skillid <= 0) return false;
        Fill(cell, row->skillid, leader);
        // skilllist holds what the leader knows, skills what he takes to battle. A row that isn't
        // in the first appears locked.
        bool known = Has(leader.Info().skilllist(), row->skillid);
        cell.GetController("lock")->SetPage(known ? "unlock" : "lock");
        bool used = known && Has(leader.Info().skills(), row->skillid);
        cell.Get("Equipped")->SetVisible(used);
        // Both words stand below the icon.
        const ISkill* skill = FindSkill(row->skillid);
        cell.Get("SkillIcon/passive")->SetVisible(!used && skill && skill->IsPassiveSkill());
        cell.Get("redDot")->SetVisible(Has(leader.changSkillList, row->skillid));
        return true;
    });
    Wait(0);
}

Ref<Component> LeaderSkills::Tell(LeaderDevelopWindow& page, const ISkill& skill, LeaderHero& leader, Button* opener) {
    Ref<LeaderSkillInfoUI> tip = LeaderSkillInfoUI::Create();
    if (!tip) return nullptr;
    // Show() lights the dot from this same list, so without the erase it would come back at the
    // next redraw.
    if (std::erase(leader.changSkillList, skill.GetId())) SmartResWindow::SetUpdateNotice();  // not new any more
    tip->Init(skill, leader, opener);
    tip->GetController("Uninstall")->SetPage("no");
    // The tabs and what is below them stay free: the skill's place is chosen there.
    Component& pane = *page.ContentPane();
    pane.AddChildAt(tip, pane.ChildIndex(pane.Get("RoleButton").Get()));
    tip->SetPosition(0, 0);
    tip->SetSize(pane.Get("Spine")->Width(), pane.Height());
    // Dark up to the screen's edges, whatever its shape.
    constexpr float head = 72;
    // The screen's corners in the tip's own coordinates. A corner of (-50, -20) and an end of
    // (1050, 700) put the shade at (-50, 52), 1100 wide and 648 high.
    Vec2 corner = tip->RootToLocal({}), end = tip->RootToLocal(Stage::Root()->Size());
    Ref<Object> shade = tip->Get("shade");
    shade->SetPosition(corner.x, corner.y + head);
    shade->SetSize(end.x - corner.x, end.y - corner.y - head);
    return tip;
}

void LeaderSkills::Open(int id, Button* cell, bool mayLeave) {
    Ref<LeaderHero> leader = page.Leader();
    const ISkill* skill = leader ? FindSkill(id) : nullptr;
    Ref<Component> tip = skill ? Tell(page, *skill, *leader, cell) : nullptr;
    if (!tip) return;
    if (!mayLeave) return;
    tip->GetController("Uninstall")->SetPage("yes");
    tip->Get("uninstall")->SetClick([id](EventContext&) {
        LeaderSkillInfoUI::OnHideTip();
        // The arguments are the skill to take out and the one to put in, as in OnPlace(); 0 puts
        // in nothing.
        SendMsgRequestChangeLeaderHeroSkill(id, 0);
    });
}

void LeaderSkills::OnSkill(EventContext& context) {
    Ref<LeaderHero> leader = page.Leader();
    const auto* id = std::any_cast<int>(&context.item->data);
    if (!leader || !id) return;
    Get<List>("n4")->ClearSelection();
    bool used = Has(leader->Info().skills(), *id), known = Has(leader->Info().skilllist(), *id);
    // The skill in place 0 stays, so its tip offers no way to take it out.
    Open(*id, dynamic_cast<Button*>(context.item.Get()), used && leader->GetSkillIdByIndex(0) != *id);
    // Has to follow Open(): should an older tip close on the way, OnTipClosed() would end a wait
    // that had already begun.
    Wait(known && !used ? *id : 0);
}

void LeaderSkills::OnPlace(EventContext& context) {
    Ref<LeaderHero> leader = page.Leader();
    int place = Get<List>("n4")->ChildIndex(context.item.Get());
    if (!leader || place < 0) return;
    int skill = leader->GetSkillIdByIndex(place);
    if (waiting) {
        Get<List>("n4")->ClearSelection();
        // The first place can't be exchanged. The tap is ignored and the skill goes on waiting.
        if (place == 0) return;
        // Sent before Wait(0) clears the id. With skill 101 in the place and 205 waiting, the
        // request is (101, 205).
        SendMsgRequestChangeLeaderHeroSkill(skill, waiting);
        Wait(0);
        LeaderSkillInfoUI::OnHideTip();
        return;
    }
    Get<List>("SkillList")->ClearSelection();
    if (FindSkill(skill)) Open(skill, dynamic_cast<Button*>(context.item.Get()), place != 0);
    else Get<List>("n4")->ClearSelection();
}

// `waiting` is assigned nowhere else, which keeps the hint and the blinking in step with it.
void LeaderSkills::Wait(int skill) {
    waiting = skill;
    Get("change")->SetVisible(skill != 0);
    auto blink = pane->GetTransition("t0");
    if (skill) blink->Play();
    else blink->Stop();
}

void LeaderSkills::OnTipClosed() {
    Get<List>("SkillList")->ClearSelection();
    Get<List>("n4")->ClearSelection();
    Wait(0);
}

void LeaderSkills::Leave() {
    OnTipClosed();
}

void LeaderSkills::SetRedDot(int skill, bool visible) {
    for (const Ref<Object>& cell : Get<List>("SkillList")->Children()) {
        const auto* id = std::any_cast<int>(&cell->data);
        if (id && *id == skill) dynamic_cast<Component&>(*cell).Get("redDot")->SetVisible(visible);
    }
}

}  // namespace Orvane
