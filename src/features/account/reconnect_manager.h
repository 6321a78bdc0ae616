#pragma once

#include "engine/network/network_system.h"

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
    /// The server has said why it ends the connection. That stays on the screen: nobody asks whether to take it up again.
    static void LetGo() {
        if (instance) instance->letGo = true;
    }

private:
    void OnLost();
    void OnConnectError(EventArgs* args);
    void OnTurningWaitOverTime();
    void OnRoomOverTime();
    void OnConnect();
    void OnStartSendTurningWait();
    void OnStopTurningWait();
    void OnGCReconnectRet(const GameMessage::GameMessage_GCReConnectRET& reply);

    void EnquireReconnect(bool overTime);
    void EnquireRestart();
    void StartReconnect();
    void Restart();

    static inline ReconnectManager* instance = nullptr;
    std::weak_ptr<WarningWindowArg> question;  ///< lives while a window asks it
    bool isReconnecting = false, letGo = false;
    EventScope events;
};

}  // namespace Orvane
