#pragma once

#include "engine/event_system.h"

namespace Orvane {

/// The list of rooms opens with this difficulty's.
struct PreRoomPlatformWindowArgs final : EventArgs {
    int roomid;
    explicit PreRoomPlatformWindowArgs(int roomid = 0) : roomid(roomid) {}
};

}  // namespace Orvane
