#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "platform/ref.h"

namespace Orvane {

class Object;

/// Seconds that run down, for an offer or a cool-down. Counting from 3 tells 3, 2, 1, 0, a second apart, and ends a
/// second after 0.
class CountDown {
public:
    using End = std::function<void()>;
    using Step = std::function<void(int64_t left)>;

    /// One that doesn't count by itself calls `step` each second with the same time.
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

/// The count-downs that the engine keeps, each by what it belongs to: a text on the screen, which shows it and takes it
/// along when it goes, or a number. A new one ends the earlier one of the same owner first.
class CountDowns {
public:
    void Add(Object& text, int64_t time, bool selfCounting = true, CountDown::End end = nullptr, CountDown::Step step = nullptr);
    void Add(int id, int64_t time, bool selfCounting = true, CountDown::End end = nullptr, CountDown::Step step = nullptr);
    void Remove(const Object* text);
    void Remove(int id);
    void Tick(float seconds);
    void Clear() { running.clear(); }

private:
    struct Entry {
        const Object* text;
        int id;
        WeakRef<Object> shown;
        CountDown countDown;
    };
    void Remove(const Object* text, int id);
    std::vector<std::shared_ptr<Entry>> running;
};

}  // namespace Orvane
