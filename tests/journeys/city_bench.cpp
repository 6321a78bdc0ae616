#include <benchmark/benchmark.h>

#include "support/memory_use.h"
#include "support/world.h"

namespace Orvane {
namespace {

/// A frame of the city with every door open, where all boats, banners and lights move; `core` is the part of one that fifty a
/// second take.
void CityFrame(benchmark::State& state) {
    World world("veteran('mira')", nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    world.player.Wait(3);
    double start = static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
    for (auto _ : state) FrameLoop::Run(0.02f);
    double used = static_cast<double>(std::clock()) / CLOCKS_PER_SEC - start;
    state.counters["core"] = used / static_cast<double>(state.iterations()) * 50;
    state.counters["MB"] = MegabytesInUse();
}
BENCHMARK(CityFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Orvane
