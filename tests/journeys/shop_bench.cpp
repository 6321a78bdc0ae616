/*
 * Measures two costs of a shop window that holds three hundred goods: taking in a new list, and
 * scrolling through it. Each benchmark builds its own market, gets into the shop by taps, and
 * hands a reply of its own making straight to the engine instead of asking the server. A market
 * that didn't open ends the benchmark as skipped.
 */
#include <benchmark/benchmark.h>

#include "data/server_data.h"
#include "data/shop/server_shop_data.h"
#include "engine/game_engine.h"
#include "protocol/commerce.pb.h"
#include "support/world.h"
#include "toolkit/list.h"

namespace Orvane {
namespace {

/// The market with three hundred goods.
struct Market {
    World world{"veteran('mira')", nullptr, DrawnBy::Processor};
    // Must stay below world, since members are initialised in the order of their declaration. The
    // chain stops at the first step that fails.
    bool open = EnterCity(world) && world.Tap("MainView/ShopButton") && world.WaitForObject("goodsList/cost");

    void Fill() {
        auto reply = std::make_shared<GameMessage::GameMessage_GCShopInfoRET>();
        const auto& goods = Tables::Get<ShopDataSet>().goodsList;
        reply->set_result(0);
        reply->set_id(ServerData<ServerShopData>().ShopId());
        // Fourteen goods take turns, so the last entry, 299, has the id of goods[5]; the table
        // needs at least 14 rows.
        for (size_t i = 0; i < 300; ++i) reply->add_shopitems()->set_id(goods[i % 14].id);
        GameEngine::SendRoomLocal(MessageIdOf(*reply->descriptor()), reply);
    }
};

void ShopOpens(benchmark::State& state) {
    Market market;
    if (!market.open) return state.SkipWithError("no way into the shop");
    auto* shelf = dynamic_cast<List*>(Player::Find("goodsList"));
    for (auto _ : state) {
        market.Fill();
        for (int frame = 0; frame < 2; ++frame) FrameLoop::Run(0.02f);  // the answer, and what it shows
    }
    state.counters["goods"] = shelf->ItemCount();
}
BENCHMARK(ShopOpens)->Unit(benchmark::kMillisecond);

void ShopScrolls(benchmark::State& state) {
    Market market;
    if (!market.open) return state.SkipWithError("no way into the shop");
    market.Fill();
    market.world.player.Wait(0.3f);
    ScrollPane* scroll = dynamic_cast<List*>(Player::Find("goodsList"))->Scroll();
    float at = 0;
    for (auto _ : state) {
        // At 15000 it still goes on to 15060, and the step after that starts again from 0.
        at = at > 15000 ? 0 : at + 60;
        scroll->SetPosY(at);
        FrameLoop::Run(0.02f);
    }
}
BENCHMARK(ShopScrolls)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
