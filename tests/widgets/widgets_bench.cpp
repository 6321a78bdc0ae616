/*
 * Measures the time of one frame while a virtual list of equipment scrolls, with 100 and with 1000
 * pieces in the bag. The world, the pieces and the list are set up before the timed loop, which
 * only moves the scroll position and runs a frame.
 */
#include <benchmark/benchmark.h>

#include "data/item/server_bag_data.h"
#include "data/server_data.h"
#include "support/ui_world.h"
#include "toolkit/list.h"
#include "toolkit/scroll_pane.h"
#include "units.h"
#include "widgets/equip_item.h"
#include "widgets/widgets.h"

namespace Orvane {
namespace {

constexpr const char* page = R"({"components": {"Bag": {"size": [1280, 720], "children": [
    {"list": "", "name": "list", "at": [100, 60], "size": [1080, 600], "item": "ui://CommonTools/EquipItem", "layout": "flow", "gap": [10, 10], "scroll": "vertical"}]}}})";

/// A frame in which the player scrolls through a full bag. It has 33 ms, and should take no more than 7 of them.
void ScrollEquipment(benchmark::State& state) {
    UIWorld world(MemoryContent::Files{{"UIRes/Test/package.json", page}});
    RegisterWidgets(*world.ui);
    for (const char* package : {"UIRes/Test", "UIRes/EquipIcon", "UIRes/HeroIcon"}) UIPackages::Add(package);
    auto& bag = ServerData<ServerBagData>();
    int count = static_cast<int>(state.range(0));
    // Mixes places, stars, qualities and levels without a digit carrying over: i = 5 gives
    // 50001612, level 5.
    for (int i = 0; i < count; ++i) bag.UpdateEquip(Piece(50001111 + i % 6 * 100 + i % 5 * 10 + i % 4, i + 1, i % 16));
    auto pieces = bag.GetAllEquip();
    Ref<Component> pane = dynamic_cast<Component*>(Package::CreateObject("Test", "Bag").Get());
    Stage::Root()->AddChild(pane);
    Ref<List> list = pane->Get<List>("list");
    list->SetVirtual();
    // Holds pieces by reference, so they must outlive the list's drawing.
    list->OnDraw([&](int index, Component& item) { dynamic_cast<EquipItem&>(item).Init(pieces[static_cast<size_t>(index)], true); });
    list->SetItemCount(count);
    // Lets the first items be built outside the timing.
    world.player.Wait(0.1f);
    float at = 0;
    for (auto _ : state) {
        // Returns to the top after about 330 frames.
        at = at > 0.98f ? 0 : at + 0.003f;
        list->Scroll()->SetPercY(at);
        FrameLoop::Run(Player::frame);
    }
    ServerDataPool::Clear();
}
BENCHMARK(ScrollEquipment)->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
