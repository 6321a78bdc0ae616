/*
 * Runs coroutines step by step from the frame loop. Start wraps one in a RoutineTask and runs its
 * first step. At each Wait the task goes into a shared queue, or keeps its seconds in `rest` while
 * its owner is paused, and `leaf` marks the innermost routine, where Resume goes on. Apart from
 * the sleepers, queues may still hold a task after End; `ended` makes them pass over it.
 */
#include "platform/routine.h"

#include <algorithm>
#include <exception>

#include "platform/clock.h"
#include "platform/log.h"

namespace Orvane {
namespace detail {

namespace {

size_t running = 0;

}  // namespace

RoutineTask::RoutineTask(Routine routine) : root(std::move(routine)), leaf(root.handle) {
    ++running;
}

void RoutineTask::Resume() {
    if (ended) return;
    // The step may drop the last other Ref, and members are still read after it.
    Ref<RoutineTask> keep = this;
    resuming = true;
    leaf.resume();
    resuming = false;
    if (stopRequested || root.handle.done()) End();
}

void RoutineTask::Stop() {
    // A routine that stops itself goes on to its next wait, and ends there.
    if (resuming) {
        stopRequested = true;
    } else {
        End();
    }
}

namespace {

struct Poll {
    Ref<RoutineTask> task;
    std::function<bool()> condition;
};

struct Queues {
    std::vector<Ref<RoutineTask>> nextFrame, endOfFrame;
    Sleepers sleepers;
    std::vector<Poll> polls;
};

Queues& queues() {
    // Never destroyed: the last owners end with the process.
    static Queues& all = *new Queues;
    return all;
}

/// Those that rest go back into their queue.
void ResumeAll(const std::vector<Ref<RoutineTask>>& due, std::vector<Ref<RoutineTask>>& queue) {
    for (const auto& task : due) {
        if (task->Paused()) {
            queue.push_back(task);
        } else {
            task->Resume();
        }
    }
}

}  // namespace

bool RoutineTask::Paused() const {
    return owner && owner->paused;
}

void RoutineTask::End() {
    if (ended) return;
    // Set first, because destructors that run below may stop this same task again and must find it
    // ended.
    ended = true;
    --running;
    if (owner) owner->Forget(this);
    owner = nullptr;
    if (bed) queues().sleepers.erase(*std::exchange(bed, std::nullopt));
    // Destroying the frame runs destructors, which may stop other routines or drop the last handle.
    Routine last = std::move(root);
}

void Wait::await_suspend(Routine::Handle waiting) {
    RoutineTask* task = waiting.promise().task;
    task->leaf = waiting;
    Queues& all = queues();
    switch (kind) {
        case Kind::NextFrame: all.nextFrame.emplace_back(task); break;
        case Kind::EndOfFrame: all.endOfFrame.emplace_back(task); break;
        case Kind::Seconds:
            // The step that led here may have paused its own owner; SetPaused puts the task to bed
            // later.
            if (task->Paused()) {
                task->rest = seconds;
            } else {
                task->bed = all.sleepers.emplace(Clock::Now() + seconds, task);
            }
            break;
        case Kind::Until: all.polls.push_back({task, std::move(condition)}); break;
    }
}

}  // namespace detail

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(Handle done) noexcept {
    promise_type& promise = done.promise();
    // A root has no caller: control returns to Resume, which finds it done and ends the task.
    // Otherwise the caller goes on within the same step.
    if (!promise.caller) return std::noop_coroutine();
    promise.task->leaf = promise.caller;
    return promise.caller;
}

// The exception ends here: the routine counts as finished, and one that awaits it goes on as after
// a normal return.
void Routine::promise_type::unhandled_exception() {
    try {
        throw;
    } catch (const std::exception& failure) {
        LogSystem::Error("a routine failed: {0}", failure.what());
    } catch (...) {
        LogSystem::Error("a routine failed");
    }
}

std::coroutine_handle<> Routine::await_suspend(Handle caller) {
    handle.promise().task = caller.promise().task;
    handle.promise().caller = caller;
    return handle;
}

void RoutineHandle::Stop() {
    if (task) task->Stop();
}

bool RoutineHandle::Running() const {
    return task && !task->ended && !task->stopRequested;
}

RoutineHandle Routines::Start(Routine routine) {
    if (!routine.handle) return {};
    auto task = MakeRef<detail::RoutineTask>(std::move(routine));
    task->leaf.promise().task = task.Get();
    task->owner = this;
    tasks.push_back(task);
    // Owner and list come before this, since the first step may already end the task. It runs even
    // while the owner is paused.
    task->Resume();
    return RoutineHandle(task);
}

void Routines::Forget(const detail::RoutineTask* task) {
    std::erase(tasks, task);
}

void Routines::StopAll() {
    // The list is taken first, as destructors run by End may change `tasks`. A task stopped in the
    // middle of its step ends later, when this owner may be gone, so it must forget it now.
    for (const auto& task : std::exchange(tasks, {})) {
        task->owner = nullptr;
        task->Stop();
    }
}

void Routines::SetPaused(bool value) {
    if (std::exchange(paused, value) == value) return;
    auto& sleepers = detail::queues().sleepers;
    for (const auto& task : tasks) {
        if (paused && task->bed) {
            // Due at 10 and paused at 9.25, it keeps 0.75; going on at 15, it is due at 15.75.
            task->rest = (*task->bed)->first - Clock::Now();
            sleepers.erase(*std::exchange(task->bed, std::nullopt));
        } else if (!paused && task->rest) {
            task->bed = sleepers.emplace(Clock::Now() + *std::exchange(task->rest, std::nullopt), task);
        }
    }
}

void Routines::RunDue() {
    auto& all = detail::queues();
    // What waits anew during this pass waits for the next frame.
    std::vector<Ref<detail::RoutineTask>> due = std::exchange(all.nextFrame, {});
    std::vector<detail::Poll> polls = std::exchange(all.polls, {});
    // All due sleepers are collected before one resumes, so even a wait of 0 seconds begun in this
    // pass lasts until the next. `bed` is cleared because End would otherwise erase the entry
    // again.
    while (!all.sleepers.empty() && all.sleepers.begin()->first <= Clock::Now()) {
        due.push_back(std::move(all.sleepers.begin()->second));
        due.back()->bed.reset();
        all.sleepers.erase(all.sleepers.begin());
    }
    detail::ResumeAll(due, all.nextFrame);
    for (auto& poll : polls) {
        // The condition may refer to locals that went with the frame, so it isn't called any more.
        if (poll.task->ended) continue;
        if (poll.task->Paused()) {
            all.polls.push_back(std::move(poll));
            continue;
        }
        try {
            if (!poll.condition()) {
                all.polls.push_back(std::move(poll));
                continue;
            }
        } catch (const std::exception& failure) {
            LogSystem::Error("a routine's condition failed: {0}", failure.what());
            poll.task->Stop();
        }
        poll.task->Resume();
    }
}

void Routines::RunEndOfFrame() {
    auto& waiting = detail::queues().endOfFrame;
    detail::ResumeAll(std::exchange(waiting, {}), waiting);
}

size_t Routines::RunningCount() {
    return detail::running;
}

}  // namespace Orvane
