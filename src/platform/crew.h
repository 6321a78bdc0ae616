#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Orvane {

/// The processor's cores, for work that falls into independent parts. One piece of work at a time.
class Crew {
public:
    /// So many hands, the caller's own included.
    explicit Crew(int hands);
    ~Crew();
    /// One for each core, shared by all that draws.
    static Crew& All();

    /// Does the parts 0 to count - 1 in any order, several at once, and returns when the last one is done.
    void Each(int count, const std::function<void(int)>& part);

private:
    bool DoNext(std::unique_lock<std::mutex>& lock);
    void Help();

    std::mutex mutex;
    std::condition_variable wanted, finished;
    const std::function<void(int)>* work = nullptr;
    int next = 0, end = 0, left = 0;
    bool closing = false;
    std::vector<std::thread> helpers;
};

}  // namespace Orvane
