/*
 * Puts the game together: it makes the engine, gives it callbacks for the features it runs, and
 * joins features with each other through static hooks. Impl lives as long as the client and holds
 * the stage, sound, content sources and publisher; Managers holds the data, the windows and what
 * works on them, and comes and goes by the createManagers and releaseManagers callbacks. Start and
 * Stop go to the engine, while Frame runs the shared FrameLoop that the stage, the engine and
 * FollowDevice have joined.
 */
#include "client/client.h"

#include <optional>

#include "account/account.h"
#include "account/mod_login.h"
#include "account/reconnect_manager.h"
#include "arena/arena.h"
#include "assets/bundles.h"
#include "assets/resource_loader.h"
#include "battle/field/clips.h"
#include "battle/flow/battle_messages.h"
#include "battle/flow/battle_side.h"
#include "battle/flow/battle_starts.h"
#include "battle/flow/local_battles.h"
#include "battle/flow/mod_battle.h"
#include "battle/flow/test_windows.h"
#include "battle/hud/battle_hud.h"
#include "battle/mini_game/mini_shots.h"
#include "battle/mini_game/mod_mini_game.h"
#include "battle/result/result_windows.h"
#include "city/activity_replies.h"
#include "city/entrance_unlock_window.h"
#include "city/main_city_window.h"
#include "city/mod_main_city.h"
#include "client/developers.h"
#include "client/fonts.h"
#include "client/modules.h"
#include "collection/collection_windows.h"
#include "collection/hero_comments.h"
#include "collection/strategy_window.h"
#include "data/constant_table.h"
#include "data/data_manager.h"
#include "data/localized_data_tool.h"
#include "data/login_state.h"
#include "data/server_data.h"
#include "data/server_data_manager.h"
#include "data/social/server_friend_list.h"
#include "engine/game_engine.h"
#include "god_beast/god_beast_windows.h"
#include "guide/force_windows.h"
#include "guide/guide_manager.h"
#include "guild/guild_windows.h"
#include "hero/hero_windows.h"
#include "instances/instance_windows.h"
#include "leader/leader_windows.h"
#include "loading/loading_window.h"
#include "loading/res_update_window.h"
#include "media/audio_manager.h"
#include "media/media_clips.h"
#include "media/net_load_manager.h"
#include "missions/mission_replies.h"
#include "platform/common_clips.h"
#include "platform/device.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/scene.h"
#include "publisher/crash_reports.h"
#include "publisher/local_notification.h"
#include "publisher/native_sdk.h"
#include "publisher/sdk_util.h"
#include "publisher/share.h"
#include "pvp/pvp.h"
#include "rooms/rooms.h"
#include "secret_area/secret_area.h"
#include "shop/shop_windows.h"
#include "social/marquee_manager.h"
#include "social/social_window.h"
#include "social/social_windows.h"
#include "story/story_dialog_window.h"
#include "story/story_windows.h"
#include "team/team_windows.h"
#include "toolkit/package.h"
#include "toolkit/stage.h"
#include "ui/ui_manager.h"
#include "widgets/danmu.h"
#include "widgets/reward_windows.h"
#include "widgets/widgets.h"

namespace Orvane {

/// What exists from the end of the resource update to the engine's stop, made in this order.
struct Client::Managers {
    // First made and so last destroyed: members go in the reverse of this order, so the data
    // outlasts the windows and managers below it.
    DataManager data;
    std::unique_ptr<ServerDataManager> serverData;
    std::unique_ptr<UIManager> ui;
    std::unique_ptr<LoadingManager> loading;
    std::unique_ptr<ReconnectManager> reconnect;
    LocalBattles battles;
    MarqueeManager marquee;
    GuideManager guides;
    std::unique_ptr<DevTools> devTools;

    // The base data is loaded before the other managers are made, and windows are registered once
    // the UIManager stands. The hooks set in between let a window reach another feature through a
    // function given from outside; they are static, so a new Managers sets them again.
    Managers() {
        data.Init();
        data.LoadAsset();
        serverData = std::make_unique<ServerDataManager>();
        ui = std::make_unique<UIManager>();
        ui->Init();
        RegisterWidgets(*ui);
        SkinGetWindow::share = [](std::function<void()> taken) { ShareManager::Instance().OpenShareWindow(std::move(taken)); };
        RegisterAccount(*ui);
        RegisterBattleHud(*ui);
        RegisterShopWindows(*ui);
        RegisterHeroWindows(*ui);
        RegisterGodBeastWindows(*ui);
        RegisterLeaderWindows(*ui);
        RegisterCollectionWindows(*ui);
        HeroStragegRecommend::startTestBattle = [](const std::string& name, std::shared_ptr<TestStagegMsg> returns) {
            StartTestBattle(name, false, std::move(returns));
        };
        RegisterTestWindows(*ui);
        RegisterResultWindows(*ui);
        RegisterStoryWindows(*ui);
        RegisterTeamWindows(*ui);
        RegisterInstanceWindows(*ui);
        RegisterSocialWindows(*ui);
        RegisterGuildWindows(*ui);
        // Makes a new Panel for each call and gives it to the caller. Panel only forwards to
        // GuildPages, which thus needn't derive from the SocialWindow's interface.
        SocialWindow::createGuildPanel = [](SocialWindow& frame, Ref<Component> pane) {
            struct Panel final : SocialWindow::GuildPanel {
                GuildPages pages;
                Panel(SocialWindow& frame, Ref<Component> pane) : pages(frame, std::move(pane)) {}
                void Prepare() override { pages.Prepare(); }
                void Show() override { pages.Show(); }
                void Hide() override { pages.Hide(); }
            };
            return std::make_unique<Panel>(frame, std::move(pane));
        };
        assistingFriend = [](int64_t guid, int64_t time) { return ServerData<ServerFriendList>().Assisted(guid, time); };
        RegisterRoomWindows(*ui);
        RegisterPVPWindows(*ui);
        RegisterArenaWindows(*ui);
        RegisterSecretAreaWindows(*ui);
        ui->Register<ShareWindow>(EnforceWindowPage::ShareWindow);
        RegisterMissionWindows(*ui);
        ui->Register<MainCityWindow>(WindowPage::MainCityWindow);
        ui->Register<ForceGuildMainCitySysWIndow>(EnforceWindowPage::ForceGuildMainCitySysWIndow);
        ui->Register<ForceGuildBattleFinishWIndow>(EnforceWindowPage::ForceGuildBattleFinishWIndow);
        ui->Register<EntranceUnlockWindow>(EnforceWindowPage::EntranceUnlockWindow);
        StoryDialogWindow::introBattle = [] {
            LeavePageForBattle();
            EnterIntroBattle();
        };
        loading = std::make_unique<LoadingManager>();
        LoadingWindow::levelOf = ModBattle::LevelOf;
        // False without a current battle, and also while that battle has no side; only the side of
        // a room makes the loading wait for others.
        LoadingWindow::waitsForOthers = [] {
            ModBattle* battle = ModBattle::Current();
            return battle && battle->side && battle->side->IsRoom();
        };
        reconnect = std::make_unique<ReconnectManager>();
        // The lambda keeps this, which holds as Managers stays at one address on the heap and owns
        // the serverData that holds the lambda. From level 9 to 10, ReportRole gets 9, and
        // RoleLevelUp gets 10 with the present time.
        serverData->playerData.levelUp = [this](int oldLevel, int newLevel) {
            const ServerPlayerData& player = serverData->playerData;
            SDKUtil::Instance()->ReportRole(player.Guid(), player.Name(), oldLevel, player.CreateTime());
            SDKUtil::Instance()->RoleLevelUp(newLevel, std::to_string(TimeDataTool::GetCurrentTimeAsLongInt64()));
        };
        serverData->playerData.staminaChanged = [] {
            LocalNotificationManager::ClearAll();
            LocalNotificationManager::PushAll();
        };
        devTools = CreateDevTools();
        GameEngine::Instance()->SetFrameRates(ConstantDataTool::GetIntVal("ui_fps"), ConstantDataTool::GetIntVal("battle_fps"),
                                              ConstantDataTool::GetIntVal("maincity_fps"));
    }
};

// The order of the members matters: the engine comes after what its callbacks use, so those
// members exist before it and are destroyed after it. The callbacks hold this, so an Impl must not
// move; Client keeps it behind a pointer.
struct Client::Impl {
    Screen& screen;
    Scene scene;
    Stage stage;
    AudioManager audio;
    RecordingSdk native;
    std::unique_ptr<SDKUtil> sdk;  ///< one for the whole run: it remembers who is logged in
    std::unique_ptr<SocialShare> share = CreateShare(native);
    // The source that was current when the client was made. It is kept so that the destructor can
    // put it back, and it also serves when the settings want no bundles.
    ContentSource& folders = ContentSource::Current();
    BuiltInContent builtIn{folders};
    BundleContent bundles{builtIn};
    std::optional<CrashReports> crashes;
    std::unique_ptr<Managers> managers;
    std::function<void(SystemConfig&)> configure;
    GameEngine engine;
    FrameLoop::Seat followDevice;

    Impl(Screen& screen, std::function<void(SystemConfig&)> configure)
        : screen(screen), stage(screen), configure(std::move(configure)), engine(Parts()) {
        UseFonts(LocationType::China_CN);  // for what comes before the settings are read
        ShareManager::Instance().social = share.get();
        RegisterSceneKinds();
        RegisterMediaKinds();
        RegisterFieldKinds();
        RegisterMiniGameKinds();
        stage.JoinFrameLoop();
        engine.JoinFrameLoop();
        followDevice = FrameLoop::Join(FramePhase::Regular, 0, [this] { FollowDevice(); });
        Package::localize = [](const std::string& key) { return LocalizedDataTool::GetString(key); };
    }

    ~Impl() {
        // Null if prepare has not run. The publisher is told first, before the engine stops.
        if (sdk) sdk->OnAppDestroy();
        // The pointer is bare and share dies with this object, so ShareManager must let go of it
        // here.
        ShareManager::Instance().social = nullptr;
        engine.Stop();
        NetLoadManager::Instance().Stop();
        UIPackages::Clear();
        ResourceLoader::ClearAll();
        // The current source may be bundles, a member about to go; whoever reads content later
        // would find it gone.
        ContentSource::SetCurrent(&folders);
    }

    /// The publisher hears of the back key, and of the game's going and coming.
    void FollowDevice() {
        auto front = Device::TakeFront();
        SDKUtil* publisher = SDKUtil::Instance();
        if (!publisher) return;
        if (front) *front ? publisher->OnAppResume() : publisher->OnAppStop();
        if (Stage::KeyWentUp(Key::Escape)) publisher->ExitGame();
    }

    GameParts Parts() {
        GameParts parts;
        parts.createModule = [](ModType type) -> std::unique_ptr<IMod> {
            switch (type) {
                case ModType::ResourceUpdate: return std::make_unique<ModResourceUpdate>();
                case ModType::Login: return std::make_unique<ModLogin>();
                case ModType::FetchData: return std::make_unique<ModFetchData>();
                case ModType::MainCity: return std::make_unique<ModMainCity>();
                case ModType::MiniGame: return std::make_unique<ModMiniGame>();
                // The battle types share one module, which learns its type from the argument. A
                // type that is neither listed nor a battle gives null.
                default: return IsBattle(type) ? std::make_unique<ModBattle>(type) : nullptr;
            }
        };
        parts.createDispatcher = [] {
            auto dispatcher = std::make_unique<MessageDispatcher>();
            ResUpdateWindow::Register(*dispatcher);
            RegisterAccount(*dispatcher);
            ServerDataManager::Register(*dispatcher);
            RegisterBattles(*dispatcher);
            RegisterActivityReplies(*dispatcher);
            RegisterMissionReplies(*dispatcher);
            GuideManager::Register(*dispatcher);
            RegisterStoryReplies(*dispatcher);
            RegisterInstanceReplies(*dispatcher);
            RegisterSocialReplies(*dispatcher);
            DanmuManager::Register(*dispatcher);
            HeroComments::Register(*dispatcher);
            RegisterShopReplies(*dispatcher);
            RegisterRooms(*dispatcher);
            RegisterPVP(*dispatcher);
            RegisterArena(*dispatcher);
            RegisterSecretArea(*dispatcher);
            return dispatcher;
        };
        // The caller's changes come first, as they may set fromBundle, on which the choice of the
        // source depends.
        parts.configure = [this](SystemConfig& config) {
            if (configure) configure(config);
            ContentSource::SetCurrent(config.fromBundle ? static_cast<ContentSource*>(&bundles) : &folders);
        };
        // May run more than once: sdk and crashes are made the first time only, and need the
        // configuration for it. The fonts are chosen again here because the location can now be
        // taken from the settings.
        parts.prepare = [this] {
            LoginManager::SetState(LoginState::PreLogin);
            UseFonts(LocalizationPath::GetLocationType());
            if (!sdk) sdk = CreateSdk(GameEngine::Config(), devicePlatform, native);
            if (!crashes) crashes.emplace(GameEngine::Config(), devicePlatform, native);
            UIManager::InitConfig();
            audio.Init(engine.clientData);
            // Without bundles there is no manifest to read, so this answers true and doesn't touch
            // them.
            ResUpdateWindow::initManifest = [this] { return !GameEngine::Config().fromBundle || bundles.InitManifest(); };
        };
        parts.createManagers = [this] { managers = std::make_unique<Managers>(); };
        // Goes through managers without a check, so it may only run between createManagers and
        // releaseManagers. The server's data is updated before the windows. LoadNext answers false
        // when no table is left, and only then do the battles get their Init.
        parts.update = [this] {
            managers->serverData->Update();
            managers->ui->Update();
            managers->marquee.Update();
            managers->guides.Update();
            // One a frame: the login screen has time. The battles' scripts get all rules when these are there.
            if (!Tables::LoadNext()) managers->battles.Init();
        };
        // Setting the pointer to null destroys the managers before the cache and the SDK are
        // released. The sdk object itself stays, and prepare finds it again on the next start.
        parts.releaseManagers = [this] {
            managers = nullptr;
            NetLoadManager::Instance().ReleaseUrlTextureCache();
            sdk->Release();
            LoginManager::SetState(LoginState::PreLogin);
        };
        parts.freeMemory = [this] {
            managers->ui->FreeMemory();
            audio.FreeAudioClip();
        };
        return parts;
    }
};

Client::Client(Screen& screen, std::function<void(SystemConfig&)> configure) : impl(std::make_unique<Impl>(screen, std::move(configure))) {}
Client::~Client() = default;

void Client::Start() {
    impl->engine.Start();
}

void Client::Stop() {
    impl->engine.Stop();
}

void Client::Frame(float seconds) {
    FrameLoop::Run(seconds);
}

// Can change during a run, as the city, the battles and the other windows have their own rates;
// ask again for each frame.
int Client::FrameRate() const {
    return impl->engine.TargetFrameRate();
}

}  // namespace Orvane
