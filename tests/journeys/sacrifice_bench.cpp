#include <benchmark/benchmark.h>

#include "support/world.h"
#include "toolkit/list.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

/// A thousand pieces before the leader's weapon: until the player sees them, until a chosen one shows what it brings, and until
/// he is back on the page.
void Sacrifice(benchmark::State& state) {
    World world("veteran('mira') for _ = 1, 1000 do newPiece(roleOf('mira'), tables.EquipData.equipCardList.rows[1].id) end", nullptr,
                DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    UIManager::Instance()->GoToPage(WindowPage::LeaderDevelopWindow);
    world.player.Wait(1);
    world.Tap("SkillButton");
    world.player.Wait(0.5f);
    double open = 0, choose = 0, leave = 0;
    auto timed = [](double& longest, Object* tapped) {
        double begin = Clock::RealTime();
        tapped->Click();
        FrameLoop::Run(Player::frame);
        longest = std::max(longest, Clock::RealTime() - begin);
    };
    for (auto _ : state) {
        timed(open, Player::Find("StrengthenButton"));
        timed(choose, dynamic_cast<List*>(Player::Find("equipList"))->GetChildAt(0));
        timed(leave, Player::Find("ReturnButton3"));
    }
    state.counters["longest_open_ms"] = open * 1000;
    state.counters["longest_choose_ms"] = choose * 1000;
    state.counters["longest_leave_ms"] = leave * 1000;
}
BENCHMARK(Sacrifice)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
}  // namespace Orvane
