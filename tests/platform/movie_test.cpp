/*
 * Steps a generated movie through the frame loop, once from a file and once from bytes, and checks
 * its colours, clock and states along the way. Two further tests cover widths that are no multiple
 * of a block and data that is no movie.
 */
#include "platform/movie.h"

#include <gtest/gtest.h>

#include "platform/files.h"
#include "support/log_capture.h"
#include "support/short_movie.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

uint32_t Middle(const Movie& movie) {
    // Row 18, column 32 of a picture 64 pixels wide, so index 1184.
    return movie.Picture()->Pixels()[18 * 64 + 32];
}

TEST(Movie, PlaysInRealTimeAndEnds) {
    TemporaryFolder folder;
    auto file = folder.path / "short.usm";
    ASSERT_TRUE(MakeMovie(file));
    for (const auto& movie : {Movie::FromFile(file), Movie::FromBytes("short", ReadFile(file).value_or(""))}) {
        EXPECT_NEAR(movie->Length(), 2, 0.1);
        // A picture exists before Prepare, but it is still opaque black.
        EXPECT_EQ(Middle(*movie), 0xff000000u);
        movie->Prepare();
        EXPECT_GT(Middle(*movie) >> 16 & 255, 200u);
        movie->Play();
        for (int i = 0; i < 15; ++i) FrameLoop::Run(0.1f);
        // Bits 16 to 23 hold red and the lowest eight blue: the movie starts red and is blue after
        // 15 steps of 0.1.
        EXPECT_GT(Middle(*movie) & 255, 200u);
        movie->Pause();
        FrameLoop::Run(5);
        // The five seconds spent paused must not count.
        EXPECT_NEAR(movie->Time(), 1.5, 0.01);
        movie->Resume();
        EXPECT_EQ(movie->GetState(), Movie::State::Playing);
        // 1.5 and 0.7 make 2.2, past the length of 2.
        FrameLoop::Run(0.7f);
        EXPECT_EQ(movie->GetState(), Movie::State::Ended);
        movie->Play();
        FrameLoop::Run(0.1f);
        EXPECT_GT(Middle(*movie) >> 16 & 255, 200u) << "from the beginning again";
    }
}

/// The converter writes whole blocks; rows that aren't made of them must neither shift nor spill.
TEST(Movie, HasAnyWidth) {
    TemporaryFolder folder;
    for (int width : {426, 540, 1000}) {
        auto file = folder.path / "wide.mkv";
        std::string size = std::to_string(width) + "x40";
        ASSERT_EQ(
            std::system(("ffmpeg -loglevel error -y -f lavfi -i color=red:size=" + size + ":rate=5:duration=1 -c:v mpeg4 " + file.string())
                            .c_str()),
            0);
        auto movie = Movie::FromFile(file);
        movie->Prepare();
        ASSERT_EQ(movie->Picture()->Width(), width);
        // First and last pixel of the top row, start of row 20, and the very last pixel; for 426
        // these are 0, 425, 8520 and 17039.
        for (int at : {0, width - 1, width * 20, width * 40 - 1})
            EXPECT_GT(movie->Picture()->Pixels()[at] >> 16 & 255, 200u) << width << " at " << at;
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
