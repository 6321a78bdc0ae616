/*
 * Plays the game's music, effects, voices and weather, each under its own switch and volume,
 * weather sharing those of the effects. A new track goes from PlayMusic through a fade-out to
 * PlayIntro and then PlayLoop; fileName and from carry the wanted track and its volume between
 * these steps. The tweens are kept as members so that a later command can end a step still
 * pending. PlayEffect sounds on copies of the players, so effects overlap, while voice, weather
 * and replaceable effects use a player directly.
 */
#include "media/audio_manager.h"

#include <algorithm>
#include <numeric>

#include "assets/resource_loader.h"
#include "engine/client_data.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "platform/random.h"
#include "toolkit/stage.h"

namespace Orvane {
namespace {

constexpr float duration = 1;  ///< of the fades between tracks

// Clearing the reference matters as much as ending the tween: PlayLoop takes a set playIntroTween
// as the sign that an intro came before.
void Kill(Ref<Tween>& tween) {
    if (tween) tween->Kill();
    tween = nullptr;
}

}  // namespace

AudioManager::AudioManager() {
    for (auto* player : {&musicPlayer, &skillEffectPlayer, &hitEffectPlayer, &characterEffectPlayer, &characterVoicePlayer, &weatherPlayer})
        *player = MakeRef<AudioPlayer>();
    weatherPlayer->SetLoop(true);
    if (!instance) instance = this;
    Stage::soundPlayer = [this](const std::string& name) { PlayUIEffectVoic(name.empty() ? "click" : name); };
}

AudioManager::~AudioManager() {
    // Their callbacks hold this, so none may be left to fire afterwards.
    for (auto* tween : {&stopMusicTween, &fadeOutTween, &fadeInTween, &playIntroTween, &stopWeatherTween}) Kill(*tween);
    Stage::soundPlayer = nullptr;
    if (instance == this) instance = nullptr;
}

// The switches go first because SetEffectVolume and SetVoiceVolume pass a volume on to the players
// only while their switch is on.
void AudioManager::Init(const ClientData& settings) {
    EnableMusic(settings.musicSwitch);
    EnableSound(settings.effectSwitch);
    EnableVoice(settings.voiceSwitch);
    SetMusicVolume(settings.GetMusicVolume());
    SetEffectVolume(settings.GetEffectVolume());
    SetVoiceVolume(settings.GetVoiceVolume());
}

void AudioManager::EnableMusic(bool enable) {
    musicSwitch = enable;
    if (enable) {
        // Before the first track there is nothing to go on with.
        if (!musicPlayer->Clip()) return;
        isStopMusic = false;
        musicPlayer->SetVolume(musicVolume);  // it may have faded away meanwhile
        musicPlayer->Play();
        return;
    }
    for (auto* tween : {&stopMusicTween, &fadeOutTween, &fadeInTween, &playIntroTween}) Kill(*tween);
    musicPlayer->FollowWith(nullptr);
    musicPlayer->Stop();
    if (fileName.empty()) return;
    // Switched on again, it goes on with the track that was wanted last, also when that had only begun.
    musicPlayer->SetClip(ResourceLoader::GetBGM(fileName + "_loop"));
    musicPlayer->SetLoop(true);
}

void AudioManager::EnableSound(bool enable) {
    effectSwitch = enable;
    SetEffectVolume(effectVolume);  // may have changed while all was quiet
}

void AudioManager::SetMusicVolume(float volume) {
    musicVolume = volume;
    // While a track fades to its stop, a new volume is only remembered; setting it on the player
    // would work against the fade.
    if (!isStopMusic) musicPlayer->SetVolume(volume);
}

void AudioManager::SetEffectVolume(float volume) {
    effectVolume = volume;
    if (!effectSwitch) return;
    // Effects already sounding are copies and keep their volume; the new one reaches those begun
    // later.
    for (const auto& player : {skillEffectPlayer, hitEffectPlayer, characterEffectPlayer, weatherPlayer}) player->SetVolume(volume);
}

void AudioManager::SetVoiceVolume(float volume) {
    voiceVolume = volume;
    if (voiceSwitch) characterVoicePlayer->SetVolume(volume);
}

Ref<Tween> AudioManager::Fade(const Ref<AudioPlayer>& player, float to, float seconds) {
    // Both functions hold a reference of their own, so the player lives as long as the tween does.
    return Tweens::To<float>([player] { return player->Volume(); }, [player](float volume) { player->SetVolume(volume); }, to, seconds);
}

void AudioManager::PlayMusic(const std::string& name, float volumeFactor) {
    if (!musicSwitch || name.empty()) return;
    // Asking again for the track that plays doesn't start it over.
    if (musicPlayer->IsPlaying() && name == fileName) return;
    isStopMusic = false;
    from = musicVolume * volumeFactor;
    // A fade-out left from an earlier call would otherwise finish and run PlayIntro a second time,
    // for the new fileName.
    for (auto* tween : {&stopMusicTween, &fadeOutTween, &fadeInTween, &playIntroTween}) Kill(*tween);
    fileName = name;
    if (!musicPlayer->IsPlaying()) return PlayIntro();
    const auto& playing = musicPlayer->Clip();
    if (playing && playing->name == fileName + "_loop") return;
    fadeOutTween = Fade(musicPlayer, 0, duration);
    fadeOutTween->OnComplete([this] { PlayIntro(); });
}

void AudioManager::PlayIntro() {
    Ref<AudioClip> intro = ResourceLoader::GetBGM(fileName + "_intro");
    // PlayMusic has cleared playIntroTween by now, so PlayLoop sets the clip itself.
    if (!intro) return PlayLoop();
    musicPlayer->SetClip(intro);
    musicPlayer->SetLoop(false);
    // The loop is queued on the player, so the join doesn't wait for a frame. The tween below only
    // calls PlayLoop at about that time to settle the volume and check that the player went on.
    musicPlayer->FollowWith(ResourceLoader::GetBGM(fileName + "_loop"));
    musicPlayer->Play();
    fadeInTween = Fade(musicPlayer, from, duration);
    playIntroTween = Tweens::After(intro->Length(), [this] { PlayLoop(); });
    playIntroTween->RealTime();
}

void AudioManager::PlayLoop() {
    Ref<AudioClip> loop = ResourceLoader::GetBGM(fileName + "_loop");
    Kill(fadeInTween);
    // An intro shorter than the one-second fade would otherwise leave the loop below its volume.
    musicPlayer->SetVolume(from);
    // After an intro the player passes over by itself, to the sample; this is the moment when it does.
    if (playIntroTween && loop && musicPlayer->IsPlaying()) return Kill(playIntroTween);
    musicPlayer->SetClip(loop);
    musicPlayer->SetLoop(true);
    musicPlayer->Play();
}

void AudioManager::StopMusic(float time) {
    isStopMusic = true;
    // A track that is only beginning goes no further.
    for (auto* tween : {&stopMusicTween, &fadeOutTween, &fadeInTween, &playIntroTween}) Kill(*tween);
    stopMusicTween = Fade(musicPlayer, 0, time);
    // The end of the fade runs StopAll, so weather and movie sounds end with the music. PlayMusic
    // with another track before that kills this tween, and StopAll isn't reached.
    stopMusicTween->OnComplete([this] { StopAll(); });
}

void AudioManager::StopAllSound(float time) {
    StopMusic(time);
    Fade(characterVoicePlayer, 0, time);
    Fade(weatherPlayer, 0, time);
}

void AudioManager::StopAll() {
    for (auto* tween : {&stopMusicTween, &fadeOutTween, &fadeInTween, &playIntroTween}) Kill(*tween);
    // Takes the queued loop away, so that it can't follow an intro that is stopped here.
    musicPlayer->FollowWith(nullptr);
    musicPlayer->Stop();
    StopAllExceptMusic();
}

void AudioManager::StopAllExceptMusic() {
    // These are the shared players. Copies made by PlayEffect go on unless they are in
    // delOnJumpList, and the voice isn't touched.
    for (const auto& player : {skillEffectPlayer, hitEffectPlayer, characterEffectPlayer, weatherPlayer}) player->SetClip(nullptr);
    ClearMovieSound();
}

void AudioManager::StopSound(float time) {
    Fade(characterVoicePlayer, 0, time);
}

void AudioManager::StopSound() {
    for (const auto& player : {skillEffectPlayer, hitEffectPlayer, characterEffectPlayer, characterVoicePlayer}) player->Stop();
}

Ref<AudioPlayer>& AudioManager::Template(AudioType type) {
    switch (type) {
        case AudioType::SkillSound: return skillEffectPlayer;
        // Effects of this type have a player apart from characterVoicePlayer, which PlayVoice
        // uses, so they don't cut off a spoken line.
        case AudioType::CharacterVoice: return characterEffectPlayer;
        case AudioType::BGM: return musicPlayer;
        case AudioType::Weather: return weatherPlayer;
        default: return hitEffectPlayer;
    }
}

Ref<AudioPlayer> AudioManager::PlayEffect(const std::string& name, const Effect& how) {
    if (!effectSwitch) return nullptr;
    Ref<AudioClip> clip = ResourceLoader::GetAudio(name);
    if (!clip) {
        LogSystem::Error("音效文件不存在，音效名为：{0}", name);
        return nullptr;
    }
    // A copy for each call lets the same sound overlap itself. It starts from the volume of its
    // type's player: 0.8 there with a factor of 0.5 gives 0.4.
    Ref<AudioPlayer> effect = new AudioPlayer(*Template(how.type));
    effect->SetClip(clip);
    effect->SetLoop(how.loop);
    effect->SetVolume(effect->Volume() * how.volumeFactor);
    effect->Play();
    effects.push_back(effect);
    if (how.delOnJumpMovie) delOnJumpList.push_back(effect);
    constexpr float unpacking = 0.1f;  // it may begin that much later
    // A clip of 2 seconds with a timeScaleBase of 1.5 is kept for 3.1 seconds.
    routines.Start(ForgetLater(effect, clip->Length() * how.timeScaleBase + unpacking));
    return effect;
}

// Holds its own reference during the wait, as ClearMovieSound may have taken the effect out of the
// lists by then. Forget then merely stops it again and finds nothing to erase.
Routine AudioManager::ForgetLater(Ref<AudioPlayer> effect, float seconds) {
    co_await Seconds(seconds);
    Forget(effect.Get());
}

// Erasing may drop the last reference in the lists, so the caller must hold one for the length of
// the call.
void AudioManager::Forget(AudioPlayer* effect) {
    effect->Stop();
    std::erase(delOnJumpList, effect);
    std::erase(effects, effect);
}

Ref<AudioPlayer> AudioManager::PlayRandomEffect(const std::vector<std::string>& names, const std::vector<int>& weights, const Effect& how) {
    if (names.empty()) return nullptr;
    // One past the end means that nothing was chosen; it stays so when the weights add up to 0 or
    // less.
    size_t chosen = names.size();
    if (weights.empty()) {
        chosen = static_cast<size_t>(Random::Int(0, static_cast<int>(names.size())));
    } else if (int sum = std::accumulate(weights.begin(), weights.end(), 0); sum > 0) {
        // Units that are hit together sound alike.
        Random::Seed(static_cast<uint32_t>(Clock::RealTime() * 100));
        int left = Random::Int(0, sum);
        for (size_t i = 0; i < weights.size(); left -= weights[i++]) {
            // Walks along the weights, taking off each one passed. With weights 30 and 70 a draw
            // of 45 passes the first, leaves 15 and stops at the second.
            if (weights[i] < left) continue;
            chosen = i;
            break;
        }
    }
    // Also catches a choice beyond the names, which happens when there are more weights than
    // names.
    if (chosen >= names.size() || names[chosen].empty()) return nullptr;
    return PlayEffect(names[chosen], how);
}

void AudioManager::ClearMovieSound() {
    // Goes over a copy, because Forget erases from delOnJumpList; the copy also keeps each player
    // alive during the call.
    for (const auto& effect : std::vector(delOnJumpList)) Forget(effect.Get());
}

void AudioManager::PlayReplaceEffect(const std::string& name) {
    if (!effectSwitch || name.empty()) return;
    skillEffectPlayer->SetClip(ResourceLoader::GetAudio(name));
    // Set anew each time, and on the shared player itself, so the next call replaces this sound
    // instead of overlapping it.
    skillEffectPlayer->SetVolume(effectVolume);
    skillEffectPlayer->Play();
}

void AudioManager::StopRelaceEffect() {
    if (effectSwitch) skillEffectPlayer->SetClip(nullptr);
}

void AudioManager::PlayVoice(const std::string& path) {
    if (!voiceSwitch) return;
    characterVoicePlayer->SetClip(ResourceLoader::GetAudio(path));
    // StopSound or StopAllSound may have faded this player to 0.
    characterVoicePlayer->SetVolume(voiceVolume);
    characterVoicePlayer->Play();
}

float AudioManager::PlayBattleChatVoice(const std::string& name) {
    Ref<AudioClip> clip = ResourceLoader::GetAudio("ChatVoice/" + name);
    if (!clip) return 0;
    PlayVoice("ChatVoice/" + name);
    return clip->Length();
}

void AudioManager::StopVoice() {
    if (voiceSwitch) characterVoicePlayer->SetClip(nullptr);
}

float AudioManager::CurVoiceLength() const {
    // The whole length of the clip, not the time that is left.
    const auto& clip = characterVoicePlayer->Clip();
    return clip ? clip->Length() : 0;
}

void AudioManager::PlayWeather(const std::string& name) {
    if (!effectSwitch) return;
    // The old fade would also end in StopWeatherBGM and take the new clip away.
    Kill(stopWeatherTween);  // the weather before may still be fading
    weatherPlayer->SetClip(ResourceLoader::GetAudio(name));
    weatherPlayer->SetVolume(effectVolume);
    weatherPlayer->Play();
}

void AudioManager::StopWeather() {
    if (!effectSwitch) return;
    Kill(stopWeatherTween);
    stopWeatherTween = Fade(weatherPlayer, 0, 1);
    stopWeatherTween->OnComplete([this] { StopWeatherBGM(); });
}

void AudioManager::FastStopWeather() {
    // Keeps the clip, which FreeAudioClip goes on counting as in use; StopWeatherBGM lets it go.
    if (effectSwitch) weatherPlayer->Stop();
}

void AudioManager::StopWeatherBGM() {
    if (effectSwitch) weatherPlayer->SetClip(nullptr);
}

bool AudioManager::FreeAudioClip() {
    // A clip counts as in use while it is set on a player, sounding or not. The same clip may be
    // listed several times when effects overlap.
    std::vector<Ref<AudioClip>> inUse;
    for (const auto& player : {musicPlayer, skillEffectPlayer, hitEffectPlayer, characterEffectPlayer, characterVoicePlayer, weatherPlayer})
        if (player->Clip()) inUse.push_back(player->Clip());
    for (const auto& effect : effects)
        if (effect->Clip()) inUse.push_back(effect->Clip());
    return ResourceLoader::ReleaseAudio(inUse);
}

}  // namespace Orvane
