#pragma once

#include <cstdint>

namespace Orvane {

/// Who the player is; 0 before he has logged in.
int64_t OwnGuid();

}  // namespace Orvane
