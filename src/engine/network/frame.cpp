/*
 * Packs messages into frames and finds them again in a byte stream. When sending, FinishFrame
 * fills the header in front of a body that is already in place and scrambles that body. When
 * receiving, the caller takes space from Room, reports the bytes written there with Received, and
 * calls Next until it stops returning frames. Room and Next share the window from begin to end in
 * the buffer, and Next leaves in `wanted` how much space Room has to provide. Frames are decoded
 * inside the buffer, so a body must be used before Room is called again.
 */
#include "engine/network/frame.h"

#include <zlib.h>

#include <algorithm>
#include <atomic>
#include <cstring>

namespace Orvane {
namespace {

// Atomic, so that it can be set while another thread scrambles. Both sides must hold the same key,
// or the bodies come out as garbage.
std::atomic<uint32_t> scrambleKey = 0x5a17c3e9;

// Writes the lowest byte first whatever the machine's own byte order: the int16_t 0x1234 becomes
// 34 12. Negative values keep their two's complement bytes, so -1 becomes FF FF.
template <class T>
void Put(char* to, T value) {
    for (size_t i = 0; i < sizeof(T); ++i) to[i] = static_cast<char>(static_cast<uint64_t>(value) >> (8 * i));
}

template <class T>
T Take(const char* from) {
    uint64_t value = 0;
    // The step through uint8_t matters: where char is signed, a byte from 0x80 up would be
    // sign-extended and set all the bits above it.
    for (size_t i = 0; i < sizeof(T); ++i) value |= static_cast<uint64_t>(static_cast<uint8_t>(from[i])) << (8 * i);
    // Narrowing brings the sign back: FF FF read as int16_t is 65535 in `value` and -1 here.
    return static_cast<T>(value);
}

}  // namespace

void FrameFormat::SetKey(uint32_t key) {
    scrambleKey = key;
}

// XORs the body with the four key bytes over and over, eight bytes at a time and the rest singly.
// The key is loaded once, so one body never mixes two keys.
void FrameFormat::Scramble(std::span<char> body) {
    char key[8];
    Put(key, scrambleKey.load());
    // Two copies of the key side by side let one 8-byte XOR do the same as eight single ones.
    std::memcpy(key + 4, key, 4);
    uint64_t wide;
    std::memcpy(&wide, key, 8);
    size_t i = 0;
    for (; i + 8 <= body.size(); i += 8) {
        uint64_t part;
        // Copied rather than read through a cast pointer, because a body begins 19 bytes into its
        // frame and needn't be aligned for uint64_t.
        std::memcpy(&part, body.data() + i, 8);
        part ^= wide;
        std::memcpy(body.data() + i, &part, 8);
    }
    // `i` is a multiple of 8 here, so the key goes on in step: of 13 bytes, 0 to 7 went in one
    // piece, and 8 to 12 take key bytes 0, 1, 2, 3, 0.
    for (; i < body.size(); ++i) body[i] = static_cast<char>(body[i] ^ key[i % 4]);
}

// The frame must already begin with headerSize bytes of space, as MakeFrame provides; a shorter
// string would make the body's size wrap around.
void FinishFrame(std::string& frame, int id, int16_t sequence, int32_t userData) {
    std::span<char> body(frame.data() + FrameFormat::headerSize, frame.size() - FrameFormat::headerSize);
    // Taken from the plain body, so it has to come before Scramble at the end.
    auto checksum = crc32(0, reinterpret_cast<const Bytef*>(body.data()), static_cast<uInt>(body.size()));
    char* header = frame.data();
    std::memcpy(header, FrameFormat::magic, 2);
    // Only 16 bits travel, so an id has to fit into int16_t to arrive unchanged.
    Put(header + 2, static_cast<int16_t>(id));
    Put(header + 4, static_cast<int32_t>(body.size()));
    Put(header + 8, static_cast<uint32_t>(checksum));
    Put(header + 12, sequence);
    Put(header + 14, userData);
    header[18] = 1;
    FrameFormat::Scramble(body);
}

// Returns the free end of the buffer. It may move or reallocate what is there, which invalidates
// the body of the last frame.
std::span<char> FrameParser::Room() {
    // With nothing left to decode, starting over at the front costs no copying.
    if (begin == end) begin = end = 0;
    // `wanted` is 0 until a header has been read; until then space for a header is enough.
    size_t needed = std::max(wanted, FrameFormat::headerSize);
    // The frame that is coming in has to fit behind its beginning; only what has arrived of it moves.
    if (begin + needed > buffer.size() || end == buffer.size()) {
        std::memmove(buffer.data(), buffer.data() + begin, end - begin);
        end -= begin;
        begin = 0;
        // Grows straight to the frame's size: a body of 100000 bytes needs 100019, more than the
        // initial 16384.
        if (needed > buffer.size()) buffer.resize(needed);
        // Still full after the move means that all of it is undecoded. Doubling keeps the promise
        // of at least one free byte, since a read into an empty span would get nothing.
        if (end == buffer.size()) buffer.resize(buffer.size() * 2);
    }
    return {buffer.data() + end, buffer.size() - end};
}

// Decodes at most one frame per call, so it is called again after each Frame. After Broken nothing
// has been consumed, and another call gives Broken again.
FrameParser::Result FrameParser::Next(Frame& frame) {
    while (end - begin >= FrameFormat::headerSize) {
        const char* start = buffer.data() + begin;
        if (std::memcmp(start, FrameFormat::magic, 2) != 0) {
            // Skip to the next byte that could begin a frame.
            const void* next = std::memchr(start + 1, FrameFormat::magic[0], end - begin - 1);
            // Only the first magic byte is searched for; the loop then checks both. If there is
            // none, everything received so far is dropped.
            begin = next ? static_cast<size_t>(static_cast<const char*>(next) - buffer.data()) : end;
            continue;
        }
        auto length = Take<int32_t>(start + 4);
        // Checked before the conversion to size_t, which would turn a negative length into a huge
        // one. The limit also bounds how far Room can be made to grow by a header.
        if (length < 0 || length > FrameFormat::maxBody) return Result::Broken;
        // Stays set when the frame is incomplete, so that Room makes space for the whole of it.
        wanted = FrameFormat::headerSize + static_cast<size_t>(length);
        if (end - begin < wanted) return Result::NeedMore;
        frame.id = Take<int16_t>(start + 2);
        frame.userData = Take<int32_t>(start + 14);
        frame.body = {buffer.data() + begin + FrameFormat::headerSize, static_cast<size_t>(length)};
        // Restores the bytes in place. This must happen once per frame, as a second pass would
        // scramble them again; moving `begin` past the frame sees to that.
        FrameFormat::Scramble(frame.body);
        begin += wanted;
        wanted = 0;
        return Result::Frame;
    }
    return Result::NeedMore;
}

}  // namespace Orvane
