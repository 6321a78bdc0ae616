#pragma once

#include <cstdint>

#include "engine/event_system.h"

namespace Orvane {

/// How the strengthening of a piece went: refused, done, or tried in vain.
struct EquipLevelupArgs final : EventArgs {
    bool error = false, success = false;
    int64_t equipGuid = 0;
    EquipLevelupArgs(bool error, bool success, int64_t equipGuid) : error(error), success(success), equipGuid(equipGuid) {}
};

}  // namespace Orvane
