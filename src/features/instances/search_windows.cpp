/*
 * Holds the windows around a search: the page where it is started for a ticket, the news about a
 * map, the announcement of a region and the final result. The start page sends a request and moves
 * on to SearchGodWindow when the event for it comes. The other three get their content through
 * SetData and make their own OnClose the action for going back. On closing, two of them post a
 * refresh for the page below, while the last calls the function it was given.
 */
#include "instances/search_windows.h"

#include "data/constant_table.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/search_gods_table.h"
#include "data/item/client_item_data.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/weather_table.h"
#include "engine/script/class.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/package.h"
#include "toolkit/progress_bar.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr float godScale = 55, fighterScale = 1.65f;

// The ticket's item id comes from the constants table, so the price, the resource bar and the
// check before a start agree on it.
int Ticket() {
    return ConstantDataTool::GetIntVal("searchgods_ticket");
}

void ShowRegion(Loader& loader, const std::string& name) {
    loader.SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::SearchGods, name));
}

void ShowFigure(Graph& holder, const std::string& name) {
    Ref<SceneObject> figure = CreateGodFigure(name, godScale, fighterScale);
    // Null clears the holder when neither kind of figure could be made.
    holder.SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
}

/// The page below may show the same picture.
void TellPage() {
    EventSystem::Instance()->PostEvent(MessageDefine::OnRefreshSearchGodWindow);
}

}  // namespace

// Tries the figure for pages and falls back to the one from battle. The result is null when both
// fail, so callers have to check it.
Ref<SceneObject> CreateGodFigure(const std::string& name, float onPages, float inBattle) {
    Ref<SceneObject> figure = UITool::CreateSpine(name, 0);
    // Chosen before the fallback fills in the pointer; afterwards the two kinds couldn't be told
    // apart. With factors 55 and 1.65, a page figure of scale 1 ends at 55 and a battle figure at
    // 1.65.
    const float size = figure ? onPages : inBattle;
    if (!figure) figure = UIManager::Instance()->CreateBattleHeroSpine(name, 0);
    if (figure) figure->SetScale(figure->Scale() * size);
    return figure;
}

// --- Where a search begins

void PrepositionWindow::OnInit() {
    for (const char* package : {"UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/ChallengeInstanceWindow"})
        AddPackage(package);
    Build("UIRes/SearchGodWindow", "PrepositionWindow");
    OnTap("closeButton", &PrepositionWindow::OnBack, "OnClickBackButton");
    OnTap("helpBtn", &PrepositionWindow::OnHelp, "OpenHelpWindow");
    OnTap("btnStart", &PrepositionWindow::OnStart, "OnSearchStart");
}

void PrepositionWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::OnStartSearchCtrl, this, &PrepositionWindow::OnStarted, "PrepositionWindow.OnStartSearchCtrl");
    // Buying may change the number of tickets, so the price, the bar and the text are drawn again.
    events.On(MessageDefine::OnBuyStaminaRET, this, &PrepositionWindow::ShowTickets, "PrepositionWindow.OnBuyStaminaRET");
}

void PrepositionWindow::InitData(EventArgs*) {
    std::vector<RewardItem> items;
    // The constant lists ids alone, hence a count of 0 for each.
    for (int item : ConstantDataTool::GetListInt("searchgods_rewardshow")) items.push_back({item, 0});
    IconBase::Fill(*Get<List>("itemList"), ClientRewardListTool::GetShowItemList(items), false, true);
    ShowFigure(*Get<Graph>("danzhuSpine"), ConstantDataTool::GetStrVal("searchgods_spine"));
    ShowTickets();
}

void PrepositionWindow::ShowTickets() {
    Get<ResourcesComponent>("btnStart/fightRes")->Init(Ticket(), 1, true);
    // This method runs again on Refresh and after a purchase; without clearing, the bar would gain
    // another ticket entry each time.
    Get<ResourceBar>("resBar")->Clear();
    Get<ResourceBar>("resBar")->Add(Ticket());
    bool some = ServerData<ServerBagData>().HasItem(Ticket());
    Get("textIntroduce")->SetText(LocalizedDataTool::GetString(some ? "SEARCH_GOD_BUY_TICKET" : "SEARCH_GOD_TICKET_NOENOUGH"));
}

void PrepositionWindow::OnStart() {
    // Sends the request and stays; OnStarted opens the search once the event arrives.
    if (CheckMaterialIsFull(Ticket(), 1, true)) return SearchGodsData::RequireCtrlGods(SearchGodsData::Start);
    UIManager::Instance()->ShowPopWarningByIndex("SEARCH_GOD_NO_TICKET");
}

void PrepositionWindow::OnStarted() {
    OnBack();
    // Forgets the regions announced in the last search. This has to happen before SearchGodWindow
    // opens, because its AnnounceRegion skips regions that are still noted.
    ServerDataManager::Instance()->userClientData.ClearSearchGodsNewRegion();
    UIManager::Instance()->GoToPage(WindowPage::SearchGodWindow);
}

void PrepositionWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

void PrepositionWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("adventureSearchGod");
}

// --- What is known

void IntelligenceWindow::OnInit() {
    AddPackage("UIRes/Weather");
    Build("UIRes/SearchGodWindow", "IntelligenceWindow");
    OnTap("touch", &IntelligenceWindow::OnClose, "OnClickBackButton");
}

void IntelligenceWindow::SetData(EventArgs* args) {
    // Set up before the arguments are checked, so going back closes the window even when they are
    // missing or of another type.
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &IntelligenceWindow::OnClose));
    auto* given = As<IntelligenceWndArgs>(args);
    const SearchGodsMainTableData* map = given ? Tables::Get<SearchGodsDataSet>().SearchGodsMainList.Find(given->searchid) : nullptr;
    if (!map) return;
    Get("textName")->SetText(LocalizedDataTool::GetString(map->regionname));
    Get("textMoster")->SetText(LocalizedDataTool::GetString(map->oldgodsname));
    Get("textMosterDes")->SetText(LocalizedDataTool::GetString(map->oldgodsdes));
    ShowRegion(*Get<Loader>("mapLoader"), map->regionpic);
    // This id is a text and serves directly as the figure's name.
    ShowFigure(*Get<Graph>("monster01"), map->oldgodsId);
    if (const WeatherTableData* weather = Tables::Get<WeatherDataSet>().WeatherList.Find(map->weather)) {
        Get("textWeather")->SetText(LocalizedDataTool::GetString(weather->weatherName));
        Get("weatherDes")->SetText(LocalizedDataTool::GetString(weather->weatherdes));
        Get("weatherIcon")->SetIcon(Package::ItemUrl("Weather", weather->weatherIcon_1));
    }
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayUIEffectVoic("openMap");
}

void IntelligenceWindow::OnClose() {
    CloseSelf();
    // SearchGodWindow had stopped its weather sound for this window and starts it again on this
    // event.
    TellPage();
}

// --- A new region

void NewRegionWindow::OnInit() {
    AddPackage("UIRes/Weather");
    Build("UIRes/SearchGodWindow", "NewRegionWindow");
    OnTap("touch", &NewRegionWindow::OnClose, "OnTouchContinue");
}

void NewRegionWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &NewRegionWindow::OnClose));
    auto* region = As<SearchNewRegionData>(args);
    if (!region) return;
    Get("regionName")->SetText(region->levelName);
    ShowRegion(*Get<Loader>("bgLoader"), region->mapName);
    // The sender has already resolved the icon's address and localised the name, so both are used
    // as they come.
    Get("weather/weatherLoader")->SetIcon(region->weatherUrl);
    Pages("stage")->SetIndex(region->stage);
}

void NewRegionWindow::OnClose() {
    CloseSelf();
    TellPage();
}

// --- The end

void SearchEndWindow::OnInit() {
    Build("UIRes/SearchGodWindow", "SearchEndWindow");
    OnTap("btnEnd", &SearchEndWindow::OnClose, "OnSearchEnd");
    OnTap("btnComplete", &SearchEndWindow::OnClose, "OnSearchComplete");
}

void SearchEndWindow::SetData(EventArgs* args) {
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &SearchEndWindow::OnClose));
    auto* end = As<SearchEndData>(args);
    if (!end) return;
    // Kept until OnClose, which runs it once.
    closed = end->closeCB;
    Get("mapName")->SetText(end->levelName);
    ShowRegion(*Get<Loader>("map"), end->mapName);
    Pages("complete")->SetPage(end->isAllComplete ? "complete" : "lost");
    Pages("stage")->SetIndex(end->stage);
    // A filling still under way from an earlier call would move the same bar alongside the new
    // one.
    routines.StopAll();
    routines.Start(Fill(end->progress, end->isAllComplete));
}

void SearchEndWindow::OnHide() {
    EnforceWindow::OnHide();
    // The filling touches parts of the window after each wait, so it mustn't go on once the window
    // is hidden.
    routines.StopAll();
}

Routine SearchEndWindow::Fill(float progress, bool complete) {
    constexpr int steps = 30;
    // Hidden until the bar has stopped; then the one button that fits the outcome appears.
    for (const char* button : {"btnEnd", "btnComplete"}) Get(button)->SetVisible(false);
    auto bar = Get<ProgressBar>("expBar");
    bar->SetMax(100);
    bar->SetValue(0);
    // Thirty steps of 1/30 second take about a second. For progress 0.6 the bar stands at 60 * 15
    // / 30 = 30 after step 15 and at 60 after step 30. With progress 0 the loop is skipped and the
    // button shows at once.
    for (int step = 1; progress > 0 && step <= steps; ++step) {
        co_await Seconds(1.f / steps);
        bar->SetValue(static_cast<double>(progress * 100) * step / steps);
    }
    Get(complete ? "btnComplete" : "btnEnd")->SetVisible(true);
}

void SearchEndWindow::OnClose() {
    // Taken out of the member first: a second close then finds nothing to call, and the function
    // stays alive in the local while the window closes.
    auto call = std::exchange(closed, nullptr);
    CloseSelf();
    // Runs after CloseSelf because it may change pages.
    if (call) call();
}

SCRIPT_ARGS(IntelligenceWndArgs, searchid)
SCRIPT_ARGS(SearchNewRegionData, levelName, mapName, weatherUrl, stage)
SCRIPT_ARGS(SearchEndData, levelName, mapName, progress, isAllComplete, closeCB, stage)

}  // namespace Orvane
