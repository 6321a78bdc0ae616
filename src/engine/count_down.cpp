/*
 * Counts down by the time that passes between calls and reports each step through callbacks.
 * CountDowns ticks a copy of its list, so that callbacks may change the list, and afterwards drops
 * the entries that have finished or lost their text. Removing or replacing an entry calls its end
 * callback, but one whose text has gone is dropped without that call.
 */
#include "engine/count_down.h"

#include <algorithm>
#include <utility>

#include "toolkit/object.h"

namespace Orvane {

CountDown::CountDown(int64_t time, bool selfCounting, End end, Step step)
    : time(time), selfCounting(selfCounting), end(std::move(end)), step(std::move(step)) {}

void CountDown::Tick(float seconds) {
    if (finished) return;
    elapsed += seconds;
    if (elapsed < 1) return;
    // One call makes one step at most, however much time it brings.
    elapsed = 0;
    if (selfCounting) {
        if (time <= 0) return Finish();
        --time;
    }
    if (step) step(time);
}

void CountDown::Finish() {
    // Marked before the call, so an end callback that leads back here doesn't run twice.
    if (std::exchange(finished, true)) return;
    if (auto call = std::exchange(end, nullptr)) call();
}

void CountDowns::Add(Object& text, int64_t time, bool selfCounting, CountDown::End end, CountDown::Step step) {
    // The earlier count-down's end callback runs here, before the new time is shown, so it can't
    // overwrite that.
    Remove(&text);
    text.SetText(std::to_string(time));
    WeakRef<Object> shown = &text;
    auto show = [shown, step = std::move(step)](int64_t left) {
        if (Object* object = shown.Get()) object->SetText(std::to_string(left));
        if (step) step(left);  // may show it in another form
    };
    running.push_back(std::make_shared<Entry>(&text, 0, shown, CountDown(time, selfCounting, std::move(end), show)));
}

void CountDowns::Add(int id, int64_t time, bool selfCounting, CountDown::End end, CountDown::Step step) {
    Remove(id);
    running.push_back(std::make_shared<Entry>(nullptr, id, nullptr, CountDown(time, selfCounting, std::move(end), std::move(step))));
}

void CountDowns::Remove(const Object* text) {
    // Entries kept by number have a null text, so a null here would match the one with number 0.
    if (text) Remove(text, 0);
}

void CountDowns::Remove(int id) {
    Remove(nullptr, id);
}

void CountDowns::Remove(const Object* text, int id) {
    auto found = std::ranges::find_if(running, [&](const auto& entry) { return entry->text == text && entry->id == id; });
    if (found == running.end()) return;
    // Off the list before it ends: the callback may add a new count-down for the same owner
    // without meeting this one again.
    auto ending = std::move(*found);
    running.erase(found);
    ending->countDown.Finish();
}

void CountDowns::Tick(float seconds) {
    if (running.empty()) return;
    // A step may add and remove count-downs, its own included.
    for (const auto& entry : std::vector(running))
        if (!entry->text || entry->shown) entry->countDown.Tick(seconds);
    std::erase_if(running, [](const auto& entry) { return entry->countDown.Finished() || (entry->text && !entry->shown); });
}

}  // namespace Orvane
