#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>

namespace Orvane {

/// Seconds that run down, for an offer or a cool-down. Counting from 3 tells 3, 2, 1, 0, a second apart, and ends a
/// second after 0.
class CountDown {
public:
    using End = std::function<void()>;
    using Step = std::function<void(int64_t left)>;

    CountDown(int64_t time, bool selfCounting, End end, Step step);

    void Tick(float seconds);
    /// Calls the end callback, once.
    void Finish();
    bool Finished() const { return finished; }
    int64_t Time() const { return time; }

private:
    int64_t time;
    bool selfCounting, finished = false;
    float elapsed = 0;
    End end;
    Step step;
};

/// The count-downs that the engine keeps, each by what it belongs to: a text on the screen or a number.
class CountDowns {
public:
    /// Ends the earlier one of the same key first.
    void Add(const void* key, CountDown countDown);
    void Add(int id, CountDown countDown) { Add(KeyOf(id), std::move(countDown)); }
    void Remove(const void* key);
    void Remove(int id) { Remove(KeyOf(id)); }
    void Tick(float seconds);
    void Clear() { running.clear(); }

private:
    static const void* KeyOf(int id) { return reinterpret_cast<const void*>(static_cast<intptr_t>(id) * 2 + 1); }
    std::unordered_map<const void*, CountDown> running;
};

}  // namespace Orvane
