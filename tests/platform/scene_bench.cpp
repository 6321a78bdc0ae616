#include <benchmark/benchmark.h>

#include "platform/camera.h"
#include "platform/frame_loop.h"
#include "platform/scene.h"
#include "platform/screen.h"
#include "platform/sprite.h"

namespace Orvane {
namespace {

class Quiet final : public Behaviour {
public:
    void OnUpdate() override { benchmark::DoNotOptimize(this); }
};

Routine Sleep() {
    for (;;) co_await Seconds(1e6);
}

/// A thousand objects that look each frame whether there is something to do, and a thousand waiting routines. The
/// counter is the part of a frame at 60 frames a second that this takes; a tenth is the limit.
void IdleFrame(benchmark::State& state) {
    Scene scene;
    Camera::Create();
    Routines routines;
    for (int i = 0; i < 1000; ++i) {
        SceneObject* object = SceneObject::Create().Get();
        object->Add<Quiet>();
        object->Add<Sprite>();
        routines.Start(Sleep());
    }
    for (auto _ : state) FrameLoop::Run(1 / 60.f);
    state.counters["part of a frame"] =
        benchmark::Counter(static_cast<double>(state.iterations()) / 60, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(IdleFrame);

}  // namespace
}  // namespace Orvane
