#include <benchmark/benchmark.h>

#include "engine/event_system.h"
#include "platform/clock.h"
#include "platform/frame_loop.h"
#include "platform/routine.h"
#include "platform/scene.h"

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

Routine WaitForEver() {
    co_await Seconds(1e9);
}

struct Idler final : Behaviour {
    int64_t asked = 0;
    void OnUpdate() override { ++asked; }
};

/// A frame in which nothing happens, with 1,000 scene objects that are asked each frame and 1,000 waiting routines.
void IdleFrame(benchmark::State& state) {
    Scene scene;
    for (int i = 0; i < 1000; ++i) SceneObject::Create()->Add<Idler>();
    Routines routines;
    for (int i = 0; i < 1000; ++i) routines.Start(WaitForEver());
    double start = Clock::RealTime();
    for (auto _ : state) FrameLoop::Run(1 / 60.f);
    state.counters["ratio(at most 0.1)"] = (Clock::RealTime() - start) / static_cast<double>(state.iterations()) * 60;
}

BENCHMARK(PostAndDeliver);
BENCHMARK(FrameWithClockEvents)->Arg(1)->Arg(100000);
BENCHMARK(IdleFrame);

}  // namespace
}  // namespace Orvane
