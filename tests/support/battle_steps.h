#pragma once

#include "battle/flow/mod_battle.h"
#include "battle/flow/replay.h"
#include "support/world.h"

namespace Orvane {

/// What journeys through battles do alike.
inline bool EnterCity(World& world, const std::string& name = "mira") {
    return world.LogIn(name) && world.Tap("beginButton") && world.InCity();
}

/// Somebody's act is being shown.
inline bool InTurn() {
    return ModBattle::Current() && ModBattle::Current()->replay->CurState() == Replay::Phase::RoundSkillLogic;
}

/// Taps on through what the battle has brought, as often as the result asks, and goes back.
inline bool LeaveResult(World& world) {
    auto asks = [] { return Player::Find("BattleEndNewWindow/continue") || Player::Find("BattleEndNewWindow/Return"); };
    while (world.WaitFor(asks, 60)) {
        if (Player::Find("BattleEndNewWindow/Return")) return world.Tap("BattleEndNewWindow/Return/BattleEnd");
        world.player.Tap("BattleEndNewWindow/continue");
    }
    return false;
}

}  // namespace Orvane
