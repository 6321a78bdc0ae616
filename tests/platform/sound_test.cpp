/*
 * Plays made-up clips and checks what reaches the audio device, how long clips say they are, and
 * what becomes of broken data. Samples come from a function that runs later, one clip after
 * another, so the tests use atomics to learn when unpacking has got somewhere or to hold it up.
 * The first test has SDL write its output to a file and searches that for the constant values of
 * its clips.
 */
#include "platform/sound.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstring>
#include <thread>

#include "platform/files.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

// Two channels lie side by side, hence twice the rate for each second. One constant value makes a
// clip easy to find in the output.
Ref<AudioClip> Steady(const std::string& name, int16_t value, float seconds) {
    return AudioClip::FromSamples(name, [=] { return std::vector<int16_t>(static_cast<size_t>(seconds * AudioClip::rate) * 2, value); });
}

TEST(Sound, PassesFromTheIntroToTheLoopWithoutAGap) {
    TemporaryFolder folder;
    std::string heard = (folder.path / "heard.raw").string();
    // This device writes down what it would let sound.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    // SDL reads these variables when it opens its device, so they are set before the player
    // exists.
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    auto player = MakeRef<AudioPlayer>();
    player->SetClip(Steady("intro", 1000, 0.4f));
    player->FollowWith(Steady("loop", 2000, 0.3f));
    EXPECT_NEAR(player->Clip()->Length(), 0.4, 0.001);
    // Clips are unpacked in turn: once a third one is asked for its samples, both are ready, however busy the machine is.
    auto unpacked = std::make_shared<std::atomic<bool>>(false);
    Ref<AudioClip> last = AudioClip::FromSamples("last", [unpacked] {
        *unpacked = true;
        unpacked->notify_all();
        return std::vector<int16_t>();
    });
    // Play must wait for this: a loop that was not yet unpacked could leave a gap that is not the
    // player's doing.
    unpacked->wait(false);
    player->Play();
    std::vector<int16_t> samples;
    // Reads the growing file again every 10 ms until the loop's first sample turns up, for some 20
    // seconds at most.
    for (int i = 0; i < 2000 && std::ranges::find(samples, 2000) == samples.end(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        std::string bytes = ReadFile(heard).value_or("");
        // The player has moved on and yet nothing was written, so the sound goes to a device
        // opened without these settings.
        if (bytes.empty() && player->Clip()->name == "loop") GTEST_SKIP() << "another test has opened the device before";
        samples.resize(bytes.size() / 2);
        std::memcpy(samples.data(), bytes.data(), samples.size() * 2);
    }
    EXPECT_EQ(player->Clip()->name, "loop");
    player->Stop();

    auto intro = std::ranges::find(samples, 1000), loop = std::ranges::find(samples, 2000);
    ASSERT_NE(loop, samples.end());
    // The distance counts single samples, two for each moment. Silence between the clips would
    // lengthen it, a cut intro would shorten it.
    EXPECT_EQ(loop - intro, 2 * std::lround(0.4 * AudioClip::rate));
    EXPECT_TRUE(std::all_of(intro, loop, [](int16_t value) { return value == 1000; }));
    // This many samples last half a second, longer than the loop's 0.3, so the end of the clip is
    // covered too. Silence is allowed here, but not within the intro.
    EXPECT_TRUE(
        std::all_of(loop, std::min(loop + AudioClip::rate, samples.end()), [](int16_t value) { return value == 2000 || value == 0; }));
}

TEST(Sound, AFileTellsItsLengthBeforeItIsUnpacked) {
    auto released = std::make_shared<std::atomic<bool>>(false);
    // Holds up everything that is to be unpacked.
    auto slow = AudioClip::FromSamples("slow", [released] {
        // Unpacking stands still until the end of the test, so a Length that waited for it would
        // hang.
        released->wait(false);
        return std::vector<int16_t>();
    });
    auto file = BuildFolder() / "content/Audio/hit.ogg";
    if (std::filesystem::exists(file)) {
        EXPECT_GT(AudioClip::FromFile("hit", *ReadFile(file))->Length(), 0.05f);
    }
    std::string wave = "RIFF....WAVEfmt \x10...\x01.\x02.........\x04.\x10.data....";
    auto put = [&](size_t at, uint32_t value) { std::memcpy(&wave[at], &value, 4); };
    // Bytes per second go to offset 28 and the size of the data to the last four bytes: 6 / 4 =
    // 1.5 seconds, though no sample follows.
    put(28, 4 * AudioClip::rate);
    put(wave.size() - 4, 6 * AudioClip::rate);
    EXPECT_FLOAT_EQ(AudioClip::FromFile("wave", wave)->Length(), 1.5f);
    *released = true;
    // Wakes the waiting function, which would otherwise block the clips of later tests.
    released->notify_all();
}

TEST(Sound, ABrokenFileIsSilentAndNamed) {
    LogCapture log;
    auto clip = AudioClip::FromFile("Hit", "no sound");
    EXPECT_EQ(clip->Length(), 0);
    EXPECT_TRUE(log.Has("Hit"));
    auto player = MakeRef<AudioPlayer>();
    player->SetClip(clip);
    // A looping clip without samples has no end to reach; the pause below gives the player time to
    // meet it.
    player->SetLoop(true);
    player->Play();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
}

}  // namespace
}  // namespace Orvane
