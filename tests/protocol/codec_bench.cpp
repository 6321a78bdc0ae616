#include <benchmark/benchmark.h>

#include <chrono>

#include "protocol/codec.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

/// The codec, with its rules about required fields and enumerations, against the runtime's own calls; `ratio` tells how
/// many times as long it takes.
void Codec(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    int id = static_cast<int>(state.range(0));
    std::mt19937_64 random(7);
    MessagePtr message = NewMessage(id);
    FillMessage(*message, random);
    std::string bytes;
    Clock::duration ours{}, plain{};
    for (auto _ : state) {
        auto start = Clock::now();
        message->SerializePartialToString(&bytes);
        MessagePtr received = NewMessage(id);
        benchmark::DoNotOptimize(received->ParsePartialFromString(bytes));
        received = nullptr;
        auto between = Clock::now();
        bytes.clear();
        EncodeMessage(*message, bytes);
        benchmark::DoNotOptimize(DecodeMessage(id, bytes));
        auto end = Clock::now();
        plain += between - start;
        ours += end - between;
        state.SetIterationTime(std::chrono::duration<double>(end - between).count());
    }
    state.counters["ratio"] = static_cast<double>(ours.count()) / static_cast<double>(plain.count());
    state.counters["bytes"] = static_cast<double>(bytes.size());
}
BENCHMARK(Codec)->ArgName("id")->Arg(1453)->Arg(1452)->Arg(5011)->UseManualTime();

}  // namespace
}  // namespace Orvane
