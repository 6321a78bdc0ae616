/*
 * Keeps the sorted heroes a team may draw from and the one who waits for a place. Refresh rebuilds
 * them, Draw marks each row from the draft and the pick, and OnClick turns a tap into a pick, an
 * unpick, a removal or a warning. The draft is only read here; the owner acts through the two
 * callbacks.
 */
#include "widgets/hero_picker.h"

#include <algorithm>
#include <tuple>

#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "data/team/team_draft.h"
#include "ui/ui_manager.h"
#include "widgets/carried_heads.h"
#include "widgets/holding.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.5f;

}  // namespace

HeroPicker::HeroPicker(Ref<List> given, const TeamDraft& draft, std::function<void(int64_t)> takeOut, std::function<void()> changed)
    : list(std::move(given)), draft(draft), takeOut(std::move(takeOut)), changed(std::move(changed)) {
    list->SetVirtual();
    // Both handlers capture `this`, so the picker must neither move nor die while the list can
    // still call them.
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnClick(context); });
}

/// The mightiest first.
void HeroPicker::Refresh() {
    heroes.clear();
    // Heroes without a table row are dropped here, because the sort below reads heroMain
    // unchecked.
    for (const Ref<NormalHero>& hero : ServerData<ServerHeroData>().GetNormalHeroList())
        if (hero->heroMain && (!onlyQuality || hero->heroMain->colorQuality == onlyQuality)) heroes.push_back(hero);
    // Stars decide first, then quality, level and config id: five stars at level 1 stand before
    // four stars at level 80. Full ties keep the order of the server list.
    std::ranges::stable_sort(heroes, std::greater(), [](const Ref<NormalHero>& hero) {
        return std::tuple(hero->GetStar(), hero->heroMain->colorQuality, hero->GetLevel(), hero->GetConfigId());
    });
    list->SetItemCount(static_cast<int>(heroes.size()));
    list->RefreshList();
}

void HeroPicker::ShowQuality(int quality) {
    onlyQuality = quality;
    list->FromTop();
    Refresh();
}

void HeroPicker::Draw(int index, Component& item) {
    const Ref<NormalHero>& hero = heroes[static_cast<size_t>(index)];
    auto* wounded = dynamic_cast<HeroHead_Expedition*>(&item);
    // The list may hold expedition items with a head inside, or plain heads.
    Ref<HeroHead> head = wounded ? wounded->Get<HeroHead>("heroHead") : Ref(dynamic_cast<HeroHead*>(&item));
    if (!head) return;
    if (wounded) wounded->Init(hero, draft.Seats().carried);
    else head->Init(hero);
    head->OpenSelection();
    head->SetMultSelect(draft.Has(hero->GetGUID()));
    head->SetSelected2(hero->GetGUID() == picked);
    head->SetGrayed(draft.Rests(hero->GetGUID()));
    // Watch takes effect once per item, so the callback asks the head for its present hero and
    // does not capture the one drawn now.
    Holding::Watch(item, holdTime, [head = head.Get()] {
        head->ShowHeroTip();
        return true;
    });
}

void HeroPicker::OnClick(EventContext& context) {
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    // Ended also uses up the mark of a long press, so the next tap counts again.
    if (index < 0 || index >= static_cast<int>(heroes.size()) || Holding::Ended(*context.item)) return;
    int64_t hero = heroes[static_cast<size_t>(index)]->GetGUID();
    if (draft.Has(hero)) {
        picked = 0;
        takeOut(hero);
    } else if (draft.Rests(hero)) {
        // Nothing has changed, so this leaves before the redraw and the callback.
        return UIManager::Instance()->ShowPopWarning(draft.WhyNot(hero));
    } else {
        picked = picked == hero ? 0 : hero;
    }
    list->RefreshList();
    changed();
}

}  // namespace Orvane
