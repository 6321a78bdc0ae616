#include <benchmark/benchmark.h>

#include <cmath>

#include "shown_field.h"

namespace Orvane {
namespace {

/// A frame in the middle of a battle: two teams with buffs, a scene of several layers, rain, and a skill that strikes a whole side.
/// With a 1 the camera comes nearer and moves, so that nothing is drawn at its own size or where it was.
void BattleFrame(benchmark::State& state) {
    ShownField shown;
    shown.PutAll(bothTeams);
    WeatherInfo rain;
    rain.set_weatherid(1);
    rain.set_weatherlevel(2);
    shown.world->field->weather.UpdateWeather(rain);
    int guid = 0;
    for (const auto& unit : shown.world->field->Avatars()) {
        SkillEvent_AddBuff burning;
        burning.set_targetpos(unit->pos.Number());
        burning.set_buffid(10001);
        burning.set_buffguid(++guid);
        burning.set_life(2);
        unit->events.OnAddBuff(burning);
    }
    shown.world->Run(2);
    Camera& view = CameraZ::Main()->View();
    float way = 0;
    for (auto _ : state) {
        if (state.range(0)) {
            way += 0.02f;
            view.fieldOfView = 21 + 2 * std::sin(way);
            CameraZ::Main()->Focus({640 + 200 * std::sin(way * 1.3f), 360, 0});
        }
        if (shown.world->At(5).states.IsSkillTimelinePlayEnd()) {
            state.PauseTiming();
            shown.world->Use(5, 6010201, {13, 14, 15, 16}, 3, 1);
            state.ResumeTiming();
        }
        FrameLoop::Run(1 / 60.f);
    }
}
BENCHMARK(BattleFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
