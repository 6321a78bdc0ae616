/*
 * Checks how a director moves through a sequence by comparing a written record of what its clips
 * were told. Teller clips append their reactions to one shared string and can steer the director
 * from inside a reaction. Make turns a short notation into the JSON that a sequence is read from.
 * The first frame after Play doesn't advance, so most expectations begin at time 0. The record and
 * the clock's scale outlive a test: the fixture clears the one before it and resets the other
 * after it.
 */
#include "platform/director.h"

#include <gtest/gtest.h>

#include "platform/clock.h"
#include "platform/common_clips.h"
#include "platform/field_reader.h"
#include "platform/scene.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

std::string told;  ///< what happened, as "clip reaction@director time/own time"

/// Tells its reactions, and may steer the director in one of them.
class Teller final : public ClipKind<Teller> {
public:
    std::string name, does;  ///< "start:stop", "frame:jump 2", ...
    FIELDS(name, does)

    void OnSequenceStart() override { Say("begin", false); }
    void OnStart() override { Say("start"); }
    void OnFrame() override { Say("frame"); }
    void OnStop() override { Say("stop"); }
    void OnSequenceStop() override { Say("end", false); }

private:
    // Writes down start, frame and stop in any case, but begin and end just for a clip whose does
    // names them. An action without effect, as in "end:-", therefore serves to make such a
    // reaction visible, and a lone "-" matches no reaction.
    void Say(const std::string& what, bool always = true) {
        bool mine = does.starts_with(what + ":");
        if (always || mine) told += fmt::format("{} {}@{:.4g}/{:.4g}, ", name, what, GetDirector().Time(), Time());
        if (!mine) return;
        std::string act = does.substr(does.find(':') + 1);
        // Cleared before acting, so that a clip steers once: the action may call back into this
        // clip, as Stop does, or throw. Clips that jump to each other would otherwise never come
        // to rest. The lines below work on the copy in act.
        does.clear();
        if (act == "stop") GetDirector().Stop();
        if (act == "none") GetDirector().SetSequence(nullptr);
        if (act == "fail") throw std::runtime_error("no such sound");
        if (act == "destroy") GetDirector().Owner().DestroyNow();
        if (act.starts_with("jump ")) GetDirector().SetTime(std::stod(act.substr(5)));
        if (act.starts_with("slow ")) Clock::SetTimeScale(std::stof(act.substr(5)));
    }
};

struct Case {
    std::string name;
    std::string clips;           ///< "name start duration does", one after the other
    std::vector<double> frames;  ///< the first one after Play doesn't advance
    std::string told;
    bool loop = false, playing = true;
    // With 0 the sequence lasts until its last clip ends, such as 1.5 for a clip of one second
    // that starts at 0.5.
    double length = 0;
};

struct DirectorTest : testing::Test {
    Scene scene;
    Ref<SceneObject> object = SceneObject::Create("unit");
    Director* director = object->Add<Director>();

    DirectorTest() {
        Clip::Register<Teller>("Teller");
        told.clear();
    }
    ~DirectorTest() override { Clock::SetTimeScale(1); }

    static Ref<Sequence> Make(const std::string& clips, double length) {
        std::string text;
        std::istringstream words(clips);
        std::string name, start, duration, does;
        // Takes four words at a time, so a clip without an action still needs its "-", or the next
        // clip's name would be read in its place. An action's own space is written as an
        // underscore, since spaces part the words.
        while (words >> name >> start >> duration >> does) {
            std::ranges::replace(does, '_', ' ');
            text += fmt::format(R"({}{{"kind": "Teller", "name": "{}", "start": {}, "duration": {}, "does": "{}"}})",
                                text.empty() ? "" : ",", name, start, duration, does);
        }
        return Sequence::FromText("test", fmt::format(R"({{"length": {}, "tracks": [{{"clips": [{}]}}]}})", length, text));
    }
};

// A frame is walked through from one clip start or end to the next, and a clip that reaches its
// own end gets OnFrame there before OnStop. A jump drops the rest of its frame: clips active at
// both times go on, others stop, and those at the new time start at once but get their OnFrame in
// the next frame. A clip of no length plays whole at its moment, even right after a jump.
TEST_F(DirectorTest, KeepsItsRules) {
    // In the first case the frames add up to 0, 0.5, 1, 1.25 and 1.75, but the clip ends at 0.5 +
    // 1, so its last frame tells 1.5/1. In the loop case, 2.5 seconds over a length of 1 finish
    // two rounds and stop at 0.5 in the third.
    for (const Case& one : std::vector<Case>{
             {"a clip in small frames",
              "a 0.5 1 -",
              {0, 0.5, 0.5, 0.25, 0.5},
              "a start@0.5/0, a frame@0.5/0, a frame@1/0.5, a frame@1.25/0.75, a frame@1.5/1, a stop@1.5/1, ",
              false,
              false},
             {"a long frame skips nothing",
              "a 0 1 - b 1 1 - c 2.5 0 -",
              {0, 10},
              "a start@0/0, a frame@0/0, a frame@1/1, a stop@1/1, b start@1/0, b frame@2/1, b stop@2/1, c start@2.5/0, c frame@2.5/0, c "
              "stop@2.5/0, ",
              false,
              false},
             {"equal starts in track order", "b 1 5 - a 1 5 -", {0, 1}, "b start@1/0, a start@1/0, b frame@1/0, a frame@1/0, "},
             {"loops, also within one frame",
              "a 0 1 -",
              {0, 2.5},
              "a start@0/0, a frame@0/0, a frame@1/1, a stop@1/1, a start@0/0, a frame@1/1, a stop@1/1, a start@0/0, a frame@0.5/0.5, ",
              true},
             {"an authored length cuts off", "a 0 9 -", {0, 2}, "a start@0/0, a frame@0/0, a stop@1/1, ", false, false, 1},
             {"a jump back starts again",
              "a 0 1 - b 1 1 start:jump_0",
              {0, 1.5, 0.5},
              "a start@0/0, a frame@0/0, a frame@1/1, a stop@1/1, b start@1/0, b stop@1/0, a start@0/0, a frame@0.5/0.5, "},
             {"a jump back plays a moment again",
              "hit 0 0 - a 0 1 - b 1 1 start:jump_0",
              {0, 1},
              "hit start@0/0, hit frame@0/0, hit stop@0/0, a start@0/0, a frame@0/0, a frame@1/1, a stop@1/1, b start@1/0, b stop@1/0, hit "
              "start@0/0, hit frame@0/0, hit stop@0/0, a start@0/0, "},
             {"a jump passes over",
              "a 0 1 frame:jump_3 b 1 1 - c 2 9 -",
              {0, 0},
              "a start@0/0, a frame@0/0, a stop@0/0, c start@3/1, c frame@3/1, "},
             {"a clip active at both times goes on",
              "a 0 9 - b 1 1 start:jump_5",
              {0, 2, 0},
              "a start@0/0, a frame@0/0, b start@1/0, b stop@1/0, a frame@5/5, "},
             {"beyond the end is the end",
              "a 0 1 - b 1 1 start:jump_99",
              {0, 1, 0},
              "a start@0/0, a frame@0/0, a frame@1/1, a stop@1/1, b start@1/0, b stop@1/0, ",
              false,
              false},
             {"a clip stops the sequence",
              "a 0 9 end:- b 1 1 start:stop c 1 1 -",
              {0, 5, 5},
              "a start@0/0, a frame@0/0, b start@1/0, a stop@1/1, b stop@1/0, a end@1/1, ",
              false,
              false},
             {"at its last frame, too",
              "a 0 1 frame:- b 0 1 frame:stop",
              {0},
              "a start@0/0, b start@0/0, a frame@0/0, b frame@0/0, a stop@0/0, b stop@0/0, ",
              false,
              false},
             {"a clip takes the sequence away",
              "a 0 2 begin:- b 1 1 start:none",
              {0, 5},
              "a begin@0/0, a start@0/0, a frame@0/0, b start@1/0, a stop@1/1, b stop@1/0, ",
              false,
              false},
             {"a failing clip is alone with it", "a 0 1 start:fail b 0 1 -", {0}, "a start@0/0, b start@0/0, a frame@0/0, b frame@0/0, "},
             {"clips that chase each other end",
              "a 0 1 start:jump_2 b 2 1 start:jump_0",
              {0, 0},
              "a start@0/0, a stop@0/0, b start@2/0, b stop@2/0, a start@0/0, a frame@0/0, "},
             {"no clips, no loop", "", {0}, "", false, false},
             {"no clips, but a loop", "", {0, 1}, "", true, true},
         }) {
        SCOPED_TRACE(one.name);
        director->SetLoop(one.loop);
        director->SetSequence(Make(one.clips, one.length));
        director->Play();
        EXPECT_TRUE(director->IsPlaying());
        EXPECT_EQ(told, "") << "no clip starts inside Play";
        for (double frame : one.frames) FrameLoop::Run(static_cast<float>(frame));
        EXPECT_EQ(std::exchange(told, {}), one.told);
        EXPECT_EQ(director->IsPlaying(), one.playing);
        // A case that is still playing tells the stops of its clips here, so the record is emptied
        // after this and not before.
        director->SetSequence(nullptr);
        told.clear();
    }
}

TEST_F(DirectorTest, FollowsTheTimeScale) {
    director->SetSequence(Make("a 1 1 start:slow_3 b 3 1 start:slow_0 c 3 9 -", 0));
    director->Play();
    // The frames add 0, 1, 3 and 0 seconds. The third leads from 1 to 4 although the scale becomes
    // 0 on its way, at 3, because a frame keeps the scale it began with.
    for (int i = 0; i < 4; ++i) FrameLoop::Run(1);
    EXPECT_DOUBLE_EQ(director->Time(), 4) << "one second, then three at once";
    for (int i = 0; i < 4; ++i) FrameLoop::Run(1);
    EXPECT_DOUBLE_EQ(director->Time(), 4) << "time stands still";
    EXPECT_TRUE(director->IsPlaying());
}

TEST_F(DirectorTest, PlaysNothingUntilTheFrameEnds) {
    director->Play();
    EXPECT_TRUE(director->IsPlaying());
    FrameLoop::Run(0.1f);
    EXPECT_FALSE(director->IsPlaying());
}

TEST_F(DirectorTest, EndsWithItsObject) {
    director->SetSequence(Make("a 0 9 - b 1 1 start:destroy", 0));
    director->Play();
    FrameLoop::Run(0.1f);
    told.clear();
    // The first of these frames destroys the object at time 1; the second shows that nothing is
    // told afterwards. The fixture's plain pointer to the director must not be used from here on.
    FrameLoop::Run(2);
    FrameLoop::Run(2);
    EXPECT_EQ(told, "b start@1/0, a stop@1/1, b stop@1/0, ");
    EXPECT_FALSE(object->IsAlive());
}

TEST_F(DirectorTest, ShowsAnObjectForAClip) {
    RegisterSceneKinds();
    director->templates["mark"] = "Effect/SkillEffect/Prefab/TargetMark";
    director->SetSequence(Sequence::FromText(
        "test", R"({"tracks": [{"clips": [{"kind": "CreateObjPlayable", "start": 1, "duration": 1, "objPrefeb": "mark"}]}]})"));
    director->Play();
    // The frames stand at 0, 1 and 2 seconds. The clip lasts from 1 to 2, and its object is gone
    // in the very frame that reaches its end.
    for (size_t shown : {0u, 1u, 0u}) {
        FrameLoop::Run(1);
        ASSERT_EQ(object->Children().size(), shown) << director->Time();
    }
}

TEST_F(DirectorTest, NeverStopsWhatNeverStarted) {
    // The "end:-" would put OnSequenceStop on record. No frame follows either Play, so the
    // sequence hasn't begun, and neither Stop nor taking it away may call it.
    director->SetSequence(Make("a 0 9 end:-", 0));
    director->Play();
    director->Stop();
    director->Play();
    director->SetSequence(nullptr);
    EXPECT_EQ(told, "");
}

TEST(Sequence, NamesWhatIsWrong) {
    LogCapture log;
    // A clip with no kind spoils the whole sequence, while an unknown kind is logged and leaves
    // the rest usable.
    EXPECT_FALSE(Sequence::FromText("broken", "{\"tracks\": [{\"clips\": [{\"start\": 1}]}]}"));
    EXPECT_TRUE(log.Has("the sequence broken is damaged"));
    auto sequence = Sequence::FromText("new", R"({"tracks": [{"name": "Move", "clips": [{"kind": "Unheard"}]}]})");
    ASSERT_TRUE(sequence && sequence->Find("Move"));
    EXPECT_TRUE(log.Has("Unheard"));
}

}  // namespace
}  // namespace Orvane
