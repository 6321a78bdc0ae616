#pragma once

#include <memory>

#include "engine/awaited.h"
#include "engine/event_system.h"

namespace Orvane {

namespace GameMessage {
class GameMessage_GCFriendPVPAgreeRET;
class GameMessage_GCFriendPVPCancelRET;
class GameMessage_GCFriendPVPInviteRET;
class GameMessage_GCFriendPVPRoomRET;
}  // namespace GameMessage

/// Friends challenge each other. One challenge is shown at a time; others wait until the player has time for them. All that are
/// open stand in `ServerPVPData::inviteList`, the one in question first.
class Duels {
public:
    Duels();

    static bool IsCanBeInvited(bool showPop);
    void OnInvite(const GameMessage::GameMessage_GCFriendPVPInviteRET& msg);
    void OnAgree(const GameMessage::GameMessage_GCFriendPVPAgreeRET& msg);
    void OnCancel(const GameMessage::GameMessage_GCFriendPVPCancelRET& msg);
    void OnRoom(const GameMessage::GameMessage_GCFriendPVPRoomRET& msg);
    void TryShowNextPKInvite();
    /// The player fights somebody else: whoever has asked needn't wait.
    static void DeclineAll();
    /// He looks for anybody, or no longer. A rival is found without a question: if that message got lost, the server still knows.
    void Search(int seconds);
    void EndSearch() { fight.Came(); }

private:
    void StopWaiting();
    void OnAnswered(const GameMessage::GameMessage_GCFriendPVPAgreeRET& reply);
    void EndOwn();
    void AskForFight();
    Awaited fight;  ///< that a search, a challenge or its acceptance leads to
    EventScope events;
};

}  // namespace Orvane
