#pragma once

#include "engine/engine.h"
#include "protocol/codec.h"

namespace Orvane {

/// The client between the resource update and the game: logs in to the login server, then enters the chosen game server.
class ModLogin final : public IMod {
public:
    void Init(EventArgs*) override;
    void Release() override;
    void Tick() override;

    /// Makes the connection to the login server anew, and then sends this, or the login as the publisher gave it.
    void ConnectLoginServer(MessagePtr first = nullptr);

private:
    void OnConnectSuccess(EventArgs* args);
    void OnConnectFailure(EventArgs* args);
    void OnConnectLine(EventArgs* args);
    void OnSDKLoginSuccess(EventArgs* args);
    void OnLoginRet();
    void OnGameLoginRet(EventArgs* args);
    void EnterLoginServer();
    static void EnterGameServer(bool force);

    MessagePtr firstRequest;
};

}  // namespace Orvane
