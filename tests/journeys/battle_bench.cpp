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

/// Frames of 1 / 60 s. The work is that of all cores together: what a frame takes on a machine that does nothing else is a fraction
/// of it. Players have 60 frames a second, and "core" is the share of one core that they cost.
template <class Before>
void MeasureFrames(benchmark::State& state, World& world, Before before) {
    world.screen.DrawOnlyAsked(false);
    world.player.Wait(1);
    int64_t pixels = 0;
    std::clock_t start = std::clock();
    for (auto _ : state) {
        before();
        FrameLoop::Run(1 / 60.f);
        pixels += world.screen.DrawnPixels();
    }
    auto frames = static_cast<double>(state.iterations());
    double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / frames;
    state.counters["work_ms"] = seconds * 1000;
    state.counters["core"] = seconds * 60;
    state.counters["pixels"] = static_cast<double>(pixels) / frames;
    state.counters["MB"] = MegabytesInUse();
}

/// Cards take all calls and draw nothing: what is left is what the processor has to do for one. Their driver keeps all corners that it
/// was ever sent, so they are spared the way to the battle.
const int silent = setenv("GALLIUM_NOOP", "true", 1);

struct BattleWorld : World {
    explicit BattleWorld(DrawnBy drawnBy) : World("veteran('mira')", nullptr, drawnBy) { screen.DrawOnlyAsked(true); }
    bool Enter(int level) {
        if (!EnterCity(*this)) return false;
        screen.Capture();  // what the city shows stays with the card, as for players
        return EnterLevel(*this, level);
    }
};

/// A frame of a battle as players have it: its window, all units with an effect, rain. With a 1 the camera comes nearer and moves,
/// so that nothing is drawn at its own size or where it was.
void BattleFrameWithWindow(benchmark::State& state, DrawnBy drawnBy) {
    BattleWorld world(drawnBy);
    if (!world.Enter(102) || !world.WaitFor(Chooses, 60)) return state.SkipWithError("no battle");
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
    MeasureFrames(state, world, [&] {
        if (!state.range(0)) return;
        way += 0.02f;
        view.fieldOfView = 21 + 2 * std::sin(way);
        CameraZ::Main()->Focus({640 + 200 * std::sin(way * 1.3f), 360, 0});
    });
    state.counters["units"] = static_cast<double>(field.Avatars().size());
}

/// A battle in which nothing happens but that the player thinks, and its result.
void BattleFrameWaiting(benchmark::State& state, DrawnBy drawnBy) {
    BattleWorld world(drawnBy);
    if (!world.Enter(101) || !world.WaitFor(Chooses, 60)) return state.SkipWithError("no battle");
    world.player.Wait(3);
    MeasureFrames(state, world, [] {});
}
void BattleFrameOfResult(benchmark::State& state, DrawnBy drawnBy) {
    BattleWorld world(drawnBy);
    if (!world.Enter(101)) return state.SkipWithError("no battle");
    EventSystem::FollowFrames(true);
    bool over = world.WaitFor([] { return LetThemFight(), Player::Find("BattleEndNewWindow/continue") != nullptr; }, 300);
    EventSystem::FollowFrames(false);
    if (!over) return state.SkipWithError("no result");
    world.player.Wait(5);
    MeasureFrames(state, world, [] {});
}

BENCHMARK_CAPTURE(BattleFrameWithWindow, processor, DrawnBy::Processor)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_CAPTURE(BattleFrameWithWindow, card, DrawnBy::Card)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_CAPTURE(BattleFrameWaiting, processor, DrawnBy::Processor)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_CAPTURE(BattleFrameWaiting, card, DrawnBy::Card)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_CAPTURE(BattleFrameOfResult, processor, DrawnBy::Processor)->Unit(benchmark::kMillisecond)->Iterations(1000);
BENCHMARK_CAPTURE(BattleFrameOfResult, card, DrawnBy::Card)->Unit(benchmark::kMillisecond)->Iterations(1000);

/// One battle after the other, each to its end and back to the city: what the first ones have loaded is all that stays.
void BattlesInARow(benchmark::State& state) {
    World world("veteran('mira')", nullptr, DrawnBy::Processor);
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
