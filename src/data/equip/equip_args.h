#pragma once

#include <cstdint>

#include "data/equip/server_equip_data.h"
#include "engine/event_system.h"

namespace Orvane {

/// How the strengthening of a piece went: refused, done, or tried in vain.
struct EquipLevelupArgs final : EventArgs {
    bool error = false, success = false;
    int64_t equipGuid = 0;
    EquipLevelupArgs() = default;
    EquipLevelupArgs(bool error, bool success, int64_t equipGuid) : error(error), success(success), equipGuid(equipGuid) {}
};

/// The piece that is to be strengthened.
struct EquipStrengthWindowArgs final : EventArgs {
    Ref<ServerEquipData> equip;
    explicit EquipStrengthWindowArgs(Ref<ServerEquipData> equip = nullptr) : equip(std::move(equip)) {}
};

}  // namespace Orvane
