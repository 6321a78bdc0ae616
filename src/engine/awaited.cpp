#include "engine/awaited.h"

#include <algorithm>

#include "engine/game_engine.h"
#include "platform/clock.h"

namespace Orvane {
namespace {

/// Over a lost line nothing can come, and the player is asked about that. While a battle loads, what has come lies in the queue.
bool MayCome() {
    NetworkSystem* network = NetworkSystem::Instance();
    return network && network->IsAsyncConnected() && !network->Policy()->IsPaused();
}

/// Servers count real seconds, while the game's may run faster or slower: both have to pass.
Routine Watch(double seconds, std::function<void()> missing) {
    double played = 0, passed = 0, before = EventSystem::GetUTCNow();
    while (played < seconds || passed < seconds) {
        co_await NextFrame();
        double now = EventSystem::GetUTCNow();
        if (MayCome()) {
            played += Clock::UnscaledDelta();
            passed += std::max(0.0, now - before) / 1000;
        }
        before = now;
    }
    missing();
}

}  // namespace

void Awaited::Expect(double seconds, std::function<void()> missing) {
    Came();
    if (GameEngine* engine = GameEngine::Instance()) watch = engine->routines.Start(Watch(seconds, std::move(missing)));
}

}  // namespace Orvane
