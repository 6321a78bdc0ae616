/*
 * Checks the bytes that `MakeFrame` writes and the frames that `FrameParser` finds in a stream.
 * `ParseAll` turns each frame into text, so whole streams can be compared as lists. It shows the
 * order of calls the parser needs: ask for `Room`, copy into it, report the count with `Received`,
 * then call `Next` until it gives no further frame. The random tests use fixed seeds.
 */
#include "engine/network/frame.h"

#include <fmt/format.h>
#include <google/protobuf/unknown_field_set.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include <random>

#include "protocol/codec.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

std::string FrameOf(int id, std::string_view body, int sequence = 0, int userData = 0) {
    return MakeFrame(id, static_cast<int16_t>(sequence), userData, [&](std::string& out) { out += body; });
}

/// Feeds the stream in pieces and gives what came out: "id:body" for each frame, "broken" at the end of a broken one.
std::vector<std::string> ParseAll(std::string_view stream, size_t piece) {
    FrameParser parser;
    std::vector<std::string> frames;
    while (!stream.empty()) {
        auto room = parser.Room();
        // The parser may offer less room than the piece holds. The rest then goes in on the next
        // turn.
        size_t count = std::min({room.size(), piece, stream.size()});
        std::copy_n(stream.data(), count, room.data());
        stream.remove_prefix(count);
        parser.Received(count);
        Frame frame;
        FrameParser::Result result;
        // One piece can complete several frames, so all of them are taken before more is fed.
        while ((result = parser.Next(frame)) == FrameParser::Result::Frame)
            frames.push_back(std::to_string(frame.id) + ":" + std::string(frame.body.begin(), frame.body.end()));
        if (result == FrameParser::Result::Broken) {
            frames.push_back("broken");
            break;
        }
    }
    return frames;
}

TEST(Frame, HasTheHeaderThatServersExpect) {
    // The values show the sign and byte order: 32768 becomes -32768 as int16_t and is written 00
    // 80, and -25536 is 0xffff9c40. The 22 bytes are a header of 19 and a body of 3.
    std::string frame = FrameOf(1453, "abc", 32768, -25536);
    ASSERT_EQ(frame.size(), 22u);
    auto byte = [&](size_t i) { return static_cast<uint8_t>(frame[i]); };
    EXPECT_EQ(byte(0), 0xaa);
    EXPECT_EQ(byte(1), 0x55);
    EXPECT_EQ(byte(2) | byte(3) << 8, 1453);
    EXPECT_EQ(byte(4), 3);
    // The top byte is widened first, since shifting it as an int could reach the sign bit.
    uint32_t checksum = byte(8) | byte(9) << 8 | byte(10) << 16 | uint32_t(byte(11)) << 24;
    // Taken over the plain body, though the body in the frame is scrambled.
    EXPECT_EQ(checksum, crc32(0, reinterpret_cast<const Bytef*>("abc"), 3));
    EXPECT_EQ(byte(12), 0x00);
    EXPECT_EQ(byte(13), 0x80);
    EXPECT_EQ(byte(14) | byte(15) << 8, 0x9c40);
    EXPECT_EQ(byte(17), 0xff);
    EXPECT_EQ(byte(18), 1);
    EXPECT_NE(frame.substr(19), "abc") << "scrambled";
}

TEST(FrameParser, FindsFramesHoweverTheStreamIsCut) {
    std::string one = FrameOf(1, "first"), two = FrameOf(2, ""), large = FrameOf(3, std::string(100000, 'x'));
    std::string negative = one, huge = one;
    // Byte 7 is the highest of the length. With 0x80 the number is negative, with 0x7f it is
    // 0x7f000005 instead of 5.
    negative[7] = '\x80';
    huge[7] = '\x7f';
    struct Case {
        const char* name;
        std::string stream;
        std::vector<std::string> frames;
    };
    for (const auto& [name, stream, frames] :
         std::vector<Case>{{"two frames", one + two, {"1:first", "2:"}},
                           {"noise before the magic", "noise\xaa\xaa" + one, {"1:first"}},
                           {"a large one between small ones", one + large + two, {"1:first", "3:" + std::string(100000, 'x'), "2:"}},
                           {"cut off", one + two.substr(0, 10), {"1:first"}},
                           {"a negative length", one + negative + one, {"1:first", "broken"}},
                           {"a length beyond the limit", huge, {"broken"}}})
        for (size_t piece : {size_t(1), size_t(7), size_t(1000), size_t(1) << 20}) {
            SCOPED_TRACE(fmt::format("{} in pieces of {}", name, piece));
            EXPECT_EQ(ParseAll(stream, piece), frames);
        }
}

TEST(FrameParser, BringsEveryMessageAsItWasSent) {
    std::mt19937_64 random(9);
    std::string stream;
    std::vector<MessagePtr> sent;
    for (const auto& [id, type] : MessageTypes()) {
        sent.push_back(NewMessage(id));
        FillMessage(*sent.back(), random);
        // A field that the type doesn't know has to survive both ways, as `Equals` compares
        // unknown fields too.
        sent.back()->GetReflection()->MutableUnknownFields(sent.back().get())->AddVarint(1999, 5);
        stream += MakeFrame(id, 0, 0, [&](std::string& body) { EncodeMessage(*sent.back(), body); });
    }
    auto frames = ParseAll(stream, 777);
    ASSERT_EQ(frames.size(), sent.size());
    for (size_t i = 0; i < frames.size(); ++i) {
        size_t colon = frames[i].find(':');
        // `stoi` stops at the colon. The first colon is the right one even if the body has others,
        // because the id before it is only digits.
        MessagePtr received = DecodeMessage(std::stoi(frames[i]), std::string_view(frames[i]).substr(colon + 1));
        ASSERT_TRUE(received) << frames[i].substr(0, colon);
        EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equals(*sent[i], *received));
    }
}

TEST(FrameParser, EndsOnAnyDamagedStream) {
    std::mt19937 random(3);
    std::string stream;
    for (int i = 0; i < 40; ++i) stream += FrameOf(1000 + i, std::string(random() % 200, static_cast<char>('a' + i % 26)));
    for (int round = 0; round < 3000; ++round) {
        std::string damaged = stream;
        for (unsigned i = 0; i <= random() % 8; ++i) damaged[random() % damaged.size()] = static_cast<char>(random());
        // About two rounds in three lose nothing, the others up to 49 bytes, which shifts all that
        // follows.
        size_t lost = random() % 3 == 0 ? random() % 50 : 0;
        damaged.erase(random() % damaged.size(), lost);
        // The stream held 40 frames. Damage may hide some or add "broken", but must not make the
        // parser invent many or run forever.
        EXPECT_LE(ParseAll(damaged, 1 + random() % 2000).size(), 60u);
    }
}

}  // namespace
}  // namespace Orvane
