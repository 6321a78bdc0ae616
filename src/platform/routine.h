#pragma once

#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "platform/ref.h"

namespace Orvane {

class Routines;
namespace detail {
struct RoutineTask;
}

/// Something that takes time, written in order:
///     Routine BattleBanner::Play() { banner->Show(); co_await Seconds(0.8f); banner->Hide(); }
/// It runs once an owner starts it, or another routine awaits it. Arguments must be values or outlive it.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        detail::RoutineTask* task = nullptr;
        std::coroutine_handle<promise_type> caller;  ///< the routine that awaits this one

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        struct Final {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> done) noexcept;
            void await_resume() noexcept {}
        };
        Final final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();
    };
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    // Awaiting a routine runs it inside the awaiting one.
    bool await_ready() const { return !handle || handle.done(); }
    std::coroutine_handle<> await_suspend(Handle caller);
    void await_resume() const {}

private:
    explicit Routine(Handle handle) : handle(handle) {}
    friend class Routines;
    friend struct detail::RoutineTask;
    Handle handle;
};

namespace detail {
struct RoutineTask;
using Sleepers = std::multimap<double, Ref<RoutineTask>>;  ///< by the time when they go on

/// One started routine with all that it awaits.
struct RoutineTask final : RefCounted {
    explicit RoutineTask(Routine routine);
    ~RoutineTask() override { End(); }

    void Resume();
    void Stop();
    void End();

    Routine root;
    Routine::Handle leaf;  ///< where it goes on
    Routines* owner = nullptr;
    std::optional<Sleepers::iterator> bed;
    std::optional<double> rest;  ///< seconds that it still has to sleep once its owner goes on
    bool Paused() const;
    bool resuming = false, stopRequested = false, ended = false;
};
}  // namespace detail

/// What a started routine is known by. May outlive it; stopping an ended one is harmless.
class RoutineHandle {
public:
    RoutineHandle() = default;
    void Stop();
    bool Running() const;

private:
    friend class Routines;
    explicit RoutineHandle(Ref<detail::RoutineTask> task) : task(std::move(task)) {}
    Ref<detail::RoutineTask> task;
};

/// Owns routines: they end with it. The first step of a routine runs inside Start.
class Routines {
public:
    Routines() = default;
    Routines(const Routines&) = delete;
    Routines& operator=(const Routines&) = delete;
    ~Routines() { StopAll(); }

    RoutineHandle Start(Routine routine);
    void StopAll();
    /// They rest: no step, and what they wait for takes that much longer.
    void SetPaused(bool value);

    /// For the frame loop: resumes what is due, and what waited for the end of the frame.
    static void RunDue();
    static void RunEndOfFrame();
    /// Routines that have not ended, of all owners.
    static size_t RunningCount();

private:
    friend struct detail::RoutineTask;
    void Forget(const detail::RoutineTask* task);

    std::vector<Ref<detail::RoutineTask>> tasks;
    bool paused = false;
};

namespace detail {
struct Wait {
    enum class Kind { NextFrame, EndOfFrame, Seconds, Until } kind;
    double seconds = 0;
    std::function<bool()> condition;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting);
    void await_resume() const {}
};
}  // namespace detail

inline detail::Wait NextFrame() {
    return {detail::Wait::Kind::NextFrame};
}
/// After the frame has been drawn.
inline detail::Wait EndOfFrame() {
    return {detail::Wait::Kind::EndOfFrame};
}
/// Scaled seconds, at least one frame.
inline detail::Wait Seconds(double seconds) {
    return {detail::Wait::Kind::Seconds, seconds};
}
/// Tests the condition once a frame, from the next frame on.
inline detail::Wait Until(std::function<bool()> condition) {
    return {detail::Wait::Kind::Until, 0, std::move(condition)};
}

}  // namespace Orvane
