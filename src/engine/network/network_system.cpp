/*
 * Carries messages between the game and its server connection. Requests are counted by kind,
 * framed with a running number and given to the client. Arriving frames are decoded and queued on
 * the network's thread; Tick, on the main thread, matches them to the questions in `open`, joins
 * them with their attachments and dispatches them. An answer's id is its request's id plus one,
 * which ties `open` and `attachObjs` to what arrives. SetPolicy has to come before
 * InitAsyncClient, and that before AsyncConnect: the later ones do nothing without the earlier.
 */
#include "engine/network/network_system.h"

#include <google/protobuf/message.h>

#include "engine/hooks.h"
#include "engine/question.h"
#include "engine/script/message_record.h"
#include "platform/log.h"

namespace Orvane {
namespace {

void Post(EventId evt, EventArgsPtr args = nullptr) {
    if (EventSystem* bus = EventSystem::Instance()) bus->PostEvent(evt, std::move(args));
}

}  // namespace

NetworkPolicyAsync::NetworkPolicyAsync(std::unique_ptr<MessageDispatcher> newDispatcher) : dispatcher(std::move(newDispatcher)) {
    dispatcher->Init();
}

bool NetworkPolicyAsync::Send(const google::protobuf::Message& message, Reply reply, Attachment attached) {
    if (attached) {
        std::lock_guard hold(attachLock);
        int id = MessageId(message);
        // emplace leaves an attachment that already waits for this kind in place, so the second
        // request is refused before it is counted or sent.
        if (!attachObjs.emplace(id, std::move(attached)).second) {
            LogSystem::Error("the same attach object should not be contained:{0}", MessageName(id));
            return false;
        }
    }
    return Ask(message, 0, reply);
}

bool NetworkPolicyAsync::SendRoom(const google::protobuf::Message& message, int room, Reply reply) {
    leftRooms.Follow(message);
    return Ask(message, room, reply);
}

bool NetworkPolicyAsync::Ask(const google::protobuf::Message& message, int room, Reply reply) {
    Open& questions = open[MessageId(message)];
    ++questions.number;
    // Answers to repetitions of the last question may still come and can't be told from this
    // one's, so they now count as late. Asked once, repeated twice, answered once and asked anew:
    // number is 1, again goes from 2 to 0, late becomes 2.
    questions.late += std::exchange(questions.again, 0);
    if (reply != Reply::None) Await(message, reply);
    return SendImplementation(message, room);
}

void NetworkPolicyAsync::Await(const google::protobuf::Message& question, Reply reply) {
    open[MessageId(question)].awaited = true;
    EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
    if (reply != Reply::Needed) return;
    // The caller's message may be gone when it is time to repeat it, so the watch keeps its own
    // copy.
    MessagePtr copy(question.New());
    copy->CopyFrom(question);
    WatchFor(std::move(copy), 0);
}

/// Any message ends the waiting indicator, so nobody else would notice. Of several questions of a kind, the last one counts.
void NetworkPolicyAsync::WatchFor(MessagePtr question, double waited) {
    const double patience = Question::longestWait / 3;
    // With longestWait at 15, patience is 5: repetitions go out after 5 and 10 seconds, and at 15
    // the overtime event is posted instead of a third.
    open[MessageId(*question)].answer.Expect(patience, [=, this] {
        if (waited + patience >= Question::longestWait) return Post(MessageDefine::TurningWaitOverTime);
        // Still one question: whichever answer comes first is its own.
        EventSystem::Instance()->InvokeEvent(MessageDefine::StartTurningWait);
        ++open[MessageId(*question)].again;
        SendImplementation(*question, 0);
        WatchFor(question, waited + patience);
    });
}

bool NetworkPolicyAsync::SendImplementation(const google::protobuf::Message& message, int room) {
    int id = MessageId(message);
    LogSystem::Debug("发出网络请求：{0}", id);
    std::string frame = MakeFrame(id, static_cast<int16_t>(sequenceID++), static_cast<int16_t>(room),
                                  [&](std::string& body) { EncodeMessage(message, body); });
    if (NetworkSystem::Instance() && NetworkSystem::Instance()->AsyncSend(std::move(frame))) return true;
    Post(MessageDefine::OnSendFail, std::make_shared<EventArgs>());
    return false;
}

void NetworkPolicyAsync::Inject(int id, MessagePtr message) {
    std::lock_guard hold(receiveLock);
    // Marked as local, it uses up no question in TakeAnswer and passes MayComeUnasked, yet it
    // still takes a waiting attachment.
    waitEvents.push_back({id, std::move(message), true});
    hasWaiting = true;
}

void NetworkPolicyAsync::OnFrame(Frame& frame) {
    std::string_view bytes(frame.body.data(), frame.body.size());
    MessagePtr message = DecodeMessage(frame.id, bytes);
    // Never the bytes themselves: they carry tokens and passwords.
    if (!message && (frame.id < 0 || MessageType(frame.id)))
        LogSystem::Error("decode message error:id({0}) len({1}) error !!!", frame.id, bytes.size());
    std::lock_guard hold(receiveLock);
    // An unreadable message is queued all the same, with null in its place, since TakeAnswer must
    // still count it as the answer.
    waitEvents.push_back({frame.id, std::move(message), false});
    hasWaiting = true;
}

// Runs on the network's thread when the line is lost and on the caller's when it is closed from
// here, so what it touches needs a lock or an atomic. Messages already queued stay and are no
// longer held back by a pause.
void NetworkPolicyAsync::OnDisconnect() {
    ClearAttachObj();
    pauseProcessEvent = false;
    Post(MessageDefine::OnDisConnect, std::make_shared<EventArgs>());
}

void NetworkPolicyAsync::ClearAttachObj() {
    std::lock_guard hold(attachLock);
    attachObjs.clear();
}

void NetworkPolicyAsync::PauseProcessNetEvent(bool pause) {
    pauseProcessEvent = pause;
    LogSystem::Debug("暂停网络包处理开关：{0}", pause ? "True" : "False");
}

// Charges an arrival to the question it answers, id 101 to request 100, using up number first,
// then late, then again. For the answer to a mere repetition it returns false, and MayComeUnasked
// decides about that one.
bool NetworkPolicyAsync::TakeAnswer(const ReceivedMessage& received) {
    auto found = open.find(received.id - 1);
    if (received.local || found == open.end() || dispatcher->IsNews(received)) return false;
    Open& questions = found->second;
    // Taken before the counts go down: with number 1 and late 0 the sum would be 0 afterwards, and
    // a true answer would pass for an unasked one.
    const bool counts = questions.number + questions.late > 0;
    if (questions.number > 0) {
        // One that can't be read is as good as none, and none will follow.
        if (questions.awaited && !received.message) Post(MessageDefine::TurningWaitOverTime);
        // With two questions open, the first answer only lowers the number to 1, and the wait goes
        // on for the second.
        if (--questions.number == 0) {
            questions.awaited = false;
            questions.answer.Came();
        }
    } else if (questions.late > 0) {
        --questions.late;
    } else if (questions.again > 0) {
        --questions.again;
    } else {
        return false;
    }
    questions.said = received.message;
    return counts;
}

bool NetworkPolicyAsync::WasHeard(const ReceivedMessage& received) const {
    auto found = open.find(received.id - 1);
    const MessagePtr said = found == open.end() ? nullptr : found->second.said;
    // Compares the serialized bytes; the partial form doesn't insist on required fields. A message
    // that couldn't be read passes as heard, as there is nothing to compare.
    return !received.message || (said && said->SerializePartialAsString() == received.message->SerializePartialAsString());
}

bool NetworkPolicyAsync::MayComeUnasked(const ReceivedMessage& received) const {
    if (received.local) return true;
    if (!dispatcher->MayComeUnasked(received)) {
        LogSystem::Debug("nobody waits for {0}", MessageName(received.id));
        if (dispatcher->missed && !WasHeard(received)) dispatcher->missed();
        return false;
    }
    return !received.message || dispatcher->MayOutliveRooms(received.id) || !leftRooms.Silence(*received.message);
}

void NetworkPolicyAsync::Tick() {
    // The flag is atomic, so a frame without arrivals takes no lock. `events` is checked too,
    // because messages held back by a pause lie there.
    if (!hasWaiting && events.empty()) return;
    {
        std::lock_guard hold(receiveLock);
        std::ranges::move(waitEvents, std::back_inserter(events));
        waitEvents.clear();
        hasWaiting = false;
    }
    if (!pauseProcessEvent) {
        // A handler may drop this connection or restart the engine, and a failing one must not cost the rest.
        auto batch = std::exchange(events, {});
        for (const ReceivedMessage& received : batch) {
            const bool isAnswer = TakeAnswer(received);
            Attachment attached;
            if (received.local || isAnswer) {
                // The attachment leaves the map and the lock is released before Dispatch, so a
                // handler may send the same kind of request with a new attachment.
                std::lock_guard hold(attachLock);
                if (auto found = attachObjs.extract(received.id - 1)) attached = std::move(found.mapped());
            }
            if (!isAnswer && !MayComeUnasked(received)) continue;
            try {
                dispatcher->Dispatch(received, attached);
            } catch (const std::exception& failure) {
                LogSystem::Error("the handler of {0} failed: {1}", MessageName(received.id), failure.what());
            }
        }
    }
    EventSystem::Instance()->InvokeEvent(MessageDefine::StopTurningWait);
}

NetworkSystem::NetworkSystem() : thread(std::make_unique<NetworkThread>()) {
    instance = this;
}

NetworkSystem::~NetworkSystem() {
    // The client goes before the thread, since its socket and timer work on that thread's context.
    ShutdownAll();
    thread = nullptr;  // its last callbacks still reach the policy
    if (instance == this) instance = nullptr;
}

void NetworkSystem::SetPolicy(std::unique_ptr<MessageDispatcher> dispatcher) {
    async_policy = std::make_unique<NetworkPolicyAsync>(std::move(dispatcher));
}

void NetworkSystem::InitAsyncClient() {
    if (!async_policy) return;
    if (async_client) async_client->Abandon();
    ++line;
    // The callbacks keep this bare pointer, so the policy has to outlive the client and whatever
    // it still has to tell.
    NetworkPolicyAsync* policy = async_policy.get();
    policy->open.clear();  // their answers would have come over the old one
    async_client = TcpClient::Make(*thread, {.connected = [] { Post(MessageDefine::OnConnect, std::make_shared<ConnectArgs>()); },
                                             .frame = [policy](Frame& frame) { policy->OnFrame(frame); },
                                             .closed = [policy] { policy->OnDisconnect(); },
                                             .failed =
                                                 [](std::error_code error) {
                                                     LogSystem::Error("{0}", error.message());
                                                     auto args = std::make_shared<ConnectErrorArgs>();
                                                     args->error = error;
                                                     Post(MessageDefine::OnConnectError, args);
                                                 }});
}

void NetworkSystem::AsyncConnect(const ServerAddress& server) {
    if (async_client) async_client->Connect(server);
}

void NetworkSystem::ReconnectAsync(const ServerAddress& server) {
    AsyncDisconnect();
    // Close tells only of a connection that was open; this clears attachments and pause in the
    // other cases too.
    if (async_policy) async_policy->OnDisconnect();
    InitAsyncClient();
    AsyncConnect(server);
}

void NetworkSystem::AsyncDisconnect() {
    if (async_client) async_client->Close();
}

void NetworkSystem::ShutdownAll() {
    AsyncDisconnect();
    async_client = nullptr;
}

void NetworkSystem::Tick() {
    if (async_policy) async_policy->Tick();
}

}  // namespace Orvane
