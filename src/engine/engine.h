#pragma once

#include <memory>

#include "engine/event_system.h"
#include "platform/routine.h"

namespace Orvane {

class NetworkSystem;
class ScriptHost;

/// One state of the client: the update, the login, the main city, a battle. Exactly one runs at a time.
class IMod {
public:
    virtual ~IMod() = default;
    /// Called once, with what the switch brought along.
    virtual void Init(EventArgs*) {}
    virtual void Release() {}
    virtual void Tick() {}
    virtual void LateTick() {}

protected:
    // What it hears and what takes it time. Both end when the module is left.
    EventScope events;
    Routines routines;

private:
    friend class Engine;
};

/// How the client starts, runs each frame, stops and starts again. It owns the event bus, the network, the script host
/// and the current module.
class Engine {
public:
    Engine() = default;
    virtual ~Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    /// Everything from nothing: PreInit, InitModule, Init, PostInit. Nothing runs when PreInit says no.
    void Start();
    void Stop();
    /// Stop, then Start, on the same object.
    void Restart();
    bool Running() const { return eventSystem != nullptr; }

    IMod* GetMod() const { return gameMod.get(); }
    void SetMod(std::unique_ptr<IMod> mod) { gameMod = std::move(mod); }
    /// The module gets its calls each frame from now on; without a module it stays off.
    void Begin() { startTick = gameMod != nullptr; }
    void End() { startTick = false; }

    virtual void Tick();
    void LateTick();

protected:
    virtual bool PreInit() { return true; }
    virtual void InitModule();
    virtual void Init();
    virtual void PostInit();
    virtual void PreShutDown() {}
    virtual void ShutDown();
    virtual void ReleaseModule();
    virtual void PostShutDown() {}

    virtual std::unique_ptr<EventSystem> CreateEventSystem();
    virtual std::unique_ptr<IMod> CreateDefaultMod() { return std::make_unique<IMod>(); }
    /// Leaves the current module; the game's engine goes on to the next.
    virtual void Transmit(EventArgs* args);
    void ReleaseCurrentMod();
    /// Under its name, as all steps of a module: scripts may replace "ModMainCity.Init".
    static void InitMod(IMod& mod, EventArgs* args);

    std::unique_ptr<EventSystem> eventSystem;
    std::unique_ptr<NetworkSystem> networkSystem;
    std::unique_ptr<ScriptHost> scriptSystem;

private:
    std::unique_ptr<IMod> gameMod;
    std::vector<std::unique_ptr<IMod>> leftMods;  ///< one of their handlers may still run; they go with the next frame
    bool startTick = false;
};

}  // namespace Orvane
