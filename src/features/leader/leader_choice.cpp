/*
 * Fills a pane with leader cards and turns a tap on one into a request to the server. The page's
 * "changeleader" controller holds whether the pane is open, so no flag is kept here. Open()
 * rebuilds the cards from the tables and the roster and leaves a pointer to the table row in each
 * card's data; ShowMain(), SetRedDot() and OnCard() read it back to know whose card it is. When
 * the change of leader comes back, LeaderDevelopWindow::OnChanged closes the pane.
 */
#include "leader/leader_choice.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "leader/leader_window.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"

namespace Orvane {
namespace {

ServerHeroData& Roster() {
    return ServerData<ServerHeroData>();
}

}  // namespace

LeaderChoice::LeaderChoice(LeaderDevelopWindow& page, Ref<Component> newPane) : page(page), pane(std::move(newPane)) {
    pane->Get("TriggerComponent/n1")->SetClick([this](EventContext&) { Close(); });
    pane->Get<List>("LeaderCardList")->OnClickItem([this](EventContext& context) { OnCard(context); });
}

/// Those who are here, then those who may come.
void LeaderChoice::Open() {
    // Two passes over the table put the owned leaders first and keep the table's order within each
    // group; a leader not owned also needs whetherOpen set. With rows A (not owned, open), B
    // (owned) and C (not owned, whetherOpen 0) the list is B, A.
    std::vector<std::pair<const LeaderMainTableData*, bool>> leaders;
    for (bool owned : {true, false})
        for (const LeaderMainTableData& row : Tables::Get<LeaderMainDataSet>().LeaderMainList)
            if ((Roster().GetLeaderHeroById(row.id) != nullptr) == owned && (owned || row.whetherOpen != 0))
                leaders.emplace_back(&row, owned);
    pane->Get<List>("LeaderCardList")->FromTop().Fill(leaders, [](Component& card, const auto& leader) {
        auto [row, owned] = leader;
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row->id);
        if (!hero) return false;
        card.data = row;
        card.GetController("Lock")->SetPage(owned ? "no" : "yes");
        card.Get("Icon")->SetIcon(UITool::GetLeaderIcon(hero->picID));
        card.Get("Name")->SetText(LocalizedDataTool::GetString(hero->name));
        card.Get("Lock")->SetText(owned ? "" : UnlockPrompt(*row));
        card.Get("redDot")->SetVisible(false);
        return true;
    });
    ShowMain();
    page.ContentPane()->GetController("changeleader")->SetPage("yes");
    SmartResWindow::SetUpdateNotice();
}

// The pointer form of any_cast gives null when a card's data has another type, so such a card is
// merely deselected. With no leader in charge all cards end up deselected.
void LeaderChoice::ShowMain() {
    Ref<LeaderHero> main = page.Leader();
    for (const Ref<Object>& card : pane->Get<List>("LeaderCardList")->Children()) {
        const auto* row = std::any_cast<const LeaderMainTableData*>(&card->data);
        dynamic_cast<Button&>(*card).SetSelected(row && main && (*row)->id == main->GetConfigId());
    }
}

void LeaderChoice::Close() {
    page.ContentPane()->GetController("changeleader")->SetPage("no");
}

bool LeaderChoice::IsOpen() const {
    return page.ContentPane()->GetController("changeleader")->Page() == "yes";
}

void LeaderChoice::SetRedDot(int leader, bool visible) {
    for (const Ref<Object>& card : pane->Get<List>("LeaderCardList")->Children()) {
        const auto* row = std::any_cast<const LeaderMainTableData*>(&card->data);
        if (row && (*row)->id == leader) dynamic_cast<Component&>(*card).Get("redDot")->SetVisible(visible);
    }
}

void LeaderChoice::OnCard(EventContext& context) {
    const auto* row = std::any_cast<const LeaderMainTableData*>(&context.item->data);
    if (!row) return;
    ShowMain();  // it is the server who says who leads
    Ref<LeaderHero> leader = Roster().GetLeaderHeroById((*row)->id);
    if (!leader) return UIManager::Instance()->ShowPopWarning(UnlockPrompt(**row));
    // He leads already, so there is nothing to ask of the server. In the other case the pane stays
    // open after the request until the change arrives.
    if (leader->IsMain()) return Close();
    SendMsgRequestChangeLeaderHero(leader->GetGUID());
}

}  // namespace Orvane
