/*
 * Shows the city with the player's name, level and currencies, and turns taps into pages and
 * pop-ups. OnInit builds the page and binds the buttons, InitData asks the server for mail and
 * guild data that haven't come yet, and OnShown subscribes to the messages that change the
 * numbers. InitData and those messages lead to Refresh, which reads the player's data anew and
 * keeps no copy. The entrances table serves both the binding and the lookup after a tap, so a new
 * entrance is one more row.
 */
#include "city/main_city_window.h"

#include <algorithm>

#include "city/city_news.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "protocol/room.pb.h"
#include "protocol/social.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/list.h"
#include "toolkit/loader.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "ui/ui_tool.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

/// What the city's buildings and buttons lead to.
struct Entrance {
    // The path from the page to the button. The part after its last slash must differ from row to
    // row, as OnEntrance finds the row by that part alone.
    const char* button;
    WindowPage page;
    // Counts only where page is Null: the mail button has no page and opens MailWindow this way.
    EnforceWindowPage popup = EnforceWindowPage::Null;
};
constexpr Entrance entrances[] = {
    {"MainView_FullScreen/square/StoryButton", WindowPage::StoryMainWindow},
    {"menu/MissionButton", WindowPage::MissionWindow},
    {"menu/CompositeButton", WindowPage::HeroCombineWindow},
    {"MainView_FullScreen/square/PreRoomButton", WindowPage::Null, EnforceWindowPage::PreRoomPlatformWindow},
    {"side/FriendButton", WindowPage::SocialWindow},
    {"menu/LuckyButton", WindowPage::GachaMainWindow},
    {"MainView_FullScreen/square/GamePlayButton", WindowPage::MainMapWindow},
    {"menu/HeroButton", WindowPage::HeroDevelopWindow},
    {"menu/GodBeastButton", WindowPage::SpiritAnimalMainWindow},
    {"menu/LeaderButton", WindowPage::LeaderDevelopWindow},
    {"menu/ShopButton", WindowPage::ShopWindow},
    {"side/MailButton", WindowPage::Null, EnforceWindowPage::MailWindow},
    {"MainView_FullScreen/square/PVPButton", WindowPage::PVPChooseWindow},
    {"side/NewsButton", WindowPage::ActivityWindow},
};

}  // namespace

void MainCityWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/PublicUI", "UIRes/CommonTools"}) AddPackage(package);
    Build("UIRes/MainCityWindow", "MainCityWindow");
    for (const Entrance& entrance : entrances) OnTap(entrance.button, &MainCityWindow::OnEntrance, "OnEntrance");
    OnTap("PlayerInformation/playerHead", &MainCityWindow::OnOption, "OpenOptionWindow");
    OnTap("side/TalkButton", &MainCityWindow::OnExit, "OnExit");
    Ref<Component> town = Get<Component>("MainView_FullScreen");
    town->On(UIEvent::Scroll).Add(EventCallback(this, &MainCityWindow::OnScroll));
    // The town begins at its middle, where OnScroll adds nothing to the sky's -160.
    if (town->Scroll()) town->Scroll()->SetPercX(0.5f);
    Ref<ResourceBar> resources = Get<ResourceBar>("resourceBar");
    resources->Add(CurrencyId::Gold);
    resources->Add(CurrencyId::Currency1);
    resources->Add(CurrencyId::Stamina, 1);  // it knows the limit
}

void MainCityWindow::DoShowAnimation() {
    GameEngine::Instance()->SetMaincityFps();
    GameEngine::Instance()->firstEnterMainCity = false;
    PageWindow::DoShowAnimation();
}

void MainCityWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::OnAttrRefresh, MessageDefine::StaminaRecover, MessageDefine::OnAlterSummonerRET, MessageDefine::OnAlterSummonerFrameRET})
        events.On(event, this, &MainCityWindow::Refresh, "MainCityWindow.Refresh");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MainCityWindow::OnQut));
    SetUpdateNotice();
    EventSystem::Instance()->PostEvent(MessageDefine::OnMainCityWindowShow);
    GameEngine::Send(GameMessage::GameMessage_CGReqRoomInfo());
}

void MainCityWindow::InitData(EventArgs*) {
    auto* hub = ServerDataManager::Instance();
    const CityNews& news = ServerData<CityNews>();
    // Mail is asked for by the player's guid, so it needs the hub; the guild request below carries
    // nothing and goes out without one.
    if (hub && !news.mail) {
        GameMessage::GameMessage_CGRequireMailBox request;
        request.set_playerguid(hub->playerData.Guid());
        GameEngine::Send(request);
    }
    if (!news.guild) GameEngine::Send(GameMessage::GameMessage_CGGuildInfo());
    Refresh();
}

void MainCityWindow::OnHide() {
    PageWindow::OnHide();
    if (auto* engine = GameEngine::Instance()) engine->SetUIFps();
}

void MainCityWindow::Refresh() {
    auto* hub = ServerDataManager::Instance();
    if (!hub || !ContentPane()) return;
    const ServerPlayerData& player = hub->playerData;
    Get("PlayerInformation/playerID")->SetText(player.Name());
    Get("PlayerInformation/playerLevel")->SetText("Lv " + std::to_string(player.Level()));
    Get<Loader>("PlayerInformation/playerHead/head")->SetUrl(UITool::GetHeadOrFrameIcon(player.Portrait()));
    Get<Loader>("PlayerInformation/playerHead/frame")->SetUrl(UITool::GetHeadOrFrameIcon(player.PortraitFrame()));
    // The last level needs nothing more.
    auto* level = Tables::Get<LeaderMainDataSet>().LeaderExpList.Find(player.Level());
    Ref<ProgressBar> exp = Get<ProgressBar>("PlayerInformation/ExpProgress");
    // A level with no row, or one that needs 0, gives 1 of 1: a full bar, and no maximum of zero.
    // Otherwise a need of 200 with 50 gained fills a quarter.
    exp->SetMax(level && level->exp > 0 ? level->exp : 1);
    exp->SetValue(level && level->exp > 0 ? static_cast<double>(player.GetCurrenyCount(CurrencyId::Exp)) : 1);
    Get<ResourceBar>("resourceBar")->Refresh();
}

/// The sky lies far away: it moves less than the town, and never so far that its edge shows.
void MainCityWindow::OnScroll() {
    constexpr float most = 30;
    Ref<Component> town = Get<Component>("MainView_FullScreen");
    Ref<Object> sky = Get("sky");
    // Half of what the sky is wider than the town, kept from 0 to 30. A sky 40 wider gives 20, one
    // 100 wider gives 30, and a narrower one gives 0 and stands still.
    float room = std::clamp((sky->Width() - town->Width()) / 2, 0.0f, most);
    // With a room of 30 the sky goes from -130 at one end of the scroll to -190 at the other, and
    // stands at -160 in the middle.
    if (town->Scroll()) sky->SetX(-160 - (town->Scroll()->PercX() - 0.5f) * 2 * room);
}

void MainCityWindow::OnEntrance(EventContext& context) {
    // The sender gives its own name, not its path. The slash in front makes the whole last part
    // match, so a name that is just the tail of another finds nothing.
    auto entrance = std::ranges::find_if(entrances, [&](const Entrance& one) { return std::string_view(one.button).ends_with("/" + context.sender->name); });
    if (entrance == std::end(entrances)) return;
    UIManager& ui = *UIManager::Instance();
    // IsRegistered is asked first, so a window that isn't registered is not opened; that case and
    // a failed opening both end in the warning below.
    bool open = entrance->page != WindowPage::Null ? ui.IsRegistered(entrance->page) && ui.GoToPage(entrance->page)
                                                   : ui.IsRegistered(entrance->popup) && ui.OpenEnforceWindow(entrance->popup);
    if (!open) ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
}

void MainCityWindow::OnOption() {
    UIManager& ui = *UIManager::Instance();
    if (!ui.IsRegistered(EnforceWindowPage::PersonalWindow)) return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    ui.OpenEnforceWindow(EnforceWindowPage::PersonalWindow);
}

void MainCityWindow::OnExit() {
    SDKUtil::Instance()->Logout();
}

void MainCityWindow::OnQut() {
    UIManager::Instance()->ShowWarningByIndex("LOGIN_SIGN_OUT", [] { Device::Quit(); });
}

}  // namespace Orvane
