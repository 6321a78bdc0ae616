/*
 * Checks movie playing in two layers: the tool that plays a movie file into a texture, and the
 * sequence clip that announces a movie during a battle. MovieToolTest puts a short movie into the
 * download folder and counts calls of the end action. MovieClipTest adds a running engine, a small
 * battle and a director whose sequence holds one PlayMovie clip from 1 to 4 seconds. Battle's
 * statics and the clock's scale outlive a test, so the clip fixture sets them anew.
 */
#include <gtest/gtest.h>

#include "assets/bundle_folders.h"
#include "media/battle_media.h"
#include "media/media_clips.h"
#include "media/movie_player_tool.h"
#include "media/sound_components.h"
#include "media/video_tool.h"
#include "platform/clock.h"
#include "platform/director.h"
#include "platform/object_template.h"
#include "platform/scene.h"
#include "support/log_capture.h"
#include "support/short_movie.h"
#include "support/temporary_folder.h"

namespace Orvane {
namespace {

struct MovieToolTest : testing::Test {
    TemporaryFolder folder;
    LogCapture log;
    Scene scene;
    MoviePlayerTool& tool = MoviePlayerTool::Instance();
    int ends = 0;
    std::function<void()> end = [this] { ++ends; };

    MovieToolTest() { MakeMovie(BundleFolders::Downloaded() / "video/gacha/draw.usm"); }
    static void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.1f) FrameLoop::Run(0.1f);
    }
};

TEST_F(MovieToolTest, PlaysToItsEndAndLetsGo) {
    Ref<Texture> picture = tool.PlayVideo("gacha/draw", end, {.autoRelease = true, .delayRelease = true});
    Run(1);
    EXPECT_NEAR(tool.Progress(), 1, 0.15);
    tool.Pause();
    // Progress reads 0 while paused, so it can't tell where a paused movie stands.
    EXPECT_EQ(tool.Progress(), 0);
    tool.ContinuePlay();
    Run(1.4f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(picture->IsAlive()) << "it stands for two more seconds";
    Run(2.2f);
    EXPECT_FALSE(picture->IsAlive());
    EXPECT_EQ(ends, 1);
}

TEST_F(MovieToolTest, TheEndActionMayStartTheNextOne) {
    Ref<Texture> second;
    tool.PlayVideo("gacha/draw", [&] { second = tool.PlayVideo("gacha/draw", end, {.autoRelease = true}); },
                   {.autoRelease = true, .delayRelease = true});
    Run(2.4f);
    ASSERT_TRUE(second);
    tool.Pause();
    // Longer than the two seconds after which the first movie's picture is released; the second is
    // paused so that it can't end by itself meanwhile.
    Run(3);
    tool.ContinuePlay();
    EXPECT_TRUE(second->IsAlive()) << "the first one's late release is none of its business";
    Run(2.2f);
    EXPECT_EQ(ends, 1);
}

TEST_F(MovieToolTest, StopAndEnd) {
    // Without autoRelease, Stop keeps the movie and a later End still calls the end action; with
    // it, Stop lets go of the picture and End has nothing to call.
    for (auto [autoRelease, afterStop, afterEnd] : {std::tuple{false, true, 1}, std::tuple{true, false, 0}}) {
        ends = 0;
        Ref<Texture> picture = tool.PrepareVideo("gacha/draw", end, {.autoRelease = autoRelease});
        tool.Stop();
        EXPECT_EQ(ends, 0);
        EXPECT_EQ(picture->IsAlive(), afterStop);
        tool.End();
        EXPECT_EQ(ends, afterEnd);
    }
    tool.ReleaseMovieCtrl();
    tool.Play();
    tool.End();
}

TEST_F(MovieToolTest, AMissingMovieEndsToo) {
    tool.PlayVideo("nowhere", end, {.autoRelease = true});
    Run(0.2f);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(log.Has("nowhere"));
    EXPECT_FALSE(VideoTool::PlayVideo("nowhere", end, true));
}

/// A battle that only knows its speed and its movies.
struct Battle final : IMod, BattleMedia {
    // Static, because the engine makes its modules through a factory and the tests hold no Battle
    // of their own.
    static inline bool skips = false, jumpWanted = false;
    static inline float sent = 0;
    static inline int movies = 0;

    float GetBaseTimeScale() const override { return 2; }
    void ResetTimeScale() override { Clock::SetTimeScale(2); }
    bool SkipsMovies() const override { return skips; }
    void MovieBegins() override { ++movies; }
    // Hands a request out once and clears it, so that one request can't end two movies.
    bool TakeJumpRequest() override { return std::exchange(jumpWanted, false); }
    void SendJumpMovie(float seconds) override { sent = seconds; }
};

struct MovieClipTest : MovieToolTest {
    GameEngine engine{[] {
        GameParts parts;
        parts.createModule = [](ModType) -> std::unique_ptr<IMod> { return std::make_unique<Battle>(); };
        parts.createDispatcher = [] { return std::make_unique<MessageDispatcher>(); };
        return parts;
    }()};
    Ref<SceneObject> unit = SceneObject::Create("unit");
    Director* director = unit->Add<Director>();
    std::vector<std::string> shown;

    MovieClipTest() {
        RegisterMediaKinds();
        Battle::skips = Battle::jumpWanted = false;
        Battle::sent = 0;
        Battle::movies = 0;
        engine.Start();
        EventSystem::Instance()->RegisterEvent(MessageDefine::PlayMovie,
                                               {[this](EventArgs* args) { shown.push_back(As<PlayMovieArg>(args)->movieName); }});
        Clock::SetTimeScale(2);
        director->SetSequence(Sequence::FromText(
            "s", R"({"length": 9, "tracks": [{"clips": [{"kind": "PlayMovie", "movieName": "oyi", "start": 1, "duration": 3}]}]})"));
        director->Play();
        // The first frame after Play doesn't advance the director, so it is spent here and the
        // tests count from time 0.
        FrameLoop::Run(0);
    }
    ~MovieClipTest() override {
        engine.Stop();
        Clock::SetTimeScale(1);
    }
};

TEST_F(MovieClipTest, PlaysAtNormalSpeed) {
    // At scale 2 this frame covers 0.75 * 2 = 1.5 seconds, past the clip's start at 1.
    FrameLoop::Run(0.75f);
    EXPECT_EQ(Clock::TimeScale(), 1);
    EventSystem::Instance()->Update();
    EXPECT_EQ(shown, std::vector<std::string>{"oyi"});
    EXPECT_EQ(Battle::movies, 1);
    // At scale 1 this leads from 1.5 to 4.5, past the clip's end at 4, where the battle's own
    // scale returns.
    FrameLoop::Run(3);
    EXPECT_EQ(Clock::TimeScale(), 2);
}

TEST_F(MovieClipTest, EndsWhenThePlayerSkipsIt) {
    FrameLoop::Run(0.75f);
    Battle::jumpWanted = true;
    FrameLoop::Run(0.5f);
    // Half a second at scale 1 leads from 1.5 to 2, where the request is taken; the 2 that is sent
    // equals both this time and the seconds left until 4.
    EXPECT_FLOAT_EQ(Battle::sent, 2);
    EXPECT_DOUBLE_EQ(director->Time(), 4);
    EXPECT_EQ(Clock::TimeScale(), 2);
}

TEST_F(MovieClipTest, IsPassedOverWhereAllAre) {
    Battle::skips = true;
    FrameLoop::Run(0.75f);
    // The frame alone would have reached 1.5, but the clip jumps to its end at 1 + 3 and the rest
    // of the frame is dropped.
    EXPECT_DOUBLE_EQ(director->Time(), 4);
    EventSystem::Instance()->Update();
    EXPECT_TRUE(shown.empty());
    EXPECT_EQ(Battle::sent, 0);
}

}  // namespace
}  // namespace Orvane
