#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Orvane {

/// Every message travels as a frame: 19 bytes of header (magic AA 55, id, length, checksum, sequence, user data, flag;
/// least significant byte first), then the message's bytes, scrambled with a short key that both sides know.
struct FrameFormat {
    static constexpr size_t headerSize = 19;
    static constexpr uint8_t magic[2] = {0xaa, 0x55};
    /// A header that promises more than this means a broken stream.
    static constexpr int32_t maxBody = 16 << 20;

    /// A setting, the same on the server.
    static void SetKey(uint32_t key);
    /// Scrambles, and scrambled again restores.
    static void Scramble(std::span<char> body);
};

/// Makes the whole frame of a message. `write` appends the body to the text that it gets.
template <class Write>
std::string MakeFrame(int id, int16_t sequence, int32_t userData, Write&& write);
void FinishFrame(std::string& frame, int id, int16_t sequence, int32_t userData);

template <class Write>
std::string MakeFrame(int id, int16_t sequence, int32_t userData, Write&& write) {
    std::string frame(FrameFormat::headerSize, '\0');
    write(frame);
    FinishFrame(frame, id, sequence, userData);
    return frame;
}

struct Frame {
    int id = 0;
    int32_t userData = 0;
    std::span<char> body;  ///< readable, valid until the parser is asked for more
};

/// Finds frames in a stream, however it is cut. Bytes are read straight into its buffer and stay there until decoded.
class FrameParser {
public:
    enum class Result { NeedMore, Frame, Broken };

    /// Room for the next bytes of the stream, at least one.
    std::span<char> Room();
    void Received(size_t count) { end += count; }
    Result Next(Frame& frame);

private:
    std::vector<char> buffer = std::vector<char>(16 << 10);
    size_t begin = 0, end = 0;
    size_t wanted = 0;  ///< size of the frame that is coming in
};

}  // namespace Orvane
