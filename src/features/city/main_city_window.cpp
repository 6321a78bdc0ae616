#include "city/main_city_window.h"

#include <algorithm>

#include "data/item/items.h"
#include "data/leader/leader_tables.h"
#include "data/localized_data_tool.h"
#include "data/pvp/server_pvp_data.h"
#include "data/room/room_requests.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_friend_list.h"
#include "data/social/server_guild_data.h"
#include "data/social/server_mail_list.h"
#include "data/social/social_requests.h"
#include "data/unlock/unlock_rules.h"
#include "engine/game_engine.h"
#include "platform/device.h"
#include "protocol/social.pb.h"
#include "publisher/sdk_util.h"
#include "toolkit/list.h"
#include "toolkit/progress_bar.h"
#include "toolkit/transition.h"
#include "ui/ui_manager.h"
#include "widgets/chat_strip.h"
#include "widgets/drop_buffs.h"
#include "widgets/emoji.h"
#include "widgets/player_head.h"
#include "widgets/resource_bar.h"

namespace Orvane {
namespace {

constexpr int none = -1;

/// What the city's buildings and buttons lead to, and what waits there.
struct Entrance {
    const char* button;
    const char* call;  ///< by which scripts take its place
    WindowPage page = WindowPage::Null;
    EnforceWindowPage popup = EnforceWindowPage::Null;
    int redDot = none, newMark = none;
    bool lockable = true;

    bool IsPage() const { return page != WindowPage::Null; }
    bool IsLocked(bool warning) const { return lockable && UnlockRules::WindowIsLock(IsPage() ? NameOf(page) : NameOf(popup), warning); }
};
constexpr Entrance entrances[] = {
    {.button = "MainView_FullScreen/square/StoryButton",
     .call = "OnJumpChapterWindowButton",
     .page = WindowPage::StoryMainWindow,
     .redDot = TBDotAllChapterBox,
     .lockable = false},
    {.button = "menu/MissionButton", .call = "OnMissionButton", .page = WindowPage::MissionWindow, .redDot = TBDotAllMission},
    {.button = "menu/CompositeButton", .call = "OnCombineButton", .page = WindowPage::HeroCombineWindow},
    {.button = "MainView_FullScreen/square/PreRoomButton", .call = "OnPreRoom", .popup = EnforceWindowPage::PreRoomPlatformWindow},
    {.button = "side/FriendButton", .call = "OnClickSocial", .page = WindowPage::SocialWindow, .redDot = LDotSocial},
    {.button = "menu/LuckyButton",
     .call = "OnGacha",
     .page = WindowPage::GachaMainWindow,
     .redDot = TBDotAllGacha,
     .newMark = TBNewAllGachaPool},
    {.button = "MainView_FullScreen/square/GamePlayButton", .call = "OnMainMap", .page = WindowPage::MainMapWindow},
    {.button = "menu/HeroButton",
     .call = "OnOpenHeroDevelopWindow",
     .page = WindowPage::HeroDevelopWindow,
     .redDot = LDotHeroPiece,
     .newMark = TBNewAllHeroEquip},
    {.button = "menu/GodBeastButton",
     .call = "OnOpenGodBeast",
     .page = WindowPage::SpiritAnimalMainWindow,
     .redDot = TBDotAllGodBeastUpgrade,
     .newMark = LNewAllGodBeast},
    {.button = "menu/LeaderButton",
     .call = "OnLeaderHeroDevelopWindow",
     .page = WindowPage::LeaderDevelopWindow,
     .redDot = TBDotAllLeaderSkillChange},
    {.button = "menu/ShopButton", .call = "OnShop", .page = WindowPage::ShopWindow, .redDot = TBDotShop},
    {.button = "side/MailButton", .call = "OnMail", .popup = EnforceWindowPage::MailWindow, .redDot = LDotNewMail},
    {.button = "MainView_FullScreen/square/PVPButton", .call = "OnOpenPVP", .page = WindowPage::PVPChooseWindow},
    {.button = "side/NewsButton", .call = "OnOpenActivity", .page = WindowPage::ActivityWindow, .redDot = TBDotActivity, .lockable = false},
};

}  // namespace

void MainCityWindow::OnInit() {
    for (const char* package : {"UIRes/PlayerHeadIcon", "UIRes/PublicUI", "UIRes/CommonTools"}) AddPackage(package);
    AddPackage("UIRes/ChatWindow");
    AddEmojiPackages(*this);
    Build("UIRes/MainCityWindow", "MainCityWindow");
    for (const Entrance& entrance : entrances) OnTap(entrance.button, &MainCityWindow::OnEntrance, entrance.call);
    OnTap("PlayerInformation/playerHead", &MainCityWindow::OnOption, "OpenOptionWindow");
    OnTap("side/TalkButton", &MainCityWindow::OnExit, "OnExit");
    OnTap("buffSwitch", &MainCityWindow::OpenBuffList, "OpenBuffList");
    OnTap("touch", &MainCityWindow::CloseBuffView, "CloseBuffView");
    Ref<Component> town = Get<Component>("MainView_FullScreen");
    town->On(UIEvent::Scroll).Add(EventCallback(this, &MainCityWindow::OnScroll));
    if (town->Scroll()) town->Scroll()->SetPercX(0.5f);
    for (int item : {CommonEnum::GoldId, CommonEnum::Currency1Id, CommonEnum::StaminaId}) Get<ResourceBar>("resourceBar")->Add(item);
}

void MainCityWindow::DoShowAnimation() {
    GameEngine::Instance()->SetMaincityFps();
    GameEngine::Instance()->firstEnterMainCity = false;
    PageWindow::DoShowAnimation();
}

void MainCityWindow::OnShown() {
    PageWindow::OnShown();
    for (auto event : {MessageDefine::OnAttrRefresh, MessageDefine::StaminaRecover, MessageDefine::OnAlterSummonerRET,
                       MessageDefine::OnAlterSummonerFrameRET})
        events.On(event, this, &MainCityWindow::Refresh, "MainCityWindow.Refresh");
    events.On(MessageDefine::OnUpdateBuffUp, this, &MainCityWindow::RefreshBuff, "MainCityWindow.UpdateBuffList");
    InitBackwardCallEventStack();
    AddBackwardCallEventStack(Delegate<>(this, &MainCityWindow::OnQut));
    for (const Entrance& entrance : entrances) {
        Ref<Component> button = Get<Component>(entrance.button);
        if (entrance.redDot != none) RegNoticeDot(button.Get(), entrance.redDot);
        if (entrance.newMark != none) RegNoticeNew(button.Get(), entrance.newMark);
    }
    RegNoticeNew(Get<Component>("PlayerInformation").Get(), TBNewPortraitAndFrame);
    SetUpdateNotice();
    Get<ChatCityComponent>("ChatPanel")->Refresh();
    EventSystem::Instance()->PostEvent(MessageDefine::OnMainCityWindowShow);
    SendMsgPreRoomReqPreRoomID();
}

void MainCityWindow::InitData(EventArgs*) {
    auto* hub = ServerDataManager::Instance();
    if (hub && !ServerData<ServerMailList>().known) SendMsgRequireMailBox();
    if (hub && !ServerData<ServerFriendList>().known) SendMsgAskFriendInfo();
    if (!ServerData<ServerGuildData>().myGuildInfo) SendMsgAskGuildInfo();
    Refresh();
}

void MainCityWindow::OnHide() {
    PageWindow::OnHide();
    Get<BuffItemList>("cmptUpList")->Clear();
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
    exp->SetMax(level && level->exp > 0 ? level->exp : 1);
    exp->SetValue(level && level->exp > 0 ? static_cast<double>(player.GetCurrenyCount(CurrencyId::Exp)) : 1);
    RefreshBuff();
    ShowLocks();
}

void MainCityWindow::RefreshBuff() {
    auto* hub = ServerDataManager::Instance();
    bool some = hub && !hub->serverBuffData.Infos().empty();
    Get("buffSwitch")->SetVisible(some);
    Ref<BuffItemList> list = Get<BuffItemList>("cmptUpList");
    if (some) return list->InitBuffList();
    CloseBuffView();
    list->Clear();
}

void MainCityWindow::OpenBuffList() {
    Pages("up")->SetIndex(!Pages("up")->Index());
}
void MainCityWindow::CloseBuffView() {
    Pages("up")->SetIndex(0);
}

/// What the player hasn't reached yet is gray.
void MainCityWindow::ShowLocks() {
    for (const Entrance& entrance : entrances) Get(entrance.button)->SetGrayed(entrance.IsLocked(false));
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
    auto entrance = std::ranges::find_if(
        entrances, [&](const Entrance& one) { return std::string_view(one.button).ends_with("/" + context.sender->name); });
    if (entrance == std::end(entrances)) return;
    UIManager& ui = *UIManager::Instance();
    if (entrance->IsPage() ? !ui.IsRegistered(entrance->page) : !ui.IsRegistered(entrance->popup))
        return ui.ShowPopWarningByIndex("FUNCTION_NOT_OPEN");
    if (entrance->IsLocked(true)) return;
    if (entrance->page == WindowPage::PVPChooseWindow) ServerData<ServerPVPData>().isShowChooseAnim = true;
    if (entrance->IsPage()) ui.GoToPage(entrance->page);
    else ui.OpenEnforceWindow(entrance->popup);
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
