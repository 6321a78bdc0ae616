#include <benchmark/benchmark.h>

#include "engine/event_system.h"

namespace Orvane {
namespace {

constexpr int handlerCount = 8;

void PlainFunctions(benchmark::State& state) {
    int calls = 0;
    std::vector<std::function<void(EventArgs*)>> handlers(handlerCount, [&](EventArgs*) { ++calls; });
    for (auto _ : state)
        for (int i = 0; i < 100; ++i)
            for (const auto& handler : handlers) handler(nullptr);
    benchmark::DoNotOptimize(calls);
}
void PostAndDeliver(benchmark::State& state) {
    EventSystem bus;
    bus.Init();
    int calls = 0;
    for (int i = 0; i < handlerCount; ++i) bus.RegisterEvent(MessageDefine::OnConnect, {[&](EventArgs*) { ++calls; }});
    for (auto _ : state) {
        for (int i = 0; i < 100; ++i) bus.PostEvent(MessageDefine::OnConnect);
        bus.Update();
    }
    benchmark::DoNotOptimize(calls);
}
void FrameWithClockEvents(benchmark::State& state) {
    EventSystem bus;
    bus.Init();
    for (int i = 0; i < state.range(0); ++i) bus.RegisterClockEvent(MessageDefine::OnConnect, {[] {}}, 1e9 + i, false);
    for (auto _ : state) bus.Update();
}
BENCHMARK(PlainFunctions);
BENCHMARK(PostAndDeliver);
BENCHMARK(FrameWithClockEvents)->Arg(0)->Arg(100000);

}  // namespace
}  // namespace Orvane
