/*
 * Drives the client from reading its settings to shutting down: it starts the scripts, swaps
 * modules and ticks the rest each frame. What depends on the game comes through the functions in
 * `parts`, each tested before it is called. Restarts and module changes are noted first and
 * carried out later, in the cleanup phase or by a routine that waits for the next frame. The
 * static senders go through the network's current policy and do nothing while there is none.
 */
#include "engine/game_engine.h"

#include <google/protobuf/message.h>

#include "engine/hooks.h"
#include "engine/save_helper.h"
#include "engine/script/message_record.h"
#include "engine/script/script_host.h"
#include "platform/camera.h"
#include "platform/clock.h"
#include "platform/device.h"
#include "platform/log.h"
#include "platform/scene.h"
#include "platform/tween.h"

namespace Orvane {
namespace {

NetworkPolicyAsync* Policy() {
    NetworkSystem* network = NetworkSystem::Instance();
    return network ? network->Policy() : nullptr;
}

/// Sends, unless a script has put something in place of "Send.<message type>". It gets a copy; `original` sends that as
/// the script has left it.
template <class F>
void SendOrReplace(const google::protobuf::Message& request, const F& send) {
    if (Hooks::Active()) {
        // New() gives an empty message of the same concrete type, as CopyFrom needs. One
        // replacement of any name is enough to cause the copy.
        MessagePtr copy(request.New());
        copy->CopyFrom(request);
        Hooks::Run(
            "Send." + MessageName(MessageId(request)), [&](const MessagePtr& changed) { send(*changed); }, copy);
    } else {
        send(request);
    }
}

}  // namespace

GameEngine::GameEngine(GameParts parts) : parts(std::move(parts)) {
    instance = this;
}

GameEngine::~GameEngine() {
    // The callbacks of these seats hold `this`, so they go before anything is torn down.
    seats.clear();
    // Called here because a base destructor would no longer reach the overrides of this class.
    Stop();
    if (mainCamera) mainCamera->DestroyNow();
    // A newer engine may have taken the place already, and then keeps it.
    if (instance == this) instance = nullptr;
}

void GameEngine::JoinFrameLoop() {
    // Before all other components: what the servers and the bus bring counts in the same frame.
    seats.push_back(FrameLoop::Join(FramePhase::Regular, -1000, [this] { Tick(); }));
    seats.push_back(FrameLoop::Join(FramePhase::Late, 1000, [this] { LateTick(); }));
    seats.push_back(FrameLoop::Join(FramePhase::Cleanup, 1000, [this] {
        // The flag is cleared before the restart, so that a request made while it runs is kept for
        // the next cleanup.
        if (std::exchange(restartWanted, false)) Restart();
    }));
}

bool GameEngine::PreInit() {
    // On a restart, a failed read leaves the earlier settings in force. `configured` is false only
    // while no start has read them.
    if (auto read = SystemConfig::Load()) {
        config = std::move(*read);
        configured = true;
    }
    // Their keys open the player's files: without them those would look damaged, and be replaced.
    if (!configured) return false;
    // Before the keys are handed out, so that this run's own settings can still change them.
    if (parts.configure) parts.configure(config);
    SaveHelper::SetKeys(config.saveKey, config.scriptKey);
    FrameFormat::SetKey(config.frameKey);
    clientData = ClientData::Load();
    Device::KeepAwake();
    Clock::SetTimeScale(1);
    // The object outlives a restart, so what the last run has set is put back by hand. With
    // `mainLoaded` false, RequireMain loads the scripts' start again.
    gameAnnounced = false;
    firstEnterMainCity = true;
    mainLoaded = false;
    lowMemory = Device::MemoryMegabytes() < 1100;
    return true;
}

void GameEngine::Init() {
    if (parts.createDispatcher) {
        networkSystem->SetPolicy(parts.createDispatcher());
        networkSystem->InitAsyncClient();
    }
    frameRate = uiFps;
    if (parts.prepare) parts.prepare();
    Engine::Init();
}

void GameEngine::PostInit() {
    RequireMain();
    Engine::PostInit();
    Begin();
}

bool GameEngine::RequireMain() {
    if (mainLoaded || !ScriptHost::HasModule("Main")) return false;
    // Marked before the call: should the script lead back here, it isn't required a second time.
    mainLoaded = true;
    scriptSystem->Require("Main");
    return true;
}

std::unique_ptr<IMod> GameEngine::CreateDefaultMod() {
    currentType = ModType::ResourceUpdate;
    auto mod = parts.createModule ? parts.createModule(currentType) : nullptr;
    if (mod) mod->Init(nullptr);
    return mod;
}

void GameEngine::InitOther() {
    // Before the first update there may have been no scripts yet.
    if (RequireMain()) scriptSystem->Call("Main");
    if (parts.createManagers) parts.createManagers();
    // Raised only once the managers are made. Until then Tick skips `update` and leaves a
    // low-memory signal untaken.
    managersExist = true;
    if (ScriptHost::HasModule("BugFix/BugFix")) ScriptHost::Instance()->Require("BugFix/BugFix");
}

// Zero or less keeps a rate: (0, 45, 0) changes only the one for battles. The rate in force stays
// until a module is entered or one of the setters without arguments is called.
void GameEngine::SetFrameRates(int ui, int battle, int maincity) {
    if (ui > 0) uiFps = ui;
    if (battle > 0) battleFps = battle;
    if (maincity > 0) maincityFps = maincity;
}

void GameEngine::Tick() {
    if (!Running()) return;
    if (!mainCamera) FindMainCamera();
    fps.Count(Clock::RealTime());
    Engine::Tick();
    countDowns.Tick(Clock::Delta());
    if (managersExist && parts.update) parts.update();
    if (managersExist && Device::TakeLowMemory()) {
        // The game lets go first, so that the collection after it can take what scripts no longer
        // hold.
        if (parts.freeMemory) parts.freeMemory();
        scriptSystem->CollectGarbage();
    }
}

void GameEngine::FindMainCamera() {
    mainCamera = SceneObject::FindActive("MainCamera");
    if (!mainCamera) mainCamera = Camera::Create("MainCamera");
    // Tick looks for the camera only while the reference is empty, so the one found has to outlast
    // its scene.
    mainCamera->survivesSceneChange = true;
    mainCamera->SetActive(false);
}

// Ends the old module at once, but leaves the new one to a routine. In between `currentType` is
// Null, so that IsInBattle and IsInMainCity both say false.
void GameEngine::Transmit(EventArgs* args) {
    ReleaseCurrentMod();
    currentType = ModType::Null;
    auto* wanted = As<EventModTransmitArgs>(args);
    if (!wanted) return;
    // The last request counts; one that still waits would build a module that nobody asked for any more.
    transmitting.Stop();
    // The routine shares ownership of the arguments, because it still needs them when the event
    // has been delivered.
    transmitting = routines.Start(EnterModule(std::static_pointer_cast<EventModTransmitArgs>(wanted->shared_from_this())));
}

Routine GameEngine::EnterModule(std::shared_ptr<EventModTransmitArgs> args) {
    // Until this wait is over, a later request can stop the routine before it has built anything.
    co_await NextFrame();
    scriptSystem->CollectGarbage();
    auto mod = parts.createModule ? parts.createModule(args->type) : nullptr;
    // Mini games get the camera and the battle rate too, though IsBattle is false for them: 95
    // lies below its range of 101 to 111.
    bool battle = mod && (IsBattle(args->type) || args->type == ModType::MiniGame);
    mainCamera->SetActive(battle);
    frameRate = battle ? battleFps : uiFps;
    if (!mod) {
        LogSystem::Error("there is no module {0}", static_cast<int>(args->type));
        co_return;
    }
    // Set before InitMod, so that the module already finds its own type when it starts.
    currentType = args->type;
    // Taken now, since the move below leaves `mod` empty.
    IMod* entered = mod.get();
    SetMod(std::move(mod));
    InitMod(*entered, args->args.get());
}

void GameEngine::PreShutDown() {
    Scene::Cleanup();  // what the module has just ended may still use tables and windows
    Tweens::KillAll();
    // Before the managers go, so that no waiting routine enters a module or calls on them
    // afterwards.
    routines.StopAll();
    if (parts.releaseManagers) parts.releaseManagers();
    managersExist = false;
    countDowns.Clear();
    // Before the scene: its objects' scripts would call on managers that are gone.
    scriptSystem = nullptr;
    Scene::Clear();
}

void GameEngine::PostShutDown() {
    // What windows and modules have begun while they closed belongs to the run that has ended.
    Tweens::KillAll();
    routines.StopAll();
}

void GameEngine::Send(const google::protobuf::Message& request, Reply reply, Attachment attached) {
    auto* policy = Policy();
    if (!policy) return;
    // Capturing by reference is enough: a script that keeps `original` finds it dead once this
    // call is over.
    SendOrReplace(request, [&](const google::protobuf::Message& sent) { policy->Send(sent, reply, attached); });
}

void GameEngine::SendRoom(const google::protobuf::Message& request, int room, Reply reply) {
    auto* policy = Policy();
    if (!policy) return;
    SendOrReplace(request, [&](const google::protobuf::Message& sent) { policy->SendRoom(sent, room, reply); });
}

void GameEngine::LeaveRoom(int64_t room) {
    if (auto* policy = Policy()) policy->leftRooms.Leave(room);
}

void GameEngine::SendRoomLocal(int id, MessagePtr message) {
    if (auto* policy = Policy()) policy->Inject(id, std::move(message));
}

void GameEngine::PauseProcessNetEvent(bool pause) {
    if (auto* policy = Policy()) policy->PauseProcessNetEvent(pause);
}

void GameEngine::BattleFinish() {
    // Posted and not invoked, so that the code which ends the battle returns before a handler
    // takes its module away.
    if (auto* bus = EventSystem::Instance())
        bus->PostEvent(MessageDefine::TransmitMod,
                       std::make_shared<EventModTransmitArgs>(ModType::MainCity, nullptr, TransmitModType::Unset));
}

const SystemConfig& GameEngine::Config() {
    // Static, so that the reference stays good for callers that ask while there is no engine.
    static const SystemConfig defaults;
    return instance ? instance->config : defaults;
}

bool GameEngine::Logs(LogType type) {
    // Errors and warnings have their own switches; every other level follows Debug.
    return type == LogType::Error ? Config().Error : type == LogType::Warn ? Config().Warning : Config().Debug;
}

}  // namespace Orvane
