#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>

#include "battle/field/camera_z.h"
#include "protocol/battle.pb.h"
#include "protocol/battle_event.pb.h"
#include "protocol/pve.pb.h"
#include "support/battle_steps.h"
#include "support/memory_use.h"

namespace Orvane {
namespace {

bool EnterLevel(World& world, int level) {
    GameMessage::GameMessage_CGEnterScene request;
    request.set_config_id(level);
    GameEngine::Send(request);
    return world.WaitFor([] { return ModBattle::Current() && ModBattle::Current()->GetCurRoundInfo(); }, 60);
}

/// A frame of a battle as players have it: its window, all units with an effect, rain. With a 1 the camera comes nearer and moves,
/// so that nothing is drawn at its own size or where it was.
void BattleFrameWithWindow(benchmark::State& state) {
    World world("veteran('mira')");
    if (!EnterCity(world) || !EnterLevel(world, 102) || !world.WaitFor(Chooses, 60)) return state.SkipWithError("no battle");
    BattleField& field = *ModBattle::Current()->field;
    GameBattleMsg::WeatherInfo rain;
    rain.set_weatherid(1);
    rain.set_weatherlevel(2);
    field.weather.UpdateWeather(rain);
    int guid = 9000;
    for (const auto& unit : std::vector(field.Avatars())) {
        if (unit->IsWeather()) continue;
        GameBattleMsg::SkillEvent_AddBuff burning;
        burning.set_targetpos(unit->pos.Number());
        burning.set_buffid(10001);
        burning.set_buffguid(++guid);
        burning.set_life(2);
        unit->events.OnAddBuff(burning);
    }
    world.player.Wait(3);
    Camera& view = CameraZ::Main()->View();
    float way = 0;
    std::clock_t start = std::clock();
    for (auto _ : state) {
        if (state.range(0)) {
            way += 0.02f;
            view.fieldOfView = 21 + 2 * std::sin(way);
            CameraZ::Main()->Focus({640 + 200 * std::sin(way * 1.3f), 360, 0});
        }
        FrameLoop::Run(1 / 60.f);
    }
    // The work of all cores together: what a frame takes on a machine that does nothing else is a fraction of it.
    state.counters["work_ms"] = static_cast<double>(std::clock() - start) * 1000 / CLOCKS_PER_SEC / static_cast<double>(state.iterations());
    state.counters["units"] = static_cast<double>(field.Avatars().size());
    state.counters["MB"] = MegabytesInUse();
}
BENCHMARK(BattleFrameWithWindow)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

/// One battle after the other, each to its end and back to the city: what the first ones have loaded is all that stays.
void BattlesInARow(benchmark::State& state) {
    World world("veteran('mira')");
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    double afterFive = 0;
    int fought = 0;
    for (auto _ : state) {
        world.server.Run("roleOf('mira').stamina = 200");
        if (!EnterLevel(world, 101)) return state.SkipWithError("no battle");
        EventSystem::FollowFrames(true);
        while (!Over()) {
            LetThemFight();
            FrameLoop::Run(0.1f);
        }
        EventSystem::FollowFrames(false);
        if (!LeaveResult(world) || !world.InCity()) return state.SkipWithError("no way back");
        if (++fought == 5) afterFive = MegabytesInUse();
    }
    state.counters["MB_after_5"] = afterFive;
    state.counters["MB"] = MegabytesInUse();
}
BENCHMARK(BattlesInARow)->Unit(benchmark::kSecond)->Iterations(50);

}  // namespace
}  // namespace Orvane
