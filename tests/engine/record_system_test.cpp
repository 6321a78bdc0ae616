/*
 * Records messages, stores them as JSON and plays them back, with everything that is fired written
 * to `heard` as text. `Frame` updates the scene and then the bus, and hands over the lines
 * gathered since the last call. Playing needs such frames, because messages come out over time.
 */
#include "engine/record_system.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <thread>

#include "platform/scene.h"
#include "protocol/account.pb.h"

namespace Orvane {
namespace {

struct RecordTest : testing::Test {
    Scene scene;
    EventSystem bus;
    RecordSystem& recorder = *SceneObject::Create("recorder")->Add<RecordSystem>();
    std::vector<std::string> heard;
    // Taken before the constructor replaces the callback. It is static and the replacement
    // captures this fixture, so the destructor has to put the old one back.
    std::function<void(int, const MessagePtr&)> before = RecordSystem::FireCallback;

    RecordTest() {
        bus.Init();
        bus.RegisterEvent(
            MessageInternal::OnPlayRecordFinish, {[this](EventArgs* args) {
                auto* finish = As<RecordFinishArgs>(args);
                heard.push_back((finish->type == RecordFinishType::Finish ? "end of " : "stop of ") + std::to_string(finish->id));
            }});
        RecordSystem::FireCallback = [this](int type, const MessagePtr& msg) {
            heard.push_back(std::to_string(type) + " " + msg->ShortDebugString());
        };
    }
    ~RecordTest() override { RecordSystem::FireCallback = before; }

    void Record(int64_t time) {
        auto message = std::make_shared<GameMessage::GameMessage_GCLagTestRET>();
        message->set_time(time);
        recorder.RecoreEvent(1048, message);
    }
    std::vector<std::string> Frame() {
        Scene::Update();
        bus.Update();
        return std::exchange(heard, {});
    }
    using Lines = std::vector<std::string>;
};

TEST_F(RecordTest, PlaysWhatItRecordedAtTheSamePace) {
    Record(1);
    recorder.Play();
    // Nothing was recorded, and playing nothing does not even report an end.
    EXPECT_EQ(Frame(), Lines{}) << "not switched on";

    recorder.SetEnable(true);
    Record(1);
    Record(2);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    Record(3);
    nlohmann::json stored = recorder.Serialize(7);
    // Times count in milliseconds from the first message, so the third lies at least the 100 of
    // the sleep behind it.
    EXPECT_EQ(stored["nodes"][0]["time"], 0);
    EXPECT_GE(stored["nodes"][2]["time"], 100);
    recorder.SetEnable(false);
    // Switching off also empties the recording, so what is played below can come only from
    // `stored`.
    EXPECT_TRUE(recorder.Serialize(7)["nodes"].empty());

    ASSERT_TRUE(recorder.Deserialize(stored));
    double start = EventSystem::GetUTCNow();
    recorder.Play();
    Lines played;
    // Three messages and the end, which carries the id given to `Serialize`.
    while (played.size() < 4) {
        std::ranges::move(Frame(), std::back_inserter(played));
        ASSERT_LT(EventSystem::GetUTCNow(), start + 20000);
    }
    EXPECT_EQ(played, (Lines{"1048 time: 1", "1048 time: 2", "1048 time: 3", "end of 7"}));
    EXPECT_GE(EventSystem::GetUTCNow(), start + stored["nodes"][2]["time"].get<int>());
    recorder.Play();
    recorder.Stop();
    recorder.Stop();
    // The second `Stop` finds nothing playing and reports nothing.
    EXPECT_EQ(Frame(), Lines{"stop of 7"});
}

TEST_F(RecordTest, DamagedRecordingsChangeNothing) {
    recorder.SetEnable(true);
    Record(1);
    // No nodes at all, a body that can't be read, and a time that is no number.
    for (const char* damaged : {"{}", R"({"id": 1, "nodes": [{"time": 0, "type": 1048, "msg": "?"}]})",
                                R"({"id": 1, "nodes": [{"time": "soon", "type": 1048, "msg": ""}]})"})
        EXPECT_FALSE(recorder.Deserialize(nlohmann::json::parse(damaged))) << damaged;
    EXPECT_TRUE(recorder.Deserialize({{"id", 1}, {"nodes", nlohmann::json::array()}}));
    recorder.Play();
    // An empty list is accepted but replaces nothing either: the message recorded before still
    // plays, and the id stays 0 instead of 1.
    EXPECT_EQ(Frame(), (Lines{"1048 time: 1", "end of 0"}));
}

}  // namespace
}  // namespace Orvane
