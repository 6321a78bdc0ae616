#include <benchmark/benchmark.h>

#include "platform/common_clips.h"
#include "platform/director.h"
#include "platform/frame_loop.h"
#include "platform/scene.h"

namespace Orvane {
namespace {

/// Twenty units that play a skill of several clips, over and over.
struct Field {
    Scene scene;

    Field() {
        RegisterSceneKinds();
        Ref<FigureData> data = FigureData::Load("Spine/mira/Anim0/skeleton_SkeletonData");
        Ref<Sequence> skill = Sequence::FromText("skill", R"({"tracks": [
            {"clips": [{"kind": "PlaySpineAnim", "animName": "skill01", "duration": 1}, {"kind": "PlaySpineAnim", "animName": "stand", "start": 1, "duration": 1}]},
            {"clips": [{"kind": "ActivateChild", "child": "spark", "start": 0.4, "duration": 0.2}, {"kind": "FlipSkeleton", "start": 1.5, "duration": 0.5}]}]})");
        for (int i = 0; i < 20; ++i) {
            Ref<SceneObject> unit = SceneObject::Create("unit");
            SceneObject::Create("spark", unit.Get())->SetActive(false);
            unit->Add<Figure>()->SetData(data);
            auto* director = unit->Add<Director>();
            director->SetSequence(skill);
            director->SetLoop(true);
            director->Play();
        }
    }
};

/// Time of one frame with all of them, without drawing; the limit is a millisecond.
void TwentyUnits(benchmark::State& state) {
    Field field;
    for (auto _ : state) FrameLoop::Run(1 / 60.f);
}
BENCHMARK(TwentyUnits)->Unit(benchmark::kMicrosecond);

/// How much faster than real time they play when nobody watches, in frames of a 30th of a second; a thousand is the
/// aim.
void FasterThanTime(benchmark::State& state) {
    Field field;
    for (auto _ : state)
        for (int i = 0; i < 30; ++i) FrameLoop::Run(1 / 30.f);
    state.counters["times"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(FasterThanTime)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
