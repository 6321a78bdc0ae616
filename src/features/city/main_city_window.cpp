/*
 * Runs the city screen: it builds the layout, leaves the scenery to Town, and connects taps,
 * player data and notice marks with it. On showing, DoShowAnimation either starts the CityOpening
 * or goes straight to Enter; otherwise Update calls Enter when the opening is over, or a lost
 * connection does so earlier. Enter works once per showing, guarded by shown, and starts the
 * routine that offers announcements and the sign-in window. OnHide stops the routines and clears
 * the flag, so that the next showing begins anew.
 */
#include "city/main_city_window.h"

#include <algorithm>
#include <utility>

#include "city/city_opening.h"
#include "city/town.h"
#include "data/activity/server_activity_data.h"
#include "data/item/items.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/pvp/server_pvp_data.h"
#include "data/room/room_requests.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/social_requests.h"
#include "data/story/guide_args.h"
#include "data/unlock/unlock_rules.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "platform/log.h"
#include "protocol/social.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/lua_windows.h"
#include "ui/ui_manager.h"
#include "widgets/chat_strip.h"
#include "widgets/drop_buffs.h"
#include "widgets/emoji.h"
#include "widgets/player_head.h"
#include "widgets/resource_bar.h"

namespace Orvane {

// Constructor and destructor are defined here because the header only declares Town and
// CityOpening, and unique_ptr needs the complete types to delete them.
MainCityWindow::MainCityWindow() = default;
MainCityWindow::~MainCityWindow() = default;

void MainCityWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/PublicUI", "UIRes/CommonTools"}) AddPackage(package);
    AddPackage("UIRes/ChatWindow");
    AddEmojiPackages(*this);
    Build("UIRes/MainCityWindow", "MainCityWindow");
    town = std::make_unique<Town>(*ContentPane());
    // All these taps arrive in OnEntrance, which finds the entrance again by the name of the
    // sender. The names in the table must therefore be those of the layout.
    for (const Entrance& entrance : Town::Entrances())
        OnTap(std::string("MainView/") + entrance.button, &MainCityWindow::OnEntrance, entrance.call);
    OnTap("MainView/CarnivalButton", &MainCityWindow::OnCarnival, "OnOpenCarnival");
    OnTap("PlayerInformation/playerHead", &MainCityWindow::OnOption, "OpenOptionWindow");
    OnTap("TalkButton", &MainCityWindow::OnExit, "OnExit");
    OnTap("buffSwitch", &MainCityWindow::OpenBuffList, "OpenBuffList");
    OnTap("touch", &MainCityWindow::CloseBuffView, "CloseBuffView");
    town->ScrollTo(0.5f);
    for (int item : {CommonEnum::GoldId, CommonEnum::Currency1Id, CommonEnum::StaminaId}) Get<ResourceBar>("resourceBar")->Add(item);
}

void MainCityWindow::DoShowAnimation() {
    GameEngine::Instance()->SetMaincityFps();
    watching.Start(WatchMatches());
    ShowCarnival();
    // Once in a run, also for whom something leads away from it.
    if (!std::exchange(GameEngine::Instance()->firstEnterMainCity, false)) return Enter();
    events.On(MessageDefine::OnDisConnect, this, &MainCityWindow::Enter, "MainCityWindow.OnDisConnect");
    opening = std::make_unique<CityOpening>(*ContentPane(), *town);
}

/// The city is there, whether or not its opening has played to the end: a question about the connection wants an answer.
void MainCityWindow::Enter() {
    // The end of the opening and a lost connection can both lead here; the later one must not post
    // the event or start the offers a second time.
    if (shown) return;
    shown = true;
    // Its destructor switches input on and brings back names and side panels, so the page's own
    // animation starts with a complete city.
    opening.reset();
    PageWindow::DoShowAnimation();
    Refresh();
    SetUpdateNotice();
    EventSystem::Instance()->PostEvent(MessageDefine::OnMainCityWindowShow);
    SendMsgPreRoomReqPreRoomID();
    offering.Start(OfferNews());
}

Routine MainCityWindow::WatchMatches() {
    Ref<Controller> open = town->Button("PVPButton")->GetController("open");
    // The sign is set first and the wait comes after it, so it is right at once and then checked
    // every second. The loop has no end of its own; OnHide stops it.
    for (;; co_await Seconds(1)) open->SetIndex(ServerPVPData::GetPVPFunctionState() == PVPFunctionState::Open ? 1 : 0);
}

void MainCityWindow::Update() {
    town->Update();
    // The opening only reports that it is over. Destroying it here, and not from within Play,
    // keeps a routine from destroying its own owner.
    if (opening && opening->IsOver()) Enter();
}

/// Once in a run what is new comes by itself, but after everything else that speaks to the player.
Routine MainCityWindow::OfferNews() {
    co_await NextFrame();
    co_await EndOfFrame();
    // Waits for as long as a lesson is running or another window lies on top. If the city is
    // hidden meanwhile, OnHide stops the routine and the next Enter starts it afresh.
    co_await Until([this] { return !Lessons::IsGuiding() && UIManager::Instance()->GetCurTopWindow() == this; });
    auto& activities = ServerData<ServerActivityData>();
    auto faces = activities.GetFaceAnnocements();
    // An announcement may have led the player away: then the present is offered when he comes back.
    if (activities.AnnouncedMainCity || faces.empty()) co_return OfferSignIn();
    // From the next showing on, this flag sends the routine straight to OfferSignIn. This time the
    // sign-in window follows when AnnocementFaceClosed is posted.
    activities.AnnouncedMainCity = true;
    UIManager::Instance()->OpenLuaWindow("UI/LuaWindow/FaceAnnocementWindow", ScriptValues(faces));
}

void MainCityWindow::OfferSignIn() {
    auto& activities = ServerData<ServerActivityData>();
    if (!activities.IsHaveFaceActivity()) return;
    // What was offered before is not offered again until HasCome answers true for the stored
    // value; emplace then puts a new one in its place.
    if (activities.offeredFaceActivity && !activities.offeredFaceActivity->HasCome()) return;
    activities.offeredFaceActivity.emplace();
    UIManager::Instance()->OpenLuaWindow("UI/LuaWindow/SginInWindow");
}

void MainCityWindow::ShowCarnival() {
    town->ShowCarnival(ServerData<ServerActivityData>().GetCarnivalData() != nullptr);
}

void MainCityWindow::OnCarnival() {
    Ref<ActivityTinyData> carnival = ServerData<ServerActivityData>().GetCarnivalData();
    // The button's visibility is brought up to date only on showing, on a refresh and by an event,
    // so a tap may come when the data is already gone.
    if (!carnival) return LogSystem::Error("can't get data from activity");
    UIManager::Instance()->OpenLuaWindow("UI/LuaWindow/CarnivalWindow", ScriptValues(carnival));
}

void MainCityWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::OnAttrRefresh, MessageDefine::StaminaRecover, MessageDefine::OnAlterSummonerRET,
                       MessageDefine::OnAlterSummonerFrameRET})
        events.On(event, this, &MainCityWindow::Refresh, "MainCityWindow.Refresh");
    events.On(MessageDefine::OnUpdateBuffUp, this, &MainCityWindow::RefreshBuff, "MainCityWindow.UpdateBuffList");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MainCityWindow::OnQut));
    events.On(MessageDefine::CarnivalButtonRefresh, this, &MainCityWindow::ShowCarnival, "MainCityWindow.OnCarnivalButtonRefresh");
    events.On(MessageDefine::AnnocementFaceClosed, this, &MainCityWindow::OfferSignIn, "MainCityWindow.OnAnnocementFaceClosed");
    events.On(MessageDefine::GuideScrollMainCity, this, &MainCityWindow::OnGuideScroll, "MainCityWindow.OnGuideScrollMainCity");
    for (const Entrance& entrance : Town::Entrances()) {
        Ref<Component> button = town->Button(entrance.button);
        // An entrance whose table row names no dot or mark is left unregistered.
        if (entrance.redDot != Entrance::none) RegNoticeDot(button.Get(), entrance.redDot);
        if (entrance.newMark != Entrance::none) RegNoticeNew(button.Get(), entrance.newMark);
    }
    // The carnival button is not in the entrance table, so the loop above does not reach it; its
    // tap is connected separately in OnInit too.
    RegNoticeDot(town->Button("CarnivalButton").Get(), TBDotCarnival);
    RegNoticeNew(Get<Component>("PlayerInformation").Get(), TBNewPortraitAndFrame);
    Get<ChatCityComponent>("ChatPanel")->Refresh();
}

void MainCityWindow::InitData(EventArgs*) {
    AskForNews(false);
    Refresh();
}

void MainCityWindow::OnHide() {
    shown = false;
    offering.StopAll();
    watching.StopAll();
    // Matters when the window is hidden in the middle of the opening: without it, input would stay
    // off.
    opening.reset();
    PageWindow::OnHide();
    Get<BuffItemList>("cmptUpList")->Clear();
    // The counterpart of SetMaincityFps in DoShowAnimation.
    if (auto* engine = GameEngine::Instance()) engine->SetUIFps();
}

void MainCityWindow::Refresh() {
    auto* hub = ServerDataManager::Instance();
    if (!hub || !ContentPane()) return;
    const ServerPlayerData& player = hub->playerData;
    Get("PlayerInformation/playerID")->SetText(player.Name());
    Get<IconPlayerHead>("PlayerInformation/playerHead")->Init(player.Portrait(), player.Level(), player.PortraitFrame());
    // The last level needs nothing more.
    auto* level = Tables::Get<LeaderMainDataSet>().LeaderExpList.Find(player.Level());
    Ref<ProgressBar> exp = Get<ProgressBar>("PlayerInformation/ExpProgress");
    // A level without a row, or with 0 in it, gets a maximum and a value of 1, which is a full bar
    // and avoids a maximum of 0. With 200 in the row and 50 points the bar stands at a quarter.
    exp->SetMax(level && level->exp > 0 ? level->exp : 1);
    exp->SetValue(level && level->exp > 0 ? static_cast<double>(player.GetCurrenyCount(CurrencyId::Exp)) : 1);
    RefreshBuff();
    town->Refresh();
    ShowCarnival();
}

void MainCityWindow::RefreshBuff() {
    auto* hub = ServerDataManager::Instance();
    bool some = hub && !hub->serverBuffData.Infos().empty();
    Get("buffSwitch")->SetVisible(some);
    Ref<BuffItemList> list = Get<BuffItemList>("cmptUpList");
    // With no buffs left the code goes on to close the view and empty the list; otherwise an open
    // list would remain while its switch is hidden.
    if (some) return list->InitBuffList();
    CloseBuffView();
    list->Clear();
}

void MainCityWindow::OpenBuffList() {
    // The index serves as a truth value: 0 becomes 1, and any other page becomes 0.
    Pages("up")->SetIndex(!Pages("up")->Index());
}
void MainCityWindow::CloseBuffView() {
    Pages("up")->SetIndex(0);
}

void MainCityWindow::OnGuideScroll(EventArgs* args) {
    if (auto* wanted = As<GuideScrollMainCityArgs>(args)) town->ScrollTo(wanted->per);
}

void MainCityWindow::OnEntrance(EventContext& context) {
    auto all = Town::Entrances();
    auto entrance = std::ranges::find_if(all, [&](const Entrance& one) { return one.button == context.sender->name; });
    if (entrance == all.end()) return;
    if (entrance->IsLocked(true)) return;
    // The news page needs the list of activities as its arguments, so it can't take the plain
    // GoToPage below.
    if (entrance->page == WindowPage::ActivityWindow) return OpenNews();
    // Has to be set before the page is opened further down.
    if (entrance->page == WindowPage::PVPChooseWindow) ServerData<ServerPVPData>().isShowChooseAnim = true;
    UIManager& ui = *UIManager::Instance();
    // Each row of the table sets either a page or a popup, and this decides which of the two calls
    // is made.
    if (entrance->IsPage()) ui.GoToPage(entrance->page);
    else ui.OpenEnforceWindow(entrance->popup);
}

void MainCityWindow::OpenNews() {
    auto& activities = ServerData<ServerActivityData>();
    // Dropping comes before CommonActivitys is asked, so that the page gets the list as it is
    // afterwards.
    activities.DropHidden();
    UIManager::Instance()->GoToPage(WindowPage::ActivityWindow,
                                    std::make_shared<LuaPageWindowArgs>(ScriptValues(activities.CommonActivitys())));
}

void MainCityWindow::OnOption() {
    UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::PersonalWindow);
}

void MainCityWindow::OnExit() {
    SDKUtil::Instance()->Logout();
}

void MainCityWindow::OnQut() {
    // Quitting is left to the callback handed to the warning; nothing ends by the call itself.
    UIManager::Instance()->ShowWarningByIndex("LOGIN_SIGN_OUT", [] { Device::Quit(); });
}

SCRIPT_ARGS(GuideScrollMainCityArgs, per)

}  // namespace Orvane
