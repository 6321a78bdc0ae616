/*
 * Packs an arena opponent's record into the arguments of the team page. The team detail is copied
 * into its own shared object, so the arguments stay usable after the message is gone.
 */
#include "data/arena/arena_args.h"

#include "data/player_brief.h"
#include "protocol/arena.pb.h"

namespace Orvane {

std::shared_ptr<ArenaFightArgs> FightAgainst(const GameMessage::PVCDefense& enemy, int64_t revenge) {
    auto args = std::make_shared<ArenaFightArgs>();
    if (enemy.has_team_detail()) args->enemy = std::make_shared<const GameMessage::TeamDetailInfo>(enemy.team_detail());
    args->enemyName = ShownName(enemy.name());
    args->enemyGuid = enemy.guid();
    args->enemyGrade = enemy.duan();
    args->revenge = revenge;
    return args;
}

}  // namespace Orvane
