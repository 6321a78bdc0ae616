/*
 * Lets the player pick a recipe, fills its places with owned heroes, sends the combination and
 * celebrates the answer. Two members carry the state: recipe, a row of the table, and chosen, one
 * hero for each place or null. Select() sets the recipe, then Fill() chooses and ShowSlots()
 * draws, in that order. A tap on a place opens MaterialChooseWindow, which reports back through a
 * callback and changes that one place. OnCombine() only asks; the OnHeroCombine event starts
 * Celebrate(), which ends with a fresh Select().
 */
#include "collection/combine_window.h"

#include <algorithm>
#include <numeric>
#include <tuple>

#include "data/constant_table.h"
#include "data/hero/collection_args.h"
#include "data/hero/hero_requests.h"
#include "data/hero/hero_tables.h"
#include "data/hero/server_hero_data.h"
#include "data/item/items.h"
#include "data/server_data.h"
#include "engine/script/class.h"
#include "protocol/account.pb.h"
#include "protocol/develop.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/hero_warnings.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {

void HeroCombineWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/SkillIcon"}) AddPackage(package);
    Build("UIRes/CompositeWindow", "CompositeWindow");
    // The pane exists only after Build(), and the lines below as well as Slot() reach everything
    // through panel.
    panel = curOpContentPane;
    OnTap("CompositeWindow/fanhui", &HeroCombineWindow::OnBack, "OnClickBackButton");
    OnTap("CompositeWindow/btn", &HeroCombineWindow::OnCombine, "OnClickCombine");
    OnTap("CompositeWindow/btnList", &HeroCombineWindow::OnCompose, "OnClickOpenCompose");
    OnTap("CompositeWindow/helpBtn", &HeroCombineWindow::OnHelp, "OpenHelpWindow");
    for (size_t place = 0; place < places; ++place) Slot(place)->OnClick(Named(&HeroCombineWindow::OnSlot, "OnClickMtr"));
    for (int item : {CommonEnum::GoldId, CommonEnum::Currency1Id}) panel->Get<ResourceBar>("ResourceBar")->Add(item);
    panel->Get<List>("listHeroCard")->OnClickItem([this](EventContext& context) {
        const auto& recipes = Tables::Get<HeroCombineDataSet>().HeroCombineList;
        auto index = static_cast<size_t>(panel->Get<List>("listHeroCard")->ChildIndex(context.item.Get()));
        // A negative index becomes a huge size_t, so this one comparison turns it away too.
        if (index < recipes.size()) Select(recipes[index]);
    });
    SendClientAction(0, GameMessage::CA_EnterCombineUI);
}

// Places count from 0 but the names from 1: place 0 is "heroCard001". "heroCard005" shows what the
// recipe makes.
Ref<CmptCombineItem> HeroCombineWindow::Slot(size_t place) const {
    return panel->Get<CmptCombineItem>("heroCard00" + std::to_string(place + 1));
}

void HeroCombineWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::OnHeroCombine, this, &HeroCombineWindow::OnHeroCombine, "HeroCombineWindow.OnRefreshCombine");
}

// A routine that is stopped halfway never reaches its own EndCelebration(). Without the call here
// the page would stay closed to touch and protected when it is shown again.
void HeroCombineWindow::OnHide() {
    PageWindow::OnHide();
    routines.StopAll();
    if (panel) EndCelebration();
}

// Starts with the first recipe. With an empty table recipe isn't set here, which is why the
// handlers test it before use.
void HeroCombineWindow::InitData(EventArgs*) {
    Ref<List> list = panel->Get<List>("listHeroCard");
    const auto& recipes = Tables::Get<HeroCombineDataSet>().HeroCombineList;
    list->FromTop().Fill(recipes, [](Component& item, const HeroCombineTableData& row) {
        item.Get<CmptCombineItem>("cmptHeroCard")->Init(row, false);
        const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(row.targethero_id);
        item.Get("textName")->SetText(hero ? Describe(hero->name) : "");
    });
    if (recipes.empty()) return;
    list->SetSelectedIndex(0);
    Select(recipes[0]);
}

/// Somebody may have left the roster meanwhile.
void HeroCombineWindow::Refresh() {
    // Selecting again starts Fill() over, so heroes that the player picked by hand give way to the
    // automatic choice.
    if (recipe) Select(*recipe);
}

void HeroCombineWindow::Select(const HeroCombineTableData& row) {
    recipe = &row;
    SendClientAction(row.targethero_id, GameMessage::CA_ViewHeroCombine);
    panel->Get<ResourcesComponent>("money")->Init(row.currencyid, row.currencynum, true);
    panel->Get<CmptCombineItem>("heroCard005")->Init(row, true);
    // Two materials give page 0, three give 1, four give 2. The cast comes before the subtraction
    // because an unsigned size less than 2 would wrap around to a huge number.
    panel->GetController("material")->SetIndex(std::max(0, static_cast<int>(row.Materials().size()) - 2));
    Fill();
    ShowSlots();
}

// Works on a sorted list of places and leaves the places themselves where they are. If the stars
// asked for are 3, 5, 3, the order is 1, 0, 2, and chosen is still indexed by the original place.
void HeroCombineWindow::Fill() {
    auto needs = recipe->Materials();
    std::vector<size_t> order(needs.size());
    std::iota(order.begin(), order.end(), 0);
    // Otherwise a place that takes anybody could take the only one who fits another.
    std::ranges::stable_sort(order, std::greater(), [&](size_t place) { return std::tuple(needs[place].star, needs[place].level); });
    // The search below skips whoever is already in chosen, so leftovers of the last recipe would
    // block heroes.
    chosen = {};
    for (size_t place : order) {
        auto heroes = MaterialsFor(needs[place]);
        // MaterialsFor() puts the least missed first, so the first suitable one who is still free
        // is the best. If there is none, the place stays null.
        auto best = std::ranges::find_if(
            heroes, [&](const MetarialHero& hero) { return hero.IsSuitable() && std::ranges::find(chosen, hero.data) == chosen.end(); });
        if (best != heroes.end()) chosen[place] = best->data;
    }
}

// A place beyond the recipe is reset, a filled one shows its hero, and an open one shows the kind
// it needs in gray. Places beyond the recipe don't count against completeness, but a recipe
// without materials is never complete.
void HeroCombineWindow::ShowSlots() {
    auto needs = recipe->Materials();
    bool complete = !needs.empty();
    for (size_t place = 0; place < places; ++place) {
        Ref<CmptCombineItem> slot = Slot(place);
        if (place >= needs.size()) slot->Reset();
        else if (chosen[place]) slot->Init(*chosen[place]);
        else slot->Init(SampleCardData{needs[place].hero, needs[place].level, needs[place].star}, false);
        complete = complete && (place >= needs.size() || chosen[place]);
    }
    auto holder = panel->Get<Graph>("effects");
    if (!complete) holder->SetNativeObject(nullptr);
    else if (holder->IsEmpty()) UITool::CreatEffect(*holder, "ui_juesejinhua");
    panel->GetController("button")->SetIndex(complete);
    panel->Get("btn")->SetGrayed(!complete);  // a tap still tells what is missing
}

void HeroCombineWindow::OnSlot(EventContext& context) {
    // The last character of the name tells the place: "heroCard003" gives '3' - '1' = 2. This
    // holds for one digit only, so the names in the layout can't change freely.
    auto place = static_cast<size_t>(context.sender->name.back() - '1');
    auto needs = recipe ? recipe->Materials() : std::vector<HeroCombineTableData::Material>{};
    if (place >= needs.size()) return;
    auto args = std::make_shared<MaterialChooseArgs>();
    args->selected = chosen[place];
    // Heroes who stand in another place are offered as well; OnCombine() refuses the same one
    // twice.
    args->heroes = MaterialsFor(needs[place]);
    // The callback may come late. It keeps the window object alive, and it does nothing if another
    // recipe has been selected since or the content is gone, as the place would then mean
    // something else.
    args->SelectCallBack = [this, keep = Ref<HeroCombineWindow>(this), place, row = recipe](const Ref<NormalHero>& hero) {
        if (row != recipe || !ContentPane()) return;
        chosen[place] = hero;
        ShowSlots();
    };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::MaterialChooseWindow, args);
}

// Checks the currency, then walks through the places and stops at the first that is empty or
// repeats a hero. Nothing is sent until the player has passed the warnings about equipment.
void HeroCombineWindow::OnCombine() {
    if (!recipe) return;
    UIManager& ui = *UIManager::Instance();
    if (!CheckMaterialIsFull(recipe->currencyid, recipe->currencynum, true)) return ui.ShowPopWarningByIndex("SHORTAGE_OF_GOLD");
    std::vector<int64_t> guids;
    HeroWarnings::Heroes heroes;
    for (size_t place = 0; place < recipe->Materials().size(); ++place) {
        if (!chosen[place]) return ui.ShowPopWarningByIndex("INSUFFICIENT_MATERIAL");
        if (std::ranges::find(heroes, chosen[place]) != heroes.end()) return ui.ShowPopWarningByIndex("HERO_ALREADY_MATERIAL");
        heroes.push_back(chosen[place]);
        guids.push_back(chosen[place]->GetGUID());
    }
    // Makes one action for each way of treating the equipment. Each holds copies of the recipe's
    // id and of the heroes' ids, so a change on the page while the warning is open doesn't alter
    // what is sent.
    auto combine = [id = recipe->id, guids](OptEquipType option) { return [=] { SendMsgHeroCombine(id, guids, option); }; };
    // The recipe and what the equipment costs are paid from one purse.
    int64_t gold = recipe->currencyid == CommonEnum::GoldId ? recipe->currencynum : 0;
    HeroWarnings::ShowHeroEquiReplaceWarning(heroes, combine(OptEquipType::Destroy), combine(OptEquipType::Unequip),
                                             combine(OptEquipType::Destroy), gold);
}

// The routine outlives the event, so it takes a share in the result instead of a bare pointer. An
// earlier celebration is stopped first, since both would move the same lights.
void HeroCombineWindow::OnHeroCombine(EventArgs* args) {
    auto* result = As<GachaResultWindowArg>(args);
    if (!result) return;
    routines.StopAll();
    routines.Start(Celebrate(std::static_pointer_cast<GachaResultWindowArg>(result->shared_from_this())));
}

/// Lights fly from the places to the middle, and somebody steps out of them.
Routine HeroCombineWindow::Celebrate(std::shared_ptr<GachaResultWindowArg> result) {
    // The table holds thousandths of a second: 1500 becomes 1.5.
    auto seconds = [](const char* name) { return static_cast<float>(ConstantDataTool::GetIntVal(name)) / 1000; };
    const float wait = seconds("compose_ui_time"), flight = seconds("compose_ui_light_effect"),
                end = seconds("compose_ui_wait_time") + 0.3f;
    // Closes the page to touch while the lights fly. EndCelebration() takes back both this and the
    // protection below, so each way out of the routine has to pass through it.
    panel->GetController("touch")->SetIndex(1);
    isProtectWindow = true;  // whoever goes back now misses who has come
    Ref<Transition> shake = panel->GetTransition("composite");
    shake->Play();
    co_await Seconds(shake->Duration());
    const Vec2 middle = panel->Get("heroCard005")->Position();
    for (size_t place = 0; place < places; ++place) {
        // Places that the recipe doesn't use are hidden and get no light. Their holders fly along
        // later, but empty.
        if (!Slot(place)->Shown()) continue;
        auto light = panel->Get<Graph>("effect0" + std::to_string(place + 1));
        light->SetPosition(Slot(place)->Position());
        UITool::CreatEffect(*light, "ui_yuanshen_hecheng");
    }
    co_await Seconds(wait);
    for (size_t place = 0; place < places; ++place) panel->Get("effect0" + std::to_string(place + 1))->TweenMove(middle, flight);
    co_await Seconds(flight);
    for (size_t place = 0; place < places; ++place) panel->Get<Graph>("effect0" + std::to_string(place + 1))->SetNativeObject(nullptr);
    panel->Get("effectBoom")->SetPosition(middle);
    UITool::CreatEffect(*panel->Get<Graph>("effectBoom"), "ui_yuanshen_hecheng_boom");
    co_await Seconds(end);
    EndCelebration();
    // The heroes used up may still stand in the places; selecting again fills these from the
    // roster as it is now.
    if (recipe) Select(*recipe);
    if (!result->heroList.empty()) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaResultWindow, result);
}

// Called at the end of the celebration and from OnHide(), so it must also work when nothing is
// playing.
void HeroCombineWindow::EndCelebration() {
    for (const char* holder : {"effect01", "effect02", "effect03", "effect04", "effectBoom"})
        panel->Get<Graph>(holder)->SetNativeObject(nullptr);
    panel->GetController("touch")->SetIndex(0);
    isProtectWindow = false;
}

void HeroCombineWindow::OnCompose() {
    UIManager::Instance()->GoToPage(WindowPage::HeroComposeWindow);
}
void HeroCombineWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}
void HeroCombineWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("Compose");
}

void MaterialChooseWindow::OnInit() {
    for (const char* package : {"UIRes/HeroIcon", "UIRes/SkillIcon"}) AddPackage(package);
    Build("UIRes/CompositeWindow", "MaterialChooseWindow");
    OnTap("btnClose", &MaterialChooseWindow::OnClose, "OnClickBackButton");
    Get<List>("heroList")->OnDraw(this, &MaterialChooseWindow::DrawCard);
    Get<List>("heroList")->OnClickItem(Named(&MaterialChooseWindow::OnCard, "OnClickItem"));
}

// Marks the hero who already stands in the place. If there is none, selected is -1, and the list
// scrolls to its top instead. The index is worked out before the item count is set, because
// DrawCard() compares with it.
void MaterialChooseWindow::SetData(EventArgs* args) {
    auto* choice = As<MaterialChooseArgs>(args);
    given = choice ? std::static_pointer_cast<MaterialChooseArgs>(choice->shared_from_this()) : nullptr;
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MaterialChooseWindow::OnClose));
    Pages("possess")->SetIndex(given && !given->heroes.empty());
    auto chosen = given ? std::ranges::find(given->heroes, given->selected, &MetarialHero::data) : std::vector<MetarialHero>::iterator();
    selected = given && chosen != given->heroes.end() ? static_cast<int>(chosen - given->heroes.begin()) : -1;
    Ref<List> list = Get<List>("heroList");
    list->SetItemCount(given ? static_cast<int>(given->heroes.size()) : 0);
    list->ScrollToView(std::max(selected, 0));
}

void MaterialChooseWindow::DrawCard(int index, Component& item) {
    auto* card = dynamic_cast<CmptMaterialCard*>(&item);
    // OnClose() lets go of given, so a card that is drawn afterwards has no hero to show.
    if (!card || !given) return;
    card->Init(given->heroes[static_cast<size_t>(index)]);
    card->SetSelected(index == selected);
}

// A tap only moves the mark; the choice is handed over on closing. An unsuitable hero brings up
// his reason and leaves the earlier mark as it was.
void MaterialChooseWindow::OnCard(EventContext& context) {
    Ref<List> list = Get<List>("heroList");
    int index = list->ChildIndexToItemIndex(list->ChildIndex(context.item.Get()));
    if (!given || index < 0 || index >= static_cast<int>(given->heroes.size())) return;
    const MetarialHero& hero = given->heroes[static_cast<size_t>(index)];
    if (!hero.IsSuitable()) return UIManager::Instance()->ShowPopWarningByIndex(hero.reason);
    selected = index;
    list->RefreshList();
}

// Closing is what confirms: the marked hero goes to the callback even if the player tapped nobody
// new. Taking given away first means that a second call finds nothing and reports nothing, while
// the local copy keeps the heroes alive until the callback is done.
void MaterialChooseWindow::OnClose() {
    auto choice = std::exchange(given, nullptr);
    CloseSelf();
    if (choice && choice->SelectCallBack && selected >= 0) choice->SelectCallBack(choice->heroes[static_cast<size_t>(selected)].data);
}

SCRIPT_VALUE(MetarialHero, data, levelsum)
SCRIPT_ARGS(MaterialChooseArgs, selected, heroes, SelectCallBack)

}  // namespace Orvane
