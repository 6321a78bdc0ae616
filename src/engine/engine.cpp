#include "engine/engine.h"

#include "engine/network/network_system.h"
#include "engine/script/script_host.h"

namespace Orvane {

Engine::~Engine() = default;

void Engine::Start() {
    if (!PreInit()) return;
    InitModule();
    Init();
    PostInit();
}

void Engine::Stop() {
    if (!Running()) return;
    End();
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
    End();
    eventSystem->RegisterEvent(MessageInternal::Transmit_Mod, {this, &Engine::Transmit});
    gameMod = CreateDefaultMod();
}

void Engine::PostInit() {
    scriptSystem->Call("Main");
}

void Engine::Tick() {
    if (!Running()) return;
    eventSystem->Update();
    if (networkSystem) networkSystem->Tick();
    if (startTick && gameMod) gameMod->Tick();
}

void Engine::LateTick() {
    if (startTick && gameMod) gameMod->LateTick();
}

void Engine::Transmit(EventArgs*) {
    ReleaseCurrentMod();
}

void Engine::ReleaseCurrentMod() {
    // It is nobody's module any more while it lets go.
    if (auto mod = std::move(gameMod)) mod->Release();
}

void Engine::ShutDown() {
    End();
    ReleaseCurrentMod();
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
