/*
 * Checks the event bus: posted events wait for Update, invoked ones run at once, and clock events
 * fire by the server's time. The fixture sets that time itself and moves it with Pass, so no test
 * has to sleep. The handlers write names into a shared list, which shows who was called and in
 * which order.
 */
#include "engine/event_system.h"

#include <gtest/gtest.h>

#include "platform/log.h"

namespace Orvane {
namespace {

using enum MessageDefine;

struct Listener {
    std::vector<std::string>& seen;
    std::string name;
    void Note() { seen.push_back(name); }
};

struct EventSystemTest : testing::Test {
    GameEventSystem bus;
    std::vector<std::string> seen;
    // Both listeners hold a reference to seen, which therefore has to be declared before them.
    Listener a{seen, "a"}, b{seen, "b"};
    // Kept as members because removing a handler takes the same object and method as registering
    // it.
    EventSystem::EventHandler noteA{&a, &Listener::Note}, noteB{&b, &Listener::Note};

    void SetUp() override {
        EventSystem::SetServerTime(static_cast<int64_t>(EventSystem::GetUTCNow()));
        bus.Init();
    }
    void Pass(double milliseconds) {
        EventSystem::SetServerTime(static_cast<int64_t>(EventSystem::GetServerTime() + milliseconds));
        bus.Update();
    }
};

TEST(MessageDefine, KeepsItsNumbers) {
    EXPECT_EQ(static_cast<int>(Start), 2);
    EXPECT_EQ(static_cast<int>(OnConnect), 50);
    EXPECT_EQ(static_cast<int>(Hero_LvUp), 81);
    EXPECT_EQ(static_cast<int>(OnUpdateBuffUp), 377);
    EXPECT_EQ(EventName(50), "OnConnect");
    // A number without a name is written as the number.
    EXPECT_EQ(EventName(1), "1");
}

TEST_F(EventSystemTest, DeliversInOrderAndWhatHandlersPost) {
    bus.RegisterEvent(OnConnect, noteA);
    bus.RegisterEvent(OnConnect, noteB);
    bus.RegisterEvent(OnConnect, noteA);
    // Posted during the delivery, OnDisConnect still arrives in the same Update, behind the
    // handlers of OnConnect: hence the last "b".
    bus.RegisterEvent(OnConnect, {[&] { bus.PostEvent(OnDisConnect); }});
    bus.RegisterEvent(OnDisConnect, noteB);
    bus.PostEvent(OnConnect);
    EXPECT_TRUE(seen.empty());
    bus.Update();
    EXPECT_EQ(seen, (std::vector<std::string>{"a", "b", "a", "b"}));
    // noteA is registered twice, and one call removes one registration, the first. InvokeEvent
    // then runs the rest at once; what the posting handler posts this time stays queued, as no
    // Update follows.
    bus.UnRegisterEvent(OnConnect, noteA);
    seen.clear();
    bus.InvokeEvent(OnConnect);
    EXPECT_EQ(seen, (std::vector<std::string>{"b", "a"})) << "the earlier registration went";
}

// One Update delivers at most 1000 events and keeps the rest for the next; without that limit this
// handler would hold it forever. Each delivery adds either to count or to seen, so their sum is
// 1000 a frame.
TEST_F(EventSystemTest, AHandlerThatPostsItsOwnEventLeavesTheGameRunning) {
    int count = 0;
    bus.RegisterEvent(OnConnect, {[&] {
                          ++count;
                          bus.PostEvent(OnConnect);
                          bus.PostEvent(OnDisConnect);
                      }});
    bus.RegisterEvent(OnDisConnect, noteA);
    bus.PostEvent(OnConnect);
    for (int frame = 1; frame <= 3; ++frame) {
        bus.Update();
        EXPECT_EQ(count + static_cast<int>(seen.size()), frame * 1000) << "and nothing is lost";
    }
}

TEST_F(EventSystemTest, HandlersMayRegisterRemoveAndFailMeanwhile) {
    // Changes the list while it is being walked: noteA is removed before its turn and isn't
    // called, the new handler is called in the same round, and the exception doesn't stop those
    // behind it.
    bus.RegisterEvent(OnConnect, {[&] {
                          bus.UnRegisterEvent(OnConnect, noteA);
                          bus.RegisterEvent(OnConnect, {[&] { seen.push_back("new"); }});
                          throw std::runtime_error("broken");
                      }});
    bus.RegisterEvent(OnConnect, noteA);
    bus.RegisterEvent(OnConnect, noteB);
    bus.InvokeEvent(OnConnect);
    EXPECT_EQ(seen, (std::vector<std::string>{"b", "new"}));
}

TEST_F(EventSystemTest, ClockEventsFollowTheServersTime) {
    // The last argument is true for an event that fires once and false for one that repeats. At
    // 5400 ms both are overdue and fire once each. noteA is due again at 6400, so nothing happens
    // at 6300 and it fires at 6500. The interval of 0 and the date in the past add no calls.
    bus.RegisterClockEvent(OnConnect, noteA, 1000, false);
    bus.RegisterClockEvent(OnConnect, noteB, 500, true);
    bus.RegisterClockEvent(OnConnect, noteB, 0, false);
    bus.RegisterDateEvent(OnConnect, noteB, EventSystem::GetServerTime() - 5);
    Pass(400);
    EXPECT_TRUE(seen.empty());
    Pass(5000);
    EXPECT_EQ(seen, (std::vector<std::string>{"a", "b"})) << "missed ones are not made up";
    Pass(900);
    EXPECT_EQ(seen.size(), 2u);
    Pass(200);
    EXPECT_EQ(seen.size(), 3u);
    bus.UnRegisterClockEvent(OnConnect, noteA);
    Pass(5000);
    EXPECT_EQ(seen.size(), 3u);
}

TEST_F(EventSystemTest, OtherThreadsMayPost) {
    int count = 0;
    bus.RegisterEvent(OnConnect, {[&] { ++count; }});
    std::thread other([&] {
        for (int i = 0; i < 1000; ++i) bus.PostEvent(OnConnect);
    });
    // These updates run while the other thread is posting; the one after join picks up what is
    // left. count needs no lock, since handlers run in Update, on this thread.
    for (int i = 0; i < 100; ++i) bus.Update();
    other.join();
    bus.Update();
    EXPECT_EQ(count, 1000);
}

TEST_F(EventSystemTest, PostsOfAllThreadsKeepTheirOrder) {
    bus.RegisterEvent(OnConnect, noteA);
    bus.RegisterEvent(OnDisConnect, noteB);
    // join makes sure that the first event is queued before the second is posted.
    std::thread([&] { bus.PostEvent(OnConnect); }).join();
    bus.PostEvent(OnDisConnect);
    bus.Update();
    EXPECT_EQ(seen, (std::vector<std::string>{"a", "b"}));
}

TEST_F(EventSystemTest, ReleaseNamesForgottenHandlers) {
    std::vector<std::string> lines;
    LogSystem::SetOutput([&](LogType, const std::string& line) { lines.push_back(line); });
    {
        // The scope removes its handler at the end of the block, so OnDisConnect is not among the
        // complaints.
        EventScope scope;
        scope.On(OnDisConnect, &a, &Listener::Note);
    }
    bus.RegisterEvent(OnConnect, noteA);
    bus.RegisterEvent(MessageInternal::Transmit_Mod, noteA);
    bus.Release();
    // The output captures lines by reference and must be taken back before lines goes out of
    // scope.
    LogSystem::SetOutput(nullptr);
    EXPECT_EQ(lines,
              (std::vector<std::string>{"[Error]:events do not unregister: id:OnConnect", "[Error]:events do not unregister: id:0"}));
}

}  // namespace
}  // namespace Orvane
