#include "city/main_city_window.h"

#include <algorithm>

#include "data/localized_data_tool.h"
#include "data/server_data_manager.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "publisher/sdk_util.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// What the city's buildings and buttons lead to.
struct Entrance {
    const char* button;
    const char* call;  ///< by which scripts take its place
    WindowPage page;
    EnforceWindowPage popup = EnforceWindowPage::Null;
};
constexpr Entrance entrances[] = {
    {"MainView_FullScreen/square/StoryButton", "OnJumpChapterWindowButton", WindowPage::StoryMainWindow},
    {"menu/MissionButton", "OnMissionButton", WindowPage::MissionWindow},
    {"menu/CompositeButton", "OnCombineButton", WindowPage::HeroCombineWindow},
    {"MainView_FullScreen/square/PreRoomButton", "OnPreRoom", WindowPage::Null, EnforceWindowPage::PreRoomPlatformWindow},
    {"side/FriendButton", "OnClickSocial", WindowPage::SocialWindow},
    {"menu/LuckyButton", "OnGacha", WindowPage::GachaMainWindow},
    {"MainView_FullScreen/square/GamePlayButton", "OnMainMap", WindowPage::MainMapWindow},
    {"menu/HeroButton", "OnOpenHeroDevelopWindow", WindowPage::HeroDevelopWindow},
    {"menu/GodBeastButton", "OnOpenGodBeast", WindowPage::SpiritAnimalMainWindow},
    {"menu/LeaderButton", "OnLeaderHeroDevelopWindow", WindowPage::LeaderDevelopWindow},
    {"menu/ShopButton", "OnShop", WindowPage::ShopWindow},
    {"side/MailButton", "OnMail", WindowPage::Null, EnforceWindowPage::MailWindow},
    {"MainView_FullScreen/square/PVPButton", "OnOpenPVP", WindowPage::PVPChooseWindow},
    {"side/NewsButton", "OnOpenActivity", WindowPage::ActivityWindow},
};

/// 1234567 as "1.23M": the bar has room for a few digits only.
std::string Short(int64_t count) {
    if (count < 100000) return std::to_string(count);
    bool millions = count >= 10000000;
    int64_t hundredths = count / (millions ? 10000 : 10);
    std::string text = std::to_string(hundredths / 100);
    if (text.size() < 3) text += "." + std::to_string(hundredths % 100 / 10);
    return text + (millions ? "M" : "K");
}

}  // namespace

void MainCityWindow::OnInit() {
    Build("UIRes/MainCityWindow", "MainCityWindow");
    for (const Entrance& entrance : entrances) OnTap(entrance.button, &MainCityWindow::OnEntrance, entrance.call);
    OnTap("PlayerInformation/playerHead", &MainCityWindow::OnOption, "OpenOptionWindow");
    OnTap("side/TalkButton", &MainCityWindow::OnExit, "OnExit");
    Ref<Component> town = Get<Component>("MainView_FullScreen");
    town->On(UIEvent::Scroll).Add(EventCallback(this, &MainCityWindow::OnScroll));
    if (town->Scroll()) town->Scroll()->SetPercX(0.5f);
}

void MainCityWindow::DoShowAnimation() {
    GameEngine::Instance()->SetMaincityFps();
    GameEngine::Instance()->firstEnterMainCity = false;
    PageWindow::DoShowAnimation();
}

void MainCityWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::OnAttrRefresh, MessageDefine::StaminaRecover, MessageDefine::OnAlterSummonerRET})
        events.On(event, this, &MainCityWindow::Refresh, "MainCityWindow.Refresh");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MainCityWindow::OnQut));
    SetUpdateNotice();
    EventSystem::Instance()->PostEvent(MessageDefine::OnMainCityWindowShow);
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
    Get<ProgressBar>("PlayerInformation/ExpProgress")->SetValue(static_cast<double>(player.GetCurrenyCount(CurrencyId::Exp)));
    Get("resourceBar/gold")->SetText(Short(player.GetCurrenyCount(CurrencyId::Gold)));
    Get("resourceBar/currency_1")->SetText(Short(player.GetCurrenyCount(CurrencyId::Currency1)));
    Get("resourceBar/stamina")->SetText(std::to_string(player.GetCurrenyCount(CurrencyId::Stamina)) + "/" + std::to_string(player.MaxStamina()));
}

/// The sky lies far away: it moves less than the town, and never so far that its edge shows.
void MainCityWindow::OnScroll() {
    constexpr float most = 30;
    Ref<Component> town = Get<Component>("MainView_FullScreen");
    Ref<Object> sky = Get("sky");
    float room = std::clamp((sky->Width() - town->Width()) / 2, 0.0f, most);
    if (town->Scroll()) sky->SetX(-160 - (town->Scroll()->PercX() - 0.5f) * 2 * room);
}

void MainCityWindow::OnEntrance(EventContext& context) {
    auto entrance = std::ranges::find_if(entrances, [&](const Entrance& one) { return std::string_view(one.button).ends_with("/" + context.sender->name); });
    if (entrance == std::end(entrances)) return;
    UIManager& ui = *UIManager::Instance();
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
