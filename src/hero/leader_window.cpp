/*
 * Shows the leaders, details of the one selected, and the skills that can go into its slots. The
 * selection lives in shown and slot; taps change these and call Refresh, which redraws the window
 * from the server data and the tables. Changing the main leader or a skill only sends a request,
 * and the window catches up when the matching event calls Refresh or OnChanged.
 */
#include "hero/leader_window.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/property.h"
#include "data/hero/server_hero_data.h"
#include "data/leader/leader_tables.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/skill/skill_table.h"
#include "hero/hero_info_panel.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/leader_heads.h"
#include "widgets/skill_icon.h"

namespace Orvane {

void LeaderDevelopWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/SkillIcon"}) AddPackage(package);
    Build("UIRes/HeroDevelopWindow", "LeaderDevelopWindow");
    // Read once after Build, as the layout's own position; Refresh puts the holder back there
    // before it creates a figure.
    figurePlace = Get("figure")->Position();
    OnTap("btnBack", &LeaderDevelopWindow::OnBack, "OnExitUI");
    OnTap("btnMain", &LeaderDevelopWindow::OnMain, "OnClickChangeLeader");
    Get<List>("leaders")->OnClickItem([this](EventContext& context) { OnLeader(context); });
    Get<List>("slots")->OnClickItem([this](EventContext& context) { OnSlot(context); });
    Get<List>("skills")->OnClickItem([this](EventContext& context) { OnSkill(context); });
}

void LeaderDevelopWindow::OnShown() {
    PageWindow::OnShown();
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &LeaderDevelopWindow::OnBack));
    // A change of leader gets its own handler because it also tells the player of the success; the
    // other events just redraw.
    events.On(MessageDefine::Refresh_LeaderHero_Change, this, &LeaderDevelopWindow::OnChanged, "LeaderDevelopWindow.RefreshLeaderChange");
    for (auto event : {MessageDefine::Refresh_LeaderHero_Skill, MessageDefine::Synchronization_UI})
        events.On(event, this, &LeaderDevelopWindow::Refresh, "LeaderDevelopWindow.QuickRefresh");
    Refresh();
}

// Null for a leader the player doesn't have, and while nothing is selected.
Ref<LeaderHero> LeaderDevelopWindow::Leader() const {
    return ServerData<ServerHeroData>().GetLeaderHeroById(shown);
}

void LeaderDevelopWindow::Refresh() {
    // Events can call this as well as taps, so it has to cope with a window that has no content.
    if (!ContentPane()) return;
    auto& roster = ServerData<ServerHeroData>();
    // The main leader is only the starting choice; once something is selected, a redraw leaves it
    // alone.
    if (Ref<LeaderHero> main = roster.GetMainLeader(); main && !shown) shown = main->GetConfigId();
    auto list = Get<List>("leaders");
    list->RemoveChildrenToPool();
    for (const LeaderMainTableData& row : Tables::Get<LeaderMainDataSet>().LeaderMainList) {
        Ref<LeaderHero> leader = roster.GetLeaderHeroById(row.id);
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row.id);
        // A leader who isn't open is listed only if the player has him already.
        if (!hero || (row.whetherOpen != 1 && !leader)) continue;
        auto* head = dynamic_cast<LeaderHead*>(list->AddItemFromPool().Get());
        if (!head) continue;
        if (leader) head->Init(leader);
        else head->Init(*hero);
        head->SetGrayed(!leader);
        head->SetSelected(row.id == shown);
        // OnLeader reads this back with any_cast<int>, which gives null for another type, and the
        // tap would then do nothing.
        head->data = row.id;
    }
    Ref<LeaderHero> leader = Leader();
    Pages("leader")->SetPage(!leader ? "none" : leader->IsMain() ? "main" : "other");
    if (!leader || !leader->heroMain) return;
    Get("name")->SetText(LocalizedDataTool::GetString(leader->heroMain->name));
    Get("intro")->SetText(LocalizedDataTool::GetString(leader->heroMain->intro));
    // The figure is created only when another leader is selected, so taps on slots and skills
    // don't restart it.
    if (figure != shown) {
        figure = shown;
        auto holder = Get<Graph>("figure");
        holder->SetPosition(figurePlace);
        UITool::CreateHeroSprine(*holder, shown, leader->heroMain->animID, 0, 110, 0);
    }
    const LeaderExpTableData* level = Tables::Get<LeaderMainDataSet>().LeaderExpList.Find(leader->GetLevel());
    Get("level")->SetText(std::to_string(leader->GetLevel()));
    // Without a row for the level the maximum is 1, so the bar never gets a range of zero.
    Get<ProgressBar>("exp")->SetMax(level ? level->exp : 1);
    Get<ProgressBar>("exp")->SetValue(static_cast<double>(leader->GetExp()));
    ShowAttributes(*Get<Component>("attributes"), std::as_const(*leader).Attr());
    ShowSkills(*leader);
}

void LeaderDevelopWindow::ShowSkills(const LeaderHero& leader) {
    auto fill = [](const Ref<List>& list, const auto& skills) {
        list->RemoveChildrenToPool();
        for (int id : skills) {
            auto* icon = dynamic_cast<SkillIcon*>(list->AddItemFromPool().Get());
            if (!icon) continue;
            // The last two digits of the id are passed as the skill's level: 120305 gives 5.
            icon->Init(FindSkill(id), id % 100);
            icon->SetVisible(true);  // an empty slot can be tapped, too
            // Icons come from a pool and may still show the type of their last skill.
            if (!icon->Skill()) icon->GetController("type")->SetIndex(0);
            icon->data = id;
        }
    };
    fill(Get<List>("slots"), leader.Info().skills());
    fill(Get<List>("skills"), leader.Info().skilllist());
    // Keeps the slot valid when another leader has fewer: with 3 skills a slot of 5 becomes 2, and
    // with none it becomes 0.
    slot = std::clamp(slot, 0, std::max(leader.Info().skills_size() - 1, 0));
    Get<List>("slots")->SetSelectedIndex(slot);
    const ISkill* skill = FindSkill(leader.GetSkillIdByIndex(slot));
    Get("skillText")->SetText(skill ? LocalizedDataTool::GetString(skill->GetName()) + "\n" + LocalizedDataTool::GetString(skill->GetDes()) : "");
}

// A leader the player has is selected, starting at his first slot. For others the selection stays,
// and the message tells what unlocks them.
void LeaderDevelopWindow::OnLeader(EventContext& context) {
    const auto* id = std::any_cast<int>(&context.item->data);
    if (!id) return;
    if (ServerData<ServerHeroData>().GetLeaderHeroById(*id)) {
        shown = *id;
        slot = 0;
    } else if (const LeaderMainTableData* row = Tables::Get<LeaderMainDataSet>().LeaderMainList.Find(*id)) {
        // A set unlocklevel is named as a number; at 0 the condition is a scene, given by its
        // name.
        const LevelInfoData* level = row->unlocklevel ? nullptr : Tables::Get<LevelDataSet>().GetLevelInfo(row->unlockscene);
        std::string needed = level ? LocalizedDataTool::GetString(level->Name) : std::to_string(row->unlocklevel);
        UIManager::Instance()->ShowPopWarning(LocalizedDataTool::GetStringWithFormat(row->unlockprompt, needed));
    }
    // Runs after a refused tap too, which puts the selection mark back on the leader still shown.
    Refresh();
}

void LeaderDevelopWindow::OnSlot(EventContext& context) {
    // The position in the list is the slot number, because ShowSkills fills the list in the order
    // of the leader's skills.
    slot = Get<List>("slots")->ChildIndex(context.item.Get());
    Refresh();
}

/// The skill takes the chosen slot; one that is in use already stays where it is.
void LeaderDevelopWindow::OnSkill(EventContext& context) {
    Ref<LeaderHero> leader = Leader();
    const auto* id = std::any_cast<int>(&context.item->data);
    if (!leader || !id) return;
    // The skill is taken off changSkillList before the checks, so a tap clears it there even if
    // the change is then refused.
    std::erase(leader->changSkillList, *id);
    SetUpdateNotice();
    UIManager& ui = *UIManager::Instance();
    if (!leader->IsMain()) return ui.ShowPopWarningByIndex("LEADER_NOT_MAIN");
    auto equipped = leader->GetSkillIdList();
    if (std::ranges::find(equipped, *id) != equipped.end()) return ui.ShowPopWarningByIndex("LEADER_SKILL_IN_USE");
    // The slot is given to the server by the skill it holds now, not by its number. The window
    // itself changes nothing until the event comes.
    SendMsgRequestChangeLeaderHeroSkill(leader->GetSkillIdByIndex(slot), *id);
}

void LeaderDevelopWindow::OnMain() {
    // Nothing is sent for the leader who is already the main one.
    if (Ref<LeaderHero> leader = Leader(); leader && !leader->IsMain()) SendMsgRequestChangeLeaderHero(leader->GetGUID());
}

void LeaderDevelopWindow::OnChanged() {
    UIManager::Instance()->ShowPopWarningByIndex("LEADER_CHANGE_SUCCESS");
    Refresh();
}

void LeaderDevelopWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

}  // namespace Orvane
