/*
 * Measures how fast whole battles run when no player acts: each pass opens a room with a new seed,
 * switches it to automatic play, takes messages until the end and closes the room again.
 */
#include <benchmark/benchmark.h>

#include "features/battle/library.h"

namespace Orvane {
namespace {

/// Story battles that play by themselves: how many seconds of battle pass in one.
void StoryBattle(benchmark::State& state) {
    Library library;
    library.TakeFixture();
    library.watched = false;
    double played = 0;
    unsigned seed = 0;
    for (auto _ : state) {
        int64_t guid = library.Begin(++seed);
        double start = Clock::UnscaledNow();
        GameBattleMsg::GameBattle_Start loaded;
        GameBattleMsg::GameBattle_ChangeAI automatic;
        automatic.set_aitype(1);
        library.Tell(guid, loaded);
        library.Tell(guid, automatic);
        // A battle that doesn't end is left after an hour on the clock, though messages that
        // already wait are still read.
        while (!library.inbox.empty() || Clock::UnscaledNow() < start + 3600) {
            MessagePtr message = library.Next(guid);
            if (!message || MessageId(*message) == 5006) break;
        }
        played += Clock::UnscaledNow() - start;
        library.host.Call("Battle_DestoryRoom", guid);
    }
    // As a rate the sum is divided by real time: 600 seconds of battle in 2 real ones show as 300.
    state.counters["times faster"] = benchmark::Counter(played, benchmark::Counter::kIsRate);
    state.counters["seconds"] = benchmark::Counter(played / static_cast<double>(state.iterations()));
}
BENCHMARK(StoryBattle)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace Orvane
