#pragma once

#include <functional>
#include <memory>
#include <string>
#include <system_error>

#include "engine/network/frame.h"

namespace Orvane {

/// Where a server listens. Its host name counts; the address does where there is no name, or nobody knows it.
struct ServerAddress {
    std::string address;
    int port = 0;
    std::string name = {};
};

/// The thread on which connections receive. Ends, with all its work, before it is gone.
class NetworkThread {
public:
    NetworkThread();
    ~NetworkThread();

private:
    friend class TcpClient;
    struct Impl;
    std::unique_ptr<Impl> impl;
};

/// One connection to a server. Sends in order; what arrives is told as frames, on the network's thread.
class TcpClient : public std::enable_shared_from_this<TcpClient> {
public:
    struct Events {
        std::function<void()> connected;
        std::function<void(Frame&)> frame;
        /// Once, when an open connection ends, whoever ended it.
        std::function<void()> closed;
        std::function<void(std::error_code)> failed;
    };

    static std::shared_ptr<TcpClient> Make(NetworkThread& thread, Events events);
    ~TcpClient();

    /// The result arrives as `connected` or `failed`.
    void Connect(const ServerAddress& server);
    /// False when there is no open connection to send on.
    bool Send(std::string frame);
    /// Tells `closed` at once when the connection was open.
    void Close();
    /// Closes, and tells nobody: another connection has taken this one's place.
    void Abandon();
    bool IsConnected() const;

private:
    struct Impl;
    explicit TcpClient(std::unique_ptr<Impl> impl);
    void Open(const std::string& address, int port);
    void Receive();
    void Write();
    void Lost(std::error_code why);
    bool End();  ///< whether it was open

    std::unique_ptr<Impl> impl;
};

}  // namespace Orvane
