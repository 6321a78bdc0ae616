/*
 * Delivers events to their handlers, at once when invoked or during Update when posted, and runs
 * timed handlers at the end of Update. Posts from other threads wait in a list of their own behind
 * a lock, until the main thread moves them to its queue; handlers, queue and clock are used
 * without a lock and belong to the main thread. A handler removed during a delivery is only
 * marked, and is freed when the outermost delivery ends. EventScope remembers what an owner has
 * registered, so that it can all be ended together.
 */
#include "engine/event_system.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <exception>
#include <optional>

#include "engine/hooks.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {

EventSystem::EventSystem() {
    instance = this;
}

EventSystem::~EventSystem() {
    // A bus created later has already taken this place and must keep it.
    if (instance == this) instance = nullptr;
}

void EventSystem::Init() {
    inited = true;
}

void EventSystem::Release() {
    inited = false;
    waiting.clear();
    clockEvents.clear();
    due.clear();
    // The handler that asked for it is still running.
    for (Listeners& listeners : events)
        for (auto& handler : listeners.handlers) handler->removed = true;
    // With `released` set, DropRemoved empties everything instead of just the marked handlers.
    // During a delivery that waits until the last Deliver returns.
    released = removedSome = true;
    if (delivering == 0) DropRemoved();
    std::lock_guard hold(foreignLock);
    foreign.clear();
    hasForeign = false;
}

// Frees handlers, so it may run only while nothing is being delivered.
void EventSystem::DropRemoved() {
    removedSome = false;
    if (std::exchange(released, false)) {
        // Both tables point into `events` and would dangle if they outlived its contents.
        known = {};
        others.clear();
        events.clear();
        return;
    }
    for (Listeners& listeners : events) std::erase_if(listeners.handlers, [](const auto& handler) { return handler->removed; });
}

void EventSystem::PostEvent(EventId evt, EventArgsPtr args) {
    if (std::this_thread::get_id() == mainThread) {
        TakeForeignPosts();  // they came earlier
        waiting.push_back({evt.value, std::move(args)});
        return;
    }
    std::lock_guard hold(foreignLock);
    foreign.push_back({evt.value, std::move(args)});
    hasForeign = true;
}

void EventSystem::TakeForeignPosts() {
    // Looked at before locking, so a call without foreign posts costs no lock.
    if (!hasForeign) return;
    std::lock_guard hold(foreignLock);
    std::ranges::move(foreign, std::back_inserter(waiting));
    foreign.clear();
    hasForeign = false;
}

void EventSystem::InvokeEvent(EventId evt, const EventArgsPtr& args) {
    Deliver(evt.value, args.get());
}

void EventSystem::Deliver(int evt, EventArgs* args) {
    Listeners* listeners = Find(evt);
    if (!listeners) return;
    auto& handlers = listeners->handlers;
    // A handler may invoke another event, which raises this to 2. Nothing is erased until it is
    // back at 0, so the index in each running loop stays right.
    ++delivering;
    // Handlers registered meanwhile run too; removed ones don't, and nobody is passed over.
    for (size_t i = 0; i < handlers.size(); ++i) {
        // The list holds pointers, so this reference survives when a handler registers another and
        // the list grows.
        const Handler& handler = *handlers[i];
        if (!handler.removed) Call(evt, handler.call, handler.name, args);
    }
    if (--delivering == 0 && removedSome) DropRemoved();
}

/// A handler that fails costs only itself.
void EventSystem::Call(int evt, const EventHandler& handler, const HandlerName& name, EventArgs* args) {
    try {
        // A handler registered without a name can't be hooked and is called directly.
        if (Hooks::Active() && !name.text.empty()) {
            Hooks::RunFor(name.self, name.text, handler, args);
        } else {
            handler(args);
        }
    } catch (const std::exception& failure) {
        LogSystem::Error("a handler of the event {0} failed: {1}", EventName(evt), failure.what());
    }
}

void EventSystem::Update() {
    if (!inited) return;
    TakeForeignPosts();
    constexpr size_t most = 1000;  // so that a handler that posts its own event doesn't stop the game
    size_t delivered = 0;
    // The size is read anew each time, so what handlers post still goes out in this call, up to
    // the limit. Of 1200 waiting events 1000 go now and 200 with the next Update.
    while (delivered < std::min(waiting.size(), most)) {
        Posted event = std::move(waiting[delivered++]);  // handlers may post
        Deliver(event.evt, event.args.get());
    }
    // A handler may have called Release and emptied the queue, so no more is erased than is there.
    waiting.erase(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(std::min(delivered, waiting.size())));
    RunClock();
}

void EventSystem::RegisterEvent(EventId evt, EventHandler handler, HandlerName name) {
    Listeners* listeners = Find(evt.value);
    if (!listeners) {
        // The tables keep this address, so `events` must be a container that doesn't move its
        // elements when it grows.
        listeners = &events.emplace_back(Listeners{evt.value, {}});
        (static_cast<size_t>(evt.value) < known.size() ? known[static_cast<size_t>(evt.value)] : others[evt.value]) = listeners;
    }
    // Duplicates aren't looked for: a handler registered twice is called twice, and has to be
    // unregistered twice.
    listeners->handlers.push_back(std::make_unique<Handler>(std::move(handler), std::move(name)));
}

void EventSystem::UnRegisterEvent(EventId evt, const EventHandler& handler) {
    Listeners* listeners = Find(evt.value);
    if (!listeners) return;
    auto& handlers = listeners->handlers;
    auto first = std::ranges::find_if(handlers, [&](const auto& h) { return !h->removed && h->call == handler; });
    if (first == handlers.end()) return;
    // Erasing now would shift the list under a running Deliver, and might destroy the very handler
    // that asks for it.
    if (delivering > 0) {
        (*first)->removed = removedSome = true;
    } else {
        handlers.erase(first);
    }
}

// Finds a handler by its target, for a caller that no longer has the handler itself. Null when
// none is registered.
EventSystem::EventHandler EventSystem::HandlerFor(EventId evt, const void* target) const {
    if (const Listeners* listeners = Find(evt.value))
        for (const auto& handler : listeners->handlers)
            if (!handler->removed && handler->call.Target() == target) return handler->call;
    return nullptr;
}

EventSystem::EventHandler EventSystem::ClockHandlerFor(EventId evt, const void* target) const {
    for (const auto& [id, event] : clockEvents)
        if (event.evt == evt.value && event.handler.Target() == target) return event.handler;
    return nullptr;
}

void EventSystem::RegisterClockEvent(EventId evt, EventHandler handler, double interval, bool once, HandlerName name) {
    double at = GetServerTime() + interval;
    clockEvents.emplace(++lastClockId, ClockEvent{evt.value, once, interval, at, std::move(handler), std::move(name)});
    // With an interval of 0 or less the event is kept and can be removed, but it never comes due.
    if (interval > 0) due.emplace(at, lastClockId);
}

void EventSystem::UnRegisterClockEvent(EventId evt, const EventHandler& handler) {
    auto found = std::ranges::find_if(clockEvents,
                                      [&](const auto& entry) { return entry.second.evt == evt.value && entry.second.handler == handler; });
    if (found == clockEvents.end()) return;
    // The set is ordered by time and id together, so the time stored in the event must always
    // match the one in `due`.
    due.erase({found->second.due, found->first});
    clockEvents.erase(found);
}

void EventSystem::RegisterDateEvent(EventId evt, EventHandler handler, double time, HandlerName name) {
    double delay = time - GetServerTime();
    // A moment that has already come registers nothing, and the handler isn't called.
    if (delay > 0) RegisterClockEvent(evt, std::move(handler), delay, true, std::move(name));
}

void EventSystem::RunClock() {
    // The earliest time stands first, so one look is enough in a frame where nothing is due.
    if (due.empty() || due.begin()->first > GetServerTime()) return;
    double now = GetServerTime();
    std::vector<uint64_t> ready;
    for (auto entry = due.begin(); entry != due.end() && entry->first <= now; ++entry) ready.push_back(entry->second);
    // Ids rise with each registration, so those that are ready run in that order and not by their
    // times: id 4, due at 130, runs before id 7, due at 100, when both are found at 150.
    std::ranges::sort(ready);
    for (uint64_t id : ready) {
        auto entry = clockEvents.find(id);
        if (entry == clockEvents.end()) continue;  // removed by a handler before it
        // Copied, because the entry may be erased below or by the handler while it runs.
        EventHandler call = entry->second.handler;
        HandlerName name = entry->second.name;
        int evt = entry->second.evt;
        due.erase({entry->second.due, id});
        if (entry->second.once) {
            clockEvents.erase(entry);
        } else {
            // Counted from now, not from the planned time, so a long pause brings one call instead
            // of many. With an interval of 1000, due at 5000 and run at 9200, the next is at
            // 10200.
            entry->second.due = now + entry->second.interval;
            due.emplace(entry->second.due, id);
        }
        Call(evt, call, name, nullptr);
    }
}

static std::optional<double> frameEpoch;  ///< when the frames' time was 0, while the clock follows them

/// Milliseconds that pass alike when somebody sets the device's clock, and also while the device sleeps.
static double SteadyNow() {
#ifdef CLOCK_BOOTTIME
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
#else
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

/// By the device's clock as it stood when the game began: set back or ahead meanwhile, it would stop heartbeats and end countdowns.
double EventSystem::GetUTCNow() {
    using namespace std::chrono;
    // Set once, at the first call. With the device's clock at 1000000 and the steady one at 4000
    // it is 996000; when the steady one shows 6500, the result is 1002500.
    static const double begun = duration<double, std::milli>(system_clock::now().time_since_epoch()).count() - SteadyNow();
    return frameEpoch ? *frameEpoch + Clock::UnscaledNow() * 1000 : begun + SteadyNow();
}

void EventSystem::FollowFrames(bool follow) {
    // Reset first, so that GetUTCNow below answers from the steady clock and not from the previous
    // epoch.
    frameEpoch.reset();
    // Chosen so that time goes on without a jump: at 50000 ms, with the frames at 12 s, the epoch
    // is 38000, and half a second of frames later it is 50500.
    if (follow) frameEpoch = GetUTCNow() - Clock::UnscaledNow() * 1000;
}

// Only the difference is kept, so server time runs on with GetUTCNow between two calls.
void EventSystem::SetServerTime(int64_t milliseconds) {
    timeDelta = milliseconds - static_cast<int64_t>(GetUTCNow());
}

// Handlers marked as removed still count until they are dropped.
size_t EventSystem::HandlerCount() const {
    size_t count = clockEvents.size();
    for (const Listeners& listeners : events) count += listeners.handlers.size();
    return count;
}

// The report has to come first, since the base class marks or frees all that is left.
void GameEventSystem::Release() {
    for (const Listeners& listeners : events)
        for (const auto& handler : listeners.handlers)
            if (!handler->removed) LogSystem::Error("events do not unregister: id:{0}", EventName(listeners.evt));
    for (const auto& [order, event] : clockEvents) LogSystem::Error("clock events do not unregister: id:{0}", EventName(event.evt));
    EventSystem::Release();
}

void EventScope::On(EventId evt, EventSystem::EventHandler handler, HandlerName name) {
    bus = EventSystem::Instance();
    // Without a bus nothing is registered or remembered.
    if (!bus) return;
    bus->RegisterEvent(evt, handler, std::move(name));
    registered.push_back({evt.value, std::move(handler), false});
}

void EventScope::OnClock(EventId evt, double interval, EventSystem::EventHandler handler, HandlerName name) {
    bus = EventSystem::Instance();
    if (!bus) return;
    bus->RegisterClockEvent(evt, handler, interval, false, std::move(name));
    registered.push_back({evt.value, std::move(handler), true});
}

void EventScope::Drop(const Registration& one) const {
    // After a restart there is another bus, and the old one took its handlers along.
    if (!bus || bus != EventSystem::Instance()) return;
    one.clock ? bus->UnRegisterClockEvent(one.evt, one.handler) : bus->UnRegisterEvent(one.evt, one.handler);
}

void EventScope::Off(EventId evt, const EventSystem::EventHandler& handler) {
    // Plain and clock registrations share this list; the first that matches goes, whichever kind
    // it is.
    auto found = std::ranges::find_if(registered, [&](const auto& entry) { return entry.evt == evt.value && entry.handler == handler; });
    if (found == registered.end()) return;
    Drop(*found);
    registered.erase(found);
}

void EventScope::Clear() {
    for (const Registration& one : registered) Drop(one);
    registered.clear();
}

void EventScope::Swap(EventScope& other) {
    // The bus goes along with its registrations, because Drop compares it with the current one.
    std::swap(registered, other.registered);
    std::swap(bus, other.bus);
}

}  // namespace Orvane
