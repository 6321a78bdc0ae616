/*
 * Feeds chosen equipment to the leader's weapon and shows, before and after, what that does to it.
 * Picking a piece in the bag runs OnPiece, which redraws the preview and the tip; OnSacrifice asks
 * about rare pieces, then Send notes the old state in before and sends the guids. OnSacrificed
 * plays the effect with the mask controller at 1, and its end callback opens the result, which
 * compares before with the leader as he is now. Open has to run before a piece can be chosen,
 * since it creates the bag.
 */
#include "leader/sacrifice_panel.h"

#include <algorithm>
#include <vector>

#include "data/hero/hero_requests.h"
#include "data/hero/property.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "leader/leader_weapon.h"
#include "leader/leader_window.h"
#include "protocol/shared.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "ui/warning_window.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

// From this many stars on a piece is asked about before it goes, as is one that IsRare reports.
constexpr int rareStar = 5;
constexpr float effectTime = 1.5f;

int64_t Light() {
    return ServerData<ServerBagData>().GetItemCount(SacrificePanel::light);
}

/// The level that the weapon would reach with so much more experience, and how far it would be into it, in percent.
std::pair<int, int64_t> Reached(const LeaderHero& leader, int64_t more) {
    const LeaderMainTableData* row = LeaderWeapon::RowOf(leader);
    int level = leader.Info().fabao_level();
    // Pays for level after level out of the stored and the new experience. At level 3 with 80
    // stored and 150 more, exp starts at 230; if level 3 costs 100 and level 4 costs 200, then 130
    // remain at level 4 and the result is 65 percent.
    for (int64_t exp = leader.Info().fabao_exp() + more; row && level < row->fabaomaxlevel; ++level) {
        const LeaderFabaoProperty* step = Tables::Get<LeaderMainDataSet>().GetLeaderFabaoPropertyData(leader.Info().fabao_id(), level);
        // A level without a row or a positive cost ends the climb, which also keeps the division
        // below from meeting a zero.
        if (!step || step->exp <= 0) break;
        if (exp < step->exp) return {level, exp * 100 / step->exp};
        exp -= step->exp;
    }
    // At the highest level, or where no cost is known, the experience left over is dropped.
    return {level, 0};
}

}  // namespace

SacrificePanel::SacrificePanel(LeaderDevelopWindow& page, Ref<Component> newPane, Ref<Component> newPromotion)
    : LeaderPanel(page, std::move(newPane)), promotion(std::move(newPromotion)) {
    Get("sacrificeButton")->SetClick([this](EventContext&) { OnSacrifice(); });
    Get("touch")->SetClick([this](EventContext&) { CloseTip(); });
}

void SacrificePanel::Open() {
    // Made at the first opening and kept for later ones, laid where the SellBag placeholder is and
    // in its size.
    if (!bag) {
        Ref<Object> place = Get("SellBag");
        bag = EquipSellBag::Create();
        if (!bag) return;
        bag->onClickEquip = [this](const Ref<ServerEquipData>& piece, bool selected) { OnPiece(piece, selected); };
        pane->AddChild(bag);
        bag->SetPosition(place->Position());
        bag->SetSize(place->Width(), place->Height());
    }
    bag->FromTop();
    bag->Refresh();
}

void SacrificePanel::Show(const LeaderHero& leader) {
    // The model is drawn anew only for another leader; a repeated Show for the same one renews
    // just the preview.
    if (model != leader.GetConfigId()) LeaderWeapon::ShowModel(*Get<Graph>("weapon"), leader, 42);
    model = leader.GetConfigId();
    ShowPreview();
}

void SacrificePanel::Leave() {
    CloseTip();
    // Index 0 also tells the end of a running effect that the player has left, so that no result
    // opens.
    pane->GetController("mask")->SetIndex(0);
    // Nobody sees the bag, so it is filled when the view opens again.
}

bool SacrificePanel::CloseTip() {
    // Read before the tip is hidden, because the caller wants to know whether there was one to
    // close.
    bool open = tip && tip->Visible();
    if (tip) tip->SetVisible(false);
    Get("touch")->SetVisible(false);
    return open;
}

SacrificePanel::Gain SacrificePanel::Chosen() const {
    Gain gain;
    if (!bag) return gain;
    // Each piece is looked up by star and quality, and one without a row adds nothing. Two pieces
    // worth 50 experience and 2 light each give 100 and 4.
    for (const Ref<ServerEquipData>& piece : bag->GetSelectEquip())
        if (const LeaderFabaoSacrifice* row =
                Tables::Get<LeaderMainDataSet>().GetFaBaoSacrificeByStartAndQuality(piece->star, piece->quality)) {
            gain.exp += row->exppoint;
            gain.light += row->skillpoint;
        }
    return gain;
}

void SacrificePanel::ShowPreview() {
    Ref<LeaderHero> leader = page.Leader();
    if (!leader || pane->GetController("mask")->Index() == 1) return;  // the weapon grows after the effect
    Gain gain = Chosen();
    auto level = Get<Component>("levelComponent");
    LeaderWeapon::ShowLevel(*level, *leader);
    bool full = LeaderWeapon::IsFull(*leader);
    Get("sacrificeButton")->SetGrayed(!bag || bag->GetSelectEquip().empty());
    pane->GetController("experience")->SetPage(full ? "max" : "up");
    Get<ResourcesComponent>("rewardResources")->Init(light, gain.light);
    Get("gain")->SetText("");
    // A full weapon gains no experience, but the light that the pieces bring has been shown above
    // all the same.
    if (full || gain.exp == 0) return;
    auto [reached, percent] = Reached(*leader, gain.exp);
    // Counted from the start of the present level, with a hundred for each level gained: from
    // level 3 to 65 percent into level 5 makes 2 * 100 + 65 = 265.
    int64_t steps = (reached - leader->Info().fabao_level()) * int64_t{100} + percent;
    auto bar = level->Get<ProgressBar>("n6");
    bar->SetValue(static_cast<double>(leader->Info().fabao_exp() + gain.exp));
    bar->Get("title")->SetText(std::to_string(steps) + "%");
    Get("gain")->SetText(reached > leader->Info().fabao_level() ? LocalizedDataTool::GetStringWithFormat("LEADER_WEAPON_REACHES", reached)
                                                                : "");
}

void SacrificePanel::OnPiece(const Ref<ServerEquipData>& piece, bool selected) {
    if (!tip) {
        tip = EquipTip::Create();
        if (tip) pane->AddChild(tip);
        if (tip) tip->SetPosition(Get("equipPos")->Position());
        if (tip) tip->SetTouchable(false);
        if (tip) tip->SetScale(0.8f, 0.8f);  // what the piece would bring stands below
    }
    // Comes before the early return, since letting go of a piece changes the preview as well.
    ShowPreview();
    if (!selected || !tip) {
        CloseTip();
        return;
    }
    tip->Init(piece, EquipMenu::Information);
    tip->SetVisible(true);
    Get("touch")->SetVisible(true);
}

void SacrificePanel::OnSacrifice() {
    if (!bag || bag->GetSelectEquip().empty()) return UIManager::Instance()->ShowPopWarningByIndex("SELECT_EQUIP");
    const auto& chosen = bag->GetSelectEquip();
    // One rare piece among many is enough for the question; without any the request goes out at
    // once.
    if (std::ranges::none_of(chosen, [](const auto& piece) { return piece->star >= rareStar || piece->IsRare(); })) return Send();
    auto question = std::make_shared<WarningWindowArg>(LocalizedDataTool::GetString("RARE_ITEMS"));
    question->style = WarningStyle::ConfirmCancel;
    // The answer may come after the window is gone, so the callback holds its own reference to the
    // pane and asks it before it touches this.
    question->confirmCall = [this, keep = Ref<Component>(pane)] {
        if (keep->IsAlive()) Send();
    };
    UIManager::Instance()->ShowWarning(question);
}

void SacrificePanel::Send() {
    Ref<LeaderHero> leader = page.Leader();
    if (!leader) return;
    std::vector<int64_t> guids;
    // The selection is read again here, so what goes out is what is selected when the player
    // confirms, not when he was asked.
    for (const Ref<ServerEquipData>& piece : bag->GetSelectEquip()) guids.push_back(piece->guid);
    // A refresh of the bag while the question was open may have emptied the selection.
    if (guids.empty()) return;
    // Has to be noted before the request, because ShowResult subtracts it from the new state: 10
    // light here and 14 later show a gain of 4.
    before = {leader->Info().fabao_level(), leader->Info().fabao_exp(), Light()};
    SendMsgRequestLeaderSacrifice(guids);
}

void SacrificePanel::OnSynchronised() {
    CloseTip();
    if (bag) bag->Refresh();
}

void SacrificePanel::OnSacrificed() {
    CloseTip();
    if (bag) bag->Refresh();
    pane->GetController("mask")->SetIndex(1);
    auto end = [this, keep = Ref<Component>(pane)] {
        // The player may have left meanwhile.
        if (!keep->IsAlive() || pane->GetController("mask")->Index() == 0) return;
        // The mask goes back first, as ShowPreview draws nothing while it stands at 1.
        pane->GetController("mask")->SetIndex(0);
        ShowPreview();
        ShowResult();
    };
    // The view must not stay closed to the player, whatever becomes of the effect.
    if (!UITool::CreatEffect(*Get<Graph>("effectPos"), "ui_shenqixianji", effectTime, end)) end();
}

void SacrificePanel::ShowResult() {
    Ref<LeaderHero> leader = page.Leader();
    const LeaderFabaoProperty* now = leader ? LeaderWeapon::LevelOf(*leader) : nullptr;
    // The row of the old level may be missing; the attributes then count from 0.
    const LeaderFabaoProperty* then =
        leader ? Tables::Get<LeaderMainDataSet>().GetLeaderFabaoPropertyData(leader->Info().fabao_id(), before.level) : nullptr;
    promotion->SetVisible(now != nullptr);
    if (!now) return;
    bool risen = now->level != before.level;
    auto panel = promotion->Get<Component>("panel");
    const char* experience = !risen ? "noUP" : LeaderWeapon::IsFull(*leader) ? "max" : "up";
    panel->GetController("experience")->SetPage(experience);
    panel->Get("CurrentValue")->SetText(std::to_string(before.level));
    panel->Get("UpValue")->SetText(std::to_string(now->level));
    panel->Get<ResourcesComponent>("ResourcesComponent")->Init(light, Light() - before.light);
    auto bar = panel->Get<ProgressBar>("ExpProgressBar2");
    // A level that asks for no experience counts as full, and its bar stands at 1 of 1 rather than
    // having a maximum of 0.
    bool full = now->exp <= 0;
    bar->SetMax(full ? 1 : now->exp);
    // After a rise the bar starts empty, since the old experience belonged to a lower level.
    // Without one it runs on from the old value, say from 40 to 70.
    bar->SetValue(full ? 1 : risen ? 0 : static_cast<double>(before.exp));
    if (!full) bar->TweenValue(static_cast<double>(leader->Info().fabao_exp()), 1);
    else bar->Get("title")->SetText(LocalizedDataTool::GetString("FULL_LV"));
    constexpr std::array shown{GameMessage::ATE_MAXHP, GameMessage::ATE_ATTACK, GameMessage::ATE_DEFENCE};
    panel->Get<List>("propertyList")->Fill(shown, [&](Component& line, int attribute) {
        // The attribute's number finds its name and is also its index in AttrList, so both have to
        // keep the same order.
        auto index = static_cast<size_t>(attribute);
        line.GetController("property")->SetPage(risen ? "plus" : "base");
        line.Get("title")->SetText(PropertyManageCtrl::GetName(attribute));
        line.Get("CurrentValue")->SetText(std::to_string(then ? then->AttrList()[index] : 0));
        line.Get("NewValue")->SetText(std::to_string(now->AttrList()[index]));
    });
    LeaderWeapon::ShowModel(*promotion->Get<Graph>("weapenSpine"), *leader, 42);
    promotion->GetTransition("sacrifice")->Play();
}

}  // namespace Orvane
