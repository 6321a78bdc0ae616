#pragma once

#include <string>
#include <vector>

#include "platform/routine.h"
#include "platform/sound.h"
#include "platform/tween.h"

namespace Orvane {

class ClientData;

enum class AudioType { HitSound = 0, SkillSound = 1, CharacterVoice = 2, BGM = 3, Weather = 4 };

/// All that the game lets sound: one track of music, effects that overlap, one voice at a time, the weather. Lives for the
/// whole run.
class AudioManager {
public:
    AudioManager();
    ~AudioManager();
    AudioManager(const AudioManager&) = delete;
    AudioManager& operator=(const AudioManager&) = delete;

    static AudioManager* Instance() { return instance; }
    /// Takes over the device's settings.
    void Init(const ClientData& settings);
    void EnableMusic(bool enable);
    void EnableSound(bool enable);
    void EnableVoice(bool enable) { voiceSwitch = enable; }
    void SetMusicVolume(float volume);
    void SetEffectVolume(float volume);
    void SetVoiceVolume(float volume);

    /// A track has an intro ("<name>_intro"), or begins at once with the part that repeats ("<name>_loop").
    void PlayMusic(const std::string& fileName, float volumeFactor = 1);
    const std::string& GetCurMusicName() const { return fileName; }
    bool IsMusicPlaying() const { return musicPlayer->IsPlaying(); }
    void StopMusic(float time);
    void StopAllSound(float time);
    void StopAll();
    void StopAllExceptMusic();
    void StopSound(float time);
    void StopSound();

    struct Effect {
        bool loop = false;
        float volumeFactor = 1;
        AudioType type = AudioType::HitSound;
        bool delOnJumpMovie = false;  ///< ends when the battle's movie is skipped
        float timeScaleBase = 1;      ///< of the battle, so that a quick one doesn't cut the sound off
    };
    /// None while effects are off, and after a log line for a missing sound.
    Ref<AudioPlayer> PlayEffect(const std::string& name, const Effect& how);
    Ref<AudioPlayer> PlayEffect(const std::string& name) { return PlayEffect(name, Effect()); }
    /// One of several, by weight if there are any; an empty name with a weight stands for silence.
    Ref<AudioPlayer> PlayRandomEffect(const std::vector<std::string>& names, const std::vector<int>& weights, const Effect& how);
    Ref<AudioPlayer> PlayUIEffectVoic(const std::string& name) { return PlayEffect("UiVoice/" + name); }
    void ClearMovieSound();
    /// One at a time: the next replaces it.
    void PlayReplaceEffect(const std::string& name);
    void StopRelaceEffect();

    void PlayLive2DVoice(const std::string& name) { PlayVoice("Live2DVoice/" + name); }
    void PlayWinVoice(const std::string& name) { PlayVoice("WinVoice/" + name); }
    void PlayChatVoice(const std::string& name) {
        if (!name.empty()) PlayVoice("ChatVoice/" + name);
    }
    /// Its length in seconds, also while voices are off; 0 for a missing one.
    float PlayBattleChatVoice(const std::string& name);
    void StopVoice();
    float CurVoiceLength() const;

    void PlayWeather(const std::string& name);
    void StopWeather();
    void FastStopWeather();
    void StopWeatherBGM();

    /// The device is short of memory: true when sounds could be let go.
    bool FreeAudioClip();

private:
    void PlayVoice(const std::string& path);
    void PlayIntro();
    void PlayLoop();
    Ref<AudioPlayer>& Template(AudioType type);
    void Forget(AudioPlayer* effect);
    Routine ForgetLater(Ref<AudioPlayer> effect, float seconds);
    static Ref<Tween> Fade(const Ref<AudioPlayer>& player, float to, float seconds);

    static inline AudioManager* instance = nullptr;

    Ref<AudioPlayer> musicPlayer, skillEffectPlayer, hitEffectPlayer, characterEffectPlayer, characterVoicePlayer, weatherPlayer;
    float musicVolume = 1, effectVolume = 1, voiceVolume = 1;
    bool musicSwitch = true, effectSwitch = true, voiceSwitch = true;
    bool isStopMusic = true;
    float from = 1;  ///< what the current track fades to
    std::string fileName;
    Ref<Tween> stopMusicTween, fadeOutTween, fadeInTween, playIntroTween, stopWeatherTween;
    std::vector<Ref<AudioPlayer>> effects, delOnJumpList;
    Routines routines;  ///< wait for the ends of effects
};

}  // namespace Orvane
