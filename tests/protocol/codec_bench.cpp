#include <benchmark/benchmark.h>

#include "protocol/codec.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

/// The codec, with its rules about required fields and enumerations, beside the runtime's own calls.
void Codec(benchmark::State& state) {
    std::mt19937_64 random(7);
    MessagePtr message = NewMessage(static_cast<int>(state.range(0)));
    FillMessage(*message, random);
    std::string bytes;
    for (auto _ : state) {
        bytes.clear();
        EncodeMessage(*message, bytes);
        benchmark::DoNotOptimize(DecodeMessage(static_cast<int>(state.range(0)), bytes));
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}
void Plain(benchmark::State& state) {
    std::mt19937_64 random(7);
    MessagePtr message = NewMessage(static_cast<int>(state.range(0)));
    FillMessage(*message, random);
    std::string bytes;
    for (auto _ : state) {
        message->SerializePartialToString(&bytes);
        MessagePtr received(message->New());
        benchmark::DoNotOptimize(received->ParsePartialFromString(bytes));
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}
BENCHMARK(Codec)->Arg(1453)->Arg(1452);
BENCHMARK(Plain)->Arg(1453)->Arg(1452);

}  // namespace
}  // namespace Orvane
