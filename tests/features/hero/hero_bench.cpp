#include <benchmark/benchmark.h>

#include "hero_world.h"

namespace Orvane {
namespace {

/// 500 heroes and 1,000 pieces: the window may take 50 ms to open, and an answer has to show within one frame.
constexpr int heroes = 500, pieces = 1000;

void OpenHeroes(benchmark::State& state) {
    HeroWorld world(heroes, pieces);
    for (auto _ : state) {
        world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
        state.PauseTiming();
        world.player.Wait(0.1f);
        world.ui->GetCurPageWindow()->Dispose();
        world.player.Wait(0.1f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenHeroes)->Unit(benchmark::kMillisecond);

/// An answer that changes a hero and a piece of equipment, on each of the page's tabs.
void RedrawHeroes(benchmark::State& state) {
    HeroWorld world(heroes, pieces);
    world.ui->OpenWindow(WindowPage::HeroDevelopWindow);
    world.player.Wait(0.5f);
    for (int64_t tab = 0; tab <= state.range(0); ++tab)
        world.player.Tap(std::array{"PropertyButton", "DetailedButton", "FashionButton"}[static_cast<size_t>(tab)]);
    world.player.Wait(1);
    int level = 0;
    for (auto _ : state) {
        ServerData<ServerHeroData>().Update(Hero(6020, 1000, 6, 1 + ++level % 9));
        EventSystem::Instance()->PostEvent(MessageDefine::OnLevelEquipRet);
        FrameLoop::Run(Player::frame);
    }
}
BENCHMARK(RedrawHeroes)->DenseRange(0, 2)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
