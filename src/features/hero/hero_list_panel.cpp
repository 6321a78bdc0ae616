/*
 * Keeps the filtered and sorted roster in heroes and draws it through a virtual list, whose
 * indexes point into that vector. Reload rebuilds it from the server data, the bar's choice and
 * the training's own test, offered. The training may set the bar through Offer or OfferStar; the
 * player's choice waits in own meanwhile and comes back with an empty Offer, unless the player has
 * touched the bar since. Taps go to the window, which decides what they mean.
 */
#include "hero/hero_list_panel.h"

#include <algorithm>

#include "data/common_args.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "hero/bag_room.h"
#include "hero/hero_develop_window.h"
#include "hero/hero_train_panel.h"
#include "hero/limits.h"
#include "toolkit/combo_box.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"
#include "widgets/hero_heads.h"
#include "widgets/holding.h"

namespace Orvane {
namespace {

/// More stars, better quality, higher level, then the higher id.
bool Before(const Ref<NormalHero>& a, const Ref<NormalHero>& b) {
    auto key = [](const NormalHero& hero) {
        // The negated GUID settles ties, the lower GUID first, so equal heroes don't change places
        // between reloads. heroMain must be set; Reload drops heroes without it before sorting.
        return std::tuple(hero.GetStar(), hero.heroMain->colorQuality, hero.GetLevel(), hero.GetConfigId(), -hero.GetGUID());
    };
    return key(*a) > key(*b);
}

constexpr float holdSeconds = 0.5f;

}  // namespace

HeroListPanel::HeroListPanel(HeroDevelopWindow& frame, Ref<Component> pane) : DevelopPanel(frame, std::move(pane)) {
    auto list = Get<List>("HeroList");
    list->SetVirtual();
    list->OnDraw([this](int index, Component& item) { Draw(index, item); });
    list->OnClickItem([this](EventContext& context) { OnClick(context); });
    Get<List>("ScreenBarClassList")->OnClickItem([this](EventContext&) {
        own.reset();  // this is what the player wants now
        this->frame.Redraw();
    });
    Get<ComboBox>("ScreenButton")->OnChanged([this](EventContext&) {
        own.reset();
        // The bar's entries depend on the kind chosen, so they are rebuilt before the redraw reads
        // the selection.
        ShowBar();
        this->frame.Redraw();
    });
    OnTap(Get("bagExternBtn"), "OnClickExtrenBag", [] { ExtendBag(BagKind::Hero); });
    ShowAll();
}

// Resets the filters without rebuilding heroes; the list changes with the next Reload.
void HeroListPanel::ShowAll() {
    offered = nullptr;
    lowFirst = false;
    own.reset();
    SetBar(0, 0);
}

void HeroListPanel::ShowBar() {
    bool stars = Get<ComboBox>("ScreenButton")->SelectedIndex() == 0;
    auto bar = Get<List>("ScreenBarClassList");
    std::vector<std::string> words{LocalizedDataTool::GetString("BAG_ALL")};
    if (stars) {
        for (int star = highestStar; star >= 1; --star) words.push_back(std::to_string(star) + "★");
    } else {
        for (int quality = highestQuality; quality >= lowestQuality; --quality)
            words.push_back(LocalizedDataTool::GetString("HERO_QUALITY" + std::to_string(quality)));
    }
    bar->Fill(words, &Component::SetText);
    bar->SetSelectedIndex(0);
}

// Tag 0 is everything, and the rest run downwards from the highest: if the highest star is 6, tag
// 1 means 6 and tag 2 means 5.
int HeroListPanel::Wanted() const {
    int tag = Get<List>("ScreenBarClassList")->SelectedIndex();
    if (tag <= 0) return 0;
    return (Get<ComboBox>("ScreenButton")->SelectedIndex() == 0 ? highestStar : highestQuality) + 1 - tag;
}

void HeroListPanel::SetBar(int kind, int tag) {
    Get<ComboBox>("ScreenButton")->SetSelectedIndex(kind);
    // ShowBar selects entry 0, so the tag has to be set after it.
    ShowBar();
    Get<List>("ScreenBarClassList")->SetSelectedIndex(tag);
}

void HeroListPanel::KeepOwn() {
    // A choice already kept stays, so going from one training page to another doesn't replace it
    // with a bar the training has set.
    if (!own) own = {Get<ComboBox>("ScreenButton")->SelectedIndex(), Get<List>("ScreenBarClassList")->SelectedIndex()};
}

void HeroListPanel::Offer(std::function<bool(const NormalHero&)> fits) {
    if (fits) {
        KeepOwn();
        // Keeps the player's kind but opens the bar to everything, so that just the test narrows
        // the list.
        SetBar(own->kind, 0);
    } else if (own) {
        SetBar(own->kind, own->tag);
        own.reset();
    }
    offered = std::move(fits);
    lowFirst = false;
    Reload();
}

void HeroListPanel::OfferStar(int star) {
    KeepOwn();
    // The reverse of Wanted: with a highest star of 6, star 5 selects tag 2, which reads back as
    // 5.
    SetBar(0, highestStar + 1 - star);
    offered = nullptr;
    lowFirst = true;
    Reload();
}

void HeroListPanel::Reload() {
    bool stars = Get<ComboBox>("ScreenButton")->SelectedIndex() == 0;
    int wanted = Wanted();
    heroes.clear();
    const auto& all = ServerData<ServerHeroData>().GetNormalHeroList();
    for (const Ref<NormalHero>& hero : all) {
        if (!hero->heroMain || (offered && !offered(*hero))) continue;
        if (!wanted || wanted == (stars ? hero->GetStar() : hero->heroMain->colorQuality)) heroes.push_back(hero);
    }
    std::ranges::sort(heroes, Before);
    // The stable sort keeps the order of Before among heroes of the same level.
    if (lowFirst) std::ranges::stable_sort(heroes, {}, [](const auto& hero) { return hero->GetLevel(); });
    Get<List>("HeroList")->SetItemCount(Count());
    Get<List>("HeroList")->RefreshList();
    pane->GetController("emptyBag")->SetIndex(heroes.empty());
    const auto& bag = ServerData<ServerBagData>();
    // Counts the whole roster, not the filtered list, since that is what takes up room.
    Get("NumShow")->SetText(std::to_string(all.size()) + "/" + std::to_string(bag.GetCurHeroBagCount()));
    Get("NumShow")->SetColor(bag.CheckHeroesBag() ? Color{255, 110, 100, 255} : Color{});
}

int64_t HeroListPanel::At(int place) const {
    return place >= 0 && place < Count() ? heroes[static_cast<size_t>(place)]->GetGUID() : 0;
}

int HeroListPanel::PlaceOf(int64_t guid) const {
    auto found = std::ranges::find_if(heroes, [&](const auto& hero) { return hero->GetGUID() == guid; });
    return found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

void HeroListPanel::ScrollTo(int64_t guid) {
    // A hero whom the filter hides has no place, and the list stays where it is.
    if (int place = PlaceOf(guid); place >= 0) Get<List>("HeroList")->ScrollToView(place);
}

void HeroListPanel::Draw(int index, Component& item) {
    auto* head = dynamic_cast<HeroDevelopHead*>(&item);
    if (!head) return;
    // Needs the item count to match heroes, which Reload sees to by setting it after each rebuild.
    const Ref<NormalHero>& hero = heroes[static_cast<size_t>(index)];
    head->Init(hero, ServerData<ServerHeroData>().IsNewHero(hero->GetGUID()));
    HeroTrainPanel* training = frame.Training();
    // In training the mark belongs to the hero being raised, and materials get a second mark;
    // otherwise it follows the window's hero.
    bool chosen = training ? training->IsHead(*hero) : frame.Hero() == hero;
    head->SetHeadSelec(chosen);
    head->Get("MainSelect")->SetVisible(chosen && training);
    head->Head()->SetMultSelect(training && training->IsMaterial(*hero));
    // WhyNot gives a reason as text; an empty one means that the hero can be picked.
    head->SetGrayed(training && !training->WhyNot(*hero).empty());
    head->Get("lock")->SetVisible(hero->IsLocked());
    // Before somebody is fed to others, the player may want to know who it is.
    Holding::Watch(*head, holdSeconds, [this, head] {
        if (!frame.Training()) return false;
        head->ShowHeroTip();
        return true;
    });
}

void HeroListPanel::OnClick(EventContext& context) {
    auto* head = dynamic_cast<HeroDevelopHead*>(context.item.Get());
    // Letting go after a long hold also arrives as a click; Ended filters it out, so looking at a
    // hero's tip doesn't pick him.
    if (head && head->Hero() && !Holding::Ended(*head)) frame.Tapped(head->Hero());
}

void HeroListPanel::OnExtended() {
    UIManager::Instance()->ShowPromptByDesId("BAG_HERO_PROMPT", {std::to_string(ServerData<ServerBagData>().GetCurHeroBagCount())});
    frame.Redraw();
}

}  // namespace Orvane
