#pragma once

#include "engine/event_system.h"
#include "protocol/pvp.pb.h"

namespace Orvane {

/// Which ranking opens, a GameMessage::RANK_LIST_TYPE.
struct RankWindArgs final : EventArgs {
    int rankType;
    explicit RankWindArgs(int rankType = GameMessage::RANK_LIST_RANKPVP) : rankType(rankType) {}
};

}  // namespace Orvane
