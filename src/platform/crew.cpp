/*
 * Spreads numbered parts of a work over helper threads and the calling thread. Each publishes the
 * work under the mutex, DoNext hands out one number at a time, and Help sleeps on `wanted` in
 * between.
 */
#include "platform/crew.h"

#include <algorithm>

namespace Orvane {

Crew::Crew(int hands) {
    // Counts from 1 because the caller of Each works, too: four hands make three helpers.
    for (int i = 1; i < hands; ++i) helpers.emplace_back([this] { Help(); });
}

Crew::~Crew() {
    {
        std::lock_guard lock(mutex);
        closing = true;
    }
    wanted.notify_all();
    for (std::thread& helper : helpers) helper.join();
}

Crew& Crew::All() {
    static Crew all(std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 16));
    return all;
}

void Crew::Each(int count, const std::function<void(int)>& part) {
    if (helpers.empty() || count < 2) {
        for (int i = 0; i < count; ++i) part(i);
        return;
    }
    std::unique_lock lock(mutex);
    work = &part;
    next = 0;
    end = left = count;
    wanted.notify_all();
    while (DoNext(lock)) {
    }
    // Whoever wakes too late finds nothing to do, and nobody waits for him.
    finished.wait(lock, [this] { return left == 0; });
}

bool Crew::DoNext(std::unique_lock<std::mutex>& lock) {
    if (next == end) return false;
    int mine = next++;
    // Unlocked while the part runs, otherwise the parts would run one after another.
    lock.unlock();
    (*work)(mine);
    lock.lock();
    if (--left == 0) finished.notify_one();
    return true;
}

void Crew::Help() {
    std::unique_lock lock(mutex);
    while (!closing)
        if (!DoNext(lock)) wanted.wait(lock);
}

}  // namespace Orvane
