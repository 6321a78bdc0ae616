/*
 * Moves the login to a new state and logs the change by name. It does not check the order of the
 * steps, so going back or skipping is up to the caller.
 */
#include "data/login_state.h"

#include "platform/log.h"

namespace Orvane {

void LoginManager::SetState(LoginState newState) {
    // Indexed by the value of LoginState, so it needs one name for each state, in the enum's
    // order.
    static constexpr const char* names[] = {"PreLogin",
                                            "StartConnectLogin",
                                            "ConnectLoginServerSuccess",
                                            "StartEnterLoginServer",
                                            "EnterLoginServerSuccess",
                                            "StartConnectGateServer",
                                            "ConnectGateServerSuccess",
                                            "StartEnterGameServer",
                                            "EnterGameServerSuccess",
                                            "LoginAllSuccess"};
    // Logged before the assignment, while the old state is still known.
    LogSystem::Debug("ChangeState:{0} To {1}", names[static_cast<int>(state)], names[static_cast<int>(newState)]);
    state = newState;
}

}  // namespace Orvane
