#pragma once

#include <functional>

#include "platform/routine.h"

namespace Orvane {

/// Notices that something hasn't come which only the outside can bring: a room, a turn, a result, an answer. Whoever listens for it says
/// here how he goes on without it: he asks again, where that costs nothing, or gives the player his screen back with a word.
class Awaited {
public:
    Awaited() = default;
    Awaited(const Awaited&) = delete;
    Awaited& operator=(const Awaited&) = delete;
    ~Awaited() { Came(); }

    /// `missing` is called once, unless it comes within so many seconds. What was awaited before isn't any more.
    void Expect(double seconds, std::function<void()> missing);
    /// Or nobody waits for it any more.
    void Came() { watch.Stop(); }
    bool IsOpen() const { return watch.Running(); }

private:
    RoutineHandle watch;
};

}  // namespace Orvane
