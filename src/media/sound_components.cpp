/*
 * Scene components that start sounds through the audio manager, when their object appears or when
 * an operation reaches them by name. Those with a list take one entry by chance; the others play a
 * single name. Without an audio manager nothing sounds and nothing fails. OnCall answers false for
 * an operation it doesn't know.
 */
#include "media/sound_components.h"

#include <algorithm>

#include "platform/clock.h"
#include "platform/random.h"
#include "platform/scene_object.h"

namespace Orvane {
namespace {

Ref<AudioPlayer> Sound(const std::string& name, float factor = 1, AudioType type = AudioType::HitSound) {
    AudioManager* audio = AudioManager::Instance();
    return audio ? audio->PlayEffect(name, {.volumeFactor = factor, .type = type}) : nullptr;
}

}  // namespace

void SoundChoice::PlayOne() {
    if (!isEnable || musicNameList.empty()) return;
    size_t chosen;
    if (random.empty()) {
        chosen = static_cast<size_t>(Random::Int(0, static_cast<int>(musicNameList.size())));
    } else {
        Random::Seed(static_cast<uint32_t>(Clock::RealTime() * 100));
        int roll = static_cast<int>(Random::Float(0, 100));
        // With thresholds 30 and 70, a roll of 30 takes the first name, 31 the second and 71 none.
        // They must rise, as the first one that reaches the roll wins.
        chosen = static_cast<size_t>(std::ranges::find_if(random, [roll](int threshold) { return threshold >= roll; }) - random.begin());
        // Covers both a roll above the last threshold and a threshold without a name.
        if (chosen >= std::min(random.size(), musicNameList.size())) return;
    }
    PlayEffect(musicNameList[chosen], isLoop, volumeFactor, audioType);
}

void SoundChoice::PlayEffect(const std::string& fileName, bool repeats, float factor, AudioType type) {
    if (repeats) {
        StartRoutine(Repeat(fileName, factor, type));
    } else {
        Sound(fileName, factor, type);
    }
}

// The name is taken by value, since the routine outlives the call that started it. It ends when no
// player comes back.
Routine SoundChoice::Repeat(std::string fileName, float factor, AudioType type) {
    while (Ref<AudioPlayer> playing = Sound(fileName, factor, type)) co_await Seconds(playing->Clip()->Length());
}

bool SoundChoice::OnCall(std::string_view operation, const std::string& text) {
    if (operation != "OnSetVolumeFactor") return false;
    // Text that is no number gives 0. A sound that already repeats keeps the factor it began with.
    OnSetVolumeFactor(std::strtof(text.c_str(), nullptr));
    return true;
}

void AutoPlaySound::PlayAll(const SceneObject* effect) {
    if (!effect || effect->ActiveSelf()) PlayOne();
}

void AudioEffectController::OnEnabled() {
    if (autoPlay) StartRoutine(PlayRandomly());
}

Routine AudioEffectController::PlayRandomly() {
    if (delay > 0) co_await Seconds(delay);
    // A draw of 7 among three sounds takes index 1.
    if (!soundList.empty()) Sound(soundList[static_cast<size_t>(Random::Int(1, 100)) % soundList.size()]);
}

bool AudioEffectController::OnCall(std::string_view operation, const std::string& text) {
    if (operation != "Play") return false;
    Sound(text);
    return true;
}

void PlayBGM::OnEnabled() {
    if (isDefaultPlay) PlayMusic();
}

void PlayBGM::PlayMusic() {
    if (AudioManager* audio = AudioManager::Instance()) audio->PlayMusic(BGM);
}

bool PlayBGM::OnCall(std::string_view operation, const std::string&) {
    if (operation != "PlayMusic") return false;
    PlayMusic();
    return true;
}

bool PlayVoice::OnCall(std::string_view operation, const std::string& text) {
    if (operation != "PlayCharacterVoice") return false;
    Sound(text, 1, AudioType::CharacterVoice);
    return true;
}

}  // namespace Orvane
