/*
 * Times how long an adventure page takes to open from the city. One function serves the captured
 * pages: it builds a world, enters the city, then goes into the page and out again in a loop. Just
 * the opening and the short run of the frame loop after it are counted.
 */
#include <benchmark/benchmark.h>

#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// An adventure's page, for a player with five hundred heroes.
void AdventureOpens(benchmark::State& state, WindowPage page) {
    World world("veteran('mira') for _ = 1, 500 do hero('mira', 5010, 4, 10) end", nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    for (auto _ : state) {
        UIManager::Instance()->GoToPage(page);
        FrameLoop::Run(0.02f);
        // The waits and the way back stay off the clock. They still have to happen, since the next
        // round must start from the city.
        state.PauseTiming();
        world.player.Wait(0.3f);
        UIManager::Instance()->BackMainCity();
        world.player.Wait(0.3f);
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(AdventureOpens, Map, WindowPage::MainMapWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Tower, WindowPage::InfiniteTowerWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Trials, WindowPage::ChallengeInstanceWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Awakening, WindowPage::AwakeWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Festivals, WindowPage::ActivityInstanceWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Expedition, WindowPage::ExpeditionWindow)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AdventureOpens, Search, WindowPage::SearchGodWindow)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
