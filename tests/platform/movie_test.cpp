#include "platform/movie.h"

#include <gtest/gtest.h>

#include "platform/files.h"
#include "support/log_capture.h"
#include "support/short_movie.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

uint32_t Middle(const Movie& movie) {
    return movie.Picture()->Pixels()[18 * 64 + 32];
}

TEST(Movie, PlaysInRealTimeAndEnds) {
    TemporaryFolder folder;
    auto file = folder.path / "short.usm";
    ASSERT_TRUE(MakeMovie(file));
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
