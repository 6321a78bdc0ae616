#include <benchmark/benchmark.h>
#include <malloc.h>
#include <sys/resource.h>

#include <fstream>

#include "support/world.h"

namespace Orvane {
namespace {

constexpr const char* account =
    "accounts.mira = {name='mira', password='lantern', guid=7, roles={}, recent={}, level=0, role={guid=8, charname='Mira', level=3, "
    "checkpoint=1000}}";

double ProcessorSeconds() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    auto seconds = [](timeval time) { return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) / 1e6; };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

double Megabytes() {
    malloc_trim(0);
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::stod(line.substr(6)) / 1024;
    return 0;
}

/// From nothing to the login page.
void StartToLogin(benchmark::State& state) {
    for (auto _ : state) {
        double begin = Clock::RealTime();
        World world(account, nullptr, DrawnBy::Processor);
        double started = Clock::RealTime();
        if (!world.WaitForObject("LoginWindow")) state.SkipWithError("no login page");
        double shown = Clock::RealTime();
        state.SetIterationTime(shown - begin);
        state.counters["engine_ms"] = (started - begin) * 1000;
        state.counters["update_tables_page_ms"] = (shown - started) * 1000;
    }
}
BENCHMARK(StartToLogin)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);

/// From the start button to the city. Fades run in the game's time, which a test lets pass quickly.
void ButtonToCity(benchmark::State& state) {
    World world(account, nullptr, DrawnBy::Processor);
    for (auto _ : state) {
        if (!world.LogIn()) return state.SkipWithError("no login");
        GameEngine::Instance()->firstEnterMainCity = false;  // the gate takes the time that it takes
        double begin = Clock::RealTime();
        world.Tap("beginButton");
        if (!world.InCity()) return state.SkipWithError("no city");
        state.SetIterationTime(Clock::RealTime() - begin);
        world.Tap("TalkButton");
    }
}
BENCHMARK(ButtonToCity)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);

/// What the city costs while the player looks at it: the share of a core at the full frame rate, and memory.
void City(benchmark::State& state) {
    World world(account, nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no city");
    world.player.Wait(2);
    double rate = world.client.FrameRate();
    for (auto _ : state) {
        double before = ProcessorSeconds();
        constexpr int frames = 250;
        for (int i = 0; i < frames; ++i) world.client.Frame(static_cast<float>(1 / rate));
        double used = ProcessorSeconds() - before;
        state.SetIterationTime(used / frames);
        state.counters["frames_a_second"] = rate;
        state.counters["core_percent"] = 100 * used * rate / frames;
    }
    state.counters["megabytes"] = Megabytes();
}
BENCHMARK(City)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(3);

}  // namespace
}  // namespace Orvane
