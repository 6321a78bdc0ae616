#pragma once

#include <memory>

#include "engine/event_system.h"

namespace Orvane {

namespace GameMessage {
class GameMessage_GCFriendPVPAgreeRET;
class GameMessage_GCFriendPVPCancelRET;
class GameMessage_GCFriendPVPInviteRET;
class GameMessage_GCFriendPVPRoomRET;
}  // namespace GameMessage

/// Friends challenge each other. One challenge is shown at a time; others wait until the player has time for them.
class Duels {
public:
    Duels();

    static bool IsCanBeInvited(bool showPop);
    void OnInvite(const GameMessage::GameMessage_GCFriendPVPInviteRET& msg);
    void OnAgree(const GameMessage::GameMessage_GCFriendPVPAgreeRET& msg);
    void OnCancel(const GameMessage::GameMessage_GCFriendPVPCancelRET& msg);
    void OnRoom(const GameMessage::GameMessage_GCFriendPVPRoomRET& msg);
    void TryShowNextPKInvite();

private:
    void StopWaiting();
    static void DropExpired();
    EventScope events;
};

}  // namespace Orvane
