/*
 * Plays sounds by adding them up in software. One Mixer, made on first use, owns the device, a
 * thread that unpacks clips and a list of voices. Players change their Voice under the mixer's
 * lock, and the audio callback reads it under the same lock. Samples go from the unpacking thread
 * to everybody else through their ready flag. Both are held by shared pointers, so a job or a
 * callback can finish with them after the clip or player is gone.
 */
#include "platform/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "platform/log.h"

namespace Orvane {
namespace {

constexpr int rate = AudioClip::rate, channels = 2;

/// Asking the sound library on a machine without sound fills the terminal with its complaints.
bool HasDevice() {
    std::error_code ignored;
    return std::getenv("SDL_AUDIODRIVER") || std::getenv("XDG_RUNTIME_DIR") || std::filesystem::exists("/dev/snd", ignored);
}

/// Without unpacking it. A wave file says how many bytes it has; in an Ogg file, the first page has the rate and the last one
/// the number of samples.
std::optional<float> LengthOf(std::string_view file) {
    // Lowest byte first; bytes past the end count as 0, so a file that is cut off is not read
    // beyond its end. 44 AC 00 00 gives 0xAC44, which is 44100.
    auto number = [&](size_t at, size_t bytes) {
        uint64_t value = 0;
        for (size_t i = bytes; i-- > 0;) value = value << 8 | (at + i < file.size() ? static_cast<uint8_t>(file[at + i]) : 0);
        return value;
    };
    uint64_t all = 0, perSecond = 0;
    if (size_t format = file.find("fmt "), data = file.find("data"); file.starts_with("RIFF") && format != file.npos && data != file.npos) {
        all = number(data + 4, 4);
        // The sample count stands 6 bytes into the page, the rate 11 bytes after the start of
        // "vorbis". As the file starts with "OggS", rfind surely finds a page.
        perSecond = number(format + 16, 4);
    } else if (size_t head = file.find("vorbis"), last = file.rfind("OggS"); file.starts_with("OggS") && head != file.npos) {
        all = number(last + 6, 8);
        perSecond = number(head + 11, 4);
    }
    if (perSecond == 0) return std::nullopt;
    return static_cast<float>(static_cast<double>(all) / static_cast<double>(perSecond));
}

}  // namespace

// Only the unpacking job writes the values, and only before ready is set. Whoever has seen ready
// may read them without a lock.
struct AudioClip::Samples {
    std::vector<int16_t> values;  ///< left and right in turn; complete once ready
    std::atomic<bool> ready = false;

    void Wait() const { ready.wait(false); }
    void Finish() {
        ready = true;
        ready.notify_all();
    }
};

/// What the mixing thread knows of a player.
struct AudioPlayer::Voice {
    std::shared_ptr<AudioClip::Samples> samples, next;
    // Counts single values, not pairs: one second is 88200.
    size_t position = 0;
    float volume = 1;
    bool playing = false, loop = false;
};

/// The sound device and the threads behind it. Made with the first player, for the whole run.
class Mixer {
public:
    static Mixer& Instance() {
        static Mixer mixer;
        return mixer;
    }

    // Guards the list and what is in each Voice. Jobs have their own lock, so queueing one doesn't
    // hold up the sound.
    std::mutex lock;
    std::vector<std::weak_ptr<AudioPlayer::Voice>> voices;

    void Unpack(std::function<void()> job) {
        {
            std::lock_guard guard(jobLock);
            jobs.push_back(std::move(job));
        }
        wake.notify_one();
    }

private:
    Mixer() {
        // On a machine without a sound device, SDL's silent one keeps the time.
        if (!HasDevice()) SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        if (Mix_OpenAudio(rate, AUDIO_S16SYS, channels, 1024) != 0) {
            // The audio subsystem has to be down for the next opening to start it with the other
            // driver.
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
            if (Mix_OpenAudio(rate, AUDIO_S16SYS, channels, 1024) != 0) LogSystem::Warn("no sound: {0}", SDL_GetError());
        }
        Mix_HookMusic([](void* self, Uint8* stream, int length) { static_cast<Mixer*>(self)->Mix(stream, length); }, this);
        unpacker = std::thread([this] { RunJobs(); });
    }

    ~Mixer() {
        {
            std::lock_guard guard(jobLock);
            // Set under the lock, or RunJobs could miss it between its check and its sleep.
            ending = true;
        }
        wake.notify_one();
        // The remaining jobs run first, while the device is still open: SDL_mixer can't load
        // sounds without it.
        unpacker.join();
        Mix_HookMusic(nullptr, nullptr);
        Mix_CloseAudio();
    }

    void Mix(Uint8* stream, int length) {
        auto* out = reinterpret_cast<int16_t*>(stream);
        size_t count = static_cast<size_t>(length) / sizeof(int16_t);
        // Sums are wider than 16 bits, so two voices at 30000 make 60000 here and are cut to 32767
        // only at the end.
        sum.assign(count, 0);
        std::lock_guard guard(lock);
        // Voices of players that are gone drop out here; no player has to sign off.
        std::erase_if(voices, [&](const auto& weak) {
            auto voice = weak.lock();
            if (voice) Add(*voice);
            return !voice;
        });
        for (size_t i = 0; i < count; ++i) out[i] = static_cast<int16_t>(std::clamp(sum[i], -32768, 32767));
    }

    void Add(AudioPlayer::Voice& voice) {
        // A clip that is still being unpacked stays silent without losing its place, and begins
        // once it is ready.
        if (!voice.playing || !voice.samples || !voice.samples->ready) return;
        // Volume in 256ths: 0.5 becomes 128, and a sample of 1000 gives 1000 * 128 >> 8 = 500.
        int volume = static_cast<int>(std::clamp(voice.volume, 0.f, 1.f) * 256);
        // One buffer may take several pieces. With 2048 places and 1000 values left of a looping
        // clip, it takes those 1000 and then the first 1048 again, without a gap.
        for (size_t place = 0; place < sum.size();) {
            const auto& values = voice.samples->values;
            size_t part = std::min(sum.size() - place, values.size() - voice.position);
            for (size_t i = 0; i < part; ++i) sum[place + i] += values[voice.position + i] * volume >> 8;
            place += part;
            voice.position += part;
            if (voice.position < values.size()) continue;
            voice.position = 0;
            if (voice.next) {
                voice.samples = std::move(voice.next);
                voice.loop = true;
                // The voice still counts as playing and begins with the follower in a later
                // buffer.
                if (!voice.samples->ready) return;
            } else if (!voice.loop) {
                voice.playing = false;
            }
            // Without samples, place would never advance and the loop would hold the lock forever.
            if (!voice.playing || voice.samples->values.empty()) return;
        }
    }

    void RunJobs() {
        std::unique_lock guard(jobLock);
        for (;;) {
            wake.wait(guard, [this] { return ending || !jobs.empty(); });
            // Ends only with an empty queue, so nobody is left waiting for samples.
            if (jobs.empty()) return;
            auto job = std::move(jobs.front());
            jobs.pop_front();
            // Unpacking may take long; new jobs can be queued meanwhile.
            guard.unlock();
            job();
            guard.lock();
        }
    }

    std::vector<int> sum;
    std::mutex jobLock;
    std::condition_variable wake;
    std::deque<std::function<void()>> jobs;
    bool ending = false;
    std::thread unpacker;
};

Ref<AudioClip> AudioClip::FromSamples(std::string name, std::function<std::vector<int16_t>()> unpack) {
    auto samples = std::make_shared<Samples>();
    Mixer::Instance().Unpack([samples, unpack = std::move(unpack)] {
        samples->values = unpack();
        samples->Finish();
    });
    return new AudioClip(std::move(name), std::move(samples));
}

Ref<AudioClip> AudioClip::FromFile(std::string name, std::string bytes) {
    // Read before the bytes move into the job.
    auto length = LengthOf(bytes);
    Ref<AudioClip> clip = FromSamples(name, [name, bytes = std::move(bytes)] {
        std::vector<int16_t> samples;
        // SDL_mixer converts to the device's format; the 1 makes it close the source too.
        if (Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1)) {
            auto* values = reinterpret_cast<const int16_t*>(chunk->abuf);
            samples.assign(values, values + chunk->alen / sizeof(int16_t));
            Mix_FreeChunk(chunk);
        } else {
            LogSystem::Error("the sound {0} can't be read: {1}", name, Mix_GetError());
        }
        return samples;
    });
    clip->length = length;
    return clip;
}

float AudioClip::Length() const {
    if (length) return *length;
    samples->Wait();
    return static_cast<float>(samples->values.size()) / (rate * channels);
}

AudioPlayer::AudioPlayer() : voice(std::make_shared<Voice>()) {
    Mixer& mixer = Mixer::Instance();
    std::lock_guard guard(mixer.lock);
    mixer.voices.push_back(voice);
}

AudioPlayer::AudioPlayer(const AudioPlayer& settings) : AudioPlayer() {
    SetVolume(settings.volume);
}

AudioPlayer::~AudioPlayer() {
    Stop();
}

// Leaves the player stopped at the beginning, with its loop setting as it was; Play has to follow.
void AudioPlayer::SetClip(Ref<AudioClip> newClip) {
    clip = std::move(newClip);
    following = nullptr;
    std::lock_guard guard(Mixer::Instance().lock);
    voice->samples = clip ? clip->samples : nullptr;
    voice->next = nullptr;
    voice->position = 0;
    voice->playing = false;
}

const Ref<AudioClip>& AudioPlayer::Clip() const {
    std::lock_guard guard(Mixer::Instance().lock);
    // The mixing thread swaps only the samples, so comparing them tells whether the follower has
    // taken over.
    return following && voice->samples == following->samples ? following : clip;
}

void AudioPlayer::FollowWith(Ref<AudioClip> loop) {
    std::lock_guard guard(Mixer::Instance().lock);
    voice->next = loop ? loop->samples : nullptr;
    // None leaves following alone: it may sound already, and Clip must still find it.
    if (loop) following = std::move(loop);
}

void AudioPlayer::SetLoop(bool loop) {
    std::lock_guard guard(Mixer::Instance().lock);
    voice->loop = loop;
}

void AudioPlayer::SetVolume(float newVolume) {
    volume = newVolume;
    std::lock_guard guard(Mixer::Instance().lock);
    voice->volume = newVolume;
}

void AudioPlayer::Play() {
    std::lock_guard guard(Mixer::Instance().lock);
    voice->position = 0;
    voice->playing = voice->samples != nullptr;
}

void AudioPlayer::Resume() {
    std::lock_guard guard(Mixer::Instance().lock);
    voice->playing = voice->samples != nullptr;
}

void AudioPlayer::Stop() {
    std::lock_guard guard(Mixer::Instance().lock);
    voice->playing = false;
}

bool AudioPlayer::IsPlaying() const {
    std::lock_guard guard(Mixer::Instance().lock);
    return voice->playing;
}

std::optional<double> AudioPlayer::Time() const {
    std::lock_guard guard(Mixer::Instance().lock);
    // None as well while a playing clip is still being unpacked.
    if (!voice->playing || !voice->samples || !voice->samples->ready) return std::nullopt;
    return static_cast<double>(voice->position) / (rate * channels);
}

void AudioPlayer::SetTime(double seconds) {
    std::lock_guard guard(Mixer::Instance().lock);
    if (!voice->samples || !voice->samples->ready) return;
    // Rounded to whole pairs, so that it lands on a left value: 0.5 seconds is 22050 * 2 = 44100.
    // The limit matters, since Add subtracts the position from the size.
    voice->position = std::min(static_cast<size_t>(std::max(seconds, 0.0) * rate) * channels, voice->samples->values.size());
}

}  // namespace Orvane
