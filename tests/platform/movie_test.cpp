#include "platform/movie.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "platform/files.h"
#include "support/log_capture.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

/// A second of red, then a second of blue, with a tone.
std::filesystem::path MakeMovie(const std::filesystem::path& folder) {
    auto file = folder / "short.usm";
    std::string command = "ffmpeg -loglevel error -y -f lavfi -i color=red:size=64x36:rate=10:duration=1 -f lavfi -i color=blue:size=64x36:rate=10:duration=1 -f lavfi -i sine=440:duration=2 -filter_complex '[0][1]concat=n=2[v]' -map '[v]' -map 2 -c:v mpeg4 -c:a libvorbis -f matroska " + file.string();
    return std::system(command.c_str()) == 0 ? file : std::filesystem::path();
}

uint32_t Middle(const Movie& movie) {
    return movie.Picture()->Pixels()[18 * 64 + 32];
}

TEST(Movie, PlaysInRealTimeAndEnds) {
    TemporaryFolder folder;
    auto file = MakeMovie(folder.path);
    ASSERT_FALSE(file.empty());
    for (const auto& movie : {Movie::FromFile(file), Movie::FromBytes("short", ReadFile(file).value_or(""))}) {
        EXPECT_NEAR(movie->Length(), 2, 0.1);
        EXPECT_EQ(Middle(*movie), 0xff000000u);
        movie->Prepare();
        EXPECT_GT(Middle(*movie) >> 16 & 255, 200u);
        movie->Play();
        for (int i = 0; i < 15; ++i) FrameLoop::Run(0.1f);
        EXPECT_GT(Middle(*movie) & 255, 200u);
        movie->Pause();
        FrameLoop::Run(5);
        EXPECT_NEAR(movie->Time(), 1.5, 0.01);
        movie->Resume();
        EXPECT_EQ(movie->GetState(), Movie::State::Playing);
        FrameLoop::Run(0.7f);
        EXPECT_EQ(movie->GetState(), Movie::State::Ended);
        movie->Play();
        FrameLoop::Run(0.1f);
        EXPECT_GT(Middle(*movie) >> 16 & 255, 200u) << "from the beginning again";
    }
}

TEST(Movie, ABrokenOneIsOverAtOnce) {
    LogCapture log;
    auto movie = Movie::FromBytes("broken", "no movie at all");
    EXPECT_TRUE(log.Has("broken"));
    movie->Play();
    FrameLoop::Run(0.1f);
    EXPECT_EQ(movie->GetState(), Movie::State::Ended);
    EXPECT_TRUE(movie->Picture());
}

}  // namespace
}  // namespace Orvane
