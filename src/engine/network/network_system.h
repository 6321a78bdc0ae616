#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/awaited.h"
#include "engine/event_system.h"
#include "engine/network/left_rooms.h"
#include "engine/network/message_dispatcher.h"
#include "engine/network/tcp_client.h"

namespace Orvane {

enum class NetworkPolicyType { ClientPolicy = 0, MasterPolicy = 1, AsyncPolicy = 2, RoomPolicy = 3, LocalPolicy = 4 };

struct AckArgs : EventArgs {
    int result = 0;
};
/// A connection stands.
struct ConnectArgs final : AckArgs {
    int connectType = static_cast<int>(NetworkPolicyType::AsyncPolicy);
};
/// A connection failed, with the socket's error.
struct ConnectErrorArgs final : EventArgs {
    std::error_code error;
};

enum class Reply {
    None,
    Expected,
    Needed,  ///< the player looks at what it brings. Asking costs nothing, so that is done again when no answer comes
};

/// What happens to messages on the game connection: requests go out with their sequence number, what arrives waits in a
/// queue until the main thread takes it, once a frame.
class NetworkPolicyAsync {
public:
    explicit NetworkPolicyAsync(std::unique_ptr<MessageDispatcher> dispatcher);

    /// With a reply expected the waiting indicator starts. Only one attachment may wait for each kind of request.
    bool Send(const google::protobuf::Message& message, Reply reply, Attachment attached = nullptr);
    /// For a room server, through the game server.
    bool SendRoom(const google::protobuf::Message& message, int room, Reply reply);
    /// As if a server had sent it; dispatched in a later frame.
    void Inject(int id, MessagePtr message);

    /// While paused, messages stay in the queue.
    void PauseProcessNetEvent(bool pause);
    bool IsPaused() const { return pauseProcessEvent; }
    void Tick();
    void ClearAttachObj();
    const MessageDispatcher& Dispatcher() const { return *dispatcher; }

    LeftRooms leftRooms;

private:
    friend class NetworkSystem;
    void OnFrame(Frame& frame);
    void OnDisconnect();
    /// The questions of a kind over this line.
    struct Open {
        int number = 0;        ///< have no answer yet
        int again = 0;         ///< were only repeated: so are their answers
        int late = 0;          ///< of these, older than the last question: one may be taken for its answer, so as many more count
        bool awaited = false;  ///< the player looks at the waiting indicator
        Awaited answer;
        MessagePtr said;  ///< the last answer
    };
    void Await(const google::protobuf::Message& question, Reply reply);
    void WatchFor(MessagePtr question, double waited);
    bool Ask(const google::protobuf::Message& message, int room, Reply reply);
    bool SendImplementation(const google::protobuf::Message& message, int room);
    /// Whether this line still owes it to a question.
    bool TakeAnswer(const ReceivedMessage& received);
    bool MayComeUnasked(const ReceivedMessage& received) const;
    /// What was dropped may have been the true answer, if one said again had taken its place, or the line is a new one.
    bool WasHeard(const ReceivedMessage& received) const;

    std::unique_ptr<MessageDispatcher> dispatcher;
    std::mutex receiveLock;
    std::vector<ReceivedMessage> waitEvents;  ///< filled by the network's thread
    std::atomic<bool> hasWaiting = false;
    std::vector<ReceivedMessage> events;
    std::atomic<bool> pauseProcessEvent = false;
    std::mutex attachLock;
    std::map<int, Open> open;
    std::map<int, Attachment> attachObjs;
    uint16_t sequenceID = 0;
};

/// The client's way to the servers: one connection at a time. What happens to it is told by events: OnConnect,
/// OnDisConnect, OnConnectError, OnSendFail.
class NetworkSystem {
public:
    NetworkSystem();
    ~NetworkSystem();

    static NetworkSystem* Instance() { return instance; }
    /// Which connection is the present one: it grows with each.
    static int Line() { return line; }

    void SetPolicy(std::unique_ptr<MessageDispatcher> dispatcher);
    NetworkPolicyAsync* Policy() const { return async_policy.get(); }

    /// A fresh connection, not open yet. One that still stands ends without a word.
    void InitAsyncClient();
    void AsyncConnect(const ServerAddress& server);
    void ReconnectAsync(const ServerAddress& server);
    bool IsAsyncConnected() const { return async_client && async_client->IsConnected(); }
    bool AsyncSend(std::string frame) { return async_client && async_client->Send(std::move(frame)); }
    void AsyncDisconnect();
    void ShutdownAll();

    void Tick();

private:
    static inline NetworkSystem* instance = nullptr;
    static inline int line = 0;

    std::unique_ptr<NetworkPolicyAsync> async_policy;
    std::shared_ptr<TcpClient> async_client;
    std::unique_ptr<NetworkThread> thread;
};

}  // namespace Orvane
