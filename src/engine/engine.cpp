/*
 * Starts and stops the client's systems in a fixed order and passes each frame on to the current
 * module. The event bus is created first and released last, and its existence is what counts as
 * running. Module steps go through one helper, so that hooks can take them over.
 */
#include "engine/engine.h"

#include "engine/hooks.h"
#include "engine/network/network_system.h"
#include "engine/script/script_host.h"

namespace Orvane {

namespace {

// The arguments take their types from the step alone, so a null pointer needs no cast. The name is
// put together only while hooks are active.
template <class... Args>
void Step(IMod& mod, const char* name, void (IMod::*step)(Args...), std::type_identity_t<Args>... args) {
    if (Hooks::Active()) {
        Hooks::Run(Hooks::NameOf(typeid(mod)) + "." + name, &mod, step, args...);
    } else {
        (mod.*step)(args...);
    }
}

}  // namespace

// Defined here because the header only declares NetworkSystem and ScriptHost, and unique_ptr needs
// the complete types to delete them.
Engine::~Engine() = default;

void Engine::InitMod(IMod& mod, EventArgs* args) {
    Step(mod, "Init", &IMod::Init, args);
}

void Engine::Start() {
    if (!PreInit()) return;
    InitModule();
    Init();
    PostInit();
}

void Engine::Stop() {
    if (!Running()) return;
    End();
    ReleaseCurrentMod();  // all that it uses ends after it
    PreShutDown();
    ShutDown();
    ReleaseModule();
    PostShutDown();
}

void Engine::Restart() {
    Stop();
    Start();
}

void Engine::InitModule() {
    eventSystem = CreateEventSystem();
    eventSystem->Init();
    networkSystem = std::make_unique<NetworkSystem>();
    scriptSystem = std::make_unique<ScriptHost>();
}

void Engine::Init() {
    // The default module gets no ticks until Begin is called.
    End();
    eventSystem->RegisterEvent(MessageInternal::Transmit_Mod, {this, &Engine::Transmit});
    gameMod = CreateDefaultMod();
}

void Engine::PostInit() {
    scriptSystem->Call("Main");
}

void Engine::Tick() {
    if (!Running()) return;
    // Cleared before events go out: a module left by one of this frame's handlers lives on until
    // the next Tick.
    leftMods.clear();
    eventSystem->Update();
    if (networkSystem) networkSystem->Tick();
    if (startTick && gameMod) Step(*gameMod, "Tick", &IMod::Tick);
}

void Engine::LateTick() {
    if (startTick && gameMod) Step(*gameMod, "LateTick", &IMod::LateTick);
}

void Engine::Transmit(EventArgs*) {
    ReleaseCurrentMod();
}

void Engine::ReleaseCurrentMod() {
    // It is nobody's module any more while it lets go.
    auto mod = std::move(gameMod);
    if (!mod) return;
    IMod& left = *mod;
    leftMods.push_back(std::move(mod));
    Step(left, "Release", &IMod::Release);
    // Done here for every module, so an override of Release needn't end its handlers and routines
    // itself.
    left.events.Clear();
    left.routines.StopAll();
}

void Engine::ShutDown() {
    End();
    // The module that Stop has just released is destroyed here, while bus, network and scripts
    // still exist.
    leftMods.clear();
    eventSystem->UnRegisterEvent(MessageInternal::Transmit_Mod, {this, &Engine::Transmit});
}

void Engine::ReleaseModule() {
    scriptSystem = nullptr;
    networkSystem = nullptr;
    eventSystem->Release();
    eventSystem = nullptr;
}

std::unique_ptr<EventSystem> Engine::CreateEventSystem() {
    return std::make_unique<EventSystem>();
}

}  // namespace Orvane
