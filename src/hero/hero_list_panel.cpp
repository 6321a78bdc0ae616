/*
 * Keeps a filtered and sorted copy of the player's heroes and draws it as a virtual list. Reload
 * rebuilds it from the server's data, and the frame steps through it by place with At and PlaceOf.
 * What a tap means is left to the frame, while the marks on each head depend on whether a hero is
 * being trained.
 */
#include "hero/hero_list_panel.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/hero_develop_window.h"
#include "hero/hero_train_panel.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"

namespace Orvane {
namespace {

/// More stars, better quality, higher level, then the higher id.
bool Before(const Ref<NormalHero>& a, const Ref<NormalHero>& b) {
    // Everything compares downwards, so the GUID is negated to put the lower one first: of 5 and
    // 9, -5 is greater and 5 leads. It also gives otherwise equal heroes a fixed order. Both need
    // a heroMain, which Reload makes sure of before sorting.
    auto key = [](const NormalHero& hero) { return std::tuple(hero.GetStar(), hero.heroMain->colorQuality, hero.GetLevel(), hero.GetConfigId(), -hero.GetGUID()); };
    return key(*a) > key(*b);
}

constexpr int stars = 6, firstQuality = 3, lastQuality = 7;

}  // namespace

HeroListPanel::HeroListPanel(HeroDevelopWindow& frame, Ref<Component> pane) : HeroPanel(frame, std::move(pane)) {
    auto list = Get<List>("list");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnClick(context); });
    std::vector<std::string> filters{LocalizedDataTool::GetString("FILTER_ALL")};
    // The order fixes what an index means in Reload: 0 is all, 1 to 6 are six stars down to one, 7
    // to 11 are quality 7 down to 3.
    for (int star = stars; star >= 1; --star) filters.push_back(LocalizedDataTool::GetStringWithFormat("FILTER_STAR", star));
    for (int quality = lastQuality; quality >= firstQuality; --quality) filters.push_back(LocalizedDataTool::GetString("HERO_QUALITY" + std::to_string(quality)));
    auto filter = Get<ComboBox>("filter");
    filter->SetItems(filters);
    filter->SetSelectedIndex(0);
    filter->OnChanged([this](EventContext&) { OnFilter(); });
    Get("btnExtend")->SetClick([this](EventContext&) { OnExtend(); });
}

// The condition outlasts later reloads, until the player picks a filter. The filter is set back to
// "all" so that it does not hide heroes on offer.
void HeroListPanel::Offer(std::function<bool(const NormalHero&)> fits) {
    offered = std::move(fits);
    Get<ComboBox>("filter")->SetSelectedIndex(0);
    Reload();
}

void HeroListPanel::OnFilter() {
    offered = nullptr;
    Reload();
}

void HeroListPanel::Reload() {
    // No selection, a negative index, counts as "all".
    int filter = std::max(Get<ComboBox>("filter")->SelectedIndex(), 0);
    heroes.clear();
    const auto& all = ServerData<ServerHeroData>().GetNormalHeroList();
    for (const Ref<NormalHero>& hero : all) {
        if (!hero->heroMain || (offered && !offered(*hero))) continue;
        // Index 1 gives 6 + 1 - 1 = 6 stars, index 6 gives 1.
        if (filter >= 1 && filter <= stars && hero->GetStar() != stars + 1 - filter) continue;
        // Index 7 gives quality 7 - 0 = 7, index 11 gives 7 - 4 = 3.
        if (filter > stars && hero->heroMain->colorQuality != lastQuality - (filter - stars - 1)) continue;
        heroes.push_back(hero);
    }
    std::ranges::sort(heroes, Before);
    Get<List>("list")->SetItemCount(Count());
    Get<List>("list")->RefreshList();
    Get("empty")->SetVisible(heroes.empty());
    const auto& bag = ServerData<ServerBagData>();
    // Counts the whole roster and not the filtered list, since it is set against the bag's room.
    Get("count")->SetText(std::to_string(all.size()) + "/" + std::to_string(bag.GetCurHeroBagCount()));
    Get("count")->SetColor(bag.CheckHeroesBag() ? Color{255, 110, 100, 255} : Color{});
}

// Gives 0 outside the list, so callers may step past either end.
int64_t HeroListPanel::At(int place) const {
    return place >= 0 && place < Count() ? heroes[static_cast<size_t>(place)]->GetGUID() : 0;
}

int HeroListPanel::PlaceOf(int64_t guid) const {
    auto found = std::ranges::find_if(heroes, [&](const auto& hero) { return hero->GetGUID() == guid; });
    return found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

void HeroListPanel::Draw(int index, Component& item) {
    auto* head = dynamic_cast<HeroDevelopHead*>(&item);
    if (!head) return;
    const Ref<NormalHero>& hero = heroes[static_cast<size_t>(index)];
    head->Init(hero, ServerData<ServerHeroData>().IsNewHero(hero->GetGUID()));
    HeroTrainPanel* training = frame.Training();
    // In training the selection marks the hero on the training head and the multiple selection its
    // materials; otherwise it marks the hero shown. A head is greyed when WhyNot returns a reason,
    // and an empty text means the hero can be used.
    head->SetHeadSelec(training ? training->IsHead(*hero) : frame.Hero() == hero);
    head->Head()->SetMultSelect(training && training->IsMaterial(*hero));
    head->SetGrayed(training && !training->WhyNot(*hero).empty());
    head->Get("lock")->SetVisible(hero->IsLocked());
}

void HeroListPanel::OnClick(EventContext& context) {
    auto* head = dynamic_cast<HeroDevelopHead*>(context.item.Get());
    if (head && head->Hero()) frame.Tapped(head->Hero());
}

void HeroListPanel::OnExtend() {
    UIManager& ui = *UIManager::Instance();
    if (!ui.IsRegistered(EnforceWindowPage::BagextensionWindow)) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    ui.OpenEnforceWindow(EnforceWindowPage::BagextensionWindow, std::make_shared<IntArg>(1));
}

}  // namespace Orvane
