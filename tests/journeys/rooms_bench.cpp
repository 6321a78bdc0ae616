/*
 * Measures three costs of the client, each against a World that the benchmark builds for itself: a
 * repeated push to the page of the shared choice, asking for the hero list of a match, and opening
 * the ranking. The world is built and the city entered before the loop over state, so neither is
 * timed. A benchmark that can't get into the city reports an error instead of a time.
 */
#include <benchmark/benchmark.h>

#include "data/hero/server_hero_data.h"
#include "data/own_guid.h"
#include "data/pvp/rank_args.h"
#include "data/pvp/server_pvp_data.h"
#include "data/server_data.h"
#include "protocol/room.pb.h"
#include "protocol/shared.pb.h"
#include "rooms/multi_pve_team_selection_window.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// The last two arguments run through 1 to 5 and 1 to 10 together, so there are ten different pairs
// with fifty heroes each. Any order by them meets many equals.
constexpr const char* fiveHundred = "veteran('mira') for i = 1, 500 do hero('mira', 5010, 1 + i % 5, 1 + i % 10) end ";

/// The page on which a team chooses hears from the room each second: mostly the same.
void ChoiceHears(benchmark::State& state) {
    World world(fiveHundred, nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    const auto& roster = ServerData<ServerHeroData>();
    GameMessage::GameMessage_RCUpdateSelectHeroInfoRET push;
    *push.mutable_team_detail()->mutable_leader() = roster.GetLeaderHeroList().front()->Info();
    for (int i = 0; i < 4; ++i) *push.mutable_team_detail()->add_heroes() = roster.GetNormalHeroList()[static_cast<size_t>(i)]->Info();
    auto args = std::make_shared<SharedChoiceArgs>();
    args->players = {OwnGuid(), 77};
    args->leads = true;
    for (int64_t player : args->players) {
        push.add_playerguids(player);
        push.add_readystatus(false);
    }
    push.set_remainsecs(60);
    UIManager::Instance()->GoToPage(WindowPage::MultiPVETeamSelectionWindow, args);
    world.player.Wait(0.5f);
    // One round is the posted push and a short run of the frame loop, so work that the page puts
    // off until the frame is timed as well.
    auto hears = [&] {
        PostReply(MessageDefine::OnUpdateSelectHeroInfo, push);
        FrameLoop::Run(0.02f);
    };
    // Five rounds go by untimed, which keeps what only the first pushes cost out of the result.
    for (int i = 0; i < 5; ++i) hears();
    for (auto _ : state) hears();
}
BENCHMARK(ChoiceHears)->Unit(benchmark::kMillisecond);

/// Whom a match offers first. Sorted once, until heroes change.
void HeroesByStrength(benchmark::State& state) {
    World world(fiveHundred, nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    // No pass changes the heroes, so this is the price of asking again with the same roster.
    for (auto _ : state) benchmark::DoNotOptimize(ServerData<ServerPVPData>().GetNormalHeroList(-1).size());
}
BENCHMARK(HeroesByStrength)->Unit(benchmark::kMicrosecond);

// Only the opening and the short run after it are timed. The waits and the closing lie between
// PauseTiming and ResumeTiming, so that the next pass opens the window anew.
void RankingOpens(benchmark::State& state) {
    World world("veteran('mira') settings.company = 5000", nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    for (auto _ : state) {
        UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::RankingListWindow, std::make_shared<RankWindArgs>());
        FrameLoop::Run(0.02f);
        state.PauseTiming();
        world.player.Wait(0.3f);
        UIManager::Instance()->CloseAllEnforceWindow();
        world.player.Wait(0.3f);
        state.ResumeTiming();
    }
}
BENCHMARK(RankingOpens)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
