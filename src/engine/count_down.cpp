#include "engine/count_down.h"

#include <utility>
#include <vector>

namespace Orvane {

CountDown::CountDown(int64_t time, bool selfCounting, End end, Step step)
    : time(time), selfCounting(selfCounting), end(std::move(end)), step(std::move(step)) {}

void CountDown::Tick(float seconds) {
    if (finished) return;
    elapsed += seconds;
    if (elapsed < 1) return;
    elapsed = 0;
    if (selfCounting) {
        if (time <= 0) return Finish();
        --time;
    }
    if (step) step(time);
}

void CountDown::Finish() {
    if (std::exchange(finished, true)) return;
    if (auto call = std::exchange(end, nullptr)) call();
}

void CountDowns::Add(const void* key, CountDown countDown) {
    Remove(key);
    running.insert_or_assign(key, std::move(countDown));
}

void CountDowns::Remove(const void* key) {
    if (!key) return;
    if (auto found = running.extract(key)) found.mapped().Finish();
}

void CountDowns::Tick(float seconds) {
    // A step may add and remove count-downs, its own included.
    std::vector<const void*> keys;
    keys.reserve(running.size());
    for (const auto& [key, countDown] : running) keys.push_back(key);
    for (const void* key : keys) {
        auto found = running.find(key);
        if (found == running.end()) continue;
        CountDown current = found->second;
        current.Tick(seconds);
        found = running.find(key);
        if (found != running.end()) found->second = std::move(current);
    }
}

}  // namespace Orvane
