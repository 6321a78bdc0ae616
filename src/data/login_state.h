#pragma once

namespace Orvane {

/// How far the player has come on the way into the game.
enum class LoginState {
    PreLogin = 0,
    StartConnectLogin = 1,
    ConnectLoginServerSuccess = 2,
    StartEnterLoginServer = 3,
    EnterLoginServerSuccess = 4,
    StartConnectGateServer = 5,
    ConnectGateServerSuccess = 6,
    StartEnterGameServer = 7,
    EnterGameServerSuccess = 8,
    LoginAllSuccess = 9,
};

/// Holds the login's state; it goes back to the start with every start of the engine.
class LoginManager {
public:
    static LoginState State() { return state; }
    static void SetState(LoginState newState);
    /// Later than this state, or at it too.
    static bool IsStateOver(LoginState than, bool include) { return include ? state >= than : state > than; }

private:
    static inline LoginState state = LoginState::PreLogin;
};

}  // namespace Orvane
