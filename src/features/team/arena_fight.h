#pragma once

#include <functional>

#include "data/arena/arena_args.h"

namespace Orvane {

struct Team;

/// Asks for a fight of the arena; `sendTeam` tells the server who fights. False when the arena is closed; the player has been told.
bool AskForArenaFight(const ArenaFightArgs& fight, const std::function<void()>& sendTeam);

/// Who defends the player's place from now on. The answer comes as an event.
void SendDefenceTeam(const Team& team);

}  // namespace Orvane
