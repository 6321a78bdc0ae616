/*
 * Shows where a running search stands: its map and weather, what can be found, and one or two
 * fights. RefreshWindow is the centre: it looks up the map and the stop from the server's search
 * data, then either hands over to the end window or fills the page. ShowFight stores the level
 * behind each start button, and OnFight reads it back when the button is tapped. Windows opened
 * from here report back when they close, by an event that redraws the map or by a callback that
 * leaves for the start page.
 */
#include <algorithm>

#include "data/hero/hero_tables.h"
#include "data/instances/instance_args.h"
#include "data/instances/search_gods_data.h"
#include "data/instances/search_gods_table.h"
#include "data/item/client_item_data.h"
#include "data/item/items.h"
#include "data/level/level_table.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/skill/weather_table.h"
#include "data/team/team_args.h"
#include "instances/search_windows.h"
#include "media/audio_manager.h"
#include "media/ui_texture_manager.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/package.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/item_icons.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

// Factors for CreateGodFigure: the first is for a figure made for pages, the second for the one
// borrowed from battle.
constexpr float bossScale = 90, fighterScale = 0.9f;
constexpr int weatherScale = 100;

SearchGodsData& Search() {
    return ServerData<SearchGodsData>();
}

const SearchGodsMainTableData* Map() {
    return Tables::Get<SearchGodsDataSet>().SearchGodsMainList.Find(Search().searchData.currentMapId);
}

/// None when there is no search.
const SearchGodsLevelTableData* Stop() {
    // A level id of zero or below stands for no stop entered yet, and the map's first level takes
    // its place. With id 12 row 12 is sought, with id 0 the row of firstlevel. The result is also
    // null when the table lacks that row.
    const SearchGodsMainTableData* map = Map();
    int level = Search().searchData.searchLevelId;
    return map ? Tables::Get<SearchGodsDataSet>().SearchGodsLevelList.Find(level > 0 ? level : map->firstlevel) : nullptr;
}

std::vector<RewardItem> Finds(const SearchGodsLevelTableData& stop) {
    // The table has six fixed pairs of item and number, and unused ones hold item 0. Pairs such as
    // {5, 2}, {0, 0}, {7, 1} shrink to the first and the last, in the same order.
    std::vector<RewardItem> finds{{stop.rewarditem1, stop.itemnum1}, {stop.rewarditem2, stop.itemnum2}, {stop.rewarditem3, stop.itemnum3},
                                  {stop.rewarditem4, stop.itemnum4}, {stop.rewarditem5, stop.itemnum5}, {stop.rewarditem6, stop.itemnum6}};
    std::erase_if(finds, [](const RewardItem& find) { return find.showItem == 0; });
    return finds;
}

}  // namespace

void SearchGodWindow::OnInit() {
    for (const char* package :
         {"UIRes/Weather", "UIRes/MaterialIcon", "UIRes/HeroIcon", "UIRes/EquipIcon", "UIRes/ChallengeInstanceWindow"})
        AddPackage(package);
    Build("UIRes/SearchGodWindow", "SearchGodWindow");
    OnTap("closeButton", &SearchGodWindow::OnBack, "OnClickBackButton");
    OnTap("helpBtn", &SearchGodWindow::OnHelp, "OpenHelpWindow");
    OnTap("giveUp", &SearchGodWindow::OnGiveUp, "OnGiveUpSearch");
    // Both buttons share one handler, which tells them apart by the last character of their names.
    OnTap("btnStart1", &SearchGodWindow::OnFight, "OnEnterFight1");
    OnTap("btnStart2", &SearchGodWindow::OnFight, "OnEnterFight2");
    auto bar = Get<ResourceBar>("resBar");
    for (int item : {CommonEnum::PrimaryMaterials, CommonEnum::MiddleMaterials, CommonEnum::SeniorMaterials, CommonEnum::StaminaId})
        bar->Add(item);
}

void SearchGodWindow::OnShown() {
    PageWindow::OnShown();
    // OnGiveUp merely sends a request; the page leaves when this event arrives.
    events.On(MessageDefine::OnGiveUpSearchCtrl, this, &SearchGodWindow::BackToSearchBegin, "SearchGodWindow.OnGiveUpSearchCtrl");
    // IntelligenceWindow and NewRegionWindow post this as they close. ShowMap sets the picture
    // again and restarts the weather sound, while the fights stay as they are.
    events.On(MessageDefine::OnRefreshSearchGodWindow, this, &SearchGodWindow::ShowMap, "SearchGodWindow.OnRefreshSearchGodWindow");
    // After a quit the page may be back before the result.
    events.On(MessageDefine::OnSearchGodFightEnd, this, &SearchGodWindow::RefreshWindow, "SearchGodWindow.OnSearchGodFightEnd");
    RefreshWindow();
}

void SearchGodWindow::OnHide() {
    PageWindow::OnHide();
    // ShowMap loads its picture under this path and starts the weather sound; both are ended here,
    // so neither outlasts the page.
    UITextureManager::Instance().UnloadPath(UITextureManager::SearchGods);
    if (AudioManager* audio = AudioManager::Instance()) audio->FastStopWeather();
}

void SearchGodWindow::ShowMap() {
    const SearchGodsMainTableData* map = Map();
    if (!map) return;
    Get<Loader>("MapLoader_FullScreen")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::SearchGods, map->regionpic));
    auto holder = Get<Graph>("spineWeather");
    // A map without an effect gives no figure, and then no sound either.
    Ref<SceneObject> over = map->weathereffect.empty() ? nullptr : UITool::CreateSpine(map->weathereffect, -1);
    // Multiplies the figure's own scale instead of replacing it: 1 becomes 100, 0.5 becomes 50.
    if (over) over->SetScale(over->Scale() * static_cast<float>(weatherScale));
    // Null is passed on purpose: it removes the weather of an earlier map when this one has none.
    holder->SetNativeObject(over ? std::make_shared<MaterialGoWrapper>(over) : nullptr);
    // The sound shares its name with the effect.
    if (AudioManager* audio = AudioManager::Instance(); audio && over) audio->PlayWeather("UiVoice/" + map->weathereffect);
}

void SearchGodWindow::RefreshWindow() {
    auto& search = Search();
    const SearchGodsMainTableData* map = Map();
    const SearchGodsLevelTableData* stop = Stop();
    // Without both rows the page stays as it was.
    if (!map || !stop) return;
    // Has to run before the sound is stopped further down, because it starts that sound.
    ShowMap();
    Component* pane = ContentPane();
    pane->Get("MapName")->SetText(LocalizedDataTool::GetString(stop->areaname));
    pane->GetController("stage")->SetIndex(stop->area);
    // A search that is over goes to the end window, and its fights and finds aren't filled in.
    if (search.searchData.progressState != ESearchState::Normal) return ShowEnd(*map, *stop);
    // There is no return here: the rest of the page is filled in while the window with the news is
    // opened. When that window closes, its refresh event brings the sound back through ShowMap.
    if (search.searchData.searchLevelId == ServerSearchData::notYet) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::IntelligenceWindow, std::make_shared<IntelligenceWndArgs>(map->id),
                                                 true);
        if (AudioManager* audio = AudioManager::Instance()) audio->FastStopWeather();  // until the news have been read
    }

    IconBase::Fill(*pane->Get<List>("itemList"), ClientRewardListTool::GetShowItemList(Finds(*stop)), true, true);
    pane->Get("CheckName")->SetText(LocalizedDataTool::GetString(stop->levelname));
    if (const WeatherTableData* weather = Tables::Get<WeatherDataSet>().WeatherList.Find(map->weather)) {
        pane->Get("weather/weatherLoader")->SetIcon(Package::ItemUrl("Weather", weather->weatherIcon_1));
        pane->Get("weather/textWeather")->SetText(LocalizedDataTool::GetString(weather->weatherName));
        pane->Get("weather/weatherDes")->SetText(LocalizedDataTool::GetString(weather->weatherdes));
    }
    // Must follow the weather block, because AnnounceRegion copies the icon that was set there.
    bool announced = AnnounceRegion(*map, *stop);
    // A second level id of 0 means that the stop has a single fight.
    bool two = stop->levelid2 != 0;
    // The page and its boss component each have a controller of this name, and the two have to
    // agree.
    for (const Ref<Component>& one : {Ref<Component>(pane), pane->Get<Component>("CmptBoss")})
        one->GetController("monster")->SetPage(two ? "two" : "one");
    // Reset before the fights are shown: ShowFight moves this controller to the number of a fight
    // already passed, and a later reset would wipe that out.
    pane->GetController("level")->SetPage("none");
    ShowFight(1, stop->levelid1);
    ShowFight(2, stop->levelid2);
    pane->Get("textDes1")->SetText(LocalizedDataTool::GetString("SEARCH_GOD_RULE1"));
    pane->Get("textDes2")->SetText(LocalizedDataTool::GetString("SEARCH_GOD_RULE2"));
    if (two && stop->levelid1 != 0)
        EventSystem::Instance()->PostEvent(MessageDefine::OnSearchGodsBothLevel, std::make_shared<SearchGodsBothLevelEventArg>(stop->id));
    // Plays when the stop differs from the one shown last. Going from 3 to 4 plays it; a first
    // view with 0 remembered, or a refresh at 4, doesn't. A region just announced takes precedence
    // over it.
    if (!announced && search.lastSearchLevelId > 0 && search.lastSearchLevelId != stop->id) pane->GetTransition("pass")->Play();
    // Stored after the comparison above, which needs the former stop.
    search.lastSearchLevelId = stop->id;
}

// Packs the outcome for SearchEndWindow, which gets finished text and values and looks nothing up
// in the search tables.
void SearchGodWindow::ShowEnd(const SearchGodsMainTableData& map, const SearchGodsLevelTableData& stop) {
    auto args = std::make_shared<SearchEndData>();
    args->isAllComplete = Search().searchData.progressState == ESearchState::Complete;
    args->levelName = LocalizedDataTool::GetString(stop.areaname);
    // Despite its name this carries the picture's name, not a text; the text to read goes into
    // levelName.
    args->mapName = map.regionpic;
    // A share of one, as the end window multiplies it by 100 for its bar.
    args->progress = args->isAllComplete ? 1 : Search().LostProgress();
    args->stage = stop.area;
    // The Ref keeps this page alive for as long as the callback is held. Should the page be hidden
    // by the time it is called, the player isn't moved elsewhere.
    args->closeCB = [self = Ref(this)] {
        if (self->IsShowing()) self->BackToSearchBegin();
    };
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::SearchEndWindow, args, true);
}

bool SearchGodWindow::AnnounceRegion(const SearchGodsMainTableData& map, const SearchGodsLevelTableData& stop) {
    UserClientData& known = ServerDataManager::Instance()->userClientData;
    // A region is announced at a stop whose keylevel is 1, and once for each stop id until
    // PrepositionWindow clears the memory at the start of a new search.
    if (stop.keylevel != 1 || known.HaveSearchGodsNewRegion(stop.id)) return false;
    // Noted before the window opens, so another refresh meanwhile finds the region known and
    // doesn't open it twice.
    known.UpdateSearchGodsNewRegion(stop.id);
    auto args = std::make_shared<SearchNewRegionData>();
    args->levelName = LocalizedDataTool::GetString(stop.areaname);
    args->mapName = map.regionpic;
    args->weatherUrl = Get("weather/weatherLoader")->Icon();
    args->stage = stop.area;
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::NewRegionWindow, args);
    return true;
}

// Fills one of the two places; number has to be 1 or 2, since it indexes the array and completes
// the names of the button and the boss graph. A level without a row disables the button and clears
// the boss.
void SearchGodWindow::ShowFight(int number, int level) {
    fights[number - 1] = level;
    std::string name = "btnStart" + std::to_string(number);
    const LevelInfoData* row = Tables::Get<LevelDataSet>().GetLevelInfo(level);
    Get(name)->SetEnabled(row != nullptr);
    // Called even without a row, with group 0, so that a boss from an earlier stop doesn't stay
    // behind. The second figure is mirrored.
    ShowBoss("CmptBoss/MonsterSpine0" + std::to_string(number), row ? row->battleGroup : 0, number == 2);
    if (!row) return;
    Get<ResourcesComponent>(name + "/fightRes")->Init(CommonEnum::StaminaId, row->physical, true);
    // Of two fights one may be passed already: its button, enabled above, is disabled again and
    // the controller marks its number.
    if (Search().searchData.passedBattleLevelId == level) {
        Get(name)->SetEnabled(false);
        ContentPane()->GetController("level")->SetIndex(number);
    }
}

/// The first boss of the last wave; nobody where there is no fight.
void SearchGodWindow::ShowBoss(const std::string& graph, int battleGroup, bool right) {
    auto holder = Get<Graph>(graph);
    // Emptied first, so each early return below leaves nobody standing there.
    holder->SetNativeObject(nullptr);
    const auto& levels = Tables::Get<LevelDataSet>();
    const BattleEnemyGroup* group = levels.GetBattleGroup(battleGroup);
    if (!group || group->waves.empty()) return;
    // Bosses are told by enemyType 1 in the property table, not by their place in the wave. With
    // types 0, 1, 1 the second enemy is taken; an enemy without a property row is passed over.
    auto boss = std::ranges::find_if(group->waves.back(), [&](const BattleEnemyInfo& enemy) {
        const EnemyPropertyData* property = levels.GetEnemyProperty(enemy.propertyId);
        return property && property->enemyType == 1;
    });
    if (boss == group->waves.back().end()) return;
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(boss->enemyId);
    Ref<SceneObject> figure = hero ? CreateGodFigure(hero->animID, bossScale, fighterScale) : nullptr;
    if (!figure) return;
    Vec3 scale = figure->Scale();
    // A negative x mirrors the figure and keeps its size: 90 becomes -90.
    if (right) scale.x = -scale.x;
    figure->SetScale(scale);
    holder->SetNativeObject(std::make_shared<MaterialGoWrapper>(figure));
}

void SearchGodWindow::OnFight(EventContext& context) {
    // Turns the button's name into an index: for "btnStart2" '2' - '1' gives 1, the second fight.
    // The names therefore have to end in 1 or 2.
    int level = fights[context.sender->name.back() - '1'];
    const LevelInfoData* row = Tables::Get<LevelDataSet>().GetLevelInfo(level);
    if (!row || !CheckMaterialIsFull(CommonEnum::StaminaId, row->physical, true)) return;
    auto args = std::make_shared<TeamPageArgs>(level);
    args->sceneType = SceneTypeEnum::SearchGods;
    // The team page is told which heroes the search data lists as resting.
    args->resting = Search().searchData.restheros;
    UIManager::Instance()->GoToPage(WindowPage::SearchGodsPVETeamWindow, args);
}

void SearchGodWindow::OnGiveUp() {
    // The request goes out once the player confirms; nothing on the page changes until the event
    // registered in OnShown arrives.
    UIManager::Instance()->ShowWarningByIndex("SEARCH_GOD_GIVE_UP", [] { SearchGodsData::RequireCtrlGods(SearchGodsData::GiveUp); });
}

/// The page where searches begin takes this one's place.
void SearchGodWindow::BackToSearchBegin() {
    OnBack();
    UIManager::Instance()->GoToPage(WindowPage::PrepositionWindow);
}

void SearchGodWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

void SearchGodWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("adventureSearchGod");
}

}  // namespace Orvane
