#pragma once

#include <cstdint>

namespace Orvane {

class MessageDispatcher;

/// All that servers and the battle library say of battles.
void RegisterBattles(MessageDispatcher& dispatcher);

/// Into a room that the game server has made. Its start message opens the battle; the page that the player leaves comes back
/// afterwards, or when nothing comes.
void EnterBattle(int64_t roomGuid, int roomServerId);

/// The windows go, and the current page is kept for the time after the battle that has been asked for. If none begins, it comes
/// back with a word to the player.
void LeavePageForBattle();

/// Out of a trial or a festival, to the page that begins the level anew.
void FightAgain(int levelId);

}  // namespace Orvane
