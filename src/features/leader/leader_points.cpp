/*
 * Lets the player plan how to spend attribute points and sends the plan in one request. `added`
 * holds what is planned but not sent: Add() raises an entry, Redraw() shows the leader's values
 * with the plan on top, OnConfirm() sends it and Leave() throws it away. Show() clears it too, so
 * a plan is lost whenever the page hands over the leader anew. A reset takes its own way through a
 * confirmation window, and the page calls OnReset() when it hears that the reset is done.
 */
#include "leader/leader_points.h"

#include <numeric>
#include <vector>

#include "data/constant_table.h"
#include "data/hero/hero_requests.h"
#include "data/hero/property.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "leader/leader_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/warning_window.h"
#include "widgets/amounts.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// These numbers index `kinds`, `added` and the server's attrivutes_levels, and OnConfirm() sends
// them as they are. All must keep one order.
enum Property { HP = 1, ATK, SpeedUp, SpeedDown, DEF, Cri };

struct Kind {
    const char* row;
    const char* name;  ///< text key, where it isn't the attribute's own
    int attribute;     ///< what a point changes first
    // Names the rule's field with the cap for this property, read as rule->*most. It is null in
    // entry 0, so loops start at HP.
    int LeaderPropertyAdjust::*most;
};
/// By property; the first isn't one.
constexpr std::array<Kind, 7> kinds{{
    {},
    {"HPLabel", "", GameMessage::ATE_MAXHP, &LeaderPropertyAdjust::maxhppoint},
    {"ATKLabel", "", GameMessage::ATE_ATTACK, &LeaderPropertyAdjust::maxatkpoint},
    {"AccelerateLabel", "LEADER_FASTER", GameMessage::ATE_SPEED, &LeaderPropertyAdjust::maxspeedup},
    {"DecelerationLabel", "LEADER_SLOWER", GameMessage::ATE_SPEED, &LeaderPropertyAdjust::maxspeeddown},
    {"DEFLabel", "", GameMessage::ATE_DEFENCE, &LeaderPropertyAdjust::maxdefpoint},
    {"CriLabel", "", GameMessage::ATE_CRIRATE, &LeaderPropertyAdjust::maxcriratepoint},
}};

int Cost() {
    // At least 1, so that a constant of 0 can't make points free.
    return std::max(ConstantDataTool::GetIntVal("propertypoint_cost"), 1);
}

int Spent(const LeaderHero& leader, int property) {
    // The server's list may be shorter than the enum; a property past its end counts as 0 points.
    return property < leader.Info().attrivutes_levels_size() ? leader.Info().attrivutes_levels(property) : 0;
}

std::string Signed(int value, const char* unit = "") {
    // A negative number brings its own minus, and zero gets no sign: 5 with "%" gives "+5%", -3
    // gives "-3", 0 gives "0".
    return (value > 0 ? "+" : "") + std::to_string(value) + unit;
}

}  // namespace

LeaderPoints::LeaderPoints(LeaderDevelopWindow& page, Ref<Component> newPane) : LeaderPanel(page, std::move(newPane)) {
    for (int property = HP; property <= Cri; ++property)
        Get(std::string(kinds[static_cast<size_t>(property)].row) + "/add")->SetClick([this, property](EventContext&) { Add(property); });
    Get("Confirm")->SetClick([this](EventContext&) { OnConfirm(); });
    Get("Cancel")->SetClick([this](EventContext&) { Leave(); });
    Get("Reset")->SetClick([this](EventContext&) { AskReset(); });
}

const LeaderPropertyAdjust* LeaderPoints::Rule() const {
    Ref<LeaderHero> leader = page.Leader();
    return leader ? Tables::Get<LeaderMainDataSet>().LeaderPropertyAdjustList.Find(leader->GetConfigId()) : nullptr;
}

// What remains as if the plan were already paid for: with 6 free points, 2 planned and a cost of
// 1, 4 are left.
int LeaderPoints::Left(const LeaderHero& leader) const {
    return leader.Info().attrivutes() - std::accumulate(added.begin(), added.end(), 0) * Cost();
}

void LeaderPoints::Show(const LeaderHero&) {
    Leave();  // what was planned is done, or was meant for another one
}

void LeaderPoints::Leave() {
    added = {};
    Redraw();
}

void LeaderPoints::Redraw() {
    Ref<LeaderHero> leader = page.Leader();
    const LeaderPropertyAdjust* rule = Rule();
    // Without a leader or a rule the pane keeps the texts it had.
    if (!leader || !rule) return;
    // Each level above propertyopenlevel earns a point: level 30 with an open level of 20 gives
    // 10. If 4 are left, "Used" shows 6, and that includes points which are only planned.
    int left = Left(*leader), earned = std::max(leader->GetLevel() - rule->propertyopenlevel, 0);
    Get("ResidualPoint")->SetText(std::to_string(left));
    Get("Used")->SetText(std::to_string(std::max(earned - left, 0)));
    Get("MaxValue")->SetText(std::to_string(earned));

    // Points for slowing down also raise HP, attack and defence. With speeddownadd 2 and 3 points
    // in SpeedDown, `slow` is 6, and one HP point at hpplus 10 makes the HP preview 16.
    int slow = added[SpeedDown] * rule->speeddownadd;
    std::array<int, 7> change{0,
                              added[HP] * rule->hpplus + slow,
                              added[ATK] * rule->atkplus + slow,
                              added[SpeedUp] * rule->speedup,
                              -added[SpeedDown] * rule->speeddown,
                              added[DEF] * rule->defplus + slow,
                              added[Cri] * rule->crirateplus};
    for (int property = HP; property <= Cri; ++property) {
        auto index = static_cast<size_t>(property);
        const Kind& kind = kinds[index];
        auto row = Get<Component>(kind.row);
        int points = Spent(*leader, property) + added[index], most = rule->*kind.most;
        std::string value =
            PropertyManageCtrl::SplitHeroPropertyValue(PropertyManageCtrl::GetHeroAttrValue(kind.attribute, &std::as_const(*leader).Attr()))
                .first;
        row->Get("title")->SetText(*kind.name ? LocalizedDataTool::GetString(kind.name) : PropertyManageCtrl::GetName(kind.attribute));
        row->Get("BaseProperty")->SetText(value);
        row->Get("plus")->SetText(Signed(change[index], property == Cri ? "%" : ""));
        row->Get("plus")->SetColor(change[index] < 0 ? Color{255, 138, 128, 255} : Color{150, 240, 140, 255});
        row->GetController("preview")->SetPage(change[index] ? "yes" : "no");
        row->Get("Point")->SetText(std::to_string(points));
        row->Get("Point")->SetColor(points >= most ? Color{255, 138, 128, 255} : Color{});
        row->Get("most")->SetText("/" + std::to_string(most));
        row->Get("add")->SetVisible(points < most && left >= Cost());
    }
}

void LeaderPoints::Add(int property) {
    Ref<LeaderHero> leader = page.Leader();
    const LeaderPropertyAdjust* rule = Rule();
    auto index = static_cast<size_t>(property);
    // Redraw() hides the add button under the same conditions. A rule implies a leader, since
    // Rule() gives null without one, hence no separate check before the dereference.
    if (!rule || Left(*leader) < Cost() || Spent(*leader, property) + added[index] >= rule->*kinds[index].most) return;
    ++added[index];
    Redraw();
}

void LeaderPoints::OnConfirm() {
    std::vector<int> properties, points;
    for (int property = HP; property <= Cri; ++property) {
        // The lists run in parallel and skip untouched properties: 2 points in ATK and 1 in Cri go
        // out as {2, 6} and {2, 1}.
        if (!added[static_cast<size_t>(property)]) continue;
        properties.push_back(property);
        points.push_back(added[static_cast<size_t>(property)]);
    }
    if (properties.empty()) return;
    // `added` isn't cleared here; the next Show() does that.
    SendMsgRequestLeaderPropertyAdd(properties, points);
    pane->GetTransition("success")->Play();
}

void LeaderPoints::AskReset() {
    Ref<LeaderHero> leader = page.Leader();
    if (!leader) return;
    const auto& spent = leader->Info().attrivutes_levels();
    // Only points the server has recorded count here. A plan that isn't confirmed gives nothing to
    // reset.
    if (std::accumulate(spent.begin(), spent.end(), 0) <= 0) return UIManager::Instance()->ShowPopWarningByIndex("NON_POINCOST");
    const IItem* item = ItemSetMsgCtrl::GetItemTableData(ConstantDataTool::GetIntVal("property_reset_item"));
    if (!item) return;
    int price = ConstantDataTool::GetIntVal("property_reset_item_num");
    auto question = std::make_shared<WarningContainIconWindowArg>();
    question->id = item->GetItemId();
    question->icon = item->GetIcon();
    question->num = Grouped(price);
    question->text = LocalizedDataTool::GetStringWithFormat("MATERIAL_COST_CONFIRM", Describe(item->GetName()));
    // Having too few items doesn't keep the question from opening; the window learns of it through
    // this flag.
    question->isEough = ServerData<ServerBagData>().GetItemCount(item->GetItemId()) >= price;
    question->confirmCall = [] { SendMsgRequestLeaderResetProperty(); };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PropsConfirmationWindow, question);
}

void LeaderPoints::OnReset() {
    UIManager::Instance()->ShowPopWarningByIndex("PROPERTY_RESET_SUCCESS");
    page.ContentPane()->GetTransition("propertyReset")->Play();
}

}  // namespace Orvane
