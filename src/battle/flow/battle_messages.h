#pragma once

#include <cstdint>

namespace Orvane {

class MessageDispatcher;

/// All that servers and the battle library say of battles.
void RegisterBattles(MessageDispatcher& dispatcher);

/// Into a room that the game server has made. Its start message opens the battle; the page that the player leaves comes back
/// afterwards, or when nothing comes.
void EnterBattle(int64_t roomGuid, int roomServerId);

/// Whether a battle still waits for the player, from before the client was started. He is asked whether he wants to go back.
void AskForUnfinishedBattle();

/// The windows go, and the current page is kept for the time after the battle that has been asked for. If none begins, it comes
/// back with a word to the player.
void LeavePageForBattle();

}  // namespace Orvane
