#pragma once

#include <memory>

#include "data/common_args.h"
#include "protocol/shared.pb.h"

namespace Orvane {

namespace GameMessage {
class PVCDefense;
}

/// What the team page before a fight of the arena is opened with: whom the player fights, and why.
struct ArenaFightArgs final : WinPageArgs {
    std::shared_ptr<const GameMessage::TeamDetailInfo> enemy;  ///< none when the server didn't tell
    std::string enemyName;
    int64_t enemyGuid = 0;
    int enemyGrade = 0;
    int64_t revenge = 0;  ///< the attack that is repaid
    int trainId = 0;      ///< a coach instead of a player
};

/// A fight against this player, or with `revenge` one that repays that attack.
std::shared_ptr<ArenaFightArgs> FightAgainst(const GameMessage::PVCDefense& enemy, int64_t revenge = 0);

}  // namespace Orvane
