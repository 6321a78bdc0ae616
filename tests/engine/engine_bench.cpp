#include <benchmark/benchmark.h>

#include "engine/event_system.h"
#include "platform/clock.h"

namespace Orvane {
namespace {

template <class F>
double SecondsFor(int rounds, const F& run) {
    double start = Clock::RealTime();
    for (int i = 0; i < rounds; ++i) run();
    return Clock::RealTime() - start;
}

/// Posting an event and delivering it to eight handlers, against calling eight plain functions.
void PostAndDeliver(benchmark::State& state) {
    int calls = 0;
    std::vector<std::function<void(EventArgs*)>> plain(8, [&](EventArgs*) { ++calls; });
    EventSystem bus;
    bus.Init();
    for (int i = 0; i < 8; ++i) bus.RegisterEvent(MessageDefine::OnConnect, {[&](EventArgs*) { ++calls; }});
    double posted = 0, direct = 0;
    for (auto _ : state) {
        posted += SecondsFor(100, [&] {
            for (int i = 0; i < 100; ++i) bus.PostEvent(MessageDefine::OnConnect);
            bus.Update();
        });
        direct += SecondsFor(100, [&] {
            for (int i = 0; i < 100; ++i)
                for (const auto& handler : plain) handler(nullptr);
        });
    }
    benchmark::DoNotOptimize(calls);
    state.counters["ratio(at most 3)"] = posted / direct;
}

/// A frame of the bus with clock events that are far from due; their number doesn't count.
void FrameWithClockEvents(benchmark::State& state) {
    EventSystem bus;
    bus.Init();
    for (int i = 0; i < state.range(0); ++i) bus.RegisterClockEvent(MessageDefine::OnConnect, {[] {}}, 1e9 + i, false);
    for (auto _ : state) bus.Update();
}

BENCHMARK(PostAndDeliver);
BENCHMARK(FrameWithClockEvents)->Arg(1)->Arg(100000);

}  // namespace
}  // namespace Orvane
