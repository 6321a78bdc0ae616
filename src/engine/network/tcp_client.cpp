/*
 * Runs a TCP connection on a shared network thread. Connect takes the address or has the name
 * looked up on a separate thread, Open connects, and then Receive and Write each go on as a chain
 * of asynchronous steps on the network's thread, where alone the socket and the timer are used.
 * The atomic `state` settles the races between them: whoever moves it on does the telling, and the
 * others find it changed and stop. A NetworkThread has to outlive its clients, whose sockets work
 * on its context.
 */
#include "engine/network/tcp_client.h"

#include <netdb.h>
#include <sys/socket.h>

#include <asio.hpp>
#include <atomic>
#include <deque>
#include <mutex>
#include <thread>

namespace Orvane {

using asio::ip::tcp;

namespace {

constexpr auto longestConnect = std::chrono::seconds(15);  ///< then it has failed

/// The way to the network's thread for those who may outlive it.
struct Door {
    // Held while posting as well as while `context` is cleared, so the context can't go away
    // between the check and the post.
    std::mutex lock;
    asio::io_context* context;  ///< none once the thread has ended
};

/// The first address of a host, as text; empty when nobody knows one. May take long.
std::string AddressOf(const std::string& name) {
    addrinfo hints{}, *found = nullptr;
    hints.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(name.c_str(), nullptr, &hints, &found) != 0) return "";
    char text[NI_MAXHOST];
    bool known = found && getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) == 0;
    freeaddrinfo(found);
    return known ? text : "";
}

}  // namespace

struct NetworkThread::Impl {
    asio::io_context context;
    asio::executor_work_guard<asio::io_context::executor_type> guard = asio::make_work_guard(context);
    std::shared_ptr<Door> door{new Door{{}, &context}};
    // Declared last, so that the context, the guard and the door exist before run() starts. The
    // guard keeps run() from returning while there is no work.
    std::thread thread{[this] { context.run(); }};
};

NetworkThread::NetworkThread() : impl(std::make_unique<Impl>()) {}

NetworkThread::~NetworkThread() {
    {
        // The door shuts first: a look-up that ends later finds null and posts nothing. After that
        // stop() leaves queued handlers unrun, and join() waits for the one still running.
        std::lock_guard hold(impl->door->lock);
        impl->door->context = nullptr;
    }
    impl->guard.reset();
    impl->context.stop();
    impl->thread.join();
}

struct TcpClient::Impl {
    Impl(asio::io_context& context, std::shared_ptr<Door> door, Events events)
        : door(std::move(door)), socket(context), timer(context), events(std::move(events)) {}

    template <class Act>
    void At(asio::steady_timer::time_point time, Act act) {
        // A new expiry cancels the wait before it, so the timer holds one deadline at a time. A
        // handler already queued can't be called back, but Open and Fail check the state and then
        // do nothing.
        timer.expires_at(time);
        timer.async_wait([act = std::move(act)](std::error_code stopped) {
            if (!stopped) act();
        });
    }
    /// The connection hasn't come about.
    void Fail(std::error_code why) {
        // Several causes can meet here, such as the timeout and the aborted connect that follows
        // from closing the socket. Only the first moves Connecting to Closed and is told.
        std::lock_guard hold(telling);
        auto expected = State::Connecting;
        if (!state.compare_exchange_strong(expected, State::Closed)) return;
        timer.cancel();
        std::error_code ignored;
        socket.close(ignored);
        events.failed(why);
    }

    enum class State { Idle, LookingUp, Connecting, Open, Closed };

    std::shared_ptr<Door> door;
    tcp::socket socket;        ///< used on the network's thread only
    asio::steady_timer timer;  ///< the same
    asio::steady_timer::time_point deadline;
    Events events;
    FrameParser parser;
    std::atomic<State> state = State::Idle;
    // `connected`, `failed` and `closed` are called with this lock held, so none of them may call
    // Close, which takes it again.
    std::mutex telling;  ///< what happens is told in the order in which it happened
    std::mutex outgoingLock;
    std::deque<std::string> outgoing;
};

std::shared_ptr<TcpClient> TcpClient::Make(NetworkThread& thread, Events events) {
    return std::shared_ptr<TcpClient>(new TcpClient(std::make_unique<Impl>(thread.impl->context, thread.impl->door, std::move(events))));
}

TcpClient::TcpClient(std::unique_ptr<Impl> impl) : impl(std::move(impl)) {}

TcpClient::~TcpClient() = default;

bool TcpClient::IsConnected() const {
    return impl->state == Impl::State::Open;
}

void TcpClient::Connect(const ServerAddress& server) {
    // One limit for look-up and connecting together: a look-up of 6 seconds leaves 9 for the
    // connection.
    impl->deadline = std::chrono::steady_clock::now() + longestConnect;
    impl->state = Impl::State::LookingUp;
    if (server.name.empty()) {
        asio::post(impl->socket.get_executor(), [self = shared_from_this(), server] { self->Open(server.address, server.port); });
        return;
    }
    // A look-up can take many seconds, and nothing stops it: it has a thread for itself, whose end nobody awaits.
    std::thread([client = weak_from_this(), door = impl->door, server] {
        std::string known = AddressOf(server.name);
        std::lock_guard hold(door->lock);
        if (!door->context) return;
        asio::post(*door->context, [client, port = server.port, address = known.empty() ? server.address : known] {
            if (auto self = client.lock()) self->Open(address, port);
        });
    }).detach();
    // By half of the time the address has to do.
    asio::post(impl->socket.get_executor(), [self = shared_from_this(), server] {
        // Open may already have put the connecting deadline on the timer, and setting it here
        // would replace that one.
        if (self->impl->state != Impl::State::LookingUp) return;
        // Half of 15 in whole seconds is 7, so the address is tried 8 seconds after Connect, with
        // 7 left for it.
        self->impl->At(self->impl->deadline - longestConnect / 2, [client = self->weak_from_this(), server] {
            if (auto self = client.lock()) self->Open(server.address, server.port);
        });
    });
}

void TcpClient::Open(const std::string& host, int port) {
    // The looked-up address and the fallback both lead here. The first to come takes LookingUp to
    // Connecting, the other returns; after Close or Abandon neither gets through.
    auto before = Impl::State::LookingUp;
    if (!impl->state.compare_exchange_strong(before, Impl::State::Connecting)) return;
    std::error_code wrong;
    auto address = asio::ip::make_address(host, wrong);
    if (!wrong && (port < 1 || port > 65535)) wrong = std::make_error_code(std::errc::invalid_argument);
    if (wrong) return impl->Fail(wrong);
    tcp::endpoint server(address, static_cast<uint16_t>(port));
    // A machine that doesn't answer at all would keep the player waiting for two minutes.
    impl->At(impl->deadline, [client = weak_from_this()] {
        if (auto self = client.lock()) self->impl->Fail(std::make_error_code(std::errc::timed_out));
    });
    impl->socket.async_connect(server, [self = shared_from_this(), this](std::error_code failed) {
        if (failed) return impl->Fail(failed);
        {
            // Changing the state and telling `connected` under one lock keeps a Close on another
            // thread from telling `closed` in between.
            std::lock_guard hold(impl->telling);
            auto expected = Impl::State::Connecting;
            if (!impl->state.compare_exchange_strong(expected, Impl::State::Open)) return;
            impl->timer.cancel();
            std::error_code ignored;
            impl->socket.set_option(tcp::no_delay(true), ignored);
            impl->events.connected();
        }
        Receive();
    });
}

void TcpClient::Receive() {
    auto room = impl->parser.Room();
    impl->socket.async_read_some(
        asio::buffer(room.data(), room.size()), [self = shared_from_this(), this](std::error_code failed, size_t count) {
            // An orderly end by the server is passed on without an error, so Lost tells `closed`
            // alone; other errors bring `failed` first.
            if (failed) return Lost(failed == asio::error::eof ? std::error_code() : failed);
            impl->parser.Received(count);
            Frame frame;
            auto result = FrameParser::Result::Frame;
            while (impl->state == Impl::State::Open && (result = impl->parser.Next(frame)) == FrameParser::Result::Frame)
                impl->events.frame(frame);
            if (result == FrameParser::Result::Broken) return Lost({});
            if (impl->state == Impl::State::Open) Receive();
        });
}

void TcpClient::Lost(std::error_code why) {
    std::error_code ignored;
    impl->socket.close(ignored);
    std::lock_guard hold(impl->telling);
    auto expected = Impl::State::Open;
    // Closed by this side, which has been told?
    if (!impl->state.compare_exchange_strong(expected, Impl::State::Closed)) return;
    if (why) impl->events.failed(why);
    impl->events.closed();
}

bool TcpClient::Send(std::string frame) {
    if (!IsConnected()) return false;
    std::lock_guard hold(impl->outgoingLock);
    impl->outgoing.push_back(std::move(frame));
    // A size of 1 means that no write is under way. A frame sent meanwhile makes it 2 and is
    // written by the first one's handler, so two writes never overlap and mix their bytes.
    if (impl->outgoing.size() == 1) asio::post(impl->socket.get_executor(), [self = shared_from_this()] { self->Write(); });
    return true;
}

void TcpClient::Write() {
    const std::string* next = nullptr;
    {
        std::lock_guard hold(impl->outgoingLock);
        if (impl->outgoing.empty()) return;
        // push_back on a deque leaves references to its elements valid, so this frame can be
        // written without the lock until the handler removes it.
        next = &impl->outgoing.front();
    }
    asio::async_write(impl->socket, asio::buffer(*next), [self = shared_from_this(), this](std::error_code failed, size_t) {
        bool more = false;
        {
            std::lock_guard hold(impl->outgoingLock);
            if (failed) {
                impl->outgoing.clear();
            } else {
                impl->outgoing.pop_front();
                more = !impl->outgoing.empty();
            }
        }
        // A failed write ends the connection; the pending read reports it.
        std::error_code ignored;
        if (failed) impl->socket.shutdown(tcp::socket::shutdown_both, ignored);
        if (more) Write();
    });
}

// Ended while still connecting, it tells neither `closed` nor `failed`: End returns false, and
// Fail finds the state already Closed.
void TcpClient::Close() {
    std::lock_guard hold(impl->telling);
    if (End()) impl->events.closed();
}

void TcpClient::Abandon() {
    End();
}

bool TcpClient::End() {
    auto before = impl->state.exchange(Impl::State::Closed);
    // The socket belongs to the network's thread, so closing it is posted there, and `self` keeps
    // it alive until then.
    asio::post(impl->socket.get_executor(), [self = shared_from_this()] {
        std::error_code ignored;
        self->impl->socket.shutdown(tcp::socket::shutdown_both, ignored);
        self->impl->socket.close(ignored);
    });
    return before == Impl::State::Open;
}

}  // namespace Orvane
