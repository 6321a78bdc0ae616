#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <unordered_map>
#include <vector>

#include "engine/message_define.h"
#include "platform/delegate.h"
#include "platform/ref.h"

namespace Orvane {

/// What an event tells its handlers. Each kind of argument derives from it, and is made with std::make_shared.
struct EventArgs : std::enable_shared_from_this<EventArgs> {
    virtual ~EventArgs() = default;
};
using EventArgsPtr = std::shared_ptr<EventArgs>;

/// The argument as the kind that a handler expects, or none.
template <class Args>
Args* As(EventArgs* args) {
    return dynamic_cast<Args*>(args);
}

/// An event's number, from either list of names.
struct EventId {
    int value;
    EventId(int value) : value(value) {}
    EventId(MessageDefine id) : value(static_cast<int>(id)) {}
    EventId(MessageInternal id) : value(static_cast<int>(id)) {}
};

/// By which scripts replace a handler ("MailWindow.OnNewMail"), and the object that they get first.
struct HandlerName {
    std::string text;
    RefCounted* self = nullptr;

    HandlerName() = default;
    template <class T>
    HandlerName(std::string_view text, T* target) : text(text) {
        if constexpr (std::is_base_of_v<RefCounted, T>) self = target;
    }
};

/// The event bus, and the clock that follows the server's. Handlers run in the order of registration; one registered
/// twice runs twice. All of it belongs to the main thread, but PostEvent may come from any.
class EventSystem {
public:
    /// Methods may take the argument or nothing.
    using EventHandler = Delegate<EventArgs*>;

    EventSystem();
    virtual ~EventSystem();
    EventSystem(const EventSystem&) = delete;
    EventSystem& operator=(const EventSystem&) = delete;

    /// The bus in use: the last one made.
    static EventSystem* Instance() { return instance; }

    /// Queued events and clock events go out from now on.
    void Init();
    virtual void Release();
    /// Delivers what has been posted, also by the handlers meanwhile, then what the clock has made due.
    void Update();

    void PostEvent(EventId evt, EventArgsPtr args = nullptr);
    /// Calls the handlers at once.
    void InvokeEvent(EventId evt, const EventArgsPtr& args = nullptr);

    void RegisterEvent(EventId evt, EventHandler handler, HandlerName name = {});
    void UnRegisterEvent(EventId evt, const EventHandler& handler);
    /// The first handler of an event that was made for this target, whichever of its methods it calls.
    EventHandler HandlerFor(EventId evt, const void* target) const;

    /// Fires every `interval` milliseconds of the server's clock; missed ones are not made up.
    void RegisterClockEvent(EventId evt, EventHandler handler, double interval, bool once, HandlerName name = {});
    void UnRegisterClockEvent(EventId evt, const EventHandler& handler);
    EventHandler ClockHandlerFor(EventId evt, const void* target) const;
    /// Fires once when the server's clock reads `time` (milliseconds since 1970, UTC). A time that has passed is
    /// ignored.
    void RegisterDateEvent(EventId evt, EventHandler handler, double time, HandlerName name = {});
    void UnRegisterDateEvent(EventId evt, const EventHandler& handler) { UnRegisterClockEvent(evt, handler); }

    /// Milliseconds since 1970, UTC: by the device's clock, and by the server's.
    static double GetUTCNow();
    /// Lets the device's clock go by the frames' time, for whoever plays faster than it runs.
    static void FollowFrames(bool follow);
    static double GetServerTime() { return GetUTCNow() + static_cast<double>(timeDelta); }
    static void SetServerTime(int64_t milliseconds);

    /// Handlers and clock events now registered.
    size_t HandlerCount() const;

protected:
    struct Handler {
        EventHandler call;
        HandlerName name;
        bool removed = false;
    };
    struct ClockEvent {
        int evt;
        bool once;
        double interval, due;
        EventHandler handler;
        HandlerName name;
    };
    /// The handlers of one event. Each has its own place, so that a running one stays where it is when others register.
    struct Listeners {
        int evt;
        std::vector<std::unique_ptr<Handler>> handlers;
    };
    std::deque<Listeners> events;                ///< in the order in which they were first registered for
    std::map<uint64_t, ClockEvent> clockEvents;  ///< in the order of registration

private:
    struct Posted {
        int evt;
        EventArgsPtr args;
    };
    Listeners* Find(int evt) const {
        if (static_cast<size_t>(evt) < known.size()) return known[static_cast<size_t>(evt)];
        auto found = others.find(evt);
        return found == others.end() ? nullptr : found->second;
    }
    void Deliver(int evt, EventArgs* args);
    static void Call(int evt, const EventHandler& handler, const HandlerName& name, EventArgs* args);
    void DropRemoved();
    void TakeForeignPosts();
    void RunClock();

    static inline EventSystem* instance = nullptr;
    static inline int64_t timeDelta = 0;

    // Quick ways into `events`: by the number of a named event, and for any other that a script makes up.
    std::array<Listeners*, 512> known{};
    std::unordered_map<int, Listeners*> others;
    std::vector<Posted> waiting;
    std::mutex foreignLock;
    std::vector<Posted> foreign;  ///< posted by other threads
    std::atomic<bool> hasForeign = false;
    std::thread::id mainThread = std::this_thread::get_id();
    std::set<std::pair<double, uint64_t>> due;  ///< clock events by the time when they fire
    uint64_t lastClockId = 0;
    int delivering = 0;  ///< how deep
    bool removedSome = false, released = false, inited = false;
};

/// The game's bus: at its release it names every handler that somebody forgot to take back.
class GameEventSystem final : public EventSystem {
public:
    void Release() override;
};

/// Registrations that leave with their owner:
///     events.On(MessageDefine::Refresh_Hero_LvUp, this, &HeroDevelopWindow::Redraw);
class EventScope {
public:
    EventScope() = default;
    EventScope(const EventScope&) = delete;
    EventScope& operator=(const EventScope&) = delete;
    ~EventScope() { Clear(); }

    template <class T, class Method>
    void On(EventId evt, T* target, Method method, std::string_view name = {}) {
        On(evt, EventSystem::EventHandler(target, method), HandlerName(name, target));
    }
    void On(EventId evt, EventSystem::EventHandler handler, HandlerName name = {});
    /// Every so many milliseconds of the server's clock.
    template <class T, class Method>
    void OnClock(EventId evt, double interval, T* target, Method method, std::string_view name = {}) {
        OnClock(evt, interval, EventSystem::EventHandler(target, method), HandlerName(name, target));
    }
    void OnClock(EventId evt, double interval, EventSystem::EventHandler handler, HandlerName name = {});
    void Off(EventId evt, const EventSystem::EventHandler& handler);
    void Clear();
    void Swap(EventScope& other);

private:
    struct Registration {
        int evt;
        EventSystem::EventHandler handler;
        bool clock;
    };
    void Drop(const Registration& one) const;
    std::vector<Registration> registered;
    EventSystem* bus = nullptr;
};

}  // namespace Orvane
