/*
 * Lists the player's units of one kind and lets taps put them into the shared draft or take them
 * out. Refresh() collects, filters and sorts them into `units`, and the list asks Draw() for rows
 * by index, so `units` and the item count must change together. OnClick() edits the draft and
 * calls `changed` so that the owner can redraw. `place` is the target of the next choice, or -1
 * for the first free one.
 */
#include "team/team_picker.h"

#include <algorithm>
#include <tuple>

#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "team/team_draft.h"
#include "toolkit/button.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"

namespace Orvane {
namespace {

constexpr int stars = 6;
constexpr float holdTime = 0.5f;

}  // namespace

TeamPicker::TeamPicker(Ref<Component> given, TeamDraft& draft, std::function<void()> changed) : pane(std::move(given)), draft(draft), changed(std::move(changed)) {
    auto list = pane->Get<List>("list");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnClick(context); });
    auto filter = pane->Get<ComboBox>("filter");
    std::vector<std::string> names{LocalizedDataTool::GetString("FILTER_ALL")};
    // The entries run from six stars down to one after the first, so index 2 means five stars;
    // Refresh() reckons back with stars + 1 - filter.
    for (int star = stars; star >= 1; --star) names.push_back(LocalizedDataTool::GetStringWithFormat("FILTER_STAR", star));
    filter->SetItems(names);
    filter->SetSelectedIndex(0);
    filter->OnChanged([this](EventContext&) { Refresh(); });
    pane->GetController("kind")->OnChanged([this](EventContext&) {
        // The controller's pages must stand in the order of Kind.
        kind = static_cast<Kind>(pane->GetController("kind")->Index());
        place = -1;
        Refresh();
        this->changed();
    });
}

void TeamPicker::Open(int newPlace) {
    kind = newPlace == Team::LEADER_POS ? Leaders : newPlace == Team::GODBEAST_POS ? Beasts : Heroes;
    // Set silently, because the constructor's handler would also call `changed`, before `place`
    // has its new value.
    pane->GetController("kind")->SetIndexSilently(kind);
    place = kind == Heroes ? newPlace : -1;
    Refresh();
}

void TeamPicker::Refresh() {
    const auto& roster = ServerData<ServerHeroData>();
    int filter = pane->Get<ComboBox>("filter")->SelectedIndex();
    pane->Get("filter")->SetVisible(kind == Heroes);
    units.clear();
    auto add = [&](const auto& all) {
        // Units without heroMain are left out, as the sort reads it unchecked.
        for (const auto& unit : all)
            if (unit->heroMain && (kind != Heroes || filter < 1 || unit->GetStar() == stars + 1 - filter)) units.emplace_back(unit.Get());
    };
    if (kind == Leaders) add(roster.GetLeaderHeroList());
    else if (kind == Beasts) add(roster.GetGodBeastList());
    else add(roster.GetNormalHeroList());
    std::ranges::sort(units, std::greater(), [this](const Ref<HeroBase>& unit) {
        // Sorted from the greatest down, so members of the team come first; the guid settles ties.
        return std::tuple(draft.Has(unit->GetGUID()), unit->GetStar(), unit->heroMain->colorQuality, unit->GetLevel(), unit->GetConfigId(), unit->GetGUID());
    });
    pane->Get<List>("list")->SetItemCount(static_cast<int>(units.size()));
    pane->Get<List>("list")->RefreshList();
}

void TeamPicker::Draw(int index, Component& item) {
    auto* head = dynamic_cast<HeroHead*>(&item);
    if (!head) return;
    const HeroBase& unit = *units[static_cast<size_t>(index)];
    if (auto* hero = dynamic_cast<NormalHero*>(units[static_cast<size_t>(index)].Get())) head->Init(hero);
    else head->Init(unit.heroMain, unit.GetLevel(), 0);
    // Asks the head at the time of the hold, so a reused item tells of the hero it shows now.
    Holding::Watch(*head, holdTime, [head] {
        if (head->Hero()) head->ShowHeroTip();
        return head->Hero() != nullptr;
    });
    head->SetMultSelect(draft.Has(unit.GetGUID()));
}

void TeamPicker::OnClick(EventContext& context) {
    auto list = pane->Get<List>("list");
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    if (index < 0 || index >= static_cast<int>(units.size()) || Holding::Ended(*context.item)) return;
    Ref<HeroBase> unit = units[static_cast<size_t>(index)];
    // A leader who is in already goes to Put() instead, which leaves him where he is.
    if (draft.Has(unit->GetGUID()) && kind != Leaders) {
        draft.Remove(unit->GetGUID());
    } else if (!draft.Put(*unit, place)) {
        return UIManager::Instance()->ShowPopWarningByIndex("HERO_TEAM_MAX");
    }
    // The chosen place serves one tap; the next hero goes to the first free place. The list is
    // redrawn but not sorted again, so rows don't jump after a tap.
    place = -1;
    list->RefreshList();
    changed();
}

}  // namespace Orvane
