#pragma once

#include "engine/network/network_system.h"
#include "ui/smart_res_window.h"

namespace Orvane::GameMessage {
class GameMessage_GCReConnectRET;
}

namespace Orvane {

struct WarningWindowArg;

/// Turns a lost or silent connection into the player's choice: once more, or from the start. Also opens and closes the
/// waiting window.
class ReconnectManager {
public:
    ReconnectManager();
    ~ReconnectManager();
    ReconnectManager(const ReconnectManager&) = delete;
    ReconnectManager& operator=(const ReconnectManager&) = delete;

    static void Register(MessageDispatcher& dispatcher);
    /// The server has said why it ends the connection. The player reads that, and nobody asks whether to take it up again.
    static void LetGo(const std::string& why, std::function<void()> understood);

private:
    void OnLost();
    void OnConnectError(EventArgs* args);
    void OnTurningWaitOverTime();
    void OnRoomOverTime();
    void OnConnect();
    void OnStartSendTurningWait();
    void OnStopTurningWait();
    void OnGCReconnectRet(const GameMessage::GameMessage_GCReConnectRET& reply);

    /// Over whatever else is asked. Only one question about the connection is open: the next takes its place.
    void Ask(const std::string& text, std::function<void()> confirm, std::function<void()> cancel = nullptr);
    void EnquireReconnect(bool overTime);
    void EnquireRestart();
    void StartReconnect();
    void Restart();

    static inline ReconnectManager* instance = nullptr;
    std::weak_ptr<WarningWindowArg> question;  ///< lives while the window asks it
    Ref<EnforceWindow> window;
    bool isReconnecting = false;
    std::function<void()> letGo;  ///< says why
    EventScope events;
};

}  // namespace Orvane
