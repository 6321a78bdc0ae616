#pragma once

#include <string>

#include "engine/client_data.h"
#include "engine/count_down.h"
#include "engine/engine.h"
#include "engine/fps_collect.h"
#include "engine/network/network_system.h"
#include "engine/system_config.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/routine.h"
#include "platform/scene_object.h"

namespace Orvane {

/// The client's states, as switches name them.
enum class ModType {
    Null = -1,
    Any = 0,
    ResourceUpdate = 80,
    Login = 90,
    FetchData = 92,
    MiniGame = 95,
    MainCity = 100,
    Battle_Story = 101,
    Battle_PVETower = 102,
    Battle_PVEInstance = 103,
    Battle_PVEAnabasis = 104,
    Battle_PVP = 105,
    Battle_PVCClass = 106,
    Battle_PVCTrain = 107,
    Battle_Test = 108,
    Battle_SecretArea = 109,
    Battle_SearchGods = 110,
    Battle_PVEActivity = 111,
};
inline bool IsBattle(ModType type) {
    return type >= ModType::Battle_Story && type <= ModType::Battle_PVEActivity;
}

enum class TransmitModType { Unset = 0, Normal = 1, Intro = 2 };

/// Asks for another module. Posted as TransmitMod it is covered by the loading screen, as Transmit_Mod it happens at
/// once.
struct EventModTransmitArgs final : EventArgs {
    TransmitModType transmitType = TransmitModType::Unset;
    ModType type = ModType::Any;
    ModType fromType = ModType::Any;
    EventArgsPtr args;  ///< for the new module

    EventModTransmitArgs() = default;
    EventModTransmitArgs(ModType type, EventArgsPtr args = nullptr, TransmitModType how = TransmitModType::Normal)
        : transmitType(how), type(type), args(std::move(args)) {}
};

/// What the game puts into the engine. Only src/client knows all features; it fills this in.
struct GameParts {
    std::function<std::unique_ptr<IMod>(ModType)> createModule;
    std::function<std::unique_ptr<MessageDispatcher>()> createDispatcher;
    std::function<void(SystemConfig&)> configure;  ///< this run's own settings
    std::function<void()> prepare;                 ///< at every start, before the first module: toolkit, sound, publisher bridge
    std::function<void()> createManagers;          ///< after the resource update
    std::function<void()> update;                  ///< each frame, after the module
    std::function<void()> releaseManagers;
    std::function<void()> freeMemory;  ///< the device is short of it
};

/// The one engine object. Lives for the whole run and outlives every window and module, so it also owns their routines.
class GameEngine final : public Engine {
public:
    explicit GameEngine(GameParts parts);
    ~GameEngine() override;

    static GameEngine* Instance() { return instance; }

    /// To the server that the client is connected to; nothing without a connection.
    static void Send(const google::protobuf::Message& request, Reply reply = Reply::Expected, Attachment attached = nullptr);
    static void SendRoom(const google::protobuf::Message& request, int room, Reply reply = Reply::Expected);
    /// For good, unless the player enters it again: what the room still says reaches nobody.
    static void LeaveRoom(int64_t room);
    /// Puts a message into the queue as if a server had sent it.
    static void SendRoomLocal(int id, MessagePtr message);
    static void PauseProcessNetEvent(bool pause);

    /// Back to the main city.
    static void BattleFinish();

    /// Not 0 for accounts that see whole error texts.
    static int DebugMode() { return instance ? instance->debugMode : 0; }
    static void SetDebugMode(int mode) {
        if (instance) instance->debugMode = mode;
    }
    /// A device with less than 1100 MB.
    static bool LowMemory() { return instance && instance->lowMemory; }
    static const SystemConfig& Config();
    /// Whether the configuration wants lines of this level.
    static bool Logs(LogType type);

    static ServerAddress LoginServer() { return {Config().LoginIP, Config().LoginPort, Config().LoginUrl}; }

    /// Everything from the start again, once the current frame is over.
    void RestartLater() { restartWanted = true; }
    /// After the resource update: the managers, the hot-fix script, the frame rates.
    void InitOther();
    bool ManagersExist() const { return managersExist; }

    /// Runs the engine's part of the frame loop from now on.
    void JoinFrameLoop();

    int TargetFrameRate() const { return frameRate; }
    void SetUIFps() { frameRate = uiFps; }
    void SetBattleFps() { frameRate = battleFps; }
    void SetMaincityFps() { frameRate = maincityFps; }
    void SetFrameRates(int ui, int battle, int maincity);

    ModType CurrentType() const { return currentType; }
    static bool IsInBattle() { return instance && IsBattle(instance->currentType); }
    bool IsInMainCity() const { return GetMod() && currentType == ModType::MainCity; }

    Routines routines;
    CountDowns countDowns;
    ClientData clientData;
    FPSCollect fps;
    ServerAddress gate{"127.0.0.1", 8310};  ///< the game server, as chosen at login
    int bundleVersion = 0;
    bool gameAnnounced = false;  ///< the login screen has shown its announcement
    bool firstEnterMainCity = true;

protected:
    bool PreInit() override;
    void Init() override;
    void PostInit() override;
    void PreShutDown() override;
    void PostShutDown() override;
    std::unique_ptr<EventSystem> CreateEventSystem() override { return std::make_unique<GameEventSystem>(); }
    std::unique_ptr<IMod> CreateDefaultMod() override;
    void Transmit(EventArgs* args) override;
    void Tick() override;

private:
    Routine EnterModule(std::shared_ptr<EventModTransmitArgs> args);
    void FindMainCamera();
    /// The scripts' own start. False when it has run, or there is none in the content as yet.
    bool RequireMain();

    static inline GameEngine* instance = nullptr;

    GameParts parts;
    SystemConfig config;
    bool configured = false;  ///< the settings have been read, at this start or an earlier one
    std::vector<FrameLoop::Seat> seats;
    RoutineHandle transmitting;
    Ref<SceneObject> mainCamera;  ///< on in battles only; windows need no scene
    ModType currentType = ModType::Null;
    int uiFps = 30, battleFps = 60, maincityFps = 50, frameRate = 30;
    int debugMode = 0;
    bool lowMemory = false, restartWanted = false, managersExist = false, mainLoaded = false;
};

}  // namespace Orvane
