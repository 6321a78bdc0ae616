/*
 * Measures how the cost of the toolkit grows with size: building, moving and recording a crowded
 * screen, running frames where nothing changes, filling and scrolling long lists, and setting
 * text. Each benchmark builds its world ahead of the timed loop, so loading packages stays out of
 * the figures. The size comes from state.range(0) and goes back through SetComplexityN, from which
 * the library fits a growth curve.
 */
#include <benchmark/benchmark.h>

#include "support/toolkit_world.h"
#include "toolkit/button.h"
#include "toolkit/list.h"
#include "toolkit/text_field.h"

namespace Orvane {
namespace {

/// So many children, as a busy screen has them: pictures, texts, buttons of the common package, all named.
std::string Crowd(int count) {
    std::string children;
    for (int i = 0; i < count; ++i) {
        // The grid has 40 columns and 22 rows in steps of 32, which fits 1280 by 720. Child 85
        // lands at [160, 64]; from child 880 on the places repeat.
        std::string place = "\"name\": \"child" + std::to_string(i) + "\", \"at\": [" + std::to_string(i % 40 * 32) + ", " +
                            std::to_string(i / 40 % 22 * 32) + "]";
        const char* kinds[] = {"{\"image\": \"ui://Common/icon_gold\", \"size\": [30, 30], ",
                               "{\"text\": \"Lv 12\", \"font\": 18, \"size\": [60, 24], ", "{\"graph\": \"#3f62c9\", \"size\": [30, 30], ",
                               "{\"loader\": \"ui://Common/head_mira\", \"size\": [30, 30], \"alpha\": 0.9, ",
                               "{\"component\": \"ui://Common/ButtonBlue\", \"size\": [60, 30], \"title\": \"Go\", "};
        children += (i ? ",\n" : "") + std::string(kinds[i % 5]) + place + "}";
    }
    return "\"Crowd\": {\"size\": [1280, 720], \"controllers\": {\"tab\": [\"a\", \"b\"]}, \"children\": [" + children + "]}";
}

struct BusyWorld : ToolkitWorld {
    // Crowd takes pictures and buttons from Common, so that package must be there before anything
    // creates a Crowd.
    explicit BusyWorld(int count) : ToolkitWorld(Crowd(count)) { Package::Add("UIRes/Common"); }
};

void BuildFromPackage(benchmark::State& state) {
    BusyWorld world(static_cast<int>(state.range(0)));
    // The result is a temporary, so letting go of the finished screen is timed along with building
    // it.
    for (auto _ : state) benchmark::DoNotOptimize(Package::CreateObject("Test", "Crowd"));
    state.SetComplexityN(state.range(0));
}
BENCHMARK(BuildFromPackage)->RangeMultiplier(4)->Range(125, 8000)->Unit(benchmark::kMicrosecond)->Complexity();

/// Everything moves: update it all, and record it anew.
void RecordBusyScreen(benchmark::State& state) {
    BusyWorld world(static_cast<int>(state.range(0)));
    Ref<Component> crowd = world.Open("Crowd");
    Canvas canvas;
    float away = 0;
    for (auto _ : state) {
        // The shift alternates between +1 and -1: each pass moves every child, yet nothing drifts
        // away however many passes run.
        away = away == 0 ? 1.f : 0.f;
        for (const auto& child : crowd->Children()) child->SetPosition(child->X() + away * 2 - 1, child->Y());
        world.stage.UpdateObjects();
        canvas.Clear();
        Stage::Root()->Draw(canvas, {});
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(RecordBusyScreen)->RangeMultiplier(4)->Range(125, 8000)->Unit(benchmark::kMicrosecond)->Complexity();

/// Nothing changes: the whole frame.
void StillScreen(benchmark::State& state) {
    BusyWorld world(static_cast<int>(state.range(0)));
    world.Open("Crowd");
    // One frame ahead of the timing takes up the work left over from opening, so the loop measures
    // a screen at rest.
    FrameLoop::Run(Player::frame);
    for (auto _ : state) FrameLoop::Run(Player::frame);
    state.SetComplexityN(state.range(0));
}
BENCHMARK(StillScreen)->RangeMultiplier(4)->Range(125, 8000)->Unit(benchmark::kMicrosecond)->Complexity();

constexpr const char* rows = R"("Panel": {"size": [1280, 720], "children": [
    {"list": "", "name": "rows", "size": [400, 700], "item": "ui://Common/Row", "virtual": true}]})";

struct ListWorld : ToolkitWorld {
    ListWorld() : ToolkitWorld(rows) {
        Package::Add("UIRes/Common");
        list = Open("Panel")->Get<List>("rows");
        list->OnDraw([](int index, Component& item) { item.SetText("Row " + std::to_string(index)); });
    }
    Ref<List> list;
};

void OpenLongList(benchmark::State& state) {
    ListWorld world;
    for (auto _ : state) {
        world.list->SetItemCount(static_cast<int>(state.range(0)));
        benchmark::DoNotOptimize(world.list->ChildCount());
    }
    state.counters["rows in view"] = world.list->ChildCount();
    state.SetComplexityN(state.range(0));
}
BENCHMARK(OpenLongList)->RangeMultiplier(10)->Range(10, 100000)->Unit(benchmark::kMicrosecond)->Complexity();

void ScrollLongList(benchmark::State& state) {
    ListWorld world;
    auto count = static_cast<int>(state.range(0));
    world.list->SetItemCount(count);
    int at = 0;
    for (auto _ : state) {
        // A jump of a third of the list brings in far rows: 1000 items give 333, 666, 999, 332.
        // Below 3 items the step would be zero.
        world.list->ScrollToView(at = (at + count / 3) % count);
        benchmark::DoNotOptimize(world.list->ChildCount());
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(ScrollLongList)->RangeMultiplier(10)->Range(100, 100000)->Unit(benchmark::kMicrosecond)->Complexity();

/// A long talk: each row has a height of its own, which is known once the row has been seen.
void ReadLongTalk(benchmark::State& state) {
    ListWorld world;
    auto count = static_cast<int>(state.range(0));
    world.list->OnDraw([](int index, Component& item) { item.SetHeight(40 + static_cast<float>(index % 7) * 10); });
    world.list->SetItemCount(count);
    // Shows the rows before the timing, so that their heights are known. Eight neighbours take at
    // most 490 + 100 = 590 of the 700 in view, so steps of eight skip none.
    for (int row = 0; row < count; row += 8) world.list->ScrollToView(row);
    int at = 0;
    for (auto _ : state) {
        world.list->ScrollToView(at = (at + count / 3) % count);
        benchmark::DoNotOptimize(world.list->ChildCount());
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(ReadLongTalk)->RangeMultiplier(10)->Range(100, 100000)->Unit(benchmark::kMicrosecond)->Complexity();

/// A new text, and its size.
void SetText(benchmark::State& state) {
    ToolkitWorld world;
    Ref<TextField> text = new TextField();
    text->SetWidth(400);
    text->SetAutoSize(AutoSize::Height);
    std::string words;
    while (words.size() < static_cast<size_t>(state.range(0))) words += "words and ";
    for (auto _ : state) {
        // Swapping the case of the first letter makes each text differ from the last at the same
        // length, so no pass can be answered from an unchanged text.
        words[0] = words[0] == 'w' ? 'W' : 'w';
        text->SetText(words);
        benchmark::DoNotOptimize(text->Height());
    }
    state.SetComplexityN(state.range(0));
}
BENCHMARK(SetText)->RangeMultiplier(10)->Range(10, 1000)->Unit(benchmark::kMicrosecond)->Complexity();

}  // namespace
}  // namespace Orvane
