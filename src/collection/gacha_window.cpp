/*
 * Shows the open summon pools as tabs, draws the chosen pool with its hero and costs, and sends
 * the summon request. ShowPools filters and sorts the table rows, settles the choice and calls
 * ShowPool to draw it; a tap on a tab just changes the choice and redraws. The answer comes as an
 * event: OnSummoned joins it with the remembered pool and number and opens the result window,
 * whose closing leads back to ShowPools. ShowPool reads the choice without a null test, so its
 * callers set it first.
 */
#include "collection/gacha_window.h"

#include <algorithm>

#include "data/hero/collection_args.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/gacha_tables.h"
#include "data/unlock/unlock_rules.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "protocol/commerce.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {

void GachaMainWindow::OnInit() {
    // ShowPool later builds the hero picture's address from the GachaPool package, so that package
    // is needed besides the window's own.
    for (const char* package : {"UIRes/GachaPool", "UIRes/HeroIcon"}) AddPackage(package);
    Build("UIRes/GachaUI", "GachaMainWindow");
    panel = curOpContentPane;
    OnTap("GachaMainWindow/fanhui", &GachaMainWindow::OnBack, "OnBackButton");
    OnTap("GachaMainWindow/LuckydrawButton", &GachaMainWindow::OnOne, "OnGachaOne");
    OnTap("GachaMainWindow/LuckydrawButtonPlus", &GachaMainWindow::OnMore, "OnGachaMore");
    OnTap("GachaMainWindow/btnAchives", &GachaMainWindow::OnArchive, "OpenHeroAchive");
    OnTap("GachaMainWindow/explainButton", &GachaMainWindow::OnExplain, "OnExplain");
    // The tap only sends the request; the record window opens in OnRecord, once the reply event
    // arrives.
    panel->Get("purchaseRecordExplainButton")->SetClick([](EventContext&) { SendMsgRequestGachaRecord(); });
    panel->Get<List>("GachapoolList")->OnClickItem(Named(&GachaMainWindow::OnPool, "RefreshCard"));
    for (int ticket : {CommonEnum::NormalRaffle, CommonEnum::AdvancRaffle}) panel->Get<ResourceBar>("ResourceBar")->Add(ticket);
}

void GachaMainWindow::OnShown() {
    PageWindow::OnShown();
    Get<Loader>("backLoader")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPhotoBackground, "UIBack"));
    events.On(MessageDefine::OnGachaRet, this, &GachaMainWindow::OnSummoned, "GachaMainWindow.OnGachaRet");
    events.On(MessageDefine::OnGachaRecordRet, this, &GachaMainWindow::OnRecord, "GachaMainWindow.OnGachaRecordRet");
    // A summon changes what the player owns, so closing the result draws the costs and the
    // affordable mark anew.
    events.On(MessageDefine::CloseGachaResult, this, &GachaMainWindow::ShowPools, "GachaMainWindow.CloseGachaResult");
    InitBackwardCallEventStack();
    AddBackwardCallEventStackByBtn(panel->Get("fanhui").Get());
    RegNoticeDot(panel->Get<Component>("btnAchives").Get(), LDotHeroAchivesRecord);
    // Registers two marks for every row of the table, open or not, because ShowPools may bring a
    // pool in later while these callbacks stay the same.
    for (const GachaPoolManager& row : Tables::Get<GachaDataSet>().GachaPoolManagerList)
        for (auto [kind, mark] : {std::pair(LDotGacha, "redDot"), std::pair(LNewGachaPool, "new")})
            RegNotice([this, id = row.id, mark](bool visible, NoticeNode&) {
                // The callback keeps the id and looks up the tab each time, since the position
                // changes whenever ShowPools rebuilds the list. A pool that isn't listed gives the
                // end position, and the test below then leaves the tabs alone.
                auto place = std::ranges::find(pools, id, &GachaPoolManager::id);
                auto* tab = dynamic_cast<Component*>(panel->Get<List>("GachapoolList")->GetChildAt(static_cast<int>(place - pools.begin())));
                if (place != pools.end() && tab) tab->Get(mark)->SetVisible(visible);
            }, kind, {row.id});
    SetUpdateNotice();
}

void GachaMainWindow::InitData(EventArgs*) {
    // Forgetting the choice makes ShowPools fall back to the first tab; Refresh skips this step
    // and so keeps the player's choice.
    pool = nullptr;
    ShowPools();
}

void GachaMainWindow::ShowPools() {
    pools.clear();
    for (const GachaPoolManager& row : Tables::Get<GachaDataSet>().GachaPoolManagerList)
        if (UnlockRules::CheckGachaEnable(row)) pools.push_back(&row);
    // Lowest priority value first: 3, 1, 2 become 1, 2, 3. Being stable, the sort leaves rows of
    // equal priority in table order.
    std::ranges::stable_sort(pools, {}, &GachaPoolManager::priority);
    Ref<List> tabs = panel->Get<List>("GachapoolList");
    // Tabs are refilled in the order of pools, so tab 2 stands for pools[2]; OnPool and the notice
    // callbacks rely on this match.
    tabs->RemoveChildrenToPool();
    for (const GachaPoolManager* row : pools)
        if (Ref<Component> tab = tabs->AddItemFromPool()) {
            tab->SetText(Describe(row->name_des));
            tab->SetIcon(row->pic);
        }
    // The bool serves as the page number: 0 when no pool is open, 1 otherwise.
    panel->GetController("open")->SetIndex(!pools.empty());
    if (pools.empty()) return;
    // The old choice stays if its row is still among the open ones, even at another position;
    // otherwise the first row takes its place. Comparing pointers is enough, as both come from the
    // same table.
    auto kept = std::ranges::find(pools, pool);
    if (kept == pools.end()) kept = pools.begin();
    pool = *kept;
    tabs->SetSelectedIndex(static_cast<int>(kept - pools.begin()));
    ShowPool();
    SetUpdateNotice();
}

void GachaMainWindow::OnPool(EventContext& context) {
    // A child index of -1 becomes a huge number as size_t, so the single upper test below refuses
    // it too.
    auto index = static_cast<size_t>(panel->Get<List>("GachapoolList")->ChildIndex(context.item.Get()));
    if (index >= pools.size()) return;
    pool = pools[index];
    ShowPool();
}

void GachaMainWindow::ShowPool() {
    // Drawing a pool while its new activity is open records its id in the user's client data, and
    // the notices are then told to update.
    if (auto* hub = ServerDataManager::Instance(); hub && UnlockRules::GachaNewActivityOpen(pool->id)) {
        hub->userClientData.UpdateGachaNewActivityPool(pool->id);
        SetUpdateNotice();
    }
    panel->Get("hero1")->SetIcon(Package::ItemUrl("GachaPool", pool->heropic));
    panel->Get("evaluate")->SetText(Describe(pool->briefIntroduction));
    ShowCost("LuckydrawButton", pool->oncecostid, pool->oncecostnum);
    // Marks the single summon as affordable: with a cost of 5, owning 5 shows the dot and owning 4
    // hides it.
    panel->Get("LuckydrawButton/redDot")->SetVisible(ServerData<ServerBagData>().GetItemCount(pool->oncecostid) >= pool->oncecostnum);
    // Page 1 is for a pool whose repeated summon count is 0, page 0 for one with any other count.
    panel->GetController("buttonType")->SetIndex(pool->repeatedlytime == 0);
    panel->Get("LuckydrawButtonPlus")->SetText(LocalizedDataTool::GetStringWithFormat("GACHA_MULTIPLE_NAME", pool->repeatedlytime));
    ShowCost("LuckydrawButtonPlus", pool->repeatedlycostid, pool->Repeatedlycostnum);
    // A row without a known hero is still drawn: no figure, an empty name and quality page 0.
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(pool->showHero);
    auto holder = panel->Get<Graph>("Spine");
    Ref<SceneObject> figure = hero ? UIManager::Instance()->CreateHeroUISpine(hero->animID, 0) : nullptr;
    if (figure) figure->SetScale({80, 80, 1});
    // Set even when there is no figure, so that the hero of the pool shown before isn't left in
    // the holder.
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    panel->Get("heroName")->SetText(hero ? Describe(hero->name) : "");
    panel->GetController("colorQuality")->SetIndex(hero ? hero->colorQuality : 0);
}

void GachaMainWindow::ShowCost(const char* name, int item, int number) {
    Ref<Component> button = panel->Get<Component>(name);
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    if (!row) return;
    int64_t owned = ServerData<ServerBagData>().GetItemCount(item);
    button->Get("loader")->SetIcon(UITool::GetResourceIcon(row->GetIcon()));
    // Owned comes before needed: 3 tickets for a cost of 10 read "3/10" and turn red, while 10 or
    // more get the default colour.
    button->Get("costNum")->SetText(std::to_string(owned) + "/" + std::to_string(number));
    button->Get("costNum")->SetColor(owned < number ? Color{220, 20, 60, 255} : Color{});
}

void GachaMainWindow::Summon(GachaNum number) {
    if (!pool) return;
    UIManager& ui = *UIManager::Instance();
    // The number is remembered here because OnSummoned takes it from this field, not from the
    // reply.
    gachaNum = number;
    // The hero bag is tested before the tickets, so a player who lacks both room and tickets sees
    // only the bag warning. Either failure returns before anything is sent.
    if (ServerData<ServerBagData>().CheckHeroesBag()) return ui.ShowPopWarningByIndex("HERO_BAG_FULL");
    bool one = number == GachaNum::One;
    if (!CheckMaterialIsFull(one ? pool->oncecostid : pool->repeatedlycostid, one ? pool->oncecostnum : pool->Repeatedlycostnum, true)) return ui.ShowPopWarningByIndex("GACHA_NO_ITEM");
    SendMsgRequestGacha(pool->id, number);
}

void GachaMainWindow::OnSummoned(EventArgs* args) {
    auto* came = As<GachaRetArgs>(args);
    if (!came) return;
    auto result = std::make_shared<GachaResultWindowArg>();
    // The reply may find no pool chosen, and the result then carries id 0.
    result->id = pool ? pool->id : 0;
    result->opt = gachaNum;
    result->heroList = came->heroes;
    result->newGroups = came->newGroups;
    if (auto* audio = AudioManager::Instance()) audio->PlayReplaceEffect("choukayinxiao");
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaResultWindow, result);
}

void GachaMainWindow::OnRecord(EventArgs* args) {
    // Hands on the event's own arguments as a shared pointer, so they live as long as the record
    // window needs them.
    if (args) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaRecordWindow, args->shared_from_this());
}

void GachaMainWindow::OnExplain() {
    if (pool) UIManager::Instance()->ShowExplainWindow(pool->explain);
}
void GachaMainWindow::OnArchive() { UIManager::Instance()->GoToPage(WindowPage::HeroAchivesWindow); }
void GachaMainWindow::OnBack() { UIManager::Instance()->BackMainCity(); }

}  // namespace Orvane
