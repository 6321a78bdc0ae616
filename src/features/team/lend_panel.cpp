/*
 * Shows the player's heroes and sends the one chosen for lending to the server. Refresh() fills
 * and sorts the list, a tap only remembers a hero, and Confirm() sends him. The choice is kept as
 * a GUID and not as a row, so it survives sorting.
 */
#include "team/lend_panel.h"

#include <algorithm>

#include "data/hero/hero_requests.h"
#include "data/hero/server_hero_data.h"
#include "data/server_data.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"

namespace Orvane {
namespace {

constexpr float holdTime = 0.5f;

}  // namespace

void FriendHeroHead::OnConstruct() {
    Get("HeroHead")->SetTouchable(false);
}

void FriendHeroHead::Init(const Ref<NormalHero>& hero, bool assist) {
    Ref<HeroHead> head = Get<HeroHead>("HeroHead");
    head->Init(hero);
    GetController("state")->SetIndex(assist);
    Holding::Watch(*this, holdTime, [head = head.Get()] {
        head->ShowHeroTip();
        return true;
    });
}

void FriendHeroHead::SetChosen(bool chosen) {
    Get("down")->SetVisible(chosen);
}

LendPanel::LendPanel(Ref<List> given) : list(std::move(given)) {
    list->SetVirtual();
    list->OnDraw([this](int index, Component& row) { Draw(index, row); });
    list->OnClickItem([this](EventContext& context) { OnHero(context); });
}

void LendPanel::Refresh() {
    // Sorts the panel's own copy; the roster keeps its order.
    heroes = ServerData<ServerHeroData>().GetNormalHeroList();
    std::ranges::sort(heroes, [](const auto& a, const auto& b) {
        // The lent hero goes first whatever his might. Equal heroes yield false both ways, as the
        // sort requires.
        if (a->IsAssistHero() != b->IsAssistHero()) return a->IsAssistHero();
        return NormalHero::OrderDes(*a, *b) < 0;
    });
    list->SetItemCount(static_cast<int>(heroes.size()));
    list->RefreshList();
}

void LendPanel::Draw(int index, Component& row) const {
    auto* head = dynamic_cast<FriendHeroHead*>(&row);
    if (!head || index >= static_cast<int>(heroes.size())) return;
    const Ref<NormalHero>& hero = heroes[static_cast<size_t>(index)];
    head->Init(hero, hero->IsAssistHero());
    // No hero is marked while picked is 0, as it is after Open().
    head->SetChosen(hero->GetGUID() == picked);
}

void LendPanel::OnHero(EventContext& context) {
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    if (index < 0 || index >= static_cast<int>(heroes.size()) || Holding::Ended(*context.item)) return;
    picked = heroes[static_cast<size_t>(index)]->GetGUID();
    // Redraws the visible rows, so the mark also leaves the hero picked before.
    list->RefreshList();
}

void LendPanel::Confirm() const {
    // Confirming without a tap sends nothing, and the lent hero stays.
    if (picked) SendMsgSetAssistHero(picked);
}

}  // namespace Orvane
