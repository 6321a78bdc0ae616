/*
 * Shows the main map, a wide picture that scrolls sideways and carries a gate to each adventure.
 * The table of gates drives everything: a page's name is also the name of its control and the key
 * to its lock. The first showing runs a timed opening with input switched off, while later ones
 * put the gates up at once. A tap passes the level and lock checks before it leads to a page.
 */
#include "instances/main_map_window.h"

#include <algorithm>

#include "data/constant_table.h"
#include "data/instances/instance_args.h"
#include "data/instances/search_gods_data.h"
#include "data/item/items.h"
#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "data/unlock/unlock_rules.h"
#include "engine/script/class.h"
#include "media/ui_texture_manager.h"
#include "toolkit/graph.h"
#include "toolkit/loader.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

/// A gate bears the name of its page. Those without a figure have a picture.
struct Gate {
    // NameOf this value has to match a child of the map, since OnInit, ShowGates and ShowLocks all
    // look the gate up by it.
    WindowPage page;
    const char* figure;
};
constexpr Gate gates[] = {
    {WindowPage::InfiniteTowerWindow, "UIGameChoose_babieta"},
    {WindowPage::ChallengeInstanceWindow, "UIGameChoose_xiangyaochumo"},
    {WindowPage::AwakeWindow, "UIGameChoose_jinjieshilian"},
    {WindowPage::ExpeditionWindow, nullptr},
    {WindowPage::ArenaWindow, nullptr},
    {WindowPage::SecretAreaEntranceWindow, "UIGameChoose_pangumijing"},
    {WindowPage::SearchGodWindow, "UIGameChoose_xunfanggushen"},
    {WindowPage::ActivityInstanceWindow, "UIGameChoose_xianjingfuli"},
};
constexpr float guideRight = 210;
constexpr const char* places = "Cetiao_FullScreen/buttons";

// The inner brackets make a string first, as two bare character pointers cannot be added.
// Place("map") gives "Cetiao_FullScreen/buttons/map".
std::string Place(const std::string& name) {
    return places + ("/" + name);
}

/// It arrives, and then rests; a locked one in its own way.
void ShowFigure(Graph& holder, const char* name, bool locked) {
    Ref<Figure> figure = UITool::CreateSpine(UIManager::Instance()->GetHeroUISpine(name, 0));
    if (!figure) return;
    figure->Play(locked ? "c" : "a", false);
    figure->Queue(locked ? "d" : "b", true);
    // The figure takes over the scale of its holder, so its size is set in the layout and not
    // here.
    figure->Owner().SetScale({holder.Scale().x, holder.Scale().y, 1});
    holder.SetNativeObject(std::make_shared<MaterialGoWrapper>(&figure->Owner()));
}

}  // namespace

void MainMapWindow::OnInit() {
    for (const char* package : {"UIRes/ChallengeInstanceWindow", "UIRes/ExpeditionWindow"}) AddPackage(package);
    Build("UIRes/MainMapWindow", "MainMapWindow");
    for (const Gate& gate : gates) {
        OnTap(Place(NameOf(gate.page)), &MainMapWindow::OnEntrance, "OnEntrance");
        // Gates with a figure stay invisible until ShowGates, so that they do not stand there
        // before their figures arrive.
        if (gate.figure) Get(Place(NameOf(gate.page)))->SetAlpha(0);
    }
    OnTap("fanhui", &MainMapWindow::OnBack, "OnBack");
    OnTap("BackToMain", &MainMapWindow::OnHome, "OnBackToMain");
    OnTap("helpBtn", &MainMapWindow::OnHelp, "OpenHelpWindow");
    Get("Cetiao_FullScreen")->On(UIEvent::Scroll).Add(EventCallback([this](EventContext&) { OnScroll(); }));
    Get<ResourceBar>("resourceBar")->Add(CommonEnum::StaminaId);
}

void MainMapWindow::InitData(EventArgs*) {
    ScrollTo(0);
    ShowLocks();
}

void MainMapWindow::Refresh() {
    ShowLocks();
    // Before the first opening only the locks are set; showing the gates here would forestall
    // Open.
    if (!firstOpen) ShowGates();
}

void MainMapWindow::OnShown() {
    PageWindow::OnShown();
    events.On(MessageDefine::GuideScrollMainMap, this, &MainMapWindow::OnGuide, "MainMapWindow.OnGuideScroll");
    Get<Loader>(Place("map"))->SetTexture(UITextureManager::Instance().GetTexture(UITextureManager::SecretAreaRoadPath, "MainMap"));
}

/// On high screens the map hangs in the middle, and wide ones leave less of it to be moved.
void MainMapWindow::FitScreen() {
    PageWindow::FitScreen();
    if (IsDisposed() || !ContentPane()) return;
    // Negative when the map is wider than the view. A view of 1280 and a map of 2000 give -720, so
    // x is kept between -720 and 0; a view of 2200 gives 200, which min turns to 0.
    Vec2 room = Get("Cetiao_FullScreen")->Size() - Get(places)->Size();
    Get(places)->SetPosition({std::clamp(Get(places)->X(), std::min(room.x, 0.f), 0.f), room.y / 2});
    // The clouds depend on the width still hidden, which has just changed.
    OnScroll();
}

/// Whoever leaves before all gates stand finds them there the next time.
void MainMapWindow::OnHide() {
    PageWindow::OnHide();
    routines.StopAll();
    // Open switches input off and may have been stopped before its last line, which would leave
    // the whole interface dead.
    UIManager::SetEnableInput(true);
}

void MainMapWindow::DoShowAnimation() {
    PageWindow::DoShowAnimation();
    // The flag is cleared as it is read, so the opening runs only at the first showing.
    if (std::exchange(firstOpen, false)) routines.Start(Open());
    else ShowGates();
}

Routine MainMapWindow::Open() {
    UIManager::SetEnableInput(false);
    ContentPane()->GetTransition("t0")->Play();
    for (const char* effect : {"wind", "effect_blackground", "effect_shandian", "yezi"})
        UITool::CreatEffect(*Get<Graph>(Place(effect)), effect);
    ShowFigure(*Get<Graph>("clouds/figure"), "UIGameChoose_yunceng", false);
    // The clouds have half a second to themselves; input comes back 0.7 seconds after the gates,
    // about 1.2 seconds in all.
    co_await Seconds(0.5f);
    ShowGates();
    co_await Seconds(0.7f);
    UIManager::SetEnableInput(true);
}

void MainMapWindow::ShowGates() {
    for (const Gate& gate : gates) {
        Get(Place(NameOf(gate.page)))->SetAlpha(1);
        ShowFigure(*Get<Graph>(Place(NameOf(gate.page)) + "/titlePoint"), "UIGameChoose_title", false);
        // A gate with a picture gets its title only.
        if (!gate.figure) continue;
        ShowFigure(*Get<Graph>(Place(NameOf(gate.page)) + "/spinePoint"), gate.figure, UnlockRules::WindowIsLock(NameOf(gate.page)));
    }
}

void MainMapWindow::ShowLocks() {
    for (const Gate& gate : gates)
        Get<Component>(Place(NameOf(gate.page)))->GetController("state")->SetIndex(UnlockRules::WindowIsLock(NameOf(gate.page)) ? 1 : 0);
}

/// The clouds hang lower than the sky: they move against the map.
void MainMapWindow::OnScroll() {
    auto way = Get<Component>("Cetiao_FullScreen");
    float hidden = Get(places)->Width() - way->Width();
    // With 720 hidden, the clouds stand at 8 at the left end, at -100 in the middle and at -208 at
    // the right: three tenths of the map's way.
    if (way->Scroll()) Get("clouds")->SetX(-100 - hidden * 0.6f * (way->Scroll()->PercX() - 0.5f) * 0.5f);
}

void MainMapWindow::OnGuide(EventArgs* args) {
    auto* scroll = As<GuideScrollMainMapArgs>(args);
    if (scroll && scroll->dir == "left") ScrollTo(0);
    if (scroll && scroll->dir == "right") ScrollTo(guideRight);
}

void MainMapWindow::ScrollTo(float x) {
    if (ScrollPane* way = Get<Component>("Cetiao_FullScreen")->Scroll()) way->SetPosX(x);
}

void MainMapWindow::OnEntrance(EventContext& context) {
    UIManager& ui = *UIManager::Instance();
    WindowPage page = PageNamed(context.sender->name);
    int needed = ConstantDataTool::GetIntVal("anabasis_limit_player_level");
    // The expedition has a level limit of its own, tested before the general lock so that the
    // player is told the level needed.
    if (page == WindowPage::ExpeditionWindow && ServerDataManager::Instance()->playerData.Level() < needed)
        return ui.ShowPopWarning(LocalizedDataTool::GetStringWithFormat("LEVEL_LIMIT", needed));
    if (UnlockRules::WindowIsLock(NameOf(page), true)) return;
    // The page is not known yet: the reply to this request decides between SearchGodWindow and
    // PrepositionWindow.
    if (page == WindowPage::SearchGodWindow) return SearchGodsData::RequireData();
    ui.GoToPage(page);
}

void MainMapWindow::OnBack() {
    UIManager::Instance()->OpenBackWindowPage(this);
}

void MainMapWindow::OnHome() {
    UIManager::Instance()->BackMainCity();
}

void MainMapWindow::OnHelp() {
    UIManager::Instance()->OpenHelpWindow("Adventure");
}

SCRIPT_ARGS(GuideScrollMainMapArgs, dir)
SCRIPT_ARGS(SearchGodsBothLevelEventArg, gradeId)

}  // namespace Orvane
