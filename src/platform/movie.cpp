/*
 * Decodes a movie with FFmpeg and brings its pictures into a texture when their time comes. A
 * Stream turns a file or bytes in memory into decoded frames; one serves the pictures, and a
 * second one over the same source yields the whole sound track for the audio player. In each frame
 * of the loop, Step advances the time, compares it with the sound that is heard, takes out the
 * pictures that are due and has the last of them converted. The picture after that waits, already
 * decoded, in the File.
 */
#include "platform/movie.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/channel_layout.h>
#include <libavutil/imgutils.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <cmath>
#include <cstring>

#include "platform/clock.h"
#include "platform/log.h"
#include "platform/scene.h"

namespace Orvane {
namespace {

using Bytes = std::shared_ptr<const std::string>;

/// One stream of a movie file, from the disk or from memory, packet by packet.
class Stream {
public:
    // Opens in stages and returns at the first that fails. The decoder is then null, which is what
    // Good reports, and the destructor frees what was made until then.
    Stream(const std::string& name, Bytes bytes, AVMediaType kind) : bytes(std::move(bytes)) {
        av_log_set_level(AV_LOG_QUIET);
        format = avformat_alloc_context();
        if (this->bytes) {
            constexpr int size = 32 * 1024;
            // FFmpeg keeps this address and hands it to Read and Seek, so the object has to stay
            // where it is; that is one reason why it can't be copied.
            input = avio_alloc_context(static_cast<unsigned char*>(av_malloc(size)), size, 0, this, &Stream::Read, nullptr, &Stream::Seek);
            format->pb = input;
        }
        // A failed opening frees the context.
        if (avformat_open_input(&format, this->bytes ? nullptr : name.c_str(), nullptr, nullptr) != 0) return;
        if (avformat_find_stream_info(format, nullptr) < 0) return;
        const AVCodec* codec = nullptr;
        index = av_find_best_stream(format, kind, -1, -1, &codec, 0);
        if (index < 0 || !codec) return;
        decoder = avcodec_alloc_context3(codec);
        avcodec_parameters_to_context(decoder, format->streams[index]->codecpar);
        decoder->thread_count = 2;
        if (avcodec_open2(decoder, codec, nullptr) != 0) avcodec_free_context(&decoder);
    }
    ~Stream() {
        av_frame_free(&frame);
        av_packet_free(&packet);
        avcodec_free_context(&decoder);
        avformat_close_input(&format);
        // The buffer is freed through the context, because FFmpeg may have put another one in
        // place of the one given above. The format goes first, as it still refers to the context.
        if (input) av_freep(&input->buffer);
        avio_context_free(&input);
    }
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    bool Good() const { return decoder != nullptr; }
    const AVCodecContext& Decoder() const { return *decoder; }
    // The duration counts in units of AV_TIME_BASE; an unknown one gives 0.
    double Length() const { return format && format->duration > 0 ? static_cast<double>(format->duration) / AV_TIME_BASE : 0; }

    /// The next picture or piece of sound; none at the end.
    AVFrame* Next() {
        for (;;) {
            // The decoder is asked before a packet is read, since one packet can give several
            // frames or none. EAGAIN means that it wants more input; any other failure ends the
            // stream.
            int given = avcodec_receive_frame(decoder, frame);
            // This is the stream's own frame: the next call overwrites it, and the caller must not
            // free it.
            if (given == 0) return frame;
            if (given != AVERROR(EAGAIN)) return nullptr;
            if (av_read_frame(format, packet) < 0) {
                // An empty packet at the end of the file makes the decoder hand out the pictures
                // it still holds back, before it reports the end.
                avcodec_send_packet(decoder, nullptr);
                continue;
            }
            // A damaged packet costs its picture only.
            if (packet->stream_index == index) avcodec_send_packet(decoder, packet);
            av_packet_unref(packet);
        }
    }
    double TimeOf(const AVFrame& one) const {
        // Ticks times the length of a tick: 50 ticks of 1/25 give 2 seconds.
        return static_cast<double>(one.best_effort_timestamp) * av_q2d(format->streams[index]->time_base);
    }
    void Rewind() {
        av_seek_frame(format, index, 0, AVSEEK_FLAG_BACKWARD);
        // Without this the decoder would go on with old pictures, or stay at its end once it has
        // been drained.
        avcodec_flush_buffers(decoder);
    }

private:
    static int Read(void* self, uint8_t* to, int size) {
        auto* stream = static_cast<Stream*>(self);
        size_t part = std::min(static_cast<size_t>(size), stream->bytes->size() - stream->position);
        // The end has to be told by this code; a count of 0 isn't a valid answer.
        if (part == 0) return AVERROR_EOF;
        std::memcpy(to, stream->bytes->data() + stream->position, part);
        stream->position += part;
        return static_cast<int>(part);
    }
    static int64_t Seek(void* self, int64_t offset, int from) {
        auto* stream = static_cast<Stream*>(self);
        auto size = static_cast<int64_t>(stream->bytes->size());
        // This asks for the size only and must not move the position.
        if (from & AVSEEK_SIZE) return size;
        int64_t base = from == SEEK_CUR ? static_cast<int64_t>(stream->position) : from == SEEK_END ? size : 0;
        // The end itself is a valid position; a target outside the bytes leaves the old position
        // in place.
        if (base + offset < 0 || base + offset > size) return -1;
        stream->position = static_cast<size_t>(base + offset);
        return base + offset;
    }

    Bytes bytes;
    size_t position = 0;
    AVIOContext* input = nullptr;
    AVFormatContext* format = nullptr;
    AVCodecContext* decoder = nullptr;
    AVFrame* frame = av_frame_alloc();
    AVPacket* packet = av_packet_alloc();
    int index = -1;
};

/// The whole sound track, as players take it.
std::vector<int16_t> ReadSound(const std::string& name, const Bytes& bytes) {
    std::vector<int16_t> samples;
    Stream stream(name, bytes, AVMEDIA_TYPE_AUDIO);
    // A movie without a readable sound track gives an empty list and plays silently.
    if (!stream.Good()) return samples;
    AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
    SwrContext* convert = nullptr;
    const AVCodecContext& from = stream.Decoder();
    AVChannelLayout layout = from.ch_layout;
    if (swr_alloc_set_opts2(&convert, &stereo, AV_SAMPLE_FMT_S16, AudioClip::rate, &layout, from.sample_fmt, from.sample_rate, 0,
                            nullptr) != 0 ||
        swr_init(convert) != 0) {
        swr_free(&convert);
        return samples;
    }
    while (const AVFrame* frame = stream.Next()) {
        // This is an upper limit: the list grows by it and is then cut to what was made. Each
        // sample counts twice, for left and right: with a limit of 1200 and 1100 made, it grows by
        // 2400 values and keeps 2200.
        int most = swr_get_out_samples(convert, frame->nb_samples);
        size_t before = samples.size();
        samples.resize(before + static_cast<size_t>(std::max(most, 0)) * 2);
        auto* to = reinterpret_cast<uint8_t*>(samples.data() + before);
        int made = swr_convert(convert, &to, most, const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
        samples.resize(before + static_cast<size_t>(std::max(made, 0)) * 2);
    }
    swr_free(&convert);
    return samples;
}

}  // namespace

struct Movie::File {
    Stream stream;
    SwsContext* convert = nullptr;
    // Points to the stream's own frame or to nothing, so it isn't freed here, unlike the one
    // below.
    AVFrame* next = nullptr;  ///< waits for its time
    AVFrame* due = av_frame_alloc();

    File(const std::string& name, Bytes bytes) : stream(name, std::move(bytes), AVMEDIA_TYPE_VIDEO) {}
    ~File() {
        av_frame_free(&due);
        sws_freeContext(convert);
    }

    // Scales the picture to the size of the texture, whatever the size of the movie. The converter
    // is kept between calls and made anew only when a size or the format changes.
    void Show(const AVFrame& frame, Texture& to) {
        // The texture's pixels are those that the converter writes: blue, green, red, solid.
        convert = sws_getCachedContext(convert, frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), to.Width(),
                                       to.Height(), AV_PIX_FMT_BGRA, SWS_FAST_BILINEAR, nullptr, nullptr, nullptr);
        if (!convert || !to.IsAlive()) return;
        uint8_t* rows[4] = {reinterpret_cast<uint8_t*>(to.Pixels())};
        int strides[4] = {to.Width() * 4};
        // The converter writes whole blocks, also beyond the end of a row that isn't made of them.
        constexpr int block = 64;
        // A width of 1280 gives rows of 5120 bytes, which are whole blocks, and the converter
        // writes straight into the texture. A width of 20 gives 80 bytes, so it writes into a
        // buffer with rows of 128.
        bool beside = strides[0] % block != 0;
        if (beside && av_image_alloc(rows, strides, to.Width(), to.Height(), AV_PIX_FMT_BGRA, block) < 0) return;
        sws_scale(convert, frame.data, frame.linesize, 0, frame.height, rows, strides);
        if (beside) {
            // Only the visible bytes of a row are copied, 80 of the 128; the texture has no room
            // for the padding.
            auto width = static_cast<size_t>(to.Width()) * 4;
            for (int row = 0; row < to.Height(); ++row)
                std::memcpy(to.Pixels() + static_cast<ptrdiff_t>(row) * to.Width(), rows[0] + static_cast<ptrdiff_t>(row) * strides[0],
                            width);
            av_freep(rows);
        }
        to.Changed();
        Scene::Redraw();
    }
};

Ref<Movie> Movie::FromFile(const std::filesystem::path& path) {
    return new Movie(path.string(), nullptr);
}

Ref<Movie> Movie::FromBytes(std::string name, std::string bytes) {
    return new Movie(std::move(name), std::make_shared<const std::string>(std::move(bytes)));
}

Movie::Movie(std::string newName, Bytes newBytes)
    : name(std::move(newName)), bytes(std::move(newBytes)), file(std::make_unique<File>(name, bytes)), sound(MakeRef<AudioPlayer>()) {
    int width = 16, height = 9;
    if (file->stream.Good()) {
        width = file->stream.Decoder().width;
        height = file->stream.Decoder().height;
        // The function holds its own name and its own share of the bytes, so it doesn't depend on
        // this movie when it gets called.
        sound->SetClip(AudioClip::FromSamples(name, [name = name, bytes = bytes] { return ReadSound(name, bytes); }));
    } else {
        LogSystem::Error("the movie {0} can not be read", name);
        // From here on a null file marks a movie that can't be read. The other methods test for
        // it, and the first Step after Play ends the movie.
        file = nullptr;
    }
    picture = Texture::Blank(std::clamp(width, 1, 8192), std::clamp(height, 1, 8192));
    SetPicture(picture);
    // The step uses this movie without holding it. The seat is the last member and so is destroyed
    // first, before the things that the step uses.
    seat = FrameLoop::Join(FramePhase::Regular, -900, [this] { Step(); });
}

// Stands here because File is complete only in this file, and its owner has to be able to delete
// it.
Movie::~Movie() = default;

// The target must exist; what it showed before is lost, as it is filled with solid black.
void Movie::SetPicture(Ref<Texture> target) {
    picture = std::move(target);
    std::fill_n(picture->Pixels(), picture->Width() * picture->Height(), 0xff000000u);
    picture->SetOpaque(true);
    picture->Changed();
}

double Movie::Length() const {
    return file ? file->stream.Length() : 0;
}

void Movie::Prepare() {
    // Nothing to do while the first picture is decoded and still waits, so Play right after
    // Prepare costs no second decoding.
    if (!file || (atBegin && file->next)) return;
    if (!atBegin) file->stream.Rewind();
    atBegin = true;
    time = 0;
    file->next = file->stream.Next();
    if (file->next) file->Show(*file->next, *picture);
}

void Movie::Play() {
    Prepare();
    time = 0;
    state = State::Playing;
    sound->Play();
}

void Movie::Pause() {
    if (state != State::Playing) return;
    state = State::Paused;
    sound->Stop();
}

void Movie::Resume() {
    // Goes on only after a pause; a stopped or ended movie needs Play.
    if (state != State::Paused) return;
    state = State::Playing;
    sound->Resume();
}

void Movie::Stop() {
    state = State::Stopped;
    sound->Stop();
}

void Movie::KeepStep() {
    constexpr double most = 0.3;
    auto heard = sound->Time();
    // Without a time from the sound the clock alone leads. With time at 5.0, a sound at 5.2 is
    // left alone, one at 5.5 moves time to 5.5, and one at 4.5 is sent to 5.0.
    if (!heard || std::abs(*heard - time) < most) return;
    // After a halt the sound is ahead, and the picture catches up. Frames that run ahead take the sound along.
    if (*heard > time) time = *heard;
    else sound->SetTime(time);
}

void Movie::Step() {
    if (state != State::Playing) return;
    time += Clock::UnscaledDelta();
    KeepStep();
    bool shows = false;
    // With pictures every 0.04 seconds and time going from 1.00 to 1.10, those at 1.04 and 1.08
    // are taken out, and the one at 1.12 waits.
    while (file && file->next && file->stream.TimeOf(*file->next) <= time) {
        // Only the last one that is due gets drawn.
        av_frame_unref(file->due);
        // The content must move before the next call of Next, which reuses the same frame. The
        // target has to be empty for that, hence the release before it.
        av_frame_move_ref(file->due, file->next);
        file->next = file->stream.Next();
        shows = true;
        atBegin = false;
    }
    if (shows) file->Show(*file->due, *picture);
    // After the last picture the movie goes on until its full length, so that the sound can
    // finish; with an unknown length it ends at once.
    if (file && (file->next || time < file->stream.Length())) return;
    state = State::Ended;
    sound->Stop();
}

}  // namespace Orvane
