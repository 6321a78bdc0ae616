/*
 * Runs the client's network code against a practice server on the same machine and compares what
 * comes out with lists of short lines. Bus events and dispatched messages are both written to
 * `heard`, so a test sees them in one common order. Nothing moves by itself in the tests: `Frame`
 * updates the bus and then the network, and `Hear` repeats it until enough lines are there. The
 * server's part is given as script text through `Run`. `Connect` leaves `heard` empty, so the
 * exact comparisons that follow it start from nothing.
 */
#include <fmt/format.h>
#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <asio.hpp>
#include <thread>

#include "engine/event_system.h"
#include "engine/network/network_system.h"
#include "practice/practice_server.h"
#include "protocol/account.pb.h"
#include "protocol/battle.pb.h"
#include "protocol/room.pb.h"
#include "protocol/social.pb.h"
#include "support/generated_message.h"
#include "support/log_capture.h"

namespace Orvane {
namespace {

using namespace GameMessage;
using GameBattleMsg::GameBattle_RoundStart;
using Trouble = PracticeServer::Trouble;
using Lines = std::vector<std::string>;

/// The client's connection to a practice server that answers a lag test with the time that it got.
struct ConnectionTest : testing::Test {
    LogCapture log;
    PracticeServer server;
    EventSystem bus;
    NetworkSystem network;
    Lines heard;  ///< events, and answers with what was attached to their requests

    // The handlers capture `this` and read `heard` only when a message comes, so the pointer has
    // to be set before the first one is dispatched.
    struct Dispatcher final : MessageDispatcher {
        Lines* heard;
        void Init() override {
            // Registered by number because it needs what `On` handlers here don't get: the
            // attachment, and messages that could not be decoded. The cast of a null or foreign
            // message gives null, which becomes "unreadable". Time 5 with the attachment "the
            // clock" becomes "5 for the clock".
            Register(1048, [this](const ReceivedMessage& received, const Attachment& attached) {
                auto* answer = dynamic_cast<GameMessage_GCLagTestRET*>(received.message.get());
                std::string line = answer ? std::to_string(answer->time()) : "unreadable";
                if (attached) line += " for " + *std::static_pointer_cast<std::string>(attached);
                heard->push_back(line);
            });
            // Only the size is kept, so that a megabyte of text can be compared as "1048576".
            On([this](const GameMessage_GCChatRET& chat) { heard->push_back(std::to_string(chat.content().size())); });
            On([this](const GameMessage_GCReqRoomInfoRET&) { heard->push_back("the room"); });
            On([this](const GameBattle_RoundStart& turn) { heard->push_back("turn in " + std::to_string(turn.roomguid())); });
            On([this](const GameMessage_GCAskFriendInfoRET& friends) { heard->push_back(friends.type() ? "a friend" : "all friends"); });
            // Kinds that are let through without a request. GameMessage_GCReqRoomInfoRET is left
            // out on purpose: the tests count on it being dropped when nobody on this connection
            // has asked for it.
            ComeUnasked<GameMessage_GCLagTestRET, GameMessage_GCChatRET, GameBattle_RoundStart>();
            // One kind can be both news and answer, and the predicate tells them apart: type 1 is
            // news and leaves the request open, type 0 is the answer to it.
            ComeUnasked<GameMessage_GCAskFriendInfoRET>([](const auto& friends) { return friends.type() >= 1; });
        }
    };

    ConnectionTest() {
        server.Run("function on.GameMessage_CGLagTest(player, r) player:send('GameMessage_GCLagTestRET', {time = r.time}) end");
        bus.Init();
        for (auto [event, name] :
             std::initializer_list<std::pair<MessageDefine, const char*>>{{MessageDefine::OnConnect, "connected"},
                                                                          {MessageDefine::OnDisConnect, "disconnected"},
                                                                          {MessageDefine::OnConnectError, "failed"},
                                                                          {MessageDefine::OnSendFail, "not sent"},
                                                                          {MessageDefine::StartTurningWait, "wait"},
                                                                          {MessageDefine::StopTurningWait, "go on"}})
            bus.RegisterEvent(event, {[this, name = std::string(name)] { heard.push_back(name); }});
        auto dispatcher = std::make_unique<Dispatcher>();
        // Must happen before the move below, after which the network owns the dispatcher.
        dispatcher->heard = &heard;
        network.SetPolicy(std::move(dispatcher));
    }

    /// Goes on as frames do, until so much has been heard; gives it, and forgets it.
    Lines Hear(size_t count) {
        // A limit instead of endless waiting: when it runs out, the shorter list makes the
        // caller's comparison fail. It has to stay above the 14 seconds and more that a silent
        // machine takes to fail.
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (heard.size() < count && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frame();
        }
        // One frame can bring several lines, so the result may be longer than `count`.
        return std::exchange(heard, {});
    }
    /// The next answers, without what else happens.
    Lines Answers(size_t count) {
        Lines answers;
        while (answers.size() < count) {
            Lines lines = Hear(1);
            if (lines.empty()) break;
            // Drops only "go on". Other events, such as "disconnected", stay in the list, and the
            // test of the lost connection relies on that.
            std::ranges::copy_if(lines, std::back_inserter(answers), [](const std::string& line) { return line != "go on"; });
        }
        return answers;
    }
    void Frame() {
        bus.Update();
        network.Tick();
    }
    void Connect(const std::string& name = "") {
        network.InitAsyncClient();
        network.AsyncConnect({"127.0.0.1", server.GatePort(), name});
        // Exactly one line is accepted, so a connection that replaces another must not report
        // "disconnected" first. A failed ASSERT leaves only this method, and the calling test goes
        // on unless it checks for failure itself.
        ASSERT_EQ(Hear(1), Lines{"connected"});
        // The server may learn of the connection later than the client.
        Ask(0);
        ASSERT_EQ(Hear(2), (Lines{"0", "go on"}));
    }
    bool Ask(int64_t time, const char* attached = nullptr, Reply reply = Reply::None) {
        GameMessage_CGLagTest request;
        request.set_time(time);
        // Attachments travel without their type, and the dispatcher casts them back to
        // std::string, so nothing else may be attached to this request.
        return network.Policy()->Send(request, reply, attached ? std::make_shared<std::string>(attached) : nullptr);
    }
};

TEST_F(ConnectionTest, RequestsAndTheirAnswers) {
    EXPECT_FALSE(Ask(1));
    EXPECT_EQ(Hear(1), Lines{"not sent"});
    Connect();
    EXPECT_TRUE(Ask(5, "the clock", Reply::Expected));
    // Refused while the first attachment still waits for its answer. The exact list below shows
    // that no line comes of it, neither an answer 6 nor "not sent".
    EXPECT_FALSE(Ask(6, "another")) << "one attachment for each kind of request";
    EXPECT_EQ(Hear(3), (Lines{"wait", "5 for the clock", "go on"}));
    EXPECT_TRUE(Ask(7));
    EXPECT_EQ(Hear(2), (Lines{"7", "go on"})) << "an attachment is for one answer";
}

TEST_F(ConnectionTest, FindsServersByNameOrElseByAddress) {
    // The second name can't be resolved, as .invalid is a reserved ending, so that connection has
    // to come from the address.
    for (const char* name : {"localhost", "nobody.invalid"}) Connect(name);
}

/// Its queue is full: it neither takes the connection nor refuses it.
TEST_F(ConnectionTest, AMachineThatSaysNothingHasFailedAfterSeconds) {
    using asio::ip::tcp;
    asio::io_context context;
    tcp::acceptor door(context, tcp::v4());
    door.bind({asio::ip::address_v4::loopback(), 0});
    door.listen(0);
    std::vector<tcp::socket> waiting;
    // Takes up the places in the queue. The context is never run, so the handlers are not called,
    // and the sockets stay in `waiting` to keep their places until the test ends.
    for (int i = 0; i < 3; ++i) waiting.emplace_back(context).async_connect(door.local_endpoint(), [](std::error_code) {});
    network.InitAsyncClient();
    const auto begun = std::chrono::steady_clock::now();
    network.AsyncConnect({"127.0.0.1", door.local_endpoint().port()});
    EXPECT_EQ(Hear(1), Lines{"failed"});
    // Together with the limit in `Hear` this puts the failure between 14 and 20 seconds after the
    // start.
    EXPECT_GE(std::chrono::steady_clock::now() - begun, std::chrono::seconds(14)) << "a slow one has its time";
    Connect();
}

TEST_F(ConnectionTest, PausedMessagesKeepTheirOrder) {
    Connect();
    network.Policy()->PauseProcessNetEvent(true);
    Ask(1);
    // The pause holds back the message but not the end of the waiting: "go on" comes while "1" is
    // kept.
    EXPECT_EQ(Hear(1), Lines{"go on"});
    server.Run("for i = 2, 4 do everybody('GameMessage_GCLagTestRET', {time = i}) end");
    // Gives the three messages time to arrive, so that the one frame after it could deliver them
    // if the pause did not hold.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    Frame();
    EXPECT_EQ(std::ranges::count(heard, "1"), 0);
    network.Policy()->PauseProcessNetEvent(false);
    // What was held comes first, and what arrived later follows it.
    EXPECT_EQ(Answers(4), (Lines{"1", "2", "3", "4"}));
}

TEST_F(ConnectionTest, ALostConnectionEndsThePause) {
    Connect();
    network.Policy()->PauseProcessNetEvent(true);
    auto local = std::make_shared<GameMessage_GCLagTestRET>();
    local->set_time(7);
    // Put in locally, so it is already held when the server drops the line.
    network.Policy()->Inject(1048, local);
    EXPECT_EQ(Hear(1), Lines{"go on"});
    server.DropAll();
    Lines answers = Answers(2);
    // The held message is neither lost nor given twice, though nobody ended the pause. Its order
    // relative to "disconnected" is left open.
    EXPECT_EQ(std::ranges::count(answers, "7"), 1);
    EXPECT_EQ(std::ranges::count(answers, "disconnected"), 1);
}

TEST_F(ConnectionTest, TroubleOnTheWay) {
    for (const auto& [name, trouble, expected] : std::vector<std::tuple<const char*, Trouble, Lines>>{
             {"noise before the answer", Trouble::Noise, {"1", "go on"}},
             {"one byte at a time", Trouble::Bytewise, {"1", "go on"}},
             {"an answer that can't be read", Trouble::Damaged, {"unreadable", "go on"}},
             {"an end in the middle of the answer", Trouble::DropInFrame, {"disconnected"}},
             {"an end instead of the answer", Trouble::Drop, {"disconnected"}}}) {
        SCOPED_TRACE(name);
        if (!network.IsAsyncConnected()) Connect();
        // Only after `Connect`, which sends the same request itself and would meet the trouble. It
        // strikes one answer: the next request is answered normally.
        server.SetTrouble("GameMessage_CGLagTest", trouble);
        Ask(1);
        EXPECT_EQ(Hear(expected.size()), expected);
        if (expected.back() == "disconnected") continue;
        Ask(2);
        EXPECT_EQ(Hear(2), (Lines{"2", "go on"})) << "the connection still stands";
    }
    EXPECT_TRUE(log.Has("id(1048) len(5)"));
}

TEST_F(ConnectionTest, AnImpossibleLengthEndsTheConnection) {
    for (const char* length : {"-1", "0x7fffffff"}) {
        SCOPED_TRACE(length);
        Connect();
        // A bare header of 19 bytes: 2 of magic, then id, length, checksum and the remaining
        // fields packed in little-endian order without gaps. No body follows, so the length alone
        // has to end the connection.
        server.Run(std::string("connections()[1]:raw('\\xaa\\x55' .. string.pack('<i2i4i4i2i4i1', 1048, ") + length + ", 0, 0, 0, 1))");
        EXPECT_EQ(Hear(1), Lines{"disconnected"});
        EXPECT_FALSE(network.IsAsyncConnected());
    }
}

TEST_F(ConnectionTest, AMegabyteAtOnceAndManySmallOnes) {
    Connect();
    server.Run(
        "everybody('GameMessage_GCChatRET', {content = string.rep('x', 1 << 20)})"
        "for i = 1, 2000 do everybody('GameMessage_GCLagTestRET', {time = i}) end");
    Lines answers = Answers(2001);
    ASSERT_EQ(answers.size(), 2001u);
    EXPECT_EQ(answers[0], "1048576");
    // The chat takes place 0, so answer i stands at index i. ASSERT stops at the first gap instead
    // of reporting up to 2000 lines.
    for (size_t i = 1; i < answers.size(); ++i) ASSERT_EQ(answers[i], std::to_string(i));
}

TEST_F(ConnectionTest, ClosingAndComingBack) {
    network.InitAsyncClient();
    network.AsyncConnect({"127.0.0.1", 1});
    EXPECT_EQ(Hear(1), Lines{"failed"});
    for (int round = 0; round < 20; ++round) {
        Connect();
        // Nobody waits for these five answers, so they can still be on their way when the line is
        // closed.
        for (int i = 0; i < 5; ++i) Ask(i);
        network.AsyncDisconnect();
        // Holds at once, before any frame has run.
        EXPECT_FALSE(network.IsAsyncConnected());
        EXPECT_FALSE(Ask(9));
        Lines lines = Hear(2);
        EXPECT_EQ(std::ranges::count(lines, "disconnected"), 1);
        // Waits 0 to 3 milliseconds in turn, so that leftovers of the old connection meet the
        // client at different moments.
        std::this_thread::sleep_for(std::chrono::milliseconds(round % 4));
        Frame();
        Frame();
        // Late lines would otherwise spoil the exact comparison in the next `Connect`.
        heard.clear();
    }
}

TEST_F(ConnectionTest, ANewConnectionTakesThePlaceOfTheOld) {
    for (int round = 0; round < 3; ++round) Connect();
    Ask(1);
    EXPECT_EQ(Hear(2), (Lines{"1", "go on"}));
    // The server has lost the two earlier connections as well, not only the client.
    EXPECT_EQ(server.ConnectionCount(), 1);
}

TEST_F(ConnectionTest, AnAnswerIsForWhoeverAskedOnThisLine) {
    Connect();
    server.Run("function answer(p) p:send('GameMessage_GCReqRoomInfoRET', {}) p:send('GameMessage_GCLagTestRET', {time = 1}) end");
    auto ask = [&] { network.Policy()->Send(GameMessage_CGReqRoomInfo(), Reply::None); };
    server.Run("function on.GameMessage_CGReqRoomInfo(player) answer(player) answer(player) end");
    ask();
    EXPECT_EQ(Answers(3), (Lines{"the room", "1", "1"})) << "said twice";
    server.Run("function on.GameMessage_CGReqRoomInfo() end");
    ask();
    // The request of the old line is forgotten with it. The answer sent below therefore brings
    // only "1", which may come unasked, and not "the room".
    Connect();
    server.Run("answer(connections()[1])");
    EXPECT_EQ(Answers(1), Lines{"1"}) << "late, over a new line";
}

TEST_F(ConnectionTest, NewsIsNoAnswer) {
    Connect();
    server.Run(R"(function on.GameMessage_CGAskFriendInfo(player)
        for type = 1, 0, -1 do player:send('GameMessage_GCAskFriendInfoRET', { type = type }) end
    end)");
    network.Policy()->Send(GameMessage_CGAskFriendInfo(), Reply::None);
    EXPECT_EQ(Answers(2), (Lines{"a friend", "all friends"}));
}

TEST_F(ConnectionTest, ARoomThatWasLeftIsSilent) {
    Connect();
    // Counts the turns that get through. The server sends one for each of the rooms 5, 6 and 7,
    // then an answer "1" that marks the end and is not counted. After room 6 is left, 3 becomes 2.
    auto turns = [&] {
        server.Run(
            "for room = 5, 7 do everybody('GameBattle_RoundStart', {roomGuid = room}) end everybody('GameMessage_GCLagTestRET', {time = "
            "1})");
        Lines heard = Answers(2);
        while (heard.back() != "1") std::ranges::copy(Answers(1), std::back_inserter(heard));
        return heard.size() - 1;
    };
    EXPECT_EQ(turns(), 3u);
    GameMessage_CRLeaveRoom leave;
    leave.set_roomguid(6);
    network.Policy()->SendRoom(leave, 1, Reply::None);
    EXPECT_EQ(turns(), 2u);
    GameMessage_CREnterRoom enter;
    enter.set_roomguid(6);
    network.Policy()->SendRoom(enter, 1, Reply::None);
    EXPECT_EQ(turns(), 3u);
}

/// Text of the server's scripts for any bytes.
std::string Quoted(std::string_view bytes) {
    std::string text = "'";
    // Every byte is escaped, so quotes, line ends and zeros can't end the script's text. Without
    // the cast a byte such as 0xaa could be negative where char is signed.
    for (char byte : bytes) text += fmt::format("\\x{:02x}", static_cast<uint8_t>(byte));
    return text + "'";
}

TEST_F(ConnectionTest, DamagedStreamsEndInANewConnection) {
    std::mt19937_64 random(5);
    std::string recorded;
    for (int id : {1453, 1006, 1048, 1452, 5011, 1048}) {
        MessagePtr message = NewMessage(id);
        FillMessage(*message, random);
        recorded += MakeFrame(id, 0, 0, [&](std::string& body) { EncodeMessage(*message, body); });
    }
    for (int round = 0; round < 100; ++round) {
        SCOPED_TRACE(round);
        Connect();
        // A failed ASSERT inside `Connect` does not end this test, and the rounds after it would
        // each wait for their limit.
        if (HasFailure()) return;
        std::string damaged = recorded;
        // The bound is drawn anew at each check, which gives between 1 and 8 changed bytes.
        for (unsigned i = 0; i <= random() % 8; ++i) damaged[random() % damaged.size()] = static_cast<char>(random());
        damaged.resize(random() % damaged.size());
        // The server closes in any case, so a round also ends when the damage did no harm or the
        // parser waits for the rest of a frame.
        server.Run("local p = connections()[1] p:raw(" + Quoted(damaged) + ") after(0.001, function() p:close() end)");
        Lines lines;
        // What comes before the end depends on the damage, so only "disconnected" is required. An
        // empty list means that nothing at all came within the limit of `Hear`.
        do {
            lines = Hear(1);
            ASSERT_FALSE(lines.empty()) << "it hangs";
        } while (std::ranges::count(lines, "disconnected") == 0);
    }
    for (const std::string& line : log.lines) EXPECT_LT(line.size(), 200u) << "no line holds a body";
}

}  // namespace
}  // namespace Orvane
