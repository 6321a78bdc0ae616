/*
 * Runs the summoning page: it lists the open pools, shows the chosen one with its hero and prices,
 * and sends the request. The answer is kept in result while a movie plays; then ShowResult hands
 * it to the result window, and closing that brings the page back. Rest is the common way back to a
 * quiet page and comes before each new phase. The pointers in pools and pool lead to table rows.
 * During the guide lesson the page has its own pool, a single button and no price check.
 */
#include "collection/gacha_window.h"

#include <algorithm>
#include <array>

#include "assets/resource_loader.h"
#include "collection/archive_window.h"
#include "collection/result_windows.h"
#include "data/constant_table.h"
#include "data/hero/collection_args.h"
#include "data/hero/hero_tables.h"
#include "data/item/items.h"
#include "data/item/server_bag_data.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/shop/gacha_tables.h"
#include "data/story/guide_args.h"
#include "data/unlock/unlock_rules.h"
#include "media/audio_manager.h"
#include "media/movie_player_tool.h"
#include "media/ui_texture_manager.h"
#include "protocol/commerce.pb.h"
#include "toolkit/graph.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/stage.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/material_check.h"
#include "widgets/resource_bar.h"
#include "widgets/words.h"

namespace Orvane {
namespace {

// These stay in the main resource bar, so ShowPrices leaves them out of the extra cost bar.
constexpr std::array tickets{CommonEnum::NormalRaffle, CommonEnum::AdvancRaffle};

// Asked anew at each use instead of being stored, which is how Update notices that the lesson has
// ended.
bool InLesson() {
    return Lessons::IsRunning(ConstantDataTool::GetIntVal("guide_gacha"));
}

/// Something that opens, and then goes on moving.
void ShowSign(const Ref<Graph>& holder, const std::string& name) {
    Ref<Figure> figure = UITool::CreateSpine(UIManager::Instance()->GetHeroUISpine(name, 0));
    // An absent figure empties the holder, so the sign of the pool before doesn't linger.
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(&figure->Owner()) : nullptr);
    if (!figure) return;
    constexpr float size = 100;
    figure->Owner().SetScale({size, size, 1});
    figure->Play("a", false);
    figure->Queue("b", true);
}

/// There is one for each shape of screen.
std::string MovieFor(float ratio) {
    constexpr std::array<std::pair<float, const char*>, 4> movies{
        {{0.46f, "chouka1560_720"}, {0.56f, "chouka1280_720"}, {0.62f, "chouka1280_800"}, {0.75f, "chouka1024_768"}}};
    // Takes the first entry not narrower than the screen, with 0.01 to spare, so the table must
    // stay in rising order. A screen of 1280 by 720 gives 0.5625, which is past 0.47 but below
    // 0.57, and gets the second movie. From 0.76 up the last one is used.
    auto fits = std::ranges::find_if(movies, [ratio](const auto& movie) { return ratio < movie.first + 0.01f; });
    return fits == movies.end() ? movies.back().second : fits->second;
}

}  // namespace

void GachaMainWindow::OnInit() {
    for (const char* package : {"UIRes/GachaPool", "UIRes/HeroIcon"}) AddPackage(package);
    Build("UIRes/GachaUI", "GachaMainWindow");
    panel = curOpContentPane;
    OnTap("GachaMainWindow/fanhui", &GachaMainWindow::OnBack, "OnBackButton");
    OnTap("GachaMainWindow/LuckydrawButton", &GachaMainWindow::OnOne, "OnGachaOne");
    OnTap("GachaMainWindow/LuckydrawButtonPlus", &GachaMainWindow::OnMore, "OnGachaMore");
    OnTap("GachaMainWindow/btnAchives", &GachaMainWindow::OnArchive, "OpenHeroAchive");
    OnTap("GachaMainWindow/explainButton", &GachaMainWindow::OnExplain, "OnExplain");
    OnTap("btnSkip", &GachaMainWindow::OnSkip, "OnSkipAni");
    panel->Get("purchaseRecordExplainButton")->SetClick([](EventContext&) { SendMsgRequestGachaRecord(); });
    panel->Get<List>("GachapoolList")->OnClickItem(Named(&GachaMainWindow::OnPool, "RefreshCard"));
    for (int ticket : tickets) panel->Get<ResourceBar>("ResourceBar")->Add(ticket);
    // Read once, before Open starts to move and shrink the hero. Rest and Open both return him to
    // these values.
    heroPlace = panel->Get("Spine")->Position();
    heroScale = panel->Get("Spine")->Scale();
}

void GachaMainWindow::OnShown() {
    PageWindow::OnShown();
    Get<Loader>("backLoader")->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::HeroPhotoBackground, "UIBack"));
    events.On(MessageDefine::OnGachaRet, this, &GachaMainWindow::OnSummoned, "GachaMainWindow.OnGachaRet");
    events.On(MessageDefine::OnGachaRecordRet, this, &GachaMainWindow::OnRecord, "GachaMainWindow.OnGachaRecordRet");
    events.On(MessageDefine::CloseGachaResult, this, &GachaMainWindow::OnResultClosed, "GachaMainWindow.CloseGachaResult");
    InitBackwardCallEventStack();
    AddBackwardCallEventStackByBtn(panel->Get("fanhui").Get());
    RegNoticeDot(panel->Get<Component>("btnAchives").Get(), LDotHeroAchivesRecord);
    for (const GachaPoolManager& row : Tables::Get<GachaDataSet>().GachaPoolManagerList)
        for (auto [kind, mark] : {std::pair(LDotGacha, "redDot"), std::pair(LNewGachaPool, "new")})
            RegNotice(
                [this, id = row.id, mark](bool visible, NoticeNode&) {
                    // Looks the tab up by id when the notice comes, because ShowPools rebuilds and
                    // reorders the tabs. A pool that isn't listed has no tab to mark.
                    auto place = std::ranges::find(pools, id, &GachaPoolManager::id);
                    auto* tab =
                        dynamic_cast<Component*>(panel->Get<List>("GachapoolList")->GetChildAt(static_cast<int>(place - pools.begin())));
                    if (place != pools.end() && tab) tab->Get(mark)->SetVisible(visible);
                },
                kind, {row.id});
    SetUpdateNotice();
    PrepareMovie();  // hiding has let it go
}

void GachaMainWindow::OnHide() {
    PageWindow::OnHide();
    // Rest works on the panel, so there is nothing to put back before OnInit has set it.
    if (!panel) return;
    Rest();
    // The loader lets go of the texture before the movie behind it is released.
    Get<Loader>("movies")->SetTexture(nullptr);
    MoviePlayerTool::Instance().ReleaseMovieCtrl();
}

/// A lesson that ends before its summoning leaves the page as it always is. Another day opens other circles.
void GachaMainWindow::Update() {
    Ref<Controller> type = panel ? panel->FindController("type") : nullptr;
    // Waits while a result is pending or the lesson runs. After that, type 1 means a lesson has
    // just ended and is put right at once, while type 0 needs a new day.
    if (!type || result || InLesson() || (type->Index() == 0 && !newDay.HasCome())) return;
    type->SetIndex(0);
    ShowPools();
}

void GachaMainWindow::InitData(EventArgs*) {
    const auto& all = Tables::Get<GachaDataSet>().GachaPoolManagerList;
    const bool lesson = InLesson();
    // Comes before the rest, as it stops an Open still running from the last visit and puts the
    // hero back in place.
    Rest();
    panel->GetController("type")->SetIndex(lesson);
    // Outside a lesson the choice is dropped, and ShowPools takes the first pool. A lesson pool
    // that isn't open gives way to the first one as well.
    pool = lesson ? all.Find(ConstantDataTool::GetIntVal("guide_gacha_pool")) : nullptr;
    if (lesson) UIManager::Instance()->StartGaussianBlurEffect(4, 2);
    ShowPools();
    // Started after ShowPools, because it hides and moves what that has just filled in.
    routines.Start(Open());
}

void GachaMainWindow::Refresh() {
    Rest();
    ShowPools();
    const UIManager& ui = *UIManager::Instance();
    const bool showsResult =
        ui.IsEnforceWindowOpen(EnforceWindowPage::GachaResultWindow) || ui.IsEnforceWindowOpen(EnforceWindowPage::GachaMultResultWindow);
    // Must follow Rest, which makes the panel visible whether or not a result window lies over it.
    panel->SetVisible(!showsResult);
}

/// Whoever looks at his heroes stays; the tickets may have changed.
bool GachaMainWindow::OnReconnectFinish() {
    // No pool may have been open so far, and ShowPrices reads pool without a test.
    if (pool) ShowPrices();
    return true;
}

void GachaMainWindow::Rest() {
    // Tested before result is cleared: a pending result is the sign that the movie's sound may be
    // running.
    if (auto* audio = AudioManager::Instance(); audio && result) audio->StopRelaceEffect();
    // With this gone, a movie that ends late finds nothing to show in OnMovieEnd.
    result = nullptr;
    isProtectWindow = false;
    // Open may be cut off at one of its waits, with the hero half grown; the last lines here
    // restore his place and size.
    routines.StopAll();
    panel->SetVisible(true);
    for (const char* part : {"movies", "btnSkip"}) Get(part)->SetVisible(false);
    panel->GetTransition("FanOPen")->Stop();
    panel->Get("Spine")->SetPosition(heroPlace);
    panel->Get("Spine")->SetScale(heroScale.x, heroScale.y);
}

/// The circle's hero steps out of it, and those who may come too gather around it.
Routine GachaMainWindow::Open() {
    constexpr float step = 0.13f, pause = 0.3f;
    ShowSign(panel->Get<Graph>("gachaBar"), "UIGachaBar");
    panel->GetTransition("openGacha")->Play();
    panel->GetTransition("FanOPen")->Stop();
    for (const char* part : {"hero1", "heroName1", "heroName2", "heroName3", "upLoader"}) panel->Get(part)->SetAlpha(0);
    panel->Get<Graph>("backSpine")->SetNativeObject(nullptr);
    Ref<Object> hero = panel->Get("Spine");
    // He starts at nothing and reaches his stored scale while he moves.
    hero->SetScale(0, 0);
    co_await NextFrame();
    hero->SetPosition(panel->Get("spinePosition")->Position());
    hero->TweenMove(heroPlace, step);
    hero->TweenScale(heroScale, step);
    // The pause starts along with the tweens: the hero arrives after 0.13 seconds, and the guests
    // follow about 0.17 later.
    co_await Seconds(pause);
    // The page may have opened without a pool. ShowGuests also brings back the sign that was
    // emptied above.
    if (pool) ShowGuests();
}

void GachaMainWindow::ShowPools() {
    pools.clear();
    for (const GachaPoolManager& row : Tables::Get<GachaDataSet>().GachaPoolManagerList)
        if (UnlockRules::CheckGachaEnable(row)) pools.push_back(&row);
    // Lower numbers come first, and pools of equal priority keep the order of the table.
    std::ranges::stable_sort(pools, {}, &GachaPoolManager::priority);
    Ref<List> tabs = panel->Get<List>("GachapoolList");
    tabs->Fill(pools, [](Component& tab, const GachaPoolManager* row) {
        tab.SetText(Describe(row->name_des));
        tab.SetIcon(row->pic);
    });
    panel->GetController("open")->SetIndex(!pools.empty());
    // Leaves before ShowPool, which needs a pool.
    if (pools.empty()) return;
    // The chosen pool is found again by its row and not by its position. If it stood third and the
    // first pool closes, it is selected as the second tab.
    auto kept = std::ranges::find(pools, pool);
    if (kept == pools.end()) kept = pools.begin();
    pool = *kept;
    tabs->SetSelectedIndex(static_cast<int>(kept - pools.begin()));
    ShowPool();
    SetUpdateNotice();
}

void GachaMainWindow::OnPool(EventContext& context) {
    auto index = static_cast<size_t>(panel->Get<List>("GachapoolList")->ChildIndex(context.item.Get()));
    // The cast makes a negative index huge, so this one test covers both ends.
    if (index >= pools.size()) return;
    pool = pools[index];
    ShowPool();
}

void GachaMainWindow::ShowPool() {
    // Showing a new pool reports it to the client data, and the notices are refreshed at once
    // instead of at the next visit.
    if (auto* hub = ServerDataManager::Instance(); hub && UnlockRules::GachaNewActivityOpen(pool->id)) {
        hub->userClientData.UpdateGachaNewActivityPool(pool->id);
        SetUpdateNotice();
    }
    panel->GetController("heroNumber")->SetIndex(pool->type);
    panel->GetController("show")->SetIndex(pool->rarityshow);
    panel->GetController("up")->SetIndex(!pool->extrapic.empty());
    panel->Get("evaluate")->SetText(Describe(pool->briefIntroduction));
    ShowGuests();
    ShowHero();
    ShowPrices();
}

void GachaMainWindow::ShowGuests() {
    auto picture = [](const std::string& name) { return name.empty() ? "" : Package::ItemUrl("GachaPool", name); };
    ShowSign(panel->Get<Graph>("backSpine"), pool->background);
    panel->Get("hero1")->SetIcon(picture(pool->heropic));
    // Fills all five places whatever the pool has. With three pictures, the fourth and fifth are
    // blanked, so none stays from the pool before.
    for (size_t i = 0; i < 5; ++i)
        panel->Get("heroName" + std::to_string(i + 1))->SetIcon(i < pool->namepic.size() ? picture(pool->namepic[i]) : "");
    panel->Get("upLoader")->SetIcon(picture(pool->extrapic));
    panel->GetTransition("FanOPen")->Play();
}

void GachaMainWindow::ShowHero() {
    // Without a row for the hero, the figure and name are emptied and the quality goes to 0.
    const HeroMainTableData* hero = Tables::Get<HeroDataSet>().heroMainlist.Find(pool->showHero);
    auto holder = panel->Get<Graph>("Spine");
    Ref<SceneObject> figure = hero ? UIManager::Instance()->CreateHeroUISpine(hero->animID, 0) : nullptr;
    if (figure) figure->SetScale({80, 80, 1});
    holder->SetNativeObject(figure ? std::make_shared<MaterialGoWrapper>(figure) : nullptr);
    panel->Get("heroName")->SetText(hero ? Describe(hero->name) : "");
    panel->GetController("colorQuality")->SetIndex(hero ? hero->colorQuality : 0);
}

void GachaMainWindow::ShowPrices() {
    // A pool with a repeat count of 0 offers single summoning only, and so does the lesson. The
    // controller takes the opposite: index 1 is the page with one button.
    const bool many = pool->repeatedlytime != 0 && !InLesson();
    panel->GetController("buttonType")->SetIndex(!many);
    ShowCost("LuckydrawButton", pool->oncecostid, pool->oncecostnum);
    panel->Get("LuckydrawButton/redDot")->SetVisible(ServerData<ServerBagData>().GetItemCount(pool->oncecostid) >= pool->oncecostnum);
    if (many) {
        panel->Get("LuckydrawButtonPlus")->SetText(LocalizedDataTool::GetStringWithFormat("GACHA_MULTIPLE_NAME", pool->repeatedlytime));
        ShowCost("LuckydrawButtonPlus", pool->repeatedlycostid, pool->Repeatedlycostnum);
    }
    // The tickets are always in sight, anything else only where it is asked for.
    auto bar = panel->Get<ResourceBar>("costBar");
    bar->Clear();
    // Adds at most one item, with the single price first. If that is a ticket and the repeated
    // price is something else, the bar shows the latter; 0 stands for no second price and is
    // skipped.
    for (int item : {pool->oncecostid, many ? pool->repeatedlycostid : 0}) {
        if (!item || std::ranges::find(tickets, item) != tickets.end()) continue;
        bar->Add(item);
        break;
    }
}

void GachaMainWindow::ShowCost(const char* name, int item, int number) {
    Ref<Component> button = panel->Get<Component>(name);
    const IItem* row = ItemSetMsgCtrl::GetItemTableData(item);
    if (!row) return;
    int64_t owned = ServerData<ServerBagData>().GetItemCount(item);
    button->Get("loader")->SetIcon(UITool::GetResourceIcon(row->GetIcon()));
    button->Get("costNum")->SetText(std::to_string(owned) + "/" + std::to_string(number));
    // With 3 owned at a price of 10 the text is 3/10 and turns red. In the lesson it keeps the
    // plain colour, as nothing is charged for.
    button->Get("costNum")->SetColor(owned < number && !InLesson() ? Color{255, 110, 96, 255} : Color{});
}

void GachaMainWindow::Summon(GachaNum number) {
    if (!pool) return;
    UIManager& ui = *UIManager::Instance();
    const bool one = number == GachaNum::One;
    // The first one is a present.
    if (one && InLesson()) return SendMsgRequestGacha(pool->id, number);
    // Room for heroes is tested before the price, so a player who lacks both hears about the full
    // bag.
    if (ServerData<ServerBagData>().CheckHeroesBag()) return ui.ShowPopWarningByIndex("HERO_BAG_FULL");
    if (!CheckMaterialIsFull(one ? pool->oncecostid : pool->repeatedlycostid, one ? pool->oncecostnum : pool->Repeatedlycostnum, true))
        return ui.ShowPopWarningByIndex("GACHA_NO_ITEM");
    SendMsgRequestGacha(pool->id, number);
}

void GachaMainWindow::OnSummoned(EventArgs* args) {
    auto* came = As<GachaRetArgs>(args);
    if (!came) return;
    // Has to run before result is filled, since it clears result and shows the panel that is
    // hidden below.
    Rest();
    result = std::make_shared<GachaResultWindowArg>();
    result->id = pool ? pool->id : 0;
    // Whatever else has been tapped meanwhile.
    result->opt = came->heroes.size() > 1 ? GachaNum::Mult : GachaNum::One;
    result->heroList = came->heroes;
    result->newGroups = came->newGroups;
    // Noted now, because ShowResult runs after the movie and needs to know how the summoning
    // began.
    result->guide = InLesson();
    panel->SetVisible(false);
    // Pools without a performance go straight to the result; the protection and the movie are left
    // out.
    if (!pool || pool->showperform != 1) return ShowResult();
    // Raised for as long as the movie runs; OnMovieEnd lowers it, and so does Rest if the movie is
    // cut off.
    isProtectWindow = true;
    Get("movies")->SetVisible(true);
    // In the lesson the movie can't be skipped.
    Get("btnSkip")->SetVisible(!result->guide);
    if (!MoviePlayerTool::Instance().HasMovie()) PrepareMovie();
    MoviePlayerTool::Instance().Play();
    if (auto* audio = AudioManager::Instance()) audio->PlayReplaceEffect("choukayinxiao");
    ContentPane()->GetTransition("whiteopen")->Play();
}

void GachaMainWindow::PrepareMovie() {
    const Component* root = Stage::Root();
    if (!root) return;
    // Asks for the effects of each quality ahead of the result window; what comes back isn't kept
    // here.
    for (int quality = firstQuality; quality <= lastQuality; ++quality) ResourceLoader::GetUIEffect(GachaResultWindow::EffectOf(quality));
    // It ends by itself, when the player has seen enough, or at once if there is none.
    Get<Loader>("movies")->SetTexture(MoviePlayerTool::Instance().PrepareVideo(MovieFor(root->Height() / root->Width()),
                                                                               [self = WeakRef<GachaMainWindow>(this)] {
                                                                                   // The movie player may outlive the page, so the
                                                                                   // callback holds a weak reference and does nothing
                                                                                   // once the page is gone.
                                                                                   if (auto* page = self.Get()) page->OnMovieEnd();
                                                                               },
                                                                               {}));
}

void GachaMainWindow::OnSkip() {
    // Skipping does no cleaning up of its own: the movie's end leads to OnMovieEnd, as it does
    // when it runs out.
    MoviePlayerTool::Instance().End();
}

void GachaMainWindow::OnMovieEnd() {
    // The result may have been dropped by Rest or already handed over, and must not open a second
    // window.
    if (!result) return;
    if (auto* audio = AudioManager::Instance()) audio->StopRelaceEffect();
    for (const char* part : {"movies", "btnSkip"}) Get(part)->SetVisible(false);
    ContentPane()->GetTransition("whiteopen")->Stop();
    isProtectWindow = false;
    ShowResult();
}

void GachaMainWindow::ShowResult() {
    // Emptied before the window opens, so a further end of the movie finds nothing and Update may
    // work again. The local copy is still needed for the guide test.
    auto came = std::exchange(result, nullptr);
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaResultWindow, came);
    // The lesson moves on once the result window has been asked for, not before.
    if (came->guide) Lessons::GoOn();
}

void GachaMainWindow::OnResultClosed() {
    // Shows the panel that OnSummoned hid; ShowPools then renews the prices, as tickets have been
    // spent.
    Rest();
    ShowPools();
    // Gets the movie ready for the next summoning.
    MoviePlayerTool::Instance().Prepare();
}

void GachaMainWindow::OnRecord(EventArgs* args) {
    // The window shares ownership of the arguments with the event, so they outlast this call. They
    // must already be held by a shared pointer.
    if (args) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::GachaRecordWindow, args->shared_from_this());
}

void GachaMainWindow::OnExplain() {
    if (pool) UIManager::Instance()->ShowExplainWindow(pool->explain);
}
void GachaMainWindow::OnArchive() {
    UIManager::Instance()->GoToPage(WindowPage::HeroAchivesWindow);
}
void GachaMainWindow::OnBack() {
    UIManager::Instance()->BackMainCity();
}

}  // namespace Orvane
