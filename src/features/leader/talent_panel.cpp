/*
 * Draws the leader's talents as buttons joined by lines and lets the player ask for the next level
 * of one of them. Show loads nodes, fills the buttons by their place in it, draws the lines and
 * ends in Choose, which marks one button and has ShowInfo fill in the details. The methods share
 * nodes and chosen, which is an index into nodes or -1 for none. OnLight changes nothing on the
 * screen itself: it sends a request, and new levels appear when Show runs again.
 */
#include "leader/talent_panel.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "data/hero/hero_requests.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/skill/talent_table.h"
#include "leader/leader_weapon.h"
#include "leader/leader_window.h"
#include "leader/sacrifice_panel.h"
#include "protocol/shared.pb.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/leader_skill_tip.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {

TalentPanel::TalentPanel(LeaderDevelopWindow& page, Ref<Component> newPane) : LeaderPanel(page, std::move(newPane)) {
    // Lighting a node and raising it are the same request, told apart only by the level in it.
    for (const char* button : {"lightButton", "upGradeButton"})
        Get(std::string("talentInfo/") + button)->SetClick([this](EventContext&) { OnLight(); });
}

// Places count from 0 and buttons from 1, so place 0 is talent1. Null past the last button, which
// ends the loop in Show.
Ref<Component> TalentPanel::Button(size_t place) const {
    return pane->Find<Component>("talent" + std::to_string(place + 1));
}

TalentPanel::State TalentPanel::StateOf(const LeaderHero& leader, const LeaderFabaoTalent& node) {
    int level = TalentLevel(leader, node.id);
    // A node at 3 of 3 points is lit as well as full, so Full has to be tested first.
    if (level >= node.maxpoint) return State::Full;
    if (level > 0) return State::Lit;
    auto opens = [&](int link) {
        const LeaderFabaoTalent* other = Tables::Get<LeaderMainDataSet>().LeaderFabaoTalentList.Find(link);
        int its = TalentLevel(leader, link);
        // A neighbour opens this node once it has reached its own unlocklv: with 3 there, level 2
        // is too little. Where unlocklv is 0 it must still be lit. A link to an unknown node opens
        // nothing.
        return other && its > 0 && its >= other->unlocklv;
    };
    // A start node needs no neighbour, and for the others a single one that qualifies is enough.
    return node.isstart > 0 || std::ranges::any_of(node.Links(), opens) ? State::Open : State::Locked;
}

/// Each level that is lit anywhere makes the next one dearer.
int TalentPanel::PriceOf(const LeaderHero& leader, const LeaderFabaoTalent& node) {
    int lit = 0;
    // The last two digits of a talent's number are its level: node 1201 at level 3 is 120103 and
    // adds 3.
    for (int talent : leader.Info().talents()) lit += talent % 100;
    const auto& steps = Tables::Get<LeaderMainDataSet>().LeaderFabaoTalentCostList;
    auto step = std::ranges::find_if(steps, [&](const LeaderFabaoTalentCost& row) { return row.minitime <= lit && lit <= row.maxtime; });
    // The whole count is charged at the rate of the one step it falls in. With a basecost of 10,
    // 12 levels lit and a cost of 2 for 11 to 20, the price is 10 + 12 * 2 = 34. Outside every
    // step only the basecost remains.
    return node.basecost + (step == steps.end() ? 0 : lit * step->cost);
}

void TalentPanel::Show(const LeaderHero& leader) {
    nodes = Tables::Get<LeaderMainDataSet>().GetLeaderFaBaoList(leader.GetConfigId());
    pane->GetController("leader")->SetPage(std::to_string(leader.GetConfigId()));
    if (const LeaderMainTableData* row = LeaderWeapon::RowOf(leader)) {
        Get("name")->SetText(Describe(row->fabaoname));
        Get("loaderWeapon")->SetIcon(Package::ItemUrl("TalentPicture", row->fabaopic));
    }
    // Runs over the buttons and not the nodes, so that those left from a larger tree are hidden.
    for (size_t place = 0; Button(place); ++place) {
        bool there = place < nodes.size();
        Button(place)->SetVisible(there);
        if (there) ShowNode(leader, place);
    }
    ShowLines(leader);
    // The choice outlives a repeated Show. After Leave, or when this tree is shorter, the first
    // start node takes its place.
    if (chosen < 0 || static_cast<size_t>(chosen) >= nodes.size()) {
        auto first = std::ranges::find_if(nodes, [](const LeaderFabaoTalent* node) { return node->isstart > 0; });
        chosen = first == nodes.end() ? -1 : static_cast<int>(first - nodes.begin());
    }
    // Goes through Choose even if the choice is the same, so that the details take on the new
    // levels.
    if (chosen >= 0) Choose(static_cast<size_t>(chosen));
    else Get("talentInfo")->SetVisible(false);
}

void TalentPanel::ShowNode(const LeaderHero& leader, size_t place) {
    const LeaderFabaoTalent& node = *nodes[place];
    Ref<Component> button = Button(place);
    std::string icon = Package::ItemUrl("TalentPicture", node.talenticon);
    button->Get("icon")->SetIcon(icon.empty() ? UITool::GetSkillIcon(node.talenticon) : icon);
    button->Get("value")->SetText(std::to_string(TalentLevel(leader, node.id)));
    button->Get("max")->SetText(std::to_string(node.maxpoint));
    // The number of a node at level 0, built in the same way as in OnLight.
    if (const TalentTableData* row = Tables::Get<TalentDataSet>().TalentList.Find(node.id * 100))
        button->GetController("type")->SetIndex(row->talenttype);
    State state = StateOf(leader, node);
    button->GetController("lock")->SetPage(state == State::Locked ? "lock" : state == State::Open ? "unlock" : "light");
    // Keeps the place and not the node, because Show replaces the list.
    button->SetClick([this, place](EventContext&) { Choose(place); });
}

/// From node to node, brighter where both ends are lit.
void TalentPanel::ShowLines(const LeaderHero& leader) {
    auto lines = Get<Component>("lines");
    // The lines of the Show before are disposed of, or they would pile up.
    lines->RemoveChildren(0, -1, true);
    auto middle = [&](size_t place) {
        Ref<Component> button = Button(place);
        return button->Position() + button->Size() * 0.5f;
    };
    for (size_t from = 0; from < nodes.size(); ++from)
        for (int link : nodes[from]->Links()) {
            auto other = std::ranges::find_if(nodes, [&](const LeaderFabaoTalent* node) { return node->id == link; });
            auto to = static_cast<size_t>(other - nodes.begin());
            // The node with the lower place draws the line, so it has to list the link: between
            // places 2 and 5 it comes from 2, and the link from 5 back is passed over.
            if (other == nodes.end() || to < from || !Button(from) || !Button(to)) continue;  // each line once
            Ref<Component> line = dynamic_cast<Component*>(Package::CreateObject("LeaderDevelopWindow", "Line").Get());
            if (!line) return;
            Vec2 start = middle(from), way = middle(to) - start;
            lines->AddChild(line);
            line->SetSize(std::hypot(way.x, way.y), line->Height());
            // The middle of the left edge becomes the point that is placed and turned around, so
            // the line begins at start and ends at the other button. A way of (30, 40) gives a
            // length of 50 and about 53 degrees.
            line->SetPivot(0, 0.5f, true);
            line->SetPosition(start);
            line->SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
            State a = StateOf(leader, *nodes[from]), b = StateOf(leader, **other);
            // Relies on the order of the values in State. Two full ends give light, two ends below
            // Lit give lock, and other pairs, such as Lit and Locked, give current.
            bool full = a == State::Full && b == State::Full, dark = a < State::Lit && b < State::Lit;
            line->GetController("state")->SetPage(full ? "light" : dark ? "lock" : "current");
        }
}

void TalentPanel::Choose(size_t place) {
    // Compared before chosen is overwritten: only another node sends the list to its top, and a
    // redraw of the same one leaves it where the player scrolled.
    if (chosen != static_cast<int>(place)) Get<List>("talentInfo/DesList/ActiveList")->FromTop();
    chosen = static_cast<int>(place);
    for (size_t other = 0; other < nodes.size(); ++other)
        if (auto* button = dynamic_cast<Orvane::Button*>(Button(other).Get())) button->SetSelected(other == place);
    if (Ref<LeaderHero> leader = page.Leader()) ShowInfo(*leader);
}

void TalentPanel::ShowInfo(const LeaderHero& leader) {
    const LeaderFabaoTalent& node = *nodes[static_cast<size_t>(chosen)];
    // With extra the levels are shown one higher, so level 2 reads 3; the comparisons and the
    // request keep the plain level.
    int level = TalentLevel(leader, node.id), extra = node.isstrength == 1 ? 1 : 0;
    auto info = Get<Component>("talentInfo");
    info->SetVisible(true);
    // Taken from the node's button, so ShowNode must have run for it.
    info->Get("WeaponIcon/icon")->SetIcon(Button(static_cast<size_t>(chosen))->Get("icon")->Icon());
    info->Get("WeaponIcon/Name")->SetText(Describe(node.talentname_des));
    info->Get("WeaponIcon/levelNum")->SetText(std::to_string(level + extra));
    info->Get("Des")->SetText(Describe(node.talentdes));
    info->Get<List>("DesList/ActiveList")->Fill(Tables::Get<TalentDataSet>().TalentList, [&](Component& line, const TalentTableData& row) {
        if (row.talent_group_id != node.talent_group_id || row.level == 0) return false;
        line.GetController("state")->SetPage(level >= row.level ? "activation" : "notactive");
        line.Get("Value")->SetText(std::to_string(row.level + extra));
        line.Get("TalentName")->SetText(Describe(row.talentname_des));
        line.Get("Des")->SetText(Describe(row.talent_des));
        return true;
    });
    State state = StateOf(leader, node);
    info->GetController("c1")->SetPage(state == State::Locked ? "lock"
                                       : state == State::Open ? "upgrade"
                                       : state == State::Lit  ? "light"
                                                              : "max");
    info->Get("lock")->SetText(LocalizedDataTool::GetString("TALENT_POINT_LOCK"));
    int price = PriceOf(leader, node);
    info->Get<ResourcesComponent>("costResources")->Init(SacrificePanel::light, price, true);
    bool enough = ServerData<ServerBagData>().GetItemCount(SacrificePanel::light) >= price;
    for (const char* button : {"lightButton", "upGradeButton"}) info->Get(button)->SetGrayed(!enough);
}

void TalentPanel::OnLight() {
    Ref<LeaderHero> leader = page.Leader();
    if (!leader || chosen < 0) return;
    const LeaderFabaoTalent& node = *nodes[static_cast<size_t>(chosen)];
    // Worked out afresh at the click, so the light owned now decides and not what ShowInfo painted
    // earlier.
    if (ServerData<ServerBagData>().GetItemCount(SacrificePanel::light) < PriceOf(*leader, node))
        return UIManager::Instance()->ShowPopWarningByIndex("LIGHT_NOT_ENOUGH");
    // Carries the level that the node has, not the one wanted: node 1201 at level 2 sends 120102.
    SendMsgRequestLeaderFaBaoKaiGuang(node.id * 100 + TalentLevel(*leader, node.id));
}

void TalentPanel::OnLit() {
    if (chosen < 0) return;
    if (Ref<Component> button = Button(static_cast<size_t>(chosen))) button->GetTransition("success")->Play();
}

void TalentPanel::Leave() {
    // Makes the next Show begin at the start node again.
    chosen = -1;
}

}  // namespace Orvane
