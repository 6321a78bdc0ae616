/*
 * Measures what chat lines and a long list of friends cost the client. The replies are built here
 * and handed straight to the engine, so the server's work in answering isn't part of the result.
 * The chat benchmark compares frames with a line each to the same number of frames without, and
 * reports the difference as a share of one processor core; the friends are timed as a whole.
 */
#include <benchmark/benchmark.h>

#include "data/server_data.h"
#include "data/social/server_chat_data.h"
#include "engine/game_engine.h"
#include "protocol/social.pb.h"
#include "support/world.h"
#include "ui/ui_manager.h"

namespace Orvane {
namespace {

// Processor time of the whole process, so time spent waiting isn't counted.
double CpuSeconds() {
    return static_cast<double>(std::clock()) / CLOCKS_PER_SEC;
}

void Hear(ChatChannel channel, int number) {
    auto line = std::make_shared<GameMessage::GameMessage_GCChatRET>();
    line->set_result(0);
    line->set_chattype(static_cast<int>(channel));
    line->set_content("Line " + std::to_string(number) + ": who has seen the ferryman tonight, and where? 😀");
    // Twenty speakers take turns, 1000 to 1019, while the number in the text makes each line a new
    // one.
    line->mutable_playerinfo()->set_guid(1000 + number % 20);
    line->mutable_playerinfo()->set_name("Brom");
    line->mutable_playerinfo()->set_level(8);
    GameEngine::SendRoomLocal(MessageIdOf(*line->descriptor()), line);
}

/// `core` is the part of one that a thousand lines a minute take, besides the frames that come anyway.
void ChatLines(benchmark::State& state, ChatChannel channel, bool open) {
    World world("veteran('mira')", nullptr, DrawnBy::Processor);
    if (!EnterCity(world)) return state.SkipWithError("no way into the city");
    if (open) UIManager::Instance()->OpenEnforceWindow(EnforceWindowPage::ChatWindow, std::make_shared<OpenChatWindowArgs>(channel), true);
    world.player.Wait(3);
    constexpr int frames = 200;
    int number = 0;
    // Gives the processor seconds for 200 frames, with one line before each frame or with none.
    auto used = [&](bool talk) {
        double start = CpuSeconds();
        for (int frame = 0; frame < frames; ++frame) {
            if (talk) Hear(channel, ++number);
            FrameLoop::Run(0.02f);
        }
        return CpuSeconds() - start;
    };
    used(true);  // until the channel is full
    used(true);
    double lines = 0;
    for (auto _ : state) {
        // The quiet frames are taken off and the talking ones added, so what frames cost anyway
        // cancels out and the lines alone remain.
        lines -= used(false);
        lines += used(true);
    }
    // Seconds for one line, times a thousand lines, shared out over the sixty seconds of a minute.
    // If one iteration's lines take 0.2 seconds, that is 0.001 for each, 1 for a thousand, and
    // about 0.017 of a core.
    state.counters["core"] = lines / static_cast<double>(state.iterations()) / frames * 1000 / 60;
}
// Each iteration is 400 frames long, 200 without lines and 200 with them, so the number is fixed
// at five.
BENCHMARK_CAPTURE(ChatLines, InTheCity, ChatChannel::World, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(ChatLines, InTheWindow, ChatChannel::World, true)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(ChatLines, Private, ChatChannel::Private, false)->Unit(benchmark::kMillisecond)->Iterations(5);

/// Two hundred friends, each with a hero to lend: their answer, and the page that shows them.
void FriendsList(benchmark::State& state) {
    World world("veteran('mira')", nullptr, DrawnBy::Processor);
    if (!EnterCity(world) || !world.Tap("FriendButton") || !world.WaitForObject("SocialWindow/btnFriend"))
        return state.SkipWithError("no way to the friends");
    world.Tap("SocialWindow/btnFriend");
    world.player.Wait(1);
    auto reply = std::make_shared<GameMessage::GameMessage_GCAskFriendInfoRET>();
    reply->set_result(0);
    for (int i = 1; i <= 200; ++i) {
        GameMessage::FriendInfo& one = *reply->add_friendinfo();
        one.set_guid(1000 + i);
        one.set_friendtype(GameMessage::FRIENDSTATUS_FRIEND);
        one.set_friendname("Friend " + std::to_string(i));
        one.set_level(i % 30);
        one.set_status(i % 3);
        one.mutable_assisthero()->set_guid(i);
        one.mutable_assisthero()->set_config_id(5010);
        one.mutable_assisthero()->set_level(1 + i % 20);
        one.mutable_assisthero()->set_star_level(3);
    }
    // The reply is built once outside the loop and sent again each time; only taking it in and the
    // two frames after it are timed.
    for (auto _ : state) {
        GameEngine::SendRoomLocal(MessageIdOf(*reply->descriptor()), reply);
        for (int frame = 0; frame < 2; ++frame) FrameLoop::Run(0.02f);
    }
}
BENCHMARK(FriendsList)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Orvane
