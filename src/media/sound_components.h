#pragma once

#include <string>
#include <vector>

#include "media/audio_manager.h"
#include "platform/behaviour.h"

namespace Orvane {

/// One sound out of several, picked by chance each time.
class SoundChoice : public Behaviour {
public:
    bool isEnable = true;
    bool isLoop = false;  ///< again and again, as long as this lives
    std::vector<std::string> musicNameList;
    std::vector<int> random;  ///< rising thresholds in percent, one a name; above the last one it stays silent
    float volumeFactor = 1;
    AudioType audioType = AudioType::HitSound;
    FIELDS(isEnable, isLoop, musicNameList, random, volumeFactor, audioType)

    void PlayEffect(const std::string& fileName, bool repeats, float factor, AudioType type);
    void OnSetVolumeFactor(float factor) { volumeFactor = factor; }
    bool OnCall(std::string_view operation, const std::string& text) override;

protected:
    void PlayOne();

private:
    Routine Repeat(std::string fileName, float factor, AudioType type);
};

/// Plays when the effect that carries it is set up.
class AutoPlaySound final : public SoundChoice {
public:
    /// Nothing sounds for an inactive object.
    void PlayAll(const SceneObject* effect);
};

/// Plays each time its object appears.
class AutoPlaySoundEffect final : public SoundChoice {
public:
    void OnEnabled() override { PlayOne(); }
};

/// One of its sounds, a while after its object appears.
class AudioEffectController final : public Behaviour {
public:
    std::vector<std::string> soundList;
    float delay = 0;
    bool autoPlay = true;
    FIELDS(soundList, delay, autoPlay)

    void OnEnabled() override;
    bool OnCall(std::string_view operation, const std::string& text) override;

private:
    Routine PlayRandomly();
};

/// The music of a scene.
class PlayBGM final : public Behaviour {
public:
    bool isDefaultPlay = true;
    std::string BGM;
    FIELDS(isDefaultPlay, BGM)

    void OnEnabled() override;
    void PlayMusic();
    bool OnCall(std::string_view operation, const std::string& text) override;
};

class PlayVoice final : public Behaviour {
public:
    bool OnCall(std::string_view operation, const std::string& text) override;
};

}  // namespace Orvane
