#include <benchmark/benchmark.h>

#include <ctime>

#include "battle_world.h"

namespace Orvane {
namespace {

const LevelInfoData* FirstLevel() {
    return Tables::Get<LevelDataSet>().GetLevelInfo(101);
}

/// Battles with nobody watching, the library included: how many seconds of battle pass in one of the processor's. Others may use
/// the machine, and loading has a figure of its own.
void BattlesUnwatched(benchmark::State& state) {
    BattleWorld world;
    world.compares = false;
    std::mt19937 random(1);
    double played = 0, work = 0;
    for (auto _ : state) {
        world.Begin(FirstLevel(), random);
        if (!world.WaitFor([&] { return world.contract.seen.contains(5005); }, 30)) return state.SkipWithError("nothing begins");
        double start = Clock::UnscaledNow();
        std::clock_t busy = std::clock();
        bool ended = world.WaitFor(
            [&] {
                ModBattle* battle = ModBattle::Current();
                if (battle && battle->GetCurRoundInfo() && !battle->IsAuto()) battle->turn->SetAuto(true);
                return battle && battle->IsRoomEnd() && world.contract.ended;
            },
            3000);
        if (!ended) return state.SkipWithError("the battle doesn't end");
        work += static_cast<double>(std::clock() - busy) / CLOCKS_PER_SEC;
        played += Clock::UnscaledNow() - start;
    }
    state.counters["times faster"] = played / work;
}
BENCHMARK(BattlesUnwatched)->Unit(benchmark::kMillisecond)->Iterations(30);

/// From the start message to the first that the battle says, on a device that has just been switched on. Four waits of 0.3 seconds
/// let the loading screen follow; the rest is work.
void LoadingABattle(benchmark::State& state) {
    double waits = 0, work = 0;
    for (auto _ : state) {
        auto world = std::make_unique<BattleWorld>();
        std::mt19937 random(1);
        double real = Clock::RealTime(), game = Clock::UnscaledNow();
        world->Begin(FirstLevel(), random);
        if (!world->WaitFor([&] { return world->contract.seen.contains(5005); }, 30)) return state.SkipWithError("nothing begins");
        work += Clock::RealTime() - real;
        waits += Clock::UnscaledNow() - game;
    }
    state.counters["work_ms"] = benchmark::Counter(work * 1000, benchmark::Counter::kAvgIterations);
    state.counters["waits_ms"] = benchmark::Counter(waits * 1000, benchmark::Counter::kAvgIterations);
}
BENCHMARK(LoadingABattle)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
}  // namespace Orvane
