/*
 * Takes a behaviour through its life: its object's state and its own switch together decide
 * whether it runs, and it's told of each change. Nothing runs before Create. After that Follow
 * puts it on the scene's list if it overrides a frame call, Step makes those calls, and Destroy
 * ends it. A std::exception from a hook is logged and goes no further.
 */
#include "platform/behaviour.h"

#include <algorithm>
#include <exception>
#include <map>

#include "platform/log.h"
#include "platform/scene.h"
#include "platform/scene_object.h"

namespace Orvane {
namespace {

/// One failing behaviour doesn't take the others with it.
void Guarded(Behaviour& behaviour, void (Behaviour::*call)()) {
    try {
        (behaviour.*call)();
    } catch (const std::exception& failure) {
        LogSystem::Error("a behaviour of {0} failed: {1}", behaviour.Owner().name, failure.what());
    }
}

}  // namespace

void Behaviour::Register(std::string name, Kind kind) {
    Kinds().insert_or_assign(std::move(name), kind);
}

std::map<std::string, Behaviour::Kind, std::less<>>& Behaviour::Kinds() {
    static std::map<std::string, Kind, std::less<>> kinds;
    return kinds;
}

const Behaviour::Kind* Behaviour::Find(std::string_view name) {
    auto found = Kinds().find(name);
    return found == Kinds().end() ? nullptr : &found->second;
}

void Behaviour::SetEnabled(bool value) {
    enabled = value;
    if (owner) Follow(owner->Active());
}

RoutineHandle Behaviour::StartRoutine(Routine routine) {
    return running ? routines.Start(std::move(routine)) : RoutineHandle();
}

void Behaviour::Create() {
    if (created || destroyed) return;
    created = true;
    Guarded(*this, &Behaviour::OnCreated);
}

void Behaviour::Follow(bool ownerActive) {
    // Comes before the early return because routines follow the object alone: a disabled behaviour
    // on an active object keeps its routines going.
    routines.SetPaused(!ownerActive);
    bool now = ownerActive && enabled && created && !destroyed;
    if (now == running) return;
    running = now;
    Scene::Redraw();
    if (running && !listed && (calls.started || calls.update || calls.late)) {
        listed = true;
        Scene::updating.emplace_back(this);
    }
    Guarded(*this, running ? &Behaviour::OnEnabled : &Behaviour::OnDisabled);
}

void Behaviour::Step(bool lateStep) {
    if (!running) return;
    Ref<Behaviour> keep = this;
    if (!begun) {
        // One that comes to life between the two passes waits for the next update, so OnLateUpdate
        // can't come before OnStarted.
        if (lateStep) return;
        begun = true;
        if (calls.started) Guarded(*this, &Behaviour::OnStarted);
        if (!running) return;
    }
    if (lateStep ? calls.late : calls.update) Guarded(*this, lateStep ? &Behaviour::OnLateUpdate : &Behaviour::OnUpdate);
}

void Behaviour::Destroy() {
    if (destroyed) return;
    // It isn't marked as destroyed yet, so OnDisabled and OnDestroyed still find IsAlive true.
    Follow(false);
    routines.StopAll();
    if (created) Guarded(*this, &Behaviour::OnDestroyed);
    destroyed = true;
}

}  // namespace Orvane
