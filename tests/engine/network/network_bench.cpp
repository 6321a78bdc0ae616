#include <benchmark/benchmark.h>

#include "engine/network/frame.h"
#include "protocol/codec.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

MessagePtr Sample(int id) {
    std::mt19937_64 random(7);
    MessagePtr message = NewMessage(id);
    FillMessage(*message, random);
    return message;
}

/// All that a message goes through on its way: encode, checksum, scramble, parse, unscramble, decode.
void WholeWay(benchmark::State& state) {
    int id = static_cast<int>(state.range(0));
    MessagePtr message = Sample(id);
    FrameParser parser;
    size_t size = 0;
    for (auto _ : state) {
        std::string frame = MakeFrame(id, 0, 0, [&](std::string& body) { EncodeMessage(*message, body); });
        size = frame.size();
        for (std::string_view rest = frame; !rest.empty();) {
            auto room = parser.Room();
            size_t count = std::min(room.size(), rest.size());
            std::copy_n(rest.data(), count, room.data());
            parser.Received(count);
            rest.remove_prefix(count);
        }
        Frame received;
        parser.Next(received);
        benchmark::DoNotOptimize(DecodeMessage(received.id, {received.body.data(), received.body.size()}));
    }
    state.counters["bytes"] = static_cast<double>(size);
}
void PlainRuntime(benchmark::State& state) {
    MessagePtr message = Sample(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        std::string bytes;
        message->SerializePartialToString(&bytes);
        MessagePtr received(message->New());
        benchmark::DoNotOptimize(received->ParsePartialFromString(bytes));
    }
}
BENCHMARK(WholeWay)->Arg(1453)->Arg(1006)->Arg(1452);
BENCHMARK(PlainRuntime)->Arg(1453)->Arg(1006)->Arg(1452);

}  // namespace
}  // namespace Orvane
