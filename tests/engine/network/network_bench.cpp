#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/network/frame.h"
#include "protocol/codec.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

/// Feeds a stream in pieces and calls `take` for each frame.
template <class Take>
void Feed(FrameParser& parser, std::string_view stream, size_t piece, Take&& take) {
    while (!stream.empty()) {
        auto room = parser.Room();
        size_t count = std::min({room.size(), piece, stream.size()});
        std::copy_n(stream.data(), count, room.data());
        parser.Received(count);
        stream.remove_prefix(count);
        Frame frame;
        while (parser.Next(frame) == FrameParser::Result::Frame) take(frame);
    }
}

/// All that a message goes through on its way: encode, checksum, scramble, parse, unscramble, decode. `ratio` tells how
/// many times as long it takes as the runtime's own writing and reading. `lists` makes its lists so many times as long.
void WholeWay(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    int id = static_cast<int>(state.range(0));
    std::mt19937_64 random(7);
    MessagePtr message = NewMessage(id);
    for (int64_t i = 0; i < state.range(1); ++i) {
        MessagePtr more = NewMessage(id);
        FillMessage(*more, random);
        message->MergeFrom(*more);
    }
    FrameParser parser;
    Clock::duration ours{}, plain{};
    size_t size = 0;
    for (auto _ : state) {
        auto start = Clock::now();
        {
            std::string bytes;
            message->SerializePartialToString(&bytes);
            MessagePtr received = NewMessage(id);
            benchmark::DoNotOptimize(received->ParsePartialFromString(bytes));
        }
        auto between = Clock::now();
        std::string frame = MakeFrame(id, 0, 0, [&](std::string& body) { EncodeMessage(*message, body); });
        Feed(parser, frame, frame.size(), [](Frame& received) {
            benchmark::DoNotOptimize(DecodeMessage(received.id, {received.body.data(), received.body.size()}));
        });
        auto end = Clock::now();
        plain += between - start;
        ours += end - between;
        size = frame.size();
        state.SetIterationTime(std::chrono::duration<double>(end - between).count());
    }
    state.counters["ratio"] = static_cast<double>(ours.count()) / static_cast<double>(plain.count());
    state.counters["bytes"] = static_cast<double>(size);
}

/// A megabyte in one frame, arriving in pieces. The time should hardly depend on their size.
void Pieces(benchmark::State& state) {
    std::string frame = MakeFrame(1, 0, 0, [](std::string& body) { body.resize(1 << 20); });
    FrameParser parser;
    for (auto _ : state)
        Feed(parser, frame, static_cast<size_t>(state.range(0)), [](Frame& received) { benchmark::DoNotOptimize(received.body); });
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * frame.size()));
}

BENCHMARK(WholeWay)
    ->ArgNames({"id", "lists"})
    ->Args({1453, 1})
    ->Args({1006, 1})
    ->Args({1452, 1})
    ->Args({5011, 1})
    ->Args({1452, 300})
    ->UseManualTime();
BENCHMARK(Pieces)->ArgName("size")->Arg(100)->Arg(1460)->Arg(16 << 10)->Arg(1 << 20);

}  // namespace
}  // namespace Orvane
