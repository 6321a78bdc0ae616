#include <benchmark/benchmark.h>

#include "data/team/team_args.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// From the story's map to the team and back, until the player sees it. Each has a tenth of a second.
void MapToTeam(benchmark::State& state) {
    World world("veteran('mira')", nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    UIManager& ui = *UIManager::Instance();
    ui.GoToPage(WindowPage::StoryMainWindow);
    world.player.Wait(1);
    double there = 0, back = 0;
    for (auto _ : state) {
        double begin = Clock::RealTime();
        ui.GoToPage(WindowPage::NormalPVETeamWindow, std::make_shared<TeamPageArgs>(10102));
        FrameLoop::Run(Player::frame);
        double arrived = Clock::RealTime();
        ui.OpenBackWindowPage();
        FrameLoop::Run(Player::frame);
        there = std::max(there, arrived - begin);
        back = std::max(back, Clock::RealTime() - arrived);
    }
    state.counters["longest_there_ms"] = there * 1000;
    state.counters["longest_back_ms"] = back * 1000;
}
BENCHMARK(MapToTeam)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace Orvane
