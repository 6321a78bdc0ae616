/*
 * Checks music, weather, effects and voices against silent sound files held in memory. Silence
 * builds the files, the fixture offers them under their resource paths, and Run moves the frame
 * loop on so that fades and track changes can happen. The waiting times follow from the file
 * lengths: 5 seconds for the effect, 4 for a piece of music, 1.5 for the voice. Tweens and loaded
 * resources don't belong to one AudioManager, so the fixture clears both after each test.
 */
#include "media/audio_manager.h"

#include <gtest/gtest.h>

#include <cstring>

#include "assets/resource_loader.h"
#include "platform/frame_loop.h"
#include "support/log_capture.h"
#include "support/memory_content.h"

namespace Orvane {
namespace {

/// A silent sound file of this length.
std::string Silence(float seconds) {
    // A sample for both channels takes 4 bytes, 16 bits each; the cast comes before the
    // multiplication so that the data ends on a whole one.
    auto size = static_cast<uint32_t>(seconds * AudioClip::rate) * 4;
    std::string file = "RIFF....WAVEfmt ";
    // Copies the value's first bytes from memory, which on a little-endian machine gives the order
    // WAV asks for: put(1, 2) appends 01 00.
    auto put = [&](uint32_t value, int bytes) { file.append(reinterpret_cast<const char*>(&value), static_cast<size_t>(bytes)); };
    put(16, 4), put(1, 2), put(2, 2), put(AudioClip::rate, 4), put(AudioClip::rate * 4, 4), put(4, 2), put(16, 2);
    file += "data";
    put(size, 4);
    return file + std::string(size, '\0');
}

struct AudioManagerTest : testing::Test {
    MemoryContent content{MemoryContent::Files{{"Audio/hit.ogg", Silence(5)},
                                               {"Audio/ChatVoice/hello.ogg", Silence(1.5f)},
                                               {"BGM/city_intro.ogg", Silence(4)},
                                               {"BGM/city_loop.ogg", Silence(4)},
                                               {"BGM/login_loop.ogg", Silence(4)}}};
    LogCapture log;
    AudioManager audio;
    ~AudioManagerTest() override {
        // This body runs while the members still exist, so tweens are gone before the AudioManager
        // is destroyed.
        Tweens::KillAll();
        ResourceLoader::ClearAll();
    }
    static void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.1f) FrameLoop::Run(0.1f);
    }
};

TEST_F(AudioManagerTest, KeepsItsTrack) {
    audio.EnableMusic(false);
    audio.PlayMusic("login");
    EXPECT_EQ(audio.GetCurMusicName(), "") << "nothing is taken down while music is off";
    audio.EnableMusic(true);
    audio.PlayMusic("login");
    EXPECT_TRUE(audio.IsMusicPlaying());
    audio.PlayMusic("city");
    EXPECT_EQ(audio.GetCurMusicName(), "city");
    Run(1.2f);
    EXPECT_TRUE(audio.IsMusicPlaying());
    audio.StopMusic(0.5f);
    audio.PlayMusic("city");
    Run(0.7f);
    EXPECT_FALSE(audio.IsMusicPlaying()) << "asking for the track that fades out doesn't keep it";
    audio.PlayMusic("nothing");
    EXPECT_FALSE(audio.IsMusicPlaying());
}

TEST_F(AudioManagerTest, WeatherThatFollowsAnotherIsHeard) {
    audio.PlayWeather("hit");
    audio.StopWeather();
    audio.PlayWeather("hit");
    Run(1.5f);
    EXPECT_FALSE(audio.FreeAudioClip()) << "its sound is in use";
    audio.StopWeather();
    // With the 1.5 seconds before, about 3 of the sound's 5 have passed, so the stop frees the
    // clip and not the end of the file.
    Run(1.5f);
    EXPECT_TRUE(audio.FreeAudioClip());
}

TEST_F(AudioManagerTest, MusicStoppedAtItsBeginningStaysStopped) {
    audio.PlayMusic("city");
    Run(0.3f);
    audio.StopMusic(0.5f);
    Run(0.4f);
    EXPECT_TRUE(audio.IsMusicPlaying()) << "it fades";
    Run(0.3f);
    EXPECT_FALSE(audio.IsMusicPlaying());
    // The intro lasts 4 seconds, so 5 more go past the moment its loop would be due.
    Run(5);
    EXPECT_FALSE(audio.IsMusicPlaying()) << "its loop doesn't follow the intro";
    // The same while it waits for the track before to fade out.
    audio.PlayMusic("login");
    audio.PlayMusic("city");
    audio.StopAll();
    Run(5);
    EXPECT_FALSE(audio.IsMusicPlaying());
}

TEST_F(AudioManagerTest, MusicSwitchedOffBetweenTwoTracksStaysOff) {
    audio.PlayMusic("login");
    audio.PlayMusic("city");
    Run(0.3f);
    audio.EnableMusic(false);
    Run(5);
    EXPECT_FALSE(audio.IsMusicPlaying());
    audio.EnableMusic(true);
    // Intro and loop take 4 + 4 = 8 seconds, so 9 reach beyond a single pass.
    Run(9);
    EXPECT_TRUE(audio.IsMusicPlaying()) << "the track that was wanted last, again and again";
    EXPECT_EQ(audio.GetCurMusicName(), "city");
}

TEST_F(AudioManagerTest, VolumesSetInSilenceCountAfterwards) {
    audio.EnableSound(false);
    audio.SetEffectVolume(0.5f);
    audio.EnableSound(true);
    EXPECT_FLOAT_EQ(audio.PlayEffect("hit")->Volume(), 0.5f);
}

TEST_F(AudioManagerTest, EffectsTakeTheirKindsVolume) {
    audio.SetEffectVolume(0.5f);
    Ref<AudioPlayer> effect = audio.PlayEffect("hit", {.volumeFactor = 0.5f});
    ASSERT_TRUE(effect);
    EXPECT_FLOAT_EQ(effect->Volume(), 0.25f);
    EXPECT_FALSE(audio.PlayEffect("gone"));
    EXPECT_TRUE(log.Has("音效文件不存在，音效名为：gone"));
    Run(5.2f);
    EXPECT_FALSE(effect->IsPlaying());
    audio.EnableSound(false);
    EXPECT_FALSE(audio.PlayEffect("hit"));
}

TEST_F(AudioManagerTest, PicksByWeight) {
    // One random pick proves little; an even choice that could fail would pass all twenty only
    // about once in a million runs.
    for (int i = 0; i < 20; ++i) EXPECT_TRUE(audio.PlayRandomEffect({"hit", ""}, {1, 1}, {}));
    EXPECT_FALSE(audio.PlayRandomEffect({"", "hit"}, {1, 0}, {}));
    EXPECT_FALSE(audio.PlayRandomEffect({}, {}, {}));
}

TEST_F(AudioManagerTest, VoicesTellTheirLength) {
    audio.EnableVoice(false);
    // The length comes back although voices are off, while CurVoiceLength stays 0 because nothing
    // plays.
    EXPECT_NEAR(audio.PlayBattleChatVoice("hello"), 1.5, 0.01);
    EXPECT_EQ(audio.PlayBattleChatVoice("nobody"), 0);
    EXPECT_EQ(audio.CurVoiceLength(), 0);
    audio.EnableVoice(true);
    audio.PlayChatVoice("hello");
    EXPECT_NEAR(audio.CurVoiceLength(), 1.5, 0.01);
    EXPECT_FALSE(audio.FreeAudioClip()) << "the voice is in use";
    audio.StopVoice();
    EXPECT_TRUE(audio.FreeAudioClip());
}

}  // namespace
}  // namespace Orvane
