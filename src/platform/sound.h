#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/ref.h"

namespace Orvane {

/// A sound in memory. It is unpacked in the background. A file tells its length before; for other samples, whoever asks waits.
class AudioClip final : public RefCounted {
public:
    /// From a sound file's bytes. A broken one is silent, 0 seconds long, and gives a log line.
    static Ref<AudioClip> FromFile(std::string name, std::string bytes);
    /// From whatever `unpack` gives: 16-bit samples, left and right in turn, at this rate. It runs in the background.
    static Ref<AudioClip> FromSamples(std::string name, std::function<std::vector<int16_t>()> unpack);
    static constexpr int rate = 44100;

    const std::string name;
    float Length() const;

private:
    friend class AudioPlayer;
    friend class Mixer;
    struct Samples;
    AudioClip(std::string name, std::shared_ptr<Samples> samples) : name(std::move(name)), samples(std::move(samples)) {}
    std::shared_ptr<Samples> samples;
    std::optional<float> length;  ///< as the file says
};

/// Plays one clip at a time. Where the machine has no sound device, time passes for it all the same.
class AudioPlayer final : public RefCounted {
public:
    AudioPlayer();
    /// With the settings of another one, but without its clip.
    explicit AudioPlayer(const AudioPlayer& settings);

    /// The one that sounds, or would with Play.
    const Ref<AudioClip>& Clip() const;
    /// None stops it.
    void SetClip(Ref<AudioClip> newClip);
    /// Goes on with this one, for ever, without a gap once the current clip has ended. None takes that back.
    void FollowWith(Ref<AudioClip> loop);
    void SetLoop(bool loop);
    float Volume() const { return volume; }
    void SetVolume(float volume);
    /// From the clip's beginning.
    void Play();
    void Stop();
    /// Goes on where it stopped.
    void Resume();
    bool IsPlaying() const;
    /// Seconds since the clip's beginning; none while nothing sounds.
    std::optional<double> Time() const;
    /// Goes on from there.
    void SetTime(double seconds);

private:
    friend class Mixer;
    struct Voice;
    ~AudioPlayer() override;

    Ref<AudioClip> clip, following;
    std::shared_ptr<Voice> voice;
    float volume = 1;
};

}  // namespace Orvane
